import { expect, test } from "vitest";
import { openPostgres } from "./postgres";

const server = process.env.TEST_DATABASE_URL ?? "";
const owner = { role: "none", claims: "{}", headers: "{}", readOnly: false };

test.skipIf(!server)("a connection that breaks takes only its own request along", async () => {
  const database = await openPostgres(server, { connections: 2 });
  const admin = await openPostgres(server, { connections: 1 });
  const heard: string[] = [];
  await database.listen("heal", (payload) => heard.push(payload));
  const waiting = database.run(owner, "select pg_sleep(61)", []).catch((error) => error.code);

  const end = (query: string) =>
    admin.run(
      owner,
      `with found as materialized (
        select pid from pg_stat_activity where query = $1 and pid <> pg_backend_pid()
      ) select pg_terminate_backend(pid) from found`,
      [query],
    );
  await expect.poll(() => end("select pg_sleep(61)")).toEqual([["t"]]);
  expect(await end('listen "heal"')).toEqual([["t"]]);

  expect(await waiting).toBe("57P01");
  expect(await database.run(owner, "select 1", [])).toEqual([["1"]]);
  const notify = async () => {
    await admin.exec("notify heal, 'again'");
    return heard;
  };
  await expect.poll(notify, { timeout: 5000 }).toContain("again");
  await Promise.all([database.close(), admin.close()]);
});
