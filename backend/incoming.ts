/**
 * What comes in has bounds. Anybody who reaches this service may send anything, and while the database works
 * through it, everybody else waits.
 */

/** The largest bodies, in bytes. Files have bounds of their own, set by their bucket. */
export const LARGEST = {
  /** Sign-ins and changes of an account. */
  account: 16 * 1024,
  /** A guest sends an order or a review. Thousands may be on their way at once. */
  guest: 64 * 1024,
  /** What delivery partners send: an order for a whole office, with the taxes of each dish. */
  delivery: 256 * 1024,
  /** Staff may send a whole menu at once, with small pictures in it. */
  staff: 2 * 1024 * 1024,
  /** A piece of a database that moves here, from whoever holds this server's own key. */
  script: 64 * 1024 * 1024,
};

/**
 * How many values a text may hold: a letter or two of it can become an object, which takes twenty times as much memory. A whole
 * menu has some ten thousand.
 */
export const MOST_VALUES = { guest: 10_000, staff: 100_000 };

/** PostgreSQL works through what is nested with one call inside another, for which it has limited room. */
const DEEPEST = 50;

/** A request such as no honest client sends. */
export class Unacceptable extends Error {
  constructor(
    readonly status: 400 | 413,
    message: string,
  ) {
    super(message);
  }
}

/** The body of a request; what goes beyond the limit is not read. */
export async function readText(request: Request, largest: number): Promise<string> {
  const named = request.headers.get("content-length");
  if (Number(named) > largest) throw tooLarge(largest);
  // HTTP holds a sender to the length that the headers name.
  if (named !== null || !request.body) return request.text();

  const reader = request.body.getReader();
  const decoder = new TextDecoder();
  let text = "";
  let size = 0;
  while (true) {
    const { done, value } = await reader.read();
    if (done) return text + decoder.decode();
    size += value.length;
    if (size > largest) {
      reader.releaseLock();
      throw tooLarge(largest);
    }
    text += decoder.decode(value, { stream: true });
  }
}

function tooLarge(largest: number) {
  return new Unacceptable(413, `This request is larger than ${largest / 1024} kB`);
}

/** What is in a body of JSON. */
export async function readJson(request: Request, largest: number): Promise<unknown> {
  return parseJson(await readText(request, largest));
}

/** The only way to take apart what somebody has sent. */
export function parseJson(text: string, most = MOST_VALUES.staff): unknown {
  checkJson(text, most);
  try {
    return JSON.parse(text);
  } catch {
    throw new Unacceptable(400, "Empty or invalid json");
  }
}

/** `1e131071` is a number to PostgreSQL, and takes 131,072 digits in every answer and backup. */
const LARGEST_EXPONENT = 50;
const EXPONENT = /e[+-]?(\d+)(?=[\s,\]}])/iy;

/** Refuses a text that, read as JSON, is nested deeper than what people make, or has more values or longer numbers. */
export function checkJson(text: string, most = MOST_VALUES.staff) {
  let depth = 0;
  let values = 0;
  for (let i = 0; i < text.length; i++) {
    const character = text[i];
    if (character === '"') i = endOfString(text, i);
    else if (character === "]" || character === "}") depth--;
    else if (character === ",") refuseMoreValues(++values, most);
    else if (character === "[" || character === "{") {
      refuseBeyond(++depth);
      refuseMoreValues(++values, most);
    } else if (character === "e" || character === "E") refuseLongNumber(text, i);
  }
}

function refuseMoreValues(values: number, most: number) {
  if (values > most) throw new Unacceptable(413, `This request has more than ${most} values`);
}

function refuseLongNumber(text: string, at: number) {
  EXPONENT.lastIndex = at;
  if (Number(EXPONENT.exec(text)?.[1] ?? 0) <= LARGEST_EXPONENT) return;
  // An id in a list of PostgreSQL's can look like one.
  if (!/(^|[:,[\s]-?)\d[\d.]*$/.test(text.slice(Math.max(0, at - 100), at))) return;
  throw new Unacceptable(400, "This request has numbers of too many digits");
}

export function refuseBeyond(depth: number, deepest = DEEPEST) {
  if (depth <= deepest) return;
  throw new Unacceptable(400, `This request is nested more than ${deepest} levels deep`);
}

function endOfString(text: string, start: number) {
  let i = start + 1;
  while (i < text.length && text[i] !== '"') i += text[i] === "\\" ? 2 : 1;
  return i;
}
