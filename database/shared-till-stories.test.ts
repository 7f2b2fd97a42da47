import type { Session } from "@supabase/supabase-js";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

/*
 * An owner's tablet on the counter, and whoever stands there copies what the browser keeps. It is handed on by PIN, answers
 * get lost, it is locked, people are dismissed and come back. At every moment each copy shows what it may, and the tablet
 * opens to whoever has a PIN.
 */

const STORIES = Number(process.env.STORIES ?? 2);
const STEPS = 24;
const PINS = { owner: "4821", manager: "4711", waiter: "1379" };
type Person = keyof typeof PINS;
const MAY_READ = {
  owner: ["expenses", "orders", "staff_payroll_profiles"],
  manager: ["expenses", "orders", "staff_payroll_profiles"],
  waiter: ["orders"],
};

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
const ids: Record<string, string> = {};

beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  const elsewhere = await sampleRestaurant(back, "elsewhere");
  for (const [role, pin] of Object.entries(PINS)) {
    ids[role] = await back.userId(`${role}-corner`);
    if (role === "owner") {
      for (const { id } of [place, elsewhere]) {
        const member =
          "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')";
        await back.sql(member, [ids.owner, id]);
      }
    }
    await (await place.as(role)).rpc("set_staff_pin", { p_pin: pin }).throwOnError();
  }
  for (const [name, { id, insert }] of Object.entries({ corner: place, elsewhere })) {
    await insert("orders", {});
    await insert("expenses", { amount: 5, spent_on: "2026-07-01" });
    const pay = "insert into staff_payroll_profiles (restaurant_id, user_id) values ($1, $2)";
    await back.sql(pay, [id, await back.userId(`cashier-${name}`)]);
  }
});
afterAll(() => back.close());

const tokenFor = (session_id: string) =>
  back.backend.tokens.sign({ role: "authenticated", sub: ids.owner, session_id }, 3600);
async function signIn() {
  const id = crypto.randomUUID();
  await back.sql("insert into auth.sessions (id, user_id) values ($1, $2)", [id, ids.owner]);
  return id;
}

/** The tables in which this sign-in finds rows, and of how many restaurants; null once it has ended. */
async function reads(session: string) {
  const client = back.client(tokenFor(session));
  const found: string[] = [];
  for (const table of MAY_READ.owner) {
    const { data, error } = await client.from(table).select("restaurant_id");
    if (error) return null;
    if (data.length) found.push(table);
    if (data.some(({ restaurant_id }) => restaurant_id !== place.id)) found.push("elsewhere");
  }
  return [...new Set(found)].sort();
}

type Copy = { person: Person; state: "open" | "unheard" | "locked" | "ended" };

async function play(seed: number) {
  const next = randomFrom(seed);
  const pick = <T>(list: readonly T[]) => list[Math.floor(next() * list.length)] as T;
  const copies = new Map<string, Copy>();
  const dismissed = new Set<Person>();
  let tablet: string = await signIn();
  copies.set(tablet, { person: "owner", state: "open" });
  let name: string = crypto.randomUUID();
  /** The sign-in of which the tablet hasn't heard, and whether its thief has used it. */
  let unheard: { id: string; isUsed: boolean } | undefined;
  const story: string[] = [];

  const enter = async (token: string, person: Person, next_id: string) => {
    const answer = await back.backend.fetch(
      new Request("http://backend.test/auth/v1/token?grant_type=staff_pin", {
        method: "POST",
        headers: { authorization: `Bearer ${tokenFor(token)}` },
        body: JSON.stringify({ restaurant_id: place.id, pin: PINS[person], next_id }),
      }),
    );
    const { session } = (await answer.json()) as { session?: Session };
    return session?.refresh_token.split(".")[0];
  };

  for (let step = 0; step < STEPS; step++) {
    const person = pick(["owner", "manager", "waiter"] as const);
    const deed = pick([
      "enter",
      "enter",
      "enter",
      "lose",
      "lose",
      "lock",
      "dismiss",
      "steal",
      "replay",
    ]);
    story.push(`${person} ${deed}`);
    const told = `story ${seed}: ${story.join(", ")}`;
    if (deed === "enter" || deed === "lose") {
      // Whoever left the team has tried his PIN: nobody waits for that here.
      await back.sql("delete from staff_pin_failures");
      const given = await enter(tablet, person, name);
      if (dismissed.has(person)) expect(given, told).toBeUndefined();
      else if (unheard?.isUsed) {
        // Somebody else has begun with the answer that got lost: only the password leads back.
        expect(given, told).toBeUndefined();
        tablet = await signIn();
        name = crypto.randomUUID();
        unheard = undefined;
        copies.set(tablet, { person: "owner", state: "open" });
      } else {
        expect(given, told).toBeDefined();
        const id = given as string;
        if (unheard) {
          const isSame = copies.get(unheard.id)?.person === person;
          expect(id === unheard.id, told).toBe(isSame);
          if (!isSame) copies.set(unheard.id, { person, state: "ended" });
        }
        copies.set(tablet, { person, state: "locked" });
        copies.set(id, { person, state: deed === "lose" ? "unheard" : "open" });
        unheard = deed === "lose" ? { id, isUsed: false } : undefined;
        if (deed === "enter") {
          tablet = id;
          name = crypto.randomUUID();
          // The page begins with it.
          expect(await reads(id), told).not.toBeNull();
        }
      }
    } else if (deed === "lock") {
      const args = { p_locked_user: { id: ids[person], restaurant_id: place.id } };
      await back.client(tokenFor(tablet)).rpc("lock_terminal", args).throwOnError();
      const current = copies.get(tablet) as Copy;
      copies.set(tablet, { ...current, state: "locked" });
    } else if (deed === "dismiss" && person !== "owner") {
      const isBack = dismissed.delete(person);
      if (!isBack) dismissed.add(person);
      // Or his account is banned, and his place on the team stays.
      const isBanned = !isBack && pick([true, false]);
      await back.sql(
        "update memberships set active = $3 where user_id = $1 and restaurant_id = $2",
        [ids[person], place.id, isBack || isBanned],
      );
      const ban = "update auth.users set banned_until = $2 where id = $1";
      await back.sql(ban, [ids[person], isBanned ? "2999-01-01" : null]);
    } else if (deed === "steal" && unheard) {
      unheard.isUsed = true;
      const thief = copies.get(unheard.id) as Copy;
      copies.set(unheard.id, { ...thief, state: "open" });
    } else if (deed === "replay") {
      // Who has kept an older sign-in, and what the page called the next one, gets nothing by his PIN.
      for (const [old, { state }] of copies) {
        if (old !== tablet && state === "locked") {
          expect(await enter(old, person, crypto.randomUUID()), told).toBeUndefined();
        }
      }
    }
    for (const [id, { person: whose, state }] of copies) {
      // To look would be to use it.
      if (state === "unheard") continue;
      const isOwn = whose === "owner";
      const both = dismissed.has(whose) ? [] : MAY_READ[whose];
      const expected = { open: isOwn ? ["elsewhere", ...both] : both, locked: [], ended: null }[
        state
      ];
      expect(await reads(id), `${told}; the copy of ${whose}, ${state}`).toEqual(expected);
    }
  }
  await back.sql("update memberships set active = true");
  await back.sql("update auth.users set banned_until = null");
}

function randomFrom(seed: number) {
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}

test("whatever happens at a shared till, nobody's copy of it shows more than he may see", async () => {
  for (let seed = 1; seed <= STORIES; seed++) await play(seed * 7919);
});
