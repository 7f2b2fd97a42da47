/*
 * Checks what surrounds the screens: navigation, search, help and the way the app loads its parts.
 * Failing networks and a newer version are staged by intercepting requests, and comeBetween
 * returns a function that ends the interference. Two journeys leave a mark on globalThis, which a
 * full page load wipes out, to tell whether the page was reloaded.
 */
import { expect } from "vitest";
import { answerTo, comeBetween } from "./browser";
import { journey, signIn } from "./journey";

journey(
  "the order that somebody gives their navigation holds on all devices",
  async ({ page, openDevice }) => {
    await signIn(page, "demo.owner");
    await page.getByRole("button", { name: "Customize navigation" }).click();
    await page.getByRole("button", { name: "Move Kitchen to the top" }).click();
    await page.getByRole("dialog").getByRole("button", { name: "Done" }).click();
    const first = page.getByRole("navigation", { name: "Main" }).getByRole("link").first();
    expect(await first.textContent()).toBe("Kitchen");

    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await signIn(phone, "demo.owner");
    const bar = phone.getByRole("navigation", { name: "Main mobile" }).getByRole("link");
    await bar.first().waitFor();
    // allTextContents() doesn't wait and would return an empty list while the bar loads, so its
    // first link is awaited before.
    expect((await bar.allTextContents())[0]).toBe("Kitchen");
  },
);

journey.for([
  { width: 390, height: 844 },
  { width: 820, height: 1180 },
])(
  "at $width × $height nothing of the frame is cut off or too small for a finger",
  async (viewport, { openDevice }) => {
    const page = await openDevice({ viewport, hasTouch: true });
    await signIn(page, "demo.waiter");
    // Returns a line of text for each control at fault, so that a failed comparison with the empty
    // list shows its name, size and position.
    const findFaults = () =>
      page.evaluate(() => {
        // While a modal dialog is open, the controls below it can't be reached, so the last one in
        // the document is examined instead of the page.
        const top = [...document.querySelectorAll("dialog:modal")].at(-1) ?? document;
        return [...top.querySelectorAll("a, button, select, input")].flatMap((control) => {
          const { left, right, width, height } = control.getBoundingClientRect();
          // Only the sides are checked, as a page may well scroll up and down.
          const isReachable = left >= 0 && right <= innerWidth;
          // What stands in the frame is the screen's own.
          if (control.closest("main") && top === document) return [];
          // A width of 0 means that the control isn't shown. One of 38 × 44 is reported, and one
          // of 40 × 44 passes if it lies within both edges.
          if (!width || (width >= 40 && height >= 44 && isReachable)) return [];
          // A row that scrolls sideways may go on beyond the edge.
          if (height >= 44 && control.closest(".kv-pill-rail")) return [];
          const name = control.getAttribute("aria-label") ?? control.textContent;
          return `${name}: ${Math.round(width)} × ${Math.round(height)}, from ${Math.round(left)}`;
        });
      });
    // The faults are looked for once, at that moment, so what is to be measured must be on the
    // screen first.
    await page.getByRole("button", { name: /tools and account/ }).waitFor();
    expect(await findFaults()).toEqual([]);
    await page.getByRole("button", { name: /tools and account/ }).click();
    await page.getByRole("button", { name: "Lock screen" }).waitFor();
    expect(await findFaults()).toEqual([]);
    await page.getByRole("button", { name: "Customize nav", exact: true }).click();
    await page.getByRole("dialog", { name: "Customize navigation" }).waitFor();
    expect(await findFaults()).toEqual([]);
  },
);

journey("one word finds a page, and the next one a tool", async ({ page }) => {
  await signIn(page, "demo.owner");
  await page.getByRole("button", { name: "Search pages, settings and actions" }).click();
  const field = page.getByRole("combobox", { name: "Search pages, settings and actions" });
  await field.fill("reservation");
  await page.getByRole("option", { name: /^Bookings/ }).waitFor();
  // The page below hears nothing of what is typed right after the shortcut.
  await page.keyboard.press("Escape");
  await page.keyboard.press("Control+k");
  // The keys go to whatever has the focus, without waiting for the field. If the focus came late,
  // the first letters would be missing and Enter would not lead to the cash page.
  await page.keyboard.type("z report");
  await page.keyboard.press("Enter");
  await page.waitForURL("**/cash");
  await page.keyboard.press("Control+k");
  await page.keyboard.type("hand terminal");
  await page.getByRole("option", { name: /^Switch staff member/ }).click();
  await page.getByRole("dialog", { name: "Switch staff member (PIN)" }).waitFor();
});

journey("help opens with the page's own guide and leads to what one may open", async ({ page }) => {
  await signIn(page, "demo.waiter");
  await page.goto("/floor");
  await page.getByRole("button", { name: "Help and walkthroughs" }).click();
  const help = page.getByRole("dialog", { name: "Help & Page Guide" });
  await help.getByRole("heading", { name: "Tables & Floor Plan" }).waitFor();
  const picture = help.getByRole("img", { name: "Tables & Floor Plan" });
  // naturalWidth stays 0 until an image has loaded, and also when it can't be loaded, so this
  // shows that the picture really arrived.
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(0);

  await help.getByLabel("Search help guides").fill("gemini");
  await help.getByRole("button", { name: "Open AI Settings" }).click();
  // A waiter may not open these settings. He is told so, and the help stays open behind the
  // message for the next search.
  await page.getByText(/Your current role \(WAITER\)/).waitFor();
  await page.getByRole("button", { name: "Understood" }).click();
  await help.getByLabel("Search help guides").fill("split");
  await help.getByRole("button", { name: "Open Orders" }).click();
  await page.waitForURL("**/pos");
});

journey("a network that fails while the frame loads takes no screen away", async ({ page }) => {
  const parts = /assets\/(SosAlarm|ChitNotice|ChitPrinter)/;
  // Ordinary files still load. The three parts fail, and so does each HEAD request, so that the
  // app finds no connection when it probes for one.
  const reconnect = await comeBetween(page, /assets\/|config\.js/, (route) => {
    const isProbe = route.request().method() === "HEAD";
    return isProbe || parts.test(route.request().url()) ? route.abort() : route.continue();
  });
  // The wait is set up before signing in, because the request may be sent during it and would
  // otherwise be missed.
  const isAsked = page.waitForRequest(parts);
  await signIn(page, "demo.waiter");
  await isAsked;
  await page.goto("/floor");
  await page.getByRole("button", { name: /^Table 1,/ }).waitFor();
  // Listening has to begin before the connection is back. Only a good answer counts, not an
  // earlier failure.
  const arrives = page.waitForResponse((answer) => parts.test(answer.url()) && answer.ok());
  reconnect();
  await arrives;
  await page.getByRole("button", { name: /^Table 1,/ }).waitFor();
});

journey("a screen that the network keeps away opens with another try", async ({ page }) => {
  await signIn(page, "demo.owner");
  await page.goto("/floor");
  await page.getByRole("button", { name: /^Table 1,/ }).waitFor();
  await page.evaluate(() => Object.assign(globalThis, { isSamePage: true }));
  // Set up after the floor has loaded, so that nothing but the reports screen is kept away.
  const reconnect = await comeBetween(page, /assets\/ReportsScreen/, (route) => route.abort());
  await page.getByRole("button", { name: "Search pages, settings and actions" }).click();
  await page.getByRole("combobox", { name: "Search pages" }).fill("reports");
  await page.getByRole("option", { name: /^Reports/ }).click();
  await page.getByText("This screen could not be opened.").waitFor();
  reconnect();
  await page.getByRole("button", { name: "Try again" }).click();
  await page.getByRole("heading", { name: "Reports" }).waitFor();
  // The mark is still there, so the second try fetched the screen without reloading the page.
  expect(await page.evaluate(() => "isSamePage" in globalThis)).toBe(true);
});

journey("a till loads a new version once nothing is open or typed on it", async ({ page }) => {
  // The clock is replaced before the app starts, so that its timers follow the test's time and
  // minutes pass at once.
  await page.clock.install();
  await signIn(page, "demo.waiter");
  await page.goto("/floor");
  await page.getByRole("button", { name: /^Table 1,/ }).waitFor();
  const isSamePage = () => page.evaluate(() => "isSamePage" in globalThis);
  await page.evaluate(() => Object.assign(globalThis, { isSamePage: true }));
  await page.getByRole("button", { name: "Search pages, settings and actions" }).click();
  const field = page.getByRole("combobox", { name: "Search pages" });
  await field.fill("tips");

  // Matches the root page alone. A real navigation gets the true page, while a request in the
  // background gets one that names another main script, which looks like a new version.
  await page.route(/:\d+\/$/, async (route) => {
    if (route.request().isNavigationRequest()) return route.continue();
    const answer = await answerTo(route);
    const body = (await answer.text()).replace(/assets\/index-/, "assets/newer-");
    await route.fulfill({ response: answer, body });
  });
  const isAsked = page.waitForResponse(/:\d+\/$/);
  // Eleven minutes, in minutes and seconds. Timers that fall due on the way are run.
  await page.clock.runFor("11:00");
  await isAsked;
  // The new version is known by now, but the text in the search field must hold the reload back.
  expect(await isSamePage()).toBe(true);
  await field.fill("");
  await page.keyboard.press("Escape");
  await expect
    .poll(async () => {
      // Each try lets another half minute pass, since the reload need not follow at once when the
      // field is closed.
      await page.clock.runFor("00:30");
      // Reading the page fails while it is being replaced. That counts as still the old page, so
      // the next try looks again.
      return isSamePage().catch(() => true);
    })
    .toBe(false);
  await page.getByRole("button", { name: /^Table 1,/ }).waitFor();
});
