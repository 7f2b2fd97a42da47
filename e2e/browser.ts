import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import { chromium, type Page, type Route } from "playwright-core";
import { unpackBrowser } from "./unpack-browser";

/**
 * Chromium fills its own address bar with pages for each device that is opened: three times the work of an empty page,
 * for a bar that no test sees. This list takes the place of Playwright's, whose entries matter here too.
 */
const SWITCHED_OFF = [
  "WebUIOmniboxPopup",
  "WebUIOmniboxAimPopup",
  // Nothing asks services on the network, which may not be there.
  "AimEnabled",
  "NetworkTimeServiceQuerying",
  "OptimizationHints",
  "PreconnectToSearch",
  "MediaRouter",
  "HttpsUpgrades",
  "HttpsFirstBalancedModeAutoEnable",
  "AvoidUnnecessaryBeforeUnloadCheckSync",
  "AvoidCorsURLLoaderRestartOnRedirect",
  "DestroyProfileOnBrowserClose",
  "SuppressFullscreenFromUnfocusedView",
  "ThirdPartyStoragePartitioning",
];

const HOUSE = "till.test";

/**
 * The same host as a tablet in the house opens it: by a name or number in the network, without https. There browsers
 * withhold what they offer on the host's own computer, such as the clipboard and one's position. Only the browser finds it.
 */
export const inTheHouse = (address: string) => address.replace("127.0.0.1", HOUSE);

/** The host's answer to a question of the page, whatever the page gets to see of it. */
export const answerTo = (route: Route) =>
  route.fetch({ url: route.request().url().replace(HOUSE, "127.0.0.1") });

/**
 * Comes between the page and what it asks for, until the function that it gives is called. Its route stays even then: while
 * one is taken away (`unroute`, or `times` that are over), the browser loses the questions that are just leaving, and the
 * page waits for their answers.
 */
export async function comeBetween(
  page: Page,
  url: Parameters<Page["route"]>[0],
  handle: (route: Route) => unknown,
) {
  let isThere = true;
  await page.route(url, (route) => (isThere ? handle(route) : route.fallback()));
  return () => {
    isThere = false;
  };
}

/** Else the browser would take over the computer's language. */
const IN_ENGLISH = { LANGUAGE: "en_US", LC_ALL: "en_US.UTF-8" };

/** The Chromium named by CHROMIUM_PATH or found on PATH, else the one that npm brought along. */
export async function launchBrowser(env: NodeJS.ProcessEnv = { ...process.env, ...IN_ENGLISH }) {
  const executablePath = installedBrowser() || (await unpackBrowser());
  for (let attempt = 1; ; attempt++) {
    try {
      return await chromium.launch({
        executablePath,
        // Without a graphics card the browser would imitate one, which takes three times the work.
        args: [
          "--disable-gpu",
          `--disable-features=${SWITCHED_OFF}`,
          `--host-resolver-rules=MAP ${HOUSE} 127.0.0.1`,
        ],
        env,
      });
    } catch (error) {
      // On a busy machine Chromium crashes now and then while it starts.
      if (attempt === 3) throw error;
    }
  }
}

export function installedBrowser() {
  return process.env.CHROMIUM_PATH || findOnPath();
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
