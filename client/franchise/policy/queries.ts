/*
 * Reads and writes the chain's policy data through Supabase. The writes are database functions
 * whose returned errors are turned into exceptions, so callers can rely on try and catch. Reading
 * goes through a cached query under a key that the panel invalidates after each change.
 */
import { useQuery } from "@tanstack/react-query";
import type { Json, Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { FROM_OTHERS } from "../../core/records/from-others";
import type { PolicyState } from "../../core/session/hq-policy";

export type HqPolicy = {
  modules: Record<string, PolicyState>;
  actions: Record<string, PolicyState>;
  allow_override_requests: boolean;
};

type Answer = { error: { message: string } | null };
/**
 * Supabase calls resolve with an error field instead of rejecting, so without this a failed write
 * would pass for a success.
 */
function orThrow({ error }: Answer) {
  if (error) throw new Error(error.message);
}

/** `shown` is what the rules were before anybody touched them. */
export async function setHqPolicy(hqId: string, policy: HqPolicy, shown: HqPolicy): Promise<void> {
  const args = { p_hq_id: hqId, p_policy: policy as Json, p_shown: shown as Json };
  orThrow(await supabase.rpc("set_hq_policy", args));
}

/** Without a state, the outlet follows the chain's rule again. */
export async function setOutletPolicyOverride(
  outletId: string,
  key: string,
  state: PolicyState | null,
): Promise<void> {
  const args = { p_outlet_id: outletId, p_policy_key: key, p_state: state };
  orThrow(await supabase.rpc("set_outlet_policy_override", args));
}

export async function decideHqOverrideRequest(
  requestId: string,
  approve: boolean,
  note?: string,
): Promise<void> {
  // An untouched note is undefined and a cleared one is an empty string; both are sent as null.
  const args = { p_request_id: requestId, p_approve: approve, p_note: note || null };
  orThrow(await supabase.rpc("decide_hq_override_request", args));
}

type Filter = { hqId?: string; outletId?: string; status?: Row<"hq_override_requests">["status"] };

export async function listHqOverrideRequests({ hqId, outletId, status }: Filter) {
  let requests = supabase.from("hq_override_requests").select("*");
  if (hqId) requests = requests.eq("hq_id", hqId);
  if (outletId) requests = requests.eq("outlet_id", outletId);
  if (status) requests = requests.eq("status", status);
  // Sorting comes before the limit, so beyond 200 requests it is the oldest that drop out.
  const newest = requests.order("created_at", { ascending: false }).limit(200);
  return (await newest.throwOnError()).data;
}

export function useOverrideRequests(mode: "hq" | "outlet", id: string) {
  return useQuery({
    queryKey: ["hq_override_requests", id, mode],
    ...FROM_OTHERS,
    queryFn: () => listHqOverrideRequests(mode === "hq" ? { hqId: id } : { outletId: id }),
  });
}
