/*
 * Checks that a new order still reaches open screens when the network fails in silence.
 * loseAnswers works inside the browser and leaves the first request for each address hanging,
 * while startWifi stands before the host as a proxy that keeps connections open but drops their
 * bytes. In both journeys the screens load first, then the network is disturbed, then the order is
 * placed through the host's own address, so only the watching devices suffer. The timeouts of the
 * last waits say how long a screen may take to recover.
 */
import { once } from "node:events";
import { type AddressInfo, connect, createServer, type Socket } from "node:net";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";
import { orderFromTill } from "./order-from-till";

/** A Wi-Fi that loses the next answer to each question without a word. */
async function loseAnswers(page: Page) {
  const lost = new Set<string>();
  await page.route("**/rest/v1/**", (route) => {
    // Some lists ask for what is new since a moment ago.
    const address = decodeURIComponent(route.request().url());
    // The time of day is cut out, so "T10:20:30.5Z" and a later time count as the same question.
    // Otherwise each repeat would look new and be lost again, without end. Decoding comes first
    // because the colons may be escaped in the address.
    const question = address.replace(/T[\d:.]+Z/g, "");
    if (lost.has(question)) return route.continue();
    // The route is neither continued nor aborted here, so the page gets no answer and no error
    // either.
    lost.add(question);
  });
  // The order must not be placed before this page has lost something, or the journey would prove
  // nothing about it.
  await expect.poll(() => lost.size, { timeout: 9_000 }).toBeGreaterThan(0);
}

journey(
  "a new order is seen everywhere within ten seconds, though answers were lost on their way",
  async ({ address, openDevice }) => {
    const staff = await signInBehindTheScenes(address, "demo.waiter");
    const { data: table } = await staff
      .from("dining_tables")
      .select("id, label, qr_token")
      .eq("status", "free")
      .order("label")
      .limit(1)
      .single()
      .throwOnError();
    const open = async (path: string, username?: string) => {
      const page = await openDevice({ viewport: { width: 1440, height: 900 } });
      if (username) await signIn(page, username);
      await page.goto(path);
      return page;
    };
    const [kitchen, till, floor, guest] = await Promise.all([
      open("/kds?station=all", "demo.kitchen"),
      open("/pos", "demo.cashier"),
      open("/floor", "demo.waiter"),
      open(`/t/${table.qr_token}`),
    ]);
    await kitchen.getByRole("button", { name: "Start ticket" }).first().waitFor();
    await till.getByRole("tab", { name: /^T3 ₹/ }).waitFor();
    await floor.getByText("₹1,130.00").first().waitFor();
    await guest.getByText("My bill").waitFor();

    const bills = [
      till.getByRole("tab", { name: `T${table.label} ₹180` }),
      floor.getByText("₹180.00"),
      guest.getByText("₹180.00", { exact: true }),
    ];
    // None of the bills may show ₹180 beforehand, so that finding it later means the new order has
    // come.
    for (const bill of bills) expect(await bill.count()).toBe(0);

    await Promise.all([kitchen, till, floor, guest].map(loseAnswers));
    const place = { channel: "dine_in", table_id: table.id };
    const { number } = await orderFromTill(address, place);
    const ticket = kitchen.getByRole("button", { name: `Print chit for order #${number}` });
    // All waits start together and share the same ten seconds, instead of each getting ten after
    // the one before.
    const seen = [ticket, ...bills].map((order) => order.first().waitFor({ timeout: 10_000 }));
    await Promise.all(seen);
  },
);

/** The Wi-Fi between a device and the host, which can let go of all connections without a word to either end. */
async function startWifi(address: string) {
  const devices = new Set<Socket>();
  // A connection that is lost stays lost, also when the Wi-Fi is back. Only connections made after
  // that carry data again.
  const lost = new WeakSet<Socket>();
  let isDown = false;
  const server = createServer((device) => {
    const host = connect(Number(new URL(address).port), "127.0.0.1");
    devices.add(device);
    if (isDown) lost.add(device);
    // Both directions ask about the device's socket, so a lost connection drops what the host
    // sends as well as what the device sends.
    const passTo = (other: Socket) => (data: Buffer) => lost.has(device) || other.write(data);
    const end = () => {
      host.destroy();
      // A lost device is not told that the host has hung up. Closing its socket would be the very
      // word that this failure must not give.
      if (!lost.has(device)) device.destroy();
    };
    device.on("data", passTo(host)).on("close", end).on("error", end);
    host.on("data", passTo(device)).on("close", end).on("error", end);
  }).listen(0, "127.0.0.1");
  // Port 0 lets the system choose a free port, which is known only once the server is listening.
  await once(server, "listening");
  const { port } = server.address() as AddressInfo;
  return {
    address: `http://127.0.0.1:${port}`,
    async fail(ms: number) {
      isDown = true;
      // This catches the connections that are already open; those that are opened during the
      // failure are marked as they arrive.
      for (const device of devices) lost.add(device);
      await new Promise((resolve) => setTimeout(resolve, ms));
      isDown = false;
    },
    end() {
      server.close();
      // Closing the server only stops new connections. The open ones are destroyed here, and their
      // close handlers end the matching sockets to the host.
      for (const device of devices) device.destroy();
    },
  };
}

journey(
  "a Wi-Fi that fails for a moment keeps no cook from a new order",
  async ({ address, openDevice }) => {
    const wifi = await startWifi(address);
    const device = { viewport: { width: 1440, height: 900 }, baseURL: wifi.address };
    const kitchen = await openDevice(device);
    await signIn(kitchen, "demo.kitchen");
    await kitchen.goto("/kds?station=all");
    await kitchen.getByRole("button", { name: "Start ticket" }).first().waitFor();

    // Every list has asked once by then, and none again.
    await wifi.fail(4_200);
    const { number } = await orderFromTill(address);
    const ticket = kitchen.getByRole("button", { name: `Print chit for order #${number}` });
    await ticket.waitFor({ timeout: 15_000 });
    await kitchen.close();
    wifi.end();
  },
);
