/*
 * Exercises the database's own rules for printers, other hardware and terminals against one test
 * backend that all the tests share. The first hook creates two restaurants and three members, and
 * the tests then act as those people through clients, so permissions and triggers run as they
 * would for a user. Direct SQL is kept for setup and for steps a member does not take. Tests run
 * in order on the same restaurant, and those that add hardware, printers or stations delete them
 * at the end, because later ones compare whole lists and counts.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openSession } from "../backend/auth/sessions";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { readSchema } from "./files";

let backend: TestBackend;
/**
 * Filled by the hook below, so read it inside a test body; while the tests are being registered it
 * is still empty.
 */
const ids: Record<string, string> = {};
beforeAll(async () => {
  backend = await openTestBackend();
  const [client] = await backend.sql<{ id: string }>(
    "insert into clients (name) values ('Group') returning id",
  );
  for (const name of ["here", "elsewhere"]) {
    const [restaurant] = await backend.sql<{ id: string }>(
      "insert into restaurants (client_id, name, is_demo) values ($1, $2, $3) returning id",
      [client?.id, name, name === "here"],
    );
    // Only "here" is a demo restaurant, which the sample devices test depends on.
    ids[name] = restaurant?.id ?? "";
  }
  // Owner and stranger hold the same role in different restaurants. Where one succeeds and the
  // other is refused, the membership's place decides, not the role.
  const staff = [
    ["owner", "restaurant_admin", "here"],
    ["cashier", "cashier", "here"],
    ["stranger", "restaurant_admin", "elsewhere"],
  ] as const;
  for (const [person, role, place] of staff) {
    await backend.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)",
      [await backend.userId(person), ids[place], role],
    );
  }
});
afterAll(() => backend.close());

test("a cashier's till finds the printers, but only who may change settings pairs one", async () => {
  const printer = {
    restaurant_id: ids.here,
    device_type: "bill_printer",
    name: "Counter",
    connection_protocol: "raw_tcp",
  };
  // map also passes an index and the array, and calls the function detached from its object, so
  // backend.as must work without "this" and with extra arguments.
  const [owner, cashier, stranger] = await Promise.all(
    ["owner", "cashier", "stranger"].map(backend.as),
  );
  expect((await owner?.from("network_hardware").insert(printer))?.error).toBeNull();
  // 42501 is PostgreSQL's code for insufficient privilege. The single row found next also shows
  // that this insert left nothing behind.
  expect((await cashier?.from("network_hardware").insert(printer))?.error?.code).toBe("42501");
  expect((await cashier?.from("network_hardware").select("name"))?.data).toHaveLength(1);
  // Reading another restaurant's hardware gives an empty list, not an error.
  expect((await stranger?.from("network_hardware").select("name"))?.data).toEqual([]);
  await owner?.from("network_hardware").delete().eq("restaurant_id", ids.here);
});

test("a kitchen's printer gets the stations where none works, however it was connected, and takes none away", async () => {
  const owner = await backend.as("owner");
  const add = async (table: string, row: object) => {
    const query = owner.from(table).insert({ restaurant_id: ids.here, ...row });
    return (await query.select("id").single().throwOnError()).data.id as string;
  };
  const device = (name: string, device_type: string, ip_address: string) =>
    add("network_hardware", { name, device_type, ip_address, connection_protocol: "raw_tcp" });
  // Maps each printer to its sorted station codes, such as "bar,kitchen", or to an empty text if
  // it has none. The address is part of the key because two printers here are both called Epson
  // and would otherwise overwrite each other.
  const stationsOf = async () => {
    const [printers, stations] = await Promise.all([
      owner.from("printers").select("id, name, ip_address").throwOnError(),
      owner.from("kitchen_stations").select("code, assigned_printer_ids").throwOnError(),
    ]);
    return Object.fromEntries(
      printers.data.map(({ id, name, ip_address }) => [
        `${name} ${ip_address}`,
        stations.data
          .filter((station) => station.assigned_printer_ids.includes(id))
          .map(({ code }) => code)
          .sort()
          .join(),
      ]),
    );
  };
  // An id that belongs to no printer. The kitchen station thus has an assignment but nothing that
  // works, while the bar has no assignment; the first kitchen printer must take both.
  const gone = crypto.randomUUID();
  await add("kitchen_stations", { name: "Kitchen", code: "kitchen", assigned_printer_ids: [gone] });
  await add("kitchen_stations", { name: "Bar", code: "bar" });

  // A bill printer joins the printers list too, but takes no station even though both are free.
  await device("Counter", "bill_printer", "192.0.2.1");
  const pass = await device("Epson", "kitchen_printer", "192.0.2.2");
  expect(await stationsOf()).toEqual({ "Counter 192.0.2.1": "", "Epson 192.0.2.2": "bar,kitchen" });

  // The next one is of the same make. It finds a new station, which has none yet.
  await add("kitchen_stations", { name: "Wok", code: "wok" });
  await device("Epson", "kitchen_printer", "192.0.2.3");
  await add("printers", { name: "By hand", ip_address: "192.0.2.4" });
  // These three entries stay the same through the next steps, so each later check spells out only
  // the printer that changes.
  const shared = {
    "Counter 192.0.2.1": "",
    "Epson 192.0.2.3": "wok",
    "By hand 192.0.2.4": "",
  };
  expect(await stationsOf()).toEqual({ ...shared, "Epson 192.0.2.2": "bar,kitchen" });

  // It has moved, under the name that the kitchen gave it.
  await owner.from("printers").update({ name: "Pass" }).eq("ip_address", "192.0.2.2");
  const moved = { name: "Epson", ip_address: "192.0.2.9" };
  // Name and address change together on the device. The printers entry follows to the new address,
  // yet keeps the name Pass.
  await owner.from("network_hardware").update(moved).eq("id", pass).throwOnError();
  expect(await stationsOf()).toEqual({ ...shared, "Pass 192.0.2.9": "bar,kitchen" });

  // What the kitchen had entered is this device, and now finds the stations that were left.
  await owner.from("network_hardware").delete().eq("id", pass).throwOnError();
  // The address matches the entry made by hand, so that entry is reused under its own name and no
  // Star appears. Deleting the other device had left bar and kitchen without a printer.
  await device("Star", "kitchen_printer", "192.0.2.4");
  expect(await stationsOf()).toEqual({ ...shared, "By hand 192.0.2.4": "bar,kitchen" });
  // Whoever sets up his restaurant in the end has a further counter.
  await backend.sql("select choose_starter_stations($1, '{bar,dessert}')", [ids.here]);
  // Bar existed already, so dessert is the only new station, and it goes to the printer that
  // serves the others.
  expect(await stationsOf()).toMatchObject({ "By hand 192.0.2.4": "bar,dessert,kitchen" });
  for (const table of ["kitchen_stations", "network_hardware", "printers"])
    await owner.from(table).delete().eq("restaurant_id", ids.here).throwOnError();
});

test("a printer from before comes to the stations' list once, and no kitchen begins to print by itself", async () => {
  const owner = await backend.as("owner");
  const restaurant_id = ids.here;
  const station = { restaurant_id, name: "Kitchen", code: "kitchen" };
  await owner.from("kitchen_stations").insert(station).throwOnError();
  const device = { name: "Pass", device_type: "kitchen_printer", connection_protocol: "raw_tcp" };
  // With the trigger off, the device is stored without an entry in printers, as one from before
  // the trigger would be. It must be on again afterwards, since the whole file shares the
  // database.
  await backend.sql("alter table network_hardware disable trigger printer_connected");
  await owner
    .from("network_hardware")
    .insert({ restaurant_id, ...device })
    .throwOnError();
  await backend.sql("alter table network_hardware enable trigger printer_connected");
  const name = "0161_older_printers.sql";
  const update = async () => {
    await backend.sql(readSchema().migrations.find((file) => file.name === name)?.sql ?? "");
    return (await owner.from("printers").select("name").throwOnError()).data;
  };
  // Removing the migration's record makes the first run count as the first ever. Once the record
  // is back, the same SQL must add nothing.
  await backend.sql("delete from _migrations where name = $1", [name]);
  expect(await update()).toEqual([{ name: "Pass" }]);
  const stations = owner.from("kitchen_stations").select("assigned_printer_ids").throwOnError();
  // The printer is listed but assigned to no station, so nothing starts to print until somebody
  // chooses it.
  expect((await stations).data).toEqual([{ assigned_printer_ids: [] }]);
  await backend.sql("insert into _migrations (name) values ($1)", [name]);
  // The device itself stays, so a second run would have something to copy if it ignored the
  // record.
  await owner.from("printers").delete().eq("restaurant_id", restaurant_id).throwOnError();
  expect(await update()).toEqual([]);
  for (const table of ["kitchen_stations", "network_hardware"])
    await owner.from(table).delete().eq("restaurant_id", restaurant_id).throwOnError();
});

test("sample devices come once, for demos only, and a printer goes without its drawer", async () => {
  const owner = await backend.as("owner");
  const seed = () =>
    owner.rpc("seed_default_network_hardware", { p_restaurant_id: ids.here }).throwOnError();
  // Two calls at once must still leave four devices, not eight.
  await Promise.all([seed(), seed()]);
  const { data } = await owner.from("network_hardware").select("id, device_type");
  expect(data).toHaveLength(4);
  const printer = data?.find(({ device_type }) => device_type === "bill_printer");
  await owner.from("network_hardware").delete().eq("id", printer?.id).throwOnError();
  // The query is only sent when awaited, and single() demands exactly one drawer. It outlives its
  // printer, with the link set to null.
  const drawer = owner.from("network_hardware").select().eq("device_type", "cash_drawer").single();
  expect((await drawer).data).toMatchObject({ restaurant_id: ids.here, linked_printer_id: null });

  const stranger = await backend.as("stranger");
  // The stranger is an admin of this restaurant, so the refusal comes from its not being a demo.
  const refused = await stranger.rpc("seed_default_network_hardware", {
    p_restaurant_id: ids.elsewhere,
  });
  expect(refused.error?.message).toBe("Only a demo restaurant gets sample devices");
});

test("a terminal waits for a manager's approval and cannot approve itself", async () => {
  const cashier = await backend.as("cashier");
  // Registers the terminal and also serves to poll it: the same fingerprint returns the same
  // device with its current state.
  const ask = async () => {
    const tablet = { p_restaurant_id: ids.here, p_fingerprint: "fp_1", p_name: "Tablet (iPad)" };
    return (await cashier.rpc("register_device", tablet).throwOnError()).data;
  };
  const device = await ask();
  expect(device).toMatchObject({ status: "pending", role: "all", name: "Tablet (iPad)" });
  expect((await ask()).activation_code).toBe(device.activation_code);
  const approve = (code: string | null) => ({ p_device_id: device.id, p_code: code });

  expect((await cashier.rpc("approve_device", approve(null))).error?.code).toBe("42501");
  const stranger = await backend.as("stranger");
  // P0002 is PostgreSQL's "no data found": to an outsider the device seems not to exist, whereas
  // the cashier is told that the right is lacking.
  expect((await stranger.rpc("approve_device", approve(null))).error?.code).toBe("P0002");
  const owner = await backend.as("owner");
  // Even the owner cannot write the status directly, though the role can be updated below.
  // Approval has to go through approve_device.
  expect(
    (await owner.from("devices").update({ status: "approved" }).eq("id", device.id)).error?.code,
  ).toBe("42501");
  expect((await owner.rpc("approve_device", approve("000000"))).error?.message).toBe(
    "The pairing code does not match this terminal",
  );

  await owner.rpc("approve_device", approve(device.activation_code)).throwOnError();
  await owner.from("devices").update({ role: "kds" }).eq("id", device.id).throwOnError();
  expect(await ask()).toMatchObject({ status: "approved", role: "kds" });
  await owner.rpc("revoke_device", { p_device_id: device.id }).throwOnError();
  // Asking again does not put a revoked terminal back to pending.
  expect((await ask()).status).toBe("revoked");
});

test("a terminal that is revoked is signed out, and its refresh token is worth nothing", async () => {
  const user = await backend.userId("cashier");
  // Opens a real session so that the test holds both tokens and can try each after the revocation.
  const session = await backend.database.transaction((query) =>
    openSession(query, backend.backend.tokens, user),
  );
  const terminal = backend.client(session.access_token);
  // A different fingerprint from the test before, whose device is already revoked for this
  // restaurant.
  const tablet = { p_restaurant_id: ids.here, p_fingerprint: "fp_stolen", p_name: "Tablet" };
  const { data: device } = await terminal.rpc("register_device", tablet).throwOnError();
  const owner = await backend.as("owner");
  await owner.rpc("approve_device", { p_device_id: device.id }).throwOnError();
  expect((await terminal.from("restaurants").select("id")).data).toHaveLength(1);

  await owner.rpc("revoke_device", { p_device_id: device.id }).throwOnError();
  // The access token worked a moment ago and is refused at once, without waiting for it to expire.
  expect((await terminal.from("restaurants").select("id")).status).toBe(401);
  const { error } = await terminal.auth.refreshSession(session);
  expect(error?.code).toBe("refresh_token_not_found");
});
