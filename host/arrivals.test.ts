/*
 * A real server on a free local port is read through readInTurns, and most tests write raw bytes
 * to it, many requests in one go. Senders are told apart by address, so the tests that use raw
 * lines each speak from a loopback address of their own. An ordinary answer is a JSON list of
 * path, body length, last five characters and number of parts, from which order, loss and joining
 * can be read.
 */
import { createServer, request } from "node:http";
import { connect } from "node:net";
import { afterAll, expect, test } from "vitest";
import { readInTurns } from "./arrivals";
import { speakerOn } from "./senders";
import { listen } from "./server";

const answered = new Map<string, number>();
/**
 * Counts unanswered requests whose connection has closed. It isn't reset, so the last test reads
 * it as a running total.
 */
let left = 0;
const server = createServer(async (request, response) => {
  if (request.url === "/never") {
    response.once("close", () => left++);
    return;
  }
  const { remoteAddress = "" } = request.socket;
  answered.set(remoteAddress, (answered.get(remoteAddress) ?? 0) + 1);
  // So long a request keeps everybody waiting.
  for (const start = performance.now(); performance.now() - start < 0.5; );
  let parts = 0;
  let text = "";
  for await (const part of request) {
    parts++;
    text += part;
    if (request.url === "/slowly") await new Promise((resolve) => setTimeout(resolve, 1));
  }
  response.end(JSON.stringify([request.url, text.length, text.slice(-5), parts]));
});
// What came in together with the request is in head, and the rest follows as data. The blank line
// before the answer lets answers() find it like an HTTP body.
server.on("upgrade", (_request, socket, head) => {
  let heard = String(head);
  socket.on("data", (data) => {
    heard += data;
    if (heard.endsWith("end")) socket.end(`\r\n\r\n${JSON.stringify(heard.split(" "))}`);
  });
});
readInTurns(server, (socket) => socket.remoteAddress ?? speakerOn(socket));
const port = await listen(server, 0, "127.0.0.1");
afterAll(() => {
  server.close();
  server.closeAllConnections();
});

function say(localAddress: string, words: string) {
  const line = connect({ port, host: "127.0.0.1", localAddress });
  line.on("error", () => {});
  let heard = "";
  line.on("data", (data) => {
    heard += data;
  });
  line.write(words);
  // All that was heard is parsed anew at each call, and a list counts once its closing bracket is
  // there.
  const answers = () =>
    [...heard.matchAll(/\r\n\r\n(\[.*?\])/g)].map(([, text = ""]) => JSON.parse(text));
  return { line, answers };
}
const get = (path: string) => `GET ${path} HTTP/1.1\r\nhost: pos\r\n\r\n`;
const chunked = (path: string) =>
  `POST ${path} HTTP/1.1\r\nhost: pos\r\ntransfer-encoding: chunked\r\n\r\n`;

test("whoever sends hundreds of requests in one breath on each of his connections keeps others waiting for a few of them", async () => {
  // 60 lines with 150 requests each make 9000, at half a millisecond or more apiece. One line
  // carries about 64 kB, which stays below MOST_AHEAD, so none is cut off for asking too much.
  const crowd = Array.from({ length: 60 }, () =>
    say("127.0.0.7", get("/".padEnd(400, "x")).repeat(150)),
  );
  await expect.poll(() => answered.get("127.0.0.7") ?? 0, { interval: 1 }).toBeGreaterThan(0);
  const before = answered.get("127.0.0.7") ?? 0;
  const till = say("127.0.0.8", get("/till"));
  await expect.poll(() => till.answers().length, { interval: 1 }).toBe(1);
  expect((answered.get("127.0.0.7") ?? 0) - before).toBeLessThan(3000);
  for (const { line } of crowd) line.destroy();
});

test("each request is answered in its turn, and a body arrives whole in few parts however it was cut", async () => {
  // Each "a" takes six bytes on the wire, so 30,000 of them make 180,000 bytes, or about 44 pieces
  // of 4096. What one piece brings is joined, which keeps the parts below 100.
  const crumbs = `${"1\r\na\r\n".repeat(30_000)}4\r\nlast\r\n0\r\n\r\n`;
  const { answers } = say("127.0.0.6", get("/1") + chunked("/2") + crumbs + get("/3"));
  await expect.poll(() => answers().length, { timeout: 5000 }).toBe(3);
  expect(answers().map(([path, length, end]) => [path, length, end])).toEqual([
    ["/1", 0, ""],
    ["/2", 30_004, "alast"],
    ["/3", 0, ""],
  ]);
  expect(answers()[1][3]).toBeLessThan(100);
});

test("a long body waits for whoever takes it slowly, and none of it is lost", async () => {
  const answer = new Promise<string>((resolve) => {
    const film = request({ port, method: "POST", path: "/slowly" }, (response) =>
      response.on("data", (data) => resolve(String(data))),
    );
    // A body given whole to end() goes out with its length and not in chunks, so joinParts has no
    // share in this. The number of parts is left open.
    film.end(`${"a".repeat(3_000_000)}end`);
  });
  expect(JSON.parse(await answer)).toEqual(["/slowly", 3_000_003, "aaend", expect.any(Number)]);
});

test("what follows on a line that changes its protocol arrives in its order", async () => {
  const words = Array.from({ length: 20_000 }, (_, n) => `${n}`).concat("end");
  const change = "GET / HTTP/1.1\r\nhost: pos\r\nconnection: upgrade\r\nupgrade: words\r\n\r\n";
  const { answers } = say("127.0.0.5", change + words.join(" "));
  await expect.poll(() => answers()[0]).toEqual(words);
});

test("whoever hangs up is missed, though what he said last lies unread", async () => {
  // A short request is 29 bytes. 300 of them wait as 8,700 bytes, while 20,000 make 580,000, which
  // is over MOST_AHEAD and gets the line destroyed.
  const lines = [1, 300, 20_000].map(
    (more) => say("127.0.0.4", get("/never") + get("/").repeat(more)).line,
  );
  // The last one has asked for far too much.
  await expect.poll(() => left).toBe(1);
  // One line breaks off and the other ends in good order. Either way the unanswered request has to
  // be given up, which brings the count from 1 to 3.
  lines[0]?.destroy();
  lines[1]?.end();
  await expect.poll(() => left).toBe(3);
});
