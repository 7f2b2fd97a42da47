/*
 * Runs takeDueSnapshot against a test database and a temporary folder, and moves time by changing
 * rows of audit_log and the times of files instead of waiting. The first test follows one copy
 * from the claim to a restored database, with failed, cut and damaged files on the way; the second
 * looks at which copies stay when the clock was wrong. Both are one long story: each step builds
 * on the rows and files that the steps before it left, so their order matters.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, readdir, readFile, rename, rm, utimes, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { basename, join } from "node:path";
import { gunzipSync } from "node:zlib";
import { expect, test } from "vitest";
import { openEmbedded } from "../backend/embedded";
import { openTestBackend } from "../backend/testing";
import { root } from "../scripts/freshness";
import { durableFolder } from "./durable-folder";
import { restoreDatabase } from "./restore";
import { copiesOf, takeDueSnapshot } from "./snapshots";

test("takes a copy once when it is due, and removes those whose time is over", async () => {
  const back = await openTestBackend();
  const folder = await mkdtemp(join(tmpdir(), "snapshots-"));
  const take = () => takeDueSnapshot({ database: back.database, name: "live", folder });
  const admin = await back.userId("admin");
  expect(await take(), "on the first day").toBeUndefined();
  // Nine days are more than the weekly cadence that is set next, so the first copy becomes due.
  await back.sql(
    "update profiles set platform_role = 'platform_admin', created_at = now() - interval '9 days' where id = $1",
    [admin],
  );
  await back.sql(
    `insert into platform_settings (id, db_config) values ('default', '{"backup_cadence": "weekly", "retention_days": 7}')`,
  );
  // The file is dated 1970, far beyond the seven days of retention, and has no number. It may go
  // only after the new copy exists; the draft beside it goes before that.
  const old = join(folder, "dizodad-live-backup-2020-01-01-03-00.sql.gz");
  await writeFile(old, "");
  await writeFile(`${old}.new`, "what a power cut left");
  await utimes(old, 0, 0);

  // /dev/null is no folder, so creating one below it fails whatever rights the test runs with.
  const nowhere = { database: back.database, name: "live", folder: "/dev/null/none" } as const;
  await expect(takeDueSnapshot(nowhere)).rejects.toThrow("ENOTDIR");
  // takeDueSnapshot writes the reason to the audit log before it throws again; the diagnostics
  // read it from there.
  const failed = async () =>
    (await (await back.as("admin")).rpc("get_platform_database_diagnostics")).data.failed_snapshot;
  expect((await failed()).reason).toMatch("ENOTDIR");
  expect(await take(), "while another host may be at it").toBeUndefined();
  // The failed attempt still counts as begun. Four hours later the claim is free again.
  await back.sql("update audit_log set created_at = created_at - interval '4 hours'");

  // Line ends of every kind, a quote and a line that looks like a heading of the script itself: a
  // restore that split or recognised lines carelessly would change this text.
  const note = "It's\rno onions\r\n\n-- Table: public.orders (offset 0, 1 rows)\nThanks\u2028";
  await back.sql("update profiles set full_name = $1", [note]);

  const file = (await take()) ?? "";
  expect(await readdir(folder)).toEqual([file.slice(folder.length + 1)]);
  // A copy that succeeded ends the report of the earlier failure.
  expect(await failed()).toBeNull();
  const dataDir = await mkdtemp(join(tmpdir(), "restored-"));
  await beginToRestore(file, dataDir);
  const whole = await readFile(file);
  const lines = gunzipSync(whole).toString().split("\n");
  // A shortened gzip stream, a plain script without its last lines, and a file that keeps its
  // length but ends in zeros, so its size alone would not give it away.
  const cuts = {
    "cut.sql.gz": whole.subarray(0, -1000),
    "cut.sql": lines.slice(0, -3).join("\n"),
    "zeros.sql.gz": Buffer.concat([whole.subarray(0, -100_000), Buffer.alloc(100_000)]),
  };
  for (const [name, cut] of Object.entries(cuts)) {
    const path = join(dataDir, `dizodad-live-backup-${name}`);
    await writeFile(path, cut);
    await expect(restoreDatabase(path, dataDir)).rejects.toThrow("is cut off: its end is missing");
    // A refused file may not leave a folder that looks like a restored database.
    expect(await readdir(dataDir)).not.toContain("live");
  }
  const damaged = join(dataDir, "dizodad-live-backup-damaged.sql");
  // Only the middle line is replaced, for example index 200 of 401. The end is intact, so this
  // must be reported as damage and not as a cut.
  await writeFile(damaged, lines.with(lines.length >> 1, "\0 of a worn disk").join("\n"));
  await expect(restoreDatabase(damaged, dataDir)).rejects.toThrow(
    / is damaged: .*Nothing was rest/,
  );
  // Turns the year 2xxx in the name into 3xxx, which gives a file that does not exist.
  await expect(
    restoreDatabase(file.replace("live-backup-2", "live-backup-3"), dataDir),
  ).rejects.toThrow("There is no file");
  expect(await readdir(dataDir)).not.toContain("live");
  expect(await restoreDatabase(file, dataDir)).toBe("live");
  // The folder "live" now exists, and a second restore must not write over it.
  await expect(restoreDatabase(file, dataDir)).rejects.toThrow("Move it away first");
  const restored = await openEmbedded(durableFolder(join(dataDir, "live")));
  const people = await restored.transaction((query) => query("select full_name from profiles"));
  expect(people.rows).toEqual([{ full_name: note }]);
  // The database has to let go of its files before the folder is removed.
  await restored.close();
  await rm(dataDir, { recursive: true });

  const script = gunzipSync(await readFile(file)).toString();
  expect(script).toContain("-- >>> Migration: 0001_core.sql");
  expect(script).toContain("admin@test.local");
  expect(script).toContain("public.platform_settings");
  expect(await take(), "the second time").toBeUndefined();
  await back.sql("update audit_log set created_at = created_at - interval '7 days'");
  expect(await take(), "a week later").toBeTruthy();
  await rm(folder, { recursive: true });
  await back.close();
});

test("a clock that was wrong neither removes the copies nor keeps new ones from being made", async () => {
  const back = await openTestBackend();
  const folder = await mkdtemp(join(tmpdir(), "snapshots-"));
  const take = () => takeDueSnapshot({ database: back.database, name: "live", folder });
  const newest = async () => basename((await copiesOf("live", folder)).at(-1)?.path ?? "");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("admin"),
  ]);
  // It was ahead at the first start, and when the last copies were made.
  await back.sql("update profiles set created_at = now() + interval '2 days'");
  await back.sql(`insert into audit_log (entity, action, created_at) values
    ('platform_database', 'snapshot', now() + interval '1 year'),
    ('platform_database', 'snapshot_begun', now() + interval '1 year')`);
  // Each file gets the date in its name as its time: the prefix has 20 characters, so characters
  // 20 to 29 are "2020-01-01". The one of 2040 lies ahead of the clock and is sorted before the
  // others.
  const earlier = ["2020-01-01-03-00", "2020-01-02-03-00", "2040-01-01-03-00"].map(
    (time) => `dizodad-live-backup-${time}.sql.gz`,
  );
  for (const name of earlier) {
    await writeFile(join(folder, name), "");
    await utimes(join(folder, name), new Date(name.slice(20, 30)), new Date(name.slice(20, 30)));
  }
  expect(await newest(), "not the one that is dated ahead").toBe(earlier[1]);

  const first = basename((await take()) ?? "");
  // The copies of 2020 are older than the retention, yet they stay, because they are among the
  // newest by count.
  expect((await readdir(folder)).sort()).toEqual([...earlier, first].sort());
  expect(await take(), "the same day").toBeUndefined();
  // The battery is empty: the next one seems to be the oldest of all.
  await back.sql("update audit_log set created_at = created_at - interval '1 day'");
  const second = basename((await take()) ?? "");
  // Only the year changes; the number before ".sql.gz" stays, and copiesOf goes by that number. So
  // this copy still counts as the newest, though its name and time say otherwise.
  const ancient = second.replace(/backup-\d{4}/, "backup-2000");
  await rename(join(folder, second), join(folder, ancient));
  await utimes(join(folder, ancient), 0, 0);
  expect(await newest()).toBe(ancient);
  await back.sql("update audit_log set created_at = created_at - interval '1 day'");
  const third = basename((await take()) ?? "");
  expect(await readdir(folder)).toContain(ancient);
  // The third took the number after that of the renamed copy, so it follows it in spite of the
  // dates.
  expect(await newest()).toBe(third);
  await rm(folder, { recursive: true });
  await back.close();
});

/** The power fails while the database is being made. */
async function beginToRestore(file: string, dataDir: string) {
  // A process of its own can be killed without a chance to tidy up, which a call within the test
  // could not show.
  const restoring = spawn(process.execPath, ["--import", "tsx", "scripts/restore.ts", file], {
    cwd: root,
    env: { ...process.env, DATA_DIR: dataDir },
  });
  // Listens before the kill, so that the exit cannot be missed.
  const ended = once(restoring, "exit");
  const begun = async () =>
    (await readdir(dataDir, { recursive: true })).some((path) => basename(path) === "PG_VERSION");
  // PostgreSQL puts this file into each data folder it creates, so the work has begun once it is
  // there.
  await expect.poll(begun).toBe(true);
  restoring.kill("SIGKILL");
  // No exit code but a signal: the restore was cut short and had not already finished.
  expect(await ended).toEqual([null, "SIGKILL"]);
  expect(await readdir(dataDir)).not.toContain("live");
}
