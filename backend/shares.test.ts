import { expect, test } from "vitest";
import type { Caller, Database, Text } from "./database";
import { createShares, sharesOf } from "./shares";

const caller: Caller = { role: "anon", claims: "{}", headers: "{}", readOnly: true };

test.each([4, 6, 7, 10, 16])(
  "whatever one address asks of %i places, somebody elsewhere is served",
  async (places) => {
    let [busy, most] = [0, 0];
    const endless = new Promise<Text[][]>(() => {});
    const run = (_caller: Caller, sql: string) => {
      most = Math.max(most, ++busy);
      return sql ? Promise.resolve([[sql]]) : endless;
    };
    const shares = createShares({ places, run } as Partial<Database> as Database);
    for (const share of [shares.forStaff("a"), shares.forGuests("a"), shares.forAccounts]) {
      for (let request = 0; request < 50; request++) void share.run(caller, "", []);
    }
    await new Promise((resolve) => setTimeout(resolve));
    expect(most).toBeLessThan(places);
    expect(await shares.forStaff("b").run(caller, "1", [])).toEqual([["1"]]);
    if (places > 4) expect(await shares.forGuests("b").run(caller, "1", [])).toEqual([["1"]]);
  },
);

test("an embedded database has a short line before it", () => {
  const { staff, guests, accounts } = sharesOf(1);
  expect(staff + guests + accounts).toBeLessThan(10);
});
