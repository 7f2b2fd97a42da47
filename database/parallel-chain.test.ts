import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { again } from "./apply";
import { sampleChain } from "./sample-chain";
import { statementsOf } from "./statements";

// The embedded database knows one person at a time: this needs a server.
describe.skipIf(!process.env.TEST_DATABASE_URL)("a head office and its outlets at once", () => {
  let back: TestBackend;
  let as: ReturnType<typeof statementsOf>;
  let chain: Awaited<ReturnType<typeof sampleChain>>;
  const leader = { role: "authenticated" as const, sub: "" };
  beforeAll(async () => {
    back = await openTestBackend();
    as = statementsOf(back);
    chain = await sampleChain(back, "Busy", ["A", "B", "C", "D"]);
    leader.sub = await back.userId("franchise_admin-busy hq");
  });
  afterAll(() => back?.close());

  test("no point is lost while a chain begins to share them and guests pay", async () => {
    await back.sql(
      `insert into customers (restaurant_id, name, phone, points) select r.id, 'Guest ' || n, '98000 0000' || n, 50
      from restaurants r, generate_series(1, 9) n where parent_franchise_id = $1`,
      [chain.hq.id],
    );
    let given = 9 * 4 * 50;
    const outlets = chain.outlets.map(({ id }) => id);
    const program = "select sync_franchise_loyalty_to_outlets($1, 'Club', 10, 1, 1, 0)";
    // A guest's points may move just when somebody adds to them, and the two wait for each other. The service repeats
    // such a request, too.
    const share = () => again(() => as(leader, program, [chain.hq.id]));
    const pay = async (outlet: string, manager: string, rounds: number) => {
      const till = { role: "authenticated" as const, sub: manager };
      for (let round = 0; round < rounds; round += 1) {
        const [guest] = await back.sql<{ id: string }>(
          "select id from customers where restaurant_id = $1 and name = $2",
          [outlet, `Guest ${1 + (round % 9)}`],
        );
        await again(() => as(till, "select adjust_points($1, 3, 'Gift')", [guest?.id]));
        given += 3;
      }
    };
    const managers = await Promise.all(
      ["a", "b", "c", "d"].map((one) => back.userId(`manager-busy ${one}`)),
    );
    await Promise.all([
      ...outlets.flatMap((outlet, n) =>
        [1, 2, 3].map(() => pay(outlet, managers[n] as string, 40)),
      ),
      (async () => {
        for (let turn = 0; turn < 5; turn += 1) {
          await share();
          await back.sql("update loyalty_programs set status = 'paused'");
          await new Promise((resolve) => setTimeout(resolve, 30));
        }
        await share();
      })(),
    ]);
    const [sums] = await back.sql(
      `select sum(points)::int as points, bool_and(points = (
          select coalesce(sum(delta), 0) from loyalty_ledger where balance_id = b.id)) as is_told,
        sum(points) filter (where not exists (select from customers where balance_id = b.id)) as lost
      from loyalty_balances b`,
    );
    expect(sums).toEqual({ points: given, is_told: true, lost: expect.toBeOneOf([null, "0"]) });
  });

  test("two devices bill a month once, and no outlet comes under a restaurant that leads no chain", async () => {
    await back.sql(
      `update restaurants set franchise_contract = '{"fixed_monthly_fee": 10}' where parent_franchise_id = $1`,
      [chain.hq.id],
    );
    const press = () => as(leader, "select issue_monthly_statements($1)", [chain.hq.id]);
    await Promise.all([press(), press(), press()]);
    const [bills] = await back.sql("select count(*)::int as bills from franchise_invoices");
    expect(bills).toEqual({ bills: 4 });

    const faults: string[] = [];
    for (let turn = 0; turn < 12; turn += 1) {
      const { hq } = await sampleChain(back, `Small ${turn}`, []);
      const owner = {
        role: "authenticated" as const,
        sub: await back.userId(`franchise_admin-small ${turn} hq`),
      };
      const outlet = { franchisor_id: hq.id, outlet_name: "X", franchise_code: "X" };
      const tries = await Promise.allSettled([
        as(owner, "select revert_franchise_hq_to_standalone($1, $2)", [hq.id, `Small ${turn} HQ`]),
        as(owner, "select provision_franchise_outlet($1)", [JSON.stringify(outlet)]),
      ]);
      faults.push(
        ...tries.flatMap((one) =>
          one.status === "rejected" && !["P0001", "42501"].includes(one.reason.code)
            ? [String(one.reason)]
            : [],
        ),
      );
    }
    const lost = await back.sql(
      `select o.name from restaurants o join restaurants hq on hq.id = o.parent_franchise_id where hq.account_type <> 'franchise_company'`,
    );
    expect([lost, faults]).toEqual([[], []]);
  });
});
