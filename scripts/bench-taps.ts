import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { launchBrowser } from "../e2e/browser";
import { endHost, runHost } from "../host/testing";
import { enterOrder, PASSWORD, signInTill } from "./bench-boards";

declare global {
  interface Window {
    /** How long after the finger came down the dish stood on the bill. */
    tapShown: Promise<number>;
  }
}

const DISHES = 400;
const OPEN_ORDERS = 300;
const TAPS = Number(process.env.BENCH_TAPS ?? 100);
/** As much slower as a cheap tablet is than this computer. */
const SLOWER = 4;

/**
 * A waiter taps dishes on a cheap tablet, with a large menu and a full house, at rest and while three orders a second come
 * in: how long after the finger came down does each dish stand on the bill?
 */
export async function benchTaps(): Promise<void> {
  const folder = await mkdtemp(join(tmpdir(), "bench-taps-"));
  const passwords = { ADMIN_PASSWORD: PASSWORD, DEMO_PASSWORD: PASSWORD };
  const host = await runHost({ DATA_DIR: folder, ...passwords });
  const browser = await launchBrowser();
  try {
    const house = await fillHouse(host.address);
    const context = await browser.newContext({
      baseURL: host.address,
      viewport: { width: 1024, height: 768 },
      hasTouch: true,
    });
    const page = await context.newPage();
    await openOrder(page, house.order);
    const session = await context.newCDPSession(page);
    await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWER });

    const rows = [{ when: "at rest", ...(await tapDishes(page)) }];
    const rush = setInterval(() => house.addOrder().catch(console.error), 333);
    rows.push({ when: "in a rush", ...(await tapDishes(page)) });
    clearInterval(rush);
    console.log(`${TAPS} taps on a tablet ${SLOWER} times slower: from the finger to the bill`);
    console.table(rows);
  } finally {
    await browser.close();
    await endHost(host);
    await rm(folder, { recursive: true });
  }
}

async function fillHouse(address: string) {
  const manager = await signInTill(address, "demo.manager");
  const waiter = await signInTill(address, "demo.waiter");
  const { data: known } = await manager
    .from("menu_items")
    .select("*, restaurants!inner(name)")
    .eq("restaurants.name", "Marigold Kitchen")
    .not("image_path", "is", null)
    .throwOnError();
  const [{ restaurant_id, station }] = known as [(typeof known)[number]];
  // The first on the menu.
  const { data: category } = await manager
    .from("menu_categories")
    .insert({ restaurant_id, name: "À la carte", sort_order: -1 })
    .select("id")
    .single()
    .throwOnError();
  const menu = Array.from({ length: DISHES }, (_, n) => {
    const { image_path, description, diet_labels } = known[n % known.length] as (typeof known)[0];
    return {
      ...{ restaurant_id, category_id: category.id, station, image_path, description, diet_labels },
      name: `Plate ${n + 1}`,
      price: 100 + n,
    };
  });
  const { data: dishes } = await manager
    .from("menu_items")
    .insert(menu)
    .select("id")
    .throwOnError();
  const { data: tables } = await manager
    .from("dining_tables")
    .select("id, label, restaurant_id")
    .eq("restaurant_id", restaurant_id)
    .throwOnError();
  let count = 0;
  const addOrder = () => {
    const table = { ...(tables[0] as (typeof tables)[number]), id: null as never };
    return enterOrder(waiter, table, [dishes[count++ % DISHES] as { id: string }]);
  };
  for (let n = 0; n < OPEN_ORDERS; n += 10) await Promise.all(Array.from({ length: 10 }, addOrder));
  return { addOrder, order: await addOrder() };
}

async function openOrder(page: Page, order: string) {
  await page.goto("/internal-demo");
  await page.getByLabel(/username/i).fill("demo.waiter");
  await page.getByLabel("Password", { exact: true }).fill(PASSWORD);
  await page.getByRole("button", { name: /sign in/i }).click();
  await page.waitForURL((url) => !url.pathname.endsWith("/internal-demo"));
  await page.goto(`/pos/${order}`);
  await page
    .getByRole("button", { name: /^Plate 1\b/ })
    .first()
    .waitFor();
}

/** Each tap on another dish, a new line on the bill. */
async function tapDishes(page: Page) {
  const delays: number[] = [];
  for (let tap = 0; tap < TAPS; tap++) {
    const dish = page.getByRole("button", { name: /^Plate \d/ }).nth((tap * 7) % 40);
    await dish.scrollIntoViewIfNeeded();
    // Who taps at once where something else has just lain is taken for hurried.
    await page.waitForTimeout(700);
    const box = await dish.boundingBox();
    if (!box) continue;
    // First of all the page listens: on a busy one the finger could be there before.
    await page.evaluate(() => {
      window.tapShown = new Promise<number>((resolve, reject) => {
        setTimeout(reject, 10_000, new Error("A tap hasn't come to the bill"));
        let downAt = 0;
        addEventListener("pointerdown", ({ timeStamp }) => (downAt = timeStamp), {
          capture: true,
          once: true,
        });
        const bill = document.querySelector("[aria-label='Current order'] ul") as Element;
        const before = bill.textContent;
        const watch = new MutationObserver(() => {
          if (!downAt || bill.textContent === before) return;
          watch.disconnect();
          // Drawn is what the frame after has painted.
          requestAnimationFrame(() => {
            const { port1, port2 } = new MessageChannel();
            port1.onmessage = () => resolve(performance.now() - downAt);
            port2.postMessage(null);
          });
        });
        watch.observe(bill, { subtree: true, childList: true, characterData: true });
      });
    });
    await page.touchscreen.tap(box.x + box.width / 2, box.y + box.height / 2);
    delays.push(await page.evaluate(() => window.tapShown));
  }
  delays.sort((a, b) => a - b);
  const at = (part: number) => Math.round(delays[Math.floor(delays.length * part)] ?? Number.NaN);
  return { "median ms": at(0.5), "95 of 100 ms": at(0.95), "slowest ms": at(0.999) };
}
