/*
 * Sends print jobs to printers on this computer and checks what arrives, what comes back and how
 * failures are reported. In most tests an HTTP server in the same process plays the printer: it
 * answers the question about formats, records the job, and gives the status or the silence that
 * the test asked for. Such a test starts its own server on its own port, so nothing is shared
 * between them. Two tests stand apart: one reads the bytes of a fallback PDF without a printer,
 * and the last runs the installed CUPS tools.
 */
import { execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createInterface } from "node:readline";
import { expect, test } from "vitest";
import { buildFallbackPdfBuffer } from "./fallback-documents";
import { sendDirectIppPrintJob } from "./ipp";
import { encodeIppAttr, parseIppResponse, TAG } from "./ipp-message";
import { unusedPort } from "./testing";

/**
 * What the simulated printer does. The status, message and silence apply to jobs alone; a question
 * about formats is answered with success as long as the path is right.
 */
type Behaviour = {
  formats?: string[];
  path?: string;
  status?: number;
  message?: string;
  isSilent?: boolean;
};

/** A printer that answers as told and keeps the jobs it took, with their attributes. */
async function startIppPrinter({ formats = [], path = "/ipp/print", ...job }: Behaviour) {
  const jobs: { attrs: object; document: string }[] = [];
  const server = createServer(async (request, response) => {
    const chunks: Buffer[] = [];
    for await (const chunk of request) chunks.push(chunk);
    const body = Buffer.concat(chunks);
    if (request.url !== path) return response.writeHead(404).end();
    // An IPP message starts with two version bytes, and the operation code follows as a 16-bit
    // number. Code 0x000b asks for the printer's attributes; whatever else comes is kept as a job.
    const isQuestion = body.readUInt16BE(2) === 0x000b;
    if (!isQuestion) {
      // The response parser can read a request because IPP gives both the same layout: an
      // eight-byte head, then groups of attributes.
      const { attrs } = parseIppResponse(body);
      // The document starts after the end-of-attributes byte 3. Looking for the format name
      // followed by that byte finds the place, provided that document-format stays the last
      // attribute of the job message.
      const marker = Buffer.concat([
        Buffer.from(String(attrs["document-format"])),
        Buffer.from([3]),
      ]);
      const start = body.indexOf(marker) + marker.length;
      // With latin1 each byte becomes one character, so binary pages can be matched with regular
      // expressions.
      jobs.push({ attrs, document: body.subarray(start).toString("latin1") });
      // The job is recorded before this return, so a test can see that it arrived although no
      // answer goes out.
      if (job.isSilent) return;
    }
    // Version 2.0, status 0 and request number 1. The next line replaces the status, at offset 2,
    // for jobs.
    const status = Buffer.from([2, 0, 0, 0, 0, 0, 0, 1]);
    if (!isQuestion) status.writeUInt16BE(job.status ?? 0, 2);
    const attributes = isQuestion
      ? formats.map((format, n) =>
          encodeIppAttr(TAG.mimeType, n ? "" : "document-format-supported", format),
        )
      : [
          encodeIppAttr(0x21, "job-id", 7),
          ...(job.message ? [encodeIppAttr(0x41, "status-message", job.message)] : []),
        ];
    response.writeHead(200, { "Content-Type": "application/ipp" });
    response.end(Buffer.concat([status, Buffer.from([4]), ...attributes, Buffer.from([3])]));
  });
  // Port 0 lets the system choose a free port, which is read back once the server listens.
  server.listen(0, "127.0.0.1");
  await once(server, "listening");
  const { port } = server.address() as AddressInfo;
  // Closing the server stops new connections; the unanswered request of a silent printer has to be
  // cut off separately.
  const stop = () => {
    server.close();
    server.closeAllConnections();
  };
  return { port, jobs, stop };
}

/**
 * This text differs from the "RaS2PwgRaster" start of a page built from lines, so the tests can
 * tell which of the two was sent.
 */
const PWG = { pwgRasterBase64: btoa("RaS2 page"), lines: ["HELLO"] };

// In order: a printer that names no formats gets raster; names match in any letter case, at a
// second path; raster is built from the lines when the job brings none; JPEG is used where raster
// isn't taken; and a PDF is built from the lines when the job has none.
test.each([
  [{ formats: [] }, PWG, "image/pwg-raster", /^RaS2 page$/],
  [
    { formats: ["Image/PWG-Raster", "image/jpeg"], path: "/ipp/printer" },
    PWG,
    "image/pwg-raster",
    /^RaS2 page$/,
  ],
  [{ formats: ["image/pwg-raster"] }, { lines: ["HELLO"] }, "image/pwg-raster", /^RaS2PwgRaster/],
  [
    { formats: ["image/urf", "image/jpeg"] },
    { ...PWG, jpegBase64: btoa("JFIF") },
    "image/jpeg",
    /^JFIF$/,
  ],
  [{ formats: ["application/pdf"] }, PWG, "application/pdf", /^%PDF-1.4[\s\S]*\(HELLO\) Tj/],
])("a printer with %j gets %j as %s", async (behaviour: Behaviour, job, format, document) => {
  const printer = await startIppPrinter(behaviour);
  const place = { ip: "127.0.0.1", port: printer.port };
  // The name has 100 characters so that the cut to 80 shows in the attributes below.
  const result = await sendDirectIppPrintJob({ ...place, ...job, jobName: "x".repeat(100) });
  expect(result).toMatchObject({ ok: true, formatUsed: format, jobId: 7 });
  expect(printer.jobs).toHaveLength(1);
  expect(printer.jobs[0]?.document).toMatch(document);
  expect(printer.jobs[0]?.attrs).toMatchObject({
    "job-name": "x".repeat(80),
    "document-format": format,
    "printer-uri": `ipp://127.0.0.1:${printer.port}${behaviour.path ?? "/ipp/print"}`,
  });
  printer.stop();
});

test("a printer that takes PostScript only gets nothing that it would print as garbage", async () => {
  const printer = await startIppPrinter({ formats: ["application/postscript"] });
  const job = sendDirectIppPrintJob({ ip: "127.0.0.1", port: printer.port, ...PWG });
  await expect(job).rejects.toThrow(/takes only application\/postscript/);
  // The format is chosen before the job message is built, so the printer has seen the question and
  // no job.
  expect(printer.jobs).toEqual([]);
  printer.stop();
});

test("a refusal is told in the printer's words, and nothing is in doubt", async () => {
  const printer = await startIppPrinter({ status: 0x0400, message: "No paper" });
  const job = sendDirectIppPrintJob({ ip: "127.0.0.1", port: printer.port, ...PWG });
  // The printer did answer, so it is certain that the job was refused, and printing again can't
  // give a second copy.
  await expect(job).rejects.toMatchObject({
    message: `Printer 127.0.0.1:${printer.port} returned IPP status 0x0400 for image/pwg-raster (No paper)`,
    outcomeUnknown: false,
  });
  printer.stop();
});

test("a printer that falls silent over the job leaves it in doubt, within the nine seconds that pages wait", async () => {
  // The silence concerns the job alone: the format question is still answered, or the sender
  // wouldn't get as far as printing.
  const printer = await startIppPrinter({ isSilent: true });
  const start = performance.now();
  const job = sendDirectIppPrintJob({ ip: "127.0.0.1", port: printer.port, ...PWG });
  await expect(job).rejects.toMatchObject({ outcomeUnknown: true });
  expect(performance.now() - start).toBeLessThan(9000);
  // One job and no more: after the silence it isn't tried again at another path.
  expect(printer.jobs).toHaveLength(1);
  printer.stop();
});

test("a printer that is off is told at once", async () => {
  // With nobody listening, the first probe of the port fails and no path is tried.
  const port = await unusedPort();
  const start = performance.now();
  await expect(sendDirectIppPrintJob({ ip: "127.0.0.1", port })).rejects.toMatchObject({
    message: `Could not establish Direct IPP session with 127.0.0.1:${port}`,
    outcomeUnknown: false,
  });
  // Whoever waits for its answer gives up after seven and a half.
  expect(performance.now() - start).toBeLessThan(7000);
});

test("the places in a fallback PDF are where its table says, whatever the text", () => {
  // Brackets and backslashes have a meaning in PDF strings and must be escaped, the rupee sign is
  // dropped, and 61 lines make the content long enough to shift the offsets.
  const file = buildFallbackPdfBuffer(["A (1) \\ ₹5", ...new Array(60).fill("more")]).toString();
  expect(file).toContain("(A \\(1\\) \\\\ 5) Tj T*");
  // The number after startxref counts bytes while slice counts characters. They agree as long as
  // each character in the file takes one byte.
  const table = file.slice(Number(/startxref\n(\d+)/.exec(file)?.[1]));
  expect(table).toMatch(/^xref\n0 6\n/);
  // Entries in use end in "n"; the free entry for object 0 doesn't match, so index 0 belongs to
  // object 1.
  const places = [...table.matchAll(/^(\d{10}) 00000 n $/gm)].map(([, place]) => Number(place));
  places.forEach((place, index) => {
    expect(file.slice(place)).toMatch(new RegExp(`^${index + 1} 0 obj `));
  });
  const [, length] = /\/Length (\d+)/.exec(file) ?? [];
  // The 7 skips "stream" and its line break, which don't count towards the declared length.
  const content = file.slice(file.indexOf("stream\n") + 7, file.indexOf("\nendstream"));
  expect(content).toHaveLength(Number(length));
});

/**
 * "which" ends with an error for an unknown command, execFileSync throws, and the test is skipped
 * instead of failing.
 */
const isInstalled = (command: string) => {
  try {
    return Boolean(execFileSync("which", [command], { stdio: "pipe" }).length);
  } catch {
    return false;
  }
};

// From the package cups-ipp-utils: a printer, and a filter that reads its pages, which nobody here wrote.
test.skipIf(!["ippeveprinter", "ippevepcl", "dbus-daemon"].every(isInstalled))(
  "a printer of other people's making prints our page",
  async () => {
    const folder = mkdtempSync(join(tmpdir(), "ipp-"));
    // It announces itself through the system's message bus, and doesn't start without one.
    const bus = spawn("dbus-daemon", ["--session", "--nofork", "--print-address=1"]);
    // The bus prints its address as its first line, and the printer needs that address in its
    // environment.
    const [DBUS_SYSTEM_BUS_ADDRESS] = await once(createInterface(bus.stdout), "line");
    const port = await unusedPort();
    const formats = "application/pdf,image/pwg-raster";
    // The -k option keeps the printed documents in the folder, where they are read below.
    const args = ["-r", "off", "-k", "-d", folder, "-p", `${port}`, "-f", formats, "Kitchen"];
    const env = { ...process.env, DBUS_SYSTEM_BUS_ADDRESS };
    const printer = spawn("ippeveprinter", args, { env, stdio: "ignore" });
    try {
      // The printer needs a moment to start, so failed tries count as undefined and the poll goes
      // on until one succeeds.
      const print = () => sendDirectIppPrintJob({ ip: "127.0.0.1", port, lines: ["HELLO"] });
      const result = await expect.poll(() => print().catch(() => undefined));
      await result.toMatchObject({ ok: true, formatUsed: "image/pwg-raster" });
      const [page = ""] = readdirSync(folder);
      expect(readFileSync(join(folder, page)).subarray(0, 4).toString()).toBe("RaS2");
      const filter = { env: { ...env, CONTENT_TYPE: "image/pwg-raster" }, stdio: "pipe" } as const;
      const pcl = execFileSync("ippevepcl", [join(folder, page)], filter).toString("latin1");
      // Seven dots of five pixels: so many rows have ink.
      expect(pcl.match(/\*b\d+W/g)).toHaveLength(35);
    } finally {
      // Both processes and the folder go away even when an expectation fails.
      printer.kill();
      bus.kill();
      rmSync(folder, { recursive: true });
    }
  },
);
