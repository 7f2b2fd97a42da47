import { execFileSync } from "node:child_process";
import { readFileSync } from "node:fs";
import type { Plugin } from "vite";

/** Tells the client from which source it was built. */
export function buildInfo(): Plugin {
  return {
    name: "build-info",
    apply: "build",
    config: () => {
      const { version } = JSON.parse(readFileSync("package.json", "utf8"));
      const info = {
        version,
        commit: git("rev-parse", "--short", "HEAD"),
        branch: git("rev-parse", "--abbrev-ref", "HEAD"),
        builtAt: new Date().toISOString(),
      };
      return { define: { __BUILD_INFO__: JSON.stringify(info) } };
    },
  };
}

/** Empty for a copy of the source without its history. */
function git(...args: string[]) {
  try {
    return execFileSync("git", args, {
      encoding: "utf8",
      stdio: ["ignore", "pipe", "ignore"],
    }).trim();
  } catch {
    return "";
  }
}
