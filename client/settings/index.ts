export {
  findSettingsEntry,
  settingsEntriesFor,
  settingsEntryPath,
  withRestaurantParam,
} from "./areas/entries";
export { SETTINGS_GROUPS } from "./areas/groups";
export { normaliseSearchText, searchSettingsIndex } from "./areas/search";
export { SETTINGS_SEARCH_INDEX, type SettingsSearchEntry } from "./areas/search-index";
