/*
 * Decides whether AI can be offered and, if not, which sentence explains it. `useAiAvailability`
 * gathers the person, their permission and the gateway's status, and `computeAiAvailability`
 * judges them without any state of its own. The status is asked for when a component mounts and
 * again after each change of the AI settings, and each answer draws the component anew.
 */
import { useEffect, useState } from "react";
import { isAiProvider } from "../../relays/ai/providers";
import { useApp } from "../core/session/app-context";
import { type AiGatewayStatus, getAiGatewayStatus, lastAiGatewayStatus } from "./gateway";
import { AI_PROVIDERS } from "./providers";
import {
  type AiMode,
  type AiRestaurant,
  getAiKeyStatus,
  isAiDemoContext,
  resolveAiMode,
} from "./settings";
import { onAiSettingsChange, useAiSettingsVersion } from "./use-ai-settings";

export type AiAvailability = {
  available: boolean;
  mode: AiMode;
  /** False when something has to be mended, not when AI is merely off. */
  healthy: boolean;
  /** Why not, for the user. */
  reason?: string;
  /** A moment later it is known. */
  isChecking?: boolean;
  /** What the operator's AI is, such as "Google Gemini · gemini-3.5-flash-lite". */
  managedModel?: string;
};

export function computeAiAvailability(
  restaurant: AiRestaurant,
  status: AiGatewayStatus,
  userId: string | null | undefined,
  allowed = true,
  /** Whoever looks after the server. */
  isOperator = false,
): AiAvailability {
  // The checks below run from the general to the particular, and the first obstacle found gives
  // the reason. The mode is worked out before them because each answer carries it, refusals
  // included.
  const mode = resolveAiMode(restaurant, userId);
  // `broken` is for what somebody has to mend, `waiting` for what is so by choice, by role or just
  // for the moment. They differ in `healthy` alone.
  const broken = (reason: string) => ({ available: false, mode, healthy: false, reason });
  const waiting = (reason: string) => ({ available: false, mode, healthy: true, reason });

  if (!restaurant) return broken("Select a restaurant first.");
  if (!allowed) return waiting("Your role does not include AI tools permission.");
  if (mode === "off") return waiting("AI assistant is turned off in Settings.");
  if (mode === "managed") {
    // Has to come first: until the gateway has been asked, the other fields of the status prove
    // nothing, and the user would read of a fault that may not exist.
    if (!status.checked) return { ...waiting("Checking Managed AI status…"), isChecking: true };
    if (!status.reachable) {
      return broken("Managed AI server relay (/ai-gateway) is not reachable on this host.");
    }
    if (!status.managedConfigured) {
      return broken(
        isOperator
          ? "Managed AI is not configured on this server yet (deploy/ai-managed.env). Switch to Advanced Provider mode or configure the server key."
          : "Managed AI is not configured on this server yet. Your own provider key works, too.",
      );
    }
    const { provider, model } = status;
    // A provider that this app doesn't know is shown by its raw name. Parts that are missing drop
    // out together with the dot, so without a model only the name remains.
    const name = isAiProvider(provider) ? AI_PROVIDERS[provider].name : provider;
    const managedModel = [name, model].filter(Boolean).join(" · ");
    return { available: true, mode, healthy: true, managedModel };
  }
  // Here the person's or restaurant's own key counts, and the gateway's status plays no part. It
  // is the key for texts that is asked about; photos and videos have their own check in the media
  // capability.
  if (!getAiKeyStatus(restaurant, userId).textHasKey) {
    return broken(
      isAiDemoContext(restaurant)
        ? "No session API key entered yet — add one in Settings → AI assistant."
        : "No provider API key saved on the server yet — configure it in Settings → AI assistant.",
    );
  }
  return { available: true, mode, healthy: true };
}

/** Whether AI can be offered to this person at this restaurant now. */
export function useAiAvailability(restaurant: AiRestaurant): AiAvailability {
  const { session, can, isPlatformAdmin } = useApp();
  const userId = session?.user.id;
  const allowed = can("ai_tools");
  const [status, setStatus] = useState(lastAiGatewayStatus);
  // Draws again when what the browser keeps has changed.
  useAiSettingsVersion();
  useEffect(() => {
    // An answer may arrive after the component has gone; the flag keeps it from setting state
    // then.
    let isMounted = true;
    const ask = (force: boolean) =>
      getAiGatewayStatus(force).then((answer) => isMounted && setStatus(answer));
    ask(false);
    // A change of settings may make the known status wrong, hence `force`. The subscription must
    // end with the component, or it would go on asking for nobody.
    const stop = onAiSettingsChange(() => ask(true));
    return () => {
      isMounted = false;
      stop();
    };
  }, []);
  return computeAiAvailability(restaurant, status, userId, allowed, isPlatformAdmin);
}
