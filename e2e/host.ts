import { cp, mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import type { TestProject } from "vitest/node";
import { endHost, runHost } from "../host/testing";

declare module "vitest" {
  interface ProvidedContext {
    freshData: string;
  }
}

/** The password of every account that the host makes for the journeys. */
export const PASSWORD = "only-for-tests";

/** Lets a host fill its databases once, for all journeys to begin with, in a restaurant that is set up. */
export default async function prepareData({ provide }: TestProject) {
  const folder = await mkdtemp(join(tmpdir(), "journeys-"));
  const host = await runHostOn(folder);
  await setUpRestaurant(host.address);
  await endHost(host);
  provide("freshData", folder);
  return () => rm(folder, { recursive: true });
}

/** For what a journey needs to begin with, and isn't about. */
export async function signInBehindTheScenes(
  address: string,
  username = "owner",
): Promise<SupabaseClient> {
  const config = await (await fetch(`${address}/config.js`)).text();
  const { environments } = JSON.parse(config.replace(/^[^{]*/, "").replace(/;$/, ""));
  const { url, key } = username.startsWith("demo.") ? environments.demo : environments.live;
  const client = createClient(new URL(url, address).href, key);
  const email = `${username}@dizodad.local`;
  const { error } = await client.auth.signInWithPassword({ email, password: PASSWORD });
  if (error) throw error;
  return client;
}

async function setUpRestaurant(address: string) {
  const owner = await signInBehindTheScenes(address);
  const { data } = await owner.from("restaurants").select("id").single().throwOnError();
  const answers = {
    columns: { timezone: "Asia/Kolkata" },
    settings: { onboarding: { status: "completed", required: false } },
    table_count: 8,
    stations: ["kitchen", "bar", "dessert"],
  };
  const setup = { p_restaurant_id: data.id, p_payload: answers };
  await owner.rpc("apply_onboarding_assistant_setup", setup).throwOnError();
}

/** A host with the restaurants as they are on the first day, whatever other journeys do meanwhile. */
export async function startFreshHost(freshData: string, settings: Record<string, string> = {}) {
  const folder = `${freshData}-${crypto.randomUUID()}`;
  await cp(freshData, folder, { recursive: true });
  const host = await runHostOn(folder, settings);
  return {
    address: host.address,
    folder,
    async end() {
      await endHost(host);
      await rm(folder, { recursive: true });
    },
  };
}

const runHostOn = (folder: string, settings = {}) =>
  runHost({ DATA_DIR: folder, ADMIN_PASSWORD: PASSWORD, DEMO_PASSWORD: PASSWORD, ...settings });
