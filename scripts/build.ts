import { BuildFailed, buildStale } from "./build-stale";

// `npm run build` makes what a web server needs in dist/, and leaves out what has not changed.

try {
  await buildStale();
} catch (error) {
  console.error(error instanceof BuildFailed ? error.message : error);
  process.exit(1);
}
