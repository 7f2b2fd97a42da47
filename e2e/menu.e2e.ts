/*
 * Checks the dish editor from the manager's side: whether a new dish arrives in the list with all
 * that was entered, and whether a recipe that was just saved is shown again correctly. The first
 * journey works through dialogs that open on top of each other, from the dish to its extras to a
 * new group, and back in the opposite order. The second saves and reopens the same dish quickly,
 * so that outdated data would show.
 */
import { expect } from "vitest";
import { journey, signIn } from "./journey";

// One pixel that one can see through.
const PHOTO = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAAC0lEQVR4nGNgAAIAAAUAAXpeqz8AAAAASUVORK5CYII=",
  "base64",
);

journey("a manager puts a dish on the menu, with its photo and choices", async ({ page }) => {
  await signIn(page, "demo.manager");
  await page.goto("/menu");
  await page.getByRole("button", { name: "Add dish" }).click();
  const dish = page.getByRole("dialog", { name: "New dish" });
  await dish.getByLabel("Name", { exact: true }).fill("Jackfruit Biryani");
  await dish.getByLabel("Price").fill("345.50");
  await dish.getByRole("button", { name: "Biryani & Rice" }).click();
  await dish.getByRole("radio", { name: "VEGAN" }).click();
  await dish.getByRole("button", { name: "Tree Nuts" }).click();
  const file = { name: "jackfruit.png", mimeType: "image/png", buffer: PHOTO };
  await dish.getByLabel("Add photos").setInputFiles(file);
  const photo = dish.getByRole("img", { name: "Jackfruit Biryani" });
  await photo.waitFor();
  // Runs inside the page: it loads the picture that is shown, draws it on an empty canvas and
  // reads its single pixel as red, green, blue and opacity. The canvas starts out transparent, so
  // white can come only from the picture. The uploaded pixel was see-through, which means it has
  // been put on white along the way.
  expect(
    await photo.evaluate(async (image: HTMLImageElement) => {
      const bitmap = await createImageBitmap(await (await fetch(image.src)).blob());
      const context = new OffscreenCanvas(1, 1).getContext("2d");
      context?.drawImage(bitmap, 0, 0);
      return [bitmap.width, ...(context?.getImageData(0, 0, 1, 1).data ?? [])];
    }),
    "the width, and white where nothing was",
  ).toEqual([1, 255, 255, 255, 255]);

  await dish.getByRole("button", { name: /^Extras/ }).click();
  const extras = page.getByRole("dialog", { name: "Extras for this dish" });
  await extras.getByRole("button", { name: "Create new extras" }).click();
  const group = page.getByRole("dialog", { name: "New extras" });
  await group.getByRole("button", { name: "📏 Size" }).click();
  await group.getByLabel("Option 2 extra price").fill("120");
  await group.getByRole("button", { name: "Create extras" }).click();
  // The new group is already chosen when its dialog closes, so the count is 1 without another tap.
  await extras.getByRole("button", { name: "Done · 1 selected" }).click();
  await dish.getByRole("button", { name: "Add to menu" }).click();

  await page.getByLabel("Search dishes").fill("jackfruit");
  const row = page.getByRole("button", { name: "Edit Jackfruit Biryani" });
  // `[\s\S]*` also runs across line breaks, which the row's text may contain. The price, the diet
  // and the extras must come in this order.
  await expect.poll(() => row.innerText()).toMatch(/₹345\.50[\s\S]*VEGAN[\s\S]*1 extras/);
  const available = page.getByRole("switch", { name: "Jackfruit Biryani available" });
  await available.click();
  await expect.poll(() => available.getAttribute("aria-checked")).toBe("false");

  await page.getByRole("tab", { name: "➕ Extras" }).click();
  await page.getByRole("button", { name: /^Size/ }).first().click();
  // The message outlives the dialog that closes with it.
  await Promise.all([
    page.getByText("Extras saved").waitFor(),
    page.getByRole("button", { name: "Save extras" }).click(),
  ]);
});

journey("a recipe that is opened again at once shows what was saved", async ({ page }) => {
  await signIn(page, "demo.manager");
  await page.goto("/menu");
  await page.getByLabel("Search dishes").fill("curd rice");
  const dish = page.getByRole("dialog", { name: "Edit · Curd Rice" });
  const amounts = dish.getByLabel("Amount per portion");
  // Each pass adds one ingredient and saves. The second pass opens the dish right after the first
  // has closed it.
  for (const amount of ["0.12", "0.2"]) {
    await page.getByRole("button", { name: "Edit Curd Rice" }).click();
    await dish.getByText("More options & recipe ingredients").click();
    const add = dish.getByRole("button", { name: "Add stock item" });
    // `count` does not wait, so the recipe's part of the dialog has to be there before its rows
    // are counted.
    await add.waitFor();
    const known = await amounts.count();
    await add.click();
    // The new row is the last one. With n rows before it, the first pass picks option n + 1 and
    // the second n + 2, so the two passes do not choose the same item.
    await dish
      .getByLabel("Stock item", { exact: true })
      .last()
      .selectOption({ index: known + 1 });
    await amounts.last().fill(amount);
    await dish.getByRole("button", { name: "Save dish" }).click();
    await dish.waitFor({ state: "hidden" });
  }
  await page.getByRole("button", { name: "Edit Curd Rice" }).click();
  await dish.getByText("More options & recipe ingredients").click();
  // `evaluateAll` takes whatever fields exist at that moment, even none, so the first one is
  // awaited.
  await amounts.first().waitFor();
  const stored = await amounts.evaluateAll((fields) =>
    fields.map((field) => (field as HTMLInputElement).value),
  );
  // Other ingredients and any order are allowed. The amounts are compared as the text in the
  // fields, so "0.20" would not pass for "0.2".
  expect(stored).toEqual(expect.arrayContaining(["0.12", "0.2"]));
});
