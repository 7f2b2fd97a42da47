/*
 * Edits a floor plan on one device and watches on a waiter's device what arrives there. The
 * table's position before the first edit is the measure for each later move, undo included. At the
 * end, saves are held back and one deletion is refused, to show that the other edits of that
 * moment still get through.
 */
import type { Locator } from "playwright-core";
import { expect } from "vitest";
import { journey, signIn } from "./journey";

/**
 * Drags from the middle of the element by a distance in pixels. An element that isn't visible has
 * no box, and the error then says so instead of letting the mouse press somewhere else.
 */
async function drag(thing: Locator, right: number, down: number) {
  const box = await thing.boundingBox();
  if (!box) throw new Error("There is nothing to drag");
  const { mouse } = thing.page();
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await mouse.move(x, y);
  await mouse.down();
  // Several steps send several move events, as a hand would, rather than one jump.
  await mouse.move(x + right, y + down, { steps: 5 });
  await mouse.up();
}

journey(
  "the owner rearranges a room in service, and a waiter's tablet follows",
  async ({ page, openDevice }) => {
    const waiter = await openDevice({ viewport: { width: 1280, height: 720 } });
    await Promise.all([signIn(page, "demo.manager"), signIn(waiter, "demo.waiter")]);
    await Promise.all([page.goto("/floor"), waiter.goto("/floor")]);
    const seen = waiter.getByRole("button", { name: /^Table 2,/ });
    await seen.waitFor();
    expect(await waiter.getByRole("button", { name: /Edit layout/ }).count()).toBe(0);
    const before = await seen.boundingBox();

    await page.getByRole("button", { name: /Edit layout/ }).click();
    await page.getByRole("button", { name: "Garden" }).click();
    await page.getByRole("button", { name: "Main Dining" }).click();
    // A table with guests moves, and they stay.
    const table = page
      .locator("[data-item=table]")
      .filter({ hasText: /^\d*2(?!\d)/ })
      .first();
    // Only the height on the page is compared, because the drags go straight down. A table that is
    // missing for a moment counts as moved too.
    const isMoved = async () => (await seen.boundingBox())?.y !== before?.y;
    await drag(table, 0, 60);
    await expect.poll(isMoved).toBe(true);
    await page.keyboard.press("Control+z");
    await expect.poll(isMoved).toBe(false);

    // A new one is there at once, can be deleted, and comes back with its code.
    await page
      .getByRole("button", { name: "Tables", exact: false })
      .and(page.getByTitle("Tables palette"))
      .click();
    await page.getByRole("button", { name: /2-Top Round/ }).click();
    const placed = waiter.getByRole("button", { name: "Table 13, Free" });
    await placed.waitFor();
    // Neither this button nor the Delete key is told which table is meant, so the new table must
    // still be selected.
    await page.getByTitle("Add one seat").click();
    await page.getByText("3 seats", { exact: true }).waitFor();
    await page.keyboard.press("Delete");
    await placed.waitFor({ state: "detached" });
    await page.getByRole("button", { name: /Put back/ }).click();
    await placed.waitFor();

    // Guests have sat down at a table that is deleted: what else waited to be stored with it still arrives.
    let isDrawn = false;
    // Each save waits here until the last edit is drawn. A save that removes something is then
    // answered with an error, and the others go on to the server.
    await page.route("**/rpc/save_floor_layout", async (route) => {
      await expect.poll(() => isDrawn).toBe(true);
      const isRefused = route.request().postDataJSON().p_removed.length > 0;
      if (!isRefused) return route.fallback();
      return route.fulfill({ status: 400, json: { message: "This table has an open order." } });
    });
    // One edit comes before the deletion and one after it, so the refused deletion has changes
    // waiting on both sides.
    await page.keyboard.press("ArrowRight");
    await page.keyboard.press("Delete");
    await drag(table, 0, 60);
    isDrawn = true;
    await expect.poll(isMoved).toBe(true);
    await page.getByText("This table has an open order.").waitFor();

    await page.getByTitle("Finish layout editing and return to service view").first().click();
    // The refused deletion has to be taken back on the screen of the person who made it.
    await page.getByRole("button", { name: "Table 13, Free" }).waitFor();
  },
);
