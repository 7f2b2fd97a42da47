/*
 * Holds the outlets ticked for a user while a form edits them. `assignmentsToMap` turns a list
 * into a map by outlet id, `applyAssignmentAction` answers each change with a map and leaves the
 * old one untouched, and `mapToAssignments` makes the list again. `filterOutletChoices` narrows
 * what is offered, without touching the map.
 */
import type { DirectoryOutlet, DirectoryTenant } from "./directory";
import { defaultRoleForAccountType } from "./roles";

type OutletAssignment = {
  restaurant_id?: string | null;
  role?: string | null;
  category?: string | null;
  active?: boolean | null;
};

/**
 * The key repeats the entry's `restaurant_id`; being in the map is what makes an outlet ticked.
 */
export type OutletAssignmentMap = Record<
  string,
  { restaurant_id: string; role: string; category: string; active: boolean }
>;

export function assignmentsToMap(assignments?: readonly OutletAssignment[] | null) {
  const map: OutletAssignmentMap = {};
  for (const { restaurant_id, role, category, active } of assignments ?? []) {
    // An assignment without an outlet has no key and is dropped.
    if (!restaurant_id) continue;
    map[restaurant_id] = {
      restaurant_id,
      role: role || "waiter",
      category: category ?? "",
      active: active !== false,
    };
  }
  return map;
}

/**
 * Blank categories go back to null, the reverse of the empty text that the form holds.
 */
export const mapToAssignments = (map: OutletAssignmentMap) =>
  Object.values(map).map(({ restaurant_id, role, category, active }) => ({
    restaurant_id,
    role: role || "waiter",
    category: category.trim() || null,
    active: active !== false,
  }));

type Place = Pick<DirectoryOutlet, "id" | "account_type">;

export type AssignmentAction =
  | { type: "toggle"; restaurantId: string; accountType: string }
  | {
      type: "set";
      restaurantId: string;
      /**
       * Leaves out the id, so a patch can't part an entry from its key.
       */
      patch: Partial<Omit<OutletAssignmentMap[string], "restaurant_id">>;
    }
  | { type: "select_tenant"; outlets: readonly Place[] }
  | { type: "clear_tenant"; outletIds: readonly string[] };

const newEntry = (restaurant_id: string, accountType: string) => ({
  restaurant_id,
  role: defaultRoleForAccountType(accountType),
  category: "",
  active: true,
});

export function applyAssignmentAction(
  map: OutletAssignmentMap,
  action: AssignmentAction,
): OutletAssignmentMap {
  switch (action.type) {
    case "toggle": {
      const { restaurantId: id, accountType } = action;
      // Unticking discards the entry, so ticking again starts from the defaults.
      return map[id] ? without(map, [id]) : { ...map, [id]: newEntry(id, accountType) };
    }
    case "set": {
      const entry = map[action.restaurantId];
      // A change to an unticked outlet returns the same map and doesn't tick it.
      return entry ? { ...map, [action.restaurantId]: { ...entry, ...action.patch } } : map;
    }
    case "select_tenant": {
      // Outlets already ticked are skipped, which keeps their edited role, category and
      // suspension.
      const added = action.outlets.filter(({ id }) => !map[id]);
      const entries = added.map(({ id, account_type }) => [id, newEntry(id, account_type)]);
      return { ...map, ...Object.fromEntries(entries) };
    }
    case "clear_tenant":
      return without(map, action.outletIds);
  }
}

const without = (map: OutletAssignmentMap, ids: readonly string[]): OutletAssignmentMap =>
  Object.fromEntries(Object.entries(map).filter(([id]) => !ids.includes(id)));

/** The tenants with those of their outlets that the text finds; one that is found itself shows them all. */
export function filterOutletChoices(tenants: readonly DirectoryTenant[], text: string) {
  const query = text.trim().toLowerCase();
  const found = (value: string | null) => Boolean(value?.toLowerCase().includes(query));
  return tenants.flatMap((tenant) => {
    const outlets =
      !query || found(tenant.tenant_name)
        ? tenant.outlets
        : tenant.outlets.filter(
            ({ name, franchise_code, territory_name }) =>
              found(name) || found(franchise_code) || found(territory_name),
          );
    // Tenants left with no outlets vanish, even when the text is empty.
    return outlets.length > 0 ? [{ tenant, outlets }] : [];
  });
}
