/*
 * Turns a restaurant's settings into ordered step lists, one for each service, answers questions
 * about those lists, and turns edited lists back into a settings patch. On the way in, missing
 * lists get defaults, each list is cleaned, and the kitchen and QR settings are then laid over the
 * result. Payment timing, the current step, reminders and the valet summary are worked out from
 * these finished lists, where the order of the steps carries meaning. On the way out, the facts
 * owned by the kitchen and QR settings are split off again, so the stored steps carry no second
 * copy of the kitchen's settings.
 */
import { useMemo } from "react";
import { isPlainObject } from "../plain-object";
import {
  type KitchenFlow,
  normalizeKitchenFlow,
  normalizeQrSettings,
} from "../session/settings-sections";
import {
  DEFAULT_STEPS,
  isCatalogueStep,
  KITCHEN_FLOW_KEYS,
  SERVICE_TYPES,
  type ServiceType,
  type ServiceWorkflows,
  STEP_ALIASES,
  stepView,
  type WorkflowStep,
  type WorkflowStepView,
  workflowStepInfo,
} from "./steps";

/** How a restaurant serves, from arrival to departure. Every screen reads its journeys here. */
export function workflowsFromSettings(settings: unknown): ServiceWorkflows {
  const stored = isPlainObject(settings) ? settings.workflows : undefined;
  // Linked settings come last: cleaning keeps whatever on or off state was stored for
  // waiter_confirm and serving, and this second pass overrides it.
  return applyLinkedSettings(normaliseWorkflows(stored), settings);
}

export function useServiceWorkflows(
  restaurant: { settings?: unknown } | null | undefined,
): ServiceWorkflows {
  const settings = restaurant?.settings;
  // Recomputed only when the settings reference changes, so settings mutated in place would leave
  // screens with the old journeys.
  return useMemo(() => workflowsFromSettings(settings), [settings]);
}

/**
 * Fills in what is absent without looking inside a stored list: a non-empty array passes through
 * as it is, and normaliseWorkflows cleans its steps afterwards.
 */
export function withDefaultWorkflows(stored: unknown): ServiceWorkflows {
  const given = isPlainObject(stored) ? stored : {};
  const preset = typeof given.active_preset === "string" ? given.active_preset : "";
  return {
    active_preset: preset || "fine_dining",
    ...eachService((service) => {
      const steps = given[service];
      // An empty list counts as missing, so a service can't end up with no steps at all.
      return Array.isArray(steps) && steps.length > 0 ? steps : defaultSteps(service);
    }),
  };
}

export function normaliseWorkflows(stored: unknown): ServiceWorkflows {
  const workflows = withDefaultWorkflows(stored);
  return {
    active_preset: workflows.active_preset,
    ...eachService((service) => normaliseServiceSteps(service, workflows[service])),
  };
}

/** Stored lists can be old or edited by hand: repeated steps go, and what every order needs comes back. */
export function normaliseServiceSteps(
  service: ServiceType,
  stored: readonly (WorkflowStep | null | undefined)[],
): WorkflowStep[] {
  const steps: WorkflowStep[] = [];
  for (const step of stored) {
    // The first of two steps with the same id wins; null entries and steps without an id are
    // dropped, which firstOf relies on when it searches for an undefined id.
    if (!step?.id || steps.some(({ id }) => id === step.id)) continue;
    // For a catalogue step the catalogue decides what is required, and such a step is switched on
    // even if stored as off. A restaurant's own step keeps its stored flag, but that flag doesn't
    // force it on.
    const isRequired = workflowStepInfo(step.id).required;
    steps.push({
      ...step,
      enabled: isRequired || step.enabled !== false,
      required: isCatalogueStep(step.id) ? isRequired : Boolean(step.required),
    });
  }

  // Inserts the service's default step right behind the first step of `after` that is present.
  // With nothing to follow, firstOf gives -1 and the step goes to index 0. If the step is already
  // there, nothing moves.
  const putBack = (id: string, ...after: string[]) => {
    const missing =
      !steps.some((step) => step.id === id) && defaultSteps(service).find((step) => step.id === id);
    if (missing) steps.splice(firstOf(steps, after) + 1, 0, missing);
  };
  // The order of these calls matters, because later steps are placed relative to earlier ones. A
  // dine-in list holding only serving becomes ordering, waiter_confirm, kitchen, serving, and
  // billing then goes in behind serving.
  putBack("ordering");
  if (service === "dine_in") putBack("waiter_confirm", "ordering");
  putBack("kitchen", "waiter_confirm", "ordering");
  putBack("billing", ...(service === "dine_in" ? ["serving", "kitchen"] : ["kitchen"]));
  return steps;
}

/** The QR rules and the kitchen's settings own three facts of the journeys, whatever is stored there. */
export function applyLinkedSettings(
  workflows: ServiceWorkflows,
  settings: unknown,
): ServiceWorkflows {
  const flow = normalizeKitchenFlow(settings);
  const { requireWaiterConfirmation } = normalizeQrSettings(settings);
  return {
    active_preset: workflows.active_preset,
    ...eachService((service) =>
      workflows[service].map((step) => {
        // Kitchen settings are stripped from every step first, so values stored on a step can't
        // survive beside the current ones; only kitchen steps get them back, in all three
        // services.
        const plain = withoutKitchenFlow(step);
        if (step.id === "kitchen") return { ...plain, ...flow };
        // The on or off links below hold for dine-in alone; other services keep their stored
        // state.
        if (service !== "dine_in") return plain;
        if (step.id === "waiter_confirm") return { ...plain, enabled: requireWaiterConfirmation };
        if (step.id === "serving") return { ...plain, enabled: flow.show_served_step };
        return plain;
      }),
    ),
  };
}

export function kitchenFlowKeysOf(step: WorkflowStep): Partial<KitchenFlow> {
  // Undefined values are left out so that spreading the result over other settings can't blank
  // them.
  return Object.fromEntries(
    KITCHEN_FLOW_KEYS.filter((key) => step[key] !== undefined).map((key) => [key, step[key]]),
  );
}

export function kitchenFlowFromWorkflows(
  workflows: ServiceWorkflows,
  settings: unknown,
): KitchenFlow {
  const kitchen = workflows.dine_in.find(({ id }) => id === "kitchen");
  const serving = workflows.dine_in.find(({ id }) => id === "serving");
  // Later spreads win: the saved settings are the base, the dine-in kitchen step overrides them,
  // and the serving step's state comes last. The kitchen step also carries show_served_step, so
  // without that order its old copy would undo a change made on the serving step. Kitchen steps of
  // takeaway and delivery aren't consulted.
  return normalizeKitchenFlow({
    kitchen_flow: {
      ...normalizeKitchenFlow(settings),
      ...(kitchen && kitchenFlowKeysOf(kitchen)),
      ...(serving && { show_served_step: serving.enabled }),
    },
  });
}

/** Edited journeys as one settings patch that keeps the three places of their truth together. */
export function buildWorkflowSettingsPatch(
  settings: unknown,
  workflows: ServiceWorkflows,
): Record<string, unknown> {
  const patch: Record<string, unknown> = {
    workflows: {
      active_preset: workflows.active_preset,
      ...eachService((service) => workflows[service].map(withoutKitchenFlow)),
    },
  };
  const current = normalizeKitchenFlow(settings);
  const implied = kitchenFlowFromWorkflows(workflows, settings);
  // Only settings that differ go into the patch: raising late_minutes from 15 to 20 gives a
  // kitchen_flow with that one key, and no change gives no kitchen_flow at all.
  const changed = KITCHEN_FLOW_KEYS.filter((key) => implied[key] !== current[key]);
  if (changed.length > 0)
    patch.kitchen_flow = Object.fromEntries(changed.map((key) => [key, implied[key]]));

  // A dine-in journey without the step counts as not asking the waiter.
  const asksWaiter = workflows.dine_in.find(({ id }) => id === "waiter_confirm")?.enabled ?? false;
  if (asksWaiter !== normalizeQrSettings(settings).requireWaiterConfirmation) {
    patch.qr = { require_confirmation: asksWaiter };
  }
  return patch;
}

export function enabledSteps(workflows: ServiceWorkflows, service: string): WorkflowStep[] {
  // List order is kept, and positions in this shorter list are what step numbers are based on. An
  // unknown service gives an empty list.
  return stepsOf(workflows, service).filter(({ enabled }) => enabled);
}

export type PaymentTiming =
  "pay_at_end" | "pay_first" | "pay_on_pickup" | "prepaid" | "cash_on_delivery";

export const PAYMENT_TIMING_OPTIONS: Record<
  ServiceType,
  readonly { id: PaymentTiming; label: string; detail: string }[]
> = {
  dine_in: [
    {
      id: "pay_at_end",
      label: "Pay at the end",
      detail: "Guests eat first and pay before leaving (table service).",
    },
    {
      id: "pay_first",
      label: "Pay when ordering",
      detail: "Counter service: payment is taken when the order is sent to the kitchen.",
    },
  ],
  takeaway: [
    {
      id: "pay_first",
      label: "Pay when ordering",
      detail: "Payment is taken when the order is sent to the kitchen.",
    },
    {
      id: "pay_on_pickup",
      label: "Pay when collecting",
      detail: "The kitchen starts straight away; the guest pays at the counter on collection.",
    },
  ],
  delivery: [
    {
      id: "prepaid",
      label: "Paid before cooking",
      detail: "Online / phone orders are paid when they are sent to the kitchen.",
    },
    {
      id: "cash_on_delivery",
      label: "Pay on delivery",
      detail: "The kitchen starts straight away; the rider collects cash/UPI at the door.",
    },
  ],
};

/** Read from the order of the steps, whether they are on or off. */
export function paymentTiming(workflows: ServiceWorkflows, service: string): PaymentTiming {
  const ids = stepsOf(workflows, service).map(({ id }) => id);
  // Without the check for billing, its index of -1 would sort before the kitchen and read as
  // paying first. In the default dine-in list billing is at 7 and the kitchen at 5, so the answer
  // is pay_at_end.
  const isFirst = ids.includes("billing") && ids.indexOf("billing") < ids.indexOf("kitchen");
  if (service === "delivery") return isFirst ? "prepaid" : "cash_on_delivery";
  if (isFirst) return "pay_first";
  return service === "takeaway" ? "pay_on_pickup" : "pay_at_end";
}

export function isPayFirst(workflows: ServiceWorkflows, service: string): boolean {
  // The same idea has two names: delivery calls it prepaid, the other services pay_first.
  return ["pay_first", "prepaid"].includes(paymentTiming(workflows, service));
}

export function isStepEnabled(workflows: ServiceWorkflows, service: string, key: string): boolean {
  // These two keys name no step; they ask about the order of billing and kitchen, so they are
  // answered before any lookup by id.
  if (key === "pay_before_kitchen" || key === "pay_first") return isPayFirst(workflows, service);
  return enabledSteps(workflows, service).some(({ id }) => id === stepKey(key));
}

export function isWaiterConfirmOn(workflows: ServiceWorkflows): boolean {
  return isStepEnabled(workflows, "dine_in", "waiter_confirm");
}

export function stepReminderMinutes(
  workflows: ServiceWorkflows,
  service: string,
  key: string,
): number | undefined {
  const step = enabledSteps(workflows, service).find(({ id }) => id === stepKey(key));
  // Null becomes 0 and a missing value NaN; both, like a negative number, end as undefined,
  // meaning no reminder. A step that is off gives none either.
  const minutes = Number(step?.alert_timeout_minutes);
  return Number.isFinite(minutes) && minutes > 0 ? minutes : undefined;
}

type PlacedOrder = { table_id?: string | null; channel?: string | null };

export function serviceOfOrder(order: PlacedOrder | null | undefined): ServiceType {
  // A table outranks the channel: an order with a table_id and channel "takeaway" is still
  // dine-in. A missing order is treated as dine-in too.
  if (!order || order.table_id || order.channel === "dine_in" || order.channel === "qr")
    return "dine_in";
  // Every remaining channel, null included, falls to delivery.
  return order.channel === "takeaway" ? "takeaway" : "delivery";
}

/** The step that an order is at, numbered among the steps that are on. */
export function currentWorkflowStep(
  workflows: ServiceWorkflows,
  service: string,
  status: string,
): WorkflowStepView | undefined {
  const steps = enabledSteps(workflows, service);
  const at = positionOf(steps, status);
  // An unplaced status gives -1, and indexing with it yields undefined, which is then returned.
  const step = steps[at];
  return step && stepView(step, at + 1);
}

/**
 * Maps an order status to an index among the given steps, or -1. Since steps can be off or moved,
 * each status names fallbacks in order of preference.
 */
function positionOf(steps: readonly WorkflowStep[], status: string): number {
  const find = (...ids: string[]) => firstOf(steps, ids);
  // Moves one step on but stays on the last one, and passes -1 through so that a missing step
  // isn't mistaken for the first.
  const next = (at: number) => (at >= 0 && at + 1 < steps.length ? at + 1 : at);
  const kitchen = find("kitchen");
  const handOver = find("serving", "pickup", "rider_dispatch");
  switch (status) {
    case "arrived":
      return find("valet", "arrival", "seating", "ordering");
    case "seated":
      return find("seating", "ordering");
    case "open":
    case "draft":
      return find("ordering");
    case "awaiting_confirmation":
      return find("waiter_confirm", "ordering");
    case "placed":
    case "new":
    case "preparing":
      return kitchen;
    case "ready":
      return handOver >= 0 ? handOver : next(kitchen);
    case "served":
      return next(handOver >= 0 ? handOver : kitchen);
    case "bill_requested":
      return find("billing");
    case "paid":
      // Takes the furthest of the three, because billing can come before the kitchen. Default
      // dine-in: billing 6, serving 5 and kitchen 4 give 6, so the order moves to car_retrieval at
      // 7. Default takeaway: pickup at 3 is furthest and last, so it stays there.
      return next(Math.max(find("billing"), handOver, kitchen));
    case "departed":
      return steps.length - 1;
    default:
      return -1;
  }
}

/** Numbers keep their gaps where a step isn't for guests. */
export function guestVisibleSteps(
  workflows: ServiceWorkflows,
  service: string,
): WorkflowStepView[] {
  // Numbering must happen before filtering, so that guests and staff use the same numbers: if
  // steps 2 and 3 of four have blank text, guests see 1 and 4.
  return enabledSteps(workflows, service)
    .map((step, index) => stepView(step, index + 1))
    .filter(({ guestText }) => guestText.trim() !== "");
}

export function valetWorkflowSummary(workflows: ServiceWorkflows) {
  // Looks among all steps, so the registration and SMS rules can be read even while the valet step
  // is off; `enabled` reports that state separately.
  const valet = workflows.dine_in.find(({ id }) => id === "valet");
  const allowCustomerRegistration = valet?.allow_valet_customer_registration ?? true;
  const view = (id: string) => {
    const steps = enabledSteps(workflows, "dine_in");
    const at = firstOf(steps, [id]);
    return steps[at] && stepView(steps[at], at + 1);
  };
  const intake = view("valet");
  const retrieval = view("car_retrieval");
  return {
    enabled: Boolean(intake),
    retrievalEnabled: Boolean(retrieval),
    allowCustomerRegistration,
    requireRegistrationBeforeValet:
      valet?.require_registration_before_valet ?? !allowCustomerRegistration,
    autoSmsOnIntake: valet?.auto_sms_on_intake ?? true,
    autoSmsOnReady: valet?.auto_sms_on_ready ?? true,
    intakeReminderMinutes: stepReminderMinutes(workflows, "dine_in", "valet"),
    retrievalReminderMinutes: stepReminderMinutes(workflows, "dine_in", "car_retrieval"),
    intake,
    retrieval,
  };
}

function eachService(stepsFor: (service: ServiceType) => WorkflowStep[]) {
  // Object.fromEntries loses the key names in its type; the cast holds because SERVICE_TYPES lists
  // every ServiceType.
  return Object.fromEntries(SERVICE_TYPES.map((service) => [service, stepsFor(service)])) as Record<
    ServiceType,
    WorkflowStep[]
  >;
}

function stepsOf(workflows: ServiceWorkflows, service: string): WorkflowStep[] {
  // The check also keeps a string such as "active_preset" from returning something that isn't a
  // step list.
  return SERVICE_TYPES.includes(service as ServiceType) ? workflows[service as ServiceType] : [];
}

function defaultSteps(service: ServiceType): WorkflowStep[] {
  // Copies each step, so that writing to a returned step can't alter the shared defaults.
  return DEFAULT_STEPS[service].map((step) => ({ ...step }));
}

function stepKey(key: string): string {
  // The own-property check stops inherited names such as "constructor" from being found as
  // aliases. A key without an alias is used as the id itself.
  return (Object.hasOwn(STEP_ALIASES, key) && STEP_ALIASES[key]) || key;
}

/** The position of the first of these steps that is there, or -1. */
function firstOf(steps: readonly WorkflowStep[], ids: readonly string[]): number {
  // The order of `ids` decides, not the order of the steps: with kitchen at 0 and ordering at 1,
  // asking for ordering, then kitchen gives 1.
  const id = ids.find((id) => steps.some((step) => step.id === id));
  return steps.findIndex((step) => step.id === id);
}

function withoutKitchenFlow(step: WorkflowStep): WorkflowStep {
  // Deletes from a copy, because the step passed in still belongs to the caller's journey.
  const plain = { ...step };
  for (const key of KITCHEN_FLOW_KEYS) delete plain[key];
  return plain;
}
