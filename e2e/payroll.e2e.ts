/*
 * Takes a month's payroll from generation to the waiter's payslip in one journey, with an ad-hoc
 * payment in between that makes one of the month's payslips out of date. The order is essential:
 * that payslip is made anew before the run is approved, and the amount read from the paid run is
 * what the waiter must find on his phone.
 */
import { expect } from "vitest";
import { comeBetween } from "./browser";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

const PHONE = { viewport: { width: 390, height: 664 }, hasTouch: true };

journey(
  "a month's wages are worked out, approved and paid once, and the waiter reads the payslip",
  async ({ page, openDevice, address }) => {
    await signIn(page, "demo.owner");
    await page.goto("/payroll");
    // A locator searches afresh each time it is used, so this one serves every dialog that opens
    // on the page.
    const dialog = page.getByRole("dialog");
    await page.getByRole("button", { name: "New payroll run" }).click();
    await dialog.getByText("✓ Clean").first().waitFor();
    await dialog.getByRole("button", { name: /Generate 10 Payslips/ }).click();
    await page.getByText(/breakage charge\(s\) deducted/).waitFor();
    // The address is kept because the ad-hoc run takes over the page before the journey comes back
    // to this one.
    const monthsRun = page.url();

    // The day before payday somebody gets an advance: his payslip says so before it is paid.
    const owner = await signInBehindTheScenes(address, "demo.owner");
    const { data: kabir } = await owner
      .from("profiles")
      .select("id")
      .eq("full_name", "Kabir Thomre")
      .single()
      .throwOnError();
    await page.goto(`/payroll?newRun=1&user=${kabir.id}`);
    await dialog.getByText("Ad-Hoc / Out-of-Cycle").click();
    // The list of runs takes its time. With the month's run in its place, a quick owner would pay everybody.
    const letThrough = await comeBetween(page, /\/payroll_runs\?/, async (route) => {
      // For two seconds the page has to manage without the list. The payment below is recorded
      // meanwhile and must concern the new run with its single payslip.
      await new Promise((resolve) => setTimeout(resolve, 2000));
      await route.fallback();
    });
    await dialog.getByRole("button", { name: /Generate 1 Payslips/ }).click();
    await page.getByRole("button", { name: "Record payment" }).click();
    await dialog.getByRole("button", { name: "Record payment" }).click();
    await page.getByRole("button", { name: "Paid & locked" }).waitFor();
    letThrough();
    await page.goto(monthsRun);
    await page
      .getByText(/was paid ad hoc for/)
      .first()
      .waitFor();
    await page.getByRole("button", { name: "Make these payslips anew" }).click();
    await page.getByText("1 payslip(s) made anew").first().waitFor();

    await page.getByRole("button", { name: "Approve pay run" }).click();
    await page.getByText("approved and logged in audit trail").first().waitFor();
    await page.getByRole("button", { name: "Record payment" }).click();
    // A hurried finger pays nobody twice.
    await dialog.getByRole("button", { name: "Record payment" }).dblclick();
    await page.getByRole("button", { name: "Paid & locked" }).waitFor();
    const payments = page.getByText("Run Disbursed & Paid");
    // The count is polled because the entry may appear later than the "Paid & locked" badge.
    await expect.poll(() => payments.count()).toBe(1);
    const row = page.locator(".kv-list-row", { hasText: "Kabir Thomre" });
    // Takes the first rupee amount in the row. Without one, "no pay" is searched for on the
    // payslip, and the last step fails there.
    const pay = /₹[\d,.]+/.exec(await row.innerText())?.[0] ?? "no pay";

    // The wait starts before the click, or a quick download could be missed.
    const download = page.waitForEvent("download");
    await page.getByRole("button", { name: "Bank CSV" }).click();
    expect((await download).suggestedFilename()).toMatch(/^Bank_Payout_Marigold_Kitchen_.*\.csv$/);

    const waiter = await openDevice(PHONE);
    await signIn(waiter, "demo.waiter");
    await waiter.goto("/payroll");
    await waiter
      .getByText(/access/i)
      .first()
      .waitFor();
    // Counting makes sense only after the notice about access has appeared; on a page that is
    // still empty the name would be missing anyway.
    expect(await waiter.getByText("Nisha Borade").count()).toBe(0);
    await waiter.goto("/myself");
    await waiter
      .getByRole("tab", { name: /Payslips/ })
      .first()
      .click();
    // Content wider than 390 pixels would make the payslips scroll sideways. If the element is
    // missing, the value is undefined and the comparison fails too.
    const width = await waiter.evaluate(() => document.querySelector(".scroll-y")?.scrollWidth);
    expect(width).toBeLessThanOrEqual(PHONE.viewport.width);
    await waiter.getByRole("button", { name: "View payslip" }).first().click();
    await waiter.getByRole("dialog").getByText(pay, { exact: true }).first().waitFor();
  },
);
