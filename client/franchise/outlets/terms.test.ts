/*
 * Checks how stored policies and contract become form values and go back to storage.
 * `toMatchObject` compares only the keys listed, so other defaults may change unnoticed.
 */
import { expect, test } from "vitest";
import { contractDraft, policiesOf, termsToStore } from "./terms";

/**
 * Builds just the two columns these functions read; the contract is null unless given.
 */
const outlet = (franchise_policies: object | null, franchise_contract: object | null = null) => ({
  franchise_policies: franchise_policies as Record<string, unknown> | null,
  franchise_contract: franchise_contract as Record<string, unknown> | null,
});

test("what nobody has said is locked, and supplies come from the head office", () => {
  expect(policiesOf(outlet(null))).toMatchObject({
    ownership_model: "FOFO",
    can_modify_menu: false,
    mandatory_hq_supply: true,
    price_multiplier: 1,
  });
});

test("a save follows the tier, keeps what no field shows, and charges a company-owned outlet nothing", () => {
  const stored = outlet(
    { price_tier: "standard", price_multiplier: 1.4, credit_limit: 5000, _hq_name: "HQ" },
    { royalty_percent: 7, agreement_end: "2030-01-01" },
  );
  // The stored multiplier 1.4 is still in these policies; the save must replace it with the tier's
  // 1.15.
  const policies = {
    ...policiesOf(stored),
    price_tier: "premium_hub",
    ownership_model: "COCO" as const,
  };
  // The draft fills in a fixed fee of 15000 and 2 % marketing; COCO then zeroes the fixed fee and
  // the 7 % royalty, but not marketing.
  const saved = termsToStore(stored, policies, contractDraft(stored));
  expect(saved.franchise_policies).toMatchObject({
    price_multiplier: 1.15,
    credit_limit: 5000,
    _hq_name: "HQ",
  });
  expect(saved.franchise_contract).toMatchObject({
    royalty_percent: 0,
    fixed_monthly_fee: 0,
    marketing_fund_percent: 2,
    agreement_end: "2030-01-01",
  });
});
