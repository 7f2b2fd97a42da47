import cluster, { type Worker } from "node:cluster";
import { availableParallelism } from "node:os";
import { fileURLToPath } from "node:url";
import { type Environment, SettingsError } from "./settings";

/** What a worker serves by itself: an environment whose database is a server. */
export type Share = { name: Environment; databaseUrl: string; jwtSecret: string };
export type Order =
  | { listen: { port: number; host?: string } }
  | { serve: { shares: Share[]; configScript: string; mainPort: number; connections: number } };
export type Report = "awake" | { port: number } | { failure: string };

/** Together all workers of a host open about so many connections to each database. */
const CONNECTIONS = 32;

/** A database server has work to do as well, often on the same machine. */
export const workerCount = () => Math.floor(availableParallelism() / 2);

/**
 * Processes that share the host's port. They serve the environments whose database is a server, each with a change
 * feed of its own, and pass all other requests on to the main process.
 */
export async function startWorkers(count: number, port: number, host?: string) {
  cluster.setupPrimary({ exec: fileURLToPath(new URL("./worker.ts", import.meta.url)) });
  let isStopping = false;
  let service: Order | undefined;
  const awake = new Set<Worker>();

  /** Answers the port; all workers get the same one. */
  function start(at: number) {
    const worker = cluster.fork();
    return new Promise<number>((resolve, reject) => {
      worker.on("message", (report: Report) => {
        if (report === "awake") {
          awake.add(worker);
          worker.send({ listen: { port: at, host } } satisfies Order);
          if (service) worker.send(service);
        } else if ("port" in report) resolve(report.port);
        else reject(new SettingsError(report.failure));
      });
      worker.once("exit", (code) => {
        awake.delete(worker);
        reject(new SettingsError(`A worker ended with code ${code}.`));
      });
    });
  }

  const [ownPort = port] = await Promise.all(Array.from({ length: count }, () => start(port)));

  cluster.on("exit", (_worker, code, signal) => {
    if (isStopping) return;
    console.error(`A worker ended (${signal ?? code}); another takes its place.`);
    setTimeout(() => !isStopping && start(ownPort).catch(() => {}), 500);
  });

  return {
    port: ownPort,
    serve(details: Omit<Extract<Order, { serve: object }>["serve"], "connections">) {
      service = { serve: { ...details, connections: Math.max(4, Math.ceil(CONNECTIONS / count)) } };
      for (const worker of awake) worker.send(service);
    },
    stop() {
      isStopping = true;
      for (const worker of Object.values(cluster.workers ?? {})) worker?.kill("SIGKILL");
    },
  };
}
