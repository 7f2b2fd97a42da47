/*
 * Changes a guest's points through the adjust_points function, lists the recent ledger entries and
 * deletes the guest after a question. Both point buttons lead into adjust, which reads the typed
 * text, sends it under the key held in state and ends by calling onDone. That key must outlive a
 * try whose outcome is unknown, so that sending again still names the same change. Deleting calls
 * onDone as well, but neither does so after a failure, which leaves the section open for another
 * try.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { deleteRow } from "../../core/backend/write";
import { NumberInput } from "../../core/forms/NumberInput";
import { newId } from "../../core/new-id";
import { runWithToast, showToast } from "../../core/toast";
import { useConfirm } from "../../core/ui/use-confirm";
import { usePointsHistory } from "./queries";

type Props = {
  guest: { id: string; name: string; points: number };
  timezone: string;
  /** After a change that ends the editing. */
  onDone: () => void;
};

/** Gives and takes points by hand, and removes the guest. */
export function GuestPoints({ guest, timezone, onDone }: Props) {
  const [entry, setEntry] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  /** Of this change, however often it is sent. */
  const [key, setKey] = useState(newId);
  // Until the first answer arrives the list is empty, so the history block isn't drawn at all.
  const { data: history = [], refetch: readHistory } = usePointsHistory(guest.id, true);
  const { confirm, dialog } = useConfirm();
  // The day follows the given timezone, not the browser's: an entry made at 23:30 UTC shows the
  // next day in a zone one hour ahead.
  const day = new Intl.DateTimeFormat("en-GB", {
    day: "numeric",
    month: "short",
    timeZone: timezone,
  });

  async function adjust(direction: 1 | -1, reason: string) {
    // The button tells the direction, whatever sign was typed.
    const points = Math.abs(Math.round(Number(entry) || 0));
    // Empty or unreadable text counts as 0, and so does 0.4 after rounding; nothing is sent then
    // and the key stays unused.
    if (!points) return;
    setIsBusy(true);
    // Typing 12.6 and pressing Take gives 13 points and a p_delta of -13.
    const args = {
      p_customer: guest.id,
      p_delta: direction * points,
      p_reason: reason,
      p_idempotency_key: key,
    };
    const { ok, data } = await runWithToast(async () => {
      const answer = await supabase.rpc("adjust_points", args);
      // It has told of the try before: what comes next is another change.
      if (answer.status >= 400 && answer.status < 500) setKey(newId());
      return answer;
    });
    setIsBusy(false);
    // A try whose answer was lost may have arrived: the history tells.
    if (!ok) return readHistory();
    // This key is spent. An equal gift made next needs its own, or it would pass for a repeat of
    // this one.
    setKey(newId());
    showToast(`Points balance: ${data}`);
    setEntry("");
    onDone();
  }

  async function remove() {
    const question = `Delete ${guest.name}? Their points and history are removed.`;
    if (!(await confirm(question, "Delete"))) return;
    const { ok } = await runWithToast(() => deleteRow("customers", guest.id), "Customer deleted");
    if (ok) onDone();
  }

  return (
    <section className="grid gap-3 border-line border-t pt-4">
      <div className="flex flex-wrap items-center gap-2">
        <strong className="flex-1">⭐ {guest.points} points</strong>
        <NumberInput
          className="input w-24"
          placeholder="pts"
          aria-label="Points to add or remove"
          value={entry}
          onChange={setEntry}
        />
        <button
          type="button"
          className="btn"
          disabled={isBusy}
          onClick={() => adjust(1, "Gift / goodwill")}
        >
          ＋ Give
        </button>
        <button
          type="button"
          className="btn"
          disabled={isBusy}
          onClick={() => adjust(-1, "Correction")}
        >
          − Take
        </button>
      </div>
      {history.length > 0 && (
        <ul className="grid gap-1 text-sm">
          {history.map(({ id, delta, reason, created_at }) => (
            <li key={id} className="flex justify-between gap-3">
              <span className="text-muted">
                {day.format(new Date(created_at))} · {reason}
              </span>
              <span className={delta < 0 ? "text-danger" : "text-success"}>
                {delta > 0 && "+"}
                {delta}
              </span>
            </li>
          ))}
        </ul>
      )}
      <button type="button" className="btn btn-ghost text-danger" onClick={remove}>
        Delete customer
      </button>
      {dialog}
    </section>
  );
}
