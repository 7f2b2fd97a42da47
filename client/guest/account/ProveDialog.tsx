/*
 * Asks a guest to prove that an account is his, with a code sent to his contact or by showing a
 * number to staff. While the dialog is open it reads the session again at intervals, so that proof
 * given by staff is noticed without any step on the phone. Both ways hand the proven record to the
 * parent and then close. If the contact has been changed by staff, a request to log in again
 * replaces the code form.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { Field } from "../../core/forms/Field";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { confirmProof, type GuestCustomer, readSession, sendProof } from "./queries";
import { useAttempt } from "./use-attempt";

type Props = {
  open: boolean;
  guest: GuestCustomer;
  onClose: () => void;
  onProven: (guest: GuestCustomer) => void;
  /**
   * Gets a record that is still unproven but has an old contact. The dialog reads that mark from
   * its guest prop, so the view changes only once the parent passes the record back.
   */
  onSeen: (guest: GuestCustomer) => void;
  onLogIn: () => void;
};

/**
 * Also the wait before the first look, since an interval does not fire at once.
 */
const LOOK_MS = 4_000;

/** A guest shows that the contact he typed is his: by a code that was sent there, or by staff who know him. */
export function ProveDialog({ open, guest, onClose, onProven, onSeen, onLogIn }: Props) {
  const [sentTo, setSentTo] = useState("");
  const [code, setCode] = useState("");
  const [password, setPassword] = useState("");
  const { isBusy, problem, attempt } = useAttempt("The code could not be sent");

  // As an effect event this calls the latest callbacks, although the timer was started in an
  // earlier render.
  const finish = useEffectEvent((proven: GuestCustomer) => {
    onProven(proven);
    onClose();
  });
  const look = useEffectEvent(async () => {
    // A failed request counts as no news: the dialog stays as it is and the next tick tries again.
    const now = await readSession(guest).catch(() => null);
    if (now?.is_proven) finish(now);
    else if (now?.has_old_contact) onSeen(now);
  });
  // Depends on open alone, so new callbacks or a new guest record do not restart the interval;
  // closing the dialog stops it.
  useEffect(() => {
    if (!open) return;
    const timer = setInterval(() => look(), LOOK_MS);
    return () => clearInterval(timer);
  }, [open]);

  // Serves the first code and each further one. The contact is set only after sending has
  // succeeded, so a failure leaves the guest in the view where he was.
  const send = () => attempt(async () => setSentTo(await sendProof(guest)));
  const confirm = () =>
    attempt(async () => {
      // An empty password is allowed and sets none. One of 7 characters throws before the request,
      // so the code is not sent and can be used after a correction.
      if (password && password.length < 8) {
        throw new Error("Password must be at least 8 characters");
      }
      const proven = await confirmProof(guest, code.trim(), password);
      onProven(proven);
      onClose();
    });

  // Shown in both views, so staff can help even when the contact on file no longer fits.
  const desk = (
    <p className="rounded-xl bg-sunk p-3 text-center text-sm">
      Or show your waiter this number:
      <strong translate="no" className="block text-3xl tracking-widest">
        {guest.desk_number}
      </strong>
    </p>
  );
  // Goes before the code form, even if a code has been sent already.
  if (guest.has_old_contact) {
    return (
      <Modal open={open} onClose={onClose} title="Is this account yours?">
        <div className="grid gap-3 pb-2">
          <p>
            Our staff have changed your phone or e-mail here. Please log in again, with the one that
            you have now.
          </p>
          <button type="button" className="btn btn-primary btn-op" onClick={onLogIn}>
            Log in again
          </button>
          {desk}
        </div>
      </Modal>
    );
  }
  // One form for two steps: its button sends a code while sentTo is empty and confirms the typed
  // one afterwards.
  return (
    <Modal open={open} onClose={onClose} title="Is this account yours?">
      <form className="grid gap-3 pb-2" onSubmit={submits(sentTo ? confirm : send)}>
        {sentTo ? (
          <>
            <p role="status" className="tone-success rounded-xl p-3 text-sm">
              We have sent a code to <b translate="no">{sentTo}</b>
            </p>
            <Field
              label="6-Digit Code"
              required
              inputMode="numeric"
              autoComplete="one-time-code"
              maxLength={6}
              placeholder="••••••"
              value={code}
              onChange={({ target }) => setCode(target.value)}
            />
            <Field
              label="Password for next time (optional)"
              type="password"
              autoComplete="new-password"
              placeholder="At least 8 characters"
              value={password}
              onChange={({ target }) => setPassword(target.value)}
            />
          </>
        ) : (
          <p>
            Others may know your number or address. A code shows that it is you: then you see your
            points and past orders, and can use them.
          </p>
        )}
        {problem && (
          <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
            {problem}
          </p>
        )}
        <button type="submit" className="btn btn-primary btn-op" disabled={isBusy}>
          {sentTo ? "Show my account" : isBusy ? "Sending code…" : "Send me a code"}
        </button>
        {sentTo && (
          <button type="button" className="kv-menu-link min-h-11" disabled={isBusy} onClick={send}>
            Send another code
          </button>
        )}
        {desk}
      </form>
    </Modal>
  );
}
