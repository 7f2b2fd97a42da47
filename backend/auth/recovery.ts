import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, randomBytes, utf8ToBytes } from "@noble/hashes/utils.js";
import type { Query } from "../database";

export type Mail = { to: string; subject: string; text: string };

const hash = (token: string) => bytesToHex(sha256(utf8ToBytes(token)));

/** A mail with a link that works once within an hour, or nothing when nobody has this address. */
export async function writeRecoveryMail(
  query: Query,
  email: string,
  linkTo: (token: string) => string,
): Promise<Mail | undefined> {
  const token = bytesToHex(randomBytes(32));
  const { rows } = await query(
    `update auth.users set recovery_token = $2, recovery_sent_at = now()
    where lower(email) = lower($1) and deleted_at is null
    returning email`,
    [email, hash(token)],
  );
  if (!rows[0]) return undefined;
  return {
    to: String(rows[0].email),
    subject: "Reset your password",
    text: `Somebody asked to reset the password of your account.

Open this link within an hour to choose a new one:
${linkTo(token)}

If it wasn't you, ignore this mail. Your password stays as it is.`,
  };
}

/** The person whom the link was sent to; the link is used up. */
export async function redeemRecovery(query: Query, token: string) {
  const { rows } = await query(
    `update auth.users
    set recovery_token = null, email_confirmed_at = coalesce(email_confirmed_at, now())
    where recovery_token = $1 and recovery_sent_at > now() - interval '1 hour'
      and deleted_at is null and coalesce(banned_until <= now(), true)
    returning id`,
    [hash(token)],
  );
  return rows[0] && String(rows[0].id);
}
