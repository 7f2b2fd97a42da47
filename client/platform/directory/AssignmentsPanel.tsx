/*
 * Lets an operator tick the outlets where a user works and set role, department and activity for
 * each. The assignments belong to the parent: this panel draws them and sends each change up as an
 * action through `onChange`, and the new map comes back as a prop. Only the filter text and the
 * order of the list are kept here. The panel hands tenants to `TenantChoices`, which acts on
 * several outlets at once, and that hands each outlet to an `OutletChoice`.
 */
import { memo, useCallback, useDeferredValue, useMemo, useState } from "react";
import { counted } from "../../core/counted";
import { LongList } from "../../core/ui/LongList";
import {
  type AssignmentAction,
  filterOutletChoices,
  type OutletAssignmentMap,
} from "./assignments";
import type { DirectoryOutlet, DirectoryTenant } from "./directory";
import { formatDisplayId } from "./ids";
import { roleShortLabel, STAFF_ROLE_OPTIONS } from "./roles";

type Props = {
  tenants: readonly DirectoryTenant[];
  /**
   * Keyed by outlet id. An outlet without an entry is unticked; an entry with `active` off is
   * still an assignment.
   */
  assignments: OutletAssignmentMap;
  onChange: (action: AssignmentAction) => void;
};

export function AssignmentsPanel({ tenants, assignments, onChange }: Props) {
  const [filter, setFilter] = useState("");
  // The assignments as they were when the panel was mounted; later ones don't change this. If the
  // sorting went by the current map, a tenant would jump to the top as soon as one of its outlets
  // is ticked.
  const [initial] = useState(assignments);
  // The input shows `filter` at once, while the list follows with this later value, so filtering
  // many tenants doesn't hold up the typing.
  const query = useDeferredValue(filter);
  const choices = useMemo(() => {
    const found = filterOutletChoices(tenants, query);
    // Where somebody works already stands on top: among a thousand tenants nobody would find it.
    const isOwn = ({ outlets }: (typeof found)[number]) => outlets.some(({ id }) => id in initial);
    // Two passes keep the found order inside both groups: of A, B, C, D, with B and D assigned at
    // first, the list becomes B, D, A, C.
    return [...found.filter(isOwn), ...found.filter((choice) => !isOwn(choice))];
  }, [tenants, query, initial]);
  // Both counts ignore the filter. Two outlets ticked in one tenant and one in another make 3
  // outlets and 2 tenants, even if the search hides some of them.
  const outletCount = Object.keys(assignments).length;
  const chosen = tenants.filter(({ outlets }) => outlets.some(({ id }) => assignments[id]));
  // Has to change with `assignments`, since the ticks are drawn from it. Without that dependency
  // the function would go on handing out the old map.
  const renderTenant = useCallback(
    ({ tenant, outlets }: { tenant: DirectoryTenant; outlets: DirectoryOutlet[] }) => (
      <TenantChoices key={tenant.client_id} {...{ tenant, outlets, assignments, onChange }} />
    ),
    [assignments, onChange],
  );
  return (
    <section className="grid grid-cols-1 gap-3 rounded-2xl bg-sunk p-4">
      <header className="flex flex-wrap items-start justify-between gap-2">
        <div className="min-w-0 flex-1 basis-60">
          <h3 className="font-bold">🏪 Multi-Outlet Assignments</h3>
          <p className="text-muted text-sm">
            Check one or multiple outlets across any tenant and set the user's role per outlet.
          </p>
        </div>
        <span className="chip tone-primary" data-testid="pt-selected-outlets-count">
          {`${counted(outletCount, "outlet")} · ${counted(chosen.length, "tenant")}`}
        </span>
      </header>
      <input
        type="search"
        id="pt-user-outlet-search"
        className="input"
        aria-label="Filter outlets or tenants"
        placeholder="Filter outlets or tenants…"
        value={filter}
        onChange={(event) => setFilter(event.target.value)}
        // It stands in the form of the user, which isn't ready yet.
        onKeyDown={(event) => event.key === "Enter" && event.preventDefault()}
      />
      <div className="scroll-y max-h-96 min-h-0 rounded-xl">
        <LongList
          items={choices}
          className="grid grid-cols-1 gap-3 pb-3"
          itemHeight={320}
          partSize={4}
        >
          {renderTenant}
        </LongList>
      </div>
    </section>
  );
}

type TenantProps = Omit<Props, "tenants"> & {
  /**
   * `outlets` is passed apart from `tenant` and holds the choices found by the filter. The buttons
   * and rows go by this list, not by `tenant.outlets`.
   */
  tenant: DirectoryTenant;
  outlets: DirectoryOutlet[];
};

function TenantChoices({ tenant, outlets, assignments, onChange }: TenantProps) {
  // Decides what the button does: one unticked outlet is enough to make it select, and only when
  // all are ticked does it clear. Clearing needs just the ids, while selecting sends the whole
  // outlets.
  const areAllTicked = outlets.every(({ id }) => assignments[id]);
  return (
    <section className="overflow-clip rounded-xl border border-line bg-surface">
      <header className="flex flex-wrap items-center justify-between gap-2 px-3 py-2">
        <h4 className="min-w-0 font-semibold [overflow-wrap:anywhere]">
          🏢 <span translate="no">{tenant.tenant_name}</span> {`(${outlets.length} outlets)`}
        </h4>
        <button
          type="button"
          className="btn btn-xs"
          onClick={() =>
            onChange(
              areAllTicked
                ? { type: "clear_tenant", outletIds: outlets.map(({ id }) => id) }
                : { type: "select_tenant", outlets },
            )
          }
        >
          {areAllTicked ? "Clear tenant" : "Select all outlets in tenant"}
        </button>
      </header>
      {outlets.map((outlet) => (
        <OutletChoice
          key={outlet.id}
          outlet={outlet}
          entry={assignments[outlet.id]}
          onChange={onChange}
        />
      ))}
    </section>
  );
}

type OutletProps = {
  outlet: DirectoryOutlet;
  entry: OutletAssignmentMap[string] | undefined;
  onChange: Props["onChange"];
};

/**
 * `memo` compares the props one by one, so a tick elsewhere doesn't redraw this row as long as
 * `outlet`, `entry` and `onChange` are the same objects. That is why the row gets its own entry
 * and not the whole map.
 */
const OutletChoice = memo(function OutletChoice({ outlet, entry, onChange }: OutletProps) {
  const { id, name, account_type } = outlet;
  // Sends only the field that was changed, such as `{ role: "…" }`, together with the outlet's id.
  // Its controls are drawn only for a ticked outlet, so there is an entry to patch.
  const set = (patch: Extract<AssignmentAction, { type: "set" }>["patch"]) =>
    onChange({ type: "set", restaurantId: id, patch });
  return (
    <div
      className={`flex flex-wrap items-center gap-2 border-line border-t px-3 py-2 ${entry ? "bg-brand-soft" : ""}`}
      data-testid="pt-assign-outlet-row"
      data-outlet-id={id}
    >
      <label className="flex min-h-9 min-w-0 flex-1 basis-56 items-center gap-3">
        <input
          type="checkbox"
          className="checkbox checkbox-primary"
          checked={Boolean(entry)}
          onChange={() => onChange({ type: "toggle", restaurantId: id, accountType: account_type })}
        />
        <span className="min-w-0">
          <span translate="no">
            <strong>{name}</strong>{" "}
            <span className="text-muted text-sm">{`(${formatDisplayId("LOC", id)})`}</span>
          </span>
          <span className="block text-muted text-sm">{roleShortLabel(account_type)}</span>
        </span>
      </label>
      {entry && (
        <div className="flex flex-wrap items-center gap-2 max-sm:w-full">
          <select
            className="input w-auto max-w-full max-sm:w-full"
            aria-label={`Role in ${name}`}
            value={entry.role}
            onChange={(event) => set({ role: event.target.value })}
          >
            {STAFF_ROLE_OPTIONS.map(({ value, label }) => (
              <option key={value} value={value}>
                {label}
              </option>
            ))}
          </select>
          <input
            className="input w-44 max-sm:flex-1"
            aria-label={`Department in ${name}`}
            placeholder="Dept / Category (optional)"
            value={entry.category}
            onChange={(event) => set({ category: event.target.value })}
          />
          <label className="flex min-h-9 items-center gap-2 font-semibold text-sm">
            <input
              type="checkbox"
              className="checkbox"
              checked={entry.active}
              onChange={(event) => set({ active: event.target.checked })}
            />
            Active
          </label>
        </div>
      )}
    </div>
  );
});
