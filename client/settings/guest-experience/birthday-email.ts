/*
 * Reads the birthday email settings, filling each missing or unusable value with a default.
 */
import { isPlainObject } from "../../core/plain-object";

const DEFAULT_BODY = `Dear {customer_name},

Wishing you a very Happy Birthday from all of us at {restaurant_name}!

Celebrate your special day with us and enjoy a special treat.

Warm regards,
{restaurant_name}`;

export function readBirthdayEmail(settings: Record<string, unknown>) {
  const stored = isPlainObject(settings.birthday_email) ? settings.birthday_email : {};
  // Falls back just for values that aren't strings, so a stored empty subject stays empty.
  const text = (value: unknown, fallback: string) => (typeof value === "string" ? value : fallback);
  return {
    enabled: stored.enabled !== false,
    subject: text(stored.subject, "Happy Birthday from {restaurant_name}!"),
    body: text(stored.body, DEFAULT_BODY),
    coupon_code: text(stored.coupon_code, "BDAYGIFT"),
  };
}
