/*
 * Edits a staff member's basic data: name, username, role, login, section, supervisor and active
 * state. It holds no draft of its own: the parts read draft and report only the changed fields
 * through onChange, so the owner has to merge them, and nothing is saved from here. Whether member
 * is given separates editing from adding, and decides among other things if the username can be
 * typed and a password reset cancelled. SectionPicker is exported because the invitation form uses
 * it too.
 */
import { Field } from "../../../core/forms/Field";
import { PresentPasswordField } from "../../../core/session/own-password";
import { ROLE_CATALOGUE, staffRoleLabel } from "../../../core/session/roles";
import { generateStaffPassword, usernameSlug } from "../first-login";
import type { RoleTemplates } from "../permission-overrides";
import type { StaffMember } from "../queries";
import { assignableRoles, STAFF_SECTIONS } from "../roles";
import { type DraftProps, FormBox, TextField } from "./fields";
import { PermissionOverrides } from "./PermissionOverrides";

type Props = DraftProps & {
  /** Missing for somebody new. */
  member?: StaffMember;
  /**
   * May contain the member being edited and people who are inactive; SupervisorField sorts them
   * out.
   */
  colleagues: readonly StaffMember[];
  templates: RoleTemplates;
  /**
   * Widens or narrows the roles on offer through assignableRoles, and is needed for the permission
   * overrides to appear.
   */
  isAdmin: boolean;
  /**
   * On one's own account the active switch is left out, and a new password asks for the present
   * one as well.
   */
  isSelf: boolean;
  /** The username follows the name until somebody types into it. */
  hasOwnUsername: boolean;
  /**
   * Passed to the username field as onInput, so it has to bear being called again and again. The
   * owner answers it by setting hasOwnUsername.
   */
  onOwnUsername: () => void;
};

export function BasicTab(props: Props) {
  const { draft, onChange, member, isAdmin, isSelf } = props;
  // For somebody new, the name and the username derived from it go out in one change, so the draft
  // never holds a new name beside an old username. With an existing member, or once the username
  // was typed by hand, only the name is sent.
  const nameChange = (fullName: string) =>
    onChange(
      member || props.hasOwnUsername
        ? { fullName }
        : { fullName, username: usernameSlug(fullName) },
    );

  // The active button only flips the value in the draft. The warning compares the draft with the
  // stored member, so pressing the button twice makes it disappear again.
  return (
    <div className="grid gap-4">
      <div className="grid gap-4 sm:grid-cols-2">
        <Field
          label="Full Name *"
          autoFocus
          autoComplete="off"
          required
          value={draft.fullName}
          onChange={(event) => nameChange(event.target.value)}
        />
        <TextField
          {...{ draft, onChange }}
          field="username"
          label="Username *"
          hint={member && "Username cannot be changed after creation."}
          disabled={Boolean(member)}
          autoCapitalize="none"
          spellCheck={false}
          maxLength={60}
          onInput={props.onOwnUsername}
        />
      </div>
      <RolePicker {...{ draft, onChange, isAdmin }} />
      <Credentials {...{ draft, onChange, member, isSelf }} />
      {isAdmin && draft.role !== "restaurant_admin" && (
        <PermissionOverrides
          role={draft.role}
          overrides={draft.extraPerms}
          templates={props.templates}
          onChange={(extraPerms) => onChange({ extraPerms })}
        />
      )}
      <SectionPicker chosen={draft.category} onChoose={(category) => onChange({ category })} />
      <SupervisorField {...{ draft, onChange, member }} colleagues={props.colleagues} />
      {member && !isSelf && (
        <section className="card flex flex-wrap items-center justify-between gap-3">
          <div className="min-w-0 flex-[1_1_16rem]">
            <h3 className="font-bold">Account Active Status</h3>
            <p className="text-muted text-sm">
              Inactive employees cannot log in or be scheduled on active shifts.
            </p>
          </div>
          <button
            type="button"
            className={`btn ${draft.active ? "btn-danger" : "btn-success"}`}
            onClick={() => onChange({ active: !draft.active })}
          >
            {draft.active ? "Deactivate Account" : "Reactivate Account"}
          </button>
          {draft.active !== member.active && (
            <p className="w-full text-sm text-warning">Takes effect when you save.</p>
          )}
        </section>
      )}
    </div>
  );
}

/**
 * A click reports only the role. What becomes of the overrides in extraPerms is up to the owner of
 * the draft, and the chip below goes on counting whatever is in there.
 */
function RolePicker({ draft, onChange, isAdmin }: DraftProps & { isAdmin: boolean }) {
  // With waiter and chef on offer and restaurant_admin in the draft, the buttons are
  // restaurant_admin, waiter and chef. The list follows the draft, so the added role is gone from
  // it as soon as another one is picked.
  const offered = assignableRoles(isAdmin);
  // A role that the caller can't give away stays as it is.
  const roles = offered.includes(draft.role) ? offered : [draft.role, ...offered];
  // Undefined when the catalogue does not have the role; the text then shows the bare key and
  // leaves out the description.
  const role = ROLE_CATALOGUE.find((entry) => entry.role === draft.role);
  const count = draft.extraPerms.length;
  return (
    <fieldset className="grid gap-2">
      <legend className="label mb-1.5">Role & Permissions</legend>
      <div className="flex flex-wrap gap-2">
        {roles.map((key) => (
          <button
            key={key}
            type="button"
            className={`btn btn-sm ${key === draft.role ? "btn-primary" : ""}`}
            aria-pressed={key === draft.role}
            onClick={() => onChange({ role: key })}
          >
            {staffRoleLabel(key)}
          </button>
        ))}
      </div>
      <p className="text-muted text-sm">
        <strong className="text-ink">{role?.label ?? draft.role}</strong>
        {role && ` — ${role.description}`}{" "}
        <span className={`chip ${count ? "tone-warning" : ""}`}>
          {count
            ? `Customized for this employee (${count} overrides)`
            : "Using Standard Role Template"}
        </span>
      </p>
    </fieldset>
  );
}

/**
 * The password in the draft has two states. Null means no change and shows the reset button, while
 * a string, even an empty one, keeps the input open. The test must therefore be for null and not
 * for a falsy value, or clearing the input would close it. Cancel goes back to null and exists
 * only for an existing member, since somebody new needs a first password.
 */
function Credentials({
  draft,
  onChange,
  member,
  isSelf,
}: DraftProps & Pick<Props, "member" | "isSelf">) {
  // The PIN input drops whatever is not a digit, so "12a4" is stored as "124". It limits the
  // length to four but does not insist on four digits, so a shorter PIN can stand in the draft.
  return (
    <FormBox title="🔐 Login Credentials & Terminal PIN">
      <div className="grid items-start gap-4 sm:grid-cols-2">
        {draft.password === null ? (
          <div className="label">
            Password
            <button
              type="button"
              className="btn"
              onClick={() => onChange({ password: generateStaffPassword() })}
            >
              Reset / Change Password
            </button>
          </div>
        ) : (
          <div className="grid gap-1.5">
            <label className="label" htmlFor="staff-password">
              {member ? "New Password" : "Initial Password *"}
            </label>
            <div className="flex gap-2">
              <input
                id="staff-password"
                className="input min-w-0 flex-1 font-mono"
                autoComplete="off"
                autoCapitalize="none"
                spellCheck={false}
                placeholder="Minimum 8 characters"
                value={draft.password}
                onChange={(event) => onChange({ password: event.target.value })}
              />
              <button
                type="button"
                className="btn px-3"
                title="Generate random secure password"
                aria-label="Generate random secure password"
                onClick={() => onChange({ password: generateStaffPassword() })}
              >
                🎲
              </button>
              {member && (
                <button
                  type="button"
                  className="btn btn-ghost"
                  onClick={() => onChange({ password: null })}
                >
                  Cancel
                </button>
              )}
            </div>
            {isSelf ? (
              <PresentPasswordField
                value={draft.presentPassword}
                onChange={(presentPassword) => onChange({ presentPassword })}
              />
            ) : (
              <p className="text-muted text-sm">
                Share this password with the employee. They will use this along with their username
                to sign in.
              </p>
            )}
          </div>
        )}
        <label className="label">
          POS Terminal Quick-Switch PIN (4 Digits)
          <input
            className="input"
            type="password"
            inputMode="numeric"
            autoComplete="new-password"
            maxLength={4}
            placeholder="••••"
            value={draft.pin}
            onChange={(event) => onChange({ pin: event.target.value.replace(/\D/g, "") })}
          />
          <span className="font-normal text-muted text-sm">
            Allows 1-tap fast user switching on shared POS counter terminals and manager
            authorization.
          </span>
        </label>
      </div>
    </FormBox>
  );
}

/**
 * Null means that no section is chosen, both for the value coming in and for the one reported.
 */
type SectionProps = { chosen: string | null; onChoose: (section: string | null) => void };

/**
 * Works as a single choice that can be undone: clicking another section replaces the chosen one,
 * and clicking the chosen one reports null.
 */
export function SectionPicker({ chosen, onChoose }: SectionProps) {
  return (
    <fieldset>
      <legend className="label mb-1.5">Department / Area</legend>
      <div className="flex flex-wrap gap-2">
        {STAFF_SECTIONS.map((section) => (
          <button
            key={section}
            type="button"
            className={`btn btn-sm ${section === chosen ? "btn-primary" : ""}`}
            aria-pressed={section === chosen}
            onClick={() => onChoose(section === chosen ? null : section)}
          >
            {section}
          </button>
        ))}
      </div>
    </fieldset>
  );
}

type SupervisorProps = DraftProps & { member?: StaffMember; colleagues: readonly StaffMember[] };

function SupervisorField({ draft, onChange, member, colleagues }: SupervisorProps) {
  // Only active people can be newly chosen, and nobody can be their own supervisor. When adding
  // somebody, member is undefined and the id test excludes no one.
  const candidates = colleagues.filter(
    ({ active, user_id }) => active && user_id !== member?.user_id,
  );
  // Searched among all colleagues and not the candidates, because a supervisor who has become
  // inactive is missing there. Without an option of their own, the select would have nothing to
  // match the stored id.
  const stored = colleagues.find(({ user_id }) => user_id === draft.supervisorId);
  // A select deals only in strings, so null is shown as the "None" option and turned back into
  // null when that option is picked.
  return (
    <label className="label">
      👔 Reporting Boss / Supervisor
      <select
        className="input"
        value={draft.supervisorId ?? ""}
        onChange={(event) => onChange({ supervisorId: event.target.value || null })}
      >
        <option value="">None / Direct to General Management</option>
        {/* Who left since is still named, and stays until somebody else is chosen. */}
        {stored && !stored.active && (
          <option value={stored.user_id}>{stored.full_name || stored.username} (inactive)</option>
        )}
        {candidates.map(({ user_id, full_name, username, role }) => (
          <option key={user_id} value={user_id}>
            {full_name || username} ({staffRoleLabel(role ?? "")})
          </option>
        ))}
      </select>
      <span className="font-normal text-muted text-sm">
        Direct manager / supervisor of this employee. Leave requests, issue reports, and shift
        approvals will be routed to this person.
      </span>
    </label>
  );
}
