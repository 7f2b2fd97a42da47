import { isDemoEnvironment } from "../core/backend/app-mode";
import { isSmsReady } from "../core/messages/sms";
import { isPlainObject } from "../core/plain-object";

type Restaurant = { settings: unknown };
const section = ({ settings }: Restaurant, name: string) => {
  const found = isPlainObject(settings) ? settings[name] : undefined;
  return isPlainObject(found) ? found : {};
};

export const smsGateway = (restaurant: Restaurant) => section(restaurant, "sms_gateway");

export const hasSmsGateway = (restaurant: Restaurant) => isSmsReady(smsGateway(restaurant));

export function isCustomSmtpIncomplete(restaurant: Restaurant): boolean {
  const { provider, host } = section(restaurant, "smtp");
  return provider === "custom" && !(typeof host === "string" && host.trim());
}

/** Simulated messages count only where a demo restaurant runs in a demo. */
export const smsOptions = ({ id, is_demo }: { id: string; is_demo: boolean }) => ({
  restaurantId: id,
  isDemo: is_demo && isDemoEnvironment(),
});
