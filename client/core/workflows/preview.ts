/*
 * Describes journeys in words for someone about to change them. One path walks a sample order
 * through the enabled steps of a service and gives, for each, what comes next and what each role
 * sees. The other compares two sets of journeys and lists the differences by screen: step by step,
 * then payment timing, then kitchen settings. Both are pure functions of the journeys passed in,
 * and both read kitchen settings from the dine-in kitchen step, so they expect journeys to which
 * the linked settings have been applied.
 */
import { enabledSteps, isPayFirst, PAYMENT_TIMING_OPTIONS, paymentTiming } from "./journeys";
import {
  isInformationalStep,
  SERVICE_LABELS,
  SERVICE_TYPES,
  type ServiceType,
  type ServiceWorkflows,
  stepName,
  stepView,
  WORKFLOW_ACTOR_LABELS,
  type WorkflowScreen,
  type WorkflowStep,
  type WorkflowStepView,
  workflowStepInfo,
} from "./steps";

type Previews = Record<"guest" | "waiter" | "kitchen" | "cashier" | "valet", string>;

export type SampleOrderStep = {
  step: WorkflowStepView;
  /** What happens when the step is finished. */
  transition: string;
  /** What each role's screen shows; empty where nothing changes. */
  previews: Previews;
};

/** Walks a sample order through a journey. */
export function simulateSampleOrder(
  workflows: ServiceWorkflows,
  service: ServiceType,
): SampleOrderStep[] {
  const steps = enabledSteps(workflows, service);
  // Worked out once for the whole walk, since the text of one step depends on others: billing on
  // its place before or after the kitchen, and the kitchen on whether serving is on. Only dine-in
  // has a Served step to miss, so takeaway and delivery never complete at Ready in this sense.
  const facts = {
    service,
    hasStartStep: kitchenStep(workflows)?.require_start_step ?? true,
    paysFirst: isPayFirst(workflows, service),
    completesAtReady: service === "dine_in" && !steps.some(({ id }) => id === "serving"),
  };
  return steps.map((step, index) => {
    const view = stepView(step, index + 1);
    // Undefined after the last enabled step, which selects the closing sentence. Steps that are
    // off were filtered out before, so the order is never said to move to one of them.
    const next = steps[index + 1];
    return {
      step: view,
      transition: next
        ? `${WORKFLOW_ACTOR_LABELS[view.actor]} finishes "${view.name}", then the order moves to "${stepName(next)}".`
        : `"${view.name}" is the last step — the order is complete.`,
      previews: {
        guest: view.guestText,
        waiter: "",
        kitchen: "",
        cashier: "",
        valet: "",
        ...staffPreviews(step.id, facts),
      },
    };
  });
}

type Facts = {
  service: ServiceType;
  hasStartStep: boolean;
  paysFirst: boolean;
  completesAtReady: boolean;
};

/**
 * Returns only the roles that have something to see at this step; the caller spreads the result
 * over a full record, so leaving a role out keeps its default there.
 */
function staffPreviews(id: string, facts: Facts): Partial<Previews> {
  const isDineIn = facts.service === "dine_in";
  switch (id) {
    case "valet":
      return { valet: "Records the car, photos and parking spot; the guest gets a ticket." };
    case "arrival":
      return { waiter: "Host checks the party in at the door register or waitlist." };
    case "seating":
      return { waiter: 'The table turns "Occupied" on the floor plan.' };
    case "ordering":
      return isDineIn
        ? { waiter: "Adds dishes on the POS (or the guest orders from the table QR)." }
        : {
            waiter: "Enters the order on the POS.",
            cashier: "Takes the order details at the counter / phone.",
          };
    case "waiter_confirm":
      return {
        waiter: 'QR orders appear in the approval queue on Tables; tap "Approve & send".',
        kitchen: "Nothing yet — the kitchen only sees the order after approval.",
      };
    case "kitchen": {
      const taps = facts.hasStartStep
        ? "Ticket appears as New → tap Start → tap Ready."
        : "Ticket appears → tap Ready.";
      const end = facts.completesAtReady ? " Ready completes the ticket (no Served step)." : "";
      return {
        kitchen: `${taps} It turns amber, then red "Late", when it takes too long.${end}`,
        waiter: 'POS shows the dishes as "In kitchen".',
      };
    }
    case "serving":
      return {
        kitchen: 'Ready tickets show a "Served" button.',
        waiter: "Carries the food to the table and taps Served.",
      };
    case "billing":
      return {
        cashier: facts.paysFirst
          ? 'POS shows "Take payment & send" — the kitchen gets the order when payment starts.'
          : 'POS shows "Pay" when the guest asks for the bill.',
      };
    case "car_retrieval":
      return { valet: "Retrieval request appears; bring the car to the door." };
    case "departure":
      return { waiter: "Table is cleared and marked for cleaning." };
    case "pickup":
      return { cashier: "Hands the packed order over at the counter." };
    case "rider_dispatch":
      return { kitchen: "Ready ticket waits on the dispatch shelf for the rider." };
    // A restaurant's own steps, and delivered, have no staff text.
    default:
      return {};
  }
}

export type WorkflowChange = { screen: WorkflowScreen; service: ServiceType | "all"; text: string };

/** What publishing will change on which screen; a change of wording or of mere information gives no line. */
export function describeWorkflowChanges(
  before: ServiceWorkflows,
  after: ServiceWorkflows,
): WorkflowChange[] {
  // Walks the steps of `after`, so a step found only in `before` gives no line. A step new in
  // `after` has no counterpart and is compared as if it had been off.
  return [
    ...SERVICE_TYPES.flatMap((service) => [
      ...after[service].flatMap((step) =>
        stepChanges(
          service,
          before[service].findLast(({ id }) => id === step.id),
          step,
        ),
      ),
      ...timingChange(service, before, after),
    ]),
    ...kitchenScreenChanges(kitchenStep(before), kitchenStep(after)),
  ];
}

function stepChanges(
  service: ServiceType,
  before: WorkflowStep | undefined,
  after: WorkflowStep,
): WorkflowChange[] {
  const { effects, reminder } = workflowStepInfo(after.id);
  const subject = `${SERVICE_LABELS[service]}: "${stepName(after)}"`;
  const changes: WorkflowChange[] = [];
  // One line per effect, since each effect belongs to a screen: switching on waiter_confirm gives
  // three, for floor, POS and guest.
  if ((before?.enabled ?? false) !== after.enabled && !isInformationalStep(after.id)) {
    const turned = after.enabled ? "ON" : "OFF";
    for (const { screen, text } of effects) {
      changes.push({ screen, service, text: `${subject} turned ${turned} — ${text}` });
    }
  }
  // Null and undefined both mean no minutes; bringing them together keeps a mere difference in
  // storage from being reported as a change.
  const minutes = after.alert_timeout_minutes ?? null;
  // Only steps whose reminder acts on the floor are reported, and only if they existed before.
  // Serving going from 5 to 7 gives "reminder now after 7 min."
  if (before && reminder === "floor" && (before.alert_timeout_minutes ?? null) !== minutes) {
    changes.push({
      screen: "floor",
      service,
      text: `${subject} reminder now after ${minutes ?? "—"} min.`,
    });
  }
  return changes;
}

function timingChange(
  service: ServiceType,
  before: ServiceWorkflows,
  after: ServiceWorkflows,
): WorkflowChange[] {
  // Timing comes from step order, so moving billing across the kitchen is reported here, while
  // other reordering gives no line.
  const timing = paymentTiming(after, service);
  if (timing === paymentTiming(before, service)) return [];
  const label = PAYMENT_TIMING_OPTIONS[service].find(({ id }) => id === timing)?.label ?? timing;
  return [
    { screen: "pos", service, text: `${SERVICE_LABELS[service]}: payment changes to "${label}".` },
  ];
}

/**
 * Sets the wording and the order of the kitchen lines. show_served_step isn't listed because
 * applyLinkedSettings ties it to the serving step, whose on or off change is already reported.
 */
const KITCHEN_CHANGES = [
  ["warn_minutes", "warning after"],
  ["late_minutes", '"Late" after'],
  ["require_start_step", "Start step"],
  ["direct_finish_allowed", "direct Ready"],
  ["sound_alerts", "sound alerts"],
  ["action_level", "bump level"],
  ["auto_recall_enabled", "recall buttons"],
] as const;

function kitchenScreenChanges(
  before: WorkflowStep | undefined,
  after: WorkflowStep | undefined,
): WorkflowChange[] {
  return KITCHEN_CHANGES.flatMap(([key, label]) => {
    const value = after?.[key];
    // A setting absent from the new journeys is skipped rather than reported as removed.
    if (value === undefined || value === before?.[key]) return [];
    // Booleans read as on or off and numbers get a unit, as in "→ 20 min"; other values are shown
    // as they are.
    const shown = typeof value === "boolean" ? (value ? "on" : "off") : value;
    const unit = typeof value === "number" ? " min" : "";
    return [{ screen: "kds", service: "all", text: `Kitchen screen: ${label} → ${shown}${unit}.` }];
  });
}

/**
 * One kitchen step can speak for all services, because applyLinkedSettings puts the same settings
 * on each of them.
 */
function kitchenStep(workflows: ServiceWorkflows): WorkflowStep | undefined {
  return workflows.dine_in.find(({ id }) => id === "kitchen");
}
