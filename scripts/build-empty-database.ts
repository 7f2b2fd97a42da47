/*
 * Packs the empty database into one image and writes it, without compressed copies, to a folder
 * that has to be there before the file.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { packImage } from "../backend/image";
import { emptyDatabase } from "../database/empty";
import { building, dist } from "./freshness";

/** The database that a new restaurant starts with. */
await building("emptyDatabase", async () => {
  const image = packImage(await emptyDatabase());
  await mkdir(join(dist, "empty-database"), { recursive: true });
  await writeFile(join(dist, "empty-database/image.data"), image);
});
