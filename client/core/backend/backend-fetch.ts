type AccessToken = (refused?: string) => Promise<string | undefined>;

/**
 * The `fetch` of a signed-in client. A back end that was set up anew refuses tokens which by their own date
 * are still good; the request then asks once more with a fresh one, or the sign-in ends.
 */
export function createBackendFetch(accessToken: AccessToken): typeof fetch {
  return async (input, init) => {
    const response = await fetch(input, init);
    if (response.status !== 401 || String(input).includes("/auth/v1/")) return response;

    const headers = new Headers(init?.headers);
    const refused = headers.get("authorization")?.replace("Bearer ", "");
    if (!refused || refused !== (await accessToken())) return response;
    const fresh = await accessToken(refused);
    if (!fresh || fresh === refused) return response;
    headers.set("authorization", `Bearer ${fresh}`);
    return fetch(input, { ...init, headers });
  };
}
