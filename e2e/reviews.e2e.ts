/*
 * Takes one poor review through its whole recovery on the manager's screen, from assignment and
 * internal note to a reply that is approved and confirmed as posted. The owner's tablet opens the
 * same list beforehand and is never reloaded, so its last check proves that the changes reach it
 * live.
 */
import { journey, signIn } from "./journey";

journey(
  "a low rating gets an owner, a note and a reply, and a colleague sees it happen",
  async ({ page, openDevice }) => {
    const tablet = await openDevice({ viewport: { width: 820, height: 1180 } });
    await signIn(tablet, "demo.owner");
    await tablet.goto("/guests?tab=reviews");
    await signIn(page, "demo.manager");
    await page.goto("/guests?tab=reviews");
    await page.getByRole("button", { name: "1–3 stars" }).click();
    await page.getByRole("button", { name: /^Wait time & slow service/ }).click();
    await page.getByRole("button", { name: "Respond & Notes" }).first().click();

    const panel = page.getByRole("dialog", { name: "Review recovery & guest reply" });
    // Index 1 passes over the first entry of the list, so the journey needs no name from the
    // staff.
    await panel.getByLabel("Assigned staff owner").selectOption({ index: 1 });
    await panel.getByLabel("New internal note").fill("Called the guest");
    await panel.getByRole("button", { name: "Add note" }).click();
    await panel.getByTestId("feedback-note-item").getByText("Called the guest").waitFor();
    await panel.getByLabel("Guest reply draft").fill("We are sorry that you waited.");
    await panel.getByRole("button", { name: "Approve reply" }).click();
    await panel.getByRole("button", { name: "Mark as posted" }).click();
    await panel.getByLabel(/^Confirm external post/).check();
    await panel.getByRole("button", { name: "Confirm posted externally" }).click();
    await panel.getByRole("button", { name: "Posted externally", exact: true }).waitFor();

    // The other screen follows by itself.
    const contacted = tablet.getByRole("button", { name: /2\/5 Contacted .*Owner:.*We waited/ });
    await contacted.first().waitFor();
  },
);
