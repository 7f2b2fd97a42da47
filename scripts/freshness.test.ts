/*
 * Bundles one client module in memory with the note-taking plugin, and checks that just the module
 * from outside the given folder is noted.
 */
import { build } from "vite";
import { expect, test } from "vitest";
import { notesFiles, root } from "./freshness";

test("the pages are made anew when code changes that they have from elsewhere", async () => {
  const read = {};
  await build({
    configFile: false,
    root,
    logLevel: "error",
    build: { ssr: "client/core/files/pictures.ts", write: false },
    plugins: [notesFiles(read, ["client"])],
  });
  expect(Object.keys(read)).toEqual(["relays/ai/base64.ts"]);
});
