import { spawnSync } from "node:child_process";
import { accessSync, constants, readdirSync, statSync } from "node:fs";
import { join } from "node:path";
import { dist } from "../scripts/freshness";
import { SettingsError } from "./settings";

// After one start as the system's administrator, or with a copy that he has made, files belong to him.

const { R_OK, W_OK, X_OK } = constants;

/** The first file or folder in this one, or itself, that this process may not use. Files may be there to be read alone. */
export function findForeign(path: string, isRead = false): string | undefined {
  const about = statSync(path, { throwIfNoEntry: false });
  if (!about) return undefined;
  if (!about.isDirectory()) return mayUse(path, isRead ? R_OK : R_OK | W_OK) ? undefined : path;
  if (!mayUse(path, R_OK | W_OK | X_OK)) return path;
  for (const name of readdirSync(path)) {
    const found = findForeign(join(path, name), isRead);
    if (found) return found;
  }
  return undefined;
}

export function mayUse(path: string, how: number) {
  try {
    accessSync(path, how);
    return true;
  } catch (error) {
    // On a disk that can't be written to, it isn't a matter of whose it is.
    return !isRefused(error);
  }
}

const isRefused = (error: unknown) =>
  /^(EACCES|EPERM)$/.test((error as { code?: string }).code ?? "");

/** Files that this process may not use. Nothing is wrong with them. */
export class NotOurs extends SettingsError {
  constructor(path: string, folder: string) {
    super(whoseItIs(path, folder));
  }
}

/** Whose it is, and the command that helps. `folder` may be given away as a whole, as may what was built. */
export function whoseItIs(path: string, folder: string) {
  const me = process.getuid?.();
  if (me === undefined) {
    return `This program may not read and change ${path}. Give your account full access to ${folder}, and start again.`;
  }
  const folders = [...new Set([folder, findForeign(dist) ? dist : folder])].map(quoted).join(" ");
  const owner = statSync(path).uid;
  if (owner === me) {
    return `${path} is closed to its own owner. Open it, and start again: chmod -R u+rwX ${folders}`;
  }
  return `${path} belongs to ${nameOf(owner)}, and this program runs as ${nameOf(me)}. Nothing is broken. Give it back, and start again: sudo chown -R ${nameOf(me)} ${folders}`;
}

const quoted = (path: string) =>
  /^[\w/.-]+$/.test(path) ? path : `'${path.replaceAll("'", "'\\''")}'`;

function nameOf(user: number) {
  const { stdout } = spawnSync("id", ["-nu", String(user)], { encoding: "utf8" });
  return stdout?.trim() || String(user);
}
