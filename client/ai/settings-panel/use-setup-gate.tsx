/*
 * Stands between an AI action and its settings: a ready side runs at once, a demo opens the setup
 * dialog and resumes the action after saving, and elsewhere a toast says where the key belongs or
 * whom to ask. The waiting action lives in request, which ensure and openSetup fill and
 * continueWith empties. The caller has to render the returned dialog, or a demo's request stays
 * invisible.
 */
import { type ReactNode, useState } from "react";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { canGenerateDishMedia } from "../media-capability";
import {
  type AiRestaurant,
  type AiSettings,
  getAiKeyStatus,
  hasMediaKey,
  hasTextKey,
  isAiDemoContext,
} from "../settings";
import { useAiSettings } from "../use-ai-settings";
import type { Side } from "./choices";

const AiSetupDialog = lazyScreen(() => import("./AiSetupDialog"), "AiSetupDialog");

type Run = (settings: AiSettings) => unknown;
/**
 * Without run, as from openSetup, saving just closes the dialog.
 */
type Request = { groups: readonly Side[]; run?: Run };

/** Lets an AI action run when its side is set up, and otherwise leads to the setup or says whom to ask. */
export function useAiSetupGate(restaurant: AiRestaurant) {
  const { session, can } = useApp();
  const settings = useAiSettings(restaurant);
  const demo = isAiDemoContext(restaurant);
  const [request, setRequest] = useState<Request | null>(null);
  const userId = session?.user.id;
  const canConfigure = demo || can("settings");

  function isReady(side: Side) {
    if (side === "media") return canGenerateDishMedia(restaurant, settings, userId);
    return demo ? hasTextKey(settings) : getAiKeyStatus(restaurant, userId).textHasKey;
  }

  // Hands back what run returns when the side is ready; otherwise run waits in request or is
  // dropped with a toast.
  function ensure(side: Side, run: Run): unknown {
    if (isReady(side)) return run(settings);
    if (demo) return setRequest({ groups: [side], run });
    const name = side === "text" ? "Text AI" : "Image & video AI";
    const text = canConfigure
      ? `${name} isn't set up yet. Add a key in Settings → AI assistant.`
      : `${name} isn't set up for this restaurant yet. Ask your admin to add a key in Settings → AI assistant.`;
    return showToast(text, "err");
  }

  function openSetup(groups: readonly Side[]) {
    if (demo) return setRequest({ groups });
    const text = canConfigure
      ? "Change the AI keys in Settings → AI assistant."
      : "Ask your admin to change the AI keys in Settings → AI assistant.";
    showToast(text, "err");
  }

  function continueWith(saved: AiSettings) {
    setRequest(null);
    // Checks the saved settings, as those of this render are from before the save. With text and
    // media asked for and a key for text alone, the dialog closes but run isn't called.
    const hasKeys = request?.groups.every((side) =>
      side === "text" ? hasTextKey(saved) : hasMediaKey(saved),
    );
    if (hasKeys) request?.run?.(saved);
  }

  const dialog: ReactNode = request && restaurant && (
    <AiSetupDialog
      open
      onClose={() => setRequest(null)}
      restaurant={restaurant}
      groups={request.groups}
      onSaved={continueWith}
    />
  );
  return { settings, ensure, openSetup, dialog, demo, canConfigure };
}
