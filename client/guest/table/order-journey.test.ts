/*
 * Checks how the state of an order's lines, its payment and the guest's car become the journey he
 * follows. `order` builds a bill from short texts such as "2 ready", so each row of a table reads
 * as one situation. The tests then compare the overall status, the ticked steps and the current
 * step. The workflows are those that empty settings give.
 */
import { expect, test } from "vitest";
import { workflowsFromSettings } from "../../core/workflows/journeys";
import { isFoodOnItsWay, journeyStatus, trackOrder } from "./order-journey";
import type { TableOrder } from "./queries";

const DUE = { balance: 100, paid: 0 };
const PAID = { balance: 0, paid: 100 };
/** Each line's state, after the number of its round where there are several. */
const order = (status: string, sums: typeof DUE, lines: string[]) => {
  const items = lines.map((line) => {
    // Reversed, so the state comes first whether or not a round is given: "1 ready" gives ready
    // and "1", while "new" gives an empty round. The round stands in for the time of sending,
    // which is only compared as text.
    const [state, round = ""] = line.split(" ").reverse();
    return { status: state, sent_at: round };
  });
  return { status, ...sums, items } as TableOrder;
};

// Among lines neither served nor void, only the latest round decides: with "1 preparing" and "2
// ready" the order is ready, but with "1 preparing" and "2 served" round 1 is the latest still
// open. Drafts come before everything, and food before the bill. A balance of 0 with nothing paid
// isn't paid.
test.each([
  ["placed", DUE, ["new", "served"], "preparing"],
  ["placed", DUE, ["preparing", "draft"], "awaiting_confirmation"],
  ["placed", DUE, ["ready", "new"], "ready"],
  ["placed", DUE, ["served", "served"], "served"],
  ["placed", DUE, ["1 ready", "2 new"], "preparing"],
  ["placed", DUE, ["1 preparing", "2 ready"], "ready"],
  ["placed", DUE, ["1 preparing", "2 served"], "preparing"],
  ["bill_requested", DUE, ["served", "served"], "bill_requested"],
  ["bill_requested", DUE, ["served", "preparing"], "preparing"],
  ["placed", PAID, ["served"], "paid"],
  ["paid", PAID, ["served", "new"], "preparing"],
  ["served", { balance: 0, paid: 0 }, ["served"], "served"],
])("an order that is %s with %o and lines %j is %s", (status, sums, lines, journey) => {
  expect(journeyStatus(order(status, sums, lines))).toBe(journey);
});

// Steps are ticked by what is true, not by their place in the row: a bill paid early is ticked
// while the kitchen is still at work, and one ready dish doesn't tick the kitchen while another is
// new.
test.each([
  { bill: order("bill_requested", DUE, ["served", "new"]), ticks: "Guest orders" },
  { bill: order("placed", DUE, ["ready", "new"]), ticks: "Guest orders" },
  {
    bill: order("bill_requested", DUE, ["served"]),
    ticks: "Guest orders, Kitchen prepares, Food is served",
  },
  { bill: order("paid", PAID, ["new"]), ticks: "Guest orders, Bill is paid" },
  {
    bill: order("paid", PAID, ["served"]),
    ticks: "Guest orders, Kitchen prepares, Food is served, Bill is paid",
  },
])("a $bill.status order with lines $bill.items ticks $ticks", ({ bill, ticks }) => {
  const { steps } = trackOrder(bill, workflowsFromSettings({}));
  const done = steps.filter(({ isDone }) => isDone);
  expect(done.map(({ name }) => name).join(", ")).toBe(ticks);
  // Without a car, the valet's steps are left out.
  expect(steps.map(({ key }) => key)).toEqual(["ordering", "kitchen", "serving", "billing"]);
});

// The limit is 40 minutes, so 10 are within it and 50 are past it; a served dish isn't awaited at
// any age.
test.each([
  ["preparing", 10, true],
  ["served", 10, false],
  ["new", 50, false],
])("a dish that is %s after %i minutes is awaited: %s", (status, minutes, isAwaited) => {
  const now = Date.parse("2026-03-01T20:00:00Z");
  const sent_at = new Date(now - minutes * 60_000).toISOString();
  // An ISO time has no spaces, so it can take the place of the round.
  const { items } = order("paid", PAID, [`${sent_at} ${status}`]);
  expect(isFoodOnItsWay({ items }, now)).toBe(isAwaited);
});

test.each([
  ["requested", ["new"], "Guest orders", "Kitchen prepares"],
  ["parked", ["new"], "Valet takes the car, Guest orders", "Kitchen prepares"],
  [
    "retrieval_requested",
    ["served"],
    "Valet takes the car, Guest orders, Kitchen prepares, Food is served, Bill is paid",
    "Your car comes",
  ],
])("a guest whose car is %s follows it as well", (car, lines, ticks, now) => {
  const workflows = workflowsFromSettings({});
  // A name of its own makes the last step easy to recognise in the results.
  const own = workflows.dine_in.map((step) =>
    step.id === "car_retrieval" ? { ...step, name: "Your car comes" } : step,
  );
  // The car is the current step only once the guest has eaten and paid, so that row alone gets a
  // paid bill.
  const sums = now === "Your car comes" ? PAID : DUE;
  const { steps, current } = trackOrder(
    order(sums === PAID ? "paid" : "placed", sums, lines),
    { ...workflows, dine_in: own },
    car,
  );
  const done = steps.filter(({ isDone }) => isDone);
  expect(done.map(({ name }) => name).join(", ")).toBe(ticks);
  // Exactly one step is current, and it is the one returned as `current`.
  expect([current?.name, steps.filter(({ isCurrent }) => isCurrent).length]).toEqual([now, 1]);
  expect([steps[0]?.key, steps.at(-1)?.key]).toEqual(["valet", "car_retrieval"]);
  // The text of the last step invites the guest to call his car, so it is empty once he has.
  expect(Boolean(steps.at(-1)?.guestText)).toBe(car !== "retrieval_requested");
});
