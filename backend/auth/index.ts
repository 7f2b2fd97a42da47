import { type Context, Hono } from "hono";
import { getCookie, setCookie } from "hono/cookie";
import type { Query } from "../database";
import { DISK_FULL, isDiskFull } from "../disk-full";
import { LARGEST, parseJson, readText, Unacceptable } from "../incoming";
import type { Holding } from "../memory";
import type { Share } from "../shares";
import { type Claims, InvalidToken, type Tokens, tokenOf } from "../tokens";
import { createQueues, createTurns } from "../turns";
import { DEVICE_COOKIE_SECONDS, readDevice } from "./device";
import { AuthError } from "./error";
import { type Mail, redeemRecovery, writeRecoveryMail } from "./recovery";
import {
  closeSessions,
  isByMail,
  isInOwnHands,
  isSessionOpen,
  openSession,
  type PinEntry,
  refreshSession,
  takeOverByPin,
} from "./sessions";
import { createThrottle } from "./throttle";
import {
  createUser,
  deleteUser,
  findUser,
  findUserByPassword,
  listUsers,
  type UserChanges,
  updateUser,
} from "./users";

export type AccountOptions = {
  /**
   * How password-reset mails leave, and the address that their links begin with: this back end as people reach it from
   * outside. It is a setting, because a request may lie about the host it was sent to.
   */
  mail?: {
    send(mail: Mail): Promise<void>;
    /** Whether there is a mail server at the moment; without this there always is. */
    isReady?(): Promise<boolean>;
    backendUrl: string;
  };
  /** Where people return to after a reset when their request names no page of ours. */
  appUrl?: string;
  allowSignUp?: boolean;
};

/** What the host knows about the sender of a request, and can do for him. */
export type Peer = { address?: string; write?: WriteText } | undefined;

/**
 * Answers with a text. A host may have a shorter way for that than a `Response`, whose stream costs more than all the rest
 * of a small request; what it returns then says that the answer is on its way. `holding` has room for what the client hasn't taken yet.
 */
export type WriteText = (
  text: string | null,
  init: { status: number; headers: Record<string, string> },
  holding?: Holding,
) => Response;

type Environment = { Bindings: Peer; Variables: { body: string } };

/** Each token carries it, and no server takes a request whose headers have more than 16 kB: the account would be lost. */
const LONGEST_IN_TOKEN = 4_000;

/** Accounts and sessions, as auth-js asks for them. */
export function authRoutes({
  database,
  tokens,
  mail,
  appUrl,
  allowSignUp = false,
}: AccountOptions & { database: Share; tokens: Tokens }) {
  const tooManyGuesses = (what: string) => (wait: string) => {
    const message = `Too many ${what}. Please wait ${wait} and try again.`;
    return new AuthError(429, "over_request_rate_limit", message);
  };
  const signIns = createThrottle(database, "sign-in", 15, tooManyGuesses("sign-in attempts"), true);
  const mails = createThrottle(database, "mail", 60, (wait) => {
    const message = `Too many password resets were requested. Please wait ${wait} and try again.`;
    return new AuthError(429, "over_email_send_rate_limit", message);
  });
  const ownPasswords = createThrottle(
    database,
    "own password",
    15,
    tooManyGuesses("wrong passwords"),
    true,
  );
  // Anybody may knock here, and comparing a password takes the database a while. Others get their turn in between.
  const familiarTurns = createTurns();
  const strangersTurns = createTurns();
  const deviceCookie = `device-${tokens.issuer}`;

  // Even a refusal is counted in the database. However many guesses arrive, others wait for a few of them at most, and
  // who is signed in already, perhaps behind the same address, for none. Nor does a device that somebody has signed in on.
  const ofAddress = createQueues(2);
  const ofAll = createQueues(4);

  const app = new Hono<Environment>();
  app.use(async (c, next) => {
    // Whoever sends slowly, or not at all, must not hold a place meanwhile.
    c.set("body", await readText(c.req.raw, LARGEST.account));
    const { isFamiliar } = readDevice(tokens, getCookie(c, deviceCookie));
    const purpose = `${c.req.path} ${c.req.query("grant_type")} ${isFamiliar}`;
    await ofAddress(`${purpose} ${c.env?.address}`, () => ofAll(purpose, next));
  });

  app.onError((error, c) => {
    const known = describeError(error);
    // Whoever hangs up again and again would fill the log.
    if (known.status === 500 && !c.req.raw.signal.aborted) console.error("Accounts:", error);
    const { status, code, message } = known;
    return c.json({ code: status, error_code: code, msg: message }, status);
  });

  app.get("/health", (c) => c.json({ name: "GoTrue", description: "Accounts and sessions" }));

  app.get("/settings", (c) =>
    c.json({
      external: { email: true, phone: false },
      disable_signup: !allowSignUp,
      mailer_autoconfirm: true,
      phone_autoconfirm: false,
    }),
  );

  app.post("/token", async (c) => {
    const body = readBody(c);
    if (c.req.query("grant_type") === "refresh_token") {
      const session = await database.transaction((query) =>
        refreshSession(query, tokens, text(body.refresh_token)),
      );
      if (session !== "reused") return c.json(session);
      throw new AuthError(400, "refresh_token_already_used", "Invalid Refresh Token: Already Used");
    }
    if (c.req.query("grant_type") === "staff_pin") {
      const caller = requirePerson(c);
      const entry = readPinEntry(c);
      return c.json(
        await database.transaction(async (query) => {
          await requireSession(query, caller);
          return takeOverByPin(query, tokens, caller, entry);
        }),
      );
    }
    if (c.req.query("grant_type") !== "password") {
      throw new AuthError(400, "validation_failed", "Unsupported grant_type");
    }

    // No account has a longer address, and the throttle remembers it.
    const email = text(body.email).trim().toLowerCase().slice(0, 255);
    const device = readDevice(tokens, getCookie(c, deviceCookie));
    const address = c.env?.address ?? "";
    const isFamiliar = device.knows(email);
    // Strangers may not guess on one account from one place, nor on many accounts. When many places guess on one
    // account, each has a few attempts only. The account itself never closes: that would keep its owner out.
    const account = `account ${email}`;
    const limits: Record<string, number> = isFamiliar
      ? { [`device ${device.id} ${email}`]: 10 }
      : {
          [`${account} ${address}`]: 10,
          ...((await signIns.isFull(account, 50)) && { [`besieged ${account} ${address}`]: 3 }),
          [`address ${address}`]: 100,
        };
    await signIns.attempt(limits);
    let isGuess = false;
    const inTurn = isFamiliar ? familiarTurns : strangersTurns;
    const session = await inTurn(async () => {
      // The embedded database keeps this process busy: what has arrived meanwhile is heard only in a pause.
      await new Promise((resolve) => setTimeout(resolve));
      return database.transaction(async (query) => {
        const user = await findUserByPassword(query, email, text(body.password));
        return openSession(query, tokens, user.id);
      });
    })
      .catch((error) => {
        isGuess = error.code === "invalid_credentials";
        throw error;
      })
      .finally(async () => {
        // Neither a success nor a database that is away may keep anybody out.
        if (!isGuess) await signIns.forgive(limits);
        else if (!isFamiliar) await signIns.count({ [account]: 50 });
      });
    setCookie(c, deviceCookie, device.cookieAfterSignIn(email), {
      httpOnly: true,
      sameSite: "Strict",
      path: "/",
      maxAge: DEVICE_COOKIE_SECONDS,
    });
    return c.json(session);
  });

  app.post("/logout", async (c) => {
    const caller = requirePerson(c);
    const scope = c.req.query("scope") ?? "global";
    await database.transaction(async (query) => {
      // Whoever stands at somebody else's terminal signs him out there, and not at home.
      const reach = (await isInOwnHands(query, caller.session_id)) ? scope : "local";
      await closeSessions(query, caller.sub, reach, caller.session_id);
    });
    return c.body(null, 204);
  });

  app.get("/user", async (c) => {
    const caller = requirePerson(c);
    const user = await database.transaction(async (query) => {
      await requireSession(query, caller);
      return findUser(query, caller.sub);
    });
    if (!user)
      throw new AuthError(403, "user_not_found", "User from sub claim in JWT does not exist");
    return c.json(user);
  });

  app.put("/user", async (c) => {
    const caller = requirePerson(c);
    const { email, password, phone, data, current_password } = readBody(c);
    // Invitations go to whoever has an address, and nobody here confirms that it is his.
    if (email !== undefined) {
      const message = "An administrator changes the email address of an account";
      throw new AuthError(422, "validation_failed", message);
    }
    const changes = { password, phone, data };
    const isChange = Object.values(changes).some((one) => one !== undefined);
    // Colleagues see a PIN being typed: it opens the till, and not the account behind it.
    const guesses = { [`account ${caller.sub}`]: 10 };
    if (current_password !== undefined) await ownPasswords.attempt(guesses);
    const user = await database.transaction(async (query) => {
      await requireSession(query, caller);
      if (!(await isInOwnHands(query, caller.session_id))) {
        const message =
          "This terminal is locked, or a colleague has taken it over. Sign in with your password to change your account.";
        throw new AuthError(403, "not_own_terminal", message);
      }
      if (current_password !== undefined) {
        await requirePassword(query, caller.sub, current_password);
        await query("select public.note_shown_password($1)", [caller.session_id]);
      } else if (isChange && !(await isByMail(query, caller.session_id))) {
        const message = "Enter your present password, too";
        throw new AuthError(400, "reauthentication_needed", message);
      }
      if (password) await refusePresentPassword(query, caller.sub, password);
      const changed = await updateUser(query, caller.sub, changes);
      if (JSON.stringify([changed.phone, changed.user_metadata]).length > LONGEST_IN_TOKEN) {
        const message = "There is no more room in these preferences";
        throw new AuthError(422, "validation_failed", message);
      }
      if (password) {
        // Whoever had the old password is out.
        await closeSessions(query, caller.sub, "others", caller.session_id);
        await query("update auth.sessions set is_by_mail = false where id = $1", [
          caller.session_id,
        ]);
      }
      return changed;
    });
    if (current_password !== undefined) await ownPasswords.forgive(guesses);
    return c.json(user);
  });

  app.post("/signup", async (c) => {
    if (!allowSignUp && readClaims(c).role !== "service_role") {
      throw new AuthError(422, "signup_disabled", "Signups not allowed for this instance");
    }
    const { email, password = "", data } = readBody(c);
    const session = await database.transaction(async (query) => {
      const user = await createUser(query, { email, password, data, email_confirm: true });
      return openSession(query, tokens, user.id);
    });
    return c.json(session);
  });

  app.post("/recover", async (c) => {
    if (!mail || (await mail.isReady?.()) === false) {
      const message = "This server can't send mail. Ask your manager to set a new password.";
      throw new AuthError(501, "email_provider_disabled", message);
    }
    const email = text(readBody(c).email).trim().toLowerCase();
    await mails.attempt({ [`account ${email}`]: 5, [`address ${c.env?.address ?? ""}`]: 50 });
    const redirectTo = c.req.query("redirect_to") ?? "";
    const letter = await database.transaction((query) =>
      writeRecoveryMail(query, email, (token) => {
        const link = new URLSearchParams({ token, type: "recovery", redirect_to: redirectTo });
        return `${mail.backendUrl}/auth/v1/verify?${link}`;
      }),
    );
    // The answer doesn't wait for the mail: it must take as long when there is no such account.
    if (letter) {
      mail
        .send(letter)
        .catch((error) => console.error("A password-reset mail was not sent:", error));
    }
    return c.json({});
  });

  app.get("/verify", async (c) => {
    const target = findReturnPage(c.req.url, c.req.query("redirect_to"), appUrl);
    // Mail programs look at links with HEAD; only a person's visit uses the link up.
    if (c.req.method === "HEAD") return c.body(null);
    const session = await strangersTurns(() =>
      database.transaction(async (query) => {
        if (c.req.query("type") !== "recovery") return undefined;
        const userId = await redeemRecovery(query, c.req.query("token") ?? "");
        return userId && openSession(query, tokens, userId, { isByMail: true });
      }),
    );
    const outcome: Record<string, string> = session
      ? {
          access_token: session.access_token,
          expires_in: String(session.expires_in),
          refresh_token: session.refresh_token,
          token_type: "bearer",
          type: "recovery",
        }
      : {
          error: "access_denied",
          error_code: "otp_expired",
          error_description: "Email link is invalid or has expired",
        };
    target.hash = new URLSearchParams(outcome).toString();
    return c.redirect(target.toString(), 303);
  });

  app.use("/admin/*", async (c, next) => {
    if (readClaims(c).role !== "service_role") {
      throw new AuthError(403, "not_admin", "User not allowed");
    }
    await next();
  });

  app.get("/admin/users", async (c) => {
    const page = Math.max(1, Number(c.req.query("page")) || 1);
    const perPage = Math.min(1000, Math.max(1, Number(c.req.query("per_page")) || 50));
    const { total, users } = await database.transaction((query) => listUsers(query, page, perPage));
    const lastPage = Math.max(1, Math.ceil(total / perPage));
    const linkTo = (number: number, relation: string) =>
      `</admin/users?page=${number}&per_page=${perPage}>; rel="${relation}"`;
    const links = [linkTo(lastPage, "last")];
    if (page < lastPage) links.unshift(linkTo(page + 1, "next"));
    c.header("x-total-count", String(total));
    c.header("link", links.join(", "));
    return c.json({ users, aud: "authenticated" });
  });

  app.post("/admin/users", async (c) => {
    const changes = readBody(c);
    return c.json(await database.transaction((query) => createUser(query, changes)));
  });

  app.get("/admin/users/:id", async (c) => {
    const user = await database.transaction((query) => findUser(query, c.req.param("id")));
    if (!user) throw new AuthError(404, "user_not_found", "User not found");
    return c.json(user);
  });

  app.put("/admin/users/:id", async (c) => {
    const id = c.req.param("id");
    const changes = readBody(c);
    const user = await database.transaction(async (query) => {
      const changed = await updateUser(query, id, changes);
      if (changes.password) await closeSessions(query, id, "global", undefined);
      return changed;
    });
    return c.json(user);
  });

  app.delete("/admin/users/:id", async (c) => {
    await database.transaction((query) => deleteUser(query, c.req.param("id")));
    return c.json({});
  });

  function readClaims(c: Context): Claims {
    const token = tokenOf(c.req.raw.headers);
    if (!token) {
      throw new AuthError(401, "no_authorization", "This endpoint requires a Bearer token");
    }
    return tokens.verify(token);
  }

  function requirePerson(c: Context) {
    const { sub, session_id, terminal_id } = readClaims(c);
    if (!sub) throw new AuthError(403, "bad_jwt", "invalid claim: missing sub claim");
    return { sub, session_id, terminal_id };
  }

  return app;
}

async function requirePassword(query: Query, id: string, password: string) {
  const user = await findUser(query, id);
  await findUserByPassword(query, user?.email ?? "", password).catch((error) => {
    if (error.code !== "invalid_credentials") throw error;
    const message = "This is not your present password. A new one may hold already.";
    throw new AuthError(400, error.code, message);
  });
}

/**
 * Whoever has typed it for him would know it still. Who has it to himself may keep it: he has only thought that he had
 * forgotten it.
 */
async function refusePresentPassword(query: Query, id: string, password: string) {
  const typed = "select from public.typed_passwords where user_id = $1 and not is_owners";
  if ((await query(typed, [id])).rows.length === 0) return;
  const user = await findUser(query, id);
  const isPresent = await findUserByPassword(query, user?.email ?? "", password).then(
    () => true,
    () => false,
  );
  const message = "New password should be different from the old password.";
  if (isPresent) throw new AuthError(422, "same_password", message);
}

async function requireSession(
  query: Parameters<typeof isSessionOpen>[0],
  caller: { session_id?: string },
) {
  if (!(await isSessionOpen(query, caller.session_id))) {
    const message = "Session from session_id claim in JWT does not exist";
    throw new AuthError(403, "session_not_found", message);
  }
}

/** The page that a reset leads back to: one of ours, whatever the link says, because the session travels with it. */
function findReturnPage(
  requestUrl: string,
  redirectTo = "",
  appUrl = new URL("/", requestUrl).href,
) {
  const ours = [new URL(requestUrl).origin, new URL(appUrl).origin];
  if (URL.canParse(redirectTo) && ours.includes(new URL(redirectTo).origin)) {
    return new URL(redirectTo);
  }
  return new URL(appUrl);
}

type Body = UserChanges & { refresh_token?: string };

function readBody(c: Context<Environment>): Body {
  const body = parseJson(c.var.body) as Record<string, unknown> | null;
  if (typeof body !== "object" || !body) {
    throw new AuthError(400, "bad_json", "The request must be a JSON object");
  }
  for (const field of ["email", "password", "current_password", "phone", "ban_duration"]) {
    if (body[field] === null) delete body[field];
    if (body[field] !== undefined) text(body[field]);
  }
  return body;
}

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

function readPinEntry(c: Context<Environment>): PinEntry {
  const {
    restaurant_id = "",
    pin,
    user_id = null,
    next_id = "",
  } = readBody(c) as Partial<PinEntry>;
  if ([restaurant_id, next_id, user_id ?? next_id].every((id) => UUID.test(String(id)))) {
    return { restaurant_id, pin: text(pin), user_id, next_id };
  }
  throw new AuthError(400, "validation_failed", "Say whose terminal this is");
}

/** PostgreSQL knows no text with a zero character. */
function text(value: unknown) {
  if (typeof value === "string" && !value.includes("\0")) return value;
  throw new AuthError(400, "validation_failed", "The request lacks a text where one is needed");
}

function describeError(error: Error & { code?: string; detail?: string }) {
  if (error instanceof AuthError) return error;
  if (error instanceof Unacceptable) return new AuthError(error.status, "bad_json", error.message);
  if (error instanceof InvalidToken)
    return new AuthError(403, "bad_jwt", `invalid JWT: ${error.message}`);
  if (error.code === "23505" && error.message.includes("users_email_key")) {
    const message = "A user with this email address has already been registered";
    return new AuthError(422, "email_exists", message);
  }
  // A trigger of the application refuses an account in words for people.
  if (error.code === "P0001") return new AuthError(422, "validation_failed", error.message);
  if (isDiskFull(error)) return new AuthError(503, "unexpected_failure", DISK_FULL);
  return new AuthError(500, "unexpected_failure", "The accounts service failed. Try again.");
}
