import type { ReactNode } from "react";
import { useApp } from "../core/session/app-context";
import { useAiAvailability } from "./availability";
import { canGenerateDishMedia } from "./media-capability";
import { isAiDemoContext } from "./settings";

/**
 * Whether the screens say nothing of AI: where the owner has turned it off, and, as long as it doesn't work, to those
 * who can't set it up.
 */
export function useIsAiOff(): boolean {
  const { restaurant, session, can } = useApp();
  const { available, mode } = useAiAvailability(restaurant);
  if (mode === "off") return true;
  if (available || can("settings") || isAiDemoContext(restaurant)) return false;
  const makesMedia = () => canGenerateDishMedia(restaurant, undefined, session?.user.id);
  return !(mode === "advanced" && can("ai_tools") && makesMedia());
}

/** Buttons and panels that are there for the AI alone. */
export const AiTools = ({ children }: { children: ReactNode }) => (useIsAiOff() ? null : children);
