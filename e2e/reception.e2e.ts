/*
 * Plays the ways in which a party gets a table, mostly with two devices open at once, so that what
 * one person does must show up on the other's screen without a reload. Parties and bookings are
 * entered through the pages or put straight into the database where the entry itself isn't the
 * point. Each journey ends by checking that the party counts as seated or that its order can be
 * reached. The last one goes on to switch the waiter's account off while his page is open.
 */
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn, tap } from "./journey";

journey(
  "a registered party of four sits after three taps, and its order is open",
  async ({ page, openDevice }) => {
    // The tap helper is used on this device, and Playwright can tap only where the context has
    // touch.
    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await Promise.all([signIn(page, "demo.manager"), signIn(phone, "demo.waiter")]);
    await Promise.all([page.goto("/entry-register"), phone.goto("/entry-register")]);
    await page.getByLabel("Guest name").fill("Ilse Vorbeck");
    await page.getByLabel("Phone", { exact: true }).fill("+49 170 1234567");
    await page.getByRole("button", { name: "Party of 4" }).click();
    // More than one button may have a name that ends in Register, and a click on several matches
    // would fail, so the last is taken.
    await page
      .getByRole("button", { name: /Register$/ })
      .last()
      .click();

    // The card counts the companions and not the party: four people are the named guest and 3
    // more.
    const party = phone.getByTestId("entry-waiting-card").filter({ hasText: "Ilse Vorbeck +3" });
    await tap(party.getByRole("button", { name: "Seat", exact: true }));
    await tap(phone.getByRole("button", { name: /^Table \d+, available$/ }).first());
    await tap(phone.getByRole("button", { name: /Seat party/ }));
    // Seating leads straight to the order, whose 36-character id ends the address.
    await phone.waitForURL(/\/pos\/[\w-]{36}$/);
    await phone.getByText("Ilse Vorbeck").first().waitFor();

    // The host's own screen follows by itself, and leads to the same order.
    const seated = page.getByTestId("entry-seated-section").locator(".kv-list-row");
    const order = seated.filter({ hasText: "Ilse Vorbeck" }).getByRole("link", { name: "Order" });
    await order.click();
    // The phone's address contains the order's id, so this fails if the host's link opened a
    // second order.
    await page.waitForURL(phone.url());
    expect(await page.getByTestId("entry-waiting-card").count()).toBe(0);
  },
);

journey(
  "a booking taken on the phone arrives, is announced to the other host, and sits",
  async ({ page, openDevice }) => {
    const other = await openDevice({ viewport: { width: 1280, height: 800 } });
    await Promise.all([signIn(page, "demo.manager"), signIn(other, "demo.manager")]);
    await Promise.all([page.goto("/bookings"), other.goto("/bookings")]);
    await page.getByTestId("new-booking-btn").click();
    await page.getByLabel("Guest Full Name *").fill("Noor Halim");
    await page.getByLabel(/Email or Phone/).fill("noor@example.com");
    await page.getByRole("button", { name: "4", exact: true }).click();
    await page.getByTestId("confirm-booking-submit").click();

    const sheet = page.getByTestId("bookings-host-sheet");
    const row = sheet.locator("[data-testid^=booking-card-]").filter({ hasText: "Noor Halim" });
    // The other screen must show the booking before the guest arrives. The banner that follows is
    // then news on a page that was already up to date.
    await other.getByText("Noor Halim").first().waitFor();
    await row.getByTestId("mark-arrived-btn").click();
    const alert = other.getByTestId("host-arrival-alert-banner");
    await alert.getByText("Noor Halim").waitFor();
    await alert.getByRole("button", { name: "Assign & Seat" }).click();
    const detail = other.getByRole("dialog", { name: "Booking: Noor Halim" });
    // The space after the number keeps a table such as 110 from matching.
    await detail.getByRole("button", { name: /^Table 11 / }).click();
    await detail.getByRole("button", { name: "Seat Guest Now" }).click();
    await other.waitForURL(/\/pos\/[\w-]{36}$/);
    await page.getByTestId("bookings-group-seated").getByText("Noor Halim").waitFor();
  },
);

journey(
  "a booked party that a waiter has seated is marked as seated",
  async ({ page, address }) => {
    const waiter = await signInBehindTheScenes(address);
    const { data: table } = await waiter.from("dining_tables").select().limit(1).single();
    // The query above doesn't throw by itself. If it found no table, taking the fields out of null
    // stops the journey here.
    const { restaurant_id, id: table_id, label } = table;
    const booking = { guest_name: "Meera Nair", starts_at: new Date().toISOString(), table_id };
    await waiter
      .from("reservations")
      .insert({ ...booking, restaurant_id })
      .throwOnError();
    // The table is now taken by an order that knows nothing of the booking, which is the state
    // that the dialog below has to settle.
    await waiter.from("orders").insert({ restaurant_id, table_id, guest_count: 2 }).throwOnError();

    await signIn(page, "owner");
    await page.goto("/bookings");
    const row = page.locator("[data-testid^=booking-card-]").filter({ hasText: "Meera Nair" });
    await row.getByRole("button", { name: "Seat", exact: true }).click();
    await page.getByRole("dialog", { name: `Table ${label} is taken` }).waitFor();
    // This answer only marks the booking. Seating it in the usual way would need a second order on
    // the table, and the count at the end proves that there is still one.
    await page.getByRole("button", { name: "They sit here already" }).click();
    await page.getByTestId("bookings-group-seated").getByText("Meera Nair").waitFor();
    const orders = await waiter.from("orders").select("id").eq("table_id", table_id);
    expect(orders.data).toHaveLength(1);
  },
);

journey(
  "a host seats whom a waiter is seating, stays with his list, and the waiter reads of the allergy",
  async ({ openDevice, address }) => {
    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    const desk = await openDevice({ viewport: { width: 1024, height: 768 }, hasTouch: true });
    await Promise.all([signIn(phone, "demo.waiter"), signIn(desk, "demo.host")]);
    await Promise.all([phone.goto("/floor"), desk.goto("/entry-register")]);
    const host = await signInBehindTheScenes(address, "demo.host");
    const { data: place } = await host.from("restaurants").select("id").single().throwOnError();
    const party = { guest_name: "Mira Sommer", party_size: 2, notes: "Nut allergy" };
    // The party goes in behind the scenes, so both screens, which are already open, have to pick
    // it up.
    await host
      .from("entry_register")
      .insert({ restaurant_id: place.id, ...party })
      .throwOnError();

    await tap(phone.getByRole("button", { name: /Waitlist/ }));
    const waiting = phone.getByRole("article").filter({ hasText: "Mira Sommer" });
    await tap(waiting.getByRole("button", { name: /Seat Table/ }));
    const bar = phone.getByText("Seating Mira Sommer (2p) · Tap a free table");
    // The waiter must be in the middle of seating before the desk acts. Otherwise there would be
    // nothing for the phone to take back.
    await bar.waitFor();

    const atDoor = desk.getByTestId("entry-waiting-card").filter({ hasText: "Mira Sommer" });
    await tap(atDoor.getByRole("button", { name: "Seat", exact: true }));
    // Who came before has filled the dining room.
    await tap(desk.getByRole("tab", { name: "Garden" }));
    await tap(desk.getByRole("button", { name: /^Table \w+, Free$/ }).first());
    await tap(desk.getByRole("button", { name: /Seat party/ }));
    const seated = desk.getByTestId("entry-seated-section").locator(".kv-list-row");
    const row = seated.filter({ hasText: "Mira Sommer" });
    await row.waitFor();
    // The demo host stays on the register and gets no link to the order, unlike the manager in the
    // first journey, who is led to it.
    expect(new URL(desk.url()).pathname).toBe("/entry-register");
    expect(await row.getByRole("link", { name: "Order" }).count()).toBe(0);

    await phone.getByText("Mira Sommer has been seated by somebody else").waitFor();
    expect(await bar.count()).toBe(0);
    // The host's page doesn't reveal the order, so it is looked up by the guest's name, which
    // seating has stored with it. single() fails on none and on two, so this also shows that the
    // two attempts made one order.
    const { data: order } = await host
      .from("orders")
      .select("id")
      .eq("meta->>customer_name", "Mira Sommer")
      .single()
      .throwOnError();
    await phone.goto(`/pos/${order.id}`);
    // On a narrow screen the order is behind this bar, and the note shows once it is open.
    await tap(phone.getByTestId("pos-mobile-cart-bar"));
    await phone.getByText("Nut allergy").waitFor();

    // Who is switched off reads it on the open page, and not an empty restaurant.
    const owner = await signInBehindTheScenes(address, "demo.owner");
    // The membership is found by the account's id, which the waiter's own session supplies.
    const { data: waiter } = await (
      await signInBehindTheScenes(address, "demo.waiter")
    ).auth.getUser();
    // Nothing is sent yet: a Supabase query runs when it is awaited, which happens below with a
    // select added.
    const change = owner
      .from("memberships")
      .update({ active: false })
      .eq("user_id", waiter.user?.id);
    // An update that matches no row is not an error. Asking for the changed rows back shows that
    // exactly one membership was switched off.
    expect((await change.select("user_id").throwOnError()).data).toHaveLength(1);
    await phone.getByText("Your employee account is switched off").waitFor({ timeout: 10_000 });
  },
);
