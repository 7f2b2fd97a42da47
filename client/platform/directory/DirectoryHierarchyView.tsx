/*
 * Shows tenants as cards that fold, with a search, a filter by type and buttons to fold or unfold
 * them all. Search text and type narrow `tenants` to `shown`, which a `LongList` draws through
 * `renderTenant`. What is folded is kept as two sets of ids, one for tenants and one for outlets,
 * and a search overrides both without changing them.
 */
import { useCallback, useDeferredValue, useMemo, useState } from "react";
import { withCount } from "../../core/counted";
import { EmptyState } from "../../core/ui/EmptyState";
import { flip } from "../../core/ui/flip";
import { LongList } from "../../core/ui/LongList";
import { FilterRail } from "../FilterRail";
import type { DirectoryActions } from "./actions";
import type { DirectoryFigures, DirectoryTenant } from "./directory";
import { filterDirectoryTenants, isOfType, type TenantFilter } from "./filters";
import { TenantCard } from "./TenantCard";

type Props = {
  tenants: readonly DirectoryTenant[];
  /** Counts all, while `tenants` are only the first. */
  figures?: DirectoryFigures;
  isLoading: boolean;
  actions: DirectoryActions;
};

const TYPES: [TenantFilter, string][] = [
  ["all", "All"],
  ["franchise", "Franchise Brands"],
  ["multi_outlet", "Multi-Outlet"],
  ["single_outlet", "Single Venue"],
  ["live", "Live"],
  ["demo", "Demo"],
];
/**
 * One shared empty set, so a reset or a search passes the same object each time and doesn't look
 * like a change.
 */
const NONE: ReadonlySet<string> = new Set();

export function DirectoryHierarchyView({ tenants, figures, isLoading, actions }: Props) {
  const [search, setSearch] = useState("");
  const [type, setType] = useState<TenantFilter>("all");
  // Holds the closed ones, so a tenant that is loaded later starts open.
  const [collapsed, setCollapsed] = useState(NONE);
  const [closedOutlets, setClosedOutlets] = useState(NONE);
  // The typing goes first, the list follows.
  const query = useDeferredValue(search);
  // While searching, all cards are open so that matches inside them can be seen. Clearing the
  // search brings back the folding from before.
  const isSearching = query.trim() !== "";
  const shown = useMemo(() => filterDirectoryTenants(tenants, query, type), [tenants, query, type]);
  const options = useMemo(
    () =>
      TYPES.map(([id, label]) => {
        // The figures count all tenants and go first; without them the loaded ones are counted. A
        // figure of 0 is kept, since `??` passes over only `null` and `undefined`. While loading,
        // no number is given.
        const count =
          figures?.tenants[id] ?? tenants.filter((tenant) => isOfType(tenant, id)).length;
        return { id, label: withCount(label, isLoading ? undefined : count) };
      }),
    [tenants, figures, isLoading],
  );
  // Updating from `before` needs no outside value, so the function stays the same over all renders
  // and doesn't force `renderTenant` to be made anew.
  const toggle = useCallback((id: string) => setCollapsed((before) => flip(before, id)), []);
  const toggleOutlet = useCallback(
    (id: string) => setClosedOutlets((before) => flip(before, id)),
    [],
  );
  const renderTenant = useCallback(
    (tenant: DirectoryTenant) => (
      <TenantCard
        key={tenant.client_id}
        tenant={tenant}
        isOpen={isSearching || !collapsed.has(tenant.client_id)}
        closedOutlets={isSearching ? NONE : closedOutlets}
        actions={actions}
        onToggle={toggle}
        onToggleOutlet={toggleOutlet}
      />
    ),
    [isSearching, collapsed, closedOutlets, actions, toggle, toggleOutlet],
  );
  // Chooses the height that the list is told to expect for a card. Of 10 shown, 4 collapsed count
  // as mostly open and give 900, while 5 give 110.
  const areMostOpen = isSearching || collapsed.size < shown.length / 2;
  // As long as `figures` is there, `tenants` is only the first part, and a filter over it could
  // miss matches. The loading text is shown then instead of a result. It goes by `search`, not the
  // deferred `query`, so it appears with the first letter.
  const isFiltered = search.trim() !== "" || type !== "all";

  return (
    <div className="grid grid-cols-1 gap-4" data-testid="pt-hierarchy-view">
      <div className="card grid grid-cols-1 gap-3">
        <div className="flex flex-wrap gap-2">
          <input
            type="search"
            className="input min-w-0 flex-1 basis-72"
            data-testid="pt-hierarchy-search"
            aria-label="Search tenants, outlets, or assigned users"
            placeholder="Search by Tenant, Outlet, Franchise Code, User Name, Email, or ID (TNT / LOC / USR)…"
            value={search}
            onChange={(event) => setSearch(event.target.value)}
          />
          <button type="button" className="btn" onClick={() => setCollapsed(NONE)}>
            Expand all
          </button>
          <button
            type="button"
            className="btn"
            onClick={() => {
              // Replaces the set with the tenants shown now, so one that the filter hides is open
              // when it comes back. During a search the cards stay open, and the folding is seen
              // once the search is cleared.
              setCollapsed(new Set(shown.map(({ client_id }) => client_id)));
            }}
          >
            Collapse all
          </button>
        </div>
        <FilterRail
          label="Filter tenants by type"
          options={options}
          value={type}
          onChange={setType}
        />
      </div>
      {isLoading || (figures && isFiltered) ? (
        <p className="card text-muted">Loading tenants, outlets, and staff assignments…</p>
      ) : shown.length === 0 ? (
        <EmptyState
          icon="🏢"
          title={isFiltered ? "No matching tenants found" : "No tenants registered yet"}
          hint={
            isFiltered
              ? "Try clearing your search or tenant type filter."
              : "Create your first hospitality tenant and outlet."
          }
          action={
            <button type="button" className="btn btn-primary" onClick={actions.onCreateTenant}>
              ＋ New Tenant
            </button>
          }
        />
      ) : (
        <LongList
          items={shown}
          className="grid grid-cols-1 gap-4"
          itemHeight={areMostOpen ? 900 : 110}
          partSize={2}
        >
          {renderTenant}
        </LongList>
      )}
    </div>
  );
}
