/*
 * Covers the life of a staff account: it is created by an owner, used at a till, edited by a
 * manager and shared between two employers. Login details shown once in a dialog are carried on to
 * a real sign-in, so a wrong display would break the journey. The last journey prepares both
 * employers through the database and uses the pages for what the employee does herself.
 */
import { expect } from "vitest";
import { PASSWORD, signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

const PHONE = { viewport: { width: 390, height: 664 }, hasTouch: true };

journey(
  "an owner adds the cashier and the cook; one signs in, the other takes over by PIN",
  async ({ openDevice }) => {
    const owner = await openDevice(PHONE);
    const dialog = owner.getByRole("dialog");
    await signIn(owner, "owner");
    await owner.goto("/team?tab=staff");
    const add = async (name: string, role: string, pin: string) => {
      await owner.getByRole("button", { name: "Add staff" }).click();
      await owner.getByLabel("Full Name").fill(name);
      const roles = dialog.getByRole("group", { name: "Role & Permissions" });
      await roles.getByRole("button", { name: role }).click();
      await dialog.getByLabel(/PIN/).fill(pin);
      await dialog.getByRole("button", { name: "Create Staff Member" }).click();
    };

    await add("Asha Rao", "Cashier", "4711");
    // The locator is evaluated at each use, so the same card serves for the cashier now and for
    // the cook later.
    const card = dialog.filter({ hasText: "Share the login details" });
    // The password is read off the card, as the owner would pass it on. It is the one that the
    // till signs in with below.
    const password = /Password: (\S+)/.exec(await card.innerText())?.[1];
    await card.getByRole("button", { name: "Copy" }).click();
    await owner.getByText("✓ Copied").waitFor();
    await card.getByRole("button", { name: "Done" }).click();
    const search = owner.getByLabel("Search staff directory");
    // Pasting into a field at hand shows what really reached the clipboard, which the notice
    // "Copied" alone doesn't.
    await search.press("ControlOrMeta+V");
    expect(await search.inputValue()).toContain(`Password: ${password}`);
    // The pasted text would otherwise go on filtering the staff list.
    await search.clear();

    // The account is made, but the PIN is taken: the rest goes on from there, and the password isn't lost.
    await add("Ravi Das", "Kitchen", "4711");
    await owner.getByText("Choose a different PIN").waitFor();
    // The PIN is corrected in the same dialog, whose button now saves changes instead of creating
    // a member. The login details must still appear afterwards.
    await dialog.getByLabel(/PIN/).fill("2580");
    await dialog.getByRole("button", { name: "Save Changes" }).click();
    await card.getByText("Username: ravi.das").waitFor();
    await card.getByRole("button", { name: "Done" }).click();

    const till = await openDevice(PHONE);
    await signIn(till, "asha.rao", password);
    const newOrder = till.getByRole("dialog", { name: "New order" });
    // The till greets the cashier with a new order, and the dialog has to go before the menu
    // behind it can be reached.
    await newOrder.getByRole("button", { name: "Close" }).click();
    await till.getByRole("button", { name: /tools and account/ }).click();
    await till.getByRole("button", { name: "Lock screen" }).click();
    await till.getByRole("dialog", { name: "Terminal Lock Screen" }).waitFor();
    // The cook's PIN is typed while the cashier's session is locked, so the screen must tell from
    // the PIN alone who takes over.
    await till.keyboard.type("2580");
    await till.getByText("Switched terminal to").waitFor();
    expect(await till.getByText(/Ravi Das/).count()).toBeGreaterThan(0);
  },
);

journey("what a manager keeps about somebody is there at the next opening", async ({ page }) => {
  await signIn(page, "demo.manager");
  await page.goto("/team?tab=staff");
  const dialog = page.getByRole("dialog");
  // Opening the profile a second time goes through the same two buttons, so the pay checked below
  // is read from a newly opened dialog.
  const open = async () => {
    await page.getByRole("button", { name: "Inspect Kabir Thomre" }).click();
    await page.getByRole("button", { name: "Edit profile" }).click();
  };
  await open();
  await dialog.getByRole("button", { name: "3. Salary & Employment" }).click();
  await dialog.getByLabel("Base Pay Amount").fill("18500");
  await dialog.getByRole("button", { name: "Save Changes" }).click();
  // The notice must come first. Opening the profile before the saving is done could show the old
  // pay.
  await page.getByText("Staff profile for Kabir Thomre saved").waitFor();

  await open();
  await dialog.getByRole("button", { name: "3. Salary & Employment" }).click();
  expect(await dialog.getByLabel("Base Pay Amount").inputValue()).toBe("18500");
  await dialog.getByRole("button", { name: "4. Breakages & Losses" }).click();
  await dialog.getByRole("button", { name: "Record Breakage / Loss" }).click();
  await dialog.getByLabel("Item Name").fill("Six wine glasses");
  await dialog.getByLabel("Total Replacement Cost").fill("1200");
  await dialog.getByRole("button", { name: "Confirm & Save Breakage" }).click();
  await dialog.getByText("pending payroll deduction", { exact: true }).waitFor();
  await dialog.getByRole("button", { name: "Close", exact: true }).click();

  await page.getByRole("tab", { name: "Conduct & Breakages" }).click();
  const row = page.getByRole("row", { name: /Kabir Thomre/ });
  // The loss recorded in the profile has to reach the overview of the team, where 1200 appears as
  // a formatted sum.
  await row.getByText("+₹1,200.00").waitFor();
});

journey(
  "who takes a second job chooses a password that the first employer doesn't know",
  async ({ address, openDevice }) => {
    // Creating and inviting share the restaurant, the username and the role, and `given` adds what
    // one of them needs besides. The boss's own session makes the call, and single() requires that
    // he sees exactly one restaurant.
    const employ = async (boss: string, name: string, given: Record<string, string>) => {
      const client = await signInBehindTheScenes(address, boss);
      const { data } = await client.from("restaurants").select("id").single().throwOnError();
      const place = { p_restaurant: data.id, p_username: "lena", p_role: "waiter" };
      await client.rpc(name, { ...place, ...given }).throwOnError();
      return { client, place: data.id as string };
    };
    // The first employer sets this password and therefore knows it, which is why joining a second
    // team asks for another.
    await employ("owner", "create_staff", { p_full_name: "Lena", p_password: PASSWORD });
    const platform = await signInBehindTheScenes(address, "admin");
    const tenant = {
      ...{ p_client_id: null, p_tenant_name: "Neighbour", p_tenant_kind: "restaurant" },
      ...{ p_owner_email: "nora", p_owner_password: PASSWORD },
    };
    await platform.rpc("platform_save_tenant", tenant).throwOnError();
    // The neighbour's owner exists only since the call above. No password goes along, because the
    // invitation is for the account that lena already has.
    await employ("nora", "invite_staff", {});

    // The device prefers German, yet the journey finds the pages by their English labels.
    const phone = await openDevice({ ...PHONE, locale: "de-DE" });
    await signIn(phone, "lena");
    await phone.getByRole("button", { name: "Join the team" }).click();
    const dialog = phone.getByRole("dialog", { name: "Choose a password of your own" });
    await dialog.getByLabel("Your present password").fill(PASSWORD);
    await dialog.getByLabel("New Password").fill("only-mine-1");
    await dialog.getByRole("button", { name: "Save new password" }).click();
    // Saving the password also completes the joining, with no second press of the button.
    await phone.getByText("You are on the team of Neighbour").waitFor();
    // The invitation must disappear from the open page, or it could be accepted again.
    await phone.getByRole("button", { name: "Join the team" }).waitFor({ state: "detached" });
    await phone.goto("/myself?tab=payslips");
    await phone.getByText("No payslips issued for your account yet.").waitFor();
  },
);
