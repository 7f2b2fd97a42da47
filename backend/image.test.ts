/*
 * Takes a real database and made-up files through packing and back, and checks the names by which
 * `takeImage` picks the log file it keeps. `takeImage` closes the source, so everything later is
 * read from copies.
 */
import { expect, test } from "vitest";
import { FOR_IMAGE, openEmbedded, openImage } from "./embedded";
import { logFile, packImage, takeImage, unpackImage } from "./image";

test("a database opens from its image as often as one likes, each copy on its own", async () => {
  const { engine: source } = await openEmbedded(FOR_IMAGE);
  await source.exec(`create table dishes (id serial primary key, name text);
    insert into dishes (name) select 'dish ' || n from generate_series(1, 5000) n`);
  const packed = packImage(await takeImage(source, { builtAt: "today" }));

  const open = async () => {
    // Each opening needs its own bytes: files kept whole are views into them, and the database
    // takes them over. Without the copy, the soup could turn up in the second one.
    const { about, files } = unpackImage<{ builtAt: string }>(packed.slice());
    expect(about.builtAt).toBe("today");
    const { engine } = await openImage(files);
    return engine;
  };
  const count = "select count(*)::int as dishes, max(id) as last from dishes";
  const first = await open();
  await first.exec("insert into dishes (name) values ('soup')");
  expect((await first.query(count)).rows).toEqual([{ dishes: 5001, last: 5001 }]);
  const second = await open();
  expect((await second.query(count)).rows).toEqual([{ dishes: 5000, last: 5000 }]);
  await Promise.all([first.close(), second.close()]);
});

test("log files are named as PostgreSQL names them", () => {
  // Segment 258, at 256 to an id, is number 2 of id 1. Smaller segments fit 4096 to an id, so 33
  // stays in id 0, as hexadecimal 21.
  expect(logFile(0x1_0230_edd0, 2 ** 24)).toBe("000000010000000100000002");
  expect(logFile(0x0210_0000, 2 ** 20)).toBe("000000010000000000000021");
});

test("a packed file comes back byte by byte, however empty it is", () => {
  const holding = (size: number, ...places: number[]) => {
    const data = new Uint8Array(size);
    for (const place of places) data[place] = 7;
    return data;
  };
  const files = new Map([
    ["/folder", null],
    ["/nothing", holding(0)],
    ["/zeros", holding(8192)],
    ["/both-ends", holding(8192, 0, 8191)],
    ["/short-gap-then-long", holding(8192, 10, 200, 5000)],
    ["/full", new Uint8Array(8192).fill(7)],
  ]);
  const packed = packImage({ about: {}, files });
  expect(unpackImage(packed).files).toEqual(files);
  // `/full` is kept whole with 8192 bytes, `/both-ends` adds 2 and `/short-gap-then-long` 192, its
  // short gap included. That leaves some 600 for the contents.
  expect(packed.length).toBeLessThan(9000);
});
