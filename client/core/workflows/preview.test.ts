/*
 * Checks the sample walk and the change list against the exact sentences that staff would read.
 * Both tests start from journeys built out of settings, alter them with the editing functions, and
 * pass the result to the preview functions. Because wording, order and number of lines are
 * compared, a changed label in the step catalogue can fail here too.
 */
import { expect, test } from "vitest";
import { setPaymentTiming, setStepEnabled } from "./editing";
import { workflowsFromSettings } from "./journeys";
import { describeWorkflowChanges, simulateSampleOrder } from "./preview";

const defaults = workflowsFromSettings(undefined);

test("a sample order walks through the steps that are on", () => {
  const walk = simulateSampleOrder(defaults, "dine_in");
  // Ten default dine-in steps less waiter_confirm, which is off; this puts the kitchen at index 4.
  expect(walk).toHaveLength(9);
  expect(walk[4]?.transition).toBe(
    'Kitchen finishes "Kitchen prepares", then the order moves to "Food is served".',
  );
  expect(walk.at(-1)?.transition).toBe('"Guest leaves" is the last step — the order is complete.');

  const withoutServing = simulateSampleOrder(
    setStepEnabled(defaults, "dine_in", "serving", false),
    "dine_in",
  );
  expect(withoutServing[4]?.previews.kitchen).toMatch(
    /Ready completes the ticket \(no Served step\)\.$/,
  );
  // Paying first moves billing ahead of the kitchen, hence cashier text at index 1 and kitchen
  // text at 2.
  const takeaway = simulateSampleOrder(
    setPaymentTiming(defaults, "takeaway", "pay_first"),
    "takeaway",
  );
  expect(takeaway[1]?.previews.cashier).toContain("Take payment & send");
  expect(takeaway[2]?.previews.kitchen).not.toContain("no Served step");
});

test("says what publishing changes on which screen, and nothing of mere information", () => {
  const before = workflowsFromSettings({ kitchen_flow: { late_minutes: 15 } });
  let after = workflowsFromSettings({ kitchen_flow: { late_minutes: 20, sound_alerts: false } });
  after = setStepEnabled(after, "dine_in", "waiter_confirm", true);
  after = setStepEnabled(after, "dine_in", "seating", false);
  after = setPaymentTiming(after, "dine_in", "pay_first");
  // Both steps get new minutes, but only serving has a floor reminder, so the valet change must
  // stay silent, as must switching off seating.
  after.dine_in = after.dine_in.map((step) => {
    return step.id === "serving" || step.id === "valet"
      ? { ...step, alert_timeout_minutes: 7 }
      : step;
  });
  // The expected order is steps in journey order, then payment timing, then kitchen settings.
  expect(
    describeWorkflowChanges(before, after).map(({ screen, text }) => `${screen} ${text}`),
  ).toEqual([
    'floor Dine-in: "Waiter checks QR orders" turned ON — An approval queue shows QR orders waiting for a waiter.',
    'pos Dine-in: "Waiter checks QR orders" turned ON — QR items wait on the order as "Needs approval" until sent.',
    'guest Dine-in: "Waiter checks QR orders" turned ON — Guests are told a waiter will confirm their order.',
    'floor Dine-in: "Food is served" reminder now after 7 min.',
    'pos Dine-in: payment changes to "Pay when ordering".',
    'kds Kitchen screen: "Late" after → 20 min.',
    "kds Kitchen screen: sound alerts → off.",
  ]);
});
