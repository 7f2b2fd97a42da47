/*
 * Offers two ways to change who stands at a terminal: a colleague's PIN, or the account's password
 * to end such a switch. Each way runs its work through its own `usePinCheck`, which blocks its
 * controls meanwhile and turns whatever is thrown into the sentence on display. Success closes the
 * dialog and changes the person in the app context; a refusal leaves it open for another try.
 */
import { useState } from "react";
import { getDataProvider } from "../backend/supabase";
import { useApp, useRestaurant } from "../session/app-context";
import { bringKeptWrites } from "../session/kept-writes";
import { showToast } from "../toast";
import { Modal } from "../ui/Modal";
import { submits } from "../ui/submits";
import { DemoPins } from "./DemoPins";
import { PinPad } from "./PinPad";
import { roleName, takeOverByPin } from "./staff-pin";
import { usePinCheck } from "./use-pin-check";

type Props = { open: boolean; onClose: () => void };

/** Hands a shared terminal to a colleague, or back to the account; the one that is signed in stays the same. */
export function StaffPinSwitchDialog({ open, onClose }: Props) {
  const { restaurant, switchedUser } = useApp();
  // A PIN is checked against one restaurant, and the way back needs somebody to come back from.
  // With neither there would be an empty dialog.
  if (!restaurant && !switchedUser) return null;
  return (
    <Modal open={open} onClose={onClose} title="Switch staff member (PIN)">
      <div className="grid gap-5">
        {restaurant && <PinSwitch onClose={onClose} />}
        {switchedUser && <PasswordReturn onClose={onClose} />}
      </div>
    </Modal>
  );
}

function PinSwitch({ onClose }: { onClose: () => void }) {
  const { session, unlockTerminal } = useApp();
  const { id } = useRestaurant();
  const { isChecking, error, check } = usePinCheck();

  // `PinPad` calls this with the full entry as soon as the last digit is in, so there is no submit
  // button.
  const switchTo = (pin: string) =>
    check(async () => {
      // Throws on a refusal, so closing, unlocking and the toast below happen only for an accepted
      // PIN.
      const colleague = await takeOverByPin(id, pin);
      onClose();
      unlockTerminal(colleague);
      showToast(`Switched station to ${colleague.full_name} (${roleName(colleague.role)})`);
    });

  return (
    <>
      <p className="text-muted">
        Temporarily hand this shared terminal to another staff member using their 4-digit PIN (this
        changes the active employee identity and permissions, unlike Workspace layout view).
      </p>
      <p className="text-muted">
        It then offers what both that person and the signed-in account may do. What needs more asks
        for a manager's PIN.
      </p>
      <PinPad
        label="Enter your 4-digit Staff PIN"
        onComplete={switchTo}
        error={error}
        disabled={isChecking}
      />
      <DemoPins />
      <p className="text-center text-muted text-sm">
        Currently logged in: <strong className="text-ink">{session?.user.email}</strong>
      </p>
    </>
  );
}

/** The account's own person may have no PIN here, or have forgotten it. */
function PasswordReturn({ onClose }: { onClose: () => void }) {
  const { appMode, session, clearSwitchedUser } = useApp();
  const [isOpen, setOpen] = useState(false);
  const [password, setPassword] = useState("");
  const { isChecking, error, check } = usePinCheck();
  const email = session?.user.email;
  // Stands after the hooks because React needs them called in the same order on every render.
  if (appMode !== "live" || !email) return null;

  const comeBack = () =>
    check(async () => {
      // Comes before the sign-in changes; if it throws, the account and the dialog stay as they
      // are.
      await bringKeptWrites();
      const { auth } = getDataProvider(appMode);
      // The client returns a refusal instead of throwing it, so it is thrown below for `check` to
      // show. `session` still is the one from before this call: the sign-out further down names
      // its old token and, with the scope "local", ends that session and not the new one.
      const { error } = await auth.signInWithPassword({ email, password });
      if (error) {
        const isWrong = error.message === "Invalid login credentials";
        throw new Error(isWrong ? "Wrong password" : error.message);
      }
      // Whoever stood here may have copied the sign-in before.
      await auth.admin.signOut(session.access_token, "local");
      onClose();
      clearSwitchedUser();
    });

  // The password field is mounted only on request, so its autofocus doesn't take the keyboard away
  // from the PIN pad.
  if (!isOpen) {
    return (
      <button type="button" className="btn btn-ghost text-brand-text" onClick={() => setOpen(true)}>
        Back to the signed-in account with its password
      </button>
    );
  }
  return (
    <form className="grid gap-2" onSubmit={submits(comeBack)}>
      <label className="label">
        Password of {email}
        <input
          // biome-ignore lint/a11y/noAutofocus: it opens to be typed into
          autoFocus
          type="password"
          autoComplete="off"
          className="input"
          value={password}
          onChange={({ target }) => setPassword(target.value)}
        />
      </label>
      {error && (
        <p role="alert" className="text-danger text-sm">
          {error}
        </p>
      )}
      <button type="submit" className="btn btn-primary" disabled={isChecking || !password}>
        Back to the signed-in account
      </button>
    </form>
  );
}
