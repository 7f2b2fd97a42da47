/*
 * Checks what must work before anybody can use the pages: the administrator's sign-in, pictures
 * for emoji, and a browser with a bare locale. The first journey also visits the demo and comes
 * back. The second makes a browser look as if it lacked an emoji font and then reads a drawn
 * pixel, while the third starts a browser of its own.
 */
import { expect } from "vitest";
import { inTheHouse, launchBrowser } from "./browser";
import { journey, signIn } from "./journey";

journey("a new installation lets its administrator in, and only him", async ({ page }) => {
  await page.goto("/login");
  await page.getByLabel(/username/i).fill("admin");
  await page.getByLabel("Password", { exact: true }).fill("a guess");
  await page.getByRole("button", { name: /sign in/i }).click();
  await page.getByText("Wrong username or password.").waitFor();

  const console = page.getByRole("heading", { name: "Platform Console" });
  await signIn(page, "admin");
  await console.waitFor();
  // The session must outlive a reload, without a second sign-in.
  await page.reload();
  await console.waitFor();

  // A look at the demo locks nobody out of the real thing.
  await page.getByRole("button", { name: "Demo", exact: true }).click();
  await page.getByRole("heading", { name: "Internal Demo Sign-In" }).waitFor();
  await page.getByRole("link", { name: /Live Login/ }).click();
  await page.getByLabel("Password", { exact: true }).waitFor();
  await signIn(page, "admin");
  await console.waitFor();
});

journey("a device without coloured signs gets them", async ({ page }) => {
  const fetched: string[] = [];
  // Listening begins before the first page opens, so that no early font request is missed.
  page.on("request", (request) => fetched.push(request.url()));
  const fonts = () => fetched.filter((url) => /emoji.*woff/.test(url)).length;
  await page.goto("/login");
  await page.getByLabel(/username/i).waitFor();
  await page.waitForLoadState("networkidle");
  // This computer may have none itself.
  const loaded = fonts();

  // On the other device the first try to draw one leaves nothing.
  await page.addInitScript(() => {
    // The first call draws nothing and puts the real fillText back, so later drawing works. The
    // script runs before the page's own at the reload, and thus the page's first attempt is the
    // blank one.
    const { fillText } = CanvasRenderingContext2D.prototype;
    CanvasRenderingContext2D.prototype.fillText = () => {
      CanvasRenderingContext2D.prototype.fillText = fillText;
    };
  });
  await page.reload();
  const isRed = () =>
    page.evaluate(async () => {
      const [font] = await document.fonts.load('32px "Noto Color Emoji"', "🍅");
      const context = document.createElement("canvas").getContext("2d");
      if (!font || !context) return false;
      context.font = '32px "Noto Color Emoji"';
      context.fillText("🍅", 0, 40);
      // One pixel inside the tomato is read, and green is skipped. Red must lead blue by more than
      // 50, which neither an empty canvas nor a grey outline does.
      const [red = 0, , blue = 0] = context.getImageData(16, 30, 1, 1).data;
      return red > blue + 50;
    });
  // The font may arrive late, so the drawing is repeated until it has colour.
  await expect.poll(isRed).toBe(true);
  expect(fonts()).toBeGreaterThan(loaded);
});

journey("a computer that was given no language shows the pages", async ({ address }) => {
  const browser = await launchBrowser({ ...process.env, LANGUAGE: "", LC_ALL: "C.UTF-8" });
  try {
    const page = await browser.newPage({ baseURL: inTheHouse(address) });
    await signIn(page, "owner");
    await page.getByRole("navigation").first().waitFor();
  } finally {
    // This browser belongs to the journey and not to a fixture, so it is closed even after a
    // failure.
    await browser.close();
  }
});
