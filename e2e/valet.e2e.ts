/*
 * Follows one car across the devices of a waiter, the desk, the owner and the guest, each of which
 * has to show what was done on another. On the way the waiter's phone goes offline and then loses
 * an answer, and the guest's phone loses its requests; neither the typed plate, the single ticket
 * nor the guest's view may suffer. The second journey writes sixty old bookings and a current one
 * straight into the database, then searches for both kinds in the form for parking a car.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { answerTo, comeBetween } from "./browser";
import { signInBehindTheScenes } from "./host";
import { journey, signIn, tap } from "./journey";

const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true };

journey(
  "a car is taken in without a network, called by its guest, brought and handed back",
  async ({ page: desk, openDevice }) => {
    const phone = await openDevice(PHONE);
    await Promise.all([signIn(desk, "demo.manager"), signIn(phone, "demo.waiter")]);
    await Promise.all([desk.goto("/valet"), phone.goto("/valet")]);

    // Rain, one hand, and the signal is gone.
    await tap(phone.getByRole("button", { name: "Park car" }));
    // Typed in small letters; after the reload the form must hold the plate in capitals.
    await phone.getByLabel("License Plate").fill("ka 77 rn 4040");
    await tap(phone.getByRole("button", { name: "VIP-03" }));
    await phone.context().setOffline(true);
    const issue = phone.getByRole("button", { name: /Issue Valet Ticket/ });
    await tap(issue);
    await phone
      .getByRole("alert")
      .getByText(/not checked in yet/)
      .waitFor();
    await phone.context().setOffline(false);
    // The phone even loaded its page anew.
    await phone.reload();
    await tap(phone.getByRole("button", { name: "Park car" }));
    expect(await phone.getByLabel("License Plate").inputValue()).toBe("KA 77 RN 4040");
    // Now the car arrives, and only the answer gets lost: sent again, it is still one car.
    const bringAnswers = await comeBetween(phone, /valet_tickets\?/, async (route) => {
      // Only the POST that creates the ticket loses its answer; other requests to the same address
      // go on as usual.
      if (route.request().method() !== "POST") return route.fallback();
      await answerTo(route);
      await route.abort();
    });
    await tap(issue);
    await phone
      .getByRole("alert")
      .getByText(/not checked in yet/)
      .waitFor();
    // The answers must get through again before the next tap, or that attempt would fail like the
    // last.
    bringAnswers();
    await tap(issue);
    const tag = phone.getByRole("dialog", { name: "Valet Claim Ticket" });
    await tag.getByAltText("Scan to Call Car").waitFor();
    await tap(tag.getByRole("button", { name: "Close", exact: true }));

    // Who stands at the desk has heard of it, and sends the guest his link.
    await expect.poll(() => desk.getByText("KA 77 RN 4040").count()).toBe(1);
    await desk
      .getByRole("button", { name: /^Toggle details for VP-\d+ \(KA 77 RN 4040\)/ })
      .click();
    const link = await desk.getByRole("link", { name: "Guest tracking" }).getAttribute("href");
    const owner = await openDevice({});
    await signIn(owner, "demo.owner");
    await owner.goto("/settings/guest-experience/valet");
    await owner.getByLabel("Valet desk phone number").fill("+91 80 4000 1234");
    await owner.getByRole("button", { name: "Save changes" }).click();
    await owner.getByText("Saved the valet desk's phone number").waitFor();

    const guest = await openDevice(PHONE);
    await guest.goto(link ?? "");
    await guest.getByRole("link", { name: "Call Valet Desk: +91 80 4000 1234" }).waitFor();
    await tap(guest.getByRole("button", { name: "Call my car" }));
    await guest.getByText("Our valet team has your request").waitFor();

    const called = (on: Page) => on.getByText("Guest requested vehicle retrieval!");
    await called(desk).waitFor();
    // The row is looked up anew at each use, so it serves all three steps although its buttons
    // change.
    const row = phone.locator(".kv-list-row").filter({ hasText: "KA 77 RN 4040" });
    await tap(row.getByRole("button", { name: "Dispatch runner" }));
    await guest.getByText("Bringing your car").waitFor();
    // In the car park the guest's phone loses the network, and keeps his ticket.
    const reconnect = await comeBetween(guest, /valet_get_by_token/, (route) => route.abort());
    // Two failures in a row show that the page has asked again after the first. The short pause
    // then gives it time to redraw, as isVisible looks once and does not wait.
    await guest.waitForEvent("requestfailed");
    await guest.waitForEvent("requestfailed");
    await guest.waitForTimeout(300);
    expect(await guest.getByText("Bringing your car").isVisible()).toBe(true);
    // The guest has to be reachable again before the next step, which his page must show.
    reconnect();
    await tap(row.getByRole("button", { name: "Mark ready at door" }));
    await guest.getByText("Ready at entrance").waitFor();
    await tap(row.getByRole("button", { name: "Deliver keys" }));
    await guest.getByText("Safe travels!").waitFor();

    // It has left every board, and its ticket can still be found.
    await expect.poll(() => desk.getByText("KA 77 RN 4040").count()).toBe(0);
    await desk.getByRole("button", { name: "All Tickets" }).click();
    const past = desk.getByRole("row").filter({ hasText: "KA 77 RN 4040" });
    await past.getByText("Delivered").waitFor();
  },
);

journey("months of bookings hide nobody who comes tonight", async ({ page, address }) => {
  const host = await signInBehindTheScenes(address, "demo.manager");
  const { data: here } = await host
    .from("restaurants")
    .select("id")
    .limit(1)
    .single()
    .throwOnError();
  // With daysAgo 3 the booking lies 72 hours back and is seated; with 0 it starts now and is
  // confirmed.
  const booking = (guest_name: string, daysAgo: number) => ({
    restaurant_id: here.id,
    guest_name,
    starts_at: new Date(Date.now() - daysAgo * 86_400_000).toISOString(),
    status: daysAgo ? "seated" : "confirmed",
  });
  // Index 0 becomes "Past 1", one day ago, and index 59 becomes "Past 60".
  const past = Array.from({ length: 60 }, (_, day) => booking(`Past ${day + 1}`, day + 1));
  await host
    .from("reservations")
    .insert([...past, booking("Ines Falk", 0)])
    .throwOnError();
  await signIn(page, "demo.manager");
  await page.goto("/valet");
  await page.getByRole("button", { name: "Park car" }).click();
  const search = page.getByPlaceholder(/search guest by Name/);
  // Both "Past 6" and "Past 60" would fit this search, yet neither may be offered.
  await search.fill("Past 6");
  await page.getByText(/No matching guest found/).waitFor();
  await search.fill("ines");
  await page.getByRole("button", { name: /Ines Falk.*Reserved/ }).click();
});
