/*
 * Puts a stub in place of the global `fetch` that accepts only the token "fresh", and tells from
 * the tokens it recorded whether a refused request was sent again.
 */
import { expect, test, vi } from "vitest";
import { createBackendFetch } from "./backend-fetch";

test("a token that the back end refuses is renewed once, and the request sent again", async () => {
  const sent: (string | null)[] = [];
  vi.stubGlobal("fetch", async (_url: string, init: RequestInit) => {
    const token = new Headers(init.headers).get("authorization");
    sent.push(token);
    return new Response(null, { status: token === "Bearer fresh" ? 200 : 401 });
  });
  // Asked without a refused token, the source gives `current`, which must equal the token sent
  // before a renewal is tried.
  const ask = (url: string, current: string, renewed?: string) =>
    createBackendFetch(async (refused) => (refused ? renewed : current))(url, {
      headers: { authorization: "Bearer old" },
    });

  expect((await ask("/rest/v1/orders", "old", "fresh")).status).toBe(200);
  expect(sent.splice(0)).toEqual(["Bearer old", "Bearer fresh"]);

  // Signed out meanwhile, or the renewal itself was refused: the refusal stands.
  expect((await ask("/rest/v1/orders", "old")).status).toBe(401);
  // Under `/auth/v1/` the 401 is handed back although a fresh token could be had.
  expect((await ask("/auth/v1/user", "old", "fresh")).status).toBe(401);
  expect(sent).toEqual(["Bearer old", "Bearer old"]);
});
