import { DELIVERY_PARTNERS, type DeliveryPartner } from "../../../core/orders/order-channels";
import { sectionOf } from "../../../core/plain-object";

/** The settings of the delivery partners as a form: how it is filled from what is stored, and what a save writes. */

export type DirectPartner = DeliveryPartner;
export type Partner = "urbanpiper" | DirectPartner;
export const PARTNERS: readonly Partner[] = ["urbanpiper", ...DELIVERY_PARTNERS];
/** By `partner.field`, so that what a colleague changes meanwhile reaches each field by itself. */
export type PartnerForm = Record<string, Value>;
/** An API key is empty while nobody has touched it, and null where the stored one is to go. */
type Value = string | boolean | null;
type Section = Record<string, unknown>;

export const DEMO_AGGREGATOR_STORE_IDS = {
  swiggy: "SWIGGY-DEMO-1001",
  zomato: "ZOMATO-DEMO-2002",
  magicpin: "MP-DEMO-3003",
  ubereats: "UE-DEMO-4004",
} as const;
/** The server knows them too: no partner accepts them. */
export const DEMO_AGGREGATOR_SAMPLE_KEYS = [
  "swiggy-sample-key",
  "zomato-sample-key",
  "magicpin-sample-key",
] as const;
const SAMPLE_KEY_HINT = "••••-key";
const [SWIGGY_KEY, ZOMATO_KEY, MAGICPIN_KEY] = DEMO_AGGREGATOR_SAMPLE_KEYS;

/** Where the restaurant's own id at the partner is kept. */
export const STORE_FIELDS: Record<DirectPartner, string> = {
  swiggy: "store_id",
  zomato: "restaurant_id",
  magicpin: "merchant_id",
  ubereats: "store_id",
};
const PREP_MINUTES: Record<DirectPartner, number> = {
  swiggy: 20,
  zomato: 25,
  magicpin: 20,
  ubereats: 20,
};

/** What holds while nothing is stored; where a demo shows something else, that stands second. */
const DEFAULTS: Record<Partner, Record<string, Value | readonly [Value, Value]>> = {
  urbanpiper: {
    enabled: false,
    api_username: "",
    store_ref_id: "",
    biz_id: "",
    base_url: "",
    sandbox: false,
  },
  swiggy: {
    enabled: [false, true],
    api_key: ["", SWIGGY_KEY],
    auto_accept: true,
    dineout_enabled: [false, true],
    dineout_outlet_id: ["", "DINEOUT-DEMO-1101"],
    dineout_offer: ["", "Flat 20% Off via Swiggy Dineout Pay"],
  },
  zomato: {
    enabled: [false, true],
    api_key: ["", ZOMATO_KEY],
    auto_accept: true,
    dining_enabled: [false, true],
    dining_outlet_id: ["", "ZD-DEMO-2202"],
    dining_offer: ["", "Zomato Gold: 1+1 on Mains & Buffets"],
  },
  magicpin: {
    enabled: [false, true],
    api_key: ["", MAGICPIN_KEY],
    auto_accept: true,
    voucher_verify_url: "",
    dining_enabled: [false, true],
    dining_outlet_id: ["", "MPD-DEMO-3303"],
    dining_offer: ["", "Flat 25% Off + 15% Magic Points Cashback"],
    voucher_redemption_enabled: [false, true],
  },
  ubereats: { enabled: false, auto_accept: true },
};
const isDirect = (partner: Partner): partner is DirectPartner => partner !== "urbanpiper";

export const storedPartner = (settings: unknown, partner: Partner) =>
  sectionOf(settings, "aggregators", partner);

/** How a stored secret ends; undefined where none is stored. */
export function secretHint(
  settings: unknown,
  partner: Partner,
  name: "api_key" | "webhook_secret",
  isDemo: boolean,
): string | undefined {
  const stored = storedPartner(settings, partner);
  const hint = String(stored[`${name}_hint`] ?? "");
  if (stored[`has_${name}`] !== true) return undefined;
  return !isDemo && name === "api_key" && hint === SAMPLE_KEY_HINT ? undefined : hint;
}

/** What a demo shows as an example never counts as a live restaurant's own. */
export function stripDemoPlaceholder(value: unknown, isDemo: boolean, fallback = ""): string {
  if (value == null) return isDemo ? fallback : "";
  const text = String(value);
  const samples: string[] = [
    ...Object.values(DEMO_AGGREGATOR_STORE_IDS),
    ...DEMO_AGGREGATOR_SAMPLE_KEYS,
  ];
  return !isDemo && samples.includes(text.trim()) ? "" : text;
}

export function fillPartnerForm(settings: unknown, isDemo: boolean): PartnerForm {
  const form: PartnerForm = {};
  for (const partner of PARTNERS) {
    const stored = storedPartner(settings, partner);
    for (const [field, value] of Object.entries(DEFAULTS[partner])) {
      const usual = Array.isArray(value) ? value[isDemo ? 1 : 0] : value;
      const known = stored[field];
      if (typeof usual === "boolean") {
        form[`${partner}.${field}`] = typeof known === "boolean" ? known : usual;
      } else form[`${partner}.${field}`] = String(known ?? usual);
    }
    const hasKey = secretHint(settings, partner, "api_key", isDemo) !== undefined;
    form[`${partner}.api_key`] = hasKey ? "" : (form[`${partner}.api_key`] ?? "");
    if (!isDirect(partner)) continue;

    const id = STORE_FIELDS[partner];
    const demoId = partner === "ubereats" ? "" : DEMO_AGGREGATOR_STORE_IDS[partner];
    form[`${partner}.${id}`] = stripDemoPlaceholder(stored[id], isDemo, demoId);
    const address = stored.api_base_url ?? stored.status_callback_url ?? "";
    form[`${partner}.api_base_url`] = String(address);
    const minutes = stored.default_prep_time_min ?? PREP_MINUTES[partner];
    form[`${partner}.default_prep_time_min`] = String(minutes);
  }
  return form;
}

/** The whole record of a partner. Secrets are in it only where one was typed or is to go. */
export function partnerRecord(
  partner: Partner,
  form: PartnerForm,
  webhook: { url: string; secret?: string },
): Section {
  const record: Section = {};
  for (const [path, value] of Object.entries(form)) {
    const [owner, field = ""] = path.split(".");
    if (owner === partner) record[field] = typeof value === "string" ? value.trim() : value;
  }
  const key = record.api_key;
  delete record.api_key;
  if (key !== "") record.api_key = key ?? "";
  if (webhook.secret !== undefined) record.webhook_secret = webhook.secret.trim();
  record.webhook_url = webhook.url;
  if (isDirect(partner)) {
    record.status_callback_url = record.api_base_url;
    record.default_prep_time_min = Number(record.default_prep_time_min) || PREP_MINUTES[partner];
  } else {
    if (!record.biz_id) delete record.biz_id;
    if (!record.base_url) delete record.base_url;
  }
  return record;
}

/**
 * What of a record isn't stored yet: a save then leaves alone what a colleague has changed meanwhile. Patches
 * can't delete, so what the record has no longer becomes null.
 */
export function changedFields(record: Section, stored: Section): Section {
  const changed = Object.entries(record).filter(([field, value]) => stored[field] !== value);
  for (const field of ["biz_id", "base_url"]) {
    if (stored[field] != null && !(field in record)) changed.push([field, null]);
  }
  return Object.fromEntries(changed);
}
