import { isUnanswered } from "../backend/lost-connection";
import { supabase } from "../backend/supabase";
import { writesToArrive } from "../backend/writes-under-way";
import type { PermissionKey } from "./permissions";

type Answer = { data: unknown; error: { message: string } | null; status: number };
/** The same as without a connection: whoever keeps the write tries again. */
const NOT_YET = { data: null, error: { message: "" }, status: 0 };

let isShut = false;
/** Whether the server takes nothing from this page, because the terminal is locked. */
export const shutTerminal = (next: boolean) => {
  isShut = next;
};

/**
 * For what a page keeps and brings to the server by itself, any one of the rights being enough. By then a colleague may
 * stand there who may not do it, and his refusal says nothing about the thing itself: it waits for somebody who may. It goes
 * out in his name then, not only in that of whoever tapped, because a guest waits for it.
 */
export function keptWrites(restaurantId: string, ...rights: PermissionKey[]) {
  // A page begins with what the one before has kept, for whoever stood there.
  let hasWaited = true;
  async function isAllowed() {
    const asked = rights.map((p_key) =>
      supabase.rpc("has_restaurant_permission", { p_restaurant: restaurantId, p_key }),
    );
    return (await Promise.all(asked)).some(({ data }) => data === true);
  }
  return async function bring<A extends Answer>(write: () => PromiseLike<A>) {
    if (isShut || (hasWaited && !(await isAllowed()))) {
      hasWaited = true;
      return NOT_YET;
    }
    const answer = await write();
    hasWaited = isUnanswered(answer);
    // Where somebody may not write, row rules let him change nothing, without an error.
    const didNothing = Array.isArray(answer.data) && answer.data.length === 0;
    if (hasWaited || (!answer.error && !didNothing) || (await isAllowed())) return answer;
    hasWaited = true;
    return NOT_YET;
  };
}

/** How long whoever comes next waits for what was tapped before him. */
const LAST_TAPS_MS = 3_000;

const keepers = new Set<() => Promise<unknown>>();
/** `bring` tries once whatever is kept. */
export const keepsWrites = (bring: () => Promise<unknown>) => void keepers.add(bring);

let handOvers = 0;
/** Tells whether the terminal has been locked or handed on since. */
export const countHandOvers = () => handOvers;

/** Before a terminal goes into other hands, so that what was tapped there goes out in the name of whoever did it. */
export async function bringKeptWrites() {
  handOvers++;
  const all = Promise.all([...keepers].map((bring) => bring()));
  const patience = new Promise((resolve) => setTimeout(resolve, LAST_TAPS_MS));
  await Promise.race([all.then(() => writesToArrive(LAST_TAPS_MS)), patience]);
}
