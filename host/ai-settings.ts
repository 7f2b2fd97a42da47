import { readFile } from "node:fs/promises";

const FILE = new URL("../deploy/ai-managed.env", import.meta.url);
const NAMES = {
  provider: "KV_MANAGED_AI_PROVIDER",
  key: "KV_MANAGED_AI_API_KEY",
  model: "KV_MANAGED_AI_MODEL",
  secret: "KV_AI_GATEWAY_HMAC_SECRET",
} as const;

/** The operator's AI, from the environment and, for what is missing there, from a file that no page can reach. */
export async function readAiSettings(env: NodeJS.ProcessEnv, file: URL = FILE) {
  const text = await readFile(file, "utf8").catch(() => "");
  const written = new Map(
    text.split("\n").flatMap((line) => {
      const [, name, value = ""] = /^\s*([^#=\s][^=]*?)\s*=(.*)$/.exec(line) ?? [];
      return name ? [[name, value.trim().replace(/^["'\s]+|["'\s]+$/g, "")]] : [];
    }),
  );
  const get = (name: string) => env[name]?.trim() || written.get(name) || "";
  return {
    provider: get(NAMES.provider).toLowerCase() || "gemini",
    key: get(NAMES.key),
    model: get(NAMES.model),
    secret: get(NAMES.secret),
  };
}
