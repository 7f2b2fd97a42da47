import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test, vi } from "vitest";
import { FOR_IMAGE, openEmbedded, openImage } from "../backend/embedded";
import { takeImage } from "../backend/image";
import { durableFolder } from "./durable-folder";

const folder = await mkdtemp(join(tmpdir(), "embedded-"));
afterAll(() => rm(folder, { recursive: true }));

const caller = { role: "postgres", claims: "{}", headers: "{}", readOnly: false };
const places = {
  "a folder": () => openEmbedded(durableFolder(folder)),
  "the memory": async () => {
    const { engine } = await openEmbedded(FOR_IMAGE);
    return openImage((await takeImage(engine, {})).files);
  },
};

test.each(Object.entries(places))("a database in %s outlives its engine", async (_place, open) => {
  const complaints = vi.spyOn(console, "error").mockImplementation(() => {});
  const database = await open();
  await database.exec("create table dishes (name text, details jsonb)");
  const heard: string[] = [];
  await database.listen("kitchen", (payload) => heard.push(payload));

  const add = (name: string, details = "{}") =>
    database.run(caller, "insert into dishes values ($1, $2) returning name", [name, details]);
  const deep = `${"[".repeat(200_000)}${"]".repeat(200_000)}`;
  const requests = [add("soup"), add("poison", deep), add("rice"), add("bread")];
  const inTransaction = database.transaction((query) => query("insert into dishes values ('tea')"));
  const results = await Promise.allSettled([...requests, inTransaction]);
  expect(results.map(({ status }) => status)).toEqual([
    "fulfilled",
    "rejected",
    "fulfilled",
    "fulfilled",
    "fulfilled",
  ]);
  expect(complaints).toHaveBeenCalled();

  const dishes = await database.run(caller, "select name from dishes order by name", []);
  expect(dishes.flat()).toEqual(["bread", "rice", "soup", "tea"]);
  await database.exec("notify kitchen, 'ready'");
  await vi.waitFor(() => expect(heard).toEqual(["", "ready"]));
  await database.close();
});
