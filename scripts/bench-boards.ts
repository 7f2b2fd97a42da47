/*
 * Measures how long an order takes from sending to its showing on five screens, on a host that
 * lives in a temporary folder. A waiter's client sends the orders over the API, while an observer
 * inside each page notes when a table's label first appears. The two times are matched by label,
 * and both come from the clock of this machine. Tables must exist and each page must be observed
 * before the first order goes out. The sign-in and order helpers are exported for use elsewhere.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import type { Browser } from "playwright-core";
import type { Database } from "../backend/schema";
import type { Deployment } from "../client/core/backend/deployment";
import { launchBrowser } from "../e2e/browser";
import { endHost, runHost } from "../host/testing";

/**
 * The host is started with it and each sign-in uses it, so both sides have to take it from here.
 */
export const PASSWORD = "only-for-tests";
/**
 * The most dishes in an order; fewer are ordered if fewer match the query.
 */
const LINES = 4;

type Till = SupabaseClient<Database>;
type Table = { id: string; label: string; restaurant_id: string };
/** A screen and how it shows that the kitchen has a table's order. */
type Screen = { name: string; account: string; path: string; shows: string };

/**
 * `shows` has to match only once the order has arrived, not when the table merely exists: the
 * floor lists its tables beforehand, so there the status is part of the selector.
 */
const SCREENS: Screen[] = [
  ...["kitchen 1", "kitchen 2", "kitchen 3"].map((name) => ({
    name,
    account: "demo.kitchen",
    path: "/kds?station=all",
    shows: ".kv-list-row",
  })),
  { name: "floor", account: "demo.manager", path: "/floor", shows: "[data-status=food_pending]" },
  { name: "till", account: "demo.cashier", path: "/pos", shows: "[role=tab]:has(.bg-amber-500)" },
];

/**
 * A full house orders at once: how long after a waiter's tap on "Send" does each order stand on the
 * screens of the kitchen, the floor and the till? They are real pages in real browsers.
 */
export async function benchBoards(): Promise<void> {
  const folder = await mkdtemp(join(tmpdir(), "bench-boards-"));
  const passwords = { ADMIN_PASSWORD: PASSWORD, DEMO_PASSWORD: PASSWORD };
  const host = await runHost({ DATA_DIR: folder, ...passwords });
  try {
    await rushHour(host.address, 50, 4);
  } finally {
    await endHost(host);
    await rm(folder, { recursive: true });
  }
}

async function rushHour(address: string, orders: number, seconds: number) {
  // Filled one by one, so that `finally` also closes those already open when a later launch fails.
  const browsers: Browser[] = [];
  try {
    // The tables come before the screens open, so that adding them is not part of what is
    // measured.
    const tables = await addTables(await signInTill(address, "demo.manager"), orders);
    // A browser each, as they stand on devices of their own: of several windows it favours the front one.
    for (const _ of SCREENS) browsers.push(await launchBrowser());
    const pages = await Promise.all(
      SCREENS.map((screen, place) => openScreen(browsers[place] as Browser, address, screen)),
    );
    const waiter = await signInTill(address, "demo.waiter");
    const { data: dishes } = await waiter
      .from("menu_items")
      .select("id")
      .eq("restaurant_id", tables[0]?.restaurant_id ?? "")
      .eq("available", true)
      .is("stock_qty", null)
      .limit(LINES)
      .throwOnError();

    // Opening the pages has already cost reads. They are noted here and subtracted below, which
    // leaves those that the orders caused.
    const reads = pages.map(({ countReads }) => countReads());
    const sentAt = new Map<string, number>();
    await Promise.all(
      tables.map(async (table, place) => {
        // Spreads the orders evenly: 50 in 4 seconds start 80 ms apart, the last at 3920 ms.
        await sleep((place * seconds * 1000) / orders);
        const order = await enterOrder(waiter, table, dishes);
        // Taken after the order is entered but before the call, so the delay includes the sending
        // itself and not the typing in.
        sentAt.set(table.label, Date.now());
        await waiter.rpc("send_to_kitchen", { p_order: order }).throwOnError();
      }),
    );
    const rows = await Promise.all(
      pages.map(async ({ name, page, countReads }, place) => {
        // Waits until the page has seen as many labels as there are orders. A screen that misses
        // one makes this throw at the browser library's time limit, and no table is printed.
        await page.waitForFunction((count) => window.shownAt.size >= count, orders);
        // The entries leave the page as plain pairs and become a map again here.
        const shownAt = new Map(await page.evaluate(() => [...window.shownAt]));
        const delays = [...sentAt].map(([label, at]) => (shownAt.get(label) ?? Number.NaN) - at);
        delays.sort((a, b) => a - b);
        // With 50 sorted delays the median is the one at index 25, the upper of the two in the
        // middle.
        return {
          screen: name,
          "median ms": delays[Math.floor(orders / 2)],
          "slowest ms": delays.at(-1),
          "within a second": `${delays.filter((delay) => delay <= 1000).length} of ${orders}`,
          reads: countReads() - (reads[place] ?? 0),
        };
      }),
    );
    console.log(`${orders} orders in ${seconds} s: from "Send" to every screen`);
    console.table(rows);
  } finally {
    await Promise.all(browsers.map((browser) => browser.close()));
  }
}

/**
 * The functions given to `evaluate` run in the page but are type-checked here, so the page's extra
 * field must be declared.
 */
declare global {
  interface Window {
    /** When each table's order came into view. */
    shownAt: Map<string, number>;
  }
}

const sleep = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/**
 * Takes the backend's address and key from the script that the host serves to its own pages.
 * Everything from the first brace to the last is read as JSON; without braces the parsing throws.
 */
export async function signInTill(address: string, username: string): Promise<Till> {
  const script = await (await fetch(`${address}/config.js`)).text();
  const { environments }: Deployment = JSON.parse(script.match(/\{.*\}/s)?.[0] ?? "");
  const { url, key } = environments.demo;
  // The address in the settings may be relative to the host or complete; `URL` resolves both.
  const till = createClient<Database>(new URL(url, address).href, key, {
    auth: { persistSession: false },
  });
  const account = { email: `${username}@dizodad.local`, password: PASSWORD };
  const { error } = await till.auth.signInWithPassword(account);
  // A refused sign-in comes back as a value, so it has to be thrown here.
  if (error) throw error;
  return till;
}

/** The demo's restaurant grows by a hall, with a table for each order. */
async function addTables(manager: Till, count: number): Promise<Table[]> {
  // The inner join makes the filter on the restaurant's name drop plans of other restaurants.
  // `single` throws when no plan is left.
  const { data: plan } = await manager
    .from("floor_plans")
    .select("id, restaurant_id, restaurants!inner(name)")
    .eq("restaurants.name", "Marigold Kitchen")
    .order("sort_order")
    .limit(1)
    .single()
    .throwOnError();
  const { id: floor_plan_id, restaurant_id } = plan;
  // The closing "b" marks where the number ends. Without it, "Hall1" followed by a "2" in a
  // screen's text would read as "Hall12".
  const labels = Array.from({ length: count }, (_, n) => `Hall${n + 1}b`);
  // Ten tables to a row, 120 apart: the one with n = 23 stands at x 360, y 1140.
  const { data } = await manager
    .from("dining_tables")
    .insert(
      labels.map((label, n) => ({
        label,
        floor_plan_id,
        restaurant_id,
        x: (n % 10) * 120,
        y: 900 + Math.floor(n / 10) * 120,
      })),
    )
    .select("id, label, restaurant_id")
    .throwOnError();
  return data;
}

export async function enterOrder(
  waiter: Till,
  table: Table,
  dishes: { id: string }[],
): Promise<string> {
  const { restaurant_id, id: table_id } = table;
  const { data: order } = await waiter
    .from("orders")
    .insert({ restaurant_id, table_id })
    .select("id")
    .single()
    .throwOnError();
  await waiter
    .from("order_items")
    .insert(dishes.map(({ id }) => ({ restaurant_id, order_id: order.id, menu_item_id: id })))
    .throwOnError();
  return order.id;
}

/**
 * Signs in through the page itself and returns once the observer runs, so orders may be sent as
 * soon as this resolves.
 */
async function openScreen(browser: Browser, address: string, screen: Screen) {
  const context = await browser.newContext({
    baseURL: address,
    viewport: { width: 1920, height: 1080 },
  });
  const page = await context.newPage();
  let reads = 0;
  page.on("request", (request) => {
    if (request.url().includes("/rest/v1/")) reads += 1;
  });
  await page.goto("/internal-demo");
  await page.getByLabel(/username/i).fill(screen.account);
  await page.getByLabel("Password", { exact: true }).fill(PASSWORD);
  await page.getByRole("button", { name: /sign in/i }).click();
  await page.waitForURL((url) => !url.pathname.endsWith("/internal-demo"));
  await page.goto(screen.path);
  // Orders sent before the page says "Live" might be measured against a screen that isn't
  // following changes yet.
  await page.getByText("Live", { exact: true }).waitFor();
  // As cooks do: the first chime would hold the page up while the sound output opens.
  const sound = page.getByRole("button", { name: "Sound", exact: true });
  if (screen.path.startsWith("/kds")) await sound.or(page.getByText("Enable sound")).click();
  // This function is carried over into the page and can't see variables of this file, so the
  // selector is passed as an argument.
  await page.evaluate((selector) => {
    window.shownAt = new Map();
    // Each change searches the whole page again, but only a label's first sighting is kept.
    // Attributes are watched too, because a table can start to match by a new status or class
    // alone.
    new MutationObserver(() => {
      for (const place of document.querySelectorAll(selector)) {
        const label = /Hall\d+b/.exec(place.textContent ?? "")?.[0];
        if (label && !window.shownAt.has(label)) window.shownAt.set(label, Date.now());
      }
    }).observe(document, {
      subtree: true,
      childList: true,
      attributes: true,
      characterData: true,
    });
  }, screen.shows);
  return { name: screen.name, page, countReads: () => reads };
}
