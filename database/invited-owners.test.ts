/*
 * Tests who may answer an invitation when two companies have used the same mail address for an
 * outlet's owner. Launching an outlet passes an address and a password; the helpers then act as
 * the one who typed that password or the one who opens the mail, and answer_invitation shows
 * whether the session will do. Backend and chains are shared, so the tests keep apart by address
 * and outlet code.
 */
import { createHash } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

// A head office launches an outlet for an address that isn't its partner's, and knows the password. Later the owner's true
// chain launches his store.
let back: TestBackend;
const FIRST = "Typed-by-first";
const OWN = "Chosen-by-owner";
/**
 * Filled in beforeAll; launch looks the id up when it is called.
 */
const chains: Record<"first" | "true", string> = { first: "", true: "" };

beforeAll(async () => {
  back = await openTestBackend();
  // Called for its effect: the update below needs the profile to be there.
  await back.userId("admin");
  await back.sql("update profiles set platform_role = 'platform_admin' where username = 'admin'");
  for (const name of ["first", "true"] as const) {
    const [hq] = await back.sql<{ id: string }>(
      `with client as (insert into clients (name) values ($1) returning id)
      insert into restaurants (client_id, name, account_type, franchise_code)
      select id, $1, 'franchise_company', upper($1) from client returning id`,
      [name],
    );
    chains[name] = hq?.id ?? "";
    await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
      await back.userId(`head-${name}`),
      hq?.id,
      "franchise_admin",
    ]);
  }
});
afterAll(() => back.close());

/**
 * Both chains type the same FIRST. The outlet is named after chain and code, which gives the "true
 * ONE" looked for later.
 */
async function launch(chain: keyof typeof chains, owner_email: string, code = "ONE") {
  const p_payload = {
    franchisor_id: chains[chain],
    outlet_name: `${chain} ${code}`,
    franchise_code: code,
    owner_email,
    owner_password: FIRST,
  };
  const head = await back.as(`head-${chain}`);
  const { data } = await head.rpc("provision_franchise_outlet", { p_payload }).throwOnError();
  return data as { restaurant_id: string; owner_login_email: string | null };
}
const ask = (path: string, init: RequestInit & { token?: string } = {}) =>
  back.backend.fetch(
    new Request(`http://backend.test/auth/v1/${path}`, {
      ...init,
      headers: { authorization: `Bearer ${init.token}` },
    }),
  );
/**
 * A refused sign-in gives an empty string instead of an error, so a test can check that a password
 * no longer works.
 */
async function signIn(email: string, password: string) {
  const body = JSON.stringify({ email, password });
  const answer = await ask("token?grant_type=password", { method: "POST", body });
  return ((await answer.json()) as { access_token?: string }).access_token ?? "";
}
/**
 * Without current_password the field drops out of the JSON. The session opened by password gives
 * the old one; those opened from the mail do without.
 */
const choose = async (token: string, password: string, current_password?: string) => {
  const body = JSON.stringify({ password, current_password });
  expect((await ask("user", { method: "PUT", token, body })).status).toBe(200);
};
/**
 * Undefined means that the call went through, otherwise it is the error's text.
 */
const answer = async (token: string, p_restaurant: string, p_accepts = true) => {
  const reply = { p_restaurant, p_accepts };
  return (await back.client(token).rpc("answer_invitation", reply)).error?.message;
};
/**
 * Does what a recovery mail would: the account gets the SHA-256 hash of a token made here, and the
 * link is opened with the token itself. The access token comes back behind the # of the redirect
 * address.
 */
async function openMail(email: string) {
  const token = crypto.randomUUID();
  await back.sql(
    "update auth.users set recovery_token = $2, recovery_sent_at = now() where email = $1",
    [email, createHash("sha256").update(token).digest("hex")],
  );
  const { headers } = await ask(`verify?type=recovery&token=${token}`);
  const { hash } = new URL(headers.get("location") ?? "");
  return new URLSearchParams(hash.slice(1)).get("access_token") ?? "";
}
const REFUSAL = /^Somebody else has set the password of this account/;

test("an account that another company has made waits for whoever reads its mail", async () => {
  const email = "owner@mail.test";
  expect((await launch("first", email)).owner_login_email).toBe(email);
  const store = (await launch("true", email)).restaurant_id;
  const second = (await launch("first", email, "TWO")).restaurant_id;

  // The one who has typed the password opens with it what he has invited to himself, also after changing it.
  const typed = await signIn(email, FIRST);
  // Declining is refused as well, or he could turn the store away in the owner's name.
  for (const accepts of [true, false]) {
    expect(await answer(typed, store, accepts)).toMatch(REFUSAL);
  }
  await choose(typed, "Changed-by-first", FIRST);
  expect(await answer(typed, store)).toMatch(REFUSAL);
  expect(await answer(typed, second)).toBeUndefined();

  // A link alone says who reads the mail, and leaves the other's password.
  const owner = await openMail(email);
  expect(await answer(owner, store)).toMatch(REFUSAL);
  // A password chosen in a session from the mail is what counts; the change made in the typed
  // session above left the refusal standing.
  await choose(owner, OWN);
  await back.client(owner).rpc("own_invitations").throwOnError();
  expect(await signIn(email, "Changed-by-first")).toBe("");

  // Until the first company sets another one for its partner.
  const reset = { p_restaurant: second, p_user: await idOf(email), p_password: FIRST };
  await (await back.as("head-first")).rpc("reset_staff_password", reset).throwOnError();
  expect(await answer(await signIn(email, FIRST), store)).toMatch(REFUSAL);
  const later = await openMail(email);
  await choose(later, OWN);
  await back.client(later).rpc("own_invitations").throwOnError();
  expect(await answer(await signIn(email, OWN), store)).toBeUndefined();
  const { data } = await back
    .client(await signIn(email, OWN))
    .from("restaurants")
    .select("name");
  // The account has also joined the first chain's second outlet, so the list may hold other names
  // too.
  expect(data).toContainEqual({ name: "true ONE" });
});

test("where no mail leaves, the platform gives the owner his password", async () => {
  const email = "far@mail.test";
  await launch("first", email, "FAR");
  const store = (await launch("true", email, "FAR")).restaurant_id;
  // A password given by the platform's admin lets the owner answer, where one set by a head office
  // did not.
  const given = { p_user_id: await idOf(email), p_new_password: OWN };
  await (await back.as("admin")).rpc("platform_reset_user_password", given).throwOnError();
  expect(await answer(await signIn(email, OWN), store)).toBeUndefined();
});

test("whoever is invited doesn't use up the inviter's share, nor he theirs, until they accept", async () => {
  await back.userId("loner");
  const invitation = { p_restaurant: chains.first, p_username: "loner", p_role: "waiter" };
  await (await back.as("head-first")).rpc("invite_staff", invitation).throwOnError();
  const token = await openMail("loner@test.local");
  // An open invitation leaves the token without a company. A token's claims are fixed when it is
  // issued, so the change is looked for in a new one after accepting.
  expect(back.backend.tokens.verify(token)).not.toHaveProperty("company");
  expect(await answer(token, chains.first)).toBeUndefined();
  const next = await openMail("loner@test.local");
  expect(back.backend.tokens.verify(next)).toHaveProperty("company");
});

async function idOf(email: string) {
  const [user] = await back.sql("select id from auth.users where email = $1", [email]);
  return user?.id;
}
