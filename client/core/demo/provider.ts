import { createClient, type RealtimeChannel, type SupabaseClient } from "@supabase/supabase-js";
import { createRealtimeTransport } from "../../../backend/realtime/transport";
import { createProviderProxy } from "../provider-proxy";
import { connectSandbox, sandboxAddress, sandboxFetch, sandboxKey, tab } from "./connection";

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
    global: { fetch: sandboxFetch },
    realtime: { transport: createRealtimeTransport(connectSandbox) },
  });
  const open = created.channel.bind(created);
  created.channel = (...options) => channelOfDemo(created, open(...options));
  return created;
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
