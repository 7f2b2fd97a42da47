import type { Database } from "../backend/database";

export type SqlFile = { name: string; sql: string };

/** Runs files as one transaction: all of them take effect, or none. An error names the file and line it came from. */
export async function runTogether(database: Database, files: SqlFile[]) {
  // PostgreSQL takes what is sent as one script as one transaction.
  const script = files.map(({ sql }) => sql).join("\n");
  await database.exec(script).catch((error) => {
    // Not the driver's own error: it shows the script, which may hold a password.
    const { code, hint } = error;
    const advice = hint ? ` (${hint})` : "";
    const message = `${placeOf(error.position, files)}${error.message}${advice}`;
    throw Object.assign(new Error(message), { code, where: error.where });
  });
}

function placeOf(position: string | undefined, files: SqlFile[]) {
  let rest = Number(position ?? 0);
  if (!rest) return "";
  for (const { name, sql } of files) {
    if (rest <= sql.length + 1) {
      return `${name}, line ${sql.slice(0, rest).split("\n").length}: `;
    }
    rest -= sql.length + 1;
  }
  return "";
}
