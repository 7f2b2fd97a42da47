/*
 * Edits the order and the on/off state of each service's steps, finds sequences that can't work
 * and repairs them. Edits return new workflows and leave the given ones alone. Validation returns
 * issues that each carry their own repair function, built on the same edit functions;
 * autoRepairWorkflows applies the first issue's repair, validates again and goes on. Positions
 * count steps that are switched off too, so a check that cares about the state asks for it
 * separately.
 */
import {
  isPayFirst,
  kitchenFlowKeysOf,
  normaliseServiceSteps,
  normaliseWorkflows,
  paymentTiming,
} from "./journeys";
import {
  SERVICE_LABELS,
  SERVICE_TYPES,
  type ServiceType,
  type ServiceWorkflows,
  stepName,
  type WorkflowStep,
  workflowStepInfo,
} from "./steps";

/**
 * The ids are what applyWorkflowPreset compares with. Fine dining appears in none of its rules, so
 * it amounts to the default journeys plus the settings that are kept.
 */
export const WORKFLOW_PRESETS = [
  {
    id: "fine_dining",
    label: "Fine dining",
    icon: "loyalty",
    detail: "Valet, host greeting, table service, pay at the end.",
  },
  {
    id: "casual",
    label: "Casual dining",
    icon: "tables",
    detail: "No valet. Seat, order, serve, pay at the end.",
  },
  {
    id: "express",
    label: "Express / counter",
    icon: "qr",
    detail: "Order and pay at the counter first; no valet or host.",
  },
] as const;

/**
 * Works on the workflows it is handed, not on those that were validated, so a repair still fits
 * after other edits.
 */
type Repair = (workflows: ServiceWorkflows) => ServiceWorkflows;

export type WorkflowIssue = {
  /**
   * Service and fault joined by a colon, such as "takeaway:duplicate"; at most one issue per id
   * comes out of a validation.
   */
  id: string;
  service: ServiceType;
  /** Errors block publishing, warnings only advise. */
  severity: "error" | "warning";
  title: string;
  explain: string;
  repairLabel: string;
  repair: Repair;
};

/** `pickPosition` sees the list without the step that moves. */
export function moveStepTo(
  workflows: ServiceWorkflows,
  service: ServiceType,
  id: string,
  pickPosition: (others: WorkflowStep[]) => number,
): ServiceWorkflows {
  const from = position(workflows[service], id);
  const step = workflows[service][from];
  // An unknown id has position -1 and so no step. The same object comes back, and the preset isn't
  // marked as custom.
  if (!step) return workflows;
  const others = workflows[service].toSpliced(from, 1);
  // Keeps the position within the list, so a picker may return -1 for a step it didn't find; the
  // moved step then goes first.
  const to = Math.min(Math.max(pickPosition(others), 0), others.length);
  return { ...workflows, active_preset: "custom", [service]: others.toSpliced(to, 0, step) };
}

export function setStepEnabled(
  workflows: ServiceWorkflows,
  service: ServiceType,
  id: string,
  enabled: boolean,
): ServiceWorkflows {
  const steps = workflows[service].map((step) => (step.id === id ? { ...step, enabled } : step));
  return { ...workflows, active_preset: "custom", [service]: steps };
}

export function setPaymentTiming(
  workflows: ServiceWorkflows,
  service: ServiceType,
  timing: string,
): ServiceWorkflows {
  return moveStepTo(workflows, service, "billing", (others) => {
    // Positions are counted without billing. Inserting at the kitchen's index therefore puts
    // payment directly before the kitchen, and `kitchen + 1` directly after it.
    const kitchen = position(others, "kitchen");
    const before = (...ids: string[]) => others.findIndex(({ id }) => ids.includes(id));
    if (timing === "pay_first" || timing === "prepaid") return kitchen;
    if (timing === "pay_on_pickup") return before("pickup") >= 0 ? before("pickup") : kitchen + 1;
    if (timing === "cash_on_delivery")
      return before("delivered") >= 0 ? before("delivered") : others.length;
    // Finds whichever of the two comes first in the list, so payment precedes both.
    const leaving = before("car_retrieval", "departure");
    // A leaving step that wrongly stands before the kitchen must not pull payment there as well.
    // With valet, car_retrieval, ordering, kitchen the indexes are 1 and 3, so billing goes to 4.
    return leaving < 0 ? others.length : Math.max(leaving, kitchen + 1);
  });
}

/** Every sequence that can't work or is unlikely to be meant, each with its repair. */
export function validateWorkflows(workflows: ServiceWorkflows): WorkflowIssue[] {
  // The order matters to autoRepairWorkflows, which takes the first issue: within a service,
  // doubled and missing steps are settled before positions are judged.
  return SERVICE_TYPES.flatMap((service) => [
    ...missingAndRepeatedSteps(workflows, service),
    ...misplacedSteps(workflows, service),
    ...(service === "dine_in" ? dineInProblems(workflows) : []),
  ]);
}

export function hasWorkflowErrors(workflows: ServiceWorkflows): boolean {
  return validateWorkflows(workflows).some(({ severity }) => severity === "error");
}

/** One repair can uncover the next problem, so they are applied one after another. */
export function autoRepairWorkflows(workflows: ServiceWorkflows): ServiceWorkflows {
  let repaired = workflows;
  // The limit ends the loop even if two repairs keep undoing each other; the result may then still
  // have issues. Warnings are repaired like errors.
  for (let pass = 0; pass < 10; pass++) {
    const [issue] = validateWorkflows(repaired);
    if (!issue) break;
    repaired = issue.repair(repaired);
  }
  return repaired;
}

/** Starts afresh, but the kitchen's settings and the waiter's check stay as the restaurant has them. */
export function applyWorkflowPreset(preset: string, current: ServiceWorkflows): ServiceWorkflows {
  const find = (id: string) => current.dine_in.find((step) => step.id === id);
  const kitchen = find("kitchen");
  let next = normaliseWorkflows(undefined);
  next = {
    ...next,
    dine_in: next.dine_in.map((step) => {
      // Only the kitchen's own settings are copied, not its name or whether it is on.
      if (step.id === "kitchen" && kitchen) return { ...step, ...kitchenFlowKeysOf(kitchen) };
      return step.id === "waiter_confirm"
        ? { ...step, enabled: find(step.id)?.enabled ?? false }
        : step;
    }),
  };
  const off: Record<string, string[]> = {
    casual: ["valet", "car_retrieval"],
    express: ["valet", "arrival", "car_retrieval", "serving"],
  };
  // The own-property check keeps a name like "constructor" from finding something inherited. A
  // preset that isn't listed turns nothing off.
  for (const id of (Object.hasOwn(off, preset) && off[preset]) || [])
    next = setStepEnabled(next, "dine_in", id, false);
  if (preset === "express") {
    next = setPaymentTiming(next, "dine_in", "pay_first");
    next = setPaymentTiming(next, "takeaway", "pay_first");
  }
  // Has to come last, because both helpers above set the preset to "custom".
  return { ...next, active_preset: preset };
}

function missingAndRepeatedSteps(
  workflows: ServiceWorkflows,
  service: ServiceType,
): WorkflowIssue[] {
  const steps = workflows[service];
  const label = SERVICE_LABELS[service];
  const issues: WorkflowIssue[] = [];

  // `position` finds the first step with an id, so a later index means a repeat: in ordering,
  // seating, seating the last has index 2 but position 1.
  const repeated = steps.find(({ id }, index) => position(steps, id) < index);
  if (repeated) {
    issues.push({
      id: `${service}:duplicate`,
      service,
      severity: "error",
      title: `${label}: a step appears twice`,
      explain: `"${nameOf(steps, repeated.id)}" is listed more than once, so staff would see it twice.`,
      repairLabel: "Remove the duplicate",
      // Keeps the first of each id. This clears all repeats at once, not only the one named in the
      // message.
      repair: (draft) => ({
        ...draft,
        [service]: draft[service].filter(({ id }, index) => position(draft[service], id) === index),
      }),
    });
  }
  for (const id of ["ordering", "kitchen", "billing"]) {
    // A step that is absent gives undefined here and is reported just like one that is switched
    // off.
    if (steps[position(steps, id)]?.enabled) continue;
    issues.push({
      id: `${service}:required:${id}`,
      service,
      severity: "error",
      title: `${label}: "${workflowStepInfo(id).defaultName}" is missing`,
      explain: "Every order has to be taken, cooked and paid, so this step cannot be switched off.",
      repairLabel: "Turn it back on",
      // Normalising first puts an absent step back in its place; only then is there something to
      // switch on.
      repair: (draft) => ({
        ...draft,
        [service]: normaliseServiceSteps(service, draft[service]).map((step) =>
          step.id === id ? { ...step, enabled: true } : step,
        ),
      }),
    });
  }
  return issues;
}

/**
 * Compares the steps in pairs. Each repair moves a single step, and the next validation judges the
 * new order afresh.
 */
function misplacedSteps(workflows: ServiceWorkflows, service: ServiceType): WorkflowIssue[] {
  const steps = workflows[service];
  const label = SERVICE_LABELS[service];
  const name = (id: string) => nameOf(steps, id);
  const isOn = (id: string) => Boolean(steps[position(steps, id)]?.enabled);
  /** Whether both are there and stand in this order. */
  const isBefore = (first: string, second: string) =>
    position(steps, first) >= 0 && position(steps, first) < position(steps, second);
  // Prepares a move without doing it: the position is picked when the repair runs, from the draft
  // of that moment.
  const move =
    (id: string, pickPosition: (others: WorkflowStep[]) => number): Repair =>
    (draft) =>
      moveStepTo(draft, service, id, pickPosition);
  const issues: WorkflowIssue[] = [];
  const add = (issue: Omit<WorkflowIssue, "service">) => issues.push({ ...issue, service });

  // Applies even if a step is off. The repair puts the kitchen behind the waiter's check too if
  // that comes later than the order: with others at ordering 0 and waiter_confirm 1 it goes to 2.
  // Right after the order would only raise the next issue.
  if (isBefore("kitchen", "ordering")) {
    add({
      id: `${service}:kitchen-before-order`,
      severity: "error",
      title: `${label}: kitchen starts before the order is taken`,
      explain: "The kitchen cannot cook something nobody has ordered yet.",
      repairLabel: 'Move "Kitchen" after "Order"',
      repair: move(
        "kitchen",
        (others) => Math.max(position(others, "waiter_confirm"), position(others, "ordering")) + 1,
      ),
    });
  }
  for (const id of ["valet", "arrival", "seating"]) {
    // `isBefore` also requires ordering to be present, so the repair has a position to aim at.
    if (!isOn(id) || !isBefore("ordering", id)) continue;
    add({
      id: `${service}:${id}-after-order`,
      severity: "warning",
      title: `${label}: "${name(id)}" happens after ordering`,
      explain: "Guests normally arrive and sit down before they order.",
      repairLabel: `Move "${name(id)}" before ordering`,
      repair: move(id, (others) => position(others, "ordering")),
    });
  }
  if (
    isOn("waiter_confirm") &&
    (isBefore("waiter_confirm", "ordering") || isBefore("kitchen", "waiter_confirm"))
  ) {
    add({
      id: `${service}:confirm-position`,
      severity: "error",
      title: `${label}: the waiter check is in the wrong place`,
      explain:
        "The waiter must check a QR order after the guest orders and before the kitchen sees it.",
      repairLabel: 'Move it right after "Order"',
      repair: move("waiter_confirm", (others) => position(others, "ordering") + 1),
    });
  }
  for (const id of ["serving", "pickup", "rider_dispatch", "delivered"]) {
    if (!isOn(id) || !isBefore(id, "kitchen")) continue;
    add({
      id: `${service}:${id}-before-kitchen`,
      severity: "error",
      title: `${label}: "${name(id)}" happens before the food is cooked`,
      explain: "Food can only be served or handed over after the kitchen has prepared it.",
      repairLabel: `Move "${name(id)}" after the kitchen`,
      repair: move(id, (others) => position(others, "kitchen") + 1),
    });
  }
  // Looks at the order alone, so it is reported even while both steps are off.
  if (isBefore("delivered", "rider_dispatch")) {
    add({
      id: `${service}:delivered-before-dispatch`,
      severity: "error",
      title: `${label}: delivered before the rider picks up`,
      explain: "An order cannot be delivered before the rider has collected it.",
      repairLabel: 'Put "Rider picks up" first',
      repair: move("delivered", (others) => position(others, "rider_dispatch") + 1),
    });
  }
  for (const id of HAND_OVER_STEPS[service]) {
    // Usually billing moves ahead of the step. If the step stands before the kitchen, it goes to
    // the end instead: in departure, ordering, kitchen, billing, moving billing would put payment
    // before ordering.
    if (!isOn(id) || !isBefore(id, "billing")) continue;
    // Paying before this step would mean paying before the order: the step itself is in the wrong place.
    const isTooEarly = isBefore(id, "kitchen");
    add({
      id: `${service}:pay-after-${id}`,
      severity: "error",
      title: `${label}: payment comes after "${name(id)}"`,
      explain:
        id === "car_retrieval"
          ? "The car would be handed back before the bill is paid."
          : "The guest would already have left with the food before paying.",
      repairLabel: isTooEarly
        ? `Move "${name(id)}" to the end`
        : `Take payment before "${name(id)}"`,
      repair: isTooEarly
        ? move(id, (others) => others.length)
        : move("billing", (others) => position(others, id)),
    });
  }
  return issues;
}

/**
 * Steps at which the guest leaves or the food or car is handed over, so payment has to come
 * earlier.
 */
const HAND_OVER_STEPS: Record<ServiceType, string[]> = {
  dine_in: ["car_retrieval", "departure"],
  takeaway: ["pickup"],
  delivery: ["delivered"],
};

function dineInProblems(workflows: ServiceWorkflows): WorkflowIssue[] {
  const service = "dine_in";
  const steps = workflows.dine_in;
  const at = (id: string) => position(steps, id);
  // An absent step isn't off in this sense, because undefined is not false.
  const isOff = (id: string) => steps[at(id)]?.enabled === false;
  const issues: WorkflowIssue[] = [];

  if (
    paymentTiming(workflows, service) === "pay_first" &&
    (at("ordering") < 0 || at("billing") < at("ordering"))
  ) {
    issues.push({
      id: "dine_in:pay-before-order",
      service,
      severity: "error",
      title: "Dine-in: payment before the order is taken",
      explain: "Guests cannot pay for an order that does not exist yet.",
      repairLabel: "Move payment right before the kitchen",
      // Lands after ordering, because a kitchen that stands before the order is reported, and so
      // repaired, earlier.
      repair: (draft) => setPaymentTiming(draft, service, "pay_first"),
    });
  }
  if (isPayFirst(workflows, service) && isOff("waiter_confirm")) {
    issues.push({
      id: "dine_in:qr-skips-payment",
      service,
      severity: "warning",
      title: "Dine-in: QR orders skip the pay-first step",
      explain:
        'Orders the guest places from the table QR go straight to the kitchen, so they are paid at the end. Turn on "Waiter checks QR orders" so a waiter can take payment first.',
      repairLabel: "Turn on the waiter check",
      repair: (draft) => setStepEnabled(draft, service, "waiter_confirm", true),
    });
  }
  // An absent valet step counts as not on, so car return alone raises this too.
  if (steps[at("car_retrieval")]?.enabled && !steps[at("valet")]?.enabled) {
    issues.push({
      id: "dine_in:retrieval-without-valet",
      service,
      severity: "warning",
      title: "Dine-in: car return is on but valet parking is off",
      explain: 'Guests could be offered "Call my car" even though valet never parked it.',
      repairLabel: 'Turn off "Valet returns the car"',
      repair: (draft) => setStepEnabled(draft, service, "car_retrieval", false),
    });
  }
  // Without a valet step its position is -1, and the comparison fails as it should.
  if (at("car_retrieval") >= 0 && at("car_retrieval") < at("valet")) {
    issues.push({
      id: "dine_in:retrieval-before-valet",
      service,
      severity: "error",
      title: "Dine-in: car is returned before it is parked",
      explain: "The car can only be brought back after valet has parked it.",
      repairLabel: "Move car return to the end",
      repair: (draft) =>
        moveStepTo(draft, service, "car_retrieval", (others) => {
          // The car comes back just before the guest departs, or last if there is no departure
          // step.
          const departure = position(others, "departure");
          return departure >= 0 ? departure : others.length;
        }),
    });
  }
  return issues;
}

/**
 * Gives the first match, or -1. Reading the list at -1 yields undefined, which the callers rely
 * on.
 */
function position(steps: readonly WorkflowStep[], id: string): number {
  return steps.findIndex((step) => step.id === id);
}

function nameOf(steps: readonly WorkflowStep[], id: string): string {
  const step = steps[position(steps, id)];
  return step ? stepName(step) : workflowStepInfo(id).defaultName;
}
