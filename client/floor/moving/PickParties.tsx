/*
 * Lets staff tick which parties leave a shared table, and reports their head count along with
 * their order ids. A single ticked party can be split by lowering its number; two or more move
 * whole. The total is derived from the ticks and the entered number instead of being stored.
 */
import { useState } from "react";
import { PartySizeField } from "../PartySizeField";
import { guestsOf, type OpenOrder, partyName } from "../rows";
import { guests } from "../seating/seating";
import { MovingButtons } from "./MovingButtons";

type Props = {
  parties: readonly OpenOrder[];
  onClose: () => void;
  onProceedToTarget: (total: number, parties: string[]) => void;
};

/** Which of several parties at a table move. Of one alone some guests may stay. */
export function PickParties({ parties, onClose, onProceedToTarget }: Props) {
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set());
  // Undefined means that nobody has set a number, so the whole party goes.
  const [moving, setMoving] = useState<number>();
  const moved = parties.filter(({ id }) => chosen.has(id));
  const most = guestsOf(moved);
  // One party of 5 with 3 entered gives 3, and with nothing entered 5. The cap holds if the party
  // shrinks below the entered number. With several parties the entry is ignored.
  const total = moved.length === 1 ? Math.min(moving ?? most, most) : most;

  function toggle(id: string) {
    const next = new Set(chosen);
    if (!next.delete(id)) next.add(id);
    setChosen(next);
    // A number entered for one party must not be applied to the next one ticked.
    setMoving(undefined);
  }

  return (
    <div className="grid gap-4">
      <fieldset className="grid gap-2">
        <legend className="mb-2">Several parties sit here. Who moves?</legend>
        {parties.map((party) => (
          <label
            key={party.id}
            className={`btn btn-op justify-between ${chosen.has(party.id) ? "btn-primary" : ""}`}
          >
            <span className="flex min-w-0 items-center gap-3">
              <input
                type="checkbox"
                className="checkbox"
                checked={chosen.has(party.id)}
                onChange={() => toggle(party.id)}
              />
              <span className="truncate">
                #{party.order_no} · {partyName(party, parties)}
              </span>
            </span>
            <span>({party.guest_count || 1}p)</span>
          </label>
        ))}
      </fieldset>
      {moved.length === 1 && most > 1 && (
        <PartySizeField
          label="How many of them"
          value={total}
          most={most}
          onChange={setMoving}
          choices={[]}
          choiceLabel={String}
        />
      )}
      <p className="text-center">
        Total Guests Moving: <strong>{guests(total)}</strong>
      </p>
      <MovingButtons
        disabled={moved.length === 0}
        onClose={onClose}
        onNext={() => onProceedToTarget(total, [...chosen])}
      />
    </div>
  );
}
