import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { buildInfo } from "./scripts/build-info.ts";
import { demoStart } from "./scripts/demo-start.ts";
import { FIRST_FILES } from "./scripts/guest-files.ts";
import { guestPreload } from "./scripts/guest-preload.ts";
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
        codeSplitting: { groups: [{ name: nameTextFile }, ...FIRST_FILES] },
        // Ad blockers go by names, and would keep whole screens from those who sell and buy advertising.
        chunkFileNames: ({ name }) =>
          `assets/${/^(Ad|Sponsored)[A-Z]/.test(name) ? "" : "[name]-"}[hash].js`,
      },
    },
  },
  // PGlite finds its WebAssembly beside its own module; a pre-bundled copy would lose it.
  optimizeDeps: { exclude: ["@electric-sql/pglite"] },
  worker: { format: "es" },
});
