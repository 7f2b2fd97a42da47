import { journey, signIn } from "./journey";

journey(
  "a new installation opens to its owner with a restaurant that can trade",
  async ({ page }) => {
    await signIn(page, "owner");
    // Nobody can sell from an empty menu, so that is where a new owner begins.
    await page.waitForURL(/\/menu$/);
    await page.getByRole("link", { name: "Tables" }).click();
    await page.getByRole("button", { name: /T8/ }).waitFor();
  },
);

journey("a new installation lets its administrator in, and only him", async ({ page }) => {
  await page.goto("/login");
  await page.getByLabel(/username/i).fill("admin");
  await page.getByLabel("Password", { exact: true }).fill("a guess");
  await page.getByRole("button", { name: /sign in/i }).click();
  await page.getByText("Wrong username or password.").waitFor();

  const console = page.getByRole("heading", { name: "Platform Console" });
  await signIn(page, "admin");
  await console.waitFor();
  await page.reload();
  await console.waitFor();

  // A look at the demo locks nobody out of the real thing.
  await page.getByRole("button", { name: "Demo", exact: true }).click();
  await page.getByRole("heading", { name: "Internal Demo Sign-In" }).waitFor();
  await page.getByRole("link", { name: /Live Login/ }).click();
  await page.getByLabel("Password", { exact: true }).waitFor();
  await signIn(page, "admin");
  await console.waitFor();
});
