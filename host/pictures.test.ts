/*
 * Carries three uploaded pictures from a test database to a folder and back with `bringPictures`,
 * emptying one side in between. The steps build on each other, so their order matters.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { folderFiles } from "../backend/storage/folder-files";
import { openTestBackend } from "../backend/testing";
import { bringPictures } from "./pictures";

test("uploaded pictures come along to a database server and back, each once", async () => {
  const back = await openTestBackend();
  const folder = await mkdtemp(join(tmpdir(), "pictures-"));
  const files = folderFiles(folder);
  const bucket = back.service.storage.from("menu-images");
  const place = crypto.randomUUID();
  // A short one, one of 400,000 bytes and an empty one: an empty picture has to count as found,
  // not as missing.
  const pictures = ["soup", "rice".repeat(100_000), ""];
  for (const [index, text] of pictures.entries()) {
    const picture = new Blob([text], { type: "image/png" });
    const { error } = await bucket.upload(`${place}/${index}.png`, picture);
    expect(error).toBeNull();
  }
  const download = async (index: number) =>
    (await bucket.download(`${place}/${index}.png`)).data?.text();
  // Removes the contents but leaves `storage.objects`, from which `bringPictures` takes its list.
  const forget = () => back.sql("delete from storage.blobs");

  expect(await bringPictures(back.database, files, "to-folder")).toEqual({
    brought: 3,
    missing: 0,
  });
  // The folder has all three by now, so nothing is copied again.
  expect(await bringPictures(back.database, files, "to-folder")).toEqual({
    brought: 0,
    missing: 0,
  });
  await forget();
  expect(await download(0)).toBeUndefined();
  expect(await bringPictures(back.database, files, "to-database")).toEqual({
    brought: 3,
    missing: 0,
  });
  expect(await Promise.all([0, 1, 2].map(download))).toEqual(pictures);
  await forget();
  await rm(folder, { recursive: true });
  // Both places are empty now, yet the database still lists three pictures.
  expect(await bringPictures(back.database, files, "to-database")).toEqual({
    brought: 0,
    missing: 3,
  });
  await back.close();
});
