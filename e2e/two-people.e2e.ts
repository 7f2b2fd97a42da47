/*
 * Checks that two people who edit the same record keep each other's work. In the first journey
 * both pages open a form before either writes; one saves, then the other saves a different field
 * from a form that was opened before that, and a fresh look must show both values. The second
 * journey does the same with lists, where one rewrites the second line and the other takes out the
 * first. Everything hangs on that order: a form opened after the first save would already hold the
 * first change.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { journey, signIn } from "./journey";

type Form = {
  what: string;
  path: string;
  /** Whose row it is, in a list that moves while its orders come in. */
  row?: string;
  /** The tabs and buttons that lead to it. */
  steps: RegExp[];
  /** What one of two people writes, and what the other. */
  fields: [Record<string, string>, Record<string, string>];
};

/**
 * The two halves of fields never share a label, so both can be expected together afterwards. A
 * value of "✓" means a box to tick. The steps are walked again after saving, so they must still
 * fit then: the category answers to Breads or Loaves because the second write renames it.
 */
const FORMS: Form[] = [
  {
    what: "a guest",
    path: "/guests",
    row: "Gopal N.",
    steps: [/Edit|Modify/, /Optional details/],
    fields: [{ "Private notes": "Nut allergy" }, { Birthday: "1990-05-17" }],
  },
  {
    what: "a customer",
    path: "/marketing",
    steps: [/^Edit/],
    fields: [{ Phone: "+910000077777" }, { Name: "Dina Farooq" }],
  },
  {
    what: "extras",
    path: "/menu",
    steps: [/Extras/, /^Portion/],
    fields: [{ "Option 1 extra price": "15" }, { "Option 2 extra price": "95" }],
  },
  {
    what: "a menu's category",
    path: "/menu",
    steps: [/Categories/, /^(Breads|Loaves)/],
    fields: [{ Colour: "#00aa55" }, { Name: "Loaves" }],
  },
  {
    what: "a kitchen's station",
    path: "/settings/kitchen-service/stations",
    steps: [/^Edit Bar/],
    fields: [{ "Hot line printer": "✓" }, { Description: "Cold drinks" }],
  },
  {
    what: "a printer",
    path: "/settings/kitchen-service/stations",
    steps: [/^Edit printer Bar/],
    fields: [{ "Static IP": "192.168.1.77" }, { "Paper Roll": "58mm" }],
  },
  {
    what: "a stock item",
    path: "/stock",
    steps: [/Edit Basmati rice/],
    fields: [{ "Price per kg": "140" }, { "Reorder when below": "30" }],
  },
  {
    what: "a parked car",
    path: "/valet",
    steps: [/VP-107/, /Edit .* Command/],
    fields: [{ "Guest Name": "Bela Mistry" }, { "Inspection Notes": "Scratch on the left" }],
  },
];

/**
 * A form that saves through any other call needs it added here, or write waits in vain for an
 * answer.
 */
const SAVED = /\/rpc\/(save_form|change_guest|save_extras_group)/;

async function open(page: Page, { path, row, steps }: Form) {
  await page.goto(path);
  for (const [n, name] of steps.entries()) {
    const rows = page.getByTestId("guest-directory-row").filter({ hasText: row });
    // Only the first step is looked for inside the row; what it opens, such as the optional
    // details, is looked for on the whole page.
    const place = row && n === 0 ? rows : page;
    // A step may be a tab or a button. Several can fit, as /^Edit/ may with more than one
    // customer, and a click on more than one match would throw, so the first is taken.
    const step = place.getByRole("tab", { name }).or(place.getByRole("button", { name }));
    await step.first().click();
  }
}

/**
 * Labels match in part and in either case, so more than one element can fit. Writing and reading
 * both take the last, and so mean the same field.
 */
const fieldOf = (page: Page, label: string) => page.getByLabel(label).last();

async function write(page: Page, fields: Record<string, string>) {
  for (const [label, value] of Object.entries(fields)) {
    const field = fieldOf(page, label);
    if (value === "✓") await field.check();
    else if ((await field.evaluate(({ tagName }) => tagName)) === "SELECT") {
      await field.selectOption(value);
    } else await field.fill(value);
  }
  // Listening starts before the click, or a quick answer could be missed.
  const saved = page.waitForResponse((answer) => SAVED.test(answer.url()));
  await page.getByRole("button", { name: /save/i }).last().click();
  expect((await saved).ok()).toBe(true);
}

async function read(page: Page, fields: Record<string, string>) {
  const values = Object.keys(fields).map(async (label) => {
    const field = fieldOf(page, label);
    // A box that is not ticked gives its plain input value instead, which fails the comparison
    // with "✓".
    const isTicked = fields[label] === "✓" && (await field.isChecked());
    return [label, isTicked ? "✓" : await field.inputValue()];
  });
  return Object.fromEntries(await Promise.all(values));
}

journey(
  "two people have a form open, and what each of them writes stays",
  async ({ openDevice }) => {
    const devices = { viewport: { width: 1440, height: 900 } };
    const [one, other] = [await openDevice(devices), await openDevice(devices)];
    await Promise.all([signIn(one, "demo.owner"), signIn(other, "demo.owner")]);
    for (const form of FORMS) {
      await Promise.all([open(one, form), open(other, form)]);
      // Both have to stand there as they were before anybody wrote.
      for (const label of Object.keys({ ...form.fields[0], ...form.fields[1] })) {
        await Promise.all([one, other].map((page) => fieldOf(page, label).waitFor()));
      }
      await write(one, form.fields[0]);
      // This form still shows the first field as it was before the other person saved.
      await write(other, form.fields[1]);
      await open(one, form);
      const both = { ...form.fields[0], ...form.fields[1] };
      await expect
        .poll(() => read(one, both), { message: form.what, timeout: 10_000 })
        .toEqual(both);
    }
  },
);

/** Lists of a head office: how to open them, and what the field of their second line is called, which then is the first. */
const LISTS = [
  {
    what: "a procedure's steps",
    open: async (page: Page) => {
      await page.goto("/franchise?tab=sops");
      await page.getByRole("button", { name: "Edit SOP & Steps" }).click();
    },
    remove: "Remove step 1",
    field: (page: Page, place: number) => page.getByLabel(`Instruction of step ${place}`),
    text: "Eight pieces in one basket",
  },
  {
    what: "a recipe's ingredients",
    open: async (page: Page) => {
      await page.goto("/menu");
      await page.getByPlaceholder("Search dishes").fill("Bhel Puri");
      const recipes = page.locator("button", { hasText: /^🧪 BOM$/ });
      // The search has to narrow the dishes to one first, or the click could meet several recipe
      // buttons.
      await expect.poll(() => recipes.count()).toBe(1);
      await recipes.click();
    },
    remove: "Remove component",
    // Places count from 1 and nth from 0, so place 2 is nth(1).
    field: (page: Page, place: number) =>
      page
        .getByRole("listitem")
        .getByLabel("Qty")
        .nth(place - 1),
    text: "0.09",
  },
];

journey(
  "what is taken out of a list stays out, and a colleague's line stays",
  async ({ openDevice }) => {
    const devices = { viewport: { width: 1440, height: 900 } };
    const [one, other] = [await openDevice(devices), await openDevice(devices)];
    await Promise.all([signIn(one, "demo.franchisor"), signIn(other, "demo.franchisor")]);
    const save = async (page: Page) => {
      await page.getByRole("button", { name: /^💾/ }).click();
      // The dialog goes away once saving is through, which keeps the two saves one after the
      // other.
      await page.getByRole("dialog").waitFor({ state: "detached" });
    };
    for (const { what, open, remove, field, text } of LISTS) {
      await Promise.all([open(one), open(other)]);
      await Promise.all([one, other].map((page) => field(page, 2).waitFor()));
      await field(other, 2).fill(text);
      await save(other);
      await one.getByLabel(remove).first().click();
      await save(one);
      await open(one);
      // With the first line gone, the colleague's line has moved up from place 2 to place 1.
      await expect.poll(() => field(one, 1).inputValue(), { message: what }).toBe(text);
      // A second line here would mean that the removed one came back. The count does not wait, so
      // it comes after the poll.
      expect(await field(one, 2).count(), what).toBe(0);
    }
  },
);
