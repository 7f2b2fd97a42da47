import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import type { Database } from "../../../backend/schema";
import { publicDemoProvider } from "../demo/provider";
import { getAppMode } from "./app-mode";
import { createBackendFetch } from "./backend-fetch";
import {
  type BackendEnvironment,
  getEnvAnonKey,
  getEnvUrl,
  handleEnvironmentSignedOut,
  unreachableAddress,
} from "./environments";
import { tellReadings } from "./lost-answers";
import { wordLostConnection } from "./lost-connection";
import { createProviderProxy } from "./provider-proxy";
import { rememberWrites } from "./writes-under-way";

export { guestClient, guestClientFor } from "./guest-client";

export type DataProvider = Pick<
  SupabaseClient<Database>,
  "from" | "rpc" | "auth" | "storage" | "channel" | "removeChannel"
>;

export const AUTH_STORAGE_KEYS: Record<BackendEnvironment, string> = {
  live: "kv-sb-live-auth-v1",
  demo: "kv-sb-internal-demo-auth-v1",
};

const clients: Partial<Record<BackendEnvironment, SupabaseClient<Database>>> = {};

export function clientFor(env: BackendEnvironment) {
  clients[env] ??= createStaffClient(env);
  return clients[env];
}

export function getDataProvider(mode = getAppMode()): DataProvider {
  if (mode === "public-demo") return publicDemoProvider;
  return clientFor(mode === "live" ? "live" : "demo");
}

/** The client of all staff screens, for whichever mode the page is in. */
export const supabase = createProviderProxy(getDataProvider);

function createStaffClient(env: BackendEnvironment) {
  const client: SupabaseClient<Database> = createClient<Database>(
    getEnvUrl(env) || unreachableAddress,
    getEnvAnonKey(env) || "missing",
    {
      // Anybody can send a link with his own sign-in, and have what is typed from then on. See `mailed-link.ts`.
      auth: { storageKey: AUTH_STORAGE_KEYS[env], detectSessionInUrl: false },
      global: { fetch: rememberWrites(wordLostConnection(createBackendFetch(accessToken))) },
      // Two beats without an answer, and the connection counts as lost.
      realtime: { heartbeatIntervalMs: 10_000, params: { eventsPerSecond: 20 } },
    },
  );
  // biome-ignore lint/complexity/useLiteralKeys: the client gives it away under no other name.
  tellReadings(client["rest"]);
  client.auth.onAuthStateChange((event) => {
    if (event === "SIGNED_OUT") handleEnvironmentSignedOut(env);
  });
  return client;

  async function accessToken(refused?: string) {
    const { error } = refused ? await client.auth.refreshSession() : {};
    const { data } = await client.auth.getSession();
    const token = data.session?.access_token;
    // The library keeps a sign-in whose date is still good, also when it can't be renewed. The server has ended it.
    const isOver = token === refused && [400, 401, 403].includes(error?.status ?? 0);
    if (!token || !isOver) return token;
    await client.auth.signOut({ scope: "local" });
  }
}
