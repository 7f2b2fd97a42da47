/*
 * Defines the vocabulary of the journeys: the services, the shape of a stored step, the default
 * lists, and a catalogue of what each known step means. Stored steps hold what a restaurant may
 * change, while the catalogue holds fixed facts such as effects, icons and whether a step is
 * required; the two meet through the step's id. The functions at the end join them, so callers get
 * a complete answer for a restaurant's own steps as well, built from a set of neutral defaults.
 * Ids in the default lists, the aliases and the catalogue have to agree, as the compiler sees them
 * as plain strings.
 */
import { entryOf } from "../plain-object";
import type { Role } from "../session/roles";
import type { KitchenFlow } from "../session/settings-sections";

/**
 * Journeys are built and changes reported in this order.
 */
export const SERVICE_TYPES = ["dine_in", "takeaway", "delivery"] as const;
/**
 * Derived from the list, so a new service makes every Record keyed by ServiceType fail to compile
 * until it has an entry there.
 */
export type ServiceType = (typeof SERVICE_TYPES)[number];
export const SERVICE_LABELS: Record<ServiceType, string> = {
  dine_in: "Dine-in",
  takeaway: "Takeaway",
  delivery: "Delivery",
};

/** One step of a service journey, as stored in the restaurant's settings. */
export type WorkflowStep = {
  /** A key of the catalogue, or any other text for a restaurant's own step. */
  id: string;
  /**
   * May be blank; stepName then falls back to the catalogue.
   */
  name: string;
  /**
   * Not what stepView shows: that takes its icon from the catalogue.
   */
  icon?: string;
  description?: string;
  /**
   * When stored steps are read, anything but false counts as on, and a step the catalogue requires
   * is on regardless.
   */
  enabled: boolean;
  /**
   * Overwritten from the catalogue for known steps; only a restaurant's own step keeps the stored
   * value.
   */
  required?: boolean;
  /**
   * Free text. stepActor translates it, and a role without a translation gives way to the step's
   * default actor.
   */
  responsible_role?: string;
  /**
   * Null, missing, zero and negative values all mean no reminder.
   */
  alert_timeout_minutes?: number | null;
  /**
   * Replaces the catalogue's text when set. A blank text is kept too, and hides the step from
   * guestVisibleSteps.
   */
  guest_text?: string;
  /**
   * This and the next three fields are read from the dine-in valet step only, by
   * valetWorkflowSummary. Left out, this one counts as true.
   */
  allow_valet_customer_registration?: boolean;
  /**
   * Left out, it becomes the opposite of allow_valet_customer_registration.
   */
  require_registration_before_valet?: boolean;
  auto_sms_on_intake?: boolean;
  auto_sms_on_ready?: boolean;
  /** Kitchen steps carry the kitchen's settings while in memory; their home is `kitchen_flow`. */
} & Partial<KitchenFlow>;

/**
 * The order of each list is data, not presentation: whether billing stands before or after the
 * kitchen decides when guests pay.
 */
export type ServiceWorkflows = { active_preset: string } & Record<ServiceType, WorkflowStep[]>;

/**
 * Drives stripping these settings from steps, picking them up again and comparing them for a
 * patch. `satisfies` checks that each entry is a real setting but not that the list is complete,
 * so a new kitchen setting has to be added by hand, or it would stay on stored steps and be
 * missing from patches.
 */
export const KITCHEN_FLOW_KEYS = [
  "require_start_step",
  "direct_finish_allowed",
  "show_served_step",
  "action_level",
  "warn_minutes",
  "late_minutes",
  "sound_alerts",
  "auto_recall_enabled",
] as const satisfies readonly (keyof KitchenFlow)[];

/**
 * Used when no dine-in list is stored, and as the source of required steps that have to be put
 * back. The states given here for waiter_confirm and serving are only a start, since the QR and
 * kitchen settings override them. Billing stands after the kitchen, which makes paying at the end
 * the default.
 */
export const DINE_IN_DEFAULT_STEPS: readonly WorkflowStep[] = [
  {
    id: "valet",
    name: "Valet takes the car",
    icon: "🚗",
    description:
      "Vehicle greeting, condition walkaround photos/videos, parking spot assignment, digital/paper tag issuance.",
    enabled: true,
    required: false,
    responsible_role: "valet",
    alert_timeout_minutes: 10,
    allow_valet_customer_registration: true,
    require_registration_before_valet: false,
    auto_sms_on_intake: true,
    auto_sms_on_ready: true,
  },
  {
    id: "arrival",
    name: "Guest arrives",
    icon: "🚪",
    description:
      "Greet guests at front door, verify reservations or waitlist queue, check in party.",
    enabled: true,
    required: false,
    responsible_role: "host",
    alert_timeout_minutes: 5,
  },
  {
    id: "seating",
    name: "Guest is seated",
    icon: "🪑",
    description: "Seat party at assigned dining table, present menus or direct to table QR code.",
    enabled: true,
    required: false,
    responsible_role: "waiter",
    alert_timeout_minutes: 5,
  },
  {
    id: "ordering",
    name: "Guest orders",
    icon: "🧾",
    description:
      "Order taking via mobile waiter POS tablet or guest contactless table QR ordering.",
    enabled: true,
    required: true,
    responsible_role: "waiter",
    alert_timeout_minutes: 10,
  },
  {
    id: "waiter_confirm",
    name: "Waiter checks QR orders",
    icon: "✅",
    description:
      "Orders placed from the table QR wait for a waiter to approve them before the kitchen sees them.",
    enabled: false,
    required: false,
    responsible_role: "waiter",
    alert_timeout_minutes: 3,
  },
  {
    id: "kitchen",
    name: "Kitchen prepares",
    icon: "🍳",
    description: "Kitchen display bump bar, station routing, course firing, and cooking timers.",
    enabled: true,
    required: true,
    responsible_role: "kitchen",
  },
  {
    id: "serving",
    name: "Food is served",
    icon: "🍽️",
    description: "Pass runner food delivery, meal delivery confirmation to table seats.",
    enabled: true,
    required: false,
    responsible_role: "waiter",
    alert_timeout_minutes: 5,
  },
  {
    id: "billing",
    name: "Bill is paid",
    icon: "💳",
    description:
      "Print consolidated bill, accept cash/card/UPI, or instant guest QR self-checkout.",
    enabled: true,
    required: true,
    responsible_role: "cashier",
    alert_timeout_minutes: 5,
  },
  {
    id: "car_retrieval",
    name: "Valet returns the car",
    icon: "🏎️",
    description:
      'Customer taps "Call My Car" from receipt or portal; attendant brings car to door for key handover.',
    enabled: true,
    required: false,
    responsible_role: "valet",
    alert_timeout_minutes: 8,
  },
  {
    id: "departure",
    name: "Guest leaves",
    icon: "👋",
    description:
      "Warm farewell, automatic points credit, post-visit review prompt, table marked for bussing.",
    enabled: true,
    required: false,
    responsible_role: "waiter",
  },
];

/**
 * Billing at index 2 follows the kitchen at 1, so the default timing is pay_on_pickup.
 */
export const TAKEAWAY_DEFAULT_STEPS: readonly WorkflowStep[] = [
  {
    id: "ordering",
    name: "Guest orders",
    icon: "📦",
    description: "Front counter POS or scheduled online pickup order intake.",
    enabled: true,
    required: true,
    responsible_role: "cashier",
  },
  {
    id: "kitchen",
    name: "Kitchen prepares & packs",
    icon: "🍳",
    description: "Food prep, eco-packaging, packing slip print, bag seal.",
    enabled: true,
    required: true,
    responsible_role: "kitchen",
  },
  {
    id: "billing",
    name: "Bill is paid",
    icon: "💳",
    description:
      'Paid at the counter when the guest collects (choose "Pay when ordering" for pay-first).',
    enabled: true,
    required: true,
    responsible_role: "cashier",
  },
  {
    id: "pickup",
    name: "Guest collects",
    icon: "🛍️",
    description: "Order ready notification screen / SMS, counter collection.",
    enabled: true,
    required: false,
    responsible_role: "cashier",
  },
];

/**
 * Billing at index 3 follows the kitchen at 1, so the default timing is cash_on_delivery. With
 * every step on, a paid order moves from there to delivered, shown as step 5.
 */
export const DELIVERY_DEFAULT_STEPS: readonly WorkflowStep[] = [
  {
    id: "ordering",
    name: "Delivery order comes in",
    icon: "🛵",
    description: "Direct website delivery or aggregator webhook (Zomato/Swiggy/UberEats).",
    enabled: true,
    required: true,
    responsible_role: "cashier",
  },
  {
    id: "kitchen",
    name: "Kitchen prepares & packs",
    icon: "🍳",
    description: "Cook, package, quality check, and stage at delivery dispatch shelf.",
    enabled: true,
    required: true,
    responsible_role: "kitchen",
  },
  {
    id: "rider_dispatch",
    name: "Rider picks up",
    icon: "🏍️",
    description: "Rider arrives, scans order bag, verifies items, departs.",
    enabled: true,
    required: false,
    responsible_role: "waiter",
  },
  {
    id: "billing",
    name: "Order is paid",
    icon: "💳",
    description:
      'Collected by the rider on delivery (choose "Paid online before cooking" for prepaid).',
    enabled: true,
    required: true,
    responsible_role: "cashier",
  },
  {
    id: "delivered",
    name: "Order delivered",
    icon: "🏁",
    description: "GPS arrival confirmation, digital proof of delivery.",
    enabled: true,
    required: false,
    responsible_role: "waiter",
  },
];

/**
 * Every list must contain ordering, kitchen and billing, because normaliseServiceSteps looks here
 * for a required step that a stored list has lost and adds nothing if it finds none. Treat the
 * entries as shared constants and copy a step before changing it.
 */
export const DEFAULT_STEPS: Record<ServiceType, readonly WorkflowStep[]> = {
  dine_in: DINE_IN_DEFAULT_STEPS,
  takeaway: TAKEAWAY_DEFAULT_STEPS,
  delivery: DELIVERY_DEFAULT_STEPS,
};

export const WORKFLOW_SCREEN_LABELS = {
  pos: "POS / Billing",
  floor: "Tables (Floor)",
  kds: "Kitchen screen",
  guest: "Guest QR page",
  valet: "Valet Parking",
  reception: "Reception bar",
} as const;
/**
 * Taken from the label keys, so an effect can't name a screen that has no label.
 */
export type WorkflowScreen = keyof typeof WORKFLOW_SCREEN_LABELS;

/**
 * Wider than the roles a step can be given: guest and rider have no entry in ROLE_TO_ACTOR and can
 * only come from a step's defaultActor.
 */
export const WORKFLOW_ACTOR_LABELS = {
  guest: "Guest",
  host: "Host",
  waiter: "Waiter",
  kitchen: "Kitchen",
  cashier: "Cashier",
  valet: "Valet Parking",
  rider: "Rider",
  manager: "Manager",
} as const;
export type WorkflowActor = keyof typeof WORKFLOW_ACTOR_LABELS;

export type WorkflowStepInfo = {
  /**
   * Left out of the catalogue entries and added by workflowStepInfo, so it can't disagree with the
   * key an entry is filed under.
   */
  key: string;
  icon: string;
  tone: string;
  /**
   * Shown when the stored step has no name of its own.
   */
  defaultName: string;
  /**
   * Used when the stored step's role is missing or has no matching actor.
   */
  defaultActor: WorkflowActor;
  when: string;
  /** What the guest's tracker says; empty for a step that guests don't see. */
  guestText: string;
  /** What the step changes on which screen. Without any it only reminds and informs. */
  effects: readonly { screen: WorkflowScreen; text: string }[];
  /**
   * Forces the step on when stored lists are read, whatever was saved.
   */
  required: boolean;
  /** The setting that the step's on or off state mirrors. */
  linked?: string;
  services: readonly ServiceType[];
  /** Where the step's reminder minutes act. */
  reminder: "none" | "floor" | "kitchen";
};

/**
 * Typed by plain string, so a misspelt key compiles; look steps up through workflowStepInfo, which
 * copes with unknown ones. An entry with no effects, such as seating, is informational, and
 * switching it on or off gives no line in the change list. A reminder of "floor" is what makes
 * changed minutes appear there.
 */
export const WORKFLOW_STEP_CATALOGUE: Readonly<Record<string, Omit<WorkflowStepInfo, "key">>> = {
  valet: {
    icon: "valet",
    tone: "info",
    defaultName: "Valet takes the car",
    defaultActor: "valet",
    when: "As the guest drives up, before they come in.",
    guestText: "Your car is parked safely. Use your valet ticket to call it back.",
    effects: [
      { screen: "valet", text: "Valet intake, registration and SMS rules follow this step." },
      { screen: "reception", text: "The Valet tab is shown in the reception bar." },
    ],
    required: false,
    services: ["dine_in"],
    reminder: "none",
  },
  arrival: {
    icon: "register",
    tone: "primary",
    defaultName: "Guest arrives",
    defaultActor: "host",
    when: "When the guest walks in and is greeted at the door.",
    guestText: "",
    effects: [
      { screen: "reception", text: "The Door register tab is shown in the reception bar." },
    ],
    required: false,
    services: ["dine_in"],
    reminder: "none",
  },
  seating: {
    icon: "tables",
    tone: "primary",
    defaultName: "Guest is seated",
    defaultActor: "waiter",
    when: "When the party is shown to a table.",
    guestText: "",
    effects: [],
    required: false,
    services: ["dine_in"],
    reminder: "none",
  },
  ordering: {
    icon: "orders",
    tone: "active",
    defaultName: "Guest orders",
    defaultActor: "waiter",
    when: "When the waiter enters the order on the POS or the guest orders from the table QR.",
    guestText: "Order placed",
    effects: [
      { screen: "pos", text: "Orders are entered on the POS." },
      { screen: "guest", text: "Guests can order from the table QR." },
    ],
    required: true,
    services: SERVICE_TYPES,
    reminder: "none",
  },
  waiter_confirm: {
    icon: "check-circle",
    tone: "warning",
    defaultName: "Waiter checks QR orders",
    defaultActor: "waiter",
    when: "Right after a guest orders from the table QR, before the kitchen sees it.",
    guestText: "A waiter will confirm your order before it goes to the kitchen.",
    effects: [
      { screen: "floor", text: "An approval queue shows QR orders waiting for a waiter." },
      { screen: "pos", text: 'QR items wait on the order as "Needs approval" until sent.' },
      { screen: "guest", text: "Guests are told a waiter will confirm their order." },
    ],
    required: false,
    linked: "qr.require_confirmation",
    services: ["dine_in"],
    reminder: "floor",
  },
  kitchen: {
    icon: "kitchen",
    tone: "warning",
    defaultName: "Kitchen prepares",
    defaultActor: "kitchen",
    when: "As soon as the order is sent to the kitchen.",
    guestText: "Your food is being prepared",
    effects: [
      {
        screen: "kds",
        text: "Tickets appear on the kitchen screen with Start / Ready buttons and late warnings.",
      },
    ],
    required: true,
    services: SERVICE_TYPES,
    reminder: "kitchen",
  },
  serving: {
    icon: "check",
    tone: "success",
    defaultName: "Food is served",
    defaultActor: "waiter",
    when: "When ready food is carried to the table.",
    guestText: "Your food is on its way to the table",
    effects: [
      {
        screen: "kds",
        text: 'Ready tickets get a "Served" button; when off, Ready completes the ticket.',
      },
      { screen: "floor", text: "Tables with food waiting to be served are highlighted." },
    ],
    required: false,
    linked: "kitchen_flow.show_served_step",
    services: ["dine_in"],
    reminder: "floor",
  },
  billing: {
    icon: "payments",
    tone: "success",
    defaultName: "Bill is paid",
    defaultActor: "cashier",
    when: "When the guest pays — before cooking (pay first) or at the end.",
    guestText: "Pay your bill",
    effects: [
      {
        screen: "pos",
        text: "Decides whether the POS takes payment before sending to the kitchen.",
      },
    ],
    required: true,
    services: SERVICE_TYPES,
    reminder: "none",
  },
  car_retrieval: {
    icon: "valet",
    tone: "info",
    defaultName: "Valet returns the car",
    defaultActor: "valet",
    when: "When the guest asks for their car on the way out.",
    guestText: 'Tap "Call my car" and we will bring it to the door.',
    effects: [
      { screen: "valet", text: "Guests can call their car and valet sees the retrieval queue." },
    ],
    required: false,
    services: ["dine_in"],
    reminder: "none",
  },
  departure: {
    icon: "guests",
    tone: "neutral",
    defaultName: "Guest leaves",
    defaultActor: "waiter",
    when: "After paying, when the guest leaves and the table is cleared.",
    guestText: "",
    effects: [],
    required: false,
    services: ["dine_in"],
    reminder: "none",
  },
  pickup: {
    icon: "market",
    tone: "success",
    defaultName: "Guest collects",
    defaultActor: "cashier",
    when: "When the packed order is handed over at the counter.",
    guestText: "Your order is ready to collect",
    effects: [],
    required: false,
    services: ["takeaway"],
    reminder: "none",
  },
  rider_dispatch: {
    icon: "map",
    tone: "active",
    defaultName: "Rider picks up",
    defaultActor: "rider",
    when: "When the rider collects the packed order.",
    guestText: "Your order is on the way",
    effects: [],
    required: false,
    services: ["delivery"],
    reminder: "none",
  },
  delivered: {
    icon: "pin",
    tone: "success",
    defaultName: "Order delivered",
    defaultActor: "rider",
    when: "When the rider hands the order to the guest.",
    guestText: "Delivered — enjoy your meal",
    effects: [],
    required: false,
    services: ["delivery"],
    reminder: "none",
  },
};

/**
 * Stands in for the catalogue where a restaurant made up its own step. Having no effects makes
 * such a step informational, and not being required lets it be switched off. The name is left out
 * because the step's key serves as one.
 */
const CUSTOM_STEP_DEFAULTS: Omit<WorkflowStepInfo, "key" | "defaultName"> = {
  icon: "workflow",
  tone: "neutral",
  defaultActor: "waiter",
  when: "Custom step.",
  guestText: "",
  effects: [],
  required: false,
  services: SERVICE_TYPES,
  reminder: "none",
};

/** Other words under which callers ask about a step. */
export const STEP_ALIASES: Readonly<Record<string, string>> = {
  expo: "serving",
  serve: "serving",
  served: "serving",
  approval: "waiter_confirm",
  confirm: "waiter_confirm",
  order_review: "waiter_confirm",
  payment: "billing",
  valet_intake: "valet",
  call_car: "car_retrieval",
};

/**
 * Several roles share one actor: bar counts as kitchen, and restaurant_admin as manager.
 * `satisfies` rejects unknown roles and actors while keeping the exact keys in the type.
 */
export const ROLE_TO_ACTOR = {
  waiter: "waiter",
  all: "waiter",
  cashier: "cashier",
  kitchen: "kitchen",
  bar: "kitchen",
  manager: "manager",
  restaurant_admin: "manager",
  valet: "valet",
  host: "host",
} satisfies Partial<Record<Role | "all" | "valet" | "host", WorkflowActor>>;

/**
 * A stored step joined with its catalogue entry, ready to show.
 */
export type WorkflowStepView = {
  key: string;
  name: string;
  icon: string;
  tone: string;
  actor: WorkflowActor;
  /**
   * Counts from 1 and is supplied by the caller, who numbers the enabled steps of one service; the
   * same step gets another number once an earlier one is switched off.
   */
  number: number;
  guestText: string;
};

export function isCatalogueStep(key: string): boolean {
  // Checks own properties only, so a step whose id is "constructor" counts as a restaurant's own
  // instead of matching something inherited.
  return Object.hasOwn(WORKFLOW_STEP_CATALOGUE, key);
}

/**
 * Always returns a full entry, so callers needn't handle unknown ids. A made-up "cake_cutting"
 * gets that key as its name, the waiter as its actor and no effects.
 */
export function workflowStepInfo(key: string): WorkflowStepInfo {
  const known = isCatalogueStep(key) ? WORKFLOW_STEP_CATALOGUE[key] : undefined;
  return known ? { key, ...known } : { key, defaultName: key, ...CUSTOM_STEP_DEFAULTS };
}

export function isInformationalStep(key: string): boolean {
  return workflowStepInfo(key).effects.length === 0;
}

export function stepName(step: WorkflowStep): string {
  // `||` rather than `??`, so a blank name also falls back.
  return step.name || workflowStepInfo(step.id).defaultName;
}

export function stepActor(step: WorkflowStep): WorkflowActor {
  return entryOf(ROLE_TO_ACTOR, step.responsible_role) ?? workflowStepInfo(step.id).defaultActor;
}

export function stepView(step: WorkflowStep, number: number): WorkflowStepView {
  // Icon and tone come from the catalogue alone, so all screens draw a step alike; only its name,
  // actor and guest text can be changed by the restaurant.
  const { icon, tone, guestText } = workflowStepInfo(step.id);
  return {
    key: step.id,
    name: stepName(step),
    icon,
    tone,
    actor: stepActor(step),
    number,
    guestText: step.guest_text ?? guestText,
  };
}
