import { readdir, rm, stat, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { build, type Rolldown } from "vite";
import { ASSETS, building, dist, EARLIER_ASSETS, readEarlierAssets, root } from "./freshness";
import { addGuestStyles } from "./guest-styles";

/** All screens, as browsers load them. */
await building("client", async (notes) => {
  // Tests start the host too, and their setting would give everybody after them React's slow development version.
  process.env.NODE_ENV = "production";
  const copies = (await readdir(ASSETS).catch(() => [])).filter((name) =>
    /\.(br|gz|part)$/.test(name),
  );
  await rm(join(dist, "built/compressed"), { force: true });
  for (const name of [...copies, ...(await readEarlierAssets())]) {
    await rm(join(ASSETS, name), { force: true });
  }
  const start = Date.now();
  const built = await build({
    root,
    logLevel: "error",
    build: { emptyOutDir: false },
    plugins: [notes],
    worker: { plugins: () => [notes] },
    // The usual way leaves a folder among the packages: after one build by the system's administrator nobody else could build.
    configLoader: "native",
  });
  for (const { output } of [built].flat() as Rolldown.RolldownOutput[]) {
    await addGuestStyles(dist, output);
  }

  // Pages that are open since before the update still ask for files of the last version. They stay until the next one.
  const earlier: string[] = [];
  for (const name of await readdir(ASSETS)) {
    if ((await stat(join(ASSETS, name))).mtimeMs < start - 1000) earlier.push(name);
  }
  await writeFile(EARLIER_ASSETS, earlier.join("\n"));
});
