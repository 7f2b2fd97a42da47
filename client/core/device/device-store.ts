/*
 * Wraps a storage area so that keys go through `modeStorageKey` and failures don't reach the
 * caller: reads answer null, writes and removals log the message they were given. The area is
 * asked for inside each `try`, because merely touching `localStorage` can throw.
 */
import { type AppMode, modeStorageKey } from "../backend/app-mode";

/** What one device remembers, kept apart for each mode. Without storage it lasts as long as the page. */
export function deviceStore(mode: AppMode, area: () => Storage = () => localStorage) {
  return {
    read(key: string): string | null {
      try {
        return area().getItem(modeStorageKey(key, mode));
      } catch {
        return null;
      }
    },
    readJson<T>(key: string): T | null {
      try {
        // Needs its store as `this`: called on its own, it would fail here and answer null.
        return JSON.parse(this.read(key) ?? "null");
      } catch {
        return null;
      }
    },
    write(key: string, value: string, onFailure: string) {
      try {
        area().setItem(modeStorageKey(key, mode), value);
      } catch (failure) {
        console.error(onFailure, failure);
      }
    },
    remove(keys: string[], onFailure: string) {
      try {
        for (const key of keys) area().removeItem(modeStorageKey(key, mode));
      } catch (failure) {
        console.error(onFailure, failure);
      }
    },
  };
}
