/*
 * A waiter's phone sends a report with a picture, a manager's desk answers and closes it, and the
 * phone rates the help, with the two devices open side by side. The phone stays on its ticket
 * page, so what the desk does has to reach it without a reload, and the rating has to travel back
 * the same way. The first sending is made to fail before the second goes through.
 */
import { expect } from "vitest";
import { comeBetween } from "./browser";
import { journey, signIn } from "./journey";

journey(
  "a waiter reports what is wrong, with a picture, and gets an answer",
  async ({ openDevice }) => {
    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await signIn(phone, "demo.waiter");
    await phone.goto("/floor");
    await phone.getByRole("button", { name: /tools/i }).click();
    await phone.getByRole("button", { name: "Capture & Report" }).click();
    await phone.getByLabel(/what happened/i).fill("Table 5 can't be opened");
    await phone.getByText("Screenshots & visual proof (1)").waitFor();

    // Without a network the report stays in its form until it can be sent.
    const reconnect = await comeBetween(phone, "**/support_tickets*", (route) => route.abort());
    await phone.getByTestId("submit-support-ticket-btn").click();
    // Which role the message has is left open. It has to be there before the form is read, as
    // inputValue doesn't wait for the failure.
    await phone.getByRole("alert").or(phone.getByRole("status")).first().waitFor();
    expect(await phone.getByLabel(/what happened/i).inputValue()).toBe("Table 5 can't be opened");
    reconnect();
    await phone.getByTestId("submit-support-ticket-btn").click();
    await phone.waitForURL(/\/support\?ticket=/);
    await phone.getByRole("heading", { name: "Table 5 can't be opened" }).waitFor();

    const desk = await openDevice({ viewport: { width: 1440, height: 900 } });
    await signIn(desk, "demo.manager");
    await desk.goto("/support");
    await desk
      .getByTestId(/open-ticket-SUP-/)
      .first()
      .click();
    await desk.getByLabel("Ticket comment").fill("Please try again now");
    await desk.getByTestId("post-ticket-comment-btn").click();
    await desk.getByTestId("close-ticket-btn").click();

    // The reporter's phone follows by itself.
    await phone.getByText("Please try again now").waitFor();
    await phone.getByText("Support requested your feedback", { exact: true }).waitFor();
    await phone.getByRole("button", { name: "Rate 4 out of 5 stars" }).click();
    await phone.getByTestId("submit-ticket-feedback-btn").click();
    await desk.getByText("(4/5 Support Rating)").waitFor();
  },
);
