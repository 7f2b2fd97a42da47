import { SETTINGS_SEARCH_INDEX, type SettingsSearchEntry } from "./search-index";

export const settingsEntryPath = ({ group, id }: SettingsSearchEntry) => `/settings/${group}/${id}`;

/** By its id or one of its older names. */
export function findSettingsEntry(
  name: string | null | undefined,
): SettingsSearchEntry | undefined {
  if (!name) return undefined;
  return (
    SETTINGS_SEARCH_INDEX.find(({ id }) => id === name) ??
    SETTINGS_SEARCH_INDEX.find(({ legacy }) => legacy?.includes(name))
  );
}

/** What this type of account has to set. */
export function settingsEntriesFor(accountType: string | null | undefined): SettingsSearchEntry[] {
  const type = accountType || "restaurant";
  return SETTINGS_SEARCH_INDEX.filter(({ hideFor }) => !hideFor?.some((hidden) => hidden === type));
}

/** Keeps the restaurant that the address names while one moves between its settings. */
export function withRestaurantParam(path: string, restaurantId: string | null | undefined): string {
  if (!restaurantId) return path;
  return `${path}${path.includes("?") ? "&" : "?"}restaurant=${encodeURIComponent(restaurantId)}`;
}
