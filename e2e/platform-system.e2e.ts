/*
 * Exercises the administrator's system settings: backup, move to another server, maintenance mode
 * and the mail server. Each journey enters through openSettings, which signs in and opens the
 * wanted section, and then checks the result away from that form: in a second database, on a
 * second host, on an open till or by asking the server. The move and the backup create their own
 * targets and close them at the end.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, inject } from "vitest";
import { openEmbedded } from "../backend/embedded";
import { signInBehindTheScenes, startFreshHost } from "./host";
import { journey, signIn } from "./journey";

async function openSettings(page: Page, sub: string) {
  await signIn(page, "admin");
  await page.goto(`/platform?tab=smtp&sub=${sub}`);
}

journey(
  "a backup is made while the restaurant is open, and restored elsewhere",
  async ({ page }) => {
    await openSettings(page, "backup");
    await page.getByRole("button", { name: "Backup & Download File Wizard" }).click();
    const wizard = page.getByRole("dialog");
    // The download is awaited from before the click that starts it, and collected only after
    // Escape has been tried.
    const coming = page.waitForEvent("download");
    await wizard.getByRole("button", { name: "Generate & Download LIVE Backup" }).click();
    // Who presses Escape by mistake loses nothing.
    await wizard.getByRole("button", { name: "Stop" }).waitFor();
    // The Stop button shows that the backup is running, so Escape meets it in the middle of its
    // work. The download must arrive all the same.
    await page.keyboard.press("Escape");
    await page.getByText("Stop the active operation first").waitFor();
    const download = await coming;
    expect(download.suggestedFilename()).toMatch(/^dizodad-live-backup-[\d-]{16}\.sql$/);
    await wizard.getByText("✓ Backup Ready").waitFor();
    await wizard.getByRole("button", { name: "Close", exact: true }).click();
    await page.getByText("UTC (verify_checkpoint)").waitFor();

    const elsewhere = await openEmbedded();
    // path() waits until the download is complete. The file is then run as plain SQL in a separate
    // database, which proves that it can be restored without the server it came from.
    await elsewhere.exec(await readFile(await download.path(), "utf8"));
    const { rows } = await elsewhere.transaction((query) =>
      query("select count(*)::int as tables from dining_tables"),
    );
    // Eight tables have to come back. The cast to int in the query turns PostgreSQL's bigint count
    // into an ordinary number that can be compared with 8.
    expect(rows).toEqual([{ tables: 8 }]);
    await elsewhere.close();
  },
);

journey("a restaurant moves to a new server", async ({ page, address }) => {
  const owner = await signInBehindTheScenes(address);
  // The new name marks the source. The target starts from a copy of the same folder, so without it
  // the last check could not tell moved data from what was there before.
  await owner.from("restaurants").update({ name: "Moved" }).neq("name", "").throwOnError();
  const target = await startFreshHost(inject("freshData"));
  const keys = JSON.parse(await readFile(join(target.folder, "service-keys.json"), "utf8"));
  // Both began as copies of one folder, and would pass for the same database.
  await fetch(`${target.address}/backend/live/pg/query`, {
    method: "POST",
    headers: { apikey: keys.live },
    body: JSON.stringify({ query: "update database_identity set id = gen_random_uuid()" }),
  });

  await openSettings(page, "database");
  await page.getByRole("button", { name: "Launch Server Transfer Wizard" }).click();
  const wizard = page.getByRole("dialog");
  const url = wizard.getByLabel("New Supabase API URL *");
  const check = wizard.getByRole("button", { name: "Test Connection & Pre-Flight Check" });
  // The same machine under another spelling: localhost instead of 127.0.0.1. Together with the
  // wrong key, this attempt must end at the key.
  await url.fill(`${address.replace("127.0.0.1", "localhost")}/backend/demo`);
  await wizard.getByLabel("New Server Service Role Key (Admin Secret) *").fill("wrong");
  await check.click();
  await wizard.getByText("JWT invalid").waitFor();
  // The live database itself, under another name. Copies of one folder share their keys, too.
  await url.fill(`${address.replace("127.0.0.1", "localhost")}/backend/live`);
  // The key fits this time, because both hosts share it. What has to stop the transfer is the
  // identity of the database, since neither the address nor the key gives it away.
  await wizard.getByLabel("New Server Service Role Key (Admin Secret) *").fill(keys.live);
  await check.click();
  await wizard.getByText("one of this installation's own databases").waitFor();
  await url.fill(`${target.address}/backend/live`);
  await wizard.getByLabel("New Server Service Role Key (Admin Secret) *").fill(keys.live);
  // Nothing has been written up to here. The mirror is chosen, the target is checked, and the
  // write is confirmed before the transfer can start.
  await wizard.getByRole("button", { name: "Clean 1:1 Mirror" }).click();
  await check.click();
  await wizard.getByText("Target Server Connected & Ready").waitFor();
  await wizard.getByLabel(/Confirm Target Write/).check();
  await wizard.getByRole("button", { name: "Start Live Database Transfer" }).click();
  // A busy computer takes minutes to set up a whole server.
  await wizard.getByText("✓ Post-Transfer Row-Count Verification").waitFor({ timeout: 300_000 });
  // The heading above may take up to five minutes, 300,000 ms. Once it is there, eight counts must
  // be marked as verified.
  expect(await wizard.getByText("✓ Verified").count()).toBe(8);
  await wizard.getByText("npm run pictures -- to-database").waitFor();

  const there = await signInBehindTheScenes(target.address);
  const { data } = await there.from("restaurants").select("name").throwOnError();
  // Read from the target itself: exactly one restaurant, bearing the name that was given to the
  // source just before the move.
  expect(data).toEqual([{ name: "Moved" }]);
  await target.end();
});

journey(
  "maintenance closes the tills until the administrator ends it",
  async ({ page, openDevice }) => {
    const till = await openDevice({ viewport: { width: 1024, height: 768 } });
    await signIn(till, "owner");
    await openSettings(page, "branding");
    const maintenance = page.getByLabel(/Activate Emergency Maintenance Mode/);
    const save = page.getByRole("button", { name: "Save Branding & Policy" });
    await page.getByLabel("Support Inquiries Email").fill("help@example.com");
    await maintenance.check();
    await save.click();
    // The till may reload only after this message; earlier it could still find the system open.
    await page.getByText("Platform branding & security policies saved").waitFor();

    await till.reload();
    await till.getByText("We are maintaining the system").waitFor();
    await till.getByRole("link", { name: "help@example.com" }).waitFor();
    await page.reload();
    // What is stored comes a moment later.
    await expect.poll(() => maintenance.isChecked()).toBe(true);
    // uncheck() does nothing to a box that is not ticked. Had the stored value not arrived yet,
    // maintenance would simply be saved again or left as it was.
    await maintenance.uncheck();
    await save.click();
    // It opens by itself.
    await till.getByText("We are maintaining the system").waitFor({ state: "detached" });
    // The notice went away without a reload of the till. Opening the floor plan shows that it can
    // be worked with again.
    await till.goto("/floor");
    await till.getByRole("button", { name: "Edit layout" }).waitFor();
  },
);

journey(
  "a corrected mail server keeps the password that was typed for it",
  async ({ page, address }) => {
    const colleague = await signInBehindTheScenes(address, "admin");
    // Lets the server test its mail settings for a given host and user and returns the success
    // flag. The journey takes true as the sign that a password is kept for exactly this pair.
    const hasPassword = async (host: string, user: string) => {
      const server = { host, user, port: 587, password: "" };
      const mail = { p_recipient: "me@us.test", p_subject: "", p_override_smtp: server };
      return (await colleague.rpc("test_platform_smtp", mail).throwOnError()).data.success;
    };
    await openSettings(page, "smtp");
    const user = page.getByLabel("SMTP Username / API Key");
    // Listens for the answer before clicking, so that a quick one is not missed. It then waits
    // until the button bears its usual label again, so the next change does not run into a save
    // that is still going on.
    const save = async () => {
      const stored = page.waitForResponse(/rpc\/save_form/);
      await page.getByRole("button", { name: "Save SMTP Configuration" }).click();
      expect((await stored).ok()).toBe(true);
      await page.getByRole("button", { name: "Save SMTP Configuration" }).waitFor();
    };
    await page.getByLabel("SMTP Relay Host").fill("mail.test");
    await user.fill("hosue");
    await page.getByLabel("SMTP Password / Secret").fill("sesame");
    await page.getByLabel(/Sender Email Address/).fill("no-reply@us.test");
    await save();
    // Only the user name is corrected, from "hosue" to "house". The password is not typed again
    // and must now belong to the corrected name.
    await user.fill("house");
    await save();
    expect(await hasPassword("mail.test", "house")).toBe(true);

    const other = {
      id: "default",
      smtp_host: "other.test",
      smtp_user: "we",
      smtp_password: "moon",
    };
    // The row is changed behind the back of the open form, which still shows mail.test and
    // "house".
    await colleague.from("platform_settings").upsert(other).throwOnError();
    // The display name is not part of the server's data. Saving it must leave other.test and "we"
    // in place instead of writing back the older values on the screen.
    await page.getByLabel("Sender Display Name").fill("We");
    await save();
    expect(await hasPassword("other.test", "we")).toBe(true);
    // Whoever changes one of the three means the server that he sees.
    await user.fill("home");
    // Now the user name is touched, so host, user and password count as the form has them:
    // mail.test with "home", and no longer other.test.
    await save();
    expect(await hasPassword("mail.test", "home")).toBe(true);
  },
);
