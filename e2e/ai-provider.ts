/*
 * Runs a local HTTP server that tells the providers apart by path and body, reduces a text
 * question to an `Asked` and wraps the answer in the shape its provider would use. The answer
 * comes from a callback: a test can pass its own and look into `asked` afterwards, while
 * `inventAnswer` is the default. Refused keys, videos, model lists and pictures are dealt with
 * before the callback is reached. Started as a script, it serves the invented answers and prints
 * the settings for a host.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { pathToFileURL } from "node:url";

/**
 * AI providers for tests and for trying things out: OpenAI, Google Gemini, xAI Grok, MiniMax and OpenRouter in one
 * server, which knows every key but `wrong`. A host asks it when `OUTSIDE_SERVICES_URL` is its address.
 */

export type Asked = { system: string; prompt: string; files: number };
/** The answer's JSON, text as it stands, or a refusal with its status. */
type Answer = object | string | { status: number; message: string };
export type AnswerAi = (asked: Asked) => Answer | Promise<Answer>;

/** Answers every task from what stands in its question; the prices are as invented as the dishes. */
export const inventAnswer: AnswerAi = ({ prompt }) => {
  // Looks at the end of the prompt, from its last "Answer" on, so that field names in the material
  // above do not mislead. Without that word a single character is left, no task matches, and the
  // translation at the bottom is the answer.
  const format = prompt.slice(prompt.lastIndexOf("Answer"));
  // With the label "Dish", the line "Dish: Dal" gives "Dal": four letters, colon and space are cut
  // off. "Dishes: …" does not match, as the colon must follow at once. A missing line gives an
  // empty text.
  const lineOf = (label: string) =>
    prompt
      .split("\n")
      .find((line) => line.startsWith(`${label}: `))
      ?.slice(label.length + 2) ?? "";
  // The line "[r1] Cold soup" becomes { id: "r1", text: "Cold soup" }. The ids go back as
  // citations, so they must stay as they were written.
  const sources = [...prompt.matchAll(/^\[([^\]]+)\] (.*)$/gm)].map(([, id, text]) => ({
    id,
    text,
  }));
  const [first] = sources;
  const listed = (label: string) =>
    lineOf(label)
      .split(", ")
      .filter((name) => name !== "(none)");
  const today = new Date().toISOString().slice(0, 10);

  if (format.includes("has_photos_on_menu")) {
    // The prices come as a number, as text with sign and comma, and as null, so the reader has to
    // cope with each form.
    const items = [
      { name: "Paneer Tikka", price: 240, category: "Starters", diet: "veg", diet_printed: true },
      { name: "Chicken Biryani", price: "₹1,250", category: "Mains", diet: "non-veg" },
      { name: "Fresh Lime Soda", price: null, category: "Drinks", diet: null },
    ];
    return { has_photos_on_menu: false, items };
  }
  if (format.includes("diet_estimated")) {
    // The dishes stand as JSON on one line. The fallback is needed because `lineOf` gives an empty
    // text for a missing line, on which `JSON.parse` would throw.
    const dishes: { index: number; name: string }[] = JSON.parse(lineOf("Dishes") || "[]");
    return {
      items: dishes.map(({ index, name }) => ({
        index,
        description: `${name}, cooked the traditional way with fresh herbs and whole spices.`,
        diet: "veg",
        diet_estimated: true,
        spice: 2,
        allergens: ["dairy"],
        station: "kitchen",
      })),
    };
  }
  if (format.includes("allergens"))
    return { allergens: ["gluten", "dairy"], diet: "veg", spice: 2 };
  if (format.includes("paid_via")) {
    // A list of "(none)" is empty after filtering, and the category is then null.
    const [category = null] = listed("Categories to choose from");
    return {
      vendor: "Corner Store",
      date: today,
      amount: 540,
      tax: 25.71,
      category,
      paid_via: "upi",
    };
  }
  if (format.includes("invoice_no")) {
    // Three names give quantities of 5, 6 and 7 at 80 each: 400 + 480 + 560 = 1,440, so the total
    // agrees with its lines. An empty list gets one invented line.
    const names = listed("Tracked stock items").slice(0, 3);
    const lines = (names.length ? names : ["Basmati Rice"]).map((name, n) => ({
      name,
      qty: 5 + n,
      unit: "kg",
      unit_price: 80,
      line_total: 80 * (5 + n),
    }));
    const total = lines.reduce((sum, line) => sum + line.line_total, 0);
    return { supplier: "Metro Foods", invoice_no: "INV-204", invoice_date: today, total, lines };
  }
  if (format.includes("counts")) {
    const names = listed("Names on the stock list").slice(0, 5);
    return { counts: names.map((name, n) => ({ name, qty: 3 + n })) };
  }
  if (format.includes("area_ids")) {
    // Takes what stands before the colon on the line right after "Areas:".
    const [, id] = /^Areas:\n([^:\n]+): /m.exec(prompt) ?? [];
    return { area_ids: [id], explanation: "You find this in the first area.", proposal: null };
  }
  if (format.includes("not_found")) {
    // Without any source the first one is undefined, and `not_found` turns true.
    return { answer: `As written: ${first?.text}`, citations: [first?.id], not_found: !first };
  }
  if (format.includes("insufficient")) {
    return { answer: first?.text ?? "", citations: [first?.id], insufficient: !first };
  }
  if (format.includes("notes")) return { notes: `- ${first?.text}`, citations: [first?.id] };
  if (format.includes("clusters")) {
    const ids = sources.slice(0, 2).map(({ id }) => id);
    return { clusters: [{ label: "Slow service", ids, summary: "Guests waited for their food." }] };
  }
  if (format.includes("reply")) return { reply: "Thank you for your visit. We read every word." };
  const description = "Slow-cooked and finished with fresh herbs.";
  // Reached when no field name matched: a translation, made by adding the language to the dish, as
  // in "Dal (Hindi)".
  return { name: `${lineOf("Dish")} (${lineOf("Target language")})`, description };
};

/** A picture of one grey point. */
const PICTURE =
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==";

/**
 * Port 0 lets the system pick a free one, so several servers can run side by side; the real port
 * is read back for `url`.
 */
export async function startAiProvider(answer: AnswerAi = inventAnswer, port = 0) {
  const asked: (Asked & { path: string; key: string })[] = [];
  const server = createServer(async (request, response) => {
    const send = (status: number, json: unknown) => {
      response.writeHead(status, { "content-type": "application/json" });
      response.end(JSON.stringify(json));
    };
    const path = request.url ?? "";
    const { authorization = "", "x-goog-api-key": googleKey } = request.headers;
    // Gemini's key comes in a header of its own, the others' as a bearer token. Node gives header
    // names in lower case.
    const key = String(googleKey ?? authorization.replace("Bearer ", ""));
    const parts: Buffer[] = [];
    for await (const part of request) parts.push(part as Buffer);
    // A missing key is refused as well, and so is any key that merely contains the word.
    if (!key || key.includes("wrong")) {
      return send(401, { error: { message: "Incorrect API key provided" } });
    }
    const isGemini = path.startsWith("/generativelanguage.");
    // Stands before the check for GET, so that asking after a job does not bring the list of
    // models.
    if (path.includes("/interactions")) return send(200, videoAt(path));
    if (request.method === "GET") return send(200, modelsAt(path));
    if (path.includes("/images/")) return send(200, { data: [{ b64_json: PICTURE }] });

    // Parsed this late because a GET has no body, and `JSON.parse` would throw on an empty one.
    const body = JSON.parse(Buffer.concat(parts).toString());
    const inline = { mimeType: "image/png", data: PICTURE };
    // Gemini's pictures are told from its texts by this field of the body, not by the path.
    if (body.generationConfig?.responseModalities) {
      return send(200, { candidates: [{ content: { parts: [{ inlineData: inline }] } }] });
    }
    const question = isGemini ? readGemini(body) : readChat(body);
    // Noted before the callback runs, so questions that it refuses are recorded too.
    asked.push({ ...question, path, key });
    const given = await answer(question);
    // An object with a `status` field counts as a refusal, so a normal answer must not have one at
    // its top level.
    if (typeof given === "object" && "status" in given) {
      return send(Number(given.status), { error: given });
    }
    // Text goes out untouched, which lets a test send an answer that is not valid JSON.
    const text = typeof given === "string" ? given : JSON.stringify(given);
    send(
      200,
      isGemini
        ? { candidates: [{ content: { parts: [{ text }] }, finishReason: "STOP" }] }
        : { choices: [{ message: { content: text } }] },
    );
  });
  // Waits until the server listens, as its address is null before. The loopback address keeps it
  // reachable from this machine alone.
  await new Promise<void>((resolve) => server.listen(port, "127.0.0.1", resolve));
  return {
    /** For the setting `OUTSIDE_SERVICES_URL`. */
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    /** What was asked so far. */
    asked,
    end: () => new Promise((resolve) => server.close(resolve)),
  };
}

type Part = { text?: string; type?: string };

/**
 * One part is taken to be the prompt and the rest files: a text with two pictures gives 3 - 1 = 2.
 */
function readGemini(body: {
  systemInstruction: { parts: Part[] };
  contents: { parts: Part[] }[];
}): Asked {
  const parts = body.contents[0]?.parts ?? [];
  const prompt = parts.find(({ text }) => text)?.text ?? "";
  return { system: body.systemInstruction.parts[0]?.text ?? "", prompt, files: parts.length - 1 };
}

/**
 * Expects the system message first and the user's second. Content that is plain text is wrapped as
 * a single part, which makes the number of files 0.
 */
function readChat({ messages }: { messages: { content: string | Part[] }[] }): Asked {
  const [system, user] = messages;
  const content = user?.content ?? "";
  const parts = typeof content === "string" ? [{ text: content }] : content;
  const prompt = parts.find(({ text }) => text)?.text ?? "";
  return { system: String(system?.content ?? ""), prompt, files: parts.length - 1 };
}

/** The job is done as soon as somebody asks for it. */
function videoAt(path: string) {
  // A path that ends here starts a job; one that goes on, as with "/interactions/job-1", asks
  // after it.
  if (path.endsWith("/interactions")) return { id: "job-1", status: "in_progress" };
  return {
    status: "completed",
    outputs: [{ type: "video", data: "AAAA", mime_type: "video/mp4" }],
  };
}

function modelsAt(path: string) {
  // Gemini lists its models under `models`, each name with a prefix; the others use `data` and
  // `id`.
  if (path.startsWith("/generativelanguage.")) {
    const names = ["gemini-3.5-flash-lite", "gemini-3.8-flash", "gemini-3.1-flash-image"];
    return { models: names.map((name) => ({ name: `models/${name}` })) };
  }
  return { data: ["gpt-6.1-terra", "gpt-6-luna", "gpt-image-1"].map((id) => ({ id })) };
}

/**
 * True when Node was started with this very module, so importing it in a test starts no server.
 */
const isStarted = import.meta.url === pathToFileURL(process.argv[1] ?? "").href;
if (isStarted) {
  // The first argument is the port. The fallback is fixed, unlike the free port that tests get.
  const { url } = await startAiProvider(inventAnswer, Number(process.argv[2] ?? 9901));
  process.stdout.write(`OUTSIDE_SERVICES_URL=${url} KV_MANAGED_AI_API_KEY=any\n`);
}
