import { createClient, type RealtimeChannel, type SupabaseClient } from "@supabase/supabase-js";
import { createRealtimeTransport } from "../../../backend/realtime/transport";
import { wordLostConnection } from "../backend/lost-connection";
import { createProviderProxy } from "../backend/provider-proxy";
import {
  connectSandbox,
  publicDemoMediaUrl,
  sandboxAddress,
  sandboxFetch,
  sandboxKey,
  tab,
} from "./connection";

const authKey = "kv-sb-public-demo-auth-v1";

let client: SupabaseClient | undefined;

/** The staff screens' client in the public demo. */
export const publicDemoProvider = createProviderProxy(() => {
  client ??= createDemoClient();
  return client;
});

function createDemoClient() {
  const created: SupabaseClient = createClient(sandboxAddress, sandboxKey, {
    // A key of its own for each tab keeps the tabs from signing each other in: waiter here, kitchen there.
    auth: { storage: tabStorage, storageKey: `${authKey}.${tab}`, detectSessionInUrl: false },
    global: { fetch: wordLostConnection(sandboxFetch) },
    realtime: { transport: createRealtimeTransport(connectSandbox) },
  });
  const bucketOf = created.storage.from.bind(created.storage);
  created.storage.from = (bucket) => bucketOfDemo(bucket, bucketOf(bucket));
  const open = created.channel.bind(created);
  created.channel = (...options) => channelOfDemo(created, open(...options));
  return created;
}

/** Gives out addresses that a page can show without a server. */
function bucketOfDemo(name: string, bucket: ReturnType<SupabaseClient["storage"]["from"]>) {
  const publicUrl = bucket.getPublicUrl.bind(bucket);
  bucket.getPublicUrl = (path, options) => {
    const address = publicDemoMediaUrl(name, path);
    return address ? { data: { publicUrl: address } } : publicUrl(path, options);
  };
  const signedUrl = bucket.createSignedUrl.bind(bucket);
  bucket.createSignedUrl = async (...options) => {
    const signed = await signedUrl(...options);
    if (!signed.data) return signed;
    const file = await (await sandboxFetch(signed.data.signedUrl)).blob();
    return { data: { signedUrl: URL.createObjectURL(file) }, error: null };
  };
  return bucket;
}

/** A channel that ends itself: it may outlive the moment when the page leaves the demo. */
function channelOfDemo(owner: SupabaseClient, inner: RealtimeChannel) {
  const channel = {
    on(...listener: Parameters<RealtimeChannel["on"]>) {
      inner.on(...listener);
      return channel;
    },
    subscribe(...options: Parameters<RealtimeChannel["subscribe"]>) {
      inner.subscribe(...options);
      return channel;
    },
    unsubscribe: () => owner.removeChannel(inner),
  };
  return channel as unknown as RealtimeChannel;
}

/** The tab's own sign-in; a new tab starts with the latest of the browser. */
const tabStorage = {
  getItem: () => sessionStorage.getItem(authKey) ?? localStorage.getItem(authKey),
  setItem(_key: string, value: string) {
    sessionStorage.setItem(authKey, value);
    localStorage.setItem(authKey, value);
  },
  removeItem() {
    sessionStorage.removeItem(authKey);
    localStorage.removeItem(authKey);
  },
};
