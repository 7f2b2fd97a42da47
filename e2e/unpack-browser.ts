import { execFile } from "node:child_process";
import { existsSync } from "node:fs";
import { mkdir, mkdtemp, rename, rm } from "node:fs/promises";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { promisify } from "node:util";
import { installedBrowser } from "./browser";

/** Among the packages: a new version of them brings a new browser. */
const folder = fileURLToPath(new URL("../node_modules/.cache/browser", import.meta.url));

/** The browser that npm brings is packed. It is unpacked aside, so that nobody starts one that is half written. */
export async function unpackBrowser(): Promise<string> {
  const browser = join(folder, "chromium");
  if (existsSync(browser)) return browser;
  await mkdir(dirname(folder), { recursive: true });
  const aside = await mkdtemp(`${folder}-`);
  // The package unpacks into the folder for temporary files, whichever that is.
  const unpack =
    "import('@sparticuz/chromium').then(({ default: chromium }) => chromium.executablePath())";
  await promisify(execFile)(process.execPath, ["-e", unpack], {
    cwd: dirname(fileURLToPath(import.meta.url)),
    env: { ...process.env, TMPDIR: aside },
  });
  // Where another process was quicker, its browser stays.
  await rename(aside, folder).catch((error) => {
    if (!existsSync(browser)) throw error;
    return rm(aside, { recursive: true });
  });
  return browser;
}

/** Once before all tests: their workers start at the same moment, and each would unpack one. */
export default async function prepareBrowser() {
  if (!installedBrowser()) await unpackBrowser();
}
