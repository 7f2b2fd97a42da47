/*
 * Lets sellers, buyers and an operator act on the same invoices at the same moment, and checks
 * that the money is booked once. The first test bills forty sellers in eight simultaneous runs,
 * then settles each invoice along several competing paths. The second offers one bank number for
 * twelve different invoices. Both share one database, and the first counts whole tables, so it has
 * to run before the second adds invoices and a payment of its own.
 */
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

// The embedded database knows one person at a time: this needs a server.
describe.skipIf(!process.env.TEST_DATABASE_URL)("the platform's money, all at once", () => {
  let back: TestBackend;

  beforeAll(async () => {
    back = await openTestBackend();
    const operator = await back.userId("operator");
    await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
      operator,
    ]);
    await back.sql("insert into platform_manual_upi (enabled, vpa) values (true, 'platform@bank')");
    await back.sql("insert into marketplace_settings (monthly_seller_fee_cents) values (49900)");
    await back.sql(
      `with person as (insert into auth.users (email) select 'seller' || n || '@test.local' from generate_series(1, 40) n returning id)
      insert into grocery_sellers (user_id, business_name, status) select id, 'Seller', 'approved' from person`,
    );
  }, 120_000);
  afterAll(() => back?.close());

  test("a month is billed once, and each invoice paid once, whoever presses what at the same moment", {
    timeout: 120_000,
  }, async () => {
    const operator = await back.as("operator");
    const period = { p_period_start: "2026-05-01", p_period_end: "2026-05-31" };
    const runs = await Promise.all(
      Array.from({ length: 8 }, () => operator.rpc("bill_seller_monthly_fees", period)),
    );
    const made = runs.map(({ data }) => data?.invoices_created);
    // One run must create all 40 invoices and the other seven none; a split such as 20 and 20
    // fails too. The default sort compares as text, which still puts 0 before 40.
    expect(made.sort()).toEqual([0, 0, 0, 0, 0, 0, 0, 40]);

    // For each invoice two payments by its debtor, an operator who confirms one of them, and one who ticks it off.
    await Promise.all(
      Array.from({ length: 40 }, async (_, n) => {
        // The setup numbers its sellers from 1, while n starts at 0.
        const seller = await back.as(`seller${n + 1}`);
        const { data: invoices } = await seller.rpc("get_my_invoices").throwOnError();
        const payload = { invoice_id: invoices[0].id };
        const ask = { p_kind: "seller_invoice", p_payload: payload };
        // Both requests are made before anything is paid, so two open requests compete for one
        // invoice.
        const [first, second] = await Promise.all([
          seller.rpc("create_manual_upi_payment_request", ask).throwOnError(),
          seller.rpc("create_manual_upi_payment_request", ask).throwOnError(),
        ]);
        // Adding 100 for the second request keeps the numbers apart: seller n = 3 uses
        // 432618900003 and 432618900103. Only the repeated call for the first request shares a
        // number, so no refusal here stems from a number used for another invoice.
        const verify = (id: string, utr: number) =>
          seller.rpc("verify_manual_upi_payment_request", {
            p_request_id: id,
            p_utr_number: String(432618900000 + utr),
          });
        // These calls don't throw on an error, since the losers may be refused. The last one only
        // touches an invoice that is still issued; if a payment came first, it matches no row and
        // reports no error.
        const answers = await Promise.all([
          verify(first.data.request_id, n),
          verify(first.data.request_id, n),
          verify(second.data.request_id, n + 100),
          operator.rpc("platform_confirm_incoming_payment", {
            p_source: "manual_request",
            p_id: second.data.request_id,
          }),
          operator
            .from("platform_invoices")
            .update({ status: "recorded_paid" })
            .eq("id", payload.invoice_id)
            .eq("status", "issued"),
        ]);
        const refusals = answers.flatMap(({ error }) => error?.message ?? []);
        expect(refusals.filter((reason) => !/isn't due any more$/.test(reason))).toEqual([]);
      }),
    );
    const [books] = await back.sql(
      `select count(*)::int as payments, count(distinct reference_id)::int as invoices,
        (select count(distinct invoice_no)::int from platform_invoices where status = 'recorded_paid') as paid,
        (select max(last_number)::int from platform_invoice_numbers) as last_number
      from marketplace_transactions`,
    );
    // Forty payments for forty different invoices mean one apiece, whichever path won. The last
    // number of 40 shows that the seven idle billing runs used up no invoice numbers.
    expect(books).toEqual({ payments: 40, invoices: 40, paid: 40, last_number: 40 });
  });

  test("a bank's number pays for one thing", async () => {
    const buyers = await Promise.all(Array.from({ length: 12 }, (_, n) => back.as(`buyer${n}`)));
    const answers = await Promise.all(
      buyers.map(async (buyer, n) => {
        // Each buyer gets an invoice of his own, so the bank number is the only thing they compete
        // for.
        const [invoice] = await back.sql<{ id: string }>(
          "select id from issue_platform_invoice('listing_fee', $1, 9900, 'INR')",
          [await back.userId(`buyer${n}`)],
        );
        const { data } = await buyer
          .rpc("create_manual_upi_payment_request", {
            p_kind: "seller_invoice",
            p_payload: { invoice_id: invoice?.id },
          })
          .throwOnError();
        // Here an error would throw: a buyer whose number is already taken must get an ordinary
        // answer with a status other than confirmed.
        return buyer
          .rpc("verify_manual_upi_payment_request", {
            p_request_id: data.request_id,
            p_utr_number: "999999999999",
          })
          .throwOnError();
      }),
    );
    const statuses = answers.map(({ data }) => data.status);
    expect(statuses.filter((status) => status === "confirmed")).toHaveLength(1);
    // The answers alone don't prove what was stored, so the transactions carrying this number are
    // counted as well.
    const [kept] = await back.sql(
      "select count(*)::int as times from marketplace_transactions where gateway_reference = '999999999999'",
    );
    expect(kept).toEqual({ times: 1 });
  });
});
