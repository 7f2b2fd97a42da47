/*
 * Checks the pure functions that edit a workflow draft, together with the step form that feeds
 * them. The form cases go the whole way round: stepFields fills the fields, the test changes some
 * as if they were typed, stepEdit makes an edit of them and applyStepEdit puts it into the draft.
 * The other cases cover moving steps, the kitchen's minutes, comparing drafts and naming a
 * version. All drafts start from what empty settings give.
 */
import { expect, test } from "vitest";
import { paymentTiming, workflowsFromSettings } from "../../../core/workflows/journeys";
import type { ServiceWorkflows } from "../../../core/workflows/steps";
import {
  applyStepEdit,
  moveStepBy,
  moveStepToIndex,
  publishSummary,
  toggleStep,
  workflowsEqual,
} from "./draft-changes";
import { stepEdit, stepFields, timingFault } from "./step-form";

const defaults = workflowsFromSettings({});
/**
 * One-letter ids let a test read the order as a string. B is off, to show that such a step still
 * takes up a place.
 */
const letters: ServiceWorkflows = {
  ...defaults,
  takeaway: [..."ABCD"].map((id) => ({ id, name: id, enabled: id !== "B" })),
};
const order = ({ takeaway }: ServiceWorkflows) => takeaway.map(({ id }) => id).join("");
const find = (workflows: ServiceWorkflows, id: string) =>
  workflows.dine_in.find((step) => step.id === id);

test("a step moves past its neighbours, also those that are off, and lands where it is dropped", () => {
  expect(order(moveStepBy(letters, "takeaway", "A", 1))).toBe("BACD");
  // A has no neighbour before it, so the very same object must come back: a copy would also have
  // been marked as a custom preset.
  expect(moveStepBy(letters, "takeaway", "A", -1)).toBe(letters);
  // The index counts without the moved step: A taken out leaves BCD, and place 2 there gives BCAD.
  expect(order(moveStepToIndex(letters, "takeaway", "A", 2))).toBe("BCAD");
  expect(order(moveStepToIndex(letters, "takeaway", "D", 1))).toBe("ADBC");
});

test("the kitchen's values go to every service, and its Served button follows the serving step", () => {
  const kitchen = defaults.takeaway.find(({ id }) => id === "kitchen");
  if (!kitchen) throw new Error("No kitchen");
  const fields = stepFields(defaults, "takeaway", kitchen);
  const typed = { ...fields, late: "30", kitchen: { ...fields.kitchen, show_served_step: false } };
  const edited = applyStepEdit(defaults, "takeaway", "kitchen", stepEdit("kitchen", typed));
  // The edit was made on takeaway, but find looks in dine-in, so this proves that the value was
  // copied across.
  expect(find(edited, "kitchen")?.late_minutes).toBe(30);
  expect(find(edited, "serving")?.enabled).toBe(false);

  const served = toggleStep(edited, "dine_in", "serving", true);
  expect(find(served, "kitchen")?.show_served_step).toBe(true);
});

test("a step keeps no field that was cleared, and an empty guest text hides it", () => {
  const billing = { ...find(defaults, "billing"), id: "billing", name: "Pay", enabled: true };
  const fields = stepFields(defaults, "dine_in", billing);
  const typed = {
    ...fields,
    name: " ",
    reminder: "",
    note: " ",
    guestText: "",
    timing: "pay_first",
  };
  const edited = applyStepEdit(defaults, "dine_in", "billing", stepEdit("billing", typed));
  expect(find(edited, "billing")).toEqual({
    id: "billing",
    name: "Bill is paid",
    icon: "💳",
    enabled: true,
    required: true,
    responsible_role: "cashier",
    guest_text: "",
  });
  // The timing is no field of the step, which is why it is missing above and is asked of the whole
  // draft here.
  expect(paymentTiming(edited, "dine_in")).toBe("pay_first");
});

test("a ticket is late only after it was due soon", () => {
  expect(timingFault({ warn: "8", late: "9" })).toBe("");
  expect(timingFault({ warn: "15", late: "15" })).toContain("(15) must be greater");
  // Blank minutes count as 1 each, and 1 is not greater than 1.
  expect(timingFault({ warn: "", late: "" })).toContain("(1) must be greater");
});

test("the order in which a database keeps a step's fields is no change", () => {
  const reversed = (value: object) => Object.fromEntries(Object.entries(value).reverse());
  const stored = { ...defaults, dine_in: defaults.dine_in.map(reversed) } as ServiceWorkflows;
  expect(workflowsEqual(defaults, stored)).toBe(true);
  expect(workflowsEqual(defaults, moveStepBy(defaults, "dine_in", "valet", 1))).toBe(false);
});

test("a version is named by its note, else by its first changes, else by the tab", () => {
  const change = (text: string) => ({ screen: "pos", service: "all", text }) as const;
  expect(publishSummary(" Weekend ", [change("A")], "dine_in")).toBe("Weekend");
  // Only the first two changes make the name, so C is left out.
  expect(publishSummary("", [change("A"), change("B"), change("C")], "dine_in")).toBe("A · B");
  expect(publishSummary(" ", [], "takeaway")).toBe("Updated Takeaway workflow");
});
