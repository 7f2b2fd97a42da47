import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { statementsOf } from "./statements";

const BIDDERS = 200;
const LAST_SECONDS = 4;

// The embedded database knows one person at a time: this needs a server.
describe.skipIf(!process.env.TEST_DATABASE_URL)("an auction's last moments", () => {
  let back: TestBackend;
  let as: ReturnType<typeof statementsOf>;

  beforeAll(async () => {
    back = await openTestBackend();
    as = statementsOf(back);
  });
  afterAll(() => back?.close());

  test("the highest bid wins, each bidder is told the truth, and none comes after the end", {
    timeout: 60_000,
  }, async () => {
    const people = await back.sql<{ id: string }>(
      "insert into auth.users (email) select 'bidder' || n || '@test.local' from generate_series(0, $1) n returning id",
      [BIDDERS],
    );
    const [seller, ...bidders] = people.map(({ id }) => id);
    const [listing] = await back.sql<{ id: string; ends: number }>(
      `insert into marketplace_listings (seller_id, title, listing_type, price_cents, starting_price_cents,
        current_bid_cents, auction_ends_at)
      values ($1, 'Oven', 'auction', 50000, 50000, 50000, now() + $2 * interval '1 second')
      returning id, extract(epoch from auction_ends_at)::float as ends`,
      [seller, LAST_SECONDS],
    );
    const id = listing?.id as string;
    const accepted: { who: string; amount: number }[] = [];
    const refusals = new Set<string>();
    let refused = 0;
    await Promise.all(
      bidders.map(async (sub) => {
        const person = { role: "authenticated" as const, sub };
        for (;;) {
          const seen = Number(
            await as(person, "select current_bid_cents from marketplace_listings where id = $1", [
              id,
            ]),
          );
          const amount = Math.ceil(seen * 1.05) + 100;
          const refusal = await as(person, "select place_marketplace_bid($1, $2)", [
            id,
            amount,
          ]).then(
            () => {
              accepted.push({ who: sub, amount });
            },
            (error: Error) => error.message,
          );
          if (refusal) refused++;
          if (refusal) refusals.add(refusal.replace(/₹[\d,.]+/, "₹…"));
          if (refusal?.includes("ended")) return;
        }
      }),
    );

    expect([...refusals].sort()).toEqual(["Bid must be at least ₹…", "This auction has ended"]);
    const history = await back.sql<{ who: string; amount: number; late: boolean }>(
      `select bidder_user_id as who, amount_cents::float as amount,
        extract(epoch from created_at)::float >= $2 as late
      from marketplace_bids where listing_id = $1 order by amount_cents`,
      [id, listing?.ends],
    );
    accepted.sort((a, b) => a.amount - b.amount);
    console.log(`${accepted.length} bids of ${BIDDERS} people were taken, ${refused} refused`);
    expect(history).toEqual(accepted.map((bid) => ({ ...bid, late: false })));
    const best = accepted.at(-1);
    const [shown] = await back.sql(
      `select highest_bidder_id as who, current_bid_cents::float as amount, bid_count
      from marketplace_listings where id = $1`,
      [id],
    );
    expect(shown).toEqual({ ...best, bid_count: accepted.length });
    const closed = await as(
      { role: "authenticated", sub: seller },
      "select close_marketplace_auction($1) ->> 'bid_cents'",
      [id],
    );
    expect(Number(closed)).toBe(best?.amount);
  });
});
