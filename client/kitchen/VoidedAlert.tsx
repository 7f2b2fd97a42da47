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
      stops={lines.map((line) => ({
        id: line.id,
        heading: (
          <>
            <strong className="text-lg">{cancelledHeading(line.orders)}</strong>
            {line.orders.dining_tables && <span>#{line.orders.order_no}</span>}
            {line.void_reason && <span translate="no">· {line.void_reason}</span>}
          </>
        ),
        dishes: linesSummary([line]),
      }))}
      onAcknowledge={onAcknowledge}
    />
  );
}
