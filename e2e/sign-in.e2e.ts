import { journey, signIn } from "./journey";

journey("a new installation lets its administrator in, and only him", async ({ page }) => {
  await page.goto("/login");
  await page.getByLabel(/username/i).fill("admin");
  await page.getByLabel("Password", { exact: true }).fill("a guess");
  await page.getByRole("button", { name: /sign in/i }).click();
  await page.getByText("Invalid login credentials").waitFor();

  const restaurant = page.locator("body", { hasText: "My restaurant" });
  await signIn(page, "admin");
  await restaurant.waitFor();
  await page.reload();
  await restaurant.waitFor();
});
