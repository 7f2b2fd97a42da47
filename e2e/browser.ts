import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import sparticuz from "@sparticuz/chromium";
import { chromium } from "playwright-core";

/** The Chromium named by CHROMIUM_PATH or found on PATH, else the one that npm brought along. */
export async function launchBrowser() {
  const installed = process.env.CHROMIUM_PATH || findOnPath();
  if (installed) return chromium.launch({ executablePath: installed });
  return chromium.launch({
    executablePath: await sparticuz.executablePath(),
    // One process for everything saves memory in a cloud function, but dies with the first closed page.
    args: sparticuz.args.filter((arg) => !/^--(single-process|headless)/.test(arg)),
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
