/*
 * Plays the platform administrator who opens customers, manages colleagues and adds outlets, and
 * checks the effect from the other side: on the customer's phone, on the colleague's laptop or in
 * the database. The desk stays open throughout a journey while the others sign in on devices of
 * their own or through the API. What is typed at the desk, such as a user name or password, is
 * used there afterwards, so the steps depend on their order.
 */
import { expect } from "vitest";
import { PASSWORD, signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

const DESK = { viewport: { width: 1440, height: 900 } };
const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true };

journey(
  "a new customer is opened in a minute, sells, and is helped with his password",
  async ({ address, openDevice }) => {
    const desk = await openDevice(DESK);
    await signIn(desk, "admin");
    await desk.goto("/platform?tab=restaurants");
    await desk.getByTestId("pt-new-tenant").click();
    await desk.getByLabel("Tenant / Organization Name *").fill("Quay Kitchen");
    await desk.getByLabel("Timezone").fill("Europe/Lisbon");
    await desk.getByLabel("Currency").selectOption("EUR");
    // The owner's account is made together with the restaurant. The fields for his name and
    // password are filled after this box is ticked.
    await desk.getByLabel(/Also create initial Owner/).check();
    await desk.getByLabel("Email or Username *").fill("rui");
    await desk.getByLabel("Initial Password *").fill(PASSWORD);
    await desk.getByTestId("pt-save-tenant-submit").click();
    // This locator is kept for the whole journey and finds the card anew each time, also after the
    // desk has refreshed its list.
    const customer = desk.getByTestId("pt-tenant-card").filter({ hasText: "Quay Kitchen" });
    await customer.getByText("EUR · Europe/Lisbon").waitFor();

    // The owner's first steps are another journey.
    const owner = await signInBehindTheScenes(address, "rui");
    // single() fails unless exactly one row comes back, so this also shows that the new owner sees
    // his own restaurant and no other.
    const { data: own } = await owner.from("restaurants").select("id").single().throwOnError();
    const done = { settings: { onboarding: { status: "completed", required: false } } };
    // The payload joins the finished onboarding status with a count of four tables. With the setup
    // marked as completed, the phone can go straight to selling.
    const setup = { p_restaurant_id: own.id, p_payload: { ...done, table_count: 4 } };
    await owner.rpc("apply_onboarding_assistant_setup", setup).throwOnError();
    const dish = { restaurant_id: own.id, name: "Grilled sardines", price: 12 };
    await owner.from("menu_items").insert(dish).throwOnError();

    const phone = await openDevice(PHONE);
    await signIn(phone, "rui");
    await phone.getByRole("link", { name: "Open POS" }).click();
    await phone.getByRole("dialog", { name: "New order" }).getByText("Takeaway").click();
    await phone
      .getByRole("button", { name: /^Grilled sardines/ })
      .first()
      .click();
    await phone.getByRole("button", { name: /Cart/ }).click();
    // Either label will do, since the dish has not been sent to the kitchen before paying.
    await phone
      .getByRole("button", { name: /^(Pay|Pay & send) / })
      .first()
      .click();
    await phone
      .getByRole("button", { name: /^Charge/ })
      .first()
      .click();
    await phone.getByText("Payment Complete").waitFor();

    await desk.getByRole("button", { name: "Refresh" }).click();
    // The one order is the sale just made on the phone. The desk asks for it with Refresh before
    // the card is read.
    await customer.getByText("🧾 1 orders (30d)").waitFor();
    await desk.getByTestId("pt-tab-users").click();
    await desk.getByTestId("pt-users-search").fill("RUI");
    const row = desk.getByTestId("pt-user-row").filter({ hasText: "@rui" });
    await row.getByTestId("pt-user-reset-pw").click();
    await desk.getByLabel("New Password").fill("Sardine-2027!");
    await desk.getByRole("button", { name: "Set New Password" }).click();
    await desk.getByText("It will not be shown again").waitFor();
    await desk.getByText("Sardine-2027!").waitFor();
    await desk.getByRole("button", { name: "Done" }).click();
    // The new password was visible a moment ago, so its absence now shows that closing the dialog
    // removed it from the page.
    expect(await desk.getByText("Sardine-2027!").count()).toBe(0);

    // Whoever held the old password is out, and the new one opens.
    await phone.goto("/today");
    // The phone was still signed in from the sale. Landing on the password field means that the
    // reset has ended that session, not just changed what the next sign-in needs.
    await phone.getByLabel("Password", { exact: true }).waitFor();
    await signIn(phone, "rui", "Sardine-2027!");
    await phone.getByRole("link", { name: "Open POS" }).waitFor();

    await desk.getByTestId("pt-tab-hierarchy").click();
    await customer.getByRole("button", { name: "🛠️ Support View" }).click();
    await desk.getByText(/Entered Support Mode for "Quay Kitchen"/).waitFor();
    await desk.waitForURL(/\/pos/);
  },
);

journey("a colleague joins the platform's team, and leaves it", async ({ openDevice }) => {
  const desk = await openDevice(DESK);
  await signIn(desk, "admin");
  await desk.goto("/platform?tab=team");
  await desk.getByRole("button", { name: "＋ Invite Platform Member" }).click();
  await desk.getByLabel("Full Name").fill("Priya Iyer");
  await desk.getByLabel("Platform Access Role").selectOption("platform_admin");
  await desk.getByLabel("Generated Initial Password").fill("Lantern-2027");
  await desk.getByRole("button", { name: "Grant Platform Access" }).click();
  // The user name is derived from the full name: lower case, without the space. The laptop signs
  // in with it below.
  await desk.getByText(/Username: priyaiyer/).waitFor();
  await desk.getByRole("button", { name: "Close & Finish" }).click();

  const laptop = await openDevice(DESK);
  await signIn(laptop, "priyaiyer", "Lantern-2027");
  await laptop.getByRole("heading", { name: "Platform Console" }).waitFor();

  const member = desk.getByRole("row", { name: /Priya Iyer/ });
  // Choosing the role is only half of the step; the change is made with the button that confirms
  // it.
  await member.getByLabel("Change Platform Role").selectOption("user");
  await desk.getByRole("button", { name: "Revoke Access" }).click();
  await member.waitFor({ state: "detached" });
  // The laptop keeps its session and navigates again, so what it may see is decided anew after
  // access was revoked.
  await laptop.goto("/platform?tab=restaurants");
  await laptop.getByTestId("platform-section-home").waitFor({ state: "detached" });

  // Who is left can't go.
  const self = desk.getByRole("row", { name: /Administrator/ });
  // The administrator tries on himself what has just worked on the colleague. The refusal must
  // also put the list back from "user" to "platform_admin", or the screen would show a role that
  // was never stored.
  await self.getByLabel("Change Platform Role").selectOption("user");
  await desk.getByRole("button", { name: "Revoke Access" }).click();
  await desk.getByText("The platform needs an administrator").waitFor();
  expect(await self.getByLabel("Change Platform Role").inputValue()).toBe("platform_admin");
});

journey(
  "a store without a head office gets the one that its form proposes",
  async ({ address, openDevice }) => {
    const desk = await openDevice(DESK);
    await signIn(desk, "admin");
    await desk.goto("/platform?tab=restaurants");
    await desk.getByTestId("pt-new-tenant").click();
    await desk.getByLabel("Tenant / Organization Name *").fill("Dosa Brothers");
    await desk.getByText("Franchise Company (HQ + Franchisees)").click();
    await desk.getByTestId("pt-save-tenant-submit").click();
    const chain = desk.getByTestId("pt-tenant-card").filter({ hasText: "Dosa Brothers" });
    await chain.getByRole("button", { name: "＋ Franchisee Outlet" }).click();
    await desk.getByLabel("Outlet / Venue Name *").fill("Dosa Pier");
    const office = desk.getByLabel("Parent Franchise HQ");
    // The store is deliberately saved without a head office, which gives the form something to
    // propose when it is opened again.
    await office.selectOption("");
    await desk.getByTestId("pt-save-outlet-submit").click();
    await office.waitFor({ state: "detached" });

    const admin = await signInBehindTheScenes(address, "admin");
    // The request is sent when the query is awaited, so this one query can read the row twice:
    // before the form is saved again and after.
    const store = admin.from("restaurants").select("parent_franchise_id").eq("name", "Dosa Pier");
    expect((await store.single().throwOnError()).data).toEqual({ parent_franchise_id: null });
    await chain.getByRole("button", { name: "Edit Outlet" }).last().click();
    // The form shows a head office although null is stored. It is saved untouched, and the
    // database must then hold the very value that was on the screen.
    const proposed = await office.inputValue();
    await desk.getByTestId("pt-save-outlet-submit").click();
    await office.waitFor({ state: "detached" });
    expect((await store.single().throwOnError()).data).toEqual({ parent_franchise_id: proposed });
    // Without this check, a form that proposes nothing could not be told clearly from one that
    // does its work.
    expect(proposed).not.toBe("");
  },
);
