import { createServer, type IncomingMessage } from "node:http";
import { connect } from "node:net";
import { afterAll, expect, test } from "vitest";
import { limitConnections, senderOf, trustProxies } from "./senders";
import { listen } from "./server";

const server = createServer((_request, response) => response.end("the page"));
limitConnections(server);
const port = await listen(server, 0, "0.0.0.0");
afterAll(() => {
  server.close();
  server.closeAllConnections();
});

/** Asks for the page from another address of this computer; answers what came. */
function ask(localAddress: string, request: string) {
  return new Promise<string>((resolve) => {
    const socket = connect({ port, host: "127.0.0.1", localAddress });
    socket.on("data", (data) => resolve(String(data)));
    socket.on("error", () => {});
    socket.on("close", () => resolve("refused"));
    socket.write(request, () => setTimeout(resolve, 3000, "waiting"));
  });
}

test("thousands of half-open requests keep nobody else out", async () => {
  const half = "GET / HTTP/1.1\r\nhost: ";
  const crowd = Array.from({ length: 2100 }, () => ask("127.0.0.9", half));
  const answers = await Promise.all(crowd);
  expect(answers.filter((answer) => answer === "refused")).toHaveLength(100);
  expect(await ask("127.0.0.8", `${half}pos\r\n\r\n`)).toContain("the page");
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
