import { readdir, rm } from "node:fs/promises";
import { join } from "node:path";
import { build } from "vite";
import { compress } from "./compress";
import { building, dist, root } from "./freshness";

/** All screens, as browsers load them. */
await building("client", async () => {
  // Tests start the host too, and their setting would give everybody after them React's slow development version.
  process.env.NODE_ENV = "production";
  await rm(join(dist, "assets"), { recursive: true, force: true });
  await build({ root, logLevel: "error", build: { emptyOutDir: false } });
  const files = await readdir(join(dist, "assets"));
  // The demo's engine, and what guests wait for on their phones' networks.
  const awaited = files.filter((name) =>
    /\.(wasm|data)$|^(start|guest|index)-.*\.(js|css)$/.test(name),
  );
  for (const name of awaited) await compress(join(dist, "assets", name));
});
