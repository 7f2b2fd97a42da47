/*
 * Tests the link to a delivery hub from both ends: owners set it up in the settings, and orders
 * come in through it. A small HTTP server plays the hub, judges the key of each request and notes
 * in `heard` what it is told about orders. The host gets this server's address at its start, so
 * the server has to listen first. Host and hub serve the whole file, and what one journey saves
 * remains for the next.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { json } from "node:stream/consumers";
import type { Page } from "playwright-core";
import { expect, inject } from "vitest";
import { startFreshHost } from "./host";
import { connectHub } from "./hub";
import { journey as anyJourney, signIn } from "./journey";

/** What became of the orders, as the hub was told. */
const heard: string[] = [];

/** A hub that knows one key and takes whatever comes with it. */
const hub = createServer(async (request, response) => {
  // The user name and key that the journeys type in arrive here joined by a colon. Any other pair
  // gets a 401, which is how a wrong key shows.
  const isKnown = request.headers.authorization === "apikey chai:hub-key-1234";
  // A path with `orders/501/status` gives 501. Other paths don't match, and the empty list leaves
  // `order` undefined, so their bodies aren't read.
  const [, order] = /orders\/([^/]+)\/status/.exec(request.url ?? "") ?? [];
  // Noted before the hub answers, as for example `501 Acknowledged`.
  if (order) heard.push(`${order} ${((await json(request)) as { new_status: string }).new_status}`);
  response.writeHead(isKnown ? 200 : 401, { "content-type": "application/json" });
  response.end('{"status": "success"}');
});

const journey = anyJourney.extend<{ address: string }>({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      // Port 0 lets the system choose a free one, which is known only once the server listens. The
      // host is started after that, and ended before the hub closes.
      await new Promise<void>((resolve) => hub.listen(0, "127.0.0.1", resolve));
      const { port } = hub.address() as AddressInfo;
      const OUTSIDE_SERVICES_URL = `http://127.0.0.1:${port}`;
      const host = await startFreshHost(inject("freshData"), { OUTSIDE_SERVICES_URL });
      await use(host.address);
      await host.end();
      hub.close();
    },
    { scope: "file" },
  ],
});

/**
 * Waiting for the button makes sure that the form is there before anybody fills it in.
 */
const open = async (page: Page) => {
  await page.goto("/settings/modules-integrations/aggregators");
  await page.getByRole("button", { name: "💾 Save Integrations" }).waitFor();
};
const hubSwitch = (page: Page) => page.getByRole("switch", { name: /^UrbanPiper Hub/ });
/**
 * `check` leaves a switch alone that is already on, so this also works where an earlier journey
 * has connected the hub.
 */
const enterHub = async (page: Page, key: string) => {
  await hubSwitch(page).check();
  await page.getByLabel("UrbanPiper API Username").fill("chai");
  await page.getByLabel("UrbanPiper API Key").fill(key);
  await page.getByLabel("Store Reference ID").fill("shop-1");
};
/**
 * Both messages must be there before a journey goes on, since a reload or a colleague's save that
 * came too early would not meet the saved state.
 */
const save = async (page: Page) => {
  await page.getByRole("button", { name: "Save changes" }).click();
  await Promise.all([
    page.getByText("✓ Live aggregator integration settings verified & saved!").waitFor(),
    // The message may still be the last save's.
    page.getByText("All changes saved").waitFor(),
  ]);
};

journey("an owner connects the delivery hub", async ({ page }) => {
  await signIn(page, "owner");
  await open(page);
  await enterHub(page, "wrong");
  await page.getByRole("button", { name: "💾 Save Integrations" }).click();
  await page
    .getByText("Cannot save enabled URBANPIPER integration: UrbanPiper does not know these keys")
    .waitFor();

  // What isn't saved isn't left behind without a question.
  await page.getByRole("button", { name: "SMS messages" }).click();
  await page.getByRole("button", { name: "Keep editing" }).click();
  // Only the key is typed again. The other fields have to have kept their values through the
  // refused save and the question about leaving.
  await page.getByLabel("UrbanPiper API Key").fill("hub-key-1234");
  await save(page);
  // Nor does the key that went in count as one that still has to.
  expect(await page.getByText(/unsaved change/).count()).toBe(0);

  await page.getByRole("button", { name: "📋 Copy & Use" }).click();
  await page.getByText("✓ Active in Dizodad").waitFor();
  // Remembered now, while the field shows it, so that the page can be searched for it after the
  // reload.
  const secret = await page.getByLabel("UrbanPiper Webhook Secret").inputValue();
  // With another host the server forgets what it has for the old one. What still stands there goes along.
  await page.getByLabel("Custom UrbanPiper API Host").fill("https://hub.test");
  await page.getByLabel("UrbanPiper API Key").fill("hub-key-1234");
  await save(page);
  await page.getByRole("button", { name: "🔗 Auto-Register Webhooks" }).click();
  await page.getByRole("cell", { name: "webhook order_placed" }).waitFor();
  await page.reload();
  await page.getByPlaceholder("Key set ••••1234").waitFor();
  expect(await page.content()).not.toContain(secret);
});

// Both sign in as the owner, on two devices. Each save may change only what was edited there,
// although the form on the other device has moved on in the meantime.
journey(
  "two managers' changes are both kept, also once the hub is off",
  async ({ page, openDevice }) => {
    await signIn(page, "owner");
    await open(page);
    await enterHub(page, "hub-key-1234");
    await save(page);
    const colleague = await openDevice({ viewport: { width: 390, height: 664 } });
    await signIn(colleague, "owner");
    // Opened before the brand is entered, so this form doesn't start out with `brand-9`. Its save
    // must not wipe that out.
    await open(colleague);
    await page.getByLabel("UrbanPiper Biz ID").fill("brand-9");
    await save(page);
    await colleague.getByLabel("Store Reference ID").fill("shop-2");
    await save(colleague);

    // This page was last loaded when the store was still `shop-1`. Its save must take away the key
    // and switch the hub off, and leave the colleague's `shop-2` in place.
    await page.getByRole("button", { name: "✕ Remove stored key" }).click();
    await hubSwitch(page).uncheck();
    await save(page);
    await open(page);
    await hubSwitch(page).check();
    expect(await page.getByLabel("UrbanPiper Biz ID").inputValue()).toBe("brand-9");
    expect(await page.getByLabel("Store Reference ID").inputValue()).toBe("shop-2");
    // This placeholder, without the last characters of a key, shows that the key is really gone
    // while the other fields stayed.
    await page.getByPlaceholder("UrbanPiper Live API Key").waitFor();
  },
);

journey(
  "a partner's order goes from the till to the kitchen and to the rider, and the partner hears each step",
  async ({ address, page, openDevice }) => {
    // `send` plays the hub's side: it delivers an order with a number for a partner and gives back
    // the status of the answer.
    const send = await connectHub(address);
    await signIn(page, "owner");
    await page.goto("/pos");
    await page.getByRole("dialog", { name: "New order" }).waitFor();
    await page.keyboard.press("Escape");
    expect(await send(501, "zomato", "guess")).toBe(401);
    expect(await send(501, "zomato")).toBe(200);
    // The same order once more, as a hub may repeat it. It is accepted again, but must not become
    // a second one: further down each step of 501 is heard once.
    expect(await send(501, "zomato")).toBe(200);

    await page.getByTitle(/^Open Delivery Aggregators Menu/).click();
    const portal = page.getByRole("dialog", { name: /Aggregators Portal/ });
    await portal.getByText("Waits for acceptance").waitFor();
    await portal.getByText("“Thali 501” isn't on your menu").waitFor();

    const kitchen = await openDevice({ viewport: { width: 1024, height: 768 } });
    await signIn(kitchen, "owner");
    await kitchen.goto("/kds");
    // By itself on the kitchen's screen; the other one waits for the till.
    await kitchen.getByText("Active (0)").waitFor();
    expect(await send(502, "swiggy")).toBe(200);
    await kitchen.getByText("Thali 502").first().waitFor();
    // Looked for only after 502 has appeared, because `count` doesn't wait. By then the screen
    // demonstrably takes in new orders, and 501 is still held back.
    expect(await kitchen.getByText("Thali 501").count()).toBe(0);
    await portal.getByRole("button", { name: "✓ Accept & Prep" }).click();
    await kitchen.getByText("Thali 501").first().waitFor();

    await kitchen.getByRole("button", { name: "Ready", exact: true }).click();
    await portal.getByRole("button", { name: "🛵 Handover to Rider" }).click();
    await portal.getByRole("button", { name: "All History" }).click();
    await portal.getByText("paid", { exact: true }).waitFor();
    // Partners that only the hub knows have no tab of their own, but their orders are here.
    expect(await send(503, "dunzo")).toBe(200);
    await portal.getByText("Dunzo").waitFor();
    // Polled, as reports may arrive later than the screens change. Only those on 501 are compared,
    // because other orders may be reported in between; their order and number must be exact.
    await expect
      .poll(() => heard.filter((word) => word.startsWith("501")))
      .toEqual(["501 Acknowledged", "501 Food Ready", "501 Dispatched"]);
  },
);
