export type Environment = "live" | "demo";

/**
 * Calls a server function of an environment with its public key, as any visitor may, or in the name of whoever
 * sent the `token`. `sender` is who asked for it: a flood from one place must not hold up the others.
 */
export type CallFunction = (
  environment: Environment,
  name: string,
  args: Record<string, unknown>,
  options: { signal: AbortSignal; sender?: string; token?: string },
) => Promise<Response>;

export const asEnvironment = (text: unknown): Environment => (text === "demo" ? "demo" : "live");

export const json = (status: number, body: unknown, headers?: Record<string, string>) =>
  Response.json(body, { status, headers: { "cache-control": "no-store", ...headers } });
