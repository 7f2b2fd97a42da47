import { createHmac } from "node:crypto";
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let admin: SupabaseClient;

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back, "Corner", { payments: { upi: { vpa: "house@bank" } } });
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("admin"),
  ]);
  admin = await back.as("admin");
});
afterAll(() => back.close());

const saveSettings = (row: Record<string, unknown>) =>
  admin
    .from("platform_settings")
    .upsert({ id: "default", ...row })
    .throwOnError();

test("maintenance closes the restaurants' work, not the platform's and not the way of money", async () => {
  const soup = await place.dish("Soup", 100);
  const table = await place.table("1");
  const [{ qr_token } = {}] = await back.sql<{ qr_token: string }>(
    "select qr_token from dining_tables where id = $1",
    [table],
  );
  const order = await place.insert("orders", {});
  await place.insert("order_items", { order_id: order, menu_item_id: soup, qty: 1 });
  const waiter = await place.as("waiter");
  const { data: payment } = await waiter
    .rpc("pos_initiate_upi_payment", { p_order_id: order, p_amount: 100 })
    .throwOnError();
  await back.sql(
    "insert into restaurant_secrets values ($1, 'payments.razorpay.webhook_secret', 'hook')",
    [place.id],
  );
  await back.sql("insert into gateway_orders values ($1, 'razorpay', 'order_1', $2)", [
    place.id,
    payment.transaction_id,
  ]);

  await saveSettings({ maintenance_mode: true, support_email: "help@platform.test" });
  const { data: status } = await back.anon.rpc("platform_status");
  expect(status).toEqual({
    maintenance: { active: true, platform_name: null, support_email: "help@platform.test" },
    disabled_modules: [],
  });
  expect((await waiter.from("restaurants").select("id")).data).toEqual([]);
  const refusal = /being maintained/;
  const asWaiter = await waiter.rpc("send_to_kitchen", { p_order: order });
  expect(asWaiter.error?.message).toMatch(refusal);
  const asGuest = await back.anon.rpc("qr_place_order", {
    p_token: qr_token,
    p_items: [{ menu_item_id: soup, qty: 1 }],
  });
  expect(asGuest.error?.message).toMatch(refusal);
  expect((await admin.from("restaurants").select("id")).data).toEqual([{ id: place.id }]);

  const body = JSON.stringify({
    event: "payment.captured",
    payload: {
      payment: { entity: { id: "pay_1", order_id: "order_1", amount: 10000, currency: "INR" } },
    },
  });
  await back.anon
    .rpc("receive_razorpay_webhook", {
      p_restaurant_id: place.id,
      p_raw_body: body,
      p_signature: createHmac("sha256", "hook").update(body).digest("hex"),
    })
    .throwOnError();
  expect(await back.sql("select amount from payments where order_id = $1", [order])).toEqual([
    { amount: "100.00" },
  ]);

  await saveSettings({ maintenance_mode: false });
  expect((await waiter.from("restaurants").select("id")).data).toHaveLength(1);
});
