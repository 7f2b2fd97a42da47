/*
 * Plays guests who prove with a texted code that a phone number is theirs, and so get at their
 * points and past orders. A local HTTP server receives the text messages: a file-wide fixture
 * starts it, then a host that is pointed at it, and hands the journeys that host's address. They
 * prepare data through a staff client, act on emulated phones and read codes with nextCode. Host,
 * messages and the count of what was read are shared, so the journeys use different phone numbers.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import type { SupabaseClient } from "@supabase/supabase-js";
import type { Page } from "playwright-core";
import { expect, inject } from "vitest";
import { signInBehindTheScenes, startFreshHost } from "./host";
import { journey as anyJourney, signIn, tap } from "./journey";

/** What the guests' phones got. */
const messages: string[] = [];
/**
 * A body can arrive in several chunks, so they are joined before the text is stored. Whatever its
 * path or method, a request adds one entry and is answered with an empty JSON object.
 */
const textMessages = createServer(async (request, response) => {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part);
  messages.push(Buffer.concat(parts).toString());
  response.end("{}");
});
/**
 * How many messages had come when a code was last taken. Only what arrives beyond that counts as
 * new.
 */
let read = 0;
/**
 * Waits until there are more messages than at the last read, then takes the code from the newest.
 * With read at 2, a third message ends the wait and read becomes 3. Older unread messages are
 * skipped, so call this once after each request for a code. The word boundaries keep it from
 * cutting six digits out of a ten-digit phone number. If no group of exactly six digits is there,
 * the result is an empty string.
 */
async function nextCode() {
  await expect.poll(() => messages.length).toBeGreaterThan(read);
  read = messages.length;
  return /\b\d{6}\b/.exec(messages.at(-1) ?? "")?.[0] ?? "";
}

const journey = anyJourney.extend<{ address: string }>({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      // Port 0 lets the system pick a free port. The server must be listening before the host
      // starts, because the port goes into the host's settings.
      await new Promise<void>((resolve) => textMessages.listen(0, "127.0.0.1", resolve));
      const { port } = textMessages.address() as AddressInfo;
      const OUTSIDE_SERVICES_URL = `http://127.0.0.1:${port}`;
      const host = await startFreshHost(inject("freshData"), { OUTSIDE_SERVICES_URL });
      // What follows runs when the file's journeys are done. The host ends first, so its receiver
      // is there for as long as it runs.
      await use(host.address);
      await host.end();
      textMessages.close();
    },
    { scope: "file" },
  ],
});

/** The restaurant, once it can send text messages. */
async function openPlace(staff: SupabaseClient) {
  const { data: place } = await staff
    .from("restaurants")
    .select("id, online_store_slug")
    .single()
    .throwOnError();
  // The reserved name sms.test leads nowhere by itself. Messages arrive at the local server
  // because the host was started with OUTSIDE_SERVICES_URL.
  const sms_gateway = {
    enabled: true,
    provider: "generic_webhook",
    generic_webhook: { endpoint_url: "https://sms.test/send" },
  };
  const patch = { p_restaurant_id: place.id, p_settings_patch: { sms_gateway } };
  await staff.rpc("save_restaurant_settings_deep_patch", patch).throwOnError();
  // Sorting by label gives the same two tables on each call: the first journey sits at the first,
  // the other two at the second.
  const { data: tables } = await staff
    .from("dining_tables")
    .select("id, qr_token")
    .order("label")
    .limit(2)
    .throwOnError();
  return { place, tables };
}

const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true };

journey(
  "who didn't like it is visited while he still sits there",
  async ({ address, openDevice, page: floor }) => {
    const staff = await signInBehindTheScenes(address);
    const { place, tables } = await openPlace(staff);
    const [table] = tables;
    const dish = { restaurant_id: place.id, name: "Masala Dosa", price: 120 };
    await staff.from("menu_items").insert(dish).throwOnError();
    await signIn(floor, "owner");
    // The floor stays open from here on without a reload, so the complaint further down has to
    // reach a page that is already showing.
    await floor.goto("/floor");

    const phone = await openDevice(PHONE);
    await phone.goto(`/t/${table?.qr_token}`);
    await phone.getByRole("button", { name: "Quick join" }).click();
    await phone.getByLabel(/Your Name/).fill("Mira");
    // Typed with a space here and without one when she logs in from home, so both spellings have
    // to lead to the same guest.
    await phone.getByLabel(/Email or Phone/).fill("98100 00001");
    await phone.getByRole("button", { name: /Join in 1 Tap/ }).click();
    await phone.getByText("Hi, Mira!").waitFor();
    await phone.getByRole("button", { name: "Add Masala Dosa" }).click();
    await phone.getByRole("button", { name: "Order · 1" }).click();
    await phone.getByRole("button", { name: "Send order" }).click();
    await tap(phone.getByRole("button", { name: "Got it" }));

    // single() fails unless the table has exactly one order. That holds because no other journey
    // orders anything at this table.
    const { data: order } = await staff
      .from("orders")
      .select("id")
      .eq("table_id", table?.id)
      .single()
      .throwOnError();
    await staff
      .rpc("set_order_items_status", { p_order_id: order.id, p_status: "served" })
      .throwOnError();
    // The amount covers the whole bill: one dish at 120. The guest's phone is asked for the review
    // only after the order is served and paid.
    const payment = { p_order: order.id, p_method: "cash", p_amount: 120 };
    await staff.rpc("pay_order", payment).throwOnError();

    const review = phone.getByRole("dialog", { name: "How was your visit?" });
    await tap(review.getByRole("button", { name: "2 stars" }));
    await tap(review.getByRole("button", { name: "Disliked Masala Dosa" }));
    await review.getByLabel("Anything to add?").fill("It came cold");
    await tap(review.getByRole("button", { name: "Send feedback" }));
    await phone.getByText("Thank you for your feedback").waitFor();
    await floor
      .getByText(/complaint/)
      .locator("visible=true")
      .waitFor();

    // Next time she orders from home, and finds what she had.
    await phone.goto(`/order/${place.online_store_slug}`);
    await tap(phone.getByRole("button", { name: /^👤 Sign in/ }));
    await phone.getByLabel(/Email Address, Phone Number/).fill("9810000001");
    await tap(phone.getByRole("dialog").getByRole("button", { name: "Log In" }));
    // The number alone doesn't show whose account it is: she is called Guest until the code is
    // confirmed, and Mira after that.
    await tap(phone.getByRole("button", { name: /^👤 Guest/ }));
    await tap(phone.getByRole("button", { name: "Show my saved points" }));
    await tap(phone.getByRole("button", { name: "Send me a code" }));
    await phone.getByLabel("6-Digit Code").fill(await nextCode());
    await tap(phone.getByRole("button", { name: "Show my account" }));
    await tap(phone.getByRole("button", { name: /^👤 Mira/ }));
    await tap(phone.getByRole("tab", { name: /Past Orders \(1\)/ }));
    await phone.getByText("1× Masala Dosa").waitFor();
  },
);

journey(
  "who has only a phone shows by a code that he is a regular",
  async ({ address, openDevice }) => {
    const staff = await signInBehindTheScenes(address);
    const { place, tables } = await openPlace(staff);
    // He starts as a mere entry in the directory, with points but no account made through the app.
    const regular = { restaurant_id: place.id, name: "Omar", phone: "98100 00088", points: 700 };
    await staff.from("customers").insert(regular).throwOnError();

    const phone = await openDevice(PHONE);
    await phone.goto(`/t/${tables[1]?.qr_token}`);
    await phone.getByRole("button", { name: "Log in" }).click();
    await phone.getByLabel(/Email Address, Phone Number/).fill("9810000088");
    await tap(phone.getByRole("dialog").getByRole("button", { name: "Log In" }));
    await phone.getByText("Hi, Guest!").waitFor();
    await tap(phone.getByRole("button", { name: "Account", exact: true }));
    await tap(phone.getByRole("button", { name: "Show my saved points" }));
    await tap(phone.getByRole("button", { name: "Send me a code" }));
    await phone.getByLabel("6-Digit Code").fill(await nextCode());
    // Sets a password along with the code. The reset at the end replaces it with another one.
    await phone.getByLabel("Password for next time").fill("monsoon-24");
    await tap(phone.getByRole("button", { name: "Show my account" }));
    await phone.getByText("Hi, Omar!").waitFor();

    await tap(phone.getByRole("button", { name: "Account", exact: true }));
    const account = phone.getByRole("dialog", { name: "Your account" });
    await account.getByText("700 pts").waitFor();
    await account.getByLabel("Phone Number").fill("98100 00099");
    await tap(account.getByRole("button", { name: "Save Profile Changes" }));
    // Moving to another number takes a fresh code as well. The code from the log-in was already
    // counted as read, so nextCode waits for a new message.
    await account.getByLabel("6-Digit Code").fill(await nextCode());
    await tap(account.getByRole("button", { name: "Confirm" }));
    await account.getByText("Profile updated successfully!").waitFor();
    await expect(account.getByLabel("Phone Number").inputValue()).resolves.toBe("98100 00099");
    await tap(account.getByRole("button", { name: "Log out" }));

    await tap(phone.getByRole("button", { name: "Log in" }));
    // Logs in with the number just saved, which shows that the change holds beyond the session in
    // which it was made.
    await phone.getByLabel(/Email Address, Phone Number/).fill("98100 00099");
    await tap(phone.getByRole("button", { name: /Have a password/ }));
    await tap(phone.getByRole("button", { name: "Forgot password?" }));
    await tap(phone.getByRole("button", { name: "My account has only a phone number" }));
    await phone.getByLabel("Phone Number").fill("98100 00099");
    await tap(phone.getByRole("button", { name: "Send me a code" }));
    await phone.getByLabel("6-Digit Code").fill(await nextCode());
    await phone.getByLabel("New Password").fill("monsoon-25");
    await tap(phone.getByRole("button", { name: "Update Password & Log In" }));
    await phone.getByText("Hi, Omar!").waitFor();
  },
);

journey(
  "whose number a manager has corrected is told to log in with it",
  async ({ address, openDevice }) => {
    const staff = await signInBehindTheScenes(address);
    const { place, tables } = await openPlace(staff);
    const [old, now] = ["98100 00033", "98100 00034"];
    const regular = { restaurant_id: place.id, name: "Lena", phone: old, points: 700 };
    await staff.from("customers").insert(regular).throwOnError();

    // The helpers take the phone as a parameter because the same steps are played on two devices,
    // one at the table and one at home.
    const logIn = async (phone: Page, number: string) => {
      await phone.getByLabel(/Email Address, Phone Number/).fill(number);
      await tap(phone.getByRole("dialog").getByRole("button", { name: "Log In" }));
    };
    const savedPoints = (phone: Page) =>
      phone.getByRole("button", { name: "Show my saved points" });
    const prove = async (phone: Page) => {
      await tap(savedPoints(phone));
      await tap(phone.getByRole("button", { name: "Send me a code" }));
      await phone.getByLabel("6-Digit Code").fill(await nextCode());
      await tap(phone.getByRole("button", { name: "Show my account" }));
    };
    const atTable = await openDevice(PHONE);
    await atTable.goto(`/t/${tables[1]?.qr_token}`);
    await tap(atTable.getByRole("button", { name: "Log in" }));
    await logIn(atTable, old);
    await tap(atTable.getByRole("button", { name: "Account", exact: true }));
    await prove(atTable);
    const atHome = await openDevice(PHONE);
    await atHome.goto(`/order/${place.online_store_slug}`);
    await tap(atHome.getByRole("button", { name: /^👤 Sign in/ }));
    await logIn(atHome, old);
    await tap(atHome.getByRole("button", { name: /^👤 Guest/ }));
    await prove(atHome);
    await atHome.getByRole("button", { name: /^👤 Lena/ }).waitFor();

    // match compares every field of the inserted row, the old number and the 700 points included.
    // If one of them had changed, no row would be updated and no error raised, and the wait for
    // the notice below would fail.
    await staff.from("customers").update({ phone: now }).match(regular).throwOnError();
    // Only the phone at the table reloads. The one at home keeps its open page, so both a fresh
    // page and a stale one have to notice the corrected number.
    await atTable.reload();
    await tap(atTable.getByRole("button", { name: "Account", exact: true }));
    await tap(atHome.getByRole("button", { name: /^👤 Lena/ }));
    for (const phone of [atTable, atHome]) {
      await tap(savedPoints(phone));
      await phone.getByText("Please log in again, with the one that you have now.").waitFor();
      await tap(phone.getByRole("button", { name: "Log in again" }));
      await logIn(phone, now);
    }
    // What her account knew before she logged in again doesn't count, however late the new answer comes.
    await atTable.route("**/rpc/customer_get_portal_data*", async (route) => {
      await new Promise((resolve) => setTimeout(resolve, 2_000));
      await route.fallback();
    });
    await tap(atTable.getByRole("button", { name: "Account", exact: true }));
    await prove(atTable);
    await atTable.getByText("Hi, Lena!").waitFor();
    await atTable.getByText("700 pts").first().waitFor();
  },
);
