import { type ChildProcess, spawn } from "node:child_process";
import { root } from "../scripts/freshness";

export type RunningHost = { address: string; process: ChildProcess };

/** Starts the web host as `npm start` does, on a free port of this computer. Rejects with what it said when it ended. */
export function runHost(settings: Record<string, string>, folder = root): Promise<RunningHost> {
  const host = spawn(process.execPath, ["--import", "tsx", "host/main.ts"], {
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
        if (address) resolve({ address, process: host });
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
