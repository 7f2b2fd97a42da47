/*
 * Dialog for a user's details, login, platform privilege and outlet assignments. It creates
 * somebody, or works on an existing person who was either given by the caller or picked from the
 * list for a target outlet. For an existing person the record is loaded first and then copied into
 * the draft, on which the fields and the assignments panel work. Submitting checks the draft, asks
 * for proof of the present password when administrators change their own login, and sends
 * everything in one call.
 */
import { useCallback, useState } from "react";
import { isSyntheticLoginEmail } from "../../core/backend/environments";
import { supabase } from "../../core/backend/supabase";
import { counted } from "../../core/counted";
import { useFormDraft } from "../../core/forms/draft";
import { entryIds } from "../../core/forms/entry-ids";
import { Field } from "../../core/forms/Field";
import { useIsOneself } from "../../core/session/app-context";
import { PresentPasswordField, showOwnPassword } from "../../core/session/own-password";
import { showToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { generateLoginPassword } from "../first-passwords";
import { AssignmentsPanel } from "./AssignmentsPanel";
import {
  type AssignmentAction,
  applyAssignmentAction,
  assignmentsToMap,
  mapToAssignments,
  type OutletAssignmentMap,
} from "./assignments";
import type { DirectoryOutlet, DirectoryTenant, DirectoryUser } from "./directory";
import { ExistingUserPicker } from "./ExistingUserPicker";
import { loginValue } from "./login";
import { PasswordField } from "./PasswordField";
import { useDirectoryUser } from "./queries";
import { SaveButtons } from "./SaveButtons";
import { useSave } from "./save";

type Props = {
  open: boolean;
  /**
   * Fixes the dialog to this person: the title names them and the choice between new and existing
   * user doesn't appear.
   */
  editingUser?: DirectoryUser;
  /** The outlet from which the dialog was opened. */
  assignTargetOutlet?: DirectoryOutlet;
  /**
   * Used when no target outlet is given: the first outlet of this tenant is then preselected for a
   * new user.
   */
  defaultTenantId?: string;
  tenants: readonly DirectoryTenant[];
  /**
   * Read by the picker alone. The record to edit is loaded separately by its id.
   */
  allUsers: readonly DirectoryUser[];
  onClose: () => void;
  onSaved: () => void;
};

const PRIVILEGES = [
  ["user", "Standard Tenant / Outlet User"],
  ["platform_support", "Platform Support Agent"],
  ["platform_finance", "Platform Finance"],
  ["platform_admin", "Platform Super Admin"],
] as const;

/**
 * Adds one outlet through the same function that handles the panel's actions, as a tenant
 * selection with a single outlet, so a preselected outlet gets its entry the same way as one
 * chosen by hand. Without an outlet the map is returned as it is.
 */
const withOutlet = (map: OutletAssignmentMap, outlet?: DirectoryOutlet) =>
  outlet ? applyAssignmentAction(map, { type: "select_tenant", outlets: [outlet] }) : map;

/**
 * Turns a stored person, or nobody, into form values. A new user starts with a generated password;
 * an existing one starts with an empty field, which means the password is kept.
 */
const draftOf = (subject: DirectoryUser | undefined, assignments: OutletAssignmentMap) => ({
  fullName: subject?.full_name ?? "",
  login: subject ? loginValue(subject) : "",
  handle: subject?.username ?? "",
  phone: subject?.phone ?? "",
  platformRole: subject?.platform_role ?? "user",
  password: subject ? "" : generateLoginPassword(),
  presentPassword: "",
  assignments,
});

/**
 * Cleans a draft for sending. `submit` applies it both to the edited draft and to one rebuilt from
 * the loaded record, so the two follow the same rules: a blank phone is null on either side and
 * doesn't look like an edit.
 */
const storedUser = (draft: ReturnType<typeof draftOf>) => ({
  full_name: draft.fullName.trim(),
  email: draft.login.trim(),
  username: draft.handle.trim() || null,
  phone: draft.phone.trim() || null,
  assignments: mapToAssignments(draft.assignments),
});

/** Creates somebody, edits somebody, or puts somebody on the team of one outlet. */
export function PlatformUserForm(props: Props) {
  const { open, editingUser, assignTargetOutlet: target, defaultTenantId } = props;
  const { tenants, allUsers, onClose, onSaved } = props;
  // Setting this turns the dialog from creating into editing, because `isEdit`, the loaded record
  // and the labels all depend on it.
  const [picked, setPicked] = useState<DirectoryUser>();
  const [mode, setMode] = useState<"create" | "existing">("create");
  // The target outlet wins over the default tenant's first outlet. With neither of them the new
  // user starts without assignments.
  const { draft, setDraft, set, text } = useFormDraft(() => {
    const first = tenants.find(({ client_id }) => client_id === defaultTenantId)?.outlets[0];
    return draftOf(undefined, withOutlet({}, target ?? first));
  });
  const [idOf] = useState(entryIds);
  const [isSaving, save] = useSave();
  // The given or picked user supplies just the id here; the form is filled from the record this
  // query returns.
  const account = useDirectoryUser((editingUser ?? picked)?.user_id);
  // Without a chosen person the query's data is ignored. A null answer becomes undefined, and the
  // dialog then says that the record couldn't be loaded.
  const subject = editingUser || picked ? (account.data ?? undefined) : undefined;
  // Remembers which record object the draft was filled from.
  const [loaded, setLoaded] = useState<DirectoryUser>();
  // State is set during rendering, so React renders again before the old draft can be seen. The
  // comparison with `loaded` is what stops the loop. The target outlet is added on top of the
  // stored assignments, so assigning a picked user keeps the outlets they already have.
  if (subject && subject !== loaded) {
    setLoaded(subject);
    setDraft(draftOf(subject, withOutlet(assignmentsToMap(subject.assignments), target)));
  }

  // Each action is applied to the latest draft and not to the one of this render, so several in a
  // row don't overwrite each other. The function keeps its identity as long as `setDraft` does.
  const changeAssignments = useCallback(
    (action: AssignmentAction) =>
      setDraft((before) => ({
        ...before,
        assignments: applyAssignmentAction(before.assignments, action),
      })),
    [setDraft],
  );
  // True as soon as somebody is chosen, whereas `subject` follows when the record arrives. In
  // between, loading rows stand in place of the form.
  const isEdit = Boolean(editingUser ?? picked);
  const isOneself = useIsOneself();
  // True when administrators change their own means of signing in: a password is entered, the
  // login differs from the stored one, or the handle differs while the stored address is a
  // synthetic one. Changing just one's phone number leaves it false. It shows the field for the
  // present password and adds the check in `submit`.
  const isOwnKey =
    isOneself(subject?.user_id) &&
    (Boolean(draft.password.trim()) ||
      draft.login.trim() !== (subject && loginValue(subject)) ||
      (draft.handle.trim() !== subject?.username && isSyntheticLoginEmail(subject?.email)));
  // Turns false once somebody is picked, so the form replaces the picker. "Pick someone else"
  // clears `picked`, and as `mode` is still "existing" the picker returns.
  const isAssigning = Boolean(target) && !isEdit;
  const count = Object.keys(draft.assignments).length;
  const fullName = draft.fullName.trim();

  function submit() {
    // Trimmed before the length checks, so surrounding spaces don't count towards the 8
    // characters.
    const password = draft.password.trim();
    if (!fullName) return showToast("Full name is required", "err");
    if (!draft.login.trim() && !draft.handle.trim()) {
      return showToast("Email or login username is required", "err");
    }
    // A new user needs a password, so an empty one fails here with length 0. When editing, the
    // next check lets an empty one through but refuses "abc".
    if (!isEdit && password.length < 8) {
      return showToast("Password must be at least 8 characters when creating a user", "err");
    }
    if (password && password.length < 8) {
      const text = "New password must be at least 8 characters (or leave blank to keep current)";
      return showToast(text, "err");
    }
    const { assignments, ...person } = storedUser(draft);
    // For a new user there is no stored role to equal, so the chosen one is sent, even plain
    // "user".
    const isSameRole = draft.platformRole === subject?.platform_role;
    const form = {
      p_user_id: subject?.user_id ?? null,
      p_full_name: person.full_name,
      p_email: person.email,
      p_username: person.username,
      p_phone: person.phone,
      p_password: password || null,
      // A colleague may take a role away while this form is open: it isn't given back by the way.
      p_platform_role: isSameRole ? null : draft.platformRole,
      p_assignments: assignments,
    };
    save(
      async () => {
        // Must come before the save: if the present password is refused, the error is returned as
        // the outcome and the user isn't touched.
        const shown = isOwnKey ? await showOwnPassword(draft.presentPassword) : null;
        if (shown?.error) return shown;
        // `p_shown` describes the person as loaded, without the preselected target outlet. That
        // outlet therefore appears in `p_assignments` but not in `p_shown`, and stands out as a
        // change. A new user has nothing loaded and sends null, but brings an id of its own.
        return supabase.rpc("platform_save_user", {
          ...form,
          p_new_id: isEdit ? null : idOf(form),
          p_shown: subject
            ? storedUser(draftOf(subject, assignmentsToMap(subject.assignments)))
            : null,
        });
      },
      `${isEdit ? "Updated" : "Created user"} "${fullName}" (${counted(assignments.length, "outlet")})`,
      onSaved,
    );
  }

  // Goes by `editingUser` and not `isEdit`, so after picking somebody the title still names the
  // outlet; the person is named in the banner above the fields.
  const title = editingUser
    ? `Edit User & Outlets · ${editingUser.full_name} (${editingUser.display_id})`
    : target
      ? `Assign / Add User · ${target.name}`
      : "＋ Create User & Assign Outlets";

  return (
    <Modal open={open} wide onClose={onClose} title={title}>
      <div className="grid grid-cols-1 gap-4">
        {isAssigning && (
          <SegmentedButtons
            label="Who is assigned"
            options={[
              { value: "create", label: "＋ Create New User" },
              { value: "existing", label: "🔗 Assign Existing User" },
            ]}
            value={mode}
            onChange={setMode}
          />
        )}
        {isAssigning && target && mode === "existing" ? (
          <ExistingUserPicker users={allUsers} outletId={target.id} onPick={setPicked} />
        ) : account.error ? (
          <ErrorState error={account.error} onRetry={account.refetch} />
        ) : isEdit && !subject ? (
          account.isSuccess ? (
            <p className="card">User record could not be loaded; refresh and try again.</p>
          ) : (
            <LoadingRows />
          )
        ) : (
          <form className="grid grid-cols-1 gap-4" onSubmit={submits(submit)}>
            {picked && (
              <div className="tone-info flex flex-wrap items-center justify-between gap-2 rounded-xl bg-(--face) px-3 py-2">
                <span>
                  Assigning existing user{" "}
                  <strong translate="no">{`${picked.full_name} (${picked.display_id})`}</strong>
                </span>
                <button type="button" className="btn btn-sm" onClick={() => setPicked(undefined)}>
                  Pick someone else
                </button>
              </div>
            )}
            <div className="grid gap-3 sm:grid-cols-2">
              <Field
                label="Full Name *"
                id="pt-user-fullname"
                required
                placeholder="Arjun Menon"
                {...text("fullName")}
              />
              <Field
                label="Email or Username *"
                id="pt-user-email"
                required
                autoCapitalize="none"
                autoComplete="off"
                spellCheck={false}
                placeholder="arjun@example.com or arjun.menon"
                {...text("login")}
              />
              <Field
                label="Staff @Username Handle (Optional)"
                className="[&_input]:font-mono"
                id="pt-user-username"
                autoCapitalize="none"
                autoComplete="off"
                spellCheck={false}
                placeholder="Auto-derived from email if blank"
                {...text("handle")}
              />
              <Field
                label="Phone Number"
                id="pt-user-phone"
                type="tel"
                autoComplete="off"
                placeholder="+91 98765 43210"
                {...text("phone")}
              />
              <label className="label" htmlFor="pt-user-platrole">
                Platform Privilege
                <select id="pt-user-platrole" className="input" {...text("platformRole")}>
                  {PRIVILEGES.map(([value, label]) => (
                    <option key={value} value={value}>
                      {label}
                    </option>
                  ))}
                </select>
              </label>
              <PasswordField
                id="pt-user-password"
                label={isEdit ? "Set New Password (Optional)" : "Initial Password *"}
                placeholder={isEdit ? "Leave blank to keep existing password" : "Min 8 characters"}
                required={!isEdit}
                minLength={isEdit ? undefined : 8}
                value={draft.password}
                onChange={(password) => set({ password })}
                generate={generateLoginPassword}
              />
              {isOwnKey && (
                <PresentPasswordField
                  value={draft.presentPassword}
                  onChange={(presentPassword) => set({ presentPassword })}
                />
              )}
            </div>
            <AssignmentsPanel
              tenants={tenants}
              assignments={draft.assignments}
              onChange={changeAssignments}
            />
            <SaveButtons
              testId="pt-save-user-submit"
              isSaving={isSaving}
              isReady={Boolean(fullName)}
              label={
                isEdit
                  ? `Save User & ${counted(count, "Outlet Assignment")}`
                  : `Create User (${counted(count, "Outlet")})`
              }
              onCancel={onClose}
            />
          </form>
        )}
      </div>
    </Modal>
  );
}
