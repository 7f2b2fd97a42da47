import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn, tap } from "./journey";

journey(
  "a registered party of four sits after three taps, and its order is open",
  async ({ page, openDevice }) => {
    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await Promise.all([signIn(page, "demo.manager"), signIn(phone, "demo.waiter")]);
    await Promise.all([page.goto("/entry-register"), phone.goto("/entry-register")]);
    await page.getByLabel("Guest name").fill("Ilse Vorbeck");
    await page.getByLabel("Phone", { exact: true }).fill("+49 170 1234567");
    await page.getByRole("button", { name: "Party of 4" }).click();
    await page
      .getByRole("button", { name: /Register$/ })
      .last()
      .click();

    const party = phone.getByTestId("entry-waiting-card").filter({ hasText: "Ilse Vorbeck +3" });
    await tap(party.getByRole("button", { name: "Seat", exact: true }));
    await tap(phone.getByRole("button", { name: /^Table \d+, available$/ }).first());
    await tap(phone.getByRole("button", { name: /Seat party/ }));
    await phone.waitForURL(/\/pos\/[\w-]{36}$/);
    await phone.getByText("Ilse Vorbeck").first().waitFor();

    // The host's own screen follows by itself, and leads to the same order.
    const seated = page.getByTestId("entry-seated-section").locator(".kv-list-row");
    const order = seated.filter({ hasText: "Ilse Vorbeck" }).getByRole("link", { name: "Order" });
    await order.click();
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
    await other.getByText("Noor Halim").first().waitFor();
    await row.getByTestId("mark-arrived-btn").click();
    const alert = other.getByTestId("host-arrival-alert-banner");
    await alert.getByText("Noor Halim").waitFor();
    await alert.getByRole("button", { name: "Assign & Seat" }).click();
    const detail = other.getByRole("dialog", { name: "Booking: Noor Halim" });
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
    const { restaurant_id, id: table_id, label } = table;
    const booking = { guest_name: "Meera Nair", starts_at: new Date().toISOString(), table_id };
    await waiter
      .from("reservations")
      .insert({ ...booking, restaurant_id })
      .throwOnError();
    await waiter.from("orders").insert({ restaurant_id, table_id, guest_count: 2 }).throwOnError();

    await signIn(page, "owner");
    await page.goto("/bookings");
    const row = page.locator("[data-testid^=booking-card-]").filter({ hasText: "Meera Nair" });
    await row.getByRole("button", { name: "Seat", exact: true }).click();
    await page.getByRole("dialog", { name: `Table ${label} is taken` }).waitFor();
    await page.getByRole("button", { name: "They sit here already" }).click();
    await page.getByTestId("bookings-group-seated").getByText("Meera Nair").waitFor();
    const orders = await waiter.from("orders").select("id").eq("table_id", table_id);
    expect(orders.data).toHaveLength(1);
  },
);
