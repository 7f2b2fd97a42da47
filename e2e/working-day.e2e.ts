/*
 * Two stories are played across several devices, where what one person does has to turn up on
 * another's screen. A leave request goes from the waiter to the manager and then to a cook, and
 * its start date is what finds its row on both lists. A call for help goes from the waiter to a
 * till and a manager who are signed in before it is sent, so it has to reach pages that are
 * already open.
 */
import { expect } from "vitest";
import { journey, signIn, tap } from "./journey";

const PHONE = { viewport: { width: 390, height: 664 }, hasTouch: true };
const TABLET = { viewport: { width: 1024, height: 768 }, hasTouch: true };

journey("a waiter comes to work, asks for a day off, and gets it", async ({ openDevice }) => {
  const waiter = await openDevice(TABLET);
  await signIn(waiter, "demo.waiter");
  await waiter.goto("/myself");
  const clock = waiter.getByRole("region", { name: "My shift clock-in and GPS status" });
  const walkTo = (place: string) =>
    clock.getByLabel("Demo GPS simulation").selectOption({ label: `GPS: Simulate ${place}` });

  await walkTo("offsite");
  expect(await clock.getByRole("button", { name: "Clock in unavailable" }).isDisabled()).toBe(true);
  // No clock-in button is pressed: the change of place alone has to bring "On the clock".
  await walkTo("at venue");
  await clock.getByText("On the clock").waitFor();
  await clock.getByRole("button", { name: "Clock out" }).click();
  await clock.getByText("Off the clock").waitFor();
  // Whoever looks at the page again before they go home isn't put back to work.
  await waiter.reload();
  // The count below doesn't wait, and a page that is still loading would also give 0. This text
  // shows that the region has been filled.
  await clock.getByText("Next scheduled shifts").waitFor();
  expect(await clock.getByText("On the clock").count()).toBe(0);

  await waiter.getByRole("tab", { name: "My Leave Requests" }).click();
  await waiter.getByRole("button", { name: "Request time off" }).click();
  const form = waiter.getByRole("dialog");
  await form.getByLabel("Start Date").fill("2031-05-05");
  await form.getByLabel("End Date").fill("2031-05-07");
  // Both ends count: 5, 6 and 7 May.
  await form.getByText("3 days").waitFor();
  await form.getByLabel("Reason").fill("Exam at the evening school");
  // Two clicks must leave one request. A second row with this date would give the manager two
  // approve buttons, and Playwright refuses to click a locator that matches two elements.
  await form.getByRole("button", { name: "Submit Leave Request" }).dblclick();
  await waiter.getByText("submitted to your supervisor").waitFor();

  const manager = await openDevice(PHONE);
  await signIn(manager, "demo.manager");
  await manager.goto("/team?tab=leaves");
  const request = manager.locator(".kv-list-row").filter({ hasText: "2031-05-05" });
  await request.getByRole("button", { name: "Approve leave" }).click();
  await manager.getByRole("button", { name: "Confirm approval" }).click();
  await manager.getByText("Leave request approved").waitFor();
  await request.getByRole("button", { name: "Approve leave" }).waitFor({ state: "detached" });

  const cook = await openDevice(PHONE);
  await signIn(cook, "demo.kitchen");
  await cook.goto("/team?tab=leaves");
  const away = cook.locator(".kv-list-row").filter({ hasText: "2031-05-05" });
  await away.getByRole("button", { name: /Toggle details/ }).click();
  // The details have to be open first, or finding no reason in them would say nothing. A colleague
  // sees that and how long the waiter is away, but not why.
  await away.getByText("Approved absence for 3 days").waitFor();
  expect(await away.getByText("evening school").count()).toBe(0);
});

journey(
  "a call for help is on the till at once, until a leader ends it",
  async ({ openDevice }) => {
    const till = await openDevice(TABLET);
    await signIn(till, "demo.cashier");
    await till.goto("/pos");
    const manager = await openDevice(PHONE);
    await signIn(manager, "demo.manager");
    const waiter = await openDevice(PHONE);
    await signIn(waiter, "demo.waiter");
    await waiter.goto("/myself");

    await tap(waiter.getByRole("button", { name: "SOS" }));
    await waiter.getByLabel("Current Location").fill("Garden gate");
    await tap(waiter.getByRole("button", { name: "BROADCAST SOS" }));
    await till.getByRole("dialog").getByText("Garden gate").waitFor();
    await tap(till.getByRole("button", { name: "I have seen it" }));
    const line = till.getByRole("region", { name: "Calls for help" });
    await line.getByText("Garden gate").waitFor();
    // Having seen the call closes nothing: it stays on the till as a line, which offers no button
    // to end it.
    expect(await line.getByRole("button").count()).toBe(0);

    await tap(manager.getByRole("button", { name: "I have seen it" }));
    await tap(manager.getByRole("button", { name: "It is over" }));
    // Nobody touches the till after its own answer, so the line goes because the manager has ended
    // the call.
    await line.waitFor({ state: "detached" });
  },
);
