/*
 * Follows parties and finished dishes across devices that show the same floor. What one device
 * does is awaited on the other without a reload, and one journey cuts the reads to make two
 * devices disagree. The phone journeys measure positions on the screen, to show that nothing jumps
 * while somebody taps. Where a second screen isn't needed, orders are made ready through a client
 * in the background.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn, tap } from "./journey";
import { orderFromTill } from "./order-from-till";

/** A table that shows its party. That arrives a moment after the table's colour. */
const takenTable = (device: Page, label: number) =>
  device
    .getByRole("button", { name: `Table ${label}, Occupied` })
    .and(device.locator("[aria-haspopup]"));

journey(
  "a host seats a waiting party, and a waiter sees it and moves it on",
  async ({ page, openDevice }) => {
    const waiter = await openDevice({ viewport: { width: 1280, height: 720 } });
    await Promise.all([signIn(page, "demo.manager"), signIn(waiter, "demo.waiter")]);
    await Promise.all([page.goto("/floor"), waiter.goto("/floor")]);
    const free = waiter.getByRole("button", { name: "Table 1, Free" });
    await free.waitFor();

    const list = page.getByRole("region", { name: "Floor Waiting List" });
    const party = list.getByRole("article").first();
    // Read before seating, since the party then leaves the list. The name is what the party is
    // recognised by on the other device and after the move.
    const name = (await party.locator("strong").innerText()).trim();
    await party.getByRole("button", { name: /Seat Table/ }).click();
    await page.getByRole("button", { name: "Table 1, Free" }).click();
    // The next party moves up to the first place, so waiting for the first article itself to
    // vanish could take forever. With the name added, the wait ends as soon as somebody else
    // stands there.
    await party.filter({ hasText: name }).waitFor({ state: "detached" });

    // The other device follows by itself.
    await takenTable(waiter, 1).click();
    const parties = waiter.getByRole("dialog", { name: "Parties at table 1" });
    expect(await parties.innerText()).toContain(name);
    await parties.getByRole("button", { name: /Move/ }).click();
    await waiter.getByRole("button", { name: /^Next/ }).click();
    await waiter.getByRole("button", { name: /^Table 11,/ }).click();
    await waiter.getByRole("button", { name: /Confirm Move/ }).click();

    // The move has to free the old table on the host's screen as well.
    await page.getByRole("button", { name: "Table 1, Free" }).waitFor();
    await takenTable(page, 11).click();
    await page.getByRole("button", { name: new RegExp(`#\\d+ · ${name}`) }).click();
    await page.waitForURL(/\/pos\/[\w-]{36}$/);
  },
);

journey(
  "the later of two who seat one free table is offered the first one's order",
  async ({ page, openDevice }) => {
    const waiter = await openDevice({ viewport: { width: 390, height: 664 }, hasTouch: true });
    await Promise.all([signIn(page, "demo.manager"), signIn(waiter, "demo.waiter")]);
    await Promise.all([page.goto("/pos"), waiter.goto("/floor")]);
    const free = waiter.getByRole("button", { name: "Table 1, Free" });
    await free.waitFor();
    const newOrder = page.getByRole("dialog");
    await newOrder.getByRole("button", { name: /Dine/ }).click();
    // The dialog must have its tables before the reads are cut, or there would be nothing to
    // choose.
    await newOrder.getByRole("button", { name: /^Table 1,/ }).waitFor();
    // From here on both devices show the table as it was.
    for (const device of [page, waiter]) {
      // Reads of orders and tables fail while writes still pass. Neither device can learn that the
      // table is taken until it tries to seat somebody.
      await device.route(/rest\/v1\/(orders|dining_tables)\?/, (route) =>
        route.request().method() === "GET" ? route.abort() : route.continue(),
      );
    }

    await tap(free);
    await tap(waiter.getByRole("button", { name: /Guests & Open POS/ }));
    await waiter.waitForURL(/\/pos\/.+/);
    // The waiter already has an order open, so this device is surely the later one.
    await newOrder.getByRole("button", { name: /^Table 1,/ }).click();
    await page.getByRole("dialog", { name: "Table 1 is taken" }).waitFor();
    await page.getByRole("button", { name: /^Open order #/ }).click();
    // The same address on both devices means the same order.
    await page.waitForURL(waiter.url());
  },
);

journey("no table moves on a phone when food gets ready or is served", async ({ openDevice }) => {
  const page = await openDevice({ viewport: { width: 390, height: 664 }, hasTouch: true });
  await signIn(page, "demo.waiter");
  await page.goto("/floor");
  const table = page.getByRole("button", { name: /^Table 4,/ });
  const before = await table.boundingBox();
  // A missing box counts as 0 and fails the check. The smaller side decides, so a table of 120 by
  // 40 would fail too.
  expect(Math.min(before?.width ?? 0, before?.height ?? 0)).toBeGreaterThanOrEqual(44);
  expect(before?.y).toBeLessThan(664 / 2);

  const served = page.getByRole("button", { name: "Mark served" });
  await served.first().waitFor();
  // The position was measured before waiting for the first button, so a notice that pushes the
  // table down as it arrives is noticed.
  expect(await table.boundingBox()).toEqual(before);
  // Each tap must lower the number before the next one follows. With 3 buttons the count has to
  // fall below 3, then below 2, then below 1.
  for (let waiting = await served.count(); waiting > 0; waiting--) {
    await tap(served.first());
    await expect.poll(() => served.count()).toBeLessThan(waiting);
    expect(await table.boundingBox()).toEqual(before);
  }
});

journey(
  "what waits for a waiter keeps its place on his phone, and he knows how much more there is",
  async ({ openDevice, address }) => {
    const page = await openDevice({ viewport: { width: 390, height: 664 }, hasTouch: true });
    await signIn(page, "demo.waiter");
    await page.goto("/floor");
    const kitchen = await signInBehindTheScenes(address, "demo.waiter");
    /** One more party at a table has its food ready. */
    const getReady = async (label: string) => {
      const tables = kitchen.from("dining_tables").select("id").eq("label", label).limit(1);
      // single() fails unless there is exactly one row, so the limit above is needed in case a
      // label is used more than once.
      const { data: table } = await tables.single().throwOnError();
      const party = { channel: "dine_in", table_id: table.id, meta: { is_split_group: true } };
      const order = await orderFromTill(address, party);
      const ready = { p_order_id: order.id, p_status: "ready" };
      await kitchen.rpc("set_order_items_status", ready).throwOnError();
    };
    /** From top to bottom. */
    const messages = async () => {
      // The notices are sorted by where they stand on the screen, because their order in the
      // document need not be what the waiter sees.
      const boxes = await page.locator("[data-notice]").evaluateAll((notices) =>
        notices.map((notice) => ({
          top: notice.getBoundingClientRect().top,
          text: notice.querySelector("strong")?.textContent ?? "",
        })),
      );
      return boxes.sort((a, b) => a.top - b.top).map(({ text }) => text);
    };
    // Some notices must be there before the first count, or those that were already due would seem
    // to arrive later.
    await page.getByRole("button", { name: "Done" }).first().waitFor();
    await getReady("2");
    // textContent joins neighbouring elements without a space, hence "Table 2T2".
    await expect.poll(messages).toContain("Table 2T2");
    const before = await messages();
    for (const label of ["3", "4"]) {
      await getReady(label);
      await expect.poll(async () => (await messages()).at(-1)).toBe(`Table ${label}T${label}`);
    }
    // Without the two newest, the list must be the same as before and in the same order, so new
    // messages are added below and push nothing away.
    expect((await messages()).slice(0, -2)).toEqual(before);
    await page.getByText(`▾ ${before.length} more`).waitFor();
  },
);
