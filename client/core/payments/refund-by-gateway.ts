import { type DataProvider, supabase } from "../backend/supabase";

/**
 * Lets the gateway that took money send it back. That it will be asked is written down first, so that no colleague gives
 * the same money back in cash while its answer is awaited, or lost.
 */
export async function refundByGateway(p_id: string, client: Pick<DataProvider, "rpc"> = supabase) {
  const announced = await client.rpc("refund_by_gateway", { p_id, p_is_announced: false });
  if (announced.error) return announced;
  const { data: refusal, error } = await client.rpc("refund_by_gateway", {
    p_id,
    p_is_announced: true,
  });
  return { data: null, error: error ?? (refusal ? { message: refusal } : null) };
}
