import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { TestProject } from "vitest/node";
import { endHost, runHost } from "../host/testing";

declare module "vitest" {
  interface ProvidedContext {
    address: string;
  }
}

/** The password of every account that the host makes for the journeys. */
export const PASSWORD = "only-for-tests";

/** Starts the host once for all journeys, with data of its own. */
export default async function startHost({ provide }: TestProject) {
  const folder = await mkdtemp(join(tmpdir(), "journeys-"));
  const host = await runHost({
    DATA_DIR: folder,
    ADMIN_PASSWORD: PASSWORD,
    DEMO_PASSWORD: PASSWORD,
  });
  provide("address", host.address);
  return async () => {
    await endHost(host);
    await rm(folder, { recursive: true });
  };
}
