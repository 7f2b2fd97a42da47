/*
 * Measures the time from a tap on the print button to the first data at a fake printer, with a
 * real host and browser. One order is prepared over the API and printed again and again through
 * the cashier's page. The page notes the tap and the printer's socket notes the arrival, both by
 * the same machine's clock. Prints run strictly one after another, because the n-th arrival is
 * taken for the n-th print.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { launchBrowser } from "../e2e/browser";
import { endHost, runHost } from "../host/testing";
import { startFakePrinter } from "../print-bridge/testing";
import { PASSWORD, signInTill } from "./bench-boards";

const PRINTS = 12;

/** How long does a guest who asks for the bill wait, from the tap on "Print" to the printer's first byte? */
export async function benchPrinting(): Promise<void> {
  const folder = await mkdtemp(join(tmpdir(), "bench-printing-"));
  const settings = { DATA_DIR: folder, PRINT_SERVICE: "on" };
  const host = await runHost({ ...settings, ADMIN_PASSWORD: PASSWORD, DEMO_PASSWORD: PASSWORD });
  const arrivals: number[] = [];
  // `once` notes just the first piece of data of a connection, so a bill that comes in several
  // pieces still counts as one arrival.
  const printer = await startFakePrinter((socket) => {
    socket.once("data", () => arrivals.push(Date.now()));
  });
  const browser = await launchBrowser();
  try {
    const order = await orderWithPrinter(host.address, printer.port);
    const page = await browser.newPage({ baseURL: host.address });
    await page.goto("/internal-demo");
    await page.getByLabel(/username/i).fill("demo.cashier");
    await page.getByLabel("Password", { exact: true }).fill(PASSWORD);
    await page.getByRole("button", { name: /sign in/i }).click();
    await page.waitForURL((url) => !url.pathname.endsWith("/internal-demo"));

    const delays: number[] = [];
    for (let print = 0; print < PRINTS; print++) {
      // Loading the page anew also drops the previous round's click listener and its `tappedAt`.
      await page.goto(`/pos/${order}`);
      await page.getByRole("button", { name: /^More/ }).first().click();
      await page.getByRole("button", { name: /Receipt \/ Print/ }).click();
      const button = page.getByRole("button", { name: /^🖨️ Print/ });
      await button.waitFor();
      // A person reads the bill first.
      await page.waitForTimeout(600);
      // Listening on the window in the capture phase runs before the button's own handler. The
      // time is taken in the page because `click` first waits until the button can be clicked,
      // which is no part of the guest's wait.
      await page.evaluate(() => {
        addEventListener("click", () => Object.assign(window, { tappedAt: Date.now() }), true);
      });
      await button.click();
      // In round 0 this waits for one arrival, in round 1 for two, and so on; the next print can't
      // start earlier.
      while (arrivals.length <= print) await page.waitForTimeout(20);
      const tappedAt = await page.evaluate(() => (window as { tappedAt?: number }).tappedAt);
      delays.push((arrivals[print] ?? Number.NaN) - (tappedAt ?? Number.NaN));
    }
    // The first print stands apart, as it may bear the cost of starting up. Of the other 11,
    // sorted, index 5 is the exact middle.
    const [first, ...later] = delays;
    later.sort((a, b) => a - b);
    console.log(`${PRINTS} bills: from the tap to the first byte at the printer`);
    console.table([
      { "first ms": first, "median ms": later[later.length >> 1], "slowest ms": later.at(-1) },
    ]);
  } finally {
    await browser.close();
    printer.stop();
    await endHost(host);
    await rm(folder, { recursive: true });
  }
}

async function orderWithPrinter(address: string, port: number): Promise<string> {
  const owner = await signInTill(address, "demo.owner");
  const { data: dishes } = await owner
    .from("menu_items")
    .select("id, restaurant_id, restaurants!inner(name)")
    .eq("restaurants.name", "Marigold Kitchen")
    .eq("available", true)
    .limit(4)
    .throwOnError();
  const restaurant_id = dishes[0]?.restaurant_id ?? "";
  // Removes the restaurant's other devices first, so that the fake printer is the only one a bill
  // can go to.
  await owner.from("network_hardware").delete().eq("restaurant_id", restaurant_id).throwOnError();
  const printer = {
    name: "Counter",
    device_type: "bill_printer",
    connection_protocol: "raw_tcp",
  } as const;
  await owner
    .from("network_hardware")
    .insert({ ...printer, restaurant_id, ip_address: "127.0.0.1", port })
    .throwOnError();
  const { data: order } = await owner
    .from("orders")
    .insert({ restaurant_id, channel: "takeaway" })
    .select("id")
    .single()
    .throwOnError();
  await owner
    .from("order_items")
    .insert(dishes.map(({ id }) => ({ restaurant_id, order_id: order.id, menu_item_id: id })))
    .throwOnError();
  // The lines must be in the order before it is sent.
  await owner.rpc("send_to_kitchen", { p_order: order.id }).throwOnError();
  return order.id;
}
