/*
 * Checks which mode and environment a page ends up in, by playing page loads, tabs and devices
 * against a fake browser. The modules read the stored mode while they load, so openPage resets and
 * imports them again for each load. Two maps outlive those loads: one stands for the device's
 * storage, the other for the tab's. A test changes modes through the page it got, then opens the
 * next one to see what was kept.
 */
import { beforeEach, expect, test, vi } from "vitest";

const device = { local: new Map<string, string>(), tab: new Map<string, string>() };

/** Loads the modules anew, as a page load does; what the browser stores stays. */
async function openPage(pathname: string, { newTab = false } = {}) {
  // A new tab starts with an empty session storage but shares the device's local storage.
  if (newTab) device.tab = new Map();
  vi.resetModules();
  const { search } = new URL(pathname, "https://till.example");
  vi.stubGlobal("location", {
    pathname: pathname.replace(search, ""),
    search,
    origin: "https://till.example",
  });
  // The storages and the address must be in place before the import, because app-mode works out
  // its mode as it is loaded.
  vi.stubGlobal("localStorage", storage(device.local));
  vi.stubGlobal("sessionStorage", storage(device.tab));
  return { ...(await import("./app-mode")), ...(await import("./environments")) };
}

function storage(entries: Map<string, string>) {
  return {
    // Like the browser's storage, a missing key gives null, not undefined.
    getItem: (key: string) => entries.get(key) ?? null,
    setItem: (key: string, value: string) => void entries.set(key, value),
    removeItem: (key: string) => void entries.delete(key),
  };
}

beforeEach(() => {
  device.local = new Map();
  device.tab = new Map();
});

test("an internal-demo sign-in survives a reload although live is the stored environment", async () => {
  const page = await openPage("/login");
  expect([page.getAppMode(), page.APP_ENV, page.isDemoEnvironment()]).toEqual([
    "live",
    "live",
    false,
  ]);
  page.setSignedInEnvironment("demo");
  expect([page.getAppMode(), page.isDemoEnvironment()]).toEqual(["internal-demo", true]);

  const reloaded = await openPage("/today");
  expect([reloaded.getAppMode(), reloaded.APP_ENV]).toEqual(["internal-demo", "demo"]);
  // The sign-in changes the mode of the session, not the environment that was chosen for the
  // device.
  expect(reloaded.getStoredAppEnv()).toBe("live");
});

test("the switch between live and demo waits for the reload", async () => {
  const page = await openPage("/today");
  page.storeAppEnv("demo");
  expect(page.getAppMode()).toBe("live");

  const reloaded = await openPage("/today");
  expect([reloaded.APP_ENV, reloaded.getSignInEnvironment()]).toEqual(["demo", "demo"]);
  reloaded.storeAppEnv("live");
  expect((await openPage("/today")).APP_ENV).toBe("live");
});

test("whoever looked at a demo still signs in to the real restaurant", async () => {
  for (const door of ["/internal-demo", "/demo/owner"]) {
    const page = await openPage(door);
    // Writes the door's mode to both storages, as entering a demo does; the sign-in must still go
    // to live.
    page.setAppMode(page.getAppMode());
    expect((await openPage("/login")).getSignInEnvironment()).toBe("live");
  }
});

test("a new tab joins the public demo only while its session runs", async () => {
  const page = await openPage("/demo");
  page.setAppMode("public-demo");
  expect((await openPage("/floor")).getAppMode()).toBe("public-demo");
  // The device remembers "public-demo", but no session is stored yet, so a fresh tab starts live.
  expect((await openPage("/kds", { newTab: true })).getAppMode()).toBe("live");

  const now = Date.now();
  device.local.set("dizodad.mode", "public-demo");
  // Both times are now, so the session counts as running and new tabs may join it.
  device.local.set("dizodad.demo-session", JSON.stringify({ startedAt: now, seenAt: now }));
  expect((await openPage("/kds", { newTab: true })).getAppMode()).toBe("public-demo");
  expect((await openPage("/t/demo-local-7", { newTab: true })).getAppMode()).toBe("public-demo");
  // A code that isn't one of the demo's belongs to a real table, and it wins over the running
  // demo.
  expect((await openPage("/t/c0ffee", { newTab: true })).getAppMode()).toBe("live");

  device.local.clear();
  // On a device that remembers nothing, the demo's own code is enough to lead to a demo.
  expect((await openPage("/t/demo-local-7", { newTab: true })).getAppMode()).toBe("internal-demo");
});

test("a guest's link from the practice environment leads there on any device, with all pages that follow", async () => {
  const desk = await openPage("/internal-demo");
  const links = ["/order/corner", "/t/6f1c", "/valet/9a2b"].map(desk.withDemoMark);
  // Stands for another person's phone: the links are all that it gets from the desk.
  device.local.clear();

  for (const link of links.reverse()) {
    expect((await openPage(link, { newTab: true })).getAppMode()).toBe("internal-demo");
  }
  // Same tab as the last link, but without the mark: the mode comes from what that link left in
  // the tab's storage.
  expect((await openPage("/order/corner?track=1")).getAppMode()).toBe("internal-demo");
  // The mark was kept for its tab only, so a new tab with the plain address is live and hands out
  // unmarked links.
  const real = await openPage("/order/corner", { newTab: true });
  expect([real.getAppMode(), real.withDemoMark("/order/corner")]).toEqual([
    "live",
    "/order/corner",
  ]);
});

test("each mode has its own copy of what a device remembers", async () => {
  const { modeStorageKey, setAppMode } = await openPage("/pos");
  const key = "kv_order_terminal_device";
  expect(modeStorageKey(key)).toBe(key);
  setAppMode("public-demo");
  // The set drops equal keys, so a size of 3 proves that live, public demo and internal demo share
  // none.
  const copies = new Set([key, modeStorageKey(key), modeStorageKey(key, "internal-demo")]);
  expect(copies.size).toBe(3);
});

// Input is trimmed and put in lower case. A plain name gets the local domain, "seller" leads to
// the demo's account, and a full address keeps its own domain.
test.each([
  ["  Anna ", "anna@dizodad.local"],
  ["SELLER", "demo.seller@dizodad.local"],
  ["Anna@Example.com", "anna@example.com"],
])("%o signs in as %s", async (typed, email) => {
  expect((await openPage("/login")).usernameToEmail(typed)).toBe(email);
});

test("the health probe tells a refusal from a failure", async () => {
  // Only live is configured here, with a relative address that ends in a slash; the probe reports
  // it in full and without the slash.
  vi.stubGlobal("DIZODAD", { environments: { live: { url: "/backend/live/", key: "k" } } });
  const { probeSupabaseHealth } = await openPage("/platform");
  const answer = vi.fn<typeof fetch>();
  vi.stubGlobal("fetch", answer);

  // A 404 still proves that a server answered, so it counts as reachable, while the 503 below
  // doesn't.
  answer.mockResolvedValueOnce(new Response(null, { status: 404 }));
  const url = "https://till.example/backend/live";
  expect(await probeSupabaseHealth("live")).toMatchObject({
    url,
    reachable: true,
    httpStatus: 404,
  });
  answer.mockResolvedValueOnce(new Response(null, { status: 503 }));
  expect(await probeSupabaseHealth("live")).toMatchObject({ reachable: false, httpStatus: 503 });
  // AbortSignal.timeout rejects a fetch with an exception of this name, so no real waiting is
  // needed.
  answer.mockRejectedValueOnce(new DOMException("", "TimeoutError"));
  expect(await probeSupabaseHealth("live")).toMatchObject({
    httpStatus: null,
    error: "Timeout (6s)",
  });
  expect(await probeSupabaseHealth("demo")).toMatchObject({
    configured: false,
    error: "Not configured",
  });
});
