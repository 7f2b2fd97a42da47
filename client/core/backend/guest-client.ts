import { PostgrestClient } from "@supabase/postgrest-js";
import type { SupabaseClient } from "@supabase/supabase-js";
import type { Database } from "../../../backend/schema";
import { sandboxAddress, sandboxFetch, sandboxKey } from "../demo/connection";
import { getAppMode } from "./app-mode";
import {
  type BackendEnvironment,
  getEnvAnonKey,
  getEnvUrl,
  unreachableAddress,
} from "./environments";
import { tellReadings } from "./lost-answers";
import { wordLostConnection } from "./lost-connection";
import { createProviderProxy } from "./provider-proxy";

/** What a page without a staff sign-in may ask of the back end; staff clients can stand in for it. */
export type GuestProvider = Pick<SupabaseClient<Database>, "from" | "rpc"> & {
  storage: { from: (bucket: string) => Pick<Bucket, "upload"> };
};
type Bucket = ReturnType<SupabaseClient["storage"]["from"]>;

declare global {
  /** What the page asked for before this program was there, by address. */
  var earlyAnswers: Map<string, Promise<Response>> | undefined;
}

const fetchOrTakeEarly: typeof fetch = (input, init) => {
  const address = String(input);
  const early = globalThis.earlyAnswers?.get(address);
  globalThis.earlyAnswers?.delete(address);
  return early ?? fetch(input, init);
};

const clients: Partial<Record<BackendEnvironment, GuestProvider>> = {};

export function guestClientFor(env: BackendEnvironment) {
  clients[env] ??= createGuestClient(getEnvUrl(env), getEnvAnonKey(env), fetchOrTakeEarly);
  return clients[env];
}

export const publicDemoGuestProvider = createGuestClient(sandboxAddress, sandboxKey, sandboxFetch);

export function getGuestDataProvider(mode = getAppMode()) {
  if (mode === "public-demo") return publicDemoGuestProvider;
  return guestClientFor(mode === "live" ? "live" : "demo");
}

/**
 * The client of the guest pages. They import it from here and not from `supabase.ts`: on a phone at the table
 * the parts for sign-in and realtime would more than triple what it loads.
 */
export const guestClient = createProviderProxy(getGuestDataProvider);

function createGuestClient(url: string, key: string, ask: typeof fetch) {
  const fetch = wordLostConnection(ask);
  const base = url || unreachableAddress;
  const headers = { apikey: key || "missing", Authorization: `Bearer ${key || "missing"}` };
  const rest = new PostgrestClient(`${base}/rest/v1`, { headers, fetch });
  tellReadings(rest);
  const bucketOf = (bucket: string) => ({
    // Few guests ever send a picture, and all would wait for the part that does it.
    async upload(...file: Parameters<Bucket["upload"]>) {
      const { StorageClient } = await import("@supabase/storage-js");
      return new StorageClient(`${base}/storage/v1`, headers, fetch).from(bucket).upload(...file);
    },
  });
  return {
    from: rest.from.bind(rest),
    rpc: rest.rpc.bind(rest),
    storage: { from: bucketOf },
  } as unknown as GuestProvider;
}
