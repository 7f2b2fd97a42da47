import { spawnSync } from "node:child_process";
import { createHash, randomBytes, randomInt } from "node:crypto";
import {
  accessSync,
  constants,
  existsSync,
  mkdirSync,
  openSync,
  readFileSync,
  realpathSync,
  rmSync,
} from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { keepFile } from "../backend/keep-file";
import { findForeign, mayUse, NotOurs } from "./ownership";
import { SettingsError } from "./settings";

/** The folder that holds all that must not be lost, open to its owner alone and to one process at a time. */
export async function openDataFolder(path: string) {
  try {
    mkdirSync(path, { recursive: true, mode: 0o700 });
  } catch (error) {
    const reason = (error as Error).message;
    throw new SettingsError(`The data folder ${path} cannot be written to: ${reason}.`);
  }
  const isOpen = mayUse(path, constants.R_OK | constants.W_OK | constants.X_OK);
  const foreign = isOpen ? OURS.map((name) => findForeign(join(path, name))).find(Boolean) : path;
  if (foreign) throw new NotOurs(foreign, path);
  try {
    accessSync(path, constants.W_OK);
  } catch {
    throw new SettingsError(`The data folder ${path} cannot be written to.`);
  }
  lockForContainers(path);
  await lock(path);
  return { path, secrets: await keepSecrets(join(path, "secrets.json")) };
}

/** What lies there beside databases and files, also where the power failed while it was written. */
const OURS = [
  "lock",
  "secrets.json",
  "secrets.json.part",
  "service-keys.json",
  "service-keys.json.part",
];

const inUse = (folder: string) =>
  new SettingsError(`The data folder ${folder} is in use by another running host.`);

/**
 * The addresses below are seen within one container only. On Linux, where those run, the folder itself carries a lock,
 * too: it belongs to the opened file, which this process shares with the program that locks it, and ends with this process.
 */
function lockForContainers(folder: string) {
  if (process.platform !== "linux") return;
  const file = openSync(join(folder, "lock"), "a", 0o600);
  const { status } = spawnSync("flock", ["-n", "3"], {
    stdio: ["ignore", "ignore", "ignore", file],
  });
  if (status === 1) throw inUse(folder);
}

/**
 * Whoever listens at this address owns the folder. The system lets go of it when the process ends,
 * however it ends: a lock file would have to be told from one that a power cut left behind.
 */
async function lock(folder: string) {
  const name = `dizodad-${createHash("sha256").update(realpathSync(folder)).digest("hex").slice(0, 32)}`;
  const address = { win32: `\\\\.\\pipe\\${name}`, linux: `\0${name}` }[process.platform as string];
  if (address) return listen(address, folder);

  // Other systems know no such addresses, only files. One where nobody answers is a leftover.
  const file = join(tmpdir(), `${name}.sock`);
  if (!(await isAnswered(file))) rmSync(file, { force: true });
  return listen(file, folder);
}

function listen(address: string, folder: string) {
  return new Promise<void>((resolve, reject) => {
    const server = createServer((socket) => socket.destroy());
    server.on("error", (error: NodeJS.ErrnoException) => {
      reject(error.code === "EADDRINUSE" ? inUse(folder) : error);
    });
    server.listen(address, resolve);
    server.unref();
  });
}

function isAnswered(file: string) {
  return new Promise<boolean>((resolve) => {
    const socket = connect(file);
    socket.on("error", () => resolve(false));
    socket.on("connect", () => {
      socket.destroy();
      resolve(true);
    });
  });
}

/** With these a database moves here from elsewhere. Whoever has one may do everything. */
export function keepServiceKeys(folder: string, keys: Record<string, string>) {
  return keepFile(join(folder, "service-keys.json"), `${JSON.stringify(keys, null, 2)}\n`, 0o600);
}

export type Secrets = {
  jwtSecret: string;
  adminPassword: string;
  demoPassword: string;
  mailRelaySecret: string;
  aiGatewaySecret: string;
};

/** What was not given as a setting is made up once and kept. */
async function keepSecrets(file: string): Promise<Secrets> {
  const kept = readSecrets(file);
  const secrets = {
    jwtSecret: randomBytes(32).toString("base64url"),
    adminPassword: makeUpPassword(),
    demoPassword: makeUpPassword(),
    mailRelaySecret: randomBytes(32).toString("base64url"),
    aiGatewaySecret: randomBytes(32).toString("base64url"),
    ...kept,
  };
  if (Object.keys(kept).length < Object.keys(secrets).length) {
    await keepFile(file, `${JSON.stringify(secrets, null, 2)}\n`, 0o600);
  }
  return secrets;
}

function readSecrets(file: string): Partial<Secrets> {
  if (!existsSync(file)) return {};
  try {
    // Earlier versions left an empty file when the power failed during the first start.
    const kept = JSON.parse(readFileSync(file, "utf8").trim() || "{}");
    const isRecord = typeof kept === "object" && !Array.isArray(kept);
    if (isRecord && Object.values(kept).every((secret) => secret && typeof secret === "string")) {
      return kept;
    }
  } catch {
    // Whatever is wrong with it, the way out is the same.
  }
  throw new SettingsError(
    `${file} is damaged. Bring it back from a copy, or remove it: then a new one is made, and everybody signs in again.`,
  );
}

/** Easy to read off a screen and to type: no characters that look alike. */
function makeUpPassword() {
  const letters = "abcdefghjkmnpqrstuvwxyz23456789";
  const group = () => Array.from({ length: 4 }, () => letters[randomInt(letters.length)]).join("");
  return [group(), group(), group(), group()].join("-");
}
