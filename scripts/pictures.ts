import { join } from "node:path";
import { isDiskFull } from "../backend/disk-full";
import { openPostgres } from "../backend/postgres";
import { folderFiles } from "../backend/storage/folder-files";
import { bringPictures, WAYS } from "../host/pictures";
import { readSettings, SettingsError } from "../host/settings";

// `npm run pictures -- to-database` brings uploaded pictures from the data folder into the database server that DATABASE_URL
// names, and `to-folder` back. Servers may be running meanwhile.

try {
  const [wanted, name = "live"] = process.argv.slice(2);
  const way = WAYS.find((way) => way === wanted);
  const url = process.env.DATABASE_URL;
  if (!way || !url || !/^(live|demo)$/.test(name)) {
    throw new SettingsError(
      "Name the database server and the way: DATABASE_URL=postgresql://user:password@host/name npm run pictures -- to-database (or to-folder)",
    );
  }
  const folder = join(readSettings(process.env).dataDir, "files", name);
  const database = await openPostgres(url, { connections: 4 });
  const { brought, missing } = await bringPictures(database, folderFiles(folder), way);
  await database.close();
  const place = way === "to-folder" ? folder : "the database";
  console.log(`${brought} pictures were brought to ${place}.`);
  if (missing) {
    console.error(
      `${missing} are missing: they are neither in ${folder} nor in the database. DATA_DIR names the data folder.`,
    );
    process.exitCode = 1;
  }
} catch (error) {
  const reason = error instanceof Error ? error.message : error;
  console.error(isDiskFull(error) ? "The disk is full. Make room, and run it again." : reason);
  process.exit(1);
}
