/*
 * Starts real hosts and checks what an operator or a client notices: that answered writes outlive
 * a kill, which passwords are shown, how mistakes are worded, and that one folder serves one host.
 * Each test makes its own data folder below a common temporary one, except that two later tests
 * use the "embedded" folder again, so the kill test has to run before them. Hosts that must fail
 * end with a HostEnded, whose exit code and output are compared.
 */
import { spawnSync } from "node:child_process";
import { chmod, mkdir, mkdtemp, readFile, rm, stat, writeFile } from "node:fs/promises";
import { createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createClient } from "@supabase/supabase-js";
import pg from "pg";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { unpackImage } from "../backend/image";
import { dist } from "../scripts/freshness";
import { endHost, HostEnded, type RunningHost, runHost } from "./testing";

const PASSWORD = "only-for-tests";
/** One environment is enough here: the other one is said to live elsewhere. */
const ONLY_LIVE = { DEMO_SUPABASE_URL: "http://127.0.0.1:1", DEMO_SUPABASE_ANON_KEY: "none" };
/**
 * With a database server the kill test runs on both kinds of database, else on the embedded one
 * alone.
 */
const server = process.env.TEST_DATABASE_URL;
let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), "host-"));
});
afterAll(() => rm(folder, { recursive: true }));

/** An ordinary client with the settings that pages get. */
async function signIn({ address }: RunningHost, password = PASSWORD) {
  const script = await (await fetch(`${address}/config.js`)).text();
  // The script is an assignment that ends in a semicolon. Cutting from the first brace to just
  // before the last character leaves plain JSON.
  const config = JSON.parse(script.slice(script.indexOf("{"), -1));
  const { url, key } = config.environments.live;
  const client = createClient(address + url, key, { auth: { persistSession: false } });
  const account = { email: "admin@dizodad.local", password };
  const { error } = await client.auth.signInWithPassword(account);
  if (error) throw error;
  return client;
}

/** A wrong password, from a place where nobody has signed in. */
async function guess({ address }: RunningHost) {
  const answer = await fetch(`${address}/backend/live/auth/v1/token?grant_type=password`, {
    method: "POST",
    headers: { "x-forwarded-for": "10.0.0.9" },
    body: JSON.stringify({ email: "owner@dizodad.local", password: "guess" }),
  });
  return answer.status;
}

describe.each(server ? ["server", "embedded"] : ["embedded"])("on the %s database", (kind) => {
  test("a host that is killed while it writes keeps all that it answered, and starts again", async () => {
    const settings: Record<string, string> = {
      ...ONLY_LIVE,
      DATA_DIR: join(folder, kind),
      ADMIN_PASSWORD: PASSWORD,
    };
    if (kind === "server") settings.LIVE_DATABASE_URL = await makeDatabase();
    const host = await runHost(settings);
    const client = await signIn(host);
    const { data: restaurant } = await client.from("restaurants").select("id").single();

    const answered: string[] = [];
    // This is set after the host has ended, so inserts that were under way fail first, and their
    // names are never counted as answered.
    let isKilled = false;
    const write = async (writer: number) => {
      for (let count = 0; !isKilled; count++) {
        // Writer and count make each name unique, so the rows found later can be compared with the
        // answers by number alone.
        const name = `${writer}-${count}`;
        const row = { restaurant_id: restaurant?.id, name };
        const { error } = await client.from("menu_categories").insert(row);
        if (!error) answered.push(name);
      }
    };
    const writers = [1, 2, 3, 4].map(write);
    // Waiting for 200 answers, while the writers go on, makes the kill fall into the middle of the
    // writing.
    while (answered.length < 200) await new Promise((resolve) => setTimeout(resolve, 5));
    const guesses = [];
    // Ten wrong passwords are answered with 400, and the eleventh with 429. The count has to
    // outlive the kill as well: the first guess at the new host gets 429 again.
    for (let n = 0; n < 11; n++) guesses.push(await guess(host));
    expect(guesses).toEqual([...Array(10).fill(400), 429]);
    await endHost(host, "SIGKILL");
    isKilled = true;
    // An answer may still be on its way to a writer. The list is complete once the writers have
    // returned, and must not be read before.
    await Promise.all(writers);

    const again = await runHost(settings);
    expect(await guess(again)).toBe(429);
    const { data: kept } = await (await signIn(again))
      .from("menu_categories")
      .select("name")
      .in("name", answered);
    await endHost(again);
    // A row may have been written without its answer arriving. Such a name isn't in the list and
    // isn't asked for, so it can't upset the comparison.
    expect(kept?.length).toBe(answered.length);
  });
});

test("the first password is shown until somebody has signed in with it", async () => {
  const settings = { ...ONLY_LIVE, DATA_DIR: join(folder, "first-password") };
  const first = await runHost(settings);
  const [, password] =
    /^owner and admin can sign in with the password (\S+)$/m.exec(first.said) ?? [];
  expect(password).toBeTruthy();
  // Nobody has signed in yet, so the next start must show the same password again, although the
  // host had no chance to close properly.
  await endHost(first, "SIGKILL");

  // The accounts exist since the first start, so a password that is set now doesn't replace
  // theirs. The line break in the expected text makes sure that nothing follows the password.
  const second = await runHost({ ...settings, ADMIN_PASSWORD: "set-too-late" });
  expect(second.said).toContain(`with the password ${password}\n`);
  await signIn(second, password);
  await endHost(second);

  // The sign-in before was the first one, and from then on the password is no longer told.
  const third = await runHost(settings);
  expect(third.said).not.toContain("password");
  await endHost(third);
});

test("what an earlier version's power cut left of the secrets doesn't keep the host from starting", async () => {
  const dataDir = join(folder, "cut");
  await mkdir(dataDir);
  // An empty file counts as no secrets at all, and new ones are written. A file that holds "null"
  // is treated as damaged instead, as the cases further down show.
  await writeFile(join(dataDir, "secrets.json"), "");
  await endHost(await runHost({ ...ONLY_LIVE, DATA_DIR: dataDir }));
  expect(JSON.parse(await readFile(join(dataDir, "secrets.json"), "utf8"))).toHaveProperty(
    "jwtSecret",
  );
});

test("secrets and data are their owner's alone", async () => {
  // The folder is the one that the kill test has left behind. The mask drops the file type and
  // keeps the permissions.
  const mode = async (name: string) => (await stat(join(folder, "embedded", name))).mode & 0o777;
  expect([await mode("."), await mode("secrets.json")]).toEqual([0o700, 0o600]);
});

test("what the operator must put right is said in one sentence", async () => {
  // Port 0 lets the system choose a free port, which stays taken until the cases are done.
  const taken = createServer().listen(0, "127.0.0.1");
  await new Promise((resolve) => taken.once("listening", resolve));
  const { port } = taken.address() as { port: number };
  await writeFile(join(folder, "file"), "");
  // Both files hold "12": as PG_VERSION it tells of an older PostgreSQL, and as a diary it is just
  // something that doesn't belong into a database folder.
  for (const [name, file] of Object.entries({ older: "PG_VERSION", other: "diary.txt" })) {
    await mkdir(join(folder, name, "live"), { recursive: true });
    await writeFile(join(folder, name, "live", file), "12\n");
  }
  const damaged = join(folder, "damaged");
  // The version comes from the empty database that the program itself copies. So the complaint
  // can't be about an older PostgreSQL, and has to be about a database that doesn't open.
  const { files } = unpackImage(await readFile(join(dist, "empty-database/image.data")));
  await mkdir(join(damaged, "live/global"), { recursive: true });
  await writeFile(join(damaged, "live/PG_VERSION"), files.get("/PG_VERSION") ?? "");
  await mkdir(join(damaged, "backups"));
  // Of the two copies the sentence must name the later one, of day 25.
  for (const day of [24, 25]) {
    await writeFile(join(damaged, `backups/dizodad-live-backup-2026-12-${day}-03-00.sql.gz`), "");
  }

  await mkdir(join(folder, "null"));
  await writeFile(join(folder, "null/secrets.json"), "null");

  // The settings of a case are laid over a common data folder, so a case with a DATA_DIR of its
  // own replaces that one.
  const cases: [Record<string, string>, RegExp][] = [
    [{ DATA_DIR: join(folder, "null") }, /^\S+null.secrets.json is damaged\. .* or remove it/],
    [{ PORT: "eighty" }, /^PORT must be a number/],
    [{ PORT: String(port) }, /^Port \d+ is taken/],
    [{ HOST: "203.0.113.7" }, /^HOST 203.0.113.7 is no address of this computer/],
    [{ DATA_DIR: join(folder, "file/data") }, /^The data folder .* cannot be written to/],
    [
      { ...ONLY_LIVE, DATA_DIR: join(folder, "older") },
      /^The live database in .*older.live was written with PostgreSQL 12, .* stays as it was\. .* npm run restore/,
    ],
    [
      { ...ONLY_LIVE, DATA_DIR: damaged },
      /^The live database in .*damaged.live can't be opened and stays as it was: .* npm run restore -- .*-12-25-03-00.sql.gz$/,
    ],
    [
      { ...ONLY_LIVE, DATA_DIR: join(folder, "other") },
      /other.live holds something else than a database. Move it away.$/,
    ],
    [{ JWT_SECRET: "short" }, /^JWT_SECRET must have at least 32 characters/],
    [{ LIVE_SUPABASE_URL: "https://example.com" }, /^LIVE_SUPABASE_URL and .* go together/],
    [{ LIVE_DATABASE_URL: "mysql://host/name" }, /^LIVE_DATABASE_URL must be an address/],
  ];
  if (server) {
    cases.push([
      { LIVE_DATABASE_URL: `${server}-of-nobody` },
      /^The database of LIVE_DATABASE_URL cannot be reached: database ".*" does not exist/,
    ]);
  }
  for (const [wrong, sentence] of cases) {
    // The error is returned rather than thrown, so that its code and output can be looked at. A
    // host that starts after all isn't a HostEnded and fails the next line.
    const ended = await runHost({ DATA_DIR: join(folder, "errors"), ...wrong }).catch((it) => it);
    expect(ended).toBeInstanceOf(HostEnded);
    expect(ended.code).toBe(1);
    expect(ended.said).toMatch(sentence);
    expect(ended.said.split("\n").length, ended.said).toBe(1);
  }
  taken.close();
});

// After one start with `sudo`, or with a copy that the system's administrator has made.
const asNobody = ["runuser", "-u", "nobody", "--"];
/**
 * This needs the right to become another user, and that this user can read the built files.
 * Without either, the test is left out.
 */
const canBeNobody = spawnSync("runuser", [...asNobody.slice(1), "ls", dist]).status === 0;
test.runIf(canBeNobody)("who may not use a file reads whose it is, and what helps", async () => {
  // Temporary folders are made for their owner alone. With 0711 another user can pass through to
  // the data folder, but can't list this one.
  await chmod(folder, 0o711);
  const dataDir = join(folder, "foreign");
  await mkdir(join(dataDir, "live/global"), { recursive: true });
  await mkdir(join(dataDir, "backups"));
  await writeFile(join(dataDir, "live/global/pg_control"), "", { mode: 0o600 });
  await writeFile(join(dataDir, "secrets.json"), "{}", { mode: 0o600 });
  const start = () =>
    runHost({ ...ONLY_LIVE, DATA_DIR: dataDir, HOME: "/tmp" }, { through: asNobody });
  const own = (...names: string[]) =>
    spawnSync("chown", ["nobody", ...names.map((name) => join(dataDir, name))]);
  const help = `this program runs as nobody. Nothing is broken. Give it back, and start again: sudo chown -R nobody ${dataDir}`;
  // Each round expects a complaint about the first path that still belongs to root, and then gives
  // back the names after it, so that the next start gets one step further. "live" and
  // "live/global" change hands together, which leaves pg_control as the next obstacle. After the
  // last round there is nothing to give back, and chown gets no file. "backups" stays with root
  // throughout and stops no start.
  for (const [path, ...next] of [
    ["", "."],
    ["/secrets.json", "secrets.json"],
    ["/live", "live", "live/global"],
    ["/live/global/pg_control"],
  ]) {
    await expect(start()).rejects.toThrow(`${dataDir}${path} belongs to root, and ${help}`);
    own(...next);
  }
});

test.skipIf(server)("a demo that can't be opened keeps no restaurant closed", async () => {
  const dataDir = join(folder, "half");
  await mkdir(join(dataDir, "demo/global"), { recursive: true });
  for (const name of ["PG_VERSION", "global/pg_control"]) {
    // Both files are there, so it looks like a finished database, but their content is none that
    // can be opened.
    await writeFile(join(dataDir, "demo", name), "12\n");
  }
  const host = await runHost({ DATA_DIR: dataDir, ADMIN_PASSWORD: PASSWORD });
  expect(host.said).toMatch(/^The demo database in .*half.demo can't be opened/m);
  expect(host.said).toMatch(/^The restaurant opens without the demo.* move .*half.demo away/m);
  await signIn(host);
  const demo = await fetch(`${host.address}/backend/demo/rest/v1/restaurants`);
  expect(await demo.json()).toMatchObject({ message: expect.stringContaining("can't be opened") });
  await endHost(host);

  // Copying it was interrupted.
  await rm(join(dataDir, "demo/global"), { recursive: true });
  // Without its "global" folder the demo counts as a copy that was never finished. It no longer
  // stands in the way, and the same request must not fail with 500.
  const anew = await runHost({ DATA_DIR: dataDir });
  expect((await fetch(`${anew.address}/backend/demo/rest/v1/restaurants`)).status).not.toBe(500);
  await endHost(anew);

  // Its server may only be slower to start than this one.
  const away = {
    DATA_DIR: join(folder, "away"),
    DEMO_DATABASE_URL: "postgresql://127.0.0.1:1/demo",
  };
  // Nothing answers at that address. The host has to say that it waits, and the restaurant's own
  // accounts must work meanwhile.
  const second = await runHost({ ...away, ADMIN_PASSWORD: PASSWORD });
  expect(second.said).toMatch(/^The database of DEMO_DATABASE_URL .* Waiting for it.$/m);
  await signIn(second);
  await endHost(second);
});

test("a folder belongs to one host at a time", async () => {
  const settings = { ...ONLY_LIVE, DATA_DIR: join(folder, "embedded"), ADMIN_PASSWORD: PASSWORD };
  const first = await runHost(settings);
  await expect(runHost(settings)).rejects.toThrow("in use by another running host");
  // Another container has a network of its own.
  const container = ["unshare", "--map-root-user", "--net"];
  // In a network of its own the second host can't notice a port that the first one has taken, so
  // the refusal has to come from the folder itself. Where such networks aren't allowed, this part
  // is left out.
  if (spawnSync("unshare", [...container.slice(1), "true"]).status === 0) {
    const second = runHost({ ...settings, HOST: "::" }, { through: container });
    await expect(second).rejects.toThrow("in use by another running host");
  }
  await endHost(first);
});

async function makeDatabase() {
  // The time in base 36 gives later runs a name of their own.
  const name = `host_${Date.now().toString(36)}`;
  const admin = new pg.Client(server);
  await admin.connect();
  await admin.query(`create database ${name}`);
  await admin.end();
  // The new address keeps the server, user and options of the given one, and changes just the
  // database.
  return Object.assign(new URL(server ?? ""), { pathname: `/${name}` }).href;
}
