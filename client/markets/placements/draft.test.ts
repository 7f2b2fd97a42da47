/*
 * Checks the pure helpers of the ad draft: costs, fee label, starting dates and the record that is
 * sent. Amounts are in minor units, and no server or rendering is involved.
 */
import { expect, test } from "vitest";
import { campaignOf, costsOf, feeLabel, newDraft } from "./draft";
import type { AdSlot } from "./queries";

/**
 * The cast lets a test name just the slot fields it cares about; the others are undefined at run
 * time.
 */
const slot = (more: Partial<AdSlot>) => ({ slot_duration_days: 7, ...more }) as AdSlot;

// The first row takes 10% of 500000, which is 50000, and adds the flat 2500 to reach 52500. The
// second has a fee though its label shows no percentage.
test.each([
  { fees: { ad_fee_pct: 10, ad_fee_flat_cents: 2500 }, fee: 52_500, label: "(10% + flat):" },
  { fees: { ad_fee_pct: 0, ad_fee_flat_cents: 2500 }, fee: 2500, label: "Platform fee:" },
  { fees: { ad_fee_pct: 0.5, ad_fee_flat_cents: 0 }, fee: 2500, label: "(0.5%):" },
  { fees: null, fee: 0, label: "Platform fee:" },
])("with $fees the fee is $fee", ({ fees, fee, label }) => {
  const fixed = slot({ pricing_model: "fixed", fixed_price_cents: 500_000 });
  expect(costsOf(fixed, "", fees)).toEqual({ base: 500_000, fee, total: 500_000 + fee });
  expect(feeLabel(fixed, fees)).toContain(label);
});

test("the flat fee is in rupees, and stays away from prices in euros", () => {
  const fees = { ad_fee_pct: 10, ad_fee_flat_cents: 2500 };
  const fixed = slot({ pricing_model: "fixed", fixed_price_cents: 20_000, currency: "EUR" });
  // 10% of 20000 is 2000; the flat 2500 isn't added, because the slot is in EUR.
  expect(costsOf(fixed, "", fees).fee).toBe(2000);
  expect(feeLabel(fixed, fees)).toContain("(10%):");
});

test("an auction counts the typed bid", () => {
  // The fixed price is set on purpose, to show that an auction ignores it.
  const auction = slot({ pricing_model: "auction", fixed_price_cents: 500_000 });
  expect(costsOf(auction, "250.5", null).base).toBe(25_050);
  expect(costsOf(auction, "", null).base).toBe(0);
});

test("the record leaves out what is empty, and names the gateway", () => {
  // A fixed clock makes the dates repeatable: seven days from 25 February 2026 cross into March.
  const draft = newDraft(slot({}), new Date("2026-02-25T23:00:00Z"));
  expect(draft.end).toBe("2026-03-04");
  const campaign = campaignOf({ ...draft, title: " Sale ", link: " " }, "card", "INR");
  expect(campaign).toMatchObject({ title: "Sale", cta_url: undefined, payment_provider: "stripe" });
  expect(campaignOf(draft, "manual_upi", "INR").payment_provider).toBe("upi");
  expect(campaignOf(draft, "bank_escrow", "INR").payment_provider).toBe("bank_escrow");
});
