import { type ChildProcess, spawn } from "node:child_process";
import "../backend/node-websocket";
import { buildStale } from "../scripts/build-stale";
import { root } from "../scripts/freshness";

export type RunningHost = { address: string; process: ChildProcess; said: string };

/** Another folder with the program, and a command that starts it in surroundings of its own. */
type HostPlace = { folder?: string; through?: string[] };

let built: Promise<void> | undefined;

/** Starts the web host as `npm start` does, on a free port of this computer. Rejects with what it said when it ended. */
export async function runHost(
  settings: Record<string, string>,
  { folder = root, through = [] }: HostPlace = {},
): Promise<RunningHost> {
  // A host that is stopped while it still builds would leave that to the next one.
  if (folder === root) {
    built ??= buildStale("ignore");
    await built;
  }
  const words = [...through, process.execPath, "--import", "tsx", "host/main.ts"];
  const host = spawn(words[0] ?? "", words.slice(1), {
    cwd: folder,
    env: { ...process.env, PORT: "0", HOST: "127.0.0.1", ...settings },
    stdio: ["ignore", "pipe", "pipe"],
  });
  return new Promise((resolve, reject) => {
    let said = "";
    for (const stream of [host.stdout, host.stderr]) {
      stream.on("data", (text) => {
        said += text;
        const [, address] = /^Open (http\S+)/m.exec(said) ?? [];
        if (address) resolve({ address, process: host, said });
      });
    }
    host.once("close", (code) => reject(new HostEnded(said.trim(), code)));
  });
}

export class HostEnded extends Error {
  constructor(
    readonly said: string,
    readonly code: number | null,
  ) {
    super(`The host ended with code ${code}: ${said}`);
  }
}

/** Ends the host and waits until it has let go of its data. */
export async function endHost({ process: host }: RunningHost, signal: NodeJS.Signals = "SIGTERM") {
  const ended = new Promise((resolve) => host.once("exit", resolve));
  host.kill(signal);
  await ended;
}
