import { isDemoSessionRunning, isPublicDemoTableToken } from "../demo/session";

export type AppMode = "live" | "internal-demo" | "public-demo";

const modes: readonly AppMode[] = ["live", "internal-demo", "public-demo"];
const storageKey = "dizodad.mode";
const listeners = new Set<(mode: AppMode) => void>();

let chosenMode = readKeptMode();

/**
 * The mode that the page runs in. Both doors to the demos run in their own mode already, so that entering
 * one doesn't rebuild the page a second time when the demo starts.
 */
export function getAppMode(location: { pathname: string } = globalThis.location): AppMode {
  const door = location?.pathname.split("/")[1];
  if (door === "demo") return "public-demo";
  if (door === "internal-demo") return "internal-demo";
  return chosenMode;
}

export function setAppMode(mode: AppMode = "live", { isForTabOnly = false } = {}) {
  keepMode(mode, isForTabOnly ? storages().slice(0, 1) : storages());
  if (mode === chosenMode) return;
  chosenMode = mode;
  for (const listener of listeners) listener(mode);
}

export function subscribeAppMode(listener: (mode: AppMode) => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export function isPublicDemo() {
  return getAppMode() === "public-demo";
}

/** Whether the page shows demo data of either kind; only then may anything be simulated. */
export function isDemoEnvironment() {
  return getAppMode() !== "live";
}

/** Gives each mode its own copy of what a device remembers; live data keeps the plain key. */
export function modeStorageKey(key: string, mode: AppMode = getAppMode()) {
  return mode === "live" ? key : `${key}@${mode}`;
}

/** Sets the mode for the next page load; this page goes on in its own. */
export function keepMode(mode: AppMode, places = storages()) {
  for (const storage of places) {
    try {
      storage.setItem(storageKey, mode);
    } catch {
      // Without storage the mode lasts as long as the page.
    }
  }
}

/** Each tab keeps its own mode, so that trying the demo doesn't pull the till next to it along. */
function readKeptMode(): AppMode {
  const [tab, device] = storages().map((storage) => {
    try {
      return modes.find((mode) => mode === storage.getItem(storageKey));
    } catch {
      return undefined;
    }
  });
  if (tab) return tab;
  if (isMarkedAsDemo()) {
    const mode = device === "public-demo" && isDemoSessionRunning() ? device : "internal-demo";
    // The guest's next pages, such as the one that follows his order, stay there without the mark.
    keepMode(mode, storages().slice(0, 1));
    return mode;
  }
  // A new tab joins a demo that is running. But whoever tried it and now scans the code on a real table or valet
  // ticket, or comes back a week later, wants the restaurant.
  const [, page = "", token = ""] = globalThis.location?.pathname.split("/") ?? [];
  const isGuestsCode = token !== "" && ["t", "valet", "v"].includes(page);
  const isDemoCode = isGuestsCode && isPublicDemoTableToken(token);
  if (device === "public-demo" && isDemoSessionRunning() && (isDemoCode || !isGuestsCode))
    return device;
  // Somebody's phone that scans a demo's code knows nothing of the demo yet.
  if (isDemoCode) return "internal-demo";
  return device === "internal-demo" ? device : "live";
}

/** Marks an address that a demo hands out: a phone that opens it knows nothing of the demo. */
export const withDemoMark = (address: string) =>
  isDemoEnvironment() ? `${address}?env=demo` : address;

function isMarkedAsDemo() {
  const { pathname = "", search } = globalThis.location ?? {};
  const isGuestsPage = /^\/(order|t|valet)\//.test(pathname);
  return isGuestsPage && new URLSearchParams(search ?? "").get("env") === "demo";
}

function storages() {
  try {
    return [globalThis.sessionStorage, globalThis.localStorage].filter(Boolean);
  } catch {
    return [];
  }
}
