/*
 * Sets a new password in two steps within one form: ask for a code, then send the code with the
 * password. By email the guest goes back to the login afterwards; by phone he is joined as a guest
 * first, and confirming the code signs him in. `notice` carries both the message and the step,
 * while `asking` holds the phone guest between the steps. `startAnew` must clear these after a
 * success, because the dialog may stay mounted while closed.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import {
  confirmProof,
  type GuestCustomer,
  joinExpress,
  type Place,
  requestCode,
  sendProof,
  setPassword,
} from "./queries";
import { useAttempt } from "./use-attempt";

type Props = {
  open: boolean;
  place: Place;
  onClose: () => void;
  onReturnToLogin: () => void;
  /** A code to a phone signs the guest in at once. */
  onSuccess: (guest: GuestCustomer) => void;
};

/** A code, then the new password. Whoever closes the dialog to look for the code finds the second step again. */
export function CustomerPasswordResetDialog(props: Props) {
  const { open, place, onClose, onReturnToLogin, onSuccess } = props;
  const [isByPhone, setIsByPhone] = useState(false);
  const [contact, setContact] = useState("");
  const [code, setCode] = useState("");
  // The setter has another name because `setPassword` is the imported request.
  const [password, setNewPassword] = useState("");
  const [notice, setNotice] = useState("");
  /** Whoever asked for a code to his phone. */
  const [asking, setAsking] = useState<GuestCustomer | null>(null);
  const { isBusy, problem, attempt } = useAttempt("Failed to update password");
  // Any text in `notice` means the second step, so whatever sets or empties it also moves the
  // form.
  const isCodeSent = notice !== "";

  // Returns to the first step. The contact and the choice of phone or email stay, so another code
  // can be asked for without typing them again.
  function startAnew() {
    setNotice("");
    setCode("");
    setNewPassword("");
    setAsking(null);
  }

  // Takes the first step. Should a request fail, `notice` stays empty and the form remains where
  // it is.
  async function sendCode() {
    // The text that `requestCode` returns becomes the notice and so opens the second step.
    if (!isByPhone) return setNotice(await requestCode(place.p_restaurant_id, contact.trim()));
    // Known by his number alone he sees nothing yet; the code then shows that it is he.
    const guest = asking ?? (await joinExpress(place, "Guest", contact.trim()));
    // Kept before the code is sent: if sending fails, the next try reuses this guest instead of
    // joining once more with the same number.
    setAsking(guest);
    setNotice(`We have sent a code to ${await sendProof(guest)}`);
  }

  // One submit handler serves both steps; `isCodeSent` tells which one is due.
  const send = () =>
    attempt(async () => {
      if (!isCodeSent) return sendCode();
      if (!code.trim()) throw new Error("Please enter the 6-digit code we emailed you");
      // The form's own rule is repeated here on the value itself: 7 characters stop before any
      // request, 8 pass.
      if (password.length < 8) throw new Error("Password must be at least 8 characters");
      // Set on the phone way only. The code proves the number and sets the password in one
      // request, and the returned guest is already signed in, so no login follows.
      if (asking) {
        const guest = await confirmProof(asking, code.trim(), password);
        startAnew();
        onSuccess(guest);
        return onClose();
      }
      // The email way sends the contact again, since there is no guest to name the account.
      await setPassword(place.p_restaurant_id, contact.trim(), code.trim(), password);
      // Replaces the notice rather than emptying it, so the second step stays on screen with this
      // message.
      setNotice("Your password has been updated! You can now log in.");
      // Leaves the message readable for 1.5 seconds before the fields are cleared and the login
      // takes over.
      await new Promise((resolve) => setTimeout(resolve, 1500));
      startAnew();
      onReturnToLogin();
    });

  return (
    <Modal open={open} onClose={onClose} title="Reset your password">
      <form className="grid gap-3 pb-2" onSubmit={submits(send)}>
        {isCodeSent ? (
          <>
            <p role="status" className="tone-success rounded-xl p-3 text-sm">
              {notice}
            </p>
            <Field
              label={asking ? "6-Digit Code" : "6-Digit Code (check your email)"}
              required={asking !== null}
              inputMode="numeric"
              autoComplete="one-time-code"
              maxLength={6}
              placeholder="••••••"
              value={code}
              onChange={({ target }) => setCode(target.value)}
            />
            <Field
              label="New Password"
              type="password"
              required
              minLength={8}
              autoComplete="new-password"
              placeholder="At least 8 characters"
              value={password}
              onChange={({ target }) => setNewPassword(target.value)}
            />
          </>
        ) : (
          <>
            <p className="text-muted text-sm">
              {isByPhone
                ? "Enter the phone number on your account and we'll send you a 6-digit code to set a new password."
                : "Enter the email address on your account and we'll email you a 6-digit code to set a new password."}
            </p>
            <Field
              label={isByPhone ? "Phone Number" : "Email Address"}
              key={String(isByPhone)}
              type={isByPhone ? "tel" : "email"}
              required
              autoFocus
              autoComplete={isByPhone ? "tel" : "email"}
              placeholder={isByPhone ? "98000 00000" : "asha@example.com"}
              value={contact}
              onChange={({ target }) => {
                setContact(target.value);
                // The remembered guest belongs to the number typed before; without this the code
                // would go to the old number.
                setAsking(null);
              }}
            />
            <button
              type="button"
              className="kv-menu-link min-h-11"
              onClick={() => {
                // An email is no use as a phone number, so the contact is emptied along with the
                // switch. The field's `key` changes too, which mounts a new input and gives it the
                // focus.
                setIsByPhone(!isByPhone);
                setContact("");
                setAsking(null);
              }}
            >
              {isByPhone ? "Use my email address" : "My account has only a phone number"}
            </button>
          </>
        )}
        {problem && (
          <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
            {problem}
          </p>
        )}
        <button type="submit" className="btn btn-primary btn-op" disabled={isBusy}>
          {submitText({ isCodeSent, isBusy, isByPhone })}
        </button>
        {isCodeSent && (
          <button type="button" className="kv-menu-link min-h-11" onClick={startAnew}>
            Send another code
          </button>
        )}
        <button type="button" className="kv-menu-link min-h-11" onClick={onReturnToLogin}>
          ← Return to Login
        </button>
      </form>
    </Modal>
  );
}

type Step = { isCodeSent: boolean; isBusy: boolean; isByPhone: boolean };

/**
 * The step is looked at first, then whether a request is running. A phone guest at the second step
 * reads "Update Password & Log In", and "Updating…" once he submits.
 */
function submitText({ isCodeSent, isBusy, isByPhone }: Step): string {
  if (isCodeSent) {
    if (isBusy) return "Updating…";
    return isByPhone ? "Update Password & Log In" : "Update Password & Return to Login";
  }
  if (isBusy) return "Sending code…";
  return isByPhone ? "Send me a code" : "Email Me a Reset Code";
}
