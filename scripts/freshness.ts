import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { open, readdir, readFile, stat } from "node:fs/promises";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

export const root = fileURLToPath(new URL("..", import.meta.url));
export const dist = join(root, "dist");
export const ASSETS = join(dist, "assets");
export const EARLIER_ASSETS = join(dist, "earlier-assets.list");

/** Of the pages' files, those that only the version before needs. */
export const readEarlierAssets = async () =>
  (await readFile(EARLIER_ASSETS, "utf8").catch(() => "")).split("\n").filter(Boolean);

/** What the build makes, from which files it comes, and how one sees that it is there. */
const CLIENT = ["client", "backend", "public", "index.html", "vite.config.ts", "package-lock.json"];
const DATA = ["database", "backend", "scripts", "package-lock.json"];
const PRODUCTS = {
  client: { from: CLIENT, shownBy: "index.html" },
  emptyDatabase: { from: DATA, shownBy: "empty-database/image.data" },
  data: { from: DATA, shownBy: "demo-database/image.data" },
  printBridge: {
    from: ["print-bridge", "client/printing", "scripts/build-print-bridge.ts", "package-lock.json"],
    shownBy: "dizodad-print-bridge.mjs",
  },
  compressed: { from: CLIENT, shownBy: "built/compressed" },
};

export type Product = keyof typeof PRODUCTS;

/** The products whose files have changed since they were built. */
export function staleProducts(): Product[] {
  return (Object.keys(PRODUCTS) as Product[]).filter(
    (product) =>
      !existsSync(join(dist, PRODUCTS[product].shownBy)) ||
      readStamp(product) !== fingerprint(product),
  );
}

/** Runs a build and notes what it was made from. A file that changes meanwhile makes it stale again. */
export async function building(product: Product, build: () => Promise<unknown>) {
  const stamp = fingerprint(product);
  const start = Date.now();
  await build();
  // Else a power cut leaves empty pages that look as good as new.
  await flushSince(start);
  mkdirSync(dirname(stampFile(product)), { recursive: true });
  writeFileSync(stampFile(product), stamp, { flush: true });
}

async function flushSince(time: number) {
  const names = await readdir(dist, { recursive: true });
  const flush = async () => {
    for (let name = names.pop(); name; name = names.pop()) {
      const path = join(dist, name);
      // Another build may take its own files away meanwhile.
      const about = await stat(path).catch(() => undefined);
      // File systems know times less exactly.
      if (!about?.isFile() || about.mtimeMs < time - 2000) continue;
      const file = await open(path, "r+").catch(() => undefined);
      await file?.sync().finally(() => file.close());
    }
  };
  // Together they cost little more than one.
  await Promise.all(Array.from({ length: 32 }, flush));
}

/** Among the products themselves: they can be made on one computer and copied to another. */
const stampFile = (product: Product) => join(dist, `built/${product}`);

function readStamp(product: Product) {
  return existsSync(stampFile(product)) ? readFileSync(stampFile(product), "utf8") : "";
}

function fingerprint(product: Product) {
  const hash = createHash("sha256");
  for (const path of PRODUCTS[product].from) {
    for (const file of filesBelow(path)) hash.update(file).update(readFileSync(join(root, file)));
  }
  return hash.digest("hex");
}

function filesBelow(path: string): string[] {
  if (!existsSync(join(root, path))) return [];
  if (/\.\w+$/.test(path)) return /\.test\.tsx?$/.test(path) ? [] : [path];
  return readdirSync(join(root, path))
    .sort()
    .flatMap((name) => filesBelow(join(path, name)));
}
