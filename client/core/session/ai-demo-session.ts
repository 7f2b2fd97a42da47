import { modeStorageKey } from "../backend/app-mode";

/** Where a demo keeps the AI settings that its visitor entered, keys included. */
export const AI_DEMO_STORAGE_KEY = "kv_ai_demo_session_v2";
/** Fired on the window after every change of AI settings, whoever made it. */
export const AI_SETTINGS_CHANGED_EVENT = "kv-ai-settings-changed";

const OLDER_KEYS = ["text", "video", "photo"].map((side) => `kv_demo_session_ai_${side}_config`);

export function clearAiDemoSettings() {
  try {
    for (const mode of ["live", "internal-demo", "public-demo"] as const) {
      localStorage.removeItem(modeStorageKey(AI_DEMO_STORAGE_KEY, mode));
    }
    for (const key of OLDER_KEYS) sessionStorage.removeItem(key);
  } catch {
    // A browser without storage has kept nothing.
  }
  globalThis.dispatchEvent?.(new Event(AI_SETTINGS_CHANGED_EVENT));
}
