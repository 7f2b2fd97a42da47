/*
 * Drives the account routes through supabase-js, with `backend.fetch` in place of the network, so
 * that client and server are tried together. One database serves the whole run; before each test
 * its accounts and counted attempts are emptied, and a new back end gets one confirmed account,
 * Anna's. The clients made by `open` read `backend` and `address` anew at each request, so a test
 * that reassigns them moves clients that exist already. Because of this shared state the tests
 * have to run one after another.
 */
import { createClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { type Backend, createBackend } from "../app";
import { openTestBackend, type TestBackend } from "../testing";
import { createTokens } from "../tokens";
import type { Mail } from "./recovery";

const BASE = "http://pos.test";
/**
 * Secret and issuer must equal those given to `createBackend` below; otherwise the back end would
 * refuse the keys signed here, and `verify` its session tokens.
 */
const tokens = createTokens("a secret", "live");
const key = (role: string) => tokens.sign({ role }, 3600);

let host: TestBackend;
let backend: Backend;
let mails: Mail[];
/**
 * The sender's address as the back end is told it; sign-in attempts are counted by it.
 */
let address: string;
/**
 * Set within a test, because the table of ways to end a session is built before any session
 * exists.
 */
let stolen: Awaited<ReturnType<typeof signIn>>;

beforeAll(async () => {
  host = await openTestBackend();
});
afterAll(() => host.close());

beforeEach(async () => {
  await host.sql("delete from auth.users");
  // Attempts are counted in the database, so a new back end alone would not forget the guesses of
  // the test before.
  await host.sql("truncate auth.attempts");
  mails = [];
  address = "10.0.0.1";
  backend = createBackend({
    database: host.database,
    jwtSecret: "a secret",
    issuer: "live",
    accounts: {
      appUrl: "https://pos.example",
      mail: { send: async (mail) => void mails.push(mail), backendUrl: BASE },
    },
  });
  // The address is given with a capital, while the tests sign in with small letters and expect
  // these in the token.
  const { error } = await open(key("service_role")).auth.admin.createUser({
    email: "Anna@dizodad.local",
    password: "correct horse",
    email_confirm: true,
    user_metadata: { name: "Anna" },
  });
  expect(error).toBeNull();
});

/** A browser of its own: supabase-js with a cookie jar. */
function open(apiKey = key("anon")) {
  // The jar lives as long as the client: a second request from it shows the device cookie of its
  // first sign-in, while another `open()` is a browser that nobody has signed in on.
  const cookies = new Map<string, string>();
  return createClient(BASE, apiKey, {
    auth: { persistSession: false, autoRefreshToken: false },
    global: {
      fetch: async (input, init) => {
        const request = new Request(input, init);
        request.headers.set("cookie", [...cookies].map((pair) => pair.join("=")).join("; "));
        const response = await backend.fetch(request, { address });
        for (const cookie of response.headers.getSetCookie()) {
          // What follows the first semicolon are attributes such as `HttpOnly`, which a browser
          // doesn't send back.
          const [name = "", value = ""] = cookie.split(";")[0]?.split("=") ?? [];
          cookies.set(name, value);
        }
        return response;
      },
    },
  }) as ReturnType<typeof createClient>;
}

/**
 * Throws the client's error instead of returning it, so that callers can expect a rejection or
 * read its `status`, such as 400 for a wrong password and 429 for too many.
 */
async function signIn(client = open(), password = "correct horse") {
  const email = "anna@dizodad.local";
  const { data, error } = await client.auth.signInWithPassword({ email, password });
  if (error) throw error;
  return data.session;
}

test("signs in, reads and changes the own account, and signs out", async () => {
  const client = open();
  const session = await signIn(client);
  expect(tokens.verify(session.access_token)).toMatchObject({
    role: "authenticated",
    sub: session.user.id,
    email: "anna@dizodad.local",
    user_metadata: { name: "Anna" },
  });

  // `app_metadata` and `role` would raise a person's rights. The route passes on password, phone
  // and data alone, so both must be dropped without an error.
  const change = {
    data: { name: null, phone: "1" },
    current_password: "correct horse",
    app_metadata: { admin: true },
    role: "service_role",
  };
  expect((await client.auth.updateUser(change)).error).toBeNull();
  const { data } = await client.auth.getUser();
  expect(data.user).toMatchObject({ user_metadata: { phone: "1" }, role: "authenticated" });
  expect(data.user?.app_metadata).not.toHaveProperty("admin");
  // Who owns an address is invited by it.
  const claim = await client.auth.updateUser({
    email: "owner@elsewhere.test",
    data: { name: "B" },
  });
  expect(claim.error).toMatchObject({ status: 422, message: /administrator/ });
  // The refused request also carried a new name. Nothing of it may have been stored, not even the
  // part that would be allowed by itself.
  expect((await client.auth.getUser()).data.user).toEqual(data.user);

  await client.auth.signOut({ scope: "local" });
  // The token is handed over because the client has forgotten its session. It has not expired yet,
  // so what makes it worthless is the closed session; auth-js turns the code `session_not_found`
  // into this error.
  expect((await client.auth.getUser(session.access_token)).error?.name).toBe(
    "AuthSessionMissingError",
  );
});

test("a tablet whose clock is hours ahead of ours stays signed in without asking again and again", async () => {
  // Only `Date` is replaced. Timers stay real, since the back end waits for one while it signs
  // somebody in.
  vi.useFakeTimers({ toFake: ["Date"] });
  const ourTime = Date.now();
  const theirTime = ourTime + 3 * 3_600_000;
  const asked: string[] = [];
  const tablet: ReturnType<typeof open> = createClient(BASE, key("anon"), {
    auth: { persistSession: false, autoRefreshToken: false },
    global: {
      fetch: async (input, init) => {
        const request = new Request(input, init);
        asked.push(request.url);
        // Client and server share one process and so one clock: it shows our time while the server
        // answers and the tablet's time before and after.
        vi.setSystemTime(ourTime);
        const response = await backend.fetch(request, { address });
        vi.setSystemTime(theirTime);
        return response;
      },
    },
  });
  vi.setSystemTime(theirTime);
  const signedIn = await signIn(tablet);
  for (let read = 0; read < 3; read++) {
    const { data } = await tablet.auth.getSession();
    expect(data.session?.access_token).toBe(signedIn.access_token);
  }
  // The one request is the sign-in. If the client took its token for expired, each `getSession`
  // could add a refresh.
  expect(asked.length).toBe(1);
  vi.useRealTimers();
});

// A difference in text, status or code would tell a stranger which addresses have an account.
test("answers a wrong password and an unknown account alike", async () => {
  for (const email of ["anna@dizodad.local", "nobody@dizodad.local"]) {
    const { error } = await open().auth.signInWithPassword({ email, password: "wrong" });
    expect(error).toMatchObject({
      message: "Invalid login credentials",
      status: 400,
      code: "invalid_credentials",
    });
  }
});

test("a refresh token works once, except that the last one gives its successor again", async () => {
  const client = open();
  const first = await signIn(client);
  const refresh = (session: { refresh_token: string } | null) =>
    open().auth.refreshSession({ refresh_token: session?.refresh_token ?? "" });

  // Two tabs may refresh with the same token at the same moment. Both must end up with one
  // successor, or one of them would be signed out.
  const [tab, otherTab] = await Promise.all([refresh(first), refresh(first)]);
  expect(tab.data.session?.refresh_token).toBe(otherTab.data.session?.refresh_token);
  const third = await refresh(tab.data.session);
  expect(third.error).toBeNull();

  // By now `first` is two steps behind: its successor has been exchanged for `third`. So it no
  // longer counts as a tab that came late, but as a token used again.
  expect((await refresh(first)).error?.code).toBe("refresh_token_already_used");
  // The thief's attempt ended the session for the owner as well.
  expect((await refresh(third.data.session)).error?.code).toBe("refresh_token_not_found");

  // The middle part is replaced while the old seal stays. Such a token must count as unknown and
  // not as used again.
  const [id, , seal] = (await signIn()).refresh_token.split(".");
  expect((await refresh({ refresh_token: `${id}.5.${seal}` })).error?.code).toBe(
    "refresh_token_not_found",
  );
});

test.each([
  { scope: "local", open: [false, true, true] },
  { scope: "others", open: [true, false, false] },
  { scope: "global", open: [false, false, false] },
] as const)("signing out with scope $scope", async ({ scope, open: expected }) => {
  const client = open();
  // The first session is the one that signs out, and `open` in the table follows this order: with
  // `others`, it alone remains. Whether a session is open is seen by refreshing it.
  const sessions = [await signIn(client), await signIn(), await signIn()];
  await client.auth.signOut({ scope });
  const answers = await Promise.all(
    sessions.map(({ refresh_token }) => open().auth.refreshSession({ refresh_token })),
  );
  expect(answers.map(({ error }) => !error)).toEqual(expected);
});

test.each([
  { end: "a sign-out on all devices", by: () => open().auth.admin.signOut(stolen.access_token) },
  {
    end: "a new password",
    // A password change closes all sessions but the one that makes it. The owner therefore signs
    // in anew, which leaves the stolen session among the others.
    by: async () => {
      const owner = open();
      await signIn(owner);
      await owner.auth.updateUser({
        password: "battery staple",
        current_password: "correct horse",
      });
    },
  },
  {
    end: "a ban",
    by: () =>
      open(key("service_role")).auth.admin.updateUserById(stolen.user.id, { ban_duration: "24h" }),
  },
])("$end stops a stolen token at once", async ({ by }) => {
  stolen = await signIn();
  // With `accessToken` the client sends the given token as it is, without a sign-in or refresh of
  // its own.
  const thief = createClient(BASE, key("anon"), {
    accessToken: async () => stolen.access_token,
    global: { fetch: (input, init) => backend.fetch(new Request(input, init)) },
  });
  const rows = () => thief.from("profiles").select("id");
  const files = () => thief.storage.from("menu-media").list();
  // Without this success beforehand, the refusals below could have another cause than the end of
  // the session.
  expect((await rows()).data).toHaveLength(1);
  expect((await files()).error).toBeNull();
  await by();
  // The token itself is still valid by signature and time, so tables and files must both look at
  // the session behind it.
  expect(await rows()).toMatchObject({ status: 401, error: { message: /sign-in has ended/ } });
  expect((await files()).error).toMatchObject({ status: 401 });
});

test("accounts are given by an administrator, not taken", async () => {
  const { error } = await open().auth.signUp({ email: "eve@example.com", password: "123456" });
  expect(error?.code).toBe("signup_disabled");
});

// One token expires the moment it is signed; the other comes from an environment with the same
// secret, so that the issuer alone gives it away.
test("an expired or foreign access token opens nothing", async () => {
  const { user, access_token } = await signIn();
  const claims = tokens.verify(access_token);
  const demo = createTokens("a secret", "demo");
  for (const token of [tokens.sign(claims, 0), demo.sign(claims, 60)]) {
    const { error } = await open().auth.getUser(token);
    expect(error).toMatchObject({ status: 403, code: "bad_jwt" });
  }
  const { error } = await open().auth.admin.deleteUser(user.id);
  expect(error?.code).toBe("not_admin");
});

test("a banned person can neither sign in nor refresh, until the ban is lifted", async () => {
  const admin = open(key("service_role")).auth.admin;
  const session = await signIn();
  await admin.updateUserById(session.user.id, { ban_duration: "24h" });
  await expect(signIn()).rejects.toThrow("User is banned");
  expect((await open().auth.refreshSession(session)).error?.code).toBe("user_banned");

  await admin.updateUserById(session.user.id, { ban_duration: "none" });
  // The very token that was refused during the ban works again: a refusal must neither use it up
  // nor close the session.
  expect((await open().auth.refreshSession(session)).error).toBeNull();
});

test("guessing is stopped for strangers while the staff's own tablets go on", async () => {
  const tablet = open();
  await signIn(tablet);

  // A stranger has 10 attempts on one account from one address, so 2 of 12 get 429. These are
  // counted before the password is compared, which is why the right password is refused next as
  // well.
  const guesses = Array.from({ length: 12 }, () => signIn(open(), "guess").catch((e) => e.status));
  expect((await Promise.all(guesses)).filter((status) => status === 429)).toHaveLength(2);
  await expect(signIn()).rejects.toThrow(/Too many sign-in attempts\. Please wait 2 minutes/);

  // The tablet's cookie knows the account, so its attempts are counted under the device and not
  // under the address that the guesser has used up.
  await signIn(tablet);
  address = "10.0.0.2";
  await signIn();
});

// The hosts take turns, six guesses each. Counted apart, neither would reach the limit of 10;
// counted together, the last 2 of 12 are refused.
test("hosts before one database count a guesser together", async () => {
  const one = backend;
  const other = createBackend({ database: host.database, jwtSecret: "a secret", issuer: "live" });
  const answers = [];
  for (let guess = 0; guess < 12; guess++) {
    backend = guess % 2 ? one : other;
    answers.push(await signIn(open(), "guess").catch(({ status }) => status));
  }
  expect(answers.filter((status) => status === 429)).toHaveLength(2);
});

test("guesses from many places leave the owner's new device its few attempts", async () => {
  const guess = () => signIn(open(), "guess").catch((error) => error.status);
  // Six places with ten guesses each bring the account to its 50 wrong passwords. From then on a
  // place that is new to it has 3 attempts instead of 10.
  for (let place = 1; place <= 6; place++) {
    address = `10.1.0.${place}`;
    await Promise.all(Array.from({ length: 10 }, guess));
  }
  address = "10.1.0.11";
  const answers = await Promise.all(Array.from({ length: 5 }, guess));
  // Of five guesses, three reach the password and two are refused.
  expect(answers.sort()).toEqual([400, 400, 400, 429, 429]);

  // Another place has three attempts of its own: one goes to a wrong guess, and the second, with
  // the right password, still gets in.
  address = "10.0.0.2";
  expect(await guess()).toBe(400);
  await signIn();
});

test("a crowd of guessers leaves others their turn at the database", async () => {
  const guesses = Array.from({ length: 10 }, () => signIn(open(), "guess").catch(() => {}));
  const crowd = Promise.all(guesses).then(() => "crowd");
  // They have all arrived when the order comes.
  await new Promise((resolve) => setTimeout(resolve, 50));
  const order = host.sql("select 1").then(() => "order");
  // Strangers' passwords are compared one after another with a pause before each, so a query that
  // comes later is served before the whole crowd is done.
  expect(await Promise.race([crowd, order])).toBe("order");
  await crowd;
});

test("a crowd of guessers from many places doesn't stand before the staff's own tablet", async () => {
  const tablet = open();
  await signIn(tablet);
  const guess = { method: "POST", body: '{"email":"anna@dizodad.local","password":"guess"}' };
  let answered = 0;
  // Each guess has its own address, so the queue for a single address holds none of them back.
  // What does is the queue for all strangers, and the tablet, known by its cookie, stands in a
  // different one.
  const crowd = Array.from({ length: 20 }, async (_, place) => {
    const request = new Request(`${BASE}/auth/v1/token?grant_type=password`, guess);
    await backend.fetch(request, { address: `10.1.0.${place}` });
    answered++;
  });
  await signIn(tablet);
  expect(answered).toBeLessThan(10);
  await Promise.all(crowd);
});

test("who finds a till open writes nothing into the account, and its person nothing that would lock him out", async () => {
  const client = open();
  await signIn(client);
  const change = async (more: object) => (await client.auth.updateUser(more)).error?.code;
  // A session alone isn't enough even for a preference or a phone number: the present password
  // must come along.
  for (const more of [{ data: { contact_email: "thief@evil.test" } }, { phone: "1" }]) {
    expect(await change(more)).toBe("reauthentication_needed");
  }
  const current_password = "correct horse";
  const long = { data: { note: "x".repeat(9000) }, current_password };
  expect(await change(long)).toBe("validation_failed");
  // Had the note been stored, its 9000 letters alone would take 12,000 in the base64 of the token.
  // The refusal must undo the change, too.
  expect((await signIn()).access_token.length).toBeLessThan(8000);
});

test("nobody chooses a new password without the present one, however he has come to the till", async () => {
  const client = open();
  await signIn(client);
  const change = async (current_password?: string) =>
    (await client.auth.updateUser({ password: "battery staple", current_password })).error?.code;
  // A missing password is refused without being counted, so the ten guesses that follow are all
  // still compared.
  expect(await change()).toBe("reauthentication_needed");
  for (let n = 0; n < 10; n++) expect(await change(`guess ${n}`)).toBe("invalid_credentials");
  // The eleventh attempt is refused although it is right, since the limit is checked first.
  // Emptying the table then stands for the wait.
  expect(await change("correct horse")).toBe("over_request_rate_limit");
  await host.sql("delete from auth.attempts");
  expect(await change("correct horse")).toBeUndefined();
  await signIn(open(), "battery staple");
});

test("a mailed link leads to a new password, once, and back to our own pages only", async () => {
  const stolen = await signIn();
  const redirectTo = "https://evil.example/login";
  for (const email of ["anna@dizodad.local", "nobody@dizodad.local"]) {
    expect((await open().auth.resetPasswordForEmail(email, { redirectTo })).error).toBeNull();
  }
  // The unknown address got the same answer but no mail. The route doesn't wait for `send`; the
  // list is filled nonetheless, because this `send` adds the mail as soon as it is called.
  expect(mails.map(({ to }) => to)).toEqual(["anna@dizodad.local"]);
  const link = mails[0]?.text.match(/http\S+/)?.[0] ?? "";

  // Mail programs look at links in advance. If HEAD used the token up, the visit below would find
  // it expired.
  expect((await backend.fetch(new Request(link, { method: "HEAD" }))).status).toBe(200);
  const visit = async () => {
    // The redirect isn't followed here: its address is read, and the session or the error is taken
    // from the part after `#`.
    const { origin, hash } = new URL(
      (await backend.fetch(new Request(link))).headers.get("location") ?? "",
    );
    return { origin, answer: Object.fromEntries(new URLSearchParams(hash.slice(1))) };
  };
  const { origin, answer } = await visit();
  expect(origin).toBe("https://pos.example");
  expect((await visit()).answer.error_code).toBe("otp_expired");

  const client = open();
  const { access_token = "", refresh_token = "" } = answer;
  await client.auth.setSession({ access_token, refresh_token });
  // The page may have been open for long.
  await client.auth.refreshSession();
  // The session must count as opened by mail even after the refresh, or this would ask for the
  // present password instead of finding the new one weak.
  expect((await client.auth.updateUser({ password: "short" })).error?.code).toBe("weak_password");
  expect((await client.auth.updateUser({ password: "battery staple" })).error).toBeNull();
  // The first change takes the mark of the mail from the session, so a second one needs the
  // present password like any other.
  expect((await client.auth.updateUser({ password: "another one" })).error).toBeTruthy();
  await expect(signIn()).rejects.toThrow("Invalid login credentials");
  await signIn(open(), "battery staple");
  expect((await open().auth.refreshSession(stolen)).error?.code).toBe("refresh_token_not_found");
});

test("whoever only thought that he had forgotten his password may choose it again", async () => {
  await open().auth.resetPasswordForEmail("anna@dizodad.local");
  const answer = await backend.fetch(new Request(mails[0]?.text.match(/http\S+/)?.[0] ?? ""));
  const opened = new URLSearchParams(new URL(answer.headers.get("location") ?? "").hash.slice(1));
  const client = open();
  await client.auth.setSession({
    access_token: opened.get("access_token") ?? "",
    refresh_token: opened.get("refresh_token") ?? "",
  });
  // The present password is refused only where `public.typed_passwords` says that somebody else
  // typed it, which isn't expected for Anna here.
  expect((await client.auth.updateUser({ password: "correct horse" })).error).toBeNull();
  await signIn(open(), "correct horse");
});

test("a mailed link expires after an hour", async () => {
  await open().auth.resetPasswordForEmail("anna@dizodad.local");
  // Moves the sending 61 minutes back, just past the hour, instead of waiting.
  await host.sql("update auth.users set recovery_sent_at = now() - interval '61 minutes'");
  const answer = await backend.fetch(new Request(mails[0]?.text.match(/http\S+/)?.[0] ?? ""));
  expect(answer.headers.get("location")).toContain("error_code=otp_expired");
});

test("an administrator lists, changes and deletes accounts", async () => {
  const { admin } = open(key("service_role")).auth;
  const duplicate = await admin.createUser({ email: "anna@dizodad.local", password: "123456" });
  expect(duplicate.error?.code).toBe("email_exists");
  // Made without `email_confirm`, so the account exists, but even its right password doesn't open
  // it.
  const { data } = await admin.createUser({ email: "ben@dizodad.local", password: "123456" });
  await expect(
    open().auth.signInWithPassword({ email: "ben@dizodad.local", password: "123456" }),
  ).resolves.toMatchObject({ error: { code: "email_not_confirmed" } });

  const list = await admin.listUsers({ page: 1, perPage: 1 });
  // Two accounts at one a page make two pages. The client reads these numbers from the
  // `x-total-count` and `link` headers, so their form matters. Ben, who was added last, is
  // expected first.
  expect(list.data).toMatchObject({ total: 2, lastPage: 2, nextPage: 2 });
  expect(list.data.users.map(({ email }) => email)).toEqual(["ben@dizodad.local"]);

  await admin.deleteUser(data.user?.id ?? "");
  expect((await admin.getUserById(data.user?.id ?? "")).error?.status).toBe(404);
});
