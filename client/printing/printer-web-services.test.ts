/*
 * Prints through the dispatcher to a small HTTP server on this machine that plays an Epson or a
 * Star printer. A test sets `reply` or `keepSilent`, prints, and then reads in `requests` what the
 * server got. The tests share this state, so they must run one after another, and whoever changes
 * `keepSilent` puts it back.
 */
import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { unusedPort } from "../../print-bridge/testing";
import { printDocument } from "./dispatcher";
import { hasWayTo, type PrintServiceStatus } from "./print-service-status";

const receipt = {
  title: "Fish & Chips",
  items: [{ qty: 2, name: "Cod", amount: "£9", notes: ["No salt"] }],
  openCashDrawer: true,
  drawerPin: 5,
};

/**
 * A print first looks with a GET and then posts, so the last entry is the job, and only jobs have
 * a body.
 */
const requests: { path?: string; body: string }[] = [];
let reply = { status: 200, body: "" };
/** Told of the requests that it leaves without an answer. */
let keepSilent = (_method = ""): boolean => false;
const server = createServer(async (request, response) => {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  // Kept before the silence is decided, so that an unanswered request still counts.
  requests.push({ path: request.url, body: Buffer.concat(chunks).toString() });
  if (keepSilent(request.method)) return;
  response.writeHead(reply.status).end(reply.body);
});
// Port 0 takes a free one; `counter` can read its number only once the server listens.
beforeAll(() => once(server.listen(0, "127.0.0.1"), "listening"));
afterAll(() => server.close());

function counter(connection_protocol: string) {
  const { port } = server.address() as AddressInfo;
  return { name: "Counter", connection_protocol, ip_address: "127.0.0.1", port };
}
const print = (protocol: string) => printDocument(counter(protocol), receipt);

test("an Epson printer counts as printed only when it says so", async () => {
  reply = { status: 200, body: '<response success="true" code=""/>' };
  expect(await print("epos_http")).toMatchObject({ ok: true, protocolUsed: "epos_http" });
  const sent = requests.at(-1);
  expect(sent?.path).toBe("/cgi-bin/epos/service.cgi?devid=local_printer&timeout=10000");
  expect(sent?.body).toContain("Fish &amp; Chips&#10;</text>");
  expect(sent?.body).toContain("   + No salt&#10;");
  expect(sent?.body).toContain('<pulse drawer="drawer_2" time="pulse_100" />');

  // The HTTP status stays 200: the body alone turns this into a failure.
  reply = { status: 200, body: '<response success="false" code="EPTR_REC_EMPTY"/>' };
  expect(await print("epos_http")).toMatchObject({
    ok: false,
    error: "Printer Counter did not respond on epos_http. Check power, paper, and Wi-Fi/cable.",
  });
});

test("a Star printer gets its request as text within the envelope", async () => {
  reply = { status: 200, body: "" };
  expect(await print("star_webprnt")).toMatchObject({ ok: true, protocolUsed: "star_webprnt" });
  const sent = requests.at(-1);
  expect(sent?.path).toBe("/StarWebPRNT/SendMessage");
  // Escaped twice: "&" becomes "&amp;" within the text element and "&amp;amp;" within the
  // envelope.
  expect(sent?.body).toContain("Fish &amp;amp; Chips&amp;#10;&lt;/text&gt;");
  expect(sent?.body).not.toContain("No salt");
});

test.each(["epos_http", "star_webprnt"])(
  "only a device that reaches a printer on %s takes its kitchen tickets",
  async (protocol) => {
    const printer = counter(protocol);
    const isReached = (more: object) => hasWayTo({ ...printer, ...more }, {} as PrintServiceStatus);
    expect(await isReached({})).toBe(true);
    expect(await isReached({ port: await unusedPort() })).toBe(false);
    expect(await isReached({ ip_address: null })).toBe(false);

    // At its raw port a printer would answer every look with a strip of paper.
    const ask = vi.spyOn(globalThis, "fetch").mockResolvedValue(new Response());
    // The mocked fetch would have answered, so the refusal comes from the port alone, before
    // anything is sent.
    expect(await isReached({ port: 9100 })).toBe(false);
    expect(ask).not.toHaveBeenCalled();
    vi.restoreAllMocks();
  },
);

test.each([
  { protocol: "epos_http", silentOn: "POST", outcomeUnknown: true },
  { protocol: "star_webprnt", silentOn: "POST", outcomeUnknown: true },
  // Switched off: it has nothing of the bill, which may come out elsewhere.
  { protocol: "epos_http", silentOn: "GET", outcomeUnknown: undefined },
])(
  "a printer on $protocol that leaves a $silentOn unanswered: may have printed $outcomeUnknown",
  async ({ protocol, silentOn, outcomeUnknown }) => {
    // Look and job both get this one signal, so the server can let time run out the moment the
    // request arrives, without a wait of seconds.
    const patience = new AbortController();
    vi.spyOn(AbortSignal, "timeout").mockReturnValue(patience.signal);
    keepSilent = (method) => {
      if (method !== silentOn) return false;
      patience.abort(new DOMException("", "TimeoutError"));
      return true;
    };
    requests.length = 0;
    const result = await print(protocol);
    expect(result.ok).toBe(false);
    expect(result.outcomeUnknown).toBe(outcomeUnknown);
    // After a silent POST one job has gone out and is not sent again; after a silent GET none has.
    expect(requests.filter(({ body }) => body).length).toBe(outcomeUnknown ? 1 : 0);
    vi.restoreAllMocks();
    keepSilent = () => false;
  },
);
