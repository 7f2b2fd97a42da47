/*
 * Takes a guest from a delivery order to the directory, and out of it again. The order is made
 * through a staff client, the rest happens in a manager's browser: search, history, renaming,
 * deletion. The search stays filled in throughout, so the empty list at the end is the answer for
 * this one phone number.
 */
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

journey(
  "whoever ordered is in the directory, with where it went, until he is removed",
  async ({ address, page }) => {
    const staff = await signInBehindTheScenes(address, "demo.manager");
    const { data: places } = await staff.from("memberships").select("restaurant_id").throwOnError();
    const order = {
      p_restaurant_id: places[0]?.restaurant_id,
      p_aggregator: "swiggy",
      p_customer_name: "Ines Okafor",
      p_customer_phone: "+91 98200 77001",
      p_delivery_address: "7 Harbour Lane",
    };
    await staff.rpc("simulate_aggregator_order", order).throwOnError();

    await signIn(page, "demo.manager");
    await page.goto("/guests");
    // Leaves out the country code with which the order was made, so a part of the number must be
    // enough.
    await page.getByLabel("Search guests").fill("98200 77001");
    const row = page.getByTestId("guest-directory-row");
    // For a moment the others are still listed, too.
    const hers = row.filter({ hasText: "Ines Okafor" });
    await hers.getByRole("button", { name: "History" }).click();
    const profile = page.getByRole("dialog", { name: "👤 Ines Okafor" });
    await profile.getByRole("button", { name: /Order #/ }).click();
    await profile.getByText("7 Harbour Lane").waitFor();

    await profile.getByRole("button", { name: "Modify Guest" }).click();
    await page.getByLabel("Guest Full Name").fill("Ines Okafor-Lind");
    await page.getByTestId("save-guest-modal-btn").click();
    // The dialog is named after the guest, so waiting for the new name shows that the change was
    // saved.
    await page.getByRole("dialog", { name: "👤 Ines Okafor-Lind" }).waitFor();
    await page.getByRole("button", { name: "Delete Guest" }).click();
    await page.getByTestId("confirm-delete-guest-btn").click();
    await page.getByText("No guests found in this view").waitFor();
    // count() doesn't wait, so it comes after the text for an empty list has appeared.
    expect(await row.count()).toBe(0);
  },
);
