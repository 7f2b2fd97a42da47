/*
 * Checks how stored gateway settings are read into the form and written back: which mode wins, how
 * card fills in for stripe, and when secrets and terms are left out.
 */
import { expect, test } from "vitest";
import { credentialsOf, startingGateways, toStored, withStored } from "./gateways";

// The starting mode is live on live and sandbox on demo. A stored live holds on both, while a
// stored sandbox can't replace live.
test.each([
  { env: "live", stored: "sandbox", mode: "live" },
  { env: "demo", stored: "sandbox", mode: "sandbox" },
  { env: "demo", stored: "live", mode: "live" },
] as const)("$stored is read as $mode on $env", ({ env, stored, mode }) => {
  const form = withStored(startingGateways(env), { razorpay: { mode: stored } }, env);
  expect(form.razorpay.mode).toBe(mode);
});

test("what was stored for cards alone comes back for both, and no secret is sent unless it was typed", () => {
  const start = startingGateways("live");
  // No stripe group is stored, so the card group fills it. The spaces around the key survive the
  // reading and are trimmed by toStored.
  const form = withStored(
    start,
    { card: { enabled: true, publishable_key: " pk_live_1 " } },
    "live",
  );
  const stored = toStored(form);
  expect(stored.stripe).toEqual({ enabled: true, publishable_key: "pk_live_1", mode: "live" });
  expect(stored.card).toEqual({ ...stored.stripe, provider: "stripe" });
  form.stripe.secret_key = "sk_live_2";
  expect(toStored(form).stripe).toMatchObject({ secret_key: "sk_live_2" });
  expect(credentialsOf("bank_escrow", form)).not.toHaveProperty("escrow_terms");
});
