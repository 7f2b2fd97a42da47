/*
 * Sends text messages through a database function that is handed the restaurant's gateway
 * settings. The valet functions choose a template, fill it from the ticket and pass the text to
 * sendSms, which refuses what can't be sent, simulates in the public demo and otherwise calls the
 * database. Refusals and database errors come back as an SmsSendResult with a reason. isSmsReady
 * answers a separate question about the stored settings; sendSms doesn't ask it and leaves missing
 * keys to the server's reply.
 */
import type { Json } from "../../../backend/schema";
import { isDemoEnvironment, isPublicDemo } from "../backend/app-mode";
import { supabase } from "../backend/supabase";
import { fillTemplate } from "../fill-template";
import { isPlainObject, sectionOf } from "../plain-object";
import { carLink } from "../valet/car-link";

export type SmsSendResult = {
  success: boolean;
  provider?: string;
  messageId?: string;
  /** True when no real message left. */
  simulated?: boolean;
  /** Why nothing was sent: `missing_phone`, `paper_tag_only`, `disabled`, `api_error` or the server's. */
  reason?: string;
  error?: string;
};
type Options = { restaurantId: string; isDemo?: boolean };

/**
 * These names are read only as part of a flag: for twilio, isSmsReady looks at has_auth_token in
 * the gateway's twilio section, not at the token itself.
 */
const SECRETS: Record<string, string> = {
  twilio: "auth_token",
  vonage: "api_secret",
  messagebird: "api_key",
};

/** Whether a restaurant's stored SMS service is on and has the keys to send with. */
export function isSmsReady(gateway: unknown): boolean {
  const { enabled, provider } = sectionOf(gateway);
  if (enabled !== true || typeof provider !== "string") return false;
  if (provider === "simulation") return isDemoEnvironment();
  const own = sectionOf(gateway, provider);
  // A provider without an entry in SECRETS, such as "none", leads to the key has_undefined and so
  // doesn't count as ready.
  return provider === "generic_webhook"
    ? Boolean(own.endpoint_url)
    : own[`has_${SECRETS[provider]}`] === true;
}

/** Sends a text message through the restaurant's SMS service; the server knows its keys. Never throws. */
export async function sendSms(
  gateway: unknown,
  phone: string | null | undefined,
  message: string,
  { restaurantId, isDemo = isDemoEnvironment() }: Options,
): Promise<SmsSendResult> {
  const to = phone?.trim();
  if (!to) return refusal("missing_phone", "No phone number provided");
  const { enabled, provider } = isPlainObject(gateway) ? gateway : {};
  if (enabled !== true || !provider || provider === "none") {
    return refusal(
      "paper_tag_only",
      "SMS gateway not configured or disabled (fallback to paper tag)",
    );
  }
  // The refusals above hold in the public demo too; past them, whatever the provider, success is
  // reported without a call to the database.
  if (isPublicDemo()) {
    const messageId = `sim-local-${Date.now()}`;
    return { success: true, simulated: true, provider: "local_sandbox", messageId };
  }
  // A caller's isDemo wins over the environment. A simulation that gets past this still goes
  // through the database function.
  if (provider === "simulation" && !isDemo) {
    return refusal(
      "disabled",
      "Simulation SMS mode is only available in Demo mode. Select Twilio, Vonage, MessageBird, or Webhook for live SMS delivery.",
    );
  }
  const { data, error } = await supabase.rpc("dispatch_live_sms", {
    p_restaurant_id: restaurantId,
    p_to_phone: to,
    p_message: message,
    p_override_settings: gateway as Json,
  });
  if (error) return refusal("api_error", error.message);
  const reply = isPlainObject(data) ? data : {};
  // The two flags stand after the spread so that they overwrite the reply's own values with real
  // booleans; a reply that is no object gives success false.
  return { ...reply, success: Boolean(reply.success), simulated: Boolean(reply.simulated) };
}

const refusal = (reason: string, error: string): SmsSendResult => ({
  success: false,
  reason,
  error,
});

export const VALET_TICKET_SMS =
  "Welcome to {restaurant_name}! Your valet ticket is #{tag_number} ({car_make} {car_model} · {license_plate}). Track or call your car anytime: {car_url}";
export const CAR_READY_SMS =
  "Your car ({car_make} {car_model} · {license_plate}) is ready at the entrance! Please present ticket #{tag_number} to the attendant.";

type Restaurant = { id: string; name: string; settings: unknown };
export type ValetTicket = {
  customer_phone?: string | null;
  access_token: string;
  tag_number: string;
  license_plate: string;
  car_make?: string | null;
  car_model?: string | null;
  car_color?: string | null;
  parking_spot?: string | null;
  customer_name?: string | null;
};

export const sendValetTicketSms = (restaurant: Restaurant, ticket: ValetTicket) =>
  sendValetSms(restaurant, ticket, "template_valet_tag", VALET_TICKET_SMS);

export const sendCarReadySms = (restaurant: Restaurant, ticket: ValetTicket) =>
  sendValetSms(restaurant, ticket, "template_car_ready", CAR_READY_SMS);

async function sendValetSms(
  { id, name, settings }: Restaurant,
  ticket: ValetTicket,
  templateKey: string,
  usual: string,
): Promise<SmsSendResult> {
  // A number made of spaces alone passes here and is refused by sendSms after trimming.
  if (!ticket.customer_phone) {
    return refusal("missing_phone", "Customer has no phone number recorded");
  }
  const gateway = isPlainObject(settings) ? settings.sms_gateway : undefined;
  const own = isPlainObject(gateway) ? gateway[templateKey] : undefined;
  // A restaurant's own template counts only if it is a string with more than blanks in it.
  const text = fillTemplate(typeof own === "string" && own.trim() ? own : usual, {
    restaurant_name: name,
    tag_number: ticket.tag_number,
    license_plate: ticket.license_plate,
    car_make: ticket.car_make,
    car_model: ticket.car_model,
    car_color: ticket.car_color,
    parking_spot: ticket.parking_spot,
    customer_name: ticket.customer_name || "Guest",
    car_url: carLink(ticket),
  });
  // Gaps are closed after filling, since only then is it clear which values were empty; this also
  // shrinks runs of spaces in a restaurant's own template.
  return sendSms(gateway, ticket.customer_phone, withoutGaps(text), { restaurantId: id });
}

/** Most cars are taken in by their plate alone: "(  · M-AB 77)" is about the plate, too. */
const withoutGaps = (text: string) => text.replace(/\(\s*·\s*/g, "(").replace(/ {2,}/g, " ");
