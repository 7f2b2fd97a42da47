/*
 * Takes a head office, its outlets and their cooks through the work they share: supplies, bills,
 * audits, changes of ownership, courses and recalls. Most steps go through the screens, and what
 * one form stores is looked for in a later step. Two journeys also use a client in the background,
 * one to compare the stored outlet with what was entered, the other to start a recall before the
 * kitchen looks. One journey makes a request fail, to see that the rest of the console still
 * shows.
 */
import { expect } from "vitest";
import { comeBetween } from "./browser";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

journey(
  "a head office sells to its outlets, bills them and checks on them",
  async ({ openDevice }) => {
    const desk = await openDevice({ viewport: { width: 1440, height: 900 } });
    await signIn(desk, "demo.franchisor");

    await desk.goto("/franchise?tab=supplies");
    await desk.getByRole("button", { name: "Add Catalog SKU" }).click();
    // Typed in small letters on purpose: the recipe form below must offer the code as SAF-01.
    await desk.getByLabel("SKU Code *").fill("saf-01");
    await desk.getByLabel("Item Name *").fill("Saffron paste");
    await desk.getByRole("button", { name: "Save SKU" }).click();
    await desk.getByRole("button", { name: "Edit Saffron paste" }).waitFor();
    await desk.getByRole("button", { name: "Create BOM Recipe" }).click();
    await desk.getByLabel("BOM Code *").fill("bom-saf");
    await desk.getByLabel("Recipe / Kit Name *").fill("Saffron batch");
    await desk.getByLabel("Produces Catalog SKU").selectOption({ label: "SAF-01 · Saffron paste" });
    await desk.getByLabel("Component #1").fill("Saffron");
    await desk.getByRole("button", { name: "Save BOM Recipe" }).click();
    // One line of 1 kg at 100 with 2 % lost, and 150 of work, make 10 kg.
    const sku = desk.getByRole("row", { name: /Saffron paste/ });
    // The line costs about 102 with its loss, and 150 of work makes 252. Divided by 10 kg, that is
    // 25.20 for one.
    await sku.getByText("25.20").waitFor();

    await desk.goto("/franchise?tab=billing");
    await desk.getByRole("button", { name: "Create Franchise Bill" }).click();
    await desk.getByRole("button", { name: /Custom Charge/ }).click();
    await desk.getByLabel(/^Amount \(/).fill("1000");
    await desk.getByRole("button", { name: "Issue Statement" }).click();
    await desk.getByRole("button", { name: "Collect" }).first().click();
    await desk.getByRole("button", { name: "Confirm Receipt" }).click();
    // The payment has to be through before the amounts are counted, because count() doesn't wait.
    await desk.getByText("PAID").first().waitFor();
    // The charge was entered as 1000 and is shown as 1,180, with 18 % on top.
    expect(await desk.getByText(/1,180/).count()).toBeGreaterThan(0);

    await desk.goto("/franchise?tab=standards&sub=audits");
    await desk.getByRole("button", { name: /Conduct QSC&V/ }).click();
    await desk.getByRole("button", { name: "Add CAPA Finding" }).click();
    await desk.getByLabel("Finding").fill("Chiller at 7.5°C");
    await desk.getByRole("button", { name: "Publish Audit Scorecard" }).click();
    // nth() counts from 0, so this waits for the second such label. One alone isn't enough.
    await desk.getByText("1 CAPA", { exact: true }).nth(1).waitFor();
    await desk
      .getByRole("button", { name: /Toggle audit details/ })
      .first()
      .click();
    // The finding's text is looked for after the details are unfolded, and the steps that close it
    // start from there.
    await desk.getByText("Chiller at 7.5°C").waitFor();
    await desk.getByRole("button", { name: "Manage CAPA" }).click();
    await desk.getByRole("button", { name: "Verify & Close CAPA" }).click();
    await desk.getByText("✓ Verified & Closed by HQ").waitFor();

    // Head offices have no such page, and would be led elsewhere from it.
    await desk.goto("/franchise?tab=outlets");
    await desk
      .getByRole("button", { name: /Open Store POS/ })
      .first()
      .click();
    await desk.getByRole("button", { name: "Close dialog" }).click();
    await desk.getByRole("button", { name: /Return to/ }).click();
    // The way back must lead to the tab where the store was opened, not just to the console.
    await desk.waitForURL(/tab=outlets/);
    await desk
      .getByRole("button", { name: /Open Store POS/ })
      .first()
      .waitFor();
  },
);

journey(
  "an outlet orders supplies, receives them into its stock and answers an audit",
  async ({ openDevice }) => {
    const outlet = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await signIn(outlet, "demo.station");
    await outlet.goto("/franchise");
    // The delivery that is received here was already on its way, so this doesn't depend on the
    // order submitted further down.
    await outlet.getByRole("button", { name: "Receive into Outlet Stock" }).click();
    await outlet.getByText(/Received SPO-2002/).waitFor();
    await outlet.getByRole("button", { name: "Add Tamarind chutney base" }).click();
    await outlet.getByRole("button", { name: "Submit Order to Brand HQ" }).click();
    await outlet.getByText("Submitted to HQ").waitFor();

    await outlet.goto("/franchise?tab=audits");
    await outlet.getByRole("button", { name: "Submit Resolution" }).click();
    await outlet.getByLabel(/Corrective Action Completed/).fill("New door seal");
    await outlet.getByRole("button", { name: /Submit for HQ Verification/ }).click();
    await outlet.getByText("Submitted by Outlet · Awaiting HQ Check").waitFor();
  },
);

journey(
  "a store that is sold on sells in its buyer's name, and its seller's statements say so",
  async ({ address, openDevice }) => {
    const desk = await openDevice({ viewport: { width: 1440, height: 900 } });
    await signIn(desk, "demo.franchisor");
    const client = await signInBehindTheScenes(address, "demo.franchisor");
    // Reads the stored row anew at each call, so that the checks rest on the database and not on
    // what the form shows. single() fails if the name fits no outlet or several.
    const store = async () =>
      (
        await client
          .from("restaurants")
          .select("legal_name, franchise_contract")
          .eq("name", "Saffron Street Harbour")
          .single()
          .throwOnError()
      ).data;
    const before = await store();
    // Without a legal name at the start, finding it empty after the sale would prove nothing.
    expect(before.legal_name).toBeTruthy();
    // These terms belong to the store rather than to the partner, and must be the same after the
    // sale.
    const { royalty_percent, fixed_monthly_fee, minimum_guarantee } = before.franchise_contract;

    // Loads the page again each time, so that the form begins with what is stored and not with
    // choices left over from before.
    const open = async () => {
      await desk.goto("/franchise?tab=outlets");
      const row = desk.locator(".kv-list > *").filter({ hasText: "Saffron Street Harbour" });
      await row.getByRole("button", { name: /Settings & Locks/ }).click();
      await desk.getByLabel("Has the store since").waitFor();
    };
    // The dialog closes when the settings are accepted, so this suits only a save that is meant to
    // succeed. The refused one below presses the button itself.
    const save = async () => {
      await desk.getByRole("button", { name: "Save Outlet Settings" }).click();
      await desk.getByRole("dialog").waitFor({ state: "hidden" });
    };
    const model = desk.getByRole("combobox", { name: /^Ownership Model/ });
    const partner = desk.getByRole("combobox", { name: /^Partner/ });
    await open();
    // Whoever is next begins with what the store pays.
    await partner.selectOption({ label: "Somebody else" });
    // An input's value is text, so the number is turned into text before they are compared.
    expect(await desk.getByLabel(/^Fixed Monthly/).inputValue()).toBe(String(fixed_monthly_fee));
    // The store first goes back to the company. After that no partner is taken for granted, and
    // the change to FOFO is refused until one is chosen.
    await model.selectOption("COCO");
    await save();
    await open();
    await model.selectOption("FOFO");
    await desk.getByRole("button", { name: "Save Outlet Settings" }).click();
    await desk.getByText("Choose who has this store from now on").waitFor();
    await partner.selectOption({ label: "Somebody else" });
    await desk.getByLabel("Name of the new partner").fill("Mina");
    await save();
    // Only the fields named here are compared. The former legal name must be gone, so that the new
    // partner doesn't sell under it, while the terms stay as they were.
    expect(await store()).toMatchObject({
      legal_name: null,
      franchise_contract: {
        owner_name: "Mina",
        ...{ royalty_percent, fixed_monthly_fee, minimum_guarantee },
      },
    });

    // Statements from before the sale must still name the partner they were made out to.
    await desk.goto("/franchise?tab=finance");
    await desk
      .getByText(/^Former partner: /)
      .first()
      .waitFor();
    await open();
    // Chosen by position, as the label depends on who had the store. The check below holds only if
    // this is the partner from the beginning.
    await partner.selectOption({ index: 1 });
    await save();
    // Handing the store back has to restore the legal name and each field of the contract, not
    // just the partner's name.
    expect(await store()).toMatchObject(before);
  },
);

journey("a cook passes a course on a phone and signs a procedure", async ({ openDevice }) => {
  const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
  await signIn(phone, "demo.station");
  await phone.goto("/academy");
  await phone.getByRole("button", { name: "Launch Interactive Course" }).first().click();
  // This tick is looked for again after the course is reopened.
  await phone.getByLabel("Find the fire blanket").check();
  await phone.getByRole("button", { name: /Complete Lesson & Open/ }).click();
  await phone.getByRole("button", { name: "178 °C" }).click();
  await phone.getByRole("button", { name: "At most ten" }).click();
  await phone.getByRole("button", { name: /Submit & Grade/ }).click();
  await phone.getByText(/Station Certification Verified/).waitFor();

  // The ticks are still there when the course is opened another day.
  await phone.goto("/academy");
  // The page was loaded anew, so a tick that is still set must have been stored and not just kept
  // in memory.
  await phone.getByRole("button", { name: "Launch Interactive Course" }).first().click();
  expect(await phone.getByLabel("Find the fire blanket").isChecked()).toBe(true);

  await phone.goto("/academy?tab=sops");
  await phone.getByRole("button", { name: /Acknowledge SOP v1.0/ }).click();
  await phone.getByText("✓ 1 Signed").waitFor();
});

journey(
  "a sum that can't be read stays empty, and the rest of the console shows",
  async ({ page }) => {
    // Set up before signing in, so that the very first request for the sums already fails.
    const reconnect = await comeBetween(page, /rpc\/chain_sales/, (route) => route.abort("failed"));
    await signIn(page, "demo.franchisor");
    await page.goto("/franchise?tab=health");
    // Goes up two levels from the label to the box that holds the figure as well. Another element
    // wrapped around the label would break this.
    const sales = page.getByText("System-Wide Sales", { exact: true }).locator("..").locator("..");
    await page.getByText("Some records can't be read right now.").waitFor();
    // A sum that couldn't be read is shown as a dash. A zero would look like a day without sales.
    await sales.getByText("—").waitFor();
    await page.getByText("Monthly Chain Store League Leaderboard").waitFor();
    reconnect();
    await page.getByRole("button", { name: "Try again" }).click();
    // After the second try, an amount in rupees has to appear in the same box.
    await sales.getByText(/₹/).first().waitFor();
  },
);

journey(
  "a recalled dish says why it is off, and comes back when the outlet has decided",
  async ({ address, openDevice }) => {
    const leader = await signInBehindTheScenes(address, "demo.franchisor");
    // The inner join drops recipes without a matching component. With a plain join the filter
    // would merely empty their lists, and the first recipe might have nothing to recall.
    const { data: recipes } = await leader
      .from("franchise_bom_recipes")
      .select("franchisor_id, components:franchise_bom_components!inner(catalog_item_id)")
      .eq("bom_type", "outlet_menu_dish")
      .not("components.catalog_item_id", "is", null)
      .throwOnError();
    // The first match will do, because the journey later reads the dish's name from the screen.
    const recipe = recipes[0];
    // The recall is stored before the kitchen signs in, so its screen finds the dish already off
    // sale.
    await leader
      .rpc("trigger_franchise_lot_recall", {
        p_franchisor_id: recipe?.franchisor_id,
        p_catalog_item_id: recipe?.components[0]?.catalog_item_id,
        p_item_name: "",
        p_sku: "",
        p_lot_number: "LOT-7",
        p_severity: "critical_food_safety",
        p_reason: "Too warm",
      })
      .throwOnError();
    const kitchen = await openDevice({ viewport: { width: 820, height: 1180 }, hasTouch: true });
    await signIn(kitchen, "demo.station");
    await kitchen.goto("/kds");
    await kitchen.getByRole("button", { name: /86/ }).first().click();
    const dish = kitchen.getByRole("listitem").filter({ hasText: "HQ recall" }).first();
    await dish.getByText(/LOT-7/).waitFor();
    // Kept for the last check, which must name the same dish that was put back.
    const name = await dish.locator("strong").first().innerText();
    await dish.getByRole("button", { name: /Put back/ }).click();
    // The first press doesn't put the dish on sale yet. The outlet is shown the recall with its
    // lot number and has to confirm.
    await kitchen.getByText(/has recalled .*LOT-7/).waitFor();
    await kitchen.getByRole("button", { name: "Put back on sale" }).click();
    await kitchen.getByText(`✓ "${name}" is now marked as Available`).waitFor();
  },
);
