/*
 * Sends requests through the AI gateway with a database behind it and a scripted provider in place
 * of the AI. Tests set `ai.stage` to choose the operator's AI, the provider's replies and the
 * clock, then look at the reply, at the requests gathered in `ai.asked` and at the rows that
 * `ai.usage()` gives. One gateway serves them all, so `beforeEach` clears what they share, and a
 * test that turns the restaurant into a demo or edits a prompt puts that back itself.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { createMemory, NoRoom } from "../../backend/memory";
import { openTestGateway, type Provider } from "./testing";

let ai: Awaited<ReturnType<typeof openTestGateway>>;
beforeAll(async () => {
  ai = await openTestGateway();
});
afterAll(() => ai.back.close());

const geminiSays = (text: string, finishReason = "STOP") => ({
  json: { candidates: [{ content: { parts: [{ text }] }, finishReason }] },
});
const chatSays = (content: string) => ({ json: { choices: [{ message: { content } }] } });

// Requests, clock, provider and the usage, quota and key tables start afresh, which `usage()[0]`
// and the counts of the quota tests rely on. The restaurant's own row stays as the last test left
// it, so its AI settings can still name a provider whose key is gone.
beforeEach(async () => {
  ai.asked.length = 0;
  ai.stage.clock = 0;
  ai.stage.managed = { provider: "gemini", key: "managed-key", model: "" };
  ai.stage.provider = () => geminiSays('{"description":"Good"}');
  await ai.back.sql("truncate ai_usage, ai_quotas, ai_keys");
});

/**
 * `more` goes into `built` and wins over what stands there, so a test can swap the prompt or add
 * files. The "!" in the trace id is there to be dropped: the reply is expected to carry "ai_1".
 */
const question = (more: object = {}) => ({
  action: "run",
  task: "menu_description",
  trace_id: "ai_!1",
  built: { system: "You write.", prompt: "Dal", json: true, ...more },
});
const photo = { mime: "image/jpeg", data: "AAAA", name: "menu.jpg" };

test("a manager's question reaches the operator's provider and is counted", async () => {
  const reply = await ai.send("manager", question({ files: [photo], maxTokens: 100 }));
  expect(reply).toEqual({
    status: 200,
    ok: true,
    text: '{"description":"Good"}',
    provider: "gemini",
    model: "gemini-3.5-flash-lite",
    trace_id: "ai_1",
  });
  const [{ url, headers, json, wait } = {} as never] = ai.asked;
  expect(url).toBe(
    "https://generativelanguage.googleapis.com/v1beta/models/gemini-3.5-flash-lite:generateContent",
  );
  expect(headers).toMatchObject({ "x-goog-api-key": "managed-key" });
  expect(wait).toBe(46_000);
  // The photo comes before the question, and the 100 tokens that were asked for have become 512,
  // so a small wish is raised before it goes out.
  expect(json).toEqual({
    systemInstruction: { parts: [{ text: "You write." }] },
    contents: [
      {
        role: "user",
        parts: [{ inline_data: { mime_type: "image/jpeg", data: "AAAA" } }, { text: "Dal" }],
      },
    ],
    generationConfig: {
      maxOutputTokens: 512,
      responseMimeType: "application/json",
      thinkingConfig: { thinkingLevel: "MINIMAL" },
    },
  });
  expect(await ai.usage()).toEqual([
    { task: "menu_description", units: 2, status: "ok", provider: "gemini" },
  ]);
});

test("who may not use AI reaches no provider", async () => {
  expect(await ai.send(null, question())).toMatchObject({ status: 401, ok: false });
  expect(await ai.send("waiter", question())).toMatchObject({
    status: 403,
    message: "Your role does not include AI tools permission.",
  });
  const stranger = { restaurant_id: crypto.randomUUID(), ...question() };
  expect(await ai.send("manager", stranger)).toMatchObject({ status: 403 });
  expect(await ai.send("manager", question(), { authorization: "Bearer forged" })).toMatchObject({
    status: 403,
  });
  expect(await ai.send("manager", { ...question(), task: "poem" })).toMatchObject({
    status: 400,
    message: "Unsupported AI task.",
  });
  expect(ai.asked).toEqual([]);
  expect(await ai.usage()).toEqual([]);
});

test("a restaurant's own key is kept encrypted, asked for by the gateway alone and used for its provider", async () => {
  // Blanks and a line break can come along when a key is pasted. They must be gone by the time the
  // key stands in the authorization header below.
  const openai = { provider: "openai", apiKey: " sk-proj-12345678 \n", model: "gpt-6.1-terra" };
  expect((await ai.save("advanced", openai)).error).toBeNull();
  // Shown with 'escape', printable bytes appear as they are, so a key that was stored in the clear
  // would be found by the search for its digits.
  const [{ settings, kept } = {} as never] = await ai.back.sql<{
    settings: { text: object; media: object };
    kept: string;
  }>(
    "select settings -> 'ai' as settings, (select encode(value, 'escape') from ai_keys) as kept from restaurants where id = $1",
    [ai.place.id],
  );
  expect(kept).not.toContain("12345678");
  expect(JSON.stringify(settings)).not.toContain("12345678");
  expect(settings.text).toMatchObject({ hasKey: true, keyHint: "••••5678" });
  expect(settings.media).toMatchObject({ hasKey: false });

  const manager = await ai.place.as("manager");
  const stolen = await manager.rpc("claim_ai_gateway_secret", {
    p_restaurant_id: ai.place.id,
    p_group: "text",
    p_relay_hmac: "0".repeat(64),
  });
  expect(stolen.error?.message).toContain("Only this installation's AI gateway");

  // What the model thought aloud is cut away, and only "{}" reaches the user. The file without a
  // name has to get one, which becomes "document.pdf".
  ai.stage.provider = () => chatSays("<think>Hm</think> {}");
  const pdf = { mime: "application/pdf", data: "JVBE", name: "" };
  const reply = await ai.send("manager", { ...question({ files: [pdf] }), mode: "advanced" });
  expect(reply).toMatchObject({ ok: true, text: "{}", provider: "openai" });
  const [{ url, headers, json } = {} as never] = ai.asked;
  expect(url).toBe("https://api.openai.com/v1/chat/completions");
  expect(headers).toMatchObject({ authorization: "Bearer sk-proj-12345678" });
  expect(json).toMatchObject({ reasoning_effort: "low", response_format: { type: "json_object" } });
  expect(json.messages[1].content[0]).toEqual({
    type: "file",
    file: { filename: "document.pdf", file_data: "data:application/pdf;base64,JVBE" },
  });

  // Another choice and back: the key is still there, without being typed again.
  await ai.save("advanced", { provider: "grok", apiKey: "" });
  // Grok was chosen without a key. The OpenAI key that is still stored must not be used in its
  // place.
  expect(await ai.send("manager", { ...question(), mode: "advanced" })).toMatchObject({
    reason: "not_configured",
  });
  expect((await ai.usage())[0]).toMatchObject({ status: "not_configured", provider: null });
  await ai.save("advanced", { provider: "openai", apiKey: "__KEEP__" });
  expect(await ai.send("manager", { ...question(), mode: "advanced" })).toMatchObject({ ok: true });
});

test("nobody but the owner changes the settings, and a key can't break out of its header", async () => {
  const args = { p_restaurant_id: ai.place.id, p_mode: "off", p_text: {}, p_media: {} };
  const refused = await (await ai.place.as("manager")).rpc("save_restaurant_ai_config", args);
  expect(refused.error?.code).toBe("42501");
  // With the line break let through, the second line could go out as a header of its own.
  const broken = await ai.save("advanced", { provider: "grok", apiKey: "xai-1\r\nx: y" });
  expect(broken.error?.message).toContain("no AI key");
});

test("settings that a page writes itself can't claim or lay open a key", async () => {
  const owner = await ai.place.as("owner");
  // Only the provider is the page's to write. The flag and the hint describe a stored key, and
  // there is none, so the database has to reset both and drop the key itself.
  const ai_ = { text: { provider: "grok", hasKey: true, keyHint: "x", apiKey: "xai-secret" } };
  await owner
    .rpc("save_restaurant_settings_deep_patch", {
      p_restaurant_id: ai.place.id,
      p_settings_patch: { ai: ai_ },
    })
    .throwOnError();
  const [{ text } = {} as never] = await ai.back.sql<{ text: unknown }>(
    "select settings #> '{ai,text}' as text from restaurants where id = $1",
    [ai.place.id],
  );
  expect(text).toMatchObject({ provider: "grok", hasKey: false, keyHint: "" });
  expect(text).not.toHaveProperty("apiKey");
});

test("the quota holds when many ask at once", async () => {
  const replies: { reason?: unknown }[] = await Promise.all(
    Array.from({ length: 70 }, () => ai.send("manager", question())),
  );
  const [{ asked, minute } = {} as never] = await ai.back.sql<{ asked: number; minute: number }>(
    "select (select count(*)::int from ai_usage) as asked, ai_units_a_minute() as minute",
  );
  const refused = replies.filter(({ reason }) => reason === "rate_limited");
  expect(ai.asked.length).toBe(replies.length - refused.length);
  expect(asked).toBe(ai.asked.length);
  // A new minute may have begun meanwhile.
  expect(asked).toBeGreaterThanOrEqual(minute);

  // With the minute emptied, only the day's limit is left to refuse. Its reason is "quota" where
  // the minute's is "rate_limited", and the status stays 200.
  await ai.back.sql("update ai_quotas set minute_units = 0, day_units = ai_units_a_day('managed')");
  expect(await ai.send("manager", question())).toMatchObject({ status: 200, reason: "quota" });
});

test("a demo has a few requests of its own, and no restaurant sends the AI a book", async () => {
  await ai.back.sql("update restaurants set is_demo = true where id = $1", [ai.place.id]);
  const replies = [];
  for (let count = 0; count < 41; count++) replies.push(await ai.send("manager", question()));
  // Put back before the expectations, or a failing one would leave a demo to the tests that
  // follow.
  await ai.back.sql("update restaurants set is_demo = false where id = $1", [ai.place.id]);
  expect(replies.filter(({ ok }) => ok)).toHaveLength(40);
  expect(replies.at(-1)).toMatchObject({ reason: "quota" });

  // 25,000 times five characters are 125,000, above the 100,000 that `checkLength` allows. The
  // text counts alike as prompt, as system text and inside a file, but the same data passes as a
  // photo.
  const book = "word ".repeat(25_000);
  const notes = { mime: "text/plain", data: btoa(book), name: "notes.txt" };
  for (const more of [{ prompt: book }, { system: book }, { files: [notes] }]) {
    expect(await ai.send("manager", question(more))).toMatchObject({ status: 400, ok: false });
  }
  const scan = { ...photo, data: btoa(book) };
  expect(await ai.send("manager", question({ files: [scan] }))).toMatchObject({ ok: true });
});

const quick = "gemini-3.5-flash-lite";
const heavy = { provider: "gemini", key: "k", model: "gemini-3.8-flash" };
/**
 * Uses up its whole wait on the staged clock, so that a timeout takes no real time.
 */
const slow: Provider = ({ seconds }) => {
  ai.stage.clock += seconds * 1000;
  return "timed out";
};
const cutOff = geminiSays('{"items":[{"name":"Dal"},{"na', "MAX_TOKENS");

// Each row lists the provider's replies in order and the wait in seconds that each request was
// given, which also fixes how many requests there are. In the second row both time out: 28 and 24
// make 52, so the second one gets less than the 30 it has elsewhere, to keep within 60. A 503 or
// 404 moves on to the quick model, a 401 ends the matter, and a 400 about thinking asks the same
// model again with 28.
test.each<{
  case: string;
  replies: (ReturnType<Provider> | Provider)[];
  ends: object;
  waits: number[];
}>([
  {
    case: "a busy model makes way for a quick one",
    replies: [{ status: 503, json: {} }, geminiSays("{}")],
    ends: { ok: true, model: quick },
    waits: [28, 30],
  },
  {
    case: "all stay within the minute",
    replies: [slow, slow],
    ends: { reason: "timeout", model: quick },
    waits: [28, 24],
  },
  {
    case: "a key that the second one refuses ends it",
    replies: [
      { status: 404, json: {} },
      { status: 401, json: {} },
    ],
    ends: { reason: "invalid_key" },
    waits: [28, 30],
  },
  {
    case: "what was refused to be told is left out",
    replies: [{ status: 400, json: { error: { message: "no thinking" } } }, geminiSays("{}")],
    ends: { ok: true, model: "gemini-3.8-flash" },
    waits: [28, 28],
  },
  {
    case: "a list that was cut off is asked for again, and kept when nobody does better",
    replies: [cutOff, { status: 503, json: {} }, { status: 503, json: {} }],
    ends: { ok: true, text: '{"items":[{"name":"Dal"},{"na' },
    waits: [28, 30, 30],
  },
  {
    case: "an empty answer is none",
    replies: [geminiSays(" "), geminiSays(""), geminiSays("")],
    ends: { ok: false, message: "The AI provider returned an empty response. Please try again." },
    waits: [28, 30],
  },
])("$case", async ({ replies, ends, waits }) => {
  ai.stage.managed = heavy;
  const [last] = replies.slice(-1);
  // The request is already in `ai.asked` when the provider is called, so the first one finds reply
  // 0. When the list runs out, the last reply is given again.
  ai.stage.provider = (asked) => {
    const next = replies[ai.asked.length - 1] ?? last;
    return typeof next === "function" ? next(asked) : (next as never);
  };
  expect(await ai.send("manager", question())).toMatchObject({ status: 200, ...ends });
  expect(ai.asked.map(({ wait }) => wait / 1000)).toEqual(waits);
});

// The status alone doesn't decide: 429 is missing credit or too many requests depending on the
// words, and 418 becomes "policy" by its text. Where the message is empty, as with 403 and 500,
// the status has to do.
test.each([
  [429, "You exceeded your current quota", "no_credit"],
  [429, "Too many requests", "rate_limited"],
  [400, "Billing is not active", "no_credit"],
  [403, "", "model_unavailable"],
  [500, "", "provider_down"],
  [418, "Blocked by safety: sk-abcdefghijkl", "policy"],
])("a provider's %i %s is %s", async (status, message, reason) => {
  ai.stage.managed = { provider: "minimax", key: "k", model: "" };
  ai.stage.provider = () => ({ status, json: [{ error: { message } }] });
  const reply = await ai.send("manager", question());
  expect(reply).toMatchObject({ ok: false, reason, provider: "minimax", trace_id: "ai_1" });
  expect((await ai.usage())[0]).toMatchObject({ status: "error", provider: "minimax" });
});

test("an operator's prompt takes the place of the task's, whose matter and form stay", async () => {
  const prompt =
    "update ai_prompts set updated_at = $1, system_prompt = $2, user_template = $3, model = $4, temperature = 0.5 where key = 'menu_description'";
  const edited = [new Date().toISOString(), "You rhyme.", "Dish: {{input}}!", "gemini-2.5-flash"];
  await ai.back.sql(prompt, edited);
  const reply = await ai.send("manager", question());
  // The row goes back before the expectations, since `beforeEach` doesn't touch this table.
  await ai.back.sql(prompt, [null, "You write.", "{{input}}", "default"]);
  expect(reply).toMatchObject({ ok: true, model: "gemini-2.5-flash" });
  // "Dal" takes the place of {{input}}. The sentence about JSON isn't the operator's: it is added
  // so that the answer keeps its form.
  expect(ai.asked[0]?.json).toMatchObject({
    systemInstruction: {
      parts: [{ text: "You rhyme. Answer with one single JSON object and nothing else." }],
    },
    contents: [{ parts: [{ text: "Dish: Dal!" }] }],
    generationConfig: { temperature: 0.5 },
  });
});

test("a demo's visitor brings a key, which nothing keeps", async () => {
  ai.stage.provider = () => chatSays("{}");
  // `demoKey` lowers the capitals in the provider's name. The header below picks the demo; without
  // it the same fields are ignored, and no key is stored to fall back on.
  const own = { mode: "advanced", demo_provider: "OpenRouter", demo_api_key: "sk-or-1234" };
  const reply = await ai.send("manager", { ...question(), ...own }, { "x-supabase-env": "demo" });
  expect(reply).toMatchObject({ ok: true, model: "openai/gpt-6.1-terra" });
  expect(ai.asked[0]?.json).toMatchObject({ temperature: 0.15 });
  // On the live back end it counts for nothing.
  expect(await ai.send("manager", { ...question(), ...own })).toMatchObject({
    reason: "not_configured",
  });
});

// In the first row the key's form is wrong for the provider; in the other two the question carries
// a photo that the chosen model can't read. All of it can be told without a request.
test.each([
  [{ provider: "gemini", key: "sk-abcdefghij", model: "" }, "invalid_key"],
  [{ provider: "gemini", key: "k", model: "gemini-2.5-flash-image" }, "vision_unsupported"],
  [{ provider: "minimax", key: "k", model: "" }, "vision_unsupported"],
])("a choice that can't work is refused before anybody is asked", async (managed, reason) => {
  ai.stage.managed = managed;
  expect(await ai.send("manager", question({ files: [photo] }))).toMatchObject({ reason });
  expect(ai.asked).toEqual([]);
});

test("everybody may ask for the status, also the page inside the Android wrapper", async () => {
  const ask = (init: RequestInit) =>
    ai.gateway(new Request("http://host/ai-gateway?action=status", init));
  const reply = await ask({ method: "POST", body: "{}" });
  expect(reply.headers.get("access-control-allow-origin")).toBe("*");
  expect(await reply.json()).toMatchObject({ managed_configured: true, provider: "gemini" });
  expect((await ask({ method: "OPTIONS" })).status).toBe(204);
});

// `most` is how many pieces of 1 KiB may be taken before the refusal: 64 for a stranger, none for
// the others, whose token or declared length is enough.
test.each<{ who: string; headers: Record<string, string>; status: number; most?: number }>([
  { who: "a stranger", headers: {}, status: 401, most: 64 },
  { who: "somebody with a made-up token", headers: { authorization: "Bearer a" }, status: 401 },
  { who: "anybody", headers: { "content-length": String(26 * 1024 * 1024) }, status: 413 },
])(
  "$who who sends 25 MB is refused before they are read",
  async ({ headers, status, most = 0 }) => {
    let taken = 0;
    const body = new ReadableStream({
      pull(controller) {
        controller.enqueue(new Uint8Array(1024));
        taken++;
      },
    });
    const init = { method: "POST", headers, body, duplex: "half" } as RequestInit;
    expect((await ai.gateway(new Request("http://host/ai-gateway", init))).status).toBe(status);
    // Five more are allowed because a stream fetches a little ahead of its reader.
    expect(taken).toBeLessThan(most + 5);
  },
);

test("all AI requests together hold only so much memory, and one sender half of it", async () => {
  const memory = createMemory(100);
  // Of 100, a sender may hold 50: "a" has 40, and 20 more would make 60. The refused 20 aren't
  // counted, so "b" brings the sum to 90, and 20 for "c" would make 110. Once "b" lets go, they
  // fit.
  const [one, other, third] = ["a", "a", "b"].map(memory.hold);
  one?.take(40);
  expect(() => other?.take(20)).toThrow(NoRoom);
  third?.take(50);
  expect(() => memory.hold("c").take(20)).toThrow(NoRoom);
  third?.free();
  memory.hold("c").take(20);

  // Half of 1000 is room for the question but not for a reply of more than 1000 bytes. That shows
  // only after the usage was opened, so the row has to be closed as an error and not left open.
  const full = createMemory(1000).hold("a");
  ai.stage.provider = () => geminiSays("x".repeat(1000));
  const token = ai.back.backend.tokens.sign(
    { role: "authenticated", sub: await ai.back.userId("manager-corner") },
    60,
  );
  const request = new Request("http://host/ai-gateway", {
    method: "POST",
    headers: { authorization: `Bearer ${token}`, "content-length": "10" },
    body: JSON.stringify({ restaurant_id: ai.place.id, ...question() }),
  });
  const reply = await ai.gateway(request, "a", full);
  expect([reply.status, await reply.json()]).toMatchObject([429, { reason: "rate_limited" }]);
  expect((await ai.usage())[0]).toMatchObject({ status: "error" });
});
