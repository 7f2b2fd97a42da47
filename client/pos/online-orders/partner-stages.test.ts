/*
 * Checks the counting, the filtering and the overdue rule of partner-stages with small made-up
 * orders that carry just channel, status and meta.
 */
import { expect, test } from "vitest";
import { countPartnerOrders, filterPartnerOrders, isOverdue } from "./partner-stages";

const order = (channel: string, status: string, meta = {}) => ({ channel, status, meta });
/**
 * Two of the five are active, the placed and the ready one; paid and served are neither active nor
 * cancelled.
 */
const orders = [
  order("swiggy", "placed"),
  order("zomato", "ready"),
  order("zomato", "cancelled"),
  order("swiggy", "paid"),
  order("ubereats", "served"),
];

test("badges count what is active, whatever is chosen", () => {
  const counts = countPartnerOrders(orders);
  expect([counts.active, counts.cancelled]).toEqual([2, 1]);
  // Zomato counts 1 because its cancelled order is left out, and Uber Eats 0 because its one order
  // is served.
  expect([counts.of("all"), counts.of("zomato"), counts.of("ubereats")]).toEqual([2, 1, 0]);
});

test.each([
  { tab: "all", stage: "active", shown: ["placed", "ready"] },
  { tab: "zomato", stage: "all", shown: ["ready", "cancelled"] },
  { tab: "swiggy", stage: "ready", shown: [] },
] as const)("$tab, $stage", ({ tab, stage, shown }) => {
  expect(filterPartnerOrders(orders, tab, stage).map(({ status }) => status)).toEqual(shown);
});

test("a rider waits for food that is late, not for what is ready or has no time", () => {
  const now = Date.parse("2030-01-01T10:00:00Z");
  // One minute before now, so the status alone decides between the first two cases.
  const late = { target_ready_at: "2030-01-01T09:59:00Z" };
  expect(isOverdue(order("swiggy", "preparing", late), now)).toBe(true);
  expect(isOverdue(order("swiggy", "ready", late), now)).toBe(false);
  expect(isOverdue(order("swiggy", "placed"), now)).toBe(false);
});
