import { readdirSync, readFileSync } from "node:fs";
import type { Schema } from "./apply";

/** The SQL of this folder, in the order of its application. */
export function readSchema(): Schema {
  const read = (path: string) => readFileSync(new URL(path, import.meta.url), "utf8");
  const names = readdirSync(new URL("migrations/", import.meta.url)).filter((name) =>
    name.endsWith(".sql"),
  );
  return {
    prelude: read("prelude.sql"),
    migrations: names.sort().map((name) => ({ name, sql: read(`migrations/${name}`) })),
  };
}
