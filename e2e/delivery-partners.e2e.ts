import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import type { Page } from "playwright-core";
import { expect, inject } from "vitest";
import { startFreshHost } from "./host";
import { journey as anyJourney, signIn } from "./journey";

/** A hub that knows one key and takes whatever comes with it. */
const hub = createServer((request, response) => {
  const isKnown = request.headers.authorization === "apikey chai:hub-key-1234";
  response.writeHead(isKnown ? 200 : 401, { "content-type": "application/json" });
  response.end('{"status": "success"}');
});

const journey = anyJourney.extend<{ address: string }>({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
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

const open = async (page: Page) => {
  await page.goto("/settings/modules-integrations/aggregators");
  await page.getByRole("button", { name: "💾 Save Integrations" }).waitFor();
};
const hubSwitch = (page: Page) => page.getByRole("switch", { name: /^UrbanPiper Hub/ });
const enterHub = async (page: Page, key: string) => {
  await hubSwitch(page).check();
  await page.getByLabel("UrbanPiper API Username").fill("chai");
  await page.getByLabel("UrbanPiper API Key").fill(key);
  await page.getByLabel("Store Reference ID").fill("shop-1");
};
const save = async (page: Page) => {
  await page.getByRole("button", { name: "Save changes" }).click();
  await page.getByText("✓ Live aggregator integration settings verified & saved!").waitFor();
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
  await page.getByLabel("UrbanPiper API Key").fill("hub-key-1234");
  await save(page);
  // Nor does the key that went in count as one that still has to.
  expect(await page.getByText(/unsaved change/).count()).toBe(0);

  await page.getByRole("button", { name: "📋 Copy & Use" }).click();
  await page.getByText("✓ Active in Dizodad").waitFor();
  const secret = await page.getByLabel("UrbanPiper Webhook Secret").inputValue();
  await page.getByRole("button", { name: "🔗 Auto-Register Webhooks" }).click();
  await page.getByRole("cell", { name: "webhook order_placed" }).waitFor();
  await page.reload();
  await page.getByPlaceholder("Key set ••••1234").waitFor();
  expect(await page.content()).not.toContain(secret);
});

journey(
  "two managers' changes are both kept, also once the hub is off",
  async ({ page, openDevice }) => {
    await signIn(page, "owner");
    await open(page);
    await enterHub(page, "hub-key-1234");
    await save(page);
    const colleague = await openDevice({ viewport: { width: 390, height: 664 } });
    await signIn(colleague, "owner");
    await open(colleague);
    await page.getByLabel("UrbanPiper Biz ID").fill("brand-9");
    await save(page);
    await colleague.getByLabel("Store Reference ID").fill("shop-2");
    await save(colleague);

    await page.getByRole("button", { name: "✕ Remove stored key" }).click();
    await hubSwitch(page).uncheck();
    await save(page);
    await open(page);
    await hubSwitch(page).check();
    expect(await page.getByLabel("UrbanPiper Biz ID").inputValue()).toBe("brand-9");
    expect(await page.getByLabel("Store Reference ID").inputValue()).toBe("shop-2");
    await page.getByPlaceholder("UrbanPiper Live API Key").waitFor();
  },
);
