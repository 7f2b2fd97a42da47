/*
 * Pins down the rules of the growth helpers: which protection wins for a pincode, when an
 * applicant is in conflict, what a new outlet is called, and how an expiry date turns into a
 * badge.
 */
import { expect, test } from "vitest";
import {
  buildOutletProvisioningRequest,
  conflictOf,
  protectedPincodes,
  vaultExpiryState,
} from "./growth";

/**
 * The spaces around the pincode are deliberate: the first test passes only if they are trimmed.
 */
const zone = (more: object) => ({
  exclusivity_status: "active_protected",
  protected_pincodes: [" 560024 "],
  territory_code: "TER-BEN-10",
  territory_name: "North",
  ...more,
});
/**
 * Shares 560024 with the zone, so the expected map shows the zone keeping it and the store adding
 * only 560038.
 */
const store = {
  franchise_code: "SR-1",
  name: "Indiranagar",
  franchise_policies: { territory_pincodes: ["560024", "560038"] },
};

test("registered zones go before an outlet's own, and expired ones protect nothing", () => {
  expect([...protectedPincodes([zone({})], [store as never])]).toEqual([
    ["560024", "TER-BEN-10 (North)"],
    ["560038", "SR-1 · Indiranagar"],
  ]);
  expect(protectedPincodes([zone({ exclusivity_status: "expired" })], []).size).toBe(0);
});

// In order: a stranger's zone, a zone naming the applicant's own code, a signed agreement, and an
// applicant already converted.
test.each([
  [{}, "TER (APP-2026-100 zone)", "TER (APP-2026-100 zone)"],
  [{ application_code: "APP-2026-100" }, "TER (APP-2026-100 zone)", null],
  [{ stage: "agreement_signed" as const }, "X", null],
  [{ converted_outlet_id: "o" }, "X", null],
])("an applicant %o in %s conflicts with %s", (lead, label, conflict) => {
  // The trailing space in proposed_pincode checks that the lookup trims it.
  const full = {
    converted_outlet_id: null,
    proposed_pincode: "1 ",
    stage: "new_lead" as const,
    application_code: "APP-9",
    ...lead,
  };
  expect(conflictOf(full, new Map([["1", label]]))).toBe(conflict);
});

test("an applicant's outlet bears the brand's name, place and model", () => {
  // A city without Latin letters leads to the OUT fallback in the code.
  const lead = { city: "नई दिल्ली", proposed_area: "Saket", proposed_ownership: "COCO" };
  expect(
    buildOutletProvisioningRequest(lead as never, "hq", "Saffron Street Foods HQ"),
  ).toMatchObject({
    outlet_name: "Saffron Street — Saket (COCO)",
    franchise_code: expect.stringMatching(/^SR-OUT-\d\d$/),
    royalty_percent: 0,
    fixed_monthly_fee: 0,
  });
});

test.each([
  ["2026-01-10", null, "✓ Valid (9d)"],
  ["2026-01-10", 10, "⏰ Renew in 9d"],
  ["2025-12-30", 10, "🚨 Expired 2d ago"],
])("a licence until %s with %s days' notice: %s", (expiry_date, days, badge) => {
  // A fixed clock makes the day counts exact: midnight on 1 January to 10 January is 9 days.
  const now = Date.parse("2026-01-01T00:00:00Z");
  const notice = days ?? 5;
  expect(vaultExpiryState({ expiry_date, renewal_notice_days: notice }, now).badge).toBe(badge);
});
