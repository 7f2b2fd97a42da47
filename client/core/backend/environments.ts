import { type AppMode, getAppMode, keepMode, modeStorageKey, setAppMode } from "./app-mode";
import { deployment } from "./deployment";

export type BackendEnvironment = "live" | "demo";

export const BACKEND_ENVIRONMENTS = deployment.environments;
export const publicAppUrl = deployment.publicAppUrl;

const storageKey = "dizodad.environment";
const listeners = new Set<(env: BackendEnvironment) => void>();

export const isEnvConfigured = (env: BackendEnvironment) =>
  Boolean(BACKEND_ENVIRONMENTS[env].url && BACKEND_ENVIRONMENTS[env].key);
export const getEnvUrl = (env: BackendEnvironment) => BACKEND_ENVIRONMENTS[env].url;
export const getEnvAnonKey = (env: BackendEnvironment) => BACKEND_ENVIRONMENTS[env].key;
/** Where clients of an environment without address send their requests: they fail like any lost connection. */
export const unreachableAddress = "http://localhost:0";

export function isModeConfigured(mode: AppMode = getAppMode()) {
  return mode === "public-demo" || isEnvConfigured(mode === "live" ? "live" : "demo");
}

export function getActiveSupabaseEnv(): BackendEnvironment {
  const mode = getAppMode();
  if (mode === "public-demo") return getStoredAppEnv();
  return mode === "live" ? "live" : "demo";
}

/** Empty in the public demo, which has no server. */
export function getActiveSupabaseUrl() {
  return getAppMode() === "public-demo" ? "" : getEnvUrl(getActiveSupabaseEnv());
}

/** Whether a server of this kind answers there, and no outside Supabase. */
export const isOwnBackend = (url: string) => /\/backend\/(live|demo)$/.test(url);

export function getStoredAppEnv(): BackendEnvironment {
  try {
    return localStorage.getItem(storageKey) === "demo" ? "demo" : "live";
  } catch {
    return "live";
  }
}

/** Takes effect with the next page load; whoever calls this outside a sign-in reloads the page. */
export function storeAppEnv(env: BackendEnvironment) {
  try {
    localStorage.setItem(storageKey, env);
  } catch {
    // The mode below may still last for this tab.
  }
  keepMode(modeOf(env));
}

/** The mode alone doesn't decide: whoever once looked at a demo still signs in to the real restaurant. */
export function getSignInEnvironment(): BackendEnvironment {
  return getStoredAppEnv() === "demo" && getAppMode() === "internal-demo" ? "demo" : "live";
}

export function setSignedInEnvironment(env: BackendEnvironment) {
  setAppMode(modeOf(env));
}

// These belong to the page load and don't follow a later change of mode.
export const APP_ENV = getActiveSupabaseEnv();
export const SUPABASE_URL = getEnvUrl(APP_ENV);
export const isConfigured = isModeConfigured();

/** Opens the start page after a sign-in, by a full page load where `APP_ENV` would name the other environment. */
export function openStartPage(
  env: BackendEnvironment,
  navigate: (to: string, options: { replace: true }) => unknown,
) {
  if (env === APP_ENV) navigate("/", { replace: true });
  else window.location.replace("/");
}

export function subscribeEnvironmentChange(listener: (env: BackendEnvironment) => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** A sign-in can also end without anybody pressing "Sign out": the next person starts with a clean terminal. */
export function handleEnvironmentSignedOut(env: BackendEnvironment) {
  const terminal = ["switched_user", "locked", "locked_user", "lock_untold"];
  for (const key of terminal.map((name) => `wex_pos_${name}`)) {
    try {
      localStorage.removeItem(modeStorageKey(key, modeOf(env)));
    } catch {
      // Nothing was kept either.
    }
  }
  for (const listener of listeners) listener(env);
}

export function usernameToEmail(typed: string): string {
  const name = typed.trim().toLowerCase();
  const seller = ["seller", "demo.seller", "demo_seller", deployment.demoSellerAlias];
  if (name && seller.includes(name)) return `demo.seller@${deployment.staffLoginDomain}`;
  return name.includes("@") ? name : `${name}@${deployment.staffLoginDomain}`;
}

/** Such people sign in by a username and have no mailbox. */
export const isSyntheticLoginEmail = (email?: string | null) =>
  Boolean(email?.toLowerCase().endsWith(`@${deployment.staffLoginDomain}`));

export type HealthProbeResult = {
  env: BackendEnvironment;
  url: string;
  configured: boolean;
  reachable: boolean;
  latencyMs: number | null;
  httpStatus: number | null;
  error?: string;
};

export async function probeSupabaseHealth(env: BackendEnvironment): Promise<HealthProbeResult> {
  const { url, key } = BACKEND_ENVIRONMENTS[env];
  const result = {
    env,
    url,
    configured: true,
    reachable: false,
    latencyMs: null,
    httpStatus: null,
  };
  if (!isEnvConfigured(env)) return { ...result, configured: false, error: "Not configured" };

  const start = performance.now();
  const elapsed = () => Math.round(performance.now() - start);
  try {
    const { status } = await fetch(`${url}/rest/v1/`, {
      method: "HEAD",
      headers: { apikey: key },
      signal: AbortSignal.timeout(6000),
    });
    // A refusal proves as well as an answer that the gateway is there.
    const reachable = status >= 200 && status < 500;
    return { ...result, reachable, httpStatus: status, latencyMs: Math.max(1, elapsed()) };
  } catch (failure) {
    const { name, message } = failure as Error;
    const error = name === "TimeoutError" ? "Timeout (6s)" : message || "Unreachable";
    return { ...result, latencyMs: elapsed(), error };
  }
}

function modeOf(env: BackendEnvironment): AppMode {
  return env === "live" ? "live" : "internal-demo";
}
