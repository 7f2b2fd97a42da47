import { createHmac } from "node:crypto";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { json } from "node:stream/consumers";
import { expect, inject } from "vitest";
import { signInBehindTheScenes, startFreshHost } from "./host";
import { journey as anyJourney } from "./journey";

/** What each code that it made asks for. */
const codes: number[] = [];
type Code = { payment_amount: number };
/** A gateway that knows one pair of keys, makes a code for whoever asks, and sends money back. */
const gateway = createServer(async (request, response) => {
  const { pathname } = new URL(request.url ?? "/", "http://gateway");
  const isKnown = request.headers.authorization === `Basic ${btoa("rzp_test_1:hush")}`;
  const asksForCode = pathname.endsWith("/v1/payments/qr_codes");
  const reply = asksForCode
    ? { id: `qr_${codes.push(((await json(request)) as Code).payment_amount)}`, image_url: CODE }
    : pathname.endsWith("/refund")
      ? { id: `rfnd_${codes.length}`, status: "processed" }
      : { id: `order_${codes.length}`, count: 0, items: [] };
  response.writeHead(isKnown ? 200 : 401);
  response.end(JSON.stringify(reply));
});
const CODE =
  "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/%3E";

/** A journey whose restaurant can reach that gateway. */
export const journey = anyJourney.extend<{ address: string }>({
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

export async function openBackOffice(address: string) {
  const owner = await signInBehindTheScenes(address);
  const { data: place } = await owner
    .from("restaurants")
    .select("id, online_store_slug")
    .single()
    .throwOnError();
  return { owner, place: { id: place.id as string, slug: place.online_store_slug as string } };
}

const SECRET = "from-the-settings";

/** As if the owner had entered the gateway's keys. */
export async function connectGateway({ owner, place }: Awaited<ReturnType<typeof openBackOffice>>) {
  const razorpay = {
    enabled: false,
    key_id: "rzp_test_1",
    key_secret: "hush",
    webhook_secret: SECRET,
  };
  const payments = { upi: { webhook_provider: "razorpay" }, razorpay };
  const patch = { p_restaurant_id: place.id, p_settings_patch: { payments } };
  await owner.rpc("save_restaurant_settings_deep_patch", patch).throwOnError();
}

/** The gateway tells that somebody has paid this sum, by the last code that asks for it. */
export async function deliver(
  address: string,
  place: string,
  amount: number,
  secret = SECRET,
  rrn?: string,
  /** Somebody can pay by one code twice. */
  time = "",
) {
  const code = codes.lastIndexOf(amount) + 1;
  const entity = { id: `pay_${code}${time}`, amount, currency: "INR", acquirer_data: { rrn } };
  const body = JSON.stringify({
    event: "qr_code.credited",
    payload: { payment: { entity }, qr_code: { entity: { id: `qr_${code}` } } },
  });
  const signature = createHmac("sha256", secret).update(body).digest("hex");
  const delivered = await fetch(`${address}/api/webhooks/payments/razorpay/${place}`, {
    method: "POST",
    body,
    headers: { "x-razorpay-signature": signature },
  });
  expect(await delivered.json()).toMatchObject({ ok: true });
}
