import type { Plugin } from "vite";

/** Lets the page bring the files of its later parts itself, in place of the bundler's own helper. */
export function partLoader(): Plugin {
  return {
    name: "part-loader",
    apply: "build",
    enforce: "pre",
    config: () => ({
      build: {
        modulePreload: {
          // The bundler leaves the list out for a part that is one file.
          resolveDependencies: (file, files, { hostType }) =>
            files.length > 0 || hostType === "html" ? files : [file],
        },
      },
    }),
    load: (id) =>
      id === "\0vite/preload-helper.js"
        ? 'export { loadPart as __vitePreload } from "/client/core/part-files.ts";'
        : undefined,
  };
}
