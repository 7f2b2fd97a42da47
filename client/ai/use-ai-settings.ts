import { useEffect, useMemo, useState } from "react";
import { AI_SETTINGS_CHANGED_EVENT } from "../core/session/ai-demo-session";
import { useApp } from "../core/session/app-context";
import { type AiRestaurant, type AiSettings, resolveAiSettings } from "./settings";

/** Calls back after a change of AI settings here or, as demos keep theirs in the browser, in another tab. */
export function onAiSettingsChange(changed: () => void): () => void {
  window.addEventListener(AI_SETTINGS_CHANGED_EVENT, changed);
  window.addEventListener("storage", changed);
  return () => {
    window.removeEventListener(AI_SETTINGS_CHANGED_EVENT, changed);
    window.removeEventListener("storage", changed);
  };
}

/** Grows with every change of AI settings, so that what is derived from them is worked out again. */
export function useAiSettingsVersion(): number {
  const [version, setVersion] = useState(0);
  useEffect(() => onAiSettingsChange(() => setVersion((before) => before + 1)), []);
  return version;
}

export function useAiSettings(restaurant: AiRestaurant): AiSettings {
  const userId = useApp().session?.user.id;
  const version = useAiSettingsVersion();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the version stands for what the browser keeps
  return useMemo(() => resolveAiSettings(restaurant, userId), [restaurant, userId, version]);
}
