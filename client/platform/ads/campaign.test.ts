/*
 * Tests the figures, the search and the text for hours on small made-up campaigns.
 */
import { expect, test } from "vitest";
import { ALL_CAMPAIGNS, clickRate, figuresOf, hoursText, shownCampaigns } from "./campaign";
import type { Campaign } from "./queries";

/**
 * Fills in only what the tests need; the cast hides the missing fields, so a test must supply
 * whatever else its function reads.
 */
const campaign = (more: Partial<Campaign>) =>
  ({ title: "Ovens", status: "active", placement: "marketplace", ...more }) as Campaign;

test("clicks are a share of impressions, over all campaigns", () => {
  expect(clickRate(3, 7)).toBe("42.9");
  expect(clickRate(1, 0)).toBe("0.0");
  // The rate comes from the totals, 10 clicks on 100 impressions. Averaging the two rates, 1.1 and
  // 90.0, would give about 45.6 instead.
  const campaigns = [
    campaign({ impressions_count: 90, clicks_count: 1 }),
    campaign({ impressions_count: 10, clicks_count: 9, status: "paused" }),
  ];
  expect(figuresOf(campaigns)).toEqual({ active: 1, impressions: 100, clicks: 10, rate: "10.0" });
});

test("a search looks in title, text and region; blanks alone hide nothing", () => {
  const campaigns = [campaign({ id: "1" }), campaign({ id: "2", location_name: "Mumbai Metro" })];
  const found = (search: string) =>
    shownCampaigns(campaigns, { ...ALL_CAMPAIGNS, search }).map(({ id }) => id);
  expect(found("  ")).toEqual(["1", "2"]);
  expect(found("METRO")).toEqual(["2"]);
  // The leading blank counts: it matches the one inside "Mumbai Metro", whereas " mumbai" finds
  // nothing before the first word.
  expect(found(" metro")).toEqual(["2"]);
  expect(found(" mumbai")).toEqual([]);
});

test("hours name the days only when some are left out", () => {
  const hours = { start_time: "22:00:00", end_time: "04:00:59" };
  expect(hoursText(campaign({ ...hours, active_days: [1, 2, 3, 4, 5] }))).toBe(
    "22:00–04:00 (5d/wk)",
  );
  expect(hoursText(campaign({ ...hours, active_days: [0, 1, 2, 3, 4, 5, 6] }))).toBe("22:00–04:00");
});
