/*
 * Runs a small HTTP server on this computer that notes what reaches it, and sends requests there
 * through `openOutsideServices`. An answer or error shows what the asker saw, and `heard` shows
 * whether a request arrived at all. The tests share the server and that list, so they must run one
 * after another and each empties it first.
 */
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openOutsideServices } from "./outside-services";

let server: Server;
let port: number;
const heard: string[] = [];

beforeAll(async () => {
  server = createServer(async (request, response) => {
    let body = "";
    for await (const part of request) body += part;
    heard.push(`${request.method} ${request.url} ${request.headers["x-key"] ?? ""} ${body}`);
    // There is no return here: the 302 keeps its status and still gets the body "thanks" below.
    if (request.url === "/away") response.writeHead(302, { location: `http://127.0.0.1:${port}/` });
    // Two million characters are more than the 1,048,576 bytes that `ask` takes.
    response.end(request.url === "/endless" ? "x".repeat(2_000_000) : "thanks");
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  port = (server.address() as AddressInfo).port;
});
afterAll(() => server.close());

test.each([
  "http://127.0.0.1:PORT/",
  "http://localhost:PORT/",
  "http://2130706433:PORT/",
  "http://0x7f.1:PORT/",
  "http://[::1]:PORT/",
  "http://[::ffff:127.0.0.1]:PORT/",
  "http://0.0.0.0:PORT/",
  "http://10.1.2.3/",
  "http://172.31.255.255/",
  "http://192.168.1.1/",
  "http://169.254.169.254/latest/meta-data",
  "http://[fe80::1]/",
  "http://[fd00::1]/",
])("a restaurant's address may not lead into this network: %s", async (url) => {
  heard.length = 0;
  const { ask } = openOutsideServices({ lanServices: ["mail.lan"] });
  const asked = ask({ method: "GET", url: url.replace("PORT", String(port)) });
  await expect(asked).rejects.toThrow("this server's own network");
  expect(heard).toEqual([]);
});

test("the operator allows a host of the network, and a redirect from there is not followed", async () => {
  heard.length = 0;
  const { ask } = openOutsideServices({ lanServices: ["localhost"] });
  const away = { method: "POST", url: `http://localhost:${port}/away`, body: "a=1" };
  expect((await ask(away)).status).toBe(302);
  // Two spaces, because no x-key was sent. Following the redirect would have added a second entry.
  expect(heard).toEqual(["POST /away  a=1"]);
  const endless = ask({ method: "GET", url: `http://localhost:${port}/endless` });
  await expect(endless).rejects.toThrow("answered too much");
});

test("one address can take the place of all services", async () => {
  heard.length = 0;
  const { ask } = openOutsideServices({ servicesUrl: `http://127.0.0.1:${port}/all` });
  const url = "https://api.stripe.com/v1/balance?a=%20b";
  const answer = await ask({ method: "GET", url, headers: { "x-key": "k" } });
  expect(answer).toEqual({ status: 200, body: "thanks" });
  expect(heard).toEqual(["GET /all/api.stripe.com/v1/balance?a=%20b k "]);
});
