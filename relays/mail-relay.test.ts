/*
 * Takes mails through the whole relay, with a small SMTP server on a local port and with `call` in
 * the role of the database. `relay` posts a token, for which `call` hands out `job`; the mail then
 * goes to the server, and the outcome comes back through `call` into `completed`. What the server
 * hears is kept in `said`, and `replies` decides what it answers. All of these are set afresh
 * before each test, so a test changes `job` or `replies` first and calls `relay` afterwards.
 */
import { createHmac } from "node:crypto";
import { type AddressInfo, createServer, type Server } from "node:net";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { CallFunction } from "./back-end";
import { mailRelay } from "./mail-relay";

/** A mail server that answers each command as it was told, and remembers what was said. */
let server: Server;
let port: number;
let said: string[];
/**
 * Found by the first word of a command, or by "." for the end of a mail. A word without an entry
 * gets "250 fine", and an empty text closes the connection.
 */
let replies: Record<string, string>;

beforeAll(async () => {
  server = createServer((socket) => {
    let isMail = false;
    let rest = "";
    // Without a listener, a connection that breaks off would throw and end the test run.
    socket.on("error", () => {});
    socket.write("220 mail.test ready\r\n");
    socket.on("data", (part) => {
      // A chunk may end in the middle of a line, so the unfinished piece waits in `rest` for the
      // next one.
      rest += part;
      const lines = rest.split("\r\n");
      rest = lines.pop() ?? "";
      for (const line of lines) {
        said.push(line);
        // After DATA the lines belong to the mail and are only recorded, until a lone dot ends it
        // and is answered like a command.
        if (isMail && line !== ".") continue;
        const [word = ""] = isMail ? ["."] : line.split(" ");
        isMail = word === "DATA";
        const reply = replies[word] ?? "250 fine";
        if (reply) socket.write(`${reply}\r\n`);
        else socket.end();
      }
    });
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  port = (server.address() as AddressInfo).port;
});
afterAll(() => server.close());

let job: Record<string, unknown> | null;
let completed: unknown[];
beforeEach(() => {
  said = [];
  completed = [];
  // A dash after the code says that more lines follow. User name and password arrive as bare
  // base64 lines, so their encoded forms serve as keys here.
  replies = {
    EHLO: "250-mail.test greets you\r\n250-AUTH PLAIN LOGIN\r\n250 8BITMIME",
    AUTH: "334 VXNlcm5hbWU6",
    DATA: "354 go on",
    [btoa("house")]: "334 UGFzc3dvcmQ6",
    [btoa("hidden")]: "235 welcome",
  };
  // Built before each test because `port` is known only once the server listens. The line break in
  // the subject and the characters beyond ASCII put the encoding to the test.
  job = {
    host: "127.0.0.1",
    port,
    encryption: "none",
    username: "house",
    password: "hidden",
    from_name: "Café",
    from_email: "house@mail.test",
    to_email: "guest@example.com",
    subject: "Your bill\r\nBcc: thief@example.com",
    html_body: "<p>₹100</p>",
  };
});

/**
 * The token is posted as " token " and expected without its spaces, so the relay has to trim it
 * before computing the proof.
 */
const call: CallFunction = async (environment, name, args) => {
  const proof = createHmac("sha256", "secret").update("token").digest("hex");
  expect(args).toMatchObject({ p_relay_token: "token", p_relay_hmac: proof });
  if (name.startsWith("complete")) completed.push([environment, args.p_ok, args.p_error]);
  else if (!job) return Response.json({ message: "This mail was sent before" }, { status: 400 });
  return Response.json(name.startsWith("claim") ? job : null);
};
/**
 * A string is sent as it stands, so that a test can also post what is not JSON.
 */
async function relay(body: unknown = { relay_token: " token ", env: "demo" }, headers = {}) {
  const { answer } = mailRelay({ call, secret: "secret", name: "pos.test", reach: () => ({}) });
  const request = new Request("http://host/smtp-relay", {
    method: "POST",
    headers,
    body: typeof body === "string" ? body : JSON.stringify(body),
  });
  const response = await answer(request);
  return { status: response.status, ...(await response.json()) };
}

test("a mail is delivered and its end reported", async () => {
  expect(await relay()).toMatchObject({ status: 200, ok: true, greeting: "mail.test ready" });
  expect(completed).toEqual([["demo", true, null]]);
  const text = said.join("\n");
  expect(said.slice(0, 7)).toEqual([
    "EHLO pos.test",
    "AUTH LOGIN",
    btoa("house"),
    btoa("hidden"),
    "MAIL FROM:<house@mail.test>",
    "RCPT TO:<guest@example.com>",
    "DATA",
  ]);
  // A line break in a subject must not become a header.
  expect(text).not.toMatch(/^Bcc/m);
  expect(text).toContain(Buffer.from("Your billBcc: thief@example.com").toString("base64"));
  expect(text).toContain(Buffer.from("<p>₹100</p>").toString("base64"));
});

test("attachments travel along, under harmless names", async () => {
  Object.assign(job ?? {}, {
    attachments: [{ filename: "Bill #7.pdf", content_base64: btoa("x".repeat(90)) }, {}],
  });
  await relay();
  const text = said.join("\n");
  expect(text).toContain('filename="Bill__7.pdf"');
  // Three boundary lines are one for the HTML, one for the bill and the closing one; the empty
  // attachment adds none.
  expect(text.match(/^--=_kv_mime_/gm)).toHaveLength(3);
  // The 90 bytes become 120 characters of base64, which must be broken into lines of 76 and 44.
  expect(Math.max(...said.map((line) => line.length))).toBeLessThan(100);
});

// An empty reply to MAIL hangs up in the middle of the talk. With "ssl" the handshake meets a
// server that speaks plain text, which counts as a failed connection.
test.each([
  { reply: { RCPT: "550 no such guest" }, error: "RCPT TO failed: 550 no such guest" },
  { reply: { MAIL: "" }, error: "MAIL FROM failed: SMTP connection closed unexpectedly" },
  {
    change: { encryption: "tls" },
    reply: { STARTTLS: "502 no" },
    error: "STARTTLS failed: 502 no",
  },
  { change: { port: 1 }, error: "Could not connect to 127.0.0.1:1 (connect ECONNREFUSED" },
  { change: { encryption: "ssl" }, error: "Could not connect to 127.0.0.1" },
])("a failure is told to both sides: $error", async ({ change, reply, error }) => {
  Object.assign(job ?? {}, change);
  Object.assign(replies, reply);
  const answer = await relay();
  expect(answer).toMatchObject({ status: 400, ok: false });
  expect(answer.error).toContain(error);
  // The database is told the same error, word for word, as the caller.
  expect(completed).toEqual([["demo", false, answer.error]]);
});

// PLAIN sends name and password in one step, each with a null character before it, so no prompts
// follow.
test("a server that knows only one way to sign in is asked that way", async () => {
  replies.EHLO = "250-mail.test\r\n250 AUTH PLAIN";
  replies.AUTH = "235 welcome";
  expect((await relay()).ok).toBe(true);
  expect(said).toContain(`AUTH PLAIN ${btoa("\0house\0hidden")}`);
});

test("nonsense and used tokens send nothing", async () => {
  // Text that is not JSON, JSON that is not an object, and a missing or blank token all get the
  // same answer.
  for (const body of ["", "null", "[]", {}, { relay_token: " " }]) {
    expect(await relay(body)).toMatchObject({ status: 400, error: "Missing relay_token" });
  }
  // An empty job is handed out but names no host, whereas null makes `call` refuse the token. In
  // neither case does the mail server hear a command.
  job = {};
  expect(await relay()).toMatchObject({ status: 400, error: "Invalid SMTP job payload" });
  job = null;
  expect(await relay()).toMatchObject({ status: 400, error: "This mail was sent before" });
  expect(said).toEqual([]);
});
