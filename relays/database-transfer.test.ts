import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { databaseTransfer } from "./database-transfer";

/** The new server: remembers what it was asked, and answers as it was told. */
let server: Server;
let target: string;
let asked: { path?: string; key?: unknown; body: string }[];
let answer: { status: number; text: string; location?: string };

beforeAll(async () => {
  server = createServer(async (request, response) => {
    let body = "";
    for await (const part of request) body += part;
    asked.push({ path: request.url, key: request.headers.authorization, body });
    response.writeHead(answer.status, answer.location ? { location: answer.location } : {});
    response.end(answer.text);
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  target = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => server.close());
beforeEach(() => {
  asked = [];
  answer = { status: 200, text: '[{"n": 1}]' };
});

const askWhetherAdmin = async (token: string) => Response.json(token === "admin");
const relay = databaseTransfer({
  sources: [
    { url: "https://live.example.com", askWhetherAdmin },
    { url: "/backend/demo", askWhetherAdmin },
  ],
});

async function send(change: Record<string, unknown> = {}, method = "POST") {
  const body = {
    source_url: "https://live.example.com",
    source_anon_key: "anon",
    admin_token: "admin",
    target_url: `${target}/`,
    target_service_role_key: "service",
    query: "select 1 as n",
    ...change,
  };
  const response = await relay(
    new Request("http://pos.lan/db-transfer-relay", {
      method,
      body: method === "POST" ? JSON.stringify(body) : undefined,
    }),
  );
  expect(response.headers.get("access-control-allow-origin")).toBeNull();
  return { status: response.status, body: response.body && (await response.json()) };
}

test("brings a text to the new server with its key", async () => {
  const { status, body } = await send();
  expect(status).toBe(200);
  expect(body).toMatchObject({ ok: true, http_code: 200, data: [{ n: 1 }] });
  expect(asked).toEqual([
    { path: "/pg/query", key: "Bearer service", body: '{"query":"select 1 as n"}' },
  ]);
});

test.each([
  { change: { source_url: "https://live.example.com//" }, status: 200 },
  { change: { source_url: "https://pos.lan/backend/demo" }, status: 200 },
  { change: { source_url: "https://elsewhere.lan/backend/demo" }, status: 403, error: "Forbidden" },
  { change: { source_url: "https://other.example.com" }, status: 403, error: "Forbidden" },
  { change: { admin_token: "waiter" }, status: 403, error: "Forbidden" },
  { change: { query: "" }, status: 400, error: "Missing required transfer parameters" },
  { change: { target_url: "ftp://new" }, status: 400, error: "must start with http" },
])("asks nobody unless an administrator of ours does: $change", async (given) => {
  const { status, body } = await send(given.change);
  expect(status).toBe(given.status);
  if (given.error) expect(body.error).toContain(given.error);
  expect(asked).toHaveLength(status === 200 ? 1 : 0);
});

test.each([
  { says: { status: 200, text: "done" }, expected: { ok: true, data: "done" } },
  {
    says: { status: 401, text: "x".repeat(900) },
    expected: { ok: false, http_code: 401, error: "x".repeat(800) },
  },
  {
    says: { status: 302, text: "", location: "http://thief.example.com" },
    expected: { ok: false, http_code: 302 },
  },
])("tells what the new server says: $says.status", async ({ says, expected }) => {
  answer = says;
  expect(await send()).toMatchObject({ status: 200, body: expected });
});

test("says that nobody is there", async () => {
  const { status, body } = await send({ target_url: "http://127.0.0.1:1" });
  expect(status).toBe(502);
  expect(body).toMatchObject({ ok: false, error: expect.stringMatching(/^Target connection/) });
  expect((await send({}, "GET")).status).toBe(405);
  expect((await send({}, "OPTIONS")).status).toBe(204);
});
