import { expect, inject } from "vitest";
import { type AnswerAi, startAiProvider } from "./ai-provider";
import { startFreshHost } from "./host";
import { journey as anyJourney, signIn } from "./journey";

/** What the provider says next. */
const answer: AnswerAi = () => ({});
type Provider = Awaited<ReturnType<typeof startAiProvider>>;

const journey = anyJourney.extend<{ provider: Provider; address: string }>({
  provider: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      const provider = await startAiProvider((asked) => answer(asked));
      await use(provider);
      await provider.end();
    },
    { scope: "file" },
  ],
  address: [
    async ({ provider }, use) => {
      const settings = { OUTSIDE_SERVICES_URL: provider.url };
      const host = await startFreshHost(inject("freshData"), settings);
      await use(host.address);
      await host.end();
    },
    { scope: "file" },
  ],
});

journey("an owner sets up AI with a key that works", async ({ page, provider }) => {
  // Browsers ask providers themselves, and get no further than here: our relay takes over.
  await page.route(/^https:/, (route) => route.abort());
  await signIn(page, "owner");
  await page.goto("/settings/modules-integrations/ai");
  await page.getByRole("button", { name: "Switch to Advanced Provider mode" }).click();
  await page.getByRole("radio", { name: "OpenAI" }).click();
  const save = page.getByRole("button", { name: "Save AI settings" });
  await page.getByLabel("OpenAI API key").fill("sk-wrong-12345678901234");
  await save.click();
  await page.getByRole("status").getByText("OpenAI rejected the API key.").first().waitFor();
  await page.getByLabel("OpenAI API key").fill("sk-right-12345678901234");
  await save.click();
  await page.getByText("AI healthy & ready · Active: OpenAI (gpt-6.1-terra)").waitFor();
  await page.reload();
  await page.getByPlaceholder("Saved (••••1234) — paste new key to replace").waitFor();
  expect(await page.content()).not.toContain("sk-right");
  expect(provider.asked.some(({ key }) => key === "sk-right-12345678901234")).toBe(true);
});
