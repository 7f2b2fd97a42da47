/*
 * Finds, creates, changes and removes accounts in `auth.users`, and gives them back in the JSON
 * form that `USER` builds as column `user`. That expression reads from an alias `u`, so a
 * statement that includes it has to call its table or CTE so. Address, password and ban length are
 * checked before the SQL runs: a bad value throws an `AuthError`, and one that wasn't named stays
 * undefined and reaches the statement as null. Nothing is kept between calls; the caller's `query`
 * decides which transaction the work belongs to.
 */
import type { Query, Row } from "../database";
import { AuthError } from "./error";

export type User = {
  id: string;
  email: string;
  app_metadata: Row;
  user_metadata: Row;
  [field: string]: unknown;
};

/** What a caller may say about an account, in the names that auth-js sends. */
export type UserChanges = {
  email?: string;
  password?: string;
  /** Only with this does somebody change his own. */
  current_password?: string;
  phone?: string;
  /** The signed-in person's own changes come as `data`, an administrator's as `user_metadata`. */
  data?: Row;
  user_metadata?: Row;
  app_metadata?: Row;
  email_confirm?: boolean;
  /**
   * Number and unit pairs such as "1h30m", counted from now, or "none".
   */
  ban_duration?: string;
};

/** The row `u` of `auth.users` as auth-js knows a user. */
export const USER = `jsonb_build_object(
  'id', u.id, 'aud', 'authenticated', 'role', coalesce(nullif(u.role, ''), 'authenticated'),
  'email', coalesce(u.email, ''), 'phone', coalesce(u.phone, ''),
  'email_confirmed_at', u.email_confirmed_at, 'confirmed_at', u.email_confirmed_at,
  'last_sign_in_at', u.last_sign_in_at, 'recovery_sent_at', u.recovery_sent_at,
  'banned_until', u.banned_until, 'is_anonymous', false, 'identities', '[]'::jsonb,
  'app_metadata', u.raw_app_meta_data, 'user_metadata', u.raw_user_meta_data,
  'created_at', u.created_at, 'updated_at', u.updated_at
) as "user"`;

// Cost 10, as Supabase has it. PostgreSQL does the hashing: a server of its own then leaves this process free.
const HASH = (password: string) => `extensions.crypt(${password}, extensions.gen_salt('bf', 10))`;

/**
 * Lays the changes over the column, then removes the top-level keys that the changes set to null.
 * {"a":1,"b":2} with {"b":null,"c":3} first becomes {"a":1,"b":null,"c":3}, then {"a":1,"c":3}.
 * Nested objects are replaced whole. Without the coalesce, a column that is null would stay null
 * whatever was added.
 */
const MERGE = (column: string, changes: string) =>
  `(coalesce(${column}, '{}') || ${changes}) - array(select key from jsonb_each(${changes}) where value = 'null')`;

/**
 * The id is compared as text, so a malformed one finds nobody instead of failing as a cast to uuid
 * would.
 */
export async function findUser(query: Query, id: string) {
  const { rows } = await query(
    `select ${USER} from auth.users u where id::text = $1 and deleted_at is null`,
    [id],
  );
  return rows[0]?.user as User | undefined;
}

/** The account with this address and password. An unknown address takes as long as a wrong password. */
export async function findUserByPassword(query: Query, email: string, password: string) {
  // The left join from a single empty row yields a row even for an unknown address. Its hash is
  // null then, so crypt works on the substitute salt at the same cost, and the comparison with
  // null gives null, which counts as no match. An account without a password goes the same way.
  const { rows } = await query(
    `select ${USER}, u.email_confirmed_at is not null as confirmed, u.banned_until > now() as banned,
      extensions.crypt($2, coalesce(hash, '$2a$10$......................')) = hash as matches
    from (select) one
    left join auth.users u on lower(u.email) = lower($1) and u.deleted_at is null
    -- Other programs write the same hash with another letter.
    cross join lateral (select substring(u.encrypted_password, '^\\$2[aby](\\$.{56})$')) salted (rest)
    cross join lateral (select '$2a' || rest) hashed (hash)`,
    [email, password],
  );
  const found = rows[0];
  if (!found?.matches) {
    throw new AuthError(400, "invalid_credentials", "Invalid login credentials");
  }
  // Ban and confirmation come after the password, so only somebody who knows it learns of either.
  if (found.banned) throw new AuthError(400, "user_banned", "User is banned");
  if (!found.confirmed) throw new AuthError(400, "email_not_confirmed", "Email not confirmed");
  return found.user as User;
}

/**
 * Without a password the hash is null and no password opens the account. Keys in `app_metadata`
 * win over the provider defaults, because they are merged last.
 */
export async function createUser(query: Query, changes: UserChanges) {
  const email = readEmail(changes.email);
  if (!email) throw new AuthError(422, "validation_failed", "An email address is required");
  const { rows } = await query(
    `with u as (
      insert into auth.users
        (email, encrypted_password, email_confirmed_at, phone, raw_user_meta_data, raw_app_meta_data, banned_until)
      values ($1, ${HASH("$2")}, case when $3 then now() end, $4, $5::jsonb,
        '{"provider": "email", "providers": ["email"]}'::jsonb || $6::jsonb, now() + $7::interval)
      returning *
    ), i as (
      insert into auth.identities (user_id, provider, provider_id, identity_data)
      select id, 'email', id::text, jsonb_build_object('sub', id, 'email', email) from u
    )
    select ${USER} from u`,
    [
      email,
      readPassword(changes.password) ?? null,
      changes.email_confirm === true,
      changes.phone ?? null,
      JSON.stringify(changes.user_metadata ?? changes.data ?? {}),
      JSON.stringify(changes.app_metadata ?? {}),
      readBan(changes.ban_duration) ?? null,
    ],
  );
  return rows[0]?.user as User;
}

/** Changes what `changes` names. Metadata is merged; a null takes a key away. */
export async function updateUser(query: Query, id: string, changes: UserChanges) {
  // Undefined leaves the ban alone, while null lifts it, so the statement needs two parameters:
  // "none" gives $8 true and $9 null, and now() plus null is null. For address, password and
  // phone, null simply keeps the old value. A new password also clears `recovery_token`, so a
  // recovery link still under way stops working.
  const ban = readBan(changes.ban_duration);
  const { rows } = await query(
    `update auth.users u set
      email = coalesce($2, email),
      encrypted_password = coalesce(${HASH("$3")}, encrypted_password),
      phone = coalesce($4, phone),
      email_confirmed_at = case when $5 then coalesce(email_confirmed_at, now()) else email_confirmed_at end,
      raw_user_meta_data = ${MERGE("raw_user_meta_data", "$6::jsonb")},
      raw_app_meta_data = ${MERGE("raw_app_meta_data", "$7::jsonb")},
      banned_until = case when $8 then now() + $9::interval else banned_until end,
      recovery_token = case when $3 is null then recovery_token end,
      updated_at = now()
    where id::text = $1 and deleted_at is null
    returning ${USER}`,
    [
      id,
      readEmail(changes.email) ?? null,
      readPassword(changes.password) ?? null,
      changes.phone ?? null,
      changes.email_confirm === true,
      JSON.stringify(changes.user_metadata ?? changes.data ?? {}),
      JSON.stringify(changes.app_metadata ?? {}),
      ban !== undefined,
      ban ?? null,
    ],
  );
  if (!rows[0]) throw new AuthError(404, "user_not_found", "User not found");
  return rows[0].user as User;
}

/**
 * Pages count from 1: page 3 with 50 each skips 100. The id settles the order of accounts created
 * at the same moment, or one could appear on two pages. A page past the end has no users but still
 * the total.
 */
export async function listUsers(query: Query, page: number, perPage: number) {
  const { rows } = await query(
    `select (select count(*) from auth.users where deleted_at is null)::integer as total,
      (select coalesce(jsonb_agg("user"), '[]') from (
        select ${USER} from auth.users u where deleted_at is null
        order by created_at desc, id limit $1 offset $2
      ) page) as users`,
    [perPage, (page - 1) * perPage],
  );
  return rows[0] as { total: number; users: User[] };
}

/**
 * Removes the row itself rather than setting `deleted_at`.
 */
export async function deleteUser(query: Query, id: string) {
  const { affectedRows } = await query("delete from auth.users where id::text = $1", [id]);
  if (!affectedRows) throw new AuthError(404, "user_not_found", "User not found");
}

function readEmail(email: string | undefined) {
  if (email === undefined) return undefined;
  if (!/^[^\s@]+@[^\s@]+$/.test(email) || email.length > 255) {
    throw new AuthError(400, "email_address_invalid", `Email address "${email}" is invalid`);
  }
  return email.toLowerCase();
}

/**
 * The lower limit counts string length, the upper one UTF-8 bytes: 37 times "ü" makes 74 bytes and
 * is refused.
 */
function readPassword(password: string | undefined) {
  if (password === undefined) return undefined;
  if (password.length < 6) {
    throw new AuthError(422, "weak_password", "Password should be at least 6 characters.");
  }
  // bcrypt reads no further: two long passwords with the same beginning would open the same door.
  if (new TextEncoder().encode(password).length > 72) {
    throw new AuthError(422, "weak_password", "Password cannot be longer than 72 characters");
  }
  return password;
}

/** "none" lifts a ban: the account is then banned until null. */
function readBan(duration: string | undefined) {
  if (duration === undefined) return undefined;
  if (duration === "none") return null;
  if (!/^(\d+(\.\d+)?(h|m|s))+$/.test(duration)) {
    throw new AuthError(400, "validation_failed", `Invalid format for ban duration: ${duration}`);
  }
  // Writes the units out for PostgreSQL's interval: "1h30m" becomes "1 hours 30 minutes ".
  return duration.replace(
    /[hms]/g,
    (unit) => `${{ h: " hours", m: " minutes", s: " seconds" }[unit]} `,
  );
}
