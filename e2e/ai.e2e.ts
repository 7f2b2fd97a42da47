/*
 * Drives the app's AI features in a browser against a provider whose replies the journeys write
 * themselves. One provider and one host, whose settings carry the provider's URL, serve the whole
 * file, so what a journey saves is still there for the next. Journeys that care what comes back
 * put a function into the shared `answer` before they press the button that asks the AI. The
 * provider hands that function the question and sends its result, and the journey checks what the
 * pages make of it.
 */
import { expect, inject } from "vitest";
import { type AnswerAi, startAiProvider } from "./ai-provider";
import { signInBehindTheScenes, startFreshHost } from "./host";
import { journey as anyJourney, signIn } from "./journey";

/** What the provider says next. */
let answer: AnswerAi = () => ({});
type Provider = Awaited<ReturnType<typeof startAiProvider>>;

/**
 * Adds the provider and replaces the address by that of a host of its own. Since `address` asks
 * for `provider`, Vitest starts the provider first and ends it last, so its URL is known when the
 * host starts. With the scope of a file both start once, which is why the journeys share one
 * database.
 */
const journey = anyJourney.extend<{ provider: Provider; address: string }>({
  provider: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      // The arrow looks `answer` up at each question. Handed over directly, the function of this
      // moment would stay, and what a journey assigns later would go unused.
      const provider = await startAiProvider((asked) => answer(asked));
      await use(provider);
      await provider.end();
    },
    { scope: "file" },
  ],
  address: [
    async ({ provider }, use) => {
      const settings = { OUTSIDE_SERVICES_URL: provider.url, KV_MANAGED_AI_API_KEY: "managed" };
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
  await page.getByText("Active (Google Gemini)").waitFor();
  await page.getByRole("radio", { name: /^Advanced Provider mode/ }).check();
  await page.getByRole("radio", { name: "OpenAI" }).click();
  const save = page.getByRole("button", { name: "Save AI settings" });
  await page.getByLabel("OpenAI API key").fill("sk-wrong-12345678901234");
  await save.click();
  // Playwright refuses to wait on a locator with several matches, hence `first`, should the
  // message stand in more than one place.
  await page.getByRole("status").getByText("OpenAI rejected the API key.").first().waitFor();
  await page.getByLabel("OpenAI API key").fill("sk-right-12345678901234");
  await save.click();
  await page.getByText("AI healthy & ready · Active: OpenAI (gpt-6.1-terra)").waitFor();
  await page.reload();
  // After the reload the page has only what the server gives it: of the right key its last four
  // characters, 1234.
  await page.getByPlaceholder("Saved (••••1234) — paste new key to replace").waitFor();
  expect(await page.content()).not.toContain("sk-right");
  // The key has to have reached the provider itself. `some` is enough, because questions with
  // other keys, such as the wrong one, may be in the list too.
  expect(provider.asked.some(({ key }) => key === "sk-right-12345678901234")).toBe(true);
});

journey("a proposal of the AI is applied when somebody confirms it", async ({ page }) => {
  // Runs when the provider is asked, not here. The proposed 20 lies within the bounds of 1 and 60
  // that the prompt must name. `moon` is an area made up beside a plausible one, and the proposal
  // has to come through all the same.
  answer = ({ prompt }) => {
    expect(prompt).toContain("kitchen_flow.warn_minutes (number min 1 max 60)");
    const proposal = { key: "kitchen_flow.warn_minutes", value: 20, reason: "Slow dishes." };
    return { area_ids: ["kitchen", "moon"], explanation: "Tickets turn amber.", proposal };
  };
  await signIn(page, "owner");
  await page.goto("/settings");
  await page.getByLabel("Ask or search settings").fill("warn the kitchen later");
  await page.getByRole("button", { name: "Ask AI helper" }).click();
  const proposal = page.getByRole("region", { name: "Proposed setting change" });
  // Both values are shown before anything is applied: 8 holds until now, 20 comes from the answer
  // above.
  await proposal.getByText("warning threshold (minutes): 8 → 20").waitFor();
  await proposal.getByRole("button", { name: "Confirm & apply" }).click();
  await page
    .getByRole("status")
    .getByText(/Applied: Kitchen ticket amber/)
    .waitFor();
  // The page of the setting is loaded anew, so a 20 found there was stored and isn't left over
  // from the proposal.
  await page.goto("/settings/kitchen-service/kitchen");
  await page.locator('input[value="20"]').first().waitFor();
});

journey(
  "a dish gets its texts and a picture from the AI, when somebody has read them",
  async ({ page }) => {
    // The questions are told apart by words in their prompts: allergens, the Hindi texts, and
    // whatever is left, which gets the description. `moon` is no allergen, and must not keep dairy
    // from being applied.
    answer = ({ prompt }) => {
      if (prompt.includes('"allergens"'))
        return { allergens: ["dairy", "moon"], diet: "veg", spice: 1 };
      if (prompt.includes("Hindi")) return { name: "मसाला डोसा", description: "कुरकुरा" };
      return { description: "Crisp and golden." };
    };
    await signIn(page, "owner");
    await page.goto("/menu");
    await page.getByRole("button", { name: "Add first dish" }).click();
    const editor = page.getByRole("dialog", { name: "New dish" });
    // A label is otherwise matched by any part of it, so `exact` keeps out other fields that have
    // the word in theirs.
    await editor.getByLabel("Name", { exact: true }).fill("Masala Dosa");
    await editor.getByLabel("Price").fill("120");
    await editor.getByRole("button", { name: "Draft description" }).click();
    await editor.getByRole("button", { name: "Approve draft" }).click();
    await editor.getByRole("button", { name: /AI Translate Hindi/ }).click();
    await page.getByText("✓ Hindi title & description generated via AI").waitFor();
    await editor.getByRole("button", { name: "Suggest allergens" }).click();
    await editor.getByRole("button", { name: "Confirm & apply to form" }).click();
    await editor.getByRole("button", { name: /New photo/ }).click();
    const studio = page.getByRole("dialog", { name: /New photo from title/ });
    await studio.getByRole("button", { name: /Create photo/ }).click();
    await studio.getByAltText("AI result").waitFor();
    await studio.getByRole("button", { name: "✓ Add to dish" }).click();
    await editor.getByText("⭐ Cover · Selected").waitFor();
    await editor.getByRole("button", { name: "Add to menu" }).click();
    // The editor has to be gone first. What follows is then read from a newly opened dialog and
    // not from the form that was just filled in.
    await editor.waitFor({ state: "detached" });

    await page.getByRole("button", { name: "Edit Masala Dosa" }).click();
    const saved = page.getByRole("dialog", { name: "Edit · Masala Dosa" });
    await saved.getByText("⭐ Cover · Selected").waitFor();
    const textIn = (label: string) => saved.getByLabel(label, { exact: true }).inputValue();
    expect([await textIn("Description"), await textIn("Hindi Title")]).toEqual([
      "Crisp and golden.",
      "मसाला डोसा",
    ]);
    // The attribute holds text, hence the strings `true` and `false` below. Tree Nuts was never
    // suggested, and shows that the suggestion didn't mark everything.
    const isPressed = (name: string) =>
      saved.getByRole("button", { name }).getAttribute("aria-pressed");
    expect([await isPressed("Dairy"), await isPressed("Tree Nuts")]).toEqual(["true", "false"]);
  },
);

journey(
  "low ratings are grouped and answered by the AI, as the platform's operator tells it to",
  async ({ page, openDevice, address }) => {
    // A prompt about clusters gets one cluster with all its reviews. Any other is taken as asking
    // for a reply, which rhymes only if the system prompt contains `rhyme`; so the reply shows
    // whose instructions arrived.
    answer = ({ system, prompt }) => {
      if (!prompt.includes("clusters"))
        return { reply: system.includes("rhyme") ? "Sorry, Lorry" : "Sorry" };
      // Picks the ids from lines that begin with one in brackets: `[a1] It was cold` gives a1.
      // Sent back, they tie the cluster to the reviews that were asked about.
      const ids = [...prompt.matchAll(/^\[([^\]]+)\]/gm)].map(([, id]) => id);
      return { clusters: [{ label: "Cold plates", ids, summary: "Food came cold." }] };
    };
    const staff = await signInBehindTheScenes(address);
    const { data: tables } = await staff
      .from("dining_tables")
      .select("id, qr_token, restaurant_id")
      .limit(2)
      .throwOnError();
    // Each round is one guest's visit: a dish, an order with it, cash for the bill, and two stars
    // given with the table's token. Two tables make a group of more than one complaint.
    for (const { id: table_id, qr_token, restaurant_id } of tables ?? []) {
      const dish = { restaurant_id, name: `Soup ${table_id}`, price: 50 };
      const { data: soup } = await staff.from("menu_items").insert(dish).select("id").single();
      const { data: order } = await staff
        .from("orders")
        .insert({ restaurant_id, table_id })
        .select("id")
        .single()
        .throwOnError();
      const line = { restaurant_id, order_id: order.id, menu_item_id: soup?.id, qty: 1 };
      await staff.from("order_items").insert(line).throwOnError();
      // Read only after the line went in. Nothing here sets a total, so the payment takes the
      // figure that the database has for the order.
      const { data: bill } = await staff.from("orders").select("total").eq("id", order.id).single();
      const payment = { p_order: order.id, p_method: "cash", p_amount: bill?.total };
      await staff.rpc("pay_order", payment).throwOnError();
      const rating = {
        p_token: qr_token,
        p_order: order.id,
        p_rating: 2,
        p_comment: "It was cold",
      };
      await staff.rpc("qr_submit_feedback", rating).throwOnError();
    }

    // A device of its own keeps the operator's session apart from the owner's, who signs in on
    // `page`.
    const console = await openDevice({ viewport: { width: 1440, height: 900 } });
    await signIn(console, "admin");
    await console.goto("/platform?tab=prompts");
    const replies = console.locator(".kv-list-row").filter({ hasText: "Replies to guest reviews" });
    await replies.getByRole("button", { name: "Edit Prompt & Template" }).click();
    await console.getByLabel("System Prompt").fill("You rhyme.");
    await console.getByRole("button", { name: "Save System Prompt" }).click();
    // The draft below depends on the saved prompt: without the word `rhyme` the provider would
    // answer just `Sorry`.
    await console.getByText("Central AI prompt saved").waitFor();

    await signIn(page, "owner");
    await page.goto("/guests?tab=reviews");
    await page.getByRole("button", { name: "Group complaints with AI" }).click();
    await page.getByRole("button", { name: /^Cold plates/ }).click();
    await page.getByRole("button", { name: "Respond & Notes" }).first().click();
    await page.getByRole("button", { name: "Draft reply with AI" }).click();
    await page.getByText("AI draft · unapproved").waitFor();
    expect(await page.getByLabel("Guest reply draft").inputValue()).toBe("Sorry, Lorry");
  },
);

journey("a picture of his phone closes a guest's bill", async ({ address, openDevice }) => {
  const staff = await signInBehindTheScenes(address);
  const { data: restaurant } = await staff.from("restaurants").select("id").single().throwOnError();
  const upi = { enabled: true, vpa: "house@bank", auto_verify_screenshot: true };
  const saved = { p_restaurant_id: restaurant.id, p_settings_patch: { payments: { upi } } };
  await staff.rpc("save_restaurant_settings_deep_patch", saved).throwOnError();
  const dish = { restaurant_id: restaurant.id, name: "Lemon Rice", price: 80 };
  await staff.from("menu_items").insert(dish).throwOnError();
  const { data: table } = await staff
    .from("dining_tables")
    .select("qr_token")
    .limit(1)
    .single()
    .throwOnError();

  const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
  await phone.goto(`/t/${table.qr_token}`);
  await phone.getByRole("button", { name: "Add Lemon Rice" }).click();
  await phone.getByRole("button", { name: "Order · 1" }).click();
  await phone.getByRole("button", { name: "Send order" }).click();
  await phone.getByRole("button", { name: "Got it" }).click();
  await phone.getByRole("button", { name: /^Pay bill/ }).click();

  // Any picture will do, since `answer` decides what is read in it; this one shows the phone's own
  // screen.
  const photo = { name: "paid.png", mimeType: "image/png", buffer: await phone.screenshot() };
  const upload = phone.getByLabel("Upload UPI payment screenshot");
  // At first only 40 of the 80 are paid. The time is 5.5 hours ahead of UTC, as clocks in India
  // are, cut to the minute and without a zone: 10:00 UTC becomes 15:30.
  const paid = {
    is_paid: true,
    amount: 40,
    payee_upi_id: "house@bank",
    reference: "412345678901",
    paid_at: new Date(Date.now() + 5.5 * 3_600_000).toISOString().slice(0, 16),
  };
  // Each answer is this same object, so raising its amount further down changes what the provider
  // says about the second upload.
  answer = () => paid;
  await upload.setInputFiles(photo);
  await phone.getByText("The picture shows 40, but 80.00 is due").waitFor();
  // The reference stays as it was: a picture that was refused must not have used it up.
  paid.amount = 80;
  await upload.setInputFiles(photo);
  await phone.getByRole("heading", { name: "₹80.00 paid" }).waitFor();
});
