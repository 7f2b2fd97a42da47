import { spawnSync } from "node:child_process";

// `npm test`: everything that can be checked with Node and npm alone. Words after `--` choose test files.

const files = process.argv.slice(2);
const steps = [
  { name: "Types", run: ["tsc"] },
  { name: "Lint", run: ["biome", "check", "."] },
  { name: "Generated types", run: ["tsx", "scripts/types.ts", "--check"] },
  // Before the tests, because several of them start the host, which would build on its own.
  { name: "Build", run: ["tsx", "scripts/build.ts"] },
  { name: "Tests", run: ["vitest", "run", ...files] },
];

const failed = steps.filter(({ name, run }) => {
  console.log(`\n${name}`);
  return (
    spawnSync("npx", ["--no-install", ...run], {
      stdio: "inherit",
      shell: process.platform === "win32",
    }).status !== 0
  );
});
if (failed.length > 0) {
  console.error(`Failed: ${failed.map(({ name }) => name).join(", ")}`);
  process.exit(1);
}
