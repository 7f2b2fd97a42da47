import { useState } from "react";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { requestCode, setPassword } from "./queries";
import { useAttempt } from "./use-attempt";

type Props = {
  open: boolean;
  restaurantId: string;
  onClose: () => void;
  onReturnToLogin: () => void;
};

/** A code by mail, then the new password. Whoever closes the dialog to look for the mail finds the second step again. */
export function CustomerPasswordResetDialog(props: Props) {
  const { open, restaurantId, onClose, onReturnToLogin } = props;
  const [email, setEmail] = useState("");
  const [code, setCode] = useState("");
  const [password, setNewPassword] = useState("");
  const [notice, setNotice] = useState("");
  const { isBusy, problem, attempt } = useAttempt("Failed to update password");
  const isCodeSent = notice !== "";

  const send = () =>
    attempt(async () => {
      if (!isCodeSent) {
        if (!email.trim()) throw new Error("Please enter your email");
        return setNotice(await requestCode(restaurantId, email.trim()));
      }
      if (!code.trim()) throw new Error("Please enter the 6-digit code we emailed you");
      if (password.length < 8) throw new Error("Password must be at least 8 characters");
      await setPassword(restaurantId, email.trim(), code.trim(), password);
      setNotice("Your password has been updated! You can now log in.");
      await new Promise((resolve) => setTimeout(resolve, 1500));
      setNotice("");
      setCode("");
      setNewPassword("");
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
            <label className="label">
              6-Digit Code (check your email)
              <input
                className="input"
                inputMode="numeric"
                autoComplete="one-time-code"
                maxLength={6}
                placeholder="••••••"
                value={code}
                onChange={({ target }) => setCode(target.value)}
              />
            </label>
            <label className="label">
              New Password
              <input
                className="input"
                type="password"
                required
                minLength={8}
                autoComplete="new-password"
                placeholder="At least 8 characters"
                value={password}
                onChange={({ target }) => setNewPassword(target.value)}
              />
            </label>
          </>
        ) : (
          <>
            <p className="text-muted text-sm">
              Enter the email address on your account and we'll email you a 6-digit code to set a
              new password.
            </p>
            <label className="label">
              Email Address
              <input
                className="input"
                type="email"
                required
                // biome-ignore lint/a11y/noAutofocus: the dialog has one field
                autoFocus
                autoComplete="email"
                placeholder="asha@example.com"
                value={email}
                onChange={({ target }) => setEmail(target.value)}
              />
            </label>
          </>
        )}
        {problem && (
          <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
            {problem}
          </p>
        )}
        <button type="submit" className="btn btn-primary btn-op" disabled={isBusy}>
          {isCodeSent
            ? isBusy
              ? "Updating…"
              : "Update Password & Return to Login"
            : isBusy
              ? "Sending code…"
              : "Email Me a Reset Code"}
        </button>
        <button type="button" className="kv-menu-link min-h-11" onClick={onReturnToLogin}>
          ← Return to Login
        </button>
      </form>
    </Modal>
  );
}
