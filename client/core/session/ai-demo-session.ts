import { modeStorageKey } from "../backend/app-mode";

/** Where a demo keeps the AI settings that its visitor entered, keys included. */
export const AI_DEMO_SETTINGS_KEY = "kv_ai_demo_session_v2";

export function clearAiDemoSettings() {
  try {
    for (const mode of ["live", "internal-demo", "public-demo"] as const) {
      localStorage.removeItem(modeStorageKey(AI_DEMO_SETTINGS_KEY, mode));
    }
  } catch {
    // A browser without storage has kept nothing.
  }
}
