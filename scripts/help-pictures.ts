/*
 * Starts a host on a new temporary folder, signs in as the demo owner in a browser, sets up an
 * offer and then goes through the list of pictures in order. For each it opens the path, waits for
 * the network to rest, runs the entry's own preparation and writes a cut of the screen to the
 * public folder. The owner's pictures share one page, so each must leave the window at its usual
 * size; an entry with another user gets a fresh page.
 */
import { mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { launchBrowser } from "../e2e/browser";
import { endHost, runHost } from "../host/testing";

type Picture = {
  file: string;
  path: string;
  /** Whose screen it is, if not the owner's. */
  user?: string;
  /**
   * Runs before `main` is measured, so a window size set here counts for the cut.
   */
  prepare?: (page: Page) => Promise<void>;
  /** Shows the right part of a wide screen, where the till has its order. */
  rightEdge?: boolean;
  /** What stands at the picture's top, if not the screen's beginning. */
  from?: string;
};

/**
 * Takes the pictures of the help centre from the built system, with the demo restaurant in it:
 * `npx tsx scripts/build.ts && npx tsx scripts/help-pictures.ts`, whenever a screen has changed.
 * With names of files after it, it takes only those.
 */
const PICTURES: Picture[] = [
  { file: "today.webp", path: "/today" },
  {
    file: "floor-cards.png",
    path: "/floor",
    prepare: (page) => page.getByRole("button", { name: "Cards" }).click(),
  },
  { file: "pos-happy-hour-banner.png", path: "/pos", prepare: openFirstOrder, rightEdge: true },
  { file: "kitchen.webp", path: "/kds" },
  { file: "cash-page.png", path: "/cash" },
  { file: "menu.webp", path: "/menu" },
  {
    file: "bookings.webp",
    path: "/bookings",
    prepare: async (page) => {
      await page.getByRole("tab", { name: "Timeline" }).click();
      await page.getByRole("button", { name: "Close partner channels panel" }).click();
    },
  },
  { file: "guests.webp", path: "/guests" },
  { file: "valet-board.png", path: "/valet" },
  { file: "team.webp", path: "/team" },
  { file: "daily-market.webp", path: "/daily-market" },
  { file: "ad-market.webp", path: "/ad-market" },
  { file: "settings.webp", path: "/settings" },
  {
    file: "franchise.webp",
    path: "/franchise",
    user: "demo.franchisor",
    // Holds the picture back until the heading is there, even if the wait for a quiet network gave
    // up after ten seconds.
    prepare: (page) => page.getByRole("heading", { level: 1 }).waitFor(),
  },
  {
    file: "store.webp",
    path: "/order/marigold-kitchen?env=demo",
    // Guests see no frame around it, and a narrow page has no margins.
    prepare: (page) => page.setViewportSize(SIZE),
  },
  {
    file: "partners.webp",
    path: "/settings/modules-integrations/aggregators",
    from: "UrbanPiper Hub",
    rightEdge: true,
  },
  {
    file: "support.webp",
    path: "/support",
    prepare: (page) => page.getByRole("button", { name: "Open", exact: true }).first().waitFor(),
  },
  {
    file: "platform.webp",
    path: "/platform",
    user: "demo.admin",
    from: "Total Platform GMV",
  },
];
const FOLDER = "public/help-screenshots";
const WINDOW = { width: 1280, height: 900 };
const SIZE = { width: 760, height: 500 };
const PASSWORD = "only-for-pictures";

const data = await mkdtemp(join(tmpdir(), "help-pictures-"));
const host = await runHost({ DATA_DIR: data, ADMIN_PASSWORD: PASSWORD, DEMO_PASSWORD: PASSWORD });
const browser = await launchBrowser();
try {
  const owner = await openAs("demo.owner");
  // Comes before the loop, because the till's banner needs an offer that is already running.
  await startHappyHour(owner);
  await mkdir(FOLDER, { recursive: true });
  const wanted = process.argv.slice(2);
  for (const picture of PICTURES) {
    // Names must match `file` in full, like `menu.webp`; without names nothing is skipped.
    if (wanted.length > 0 && !wanted.includes(picture.file)) continue;
    const page = picture.user ? await openAs(picture.user) : owner;
    await page.goto(picture.path);
    // Screens that ask every few seconds never come to rest.
    await page.waitForLoadState("networkidle", { timeout: 10_000 }).catch(() => undefined);
    await picture.prepare?.(page);
    await takePicture(page, picture);
  }
} finally {
  // The folder goes last, since the host was given it to keep its data in and must have ended
  // first.
  await browser.close();
  await endHost(host);
  await rm(data, { recursive: true });
}

/** The screen without the frame around it, which looks the same everywhere. */
async function takePicture(page: Page, { file, rightEdge, from }: Picture) {
  const place = await page.locator("main").boundingBox();
  if (!place) throw new Error(`There is no screen at ${page.url()}`);
  const fitting = { width: place.x + SIZE.width, height: place.y + SIZE.height };
  // If `main` starts at x 240, the window becomes 1000 wide and the cut starts at 1000 - 760 =
  // 240. With `rightEdge` the window is 1280 wide and the cut starts at 520.
  const { width, height } = rightEdge ? WINDOW : fitting;
  await page.setViewportSize({ width, height });
  if (from) {
    const top = page.locator("main").getByText(from).first();
    await top.evaluate((element) => {
      element.style.scrollMarginTop = "1.75rem";
      element.scrollIntoView();
    });
  }
  // Pictures of dishes and moving parts come to rest.
  await page.waitForTimeout(1500);
  // Playwright's own screenshots come as PNG or JPEG, so WebP is asked of Chromium itself, through
  // its DevTools protocol.
  const browserItself = await page.context().newCDPSession(page);
  const { data } = await browserItself.send("Page.captureScreenshot", {
    ...(file.endsWith(".webp") ? { format: "webp", quality: 75 } : { format: "png" }),
    clip: { x: width - SIZE.width, y: place.y, ...SIZE, scale: 1 },
  });
  await writeFile(join(FOLDER, file), data, "base64");
  // The owner's page is used again, and the next picture measures `main` at this size.
  await page.setViewportSize(WINDOW);
}

async function openAs(user: string) {
  // Each context has its own cookies, so signing in as someone else leaves the owner signed in.
  const context = await browser.newContext({
    baseURL: host.address,
    reducedMotion: "reduce",
    viewport: WINDOW,
  });
  const page = await context.newPage();
  await page.goto("/internal-demo");
  await page.getByLabel(/username/i).fill(user);
  await page.getByLabel("Password", { exact: true }).fill(PASSWORD);
  await page.getByRole("button", { name: /sign in/i }).click();
  // The changed address shows that signing in is over; opening another path sooner could cut it
  // short.
  await page.waitForURL((url) => url.pathname !== "/internal-demo");
  return page;
}

async function startHappyHour(page: Page) {
  await page.goto("/marketing");
  await page.getByRole("tab", { name: /Offers/ }).click();
  await page.getByRole("button", { name: "New Happy Hour" }).click();
  const editor = page.getByRole("dialog", { name: "Create Happy Hour" });
  await editor.getByLabel("Happy Hour Name").fill("Happy Hour");
  await editor.getByRole("button", { name: "Everyday" }).click();
  // With every day chosen and these hours, the offer runs at practically whatever time the
  // pictures are taken.
  await editor.getByLabel("From", { exact: true }).fill("00:00");
  await editor.getByLabel("To", { exact: true }).fill("23:59");
  await editor.getByLabel("Discount Percentage (%)").fill("20");
  await editor.getByLabel(/Announcement Banner/).fill("20% off everything you order now");
  await editor.getByRole("button", { name: "Create Happy Hour" }).click();
  await editor.waitFor({ state: "detached" });
}

async function openFirstOrder(page: Page) {
  // Counts on the dialog being open on arrival: `press` waits for it, and fails if it doesn't
  // come.
  await page.getByRole("dialog", { name: "New order" }).press("Escape");
  await page.getByRole("tablist", { name: "Open orders" }).getByRole("tab").first().click();
}
