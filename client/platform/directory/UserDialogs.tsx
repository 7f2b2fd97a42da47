/*
 * Holds three admin dialogs for a user account: resetting its password, deleting it, and taking it
 * off one outlet. Each passes `save` a function that makes the request, a success message and a
 * callback for afterwards, and uses the returned flag to show that the request is running. Reset
 * and delete act on the user record they were given, while removal reads the record again first
 * because it sends the profile and assignments back whole.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { counted } from "../../core/counted";
import { useIsOneself } from "../../core/session/app-context";
import { PresentPasswordField, showOwnPassword } from "../../core/session/own-password";
import { staffRoleLabel } from "../../core/session/roles";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { generateLoginPassword } from "../first-passwords";
import { DangerButtons } from "./DangerButtons";
import type { DirectoryOutlet, DirectoryOutletMember, DirectoryUser } from "./directory";
import { formatDisplayId } from "./ids";
import { loginText, loginValue } from "./login";
import { PasswordField } from "./PasswordField";
import { readDirectoryUser, useOpenSales } from "./queries";
import { useSave } from "./save";

type ResetProps = { user: DirectoryUser; onClose: () => void; onDone: () => void };

/**
 * Works in two phases in one modal: the form, then, once `isSet` is true, the new password for
 * handing over. The password stays in state between them, which is how the second phase can show
 * it. From then on closing the modal calls `onDone` instead of `onClose`, so the parent learns of
 * the change however the dialog is left.
 */
export function ResetPasswordDialog({ user, onClose, onDone }: ResetProps) {
  const { user_id, full_name, display_id } = user;
  // Passing the function itself makes React generate one password on mount. The field is thus
  // prefilled, and the value does not change on later renders.
  const [password, setPassword] = useState(generateLoginPassword);
  const [present, setPresent] = useState("");
  // The hook returns a test, which is applied at once to this user. Its result decides whether the
  // present password is asked for and checked.
  const isSelf = useIsOneself()(user_id);
  const [isSet, setIsSet] = useState(false);
  const [isSaving, save] = useSave();
  const login = loginText(user);

  function submit() {
    // The same limit disables the submit button. The value is not trimmed, so spaces count towards
    // the 8 characters and are sent as typed.
    if (password.length < 8) return showToast("Password must be at least 8 characters", "err");
    const args = { p_user_id: user_id, p_new_password: password };
    save(
      async () => {
        // Changing one's own password first requires the present one. If that step returns an
        // error, its result is returned in place of the reset's and the reset is never called. For
        // another user `shown` is null, so the reset goes ahead directly.
        const shown = isSelf ? await showOwnPassword(present) : null;
        return shown?.error ? shown : supabase.rpc("platform_reset_user_password", args);
      },
      `Password updated for ${full_name}`,
      () => setIsSet(true),
    );
  }

  return (
    <Modal open onClose={isSet ? onDone : onClose} title={`Reset Password · ${full_name}`}>
      {isSet ? (
        <div className="grid justify-items-center gap-3 text-center">
          <p translate="no">
            <strong>{full_name}</strong>
            <br />
            {login}
          </p>
          <output
            className="select-all rounded-xl bg-sunk px-5 py-3 font-bold font-mono text-xl"
            translate="no"
          >
            {password}
          </output>
          <p className="text-muted">
            Pass this password on now. It will not be shown again, and every device that was signed
            in with the old one has been signed out.
          </p>
          <button type="button" className="btn btn-primary" onClick={onDone}>
            Done
          </button>
        </div>
      ) : (
        <form className="grid gap-4" onSubmit={submits(submit)}>
          <p>
            Set a new password for <strong translate="no">{full_name}</strong>{" "}
            <span translate="no">{`(${display_id} · ${login})`}</span>. Takes effect immediately.
          </p>
          <PasswordField
            id="pt-reset-pw-input"
            label="New Password"
            required
            minLength={8}
            value={password}
            onChange={setPassword}
            generate={generateLoginPassword}
          />
          {isSelf && <PresentPasswordField value={present} onChange={setPresent} />}
          <div className="flex flex-wrap justify-end gap-2">
            <button type="button" className="btn" disabled={isSaving} onClick={onClose}>
              Cancel
            </button>
            <button
              type="submit"
              className="btn btn-primary"
              disabled={isSaving || password.length < 8}
              aria-busy={isSaving}
            >
              {isSaving ? "Updating…" : "Set New Password"}
            </button>
          </div>
        </form>
      )}
    </Modal>
  );
}

type DeleteProps = {
  user: DirectoryUser;
  currentUserId?: string;
  onClose: () => void;
  onDeleted: () => void;
};

/**
 * Asks for confirmation and shows what the deletion touches: the login, the assigned outlets and
 * any paid orders still open. Open orders only add a warning; the one thing that bars the deletion
 * here is the account being one's own.
 */
export function DeleteUserDialog({ user, currentUserId, onClose, onDeleted }: DeleteProps) {
  const { user_id, full_name, display_id, assignments } = user;
  const [isDeleting, save] = useSave();
  // The count defaults to 0 while there is no data, so the warning can appear after the dialog has
  // already opened.
  const { data: openOrders = 0 } = useOpenSales(user_id);
  const isSelf = Boolean(currentUserId) && currentUserId === user_id;

  // Repeats the bar that `isBarred` gives the button, so the request is not sent for one's own
  // account even if this handler is called some other way.
  function confirm() {
    if (isSelf) return;
    save(
      () => supabase.rpc("platform_delete_user", { p_user_id: user_id }),
      `Deleted user "${full_name}" (${display_id})`,
      onDeleted,
    );
  }

  return (
    <Modal open onClose={onClose} title="Delete User Account">
      <div className="grid gap-4">
        <div role="alert" className="card tone-danger grid gap-2">
          <strong>{`⚠ Delete "${full_name}" (${display_id})?`}</strong>
          <p>
            Login: <strong translate="no">{loginText(user)}</strong>. This removes the user account
            and detaches all <strong>{counted(assignments.length, "outlet assignment")}</strong>.
            Historical orders and audit logs remain intact.
          </p>
        </div>
        {openOrders > 0 && (
          <p className="tone-warning rounded-xl p-3">
            {openOrders === 1
              ? "1 paid order from this seller is still open: its buyer waits for the goods."
              : `${openOrders} paid orders from this seller are still open: their buyers wait for the goods.`}
          </p>
        )}
        {assignments.length > 0 && (
          <div className="rounded-xl bg-sunk p-3">
            <p className="font-semibold">{`Currently assigned outlets (${assignments.length}):`}</p>
            <ul className="list-disc ps-5" translate="no">
              {assignments.map(({ membership_id, outlet_name, tenant_name, role }) => (
                <li
                  key={membership_id}
                >{`${outlet_name} (${tenant_name}) — ${staffRoleLabel(role)}`}</li>
              ))}
            </ul>
          </div>
        )}
        {isSelf && (
          <p className="text-warning">
            You cannot delete your own currently signed-in Platform Admin account.
          </p>
        )}
        <DangerButtons
          label={`Yes, Delete ${full_name}`}
          busyLabel="Deleting…"
          isBusy={isDeleting}
          isBarred={isSelf}
          testId="pt-confirm-delete-user"
          onCancel={onClose}
          onConfirm={confirm}
        />
      </div>
    </Modal>
  );
}

type RemoveProps = {
  target: { outlet: DirectoryOutlet; member: DirectoryOutletMember };
  allUsers: readonly DirectoryUser[];
  onClose: () => void;
  onRemoved: () => void;
};

/**
 * Takes one member off one outlet by saving the user again with a shorter list of assignments.
 * `lost` serves two checks: the quick one against `allUsers` before anything is sent, and the one
 * after the fresh read.
 */
export function RemoveFromOutletDialog({ target, allUsers, onClose, onRemoved }: RemoveProps) {
  const { outlet, member } = target;
  const { user_id, full_name } = member;
  const [isRemoving, save] = useSave();
  const lost = "User record could not be loaded; refresh and try again.";

  async function remove() {
    // What colleagues changed since the directory was read stays as they left it.
    const user = await readDirectoryUser(user_id);
    // Returns the failure in the shape of a Supabase result, with `error.message`, so that `save`
    // receives the same kind of value on either path.
    if (!user) return { error: { message: lost } };
    // Drops each assignment at this outlet and keeps the rest. A user at outlets A, B and C who is
    // removed from B is saved with A and C; if B was the only one, the list sent is empty.
    const remaining = user.assignments.filter(({ restaurant_id }) => restaurant_id !== outlet.id);
    // The request names what stays, not what goes, so an assignment left out by mistake would be
    // missing from the saved list too. Name, login, username and phone come from the record just
    // read, not from `member`, which may be older. Each assignment is cut down to four fields,
    // leaving out display values such as the outlet and tenant names.
    return supabase.rpc("platform_save_user", {
      p_user_id: user_id,
      p_full_name: user.full_name,
      p_email: loginValue(user),
      p_username: user.username,
      p_phone: user.phone,
      p_password: null,
      p_platform_role: null,
      p_assignments: remaining.map(({ restaurant_id, role, category, active }) => ({
        ...{ restaurant_id, role, category, active },
      })),
    });
  }

  function confirm() {
    // Looks only at the list already in memory, so a user missing from it gets the message at
    // once, without a request.
    if (!allUsers.some((user) => user.user_id === user_id)) return showToast(lost, "err");
    save(remove, `Removed ${full_name} from ${outlet.name}`, onRemoved);
  }

  return (
    <Modal open onClose={onClose} title="Remove User from Outlet">
      <div className="grid gap-4">
        <p>
          <strong>
            {`Remove ${full_name} (${formatDisplayId("USR", user_id)}) from ${outlet.name}?`}
          </strong>{" "}
          Their user account and any assignments to other outlets will remain untouched.
        </p>
        <DangerButtons
          label={`Remove from ${outlet.name}`}
          busyLabel="Removing…"
          isBusy={isRemoving}
          testId="pt-confirm-remove-from-outlet"
          onCancel={onClose}
          onConfirm={confirm}
        />
      </div>
    </Modal>
  );
}
