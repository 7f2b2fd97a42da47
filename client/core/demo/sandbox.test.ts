/*
 * Runs the demo's modules in a real browser, against a page served from memory, to check how tabs
 * share a demo, reload it, outlive one another and end it. Before the tests, a small database is
 * packed into images, the modules are bundled and a local server hands both out. Each test gets a
 * browser context of its own, and its tabs find the modules at globalThis.demo. The short helpers
 * run their callbacks inside such a tab and bring back plain values to compare.
 */
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import type { Browser, BrowserContext, Page } from "playwright-core";
import { build, type Rolldown } from "vite";
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { openImage } from "../../../backend/embedded";
import { ENGINE_FILES, packImage, readEngineFiles, takeImage } from "../../../backend/image";
import { emptyDatabase } from "../../../database/empty";
import { launchBrowser } from "../../../e2e/browser";

const ENTRY = "virtual:demo";
/**
 * The listener is added as the page loads, before a test can act, so ended() also counts an event
 * that comes during loading.
 */
const SCRIPT = `
  import * as sandbox from "/client/core/demo/sandbox.ts";
  import { supabase } from "/client/core/backend/supabase.ts";
  import { guestClient } from "/client/core/backend/guest-client.ts";
  let ended = 0;
  addEventListener(sandbox.PUBLIC_DEMO_SESSION_ENDED_EVENT, () => { ended += 1; });
  globalThis.demo = { ...sandbox, supabase, guestClient, ended: () => ended };
`;

// Each opens a database or two, which takes its time on a busy machine.
vi.setConfig({ testTimeout: 120_000 });

let browser: Browser;
let server: Server;
let context: BrowserContext;
let origin: string;
/**
 * Addresses that a test's tabs asked for outside the page's own origin; the first test expects
 * none.
 */
let strangers: string[];

beforeAll(async () => {
  const files = new Map<string, { body: string | Uint8Array; type: string }>();
  for (const [name, body] of Object.entries(await makeImages())) {
    files.set(`/demo-database/${name}.data`, { body, type: "" });
  }
  // A build gives one output or an array of them; wrapping it and flattening makes both cases a
  // list, of which the first is used.
  const [built] = [
    await build({
      configFile: false,
      logLevel: "error",
      publicDir: false,
      worker: { format: "es" },
      plugins: [
        {
          name: "demo-entry",
          // Undefined leaves every other module to Vite's own resolving; only the entry has no
          // file behind it.
          resolveId: (id) => (id === ENTRY ? id : undefined),
          load: (id) => (id === ENTRY ? SCRIPT : undefined),
        },
      ],
      build: { write: false, target: "es2022", rollupOptions: { input: ENTRY } },
    }),
  ].flat() as Rolldown.RolldownOutput[];
  for (const file of built?.output ?? []) {
    const isScript = file.fileName.endsWith(".js");
    // Browsers compile WebAssembly from a stream only if it comes as application/wasm, and module
    // scripts need a JavaScript type.
    const type = isScript
      ? "text/javascript"
      : file.fileName.endsWith(".wasm")
        ? "application/wasm"
        : "";
    files.set(`/${file.fileName}`, { body: file.type === "chunk" ? file.code : file.source, type });
  }
  const page = `<!doctype html><title>Demo</title><script type="module" src="/${built?.output[0].fileName}"></script>`;
  server = createServer(({ url = "" }, response) => {
    // A path without a file gets the page, so /demo and /floor both load the same script. A wrong
    // file name therefore shows up as HTML with status 200, not as a 404.
    const file = files.get(url) ?? { body: page, type: "text/html" };
    response.setHeader("content-type", file.type || "application/octet-stream").end(file.body);
  });
  // Port 0 lets the system pick a free one, which can be read only once the server listens.
  await new Promise<void>((ready) => server.listen(0, "127.0.0.1", ready));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  browser = await launchBrowser();
});

afterAll(async () => {
  // Either may be unset if the preparation failed halfway.
  await browser?.close();
  server?.close();
});

/**
 * Fills an empty database with one restaurant, two users and one floor plan, then packs it twice
 * over: the engine's files by themselves, and the data with its description. The names returned
 * become paths, such as /demo-database/engine.data.
 */
async function makeImages() {
  const { engine } = await openImage((await emptyDatabase()).files);
  // The memberships pair every user with every restaurant: two users and one restaurant give two
  // rows. A single restaurant and a single floor plan are also what the helpers' single() calls
  // rely on, as it fails on any other number of rows.
  await engine.exec(`
    insert into clients (name) values ('Corner');
    insert into restaurants (client_id, name, timezone) select id, 'Corner', 'Asia/Kolkata' from clients;
    insert into auth.users (email, raw_user_meta_data)
      select name || '@demo.local', jsonb_build_object('username', name) from unnest(array['demo.owner', 'demo.waiter']) name;
    insert into memberships (user_id, restaurant_id, role)
      select u.id, r.id, 'restaurant_admin' from auth.users u, restaurants r;
    insert into floor_plans (restaurant_id, name) select id, 'Main' from restaurants;`);
  const about = {
    id: "test",
    builtAt: new Date().toISOString(),
    defaultGuestQrToken: "demo-local-1",
  };
  const engineFiles = new Map([[ENGINE_FILES, readEngineFiles(engine)]]);
  return {
    engine: packImage({ about: {}, files: engineFiles }),
    image: packImage(await takeImage(engine, about)),
  };
}

/** The page's own modules, as the script above hands them out. */
type Demo = typeof import("./sandbox") &
  typeof import("../backend/supabase") & { ended: () => number };
declare const demo: Demo;

/**
 * Listens for requests before going to the page, so that the very first ones count too, and
 * returns once the script has handed out its modules.
 */
async function openTab(path = "/demo"): Promise<Page> {
  const page = await context.newPage();
  page.on("request", (request) => {
    // Blob and data addresses are answered inside the browser and reach no server.
    if (!/^(blob|data):/.test(request.url()) && !request.url().startsWith(origin))
      strangers.push(request.url());
  });
  await page.goto(origin + path);
  await page.waitForFunction(() => "demo" in globalThis);
  return page;
}

/**
 * The callback is sent to the page as text and can't see the test's variables, so the name travels
 * as an argument.
 */
const start = (page: Page, username: string) =>
  page.evaluate((name) => demo.startDemoPersona(name), username);
/**
 * Gives undefined when the row went in, otherwise the error's message.
 */
const addTable = (page: Page, label: string) =>
  page.evaluate(async (name) => {
    const { data: plan } = await demo.supabase
      .from("floor_plans")
      .select("id, restaurant_id")
      .single();
    const table = {
      restaurant_id: plan?.restaurant_id ?? "",
      floor_plan_id: plan?.id ?? "",
      label: name,
    };
    return (await demo.supabase.from("dining_tables").insert(table)).error?.message;
  }, label);
const tables = (page: Page) =>
  page.evaluate(async () => {
    const { data, error } = await demo.supabase
      .from("dining_tables")
      .select("label")
      .order("label");
    // On an error data is null, so the message comes back in place of the labels; the first test
    // recognises an ended session by it.
    return data?.map(({ label }) => label) ?? error?.message;
  });
const restaurantOf = (page: Page) =>
  page.evaluate(
    async () => (await demo.supabase.from("restaurants").select("id").single()).data?.id,
  );
const person = (page: Page) =>
  page.evaluate(async () => (await demo.supabase.auth.getSession()).data.session?.user.email);

beforeEach(async () => {
  strangers = [];
  // A new context starts with empty storage, so no test finds the demo of the one before.
  context = await browser.newContext();
});
afterEach(() => context.close());

test("tabs share the demo, each with its own role, until one of them ends it", async () => {
  const till = await openTab();
  expect(await start(till, "demo.owner")).toEqual({ defaultGuestQrToken: "demo-local-1" });
  // An unknown role returns before any sign-in changes, so the owner can still add a table on the
  // next line.
  expect(await start(till, "nobody")).toEqual({ error: "This demo role is not available." });
  expect(await addTable(till, "T1")).toBeUndefined();

  const floor = await openTab("/floor");
  // The second tab chose no role yet and begins with the first one's sign-in. Its own choice on
  // the next line must leave the till's alone, which is checked further down.
  expect(await person(floor)).toBe("demo.owner@demo.local");
  await start(floor, "demo.waiter");
  expect(await tables(floor)).toEqual(["T1"]);
  // Not awaited here: the promise resolves only with the insert that follows below, and waiting
  // now would block the test.
  const rings = till.evaluate(
    () =>
      new Promise((resolve) => {
        const change = { event: "INSERT", schema: "public", table: "dining_tables" } as const;
        demo.supabase
          .channel("tables")
          .on("postgres_changes", change, ({ new: row }) => resolve(row.label))
          .subscribe((status) => document.body.append(status));
      }),
  );
  // The subscription writes its status into the page. A row inserted before it reads SUBSCRIBED
  // could go unheard.
  await till.getByText("SUBSCRIBED").waitFor();
  await addTable(floor, "T2");
  expect(await rings).toBe("T2");
  expect([await tables(till), await person(till)]).toEqual([["T1", "T2"], "demo.owner@demo.local"]);

  await till.evaluate(() => demo.resetPublicDemo());
  expect([await tables(till), await person(till)]).toEqual([[], "demo.owner@demo.local"]);

  await till.evaluate(() => demo.endPublicDemoSession());
  // The other tab hears of the end through the event; the tab that ended the demo gets none.
  await floor.waitForFunction(() => demo.ended() === 1);
  expect(await till.evaluate(() => demo.ended())).toBe(0);
  expect(await tables(floor)).toBe("This demo session has ended");
  expect(strangers).toEqual([]);
});

test("a reload finds the demo as it was, as often as one likes", async () => {
  const page = await openTab();
  await start(page, "demo.owner");
  const picture = `${await restaurantOf(page)}/soup.png`;
  const { error } = await page.evaluate((path) => {
    const soup = new Blob(["soup"], { type: "image/png" });
    return demo.supabase.storage.from("menu-images").upload(path, soup);
  }, picture);
  expect(error).toBeNull();
  // T1 is written before the first reload and T2 between the two, so the second round shows that a
  // demo found again still keeps what is added.
  for (const label of ["T1", "T2"]) {
    expect(await addTable(page, label)).toBeUndefined();
    await page.reload();
    await page.waitForFunction(() => "demo" in globalThis);
  }
  expect(await tables(page)).toEqual(["T1", "T2"]);
  expect(await person(page)).toBe("demo.owner@demo.local");
  const address = await page.evaluate(
    (path) => demo.publicDemoMediaUrl("menu-images", path),
    picture,
  );
  // The picture comes back as its own bytes in the address: "soup" is c291cA== in base64.
  expect(address).toBe(`data:image/png;base64,${btoa("soup")}`);
});

test("a tab carries on when the tab that began the demo closes, also without shared workers", async () => {
  // Runs ahead of the page's scripts in every tab opened from here on, so openSharedWorker returns
  // undefined and the workers have to settle by lock who serves.
  await context.addInitScript("delete globalThis.SharedWorker");
  const first = await openTab();
  await start(first, "demo.owner");
  const second = await openTab("/floor");
  await addTable(second, "T1");
  // The lock goes to a waiting worker once its holder is gone, and that one must still find T1.
  await first.close();
  expect(await tables(second)).toEqual(["T1"]);
});

test("when its time is up, the data is gone and the page hears of it", async () => {
  const page = await openTab();
  await start(page, "demo.owner");
  await addTable(page, "T1");
  await page.evaluate(() => {
    const session = JSON.parse(localStorage.getItem("dizodad.demo-session") ?? "{}");
    // Three hours are 10,800,000 ms, exactly the greatest age. hasEnded counts a limit as over
    // once it is reached, so the next load finds the demo ended.
    session.startedAt -= 3 * 60 * 60_000;
    localStorage.setItem("dizodad.demo-session", JSON.stringify(session));
  });
  await page.reload();
  await page.waitForFunction(() => "demo" in globalThis && demo.ended() === 1);
  await start(page, "demo.owner");
  expect(await tables(page)).toEqual([]);
});
