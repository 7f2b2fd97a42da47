/*
 * Plays random stories of an outlet that leaves its chain and comes back between January and March
 * 2026, while the head office issues, cancels and renews its statements. The clock is set by hand,
 * day by day and a minute further for each event. The test notes the months in which the outlet
 * belonged to the chain, and at the end compares the sum still asked with one fee for each of
 * them. A diary of the events goes into the message of a failure.
 */
import { afterAll, beforeAll, expect, vi } from "vitest";
import type { TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { openAtTime, testClock } from "./sample-clock";

const FIRST = Number(process.env.AWAY ?? 1);
/**
 * AWAY=12 with AWAYS=1 plays story 12 alone; the defaults play 1 to 5.
 */
const STORIES = Array.from({ length: Number(process.env.AWAYS ?? 5) }, (_, n) => FIRST + n);
const DAY = 86_400_000;
const FEE = 3000;

let back: TestBackend;
beforeAll(async () => {
  back = await openAtTime();
});
afterAll(() => back.close());

testClock.each(STORIES)(
  "story %i: whoever leaves and comes back pays each month once",
  async (seed) => {
    let state = seed * 7_919 + 17;
    // The state stays an unsigned 32-bit number, so the quotient is below 1 and the result runs
    // from 0 to `below` - 1: a state of 2 ** 31 gives 5 for random(10).
    const random = (below: number) => {
      state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
      return Math.floor((state / 2 ** 32) * below);
    };
    const begin = Date.parse("2026-01-01T06:00:00Z");
    vi.setSystemTime(begin);
    const chain = await sampleChain(back, `Away ${seed}`, ["Store"]);
    const id = chain.outlets[0]?.id as string;
    const hq = () => chain.hq.as("franchise_admin");
    const [row] = await back.sql("select client_id, name from restaurants where id = $1", [id]);
    const diary: string[] = [];
    const tell = (what: string) => diary.push(`${new Date().toISOString().slice(0, 16)} ${what}`);
    // Shares and tax are zero, so a month is worth exactly 3000 and the sum at the end can be
    // counted in months.
    const agree = () =>
      back.sql("update restaurants set franchise_contract = $2 where id = $1", [
        id,
        JSON.stringify({
          fixed_monthly_fee: FEE,
          royalty_percent: 0,
          marketing_fund_percent: 0,
          fee_tax_percent: 0,
        }),
      ]);
    await agree();
    // Without a parent the outlet becomes a restaurant of its own, and the undefined parent drops
    // out of the JSON that is sent. After a return the contract is written again, so the same fee
    // holds whatever the move did to it.
    const move = async (parent?: string) => {
      await (await back.as("ada"))
        .rpc("platform_save_outlet", {
          ...{
            p_restaurant_id: id,
            p_client_id: row?.client_id,
            p_name: row?.name,
            p_currency: "INR",
          },
          ...{
            p_account_type: parent ? "franchisee" : "restaurant",
            p_parent_franchise_id: parent,
          },
        })
        .throwOnError();
      if (parent) await agree();
      tell(parent ? "is back" : "leaves");
    };
    // The cast to float8 makes the total arrive as a number; a numeric may come as text, which
    // would spoil the sums.
    const bills = () =>
      back.sql<{ id: string; status: string; total: number; is_renewable: boolean }>(
        "select id, status, is_renewable, total_amount::float8 as total from franchise_invoices where franchisee_id = $1 order by created_at",
        [id],
      );
    const press = async () => {
      const { data } = await (await hq())
        .rpc("issue_monthly_statements", { p_franchisor_id: chain.hq.id })
        .throwOnError();
      tell(`press ${JSON.stringify(data)}`);
    };
    // A refusal is no failure here: it goes into the diary and the story continues.
    const renew = async (bill?: { id: string }) => {
      if (!bill) return;
      const { data, error } = await (await hq()).rpc("renew_franchise_statement", {
        p_invoice_id: bill.id,
      });
      tell(`writes ${bill.id.slice(0, 4)} again: ${error?.message ?? data.id.slice(0, 4)}`);
    };
    let isHere = true;
    const months = new Set<string>();
    const end = Date.parse("2026-04-01T06:00:00Z");
    for (let at = begin; at < end; at += DAY) {
      vi.setSystemTime(at);
      // A month counts as soon as the outlet is there on one of its days. Leaving on 10 February
      // and returning on the 20th still gives a single "2026-02".
      if (isHere) months.add(new Date(at).toISOString().slice(0, 7));
      if (new Date(at).getUTCDate() === 1) continue;
      // Two draws of three leave the day empty; the third brings one to three events.
      for (let n = random(3) ? 0 : 1 + random(3); n > 0; n -= 1) {
        vi.setSystemTime(Date.now() + 60_000);
        const event = random(10);
        if (event < 3) await press();
        else if (event < 6) {
          isHere = !isHere;
          await move(isHere ? chain.hq.id : undefined);
          // Needed for a return in a month that began without the outlet, as the check at the
          // start of the day saw it away.
          if (isHere) months.add(new Date(at).toISOString().slice(0, 7));
        } else if (event < 8) {
          const open = (await bills()).filter(
            ({ status, total }) => status === "issued" && total > 0,
          );
          // With nothing open the index is 0 and the bill undefined, so the event passes without
          // effect.
          const bill = open[random(open.length || 1)];
          if (!bill) continue;
          await (await hq())
            .from("franchise_invoices")
            .update({ status: "cancelled" })
            .eq("id", bill.id)
            .throwOnError();
          tell(`cancels ${bill.id.slice(0, 4)} over ${bill.total}`);
        } else {
          const open = (await bills()).filter(({ is_renewable }) => is_renewable);
          await renew(open[random(open.length || 1)]);
        }
      }
    }
    // This is 1 April, a day the loop did not reach: April is not among the months, so the last
    // press must not ask for it.
    vi.setSystemTime(end + 60_000);
    for (const bill of await bills()) if (bill.is_renewable) await renew(bill);
    await press();
    const credits = (
      await (await hq()).rpc("franchise_credits", { p_restaurant_id: chain.hq.id }).throwOnError()
    ).data;
    const credit = credits.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0);
    // Cancelled bills count for nothing and credits are taken off: 12000 in bills with a credit of
    // 3000 asks 9000, right for three months.
    const all = await bills();
    const asked =
      all.reduce((sum, { status, total }) => sum + (status === "cancelled" ? 0 : total), 0) -
      credit;
    const told = `${seed}: ${[...months]} asked ${asked} credit ${credit}\n${diary.join("\n")}\n${all.map((b) => JSON.stringify(b)).join("\n")}`;
    // A statement over several months waits as long as another one asks for one of them.
    if (all.some((bill) => bill.is_renewable)) {
      expect(asked, told).toBeLessThanOrEqual(FEE * months.size);
    } else expect(asked, told).toBe(FEE * months.size);
  },
);
