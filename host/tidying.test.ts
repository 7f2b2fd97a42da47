import { expect, test } from "vitest";
import { openEmbedded } from "../backend/embedded";
import { tidy } from "./tidying";

test("while the database is tidied up, those who sell are served", async () => {
  const database = await openEmbedded();
  await database.exec("create table dishes (name text); insert into dishes values ('soup')");
  const tidying = tidy(database).then(() => "tidy");
  for (let order = 0; order < 10; order++) {
    const served = database.exec("select 1").then(() => "served");
    expect(await Promise.race([tidying, served])).toBe("served");
    await new Promise((resolve) => setTimeout(resolve));
  }
  await tidying;
  const { rows } = await database.transaction((query) =>
    query("select reltuples::int as counted from pg_class where relname = 'dishes'"),
  );
  expect(rows).toEqual([{ counted: 1 }]);
  await database.close();
});
