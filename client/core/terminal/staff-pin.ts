import type { Session } from "@supabase/supabase-js";
import { getAppMode } from "../backend/app-mode";
import {
  getActiveSupabaseEnv,
  getActiveSupabaseUrl,
  getEnvAnonKey,
  isOwnBackend,
} from "../backend/environments";
import { wordLostConnection } from "../backend/lost-connection";
import { supabase } from "../backend/supabase";
import { deviceStore } from "../device/device-store";
import { newId } from "../new-id";
import type { SwitchedUser } from "../session/app-context";
import { bringKeptWrites } from "../session/kept-writes";
import { untilLockIsTold } from "../session/terminal";

type PinReply = SwitchedUser & { ok: boolean; error: string | null };
type SignInReply = { reply?: PinReply; session?: Session; msg?: string };
type Approval = {
  authorized: boolean;
  error: string | null;
  manager_id: string;
  manager_name: string;
};

/**
 * Whose PIN it is: anybody's on the team, or only the named person's. The server records that the terminal is theirs now;
 * `unlockTerminal` shows it. A refusal is thrown as its sentence.
 */
export async function takeOverByPin(
  restaurantId: string,
  pin: string,
  userId: string | null = null,
): Promise<SwitchedUser> {
  await untilLockIsTold();
  await bringKeptWrites();
  const reply = isOwnBackend(getActiveSupabaseUrl())
    ? await changeSignIn({ restaurant_id: restaurantId, pin, user_id: userId })
    : await verifyPin({ p_restaurant_id: restaurantId, p_pin: pin, p_user_id: userId });
  if (!reply?.ok) throw new Error(reply?.error || "Invalid PIN. Try again.");
  const { ok: _, error: __, ...person } = reply;
  return person;
}

async function verifyPin(entry: {
  p_restaurant_id: string;
  p_pin: string;
  p_user_id: string | null;
}) {
  const { data, error } = await supabase.rpc("verify_staff_pin", { ...entry, p_takes_over: true });
  if (error) throw error;
  return data as PinReply | null;
}

/** What the page calls the next sign-in, until its answer has come: when that got lost, the next try names the same one. */
const NEXT_SIGN_IN = "next_sign_in";
/** It has come, and the page couldn't begin with it yet: it still has the one before. */
let given: { session: Session; insteadOf?: string } | undefined;

/** Our own service also gives the terminal a new sign-in: whoever stood here before may have copied the last one. */
async function changeSignIn(entry: { restaurant_id: string; pin: string; user_id: string | null }) {
  const { data } = await supabase.auth.getSession();
  const current = data.session?.access_token;
  const token = given && given.insteadOf === current ? given.session.access_token : current;
  const ask = wordLostConnection(fetch);
  const store = deviceStore(getAppMode());
  const next_id = store.read(NEXT_SIGN_IN) ?? newId();
  // Also for whoever loads the page anew, because nothing happened.
  store.write(NEXT_SIGN_IN, next_id, "Failed to remember the next sign-in");
  const answer = await ask(`${getActiveSupabaseUrl()}/auth/v1/token?grant_type=staff_pin`, {
    method: "POST",
    headers: {
      apikey: getEnvAnonKey(getActiveSupabaseEnv()),
      authorization: `Bearer ${token}`,
    },
    body: JSON.stringify({ ...entry, next_id }),
  });
  const { reply, session, msg } = (await answer.json()) as SignInReply;
  store.remove([NEXT_SIGN_IN], "Failed to forget the next sign-in");
  if (session) {
    given = { session, insteadOf: current };
    const { error } = await supabase.auth.setSession(session);
    if (error) throw error;
    given = undefined;
  }
  if (!reply) throw new Error(msg);
  return reply;
}

/** Whether the signed-in person can open a locked terminal again; who isn't on the team needs a colleague for it. */
export async function hasWayBack(restaurantId: string): Promise<boolean> {
  const args = { p_restaurant_id: restaurantId };
  const { data } = await supabase.rpc("check_restaurant_has_staff_pin", args).throwOnError();
  const pins = data as { has_pin: boolean; own_pin: boolean | null };
  return pins.has_pin && pins.own_pin !== false;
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
