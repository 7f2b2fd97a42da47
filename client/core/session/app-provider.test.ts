/*
 * Runs the session provider in a real browser against an in-process test back end and checks what
 * a change of person, restaurant, lock or connection leaves behind. A probe page is bundled once
 * in memory, and each test opens it anew, with its requests answered from the bundle or by the
 * back end. The probe puts the app context, the Supabase client and its own records on window; the
 * tests act through page.evaluate and wait for the text it renders. The back end's rows are shared
 * by the tests, so what one saves there outlasts it.
 */
import react from "@vitejs/plugin-react";
import type { Browser, Page } from "playwright-core";
import { build } from "vite";
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { launchBrowser } from "../../../e2e/browser";
import type { AppContextValue } from "./app-context";

const ORIGIN = "http://app.test";
const ENTRY = "virtual:probe";
/** A screen like any other: it reads rows by restaurant and remembers something of its own. */
const PROBE = `
  import { QueryClientProvider, useQuery } from "@tanstack/react-query";
  import { createElement as h, useState } from "react";
  import { createRoot } from "react-dom/client";
  import { BrowserRouter } from "react-router";
  import { QUERY_CLIENTS } from "/client/app/app-root.tsx";
  import { useApp, useRestaurant } from "/client/core/session/app-context.ts";
  import { AppProvider } from "/client/core/session/app-provider.tsx";
  import { GuardedScreen } from "/client/app/routes.tsx";
  import { useRealtimeSync } from "/client/core/backend/realtime-sync.ts";
  import { clientFor, supabase } from "/client/core/backend/supabase.ts";

  window.seen = [];
  window.stale = [];
  window.channels = [];
  window.readProfile = () => QUERY_CLIENTS.live.invalidateQueries({ queryKey: ["profile"] });
  window.readAll = () => {
    for (const name of ["orders", "order", "kds", "tables", "menu"]) {
      QUERY_CLIENTS.live.setQueryData([name], []);
    }
    window.stale.length = 0;
  };
  QUERY_CLIENTS.live.getQueryCache().subscribe(({ action, query }) => {
    if (action?.type === "invalidate") window.stale.push(query.queryKey[0]);
  });
  clientFor("live").channel = (name) => {
    const channel = { name, changes: {}, isOpen: true, socket: { onHeartbeat() {} } };
    channel.on = (_kind, { table }, tell) => (channel.changes[table] = tell, channel);
    channel.subscribe = (tell) => (channel.status = tell, channel);
    channel.unsubscribe = () => (channel.isOpen = false);
    window.channels.push(channel);
    return channel;
  };

  function Screen() {
    const { id, name } = useRestaurant();
    const { profile, role } = useApp();
    const who = [name, profile.username, role].join(" ");
    const [opened] = useState(who);
    const { data } = useQuery({
      queryKey: ["staff", id],
      queryFn: async () =>
        (await supabase.from("memberships").select("role").eq("restaurant_id", id).throwOnError()).data,
    });
    window.seen.push({ who, opened, rows: data?.length });
    return h("output", null, who, " sees ", data?.length);
  }
  function Probe() {
    window.app = useApp();
    useRealtimeSync(window.app.restaurant?.id);
    window.supabase = supabase;
    return window.app.loading ? "Loading" : window.app.session ? h(GuardedScreen, { path: "x", screen: Screen, at: "restaurant" }) : "Signed out";
  }
  createRoot(document.getElementById("root")).render(
    h(BrowserRouter, null, h(QueryClientProvider, { client: QUERY_CLIENTS.live }, h(AppProvider, { appMode: "live" }, h(Probe)))),
  );
`;

/**
 * The probe sets these on the page's window. The tests reach them inside page.evaluate, so the
 * types here have to be kept in step by hand with the script in PROBE, which is a plain string to
 * the compiler.
 */
declare global {
  interface Window {
    app: AppContextValue;
    supabase: typeof import("../backend/supabase").supabase;
    stale: string[];
    readAll: () => void;
    readProfile: () => Promise<void>;
    channels: {
      name: string;
      isOpen: boolean;
      changes: Record<string, () => void>;
      status: (status: string) => void;
    }[];
    /**
     * One entry per render of the screen. The value of who is worked out anew each time, while
     * opened keeps that of the first render, so a difference means that a mounted screen outlived
     * a change of person, place or role. Until the query answers, rows is undefined.
     */
    seen: { who: string; opened: string; rows?: number }[];
  }
}

let backend: TestBackend;
let browser: Browser;
let page: Page;
/**
 * Built code by path. The entry's HTML stands under "/", and the chunks under their file names.
 */
const files = new Map<string, string>();
const venues: Record<string, string> = {};

beforeAll(async () => {
  backend = await openTestBackend();
  await backend.sql("insert into clients (name) values ('C')");
  for (const name of ["Cafe", "Bar"]) {
    const [row] = await backend.sql<{ id: string }>(
      "insert into restaurants (client_id, name) select id, $1 from clients returning id",
      [name],
    );
    venues[name] = row?.id ?? "";
  }
  // Cafe gets two memberships and Bar one, which is where "sees 2" and "sees 1" in the tests come
  // from. Ada belongs nowhere; a later test makes her a platform admin.
  const staff = { olga: ["Cafe", "Bar"], ben: ["Cafe"], ada: [] };
  for (const [name, places] of Object.entries(staff)) {
    const id = await backend.userId(name);
    // Cost 4 is the lowest that bcrypt takes, which keeps the hashing quick.
    const password =
      "update auth.users set encrypted_password = extensions.crypt('pw', extensions.gen_salt('bf', 4)), email_confirmed_at = now() where id = $1";
    await backend.sql(password, [id]);
    for (const place of places) {
      const role = name === "olga" ? "restaurant_admin" : "waiter";
      const member = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)";
      await backend.sql(member, [id, venues[place], role]);
    }
  }

  // Vite answers with one result or a list of them, and flat() turns both into a list. With write
  // set to false, the code stays in memory and nothing lands on disk.
  const [built] = [
    await build({
      configFile: false,
      logLevel: "error",
      plugins: [
        react(),
        {
          name: "probe-entry",
          // The entry exists as no file: this hook claims its id, and the load hook below hands
          // out PROBE for it. For other ids both answer undefined, which leaves them to Vite.
          resolveId: (id) => (id === ENTRY ? id : undefined),
          load: (id) => (id === ENTRY ? PROBE : undefined),
        },
      ],
      build: { write: false, target: "es2022", rollupOptions: { input: ENTRY } },
    }),
  ].flat();
  if (!built || !("output" in built)) throw new Error("The page was not built");
  for (const file of built.output) {
    if (file.type !== "chunk") continue;
    files.set(`/${file.fileName}`, file.code);
    // The entry alone needs a page around it. Chunks that it imports, at once or later, are
    // fetched by the names stored above.
    if (file.isEntry)
      files.set(
        "/",
        `<div id="root"></div><script type="module" src="/${file.fileName}"></script>`,
      );
  }
  browser = await launchBrowser();
});
afterAll(async () => {
  // When the setup fails halfway, one of these may never have been opened.
  await browser?.close();
  await backend?.close();
});
afterEach(() => page.close());

beforeEach(async () => {
  // A page opened straight from the browser gets a context of its own, so no local or session
  // storage passes from one test to the next.
  page = await browser.newPage();
  page.setDefaultTimeout(30_000);
  const live = {
    url: `${ORIGIN}/backend`,
    key: backend.backend.tokens.sign({ role: "anon" }, 3600),
  };
  // An init script runs before the page's own scripts, and again on each reload, so the settings
  // are there when the client modules load. The function is sent over as text, which is why live
  // is passed as an argument instead of being captured.
  await page.addInitScript((live) => {
    globalThis.DIZODAD = {
      staffLoginDomain: "test.local",
      environments: { live, demo: { url: "", key: "" } },
    };
  }, live);
  // Everything under the made-up origin is answered here, so no server has to listen. Built files
  // come first, and whatever isn't among them goes to the back end.
  await page.route(`${ORIGIN}/**`, async (route) => {
    const request = route.request();
    const { pathname, search } = new URL(request.url());
    // A sign-out that the server doesn't hear of ends at /login, which has to load the same page
    // as the root.
    const file = files.get(pathname === "/login" ? "/" : pathname);
    if (file)
      return route.fulfill({
        body: file,
        contentType: pathname.endsWith(".js") ? "text/javascript" : "text/html",
      });
    // The back end knows nothing of the prefix: a request for /backend/auth/x reaches it as
    // /auth/x, with its query, headers and body.
    const answer = await backend.backend.fetch(
      new Request(`${ORIGIN}${pathname.replace("/backend", "")}${search}`, {
        method: request.method(),
        headers: request.headers(),
        body: request.postData(),
      }),
    );
    // A body can be read once only, and the page still needs it below, hence the clone.
    if (answer.status >= 500) console.error(pathname, answer.status, await answer.clone().text());
    return route.fulfill({
      status: answer.status,
      headers: Object.fromEntries(answer.headers),
      body: await answer.text(),
    });
  });
  await page.goto(ORIGIN);
  // The probe says "Loading" until the provider has looked for an earlier sign-in, so a test that
  // starts after this text doesn't race with that.
  await page.getByText("Signed out").waitFor();
});

/**
 * Uses the page's own client, so the provider learns of it as it would from a login form. Nobody
 * is signed out first: called a second time, it replaces one person with another.
 */
async function signIn(name: string) {
  const error = await page.evaluate(async (name) => {
    const account = { email: `${name}@test.local`, password: "pw" };
    return (await window.supabase.auth.signInWithPassword(account)).error?.message;
  }, name);
  expect(error).toBeUndefined();
}
/**
 * Matches a part of the text too: "Bar olga" finds "Bar olga restaurant_admin sees 1". It fails
 * when the text hasn't appeared within the page's timeout.
 */
const shows = (text: string) => page.getByText(text).waitFor();

test("nothing of the restaurant, person or role before stays on the screen", async () => {
  await signIn("olga");
  await shows("Bar olga restaurant_admin sees 1");
  await page.evaluate((id) => window.app.setRestaurantId(id), venues.Cafe ?? "");
  await shows("Cafe olga restaurant_admin sees 2");
  const colleague = {
    full_name: "Ben",
    username: "ben",
    role: "waiter",
    category: null,
    avatar_url: null,
  };
  const ben = {
    ...colleague,
    user_id: await backend.userId("ben"),
    restaurant_id: venues.Cafe,
    extra_perms: [],
  };
  await page.evaluate((ben) => window.app.unlockTerminal(ben), ben);
  // Ben took over by PIN, but the session is still Olga's. The back end therefore goes on
  // answering with both rows of Cafe, while name and role on the screen are his.
  await shows("Cafe ben waiter sees 2");
  expect(await page.evaluate(() => [window.app.can("pos"), window.app.can("settings")])).toEqual([
    true,
    false,
  ]);
  // Nor does the account's other place belong to him, whatever he arranges there.
  expect(
    await page.evaluate(async () => {
      await window.app.savePreferences({ theme: "dark" });
      return window.app.restaurants.map(({ name }) => name);
    }),
  ).toEqual(["Cafe"]);
  await page.waitForFunction(() => window.app.theme === "dark");
  await page.evaluate(() => window.app.clearSwitchedUser());
  // Ben's dark theme was kept in the page alone. Olga has saved none so far, so the default shows
  // again; a later test saves dark for her, which is why this one counts on running before it.
  await page.waitForFunction(() => window.app.theme === "light");
  await shows("Cafe olga restaurant_admin sees 2");

  // Another tab signs somebody else in. A waiter may not read who else works here.
  const before = await page.evaluate(() => window.seen.length);
  await signIn("ben");
  await shows("Cafe ben waiter sees 1");
  const seen = await page.evaluate(() => window.seen);
  // Each change has to mount the screen anew, or what it remembered of the one before would still
  // be there.
  expect(seen.filter(({ who, opened }) => who !== opened)).toEqual([]);
  // Entries before the second sign-in are left out, since Ben at Olga's terminal rightly had two
  // rows. After it, two rows beside his name would be hers, left over in the cache.
  expect(seen.slice(before).filter(({ who, rows }) => who.includes("ben") && rows === 2)).toEqual(
    [],
  );
});

test("a restaurant opened elsewhere doesn't move this tab away from its own", async () => {
  await signIn("olga");
  // No restaurant is named, because the one that opens depends on what an earlier test saved as
  // her last.
  await shows("olga restaurant_admin");
  // The wait is set up before the click's equivalent below, or a quick answer could be missed.
  // Without it, the save of Bar might reach the back end after that of Cafe and undo it.
  const isSaved = page.waitForResponse("**/save_preferences");
  await page.evaluate((id) => window.app.setRestaurantId(id), venues.Bar ?? "");
  await shows("Bar olga");
  await isSaved;
  // Saves past the provider, as another device would, and then has the profile read again so that
  // this page learns of it.
  const chooseElsewhere = (id = "") =>
    page.evaluate(async (last_restaurant) => {
      await window.supabase.rpc("save_preferences", { p_patch: { last_restaurant } });
      await window.readProfile();
    }, id);
  await chooseElsewhere(venues.Cafe);
  await page.reload();
  await shows("Bar olga");
  // The first time, the reload made the tab's stored restaurant decide. Now the new value arrives
  // in a page that is already open, and must not move it either.
  await chooseElsewhere(venues.Cafe);
  await shows("Bar olga");

  await page.evaluate(() => window.app.signOut());
  await shows("Signed out");
  await signIn("olga");
  // Signing out forgot the tab's restaurant, so the last one saved, Cafe, decides again.
  await shows("Cafe olga");
});

test("an operator supports a restaurant beyond the first thousand, with its head office", async () => {
  await backend.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await backend.userId("ada"),
  ]);
  const [chain] = await backend.sql<{ office: string; outlet: string }>(
    `with office as (
      insert into restaurants (client_id, name, account_type) select id, 'Office', 'franchise_company' from clients returning *
    ) select id as office, gen_random_uuid() as outlet from office`,
  );
  await backend.sql(
    `insert into restaurants (id, client_id, name, account_type, parent_franchise_id)
    select $1, client_id, 'Outlet', 'franchisee', id from restaurants where id = $2`,
    [chain?.outlet, chain?.office],
  );
  // Playwright asks the route added last first, so the full list comes back empty. Outlet and its
  // office can then reach the page only through other requests.
  await page.route(/restaurants\?select=\*&order=name/, (route) => route.fulfill({ json: [] }));
  await signIn("ada");
  await page.waitForFunction(() => window.app.isPlatformAdmin);
  await page.evaluate((id) => window.app.enterSupportMode(id), chain?.outlet ?? "");
  await page.waitForFunction(() => window.app.restaurant?.name === "Outlet");
  expect(await page.evaluate(() => window.app.restaurants.map(({ name }) => name))).toEqual([
    "Office",
    "Outlet",
  ]);
});

test("a sign-out leaves nothing on the terminal for the next person", async () => {
  await signIn("olga");
  await shows("olga restaurant_admin");
  await page.evaluate(async (id) => {
    window.app.setRestaurantId(id);
    await window.app.savePreferences({ theme: "dark" });
    window.app.lockTerminal();
  }, venues.Bar ?? "");
  await shows("Bar olga");
  await page.reload();
  await shows("Bar olga");
  const state = () => page.evaluate(() => [window.app.isTerminalLocked, window.app.theme]);
  // Lock and theme have to outlast a reload, or reloading would be a way round the lock.
  expect(await state()).toEqual([true, "dark"]);
  await page.evaluate(() => window.app.signOut());
  await shows("Signed out");
  // The lock goes with the sign-out, while the page keeps the look it had.
  expect(await state()).toEqual([false, "dark"]);
  expect(
    await page.evaluate(() => Object.keys(localStorage).filter((key) => /pos|auth/.test(key))),
  ).toEqual([]);
});

test("without a connection, signing out still ends the sign-in on this device", async () => {
  await signIn("olga");
  await shows("olga restaurant_admin");
  await page.route(`${ORIGIN}/backend/auth/**`, (route) => route.abort());
  await page.evaluate(() => window.app.signOut());
  await page.waitForURL("**/login");
  expect(await page.evaluate(() => localStorage.getItem("kv-sb-live-auth-v1"))).toBeNull();
  expect(await page.evaluate(() => Object.keys(sessionStorage))).toEqual([]);
});

test("a change on another device makes this one read again, at its own restaurant only", async () => {
  await page.clock.install();
  await signIn("ben");
  await shows("Cafe ben waiter");
  // Marks the records fresh, acts, lets half a second pass on the page's clock and names what was
  // invalidated, sorted so that order doesn't matter. The act is sent as text and can use nothing
  // but what the page has.
  const staleAfter = async (act: () => void) => {
    await page.evaluate(`window.readAll(); (${act})()`);
    await page.clock.runFor(500);
    return page.evaluate(() => window.stale.sort().join());
  };

  expect(await page.evaluate(() => window.channels.at(-1)?.name)).toBe(`rest:${venues.Cafe}`);
  expect(await staleAfter(() => window.channels.at(-1)?.changes.order_items?.())).toBe(
    "kds,order,orders",
  );
  expect(await staleAfter(() => window.channels.at(-1)?.changes.menu_items?.())).toBe("menu");

  // The channel stays broken from here on: within five seconds the page reads again by itself, and
  // once it is hidden, ten seconds pass without a read.
  await staleAfter(() => window.channels.at(-1)?.status("CHANNEL_ERROR"));
  await page.clock.runFor(5000);
  expect(await page.evaluate(() => window.stale.includes("kds"))).toBe(true);
  await staleAfter(() => Object.defineProperty(document, "visibilityState", { value: "hidden" }));
  await page.clock.runFor(10_000);
  expect(await page.evaluate(() => window.stale)).toEqual([]);

  await page.evaluate(() => window.app.signOut());
  await shows("Signed out");
  expect(await page.evaluate(() => window.channels.filter(({ isOpen }) => isOpen))).toEqual([]);
  // A message that comes in late on the closed channel must not set off any reading.
  expect(await staleAfter(() => window.channels.at(-1)?.changes.orders?.())).toBe("");
});
