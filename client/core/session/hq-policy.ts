/*
 * Works out what an outlet of a chain may do with a module or a single action, and who decided it.
 * `resolveHqPolicy` takes the outlet's exception first, then the chain's policy, then older flags,
 * then the catalogue's default; after that a wider key may open a part, and a closed module may
 * close an editable action. `isSetAtHeadOffice`, `outletMay` and `isLeftToOutlet` turn that answer
 * into yes or no. No state is kept between calls: the answer depends on the rows passed in.
 */
import { isPlainObject } from "../plain-object";

/**
 * Both the type and the check in `isPolicyState` come from this list. A state added here is
 * accepted from stored policies at once, while labels and tones don't compile until they have it.
 */
export const POLICY_STATES = ["editable", "readonly", "approval", "unavailable"] as const;
export type PolicyState = (typeof POLICY_STATES)[number];

export const POLICY_STATE_LABELS: Record<PolicyState, string> = {
  editable: "Outlet can change",
  readonly: "Read-only (HQ decides)",
  approval: "Needs HQ approval",
  unavailable: "Not available to outlets",
};
export const POLICY_STATE_TONES = {
  editable: "success",
  readonly: "info",
  approval: "warning",
  unavailable: "danger",
} as const satisfies Record<PolicyState, string>;

export type PolicyCatalogueEntry = {
  key: string;
  kind: "module" | "action";
  module?: string;
  label: string;
  help: string;
  outletDefault: PolicyState;
};

const MODULES = [
  ["pos", "Orders (POS)", "Taking and editing orders at the till and tables."],
  ["floor", "Tables & floor plan", "Table layout, zones and QR codes."],
  ["kds", "Kitchen & bar screens", "Kitchen display and preparation queue."],
  ["payments", "Payments", "Taking payments, UPI and card settlement."],
  ["cash", "Cash drawer", "Cash sessions, floats and payouts."],
  ["bookings", "Bookings & register", "Reservations, waitlist and visitor register."],
  ["guests", "Guest records", "Guest profiles and history."],
  ["valet", "Valet Parking", "Car intake and retrieval."],
  ["menu", "Menu", "Dishes, categories, photos and prices."],
  ["marketing", "Marketing & offers", "Campaigns, coupons and offers."],
  ["loyalty", "Loyalty programme", "Points earning and redemption rules."],
  ["reports", "Reports", "Sales and performance reports."],
  ["stock", "Stock & inventory", "Ingredients, counts and purchase orders."],
  ["supplies", "Supplies from HQ", "Ordering ingredients and packaging from the HQ commissary."],
  ["team", "Staff", "Adding staff and assigning roles."],
  ["payroll", "Payroll", "Wages, timesheets and salary runs."],
  ["expenses", "Expenses", "Operating expenses and vendor bills."],
  ["settings", "Outlet settings", "Local devices, printers, kitchen timing and similar."],
  ["integrations", "Delivery apps & integrations", "Swiggy, Zomato, SMS and email connections."],
] as const;
/**
 * The second item, not the start of the key, names the module that an action closes with:
 * `receipt.branding` belongs to `settings`, `pricing.discounts` to `pos`.
 */
const ACTIONS = [
  [
    "menu.edit_items",
    "menu",
    "Edit dishes & categories",
    "Rename, describe, add or remove dishes.",
  ],
  ["menu.edit_prices", "menu", "Change prices", "Change dish prices at this outlet."],
  ["menu.local_specials", "menu", "Add local specials", "Add outlet-only specials to the menu."],
  [
    "marketing.local_coupons",
    "marketing",
    "Create local coupons",
    "Create coupon codes for this outlet only.",
  ],
  [
    "marketing.campaigns",
    "marketing",
    "Run local campaigns",
    "Send SMS / email campaigns to local guests.",
  ],
  [
    "loyalty.rules",
    "loyalty",
    "Change loyalty rules",
    "Points per spend, redemption value and bonuses.",
  ],
  [
    "supplies.local_purchasing",
    "supplies",
    "Buy from local suppliers",
    "Purchase stock outside the HQ commissary.",
  ],
  [
    "receipt.branding",
    "settings",
    "Change receipt branding",
    "Logo, header and footer text on receipts.",
  ],
  [
    "settings.tax",
    "settings",
    "Change tax rates",
    "Default tax rate and inclusive/exclusive pricing.",
  ],
  [
    "settings.payments",
    "settings",
    "Change payment methods",
    "UPI IDs, card terminals and payment gateways.",
  ],
  [
    "settings.service_workflow",
    "settings",
    "Change service workflow",
    "Kitchen steps and order flow.",
  ],
  ["pricing.discounts", "pos", "Give manual discounts", "Apply manual bill discounts at the till."],
  ["team.roles", "team", "Change role permissions", "Edit what each staff role may do."],
  ["payroll.rules", "payroll", "Change pay rules", "Wage rates, overtime and deductions."],
] as const;

export const HQ_POLICY_MODULES: readonly PolicyCatalogueEntry[] = MODULES.map(
  ([key, label, help]) => ({
    key,
    kind: "module",
    label,
    help,
    outletDefault: "editable",
  }),
);
export const HQ_POLICY_ACTIONS: readonly PolicyCatalogueEntry[] = ACTIONS.map(
  ([key, module, label, help]) => ({
    key,
    kind: "action",
    module,
    label,
    help,
    outletDefault: "editable",
  }),
);
export const HQ_POLICY_CATALOGUE = [...HQ_POLICY_MODULES, ...HQ_POLICY_ACTIONS];

export const NO_OVERRIDE_REQUESTS_TEXT = "Your HQ does not accept override requests.";

/** The columns of a `restaurants` row that decide what an outlet may do. */
export type PolicyRestaurant = {
  id: string;
  name: string;
  account_type?: string | null;
  parent_franchise_id?: string | null;
  currency?: string | null;
  /**
   * Read as `{ modules, actions, allow_override_requests }`, the first two mapping a key to a
   * state. On an outlet's row it counts only while the head office's row isn't in the list.
   */
  hq_policy?: unknown;
  /**
   * Holds the older flags, the exceptions under `policy_overrides`, and `_hq_name` and
   * `_hq_currency` for when the head office's row doesn't supply them.
   */
  franchise_policies?: unknown;
  settings?: unknown;
};

export type HqPolicyResolution = {
  state: PolicyState;
  controller: string;
  canRequest: boolean;
  source: "standalone" | "hq_self" | "outlet_override" | "hq_policy" | "legacy_flag" | "default";
  reason?: string;
};

export function isPolicyState(value: unknown): value is PolicyState {
  return POLICY_STATES.includes(value as PolicyState);
}

export function findPolicyEntry(key: string): PolicyCatalogueEntry | undefined {
  return HQ_POLICY_CATALOGUE.find((entry) => entry.key === key);
}

/**
 * Either sign suffices, so a head office that has a parent itself passes too; `resolveHqPolicy`
 * and `outletMay` therefore look for `franchise_company` first.
 */
export function isOutlet(
  restaurant: PolicyRestaurant | null | undefined,
): restaurant is PolicyRestaurant {
  return restaurant?.account_type === "franchisee" || Boolean(restaurant?.parent_franchise_id);
}

/** What the head office itself chose for the key. */
export function readHqPolicyValue(
  hq: Pick<PolicyRestaurant, "hq_policy"> | null | undefined,
  key: string,
): PolicyState | undefined {
  // The dot sends an action that isn't in the catalogue to `actions` as well. A module's key must
  // have no dot, or its value would be looked for in the wrong half.
  const isAction = findPolicyEntry(key)?.kind === "action" || key.includes(".");
  const value = member(member(hq?.hq_policy, isAction ? "actions" : "modules"), key);
  return isPolicyState(value) ? value : undefined;
}

/** Flags from before the chain policy: what `false` and what `true` mean for a key. */
const LEGACY_FLAGS: Record<string, { flag: string; off: PolicyState; on: PolicyState }> = {
  menu: { flag: "can_modify_menu", off: "readonly", on: "editable" },
  "menu.edit_items": { flag: "can_modify_menu", off: "readonly", on: "editable" },
  "menu.edit_prices": { flag: "can_modify_prices", off: "readonly", on: "editable" },
  "menu.local_specials": { flag: "allow_local_specials", off: "unavailable", on: "editable" },
  "marketing.local_coupons": {
    flag: "can_create_local_coupons",
    off: "unavailable",
    on: "editable",
  },
  "supplies.local_purchasing": { flag: "mandatory_hq_supply", off: "editable", on: "approval" },
  "receipt.branding": { flag: "enforce_brand_receipt", off: "editable", on: "readonly" },
};

/** Whoever may change every dish may add some, and an exception for the menu is one for its dishes. */
const PART_OF: Record<string, string> = {
  "menu.local_specials": "menu.edit_items",
  "menu.edit_items": "menu",
};

export function legacyPolicyState(
  key: string,
  franchisePolicies: unknown,
  hq: Pick<PolicyRestaurant, "settings"> | null | undefined,
): PolicyState | undefined {
  // The head office's settings decide here, not a flag in the outlet's terms. They can only close:
  // unset leaves the key to its default.
  if (key === "loyalty" || key === "loyalty.rules") {
    return isLoyaltyManagedByHq(hq) ? "readonly" : undefined;
  }
  const legacy = Object.hasOwn(LEGACY_FLAGS, key) ? LEGACY_FLAGS[key] : undefined;
  const value = legacy && member(franchisePolicies, legacy.flag);
  // Missing and false differ: without `can_modify_menu` the answer is undefined and the default
  // holds, with false it is “readonly”. Text and numbers count as missing.
  if (!legacy || typeof value !== "boolean") return undefined;
  return value ? legacy.on : legacy.off;
}

/** Who has left a chain may still have its last bills to pay: the flags that were given back tell of it. */
export const hasBeenInChain = (restaurant: PolicyRestaurant | null | undefined) =>
  Boolean(restaurant?.franchise_policies) && !restaurant?.parent_franchise_id;

/**
 * Calls itself for the wider key and for the module. That ends because `PART_OF` leads from
 * specials to dishes to the menu and stops there, and a module has no module of its own. A new
 * entry in `PART_OF` mustn't lead back to where it began.
 */
export function resolveHqPolicy(
  restaurant: PolicyRestaurant | null | undefined,
  restaurants: readonly PolicyRestaurant[],
  key: string,
): HqPolicyResolution {
  if (restaurant?.account_type === "franchise_company") {
    const controller = restaurant.name || "Franchise HQ";
    return { state: "editable", controller, canRequest: false, source: "hq_self" };
  }
  if (!isOutlet(restaurant)) {
    return {
      state: "editable",
      controller: "Your restaurant",
      canRequest: false,
      source: "standalone",
    };
  }

  const hq = headOfficeOf(restaurant, restaurants);
  const controller =
    hq?.name || text(member(restaurant.franchise_policies, "_hq_name")) || "Franchise HQ";
  // Only an explicit false turns requests off; where the policy is missing, they are accepted.
  const acceptsRequests = member(hq?.hq_policy, "allow_override_requests") !== false;
  const entry = findPolicyEntry(key);
  let { state, source } = decide(restaurant, hq, key, entry);
  const whole = Object.hasOwn(PART_OF, key) ? PART_OF[key] : undefined;
  // Only a flag's refusal can be lifted here. An exception or a chain's rule for the key itself
  // stands as `decide` found it.
  if (whole && source === "legacy_flag" && state !== "editable") {
    const above = resolveHqPolicy(restaurant, restaurants, whole);
    // An editable default above lifts nothing: with `allow_local_specials: false` alone, dishes
    // are open by default and specials stay “unavailable”. With `can_modify_menu: true` beside it,
    // the dishes are open by a flag, and the specials open with them.
    if (above.state === "editable" && above.source !== "default") ({ state, source } = above);
  }
  // Comes before the look at the module, so a closed `settings` or `loyalty` doesn't reach these
  // rules at an outlet with other money. An exception made for the outlet itself still holds.
  if (source !== "outlet_override" && setsOwnMoneyRules(restaurant, hq, key)) {
    return { state: "editable", controller, canRequest: false, source: "default" };
  }

  // Whoever gets nothing from his head office has to buy elsewhere.
  const hasOwnFate = key === "supplies.local_purchasing";
  if (state === "editable" && entry?.kind === "action" && entry.module && !hasOwnFate) {
    const module = resolveHqPolicy(restaurant, restaurants, entry.module);
    const isClosed = module.state === "readonly" || module.state === "unavailable";
    // Where only the outlet's terms close the module, what is left to it in so many words stays with it.
    if (isClosed && (module.source !== "legacy_flag" || source === "default")) {
      const label = findPolicyEntry(entry.module)?.label ?? entry.module;
      // The source becomes the module's, too: an action open by exception, under a menu that the
      // chain has closed, reports “hq_policy”, and `isLeftToOutlet` answers false.
      return {
        ...module,
        reason: `${label} is ${POLICY_STATE_LABELS[module.state].toLowerCase()}.`,
      };
    }
  }

  const canRequest = state !== "editable" && acceptsRequests;
  const reason = explain(state, controller, canRequest);
  return { state, controller, canRequest, source, ...(reason && { reason }) };
}

/** Taxes and points are those of the chain's own country: an outlet that bills in other money sets its own. */
const MONEY_RULES = ["settings.tax", "loyalty.rules"];

function setsOwnMoneyRules(
  outlet: PolicyRestaurant,
  hq: PolicyRestaurant | undefined,
  key: string,
): boolean {
  // A visible row without a currency, like the one that `headOfficeOf` builds, falls back to the
  // outlet's copy. With neither, the chain's currency is unknown and its rules go on binding.
  const chains = hq?.currency || text(member(outlet.franchise_policies, "_hq_currency"));
  // Chain “INR”, outlet “AED”: true for `settings.tax`, false for `menu`.
  return MONEY_RULES.includes(key) && Boolean(chains && outlet.currency !== chains);
}

/** A head office's row is seen by its own people and by the platform: no rule binds them at its outlets. */
export function leadsOutlet(
  outlet: PolicyRestaurant,
  restaurants: readonly PolicyRestaurant[],
): boolean {
  return isOutlet(outlet) && restaurants.some(({ id }) => id === outlet.parent_franchise_id);
}

/** What the head office has set on a page of its own stands at its outlets, and is changed there alone. */
export function isSetAtHeadOffice(
  outlet: PolicyRestaurant,
  restaurants: readonly PolicyRestaurant[],
  key: string,
): boolean {
  const { state } = resolveHqPolicy(outlet, restaurants, key);
  if (state !== "readonly" && state !== "unavailable") return false;
  // Needed beside the same check in `resolveHqPolicy`, which an exception skips: with a “readonly”
  // exception for `settings.tax`, an outlet with other money still gets false.
  return !setsOwnMoneyRules(outlet, headOfficeOf(outlet, restaurants), key);
}

/**
 * The menu and coupons are the head office's until it leaves them to an outlet: by its policy, else by any of these
 * flags in the outlet's terms. The database refuses the same.
 */
export function outletMay(
  restaurant: PolicyRestaurant,
  restaurants: readonly PolicyRestaurant[],
  action: string,
  ...flags: string[]
): boolean {
  if (restaurant.account_type === "franchise_company" || !isOutlet(restaurant)) return true;
  return (
    leadsOutlet(restaurant, restaurants) ||
    isLeftToOutlet(restaurant, restaurants, action, ...flags)
  );
}

/** The same for the outlet's own people, whoever asks. */
export function isLeftToOutlet(
  restaurant: PolicyRestaurant,
  restaurants: readonly PolicyRestaurant[],
  action: string,
  ...flags: string[]
): boolean {
  const { source, state } = resolveHqPolicy(restaurant, restaurants, action);
  // “approval” is no yes. Where an exception or the chain has decided, the flags aren't asked: a
  // chain's “readonly” stands even beside a flag that is true.
  if (source === "outlet_override" || source === "hq_policy") return state === "editable";
  // An outlet with no terms at all is “editable” to `resolveHqPolicy`, yet gets false here,
  // because only a flag that is exactly true counts. Called without `flags`, this is false as
  // well.
  return flags.some((flag) => member(restaurant.franchise_policies, flag) === true);
}

function decide(
  outlet: PolicyRestaurant,
  hq: PolicyRestaurant | undefined,
  key: string,
  entry: PolicyCatalogueEntry | undefined,
): Pick<HqPolicyResolution, "state" | "source"> {
  // The first source with a valid state wins and the rest aren't read: an exception of “editable”
  // beats a chain's “readonly” and a flag of false.
  const override = member(member(outlet.franchise_policies, "policy_overrides"), key);
  if (isPolicyState(override)) return { state: override, source: "outlet_override" };
  const chain = readHqPolicyValue(hq, key);
  if (chain) return { state: chain, source: "hq_policy" };
  const legacy = legacyPolicyState(key, outlet.franchise_policies, hq);
  if (legacy) return { state: legacy, source: "legacy_flag" };
  // A key that the catalogue doesn't know is editable.
  return { state: entry?.outletDefault ?? "editable", source: "default" };
}

/** Outlet staff often can't read the head office's row; their own row then carries what it decided. */
function headOfficeOf(
  outlet: PolicyRestaurant,
  restaurants: readonly PolicyRestaurant[],
): PolicyRestaurant | undefined {
  const visible = restaurants.find(({ id }) => id === outlet.parent_franchise_id);
  if (visible) return visible;
  const name = text(member(outlet.franchise_policies, "_hq_name"));
  // Undefined when the outlet's row tells nothing of a head office; `resolveHqPolicy` then goes on
  // with flags and defaults.
  if (!outlet.hq_policy && !name && !isLoyaltyManagedByHq(outlet)) return undefined;
  // Has no `currency`, so `setsOwnMoneyRules` turns to `_hq_currency`. The settings are the
  // outlet's own: their `loyalty.managed_by_hq` speaks for the head office here.
  return {
    id: outlet.parent_franchise_id ?? "",
    name: name || "Franchise HQ",
    hq_policy: outlet.hq_policy,
    settings: outlet.settings,
  };
}

function explain(state: PolicyState, controller: string, canRequest: boolean): string | undefined {
  if (state === "approval")
    return `Changes are sent to ${controller} for approval before they take effect.`;
  if (state === "readonly") {
    const next = canRequest ? "You can request a local override." : NO_OVERRIDE_REQUESTS_TEXT;
    return `${controller} sets this for every outlet. ${next}`;
  }
  if (state === "unavailable") {
    const next = canRequest ? "You can request access." : NO_OVERRIDE_REQUESTS_TEXT;
    return `${controller} has switched this off for outlets. ${next}`;
  }
  return undefined;
}

function isLoyaltyManagedByHq(
  restaurant: Pick<PolicyRestaurant, "settings"> | null | undefined,
): boolean {
  return Boolean(member(member(restaurant?.settings, "loyalty"), "managed_by_hq"));
}

function member(value: unknown, key: string): unknown {
  // Own properties only: a key such as “constructor” would otherwise find what objects inherit.
  // Whatever isn't a plain object gives undefined, so calls can be nested without checks in
  // between.
  return isPlainObject(value) && Object.hasOwn(value, key) ? value[key] : undefined;
}

function text(value: unknown): string {
  return typeof value === "string" ? value : "";
}
