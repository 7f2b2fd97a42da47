import { once } from "node:events";
import type { IncomingMessage } from "node:http";
import { type AddressInfo, createServer, type Server, type Socket } from "node:net";
import { createPrintBridge } from "./server";

/**
 * A printer on loopback that keeps what it gets: one entry for each job sent to it. Who only looks whether it is
 * there sends none.
 */
export async function startFakePrinter(onConnection: (socket: Socket) => void = () => {}) {
  const jobs: Buffer[] = [];
  const finished: Promise<unknown>[] = [];
  const server = createServer((socket) => {
    let job: number | undefined;
    socket.on("data", (data) => {
      job ??= jobs.push(Buffer.alloc(0)) - 1;
      jobs[job] = Buffer.concat([jobs[job] ?? Buffer.alloc(0), data]);
    });
    socket.on("error", () => {});
    finished.push(once(socket, "close"));
    onConnection(socket);
  });
  const port = await listen(server);
  return {
    port,
    server,
    /** The jobs so far, each complete. */
    async received() {
      await Promise.all(finished);
      return jobs;
    },
    jobs,
    stop: () => server.close(),
  };
}

/** A request may say whom it comes from: the tests' own connections all start on this computer. */
export async function startBridge(allowedOrigins: string[] = []) {
  const callerOf = ({ socket, headers }: IncomingMessage) =>
    String(headers["x-caller"] ?? socket.remoteAddress);
  const server = createPrintBridge({ allowedOrigins, callerOf });
  const port = await listen(server);
  return { server, port, url: `http://127.0.0.1:${port}`, stop: () => server.close() };
}

/** A port on which nothing listens. */
export async function unusedPort(): Promise<number> {
  const server = createServer();
  const port = await listen(server);
  server.close();
  await once(server, "close");
  return port;
}

async function listen(server: Server): Promise<number> {
  server.listen(0, "127.0.0.1");
  await once(server, "listening");
  return (server.address() as AddressInfo).port;
}
