/*
 * Filters campaigns, sums up their figures and words their details for display, all without state
 * or requests.
 */
import type { Row } from "../../../backend/schema";
import type { Campaign } from "./queries";

export type CampaignFilter = { placement: string; status: string; search: string };
export const ALL_CAMPAIGNS: CampaignFilter = { placement: "all", status: "all", search: "" };

export const isFiltered = ({ placement, status, search }: CampaignFilter) =>
  search !== "" || placement !== "all" || status !== "all";

export function shownCampaigns(campaigns: readonly Campaign[], filter: CampaignFilter) {
  // Only a search of nothing but blanks is emptied, and an empty text is contained in every field,
  // so it hides nothing. Otherwise blanks are kept: " metro" finds "Mumbai Metro" but not
  // "Metropolis".
  const search = filter.search.trim() ? filter.search.toLowerCase() : "";
  return campaigns.filter(
    ({ placement, status, title, description, location_name }) =>
      (filter.placement === "all" || filter.placement === placement) &&
      (filter.status === "all" || filter.status === status) &&
      [title, description, location_name].some((text) =>
        (text ?? "").toLowerCase().includes(search),
      ),
  );
}

/** Clicks in percent of impressions. */
export const clickRate = (clicks: number | null, impressions: number | null) =>
  impressions ? (((clicks ?? 0) / impressions) * 100).toFixed(1) : "0.0";

export function figuresOf(campaigns: readonly Campaign[]) {
  // A missing count adds 0, so one campaign without figures does not turn the total into NaN.
  const sum = (key: "impressions_count" | "clicks_count") =>
    campaigns.reduce((total, campaign) => total + (campaign[key] ?? 0), 0);
  const impressions = sum("impressions_count");
  const clicks = sum("clicks_count");
  return {
    active: campaigns.filter(({ status }) => status === "active").length,
    impressions,
    clicks,
    rate: clickRate(clicks, impressions),
  };
}

/** The names of this desk; advertisers read shorter ones. */
export const PLACEMENT_NAMES: Record<Row<"ad_campaigns">["placement"], string> = {
  guest_footer: "Guest Menu Footer",
  guest_bill: "Guest Bill Receipt",
  marketplace: "Marketplace Top Deals",
  staff_announcements: "Staff Noticeboard",
  pos_footer: "POS Floor Status Bar",
  pos_sidebar: "POS Ticket Sidebar",
};

/**
 * Replaces the first underscore only, which suffices for keys such as "loyalty_members", giving
 * "Loyalty Members".
 */
export const inTitleCase = (text: string) =>
  text.replace("_", " ").replace(/\b\p{L}/gu, (letter) => letter.toUpperCase());

export const hoursText = ({ start_time, end_time, active_days }: Campaign) => {
  // No stored list counts as all seven days, so the suffix is left out; five days give "(5d/wk)".
  const days = active_days?.length ?? 7;
  return `${start_time.slice(0, 5)}–${end_time.slice(0, 5)}${days < 7 ? ` (${days}d/wk)` : ""}`;
};
