import { spawn } from "node:child_process";
import { fileURLToPath } from "node:url";
import { memory } from "../host/memory";
import { type Product, root, staleProducts } from "./freshness";

const SCRIPTS: Record<Product, string[]> = {
  client: ["build-client.ts"],
  // What the second starts from.
  data: ["build-empty-database.ts", "build-data.ts"],
  printBridge: ["build-print-bridge.ts"],
};

const SPACIOUS = 4 * 1024 ** 3;
/** With these the bundler takes a third less memory, and on several cores its time. */
export const FRUGAL = {
  MIMALLOC_PURGE_DELAY: "0",
  ROLLDOWN_WORKER_THREADS: "1",
  ROLLDOWN_MAX_BLOCKING_THREADS: "1",
  RAYON_NUM_THREADS: "1",
};

/**
 * Builds what has changed, one after the other and each in a process of its own: a small computer has room for one
 * at a time, and gets the memory back before it serves anybody.
 */
export async function buildStale(products = staleProducts(), figures: Figures = "inherit") {
  for (const script of products.flatMap((product) => SCRIPTS[product])) await run(script, figures);
}

/** Developers see what the pages weigh; a restaurant's owner wonders what that means. */
type Figures = "inherit" | "ignore";

async function run(script: string, figures: Figures) {
  const file = fileURLToPath(new URL(script, import.meta.url));
  const child = spawn(process.execPath, ["--import", "tsx", file], {
    cwd: root,
    stdio: ["inherit", figures, "inherit"],
    env: { ...process.env, ...(memory() < SPACIOUS && FRUGAL) },
  });
  const [code, signal] = await new Promise<[number | null, string | null]>((resolve) =>
    child.once("exit", (...end) => resolve(end)),
  );
  if (code === 0) return;
  throw new BuildFailed(
    signal === "SIGKILL"
      ? "The computer has too little free memory to prepare the pages. Close other programs, and start again."
      : "The pages could not be built; the reason stands above.",
  );
}

export class BuildFailed extends Error {}
