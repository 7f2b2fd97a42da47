import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test } from "vitest";
import { printDocument } from "./dispatcher";

const receipt = {
  title: "Fish & Chips",
  items: [{ qty: 2, name: "Cod", amount: "£9", notes: ["No salt"] }],
  openCashDrawer: true,
  drawerPin: 5,
};

const requests: { path?: string; body: string }[] = [];
let reply = { status: 200, body: "" };
const server = createServer(async (request, response) => {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  requests.push({ path: request.url, body: Buffer.concat(chunks).toString() });
  response.writeHead(reply.status).end(reply.body);
});
beforeAll(() => once(server.listen(0, "127.0.0.1"), "listening"));
afterAll(() => server.close());

function print(connection_protocol: string) {
  const { port } = server.address() as AddressInfo;
  const printer = { name: "Counter", connection_protocol, ip_address: "127.0.0.1", port };
  return printDocument(printer, receipt);
}

test("an Epson printer counts as printed only when it says so", async () => {
  reply = { status: 200, body: '<response success="true" code=""/>' };
  expect(await print("epos_http")).toMatchObject({ ok: true, protocolUsed: "epos_http" });
  const sent = requests.at(-1);
  expect(sent?.path).toBe("/cgi-bin/epos/service.cgi?devid=local_printer&timeout=10000");
  expect(sent?.body).toContain("Fish &amp; Chips&#10;</text>");
  expect(sent?.body).toContain("   + No salt&#10;");
  expect(sent?.body).toContain('<pulse drawer="drawer_2" time="pulse_100" />');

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
  expect(sent?.body).toContain("Fish &amp;amp; Chips&amp;#10;&lt;/text&gt;");
  expect(sent?.body).not.toContain("No salt");
});
