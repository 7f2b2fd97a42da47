/*
 * Checks which addresses count as reachable, which source wins for the webhook base, and how
 * finished URLs and secrets look. The cases are tables of plain values, and neither network nor
 * page is needed because the origin is passed in.
 */
import { expect, test } from "vitest";
import { buildPaymentWebhookUrl, isLocalOrPrivateUrl, resolveWebhookBaseUrl } from "./address";
import { generateWebhookSecret } from "./secret";

// 172.15 and 172.32 lie just outside the private range 172.16 to 172.31, so these rows pin both of
// its ends.
test.each([
  ["https://eat.example.com", false],
  ["eat.example.com", true],
  ["", true],
  ["http://pos.local:8080", true],
  ["http://[::1]/", true],
  ["http://172.15.0.1", false],
  ["http://172.16.0.1", true],
  ["http://172.31.255.255", true],
  ["http://172.32.0.1", false],
  ["https://192.168.1.5:8443", true],
])("%s is out of reach from outside: %s", (address, expected) => {
  expect(isLocalOrPrivateUrl(address)).toBe(expected);
});

// A row names only what differs; the test body fills in a reachable tunnel and origin. The last
// row makes both local, which leaves the public address.
test.each([
  { override: "https://own.test/pos/", source: "custom_override", baseUrl: "https://own.test/pos" },
  { override: "https://192.168.1.5", source: "deployed_domain", baseUrl: "https://eat.test" },
  { origin: "http://localhost:8080", source: "wan_tunnel", baseUrl: "https://tunnel.test" },
  { origin: "http://localhost:8080", tunnel: "http://localhost:1", source: "public_app_url" },
])("the address comes from the $source", ({ override, origin, tunnel, source, baseUrl }) => {
  const found = resolveWebhookBaseUrl(
    override,
    tunnel ?? "https://tunnel.test/",
    origin ?? "https://eat.test",
  );
  expect(found.source).toBe(source);
  // The last row gives no baseUrl, since that value comes from the environment settings.
  if (baseUrl) expect(found.baseUrl).toBe(baseUrl);
});

test("addresses and secrets carry the restaurant", () => {
  expect(buildPaymentWebhookUrl("https://eat.test/", "razorpay", "id", true)).toBe(
    "https://eat.test/api/webhooks/payments/razorpay/id?env=demo",
  );
  const id = "AB-12cd34-ffff";
  expect(generateWebhookSecret("razorpay", id)).toMatch(/^kv_whsec_rzp_ab12cd_[0-9a-f]{24}$/);
  expect(generateWebhookSecret("wallet")).toMatch(/^kv_whsec_wal_loc_/);
});
