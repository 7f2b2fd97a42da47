/*
 * Puts a script at the top of the page's head that asks early for the JavaScript files of a
 * guest's page. The lists of files are worked out after bundling, from the finished chunks, and
 * written into the script; the browser then picks one by its address.
 */
import type { Plugin } from "vite";
import { addWithImports } from "./page-weight.ts";

export const GUEST_PAGES = {
  t: "client/guest/table/QrTableOrderingPage.tsx",
  order: "client/guest/store/OnlineStorePage.tsx",
};

/** A guest's phone loads its page together with the application's start, not after it. */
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
        const filesOf = (source: string) => {
          const all = new Set(start);
          const page = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(source));
          if (page) addWithImports(bundle, page.fileName, all);
          return [...all].filter((name) => !start.has(name) && name.endsWith(".js"));
        };
        const files = Object.fromEntries(
          Object.entries(GUEST_PAGES).map(([path, source]) => [path, filesOf(source)]),
        );
        // For `/order/x` the split gives "", "order" and "x", so index 1 picks the list of
        // `order`. A path like `/today` has no list, and the loop gets an empty one.
        const children = `for (const file of ${JSON.stringify(files)}[location.pathname.split("/")[1]] ?? [])
        document.head.append(Object.assign(document.createElement("link"), { rel: "modulepreload", href: "/" + file }));`;
        return [{ tag: "script", children, injectTo: "head-prepend" }];
      },
    },
  };
}
