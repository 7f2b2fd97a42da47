/*
 * Walks a new owner through the setup steps on a phone and then looks at what the choices did
 * elsewhere. The steps build on each other: the name returns as the payee, and the dish's price
 * and the tax meet in the sample bill. At the end the till shows the chosen service model, and a
 * guest's device opens a table's link.
 */
import { expect } from "vitest";
import { journey, signIn } from "./journey";

const PHONE = { viewport: { width: 390, height: 664 }, hasTouch: true };

journey(
  "a new owner sets the restaurant up on a phone, and till, floor and guests go by it",
  async ({ openDevice }) => {
    const owner = await openDevice(PHONE);
    const press = (name: string) => owner.getByRole("button", { name, exact: true }).click();
    const isSaved = (toast: string) => owner.getByText(toast).waitFor();
    await signIn(owner, "owner");
    await owner.goto("/settings/setup");

    await owner.getByLabel("Restaurant name").fill("Marigold");
    await press("Save & Continue");
    await owner.getByRole("button", { name: /^Express/ }).click();
    await press("Publish Service Model & Continue");

    await owner.getByText("0 dishes across 0 categories").waitFor();
    await owner.getByLabel("Starter dish name").fill("Masala Dosa");
    await owner.getByLabel("Price (INR)").fill("120");
    await press("Add dish to menu");
    // The category is typed in lower case on purpose of the count below: two dishes must still
    // make one category with the first dish's.
    await owner.getByLabel("Category").fill("mains");
    await owner.getByLabel("Starter dish name").fill("Idli");
    await press("Add dish to menu");
    await owner.getByText("2 dishes across 1 category").waitFor();
    await press("Next: Taxes");

    // Just above the limit, so the step must refuse it and stay open for the second try.
    await owner.getByLabel("Default tax rate (%)").fill("100.01");
    await press("Save Taxes & Continue");
    await isSaved("Enter a tax rate between 0 and 100%");
    await owner.getByLabel("Default tax rate (%)").fill("10");
    // With this switch changed, tax comes on top of the price: 120 plus 10% is the ₹132.00 awaited
    // in the preview.
    await owner.getByRole("switch", { name: "Menu prices include tax" }).click();
    await press("Save Taxes & Continue");

    await owner.getByText("8 dining tables configured").waitFor();
    // A double click must add one table and not two. The count goes from 8 to 9, and the label
    // offered next is T10.
    await owner.getByRole("button", { name: "Add single table" }).dblclick();
    await owner.getByText("9 dining tables configured").waitFor();
    expect(await owner.getByLabel("Table label").inputValue()).toBe("T10");
    await press("Next: Staff");
    await press("Next: Payments");

    // Until then the restaurant had another name.
    expect(await owner.getByLabel("Payee display name").inputValue()).toBe("Marigold");
    await owner.getByLabel("Merchant UPI ID").fill("marigold@bank");
    await press("Save Payments & Continue");
    await owner.getByRole("switch", { name: /^Allow guests/ }).click();
    await press("Save QR Rules & Continue");
    await owner.getByText("Tax (10% added)").waitFor();
    await owner.getByText("₹132.00").waitFor();
    await press("Complete Setup & Go Live");
    await isSaved("Marigold is ready for live service!");

    await owner.goto("/pos");
    await owner.getByText("table · pay first").waitFor();
    await owner.goto("/qr-codes");
    const table = owner.getByRole("article").first().getByRole("link", { name: "Open" });
    const guest = await openDevice(PHONE);
    // Without a link this opens the start page, where the wait for the dish fails.
    await guest.goto((await table.getAttribute("href")) ?? "");
    // The dish has to be there first, since a page that is still loading has no add button either
    // and would pass the next check.
    await guest.getByText("Masala Dosa").first().waitFor();
    expect(await guest.getByRole("button", { name: "Add Masala Dosa" }).count()).toBe(0);
  },
);
