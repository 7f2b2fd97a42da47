import type { Caller } from "./database";
import { outsideSetting } from "./outside";
import { type Claims, InvalidToken, type Tokens, tokenOf } from "./tokens";

/** Texts of the claims that were lately verified: a screen sends the same hundreds of times. */
const textOf = new WeakMap<Claims, string>();

/** Whom a request's statements run as; throws `InvalidToken` where the request proves nobody. */
export function readCaller(tokens: Tokens, headers: Headers, address?: string): Caller {
  const token = tokenOf(headers);
  if (!token) throw new InvalidToken("No API key found in request");
  const claims = tokens.verify(token);
  const text = textOf.get(claims) ?? JSON.stringify(claims);
  textOf.set(claims, text);
  return {
    role: claims.role,
    claims: text,
    headers: headersForSql(headers, address),
    readOnly: false,
    session: claims.session_id,
    sender: address,
  };
}

/** The only header that server functions look at: with it the host's relays prove who they are. */
const RELAY = "x-relay-hmac";

/** Names with a colon are the service's own: no header that somebody sends can have one. */
function headersForSql(headers: Headers, address?: string): string {
  const relay = headers.get(RELAY);
  return JSON.stringify({
    ...(relay && { [RELAY]: relay }),
    ...(address && { ":sender": address }),
    ":outside": outsideSetting(),
  });
}
