/*
 * Lets somebody search and narrow the user directory and draws what is left as a table or as
 * cards, depending on the width of the window. The search text and three choices are the view's
 * own state; users, tenants and callbacks come from the parent. State goes through
 * `filterDirectoryUsers` into `shown`, and `LongList` calls `renderUser` for its entries. When
 * `figures` is given, `users` is incomplete, so counts come from the figures and a filtered list
 * is held back.
 */
import { useCallback, useDeferredValue, useMemo, useState } from "react";
import { counted } from "../../core/counted";
import { EmptyState } from "../../core/ui/EmptyState";
import { LongList } from "../../core/ui/LongList";
import { useMediaQuery } from "../../core/ui/use-media-query";
import { FilterRail } from "../FilterRail";
import type { DirectoryFigures, DirectoryTenant, DirectoryUser } from "./directory";
import { useDrawnLate } from "./drawn-late";
import { type AssignmentFilter, filterDirectoryUsers, hasAssignments } from "./filters";
import { UserCard, UserRow } from "./UserEntry";

type Props = {
  users: readonly DirectoryUser[];
  tenants: readonly DirectoryTenant[];
  /** Counts all, while `users` are only the first. */
  figures?: DirectoryFigures;
  /**
   * Left out, it equals no `user_id`, so nobody is marked as oneself and Delete stays enabled
   * throughout.
   */
  currentUserId?: string;
  /**
   * Replaces just the list; the search and the filters above it stay usable.
   */
  isLoading: boolean;
  onCreateUser: () => void;
  onEditUser: (user: DirectoryUser) => void;
  onResetPassword: (user: DirectoryUser) => void;
  onDeleteUser: (user: DirectoryUser) => void;
};

/**
 * The ids are the cases that `hasAssignments` tells apart, and their order here is the order of
 * the options.
 */
const ASSIGNMENTS: [AssignmentFilter, string][] = [
  ["all", "All Users"],
  ["multi_outlet", "Multi-Outlet Users 2+"],
  ["single_outlet", "Single-Outlet"],
  ["unassigned", "Unassigned / Platform Staff"],
];

/**
 * The figures have no number for people without outlets, so it is what remains: of 100 users, 15
 * with several outlets and 60 with one leave 25 unassigned.
 */
function countUsers(figures: DirectoryFigures, assignments: AssignmentFilter) {
  const { users, multi_outlet_users: many, single_outlet_users: one } = figures;
  return { all: users, multi_outlet: many, single_outlet: one, unassigned: users - many - one }[
    assignments
  ];
}

export function UsersMasterView(props: Props) {
  const { users, tenants, figures, currentUserId, isLoading, onCreateUser } = props;
  const { onEditUser, onResetPassword, onDeleteUser } = props;
  const [search, setSearch] = useState("");
  // “all” stands for no restriction, here as in `filterDirectoryUsers`, whose defaults are the
  // same word.
  const [tenant, setTenant] = useState("all");
  const [outlet, setOutlet] = useState("all");
  const [assignments, setAssignments] = useState<AssignmentFilter>("all");
  const isWide = useMediaQuery("(min-width: 64rem)");
  // Thousands of choices would keep the list waiting.
  const [areChoicesDrawn, drawChoices] = useDrawnLate();
  // The typing goes first, the list follows.
  const query = useDeferredValue(search);
  // Depends on the deferred `query`, not on `search`: a keystroke first redraws the input with the
  // old result, and the filtering runs in the later, interruptible render.
  const shown = useMemo(
    () => filterDirectoryUsers(users, { search: query, tenant, outlet, assignments }),
    [users, query, tenant, outlet, assignments],
  );
  // Counted over `users`, not over `shown`, so the numbers don't move while somebody searches or
  // picks a tenant.
  const options = useMemo(
    () =>
      ASSIGNMENTS.map(([id, label]) => {
        const count = figures
          ? countUsers(figures, id)
          : users.filter((user) => hasAssignments(user, id)).length;
        return { id, label: `${label} (${count})` };
      }),
    [users, figures],
  );
  // Kept between renders, so that typing doesn't build a long list of options anew.
  const tenantOptions = useMemo(
    () =>
      tenants.map(({ client_id, tenant_name, outlet_count }) => (
        <option key={client_id} value={client_id} translate="no">
          {`${tenant_name} (${counted(outlet_count, "outlet")})`}
        </option>
      )),
    [tenants],
  );
  // Follows the chosen tenant. The tenant's name stands beside the outlet's, which tells outlets
  // of the same name apart when “all” is chosen.
  const outletOptions = useMemo(
    () =>
      tenants
        .filter(({ client_id }) => tenant === "all" || client_id === tenant)
        .flatMap(({ tenant_name, outlets }) =>
          outlets.map(({ id, name }) => (
            <option key={id} value={id} translate="no">
              {`${name} — ${tenant_name}`}
            </option>
          )),
        ),
    [tenants, tenant],
  );
  // Looks at `search` itself, not the deferred text, so the view reacts with the first letter.
  // Blanks alone don't count, just as the filter trims them away.
  const isFiltered =
    search.trim() !== "" || tenant !== "all" || outlet !== "all" || assignments !== "all";
  // Kept steady so that a keystroke gives `LongList` the same function. Crossing the width limit
  // makes a new one, which switches between rows and cards.
  const renderUser = useCallback(
    (user: DirectoryUser) => {
      const Entry = isWide ? UserRow : UserCard;
      return (
        <Entry
          key={user.user_id}
          user={user}
          isSelf={user.user_id === currentUserId}
          {...{ onEditUser, onResetPassword, onDeleteUser }}
        />
      );
    },
    [isWide, currentUserId, onEditUser, onResetPassword, onDeleteUser],
  );

  // The order of the cases below matters. Loading comes first, because an empty result means
  // nothing yet; with `figures` a filter would search just the first users and could wrongly
  // report that nobody matches, so the loading text stands there instead.
  return (
    <div className="grid grid-cols-1 gap-4" data-testid="pt-users-master-view">
      <div className="card grid grid-cols-1 gap-3">
        <div className="grid gap-3 lg:grid-cols-[2fr_1fr_1fr]">
          <input
            type="search"
            className="input min-w-0"
            data-testid="pt-users-search"
            aria-label="Search users by ID, name, email, tenant, or outlet"
            placeholder="Search by User ID (USR-…), Name, Email, @username, Tenant, or Outlet…"
            value={search}
            onChange={(event) => setSearch(event.target.value)}
          />
          <select
            {...drawChoices}
            className="input min-w-0"
            aria-label="Filter by tenant"
            value={tenant}
            onChange={(event) => {
              // The outlet goes back to “all” along with it: the old one may belong to another
              // tenant and would then be missing from the choices while still filtering the list.
              setTenant(event.target.value);
              setOutlet("all");
            }}
          >
            <option value="all">{`All Tenants (${figures?.tenants.all ?? tenants.length})`}</option>
            {areChoicesDrawn && tenantOptions}
          </select>
          <select
            {...drawChoices}
            className="input min-w-0"
            aria-label="Filter by outlet"
            value={outlet}
            onChange={(event) => setOutlet(event.target.value)}
          >
            <option value="all">{`All Outlets (${figures?.outlets ?? outletOptions.length})`}</option>
            {areChoicesDrawn && outletOptions}
          </select>
        </div>
        <FilterRail
          label="Filter by outlet assignment count"
          options={options}
          value={assignments}
          onChange={setAssignments}
        />
      </div>
      {isLoading || (figures && isFiltered) ? (
        <p className="card text-muted">Loading master user directory…</p>
      ) : shown.length === 0 ? (
        <EmptyState
          icon="👥"
          title="No users match your filters"
          hint="Try clearing your search or filter selections, or create a new user."
          action={
            <button type="button" className="btn btn-primary" onClick={onCreateUser}>
              ＋ New User
            </button>
          }
        />
      ) : isWide ? (
        <div className="card p-0">
          <table className="w-full table-fixed text-start" data-testid="pt-users-table">
            <thead className="text-muted text-sm">
              <tr className="*:px-3 *:py-2 *:text-start *:font-semibold">
                <th className="w-40">User ID</th>
                <th className="w-[22%]">Name &amp; Login</th>
                <th className="w-[18%]">Tenant(s)</th>
                <th>Assigned Outlet(s) &amp; Role</th>
                <th className="w-44 text-end!">Actions</th>
              </tr>
            </thead>
            <LongList items={shown} itemHeight={116} inTable>
              {renderUser}
            </LongList>
          </table>
        </div>
      ) : (
        <LongList items={shown} className="grid grid-cols-1 gap-3" itemHeight={260}>
          {renderUser}
        </LongList>
      )}
    </div>
  );
}
