import type { VoidedLine } from "./queries";
import { StopAlert } from "./StopAlert";
import { cancelledHeading, linesSummary } from "./tickets";

type Props = { lines: VoidedLine[]; onAcknowledge: (lineIds: string[]) => void };

/** A dish that was taken off the bill leaves its ticket: the cook hears why. */
export function VoidedAlert({ lines, onAcknowledge }: Props) {
  return (
    <StopAlert
      label="Dishes taken off"
      chip={`✕ Taken off (${lines.length})`}
      title="Don't cook these dishes any more"
      stops={takenOffTogether(lines).map(({ first, lines: dishes }) => ({
        ids: dishes.map(({ id }) => id),
        heading: (
          <>
            <strong className="text-lg">{cancelledHeading(first.orders)}</strong>
            {first.orders.dining_tables && <span>#{first.orders.order_no}</span>}
            {first.void_reason && <span translate="no">· {first.void_reason}</span>}
          </>
        ),
        dishes: linesSummary(dishes),
      }))}
      areAllNamed
      onAcknowledge={onAcknowledge}
    />
  );
}

type TakenOff = { first: VoidedLine; lines: VoidedLine[] };

/** What left one order for one reason: ten dishes then take the room of one. */
function takenOffTogether(lines: readonly VoidedLine[]): TakenOff[] {
  const groups = new Map<string, TakenOff>();
  for (const line of lines) {
    const key = `${line.order_id} ${line.void_reason}`;
    const group = groups.get(key);
    if (group) group.lines.push(line);
    else groups.set(key, { first: line, lines: [line] });
  }
  return [...groups.values()];
}
