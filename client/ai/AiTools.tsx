import type { ReactNode } from "react";
import { useApp } from "../core/session/app-context";
import { resolveAiMode } from "./settings";
import { useAiSettingsVersion } from "./use-ai-settings";

/** Whether the owner has turned the AI assistant off: then nothing on the screens speaks of it. */
export function useIsAiOff(): boolean {
  const { restaurant, session } = useApp();
  useAiSettingsVersion();
  return resolveAiMode(restaurant, session?.user.id) === "off";
}

/** Buttons and panels that are there for the AI alone. */
export const AiTools = ({ children }: { children: ReactNode }) => (useIsAiOff() ? null : children);
