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
  for (const name of files.filter((name) => /\.(js|css|svg|wasm|data)$/.test(name))) {
    // The demo's engine, and what guests wait for on their phones' networks. A device fetches the other screens, all of
    // them, once it shows its first.
    const awaited = /\.(wasm|data)$|^(start|guest|index)-/.test(name);
    await compress(join(dist, "assets", name), { awaited });
  }
});
