import type { Json } from "../../../backend/schema";
import { supabase } from "../backend/supabase";
import { isPlainObject } from "../plain-object";
import type { Restaurant } from "./app-context";

export { isPlainObject };

type Change = {
  restaurantId: string;
  /** Plain columns of the restaurant, by name. */
  columns?: Record<string, unknown>;
  /** Only the keys that change, as deep as needed; null stores null, an absent key stays as it is. */
  settings?: Record<string, unknown>;
  /** Of lists whose lines are fields of their own, how they were before: a colleague may have added some since. */
  shown?: Record<string, unknown>;
  /** Where the change history files it, with one line that says what changed. */
  section?: string;
  summary?: string | null;
};
type Saved = { error: { message: string } | null; restaurant?: Restaurant };

/** Sections that are one thing: nothing of the one before may stay in a new one. */
export const WHOLE_SETTINGS: readonly string[] = ["workflows", "receipt_template"];

/** The one way in which settings are saved. The caller then invalidates `restaurants` and `settings_history`. */
export async function saveRestaurantSettings(change: Change): Promise<Saved> {
  const {
    restaurantId,
    columns = {},
    settings = {},
    section = "general",
    summary = null,
    shown,
  } = change;
  const target = { p_restaurant_id: restaurantId, p_columns: columns as Json };
  const saved = await supabase.rpc("save_restaurant_settings_deep_patch", {
    ...target,
    p_settings_patch: settings as Json,
    p_section: section,
    p_summary: summary,
    p_shown: shown as Json,
  });
  if (!isMissingRpcError(saved.error?.message)) return answer(saved);

  // A back end from before the deep patch replaces whole sections, so they are merged here.
  const stored = await supabase
    .from("restaurants")
    .select("settings")
    .eq("id", restaurantId)
    .single();
  if (stored.error) return answer(stored);
  const merged = deepMergeDefined(
    isPlainObject(stored.data.settings) ? stored.data.settings : {},
    settings,
  );
  const sections = Object.fromEntries(
    Object.keys(settings).map((key) => [
      key,
      (WHOLE_SETTINGS.includes(key) ? settings : merged)[key],
    ]),
  );
  return answer(
    await supabase.rpc("save_restaurant_settings_patch", {
      ...target,
      p_settings_patch: sections as Json,
    }),
  );
}

function answer({ data, error }: { data: unknown; error: { message: string } | null }): Saved {
  if (error) return { error: { message: error.message } };
  return data ? { error: null, restaurant: data as Restaurant } : { error: null };
}

export function isMissingRpcError(message: string | null | undefined): boolean {
  return /could not find the function|function.*does not exist|PGRST202/is.test(message ?? "");
}

/** The rule of a settings patch: objects merge, everything else replaces, and nothing is ever deleted. */
export function deepMergeDefined(
  base: Record<string, unknown>,
  patch: Record<string, unknown>,
): Record<string, unknown> {
  const merged = { ...base };
  for (const [key, value] of Object.entries(patch)) {
    if (value === undefined) continue;
    const stored = Object.hasOwn(base, key) ? base[key] : undefined;
    merged[key] =
      isPlainObject(stored) && isPlainObject(value) ? deepMergeDefined(stored, value) : value;
  }
  return merged;
}
