import type { Plugin } from "vite";
import { addWithImports } from "./page-weight";

const PAGE = "/client/guest/table/QrTableOrderingPage.tsx";

/** A phone at a table loads its page together with the application's start, not after it. */
export function guestPreload(): Plugin {
  return {
    name: "guest-preload",
    apply: "build",
    transformIndexHtml: {
      order: "post",
      handler(_html, { bundle = {} }) {
        const chunks = Object.values(bundle).filter((file) => file.type === "chunk");
        const start = new Set<string>();
        for (const { isEntry, fileName } of chunks) {
          if (isEntry) addWithImports(bundle, fileName, start);
        }
        const all = new Set(start);
        const page = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(PAGE));
        if (page) addWithImports(bundle, page.fileName, all);
        const files = [...all].filter((name) => !start.has(name) && name.endsWith(".js"));
        const children = `if (location.pathname.startsWith("/t/"))
        for (const file of ${JSON.stringify(files)})
          document.head.append(Object.assign(document.createElement("link"), { rel: "modulepreload", href: "/" + file }));`;
        return [{ tag: "script", children, injectTo: "head-prepend" }];
      },
    },
  };
}
