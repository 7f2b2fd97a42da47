import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import type { Page } from "playwright-core";
import { PASSWORD } from "./host";

/** For what a journey needs to begin with, and isn't about. */
export async function signInBehindTheScenes(address: string): Promise<SupabaseClient> {
  const config = await (await fetch(`${address}/config.js`)).text();
  const { environments } = JSON.parse(config.replace(/^[^{]*/, "").replace(/;$/, ""));
  const { url, key } = environments.live;
  const client = createClient(new URL(url, address).href, key);
  const email = "owner@dizodad.local";
  const { error } = await client.auth.signInWithPassword({ email, password: PASSWORD });
  if (error) throw error;
  return client;
}

/**
 * The print service of this computer has its fixed port; the journey brings its own. What a scan finds is
 * given, for a journey doesn't search the network that it runs in.
 */
export async function bringPrintService(page: Page, serviceUrl: string, found: object[] = []) {
  await page.route("http://127.0.0.1:9191/**", async (route) => {
    const url = route.request().url().replace("http://127.0.0.1:9191", serviceUrl);
    if (url.endsWith("/scan")) return route.fulfill({ json: { ok: true, devices: found } });
    // The client reads the answer and not its status, which the browser would note as an error.
    await route.fulfill({ response: await route.fetch({ url }), status: 200 });
  });
  await page.routeWebSocket(/localhost:818/, (socket) => socket.close());
}
