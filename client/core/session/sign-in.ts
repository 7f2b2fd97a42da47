import type { Session } from "@supabase/supabase-js";
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useState } from "react";
import type { AppMode } from "../backend/app-mode";
import { AUTH_STORAGE_KEYS, getDataProvider } from "../backend/supabase";
import {
  clearInternalDemoStamp,
  isInternalDemoStampExpired,
  readInternalDemoStamp,
  touchInternalDemoStamp,
} from "../demo/internal-demo-stamp";
import { clearAiDemoSettings } from "./ai-demo-session";

/** The sign-in of one mode. `onPersonLeft` runs when it ends or when somebody else signs in. */
export function useSignIn(mode: AppMode, onPersonLeft: () => void) {
  const cache = useQueryClient();
  const [session, setSession] = useState<Session | null>(null);
  const [isRestoring, setRestoring] = useState(true);
  const userId = session?.user.id;

  const take = useEffectEvent((next: Session | null) => {
    // Whoever comes next, on this terminal or through another tab, sees nothing of the one before.
    if (userId && next?.user.id !== userId) {
      cache.clear();
      clearAiDemoSettings();
      onPersonLeft();
    }
    setSession(next);
  });

  useEffect(() => {
    let isCurrent = true;
    const { auth } = getDataProvider(mode);
    restoreSession(mode)
      // A sign-in that can't be read is none: better the sign-in page than waiting for ever.
      .catch(() => null)
      .then((stored) => {
        if (!isCurrent) return;
        take(stored);
        setRestoring(false);
      });
    const { data } = auth.onAuthStateChange((_event, next) => {
      if (isCurrent) take(next);
    });
    return () => {
      isCurrent = false;
      data.subscription.unsubscribe();
    };
  }, [mode]);

  useEffect(() => {
    if (mode !== "internal-demo" || !userId) return;
    touchInternalDemoStamp();
    const timer = setInterval(touchInternalDemoStamp, 60_000);
    return () => clearInterval(timer);
  }, [mode, userId]);

  return { session, isRestoring };
}

async function restoreSession(mode: AppMode): Promise<Session | null> {
  const { data } = await getDataProvider(mode).auth.getSession();
  const isExpired =
    mode === "internal-demo" && isInternalDemoStampExpired(readInternalDemoStamp(), Date.now());
  if (!data.session || !isExpired) return data.session;
  await endInternalDemoSession();
  await endSignIn(mode);
  return null;
}

export async function endInternalDemoSession() {
  const { error } = await getDataProvider("internal-demo").rpc("end_internal_demo_session");
  if (error) console.error("Internal demo session cleanup failed", error);
  clearInternalDemoStamp();
}

/** Ends the sign-in on this device only: the same account may be open on the tablet next door. */
export async function endSignIn(mode: AppMode) {
  const { error } = await getDataProvider(mode).auth.signOut({ scope: "local" });
  if (!error || mode === "public-demo") return;
  // Without a connection the client library keeps the sign-in; a terminal handed on must not.
  localStorage.removeItem(AUTH_STORAGE_KEYS[mode === "live" ? "live" : "demo"]);
  window.location.replace("/login");
}
