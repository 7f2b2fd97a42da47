/*
 * Brings dishes into the menu from a spreadsheet and from a photo, then changes prices, makes a
 * dish photo and translates. The host talks to an AI provider that the test runs itself, and each
 * request ends at whatever function `answer` holds at that moment. A journey can therefore refuse
 * or delay answers in the middle of its run. Both journeys share one host and its menu, so the
 * second starts with the dishes that the first one imported.
 */
import { expect, inject } from "vitest";
import { type AnswerAi, inventAnswer, startAiProvider } from "./ai-provider";
import { startFreshHost } from "./host";
import { journey as anyJourney, signIn } from "./journey";

const MENU_PAGE = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAAC0lEQVR4nGNgAAIAAAUAAXpeqz8AAAAASUVORK5CYII=",
  "base64",
);
/**
 * Stays as the last journey left it, so one added further down has to set it again before it
 * relies on the usual answers.
 */
let answer: AnswerAi = inventAnswer;

const journey = anyJourney.extend<{ address: string }>({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      // The small function around `answer` is needed: handing over `answer` itself would fix the
      // first value, and later assignments would have no effect.
      const provider = await startAiProvider((asked) => answer(asked));
      const host = await startFreshHost(inject("freshData"), {
        OUTSIDE_SERVICES_URL: provider.url,
        KV_MANAGED_AI_API_KEY: "any",
      });
      await use(host.address);
      // The host goes before the provider, so it does not lose the provider while it is still
      // running.
      await host.end();
      await provider.end();
    },
    { scope: "file" },
  ],
});

journey(
  "a spreadsheet brings new dishes and prices, and opens nothing sold out",
  async ({ page }) => {
    await signIn(page, "demo.manager");
    await page.goto("/menu?import=csv");
    const available = page.getByRole("switch", { name: "Curd Rice available" });
    const dialog = page.getByRole("dialog", { name: "Scan Paper Menu / Import Dishes" });
    await dialog.waitFor();
    // The address has opened the dialog and must then drop its parameter, or loading the page
    // again would open the import once more.
    expect(page.url()).not.toContain("import");
    await page.keyboard.press("Escape");
    // Switched off before the import, whose row for this dish says "yes". The check after the
    // import shows that the file did not switch it on again.
    await available.click();
    await page.getByText("Curd Rice marked not available").waitFor();

    await page.getByLabel("More tools").click();
    await page.getByRole("button", { name: "📤 Import CSV" }).click();
    // The price is quoted because it holds a comma, and it carries a currency sign; it must still
    // be read as 1155.50. Curd Rice has no category here and is already on the menu, while Ragi
    // Mudde is new and brings a category of its own.
    const buffer = Buffer.from(
      'Name,Price,Category,Available,Allergens\nCurd Rice,"₹1,155.50",,yes,\nRagi Mudde,90,Millets,yes,"Millet, Soja, Blé"',
    );
    await dialog
      .getByLabel("Select CSV file")
      .setInputFiles({ name: "menu.csv", mimeType: "text/csv", buffer });
    await dialog.getByText("1 update").waitFor();
    // Of the three allergens this is the one that the test assigns by hand.
    await dialog.getByLabel("Allergen for Blé").selectOption({ label: "🌾 Gluten / Wheat" });
    await dialog.getByRole("button", { name: "Confirm Import (2 Dishes)" }).click();
    await page.getByText("Imported 2 items (1 added, 1 updated)").waitFor();
    const row = page.getByRole("button", { name: "Edit Curd Rice" });
    // `innerText` reads once, so it is polled until the list shows the new price.
    await expect.poll(() => row.innerText()).toMatch("₹1,155.50");
    expect(await available.getAttribute("aria-checked")).toBe("false");
    await page
      .getByRole("button", { name: /^Millets/ })
      .first()
      .waitFor();

    await page.getByLabel("More tools").click();
    await page.getByRole("button", { name: "🏷️ Change many prices" }).click();
    await page.getByLabel("Target Category").selectOption({ label: "Millets (1)" });
    await page.getByRole("button", { name: "Apply Price Changes to 1 Dishes" }).click();
    await page.getByRole("button", { name: "Apply", exact: true }).click();
    await page.getByText("Updated prices for 1 items").waitFor();
    await page.getByLabel("Search dishes").fill("ragi");
    const millet = page.getByRole("button", { name: "Edit Ragi Mudde" });
    // No amount was typed, so the form's preset applies: 90 becomes 99, a rise of ten percent.
    await expect.poll(() => millet.innerText()).toMatch("₹99");
    // Two allergens are counted, and Millet is kept as something to ask about instead of being
    // dropped.
    expect(await millet.innerText()).toMatch(/⚠️ 2\s+Ask us: Millet/);
  },
);

journey(
  "a photo of the menu becomes dishes, and a refused translation goes on later",
  async ({ page }) => {
    await signIn(page, "demo.manager");
    await page.goto("/menu?import=ai");
    const dialog = page.getByRole("dialog", { name: "Scan Paper Menu / Import Dishes" });
    await dialog
      .getByLabel("Upload Photos / PDF")
      .setInputFiles({ name: "page.png", mimeType: "image/png", buffer: MENU_PAGE });
    await dialog.getByRole("button", { name: "Analyze 1 Page, Research & Build Menu" }).click();
    const soda = dialog.getByLabel("Price of Fresh Lime Soda");
    // The test gives the dish a price and ticks it, and the button then has to count three dishes.
    await soda.fill("80");
    await dialog.getByLabel("Include Fresh Lime Soda").check();
    await dialog.getByRole("button", { name: /^Confirm Import \(3 / }).click();
    await page.getByText(/^✓?\s*Imported 3 items/).waitFor();
    await page.getByRole("button", { name: "Yes, Generate AI Photos (1 dishes)" }).click();
    await page.getByText("Finished: 1 of 1 dish photos created").waitFor();
    await page.getByRole("button", { name: "Done — View Menu" }).click();
    await page.getByLabel("Search dishes").fill("lime soda");
    const dish = page.getByRole("button", { name: "Edit Fresh Lime Soda" });
    await expect.poll(() => dish.innerText()).toMatch("₹80");

    let answers = 0;
    // Counts before it compares, so four requests are answered and the fifth and all later ones
    // are refused. Two dishes get done with those four, two requests for each.
    answer = (asked) =>
      ++answers > 4 ? { status: 429, message: "Too many requests" } : inventAnswer(asked);
    const translate = async () => {
      await page.getByLabel("More tools").click();
      await page.getByTestId("menu-batch-translate-ai-btn").click();
    };
    await translate();
    await page.getByText(/Translated 2 dish\(es\) into Hindi & Korean via AI\. /).waitFor();
    // The second dish takes until somebody has seen it and tapped "Stop".
    let goOn = () => {};
    // Keeps the promise's `resolve` outside, so the test decides when the held answer may go out.
    const hasStopped = new Promise<void>((resolve) => {
      goOn = resolve;
    });
    answers = 0;
    answer = async (asked) => {
      // The counter was set back to 0, so the first dish's two answers pass and the third request,
      // the first for dish two, waits here.
      if (++answers > 2) await hasStopped;
      return inventAnswer(asked);
    };
    await translate();
    await page.getByText(/Translating dish 2 of/).waitFor();
    await page.getByRole("button", { name: "Stop" }).click();
    // Released only after the tap on "Stop"; the other way round, the run could move on to further
    // dishes first. Without the release the held request would stay unanswered.
    goOn();
    // The `$` demands that the message ends here, whereas the refused run's message went on after
    // a full stop.
    await page.getByText(/Translated \d+ dish\(es\) into Hindi & Korean via AI$/).waitFor();
  },
);
