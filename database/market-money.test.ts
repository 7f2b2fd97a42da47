import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

let back: TestBackend;

beforeAll(async () => {
  back = await openTestBackend();
  const admin = await back.userId("operator");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [admin]);
  const operator = await back.as("operator");
  await operator
    .rpc("platform_save_manual_upi_settings", {
      p_enabled: true,
      p_vpa: "Platform@bank",
      p_merchant_name: "Market & Sons",
      p_mcc: null,
      p_instructions: null,
    })
    .throwOnError();
});
afterAll(() => back.close());

const bill = async (payer: string, cents: number, kind = "seller_monthly_fee") => {
  const [invoice] = await back.sql<{ id: string; invoice_no: string }>(
    "select * from issue_platform_invoice($1, $2, $3, 'INR')",
    [kind, await back.userId(payer), cents],
  );
  if (!invoice) throw new Error("No invoice");
  return invoice;
};

test("an invoice is paid once by a typed reference", async () => {
  const seller = await back.as("seller");
  const invoice = await bill("seller", 4999);
  const open = () =>
    seller.rpc("create_manual_upi_payment_request", {
      p_kind: "seller_invoice",
      p_payload: { invoice_id: invoice.id },
    });
  const { data: first } = await open().throwOnError();
  expect(first).toMatchObject({ amount_cents: 4999, currency: "INR", upi_vpa: "Platform@bank" });
  expect(first.upi_uri).toContain("pa=Platform%40bank&pn=Market%20%26%20Sons&am=49.99&cu=INR");
  const { data: second } = await open().throwOnError();
  const hand = async (request: { request_id: string }, utr: string) =>
    (
      await seller
        .rpc("verify_manual_upi_payment_request", {
          p_request_id: request.request_id,
          p_utr_number: utr,
          p_mark_paid_notify: false,
        })
        .throwOnError()
    ).data;
  expect(await hand(first, "12345")).toMatchObject({
    status: "pending",
    utr_error: expect.stringContaining("12 digits"),
  });
  expect(await hand(first, "432618904512")).toMatchObject({ status: "confirmed" });
  expect(await hand(second, "432618904512")).toMatchObject({
    utr_error: expect.stringContaining("used for another"),
  });
  expect(await hand(second, "432618904513")).toMatchObject({
    utr_error: expect.stringContaining("already paid"),
  });
});
