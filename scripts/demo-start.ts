import type { Plugin } from "vite";

/** At the demo's entrance the database starts to open with the page's first line, before any of the application is there. */
export function demoStart(): Plugin {
  return {
    name: "demo-start",
    apply: "build",
    transformIndexHtml: {
      order: "post",
      handler(_html, { bundle = {} }) {
        const worker = Object.keys(bundle).find((name) => /^assets\/worker-.*\.js$/.test(name));
        if (!worker) throw new Error("The demo's worker is missing");
        // As in client/core/demo/shared-worker.ts, which then finds this one.
        const children = `if (location.pathname.split("/")[1] === "demo" && globalThis.SharedWorker) new SharedWorker("/${worker}", { type: "module", name: "demo" });`;
        return [{ tag: "script", children, injectTo: "head-prepend" }];
      },
    },
  };
}
