/*
 * Reads the list of recently used settings areas from the preferences and works out the next list,
 * without saving it.
 */
import type { Preferences } from "../../core/session/preferences";

const MOST = 6;

export function recentAreas(preferences: Preferences | null | undefined): string[] {
  // Anything but an array gives an empty list, and entries that are not strings are dropped.
  const stored = preferences?.recent_settings;
  return Array.isArray(stored) ? stored.filter((id) => typeof id === "string") : [];
}

/** The newest first, each once. */
export const withRecentArea = (recent: readonly string[], id: string) =>
  [id, ...recent.filter((other) => other !== id)].slice(0, MOST);
