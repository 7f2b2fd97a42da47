/*
 * Draws one outlet of a tenant as a card, with its details, its command buttons and a collapsible
 * list of the people assigned to it. The card keeps no state: the parent says whether the list is
 * open, and the commands go out through `actions` and `onToggle`. `OutletCard` draws one
 * `MemberRow` per membership once the list is open, handing on the same `actions` object. Tenant
 * and outlet travel along as whole objects where a command needs more than an id.
 */
import { memo } from "react";
import { entryOf } from "../../core/plain-object";
import type { AccountType } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import type { DirectoryActions } from "./actions";
import { CopyId } from "./CopyId";
import type { DirectoryOutlet, DirectoryOutletMember, DirectoryTenant } from "./directory";
import { loginText } from "./login";
import { roleShortLabel, roleTone } from "./roles";

/** By `restaurants.account_type`. */
const ACCOUNT_TYPE_BADGES: Record<AccountType, { label: string; tone: string }> = {
  franchise_company: { label: "🏛️ Franchise HQ", tone: "tone-loyalty" },
  franchisee: { label: "🏪 Franchise Outlet", tone: "tone-active" },
  restaurant: { label: "🍽️ Restaurant", tone: "tone-info" },
};

type Props = {
  /**
   * Needed for the commands alone; nothing of the tenant is drawn on the card.
   */
  tenant: DirectoryTenant;
  outlet: DirectoryOutlet;
  /** How it stands in its chain. */
  place: "hq" | "franchisee" | "plain";
  /**
   * Owned by the parent. While it is false the member rows aren't rendered at all, but the heading
   * still shows their number.
   */
  isOpen: boolean;
  actions: DirectoryActions;
  /**
   * Gets the outlet's id, so one function can serve all cards and needn't be created anew for
   * each.
   */
  onToggle: (outletId: string) => void;
};

/**
 * Keyed by `place`, which is separate from the account type: the frame follows `place`, while the
 * badge and the franchisee button follow `account_type`.
 */
const FRAMES = {
  hq: "border-(--loyalty-text) border-l-4 bg-(--loyalty-soft)/40",
  franchisee: "border-l-4 border-l-(--active-text)",
  plain: "",
};

/**
 * `memo` compares the props one by one by identity. The card therefore skips a redraw as long as
 * the parent passes the same `actions`, `onToggle`, `tenant` and `outlet` objects; an inline arrow
 * function for `onToggle` would undo that.
 */
export const OutletCard = memo(function OutletCard(props: Props) {
  const { tenant, outlet, place, isOpen, actions, onToggle } = props;
  // `users` includes suspended members, so the number in the list's heading counts them too.
  const { id, name, currency, timezone, franchise_code, territory_name, orders_30d, users } =
    outlet;
  // An account type without an entry in the table falls back to the restaurant badge, so the chip
  // has a label and a tone even for a value the table doesn't know.
  const badge = entryOf(ACCOUNT_TYPE_BADGES, outlet.account_type) ?? ACCOUNT_TYPE_BADGES.restaurant;
  // Shared by the button in the command row and the one in the empty list, so both open the same
  // dialog with this outlet as the target.
  const assign = () => actions.onAddOrAssignUser(tenant.client_id, outlet);
  return (
    <article
      className={`grid gap-3 rounded-2xl border border-line bg-surface p-3 sm:p-4 ${FRAMES[place]}`}
      data-testid="pt-outlet-card"
      data-outlet-id={id}
    >
      <header className="grid gap-1">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <h4 className="min-w-0 font-bold [overflow-wrap:anywhere]" translate="no">
            {name}
          </h4>
          <span className={`chip ${badge?.tone}`}>{badge?.label}</span>
          {outlet.is_demo && <span className="chip tone-neutral">Demo</span>}
          <CopyId
            prefix="LOC"
            id={id}
            label="Outlet ID"
            title={`Click to copy full Outlet UUID: ${id}`}
          />
        </div>
        <p className="flex flex-wrap gap-x-4 gap-y-1 text-muted text-sm">
          <span translate="no">{`${currency} · ${timezone}`}</span>
          {franchise_code && <span>{`Code: ${franchise_code}`}</span>}
          {territory_name && <span translate="no">{`📍 ${territory_name}`}</span>}
          <span>{`${orders_30d} orders (30d)`}</span>
        </p>
      </header>
      <div className="flex flex-wrap gap-2">
        <button
          type="button"
          className="btn btn-sm tone-warning"
          title={`Enter Support View for ${name}`}
          onClick={() => actions.onEnterSupport(id, name)}
        >
          🛠️ Support View
        </button>
        {outlet.account_type === "franchise_company" && (
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => actions.onAddOutlet(tenant, id)}
          >
            ＋ Franchisee Outlet
          </button>
        )}
        <button
          type="button"
          className="btn btn-sm"
          data-testid="pt-outlet-assign-user"
          onClick={assign}
        >
          ＋ Assign / Add User
        </button>
        <button
          type="button"
          className="btn btn-sm"
          data-testid="pt-outlet-edit"
          onClick={() => actions.onEditOutlet(tenant, outlet)}
        >
          Edit Outlet
        </button>
        <button
          type="button"
          className="btn btn-sm btn-ghost text-danger"
          data-testid="pt-outlet-delete"
          onClick={() => actions.onDeleteOutlet(tenant, outlet)}
        >
          Delete Outlet
        </button>
      </div>
      <section className="grid gap-2 border-line border-t pt-2">
        <button
          type="button"
          className="flex min-h-9 items-center gap-2 text-start font-semibold text-sm"
          aria-expanded={isOpen}
          onClick={() => onToggle(id)}
        >
          <Icon name={isOpen ? "chevron-down" : "chevron-right"} size={16} />
          {`👥 Users Assigned to This Outlet (${users.length})`}
        </button>
        {isOpen && users.length === 0 && (
          <div className="grid justify-items-center gap-2 rounded-xl border border-line border-dashed p-4 text-center text-muted text-sm">
            <p>{`No users assigned to ${name} yet.`}</p>
            <button type="button" className="btn btn-sm" onClick={assign}>
              ＋ Assign User
            </button>
          </div>
        )}
        {isOpen && users.length > 0 && (
          <ul className="grid gap-2 md:grid-cols-2">
            {users.map((member) => (
              <MemberRow key={member.membership_id} {...{ outlet, member, actions }} />
            ))}
          </ul>
        )}
      </section>
    </article>
  );
});

type MemberProps = {
  /**
   * Goes along because removal concerns this one membership: the command gets the outlet together
   * with the member, and the tooltip names both.
   */
  outlet: DirectoryOutlet;
  member: DirectoryOutletMember;
  actions: DirectoryActions;
};

/**
 * Shows one membership with its role, state and login. Editing passes on the user's id alone,
 * since the member record isn't the full directory user and the receiver has to look that up;
 * removing passes the outlet and the member as they are.
 */
function MemberRow({ outlet, member, actions }: MemberProps) {
  // `role` belongs to the membership in this outlet, so the same person can show another role on
  // another card. An inactive member stays in the list, marked as suspended.
  const { user_id, full_name, role, active } = member;
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-1 rounded-xl border border-line px-3 py-2">
      <div className="min-w-0 flex-1 basis-48">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <span className="min-w-0 truncate font-semibold" translate="no">
            {full_name}
          </span>
          <span className={`chip ${roleTone(role)}`}>{roleShortLabel(role)}</span>
          {!active && <span className="chip tone-danger">Suspended</span>}
        </div>
        <div className="flex min-w-0 flex-wrap items-center text-muted text-sm">
          <CopyId prefix="USR" id={user_id} label="User ID" title={`Copy User UUID: ${user_id}`} />
          <span aria-hidden>·</span>
          <span className="ml-2 truncate" translate="no">
            {loginText(member)}
          </span>
        </div>
      </div>
      <div className="flex gap-1">
        <button
          type="button"
          className="btn btn-xs"
          title="Edit user details & multi-outlet assignments"
          onClick={() => actions.onEditUserById(user_id)}
        >
          Edit
        </button>
        <button
          type="button"
          className="btn btn-xs btn-ghost text-danger"
          title={`Remove ${full_name} from ${outlet.name}`}
          onClick={() => actions.onRemoveUserFromOutlet(outlet, member)}
        >
          Remove
        </button>
      </div>
    </li>
  );
}
