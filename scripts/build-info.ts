import { execFileSync } from "node:child_process";
import { readFileSync } from "node:fs";
import type { Plugin } from "vite";

/** Tells the client from which source it was built. */
export function buildInfo(): Plugin {
  let meta = "";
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
      const { commit, builtAt: deployed_at } = info;
      meta = JSON.stringify({ commit, deployed_at, domain: process.env.PUBLIC_APP_URL ?? "" });
      return { define: { __BUILD_INFO__: JSON.stringify(info) } };
    },
    // What an address has deployed, for who asks from elsewhere.
    generateBundle() {
      this.emitFile({ type: "asset", fileName: ".deploy-meta.json", source: meta });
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
