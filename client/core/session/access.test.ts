/*
 * Holds the client's answers about rights against the database's own functions, question by
 * question. One test backend is filled once with venues, role templates and people, and all tests
 * share it. For a person, the rows are read through that person's own client and fed to accessAt
 * or rightsAt, while SQL answers the same questions under claims that name the same user.
 * Head-office rules are compared in the same way, between resolveHqPolicy and hq_policy. The tests
 * collect or assert differences, so a rule changed on one side only shows up as a failure.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { sampleChain } from "../../../database/sample-chain";
import { accessAt, rightsAt } from "./access";
import type { Profile, Restaurant } from "./app-context";
import { HQ_POLICY_CATALOGUE, resolveHqPolicy } from "./hq-policy";
import { mayUse, PERMISSION_CATALOGUE } from "./permissions";
import { type Membership, visibleRestaurants } from "./restaurant-choice";
import { MANAGER_ROLES, ROLE_CATALOGUE } from "./roles";

/**
 * The screens and the database must agree about every right. The rows below are written once;
 * both sides then answer every question from them.
 */
const KEYS = [...PERMISSION_CATALOGUE.map(({ key }) => key), "platform" as const];
const ROLES = ROLE_CATALOGUE.map(({ role }) => role);
/**
 * A list's place here becomes the last part of a person's name, and the terminal test picks people
 * by that number, so add new lists at the end. The third list names kds with both signs, which
 * makes both sides settle the contradiction alike.
 */
const EXTRAS = [
  [],
  ["+discount", "-guests", "platform", "+franchise_hq"],
  ["-kds", "+kds", "ad_market", "-pos", "-menu"],
];
/**
 * The head office and its outlet both get this same policy. Values such as "?" are there so that
 * the two sides must also agree on what they make of an odd entry.
 */
const CHAIN_POLICY = {
  modules: {
    menu: "unavailable",
    stock: "readonly",
    pos: "approval",
    cash: "unavailable",
    supplies: "unavailable",
    settings: "readonly",
    team: "?",
  },
  actions: { "settings.tax": "readonly", "pricing.discounts": "unavailable" },
};
/**
 * The order matters: "hq" has to stand before the franchisees, because each of them looks up its
 * id as parent when it is inserted.
 */
const VENUES: Record<
  string,
  { kind?: string; columns?: object; templates?: Record<string, string[]> }
> = {
  cafe: {
    columns: { settings: { market_access: { ad_market: ["cashier"], seller_portal: ["waiter"] } } },
  },
  bistro: { templates: { waiter: ["cash", "platform"], manager: [], restaurant_admin: ["pos"] } },
  hq: {
    kind: "franchise_company",
    columns: {
      settings: { loyalty: { managed_by_hq: true } },
      hq_policy: CHAIN_POLICY,
    },
  },
  outlet: {
    kind: "franchisee",
    columns: {
      // Outlet staff can't read the head office's row, so theirs carries its policy.
      hq_policy: CHAIN_POLICY,
      franchise_policies: {
        policy_overrides: {
          cash: "editable",
          reports: "unavailable",
          payroll: "nonsense",
          "menu.edit_items": "approval",
        },
        can_modify_prices: false,
        allow_local_specials: false,
        mandatory_hq_supply: true,
        enforce_brand_receipt: true,
        can_create_local_coupons: "no",
      },
    },
    templates: { supervisor: ["reports", "menu", "team"] },
  },
  abroad: {
    kind: "franchisee",
    columns: { currency: "USD", franchise_policies: { mandatory_hq_supply: false } },
  },
};

let backend: TestBackend;
const venues = new Map<string, string>();
/**
 * Everybody who can be asked about, in the order of creation. The tests find people again by name
 * and venue, so both must stay in step with what the setup writes.
 */
const people: { name: string; role: string; venue: string }[] = [];

beforeAll(async () => {
  backend = await openTestBackend();
  const [client] = await backend.sql("insert into clients (name) values ('C') returning id");
  for (const [name, { kind = "restaurant", columns = {}, templates = {} }] of Object.entries(
    VENUES,
  )) {
    const parent = kind === "franchisee" ? venues.get("hq") : null;
    // The keys of this object become the column names of the insert, so whatever a venue puts
    // under `columns` must be named like a real column.
    const row = {
      client_id: client?.id,
      name,
      account_type: kind,
      parent_franchise_id: parent,
      ...columns,
    };
    const names = Object.keys(row);
    // Placeholders are numbered after the columns: bistro has four, $1 to $4, and cafe's settings
    // become $5. Objects are sent as JSON text, while null stays null because the test for an
    // object skips it.
    const [venue] = await backend.sql<{ id: string }>(
      `insert into restaurants (${names}) values (${names.map((_, index) => `$${index + 1}`)}) returning id`,
      Object.values(row).map((value) =>
        value && typeof value === "object" ? JSON.stringify(value) : value,
      ),
    );
    venues.set(name, venue?.id ?? "");
    for (const [role, permissions] of Object.entries(templates)) {
      const template =
        "insert into restaurant_role_templates (restaurant_id, role, permissions) values ($1, $2, $3)";
      await backend.sql(template, [venue?.id, role, permissions]);
    }
  }
  for (const venue of venues.keys()) {
    for (const role of ROLES) {
      if (venue === "hq" && role === "franchisee_owner") continue;
      for (const [index, extras] of EXTRAS.entries()) {
        // The name spells out venue, role and extras, as in cafe-restaurant_admin-0 for an
        // administrator of the cafe without extras.
        const name = `${venue}-${role}-${index}`;
        people.push({ name, role, venue });
        const member = [await backend.userId(name), venues.get(venue), role, extras];
        await backend.sql(
          "insert into memberships (user_id, restaurant_id, role, extra_perms) values ($1, $2, $3, $4)",
          member,
        );
      }
    }
  }
  // These three have no membership anywhere, so what they may do can come only from their platform
  // role. Their venue "nowhere" isn't a key of `venues`.
  for (const [name, role] of [
    ["admin", "platform_admin"],
    ["helpdesk", "platform_support"],
    ["stranger", "user"],
  ]) {
    people.push({ name: name ?? "", role: role ?? "", venue: "nowhere" });
    await backend.sql("update profiles set platform_role = $1 where id = $2", [
      role,
      await backend.userId(name ?? ""),
    ]);
  }
});
afterAll(() => backend.close());

test("roles can be given every permission that the database knows", async () => {
  const known = await backend.sql(
    "select unnest(default_role_permissions('restaurant_admin')) as key order by key",
  );
  // Compares in both directions: a permission missing from the catalogue fails as much as one that
  // the database doesn't give to a restaurant_admin.
  expect(PERMISSION_CATALOGUE.map(({ key }) => key).sort()).toEqual(known.map(({ key }) => key));
});

test("the client's answers are the database's, for every role, template, extra and head-office rule", async () => {
  // Differences are gathered instead of asserted one at a time, so one run shows the whole pattern
  // of a disagreement.
  const differences: string[] = [];
  let answers = 0;
  for (const { name } of people) {
    const id = await backend.userId(name);
    const person = await readAsClient(name, id);
    const facts = await answersOfDatabase(id);
    for (const [venue, venueId] of venues) {
      const restaurant = person.restaurants.find((row) => row.id === venueId) ?? null;
      const templates = person.templates.filter((row) => row.restaurant_id === venueId);
      const access = accessAt({
        ...person,
        restaurant,
        templates: Object.fromEntries(
          templates.map(({ role, permissions }) => [role, permissions]),
        ),
        loggedIn: true,
      });
      for (const key of KEYS) {
        answers++;
        // Who can't see a restaurant never stands in it; what they may do elsewhere says nothing about it.
        const client = restaurant || access.isPlatformAdmin ? mayUse(key, access) : false;
        if (client !== facts[`${venueId} ${key}`])
          differences.push(`${name} at ${venue}: ${key} is ${client} in the client`);
      }
    }
  }
  expect(differences).toEqual([]);
  // Guards against an empty run: if people or keys were missing, the loops would find no
  // differences and the test would pass without having asked anything.
  expect(answers).toBeGreaterThan(10_000);
});

test("a terminal in other hands may do on the server what its screens offer, and a locked one nothing", async () => {
  const differences: string[] = [];
  let answers = 0;
  // Somebody without a membership at the venue. The lookup below finds no row for him, so he
  // stands at the terminal with the role "none" and no extras.
  const nobody = { name: "stranger", role: "none", venue: "" };
  // Takes the accounts without extras at four venues, and the platform administrator. It matches
  // cafe-restaurant_admin-0, but neither cafe-restaurant_admin-1 nor anybody from "abroad".
  for (const account of people.filter(({ name }) =>
    /^(cafe|bistro|hq|outlet)-.*-0$|^admin$/.test(name),
  )) {
    const client = await readAsClient(account.name, await backend.userId(account.name));
    // The administrator belongs to no venue, so his terminal is placed in the bistro, which also
    // has role templates of its own.
    const venue = account.venue === "nowhere" ? "bistro" : account.venue;
    const venueId = venues.get(venue);
    const restaurant = client.restaurants.find(({ id }) => id === venueId) ?? null;
    const templates = client.templates.filter((row) => row.restaurant_id === venueId);
    // Leaves out the account itself, since this is about somebody else taking over, and the people
    // with the second list of extras. Those with the first and the third remain.
    const colleagues = people.filter(
      ({ name, venue: place }) => place === venue && name !== account.name && !name.endsWith("-1"),
    );
    for (const person of [...colleagues, nobody]) {
      const personId = await backend.userId(person.name);
      const [member] = await backend.sql<{ extra_perms: string[] }>(
        "select extra_perms from memberships where user_id = $1 and restaurant_id = $2",
        [personId, venueId],
      );
      const rights = rightsAt({
        ...client,
        restaurant,
        templates: Object.fromEntries(templates.map((row) => [row.role, row.permissions])),
        loggedIn: true,
        switchedUser: {
          user_id: personId,
          full_name: "",
          username: "",
          category: null,
          avatar_url: null,
          role: member ? person.role : "none",
          extra_perms: member?.extra_perms ?? [],
        },
      });
      const { open, locked } = await answersAtTerminal(account.name, personId, venueId ?? "");
      for (const key of KEYS) {
        answers++;
        // Expected to be false even at the administrator's terminal, because accessAt drops the
        // platform rights as soon as another person has taken over.
        const may = key === "platform" ? false : rights.can(key);
        const place = `${account.name}'s terminal in the hands of ${person.name}: ${key}`;
        if (open[key] !== may) differences.push(`${place} is ${may} in the client`);
        if (locked[key]) differences.push(`${place} is open behind a lock`);
      }
      // Roles are decided apart from permissions, so they need a comparison of their own: hasRole
      // here, has_restaurant_role in the database.
      expect(open.leads, `${account.name} and ${person.name} lead`).toBe(
        rights.hasRole(MANAGER_ROLES),
      );
      expect(locked.leads).toBe(false);
    }
  }
  expect(differences).toEqual([]);
  expect(answers).toBeGreaterThan(10_000);
});

test("what the platform has switched off is closed on both sides", async () => {
  const closedModules = ["kds", "payroll", "inventory", "marketplace", "placements"];
  // Gives an object with false for each module, such as {"kds":false,"payroll":false}. The client
  // gets the same modules as a plain list, so both sides start from one source.
  const modules = JSON.stringify(Object.fromEntries(closedModules.map((key) => [key, false])));
  await backend.sql("insert into platform_settings (enabled_modules) values ($1)", [modules]);
  for (const name of ["admin", "cafe-restaurant_admin-0"]) {
    const id = await backend.userId(name);
    const facts = await answersOfDatabase(id);
    const person = await readAsClient(name, id);
    for (const restaurant of person.restaurants) {
      const access = accessAt({
        ...person,
        restaurant,
        templates: {},
        loggedIn: true,
        closedModules,
      });
      for (const key of KEYS) {
        expect(mayUse(key, access), `${name}: ${key}`).toBe(facts[`${restaurant.id} ${key}`]);
      }
    }
  }
  // The backend is shared, so this row would otherwise go on closing modules in whatever is asked
  // after this test.
  await backend.sql("delete from platform_settings");
});

test("head-office rules resolve to the same state on both sides", async () => {
  const restaurants = (await backend.sql("select * from restaurants")) as unknown as Restaurant[];
  // Each row is resolved with all restaurants at hand, so that an outlet's parent can be found
  // among them.
  for (const restaurant of restaurants) await expectSameRules(restaurant, restaurants);
});

test("each flag in an outlet's terms closes the same on both sides, where no other rule is set", async () => {
  const chain = await sampleChain(backend, "Quiet", ["Bay"]);
  const [terms] = await backend.sql<{ flags: string[] }>(
    `select array_agg(key) as flags from restaurants, jsonb_each(franchise_policies)
    where name = 'Quiet Bay' and jsonb_typeof(value) = 'boolean'`,
  );
  // If the query found no flags, only the two combined cases below would run, and the test would
  // say nothing about single flags.
  expect(terms?.flags).toContain("can_modify_menu");
  // Each flag yields two sets of terms. For can_modify_menu these are one with true and one with
  // false, and neither mentions another flag.
  const single = (terms?.flags ?? []).flatMap((flag) => [{ [flag]: true }, { [flag]: false }]);
  const together = [
    { can_modify_menu: false, can_modify_prices: true, allow_local_specials: true },
    { can_modify_menu: true, can_modify_prices: false, allow_local_specials: false },
  ];
  for (const flags of [...single, ...together]) {
    const written = JSON.stringify(flags);
    // Replaces the whole of the terms, so nothing from the previous round is left to influence
    // this one.
    await backend.sql("update restaurants set franchise_policies = $2 where id = $1", [
      chain.outlets[0]?.id,
      written,
    ]);
    // Read again in each round, because the client's side works from these rows and would
    // otherwise judge the terms of an earlier round.
    const rows = await backend.sql("select * from restaurants where name like 'Quiet%'");
    const restaurants = rows as unknown as Restaurant[];
    const bay = restaurants.find(({ name }) => name === "Quiet Bay") as Restaurant;
    await expectSameRules(bay, restaurants, written);
  }
});

async function expectSameRules(
  restaurant: Restaurant,
  restaurants: Restaurant[],
  place = restaurant.name,
) {
  // The last two keys aren't meant to be in the catalogue: both sides must also give the same
  // answer to a module and an action they don't know.
  const keys = [...HQ_POLICY_CATALOGUE.map(({ key }) => key), "unknown", "unknown.action"];
  const states = await backend.sql(
    "select key, state, source from unnest($2::text[]) key, hq_policy($1, key)",
    [restaurant.id, keys],
  );
  const resolved = keys.map((key) => {
    const { state, source } = resolveHqPolicy(restaurant, restaurants, key);
    return { key, state, source };
  });
  // The lists are compared place by place, so the database's rows have to come in the order of
  // `keys`. `place` labels a failure, either with the restaurant's name or with the terms being
  // tried.
  expect(resolved, place).toEqual(states);
}

/** What the app context reads when this person signs in. */
async function readAsClient(name: string, id: string) {
  const client = await backend.as(name);
  // All four reads go through the person's own client, so the client's side is worked out from the
  // rows that the database lets this person see, not from everything the setup wrote.
  const [profile, memberships, rows, templates] = await Promise.all([
    client.rpc("own_profile").single().throwOnError(),
    client
      .from("memberships")
      .select("restaurant_id, role, extra_perms")
      .eq("user_id", id)
      .throwOnError(),
    client.from("restaurants").select("*").throwOnError(),
    client.from("restaurant_role_templates").select("*").throwOnError(),
  ]);
  const account = profile.data as Profile;
  const own = memberships.data as Membership[];
  return {
    account,
    memberships: own,
    restaurants: visibleRestaurants(rows.data as Restaurant[], account, own),
    templates: templates.data,
  };
}

async function answersOfDatabase(id: string): Promise<Record<string, boolean>> {
  const claims = JSON.stringify({ sub: id, role: "authenticated" });
  // The claims must be set before the permission function runs, so they are set in a materialized
  // step that the main query joins; left out of `from`, that step wouldn't run. The `true` keeps
  // the setting within the current transaction, so the next person starts without it. Each answer
  // is filed under the restaurant's id, a space and the key.
  const rows = await backend.sql(
    `with me as materialized (select set_config('request.jwt.claims', $1, true))
     select r.id || ' ' || key as question, has_restaurant_permission(r.id, key) as answer
     from me, restaurants r, unnest($2::text[]) key`,
    [claims, KEYS],
  );
  return Object.fromEntries(rows.map(({ question, answer }) => [question, answer]));
}

/** What the server allows at an account's terminal that a colleague has taken over, and once it is locked. */
async function answersAtTerminal(account: string, personId: string, restaurantId: string) {
  const userId = await backend.userId(account);
  // A fresh session for each call keeps takeovers and locks apart: the same id goes into the
  // claims and into both rows, and no other call uses it.
  const session_id = crypto.randomUUID();
  const claims = JSON.stringify({ sub: userId, role: "authenticated", session_id });
  await backend.sql(
    "insert into terminal_people (session_id, user_id, person_id, restaurant_id) values ($1, $2, $3, $4)",
    [session_id, userId, personId, restaurantId],
  );
  const ask = async () => {
    // `leads` stands beside an aggregate and so has to be grouped by. It is the same for every
    // key, so one row comes back.
    const [row] = await backend.sql<{ answers: Record<string, boolean>; leads: boolean }>(
      `with me as materialized (select set_config('request.jwt.claims', $1, true))
      select jsonb_object_agg(key, has_restaurant_permission($3, key)) as answers,
        has_restaurant_role($3, $4) as leads
      from me, unnest($2::text[]) key group by leads`,
      [claims, KEYS, restaurantId, MANAGER_ROLES],
    );
    return { ...row?.answers, leads: row?.leads } as Record<string, boolean | undefined>;
  };
  // Has to be finished before the lock is inserted. Both calls use the same claims, so the lock
  // row alone accounts for a difference between them.
  const open = await ask();
  await backend.sql(
    "insert into terminal_locks (session_id, user_id, locked_user) values ($1, $2, '{}')",
    [session_id, userId],
  );
  return { open, locked: await ask() };
}
