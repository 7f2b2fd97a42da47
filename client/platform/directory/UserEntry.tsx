/*
 * Draws one directory user either as a table row or as a card, both put together from the same
 * parts for id, name, tenants and outlets. Nothing here keeps state: a click on an action hands
 * the whole user to a callback of the parent, which decides what follows. Row and card are wrapped
 * in `memo`, so a parent's redraw skips an entry whose props are the same by identity; this helps
 * only while the parent passes steady callbacks and unchanged user objects.
 */
import { memo } from "react";
import { isSyntheticLoginEmail } from "../../core/backend/environments";
import { Icon } from "../../core/ui/Icon";
import { PLATFORM_ROLE_LABELS, type PlatformRole } from "../team/roles";
import type { DirectoryUser } from "./directory";
import { copyUuidToClipboard } from "./ids";
import { loginText } from "./login";
import { roleShortLabel, roleTone } from "./roles";

/**
 * Row and card take the same props, so the parent can swap one for the other.
 */
type Props = {
  user: DirectoryUser;
  /**
   * Worked out by the parent. It adds the “You” chip and disables Delete, so that people can't
   * remove the account they are working with.
   */
  isSelf: boolean;
  onEditUser: (user: DirectoryUser) => void;
  onResetPassword: (user: DirectoryUser) => void;
  onDeleteUser: (user: DirectoryUser) => void;
};

/** The same person in a table, and on narrow screens in a card. */
export const UserRow = memo(function UserRow(props: Props) {
  // The five cells stand in the order of the headings that `UsersMasterView` writes; moving one
  // here means moving its heading there.
  const { user, isSelf, onEditUser, onResetPassword, onDeleteUser } = props;
  return (
    <tr
      className="border-line border-t align-top *:p-3"
      data-testid="pt-user-row"
      data-user-id={user.user_id}
    >
      <td>
        <UserId user={user} title={`Click to copy full User UUID: ${user.user_id}`} />
      </td>
      <td>
        <UserName {...{ user, isSelf }} />
      </td>
      <td>
        <Tenants user={user} />
      </td>
      <td>
        <Outlets {...{ user, onEditUser }} />
      </td>
      <td>
        <div className="grid justify-items-end gap-1">
          <button
            type="button"
            className="btn btn-sm"
            data-testid="pt-user-edit"
            onClick={() => onEditUser(user)}
          >
            Edit / Outlets
          </button>
          <button
            type="button"
            className="btn btn-sm"
            data-testid="pt-user-reset-pw"
            onClick={() => onResetPassword(user)}
          >
            🔑 Reset PW
          </button>
          <button
            type="button"
            className="btn btn-sm btn-ghost text-danger"
            data-testid="pt-user-delete"
            title={
              isSelf
                ? "You cannot delete your own active Platform Admin account"
                : `Delete ${user.full_name}`
            }
            disabled={isSelf}
            onClick={() => onDeleteUser(user)}
          >
            Delete
          </button>
        </div>
      </td>
    </tr>
  );
});

/**
 * With no column heads above it, the card brings its own headings for tenants and outlets. Its
 * buttons call the same callbacks as the row's, and Delete is again disabled for oneself.
 */
export const UserCard = memo(function UserCard(props: Props) {
  const { user, isSelf, onEditUser, onResetPassword, onDeleteUser } = props;
  return (
    <article
      className="card grid grid-cols-1 gap-3"
      data-testid="pt-user-card"
      data-user-id={user.user_id}
    >
      <header className="flex flex-wrap items-start justify-between gap-2">
        <UserName {...{ user, isSelf }} />
        <UserId user={user} title={`Copy full UUID: ${user.user_id}`} />
      </header>
      <section className="grid gap-1">
        <h4 className="font-semibold text-muted text-sm">Tenants</h4>
        <Tenants user={user} />
      </section>
      <section className="grid gap-1">
        <h4 className="font-semibold text-muted text-sm">Assigned Outlets</h4>
        <Outlets {...{ user, onEditUser }} />
      </section>
      <div className="flex flex-wrap gap-2">
        <button
          type="button"
          className="btn btn-sm btn-primary flex-1"
          onClick={() => onEditUser(user)}
        >
          Edit / Outlets
        </button>
        <button type="button" className="btn btn-sm" onClick={() => onResetPassword(user)}>
          🔑 Reset PW
        </button>
        <button
          type="button"
          className="btn btn-sm btn-ghost text-danger"
          disabled={isSelf}
          onClick={() => onDeleteUser(user)}
        >
          Delete
        </button>
      </div>
    </article>
  );
});

/**
 * The button shows `display_id` but hands the full `user_id` to the copying as well.
 * `translate="no"` keeps a browser's page translation from altering the id.
 */
const UserId = ({ user, title }: { user: DirectoryUser; title: string }) => (
  <button
    type="button"
    className="btn btn-ghost btn-xs px-0! font-mono text-muted"
    title={title}
    onClick={() => copyUuidToClipboard(user.user_id, user.display_id)}
  >
    <span translate="no">{user.display_id}</span>
    <Icon name="copy" size={14} />
  </button>
);

/**
 * The crown chip appears for a platform role that is neither empty nor `user`. The cast only
 * satisfies the compiler: a role that has no label still gives undefined, and `??` then shows the
 * raw role. An empty login text becomes a dash, so the line keeps its place.
 */
function UserName({ user, isSelf }: Pick<Props, "user" | "isSelf">) {
  const { full_name, email, phone, platform_role } = user;
  return (
    <div className="grid min-w-0 gap-0.5">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <strong className="min-w-0 [overflow-wrap:anywhere]" translate="no">
          {full_name}
        </strong>
        {platform_role && platform_role !== "user" && (
          <span className="chip tone-warning">
            {`👑 ${PLATFORM_ROLE_LABELS[platform_role as PlatformRole] ?? platform_role}`}
          </span>
        )}
        {isSelf && <span className="chip tone-success">You</span>}
      </div>
      <div className="flex flex-wrap items-center gap-x-2 text-muted text-sm">
        <span className="min-w-0 [overflow-wrap:anywhere]" translate="no">
          {loginText(user) || "—"}
        </span>
        {isSyntheticLoginEmail(email) && <span className="text-xs">PIN / Username login</span>}
      </div>
      {phone && (
        <span className="text-muted text-sm" translate="no">
          {`📞 ${phone}`}
        </span>
      )}
    </div>
  );
}

/**
 * The default covers a missing list. With no names, the role decides: exactly `user` reads
 * “Unassigned”, and another value reads “Platform HQ”. The names serve as keys, so they have to be
 * distinct within one user.
 */
function Tenants({ user: { tenant_names = [], platform_role } }: { user: DirectoryUser }) {
  if (tenant_names.length === 0) {
    return (
      <em className="text-muted text-sm">
        {platform_role === "user" ? "Unassigned" : "Platform HQ"}
      </em>
    );
  }
  return (
    <div className="flex flex-wrap gap-1" translate="no">
      {tenant_names.map((name) => (
        <span key={name} className="chip tone-primary whitespace-normal! flex-initial!">
          {`🏢 ${name}`}
        </span>
      ))}
    </div>
  );
}

/**
 * A chip opens the editor for the whole user, not for that one outlet. The badge counts suspended
 * assignments too: three, one of them inactive, give “3 outlets assigned” and three chips, one in
 * the danger tone with “(Suspended)”. A single assignment gets no badge.
 */
function Outlets({ user, onEditUser }: Pick<Props, "user" | "onEditUser">) {
  const { assignments = [] } = user;
  if (assignments.length === 0) {
    return <em className="text-muted text-sm">No outlets assigned</em>;
  }
  return (
    <div className="flex flex-wrap gap-1">
      {assignments.length > 1 && (
        <span className="chip tone-loyalty" data-testid="pt-multi-outlet-badge">
          {`🔗 ${assignments.length} outlets assigned`}
        </span>
      )}
      {assignments.map(({ membership_id, outlet_name, tenant_name, role, active }) => (
        <button
          key={membership_id}
          type="button"
          className={`chip whitespace-normal! flex-initial! text-start ${active ? roleTone(role) : "tone-danger"}`}
          title={`Tenant: ${tenant_name || "—"} · Click to edit assignments`}
          onClick={() => onEditUser(user)}
        >
          <span>
            <span translate="no">{outlet_name || "Outlet"}</span>
            {` · ${roleShortLabel(role)}${active ? "" : " (Suspended)"}`}
          </span>
        </button>
      ))}
    </div>
  );
}
