/*
 * Turns a venue's stored payment settings into a complete form and a form back into the record to
 * save, and finds what stops a save. `fillPaymentForm` supplies a default for what is missing;
 * `buildPaymentsSettings` trims, applies the rules between fields and adds typed secrets. Both the
 * record and `problemOf` take the UPI gateway from `upiGatewayOf`, so they agree on who collects.
 * Stored secrets stay outside the form: `storedSecret` tells only that one exists and gives its
 * hint.
 */
import { getAiKeyStatus } from "../../../ai";
import type { PaymentGateway } from "../../../core/payments/ways";
import { sectionOf } from "../../../core/plain-object";

/** The payment settings as a form: how it is filled from what is stored, and what a save writes. */

export type UpiGateway = "cashfree" | "razorpay";
export type Gateway = PaymentGateway;
export type PaymentForm = {
  webhook_public_base_url: string;
  upi: {
    enabled: boolean;
    vpa: string;
    merchant_name: string;
    /**
     * A plain string, not a UpiGateway: "none" and other stored values are possible. Read the
     * gateway through `upiGatewayOf`, which also looks at the enabled flags.
     */
    webhook_provider: string;
    allow_screenshot_upload: boolean;
    auto_verify_screenshot: boolean;
    vision_provider: string;
  };
  bank_direct: {
    enabled: boolean;
    bank_name: string;
    account_holder: string;
    account_number: string;
    ifsc_swift: string;
    account_type: string;
    instant_card_settlement: boolean;
  };
  stripe: { enabled: boolean; publishable_key: string; test_mode: boolean };
  razorpay: { enabled: boolean; key_id: string; test_mode: boolean };
  cashfree: {
    enabled: boolean;
    app_id: string;
    test_mode: boolean;
    softpos_enabled: boolean;
    softpos_device_id: string;
    softpos_merchant_id: string;
    softpos_mode: string;
  };
  terminal: {
    enabled: boolean;
    provider: string;
    terminal_id: string;
    merchant_id: string;
    connection: string;
    ip_address: string;
  };
  /** Typed during this visit. Stored ones never come back. */
  secrets: Record<SecretField, string>;
};

/** Where each secret lies in the stored section. */
export const SECRET_PLACES = {
  vision: ["upi", "vision_api_key"],
  cashfree: ["cashfree", "secret_key"],
  razorpay: ["razorpay", "key_secret"],
  razorpayWebhook: ["razorpay", "webhook_secret"],
  stripe: ["stripe", "secret_key"],
  stripeWebhook: ["stripe", "webhook_secret"],
} as const;
/**
 * Derived from SECRET_PLACES, so a new place there makes the compiler ask for its field in the
 * form's `secrets` too.
 */
export type SecretField = keyof typeof SECRET_PLACES;

export const SAMPLE_IDS = {
  terminal: "TID-884920",
  merchant: "MID-449102",
  softposDevice: "CF-SOFTPOS-01",
  softposMerchant: "CF-MID-90210",
};
/**
 * Serves as the bank's name both when filling a form without one and when saving a cleared field.
 */
const SAMPLE_BANK = "My bank";
const DEMO = {
  vpa: "demo.restaurant@upi",
  account: "50100012345678",
  ifsc: "DEMO0000001",
  swift: "DEMOGB2L",
};

export type PaymentVenue = {
  id: string;
  name: string;
  legal_name?: string | null;
  currency: string;
  settings: Record<string, unknown>;
};
type Section = Record<string, unknown>;

export const storedPayments = (venue: Pick<PaymentVenue, "settings">) =>
  sectionOf(venue.settings, "payments");

/** Whether a secret is stored, and how it ends. */
export function storedSecret(venue: Pick<PaymentVenue, "settings">, field: SecretField) {
  // For "stripe" the place is section stripe, name secret_key, so the marks read are
  // `has_secret_key` and `secret_key_hint`. Only an exact true counts as stored; a missing hint
  // becomes "".
  const [section, name] = SECRET_PLACES[field];
  const stored = sectionOf(storedPayments(venue), section);
  return { isStored: stored[`has_${name}`] === true, hint: String(stored[`${name}_hint`] ?? "") };
}

/**
 * Anchored at the start, because the prefix is what names the environment. Stripe's pattern takes
 * both sk_ and rk_ keys.
 */
const KEY_PREFIXES: Record<Gateway, { live: RegExp; test: RegExp }> = {
  cashfree: { live: /^cfsk_ma_prod_/, test: /^cfsk_ma_test_/ },
  razorpay: { live: /^rzp_live_/, test: /^rzp_test_/ },
  stripe: { live: /^[sr]k_live_/, test: /^[sr]k_test_/ },
};
/** The environment that a key names itself; undefined where it doesn't tell. */
export function isTestKey(gateway: Gateway, key: string): boolean | undefined {
  const { live, test } = KEY_PREFIXES[gateway];
  // Three answers: "sk_live_1" gives false, "sk_test_1" gives true, and an empty or unfamiliar key
  // gives undefined. Callers have to tell undefined from false, since only false means live.
  if (live.test(key.trim())) return false;
  return test.test(key.trim()) ? true : undefined;
}

export function fillPaymentForm(venue: PaymentVenue, isDemo: boolean): PaymentForm {
  const payments = storedPayments(venue);
  // The default steps in only for null or a missing key. A stored "" stays empty, so a field that
  // was saved blank isn't filled again with a sample or demo value.
  const text = (section: Section, key: string, otherwise = "") => String(section[key] ?? otherwise);
  // Anything but a real boolean takes the default, so a stored "false" as text doesn't count as a
  // choice.
  const isOn = (section: Section, key: string, otherwise: boolean) =>
    typeof section[key] === "boolean" ? (section[key] as boolean) : otherwise;
  // The names on the left and the keys on the right match by position alone. The cast hides a
  // mix-up from the compiler, so both lists have to change together.
  const [upi, bank, stripe, razorpay, cashfree, terminal] = [
    "upi",
    "bank_direct",
    "stripe",
    "razorpay",
    "cashfree",
    "terminal",
  ].map((key) => sectionOf(payments, key)) as [
    Section,
    Section,
    Section,
    Section,
    Section,
    Section,
  ];
  const isBritish = venue.currency === "GBP";
  // UPI and payouts by IFSC are ways of India. Elsewhere they are on only where somebody has switched them on.
  const isIndian = isDemo || venue.currency === "INR";
  // Without a stored provider, an enabled Cashfree becomes the provider, while Razorpay alone
  // leaves it at "none" and is found later by `upiGatewayOf`. The provider in turn is the default
  // for each gateway's own enabled flag below.
  const provider = text(upi, "webhook_provider", cashfree.enabled === true ? "cashfree" : "none");

  // Razorpay's test mode follows its key id where the prefix tells, and the stored flag only
  // otherwise: an id that begins with rzp_live_ gives false even if true was stored. The secrets
  // start empty on purpose, since an empty one means "not typed" to the save.
  return {
    webhook_public_base_url: text(payments, "webhook_public_base_url"),
    upi: {
      enabled: isOn(upi, "enabled", isIndian),
      vpa: text(upi, "vpa", isDemo ? DEMO.vpa : ""),
      merchant_name: text(upi, "merchant_name", venue.name),
      webhook_provider: provider,
      allow_screenshot_upload: isOn(upi, "allow_screenshot_upload", true),
      auto_verify_screenshot: isOn(upi, "auto_verify_screenshot", false),
      vision_provider: text(upi, "vision_provider", "gemini"),
    },
    bank_direct: {
      enabled: isOn(bank, "enabled", isIndian),
      bank_name: text(bank, "bank_name", SAMPLE_BANK),
      account_holder: text(bank, "account_holder", venue.legal_name || venue.name),
      account_number: text(bank, "account_number", isDemo ? DEMO.account : ""),
      ifsc_swift: text(bank, "ifsc_swift", isDemo ? (isBritish ? DEMO.swift : DEMO.ifsc) : ""),
      account_type: text(bank, "account_type", "current"),
      instant_card_settlement: isOn(bank, "instant_card_settlement", true),
    },
    stripe: {
      enabled: isOn(stripe, "enabled", false),
      publishable_key: text(stripe, "publishable_key"),
      test_mode: isOn(stripe, "test_mode", isDemo),
    },
    razorpay: {
      enabled: isOn(razorpay, "enabled", provider === "razorpay"),
      key_id: text(razorpay, "key_id"),
      test_mode:
        isTestKey("razorpay", text(razorpay, "key_id")) ?? isOn(razorpay, "test_mode", isDemo),
    },
    cashfree: {
      enabled: isOn(cashfree, "enabled", provider === "cashfree"),
      app_id: text(cashfree, "app_id"),
      test_mode: isOn(cashfree, "test_mode", isDemo),
      softpos_enabled: isOn(cashfree, "softpos_enabled", terminal.provider === "cashfree_softpos"),
      softpos_device_id: text(cashfree, "softpos_device_id", SAMPLE_IDS.softposDevice),
      softpos_merchant_id: text(cashfree, "softpos_merchant_id", SAMPLE_IDS.softposMerchant),
      softpos_mode: text(cashfree, "softpos_mode", "tap_and_upi"),
    },
    terminal: {
      enabled: isOn(terminal, "enabled", false),
      provider: text(terminal, "provider", "pine_labs"),
      terminal_id: text(terminal, "terminal_id", SAMPLE_IDS.terminal),
      merchant_id: text(terminal, "merchant_id", SAMPLE_IDS.merchant),
      connection: text(terminal, "connection", "wifi"),
      ip_address: text(terminal, "ip_address", "192.168.1.150:8080"),
    },
    secrets: {
      vision: "",
      cashfree: "",
      razorpay: "",
      razorpayWebhook: "",
      stripe: "",
      stripeWebhook: "",
    },
  };
}

/** Who makes the UPI codes; nobody where they lead straight to the restaurant's own address. */
export function upiGatewayOf({ upi, cashfree, razorpay }: PaymentForm): UpiGateway | null {
  // A named gateway wins even if its own enabled flag is off. Any other value, "none" included,
  // falls through to the flags, where Cashfree goes before Razorpay if both are on.
  const { webhook_provider: chosen } = upi;
  if (chosen === "cashfree" || chosen === "razorpay") return chosen;
  if (cashfree.enabled) return "cashfree";
  return razorpay.enabled ? "razorpay" : null;
}

/** What a save writes. A secret is in it only where one was typed. */
export function buildPaymentsSettings(form: PaymentForm, venue: PaymentVenue) {
  const stored = storedPayments(venue);
  const storedUpi = sectionOf(stored, "upi");
  const { upi, bank_direct: bank, stripe, razorpay, cashfree, terminal, secrets } = form;
  const gateway = upiGatewayOf(form);
  // Strictly false: a key that doesn't tell its environment must not count as live, or it would
  // switch test mode off.
  const isLive = (name: Gateway, key: string) => isTestKey(name, key) === false;

  // In each section the trimmed fields come first and the lines after them replace single values,
  // so the order matters. Test mode can only go from true to false here: true with "sk_live_1"
  // typed is saved as false, while false with a test key stays false. Razorpay is judged by its
  // key id, which carries the prefix, the other two by the typed secret. `mcc`, `dynamic_qr` and
  // `upi_autocollect_enabled` have no field in the form and are carried over from the stored
  // settings.
  const record = {
    webhook_public_base_url: form.webhook_public_base_url.trim(),
    upi: {
      ...trimmed(upi),
      merchant_name: upi.merchant_name.trim() || venue.name,
      mcc: String(storedUpi.mcc ?? "").trim() || "5812",
      dynamic_qr: storedUpi.dynamic_qr ?? true,
      webhook_provider: gateway ?? upi.webhook_provider,
      auto_verify_screenshot: upi.auto_verify_screenshot && upi.allow_screenshot_upload,
    },
    bank_direct: {
      ...trimmed(bank),
      bank_name: bank.bank_name.trim() || SAMPLE_BANK,
      account_holder: bank.account_holder.trim() || venue.name,
      ifsc_swift: bank.ifsc_swift.trim().toUpperCase(),
    },
    stripe: {
      ...trimmed(stripe),
      test_mode: stripe.test_mode && !isLive("stripe", secrets.stripe),
    },
    razorpay: {
      ...trimmed(razorpay),
      enabled: razorpay.enabled || gateway === "razorpay",
      test_mode: razorpay.test_mode && !isLive("razorpay", razorpay.key_id),
    },
    cashfree: {
      ...trimmed(cashfree),
      enabled: cashfree.enabled || gateway === "cashfree",
      test_mode: cashfree.test_mode && !isLive("cashfree", secrets.cashfree),
      upi_autocollect_enabled: sectionOf(stored, "cashfree").upi_autocollect_enabled ?? true,
      softpos_device_id: cashfree.softpos_device_id.trim() || SAMPLE_IDS.softposDevice,
      softpos_merchant_id: cashfree.softpos_merchant_id.trim() || SAMPLE_IDS.softposMerchant,
    },
    terminal: trimmed(terminal),
  };
  // Writes each typed secret under its place, so " sk_live_1 " for stripe becomes
  // `record.stripe.secret_key` "sk_live_1". A blank one adds no property at all, which keeps an
  // untouched secret from being written as empty.
  for (const [field, [section, name]] of Object.entries(SECRET_PLACES)) {
    const typed = secrets[field as SecretField].trim();
    if (typed) Object.assign(record[section], { [name]: typed });
  }
  return record;
}

/**
 * Trims strings one level deep and passes other values through; the result is a new object, so the
 * form keeps its spaces.
 */
function trimmed<Fields extends object>(fields: Fields): Fields {
  const entries = Object.entries(fields).map(([key, value]) => [
    key,
    typeof value === "string" ? value.trim() : value,
  ]);
  return Object.fromEntries(entries) as Fields;
}

export const BANK_MISSING =
  "Please enter your Bank Account Number and IFSC/SWIFT code for settlement.";

/** Whose key reads photos where the form holds none for it: one that Settings → AI has, and that can see. */
export function aiKeyOwner(venue: PaymentVenue) {
  const { textHasKey, textProvider, mediaHasKey, mediaProvider } = getAiKeyStatus(venue, null);
  // A provider without a key becomes a falsy entry and is skipped, as is minimax. The text
  // provider goes first: minimax for text and gemini for media, both with keys, gives "gemini".
  const owners = [textHasKey && textProvider, mediaHasKey && mediaProvider];
  return owners.find((owner) => owner && owner !== "minimax") || undefined;
}

/** What keeps a save from starting, before anybody is asked. */
export function problemOf(form: PaymentForm, venue: PaymentVenue, isDemo: boolean): string {
  // The first problem found is the one returned, and "" means that the save may go on. The checks
  // are made on the form alone and on what the venue has stored, without a request.
  const { upi, bank_direct: bank } = form;
  const gateway = upiGatewayOf(form);
  // With a gateway making the codes, the restaurant's own UPI ID isn't needed, so it is only asked
  // for without one.
  if (upi.enabled && !gateway && !upi.vpa.includes("@")) {
    return 'Please enter a valid UPI ID containing "@" (e.g. restaurant@bank) or activate Cashfree / Razorpay.';
  }
  // Both switches are needed, as in the saved record: reading without uploads is written as off
  // and therefore needs no key.
  const readsPhotos = upi.allow_screenshot_upload && upi.auto_verify_screenshot;
  const hasVisionKey =
    form.secrets.vision.trim() || storedSecret(venue, "vision").isStored || aiKeyOwner(venue);
  if (!isDemo && !gateway && readsPhotos && !hasVisionKey) {
    return "To enable Auto-Verify Uploaded Picture (AI Vision), enter a Vision API Key (e.g. Google Gemini or OpenAI) or configure Settings → AI first.";
  }
  // Not tied to the gateway or the demo: an enabled bank section needs both values, and spaces
  // alone don't count.
  if (bank.enabled && !(bank.account_number.trim() && bank.ifsc_swift.trim())) {
    return BANK_MISSING;
  }
  return "";
}

/** How the save is called, by the way that UPI payments take. */
export function saveLabel(record: ReturnType<typeof buildPaymentsSettings>): string {
  // Expects the built record and not the form, because there the provider is already resolved and
  // test mode already corrected by a live key. With neither gateway, a UPI ID of "chai@bank" gives
  // "UPI ID (chai@bank)", and an empty one the general name.
  const { webhook_provider, vpa } = record.upi;
  if (webhook_provider === "cashfree") {
    return `Cashfree ${record.cashfree.test_mode ? "Sandbox" : "Live Production"} Dynamic QR`;
  }
  if (webhook_provider === "razorpay") {
    return `Razorpay ${record.razorpay.test_mode ? "Test" : "Live Production"} Dynamic QR`;
  }
  return vpa ? `UPI ID (${vpa})` : "payment settings";
}
