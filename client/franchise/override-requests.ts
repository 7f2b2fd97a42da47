import type { Json } from "../../backend/schema";
import { supabase } from "../core/backend/supabase";
import type { PolicyState } from "../core/session/hq-policy";

/** Asks the head office to let an outlet differ from one of its rules. Answers what went wrong. */
export async function requestHqOverride(
  restaurantId: string,
  policyKey: string,
  reason: string,
  requestedState: PolicyState = "editable",
  payload: Record<string, Json> = {},
): Promise<string | null> {
  const { error } = await supabase.rpc("request_hq_override", {
    p_restaurant_id: restaurantId,
    p_policy_key: policyKey,
    p_reason: reason,
    p_requested_state: requestedState,
    p_payload: payload,
  });
  return error && (error.message || "Could not send the request");
}
