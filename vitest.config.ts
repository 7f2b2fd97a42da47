import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    include: ["{client,backend,host,relays,print-bridge,database,scripts}/**/*.test.{ts,tsx}"],
    testTimeout: 30_000,
    hookTimeout: 60_000,
    maxWorkers: 4,
  },
});
