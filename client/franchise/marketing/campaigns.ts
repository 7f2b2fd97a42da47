/*
 * Words a campaign's terms for display: who pays for the discount and how large it is. The keys of
 * the split table are the ids stored on campaigns and offered in the dialog.
 */
import { formatMoney } from "../../core/money";
import type { HqInputs } from "../console/inputs";

export const CAMPAIGN_COST_SPLITS = {
  coop_50_50: {
    label: "50/50 Co-Op Split (HQ + Outlet)",
    long: "50/50 Co-Op Split (HQ Ad-Fund + Outlet)",
    tone: "tone-primary",
  },
  hq_ad_fund: {
    label: "100% HQ Ad-Fund Subsidized",
    long: "100% Subsidized by HQ Ad-Fund",
    tone: "tone-success",
  },
  outlet: {
    label: "100% Outlet Absorbed",
    long: "100% Absorbed by Outlet",
    tone: "tone-warning",
  },
} as const;
/**
 * An unknown id is shown as the 50/50 split.
 */
export const costSplitOf = (id: string) =>
  CAMPAIGN_COST_SPLITS[id as keyof typeof CAMPAIGN_COST_SPLITS] ?? CAMPAIGN_COST_SPLITS.coop_50_50;

export function campaignDiscount(
  {
    discount_kind,
    discount_value,
  }: Pick<HqInputs["campaigns"][number], "discount_kind" | "discount_value">,
  currency: string,
) {
  // A percent value of 20 reads "20% OFF"; other kinds are money amounts.
  return discount_kind === "percent"
    ? `${discount_value}% OFF`
    : `${formatMoney(discount_value, currency)} OFF`;
}
