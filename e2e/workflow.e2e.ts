/*
 * The owner publishes workflow changes while a guest, a till and a kitchen keep their pages open,
 * and each of these has to show the first change without a reload. All three are brought to their
 * state under the old rules beforehand, since a text that was already there would prove nothing.
 * The owner then publishes twice more and restores the first version, which the till and the list
 * of steps must both show.
 */
import { expect } from "vitest";
import { journey, signIn } from "./journey";

const TABLET = { viewport: { width: 1024, height: 768 } };

journey(
  "a published service workflow is what till, kitchen and guests do a moment later, and so is a restored one",
  async ({ page: owner, openDevice }) => {
    await signIn(owner, "demo.owner");
    await owner.goto("/qr-codes");
    const table = owner.getByRole("article").first().getByRole("link", { name: "Open" });
    const link = await table.getAttribute("href");

    const guest = await owner.context().newPage();
    await guest.goto(link ?? "");
    await guest.getByRole("button", { name: "Add Curd Rice" }).click();
    await guest.getByRole("button", { name: /^Order · / }).click();
    await guest.getByText("Your order goes straight to the kitchen.").waitFor();

    const till = await openDevice(TABLET);
    await signIn(till, "demo.cashier");
    await till.goto("/pos");
    await till.getByText("choose a table").waitFor();

    const kitchen = await openDevice(TABLET);
    await signIn(kitchen, "demo.kitchen");
    await kitchen.goto("/kds");
    // A locator looks the page up anew at each use, so the same one finds a button now and counts
    // none after v1.
    const start = kitchen.getByRole("button", { name: /^Start/ });
    await start.first().waitFor();

    await owner.goto("/settings/kitchen-service/workflow");
    await owner.getByRole("switch", { name: "Enable Waiter checks QR orders" }).click();
    await owner.getByRole("button", { name: /^Pay when ordering/ }).click();
    const steps = owner.getByRole("list", { name: "Dine-in steps" }).getByRole("listitem");
    const card = steps.filter({ hasText: "Kitchen prepares" });
    await card.getByRole("button", { name: "Edit step" }).click();
    await owner.getByRole("switch", { name: "Cooks tap Start before Ready" }).click();
    await owner.getByRole("button", { name: "Apply to draft" }).click();
    await owner.getByRole("button", { name: "Publish workflow" }).click();
    await owner.getByText("Published as v1 — live on all screens").waitFor();

    await till.getByText("table · pay first").waitFor();
    await guest.getByText(/Sent to your waiter for confirmation/).waitFor();
    // count() answers at once with what is there, so it is asked again until the kitchen has
    // caught up.
    await expect.poll(() => start.count()).toBe(0);

    await owner.getByRole("button", { name: "Move Guest is seated earlier" }).click();
    await owner.getByRole("button", { name: "Publish workflow" }).click();
    await owner.getByText("Published as v2 — live on all screens").waitFor();
    await owner.getByRole("button", { name: /^Pay at the end/ }).click();
    await owner.getByRole("button", { name: "Publish workflow" }).click();
    // With the till back at this text, a later "pay first" can't be left over from v1.
    await till.getByText("choose a table").waitFor();
    await owner.getByRole("button", { name: "History & rollback (v3)" }).click();
    await owner.getByRole("button", { name: "Restore v1" }).click();
    await till.getByText("table · pay first").waitFor();
    // Restoring publishes again, so v1 comes back as v4. The next line reads its text once without
    // retrying and needs this wait.
    await owner.getByText("Published · v4").waitFor();
    expect(await steps.nth(1).textContent()).toContain("Guest arrives");
  },
);
