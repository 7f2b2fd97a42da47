import { expect } from "vitest";
import { journey } from "./journey";

journey("a visitor is inside the public demo in a moment", async ({ page }) => {
  const times: string[] = [];
  for (const visit of ["cold", "warm"]) {
    await page.goto("/demo?type=restaurant");
    const role = page.getByRole("button", { name: /^Waiter/ });
    await role.waitFor();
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
