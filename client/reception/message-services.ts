import { isDemoEnvironment } from "../core/backend/app-mode";
import { supabase } from "../core/backend/supabase";
import { isSmsReady, type SmsSendResult, sendSms } from "../core/messages/sms";
import { isPlainObject } from "../core/plain-object";
import type { Restaurant as Venue } from "../core/session/app-context";
import { showToast } from "../core/toast";

type Restaurant = { settings: unknown };
const section = ({ settings }: Restaurant, name: string) => {
  const found = isPlainObject(settings) ? settings[name] : undefined;
  return isPlainObject(found) ? found : {};
};

const smsGateway = (restaurant: Restaurant) => section(restaurant, "sms_gateway");

export const hasSmsGateway = (restaurant: Restaurant) => isSmsReady(smsGateway(restaurant));

export function isCustomSmtpIncomplete(restaurant: Restaurant): boolean {
  const { provider, host } = section(restaurant, "smtp");
  return provider === "custom" && !(typeof host === "string" && host.trim());
}

/** Simulated messages count only where a demo restaurant runs in a demo. */
const smsOptions = ({ id, is_demo }: { id: string; is_demo: boolean }) => ({
  restaurantId: id,
  isDemo: is_demo && isDemoEnvironment(),
});

type Party = { id: string; guest_name: string };
/** Texts that failed while the server couldn't be told so. */
const failed = new Set<string>();

/**
 * Texts a party, once for all who press the button within a minute; after a failure the next tap sends again. Answers
 * nothing when no text was due, and has said why.
 */
export async function textParty(
  restaurant: Venue,
  p_source: "waitlist" | "entry_register" | "reservations",
  { id, guest_name }: Party,
  phone: string,
  message: string,
): Promise<SmsSendResult | undefined> {
  const party = { p_source, p_party: id };
  async function noteFailure() {
    failed.add(id);
    const { error } = await supabase.rpc("call_party", { ...party, p_has_failed: true });
    if (!error) failed.delete(id);
  }
  if (failed.has(id)) await noteFailure();
  const { data: isNews, error } = await supabase.rpc("call_party", party);
  if (error) return void showToast(error.message, "err");
  if (!isNews) return void showToast(`${guest_name} was told less than a minute ago`);
  const reply = await sendSms(smsGateway(restaurant), phone, message, smsOptions(restaurant));
  if (!reply.success) await noteFailure();
  return reply;
}
