/*
 * Follows a bill from the owner's drawing to the paper: a template is drawn in the receipt
 * designer, a takeaway order is paid at the till, and the bytes that reach a fake printer are read
 * back as rows of dots. The printer and a dish are written to the database beforehand, so the till
 * has something to sell and somewhere to print. The first job shows where the black band begins. A
 * copy and a refund add two more jobs, and the drawer check at the end relies on that order.
 */
import { createClient } from "@supabase/supabase-js";
import { expect } from "vitest";
import { startBridge, startFakePrinter } from "../print-bridge/testing";
import { PASSWORD } from "./host";
import { journey, signIn } from "./journey";
import { bringPrintService } from "./paper";

const DRAWER_PULSE = Buffer.from([0x1b, 0x70, 0x00, 0x19, 0xfa]);

journey("a bill is printed as the owner drew it", async ({ address, page }) => {
  const config = await (await fetch(`${address}/config.js`)).text();
  // The answer is a script and not bare JSON: whatever stands before the first brace is cut off,
  // and so is a semicolon at the very end.
  const { environments } = JSON.parse(config.replace(/^[^{]*/, "").replace(/;$/, ""));
  const { url, key } = environments.live;
  // A relative url is resolved against the host's address, while an absolute one stays as it is.
  const owner = createClient(new URL(url, address).href, key);
  await owner.auth.signInWithPassword({ email: "owner@dizodad.local", password: PASSWORD });
  const { data } = await owner.from("restaurants").select("id").limit(1).single().throwOnError();
  const paper = await startFakePrinter();
  const bridge = await startBridge();
  const printer = { device_type: "bill_printer", connection_protocol: "raw_tcp", status: "online" };
  await owner
    .from("network_hardware")
    .insert({
      ...printer,
      restaurant_id: data.id,
      name: "Till",
      ip_address: "127.0.0.1",
      port: paper.port,
    })
    .throwOnError();
  await owner
    .from("menu_items")
    .insert({ restaurant_id: data.id, name: "Masala Dosa", price: 120 })
    .throwOnError();
  await bringPrintService(page, bridge.url);

  await signIn(page, "owner");
  await page.goto("/settings/receipts-devices/receipt");
  await page.getByRole("button", { name: "Open WYSIWYG Receipt Designer" }).click();
  const designer = page.getByRole("dialog", { name: "Receipt designer" });
  await designer.getByRole("button", { name: "Presets" }).click();
  await designer.getByRole("button", { name: "Start from Blank Template" }).click();
  await designer.getByLabel("Template name").fill("Black band");
  await designer.getByRole("button", { name: "Elements", exact: true }).click();
  await designer.getByRole("button", { name: "Inverted Total Box" }).click();

  // By hand to the middle of the paper, then by key: the total begins at 301 of 850 pixels.
  const band = designer.locator("[data-element]", { hasText: "GRAND TOTAL" });
  const { x, y } = (await band.boundingBox()) ?? { x: 0, y: 0 };
  const top = (await designer.locator(".receipt-print-root").boundingBox())?.y ?? 0;
  // The band is gripped 5 pixels below its upper edge and let go 5 pixels below the 300 mark, so
  // the grip cancels out and the edge lands at 300. The arrow key adds the last pixel.
  await page.mouse.move(x + 20, y + 5);
  await page.mouse.down();
  await page.mouse.move(x + 25, top + 300 + 5, { steps: 4 });
  await page.mouse.up();
  await page.keyboard.press("ArrowDown");
  await expect.poll(() => designer.getByLabel("Y (Top px)").inputValue()).toBe("301");
  await designer.getByRole("button", { name: "Save" }).click();
  await designer.getByText("Template saved successfully!").waitFor();

  await page.reload();
  // Playwright doesn't count an option in a closed select as visible, so it is enough that it is
  // attached. After the reload it can't come from the designer's unsaved state.
  await page.getByRole("option", { name: "Black band" }).waitFor({ state: "attached" });
  await page.goto("/pos");
  await page
    .getByRole("dialog", { name: "New order" })
    .getByRole("button", { name: /Takeaway/ })
    .click();
  await page.getByRole("button", { name: /^Masala Dosa/ }).click();
  await page.getByRole("button", { name: /^Pay / }).click();
  await page.getByRole("button", { name: /^Charge/ }).click();
  await page.getByRole("button", { name: "Skip & Print Paper Bill" }).click();
  await expect.poll(() => paper.jobs.length).toBe(1);

  const [bill] = await paper.received();
  const rows = printedRows(bill as Buffer);
  // A black row leaves its index and any other row leaves nothing, so the first entry is the
  // band's distance from the top in dots. 301 pixels become 309.6 dots, and a precision of -1
  // allows less than 5 either way: rows 305 to 314 pass.
  const blackRows = rows.flatMap((row, place) => (isMostlyBlack(row) ? place : []));
  // 576 dots show 560 pixels.
  expect(blackRows[0]).toBeCloseTo((301 * 576) / 560, -1);
  expect(blackRows.length).toBeGreaterThan(20);

  // The drawer opened for the guest's cash. A copy leaves it shut, and money that goes back opens it again.
  await page.goto("/payments?tab=live");
  await page.getByRole("button", { name: "🎟️ Print Coupon / Bill" }).click();
  await page.getByRole("button", { name: "🖨️ Print Standard Bill Only Now" }).click();
  await expect.poll(() => paper.jobs.length).toBe(2);
  await page.getByText("Printed 1×").waitFor();
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "↩️ Refund" }).click();
  await page.getByRole("button", { name: "Guest cancelled" }).click();
  await page.getByRole("button", { name: /^Give back/ }).click();
  await expect.poll(() => paper.jobs.length).toBe(3);
  const jobs = await paper.received();
  expect(jobs.map((job) => job.includes(DRAWER_PULSE))).toEqual([true, false, true]);
  paper.stop();
  bridge.stop();
});

/** The rows of dots in a job of ESC/POS pictures. */
function printedRows(job: Buffer): Buffer[] {
  const rows: Buffer[] = [];
  const picture = Buffer.from([0x1d, 0x76, 0x30, 0x00]);
  let at = job.indexOf(picture);
  while (at >= 0) {
    // Behind the four bytes of the mark stand the bytes per row and the number of rows, each as
    // two bytes with the low one first. The dots begin at the eighth byte.
    const [rowBytes, height] = [job.readUInt16LE(at + 4), job.readUInt16LE(at + 6)];
    const end = at + 8 + rowBytes * height;
    for (let row = at + 8; row < end; row += rowBytes) rows.push(job.subarray(row, row + rowBytes));
    // A tall bill may come as several pictures back to back, and their rows are joined into one
    // count. The first other byte after a picture ends the search, and a job without pictures
    // gives no rows.
    at = job.subarray(end, end + 4).equals(picture) ? end : -1;
  }
  return rows;
}

/**
 * A byte holds eight dots, so a row passes with more than 400 fully black ones. At 576 dots a row
 * has 72 bytes, which leaves room for margins and for the letters cut out of the band.
 */
const isMostlyBlack = (row: Buffer) => row.filter((byte) => byte === 0xff).length > 50;
