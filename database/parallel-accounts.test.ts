/*
 * Creates four accounts for the same first name at once and checks that the database neither
 * refuses one nor gives a username twice.
 */
import { describe, expect, test } from "vitest";
import { openTestBackend } from "../backend/testing";

// The embedded database knows one person at a time: this needs a server.
describe.skipIf(!process.env.TEST_DATABASE_URL)("accounts made at the same moment", () => {
  test("people with the same first name get a username each", async () => {
    const back = await openTestBackend();
    const operator = await back.userId("operator");
    await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
      operator,
    ]);
    const client = await back.as("operator");
    // All four calls start before the first answer is awaited, so they compete for the same
    // username.
    const answers = await Promise.all(
      ["a.test", "b.test", "c.test", "d.test"].map((domain) =>
        client.rpc("platform_save_user", {
          p_user_id: null,
          p_full_name: "Priya",
          p_email: `priya@${domain}`,
          p_password: "long enough 42",
        }),
      ),
    );
    expect(answers.map(({ error }) => error?.message)).toEqual(answers.map(() => undefined));
    const names = await back.sql(
      "select username from profiles where full_name = 'Priya' order by 1",
    );
    // Sorted by name, since any of the calls may win the plain one; the others must be numbered
    // from 2 without a gap.
    expect(names.map(({ username }) => username)).toEqual(["priya", "priya2", "priya3", "priya4"]);
    await back.close();
  });
});
