/*
 * Checks what callers get to see when `wordLostConnection` meets a dead network, a silent one or a
 * proxy's own page. Requests for tables get an answer with status 0, others a thrown error, both
 * with the same sentence.
 */
import { createClient } from "@supabase/supabase-js";
import { expect, test, vi } from "vitest";
import { wordLostConnection } from "./lost-connection";

const SAID = "No connection. Please try again.";

const clientOn = (answer: () => Promise<Response>) =>
  createClient("http://till.example", "key", {
    auth: { persistSession: false, autoRefreshToken: false },
    global: { fetch: wordLostConnection(answer) },
  });
const fail = (error: Error) => async () => {
  throw error;
};

// The third answer does arrive, but its 502 comes without a JSON content type, which marks it as a
// proxy's.
test.each([
  ["a lost network", fail(new TypeError("Failed to fetch"))],
  ["an answer that takes too long", fail(new DOMException("timed out", "TimeoutError"))],
  ["a proxy without its server", async () => new Response("<h1>Bad Gateway", { status: 502 })],
])("%s is told in words, and known as no answer", async (_, answer) => {
  const client = clientOn(answer);
  const read = await client.from("orders").select();
  expect(read).toMatchObject({ data: null, error: { message: SAID }, status: 0 });
  await expect(client.rpc("pay_order").throwOnError()).rejects.toThrow(SAID);
});

test("nobody waits for ever on a connection that died without a word", async () => {
  const { timeout } = AbortSignal;
  // Shortens the wait of 60 seconds to 5 milliseconds. The real `timeout` was taken out
  // beforehand, as the mock would otherwise call itself.
  const soon = vi
    .spyOn(AbortSignal, "timeout")
    .mockImplementation(() => timeout.call(AbortSignal, 5));
  // Settles only by the signal that the wrapper adds, since neither call below brings one.
  const silence = wordLostConnection(
    (_, init) =>
      new Promise((_, refuse) => {
        init?.signal?.addEventListener("abort", () => refuse(init.signal?.reason));
      }),
  );
  expect((await silence("http://till.example/rest/v1/orders")).status).toBe(0);
  await expect(silence("http://till.example/auth/v1/token")).rejects.toThrow(SAID);
  soon.mockRestore();
});

test("a sign-in without a network can be tried again", async () => {
  // The address of a sign-in isn't one for tables, so the wrapper throws, and the auth client
  // turns that into its retryable error.
  const { auth } = clientOn(fail(new TypeError("Failed to fetch")));
  const { error } = await auth.signInWithPassword({ email: "anna@till.example", password: "x" });
  expect(error).toMatchObject({ name: "AuthRetryableFetchError", message: SAID });
});

test("what the server says stays as it is", async () => {
  const message = "The kitchen is closed";
  // A 503 alone would pass for a proxy's; the JSON content type shows that the server itself
  // spoke.
  const client = clientOn(async () => Response.json({ message }, { status: 503 }));
  const answer = await client.rpc("send_to_kitchen");
  expect(answer).toMatchObject({ error: { message }, status: 503 });
});
