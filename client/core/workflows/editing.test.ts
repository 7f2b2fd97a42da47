/*
 * Checks the editor's repairs, presets and moves against journeys written as short strings of step
 * ids. `journey` turns such a string into workflows, `issues` lists the faults found and `ids`
 * writes the result back as a string to compare.
 */
import { expect, test } from "vitest";
import {
  applyWorkflowPreset,
  autoRepairWorkflows,
  hasWorkflowErrors,
  moveStepTo,
  setPaymentTiming,
  setStepEnabled,
  validateWorkflows,
} from "./editing";
import { workflowsFromSettings } from "./journeys";
import type { ServiceType, ServiceWorkflows } from "./steps";

const defaults = workflowsFromSettings(undefined);
const ids = (workflows: ServiceWorkflows, service: ServiceType) =>
  workflows[service].map(({ id }) => id).join(" ");
const issues = (workflows: ServiceWorkflows) => validateWorkflows(workflows).map(({ id }) => id);

/** The journey in this order; a step in brackets is off. */
function journey(service: ServiceType, order: string): ServiceWorkflows {
  const steps = order.split(" ").map((word) => {
    const id = word.replace(/[()]/g, "");
    const known = defaults[service].find((step) => step.id === id);
    // A known step keeps its default settings. The brackets make the word differ from the id,
    // which switches the step off.
    return { ...(known ?? { id, name: id }), enabled: word === id };
  });
  return { ...defaults, [service]: steps };
}

test("the default journeys have no fault", () => {
  expect(issues(defaults)).toEqual([]);
});

// Each row holds the service, the faulty order, the first issue expected and the order after
// repair. Some need several repairs: in the last one the second seating goes, billing is added,
// and then seating moves before ordering.
test.each<[ServiceType, string, string, string]>([
  [
    "takeaway",
    "kitchen ordering billing",
    "takeaway:kitchen-before-order",
    "ordering kitchen billing",
  ],
  [
    "takeaway",
    "ordering kitchen pickup billing",
    "takeaway:pay-after-pickup",
    "ordering kitchen billing pickup",
  ],
  [
    "delivery",
    "ordering kitchen billing (delivered) (rider_dispatch)",
    "delivery:delivered-before-dispatch",
    "ordering kitchen billing rider_dispatch delivered",
  ],
  [
    "dine_in",
    "ordering (waiter_confirm) kitchen billing departure seating",
    "dine_in:seating-after-order",
    "seating ordering waiter_confirm kitchen billing departure",
  ],
  [
    // Paying before the guest leaves would here mean paying before ordering, and back again.
    "dine_in",
    "valet car_retrieval departure ordering (waiter_confirm) kitchen serving billing",
    "dine_in:pay-after-car_retrieval",
    "valet ordering waiter_confirm kitchen serving billing car_retrieval departure",
  ],
  [
    "dine_in",
    "ordering seating seating (waiter_confirm) kitchen",
    "dine_in:duplicate",
    "seating ordering waiter_confirm kitchen billing",
  ],
])("%s: %s", (service, order, firstIssue, repaired) => {
  const draft = journey(service, order);
  // Only the first issue is compared, since that is the one the automatic repair takes up next.
  expect(issues(draft)[0]).toBe(firstIssue);
  const result = autoRepairWorkflows(draft);
  expect(issues(result)).toEqual([]);
  expect(ids(result, service)).toBe(repaired);
});

test("paying first without a waiter's check is a warning, not an error", () => {
  const payFirst = setPaymentTiming(defaults, "dine_in", "pay_first");
  expect(issues(payFirst)).toEqual(["dine_in:qr-skips-payment"]);
  expect(hasWorkflowErrors(payFirst)).toBe(false);
  // Going to paying first and back must restore the default order exactly.
  expect(ids(setPaymentTiming(payFirst, "dine_in", "pay_at_end"), "dine_in")).toBe(
    ids(defaults, "dine_in"),
  );
});

test("a preset keeps the kitchen's settings and the waiter's check, and drops every other edit", () => {
  const edited = workflowsFromSettings({
    kitchen_flow: { warn_minutes: 12 },
    qr: { require_confirmation: true },
  });
  const express = applyWorkflowPreset(
    "express",
    setStepEnabled(edited, "dine_in", "seating", false),
  );
  expect(express.active_preset).toBe("express");
  expect(ids(express, "takeaway")).toBe("ordering billing kitchen pickup");
  const on = express.dine_in.filter(({ enabled }) => enabled).map(({ id }) => id);
  // The waiter's check is on only because the edited settings asked for it, and billing now stands
  // before the kitchen.
  expect(on).toEqual(["seating", "ordering", "waiter_confirm", "billing", "kitchen", "departure"]);
  expect(express.dine_in.find(({ id }) => id === "kitchen")?.warn_minutes).toBe(12);
});

test("moving a step that isn't there changes nothing", () => {
  // `toBe` demands the very same object, not just an equal copy.
  expect(moveStepTo(defaults, "takeaway", "valet", () => 0)).toBe(defaults);
});
