import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    // Long enough for a small computer that has other work too.
    testTimeout: 300_000,
    hookTimeout: 300_000,
    expect: { poll: { timeout: 60_000 } },
    maxWorkers: 4,
    globalSetup: ["e2e/unpack-browser.ts"],
    setupFiles: ["./host/keep-threads-awake.ts", "./backend/node-websocket.ts"],
    reporters: ["default", "./scripts/closing-line.ts"],
    projects: [
      {
        extends: true,
        test: {
          name: "code",
          include: [
            "{client,backend,host,relays,print-bridge,database,scripts}/**/*.test.{ts,tsx}",
          ],
        },
      },
      {
        extends: true,
        test: {
          name: "journeys",
          include: ["e2e/**/*.e2e.ts"],
          globalSetup: ["e2e/host.ts"],
          // Each step has a patience of its own, and says what it waited for. A clock on the whole journey would only
          // stop slow computers, and the first one of a file also starts the host and the browser.
          testTimeout: 600_000,
        },
      },
    ],
  },
});
