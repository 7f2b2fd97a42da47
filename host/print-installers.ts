import { readFile } from "node:fs/promises";
import type { IncomingMessage } from "node:http";
import { join } from "node:path";

const INSTALLER = /^\/install-print-bridge\.(sh|ps1)$/;
const HOST = /^([\w.-]+|\[[\da-f:]+\])(:\d+)?$/i;

/**
 * The installers of the print service. They fetch the service from the address under which they were fetched
 * themselves, so that one line at a till is all it takes.
 */
export async function printInstaller(folder: string, path: string, request: IncomingMessage) {
  const { host = "", "x-forwarded-proto": proxied } = request.headers;
  if (!INSTALLER.test(path) || !HOST.test(host)) return undefined;
  const text = await readFile(join(folder, path), "utf8").catch(() => undefined);
  const origin = `${proxied === "https" ? "https" : "http"}://${host}`;
  return text?.replaceAll("@ORIGIN@", origin);
}
