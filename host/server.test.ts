import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { createServer, type IncomingMessage, request } from "node:http";
import { connect } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { gunzipSync } from "node:zlib";
import { afterAll, expect, test, vi } from "vitest";
import type { Backend } from "../backend/app";
import type { WriteText } from "../backend/auth";
import { createMemory } from "../backend/memory";
import { hostListener, listen } from "./server";
import { staticFiles } from "./static-files";

const above = mkdtempSync(join(tmpdir(), "pages-"));
const folder = join(above, "dist");
mkdirSync(join(folder, "assets"), { recursive: true });
// Lies beside the served folder, not in it, so that a path which climbs out would find something
// to betray it.
writeFileSync(join(above, "secrets.json"), "secret");
writeFileSync(join(folder, "index.html"), "the page");
writeFileSync(join(folder, "assets/app-1.js"), "the program ".repeat(200));

writeFileSync(join(folder, "install-print-bridge.sh"), 'origin="@ORIGIN@"');

/**
 * One long answer of 20,000,000 bytes fits into this budget, two don't.
 */
const memory = createMemory(30_000_000, 1);
const backend = {
  fetch: async (request: Request, peer: { address: string; write: WriteText }) => {
    const { pathname } = new URL(request.url);
    if (pathname === "/long") {
      // Takes the path past Response: the text goes straight to the connection, and what the
      // network hasn't taken is charged to the holding.
      return peer.write("long ".repeat(4_000_000), { status: 200, headers: {} }, memory.hold());
    }
    const headers = { "content-type": "application/json" };
    // As JSON this is 10,002 bytes, above the 4,000 from which answers are compressed.
    if (pathname === "/menu") return Response.json("dish ".repeat(2_000));
    // Says it is JSON but has no body, so the compression has to pass it on untouched.
    if (pathname === "/written") return new Response(null, { status: 204, headers });
    return new Response(`${pathname} for ${peer.address}`);
  },
} as unknown as Backend;
const backends = new Map([["/backend/live", backend]]);
/**
 * Both parts are traps: "</script>" would end the inline script early, and "$&" would insert the
 * matched text if it were used as a plain replacement string.
 */
const configScript = 'DIZODAD = {"name": "</script>$&"};';
const server = createServer(hostListener({ backends, configScript, folder }));
const port = await listen(server, 0, "127.0.0.1");
afterAll(() => {
  server.close();
  rmSync(above, { recursive: true });
});

/** Sends the path as it stands; `fetch` would tidy it up first. */
function get(path: string, headers = {}, method = "GET") {
  // The body stays a Buffer, since compressed answers would be spoilt by reading them as text.
  return new Promise<{ status?: number; headers: IncomingMessage["headers"]; body: Buffer }>(
    (resolve, reject) => {
      request({ port, host: "127.0.0.1", path, headers, method }, async (response) => {
        const parts: Buffer[] = [];
        for await (const part of response) parts.push(part);
        const { statusCode: status, headers } = response;
        resolve({ status, headers, body: Buffer.concat(parts) });
      })
        .on("error", reject)
        .end();
    },
  );
}

// "/../" is resolved while the address is parsed, so it becomes "/secrets.json" within the folder
// and is merely not found. An encoded slash or backslash survives parsing and shows only after
// decoding, which gives 400; "%zz" fails to decode at all. "/floor" has no file ending and
// therefore gets the page.
test.each([
  { path: "/", status: 200, body: "the page" },
  { path: "/floor?table=4", status: 200, body: "the page" },
  // An old page asks for a program that an update has replaced: it must not get the page as a script.
  { path: "/assets/app-0.js", status: 404, body: "There is no such file." },
  { path: "/../secrets.json", status: 404, body: "There is no such file." },
  { path: "/..%2fsecrets.json", status: 400, body: "This address cannot be read." },
  { path: "/%2e%2e%2fsecrets.json", status: 400, body: "This address cannot be read." },
  {
    path: "/assets/..%5c..%5c..%5csecrets.json",
    status: 400,
    body: "This address cannot be read.",
  },
  { path: "/%zz", status: 400, body: "This address cannot be read." },
  { path: "/backend/live/rest/v1/orders", status: 200, body: "/rest/v1/orders for 127.0.0.1" },
])("$path answers $status", async ({ path, status, body }) => {
  const answer = await get(path);
  expect([answer.status, String(answer.body)]).toEqual([status, body]);
});

test("a phone gets a long menu compressed, and a write its empty answer", async () => {
  const asked = { "accept-encoding": "gzip" };
  const menu = await get("/backend/live/menu", asked);
  expect(menu.headers["content-encoding"]).toBe("gzip");
  expect(JSON.parse(String(gunzipSync(menu.body)))).toMatch(/^(dish ){2000}$/);
  expect(await get("/backend/live/written", asked, "POST")).toMatchObject({ status: 204 });
});

test("answers that nobody takes have a bound together", async () => {
  const lines = Array.from({ length: 4 }, () => {
    // A paused socket reads nothing, so the answer piles up on the server once the network's
    // buffers are full.
    const line = connect(port, "127.0.0.1").pause();
    line.on("error", () => {});
    line.write("GET /backend/live/long HTTP/1.1\r\nhost: pos\r\nconnection: close\r\n\r\n");
    return line;
  });
  // Gives all four answers time to be written and counted while nobody reads.
  await new Promise((resolve) => setTimeout(resolve, 500));
  // Listens before reading resumes, or a close could be missed and the wait would never end.
  const closed = lines.map((line) => new Promise((resolve) => line.once("close", resolve)));
  for (const line of lines) line.resume();
  await Promise.all(closed);
  // A whole answer is 20,000,000 bytes plus its headers; the other three connections were
  // destroyed and got only what the network had already taken.
  expect(lines.filter(({ bytesRead }) => bytesRead > 20_000_000)).toHaveLength(1);
  // What was held for them is free again.
  expect((await get("/backend/live/long")).body.length).toBe(20_000_000);
});

test("programs are compressed and kept for good, the page is asked for anew", async () => {
  const program = await get("/assets/app-1.js", { "accept-encoding": "gzip" });
  expect(String(gunzipSync(program.body))).toContain("the program");
  expect(program.headers["cache-control"]).toContain("immutable");

  const page = await get("/login");
  expect(page.headers["cache-control"]).toBe("no-cache");
  // The tag sent back matches, so the browser may keep its copy without fetching the page again.
  expect((await get("/login", { "if-none-match": page.headers.etag })).status).toBe(304);
});

test("the page brings its settings along, and is another page when they change", async () => {
  const asking = mkdtempSync(join(tmpdir(), "page-"));
  writeFileSync(join(asking, "index.html"), '<script src="/config.js"></script><p>');
  const serve = async (configScript: string) => {
    // Records just the calls that matter here: the tag comes from setHeader, the page from the
    // first argument of end.
    const answer = { setHeader: vi.fn(), writeHead: vi.fn(), end: vi.fn() };
    const request = { headers: {}, method: "GET" } as IncomingMessage;
    await staticFiles(asking, configScript)("/index.html", request, answer as never);
    const tag = answer.setHeader.mock.calls.find(([name]) => name === "etag")?.[1];
    return { tag, page: String(answer.end.mock.calls[0]?.[0]) };
  };
  const first = await serve(configScript);
  // The escaped "<" means the same within a script's string, but no longer closes the element.
  expect(first.page).toBe('<script>DIZODAD = {"name": "\\u003c/script>$&"};</script><p>');
  // With the same tag, a browser would be told that nothing changed and would keep the old
  // settings.
  expect((await serve("DIZODAD = {};")).tag).not.toBe(first.tag);
  rmSync(asking, { recursive: true });
});

test("behind a reverse proxy, the guest's address counts, not one that they made up", async () => {
  const headers = { "x-forwarded-for": "10.9.9.9, 198.51.100.7" };
  expect(String((await get("/backend/live/", headers)).body)).toBe("/ for 198.51.100.7");

  const many = { "x-forwarded-for": "2001:db8:1:2:3:4:5:6" };
  // The first four of the eight groups are kept, as one household or device can use any address
  // below them.
  expect(String((await get("/backend/live/", many)).body)).toBe("/ for 2001:db8:1:2::/64");
});

test("an installer knows where it was fetched, and takes no commands from there", async () => {
  const path = "/install-print-bridge.sh";
  const fetched = async (headers: object) => String((await get(path, headers)).body);
  const proxied = { host: "pos.example", "x-forwarded-proto": "https" };
  expect(await fetched(proxied)).toBe('origin="https://pos.example"');
  expect(await fetched({ host: "pos.lan:8080" })).toBe('origin="http://pos.lan:8080"');
  // In the shell script this host would close the quotes and run a command, so the placeholder
  // stays as it is.
  expect(await fetched({ host: 'x";reboot;"' })).toBe('origin="@ORIGIN@"');
});
