/*
 * Asks the back end for rows, accounts, files and a refusal, and checks by the `cache-control`
 * header which of the answers a browser or proxy may keep.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "./testing";

let host: TestBackend;
beforeAll(async () => {
  host = await openTestBackend();
  await host.sql(
    "insert into storage.buckets (id, name, public) values ('open', 'open', true), ('closed', 'closed', false)",
  );
  // Both buckets get the same file, so that the two file cases differ in the bucket and its
  // address alone.
  await host.service.storage.from("open").upload("a.txt", "a");
  await host.service.storage.from("closed").upload("a.txt", "a");
});
afterAll(() => host.close());

test.each([
  ["rows", "/rest/v1/profiles", 200],
  ["a refusal", "/rest/v1/nothing", 404],
  ["an account", "/auth/v1/admin/users", 200],
  ["a list of files", "/storage/v1/object/list/closed", 404],
  ["a private file", "/storage/v1/object/closed/a.txt", 200],
  ["a public file", "/storage/v1/object/public/open/a.txt", 200],
])("no browser or proxy keeps what is private: %s", async (what, path, status) => {
  const apikey = host.backend.tokens.sign({ role: "service_role" }, 60);
  const answer = await host.backend.fetch(
    new Request(`http://pos.test${path}`, { headers: { apikey } }),
  );
  expect(answer.status).toBe(status);
  // Private answers must carry exactly `no-store`, refusals included; for the public file the
  // value need only begin with `public`.
  const kept = what === "a public file" ? /^public/ : /^no-store$/;
  expect(answer.headers.get("cache-control")).toMatch(kept);
});
