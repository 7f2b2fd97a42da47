/*
 * Checks the setup that apply_onboarding_assistant_setup makes from a payload of answers:
 * restaurant columns, settings, tables and kitchen stations. One backend and one signed-in client,
 * olga, are made before the tests and shared by them, while the tests work on separate
 * restaurants. A restaurant comes either from olga's own create_restaurant call or from
 * sampleRestaurant with a membership inserted for her. The payload then goes in through the
 * client, under olga's rights, and the result is read back with plain SQL.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let olga: SupabaseClient;
beforeAll(async () => {
  back = await openTestBackend();
  const first = await sampleRestaurant(back);
  const owner = [await back.userId("olga"), first.id, "restaurant_admin"];
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)",
    owner,
  );
  olga = await back.as("olga");
});
afterAll(() => back.close());

const open = async (name: string): Promise<string> =>
  (await olga.rpc("create_restaurant", { p_name: name }).throwOnError()).data.id;
/**
 * The request is returned without being awaited, so a caller can read data and error from it or
 * chain throwOnError. It is sent once somebody awaits it.
 */
const apply = (id: string, payload: object, who = olga) =>
  who.rpc("apply_onboarding_assistant_setup", { p_restaurant_id: id, p_payload: payload });
/**
 * Sorted by room, then from top to bottom and left to right, which the label and last-room
 * expectations depend on. The casts make positions and sizes arrive as numbers, because the
 * overlap check adds and compares them.
 */
const tablesOf = (id: string) =>
  back.sql<{ label: string; room: string; x: number; y: number; w: number; h: number }>(
    `select t.label, p.name as room, t.x::float, t.y::float, t.w::float, t.h::float
    from dining_tables t join floor_plans p on p.id = t.floor_plan_id
    where t.restaurant_id = $1 order by p.sort_order, t.y, t.x`,
    [id],
  );

test("the answers become settings, tables and stations, and the same again adds nothing", async () => {
  const id = await open("Lumen");
  const setup = {
    columns: { name: "Café Lumen", currency: "EUR", default_tax_rate: 9 },
    settings: { qr: { enabled: true }, onboarding: { status: "completed" } },
    table_count: 9,
    include_patio: true,
    include_bar_seats: true,
    stations: ["kitchen", "dessert"],
    summary: "Done",
  };
  const { data, error } = await apply(id, setup);
  expect(error).toBeNull();
  // The payload's onboarding object holds a status but no required flag. Finding both in the
  // result shows that settings are merged into what was there and do not replace it.
  expect(data).toMatchObject({
    name: "Café Lumen",
    currency: "EUR",
    default_tax_rate: 9,
    settings: { onboarding: { status: "completed", required: true } },
  });
  const tables = await tablesOf(id);
  const labels = (prefix: string) =>
    tables.flatMap(({ label }) => (label.startsWith(prefix) ? [label] : []));
  expect(labels("T")).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9].map((n) => `T${n}`));
  expect(labels("B")).toEqual(["B1", "B2", "B3"]);
  expect(labels("P")).toEqual(["P1", "P2", "P3", "P4"]);
  expect(tables.at(-1)?.room).toBe("Patio");
  // Two tables collide if they are in one room and their ranges cross on both axes. The
  // comparisons are strict, so touching edges are allowed: with x 0 and width 10 beside x 10, 10 <
  // 10 is false.
  const overlaps = tables.filter((a) =>
    tables.some(
      (b) =>
        a !== b &&
        a.room === b.room &&
        a.x < b.x + b.w &&
        b.x < a.x + a.w &&
        a.y < b.y + b.h &&
        b.y < a.y + a.h,
    ),
  );
  expect(overlaps).toEqual([]);
  const stations = await back.sql(
    "select code, is_active from kitchen_stations where restaurant_id = $1 order by code",
    [id],
  );
  // The bar was not among the chosen stations. It is still listed, but switched off.
  expect(stations).toEqual([
    { code: "bar", is_active: false },
    { code: "dessert", is_active: true },
    { code: "kitchen", is_active: true },
  ]);

  await apply(id, setup).throwOnError();
  // 9 tables, 3 bar seats and 4 on the patio make 16, and the second run leaves it at that.
  expect(await tablesOf(id)).toHaveLength(16);
});

test("what is there stays, and new tables stand beside it", async () => {
  const place = await sampleRestaurant(back, "Old");
  await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
    await back.userId("olga"),
    place.id,
    "restaurant_admin",
  ]);
  await place.table("1", { x: 60, y: 130 });
  await place.table("7", { x: 500, y: 300 });
  const drink = await place.dish("Lassi", 100, { station: "bar" });

  await apply(place.id, { table_count: 1, stations: ["kitchen"] }).throwOnError();
  // One table was asked for and two exist, so none is added and none is taken away.
  expect((await tablesOf(place.id)).map(({ label }) => label)).toEqual(["1", "7"]);
  const [lassi] = await back.sql("select station from menu_items where id = $1", [drink]);
  // The dish was made for the bar. With the kitchen as the one chosen station it has to move
  // there, or its station would be one that is not in use.
  expect(lassi).toEqual({ station: "kitchen" });

  await apply(place.id, { table_count: 4 }).throwOnError();
  const labels = (await tablesOf(place.id)).map(({ label }) => label);
  // Four are wanted and two exist, so two are added. Their numbers go on after the highest, 7, and
  // the gap from 2 to 6 stays open.
  expect(labels.toSorted()).toEqual(["1", "7", "8", "9"]);
});

test("all or nothing, and only for its own people", async () => {
  const id = await open("Whole");
  const wrongZone = { columns: { timezone: "Mars/Base" }, table_count: 4 };
  expect((await apply(id, wrongZone)).error?.message).toBe("Invalid time zone: Mars/Base");
  const nonsense = { settings: { workflows: { dine_in: ["x"] } }, table_count: 4 };
  expect((await apply(id, nonsense)).error).not.toBeNull();
  // Both refused payloads also asked for four tables. None may be left behind, since a failure
  // undoes the whole setup.
  expect(await tablesOf(id)).toEqual([]);

  const stranger = await sampleRestaurant(back, "Elsewhere");
  for (const role of ["manager", "waiter"]) {
    expect((await apply(stranger.id, {}, await stranger.as(role))).error?.code).toBe("42501");
  }
  // To somebody from another restaurant this one does not exist, hence a different code from the
  // one for a role that is too low.
  expect((await apply(id, {}, await stranger.as("manager"))).error?.code).toBe("P0002");
});

test("what the head office decides is left out, and the rest is set up", async () => {
  const id = await open("Outlet");
  const hq = await open("Brand");
  await back.sql(
    `update restaurants set account_type = 'franchise_company',
      hq_policy = '{"actions": {"settings.tax": "readonly"}}' where id = $1`,
    [hq],
  );
  await back.sql(
    `update restaurants set account_type = 'franchisee', parent_franchise_id = $2, default_tax_rate = 5 where id = $1`,
    [id, hq],
  );
  // Olga keeps the outlet under an owner's role and loses the brand, so that no rights at the head
  // office can let her past its policy.
  await back.sql("update memberships set role = 'franchisee_owner' where restaurant_id = $1", [id]);
  await back.sql("delete from memberships where restaurant_id = $1", [hq]);
  const payload = { columns: { default_tax_rate: 20, legal_name: "Outlet Ltd" }, table_count: 2 };
  const { data, error } = await apply(id, payload);
  expect(error).toBeNull();
  // A locked column is skipped without an error: the tax stays at 5 instead of 20, and the legal
  // name from the same payload is still written.
  expect(data).toMatchObject({ default_tax_rate: 5, legal_name: "Outlet Ltd" });
});
