import { spawn } from "node:child_process";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { TestProject } from "vitest/node";

declare module "vitest" {
  interface ProvidedContext {
    address: string;
  }
}

/** The password of every account that the host makes for the tests. */
export const PASSWORD = "only-for-tests";

/** Starts the host once for all journeys, with data of its own. */
export default async function startHost({ provide }: TestProject) {
  const folder = await mkdtemp(join(tmpdir(), "journeys-"));
  const host = spawn(process.execPath, ["--import", "tsx", "host/main.ts"], {
    env: {
      ...process.env,
      PORT: "0",
      HOST: "127.0.0.1",
      DATA_DIR: folder,
      ADMIN_PASSWORD: PASSWORD,
      DEMO_PASSWORD: PASSWORD,
    },
    stdio: ["ignore", "pipe", "inherit"],
  });
  const address = await new Promise<string>((resolve, reject) => {
    let said = "";
    host.stdout.on("data", (text) => {
      said += text;
      const [, address] = /^Open (http\S+)/m.exec(said) ?? [];
      if (address) resolve(address);
    });
    host.once("exit", () => reject(new Error(`The host did not start.\n${said}`)));
  });
  provide("address", address);

  return async () => {
    const ended = new Promise((resolve) => host.once("exit", resolve));
    host.kill();
    await ended;
    await rm(folder, { recursive: true });
  };
}
