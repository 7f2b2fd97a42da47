/*
 * Checks the chain's totals and the ranking of outlets against one small set of records. The
 * records mix rows that stand for several bills, members or reviews with plain rows that count as
 * one, and include missing values.
 */
import { expect, test } from "vitest";
import { computeNetworkKpis, type NetworkRecords, rankOutlets } from "./network";

/**
 * Without a model the policies are null, which covers an outlet whose terms were never set; the
 * expected counts put it with the franchisees.
 */
const outlet = (id: string, ownership_model?: string) => ({
  id,
  name: id,
  franchise_policies: ownership_model ? { ownership_model } : null,
});
/**
 * Holds just the fields that the calculations read, hence the cast. The order of "gone" belongs to
 * no listed outlet, and the cancelled one must not count anywhere.
 */
const records = {
  outlets: [outlet("a", "COCO"), outlet("b", "FOCO"), outlet("c")],
  outletOrders: [
    // Three bills added up by the database, and plain ones.
    { restaurant_id: "a", total: 300, channel: "dine_in", status: "paid", orders: 3 },
    { restaurant_id: "b", total: 50, channel: "direct_online", status: "paid" },
    { restaurant_id: "gone", total: 20, channel: null, status: "paid" },
    { restaurant_id: "c", total: 999, channel: "qr", status: "cancelled" },
  ],
  outletCustomers: [
    { restaurant_id: "a", points: 40, members: 7 },
    { restaurant_id: "b", points: null },
  ],
  supplyOrders: [{ status: "submitted" }, { status: "dispatched" }],
  invoices: [
    { status: "overdue", total_amount: 10 },
    { status: "paid", total_amount: 5 },
  ],
  audits: [
    { franchisee_id: "b", overall_score: 91 },
    { franchisee_id: "b", overall_score: 60 },
  ],
  capaActions: [{ franchisee_id: "b", status: "outlet_resolved" }],
  feedback: [
    { restaurant_id: "a", rating: 5, reviews: 3 },
    { restaurant_id: "b", rating: 1 },
  ],
} as unknown as NetworkRecords;

test("the chain's figures count what a row stands for", () => {
  // Sales are 300 + 50 + 20 = 370 from 3 + 1 + 1 = 5 bills. The order without a channel joins
  // dine_in, giving 320, and direct_online lands in delivery. The rating is weighted: (5 × 3 + 1)
  // / 4 = 4.0.
  expect(computeNetworkKpis(records)).toEqual({
    totalSales: 370,
    totalOrders: 5,
    cocoSales: 300,
    fofoSales: 70,
    cocoCount: 1,
    fofoCount: 2,
    channels: { dine_in: 320, takeaway: 0, qr: 0, delivery: 50 },
    openReceivables: 10,
    collectedFees: 5,
    pendingPos: 1,
    openCapas: 1,
    avgGuestRating: "4.0",
    totalLoyaltyMembers: 8,
    totalPointsCirculating: 40,
  });
  // Without reviews there is no average to show, so a dash is expected and not 0.0.
  expect(computeNetworkKpis({ ...records, feedback: [] }).avgGuestRating).toBe("—");
});

test("outlets rank by sales, each with its newest audit", () => {
  const ranked = rankOutlets(records);
  // The first ticket is 300 / 3 bills = 100. Outlet c has just a cancelled order, so its average
  // is 0 and not NaN.
  expect(ranked.map((one) => [one.outlet.id, one.avgTicket])).toEqual([
    ["a", 100],
    ["b", 50],
    ["c", 0],
  ]);
  // Two audits exist for b, and the one that stands first in the list is expected.
  expect(ranked[1]).toMatchObject({ latestAudit: { overall_score: 91 }, openCapas: 1 });
});
