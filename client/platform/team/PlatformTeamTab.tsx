/*
 * Shows the platform team as a table, explains what its roles allow, and lets the viewer invite
 * people or change a role. The tab reads the list through `usePlatformTeam`, while each row runs
 * its own role change. A successful change or an answered invitation invalidates that one shared
 * query, so the table changes by a refetch and not by editing local state. Inviting takes two
 * steps: the form in the modal reports its result, and that result is then held here to fill the
 * credentials card until it is closed.
 */
import { useState } from "react";
import { Modal } from "../../core/ui/Modal";
import { SideScroll } from "../../core/ui/SideScroll";
import { useConfirm } from "../../core/ui/use-confirm";
import { formatVenueDateTime } from "../../core/venue-time";
import { CredentialsCard } from "./CredentialsCard";
import { InviteTeamMemberForm, type TeamMemberCredentials } from "./InviteTeamMemberForm";
import { type PlatformTeamMember, usePlatformTeam, useSetPlatformRole } from "./queries";
import { PLATFORM_ROLES, type PlatformRole } from "./roles";

/**
 * Sets the order of the description cards. `user` is left out because it stands for having no
 * platform role, so it appears only as a choice in the rows.
 */
const TEAM_ROLES = ["platform_admin", "platform_support", "platform_finance"] as const;
/**
 * Each pair is the value handed to the role change and the text shown for it. The tuple type
 * rejects a misspelt role at compile time, but it does not notice a role that is left out. `user`
 * is the revoking choice, the one value that `change` asks about first.
 */
const CHOICES: [PlatformRole, string][] = [
  ["platform_admin", "🛡️ Platform Admin"],
  ["platform_support", "🎧 Platform Support"],
  ["platform_finance", "💳 Platform Finance"],
  ["user", "🚫 Revoke Access"],
];

export function PlatformTeamTab() {
  const team = usePlatformTeam();
  // Covers only the form's modal. The card has its own state below, so it can stay open after the
  // form has closed.
  const [isInviting, setIsInviting] = useState(false);
  // `undefined` means no card. Closing the card sets this back to `undefined`, after which the tab
  // no longer holds the credentials.
  const [credentials, setCredentials] = useState<TeamMemberCredentials>();
  // Before the first answer `data` is undefined, so the heading counts 0 and no rows are drawn.
  // The `isLoading` test in the table body keeps the "No platform team members" row from appearing
  // during that wait.
  const members = team.data ?? [];

  // The empty row spans six columns and must follow the number of header cells. Rows are keyed by
  // `user_id`, so a row's pending change and open dialog stay with the same person when a refetch
  // reorders the list.
  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-80">
          <h2 className="kv-section-title">👥 Internal Platform Team</h2>
          <p className="text-muted text-sm">
            Grant platform-wide management roles to support personnel, finance officers, and
            executive admins.
          </p>
        </div>
        <button type="button" className="btn btn-primary" onClick={() => setIsInviting(true)}>
          ＋ Invite Platform Member
        </button>
      </header>
      <div className="grid gap-3 md:grid-cols-3">
        {TEAM_ROLES.map((role) => {
          // No fallback is needed here, unlike in `MemberRow`, because the roles come from the
          // constant list above and not from the database.
          const { icon, label, tone, description } = PLATFORM_ROLES[role];
          return (
            <section key={role} className="card grid content-start gap-2">
              <h3 className="flex items-center gap-2 font-bold">
                <span className={`grid size-9 place-items-center rounded-lg bg-(--face) ${tone}`}>
                  {icon}
                </span>
                {label}
              </h3>
              <p className="text-muted text-sm">{description}</p>
            </section>
          );
        })}
      </div>
      <section className="card grid grid-cols-1 gap-3">
        <header className="flex flex-wrap items-baseline gap-x-3">
          <h3 className="font-bold">{`Active Platform Operators (${members.length})`}</h3>
          <p className="text-muted text-sm">Personnel with cross-tenant management privileges</p>
        </header>
        <SideScroll label="Internal Platform Team">
          <table className="w-full min-w-5xl">
            <thead className="text-muted text-sm">
              <tr className="*:px-3 *:py-2 *:text-start *:font-semibold">
                <th>Platform Operator</th>
                <th>Username &amp; ID</th>
                <th>Email</th>
                <th>Assigned Platform Role</th>
                <th>Joined Platform</th>
                <th>Change Permissions</th>
              </tr>
            </thead>
            <tbody>
              {members.map((member) => (
                <MemberRow key={member.user_id} member={member} />
              ))}
              {members.length === 0 && !team.isLoading && (
                <tr>
                  <td colSpan={6} className="p-6 text-center text-muted">
                    No platform team members found. Click "Invite Platform Member" to add staff.
                  </td>
                </tr>
              )}
            </tbody>
          </table>
        </SideScroll>
      </section>

      <Modal
        open={isInviting}
        onClose={() => setIsInviting(false)}
        title="Invite Platform Team Member"
      >
        <InviteTeamMemberForm
          onDone={(made) => {
            setIsInviting(false);
            // The result has to be stored here because closing the modal ends the form's part.
            // Setting it is what makes the card appear.
            setCredentials(made);
          }}
        />
      </Modal>
      {credentials && (
        <CredentialsCard credentials={credentials} onClose={() => setCredentials(undefined)} />
      )}
    </div>
  );
}

/**
 * The select is controlled by the role in the query data, not by what was picked. After a
 * cancelled or refused change it therefore still shows the stored role, with no rollback code, and
 * after a successful one it moves once the refetched list arrives.
 */
function MemberRow({ member }: { member: PlatformTeamMember }) {
  const { user_id, full_name, username, email, active, created_at } = member;
  // One mutation per row, so `isPending` disables only the select of the person being changed and
  // the other rows stay usable.
  const setRole = useSetPlatformRole();
  const { confirm, dialog } = useConfirm();
  // `platform_role` arrives as a plain string, so it is checked before it is used as a key. A
  // value without an entry, say `auditor`, is treated as `user` and the row reads "No Platform
  // Access". `Object.hasOwn` also turns away inherited names such as `toString`, which a plain
  // lookup would find.
  const role = (
    Object.hasOwn(PLATFORM_ROLES, member.platform_role) ? member.platform_role : "user"
  ) as PlatformRole;
  // Relies on the check above: destructuring the undefined entry of an unknown role would throw
  // and break the table.
  const { icon, label, tone } = PLATFORM_ROLES[role];

  // Only revoking waits for an answer; a change to one of the three platform roles is sent at
  // once. The outcome is announced by the toast inside the mutation, so nothing is awaited after
  // `mutate`.
  async function change(next: PlatformRole) {
    // `||` and not `??`, so an empty name is skipped like a null one: full name "" with username
    // "ops2" gives "ops2". With neither, the question and the toast say "User".
    const name = full_name || username || "User";
    if (next === "user") {
      // The function stops here until the dialog is answered. A refusal returns before `mutate`,
      // so no request is sent.
      const isSure = await confirm(`Revoke platform-wide access for ${name}?`, "Revoke Access");
      if (!isSure) return;
    }
    // `name` serves only the success toast; the database call receives just the id and the role.
    setRole.mutate({ userId: user_id, role: next, name });
  }

  return (
    <tr className="border-line border-t *:px-3 *:py-2">
      <td>
        <div className="flex items-center gap-3">
          <span
            className="tone-primary grid size-10 shrink-0 place-items-center rounded-full bg-(--face) font-bold"
            aria-hidden
            translate="no"
          >
            {(full_name || username || "P").charAt(0).toUpperCase()}
          </span>
          <div>
            {full_name || username ? (
              <strong translate="no">{full_name || username}</strong>
            ) : (
              <strong>Platform User</strong>
            )}
            <div className={`text-sm ${active ? "text-success" : "text-muted"}`}>
              {active ? "● Active" : "○ Inactive"}
            </div>
          </div>
        </div>
      </td>
      <td translate="no">
        <div className="font-semibold">{username || "N/A"}</div>
        <div className="font-mono text-muted text-sm">{`${user_id.slice(0, 8)}...`}</div>
      </td>
      <td>{email ? <span translate="no">{email}</span> : "No email attached"}</td>
      <td>
        <span className={`chip ${tone}`}>{`${icon} ${label}`}</span>
      </td>
      <td>{formatVenueDateTime(created_at, null, "MMM d, yyyy")}</td>
      <td>
        <select
          className="input w-auto"
          aria-label="Change Platform Role"
          value={role}
          disabled={setRole.isPending}
          onChange={(event) => change(event.target.value as PlatformRole)}
        >
          {CHOICES.map(([value, text]) => (
            <option key={value} value={value}>
              {text}
            </option>
          ))}
        </select>
        {dialog}
      </td>
    </tr>
  );
}
