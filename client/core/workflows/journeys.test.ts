/*
 * Checks how stored settings become journeys, how edited journeys become a settings patch, and
 * which step an order is at. Most cases go through workflowsFromSettings, so they test the reading
 * of settings together with the question asked of the result.
 */
import { expect, test } from "vitest";
import {
  buildWorkflowSettingsPatch,
  currentWorkflowStep,
  guestVisibleSteps,
  isStepEnabled,
  normaliseServiceSteps,
  serviceOfOrder,
  stepReminderMinutes,
  workflowsFromSettings,
} from "./journeys";
import type { ServiceType, WorkflowStep } from "./steps";

/**
 * Switched on and without a name unless `more` says otherwise.
 */
const step = (id: string, more: Partial<WorkflowStep> = {}): WorkflowStep => ({
  id,
  name: "",
  enabled: true,
  ...more,
});
const ids = (steps: readonly { id: string }[]) => steps.map(({ id }) => id).join(" ");

// Absent required steps are filled in, while the stored order stays even if it makes no sense:
// kitchen before ordering is kept, and billing goes in after the kitchen. A repeated step or one
// with an empty id is dropped, and an unknown one like "toast" is kept.
test.each<{ service: ServiceType; stored: WorkflowStep[]; read: string }>([
  {
    service: "dine_in",
    stored: [
      step("ordering"),
      step("kitchen"),
      step("serving", { enabled: false }),
      step("departure"),
    ],
    read: "ordering waiter_confirm kitchen serving billing departure",
  },
  {
    service: "takeaway",
    stored: [step("kitchen"), step("ordering")],
    read: "kitchen billing ordering",
  },
  { service: "takeaway", stored: [step("toast")], read: "ordering kitchen billing toast" },
  {
    service: "delivery",
    stored: [step("ordering"), step("kitchen"), step("kitchen"), step("billing"), step("")],
    read: "ordering kitchen billing",
  },
])("$service reads as $read", ({ service, stored, read }) => {
  expect(ids(normaliseServiceSteps(service, stored))).toBe(read);
});

test("the QR rules and the kitchen's settings decide, whatever the stored journey says", () => {
  const dineIn = [
    step("ordering"),
    step("waiter_confirm", { enabled: false }),
    step("kitchen", { warn_minutes: 99 }),
  ];
  // These contradict the stored journey on purpose: the check is off there but required here,
  // serving is on there but not shown here.
  const settings = {
    workflows: { dine_in: [...dineIn, step("serving")] },
    qr: { require_confirmation: true },
    kitchen_flow: { show_served_step: false, warn_minutes: 5 },
  };
  const workflows = workflowsFromSettings(settings);
  // The question uses the key "order_review", although the stored step's id is "waiter_confirm";
  // "served" likewise stands for "serving".
  expect(isStepEnabled(workflows, "dine_in", "order_review")).toBe(true);
  expect(isStepEnabled(workflows, "dine_in", "served")).toBe(false);
  expect(workflows.takeaway.find(({ id }) => id === "kitchen")).toMatchObject({ warn_minutes: 5 });
});

test("publishing sends only what the journeys changed elsewhere", () => {
  const settings = { kitchen_flow: { warn_minutes: 5 } };
  const workflows = workflowsFromSettings(settings);
  const patch = buildWorkflowSettingsPatch(settings, workflows);
  expect(Object.keys(patch)).toEqual(["workflows"]);
  // The kitchen's settings have their own place, so a copy inside the journeys could later
  // disagree with it.
  expect(JSON.stringify(patch)).not.toContain("warn_minutes");

  const edited = workflows.dine_in.map((step) => {
    if (step.id === "serving") return { ...step, enabled: false };
    return step.id === "waiter_confirm" ? { ...step, enabled: true } : step;
  });
  // Switching these two steps has to reach the settings that decide about them, or the next
  // reading would undo the edit.
  expect(buildWorkflowSettingsPatch(settings, { ...workflows, dine_in: edited })).toMatchObject({
    kitchen_flow: { show_served_step: false },
    qr: { require_confirmation: true },
  });
});

// The same status can mean another step: "ready" waits for serving, but goes straight to billing
// when the served step is hidden. A cancelled order is at no step.
test.each([
  ["seated", {}, "seating"],
  ["awaiting_confirmation", {}, "ordering"],
  ["preparing", {}, "kitchen"],
  ["ready", {}, "serving"],
  ["ready", { kitchen_flow: { show_served_step: false } }, "billing"],
  ["served", {}, "billing"],
  ["paid", {}, "car_retrieval"],
  ["departed", {}, "departure"],
  ["cancelled", {}, undefined],
])("a dine-in order that is %s with %o is at %s", (status, settings, key) => {
  expect(currentWorkflowStep(workflowsFromSettings(settings), "dine_in", status)?.key).toBe(key);
});

test("small questions", () => {
  const workflows = workflowsFromSettings({
    workflows: {
      takeaway: [
        step("ordering", { guest_text: " " }),
        step("billing", { alert_timeout_minutes: "7" as unknown as number }),
        step("kitchen", { alert_timeout_minutes: 0 }),
      ],
    },
  });
  // Ordering is hidden because its guest text is blank, yet the others keep their numbers 2 and 3
  // from the full journey.
  expect(guestVisibleSteps(workflows, "takeaway").map(({ number }) => number)).toEqual([2, 3]);
  // A number stored as text is still read as 7, whereas the kitchen's 0 means no reminder.
  expect(stepReminderMinutes(workflows, "takeaway", "payment")).toBe(7);
  expect(stepReminderMinutes(workflows, "takeaway", "kitchen")).toBeUndefined();
  // True because billing stands before the kitchen in this journey.
  expect(isStepEnabled(workflows, "takeaway", "pay_before_kitchen")).toBe(true);
  // A table outweighs the channel: a takeaway order that has one counts as dine-in.
  expect(serviceOfOrder({ channel: "takeaway", table_id: "t" })).toBe("dine_in");
  expect(serviceOfOrder({ channel: "swiggy" })).toBe("delivery");
});
