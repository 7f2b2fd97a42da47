/*
 * Two journeys lead an owner through the setup questions on a phone and a desk that share one
 * account. Both first put the stored setup state back to pending, so that signing in opens the
 * questions. What one device answers reaches the other through the server, which is why the
 * journeys wait for the note about saving before the other device relies on an answer. The first
 * goes on from the finished setup to a paid order; the second mixes answers from both devices and
 * checks that neither wipes out the other's.
 */
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

const PHONE = { viewport: { width: 390, height: 664 }, hasTouch: true };
const DESK = { viewport: { width: 1440, height: 900 } };

/** As a new installation is: nobody has set the restaurant up. */
async function beginAnew(address: string) {
  const behind = await signInBehindTheScenes(address);
  // single() fails unless exactly one restaurant comes back, so the patch below can't go to one
  // picked from several.
  const { data } = await behind.from("restaurants").select("id").single().throwOnError();
  const onboarding = { status: "pending", required: true, current_step: 0 };
  const untouched = { p_restaurant_id: data.id, p_settings_patch: { onboarding } };
  await behind.rpc("save_restaurant_settings_deep_patch", untouched).throwOnError();
}

journey(
  "a new owner answers six questions on two devices, and takes the first paid order",
  async ({ address, openDevice }) => {
    await beginAnew(address);
    const phone = await openDevice(PHONE);
    await signIn(phone, "owner");
    await phone.getByLabel(/Café Name/).fill("Café Lumen");
    await phone.getByLabel("Currency").selectOption("EUR");
    await phone.getByText("Café, Bakery or Counter Service").click();
    const next = phone.getByRole("button", { name: "Continue" });
    await next.click();
    await phone.getByRole("button", { name: "12 tables" }).click();
    await next.click();
    await phone.getByText("Where are food & drinks prepared?").waitFor();
    // The desk starts from what the server holds, so the phone's answers must be stored before it
    // signs in; otherwise it could open at an earlier question.
    await phone.getByText("✓ Progress auto-saved").waitFor();

    const desk = await openDevice(DESK);
    // A name or pattern may fit several buttons, and a click on a locator with more than one match
    // fails; hence the first one.
    const press = (name: string | RegExp) => desk.getByRole("button", { name }).first().click();
    await signIn(desk, "owner");
    // Nothing has been answered on the desk yet. It opens where the phone stopped, so the step
    // belongs to the restaurant and not to the device.
    await desk.getByText("Where are food & drinks prepared?").waitFor();
    await press("Continue");
    await desk.getByText("Tax (9% included)").waitFor();
    await press("Continue");
    await press(/^☕ Café & Bakery/);
    await desk.getByText(/Added 4 starter dishes/).waitFor();
    await press("Continue");
    // The 12 was chosen on the phone. It has to show up in the desk's summary and again as "0 of
    // 12" once the setup is finished.
    await desk.getByText("12 main tables").waitFor();
    await press("Finish & Open Café Lumen");
    await desk.getByText("Today's Gross Sales").waitFor();
    await desk.getByText("0 of 12 tables currently occupied").waitFor();

    await desk.getByRole("link", { name: "Open POS" }).click();
    await desk.getByRole("dialog", { name: "New order" }).getByText("Takeaway").click();
    await press(/^Artisan Cappuccino/);
    await press(/^(Pay|Pay & send) /);
    await press(/^Charge/);
    // Leaving the page at once could stop the payment on its way.
    await desk.getByText("Payment Complete").waitFor();
    await desk.goto("/today");
    await desk.getByText("1 paid order settled today").waitFor();
    await desk.getByText("€4.50").waitFor();
    await desk.getByRole("link", { name: "Kitchen Screen" }).click();
    await desk
      .getByText(/Artisan Cappuccino/)
      .first()
      .waitFor();

    await phone.reload();
    await phone.getByText("Today's Gross Sales").waitFor();
    // count() doesn't wait and would also give 0 on a page that is still loading, so the day's
    // page has to be there first.
    expect(await phone.getByText("Let's set up").count()).toBe(0);
  },
);

journey(
  "a phone that was left lying undoes nothing that was answered elsewhere",
  async ({ address, openDevice }) => {
    await beginAnew(address);
    const [phone, desk] = await Promise.all([openDevice(PHONE), openDevice(DESK)]);
    await signIn(phone, "owner");
    await phone.getByRole("button", { name: "Continue" }).click();
    await phone.getByText("How many dining tables should we place to start?").waitFor();
    await phone.getByText("✓ Progress auto-saved").waitFor();

    await signIn(desk, "owner");
    await desk.getByRole("button", { name: "4. Tax & Payments" }).click();
    await desk.getByLabel("% custom rate").fill("");
    // Typed key by key and with a comma, so the field also passes through "7" and "7,". The result
    // has to be 7.5 and not 75.
    await desk.getByLabel("% custom rate").pressSequentially("7,5");
    await desk.getByText("Tax (7.5% included)").waitFor();
    await desk.getByText("✓ Progress auto-saved").waitFor();

    // This page was opened before the desk changed the tax. Saving the bar seats from here must
    // not write the older tax back, and the fourth question then shows 7.5%.
    await phone.getByText("Add Bar Counter seats").click();
    await phone.getByText("✓ Progress auto-saved").waitFor();
    await phone.getByRole("button", { name: "4. Payments" }).click();
    await phone.getByText("Tax (7.5% included)").waitFor();
    // Back leads to the question before this one, about the kitchen, although the phone jumped
    // here from the one about tables.
    await phone.goBack();
    await phone.getByText("Where are food & drinks prepared?").waitFor();

    await desk.getByRole("button", { name: "6. Ready to Run!" }).click();
    // The bar was added on the phone alone, so its place in the desk's summary shows that the
    // answers of both devices have come together.
    await desk.getByText(/main tables \+ bar/i).waitFor();
    await desk.getByRole("button", { name: "Finish Setup" }).click();
    await desk.getByText("Today's Gross Sales").waitFor();
    // Nobody touches or reloads the phone: it has to leave the questions by itself once the desk
    // has finished.
    await phone.getByText("Today's Gross Sales").waitFor();
  },
);
