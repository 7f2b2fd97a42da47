import { rm } from "node:fs/promises";
import { join } from "node:path";
import { build } from "vite";
import { building, dist, root } from "./freshness";

/** All screens, as browsers load them. */
await building("client", async () => {
  // Tests start the host too, and their setting would give everybody after them React's slow development version.
  process.env.NODE_ENV = "production";
  // The compressed copies go with them.
  await rm(join(dist, "built/compressed"), { force: true });
  await rm(join(dist, "assets"), { recursive: true, force: true });
  await build({ root, logLevel: "error", build: { emptyOutDir: false } });
});
