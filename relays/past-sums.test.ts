/*
 * Follows one restaurant's daily sums through the worker that renews them: first outdated sums,
 * then a changed calculation, then another start of the day, and at last a neighbour whose sums
 * fail. It is one long test in which each part builds on the state the one before has left. What
 * users see is read through the same reports before and after each run, so a stale figure shows as
 * such.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "../database/sample-restaurant";
import type { CallFunction } from "./back-end";
import { pastSums } from "./past-sums";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("sums of an earlier version stand until they are made anew, and nobody waits for them", async () => {
  const place = await sampleRestaurant(back, "Corner Café");
  await back.sql("insert into platform_secrets values ('mail_relay', 'secret')");
  // One paid order of 100 at noon on each day from 3 to 22 days ago: 20 days and 2000 in sum.
  await back.sql(
    `insert into orders (restaurant_id, status, total, subtotal, closed_at)
    select $1, 'paid', 100, 100, current_date - n + time '12:00' from generate_series(3, 22) n`,
    [place.id],
  );
  await back.sql("select keep_sales_days($1)", [place.id]);
  const admin = await back.as("operator");
  await back.sql(
    "update profiles set platform_role = 'platform_admin' where username = 'operator'",
  );
  const manager = await place.as("manager");
  // Number of days, their gross as the manager sees it, and the sales the platform's own analytics
  // show. The last comes from another table, so both must be renewed.
  const figures = async () => {
    const range = { p_restaurant: place.id, p_from: "2000-01-01", p_to: "2100-01-01" };
    const { data: days } = await manager.rpc("report_sales_daily", range).throwOnError();
    const { data: all } = await admin.rpc("platform_get_analytics").throwOnError();
    const gross = days.reduce((sum: number, day: { gross: number }) => sum + day.gross, 0);
    return [days.length, gross, all.restaurant_sales];
  };
  const right = [20, 2000, 2000];
  expect(await figures()).toEqual(right);

  // So an earlier version has added them up.
  await back.sql("update platform_turnover set made_by = '', total = 7");
  // Each kept day now claims a single order of 1, so twenty days give 20 in place of 2000, and the
  // platform shows 7. Wrong figures that differ from each other tell which of the two was read.
  await back.sql(`update sales_days set made_by = '',
    hours = '[{"channel": "dine_in", "hour": 12, "orders": 1, "gross": 1}]' where hours <> '[]'`);
  const old = [20, 20, 7];
  expect(await figures()).toEqual(old);

  const calls: string[] = [];
  const call: CallFunction = async (_, name, args) => {
    calls.push(name);
    const { data, error } = await back.anon.rpc(name, args);
    return Response.json(error ?? data, { status: error ? 403 : 200 });
  };
  // A wrong secret is refused before anything is renewed, so the old figures still stand.
  await expect(pastSums(call, "guessed")("live")).rejects.toThrow("Only this installation");
  expect(await figures()).toEqual(old);
  await pastSums(call, "secret")("live");
  expect(await figures()).toEqual(right);

  // Nothing is left to do, until a part of the calculation changes.
  calls.length = 0;
  await pastSums(call, "secret")("live");
  // The one call asks what is due. The answer is empty, and the worker stops there.
  expect(calls).toHaveLength(1);
  const madeBy = "select distinct made_by from sales_days";
  const before = await back.sql(madeBy);
  expect(before).toHaveLength(1);
  // Takes the function's own definition and puts "0 +" into it. Results stay the same but the text
  // differs, which is enough to make the mark in made_by another one.
  const [part] = await back.sql<{ text: string }>(
    "select pg_get_functiondef('money_digits'::regproc) as text",
  );
  await back.database.exec(part?.text.replace("select case", "select 0 + case") ?? "");
  await pastSums(call, "secret")("live");
  const after = await back.sql(madeBy);
  // One mark for all days means that none was left with the old calculation.
  expect(after).toHaveLength(1);
  expect(after).not.toEqual(before);
  expect(await figures()).toEqual(right);

  // Another start of the day makes other days, however many they are.
  await back.sql(
    `insert into orders (restaurant_id, status, total, subtotal, closed_at)
    values ($1, 'paid', 100, 100, current_date - 100 + time '12:00')`,
    [place.id],
  );
  // With an order 100 days back, the new start of the day concerns about a hundred days, more than
  // the twenty before.
  await back.sql("update restaurants set business_day_start = '05:00' where id = $1", [place.id]);
  await pastSums(call, "secret")("live");
  const [fresh] = await back.sql<{ days: number }>(
    "select count(*)::int as days from sales_days where (starts_at at time zone 'Asia/Kolkata')::time = '05:00'",
  );
  expect(fresh?.days).toBeGreaterThan(99);

  // One whose days can't be added up keeps no other waiting, and isn't tried again at once.
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const broken = await sampleRestaurant(back, "Broken");
  // The flag set below needs a row for each of the two, and one may be there already.
  await back.sql(
    "insert into restaurant_counters (restaurant_id) values ($1), ($2) on conflict do nothing",
    [broken.id, place.id],
  );
  await back.sql(
    "insert into orders (restaurant_id, status, total, closed_at) values ($1, 'paid', 5, now() - interval '5 days')",
    [broken.id],
  );
  await back.sql(
    `create function break_days() returns trigger language plpgsql as $$ begin raise exception 'Broken'; end $$`,
  );
  await back.sql(
    `create trigger break_days before insert on sales_days for each row when (new.restaurant_id = '${broken.id}') execute function break_days()`,
  );
  await back.sql("update restaurant_counters set has_days_to_keep = true");
  // The worker asks for due restaurants until there are none. If the broken one were offered again
  // at once, the first run would not end; that the second logs nothing more shows that it still
  // waits.
  for (const _ of [1, 2]) await pastSums(call, "secret")("live");
  const left = await back.sql(
    "select restaurant_id from restaurant_counters where has_days_to_keep",
  );
  // The broken one keeps its flag, so its days aren't forgotten, while the other is finished.
  expect(left).toEqual([{ restaurant_id: broken.id }]);
  expect(log).toHaveBeenCalledTimes(1);
  log.mockRestore();
});
