/*
 * Switches modules off and on at the platform's desk and follows the effect in two places: on the
 * owner's till, and in the server's own answer about his permission. The server is asked right
 * after each switch of the kitchen module, before the till reloads, so its answer does not depend
 * on what the screen hides.
 */
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

journey(
  "a module that the platform switches off closes for staff, on the server too, until it is on again",
  async ({ page, openDevice, address }) => {
    const owner = await signInBehindTheScenes(address);
    const { data: own } = await owner.from("restaurants").select("id").single().throwOnError();
    const maySeeTickets = async () => {
      const asked = { p_restaurant: own.id, p_key: "kds" };
      return (await owner.rpc("has_restaurant_permission", asked).throwOnError()).data;
    };
    const till = await openDevice({ viewport: { width: 1280, height: 800 } });
    await signIn(till, "owner");
    const toKitchen = till.getByRole("link", { name: "Kitchen", exact: true });
    await toKitchen.click();
    // The kitchen page may show a refresh button, a list of tabs or both. first() is needed
    // because waitFor accepts a single match only.
    await till
      .getByRole("button", { name: "Refresh" })
      .or(till.getByRole("tablist"))
      .first()
      .waitFor();

    await signIn(page, "admin");
    await page.goto("/platform?tab=modules");
    await page.getByRole("button", { name: "Deactivate Kitchen Display System (KDS)" }).click();
    await page.getByText('Module "kds" disabled globally').waitFor();
    expect(await maySeeTickets()).toBe(false);
    await till.reload();
    await till.getByText("This area is switched off").waitFor();
    // The notice has been awaited before, so the page is drawn and a count of zero means that the
    // link is really gone.
    expect(await toKitchen.count()).toBe(0);
    // The rest of the house works on.
    await till.getByRole("link", { name: "Tables", exact: true }).click();
    await till.getByRole("button", { name: "Edit layout" }).waitFor();

    // Without the queue nobody types in a party that the server then refuses.
    await page.getByRole("button", { name: /^Deactivate Waitlist/ }).click();
    await page.getByText('Module "entry_register" disabled globally').waitFor();
    await till.goto("/bookings?view=waitlist");
    await till.getByText("No parties waiting right now").waitFor();
    // Covers both ways to add a party. The anchor belongs to the first alternative alone; "Door
    // Register" may stand anywhere in the name.
    const additions = till.getByRole("button", { name: /^Add party|Door Register/ });
    // Polled, because the buttons may still be there for a moment after the empty list has
    // appeared.
    await expect.poll(() => additions.count()).toBe(0);

    await page.getByRole("button", { name: "Activate Kitchen Display System (KDS)" }).click();
    await page.getByText('Module "kds" enabled globally').waitFor();
    expect(await maySeeTickets()).toBe(true);
    await till.reload();
    await toKitchen.waitFor();
    await page.goto("/platform?tab=audit");
    await page.getByRole("cell", { name: "platform.toggle_module" }).first().waitFor();
  },
);
