import { spawn } from "node:child_process";
import { constants, setPriority } from "node:os";
import { fileURLToPath } from "node:url";
import { memory } from "../host/memory";
import { type Product, root, staleProducts } from "./freshness";

/** What the first page doesn't need leaves it the processors. */
const LATER = constants.priority.PRIORITY_LOW;

/** In the order in which a small computer builds them, each with what it starts from. */
const STEPS: Record<Product, { script: string; after?: Product }> = {
  client: { script: "build-client.ts" },
  emptyDatabase: { script: "build-empty-database.ts" },
  data: { script: "build-data.ts", after: "emptyDatabase" },
  printBridge: { script: "build-print-bridge.ts", after: "client" },
  compressed: { script: "build-compressed.ts", after: "client" },
};

const SPACIOUS = 4 * 1024 ** 3;
/** With these the bundler takes a third less memory, and on several cores its time. */
export const FRUGAL = {
  MIMALLOC_PURGE_DELAY: "0",
  ROLLDOWN_WORKER_THREADS: "1",
  ROLLDOWN_MAX_BLOCKING_THREADS: "1",
  RAYON_NUM_THREADS: "1",
};
/** Whoever sets them himself has little room, too. */
const isFrugal = Object.entries(FRUGAL).every(([name, value]) => process.env[name] === value);
export const isSmallComputer = memory() < SPACIOUS || isFrugal;

const TIGHT = 1.25 * 1024 ** 3;
/** Node 24 and 25 take 600 MB for a moment to optimise a single function of the embedded database; others don't. */
export const needsOtherNode = /^v2[45]\./.test(process.version) && (memory() < TIGHT || isFrugal);

/**
 * Builds what has changed, each in a process of its own, and tells when each product is there. A small computer has room
 * for one at a time, and gets the memory back before it serves anybody: there all come together.
 */
export function startBuilds(stale: Product[], figures: Figures = "inherit", later = LATER) {
  const builds = new Map<Product, Promise<void>>();
  let last = Promise.resolve();
  for (const [product, { script, after }] of Object.entries(STEPS) as Steps) {
    const before = isSmallComputer ? last : after && builds.get(after);
    last = Promise.resolve(before).then(() =>
      stale.includes(product) ? run(script, figures, after ? later : 0) : undefined,
    );
    builds.set(product, last);
  }
  const all = Promise.all(builds.values()).then(() => {});
  // Whoever waits for one learns of its failure.
  for (const build of [all, ...builds.values()]) build.catch(() => {});
  return { all, of: (product: Product) => (isSmallComputer ? all : (builds.get(product) ?? all)) };
}

type Steps = [Product, (typeof STEPS)[Product]][];

/** For whoever waits for all of them. On a busy computer he would wait for minutes until the last in line had their turn. */
export const buildStale = (figures?: Figures) => startBuilds(staleProducts(), figures, 0).all;

/** Developers see what the pages weigh; a restaurant's owner wonders what that means. */
type Figures = "inherit" | "ignore";

async function run(script: string, figures: Figures, priority: number) {
  const file = fileURLToPath(new URL(script, import.meta.url));
  const child = spawn(process.execPath, ["--import", "tsx", file], {
    cwd: root,
    stdio: ["inherit", figures, "inherit"],
    env: { ...process.env, ...(memory() < SPACIOUS && FRUGAL) },
  });
  if (child.pid && priority) setPriority(child.pid, priority);
  const end = () => child.kill();
  process.once("exit", end);
  const [code, signal] = await new Promise<[number | null, string | null]>((resolve) =>
    child.once("exit", (...end) => resolve(end)),
  );
  process.off("exit", end);
  if (code === 0) return;
  throw new BuildFailed(
    signal === "SIGKILL"
      ? "The computer has too little free memory to prepare the pages. Close other programs, and start again."
      : "The pages could not be built; the reason stands above.",
  );
}

export class BuildFailed extends Error {}
