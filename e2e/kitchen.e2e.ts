import { expect } from "vitest";
import { journey, signIn } from "./journey";

journey("a cook starts a ticket, hands it out and calls it back", async ({ page }) => {
  await signIn(page, "demo.kitchen");
  await page.goto("/kds?station=all");
  const start = page.getByRole("button", { name: "Start ticket" }).first();
  await start.waitFor();
  const chit = page.getByRole("button", { name: /^Print chit for order #/ });
  const rows = page.locator(".kv-list-row");
  const name = await rows.filter({ has: start }).first().locator(chit).getAttribute("aria-label");
  const ticket = rows.filter({ has: page.getByRole("button", { name: `${name}`, exact: true }) });
  const press = (button: string) =>
    ticket.getByRole("button", { name: button, exact: true }).click();

  await press("Start ticket");
  await press("Ready");
  // All of it is cooked: it leaves the line and waits for the waiter.
  await ticket.waitFor({ state: "detached" });
  await page.getByRole("tab", { name: /^Ready/ }).click();
  await press("Served");
  await ticket.waitFor({ state: "detached" });

  await page.getByRole("tab", { name: /^Completed/ }).click();
  const number = name?.match(/#\d+/)?.[0] ?? "";
  const done = rows.filter({ hasText: `${number}Completed` });
  await done.getByRole("button", { name: "Recall" }).click();
  await done.waitFor({ state: "detached" });
  await page.getByRole("tab", { name: /^Active/ }).click();
  await ticket.getByRole("button", { name: "Ready", exact: true }).waitFor();

  await press(`${name}`);
  const paper = page.getByRole("dialog", { name: "Thermal Kitchen Chit" });
  expect(await paper.innerText()).toContain("*** END OF TICKET ***");
});
