import type { GuestProvider } from "../backend/guest-client";
import { supabase } from "../backend/supabase";
import { isPlainObject } from "../plain-object";
import { describeRpcError } from "../toast";

export type ManualUpiConfig = {
  enabled: boolean;
  marketplace_upi_enabled: boolean;
  vpa: string;
  merchant_name: string;
  mcc: string;
  instructions: string;
  currency: string;
  currency_symbol: string;
};

/** The platform's own UPI address, for payments that nobody's gateway collects. */
export async function fetchManualUpiConfig(
  client: GuestProvider = supabase,
): Promise<ManualUpiConfig> {
  const { data, error } = await client.rpc("get_public_manual_upi_config");
  if (error) throw new Error(describeRpcError(error));
  const stored = isPlainObject(data) ? data : {};
  const text = (key: string, fallback = "") => (stored[key] ? String(stored[key]) : fallback);
  return {
    enabled: Boolean(stored.enabled),
    marketplace_upi_enabled: Boolean(stored.marketplace_upi_enabled),
    vpa: text("vpa"),
    merchant_name: text("merchant_name", "Dizodad"),
    mcc: text("mcc"),
    instructions: text("instructions"),
    currency: text("currency", "INR"),
    currency_symbol: text("currency_symbol", "₹"),
  };
}
