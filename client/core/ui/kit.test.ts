/*
 * Builds the page of kit parts in memory once and drives it in a real browser with mouse, touch,
 * keyboard and print. The first hook fills script and style and launches the browser; open puts
 * both into a new page before each test and keeps it in the shared page variable, which the
 * helpers read when called. A test that needs touch or another locale closes that page and opens
 * its own. Many tests then swap the body for small markup and report through document.title, since
 * code run by page.evaluate shares no variables with the test.
 */
import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import type { Browser, Page } from "playwright-core";
import { build } from "vite";
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import { launchBrowser } from "../../../e2e/browser";
import { contrastRatio } from "../theme/colour";
import { ACCENT_PRESETS } from "../theme/presets";

const ENTRY = "virtual:kit";
/**
 * The plugin below serves this as the entry, so no such file has to exist on disk. The comma
 * listeners go on the window and therefore outlive a test that replaces the body.
 */
const MOUNT = `
  import { createElement } from "react";
  import { createRoot } from "react-dom/client";
  import "/client/app.css";
  import { readDecimalCommas } from "/client/core/ui/decimal-comma.ts";
  import { KitPage } from "/client/core/ui/KitPage.tsx";
  import { guardTaps } from "/client/core/ui/tap-guard.ts";
  guardTaps();
  readDecimalCommas();
  createRoot(document.getElementById("root")).render(createElement(KitPage));
`;

let browser: Browser;
let page: Page;
let script = "";
let style = "";

beforeAll(async () => {
  // Vite's build may return one result or an array of them; wrapping and flattening gives the
  // first in both cases.
  const [built] = [
    await build({
      configFile: false,
      logLevel: "error",
      plugins: [
        react(),
        tailwindcss(),
        {
          name: "kit-entry",
          // Undefined hands the id on to the other plugins, so ordinary imports resolve as usual.
          resolveId: (id) => (id === ENTRY ? id : undefined),
          load: (id) => (id === ENTRY ? MOUNT : undefined),
        },
      ],
      build: { write: false, target: "es2022", rollupOptions: { input: ENTRY } },
    }),
  ].flat();
  // A watcher is also a possible result by type and has no output, so this check narrows the type
  // as well.
  if (!built || !("output" in built)) throw new Error("The kit was not built");
  for (const file of built.output) {
    if (file.type === "chunk") script += file.code;
    else if (file.fileName.endsWith(".css")) style += file.source;
  }
  browser = await launchBrowser();
});
// The browser is still unset when the build or the launch has failed.
afterAll(() => browser?.close());

/**
 * Overwrites the shared page without closing the old one, so whoever reopens must close first:
 * afterEach closes just the latest. The options are spread after the default viewport and win over
 * it.
 */
async function open(options: Parameters<Browser["newPage"]>[0] = {}) {
  page = await browser.newPage({ viewport: { width: 1440, height: 900 }, ...options });
  await page.setContent('<!doctype html><div id="root"></div>');
  await page.addStyleTag({ content: style });
  await page.addScriptTag({ content: script, type: "module" });
  // React renders some time after the script tag is added; without this wait a test could press
  // buttons that aren't there yet.
  await page.getByRole("heading", { name: "The kit" }).waitFor();
}
beforeEach(() => open());
afterEach(() => page.close());

/**
 * Without exact, Playwright would also accept a button that has the name somewhere within a longer
 * one.
 */
const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
/**
 * A function rather than a constant, because page changes with each test.
 */
const dialog = () => page.getByRole("dialog", { name: "Move table 12" });

test.each([
  { way: "Escape", close: () => page.keyboard.press("Escape") },
  { way: "a tap beside it", close: () => page.mouse.click(20, 450) },
  { way: "its cross", close: () => press("Close dialog") },
])("a dialog closed by $way gives the focus back and forgets its content", async ({ close }) => {
  await press("Open normal");
  await dialog().getByRole("textbox").fill("7");
  await close();
  await dialog().waitFor({ state: "hidden" });
  // Focus may come back a moment after the dialog is hidden, so this asks repeatedly instead of
  // once.
  await expect
    .poll(() => page.evaluate(() => document.activeElement?.textContent))
    .toBe("Open normal");

  // The old field has to leave the document before the dialog opens again, or the empty value
  // below could not show that the content was made anew.
  await expect.poll(() => page.locator("dialog input").count()).toBe(0);
  await press("Open normal");
  expect(await dialog().getByRole("textbox").inputValue()).toBe("");
});

test("a toast can be read and tapped away above a dialog, and outlives it", async () => {
  await press("Open normal");
  await press("Move");
  // Playwright clicks only what really receives the pointer, so this step fails if the dialog lies
  // over the toast.
  await page.getByRole("status").getByText("Moved").click();
  await dialog().waitFor();
  expect(await page.getByText("✓ Moved").count()).toBe(0);

  // In one go: a busy computer may need longer for two presses than a toast stays.
  const buttons = ["Move", "Close dialog"].map((name) => page.getByRole("button", { name }));
  // The handles are fetched beforehand so that both presses happen inside one call in the page,
  // with no round trip between them.
  const [move, close] = await Promise.all(buttons.map((button) => button.elementHandle()));
  const isShown = await page.evaluate(
    async ([move, close]) => {
      (move as HTMLElement).click();
      (close as HTMLElement).click();
      // Looks once per frame until no dialog is open, and only then asks whether the toast is
      // still there.
      while (document.querySelector("dialog[open]")) await new Promise(requestAnimationFrame);
      return document.body.textContent.includes("✓ Moved");
    },
    [move, close],
  );
  expect(isShown).toBe(true);
});

test("a toast leaves a dialog's buttons free, also when the phone is turned meanwhile", async () => {
  await page.close();
  await open({ viewport: { width: 844, height: 300 }, hasTouch: true });
  await press("Open sheet");
  // The toast stays until the test has looked at it.
  await page.clock.install();
  // The clock jumps forward to this moment and stops; it must lie in the future of the page's
  // clock, hence the ten seconds of margin.
  await page.clock.pauseAt(Date.now() + 10_000);
  await press("Move");
  const toast = page.getByRole("status").getByText("Moved");
  const heights: number[] = [];
  // The toast appeared in landscape, so the first round turns the phone to portrait and the second
  // turns it back. The press on Move in each round fails if the toast covers the button.
  for (const viewport of [
    { width: 390, height: 844 },
    { width: 844, height: 300 },
  ]) {
    await page.setViewportSize(viewport);
    heights.push((await toast.boundingBox())?.height ?? 0);
    await press("Move");
  }
  expect(Math.max(...heights)).toBeLessThan(80);
});

test("whatever accent people choose, what is written on it and in it can be read", async () => {
  // Failures are gathered rather than asserted one by one, so a single run names every theme,
  // accent and class that falls short.
  const unreadable: string[] = [];
  for (const theme of ["light", "dark"]) {
    for (const { name } of ACCENT_PRESETS) {
      await page.getByLabel("Accent").selectOption(name);
      const pairs = await page.evaluate(accentPairs);
      for (const { of, ground, text } of pairs) {
        // WCAG asks for a contrast of at least 4.5 to 1 for text of normal size at level AA.
        if (contrastRatio(ground, text) < 4.5) unreadable.push(`${theme} ${name} ${of}`);
      }
    }
    // The theme variable merely labels the failures; this button is what changes the look, so it
    // must come after all accents of a round.
    await press("Light or dark");
  }
  expect(unreadable).toEqual([]);
});

/** Runs in the page; a canvas turns every notation of a colour into plain bytes. */
function accentPairs() {
  const context = document.createElement("canvas").getContext("2d", { willReadFrequently: true });
  // Paints one pixel, reads it back and drops its alpha. Red 255, green 0, blue 10 becomes
  // "#ff000a"; without the padding the small values would lose a digit.
  const hex = (colour: string) => {
    if (!context) throw new Error("No canvas");
    context.fillStyle = colour;
    context.fillRect(0, 0, 1, 1);
    const bytes = [...context.getImageData(0, 0, 1, 1).data.slice(0, 3)];
    return `#${bytes.map((byte) => byte.toString(16).padStart(2, "0")).join("")}`;
  };
  return ["btn btn-primary", "badge badge-brand", "tone-primary", "tone-primary-solid"].map(
    (of) => {
      // The element must be in the document, since a detached one has no computed colours. They
      // are read before it is removed because the computed style is live.
      const element = document.body.appendChild(document.createElement("span"));
      element.className = of;
      const { backgroundColor, color } = getComputedStyle(element);
      element.remove();
      return { of, ground: hex(backgroundColor), text: hex(color) };
    },
  );
}

test("a finger finds 44 px, even when somebody chose compact at a desk", async () => {
  await press("Compact");
  const height = async () =>
    (await page.getByRole("button", { name: "Hold" }).boundingBox())?.height;
  expect(await height()).toBe(36);
  // Touch is fixed when a page is created, so the same button can be measured for a finger only on
  // a new page.
  await page.close();
  await open({ hasTouch: true, isMobile: true });
  await press("Compact");
  expect(await height()).toBe(44);
});

/** A phone on which time passes only when the test lets it. */
async function openOnPhone() {
  await page.close();
  await open({ hasTouch: true, isMobile: true });
  // Installed after the kit has rendered, so its start runs on real time. From here the gaps
  // between taps are exact, however slow the computer is.
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 10_000);
}

// Each pause precedes one further tap, and taken lists the labels that got through. With pauses
// 150 and 500 the tap at 150 ms is swallowed and the one at 650 reaches "Pay". Where "Pay" arrives
// at 2000 ms, a tap at 2300 is too early and one at 2700 counts. A changing count lets quick taps
// through, except on a btn-primary.
test.each([
  { what: "another button there", pauses: [150], taken: "Send" },
  { what: "another button there", pauses: [150, 500], taken: "Send,Pay" },
  { what: "another button there, late", after: 2000, pauses: [2300], taken: "Send" },
  { what: "another button there, late", after: 2000, pauses: [2700], taken: "Send,Pay" },
  { what: "another name on it", pauses: [150], taken: "Send" },
  { what: "a count on it", pauses: [50, 50, 50], taken: "Send,Send: 1,Send: 2,Send: 3" },
  { what: "a count on it", look: "btn-primary", pauses: [150, 500], taken: "Send,Send: 1" },
])("taps on a button that brings $what, after $pauses ms", async ({ pauses, taken, ...button }) => {
  await openOnPhone();
  await page.evaluate(({ what, look = "", after = 0 }) => {
    // Lays a new button over the whole viewport, so the same point hits whatever is there. The
    // cases with a name or a count keep the element and change just its text.
    const lay = (says: string) => {
      document.body.innerHTML = `<button class="${look}" style="position: fixed; inset: 0">${says}</button>`;
    };
    const taken: string[] = [];
    lay("Send");
    document.body.onclick = ({ target }) => {
      const button = target as HTMLButtonElement;
      // The label is noted before it changes, so the first entry is "Send" and not what the tap
      // turned it into.
      taken.push(button.textContent);
      document.title = taken.join();
      if (what.includes("count")) button.textContent = `Send: ${taken.length}`;
      else if (what.includes("name")) button.textContent = "Pay";
      else if (after) setTimeout(lay, after, "Pay");
      else lay("Pay");
    };
  }, button);
  // The leading 0 stands for the first tap, which comes without a wait.
  for (const pause of [0, ...pauses]) {
    if (pause) await page.clock.runFor(pause);
    await page.touchscreen.tap(200, 300);
  }
  expect(await page.title()).toBe(taken);
});

test("a finger that goes on tapping charges one guest, until it has rested", async () => {
  await openOnPhone();
  await page.evaluate(() => {
    document.body.innerHTML = `<button class="btn-primary" style="position: fixed; inset: 0">Charge 12</button>`;
    const charge = document.querySelector("button") as HTMLButtonElement;
    let shares = 0;
    // The button is enabled again after 350 ms. With taps 200 ms apart, the second meets it
    // disabled but the third, at 400 ms, finds "Charge 13" ready to be pressed.
    charge.onclick = () => {
      document.title = `${++shares} charged`;
      charge.disabled = true;
      charge.textContent = "Processing…";
      setTimeout(() => {
        charge.disabled = false;
        charge.textContent = "Charge 13";
      }, 350);
    };
  });
  for (let taps = 0; taps < 8; taps++) {
    await page.touchscreen.tap(200, 300);
    await page.clock.runFor(200);
  }
  expect(await page.title()).toBe("1 charged");
  // The eighth tap fell at 1400 ms and the clock stands at 1600. These 400 ms make a rest of 600
  // ms between that tap and the next.
  await page.clock.runFor(400);
  await page.touchscreen.tap(200, 300);
  expect(await page.title()).toBe("2 charged");
});

test.each([
  { row: "the one", list: "height: auto" },
  { row: "one from below the fold", list: "height: 200px; overflow: auto" },
])("a finger on its way to one row doesn't press $row that takes its place", async ({ list }) => {
  await openOnPhone();
  // Rows are 100 px high, so a tap at 150 hits the second and one at 350 lands below the third. In
  // the list of 200 px the third row starts out of sight and scrolls nowhere: it moves up when the
  // first is removed.
  await page.evaluate((style) => {
    const rows = ["4", "5", "6"].map((table) => `<button>Serve ${table}</button>`);
    document.body.innerHTML = `<style>button { display: block; height: 100px }</style><div style="${style}">${rows.join("")}</div>`;
    document.body.onclick = ({ target }) => {
      document.title = `${(target as Element).textContent}`;
    };
  }, list);
  const tapSecondRow = async () => {
    // Cleared before each tap, so a swallowed one reads "nothing" instead of the previous result.
    await page.evaluate(() => {
      document.title = "nothing";
    });
    await page.touchscreen.tap(20, 150);
    return page.title();
  };
  expect(await tapSecondRow()).toBe("Serve 5");
  await page.touchscreen.tap(20, 350);
  await page.clock.runFor(1000);
  // A colleague has just served table 4.
  await page.evaluate(() => document.querySelector("button")?.remove());
  // Serve 6 has just moved to where Serve 5 was. It stays unpressable 200 ms later and can be
  // pressed after another 400.
  expect(await tapSecondRow()).toBe("nothing");
  await page.clock.runFor(200);
  expect(await tapSecondRow()).toBe("nothing");
  await page.clock.runFor(400);
  expect(await tapSecondRow()).toBe("Serve 6");
});

test("where tickets move by themselves, a click counts for what lay there when the hand set out", async () => {
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 10_000);
  await page.evaluate(() => {
    const tickets = [4, 5, 6, 7, 8, 9].map((table) => `<button>Table ${table}</button>`);
    document.body.innerHTML = `<style>button { display: block; height: 100px }</style><div data-restless>${tickets.join("")}</div>`;
    document.body.onclick = ({ target }) => {
      document.title = `${(target as Element).textContent}`;
    };
  });
  const colleagueTakesFirst = () =>
    page.evaluate(() => {
      document.title = "nothing";
      document.querySelector("button")?.remove();
    });
  // Down and up without a move, unlike mouse.click, which would first send the pointer somewhere
  // and so count as a new movement.
  const click = async () => {
    await page.mouse.down();
    await page.mouse.up();
    return page.title();
  };
  await page.mouse.move(20, 350);
  await page.clock.runFor(1000);

  // The hand rests on the second ticket.
  await page.mouse.move(20, 150);
  await page.clock.runFor(1000);
  // Table 4 goes, so Table 6 now lies under the resting pointer in place of Table 5. A click after
  // 200 ms is dropped, one after 400 ms counts.
  await colleagueTakesFirst();
  await page.clock.runFor(200);
  expect(await click()).toBe("nothing");
  await page.clock.runFor(200);
  expect(await click()).toBe("Table 6");

  // It is on its way there.
  await page.clock.runFor(1000);
  for (const y of [350, 300, 250]) {
    await page.mouse.move(20, y);
    await page.clock.runFor(30);
  }
  // Table 5 goes while the pointer is between 250 and 200. The hand set out for Table 6 at 150,
  // but Table 7 lies there on arrival.
  await colleagueTakesFirst();
  for (const y of [200, 150]) {
    await page.mouse.move(20, y);
    await page.clock.runFor(30);
  }
  expect(await click()).toBe("nothing");

  // It sets out afterwards.
  await page.clock.runFor(1000);
  // Table 6 goes before the pointer moves. Table 7 has been on top for just 100 ms, yet the click
  // counts, because it was there when the movement began.
  await colleagueTakesFirst();
  await page.clock.runFor(100);
  await page.mouse.move(20, 50);
  expect(await click()).toBe("Table 7");

  // A ticket from another column is a new button.
  await page.clock.runFor(1000);
  await page.evaluate(() => {
    const [first] = document.querySelectorAll("button");
    // The neighbours keep their places here: the change is a different element under a pointer
    // that doesn't move.
    first?.replaceWith(Object.assign(document.createElement("button"), { textContent: "Table 1" }));
    document.title = "nothing";
  });
  expect(await click()).toBe("nothing");
  await page.clock.runFor(400);
  expect(await click()).toBe("Table 1");
});

test("watching the buttons draws no part of a long board that is far from view", async () => {
  await openOnPhone();
  await page.evaluate(() => {
    const ticket = `<section><button>Ready</button></section>`;
    document.body.innerHTML = `<style>section { content-visibility: auto; height: 300px }</style>${ticket.repeat(50)}`;
    // Asking for the box of an element inside a skipped section forces the browser to lay that
    // section out. The patched method therefore counts the distinct elements asked and then calls
    // the real one.
    const { getBoundingClientRect } = Element.prototype;
    let asked = new Set<Element>();
    Element.prototype.getBoundingClientRect = function () {
      asked = new Set([...asked, this]);
      document.title = `${asked.size} asked`;
      return getBoundingClientRect.call(this);
    };
  });
  await page.touchscreen.tap(20, 10);
  await page.clock.runFor(1000);
  const asked = Number.parseInt(await page.title(), 10);
  // If nothing was measured the title holds no number, and NaN fails here too, so the upper limit
  // can't pass merely because nothing was watched.
  expect(asked).toBeGreaterThan(0);
  expect(asked).toBeLessThan(20);
});

test("the tap that was meant for the page doesn't close the dialog that has just opened", async () => {
  await openOnPhone();
  // Opened by keyboard, so no earlier tap is involved: a tap beside the dialog 200 ms after it
  // opened must be ignored, the next one 200 ms later closes it.
  await page.getByRole("button", { name: "Open normal" }).press("Enter");
  await dialog().waitFor();
  await page.clock.runFor(200);
  await page.touchscreen.tap(20, 20);
  await page.clock.runFor(200);
  expect(await dialog().isVisible()).toBe(true);
  await page.touchscreen.tap(20, 20);
  await dialog().waitFor({ state: "hidden" });
});

// In English "1,299" passes through "1.299", which looks like a group of thousands and becomes
// 1299, while the leading zero keeps "0,125" a decimal. In German the comma is decimal from the
// start, so nothing is taken out again.
test.each([
  ["9,50", "en", "9.50"],
  ["9.50", "en", "9.50"],
  ["0,125", "en", "0.125"],
  ["1,299", "en", "1299"],
  ["1,299,000.5", "en", "1299000.5"],
  ["12,34,567.5", "en-IN", "1234567.5"],
  ["1,299", "de", "1.299"],
])("%s typed into a field for numbers in %s is %s", async (typed, locale, number) => {
  await page.close();
  await open({ locale });
  await page.evaluate(() => {
    document.body.innerHTML = `<input type="number" step="any">`;
    // The window's capturing listener runs before this one, so the title gets the value after a
    // grouping comma has been removed.
    document.body.oninput = ({ target }) => {
      document.title = (target as HTMLInputElement).value;
    };
  });
  await page.locator("input").click();
  // Typed key by key, because each comma is judged by the digits that follow it.
  await page.keyboard.type(typed);
  expect(await page.title()).toBe(number);
});

test("a receipt in a dialog is printed alone, in full and without a blank tail", async () => {
  const printedPages = async (lines: number) => {
    // The receipt goes into the scroll area of an open dialog, so the dialog must be opened before
    // this is called.
    await page.evaluate((count) => {
      const receipt = document.createElement("div");
      receipt.className = "receipt-print-root";
      receipt.innerHTML = "<p>1 × Masala dosa</p>".repeat(count);
      document.querySelector("dialog .scroll-y")?.replaceChildren(receipt);
    }, lines);
    const pdf = await page.pdf({ format: "A4" });
    // Counts the page objects in the raw PDF. The word boundary leaves out "/Pages", the node that
    // groups them, and latin1 keeps one character per byte.
    return pdf.toString("latin1").match(/\/Type\s*\/Page\b/g)?.length;
  };
  await press("Open normal");
  expect(await printedPages(10)).toBe(1);
  expect(await printedPages(120)).toBe(3);
});

test("where space is short the main area scrolls, else the screen's own region", async () => {
  // Each case carries its expected answer, and found is built in the same shape, so one comparison
  // shows all sizes that differ.
  const cases = [
    { width: 720, height: 450, screen: "", scrolls: "page" },
    { width: 720, height: 450, screen: "kv-viewport-locked", scrolls: "page" },
    { width: 820, height: 1180, screen: "", scrolls: "main" },
    { width: 820, height: 1180, screen: "kv-viewport-locked", scrolls: "region" },
    { width: 820, height: 1180, screen: "kv-lg-split-locked", scrolls: "main" },
    { width: 1440, height: 900, screen: "", scrolls: "region" },
    { width: 1440, height: 650, screen: "", scrolls: "main" },
    { width: 1440, height: 650, screen: "kv-lg-split-locked", scrolls: "region" },
  ];
  const found = [];
  for (const { width, height, screen } of cases) {
    await page.setViewportSize({ width, height });
    const scrolls = await page.evaluate(whoScrolls, screen);
    found.push({ width, height, screen, scrolls });
  }
  expect(found).toEqual(cases);
});

/** Runs in the page. */
function whoScrolls(screen: string) {
  // Three nested boxes compete to scroll; the paragraph of 3000 px overflows whichever of them is
  // held to a smaller height.
  document.body.innerHTML = `
    <style>@layer utilities { .full { height: 100% } }</style>
    <div class="kv-frame-column" style="height: 600px">
      <main class="kv-shell-main" style="height: 600px">
        <div class="full ${screen}">
          <div class="scroll-y full"><p style="height: 3000px"></p></div>
        </div>
      </main>
    </div>`;
  // Scrolls and reads back: a box with nothing to scroll stays at 0, and a missing one gives
  // undefined, which also counts as no.
  const canScroll = (selector: string) => {
    const element = document.querySelector(selector);
    element?.scrollTo(0, 50);
    return element?.scrollTop === 50;
  };
  const scrolling = [
    canScroll(".kv-frame-column") && "page",
    canScroll(".kv-shell-main") && "main",
    canScroll(".scroll-y") && "region",
  ];
  // Two boxes that scroll at once give "main and region", and none gives an empty string; neither
  // matches a case.
  return scrolling.filter(Boolean).join(" and ");
}
