/*
 * Asks outside systems whether entered payment details hold: gateway keys and bank codes through
 * one database function, the card terminal by a request from the browser. Each check answers with
 * a Checked, whose `form` is meant to replace the one passed in, since a reply may correct the
 * environment or the bank's name; the given form itself isn't mutated. An error returned by the
 * database function or a failed fetch becomes a result with `ok` false instead of an exception.
 */
import { supabase } from "../../../core/backend/supabase";
import { GATEWAYS } from "../../../core/payments/ways";
import { isPlainObject } from "../../../core/plain-object";
import { type Gateway, type PaymentForm, upiGatewayOf } from "./payment-form";

/**
 * `upiEnabled` stays undefined where the reply says nothing about UPI, which is different from
 * false: only false can fail a Cashfree check.
 */
export type CheckResult = { ok: boolean; message: string; upiEnabled?: boolean; detail?: string };
/** A check can teach the form something: the environment of the keys, the name of the bank. */
export type Checked = { passed: boolean; result: CheckResult; form: PaymentForm };
type Venue = { id: string };

async function ask(venue: Venue, provider: string, credentials: Record<string, string | boolean>) {
  const { data, error } = await supabase.rpc("verify_payment_gateway_credentials", {
    p_restaurant_id: venue.id,
    p_provider: provider,
    p_credentials: credentials,
  });
  // A reply that isn't a plain object becomes {}, so callers can read its fields without a guard.
  // Its `ok` is then undefined, which counts as a refusal.
  return { reply: isPlainObject(data) ? data : {}, error };
}

/** Asks the gateway whether it knows these keys. A secret that wasn't typed is the stored one. */
export async function checkGateway(
  gateway: Gateway,
  form: PaymentForm,
  venue: Venue,
  isDemo: boolean,
): Promise<Checked> {
  const { cashfree, razorpay, stripe, secrets } = form;
  // Leaves the property out altogether for a blank secret, instead of sending an empty one. " abc
  // " under "secret_key" gives { secret_key: "abc" }, and "  " gives {}.
  const typed = (key: string, name: string) => (key.trim() ? { [name]: key.trim() } : {});
  const credentials = {
    cashfree: { app_id: cashfree.app_id.trim(), ...typed(secrets.cashfree, "secret_key") },
    razorpay: { key_id: razorpay.key_id.trim(), ...typed(secrets.razorpay, "key_secret") },
    stripe: {
      publishable_key: stripe.publishable_key.trim(),
      ...typed(secrets.stripe, "secret_key"),
    },
  }[gateway];
  const test_mode = form[gateway].test_mode;
  const { reply, error } = await ask(venue, gateway, { ...credentials, test_mode });
  const label = GATEWAYS[gateway] ?? gateway;
  // No verdict was reached here, so the form goes back as it came, environment included.
  if (error) {
    const message = `${label} verification error: ${error.message}`;
    return { passed: false, result: { ok: false, message }, form };
  }

  const ok = reply.ok === true;
  const usual = ok ? `${label} API verified` : `${label} rejected credentials`;
  const result: CheckResult = { ok, message: String(reply.message || usual) };
  // Later lines win over earlier ones: the form's own choice, then the two switch flags, then a
  // named environment. With test_mode true and `auto_switched_to_production` true it becomes
  // false, but an environment of "sandbox" in the same reply makes it true again. Any name other
  // than "production" counts as test.
  let isTest = test_mode;
  if (reply.auto_switched_to_production === true) isTest = false;
  if (reply.auto_switched_to_sandbox === true) isTest = true;
  if (typeof reply.environment === "string") isTest = reply.environment !== "production";
  if (typeof reply.upi_enabled === "boolean") result.upiEnabled = reply.upi_enabled;

  // Valid keys aren't enough where Cashfree has to make the UPI codes. If the reply then says
  // `upi_enabled` false, `passed` is false although `result.ok` stays true.
  const needsUpi = !isDemo && gateway === "cashfree" && upiGatewayOf(form) === "cashfree";
  return {
    passed: ok && !(needsUpi && result.upiEnabled === false),
    result,
    form: { ...form, [gateway]: { ...form[gateway], test_mode: isTest } },
  };
}

/** Looks the bank's code up in the directory. */
export async function checkBank(form: PaymentForm, venue: Venue): Promise<Checked> {
  const refuse = (message: string) => ({ passed: false, result: { ok: false, message }, form });
  const account_number = form.bank_direct.account_number.trim();
  const ifsc_swift = form.bank_direct.ifsc_swift.trim().toUpperCase();
  if (account_number.length < 6) {
    return refuse("Please enter a valid Bank Account Number / IBAN (at least 6 digits).");
  }
  if (!ifsc_swift) return refuse("Please enter your Bank IFSC / Sort Code / SWIFT.");
  const { reply, error } = await ask(venue, "bank_ifsc", { ifsc_swift, account_number });
  if (error) return refuse(error.message);
  if (reply.ok !== true) {
    return refuse(String(reply.message || "Bank IFSC / routing verification failed."));
  }
  // A reply without a bank name, or with a blank one, keeps the name that the form already had.
  const bank_name = String(reply.bank_name ?? "").trim() || form.bank_direct.bank_name;
  return {
    passed: true,
    result: {
      ok: true,
      message: String(reply.message || "Bank routing verified successfully."),
      detail: [reply.branch, reply.city, reply.state].filter(Boolean).join(", "),
    },
    form: { ...form, bank_direct: { ...form.bank_direct, bank_name } },
  };
}

/** Whether anything answers at the card machine's address, as far as a browser can tell. */
export async function checkTerminal(form: PaymentForm, isDemo: boolean): Promise<Checked> {
  const { provider, terminal_id: id, connection, ip_address } = form.terminal;
  const endpoint = ip_address.trim();
  const answer = (ok: boolean, message: string) => ({ passed: ok, result: { ok, message }, form });
  if (isDemo) {
    const place = `${connection.toUpperCase()} (${endpoint})`;
    return answer(true, `Demo sandbox: Terminal ${id} simulated on ${place}`);
  }
  if (!endpoint) return answer(false, "Enter your EDC Terminal LAN IP / Endpoint before pinging.");
  const address = /^https?:\/\//i.test(endpoint) ? endpoint : `https://${endpoint}`;
  try {
    // In no-cors mode the status can't be read, so any HTTP answer counts as reached, even an
    // error page. After 3.5 seconds the signal aborts the request, which lands in the catch like a
    // refused connection.
    await fetch(address, { mode: "no-cors", signal: AbortSignal.timeout(3500) });
    return answer(
      true,
      `LAN endpoint ${endpoint} responded on network (${provider.toUpperCase()} · ${id}).`,
    );
  } catch {
    return answer(
      false,
      `Could not reach terminal ${id} at ${endpoint} from this browser. Ensure the EDC machine is powered on and on the same local network (or enter the slip Approval Code manually at checkout).`,
    );
  }
}
