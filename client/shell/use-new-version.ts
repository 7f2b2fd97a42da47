import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { getAppMode } from "../core/backend/app-mode";
import { isPageCalm, watchPeople } from "../core/page-holds";

const LOOK_EVERY_MS = 10 * 60_000;
const TRY_EVERY_MS = 20_000;

/** A till is never closed: it loads a new version by itself, at a moment when nobody notices. */
export function useNewVersion() {
  const cache = useQueryClient();
  useEffect(() => {
    const stopWatching = watchPeople();
    let timer: ReturnType<typeof setTimeout>;
    const look = async () => {
      const isNew = await isNewerInstalled().catch(() => false);
      if (isNew && isPageCalm() && !cache.isMutating() && mayReload()) return location.reload();
      timer = setTimeout(look, isNew ? TRY_EVERY_MS : LOOK_EVERY_MS);
    };
    timer = setTimeout(look, LOOK_EVERY_MS);
    return () => {
      stopWatching();
      clearTimeout(timer);
    };
  }, [cache]);
}

/** A kitchen's display would have no sound until somebody taps it, and the public demo would begin anew. */
const mayReload = () => !location.pathname.startsWith("/kds") && getAppMode() !== "public-demo";

/** The page that the host serves now begins with another file. */
async function isNewerInstalled() {
  const ours = document.querySelector("script[type=module][src]")?.getAttribute("src");
  const answer = await fetch("/", { cache: "no-cache" });
  const page = answer.ok ? await answer.text() : "";
  return Boolean(ours) && page.includes('type="module"') && !page.includes(`"${ours}"`);
}
