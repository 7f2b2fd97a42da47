/*
 * Records one cash movement, such as a pay-in, pay-out or safe drop, from a typed amount and a
 * chosen reason. The kind sets the sign, label and reasons, and the parent is told to close the
 * form only after the mutation reports ok.
 */
import { useState } from "react";
import { newId } from "../../core/new-id";
import { useRestaurant } from "../../core/session/app-context";
import { NumberPad } from "../../core/ui/NumberPad";
import { useAddMovement } from "./queries";
import { CASH_MOVEMENT_KINDS, type MovementKind } from "./report";

export function CashMovementForm({ kind, onDone }: { kind: MovementKind; onDone: () => void }) {
  const { label, sign, reasons } = CASH_MOVEMENT_KINDS[kind];
  const [entry, setEntry] = useState("");
  const [reason, setReason] = useState<string | null>(kind === "safe_drop" ? reasons[0] : null);
  // Created once per mounted form: passing newId itself lets React call it on the first render
  // only. A second try after a failure therefore sends the same key, while a newly opened form
  // gets another.
  const [key] = useState(newId);
  const { id, currency } = useRestaurant();
  const add = useAddMovement(id);
  // An empty entry parses to NaN and becomes 0, which keeps the button disabled.
  const amount = Number.parseFloat(entry) || 0;
  const needsReason = kind === "pay_out";

  async function record() {
    const { ok } = await add.mutateAsync({ kind, label, amount, reason, key });
    if (ok) onDone();
  }

  return (
    <div className="flex flex-col gap-4">
      <output className="text-center font-bold text-5xl">
        {sign}
        {entry || "0"}
      </output>
      <fieldset>
        <legend className="mb-2 text-muted text-sm">Reason {needsReason && "(required)"}</legend>
        <div className="flex flex-wrap gap-2">
          {reasons.map((choice) => (
            <button
              key={choice}
              type="button"
              className={`btn btn-sm ${choice === reason ? "btn-primary" : ""}`}
              aria-pressed={choice === reason}
              onClick={() => setReason(choice)}
            >
              {choice}
            </button>
          ))}
        </div>
      </fieldset>
      <NumberPad value={entry} onChange={setEntry} currency={currency} />
      <button
        type="button"
        className="btn btn-primary btn-op w-full"
        disabled={amount === 0 || add.isPending || (needsReason && !reason)}
        aria-busy={add.isPending}
        onClick={record}
      >
        Record {label.toLowerCase()}
      </button>
    </div>
  );
}
