import type { Query } from "../../../backend/database";

/** Moves the demo's records from the time they were made to now. */
export async function shiftInstants(query: Query, builtAt: string) {
  await query("select public.shift_demo_instants($1)", [builtAt]);
}
