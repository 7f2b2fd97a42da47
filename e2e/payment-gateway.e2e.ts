import { createHmac } from "node:crypto";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { createClient } from "@supabase/supabase-js";
import { expect, inject } from "vitest";
import { PASSWORD, startFreshHost } from "./host";
import { journey as anyJourney, signIn } from "./journey";

/** A gateway that knows one pair of keys and makes a code for whoever asks. */
const gateway = createServer(async (request, response) => {
  const { pathname } = new URL(request.url ?? "/", "http://gateway");
  const isKnown = request.headers.authorization === `Basic ${btoa("rzp_test_1:hush")}`;
  const replies: Record<string, unknown> = {
    "/api.razorpay.com/v1/payments": { count: 0, items: [] },
    "/api.razorpay.com/v1/payments/qr_codes": { id: "qr_1", image_url: CODE },
    "/api.razorpay.com/v1/payments/qr_codes/qr_1/payments": { count: 0, items: [] },
  };
  response.writeHead(isKnown && replies[pathname] ? 200 : 401);
  response.end(JSON.stringify(replies[pathname] ?? {}));
});
const CODE =
  "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/%3E";

const journey = anyJourney.extend({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      await new Promise<void>((resolve) => gateway.listen(0, "127.0.0.1", resolve));
      const { port } = gateway.address() as AddressInfo;
      const OUTSIDE_SERVICES_URL = `http://127.0.0.1:${port}`;
      const host = await startFreshHost(inject("freshData"), { OUTSIDE_SERVICES_URL });
      await use(host.address);
      await host.end();
      gateway.close();
    },
    { scope: "file" },
  ],
});

journey(
  "an owner connects a gateway, a guest pays, and the bill closes by itself",
  async ({ page, address }) => {
    await signIn(page, "owner");
    const config = await (await fetch(`${address}/config.js`)).text();
    const { url, key } = JSON.parse(config.slice(config.indexOf("{"), -1)).environments.live;
    const owner = createClient(address + url, key);
    const email = "owner@dizodad.local";
    await owner.auth.signInWithPassword({ email, password: PASSWORD });
    const { data: place } = await owner.from("restaurants").select("id").single().throwOnError();
    const dish = { restaurant_id: place.id, name: "Masala Dosa", price: 120 };
    await owner.from("menu_items").insert(dish).throwOnError();

    await page.goto("/settings/sales-payments/payments");
    await page.getByRole("button", { name: "🇮🇳 Razorpay Live API QR" }).click();
    await page.getByLabel("Razorpay Key ID").fill("rzp_test_1");
    await page.getByLabel("Razorpay Key Secret").fill("wrong");
    await page.getByLabel(/^Settlement account/).uncheck();
    const save = page.getByRole("button", { name: /Save Payment Settings/ });
    await save.click();
    await page.getByRole("status").getByText("Razorpay does not know these keys").waitFor();
    await page.getByLabel("Razorpay Key Secret").fill("hush");
    await page.getByRole("button", { name: "📋 Copy & Use" }).first().click();
    await page.getByText("✓ Active in Dizodad").waitFor();
    const secret = await page.getByLabel("Razorpay Webhook Secret").first().inputValue();
    await save.click();
    await page.getByText("✓ Verified & saved Razorpay Test Dynamic QR").waitFor();
    // What went in never comes out again.
    await page.reload();
    await page.getByPlaceholder("••••hush").waitFor();
    expect(await page.content()).not.toContain(secret);

    await page.goto("/pos");
    await page
      .getByRole("dialog", { name: "New order" })
      .getByRole("button", { name: /Takeaway/ })
      .click();
    await page.getByRole("button", { name: /^Masala Dosa/ }).click();
    await page.getByRole("button", { name: /^Send to kitchen/ }).click();
    await page.getByRole("button", { name: /^Pay / }).click();
    await page
      .getByRole("group", { name: "Payment method" })
      .getByRole("button", { name: /UPI/ })
      .click();
    await page
      .getByRole("button", { name: /^Charge/ })
      .last()
      .click();
    await page.getByAltText("Payment QR Code").waitFor();

    const entity = { id: "pay_1", amount: 12_000, currency: "INR" };
    const body = JSON.stringify({
      event: "qr_code.credited",
      payload: { payment: { entity }, qr_code: { entity: { id: "qr_1" } } },
    });
    const signature = createHmac("sha256", secret).update(body).digest("hex");
    const start = performance.now();
    const delivered = await fetch(`${address}/api/webhooks/payments/razorpay/${place.id}`, {
      method: "POST",
      body,
      headers: { "x-razorpay-signature": signature },
    });
    expect(await delivered.json()).toMatchObject({ ok: true });
    await page.getByText("Payment Confirmed!", { exact: true }).waitFor();
    console.log(`Paid at the till after ${Math.round(performance.now() - start)} ms`);
  },
);
