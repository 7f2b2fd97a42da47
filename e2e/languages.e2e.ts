/*
 * Checks that display choices reach the open page and survive a reload, first for the language and
 * then for colours and density. The language journey goes from English through Korean and Hindi
 * and back, and looks at a second tab, the fonts, the accessible names and lines added later. The
 * display journey makes its choices faster than they are applied, then resets while one is
 * pending. Both read the page's own state from inside the browser, and poll where a change takes
 * time.
 */
import { expect } from "vitest";
import { journey, signIn } from "./journey";

journey(
  "the whole page changes its language in place, in every tab, and comes to rest",
  async ({ page }) => {
    await signIn(page, "demo.owner");
    await page.goto("/floor");
    const search = page.locator("input[placeholder*='Search table']");
    await search.fill("Save");
    const other = await page.context().newPage();
    await other.goto("/floor");
    await other.getByRole("link", { name: "Tables" }).waitFor();

    await page.getByRole("button", { name: /Switch language to Korean/ }).click();
    for (const tab of [page, other]) {
      await tab.getByRole("link", { name: "테이블", exact: true }).waitFor();
      expect(await tab.locator("html").getAttribute("lang")).toBe("ko");
    }
    const field = page.locator("input[placeholder*='테이블, 고객 검색']");
    // The field is found by its Korean placeholder, since the English locator no longer matches.
    // "Save" could be taken for a word of the interface, so it shows that typed values are left
    // alone.
    expect(await field.inputValue(), "what somebody typed").toBe("Save");

    // Also a computer without Asian fonts shows no empty boxes.
    const boxes = () =>
      page.evaluate(() => {
        const canvas = document.createElement("canvas");
        const context = canvas.getContext("2d");
        if (!context) return "no canvas";
        context.font = `16px ${getComputedStyle(document.body).fontFamily}`;
        // The first sign is a code point that never stands for a character, so it is drawn as the
        // font's replacement box. A sign whose picture equals that one has no glyph. Spreading the
        // string splits it by code points, which keeps this first sign whole.
        const [box, ...signs] = [..."\u{10fffe}테क＋％"].map((sign) => {
          // Without clearing, each picture would contain the signs before it, none would equal the
          // box, and the count would be 0 even with no fonts.
          context.clearRect(0, 0, 99, 99);
          context.fillText(sign, 0, 20);
          return canvas.toDataURL();
        });
        return signs.filter((sign) => sign === box).length;
      });
    // Fonts may arrive after the first drawing, so the signs are drawn again until none is a box.
    await expect.poll(boxes).toBe(0);

    // Who listens to the page hears Korean too, while the screens' own names stay as they are.
    const searchButton = page.getByRole("button", { name: "페이지, 설정, 작업 검색" });
    expect(await searchButton.getAttribute("aria-label")).toMatch(/^Search pages/);
    await searchButton.click();
    await page.getByRole("dialog", { name: "페이지, 설정, 작업으로 이동" }).waitFor();
    await page.keyboard.press("Escape");

    // A line that the screen writes later is never painted in English.
    const seen = await page.evaluate(async () => {
      const line = document.body.appendChild(document.createElement("p"));
      // Two separate text nodes are added, so the word can be translated while the number beside
      // it is replaced on its own.
      line.append("Table ", "12");
      // The frame callback runs before that frame is painted, so the text read next is what would
      // be seen first.
      await new Promise(requestAnimationFrame);
      const first = line.textContent;
      line.lastChild?.replaceWith("14");
      await new Promise(requestAnimationFrame);
      const second = line.textContent;
      let writes = 0;
      const watcher = new MutationObserver((changes) => {
        writes += changes.length;
      });
      watcher.observe(line, { subtree: true, childList: true, characterData: true });
      // This adds an empty node, which is the one change the watcher should count. A translator
      // that answered its own writes would push the number above 1 within the 200 ms.
      line.append("");
      await new Promise((resolve) => setTimeout(resolve, 200));
      watcher.disconnect();
      line.remove();
      return { first, second, writes };
    });
    expect(seen).toEqual({ first: "테이블 12", second: "테이블 14", writes: 1 });

    await page.getByRole("button", { name: /Switch language to Hindi/ }).click();
    await page.getByRole("link", { name: "टेबल", exact: true }).waitFor();
    await page.reload();
    await page.getByRole("link", { name: "टेबल", exact: true }).waitFor();
    await page.getByRole("button", { name: /Switch language to English/ }).click();
    await page.getByRole("link", { name: "Tables", exact: true }).waitFor();
    await search.waitFor();
    await page.getByRole("button", { name: "Search pages, settings and actions" }).waitFor();
    await other.close();
  },
);

journey("My Display keeps each choice, also those made in a hurry", async ({ page }) => {
  await signIn(page, "demo.manager");
  const open = async () => {
    await page.getByRole("button", { name: "My Display preferences" }).click();
    await page.getByRole("dialog", { name: "My Display" }).waitFor();
  };
  const brand = () =>
    page.evaluate(() => {
      // Only values written on the root element itself are read, not what style sheets would give.
      const { style, dataset } = document.documentElement;
      const bar = style.getPropertyValue("--kv-topbar-bg");
      return [style.getPropertyValue("--color-brand-600"), bar, dataset.density];
    });
  await open();
  // Both are still waiting for the end of the dragging when the third choice comes.
  await page.getByLabel("Accent colour picker").fill("#059669");
  await page.getByLabel("Top bar colour custom picker").fill("#f9da73");
  await page.getByRole("button", { name: "Compact" }).click();
  await expect.poll(brand).toEqual(["#059669", "#f9da73", "compact"]);
  // The wait is set up before the colour is filled in, so a quick answer is not missed. It is
  // awaited before the reload, which could otherwise cut the saving short.
  const saved = page.waitForResponse((answer) =>
    Boolean(answer.request().postData()?.includes('"topbar_text"')),
  );
  // White on #f9da73 has a contrast of about 1.4:1, far below 4.5:1, so the screen has to adjust
  // it.
  await page.getByLabel("Top bar colour text colour").fill("#ffffff");
  await page.getByText(/^Adjusted #ffffff .* to meet the 4.5:1 readability minimum/).waitFor();
  await saved;
  await page.reload();
  await expect.poll(brand).toEqual(["#059669", "#f9da73", "compact"]);

  await open();
  await page.getByLabel("Accent colour picker").fill("#d9232e");
  await page.getByRole("button", { name: "Reset to defaults" }).click();
  // The accent chosen just before the reset may still be pending. The pause gives it time to come
  // through, and the single look afterwards catches it, where a poll could pass too early.
  await page.waitForTimeout(600);
  expect(await brand()).toEqual(["#4f46e5", "", "comfortable"]);
});
