import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

const PHONE = { viewport: { width: 390, height: 664 }, hasTouch: true };

journey(
  "a new owner answers six questions on two devices, and takes the first paid order",
  async ({ address, openDevice }) => {
    // As a new installation is: nobody has set the restaurant up.
    const behind = await signInBehindTheScenes(address);
    const { data } = await behind.from("restaurants").select("id").single().throwOnError();
    const onboarding = { status: "pending", required: true };
    const untouched = { p_restaurant_id: data.id, p_settings_patch: { onboarding } };
    await behind.rpc("save_restaurant_settings_deep_patch", untouched).throwOnError();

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
    await phone.getByText("✓ Progress auto-saved").waitFor();

    const desk = await openDevice({ viewport: { width: 1440, height: 900 } });
    const press = (name: string | RegExp) => desk.getByRole("button", { name }).first().click();
    await signIn(desk, "owner");
    await desk.getByText("Where are food & drinks prepared?").waitFor();
    await press("Continue");
    await desk.getByText("Tax (9% included)").waitFor();
    await press("Continue");
    await press(/^☕ Café & Bakery/);
    await desk.getByText(/Added 4 starter dishes/).waitFor();
    await press("Continue");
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
    expect(await phone.getByText("Let's set up").count()).toBe(0);
  },
);
