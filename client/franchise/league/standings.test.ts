/*
 * Checks the league scores with numbers that can be worked out by hand, first for an outlet
 * without data and then for two outlets in competition.
 */
import { expect, test } from "vitest";
import { computeLeagueStandings } from "./standings";

/**
 * Scoring reads only the id, so the cast spares the tests a full restaurant.
 */
const outlet = (id: string) => ({ id, name: id }) as never;
const none = { audits: [], feedback: [], dishSales: [], courseProgress: [] };

test("an outlet that nothing is known of has a middling score", () => {
  const [standing] = computeLeagueStandings({ outlets: [], currentOutlet: outlet("a"), ...none });
  // Worked out: 88 × 0.3 + 92 × 0.25 + 91 × 0.2 + 65 × 0.25 is about 83.8.
  expect(standing).toMatchObject({ audit: 88, rating: "4.6", prepMinutes: "7.5", composite: 83.8 });
});

test("audits, guests, the kitchen's pace and certificates decide the order, in plain or added rows", () => {
  // Twenty minutes for one dish gives "a" the lowest speed score, 60, while "b" has 20 minutes
  // spread over 4 dishes, so 5 each and a full 100.
  const ready = { sent_at: "2026-01-01T10:00:00Z", ready_at: "2026-01-01T10:20:00Z" };
  const standings = computeLeagueStandings({
    outlets: [outlet("a"), outlet("b")],
    audits: [
      { franchisee_id: "b", overall_score: 95 },
      { franchisee_id: "b", overall_score: 10 },
    ],
    feedback: [
      { restaurant_id: "a", rating: 2 },
      { restaurant_id: "b", rating: 5, reviews: 30 },
    ],
    dishSales: [
      { restaurant_id: "a", menu_item_id: null, name: "x", qty: 1, ...ready },
      { restaurant_id: "b", menu_item_id: null, name: "x", qty: 4, prepared: 4, prep_minutes: 20 },
    ],
    courseProgress: [
      { outlet_id: "b", status: "certified" },
      { outlet_id: "b", status: "in_progress" },
    ],
  });
  expect(standings.map(({ outlet: { id }, composite }) => [id, composite])).toEqual([
    ["b", 93.5],
    ["a", 64.7],
  ]);
});
