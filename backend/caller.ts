import type { Caller } from "./database";
import { outsideSetting } from "./outside";
import { InvalidToken, type Tokens, tokenOf } from "./tokens";

/** Whom a request's statements run as; throws `InvalidToken` where the request proves nobody. */
export function readCaller(tokens: Tokens, headers: Headers): Caller {
  const token = tokenOf(headers);
  if (!token) throw new InvalidToken("No API key found in request");
  const claims = tokens.verify(token);
  return {
    role: claims.role,
    claims: JSON.stringify(claims),
    headers: headersForSql(headers),
    readOnly: false,
    session: claims.session_id,
  };
}

/** Server functions may look at a request's headers, but have no business with its secrets. */
function headersForSql(headers: Headers): string {
  const shown: Record<string, unknown> = {};
  headers.forEach((value, name) => {
    if (name !== "authorization" && name !== "apikey" && name !== "cookie") shown[name] = value;
  });
  return JSON.stringify({ ...shown, ":outside": outsideSetting() });
}
