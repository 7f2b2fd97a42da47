/*
 * Pins down how outlets are grouped, how tenants and people are found, and how ticked outlets
 * react to a form's actions. The records are cut down to the fields that the tested functions
 * read, which is why they are cast.
 */
import { expect, test } from "vitest";
import { applyAssignmentAction, filterOutletChoices } from "./assignments";
import type { DirectoryOutlet, DirectoryTenant, DirectoryUser } from "./directory";
import { filterDirectoryTenants, filterDirectoryUsers, groupOutletsByHq } from "./filters";

/**
 * `more` comes last, so it can override the plain restaurant.
 */
const outlet = (id: string, more: Partial<DirectoryOutlet> = {}) =>
  ({ id, name: `Outlet ${id}`, account_type: "restaurant", users: [], ...more }) as DirectoryOutlet;
const office = (id: string) => outlet(id, { account_type: "franchise_company" });
const store = (id: string, parent?: string) =>
  outlet(id, { account_type: "franchisee", parent_franchise_id: parent ?? null });

test("one head office adopts every franchisee; with two, the unlinked stands alone", () => {
  // Reduces the grouping to ids, with the head office first in its block.
  const ids = (outlets: DirectoryOutlet[]) => {
    const { hqBlocks, standaloneOutlets } = groupOutletsByHq(outlets);
    const blocks = hqBlocks.map(({ hq, children }) => [hq.id, ...children.map(({ id }) => id)]);
    return { blocks, alone: standaloneOutlets.map(({ id }) => id) };
  };
  // One franchisee linked to “hq”, one without a link, and one ordinary restaurant, which isn't
  // adopted even by a lone head office.
  const rest = [store("a", "hq"), store("b"), outlet("c")];
  expect(ids([office("hq"), ...rest])).toEqual({ blocks: [["hq", "a", "b"]], alone: ["c"] });
  // With two offices nobody can tell where “b” belongs, so it stands alone, and “hq2” keeps an
  // empty block.
  expect(ids([office("hq"), office("hq2"), ...rest])).toEqual({
    blocks: [["hq", "a"], ["hq2"]],
    alone: ["b", "c"],
  });
  // Without an office even the linked “a” stands alone, since its parent isn't in the list.
  expect(ids(rest)).toEqual({ blocks: [], alone: ["a", "b", "c"] });
});

const waiter = { full_name: "Asha Rao", username: "asha", user_id: "0a1b2c3d-9999" };
const tenants = [
  {
    client_id: "1f2e3d4c-0000",
    tenant_name: "Lotus",
    tenant_kind: "franchise",
    is_demo_tenant: false,
    outlets: [outlet("5e6f7a8b-1111", { users: [waiter] as DirectoryOutlet["users"] })],
  },
  { client_id: "2", tenant_name: "Harbour", tenant_kind: "single_outlet", is_demo_tenant: true },
].map((tenant) => ({ outlets: [], ...tenant })) as unknown as DirectoryTenant[];

// Case and outer blanks don't matter, and display ids are found as well as raw ones. The last case
// fails on the type: Asha works at Lotus, which is no demo.
test.each([
  ["", "all", ["Lotus", "Harbour"]],
  [" loc-5E6f7a8b ", "all", ["Lotus"]],
  ["ASHA", "all", ["Lotus"]],
  ["usr-0a1b", "live", ["Lotus"]],
  ["", "demo", ["Harbour"]],
  ["asha", "demo", []],
] as const)("“%s” of %s finds the tenants %j", (search, type, names) => {
  const found = filterDirectoryTenants(tenants, search, type);
  expect(found.map(({ tenant_name }) => tenant_name)).toEqual(names);
});

test("filters of people combine, and look at assignments, not at names", () => {
  const at = (client_id: string, restaurant_id: string) => ({ client_id, restaurant_id });
  // The third has a tenant's name but no assignment, so the filter by tenant must pass over that
  // person.
  const people = [
    { display_id: "USR-1", assignments: [at("lotus", "north")] },
    { display_id: "USR-2", assignments: [at("lotus", "north"), at("harbour", "quay")] },
    { display_id: "USR-3", assignments: [], tenant_names: ["lotus"] },
  ] as unknown as DirectoryUser[];
  const ids = (filters: Parameters<typeof filterDirectoryUsers>[1]) =>
    filterDirectoryUsers(people, filters).map(({ display_id }) => display_id);
  expect(ids({ tenant: "lotus" })).toEqual(["USR-1", "USR-2"]);
  expect(ids({ tenant: "lotus", assignments: "single_outlet" })).toEqual(["USR-1"]);
  // The search alone would find all three; the outlet leaves one.
  expect(ids({ outlet: "quay", search: "usr-" })).toEqual(["USR-2"]);
  expect(ids({ assignments: "unassigned" })).toEqual(["USR-3"]);
});

test("what a filter hides stays ticked, and ticking again starts afresh", () => {
  // “lot” finds the tenant by name, so its outlet is shown although its own name doesn't match.
  const [lotus] = filterOutletChoices(tenants, "lot");
  expect(lotus?.outlets).toHaveLength(1);
  const [quay, north] = [outlet("quay"), store("north")];
  let map = applyAssignmentAction({}, { type: "select_tenant", outlets: [quay] });
  map = applyAssignmentAction(map, {
    type: "set",
    restaurantId: "quay",
    patch: { role: "waiter", active: false },
  });
  // “quay” is ticked already and keeps its role of waiter, while “north” gets the default role for
  // a franchisee.
  map = applyAssignmentAction(map, { type: "select_tenant", outlets: [quay, north] });
  expect(Object.values(map).map(({ role }) => role)).toEqual(["waiter", "franchisee_owner"]);
  map = applyAssignmentAction(map, { type: "clear_tenant", outletIds: ["north"] });
  const toggle = { type: "toggle", restaurantId: "quay", accountType: "restaurant" } as const;
  // The first toggle removes “quay” and the second makes it anew, which is why the waiter's role
  // and the suspension are gone below.
  map = applyAssignmentAction(applyAssignmentAction(map, toggle), toggle);
  expect(map).toEqual({
    quay: { restaurant_id: "quay", role: "restaurant_admin", category: "", active: true },
  });
});
