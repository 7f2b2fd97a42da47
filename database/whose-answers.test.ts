/*
 * Compares what a signed-in account reads at its own terminal with what it reads while somebody
 * else stands there or while the terminal is locked. The setup writes the people, their roles, a
 * session for each terminal and rows for the other tables; the tests then go through ask, which
 * acts as one terminal and rolls back. What the stranger, who has no role anywhere, is told serves
 * as the measure of what is open to all. Tables and functions come from the catalog, and the short
 * lists of names hold the exceptions.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

/*
 * What is read at a terminal, in whosever hands it is: every table, and every function that signed-in people may call.
 * Each table gets rows of two restaurants and several people by itself, and all that belongs to a restaurant has the
 * restaurant's own id: whatever record an argument means, it is there. So a new table or function is tried without a word
 * said here, and names itself when it tells too much.
 */

const HERE = "aaaaaaaa-0000-4000-8000-000000000001";
/**
 * Owner and waiter both have a role here too, so what both may read isn't measure enough: a shared
 * terminal at HERE still has to leave these rows out.
 */
const ELSEWHERE = "bbbbbbbb-0000-4000-8000-000000000002";
const PEOPLE = {
  owner: "11111111-0000-4000-8000-000000000001",
  waiter: "22222222-0000-4000-8000-000000000002",
  manager: "33333333-0000-4000-8000-000000000003",
  stranger: "44444444-0000-4000-8000-000000000004",
};
type Person = keyof typeof PEOPLE;
const ROLES: [Person, string, string][] = [
  ["owner", HERE, "restaurant_admin"],
  ["owner", ELSEWHERE, "restaurant_admin"],
  ["waiter", HERE, "waiter"],
  ["waiter", ELSEWHERE, "restaurant_admin"],
  ["manager", HERE, "manager"],
];

/** Whose account is signed in, and who stands there; nobody does behind a lock. */
type Terminal = { account: Person; person?: Person | null; takesOrders?: boolean };
type Shared = { account: "owner" | "waiter" | "manager"; person: "owner" | "waiter" | "manager" };
const OWN: Record<Person, Terminal> = {
  owner: { account: "owner" },
  waiter: { account: "waiter" },
  manager: { account: "manager" },
  stranger: { account: "stranger" },
};
const SHARED: Shared[] = [
  { account: "owner", person: "waiter" },
  { account: "waiter", person: "owner" },
  { account: "owner", person: "manager" },
  { account: "manager", person: "waiter" },
];
/**
 * Account and place are the same behind both locks, and only the second takes orders. The function
 * test relies on this order when it picks behindLocks[0] and behindLocks[1].
 */
const LOCKED: Terminal[] = [
  { account: "owner", person: null },
  { account: "owner", person: null, takesOrders: true },
];

let back: TestBackend;
/**
 * Keyed by the terminal objects themselves, so a test has to pass the very entries of OWN, SHARED
 * or LOCKED; an equal copy would find no session.
 */
const sessions = new Map<Terminal, string>();

beforeAll(async () => {
  back = await openTestBackend();
  await back.database.transaction(async (query) => {
    // Replica mode keeps ordinary triggers and foreign key checks from firing until this
    // transaction ends, so rows may point at records that don't exist. Check constraints and
    // unique keys still hold, and fillTables deals with those itself.
    await query("set local session_replication_role = replica");
    for (const [name, id] of Object.entries(PEOPLE)) {
      await query("insert into auth.users (id, email) values ($1, $2)", [id, `${name}@test.local`]);
      await query("insert into profiles (id, username, full_name) values ($1, $2, $2)", [id, name]);
    }
    for (const [id, name] of [
      [HERE, "here"],
      [ELSEWHERE, "elsewhere"],
    ]) {
      await query("insert into clients (id, name) values ($1, $2)", [id, name]);
      await query("insert into restaurants (id, client_id, name) values ($1, $1, $2)", [id, name]);
    }
    for (const [person, place, role] of ROLES) {
      const member = "insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)";
      await query(member, [PEOPLE[person], place, role]);
    }
    const terminals: Terminal[] = [...Object.values(OWN), ...SHARED, ...LOCKED];
    for (const terminal of terminals) {
      // The default replaces undefined alone, so a null person stays null and means a lock. A
      // terminal in its account's own hands gets a session but no row in either table.
      const { account, person = account, takesOrders = false } = terminal;
      const session = crypto.randomUUID();
      sessions.set(terminal, session);
      if (person === null) {
        await query(
          `insert into terminal_locks (session_id, user_id, locked_user, restaurant_id, takes_orders)
          values ($1, $2, '{}', $3, $4)`,
          [session, PEOPLE[account], HERE, takesOrders],
        );
      } else if (person !== account) {
        await query(
          "insert into terminal_people (session_id, user_id, person_id, restaurant_id) values ($1, $2, $3, $4)",
          [session, PEOPLE[account], PEOPLE[person], HERE],
        );
      }
    }
    await fillTables(query);
  });
});
afterAll(() => back.close());

type Query = Parameters<Parameters<TestBackend["database"]["transaction"]>[0]>[0];
const KNOWN = [
  "clients",
  "restaurants",
  "memberships",
  "profiles",
  "terminal_locks",
  "terminal_people",
];

/**
 * Tries six rows for each table outside KNOWN, three people at two places, made from the column
 * types in the catalog. A column with a default keeps it, except id, and generated columns are
 * left to the database. A column counts as a person's when its name says so or its foreign key
 * leads to users or profiles.
 */
async function fillTables(query: Query) {
  const { rows } = await query(`
    select c.relname as table, jsonb_agg(jsonb_build_object('name', a.attname, 'type', format_type(a.atttypid, null),
      'person', a.attname ~ '(^|_)(user|person|by|author|sender|reporter|supervisor)(_id)?$' or exists (select from pg_constraint f
        where f.conrelid = c.oid and f.contype = 'f' and f.conkey = array[a.attnum] and f.confrelid in ('auth.users'::regclass, 'profiles'::regclass)),
      'known', d.oid is not null and a.attname <> 'id') order by a.attnum) as columns,
      (select array_agg(conname::text) from pg_constraint where conrelid = c.oid and contype = 'c') as checks
    from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped and a.attgenerated = '' and a.attidentity <> 'a'
    left join pg_attrdef d on d.adrelid = c.oid and d.adnum = a.attnum
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r' group by c.oid, c.relname order by c.relname`);
  type Column = { name: string; type: string; person: boolean; known: boolean };
  for (const { table, columns, checks } of rows as {
    table: string;
    columns: Column[];
    checks: string[] | null;
  }[]) {
    if (KNOWN.includes(table)) continue;
    // Words are free here: what is said of them isn't what this is about.
    for (const check of checks ?? [])
      await query(`alter table ${table} drop constraint "${check}"`);
    for (const place of [HERE, ELSEWHERE]) {
      for (const person of ["owner", "waiter", "manager"] as const) {
        const wordFor = ({ name, type, person: isPerson }: Column) => {
          // The owner's row takes the place's own id, so the other uuid columns, which hold that
          // id too, have a record to point at. The other two rows get random ids, as they would
          // clash with it.
          if (name === "id" && type === "uuid")
            return person === "owner" ? place : crypto.randomUUID();
          if (type === "uuid") return isPerson ? PEOPLE[person] : place;
          // Tells the rows apart and names their source in a failure, as in "printers of waiter
          // elsewhere".
          const word = `${table} of ${person} ${place === HERE ? "here" : "elsewhere"}`;
          return type === "text" || type.startsWith("character") ? word : VALUES[type];
        };
        const row = Object.fromEntries(
          columns.filter(({ known }) => !known).map((column) => [column.name, wordFor(column)]),
        );
        const names = Object.keys(row).map((name) => `"${name}"`);
        // A type missing from VALUES gives undefined, which JSON drops, so that column is inserted
        // as null. Where a unique key has room for one row a place, the owner's comes first and
        // stays, and the others are skipped.
        await query(
          `insert into ${table} (${names}) select ${names} from jsonb_populate_record(null::${table}, $1) on conflict do nothing`,
          [JSON.stringify(row)],
        );
      }
    }
  }
}
const VALUES: Record<string, unknown> = {
  ...{ boolean: true, integer: 1, bigint: 1, smallint: 1, numeric: 1, "double precision": 1 },
  ...{ jsonb: {}, date: "2026-05-01", "timestamp with time zone": "2026-05-01T12:00:00Z" },
  ...{ "text[]": [], "uuid[]": [], "time without time zone": "12:00", interval: "1 day" },
  ...{ bytea: "\\x00", xid8: "1", "integer[]": [], datemultirange: "{}", tstzmultirange: "{}" },
};

const REFUSED = "refused:";

/** Runs a statement there, and takes back whatever it did. */
async function ask(
  terminal: Terminal,
  statement: string,
  values: unknown[] = [],
): Promise<string[]> {
  let answer: string[] = [];
  // Thrown on purpose to end the transaction with a rollback, and told from real errors by
  // identity. What the statement wrote is gone, while answer, a variable outside the transaction,
  // is kept. A real error becomes one row of text, so callers compare a refusal like any answer.
  const takeBack = new Error("Only a try");
  await back.database
    .transaction(async (query) => {
      const claims = { sub: PEOPLE[terminal.account], session_id: sessions.get(terminal) };
      // The third argument limits the setting to this transaction, as SET LOCAL does for the role,
      // so the next try starts with neither.
      await query("select set_config('request.jwt.claims', $1, true)", [
        JSON.stringify({ ...claims, role: "authenticated" }),
      ]);
      await query("set local role authenticated");
      const { rows } = await query(statement, values);
      answer = rows.map((row) => String(row.answer));
      throw takeBack;
    })
    .catch((error: Error) => {
      if (error !== takeBack) answer = [`${REFUSED} ${error.message}`];
    });
  return answer;
}

const nameOf = ({ account, person }: Shared) => `${account}'s terminal in the hands of ${person}`;

/** A terminal prints, calls for help and checks the next PIN, whoever stands there. */
const FOR_EVERY_TERMINAL = {
  kitchen_chits: 3,
  memberships: 1,
  network_hardware: 3,
  printers: 3,
  profiles: 3,
  restaurant_role_templates: 3,
  restaurants: 1,
};

test("a terminal shows the rows that its account and whoever stands there may both read, here and nobody's own", {
  timeout: 120_000,
}, async () => {
  // Lists only the columns that authenticated may select, since naming another one would have the
  // whole read refused.
  const tables = await back.sql<{ name: string; columns: string }>(`
    select c.relname as name, string_agg(quote_ident(a.attname), ', ' order by a.attnum) as columns
    from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
    where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v')
      and has_column_privilege('authenticated', c.oid, a.attnum, 'select')
    group by 1 order by 1`);
  const wrong: string[] = [];
  const behindLocks = LOCKED.map(() => ({}) as Record<string, number>);
  for (const { name, columns } of tables) {
    const read = (terminal: Terminal) =>
      ask(terminal, `select to_jsonb(t)::text as answer from (select ${columns} from ${name}) t`);
    const isForAll = new Set(await read(OWN.stranger));
    const own = { owner: new Set<string>(), waiter: new Set<string>(), manager: new Set<string>() };
    for (const who of ["owner", "waiter", "manager"] as const)
      own[who] = new Set(await read(OWN[who]));
    for (const terminal of SHARED) {
      const { account, person } = terminal;
      const isOwn = (row: string) =>
        [account, person].some((who) => row.includes(`"user_id": "${PEOPLE[who]}"`));
      const seen = new Set(
        (await read(terminal)).filter((row) => name !== "memberships" || !isOwn(row)),
      );
      // A row has to be in both people's own reads. One that names ELSEWHERE is dropped even then,
      // unless the stranger reads it too. A refusal is a row like any other here, so a table
      // refused in the same words compares equal.
      const shared = [...own[account]].filter((row) => own[person].has(row));
      const expected = shared.filter((row) => isForAll.has(row) || !row.includes(ELSEWHERE));
      for (const row of seen) {
        if (!expected.includes(row)) wrong.push(`${nameOf(terminal)} shows ${name}: ${row}`);
      }
      // Rows with the user_id of either of the two may be missing. In memberships they were also
      // taken out of seen, so showing them is no fault there.
      for (const row of expected) {
        if (!seen.has(row) && !isOwn(row)) wrong.push(`${nameOf(terminal)} lacks ${name}: ${row}`);
      }
    }
    // Counts the rows beyond the stranger's. fillTables offers three rows at HERE, so a filled
    // table that shows them all counts 3, as printers does. A table with nothing more is left out,
    // so one that isn't in FOR_EVERY_TERMINAL fails as soon as it shows a row.
    for (const [n, terminal] of LOCKED.entries()) {
      const more = (await read(terminal)).filter((row) => !isForAll.has(row));
      if (more.length) Object.assign(behindLocks[n] as object, { [name]: more.length });
    }
  }
  expect(wrong).toEqual([]);
  expect(behindLocks).toEqual(LOCKED.map(() => FOR_EVERY_TERMINAL));
});

const WORDS: Record<string, unknown> = {
  p_pin: "4711",
  p_key: "pos",
  p_role: "waiter",
  p_confirm_name: "here",
};

/** Who stands there, where, and with whom: what the page asks about its own terminal. */
const ABOUT_THE_TERMINAL = [
  "check_restaurant_has_staff_pin",
  "is_own_terminal",
  "my_colleagues",
  "my_role_at",
  "own_id",
  "own_profile",
  "person_at_terminal",
  "reader_id",
  "terminal_state",
  "terminals_offices",
  "terminals_restaurant",
];
/** Several restaurants know a guest's name, and it asks for none of them. */
const OF_NO_PLACE = "sync_global_guest_identity";
/** Row rules ask it of the account, about what is its own. */
const OF_THE_PASSWORD = "is_open_to_password";
/** It tells a new code each time. */
const WITH_NEW_CODE = "register_device";
const BEHIND_LOCKS = [
  ...[
    "authorize_action_with_pin",
    "list_staff",
    "my_colleagues",
    "terminal_lock",
    "verify_staff_pin",
  ],
  ...["claim_bill_print", "claim_kitchen_chit", "log_paper_receipt_printed", "open_kitchen_chits"],
  ...["restaurant_card_stats"],
  // Worked out from the restaurant's own row, or from nothing.
  ...["report_window", "restaurant_phone_home", "round_money", "today_digest"],
];
const AT_ORDER_TERMINALS = ["kiosk_cancel_unpaid_order", "kiosk_get_menu"];

test("a function answers what both the account and whoever stands there are told, here alone", {
  timeout: 300_000,
}, async () => {
  const functions = await back.sql<Called>(`
    select proname as name, coalesce(
      (select jsonb_agg(jsonb_build_object('name', proargnames[n], 'type', format_type(type, null)) order by n)
       from unnest(proargtypes) with ordinality as arguments (type, n)), '[]') as arguments
    from pg_proc
    where pronamespace = 'public'::regnamespace and prorettype <> 'trigger'::regtype and provolatile <> 'i'
      and has_function_privilege('authenticated', oid, 'execute')
    order by proname`);
  const telling = { elsewhere: new Set<string>(), here: new Set<string>() };
  const behindLocks = LOCKED.map(() => new Set<string>());
  for (const called of functions) {
    const { name } = called;
    // The stranger's answers are the floor. About ELSEWHERE a shared terminal has to be told
    // exactly the same; about HERE it may also be told what the account or the person hears at an
    // own terminal.
    const nothing = await call(called, OWN.stranger, HERE);
    const far = await call(called, OWN.stranger, ELSEWHERE);
    const own = {
      owner: await call(called, OWN.owner, HERE),
      waiter: await call(called, OWN.waiter, HERE),
      manager: await call(called, OWN.manager, HERE),
    };
    for (const terminal of SHARED) {
      const { account, person } = terminal;
      if ((await call(called, terminal, ELSEWHERE)) !== far) telling.elsewhere.add(name);
      const told = await call(called, terminal, HERE);
      if (![own[account], own[person], nothing].includes(told)) telling.here.add(name);
      // What either of them is refused happens nowhere.
      if (
        told !== nothing &&
        !told.startsWith(REFUSED) &&
        [own[account], own[person]].includes(REFUSED)
      )
        telling.here.add(name);
    }
    for (const [n, terminal] of LOCKED.entries()) {
      if (![nothing, REFUSED].includes(await call(called, terminal, HERE)))
        behindLocks[n]?.add(name);
    }
  }
  // The lists allow an answer without demanding one, so what is left over is just the unexpected
  // names.
  const others = (names: Set<string>, ...known: string[]) =>
    [...names].filter((name) => ![...ABOUT_THE_TERMINAL, ...known].includes(name));
  expect(others(telling.elsewhere, OF_NO_PLACE, OF_THE_PASSWORD)).toEqual([]);
  expect(others(telling.here, WITH_NEW_CODE)).toEqual([]);
  expect(others(behindLocks[0] as Set<string>, ...BEHIND_LOCKS)).toEqual([]);
  expect(others(behindLocks[1] as Set<string>, ...BEHIND_LOCKS, ...AT_ORDER_TERMINALS)).toEqual([]);
});

type Called = { name: string; arguments: { name: string; type: string }[] };

/** What a function tells of the place that it is asked about. */
async function call({ name, arguments: taken }: Called, terminal: Terminal, place: string) {
  // An argument named for a user or supervisor gets the manager's id, any other uuid the place's,
  // which is also the id of the owner's row in the filled tables. After that come WORDS by name,
  // "x" for text, VALUES by type, and at last null.
  const values = taken.map(({ name, type }) => {
    if (type === "uuid") return /user|supervisor/.test(name) ? PEOPLE.manager : place;
    if (type === "uuid[]") return [place];
    if (type === "jsonb") return "{}";
    return WORDS[name] ?? (type === "text" ? "x" : (VALUES[type] ?? null));
  });
  const places = taken.map(({ type }, n) => `$${n + 1}::${type}`);
  const statement = `select to_jsonb(answer)::text as answer from ${name}(${places}) answer`;
  // Rows that name the other restaurant are left out, so what an owner hears across both places
  // can be compared with an answer about this one.
  const other = place === HERE ? ELSEWHERE : HERE;
  const isFixed = (id: string) => [place, ...Object.values(PEOPLE)].includes(id);
  // Refusals lose their message, so two different reasons compare equal. New ids and times become
  // "…", but the ids of the place and the people stay, because an answer about somebody else must
  // still look different.
  return (await ask(terminal, statement, values))
    .filter((row) => !row.includes(other))
    .map((row) => (row.startsWith(REFUSED) ? REFUSED : row))
    .join("\n")
    .replace(NEW_EACH_TIME, (text) => (isFixed(text) ? text : "…"));
}
/** Times, and ids of what was made for the try. */
const NEW_EACH_TIME = /\d{4}-\d\d-\d\dT[\d:.+]+|[\da-f]{8}-[\da-f-]{27}/g;
