/*
 * Forwards ordinary requests over kept-alive connections, and upgraded ones as a raw two-way
 * stream, to a port on 127.0.0.1. Both ways replace x-forwarded-for with what `senderOf` finds,
 * and both tear down the other side when one ends.
 */
import { Agent, type IncomingMessage, request as open, type ServerResponse } from "node:http";
import { connect, type Socket } from "node:net";
import { senderOf } from "./senders";

/** Hands requests to a host on this computer as a reverse proxy does, which names whom it speaks for. */
export function passOnTo(port: number) {
  const agent = new Agent({ keepAlive: true });
  const headersOf = (request: IncomingMessage) => ({
    ...request.headers,
    "x-forwarded-for": senderOf(request),
  });

  return {
    answer(request: IncomingMessage, response: ServerResponse) {
      const { method, url: path } = request;
      const passed = open({
        agent,
        host: "127.0.0.1",
        port,
        method,
        path,
        headers: headersOf(request),
      });
      passed.on("response", (answer) => {
        // The raw list keeps repeated headers, such as several set-cookie lines, apart.
        response.writeHead(answer.statusCode ?? 502, answer.statusMessage, answer.rawHeaders);
        answer.pipe(response);
        answer.on("error", () => response.destroy());
      });
      passed.on("error", () => {
        // Once the head is out, the status can't change; cutting the connection tells the client
        // that the answer is incomplete.
        if (response.headersSent) response.destroy();
        else response.writeHead(502).end("The server is starting again. Try again.");
      });
      // A client that leaves early would otherwise keep the host working for nobody.
      response.on("close", () => passed.destroy());
      request.pipe(passed);
    },

    upgrade(request: IncomingMessage, socket: Socket, head: Buffer) {
      const passed = connect(port, "127.0.0.1", () => {
        const lines = Object.entries(headersOf(request)).map(
          ([name, value]) => `${name}: ${value}`,
        );
        passed.write(`GET ${request.url} HTTP/1.1\r\n${lines.join("\r\n")}\r\n\r\n`);
        // These bytes came in together with the upgrade request, so they must go before whatever
        // the pipe brings.
        passed.write(head);
        socket.pipe(passed).pipe(socket);
      });
      for (const [one, other] of [
        [socket, passed],
        [passed, socket],
      ] as const) {
        one.on("error", () => other.destroy());
        one.on("close", () => other.destroy());
      }
    },
  };
}
