/*
 * Leads demo accounts and a guest through their screens and runs axe on each, by day and by night.
 * `VISITS` holds the data: a viewport for each visitor and a chain of views, which are functions
 * that bring the page to a state and wait for it. Three workers draw visits from one shared
 * iterator and add what `findFaults` returns to one list. That list is compared at the very end,
 * so a fault on one screen does not keep the others from being looked at.
 */
import axe from "axe-core";
import type { Locator, Page } from "playwright-core";
import { expect } from "vitest";
import { journey, signIn } from "./journey";

/**
 * axe is put into the page as a script at run time. This declaration lets the code that runs in
 * the browser use `window.axe`, since the import above does not exist there.
 */
declare global {
  interface Window {
    axe: typeof axe;
  }
}

const DESK = { width: 1440, height: 900 };
const PHONE = { width: 390, height: 844 };

type Visit = {
  /** A demo account; guests have none. */
  who: string;
  viewport: typeof DESK;
  /** Each goes on from where the one before has ended, and is done when its content is there. */
  views: Record<string, (page: Page) => Promise<void>>;
};

/**
 * `first()` is needed because Playwright refuses to act on a locator with several matches. A name
 * given as a string matches any part of the label, whatever its case; the patterns with `^` are
 * tied to its start.
 */
const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole("button", { name }).first();
/**
 * Without `first()`, two open dialogs of a matching name make the step fail instead of picking
 * one.
 */
const dialog = (page: Page, name: string | RegExp) => page.getByRole("dialog", { name });

/** Opens a screen, and waits for what only its records bring. */
const open = (path: string, content: (page: Page) => Locator) => async (page: Page) => {
  await page.goto(path);
  await content(page).first().waitFor();
};

const VISITS: Visit[] = [
  {
    who: "demo.cashier",
    viewport: DESK,
    views: {
      "new order": open("/pos", (page) => button(dialog(page, "New order"), /Takeaway/)),
      "a dish's options": async (page) => {
        // Relies on the dialog that the view before has left open. Views cannot be reordered or
        // taken out singly without mending those after them.
        await button(dialog(page, "New order"), /Takeaway/).click();
        await button(page, /^Filter Coffee,/).click();
        await button(dialog(page, "Filter Coffee"), "Add to ticket").waitFor();
      },
      order: async (page) => {
        await button(dialog(page, "Filter Coffee"), "Add to ticket").click();
        await button(page, /^Send to kitchen/).waitFor();
      },
      discounts: async (page) => {
        await button(page, "More order actions").click();
        await button(dialog(page, "More order actions"), /Discounts & Offers/).click();
        await dialog(page, "Offers & discounts").waitFor();
      },
      checkout: async (page) => {
        // Closes the offers dialog of the view before, which would otherwise lie over the Pay
        // button.
        await page.keyboard.press("Escape");
        await button(page, /^Pay/).click();
        await button(dialog(page, "Checkout"), /^Charge/).waitFor();
      },
      "paid bill": async (page) => {
        await button(dialog(page, "Checkout"), /^Charge/).click();
        await dialog(page, /Payment Complete/).waitFor();
      },
    },
  },
  {
    who: "demo.owner",
    viewport: DESK,
    views: {
      today: open("/today", (page) => page.getByText("Today's Trading Summary")),
      menu: open("/menu", (page) => button(page, /Breads & Sides/)),
      reports: open("/reports", (page) => page.getByText("Revenue by business day")),
      settings: open("/settings", (page) => page.getByRole("article")),
      "order terminal": async (page) => {
        await page.goto("/settings/guest-experience/order-terminal");
        await button(page, "Convert Device to Order Terminal").click();
        await button(page, "Enter Fullscreen & Start Terminal").click();
        await button(page, /^Take Away/).click();
        await button(page, "Add Butter Naan").waitFor();
      },
    },
  },
  {
    who: "guest",
    viewport: PHONE,
    views: {
      "table's menu": open("/t/demo-local-table-1", (page) => button(page, /^Add /)),
      "a dish at the table": async (page) => {
        await button(page, "Add Hyderabadi Chicken Biryani").click();
        // Needs no separate wait: the click itself waits until the dialog shows this size.
        await button(dialog(page, "Hyderabadi Chicken Biryani"), "Large").click();
      },
      "table's cart": async (page) => {
        await button(dialog(page, "Hyderabadi Chicken Biryani"), "Add to order").click();
        // The button counts the dishes, so this name appears once the dish has been added.
        await button(page, "Order · 1").click();
        await button(page, "Send order").waitFor();
      },
      "table's bill": async (page) => {
        await button(page, "Send order").click();
        await button(page, "Got it").click();
        await button(page, /^My bill/).click();
        await button(page, /^Pay/).waitFor();
      },
      "store's checkout": async (page) => {
        // Leaves the table for the online store in the same page, so the table's order need not be
        // finished first.
        await page.goto("/order/marigold-kitchen?env=demo");
        await button(page, "Add Butter Naan").click();
        await button(page, "Checkout & Pay Online →").click();
        await page.getByLabel("Phone Number *").waitFor();
      },
    },
  },
  {
    who: "demo.waiter",
    viewport: PHONE,
    views: { floor: open("/floor", (page) => button(page, /^Table \w+, /)) },
  },
  {
    who: "demo.kitchen",
    viewport: DESK,
    views: { tickets: open("/kds?station=all", (page) => button(page, "Start ticket")) },
  },
  {
    who: "demo.host",
    viewport: PHONE,
    views: { bookings: open("/bookings", (page) => page.getByRole("heading", { level: 1 })) },
  },
  {
    who: "demo.valet",
    viewport: PHONE,
    views: { cars: open("/valet", (page) => button(page, /^Toggle details for/)) },
  },
  {
    who: "demo.franchisor",
    viewport: DESK,
    views: { "head office": open("/franchise", (page) => page.getByText("Franchisee-Operated")) },
  },
  {
    who: "demo.seller",
    viewport: DESK,
    views: {
      shop: open("/daily-market?tab=seller", (page) => page.getByText("Vine tomatoes")),
    },
  },
];

journey("everybody can read and use the screens that matter most", async ({ openDevice }) => {
  const faults: string[] = [];
  // Three at a time: more would only wait for each other, also where there are few processors.
  const waiting = VISITS.values();
  // The workers share `waiting`, so each visit is handed out once. A worker that is done early
  // takes the next one, and long visits do not hold up the short ones.
  const visitAll = async () => {
    for (const { who, viewport, views } of waiting) {
      const page = await openDevice({ viewport });
      if (who !== "guest") await signIn(page, who);
      // Entries come in the order they are written, on which the chained views depend.
      for (const [view, show] of Object.entries(views)) {
        await show(page);
        // Also passes at once when there is no such indicator, as Playwright counts a missing
        // element as hidden.
        await page.getByRole("status", { name: "Loading" }).first().waitFor({ state: "hidden" });
        for (const fault of await findFaults(page)) faults.push(`${who}, ${view}, ${fault}`);
      }
      // Closes the context with its page before the next visit is taken, so no more than three
      // visits are open at a time.
      await page.context().close();
    }
  };
  await Promise.all([visitAll(), visitAll(), visitAll()]);
  // Comparing with an empty list, rather than checking its length, prints the text of the faults
  // when it fails.
  expect(faults).toEqual([]);
});

/** What breaks a rule of WCAG 2.1 A or AA on the screen, or in the dialog that lies on it, by day and by night. */
async function findFaults(page: Page): Promise<string[]> {
  // A `goto` loads a new document and drops the script, while views that merely click keep it.
  // Hence the question before each run.
  if (!(await page.evaluate(() => "axe" in window))) await page.evaluate(axe.source);
  // This function is sent to the browser as text: it can use its own variables and the page's, but
  // nothing from this module.
  return page.evaluate(async () => {
    const faults: string[] = [];
    // The last open dialog in the document is taken as the uppermost one, and what lies behind it
    // is left out. With no dialog open, the whole document is examined.
    const place = [...document.querySelectorAll("dialog[open]")].at(-1) ?? document;
    // axe accepts both shapes as `runOnly`: a plain list is read as tags, the object names single
    // rules.
    const themes = {
      light: ["wcag2a", "wcag2aa", "wcag21a", "wcag21aa"],
      // Nothing else depends on the colours.
      dark: { type: "rule" as const, values: ["color-contrast"] },
    };
    for (const [theme, runOnly] of Object.entries(themes)) {
      // The second argument sets the class instead of flipping it, so the result does not depend
      // on the theme before.
      document.documentElement.classList.toggle("dark", theme === "dark");
      const { violations } = await window.axe.run(place, {
        runOnly,
        resultTypes: ["violations"],
      });
      for (const { id, nodes } of violations) {
        // One line for each element: a rule broken by three buttons gives three faults.
        for (const { target, failureSummary } of nodes) {
          faults.push(`${theme}: ${id} at ${target.join(" ")}: ${failureSummary}`);
        }
      }
    }
    // The next view goes on in this same document and must start in the light theme again.
    document.documentElement.classList.remove("dark");
    return faults;
  });
}
