import { resolve } from "node:path";
import { isDiskFull } from "../backend/disk-full";
import { openDataFolder } from "../host/data-folder";
import { restoreDatabase } from "../host/restore";
import { readSettings, SettingsError } from "../host/settings";

// `npm run restore -- FILE` makes a database of the data folder anew from a backup.

try {
  const [file] = process.argv.slice(2);
  if (!file) throw new SettingsError("Name the backup: npm run restore -- FILE");
  const { dataDir } = readSettings(process.env);
  // Nobody else may be at work there.
  await openDataFolder(dataDir);
  console.log(`The ${await restoreDatabase(resolve(file), dataDir)} database is restored.`);
  process.exit(0);
} catch (error) {
  if (isDiskFull(error)) console.error("The disk is full. Make room, and try again.");
  else console.error(error instanceof SettingsError ? error.message : error);
  process.exit(1);
}
