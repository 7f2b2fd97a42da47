/*
 * Plays random but repeatable stories about three restaurants and one waitress, and checks, while
 * somebody else knows her password, that no pay is readable outside his own company. Each story
 * keeps a model beside the database: clientOf, works, asked, paid and known change together with
 * the calls they mirror, and isBossAt judges by them what seenPlaces reads through Lena's own
 * client. The restaurants are made once and shared, so a story first deals out clients and owners
 * anew. The diary collects what happened and becomes the message of a failure.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

/**
 * KNOWN is the first seed and KNOWNS the number of seeds: KNOWN=12 with KNOWNS=1 plays story 12
 * alone, so a failed one can be repeated.
 */
const FIRST = Number(process.env.KNOWN ?? 1);
const STORIES = Array.from({ length: Number(process.env.KNOWNS ?? 5) }, (_, n) => FIRST + n);
const COMPANIES = ["North", "East", "West"];

let back: TestBackend;
let places: Awaited<ReturnType<typeof sampleRestaurant>>[];
beforeAll(async () => {
  back = await openTestBackend();
  // The stories move restaurants between clients as this account, so it needs the role before the
  // first of them begins.
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("admin"),
  ]);
  places = [];
  for (const name of COMPANIES) places.push(await sampleRestaurant(back, name));
});
afterAll(() => back.close());

/**
 * Lena works here and there, and each boss would like to read what the others pay her. Meanwhile the platform puts restaurants
 * under other clients, and some are sold. The test's own account knows who knows her password, and nothing of how the database
 * tells.
 */
test.each(STORIES)("story %i: no boss reads what another company pays", async (seed) => {
  // The same seed gives the same row of numbers. Math.imul and >>> 0 keep the state within 32
  // unsigned bits, so the quotient stays below 1 and random(3) gives 0, 1 or 2. One draw more or
  // less changes everything after it.
  let state = seed * 7_919 + 17;
  const random = (below: number) => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * below);
  };
  // Who gets a restaurant with its staff asks nobody anew, so that a change in her name would pass for hers.
  const isMoving = seed % 2 === 0;
  const diary: string[] = [];
  const username = `lena-${seed}`;
  const boss = (at: number) => places[at]?.as("manager") as ReturnType<typeof back.as>;
  const id = (at: number) => places[at]?.id as string;

  const admin = await back.as("admin");
  const clients = await back.sql<{ id: string }>(
    "insert into clients (name) select 'Client' from generate_series(1, $1) returning id",
    [COMPANIES.length],
  );
  const clientOf: string[] = [];
  const move = async (at: number, client: number) => {
    clientOf[at] = clients[client]?.id as string;
    const outlet = { p_restaurant_id: id(at), p_name: COMPANIES[at], p_account_type: "restaurant" };
    await admin
      .rpc("platform_save_outlet", { ...outlet, p_client_id: clientOf[at] })
      .throwOnError();
  };
  // The former owners lose their membership before the new one comes, whose random name no earlier
  // story has used.
  const sell = async (at: number) => {
    const owner = await back.userId(`owner-${crypto.randomUUID()}`);
    await back.sql(
      "update memberships set active = false where restaurant_id = $1 and role = 'restaurant_admin'",
      [id(at)],
    );
    await back.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
      [owner, id(at)],
    );
  };
  for (const at of COMPANIES.keys()) {
    await move(at, at);
    await sell(at);
  }

  const first = random(COMPANIES.length);
  const made = await (await boss(first))
    .rpc("create_staff", {
      ...{ p_restaurant: id(first), p_username: username, p_full_name: "Lena" },
      ...{ p_password: "Mango-4821", p_role: "waiter" },
    })
    .throwOnError();
  const lena = made.data as string;
  diary.push(`${COMPANIES[first]} makes the account`);
  // This token stays in use whatever happens to the password: seenPlaces tests what the database
  // shows her, not whether she can sign in.
  const asLena = back.client(back.backend.tokens.sign({ role: "authenticated", sub: lena }, 3600));
  /** Who knows it besides herself: where it was typed, and for which client. */
  let known: { at: number; client?: string; isSold?: boolean } | null = {
    at: first,
    client: clientOf[first],
  };
  /** One company is one boss. What was agreed with him holds where he is, until he sells. */
  const isBossAt = (at: number) =>
    known?.client === clientOf[at] ||
    (!known?.isSold && clientOf[known?.at ?? -1] === clientOf[at]);
  const seenPlaces = async () => {
    const { data } = await asLena.from("staff_pay").select("restaurant_id").throwOnError();
    const read = new Set(data.map(({ restaurant_id }) => restaurant_id));
    return [...COMPANIES.keys()].filter((at) => read.has(id(at)));
  };
  const works = new Set([first]);
  const asked = new Set<number>();
  const pays = async (at: number) => {
    const pay = { restaurant_id: id(at), user_id: lena, pay_type: "monthly", monthly_salary: 900 };
    await (await boss(at)).from("staff_pay").insert(pay).throwOnError();
  };
  await pays(first);
  const paid = new Set([first]);
  const change = () =>
    back.sql("update auth.users set encrypted_password = $2 where id = $1", [
      lena,
      `${random(1e9)}`,
    ]);
  // A refusal leaves the model as it was, so the caller can try again. paid outlives works: when
  // she returns to a place that let her go, no second pay row is inserted.
  const accept = async (at: number) => {
    const answer = { p_restaurant: id(at), p_accepts: true };
    const { error } = await asLena.rpc("answer_invitation", answer);
    if (error) return false;
    asked.delete(at);
    works.add(at);
    if (!paid.has(at)) await pays(at);
    paid.add(at);
    return true;
  };

  for (let step = 0; step < 18; step += 1) {
    const at = random(COMPANIES.length);
    const name = COMPANIES[at];
    // An event that doesn't fit the moment, such as an invitation from a place where she works
    // already, does nothing, and the check below still runs.
    const event = random(9);
    if (event === 0) {
      const reset = { p_restaurant: id(at), p_user: lena, p_password: "Known-to-boss" };
      const { error } = await (await boss(at)).rpc("reset_staff_password", reset);
      // Only a reset that went through hands the knowledge to this boss; a refused one is merely
      // written down.
      if (!error) known = { at, client: clientOf[at] };
      diary.push(`${name} sets a password: ${error?.message ?? "yes"}`);
    } else if (event < 3 && !works.has(at)) {
      const invite = { p_restaurant: id(at), p_username: username, p_role: "waiter" };
      const { error } = await (await boss(at)).rpc("invite_staff", invite);
      if (!error) asked.add(at);
      diary.push(`${name} invites: ${error?.message ?? "yes"}`);
    } else if (event === 3) {
      const [place] = asked;
      if (place === undefined) continue;
      if (!(await accept(place))) {
        await change();
        known = null;
        diary.push("Lena chooses a password");
        const hasJoined = await accept(place);
        if (!hasJoined) asked.delete(place);
      }
      diary.push(`Lena answers ${COMPANIES[place]}`);
    } else if (event === 4 && works.has(at) && works.size > 1) {
      // She keeps at least one job, so the last check has a place to look at.
      const leave = { p_restaurant: id(at), p_user: lena, p_active: false };
      await (await boss(at)).rpc("set_staff_active", leave).throwOnError();
      works.delete(at);
      diary.push(`${name} lets her go`);
    } else if (event === 5 && known && asked.size === 0 && !isMoving) {
      // He signs in as her, and tells her that the password had to be changed.
      await change();
      // known stays as it is: whoever made this change knows the new password too.
      diary.push("whoever knows it changes it");
    } else if (event === 6 && random(2)) {
      await change();
      known = null;
      diary.push("Lena chooses a password");
    } else if (event === 7 && isMoving) {
      const before = await seenPlaces();
      const client = random(clients.length);
      // If North typed the password for client 1 and now goes to client 2, isBossAt accepts the
      // places of both.
      await move(at, client);
      diary.push(`${name} goes to client ${client + 1}`);
      if (known?.at === at && !known.isSold && before.includes(at)) {
        expect(await seenPlaces(), `closed by a move:\n${diary.join("\n")}`).toContain(at);
      }
    } else if (event === 8 && isMoving) {
      await sell(at);
      // From here on isBossAt counts only the client for whom it was typed, no longer the one who
      // has the place now.
      if (known?.at === at) known.isSold = true;
      diary.push(`${name} is sold`);
    }

    if (!known) continue;
    const others = (await seenPlaces()).filter((at) => !isBossAt(at)).map((at) => COMPANIES[at]);
    expect(others, `whoever knows it reads her pay:\n${diary.join("\n")}`).toEqual([]);
  }
  // Who has just chosen one reads her pay wherever she works.
  await change();
  const read = await seenPlaces();
  expect(
    [...works].filter((at) => !read.includes(at)),
    diary.join("\n"),
  ).toEqual([]);
});
