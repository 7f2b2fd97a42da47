import { hmac } from "@noble/hashes/hmac.js";
import { sha256 } from "@noble/hashes/sha2.js";
import { utf8ToBytes } from "@noble/hashes/utils.js";
import { base64url } from "jose";

const roles = ["anon", "authenticated", "service_role"] as const;

export type Claims = {
  role: (typeof roles)[number];
  sub?: string;
  session_id?: string;
  terminal_id?: string;
  exp?: number;
  [name: string]: unknown;
};

/** More people than an evening has; then the oldest are checked anew. */
const MOST_VERIFIED = 2000;

export type Tokens = ReturnType<typeof createTokens>;

export class InvalidToken extends Error {}

/**
 * Signs and reads the keys and tokens (HS256) of one environment.
 *
 * The demo also runs in pages that came over plain HTTP in the local network. Browsers give those no
 * `crypto.subtle`, on which JWT libraries depend, so the signature is worked out in script.
 */
export function createTokens(secret: string, issuer: string) {
  const key = utf8ToBytes(secret);
  /** A screen sends the same token hundreds of times, and working out its signature takes its while. */
  const verified = new Map<string, Claims>();
  const mac = (text: string) => base64url.encode(hmac(sha256, key, utf8ToBytes(text)));

  /** A token for this environment only, valid for so many seconds, or for good. */
  function sign(claims: Record<string, unknown>, lifetimeSeconds?: number) {
    const now = Math.floor(Date.now() / 1000);
    const exp = lifetimeSeconds && now + lifetimeSeconds;
    const payload = { ...claims, iss: issuer, iat: now, exp };
    const text = [{ alg: "HS256", typ: "JWT" }, payload]
      .map((part) => base64url.encode(JSON.stringify(part)))
      .join(".");
    return `${text}.${mac(text)}`;
  }

  function read(token: string): Record<string, unknown> {
    const end = token.lastIndexOf(".");
    const [header = "", payload = ""] = token.slice(0, Math.max(end, 0)).split(".");
    if (!isEqual(token.slice(end + 1), mac(`${header}.${payload}`)) || !payload) {
      throw new InvalidToken("JWT invalid");
    }
    const claims = JSON.parse(new TextDecoder().decode(base64url.decode(payload)));
    if (typeof claims.exp === "number" && claims.exp * 1000 <= Date.now()) {
      throw new InvalidToken("JWT expired");
    }
    // Environments may share a secret and with it their keys. But somebody signed in to one of them is a stranger to the other.
    const isKey = claims.role && !claims.sub;
    if (!isKey && claims.iss !== issuer) throw new InvalidToken("JWT invalid");
    return claims;
  }

  /** The claims of an application key or access token; throws `InvalidToken` for every other text. */
  function verify(token: string): Claims {
    const known = verified.get(token);
    if (known && (known.exp ?? Number.POSITIVE_INFINITY) * 1000 > Date.now()) return known;
    const claims = read(token) as Claims;
    if (!roles.includes(claims.role)) throw new InvalidToken("JWT invalid");
    const [oldest] = verified.keys();
    if (oldest && verified.size >= MOST_VERIFIED) verified.delete(oldest);
    verified.set(token, claims);
    return claims;
  }

  return { issuer, sign, read, verify, mac };
}

/** Takes as long for a near miss as for a wild guess. */
export function isEqual(a: string, b: string) {
  let difference = a.length ^ b.length;
  for (let i = 0; i < b.length; i++) difference |= a.charCodeAt(i) ^ b.charCodeAt(i);
  return difference === 0;
}

/** The token that a request of supabase-js speaks for: the person's, else the key of the application. */
export function tokenOf(headers: Headers) {
  const [scheme, token] = (headers.get("authorization") ?? "").split(" ");
  return scheme?.toLowerCase() === "bearer" && token ? token : headers.get("apikey");
}
