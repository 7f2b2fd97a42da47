import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import sparticuz from "@sparticuz/chromium";
import { chromium } from "playwright-core";

/** The Chromium named by CHROMIUM_PATH or found on PATH, else the one that npm brought along. */
export async function launchBrowser(env = process.env) {
  const installed = process.env.CHROMIUM_PATH || findOnPath();
  return chromium.launch({
    executablePath: installed || (await sparticuz.executablePath()),
    // Without a graphics card the browser would imitate one, which takes three times the work.
    args: ["--disable-gpu"],
    env,
  });
}

function findOnPath() {
  const names = ["chromium", "chromium-browser", "google-chrome"];
  const folders = (process.env.PATH ?? "").split(delimiter);
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find(isExecutable);
}

function isExecutable(path: string) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
