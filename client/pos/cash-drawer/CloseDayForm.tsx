/*
 * Takes the counted cash, compares it with the expected sum and closes the session. A user who may
 * close does so directly; for others the same button opens the PIN dialog, whose approval runs the
 * same close function. The parent's onDone is called only when closing reports ok, so a refusal
 * leaves the count and the note in place.
 */
import { useState } from "react";
import { useRestaurant } from "../../core/session/app-context";
import { ManagerPinDialog } from "../../core/terminal/ManagerPinDialog";
import { NumberPad } from "../../core/ui/NumberPad";
import { OpenBills } from "./OpenBills";
import { useCloseDay } from "./queries";
import { type CashSession, describeDifference, type SessionReport } from "./report";

type Props = {
  session: CashSession;
  rep: SessionReport;
  /**
   * False doesn't block closing, it only puts the PIN dialog in between.
   */
  canClose: boolean;
  money: (amount: number) => string;
  onDone: () => void;
};

export function CloseDayForm({ session, rep, canClose, money, onDone }: Props) {
  const { id, currency } = useRestaurant();
  const [entry, setEntry] = useState("");
  const [notes, setNotes] = useState("");
  const [isAsking, setIsAsking] = useState(false);
  const closeDay = useCloseDay(session.id);
  const counted = Number.parseFloat(entry) || 0;
  // Tests the typed text and not the number: "0" is a valid count of an empty drawer and shows a
  // difference, while an empty entry shows none and keeps the button disabled.
  const difference = entry && describeDifference(counted, rep.cash.expected, money);

  // Sends the expected sum along with the count, the same figure that the difference on screen was
  // worked out from. An empty note goes out as null.
  async function close() {
    const { ok } = await closeDay.mutateAsync({
      counted,
      notes: notes || null,
      expected: rep.cash.expected,
    });
    if (ok) onDone();
  }

  return (
    <div className="grid gap-5 md:grid-cols-2">
      <div className="flex flex-col gap-4">
        <Figure label="Expected in drawer" value={money(rep.cash.expected)} />
        <Figure label="Cash you counted" value={entry || "—"} />
        {/* Its room is there from the start: a pad that moves after the first digit loses the next ones. */}
        <output
          className={`${difference ? difference.tone : "invisible"} rounded-xl p-3 font-bold text-lg`}
        >
          {difference ? difference.text : "—"}
        </output>
        <input
          className="input"
          aria-label="Note"
          placeholder="Note (optional) — e.g. explain a difference"
          value={notes}
          onChange={(event) => setNotes(event.target.value)}
        />
        {!canClose && (
          <p className="tone-warning rounded-xl p-3 text-sm">
            A manager signs off the day: with a PIN, once the cash is counted.
          </p>
        )}
        <p className="text-muted text-sm">
          Closing locks today's report — it can't be edited afterwards.
        </p>
      </div>
      <div className="flex flex-col gap-3">
        <NumberPad value={entry} onChange={setEntry} currency={currency} />
        <OpenBills restaurantId={id} money={money} />
        <button
          type="button"
          className="btn btn-primary btn-op w-full"
          disabled={!entry || closeDay.isPending}
          aria-busy={closeDay.isPending}
          onClick={canClose ? close : () => setIsAsking(true)}
        >
          🔒 Close & lock the day
        </button>
        <ManagerPinDialog
          open={isAsking}
          actionLabel="Close the day"
          onClose={() => setIsAsking(false)}
          onApproved={close}
        />
      </div>
    </div>
  );
}

const Figure = ({ label, value }: { label: string; value: string }) => (
  <p>
    <span className="block text-muted text-sm">{label}</span>
    <strong className="text-3xl">{value}</strong>
  </p>
);
