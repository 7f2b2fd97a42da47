/**
 * The one worker that runs the demo's back end for all tabs; asking again answers the same. A page of the demo
 * asks before anything else: the database then opens while the page still loads.
 */
export function openSharedWorker(): SharedWorker | undefined {
  if (typeof SharedWorker !== "function") return undefined;
  return new SharedWorker(new URL("./worker.ts", import.meta.url), {
    type: "module",
    name: "demo",
  });
}
