/*
 * Drives the limits on senders, mostly over real sockets, with numbers chosen so that a bound is
 * crossed within seconds. The server at the top carries the connection limit, while the tests of
 * slow bodies and untaken answers open and close servers of their own. Whom a proxy speaks for is
 * checked on made-up requests instead, and the proxy named there stays in the module's set
 * afterwards.
 */
import { createServer, type IncomingMessage } from "node:http";
import { connect } from "node:net";
import { afterAll, expect, test } from "vitest";
import { endSlowRequests, inLine, limitConnections, senderOf, trustProxies } from "./senders";
import { listen } from "./server";

const server = createServer((_request, response) => response.end("the page"));
limitConnections(server);
const port = await listen(server, 0, "0.0.0.0");
afterAll(() => {
  server.close();
  server.closeAllConnections();
});

/** Asks for the page from another address of this computer, and tells what comes. */
function ask(localAddress: string, request: string) {
  const socket = connect({ port, host: "127.0.0.1", localAddress });
  // A refused connection may end in a reset, which without a listener would be thrown as an
  // uncaught error.
  socket.on("error", () => {});
  socket.write(request);
  return {
    isRefused: () => socket.destroyed,
    answer: new Promise<string>((resolve) => socket.on("data", (data) => resolve(String(data)))),
  };
}

test("thousands of half-open requests keep nobody else out", async () => {
  // The blank line that ends the headers is missing, so these requests stay open until the
  // headers' timeout of 20 seconds.
  const half = "GET / HTTP/1.1\r\nhost: ";
  let arrived = 0;
  server.on("connection", () => arrived++);
  const crowd = Array.from({ length: 2100 }, () => ask("127.0.0.9", half));
  await expect.poll(() => arrived).toBe(2100);
  // 2100 connections from one address against a limit of 2000 leave 100 destroyed.
  await expect.poll(() => crowd.filter(({ isRefused }) => isRefused()).length).toBe(100);
  expect(await ask("127.0.0.8", `${half}pos\r\n\r\n`).answer).toContain("the page");
});

test("only a proxy that the operator named is believed whom it speaks for", () => {
  const from = (remoteAddress: string) =>
    senderOf({
      socket: { remoteAddress },
      headers: { "x-forwarded-for": "10.9.9.9, 203.0.113.7" },
    } as unknown as IncomingMessage);
  trustProxies(["192.0.2.10"]);
  expect(["::ffff:192.0.2.10", "192.0.2.11", "127.0.0.1"].map(from)).toEqual([
    "203.0.113.7",
    "192.0.2.11",
    "203.0.113.7",
  ]);
});

test("a request that hardly arrives is ended, and one that waits for this computer isn't", async () => {
  const busy = createServer((request, response) => {
    // Unread for 1500 ms, the body outlasts several checks, and only its waiting bytes keep the
    // connection alive.
    if (request.url === "/later") setTimeout(() => request.resume(), 1500);
    else request.resume();
    request.on("end", () => response.end("taken"));
  });
  // At 1,000 bytes a second, a check every 300 ms asks for 300 new bytes; the drops below bring
  // far fewer.
  endSlowRequests(busy, 300);
  const port = await listen(busy, 0, "127.0.0.1");
  const send = (path: string, length: string) => {
    const line = connect(port, "127.0.0.1");
    line.on("error", () => {});
    line.write(`POST ${path} HTTP/1.1\r\nhost: pos\r\n${length}\r\n\r\n`);
    return line;
  };
  const slow = [send("/", "content-length: 5000"), send("/", "transfer-encoding: chunked")];
  const drops = setInterval(() => {
    slow[0]?.write("a");
    slow[1]?.write("1\r\na\r\n");
  }, 50);
  const film = send("/later", "content-length: 5000000");
  film.write("a".repeat(5_000_000));
  const answer = new Promise((resolve) => film.on("data", (data) => resolve(String(data))));

  await expect.poll(() => slow.every(({ destroyed }) => destroyed), { timeout: 3000 }).toBe(true);
  clearInterval(drops);
  expect(await answer).toContain("taken");
  busy.close().closeAllConnections();
});

test("whoever asks on and on without taking his answers gets no further ones until he does", async () => {
  let answered = 0;
  const busy = createServer(
    inLine((request, response) => {
      answered++;
      response.end(`${request.url} `.padEnd(1_000_000));
    }),
  );
  const port = await listen(busy, 0, "127.0.0.1");
  const ask = (count: number) => {
    const line = connect(port, "127.0.0.1").pause();
    line.on("error", () => {});
    for (let n = 0; n < count; n++) line.write(`GET /${n} HTTP/1.1\r\nhost: pos\r\n\r\n`);
    return line;
  };
  const line = ask(80);
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(answered).toBeGreaterThan(0);
  // Without the line all 80 would be answered at once; here the next waits until the network has
  // taken the one before.
  expect(answered).toBeLessThan(40);

  let taken = "";
  line.resume().on("data", (data) => {
    taken += String(data).replaceAll(" ", "");
  });
  await expect.poll(() => taken.endsWith("/79"), { timeout: 10_000 }).toBe(true);
  // The number after each blank line is the path echoed in a body, so this proves order as well as
  // completeness.
  expect(taken.match(/(?<=\r\n\r\n\/)\d+/g)).toEqual(Array.from({ length: 80 }, (_, n) => `${n}`));

  const endless = ask(1000);
  // More than 100 in line ends the connection. Reading on is needed for the paused client to
  // notice.
  await expect.poll(() => endless.resume().destroyed, { timeout: 3000 }).toBe(true);
  busy.close().closeAllConnections();
});
