/*
 * Runs whole AI tasks against a replaced fetch, which plays both the back end and the gateway.
 * Each case sets the gateway's reply first, then asks and compares the result. Covered are the
 * check on figures, the wording of failures and the refusals that must come before any request to
 * the gateway.
 */
import { afterEach, expect, test, vi } from "vitest";
import { runAiTask } from "./run-task";

afterEach(() => vi.unstubAllGlobals());

/** The back end knows the restaurant; the gateway answers what is given. */
function answer(reply: Response | Error, ai: object = {}) {
  // Collects the bodies sent to the gateway alone; looking up the restaurant leaves no trace here.
  const asked: string[] = [];
  vi.stubGlobal("fetch", async (input: string | URL | Request, init?: RequestInit) => {
    const url = input instanceof Request ? input.url : String(input);
    if (!url.includes("/ai-gateway")) {
      return Response.json({ id: "r", is_demo: false, settings: { ai } });
    }
    asked.push(String(init?.body));
    // Rejects as fetch does when there is no connection.
    if (reply instanceof Error) throw reply;
    return reply;
  });
  return asked;
}

/**
 * JSON within JSON, because the model's answer travels as a string in the gateway's reply.
 */
const says = (json: object) =>
  Response.json({ ok: true, text: JSON.stringify(json), trace_id: "ai_1" });
/**
 * The sales figure is the only one that an answer may contain, so the "12" below counts as
 * invented.
 */
const input = {
  question: "How was it?",
  range: { from: "2026-12-01", to: "2026-12-02" },
  facts: [{ id: "f1", label: "Sales", value: "₹45,600" }],
};
const ask = () => runAiTask({ restaurantId: "r", task: "report_qa", input });

test("an answer from the facts is given, one with a figure of its own is withheld whole", async () => {
  answer(says({ answer: "You sold for ₹45,600.", citations: ["f1"] }));
  expect(await ask()).toMatchObject({ ok: true, traceId: "ai_1" });
  // Stubs fetch anew, as a Response's body can be read only once.
  answer(says({ answer: "₹45,600, 12% more than usual.", citations: ["f1"] }));
  expect(await ask()).toEqual({
    ok: false,
    reason: "error",
    message:
      "Answer withheld: the AI draft included figure(s) not present in your report facts (12).",
  });
});

test.each([
  ["no connection", new TypeError("Failed to fetch"), { reason: "error", message: /internet/ }],
  ["another server", new Response("Not found", { status: 404 }), { reason: "not_configured" }],
  ["a proxy's page", new Response("<html>", { status: 502 }), { reason: "provider_down" }],
  [
    "a refusal in a provider's words",
    Response.json({
      reason: "no_credit",
      message: "You exceeded your current quota",
      provider: "OpenAI",
    }),
    { reason: "no_credit", providerName: "OpenAI", actionHint: "billing" },
  ],
])("%s becomes a sentence", async (_, reply, expected) => {
  answer(reply);
  // The pattern is taken out and checked by itself: toMatchObject would compare the RegExp with
  // the string instead of matching it.
  const { message, ...rest } = expected as { message?: RegExp };
  const result = await ask();
  expect(result).toMatchObject({ ok: false, ...rest });
  if (message) expect(result).toHaveProperty("message", expect.stringMatching(message));
});

test("where AI is turned off, nobody is asked", async () => {
  const asked = answer(says({}), { mode: "off" });
  expect(await ask()).toMatchObject({ reason: "not_configured" });
  // A blank id is refused before anything is looked up.
  expect(await runAiTask({ restaurantId: " ", task: "report_qa", input })).toMatchObject({
    message: "A restaurant must be selected first.",
  });
  expect(asked).toEqual([]);
});
