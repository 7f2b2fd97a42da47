import { jwtVerify, SignJWT } from "jose";

const roles = ["anon", "authenticated", "service_role"] as const;

export type Claims = {
  role: (typeof roles)[number];
  sub?: string;
  session_id?: string;
  exp?: number;
  [name: string]: unknown;
};

export type Tokens = ReturnType<typeof createTokens>;

/**
 * Signs and reads the keys and access tokens of one environment. Environments may share a secret and
 * therefore keys, but a person signed in to one of them is a stranger to the other: `issuer` tells them apart.
 */
export function createTokens(secret: string, issuer: string) {
  const key = new TextEncoder().encode(secret);
  // A screen sends the same token with every request; checking the signature once is enough.
  const verified = new Map<string, Claims>();

  return {
    sign: (claims: Claims, lifetimeSeconds: number) =>
      new SignJWT(claims)
        .setProtectedHeader({ alg: "HS256", typ: "JWT" })
        .setIssuer(issuer)
        .setIssuedAt()
        .setExpirationTime(Math.floor(Date.now() / 1000) + lifetimeSeconds)
        .sign(key),

    /** The claims of a valid token; throws for every other text. */
    async verify(token: string): Promise<Claims> {
      const known = verified.get(token);
      if (known && (known.exp === undefined || known.exp * 1000 > Date.now())) return known;
      verified.delete(token);

      const { payload } = await jwtVerify(token, key, { algorithms: ["HS256"] });
      const claims = payload as Claims;
      if (!roles.includes(claims.role)) throw new Error("The token names no known role");
      if (claims.sub && claims.iss !== issuer) {
        throw new Error("The token belongs to another environment");
      }
      if (verified.size >= 1000) verified.clear();
      verified.set(token, claims);
      return claims;
    },
  };
}

/** The token that a request of supabase-js speaks for: the person's, else the key of the application. */
export function tokenOf(headers: Headers) {
  const [scheme, token] = (headers.get("authorization") ?? "").split(" ");
  return scheme?.toLowerCase() === "bearer" && token ? token : headers.get("apikey");
}
