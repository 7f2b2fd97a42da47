/*
 * Drives the photo, video and model-list actions through a test gateway with a staged provider,
 * and the page relay on its own. `ai.stage.provider` decides what a provider request gets,
 * `ai.asked` records what was sent, and `ai.usage()` shows what was counted. One gateway serves
 * all its tests, so before each the record is emptied, the operator's key put back and the tables
 * truncated. The staged provider isn't reset: a test that expects a request sets its own.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { aiProxy } from "./ai-proxy";
import type { ProviderRequest } from "./provider-hosts";
import { openTestGateway } from "./testing";

let ai: Awaited<ReturnType<typeof openTestGateway>>;
beforeAll(async () => {
  ai = await openTestGateway();
});
afterAll(() => ai.back.close());
beforeEach(async () => {
  ai.asked.length = 0;
  ai.stage.managed = { provider: "gemini", key: "managed-key", model: "" };
  await ai.back.sql("truncate ai_usage, ai_quotas, ai_keys");
});

/**
 * Sends as the manager, with a prompt and a source picture that serve photos and videos alike.
 * `more` comes last, so it can replace any of these.
 */
const ask = (action: string, more: object = {}) =>
  ai.send("manager", {
    action,
    prompt: "A dosa",
    source_base64: "AAAA",
    source_mime: "image/jpeg",
    ...more,
  });
const picture = { inlineData: { mimeType: "text/html", data: "QUJD" } };

test("a photo is made with the operator's key, and comes as a picture whatever the provider calls it", async () => {
  ai.stage.provider = () => ({ json: { candidates: [{ content: { parts: [picture] } }] } });
  expect(await ask("generate_image")).toMatchObject({
    ok: true,
    image_base64: "QUJD",
    mime_type: "image/png",
    model: "gemini-3.1-flash-image",
  });
  // One photo counts as two units, and its row is closed as "ok" once the run has returned.
  expect(await ai.usage()).toEqual([
    { task: "menu_photo_generate", units: 2, status: "ok", provider: "gemini" },
  ]);
});

test("a key is never used for a job that the restaurant gave to another provider", async () => {
  await ai.save("advanced", { provider: "gemini", apiKey: "AIza12345678" });
  const mode = "advanced";
  // The key was saved for the first job only. A photo in advanced mode finds none of its own, and
  // must not fall back on the operator's key either.
  expect(await ask("generate_image", { mode })).toMatchObject({
    reason: "not_configured",
    message: /currently selected photo AI provider/,
  });
  expect(await ask("start_video", { mode, video_provider: "openai" })).toMatchObject({
    ok: false,
    provider: "gemini",
  });
  await ai.save(
    "advanced",
    { provider: "gemini", apiKey: "" },
    { provider: "gemini", apiKey: "AIza12345678" },
  );
  // Now the photo job has a Gemini key, but the page expects Grok, so the request is refused
  // rather than run with Gemini.
  expect(await ask("generate_image", { mode, expected_provider: "grok" })).toMatchObject({
    reason: "error",
    message: /active AI provider in Settings is Google Gemini/,
  });
  expect(ai.asked).toEqual([]);
});

test("a video is started, watched and fetched, and its key goes to no strange host", async () => {
  ai.stage.provider = () => ({ json: { id: "job-1", status: "in_progress" } });
  const started = await ask("start_video");
  expect(started).toMatchObject({ status: "processing", stage: "rendering", job_id: "job-1" });
  // The start leaves the row "running", because the gateway closes usage only when a run no longer
  // says that it is running.
  expect((await ai.usage())[0]).toMatchObject({ status: "running", units: 3 });
  expect(ai.asked[0]?.json.input[1].text).toBe("<FIRST_FRAME> A dosa");

  // The log id goes back with each poll, so that a later request can close the row that the start
  // has opened.
  const more = { job_id: "job-1", log_id: started.log_id };
  // The job is done, but its file lies with another provider than the key's. The poll has to fail
  // before that host is asked.
  const stolen = [{ type: "video", uri: "https://files.x.ai/a.mp4" }];
  ai.stage.provider = () => ({ json: { status: "completed", outputs: stolen } });
  expect(await ask("poll_video", more)).toMatchObject({ ok: false });
  expect(ai.asked.some(({ url }) => url.includes("x.ai"))).toBe(false);

  // It is paid for: a busy server, or a file that doesn't arrive, is asked again.
  const uri = "https://lh3.googleusercontent.com/a.mp4";
  const isDone = { json: { status: "completed", outputs: [{ type: "video", uri }] } };
  // The first two rounds fail at the job itself, before any file is known. In the third the job is
  // done and its file answers 502.
  for (const busy of [{ status: 503 }, { status: 500, json: { error: {} } }, isDone]) {
    ai.stage.provider = ({ url }) => (url === uri ? { status: 502 } : busy);
    expect(await ask("poll_video", more)).toMatchObject({ status: "processing" });
  }
  ai.stage.provider = ({ url }) =>
    url === uri ? { bytes: new Uint8Array([1, 2]), type: "video/mp4" } : isDone;
  // The bytes 1 and 2 are "AQI=" in base64.
  expect(await ask("poll_video", more)).toMatchObject({ video_base64: "AQI=" });
  expect(ai.asked.at(-1)?.headers).toMatchObject({ "x-goog-api-key": "managed-key" });
});

test("who may not use AI can't watch the operator's jobs either", async () => {
  const job = { action: "poll_video", job_id: "job-1" };
  expect(await ai.send("waiter", job)).toMatchObject({ status: 403 });
  // The back end doesn't answer `true` for a made-up token, which ends in the same 403 as a
  // missing permission.
  expect(await ai.send("manager", job, { authorization: "Bearer made-up" })).toMatchObject({
    status: 403,
  });
  expect(ai.asked).toEqual([]);
});

test("the models of a saved key are listed for who may change the settings", async () => {
  await ai.save("advanced", { provider: "grok", apiKey: "xai-12345678" });
  // Only the image list fails here, and the other two still come through.
  ai.stage.provider = ({ url }) =>
    url.includes("image") ? { status: 500, json: {} } : { json: { data: [{ id: "grok-4" }] } };
  const reply = await ai.send("owner", { action: "list_models", provider: "grok" });
  expect(reply).toMatchObject({ models: ["grok-4"], image_models: [], video_models: ["grok-4"] });
  // The manager may make photos, but this action asks for the "settings" permission.
  expect(await ai.send("manager", { action: "list_models", provider: "grok" })).toMatchObject({
    status: 403,
  });
});

// Plain http, a host that merely ends in the letters of a permitted one, and a redirect to
// elsewhere are refused. A page from a permitted host gets through.
test.each([
  ["http://api.openai.com/v1/models", 400],
  ["https://evilx.ai/", 400],
  ["https://api.x.ai/moved", 400],
  ["https://files.x.ai/page.html", 200],
])("the relay passes %s on: %i", async (url, status) => {
  const asked: ProviderRequest[] = [];
  const relay = aiProxy(async (request) => {
    asked.push(request);
    const isMoved = request.url.endsWith("/moved");
    return {
      status: isMoved ? 302 : 200,
      headers: {
        location: isMoved ? "https://evil.example/" : undefined,
        "content-type": "text/html",
      },
      body: new Response("<").body,
    };
  });
  const reply = await relay(
    new Request(`http://host/ai-proxy?url=${encodeURIComponent(url)}`, {
      headers: { authorization: "Bearer k", cookie: "session" },
    }),
  );
  expect(reply.status).toBe(status);
  expect(reply.headers.get("x-ai-proxy")).toBe("1");
  // What the relay passes on reaches the browser from our own host, HTML included, so the sandbox
  // is expected on every reply, refusals too.
  expect(reply.headers.get("content-security-policy")).toContain("sandbox");
  // The cookie is meant for this host, and no provider may see it.
  for (const { headers } of asked) expect(headers).not.toHaveProperty("cookie");
});
