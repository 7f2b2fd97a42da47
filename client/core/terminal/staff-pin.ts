import { supabase } from "../backend/supabase";
import type { SwitchedUser } from "../session/app-context";

type PinReply = SwitchedUser & { ok: boolean; error: string | null };
type Approval = {
  authorized: boolean;
  error: string | null;
  manager_id: string;
  manager_name: string;
};

/** Whose PIN it is: anybody's on the team, or only the named person's. A refusal is thrown as its sentence. */
export async function verifyStaffPin(
  restaurantId: string,
  pin: string,
  userId: string | null = null,
): Promise<SwitchedUser> {
  const { data, error } = await supabase.rpc("verify_staff_pin", {
    p_restaurant_id: restaurantId,
    p_pin: pin,
    p_user_id: userId,
  });
  const reply = data as PinReply | null;
  if (!reply?.ok) throw new Error(reply?.error || error?.message || "Invalid PIN. Try again.");
  const { user_id, full_name, username, role, category, avatar_url } = reply;
  return { user_id, full_name, username, role, category, avatar_url };
}

/** A manager allows the signed-in person the named action on one bill, once. */
export async function authorizeAction(
  restaurantId: string,
  pin: string,
  action: string,
  orderId?: string,
) {
  const { data, error } = await supabase.rpc("authorize_action_with_pin", {
    p_restaurant_id: restaurantId,
    p_pin: pin,
    p_action: action,
    p_order_id: orderId,
  });
  const reply = data as Approval | null;
  if (!reply?.authorized) throw new Error(reply?.error || error?.message || "Invalid Manager PIN");
  return reply;
}

export const roleName = (role: string) => role.replaceAll("_", " ");
