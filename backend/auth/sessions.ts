import { bytesToHex, randomBytes } from "@noble/hashes/utils.js";
import { isOpenSession, type Query } from "../database";
import { isEqual, type Tokens } from "../tokens";
import { AuthError } from "./error";
import { USER, type User } from "./users";

const ACCESS_SECONDS = 3600;

/**
 * Where somebody works, so that many accounts of one company have one share of what all use. Whoever invites a stranger
 * doesn't share with him, and who has made an account for him only as long as he works nowhere else.
 */
const COMPANY = `(select r.client_id from public.memberships m join public.restaurants r on r.id = m.restaurant_id
  left join public.typed_passwords t on t.user_id = m.user_id and (t.client_id = r.client_id or t.restaurant_id = r.id)
  where m.user_id = u.id and m.invited_at is null
  order by m.active desc, t.user_id is not null, m.restaurant_id limit 1) as company`;

export type Session = {
  access_token: string;
  refresh_token: string;
  token_type: "bearer";
  expires_in: number;
  user: User;
};

/** `isByMail`: a link in a mail has opened it, and no password. Pages go by that when they offer to choose a new one. */
export async function openSession(
  query: Query,
  tokens: Tokens,
  userId: string,
  { isByMail = false, id = null as string | null, terminal = null as string | null } = {},
) {
  const { rows } = await query(
    `with s as (insert into auth.sessions (id, user_id, terminal_id, is_by_mail, refreshes)
      values (coalesce($2, gen_random_uuid()), $1, $3, $4, case when $2 is null then 0 else -1 end)
      on conflict (id) do update set refreshes = -1 where sessions.refreshes = -1 and sessions.user_id = $1
      returning id, terminal_id, is_by_mail)
    update auth.users u set last_sign_in_at = now() from s where u.id = $1
    returning s.id, s.terminal_id, s.is_by_mail, ${COMPANY}, ${USER}`,
    [userId, id, terminal, isByMail],
  );
  if (!rows[0]) throw hasEnded();
  return describeSession(tokens, String(rows[0]?.id), 0, rows[0] as Signed);
}

const inOwnHands = (id: string) =>
  `not exists (select from public.terminal_locks where session_id = ${id})
    and not exists (select from public.terminal_people where session_id = ${id})`;

/**
 * Whether a sign-in's own person stands at its terminal: nobody has locked it, and no colleague has taken it over. Who
 * finds it otherwise doesn't get at the account itself.
 */
export async function isInOwnHands(query: Query, sessionId: string | undefined) {
  const { rows } = await query(`select ${inOwnHands("$1")} as free`, [sessionId ?? null]);
  return rows[0]?.free === true;
}

const hasEnded = () =>
  new AuthError(403, "session_not_found", "This sign-in has ended. Sign in again.");

export type PinEntry = {
  restaurant_id: string;
  pin: string;
  user_id: string | null;
  /**
   * What the page calls the new sign-in. When the answer got lost, the same person gets the same one again. Once somebody has
   * used it, the name opens nothing more.
   */
  next_id: string;
};

/**
 * Hands a terminal to the colleague whose PIN this is, or back to its account's own person, with a new sign-in: whoever
 * stood there before may have copied the last one, which leads nowhere else from now on. A wrong PIN is an answer, because
 * an error would undo its count.
 */
export async function takeOverByPin(
  query: Query,
  tokens: Tokens,
  caller: { sub: string; session_id?: string; terminal_id?: string },
  { restaurant_id, pin, user_id, next_id }: PinEntry,
) {
  const { rows: known } = await query(
    `select was.refreshes = 2147483647 as is_left, next.id as next,
      coalesce((select person_id from public.terminal_people where session_id = next.id), was.user_id) as its_person
    from auth.sessions was left join public.terminal_locks l on l.session_id = was.id and l.next_name = $2
      left join auth.sessions next on next.id = l.next_id and next.refreshes = -1
    where was.id = $1 for update of was`,
    [caller.session_id, next_id],
  );
  const { is_left, next, its_person } = known[0] ?? {};
  if (!known[0] || (is_left && !next)) throw hasEnded();
  const claims = JSON.stringify({ ...caller, role: "authenticated" });
  await query(
    "select set_config('request.jwt.claims', $1, true), set_config('terminal.gets_sign_in', 'yes', true)",
    [claims],
  );
  const { rows } = await query("select public.verify_staff_pin($1, $2, $3, true) as reply", [
    restaurant_id,
    pin,
    user_id,
  ]);
  const reply = rows[0]?.reply as { ok: boolean; user_id: string };
  if (!reply.ok) return { reply };
  // Whoever lets the answer to his PIN get lost may have read it: what he has isn't the next one's.
  const id = next && its_person === reply.user_id ? String(next) : bytesToHex(randomBytes(16));
  if (next && id !== next) await query("delete from auth.sessions where id = $1", [next]);
  const terminal = caller.terminal_id ?? caller.session_id;
  const session = await openSession(query, tokens, caller.sub, { id, terminal });
  await query("select public.leave_sign_in($1, $2, $3, $4)", [
    caller.session_id,
    id,
    restaurant_id,
    next_id,
  ]);
  return { reply, session };
}

/**
 * Exchanges a refresh token for a new session state.
 *
 * The token names its session and the number of the refresh that made it, sealed with the server's secret;
 * the database keeps only the number. Each token works once, with one exception: the last but one gives its successor
 * again. Two tabs may refresh at the same moment, and a tablet may lose the reply when its Wi-Fi drops. A token older than
 * that was copied: the session ends for everybody who holds it.
 */
export async function refreshSession(query: Query, tokens: Tokens, refreshToken: string) {
  const [id = "", number = "", seal = ""] = refreshToken.split(".");
  if (!isEqual(seal, tokens.mac(`refresh.${id}.${number}`))) {
    throw new AuthError(
      400,
      "refresh_token_not_found",
      "Invalid Refresh Token: Refresh Token Not Found",
    );
  }
  const { rows } = await query(
    `select s.refreshes, s.terminal_id, s.is_by_mail, u.banned_until > now() as banned, ${COMPANY}, ${USER}
    from auth.sessions s join auth.users u on u.id = s.user_id
    where s.id = $1 and u.deleted_at is null
    for update of s`,
    [id],
  );
  const session = rows[0];
  if (!session) {
    throw new AuthError(
      400,
      "refresh_token_not_found",
      "Invalid Refresh Token: Refresh Token Not Found",
    );
  }
  if (session.banned) throw new AuthError(400, "user_banned", "Invalid Refresh Token: User Banned");

  const refreshes = Number(number) + 1;
  if (Number(session.refreshes) > refreshes) {
    await query("delete from auth.sessions where id = $1", [id]);
    return "reused";
  }
  await query("update auth.sessions set refreshes = $2 where id = $1", [id, refreshes]);
  return describeSession(tokens, id, refreshes, session as Signed);
}

/** Whether a mailed link has opened this sign-in; the new password for which it was sent uses that up. */
export async function isByMail(query: Query, sessionId: string | undefined) {
  const { rows } = await query("select is_by_mail from auth.sessions where id = $1", [sessionId]);
  return rows[0]?.is_by_mail === true;
}

export async function isSessionOpen(query: Query, sessionId: string | undefined) {
  const { rows } = await query(`select ${isOpenSession("$1")} as open`, [sessionId ?? null]);
  return rows[0]?.open === true;
}

/** Those of the sessions that still stand, and whether the account's own person stands there. */
export async function openAmong(query: Query, sessionIds: string[]) {
  const { rows } = await query(
    `select id::text, ${inOwnHands("asked.id")} as is_own from unnest($1::uuid[]) asked (id)
    where ${isOpenSession("asked.id")}`,
    [sessionIds],
  );
  return new Map(rows.map(({ id, is_own }) => [id as string, is_own === true]));
}

/** Signs a person out: of this session, of all, or of all others. */
export async function closeSessions(
  query: Query,
  userId: string,
  scope: string,
  sessionId: string | undefined,
) {
  await query(
    `delete from auth.sessions where user_id::text = $1
      and case $2 when 'local' then id::text = $3 when 'others' then id::text is distinct from $3 else true end`,
    [userId, scope, sessionId ?? null],
  );
}

type Signed = {
  user: User;
  company: string | null;
  terminal_id: string | null;
  is_by_mail: boolean;
};

function describeSession(
  tokens: Tokens,
  id: string,
  refreshes: number,
  { user, company, terminal_id, is_by_mail }: Signed,
): Session {
  const name = `${id}.${refreshes}`;
  const access_token = tokens.sign(
    {
      aud: "authenticated",
      sub: user.id,
      email: user.email,
      phone: user.phone,
      app_metadata: user.app_metadata,
      user_metadata: user.user_metadata,
      role: user.role,
      aal: "aal1",
      session_id: id,
      is_anonymous: false,
      ...(terminal_id && { terminal_id }),
      ...(company && { company }),
      ...(is_by_mail && { amr: [{ method: "otp", timestamp: Math.floor(Date.now() / 1000) }] }),
    },
    ACCESS_SECONDS,
  );
  return {
    access_token,
    token_type: "bearer",
    // Without the hour of its end: devices reckon it by their own clock, which may be hours from ours.
    expires_in: ACCESS_SECONDS,
    refresh_token: `${name}.${tokens.mac(`refresh.${name}`)}`,
    user,
  };
}
