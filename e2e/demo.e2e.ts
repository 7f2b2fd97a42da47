/*
 * Measures how long a visitor waits between choosing a role in the demo and seeing the first
 * table, on a cold visit and two warm ones. The times are only printed, with no limit set; what
 * can fail is a screen that never comes, or a session lost on reload.
 */
import { expect } from "vitest";
import { journey } from "./journey";

journey("a visitor is inside the public demo in a moment", async ({ page }) => {
  const times: string[] = [];
  const visits = [
    { visit: "cold", choosing: 0 },
    { visit: "warm", choosing: 0 },
    // The demo opens while its visitor reads; nobody presses in the instant when the roles appear.
    { visit: "warm after two seconds of choosing", choosing: 2000 },
  ];
  for (const { visit, choosing } of visits) {
    await page.goto("/demo?type=restaurant");
    const role = page.getByRole("button", { name: /^Waiter/ });
    await role.waitFor();
    await page.waitForTimeout(choosing);
    // Starts after the pause, so the two seconds of choosing don't count.
    const click = performance.now();
    await role.click();
    await page
      .getByRole("button", { name: /^Table \w+, / })
      .first()
      .waitFor();
    times.push(`${visit} ${Math.round(performance.now() - click)} ms`);
  }
  console.log(`From the click on a role to its first screen: ${times.join(", ")}`);

  await page.reload();
  await page.getByText("Marigold Kitchen").first().waitFor();
  expect(new URL(page.url()).pathname).toBe("/floor");
});
