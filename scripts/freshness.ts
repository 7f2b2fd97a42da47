import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { open, readdir, readFile, stat } from "node:fs/promises";
import { dirname, join, relative } from "node:path";
import { fileURLToPath } from "node:url";
import type { Plugin } from "vite";

export const root = fileURLToPath(new URL("..", import.meta.url));
export const dist = join(root, "dist");
export const ASSETS = join(dist, "assets");
export const EARLIER_ASSETS = join(dist, "earlier-assets.list");

/** Of the pages' files, those that only the version before needs. */
export const readEarlierAssets = async () =>
  (await readFile(EARLIER_ASSETS, "utf8").catch(() => "")).split("\n").filter(Boolean);

const DATA = ["database", "backend", "scripts", "package-lock.json"];
/**
 * What the build makes, and how one sees that it is there. `from` is what makes it, and folders where a new file can belong
 * to it; which other files are in it, the bundler tells.
 */
const PRODUCTS = {
  client: {
    from: [
      "client",
      "public",
      "index.html",
      "vite.config.ts",
      "tsconfig.json",
      "scripts",
      "package-lock.json",
    ],
    shownBy: "index.html",
  },
  emptyDatabase: { from: DATA, shownBy: "empty-database/image.data" },
  data: { from: DATA, shownBy: "demo-database/image.data" },
  printBridge: {
    from: ["print-bridge", "scripts/build-print-bridge.ts", "package-lock.json"],
    shownBy: "dizodad-print-bridge.mjs",
  },
  // Copies of the pages' files.
  compressed: { from: ["dist/built/client"], shownBy: "built/compressed", copies: "client" },
} satisfies Record<string, { from: string[]; shownBy: string; copies?: string }>;

export type Product = keyof typeof PRODUCTS;

/** The products whose files have changed since they were built. */
export function staleProducts(): Product[] {
  return (Object.keys(PRODUCTS) as Product[]).filter(isStale);
}

function isStale(product: Product): boolean {
  const { from, shownBy, copies } = { copies: undefined, ...PRODUCTS[product] };
  if (!existsSync(join(dist, shownBy)) || (copies && isStale(copies as Product))) return true;
  const { fingerprint, read } = readStamp(product);
  return (
    fingerprint !== fingerprintOf(from) ||
    Object.entries(read).some(([file, digest]) => digest !== fingerprintOf([file]))
  );
}

/** Runs a build and notes what it was made from. A file that changes meanwhile makes it stale again. */
export async function building(product: Product, build: (notes: Plugin) => Promise<unknown>) {
  const { from } = PRODUCTS[product];
  const stamp: Stamp = { fingerprint: fingerprintOf(from), read: {} };
  const start = Date.now();
  await build(notesFiles(stamp.read, from));
  // Else a power cut leaves empty pages that look as good as new.
  await flushSince(start);
  mkdirSync(dirname(stampFile(product)), { recursive: true });
  writeFileSync(stampFile(product), JSON.stringify(stamp), { flush: true });
}

/** Has the bundler tell which files it reads elsewhere, when it does. */
export function notesFiles(read: Stamp["read"], from: readonly string[]): Plugin {
  return {
    name: "notes-files",
    moduleParsed({ id }) {
      const file = relative(root, id.replace(/\?.*/, "")).replaceAll("\\", "/");
      const isKnown = from.some((path) => `${file}/`.startsWith(`${path}/`));
      // What packages hold is told by their versions.
      if (isKnown || /^\.\.|(^|\/)node_modules\//.test(file) || !existsSync(join(root, file)))
        return;
      read[file] = fingerprintOf([file]);
    },
  };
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

type Stamp = { fingerprint: string; read: Record<string, string> };

function readStamp(product: Product): Stamp {
  try {
    return JSON.parse(readFileSync(stampFile(product), "utf8"));
  } catch {
    // None yet, or one of an older version.
    return { fingerprint: "", read: {} };
  }
}

function fingerprintOf(paths: readonly string[]) {
  const hash = createHash("sha256");
  for (const file of paths.flatMap(filesBelow)) {
    hash.update(file).update(readFileSync(join(root, file)));
  }
  return hash.digest("hex");
}

function filesBelow(path: string): string[] {
  const about = statSync(join(root, path), { throwIfNoEntry: false });
  if (!about?.isDirectory()) return about && !/\.test\.tsx?$/.test(path) ? [path] : [];
  return readdirSync(join(root, path))
    .sort()
    .flatMap((name) => filesBelow(join(path, name)));
}
