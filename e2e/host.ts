import { cp, mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { TestProject } from "vitest/node";
import { endHost, runHost } from "../host/testing";

declare module "vitest" {
  interface ProvidedContext {
    freshData: string;
  }
}

/** The password of every account that the host makes for the journeys. */
export const PASSWORD = "only-for-tests";

/** Lets a host fill its databases once, for all journeys to begin with. */
export default async function prepareData({ provide }: TestProject) {
  const folder = await mkdtemp(join(tmpdir(), "journeys-"));
  await endHost(await runHostOn(folder));
  provide("freshData", folder);
  return () => rm(folder, { recursive: true });
}

/** A host with the restaurants as they are on the first day, whatever other journeys do meanwhile. */
export async function startFreshHost(freshData: string, settings: Record<string, string> = {}) {
  const folder = `${freshData}-${crypto.randomUUID()}`;
  await cp(freshData, folder, { recursive: true });
  const host = await runHostOn(folder, settings);
  return {
    address: host.address,
    async end() {
      await endHost(host);
      await rm(folder, { recursive: true });
    },
  };
}

const runHostOn = (folder: string, settings = {}) =>
  runHost({ DATA_DIR: folder, ADMIN_PASSWORD: PASSWORD, DEMO_PASSWORD: PASSWORD, ...settings });
