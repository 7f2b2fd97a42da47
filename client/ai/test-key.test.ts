/*
 * Checks what `testAiProviderKey` makes of different replies, with the global `fetch` replaced so
 * that no provider is really asked. `answer` installs the replies for one test and returns the
 * list of addresses asked. The test function runs after it and is judged by its result, and in the
 * relay test by the second address too.
 */
import { afterEach, expect, test, vi } from "vitest";
import { testAiProviderKey } from "./test-key";

// A stubbed global outlives its test, so it is taken back after each one.
afterEach(() => vi.unstubAllGlobals());

/**
 * An empty reply means status 200 with an empty object. `isRefused` stands for a request that
 * never gets a response.
 */
type Reply = { status?: number; json?: unknown; isRefused?: boolean };

/** Providers answer by the end of the address; our own relay is there unless it is named. */
function answer(replies: Record<string, Reply>) {
  // Returned before any request is made and filled while the test runs, so it has to be read after
  // the call under test.
  const asked: string[] = [];
  vi.stubGlobal("fetch", async (url: string) => {
    // Noted before a refusal is thrown, so that refused requests are in the list as well.
    asked.push(url);
    // An address that matches no ending gets the empty successful reply. A row therefore needs to
    // name only the request that matters to it.
    const reply = Object.entries(replies).find(([end]) => url.endsWith(end))?.[1] ?? {};
    // Browsers report a blocked or failed request as a TypeError, without any status.
    if (reply.isRefused) throw new TypeError("Failed to fetch");
    return Response.json(reply.json ?? {}, { status: reply.status });
  });
  return asked;
}

/**
 * Comes with the same status 429 as `busy`; only the message tells an empty account from a short
 * wait.
 */
const quota = { error: { message: "insufficient_quota" } };
const busy = { error: { message: "slow down" } };

// A busy OpenAI model still leaves the key fine. OpenRouter's limit of 10 with 12 used gives -2,
// so no credit is left. MiniMax sends its errors with status 200, and the code inside the body
// decides. `as const` keeps the provider names as literals, which the parameter's type needs.
test.each([
  ["gemini", { "/models?pageSize=1000": {} }, { ok: true, code: "ok" }],
  [
    "gemini",
    { "1000": { status: 400, json: [{ error: { message: "API key not valid" } }] } },
    { code: "invalid_key" },
  ],
  ["openai", { "/chat/completions": { status: 429, json: busy } }, { ok: true }],
  [
    "openai",
    { "/chat/completions": { status: 429, json: quota } },
    { code: "no_credit", billingUrl: expect.stringContaining("openai") },
  ],
  [
    "openrouter",
    { "/key": { json: { data: { limit: 10, usage: 12 } } } },
    { code: "no_credit", balance: "$0.00" },
  ],
  [
    "openrouter",
    { "/key": { json: { data: { limit_remaining: 3.5 } } } },
    { ok: true, balance: "$3.50 left" },
  ],
  [
    "minimax",
    { "task_id=0": { json: { base_resp: { status_code: 2049 } } } },
    { code: "invalid_key" },
  ],
  [
    "minimax",
    { "/chat/completions": { json: { base_resp: { status_code: 1008 } } } },
    { code: "no_credit" },
  ],
] as const)("a key of %s, where %j: %o", async (provider, replies, expected) => {
  answer(replies);
  // A new key for each row, so that no row shares one with another.
  expect(await testAiProviderKey(provider, `key-${crypto.randomUUID()}`)).toMatchObject(expected);
});

test("a provider that refuses browsers is asked through our relay, and its absence is said", async () => {
  // The relay's address ends in "%2Fmodels" and not in "/models", so the refusal hits the direct
  // request alone. The relay's address gets the plain empty reply, which is reported as a missing
  // relay.
  const asked = answer({ "/models": { isRefused: true } });
  expect(await testAiProviderKey("openai", "key-1")).toMatchObject({ code: "proxy_missing" });
  // The first address is the direct attempt. The second carries the whole target, encoded, as a
  // single query value.
  expect(asked[1]).toBe("/ai-proxy?url=https%3A%2F%2Fapi.openai.com%2Fv1%2Fmodels");
});
