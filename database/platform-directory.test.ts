/*
 * Runs the platform's directory functions on a test backend filled with demo data and reads the
 * outcome back, mostly as one platform administrator. Writes go through a helper that yields just
 * the error message, and their effect is looked up in a freshly fetched directory tree, by a real
 * password sign-in, or in the tables themselves. The backend is opened once and nothing is rolled
 * back between tests, so each sees what the earlier ones left. The last test deletes the demo
 * tenants and expects no order in the whole database, so it has to stay last and the others must
 * leave no orders behind.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import {
  type DirectoryTenant,
  type DirectoryUser,
  summarizeDirectory,
} from "../client/platform/directory/directory";
import { hasAssignments, isOfType, type TenantFilter } from "../client/platform/directory/filters";
import { unpackDirectory } from "../client/platform/directory/unpack";
import { seedDemo } from "./seed";

/**
 * Only the fields that the tests reach by name are typed; everything else in a row is unknown and
 * is compared through matchers.
 */
type Outlet = { id: string; name: string; users: { user_id: string }[] } & Record<string, unknown>;
type Tenant = { client_id: string; tenant_name: string; outlets: Outlet[] } & Record<
  string,
  unknown
>;

let back: TestBackend;
let ada: Awaited<ReturnType<TestBackend["as"]>>;
beforeAll(async () => {
  back = await openTestBackend();
  await seedDemo(back.database, { domain: "test.local" });
  // The role is written straight into the profile, because the functions that grant it answer
  // administrators alone and there is none to call them yet.
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("ada"),
  ]);
  ada = await back.as("ada");
});
afterAll(() => back.close());

/**
 * Resolves to the error message, or to undefined when the call went through, so toBeUndefined
 * below means success. Data that a function returns is dropped.
 */
const call = async (name: string, args: object) => (await ada.rpc(name, args)).error?.message;
/**
 * Fetches the whole tree on every call, so a tenant held from before a change has to be fetched
 * again. A failed read throws, and so can't be mistaken for a tenant that isn't there.
 */
async function tenant(name: string): Promise<Tenant | undefined> {
  const { data } = await ada.rpc("platform_directory_tree").throwOnError();
  return data.tenants.find(({ tenant_name }: Tenant) => tenant_name === name);
}
/**
 * Hands the request straight to the backend's fetch, so the host name is never resolved. The
 * status isn't checked: a refused sign-in comes back as its JSON body, like a successful one.
 */
const signIn = async (email: string, password: string) => {
  const address = "http://backend.test/auth/v1/token?grant_type=password";
  const headers = { apikey: back.backend.tokens.sign({ role: "anon" }, 60) };
  const body = JSON.stringify({ email, password });
  return (await back.backend.fetch(new Request(address, { method: "POST", headers, body }))).json();
};

test("the directory that travels packed is the same directory", async () => {
  const { data: tree } = await ada.rpc("platform_directory_tree").throwOnError();
  const packed = await ada.rpc("platform_directory_tree", { p_packed: true }).throwOnError();
  // Two nearly empty trees would be equal too, so the comparison needs a directory of some size.
  expect(tree.users.length).toBeGreaterThan(5);
  expect(unpackDirectory(packed.data)).toEqual(tree);

  // What is in view comes alone, and counts the rest.
  const begun = { p_packed: true, p_first: 2 };
  const first = unpackDirectory(
    (await ada.rpc("platform_directory_tree", begun).throwOnError()).data,
  );
  // With two tenants or fewer the slice would be the entire list, and p_first would not be seen to
  // cut anything.
  expect(tree.tenants.length).toBeGreaterThan(2);
  expect(first.tenants).toEqual(tree.tenants.slice(0, 2));
  expect(first.firstUsers).toEqual(tree.users.slice(0, 2));
  // The part holds just two tenants, yet its summary must equal that of the whole tree. The totals
  // therefore have to travel with it.
  expect(summarizeDirectory(first)).toEqual(summarizeDirectory(tree));
  // The figures that came with the part are recounted here with the client's own filters over the
  // full tree, so the database and the client must agree on what each filter means.
  const alone = tree.users.filter((one: DirectoryUser) => hasAssignments(one, "single_outlet"));
  expect(first.figures?.single_outlet_users).toBe(alone.length);
  const isOf = (type: TenantFilter) =>
    tree.tenants.filter((one: DirectoryTenant) => isOfType(one, type)).length;
  // Absent figures would make this loop run zero times, but the check of single_outlet_users above
  // fails first in that case.
  for (const [type, count] of Object.entries(first.figures?.tenants ?? {})) {
    expect(isOf(type as TenantFilter), type).toBe(count);
  }
});

test("a new customer is there with an outlet that can trade and an owner who signs in, or not at all", async () => {
  // The blanks around the name and the small letters in the currency and tax number are
  // deliberate: they are stored as "Harbour", "EUR" and "PT 501". The id is chosen by the caller,
  // which lets a repeated form be recognised.
  const form = {
    p_client_id: null,
    p_tenant_name: " Harbour ",
    p_tenant_kind: "restaurant",
    p_timezone: "Europe/Lisbon",
    p_currency: "eur",
    p_tax_id: "pt 501",
    p_notes: "Pays late",
    p_owner_name: "Rui",
    p_owner_email: "rui@harbour.example",
    p_owner_password: " Mango-12 ",
    p_new_id: crypto.randomUUID(),
  };
  // Only the time zone differs from the good form, and the refusal must leave no tenant behind.
  const nowhere = { ...form, p_timezone: "Mars/Base" };
  expect(await call("platform_save_tenant", nowhere)).toBe("Invalid time zone: Mars/Base");
  expect(await tenant("Harbour")).toBeUndefined();

  expect(await call("platform_save_tenant", form)).toBeUndefined();
  // The reply may have been lost on the way.
  expect(await call("platform_save_tenant", form)).toBeUndefined();
  const made = await tenant("Harbour");
  // The kind sent as "restaurant" is reported as "single_outlet", with its one outlet made by the
  // same call.
  expect(made).toMatchObject({ tenant_kind: "single_outlet", outlet_count: 1, notes: "Pays late" });
  expect(made?.outlets).toMatchObject([
    { name: "Harbour", currency: "EUR", timezone: "Europe/Lisbon", tax_id: "PT 501" },
  ]);
  // The password is used with its blanks, unlike the name, which was trimmed.
  const session = await signIn("rui@harbour.example", " Mango-12 ");
  const rui = back.client(session.access_token);
  const { data: seen } = await rui.from("restaurants").select("name, kitchen_stations(id)");
  // Array lengths must match even with toMatchObject: exactly one restaurant, so the repeated form
  // made no second one, and exactly two kitchen stations of whatever content.
  expect(seen).toMatchObject([{ name: "Harbour", kitchen_stations: [{}, {}] }]);
  // What the platform's team writes about him is not for him.
  expect((await rui.from("clients").select("name")).data).toEqual([{ name: "Harbour" }]);
  // 42501 is PostgreSQL's code for insufficient privilege. The row is readable to him, as the line
  // before shows, but this column is not.
  expect((await rui.from("clients").select("notes")).error?.code).toBe("42501");

  // A fresh id makes this a new request and not a repeat, so the owner's address, already in use,
  // is what stops it. The tenant must not be left without its owner.
  const again = { ...form, p_tenant_name: "Other", p_new_id: crypto.randomUUID() };
  expect(await call("platform_save_tenant", again)).toMatch("exists already");
  expect(await tenant("Other")).toBeUndefined();

  // An edit sends no more than the name and the notes; the outlet keeps its own.
  const edit = { p_client_id: made?.client_id, p_tenant_name: "Harbour", p_timezone: "Asia/Tokyo" };
  expect(await call("platform_save_tenant", { ...edit, p_tenant_kind: "restaurant" })).toBe(
    undefined,
  );
  // The notes were not sent, and that clears them: "Pays late" becomes null. The time zone was
  // sent and is ignored.
  expect(await tenant("Harbour")).toMatchObject({
    notes: null,
    outlets: [{ timezone: "Europe/Lisbon" }],
  });
});

test("outlets of a head office get codes of their own, and decide alone once it is gone", async () => {
  const chain = { p_client_id: null, p_tenant_name: "Lotus", p_tenant_kind: "franchise_company" };
  await ada.rpc("platform_save_tenant", chain).throwOnError();
  const lotus = await tenant("Lotus");
  // A new franchise company starts with one outlet, its head office. The slice(1) further down
  // relies on it staying first in the list.
  const hq = lotus?.outlets[0]?.id;
  const outlet = { p_restaurant_id: null, p_client_id: lotus?.client_id, p_currency: "INR" };
  const store = { ...outlet, p_account_type: "franchisee", p_parent_franchise_id: hq };
  // One after the other, not in parallel, since the codes are dealt out in order of creation:
  // North gets FR-001 and South FR-002.
  for (const p_name of ["North", "South"]) {
    expect(await call("platform_save_outlet", { ...store, p_name })).toBeUndefined();
  }
  const stores = (await tenant("Lotus"))?.outlets.slice(1);
  const codes = stores?.map(({ franchise_code }) => franchise_code);
  expect(codes).toEqual(["FR-001", "FR-002"]);
  // Written in small letters, the code still clashes with South's FR-002.
  const taken = { ...store, p_name: "East", p_franchise_code: "fr-002" };
  expect(await call("platform_save_outlet", taken)).toMatch("belongs to another outlet");
  // The parent is North, itself a franchisee, and only a head office may stand above an outlet.
  const toRestaurant = { ...outlet, p_parent_franchise_id: stores?.[0]?.id, p_name: "East" };
  expect(
    await call("platform_save_outlet", { ...toRestaurant, p_account_type: "franchisee" }),
  ).toMatch("Choose a head office");

  // While North has a head office above it, its menu prices are set there, and the policy reads as
  // readonly.
  const [bound] = await back.sql("select hq_policy_state($1, 'menu.edit_prices') as state", [
    stores?.[0]?.id,
  ]);
  expect(bound?.state).toBe("readonly");
  // What an outlet was billed stays in the books of its head office.
  await back.sql(
    `insert into franchise_invoices (invoice_number, franchisor_id, franchisee_id, period_start, period_end, total_amount)
    values ('I-1', $1, $2, '2026-11-01', '2026-11-30', 100)`,
    [hq, stores?.[1]?.id],
  );
  expect(await call("platform_delete_outlet", { p_restaurant_id: stores?.[1]?.id })).toBe(
    undefined,
  );
  // The cast gives a number to compare, as a numeric column would arrive as text.
  const books =
    "select former_outlet, total_amount::integer as total from franchise_invoices where franchisor_id = $1";
  expect(await back.sql(books, [hq])).toEqual([{ former_outlet: "South", total: 100 }]);
  // The head office is deleted while North still hangs on it.
  expect(await call("platform_delete_outlet", { p_restaurant_id: hq })).toBeUndefined();
  const free = await back.sql(
    "select parent_franchise_id, hq_policy_state(id, 'menu.edit_prices') as state from restaurants where client_id = $1",
    [lotus?.client_id],
  );
  // One row is left of three outlets: North, with no parent and with the prices now its own to
  // edit.
  expect(free).toEqual([{ parent_franchise_id: null, state: "editable" }]);
});

test("a customer goes with all his restaurants; people, audit trail, tickets and market bills stay", async () => {
  const { data: before } = await ada.rpc("platform_directory_tree").throwOnError();
  const demo: Tenant[] = before.tenants.filter(({ is_demo_tenant }: Tenant) => is_demo_tenant);
  expect(demo.length).toBeGreaterThan(1);
  // An outlet with several people, so that there is certainly a user to follow through the
  // deletion.
  const outlet = demo.flatMap(({ outlets }) => outlets).find(({ users }) => users.length > 3);
  const user = outlet?.users[0]?.user_id;
  await back.sql("select write_audit($1, 'test.kept', 'restaurant', $1)", [outlet?.id]);
  await back.sql(
    `insert into support_tickets (restaurant_id, reporter_id, subject, description)
    values ($1, $2, 'Printer', 'It is silent')`,
    [outlet?.id, user],
  );
  // This bill hangs on the person and not on the outlet, so it must outlive the restaurant.
  await back.sql(
    `insert into platform_invoices (invoice_no, kind, payer_user_id, amount_cents)
    values ('INV-1', 'listing_fee', $1, 100)`,
    [user],
  );
  // Adds a row that points at an order, for the search through the references below. The order and
  // table are any pair from the same outlet.
  await back.sql(
    `insert into party_phones (order_id, table_id, phone) select o.id, t.id, '+919876543210'
    from orders o join dining_tables t using (restaurant_id) where o.restaurant_id = $1 limit 1`,
    [outlet?.id],
  );
  for (const { client_id } of demo) {
    expect(await call("platform_delete_tenant", { p_client_id: client_id })).toBeUndefined();
  }
  const kept = await back.sql(
    `select (select count(*) from audit_log where action = 'test.kept')::integer as audit,
      (select count(*) from support_tickets where reporter_id = $1)::integer as tickets,
      (select count(*) from platform_invoices where payer_user_id = $1)::integer as invoices,
      (select count(*) from orders)::integer as orders`,
    [user],
  );
  // Orders are counted over the whole database, so 0 also says that no tenant left standing has
  // any.
  expect(kept).toEqual([{ audit: 1, tickets: 1, invoices: 1, orders: 0 }]);
  // Bills go all at once, past the references.
  const references = await back.sql<{ table: string; column: string }>(
    `select conrelid::regclass::text as table, attname as column
    from pg_constraint join pg_attribute on attrelid = conrelid and attnum = conkey[cardinality(conkey)]
    where contype = 'f' and confrelid in ('orders'::regclass, 'order_items'::regclass, 'payments'::regclass)`,
  );
  // The list comes from the catalog, so a table added later is covered without a change here. The
  // last column of each foreign key is taken: for a key over (restaurant_id, order_id) that would
  // be order_id. The minimum keeps an empty list from passing.
  expect(references.length).toBeGreaterThan(15);
  for (const { table, column } of references) {
    // A value still standing here would point at a bill that no longer exists.
    expect(await back.sql(`select from ${table} where ${column} is not null`), table).toEqual([]);
  }
  const { data: after } = await ada.rpc("platform_directory_tree").throwOnError();
  // Deleting a customer removes nobody's account; the person followed above just no longer works
  // anywhere.
  expect(after.users.length).toBe(before.users.length);
  expect(after.users).toContainEqual(
    expect.objectContaining({ user_id: user, assignments: [], tenant_names: [] }),
  );
});
