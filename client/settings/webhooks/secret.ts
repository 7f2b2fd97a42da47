/*
 * Builds webhook secrets from a fixed prefix, a provider code, a shortened restaurant id and a
 * random tail. Only the tail is random; the rest is a label for the reader.
 */
import type { DeliveryPartner } from "../../core/orders/order-channels";
import type { PaymentGateway } from "../../core/payments/ways";
import { entryOf } from "../../core/plain-object";

type Provider = DeliveryPartner | PaymentGateway | "urbanpiper";
const PROVIDER_CODES: Record<Provider, string> = {
  razorpay: "rzp",
  cashfree: "cf",
  stripe: "str",
  urbanpiper: "up",
  swiggy: "swg",
  zomato: "zom",
  magicpin: "mp",
  ubereats: "ubr",
};

/** A new signing secret that tells at a glance whose it is. */
export function generateWebhookSecret(provider: string, restaurantId?: string | null): string {
  const id = provider.toLowerCase();
  // A provider outside the table gives its first three letters, "wallet" becoming "wal"; an empty
  // name gives "wh".
  const code = entryOf(PROVIDER_CODES, id) ?? (id.slice(0, 3) || "wh");
  const venue = (restaurantId || "loc").replace(/[^a-z\d]/gi, "").slice(0, 6);
  // Padding keeps bytes below 16 at two digits, so 12 bytes always make 24 hex characters.
  const random = Array.from(crypto.getRandomValues(new Uint8Array(12)), (byte) =>
    byte.toString(16).padStart(2, "0"),
  );
  return `kv_whsec_${code}_${venue.toLowerCase() || "outlet"}_${random.join("")}`;
}
