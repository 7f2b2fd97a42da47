/*
 * Signs a guest in by email, phone number or username, with a password if the account needs one.
 * Submitting runs `enter` inside `attempt`, which supplies the busy flag and the message shown
 * above the button. The password field starts folded away and opens by hand or when a refused
 * login speaks of a password. After a success the guest goes to `onSuccess` first, and then the
 * dialog closes.
 */
import { useState } from "react";
import { isPublicDemo } from "../../core/backend/app-mode";
import { Field } from "../../core/forms/Field";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { type GuestCustomer, logIn, type Place } from "./queries";
import { useAttempt } from "./use-attempt";

type Props = {
  open: boolean;
  /**
   * Restaurant and table, handed on to `logIn` unchanged.
   */
  place: Place;
  onClose: () => void;
  onSuccess: (guest: GuestCustomer) => void;
  onSwitchToRegister: () => void;
  onForgotPassword: () => void;
};

/**
 * Offered as buttons in the public demo only. A click fills in the email and leaves the submitting
 * to the visitor.
 */
const SAMPLE_DINERS = [
  { name: "Asha R.", email: "asha@example.com" },
  { name: "Ishaan V.", email: "ishaan@example.com" },
];

export function CustomerLoginDialog({ open, place, onClose, ...on }: Props) {
  const [identifier, setIdentifier] = useState("");
  // Folding the field away doesn't empty this; `logIn` gets whatever is held here, an empty string
  // if nothing was typed.
  const [password, setPassword] = useState("");
  const [isPasswordOpen, setIsPasswordOpen] = useState(false);
  const { isBusy, problem, attempt } = useAttempt("Login failed");

  // Steps give up by throwing, so a failure anywhere skips the success lines at the end.
  const enter = () =>
    attempt(async () => {
      // The browser's `required` check accepts a field of mere spaces, so the trimmed text is
      // tested here.
      if (!identifier.trim()) {
        throw new Error("Please enter your email, phone number, or username");
      }
      // The identifier is trimmed but the password goes as typed, since spaces may belong to it.
      // An error whose message contains "password" in lower case unfolds the field, so the guest
      // sees what to add. It is then thrown on; swallowing it would let the lines below run
      // without a guest.
      const guest = await logIn(place, identifier.trim(), password).catch((error: Error) => {
        if (error.message.includes("password")) setIsPasswordOpen(true);
        throw error;
      });
      // The dialog can stay mounted while closed, so the password would otherwise still be there
      // at the next opening. The identifier is kept.
      setPassword("");
      on.onSuccess(guest);
      onClose();
    });

  // The "Forgot password?" link sits with the unfolded password field, so it appears after that
  // field is opened.
  return (
    <Modal open={open} onClose={onClose} title="Universal Customer Login">
      <form className="grid gap-3 pb-2" onSubmit={submits(enter)}>
        <p className="tone-info rounded-xl p-3 text-sm">
          🌐 Log in at any restaurant: Enter the Email or Phone you registered at any restaurant on
          the platform. Your benefits follow this restaurant's active loyalty program.
        </p>
        <Field
          label="Email Address, Phone Number, or Username"
          required
          autoFocus
          autoCapitalize="none"
          autoComplete="username"
          placeholder="asha@example.com or 98000 00000"
          value={identifier}
          onChange={({ target }) => setIdentifier(target.value)}
        />
        <div className="flex flex-wrap items-center justify-between gap-2">
          <button
            type="button"
            className="btn btn-sm"
            aria-expanded={isPasswordOpen}
            onClick={() => setIsPasswordOpen(!isPasswordOpen)}
          >
            {isPasswordOpen
              ? "▾ Hide password (optional for Express accounts)"
              : "▸ Have a password? (Optional for Express accounts)"}
          </button>
          {isPasswordOpen && (
            <button
              type="button"
              className="kv-menu-link min-h-11 px-2"
              onClick={on.onForgotPassword}
            >
              Forgot password?
            </button>
          )}
        </div>
        {isPasswordOpen && (
          <input
            className="input"
            type="password"
            aria-label="Password"
            autoComplete="current-password"
            placeholder="Leave blank if you joined with Name + Email/Phone"
            value={password}
            onChange={({ target }) => setPassword(target.value)}
          />
        )}
        {isPublicDemo() && (
          <div className="flex flex-wrap items-center gap-2 rounded-xl border border-line p-3 text-sm">
            Sample sandbox loyalty diners:
            {SAMPLE_DINERS.map(({ name, email }) => (
              <button
                key={email}
                type="button"
                className="btn btn-sm"
                onClick={() => {
                  setIdentifier(email);
                  // Clears what was typed for another account, or it would be sent along with the
                  // sample email.
                  setPassword("");
                }}
              >
                {name}
              </button>
            ))}
          </div>
        )}
        {problem && (
          <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
            {problem}
          </p>
        )}
        <button type="submit" className="btn btn-primary btn-op" disabled={isBusy}>
          {isBusy ? "Logging in…" : "Log In"}
        </button>
        <p className="text-center text-sm">
          Don't have an account yet?{" "}
          <button
            type="button"
            className="kv-menu-link min-h-11 px-2"
            onClick={on.onSwitchToRegister}
          >
            Create Account
          </button>
        </p>
      </form>
    </Modal>
  );
}
