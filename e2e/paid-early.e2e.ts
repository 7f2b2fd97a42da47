/*
 * Three journeys look at the time between the payment and the moment when the guests have left or
 * have their food. `orderFromTill` makes and pays the orders behind the scenes, and the pages have
 * to deal with them. A paid table is freed only after a question has been answered, whether a
 * waiter taps it or seats a waiting party there. A paid takeaway stays listed until somebody marks
 * it as handed over.
 */
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";
import { orderFromTill } from "./order-from-till";

journey(
  "guests who paid early keep their table and get their food",
  async ({ page, openDevice, address }) => {
    const kitchen = await openDevice({ viewport: { width: 1280, height: 800 } });
    await Promise.all([signIn(page, "demo.waiter"), signIn(kitchen, "demo.kitchen")]);
    // Both pages are open before the order exists and are not reloaded, so the payment and the
    // guests' leaving have to reach them live.
    await Promise.all([page.goto("/floor"), kitchen.goto("/kds?station=all")]);
    // The name is matched up to the comma only, because the state behind it changes from "Paid" to
    // "Free".
    const table = page.getByRole("button", { name: /^Table 1,/ });
    const dialog = page.getByRole("dialog", { name: "Table 1 has paid" });
    const waiter = await signInBehindTheScenes(address, "demo.waiter");
    const { data: first } = await waiter
      .from("dining_tables")
      .select("id")
      .eq("label", "1")
      .limit(1)
      .single()
      .throwOnError();
    const dinner = await orderFromTill(address, {
      channel: "dine_in",
      table_id: first.id,
    });
    await dinner.pay();

    // The tap that frees a table asks first; who has paid may also stay and order more.
    await page.getByRole("button", { name: "Table 1, Paid" }).click();
    // The dish stands on two lines, one of them with a note, so it is listed twice and not added
    // up to 2×.
    await dialog.getByText("1× Garlic Naan, 1× Garlic Naan").waitFor();
    await dialog.getByRole("button", { name: "They order more" }).click();
    // Nothing was added to the new order, so cancelling it leaves the table as it was: the next
    // tap has to ask the same question again.
    await page.getByRole("button", { name: "Cancel", exact: true }).click();
    await table.click();
    await dialog.getByRole("button", { name: "Guests have left" }).click();
    await page.getByRole("button", { name: "Table 1, Free" }).waitFor();

    // The cook hears of it, and decides about what is on the fire.
    const chit = kitchen.getByRole("button", { name: `Print chit for order #${dinner.number}` });
    // The row is found by its print button, which carries the order's number; the dish's name
    // could fit other tickets too.
    const ticket = kitchen.locator(".kv-list-row").filter({ has: chit });
    await ticket.getByText("Guests have left").waitFor();
  },
);

journey(
  "a party from the waiting list gets no table over somebody's dessert",
  async ({ page, address }) => {
    const host = await signInBehindTheScenes(address, "demo.waiter");
    const { data: table } = await host
      .from("dining_tables")
      .select("id, restaurant_id")
      .eq("label", "G4")
      .limit(1)
      .single()
      .throwOnError();
    const { restaurant_id } = table;
    // The bill is settled but the food has only been sent to the kitchen, so paid must not be
    // taken for free.
    await (await orderFromTill(address, { channel: "dine_in", table_id: table.id })).pay();
    const party = { restaurant_id, guest_name: "Lena Vogt", party_size: 2 };
    await host.from("waitlist").insert(party).throwOnError();
    await signIn(page, "demo.waiter");
    await page.goto("/bookings?view=waitlist");
    const row = page.getByTestId("bookings-waitlist-card").filter({ hasText: "Lena Vogt" });
    await row.getByRole("button", { name: "Seat", exact: true }).click();
    // The paid table can be picked for the party, but picking it must bring up the question before
    // anybody is seated.
    await page.getByRole("button", { name: /^Table G4 .* Paid$/ }).click();
    const question = page.getByRole("dialog", { name: "Table G4 has paid" });
    await question.getByRole("button", { name: "Guests have left" }).click();
    // The 36 characters are the length of a UUID with its hyphens: seating the party leads
    // straight to one order's page.
    await page.waitForURL(/\/pos\/[\w-]{36}$/);
  },
);

journey("a paid takeaway is listed until its guest has it", async ({ page, address }) => {
  await signIn(page, "demo.waiter");
  const bag = await orderFromTill(address);
  await bag.pay();
  await page.goto("/today");
  await page.getByText(`#${bag.number} · Takeaway`).waitFor();

  await page.goto("/pos");
  const newOrder = page.getByRole("dialog", { name: "New order" });
  // The page opens with this dialog in front, and the list of paid orders can only be reached once
  // it is closed.
  await newOrder.getByRole("button", { name: "Close" }).click();
  await page.getByRole("button", { name: /Paid, to hand over/ }).click();
  const handOver = page.getByRole("button", { name: `Handed over: order #${bag.number}` });
  await handOver.waitFor();
  await page.goto("/floor");
  await handOver.click();
  // The entry has to vanish from the open page by itself, without a reload.
  await handOver.waitFor({ state: "detached" });
});
