/*
 * Calls the market's payment functions in one test database, as different people, and checks both
 * their answers and the rows they leave behind. A typical test issues an invoice with bill, opens
 * a payment for it with request, lets the payer type a number or ask how it stands with verify,
 * and lets the operator decide with confirm or a rejection. The database is opened once and not
 * emptied between tests, so the order of the tests matters: the mail secrets stored by one are
 * needed by the next, and some sums run over a whole table. Tests that switch the payee off or
 * change it therefore put it back.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

let back: TestBackend;

beforeAll(async () => {
  back = await openTestBackend();
  const operator = await back.userId("operator");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [operator]);
  // The at sign, the ampersand and the spaces are there to be escaped: the first test expects them
  // as %40, %26 and %20 in the payment link.
  const payee = { p_enabled: true, p_vpa: "Platform@bank", p_merchant_name: "Market & Sons" };
  await call("operator", "platform_save_manual_upi_settings", payee);
});
afterAll(() => back.close());

/** Calls a server function as this person; a refusal answers with its sentence. */
async function call<Answer = Record<string, unknown>>(person: string, name: string, args = {}) {
  const client = await back.as(person);
  const { data, error } = await client.rpc(name, args);
  // The client resolves with an error object and does not reject, so without this throw a refused
  // call would pass unnoticed. Only the sentence survives; a test that needs the error's code has
  // to use the client itself.
  if (error) throw new Error(error.message);
  return data as Answer;
}

/**
 * Issues the invoice by SQL and not in anybody's name, so no role is needed for it. The amount is
 * in hundredths: 4999 stands for 49.99.
 */
async function bill(payer: string, cents: number, currency = "INR") {
  const [invoice] = await back.sql<{ id: string; invoice_no: string }>(
    "select * from issue_platform_invoice('seller_monthly_fee', $1, $2, $3)",
    [await back.userId(payer), cents, currency],
  );
  if (!invoice) throw new Error("No invoice");
  return invoice;
}

type Request = { request_id: string; amount_cents: number; upi_uri: string };
const request = (person: string, p_kind: string, p_payload: object) =>
  call<Request>(person, "create_manual_upi_payment_request", { p_kind, p_payload });

type Verification = { status: string; error?: string; utr_error?: string };
/**
 * Serves three purposes. With a number it claims that transfer, with null and isPaid it announces
 * a payment without a number, and with null alone it only asks how the request stands. A number
 * that can't be taken comes back as utr_error in the answer, whereas a request of somebody else
 * throws.
 */
const verify = (person: string, { request_id }: Request, utr: string | null, isPaid = false) =>
  call<Verification>(person, "verify_manual_upi_payment_request", {
    p_request_id: request_id,
    p_utr_number: utr,
    p_mark_paid_notify: isPaid,
  });

/**
 * Without a number the operator confirms the request as such, which is enough even if the payer
 * has announced nothing.
 */
const confirm = (id: string, source = "manual_request", utr: string | null = null) =>
  call("operator", "platform_confirm_incoming_payment", {
    p_source: source,
    p_id: id,
    p_utr_number: utr,
    p_admin_notes: null,
  });

/**
 * Twelve digits, as the server demands. The counter is shared by the tests because a number stays
 * used in the database after the test that used it.
 */
let lastUtr = 432618904512;
const newUtr = () => String(lastUtr++);

test("an invoice is paid once by a typed reference, and a second payment for it reaches the operator", async () => {
  const invoice = await bill("asha", 4999);
  const payload = { invoice_id: invoice.id };
  // Both requests are opened before either is paid; afterwards the invoice would no longer be due.
  const first = await request("asha", "seller_invoice", payload);
  expect(first).toMatchObject({ amount_cents: 4999, currency: "INR", upi_vpa: "Platform@bank" });
  expect(first.upi_uri).toContain("pa=Platform%40bank&pn=Market%20%26%20Sons&am=49.99&cu=INR");
  const second = await request("asha", "seller_invoice", payload);

  const utr = newUtr();
  // A malformed number doesn't spoil the request: the same one is confirmed two steps later.
  expect((await verify("asha", first, "12345")).utr_error).toMatch(/exactly 12 digits/);
  await expect(verify("ravi", first, utr)).rejects.toThrow("This payment does not exist");
  expect(await verify("asha", first, utr)).toMatchObject({ status: "confirmed" });
  // Asking again without a number reports the state that was reached and pays nothing more.
  expect(await verify("asha", first, null)).toMatchObject({ status: "confirmed" });
  expect((await verify("asha", second, utr)).utr_error).toBe(
    "This UTR was used for another payment",
  );
  // A fresh number gets past the check for reuse and then fails on the invoice, which the first
  // request has paid.
  expect((await verify("asha", second, newUtr())).utr_error).toMatch(/isn't due any more/);

  // Another checkout took the number as a note.
  const noted = newUtr();
  // The number is recorded only inside the JSON details of an unrelated transaction. Reuse has to
  // be noticed there too, and it is reported before the invoice that is no longer due.
  await back.sql("select record_market_transaction('other', 1, 'INR', null, null, 'x', $1)", [
    JSON.stringify({ reference: noted }),
  ]);
  expect((await verify("asha", second, noted)).utr_error).toMatch(/used for another/);

  const { items } = await call<{ items: Record<string, unknown>[] }>(
    "operator",
    "platform_list_incoming_payments",
  );
  const row = (id: string) => items.find((item) => item.id === id);
  // The typed number alone has confirmed this one, so is_checked stays false until the operator
  // has decided. The desk gives the amount in rupees, not in hundredths.
  expect(row(first.request_id)).toMatchObject({
    status: "confirmed",
    is_checked: false,
    verification_mode: "customer_utr",
    invoice_number: invoice.invoice_no,
    amount: 49.99,
  });
  // No call for this request has passed isPaid: a typed number counts as the payer's word too,
  // even when it was turned down.
  expect(row(second.request_id)).toMatchObject({ status: "pending", customer_marked_paid: true });
  await expect(confirm(second.request_id)).rejects.toThrow("isn't due any more");
  // Leaves out the 'other' row that this test has recorded itself. The count covers the whole
  // table, so an earlier test that leaves a payment behind would break it.
  const [paid] = await back.sql(
    "select count(*)::int as times from marketplace_transactions where transaction_type <> 'other'",
  );
  expect(paid).toEqual({ times: 1 });
});

test("an open dialog learns what the operator decided", async () => {
  const invoice = await bill("asha", 700);
  const refused = await request("asha", "seller_invoice", { invoice_id: invoice.id });
  // Announces the payment without a number, which leaves the decision to the operator.
  await verify("asha", refused, null, true);
  const reject = { p_source: "manual_request", p_id: refused.request_id, p_reason: "Not received" };
  await call("operator", "platform_reject_incoming_payment", reject);
  // The payer's next question brings the refusal, with the operator's reason as the error.
  expect(await verify("asha", refused, null)).toMatchObject({
    status: "rejected",
    error: "Not received",
  });

  // A refusal closes the request, not the invoice: a new request can be opened for it.
  const accepted = await request("asha", "seller_invoice", { invoice_id: invoice.id });
  const answer = await confirm(accepted.request_id);
  // Compares the whole answer, so it also shows that nothing else is in it. Once mail is set up
  // the answer can carry a relay_token as well, so this belongs before the mail test.
  expect(answer).toEqual({ invoice_number: invoice.invoice_no });
  // The operator's second tap.
  expect(await confirm(accepted.request_id)).toEqual(answer);
  expect(await verify("asha", accepted, null)).toMatchObject({ status: "confirmed" });
});

test("an invoice is due again when no transfer with the typed number has come", async () => {
  const invoice = await bill("omar", 4999);
  // Lists the statuses of all invoices of this person, and the checks compare the whole list. He
  // must therefore have no other invoice in this file.
  const status = async () => {
    const mine = await call<{ status: string }[]>("omar", "get_my_invoices");
    return mine.map((own) => own.status);
  };
  const payments = () =>
    back.sql("select is_checked from marketplace_transactions where payer_user_id = $1", [payer]);
  // The function above reads this constant only when it is called, so it may be declared after it.
  const payer = await back.userId("omar");
  const payWith = async (utr: string) => {
    const open = await request("omar", "seller_invoice", { invoice_id: invoice.id });
    expect(await verify("omar", open, utr)).toMatchObject({ status: "confirmed" });
    expect(await status()).toEqual(["recorded_paid"]);
    return { open, desk: { p_source: "manual_request", p_id: open.request_id, p_reason: "None" } };
  };
  // Nobody has sent this number, but it has the right form, so the invoice counts as paid at once.
  // Only the operator, who sees the bank's side, can find out.
  const invented = await payWith("123456789012");
  await call("operator", "platform_reject_incoming_payment", invented.desk);
  // A second tap.
  await call("operator", "platform_reject_incoming_payment", invented.desk);
  expect(await verify("omar", invented.open, null)).toMatchObject({
    status: "rejected",
    error: "None",
  });
  // The refusal takes the transaction row away and doesn't merely mark it, and the invoice is due
  // again.
  expect([await status(), await payments()]).toEqual([["issued"], []]);

  const real = await payWith(newUtr());
  // The operator's confirmation is final: from here on the same payment can't be refused.
  await confirm(real.open.request_id);
  await expect(call("operator", "platform_reject_incoming_payment", real.desk)).rejects.toThrow(
    "was decided about meanwhile",
  );
  // Updates the table directly, without any of the functions. The rule that a paid invoice doesn't
  // become due again has to hold there as well.
  const rows = (await back.as("operator")).from("platform_invoices");
  const { error } = await rows.update({ status: "issued" }).eq("id", invoice.id);
  expect(error?.message).toMatch(/isn't due any more/);
  expect([await status(), await payments()]).toEqual([["recorded_paid"], [{ is_checked: true }]]);
});

test("money that comes after a refusal, or when nobody waited for it any more, is still taken", async () => {
  const [slot] = await back.sql<{ id: string }>(
    `insert into ad_placement_slots (name, placement, fixed_price_cents, active)
    values ('Late', 'guest_footer', 5000, true) returning id`,
  );
  const ad = { title: "Late", image_url: "https://ads.example.com/late.jpg" };
  // There is no invoice beforehand: the request describes the campaign, and the payment brings
  // both the campaign and its invoice into being.
  const bought = await request("lena", "ad_placement_fee", { slot_id: slot?.id, campaign: ad });
  expect(await verify("lena", bought, newUtr())).toMatchObject({ status: "confirmed" });
  const refuse = {
    p_source: "manual_request",
    p_id: bought.request_id,
    p_reason: "Only half came",
  };
  await call("operator", "platform_reject_incoming_payment", refuse);
  // The left join keeps the row when a refusal has removed the transaction, and is_checked is then
  // null. One row comes back for each pair of campaign and invoice, so a duplicate would show up
  // in the comparison.
  const state = () =>
    back.sql(
      `select c.payment_status, i.status as invoice, t.is_checked from ad_campaigns c
      join platform_invoices i on i.metadata ->> 'reference_id' = c.id::text
      left join marketplace_transactions t on t.id = i.transaction_id where c.advertiser_user_id = $1`,
      [buyer],
    );
  const buyer = await back.userId("lena");
  // Campaign and invoice outlive the refusal, unpaid, so that late money still finds what it was
  // meant for.
  expect(await state()).toEqual([
    { payment_status: "unpaid", invoice: "issued", is_checked: null },
  ]);
  await confirm(bought.request_id);
  // One campaign and one invoice, as before.
  const settled = [{ payment_status: "paid", invoice: "recorded_paid", is_checked: true }];
  expect(await state()).toEqual(settled);
  // A repeated confirmation must change nothing, neither a status nor the number of rows.
  await confirm(bought.request_id);
  expect(await state()).toEqual(settled);

  const invoice = await bill("lena", 4999);
  const forgotten = await request("lena", "seller_invoice", { invoice_id: invoice.id });
  // Puts the request straight into the state of one that nobody waits for any more. The invoice is
  // still due, so the operator can still confirm money for it.
  await back.sql("update manual_upi_payment_requests set status = 'cancelled' where id = $1", [
    forgotten.request_id,
  ]);
  expect(await confirm(forgotten.request_id)).toEqual({ invoice_number: invoice.invoice_no });
});

test("money that came twice is owed back until it is returned, and its number buys nothing else", async () => {
  const invoice = await bill("tara", 4999);
  const codes = [];
  for (let n = 0; n < 4; n++) {
    codes.push(await request("tara", "seller_invoice", { invoice_id: invoice.id }));
  }
  const [first, again, lie, unused] = codes as [Request, Request, Request, Request];
  // Two of the four are announced as paid. The other two are only opened, and the desk later
  // treats them differently.
  for (const code of [again, lie]) await verify("tara", code, null, true);
  const owe = (code: Request, utr: string) =>
    call("operator", "platform_owe_back_payment", {
      ...{ p_source: "manual_request", p_id: code.request_id, p_utr_number: utr },
    });
  const utr = newUtr();
  // Owing money back is refused as long as the invoice is still due, because the money can buy
  // something then.
  await expect(owe(first, utr)).rejects.toThrow("This payment has bought something: confirm it");
  await confirm(first.request_id);
  // Every page with a code for it is done; none of the others counts as confirmed.
  for (const code of codes) {
    expect(await verify("tara", code, null)).toMatchObject({ status: "confirmed" });
  }
  // Fetches the three rows in the order in which the checks expect them, whatever order the desk
  // uses. The high limit keeps other people's payments from pushing them out.
  const rows = async () => {
    const args = { p_limit: 1000 };
    type Desk = { items: { id: string }[] };
    const { items } = await call<Desk>("operator", "platform_list_incoming_payments", args);
    return [again, lie, unused].map((code) => items.find(({ id }) => id === code.request_id));
  };
  // The two that were announced stay pending, for their money may really have come, and is_settled
  // tells the operator that the invoice is paid. The one that nobody spoke of is cancelled.
  expect(await rows()).toMatchObject([
    { status: "pending", is_settled: true },
    { status: "pending", is_settled: true },
    { status: "cancelled" },
  ]);
  const income = async () =>
    (await call("operator", "platform_get_analytics")).total_platform_income;
  const before = await income();
  // Runs twice, as a second tap would. Neither call may fail or raise the platform's income.
  for (const _ of [1, 2]) await owe(again, utr);
  expect(await income()).toBe(before);
  await expect(confirm(again.request_id)).rejects.toThrow("was decided about meanwhile");
  // Takes a new invoice, which is due, so that only the used number can be the reason for the two
  // refusals below.
  const next = await request("tara", "seller_invoice", { invoice_id: (await bill("tara", 1)).id });
  expect((await verify("tara", next, utr)).utr_error).toBe("This UTR was used for another payment");
  await expect(confirm(next.request_id, "manual_request", utr)).rejects.toThrow("was used for");
  await expect(
    call("tara", "platform_return_payment", { p_id: again.request_id }),
  ).rejects.toThrow();
  // The payer's own attempt to mark the money as returned has left no trace, and the number is
  // kept with the payment.
  expect((await rows())[0]).toMatchObject({ returned_at: null, utr_number: utr });
  await call("operator", "platform_return_payment", { p_id: again.request_id });
  expect((await rows())[0]).toMatchObject({ returned_at: expect.any(String) });
});

test("the desk shows first who has waited longest, and searches in all payments", async () => {
  type Desk = { items: { reference: string }[]; counts: Record<string, number> };
  const desk = (p_limit: number, p_search: string | null = null, p_filter = "all") =>
    call<Desk>("operator", "platform_list_incoming_payments", { p_limit, p_search, p_filter });
  const mira = await back.userId("mira");
  await back.sql("update profiles set full_name = 'Mira Patient' where id = $1", [mira]);
  const honest = await request("mira", "seller_invoice", {
    invoice_id: (await bill("mira", 100)).id,
  });
  await verify("mira", honest, null, true);
  // Six days of age put this request ahead of the crowd's, although theirs come later in numbers.
  await back.sql(
    "update manual_upi_payment_requests set created_at = now() - interval '6 days' where id = $1",
    [honest.request_id],
  );
  const invoice = { invoice_id: (await bill("crowd", 100)).id };
  const crowd = [];
  for (let n = 0; n < 21; n++) crowd.push(await request("crowd", "seller_invoice", invoice));
  // Twenty announcements may wait unchecked for one person; the twenty-first is refused.
  for (const one of crowd.slice(0, 20)) await verify("crowd", one, null, true);
  await expect(verify("crowd", crowd[20] as Request, null, true)).rejects.toThrow(
    "The platform has yet to check the payments that you have announced",
  );
  const [{ request_ref } = { request_ref: "" }] = await back.sql<{ request_ref: string }>(
    "select request_ref from manual_upi_payment_requests where id = $1",
    [honest.request_id],
  );
  const { items, counts } = await desk(1);
  expect(items).toMatchObject([{ reference: request_ref }]);
  // The crowd's twenty and Mira's one make 21, so a larger figure also needs payments left by
  // earlier tests. It shows that the counts aren't cut down to the one row that the limit allows.
  expect(counts.pending).toBeGreaterThan(21);
  const late = await back.sql<{ request_ref: string }>(
    "select request_ref from manual_upi_payment_requests where payer_user_id = $1 order by created_at desc limit 1",
    [await back.userId("crowd")],
  );
  // The search ignores case and surrounding spaces, and it finds the payer's name as well as the
  // reference.
  for (const search of [request_ref.toLowerCase(), " mira PATIENT "]) {
    expect((await desk(1, search)).items).toMatchObject([{ reference: request_ref }]);
  }
  // With a limit of one, the newest payment can appear only if the search looks at all payments
  // before the limit cuts.
  expect((await desk(1, late[0]?.request_ref)).items).toMatchObject([
    { reference: late[0]?.request_ref },
  ]);
  // The filter and the search apply together: Mira's payment matches the name but is no ad.
  expect((await desk(9, "patient", "ads")).items).toEqual([]);
});

test("a debtor's word settles an invoice only where the platform takes no money", async () => {
  const pay = (person: string, id: string) =>
    call(person, "seller_pay_invoice", { p_invoice_id: id });
  const invoice = await bill("nils", 900);
  await expect(pay("nils", invoice.id)).rejects.toThrow("Please pay this invoice by UPI");
  // An invoice over nothing can't be paid by UPI, so the debtor's word is enough even while UPI is
  // on.
  expect(await pay("nils", (await bill("nils", 0)).id)).toMatchObject({ status: "recorded_paid" });
  // UPI has no euros.
  const foreign = await bill("nils", 900, "EUR");
  await expect(request("nils", "seller_invoice", { invoice_id: foreign.id })).rejects.toThrow(
    "UPI pays in rupees only",
  );
  expect(await pay("nils", foreign.id)).toMatchObject({ status: "recorded_paid" });
  await back.sql("update platform_manual_upi set enabled = false");
  // The invoice of another person is answered as if there were none, and the attempt leaves it due
  // for its owner.
  await expect(pay("asha", invoice.id)).rejects.toThrow("This invoice does not exist");
  expect(await pay("nils", invoice.id)).toMatchObject({ invoice_no: invoice.invoice_no });
  await expect(pay("nils", invoice.id)).rejects.toThrow("isn't due any more");
  // The empty payload names no invoice, yet the refusal is about the switch: that is reported
  // first.
  await expect(request("nils", "seller_invoice", {})).rejects.toThrow("switched off");
  await back.sql("update platform_manual_upi set enabled = true");
  const [books] = await back.sql(
    "select count(*)::int as payments, sum(platform_fee_cents)::int as fees from marketplace_transactions where payment_provider = 'manual'",
  );
  // The three are the invoice over 0, the one over 900 in euros and the one over 900 in rupees.
  // The sum adds the bare hundredths without regard to currency: 0 + 900 + 900 = 1800.
  expect(books).toEqual({ payments: 3, fees: 1800 });
});

test("who waited for the operator gets a mail, where mail is set up", async () => {
  const ask = async () => {
    const invoice = await bill("mira", 12_345);
    const open = await request("mira", "seller_invoice", { invoice_id: invoice.id });
    return { invoice, answer: await confirm(open.request_id) };
  };
  expect((await ask()).answer).not.toHaveProperty("relay_token");
  // These secrets stay in the database, and the test after this one signs with the same one.
  await back.sql(
    `insert into platform_secrets values ('mail_server', '{"host": "mail.test"}'), ('mail_relay', 'secret')`,
  );
  // The address of the account is no letter box: it was made from a username.
  await back.sql(
    `update auth.users set raw_user_meta_data = '{"contact_email": "mira@example.com"}' where id = $1`,
    [await back.userId("mira")],
  );
  const { invoice, answer } = await ask();
  // The job is handed out for the token together with its HMAC-SHA256 in hex, keyed with the
  // stored relay secret, so the token alone is not the whole claim.
  const [job] = await back.sql<{ job: Record<string, unknown> }>(
    "select claim_outbound_email_relay_job($1, encode(extensions.hmac($1, 'secret', 'sha256'), 'hex')) as job",
    [answer.relay_token],
  );
  expect(job?.job).toMatchObject({ host: "mail.test", to_email: "mira@example.com" });
  expect(job?.job.html_body).toContain("₹123.45");
  expect(job?.job.html_body).toContain(invoice.invoice_no);
});

test("an approved seller gets the word that he was promised, from the platform alone", async () => {
  const [seller] = await back.sql<{ id: string }>(
    `insert into grocery_sellers (user_id, business_name, email) values ($1, 'Leafy <Greens>', 'leafy@example.com')
    returning id`,
    [await back.userId("leafy")],
  );
  // Uses the client directly, because the check needs the error's code and call would keep only
  // its sentence.
  const tell = async (who: string) =>
    (await back.as(who)).rpc("tell_approved_seller", { p_seller_id: seller?.id });
  expect((await tell("leafy")).error?.code).toBe("42501");
  // The seller isn't approved yet, so the operator gets neither an error nor a token.
  expect((await tell("operator")).data).toBeNull();
  await back.sql("update grocery_sellers set status = 'approved' where id = $1", [seller?.id]);
  const { data: token } = await tell("operator");
  const [row] = await back.sql<{ job: Record<string, unknown> }>(
    "select claim_outbound_email_relay_job($1, encode(extensions.hmac($1, 'secret', 'sha256'), 'hex')) as job",
    [token],
  );
  // The business name is the seller's own text and must reach the mail escaped, or its angle
  // brackets would be read as a tag.
  expect(row?.job).toMatchObject({
    to_email: "leafy@example.com",
    html_body: expect.stringContaining("Leafy &lt;Greens&gt;"),
  });
});

// 16 July 2026 is a Thursday, so its week began on Monday the 13th, and its half month on the
// 15th. 14 August at 23:59 is one minute short of the next half, so that one still counts from the
// 1st.
test.each([
  ["2026-07-16 10:00", { daily: "07-16", weekly: "07-13", biweekly: "07-15", monthly: "07-01" }],
  ["2026-08-14 23:59", { daily: "08-14", weekly: "08-10", biweekly: "08-01", monthly: "08-01" }],
])("on %s payouts are due for what was ordered before %o", async (now, due) => {
  for (const [cadence, day] of Object.entries(due)) {
    // Both the moment given and the day read back are fixed to UTC, so the session's time zone
    // can't shift the date.
    const [found] = await back.sql<{ day: string }>(
      "select to_char(payout_due_before($1, $2) at time zone 'UTC', 'MM-DD') as day",
      [cadence, `${now}+00`],
    );
    expect(found?.day, cadence).toBe(day);
  }
});

test("a seller pays for a month once, however the periods overlap", async () => {
  await back.sql(
    "insert into grocery_sellers (user_id, business_name, status, monthly_fee_cents) values ($1, 'Farm', 'approved', 500)",
    [await back.userId("farmer")],
  );
  const made: unknown[] = [];
  for (const [from, to] of [
    ["2026-01-01", "2026-01-31"],
    ["2026-01-15", "2026-02-14"],
    ["2025-12-20", "2026-01-01"],
    ["2026-02-01", "2026-02-10"],
    ["2026-02-11", "2026-02-28"],
    ["2026-03-15", "2026-04-14"],
    ["2026-04-15", "2026-05-14"],
  ]) {
    const period = { p_period_start: from, p_period_end: to };
    made.push((await call("operator", "bill_seller_monthly_fees", period)).invoices_created);
  }
  // The second period starts in January, which is billed already, and the third touches 1 January.
  // The fifth overlaps nothing but starts in February like the fourth. The last two both touch
  // April, yet they follow each other and start in different months, so each is billed.
  expect(made).toEqual([1, 0, 0, 1, 0, 1, 1]);
});

test("buyers pay to the gateway's address while the payments desk has none", async () => {
  const settings = (await back.as("operator")).from("marketplace_settings");
  const upi = { enabled: true, vpa: "gateway@bank", merchant_name: "Gate", mcc: "5411" };
  // The client doesn't reject by itself; without throwOnError a failed write would surface only as
  // a puzzling address further down.
  await settings.upsert({ id: "default", payment_providers: { upi } }).throwOnError();
  const payee = async () => (await back.anon.rpc("get_public_manual_upi_config")).data.vpa;
  // The desk's own address wins while it has one.
  expect(await payee()).toBe("Platform@bank");
  // What the desk has switched off stays so.
  await back.sql("update platform_manual_upi set enabled = false");
  expect(await payee()).toBeUndefined();
  // The desk is still switched off here. What lets the gateway's address through is that the desk
  // has no address at all.
  await back.sql("update platform_manual_upi set vpa = null");
  expect(await payee()).toBe("gateway@bank");
  const invoice = await bill("asha", 4200);
  const open = await request("asha", "seller_invoice", { invoice_id: invoice.id });
  expect(open.upi_uri).toContain("pa=gateway%40bank&pn=Gate&am=42.00");
  // Restores the payee from the start of the file, and the next line removes the gateway, so that
  // neither leaks into later tests.
  await back.sql("update platform_manual_upi set enabled = true, vpa = 'Platform@bank'");
  await back.sql("delete from marketplace_settings");
});

test("gateway secrets are kept and never read", async () => {
  const operator = await back.as("operator");
  // Writes as the operator and reads back as an ordinary person, which shows what anybody signed
  // in gets to see.
  const save = async (payment_providers: object) => {
    const settings = operator.from("marketplace_settings");
    await settings.upsert({ id: "default", payment_providers }).throwOnError();
    const { data } = await (await back.as("asha"))
      .from("marketplace_settings")
      .select("payment_providers")
      .single();
    return data?.payment_providers;
  };
  const first = await save({ stripe: { enabled: true, secret_key: "sk_test_1" }, razorpay: {} });
  // Each secret is replaced by a flag that says whether there is one, and the flag is present even
  // for a provider that was saved without any.
  expect(first).toEqual({
    stripe: { enabled: true, has_secret_key: true },
    razorpay: { has_key_secret: false },
  });
  // Saving without the secret must not erase it, since a form can't send back what it never got to
  // read.
  expect(await save({ stripe: { enabled: false } })).toEqual({
    stripe: { enabled: false, has_secret_key: true },
  });
  // Reads the table by SQL. The provider without a secret has no row, and the one that was
  // switched off has kept its own.
  const kept = await back.sql("select * from marketplace_gateway_secrets");
  expect(kept).toEqual([{ provider: "stripe", secret: "sk_test_1" }]);
});

// The ids are made up and belong to no payment, so the expected sentence can only appear if the
// role is checked before the payment is looked up.
test.each([
  ["platform_list_incoming_payments", {}],
  ["platform_confirm_incoming_payment", { p_source: "manual_request", p_id: randomUUID() }],
  ["platform_reject_incoming_payment", { p_source: "manual_request", p_id: randomUUID() }],
  ["trigger_seller_payouts", { p_interval: "all" }],
  ["bill_seller_monthly_fees", { p_period_start: "2026-01-01", p_period_end: "2026-01-31" }],
  ["market_money_figures", {}],
  ["platform_get_analytics", {}],
  ["simulate_platform_gateway_ping", { p_provider: "upi", p_credentials: {} }],
])("%s is for the platform's administrators", async (name, args) => {
  // Support staff have a platform role too, but not the one that counts here.
  const support = await back.userId("support");
  await back.sql("update profiles set platform_role = 'platform_support' where id = $1", [support]);
  for (const person of ["asha", "support"]) {
    await expect(call(person, name, args)).rejects.toThrow("platform's administrators");
  }
});
