/*
 * Holds which environment is read and whether the session there belongs to a platform admin. The
 * check runs when `isOpen` turns true and again when `env` changes; where it fails,
 * `unlockSourceEnvironment` signs in to that environment and repeats the admin test. Both paths
 * write the same `unlocked`, `checking` and `error` state.
 */
import { useEffect, useState } from "react";
import { APP_ENV, type BackendEnvironment, usernameToEmail } from "../../core/backend/environments";
import { clientFor } from "../../core/backend/supabase";
import { showToast } from "../../core/toast";

async function isUnlocked(env: BackendEnvironment) {
  const client = clientFor(env);
  const { data } = await client.auth.getSession();
  if (!data.session) return false;
  const { data: isAdmin, error } = await client.rpc("is_platform_admin");
  return !error && Boolean(isAdmin);
}

/** The environment that is copied. Each has sign-ins of its own, and reading it takes an administrator's. */
export function useSource(isOpen: boolean) {
  const [env, setEnv] = useState<BackendEnvironment>(APP_ENV);
  const [unlocked, setUnlocked] = useState(true);
  const [checking, setChecking] = useState(false);
  const [error, setError] = useState("");

  useEffect(() => {
    if (!isOpen) return;
    // Cleared by the cleanup, so a late answer for the environment left behind cannot overwrite
    // that of the new one.
    let isCurrent = true;
    setChecking(true);
    setError("");
    isUnlocked(env)
      .catch(() => false)
      .then((answer) => {
        if (!isCurrent) return;
        setUnlocked(answer);
        setChecking(false);
      });
    return () => {
      isCurrent = false;
    };
  }, [isOpen, env]);

  async function unlockSourceEnvironment(login: string, password: string) {
    setError("");
    setChecking(true);
    try {
      const client = clientFor(env);
      const email = usernameToEmail(login);
      const signedIn = await client.auth.signInWithPassword({ email, password });
      if (signedIn.error) throw signedIn.error;
      const { data, error: refused } = await client.rpc("is_platform_admin");
      // The password was right but the account is no admin, so the new session is ended again.
      // Anything but a plain `true` counts as refusal.
      if (refused || data !== true) {
        await client.auth.signOut();
        throw new Error("This account does not have platform_admin permission on that database.");
      }
      setUnlocked(true);
      showToast(`✓ Authenticated to ${env.toUpperCase()} database`);
    } catch (failure) {
      setError((failure as Error).message || "Authentication failed");
    }
    setChecking(false);
  }

  return { env, setEnv, unlocked, checking, error, unlockSourceEnvironment };
}
export type Source = ReturnType<typeof useSource>;
