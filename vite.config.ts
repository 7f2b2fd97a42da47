import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { buildInfo } from "./scripts/build-info.ts";
import { demoStart } from "./scripts/demo-start.ts";
import { guestPreload } from "./scripts/guest-preload.ts";
import { JOINED_FILES } from "./scripts/joined-files.ts";
import { pageWeight } from "./scripts/page-weight.ts";
import { partLoader } from "./scripts/part-loader.ts";
import { nameTextFile } from "./scripts/text-files.ts";

export default defineConfig({
  plugins: [
    react(),
    tailwindcss(),
    demoStart(),
    guestPreload(),
    pageWeight(),
    buildInfo(),
    partLoader(),
  ],
  build: {
    target: "es2022",
    outDir: "dist",
    rolldownOptions: {
      output: {
        codeSplitting: { groups: [{ name: nameTextFile }, ...JOINED_FILES] },
        // Ad blockers go by names, and would keep whole screens from those who sell and buy advertising. Of a joined file the
        // bundler would name all who need it.
        chunkFileNames: ({ name }) =>
          /^(Ad|Sponsored)[A-Z]/.test(name)
            ? "assets/[hash].js"
            : `assets/${name.split("~")[0]}-[hash].js`,
      },
    },
  },
  // PGlite finds its WebAssembly beside its own module; a pre-bundled copy would lose it.
  optimizeDeps: { exclude: ["@electric-sql/pglite"] },
  worker: { format: "es" },
});
