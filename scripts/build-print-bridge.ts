import { createHash } from "node:crypto";
import { mkdir, readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { build, type Plugin } from "vite";
import { building, dist, root } from "./freshness";

/** What the installers fetch where a computer has no runtime for the service. */
const NODE_VERSION = "20.19.5";
const PROGRAM = "dizodad-print-bridge.mjs";

/** The print service as one file, with its checksum and its installers, for the tills to download. */
export async function buildPrintBridge(folder = dist, plugins: Plugin[] = []) {
  await build({
    configFile: false,
    root,
    plugins,
    logLevel: "error",
    publicDir: false,
    ssr: { noExternal: true },
    build: {
      ssr: "print-bridge/main.ts",
      outDir: folder,
      emptyOutDir: false,
      target: "node20",
      minify: false,
      rolldownOptions: { output: { entryFileNames: PROGRAM } },
    },
  });
  await mkdir(folder, { recursive: true });
  const program = await readFile(join(folder, PROGRAM));
  const sum = createHash("sha256").update(program).digest("hex");
  await writeFile(join(folder, `${PROGRAM}.sha256`), `${sum}  ${PROGRAM}\n`);
  for (const name of ["install-print-bridge.sh", "install-print-bridge.ps1"]) {
    const text = await readFile(join(root, "print-bridge/installers", name), "utf8");
    await writeFile(join(folder, name), text.replaceAll("@NODE_VERSION@", NODE_VERSION));
  }
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  await building("printBridge", (notes) => buildPrintBridge(dist, [notes]));
}
