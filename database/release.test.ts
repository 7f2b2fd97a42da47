import { readdirSync, readFileSync } from "node:fs";
import { gunzipSync } from "node:zlib";
import { expect, test } from "vitest";
import type { Database } from "../backend/database";
import { openBareDatabase } from "../backend/testing";
import { again, applyMigrations } from "./apply";
import { describeDatabase } from "./describe";
import { readSchema } from "./files";
import { runTogether } from "./script";

const folder = new URL("releases/", import.meta.url);
const releases = readdirSync(folder);

test.each(releases)("the database of %s, with its records, follows every change", async (file) => {
  const script = gunzipSync(readFileSync(new URL(file, folder))).toString();
  const schema = readSchema();
  for (const { name, sql } of schema.migrations) {
    const isReleased = script.includes(`\n-- >>> Migration: ${name}\n`);
    expect(
      !isReleased || script.includes(sql),
      `${name} is released, and restaurants have it: what changes is a new file behind all others`,
    ).toBe(true);
  }

  const [byNewFiles, byAllFiles] = await Promise.all([restore(script), restore(script)]);
  const applied = new Set(await namesOf(byNewFiles));
  const isNew = ({ name }: { name: string }) => !applied.has(name);
  await runTogether(byNewFiles, schema.migrations.filter(isNew));
  await applyMigrations(byAllFiles, schema);
  const [some, all] = await Promise.all([byNewFiles, byAllFiles].map(describeDatabase));
  for (const rows of [some?.rows, all?.rows]) delete rows?._migrations;
  for (const [subject, entries] of Object.entries(all ?? {})) {
    expect(some?.[subject], subject).toEqual(entries);
  }
  expect(Object.keys(all?.rows ?? {}).length).toBeGreaterThan(100);
  await Promise.all([byNewFiles.close(), byAllFiles.close()]);
});

async function restore(script: string): Promise<Database> {
  const database = await openBareDatabase();
  await again(() => database.exec(script));
  // Made by the migrations themselves, just now.
  await database.exec("update storage.buckets set created_at = 'epoch', updated_at = 'epoch'");
  return database;
}

async function namesOf(database: Database) {
  const { rows } = await database.transaction((query) => query("select name from _migrations"));
  return rows.map(({ name }) => String(name));
}
