/*
 * Plays deliveries through `createDeliveryCount` with a share of 1000 kilobytes and a database in
 * which each restaurant belongs to the same company.
 */
import { expect, test } from "vitest";
import type { Share } from "../shares";
import { createDeliveryCount } from "./deliveries";

test("a day's share of deliveries is one for all restaurants of an owner, and only what was signed counts", async () => {
  let left = 1000;
  const attempt = async (limits: Record<string, number>, kilobytes: number) => {
    expect(Object.keys(limits)).toEqual(["deliveries to company chain"]);
    if (left < kilobytes) throw new Error("full");
    left -= kilobytes;
  };
  // A missing id arrives as the text "null" and finds no restaurant.
  const database = {
    transaction: async (work: (query: unknown) => unknown) =>
      work(async (_sql: string, [id]: string[]) => ({
        rows: id === "null" ? [] : [{ company: "chain" }],
      })),
  } as unknown as Share;
  const deliveries = createDeliveryCount(attempt, database);
  const deliver = async (p_restaurant_id: string | null, answer = '{"http_status": 200}') => {
    // Four times this length is above the 256 KiB that are gathered first, so each delivery is
    // counted at once, as 401 kilobytes.
    const body = JSON.stringify({ p_restaurant_id, p_raw_body: "x".repeat(100_000) });
    deliveries.refuseFlood(body);
    await deliveries.count(body, answer);
  };
  for (let n = 0; n < 9; n++) await deliver("one", '{"http_status": 401}');
  for (let n = 0; n < 9; n++) await deliver(null);
  // Two fit and leave 198. The third doesn't, which marks only "one" as full.
  for (const place of ["one", "two", "one"]) await deliver(place);
  await expect(deliver("one")).rejects.toThrow("Too much was delivered to this restaurant today");
  await deliver("two");
});
