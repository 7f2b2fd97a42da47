/*
 * Requests a password reset mail and reports the outcome in one paragraph below the field. The
 * address belongs to the parent, while the sending flag and the outcome live here and vanish when
 * the panel closes. Both the button and the Enter key lead to send, which checks the address,
 * calls the auth service and turns success or failure into a message. The mailed link leads back
 * to the login page, where the new password is chosen.
 */
import { useState } from "react";
import { getStoredAppEnv } from "../../core/backend/environments";
import { clientFor } from "../../core/backend/supabase";

type Props = {
  address: string;
  onAddressChange: (address: string) => void;
  /** What was wrong with the link that led here. */
  refusal: string | null;
};

/** Lies inside the sign-in form, so its button never submits. */
export function PasswordResetPanel({ address, onAddressChange, refusal }: Props) {
  const [isSending, setSending] = useState(false);
  // The refusal is used for the initial state only; a later change of the prop does not alter the
  // message. "Email link is invalid or has expired" becomes "Email link is invalid or has expired.
  // Ask for a new one here.", shown as an error.
  const [outcome, setOutcome] = useState<{ text: string; isError: boolean } | null>(
    refusal === null ? null : { text: `${refusal}. Ask for a new one here.`, isError: true },
  );

  async function send() {
    const email = address.trim();
    // Sending bypasses form submission, so the browser's own check of the email field does not run
    // first. This is a rough test: blanks trim to "" and are turned away, but "a@" passes and is
    // left to the service to judge.
    if (!email.includes("@")) {
      return setOutcome({ text: "Enter a valid email address.", isError: true });
    }
    setSending(true);
    // Removes the previous message, so an old error or success is not taken for the result of this
    // request.
    setOutcome(null);
    try {
      // The environment is looked up at the moment of sending, and the return address uses the
      // origin of the current page, so the link comes back to the same deployment that asked for
      // it.
      const { error } = await clientFor(getStoredAppEnv()).auth.resetPasswordForEmail(email, {
        redirectTo: `${window.location.origin}/login`,
      });
      // The client reports auth errors in its result. Throwing them sends returned and thrown
      // failures through the same catch.
      if (error) throw error;
      // Worded conditionally, so the message does not tell whether the address has an account.
      const text = `If an account exists for ${email}, a password reset link has been sent.`;
      setOutcome({ text, isError: false });
    } catch (failure) {
      // The || also covers an empty message, which would otherwise show a blank alert.
      const text = (failure as Error).message || "Could not request password reset.";
      setOutcome({ text, isError: true });
    } finally {
      // Runs after success and failure alike, so the button cannot stay disabled after an error.
      setSending(false);
    }
  }

  return (
    <section className="grid gap-3 rounded-2xl bg-sunk p-4">
      <h2 className="font-bold">Reset your password</h2>
      <p className="text-muted text-sm">
        Enter your account email to receive a password reset link. Staff accounts using a
        PIN/username without an email should ask their Restaurant Admin or Manager to reset their
        password in <strong>Team</strong>.
      </p>
      <div className="flex gap-2">
        <input
          className="input min-w-0 flex-1"
          type="email"
          aria-label="Account email"
          autoComplete="email"
          placeholder="owner@restaurant.com"
          value={address}
          onChange={(event) => onAddressChange(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== "Enter") return;
            // Enter in this field would otherwise submit the surrounding sign-in form.
            event.preventDefault();
            send();
          }}
        />
        <button type="button" className="btn" disabled={isSending} onClick={send}>
          {isSending ? "Sending…" : "Send link"}
        </button>
      </div>
      {outcome && (
        <p
          role={outcome.isError ? "alert" : "status"}
          className={`text-sm ${outcome.isError ? "text-danger" : "text-success"}`}
        >
          {outcome.text}
        </p>
      )}
    </section>
  );
}
