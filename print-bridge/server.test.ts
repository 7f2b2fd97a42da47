import { request as httpRequest } from "node:http";
import { afterAll, beforeAll, expect, test } from "vitest";
import { startBridge, startFakePrinter, unusedPort } from "./testing";

let bridge: Awaited<ReturnType<typeof startBridge>>;
beforeAll(async () => {
  bridge = await startBridge(["https://pos.example"]);
});
afterAll(() => bridge.stop());

async function post(path: string, body: unknown, headers: Record<string, string> = {}) {
  const response = await fetch(bridge.url + path, {
    method: "POST",
    headers,
    body: typeof body === "string" ? body : JSON.stringify(body),
  });
  return { status: response.status, body: await response.json() };
}

const base64 = (text: string) => Buffer.from(text).toString("base64");

test("raw TCP hands the printer exactly the bytes of the job, once", async () => {
  const printer = await startFakePrinter();
  const bytes = Buffer.from(Array.from({ length: 100_000 }, (_, index) => index % 256));
  const job = { ip: "127.0.0.1", port: printer.port, payloadBase64: bytes.toString("base64") };

  const reply = await post("/print-tcp", job);
  expect(reply).toMatchObject({ status: 200, body: { ok: true, bytesSent: 100_000 } });
  const jobs = await printer.received();
  expect(jobs).toHaveLength(1);
  expect(jobs[0]?.equals(bytes)).toBe(true);
  printer.stop();
});

test("a printer that is off is told at once, and nothing is in doubt", async () => {
  const port = await unusedPort();
  const reply = await post("/print-tcp", { ip: "127.0.0.1", port, payloadBase64: "QQ==" });
  expect(reply.status).toBe(500);
  // Whoever had waited for it in vain would say that the connection timed out.
  expect(reply.body.error).toContain(`Printer socket error (127.0.0.1:${port}): `);
  expect(reply.body).not.toHaveProperty("outcomeUnknown");
});

// More than the system's buffers between the two sides hold.
const longJob = Buffer.alloc(8_000_000, "x").toString("base64");

test("a printer that takes no more data fails, and the outcome is in doubt", async () => {
  const printer = await startFakePrinter((socket) => socket.pause());
  const job = { ip: "127.0.0.1", port: printer.port, payloadBase64: longJob };
  const reply = await post("/print-tcp", job);
  expect(reply).toEqual({
    status: 500,
    body: {
      ok: false,
      error: `Connection timed out reaching printer 127.0.0.1:${printer.port}`,
      outcomeUnknown: true,
    },
  });
  printer.stop();
});

test("a printer that hangs up in the middle leaves the outcome in doubt", async () => {
  const printer = await startFakePrinter((socket) => {
    socket.once("data", () => socket.resetAndDestroy());
  });
  const job = { ip: "127.0.0.1", port: printer.port, payloadBase64: longJob };
  const reply = await post("/print-tcp", job);
  expect(reply.status).toBe(500);
  expect(reply.body.error).toContain(`Printer socket error (127.0.0.1:${printer.port}): `);
  expect(reply.body.outcomeUnknown).toBe(true);
  expect(printer.jobs).toHaveLength(1);
  printer.stop();
});

test("LPD sends one piece for each acknowledgement", async () => {
  const pieces: string[] = [];
  const printer = await startFakePrinter((socket) => {
    socket.on("data", (data) => {
      pieces.push(data.toString());
      socket.write("\0");
    });
  });
  const reply = await post("/print-lpd", {
    ip: " 127.0.0.1 ",
    port: printer.port,
    queueName: "front desk; rm",
    payloadBase64: base64("RECEIPT"),
  });
  expect(reply.body).toEqual({ ok: true, bytesSent: 7, queue: "frontdeskrm" });

  const number = /dfA(\d{3})Dizodad/.exec(pieces[3] ?? "")?.[1];
  const control = `HDizodad\nPDizodad\nldfA${number}Dizodad\nUdfA${number}Dizodad\nNDizodadJob\n`;
  expect(pieces).toEqual([
    "\x02frontdeskrm\n",
    `\x02${control.length} cfA${number}Dizodad\n`,
    `${control}\0`,
    `\x037 dfA${number}Dizodad\n`,
    "RECEIPT\0",
  ]);
  printer.stop();
});

test.each([
  {
    name: "refuses the queue",
    reply: "\x01",
    error: (port: number) => `LPD queue "lp" returned non-zero ACK (1) on 127.0.0.1:${port}`,
  },
  {
    name: "hangs up",
    reply: null,
    error: (port: number) => `LPD socket error (127.0.0.1:${port}): connection closed`,
  },
])("an LPD printer that $name fails the job before anything is printed", async (answer) => {
  const printer = await startFakePrinter((socket) => {
    socket.once("data", () => (answer.reply ? socket.write(answer.reply) : socket.end()));
  });
  const { port } = printer;
  const reply = await post("/print-lpd", { ip: "127.0.0.1", port, payloadBase64: "QQ==" });
  expect(reply).toEqual({ status: 500, body: { ok: false, error: answer.error(port) } });
  printer.stop();
});

test.each([
  ["/print-tcp", { ip: "127.0.0.1" }, 400, "Missing ip or payloadBase64"],
  ["/print-tcp", { ip: "127.0.0.1", payloadBase64: "%%%" }, 400, "Missing ip or payloadBase64"],
  [
    "/print-tcp",
    { ip: "8.8.8.8", payloadBase64: "QQ==" },
    500,
    "Blocked non-LAN printer address: 8.8.8.8",
  ],
  [
    "/print-lpd",
    { ip: "8.8.8.8", payloadBase64: "QQ==" },
    500,
    "Blocked non-LAN LPD address: 8.8.8.8",
  ],
  ["/print-ipp", "null", 400, "Missing printer IP address"],
  ["/ping-tcp", { ip: "example.com" }, 400, "Invalid private LAN IP address"],
  ["/health", {}, 404, "Unknown bridge endpoint"],
  [
    "/print-usb",
    { usbDevicePath: "/etc/hosts", payloadBase64: "QQ==" },
    500,
    "No direct USB printer endpoint (/dev/usb/lp0 or ipp-usb 127.0.0.1:60000) was detected or writable on this host.",
  ],
])("POST %s %j: %i %s", async (path, body, status, error) => {
  expect(await post(path, body)).toEqual({ status, body: { ok: false, error } });
});

test("a body of 12 MiB is read, one byte more is refused", async () => {
  const empty = JSON.stringify({ ip: "" });
  const padded = (size: number) => empty + " ".repeat(size - empty.length);
  const limit = 12 * 1024 * 1024;
  expect((await post("/print-ipp", padded(limit))).status).toBe(400);
  const refused = await post("/print-ipp", padded(limit + 1));
  expect(refused).toEqual({ status: 500, body: { ok: false, error: "Payload too large" } });
});

test("pages of the restaurant are served, pages of other websites print nothing", async () => {
  const printer = await startFakePrinter();
  const job = { ip: "127.0.0.1", port: printer.port, payloadBase64: "QQ==" };
  const from = (Origin: string) => post("/print-tcp", job, { Origin });
  expect((await from("https://pos.example")).status).toBe(200);
  expect((await from("https://evil.example")).status).toBe(403);
  expect((await from("null")).status).toBe(403);
  expect(await printer.received()).toHaveLength(1);
  printer.stop();
});

test("others reach the printers, but nothing that this computer keeps to itself", async () => {
  const service = await startFakePrinter();
  const send = async (ip: string, port: number, headers: Record<string, string>) => {
    const { body } = await post("/print-tcp", { ip, port, payloadBase64: "QQ==" }, headers);
    return body.error ?? "printed";
  };
  const refusal = /^Only this computer itself may print to/;
  const tablet = { "x-caller": "192.168.1.20" };
  for (const ip of ["127.0.0.1", "127.1.2.3", "localhost", "::1", " 127.000.000.001 "]) {
    expect(await send(ip, service.port, tablet)).toMatch(refusal);
    expect(await send(ip, 9100, tablet)).toMatch(refusal);
  }
  // A page of somebody else's computer, open in a browser on this one.
  expect(await send("127.0.0.1", service.port, { Origin: "http://192.168.1.66" })).toMatch(refusal);
  const ping = await post("/ping-tcp", { ip: "127.0.0.1", port: service.port }, tablet);
  expect(ping.body.error).toMatch(refusal);
  expect(service.jobs).toEqual([]);

  expect(await send("127.0.0.1", service.port, { Origin: "http://localhost:8080" })).toBe(
    "printed",
  );
  service.stop();
});

test("a website that points its own name at this computer learns nothing", async () => {
  const status = await new Promise((resolve) => {
    const headers = { Host: "rebound.evil.example" };
    httpRequest(`${bridge.url}/health`, { headers }, (reply) => {
      reply.resume();
      resolve(reply.statusCode);
    }).end();
  });
  expect(status).toBe(403);
});
