/*
 * Converts payment gateway settings between the stored JSON and the fields of a form.
 * startingGateways gives the first values for an environment, withStored lays the stored groups
 * over them, and toStored turns the form back into what is saved. credentialsOf picks the values
 * to be checked out of one group. Secrets go one way: reading blanks them, and writing leaves them
 * out unless something was typed.
 */
import type { Json } from "../../../backend/schema";
import type { BackendEnvironment } from "../../core/backend/environments";
import { isPlainObject } from "../../core/plain-object";

/** What the form holds, as typed. The secrets are never read back: they start empty. */
export type Gateways = {
  upi: {
    enabled: boolean;
    vpa: string;
    merchant_name: string;
    mcc: string;
    auto_generate_qr: boolean;
  };
  stripe: { enabled: boolean; publishable_key: string; secret_key: string; mode: string };
  razorpay: { enabled: boolean; key_id: string; key_secret: string; mode: string };
  bank_escrow: {
    enabled: boolean;
    account_name: string;
    bank_name: string;
    account_number: string;
    routing_ifsc: string;
    swift_code: string;
    escrow_terms: string;
  };
};
export type GatewayId = keyof Gateways;

const TERMS = "Platform holds wholesale settlement funds securely until delivery inspection";

/**
 * Demo gets sample values and enabled gateways, other environments get blanks and disabled ones.
 * The secrets start empty in both cases.
 */
export function startingGateways(env: BackendEnvironment): Gateways {
  const isDemo = env === "demo";
  const demo = (text: string) => (isDemo ? text : "");
  const mode = isDemo ? "sandbox" : "live";
  return {
    upi: {
      enabled: isDemo,
      vpa: demo("platform.demo@bank"),
      merchant_name: demo("Demo Market Escrow"),
      mcc: "5411",
      auto_generate_qr: true,
    },
    stripe: {
      enabled: isDemo,
      publishable_key: demo("pk_test_demoMarket0001"),
      secret_key: "",
      mode,
    },
    razorpay: { enabled: isDemo, key_id: demo("rzp_test_demoMarket01"), key_secret: "", mode },
    bank_escrow: {
      enabled: isDemo,
      account_name: demo("Demo Market Escrow Trust"),
      bank_name: demo("Demo Bank"),
      account_number: demo("00112233445566"),
      routing_ifsc: demo("DEMO0001234"),
      swift_code: demo("DEMOINBB"),
      escrow_terms: TERMS,
    },
  };
}

/** The form with what is stored; of a group that isn't, it keeps its own. */
export function withStored(form: Gateways, stored: Json, env: BackendEnvironment): Gateways {
  if (!isPlainObject(stored)) return form;
  const start = startingGateways(env);
  // Walks the keys of the starting group, so stored extras such as provider don't get into the
  // form. Within a stored group, a field that is missing or null takes its starting value, not the
  // one in the form.
  const read = <Id extends GatewayId>(id: Id, group: unknown): Gateways[Id] => {
    if (!isPlainObject(group)) return form[id];
    const fields = Object.entries(start[id]).map(([key, initial]) => {
      if (key === "secret_key" || key === "key_secret") return [key, ""];
      // A stored live counts in every environment; anything else yields the environment's own
      // starting mode.
      if (key === "mode") return [key, group.mode === "live" ? "live" : initial];
      const value = group[key] ?? initial;
      return [key, typeof initial === "boolean" ? Boolean(value) : String(value)];
    });
    return Object.fromEntries(fields);
  };
  // The card group is read for stripe just when stripe is null or absent; toStored then writes
  // both.
  return {
    upi: read("upi", stored.upi),
    stripe: read("stripe", stored.stripe ?? stored.card),
    razorpay: read("razorpay", stored.razorpay),
    bank_escrow: read("bank_escrow", stored.bank_escrow),
  };
}

/**
 * Trimming comes before the filter, so a secret made of spaces counts as untyped. Other empty
 * strings are kept, which lets a field be cleared.
 */
const trimmed = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(
    Object.entries(fields)
      .map(([key, value]) => [key, typeof value === "string" ? value.trim() : value])
      // A secret that wasn't typed keeps the stored one.
      .filter(([key, value]) => value !== "" || !["secret_key", "key_secret"].includes(key)),
  );

/**
 * Rebuilds card from stripe each time and without the secret, so the two can't drift apart.
 */
export function toStored({ upi, stripe, razorpay, bank_escrow }: Gateways) {
  const { enabled, mode, publishable_key } = trimmed(stripe);
  return {
    upi: { ...trimmed(upi), qr_header_note: "Platform Escrow Payment" },
    stripe: trimmed(stripe),
    card: { enabled, mode, publishable_key, provider: "stripe" },
    razorpay: trimmed(razorpay),
    bank_escrow: trimmed(bank_escrow),
  };
}

/** What a check looks at. */
export function credentialsOf(id: GatewayId, form: Gateways) {
  // Sets the switches and the terms aside; a group that lacks one of these names just yields
  // undefined for it. Blank secrets are already gone after trimmed, so a check gets a secret only
  // if one was typed.
  const {
    enabled: _,
    auto_generate_qr: _qr,
    escrow_terms: _terms,
    ...credentials
  } = trimmed(form[id]);
  return credentials;
}
