/*
 * Runs `printDocument` against a print service started anew for each test and, where paper
 * matters, a fake printer that keeps the jobs it receives. The global `fetch` is replaced by a
 * stub that notes the path of a call in `requests` and passes it to a `serve` function. By default
 * that function forwards to the running service; tests of failures put in one that rejects or
 * gives a fixed answer. So a test can check the result as well as which ways were tried, and in
 * what order.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startBridge, startFakePrinter, unusedPort } from "../../print-bridge/testing";
import { printDocument } from "./dispatcher";
import type { PrinterRecord } from "./document";
import { encodePrintDocument } from "./encode";

const receipt = { title: "Bill", items: [{ qty: 1, name: "Tea", amount: "20.00" }] };
/**
 * Fields given in `record` win over the defaults, so a test names just what matters to it.
 */
const counter = (record: Partial<PrinterRecord>): PrinterRecord => ({
  name: "Counter",
  connection_protocol: "raw_tcp",
  ip_address: "127.0.0.1",
  ...record,
});

let bridge: Awaited<ReturnType<typeof startBridge>>;
let requests: string[];
beforeEach(async () => {
  bridge = await startBridge();
  // Emptied here because the list is shared by the tests, and several compare it as a whole.
  requests = [];
  redirectPrintService((path, init) => fetchReally(bridge.url + path, init));
});
afterEach(() => {
  bridge.stop();
  vi.unstubAllGlobals();
});

/**
 * Taken when the module loads, before a stub is in place. Calling the global `fetch` from inside
 * the stub would call the stub again without end.
 */
const fetchReally = fetch;
function redirectPrintService(serve: (path: string, init?: RequestInit) => Promise<Response>) {
  vi.stubGlobal("fetch", (url: string, init?: RequestInit) => {
    // The base address lets a relative path be parsed; with a full address it is ignored. Either
    // way the path alone is kept.
    const { pathname } = new URL(url, "http://page.example");
    requests.push(pathname);
    return serve(pathname, init);
  });
}

/** As in a browser: the page's own origin is there to ask, and listens for the set-up dialog. */
function stubWindow() {
  // The array is returned while still empty and fills up as events arrive, so read it after
  // printing.
  const opened: unknown[] = [];
  vi.stubGlobal("window", { dispatchEvent: (event: CustomEvent) => opened.push(event.detail) });
  return opened;
}

test("a receipt reaches the printer through the print service, once", async () => {
  const printer = await startFakePrinter();
  const result = await printDocument(counter({ port: printer.port }), receipt);
  const expected = encodePrintDocument(receipt, "escpos");
  expect(result).toEqual({
    ok: true,
    protocolUsed: "local_bridge",
    bytesSent: expected.length,
    directBridgeUsed: true,
    transportSummary: `Sent ${expected.length} ESC/POS bytes directly to 127.0.0.1:${printer.port} via Dizodad Direct Print Service (127.0.0.1:9191) — zero host OS setup required`,
  });
  const jobs = await printer.received();
  // A fallback that ran after the successful send would show up here as a second job.
  expect(jobs).toHaveLength(1);
  expect(jobs[0]?.equals(expected)).toBe(true);
  printer.stop();
});

test("every paper arrives with all of its words, whoever prints it", async () => {
  const printer = await startFakePrinter();
  // The umlauts must come out as two letters (ä as ae, ü as ue) and the accents must fall away (è
  // as e), instead of letters going missing.
  const paper = { title: "Käseküche", items: [{ qty: 1, name: "Café Crème" }] };
  await printDocument(counter({ port: printer.port }), paper);
  const [printed] = await printer.received();
  expect(String(printed)).toContain("Kaesekueche");
  expect(String(printed)).toContain("1x Cafe Creme");
  printer.stop();
});

test("a printer that refuses is named with what to do about it, and no set-up is asked for", async () => {
  // Nobody listens on this port, so the service is reached and the printer refuses. That is the
  // case where its own error is told and the set-up dialog stays out of it.
  const port = await unusedPort();
  const result = await printDocument(counter({ port }), receipt);
  expect(result).toMatchObject({ ok: false, protocolUsed: "raw_tcp", bytesSent: 0 });
  expect(result.error).toContain(`Counter refuses print jobs at 127.0.0.1, port ${port}. Restart`);
  expect(result.needsHostSetup).toBeUndefined();
});

test.each([
  {
    name: "the service gives no answer in time",
    serve: () => Promise.reject(new DOMException("", "TimeoutError")),
    error: "The print service did not answer in time. Look at the printer before you print again.",
  },
  {
    name: "the printer hung up in the middle",
    serve: async () =>
      Response.json({ ok: false, error: "Hung up", outcomeUnknown: true }, { status: 500 }),
    error: "Hung up",
  },
])("when $name, no second copy is sent by another way", async ({ serve, error }) => {
  // An already aborted signal ends at once whatever waits on it, so the test does not sit through
  // real timeouts.
  vi.spyOn(AbortSignal, "timeout").mockReturnValue(AbortSignal.abort());
  stubWindow();
  redirectPrintService(serve);
  // Even with simulation allowed, an unknown outcome has to be reported and not covered by a
  // made-up success.
  const options = { allowSimulatedFallback: true };
  const result = await printDocument(counter({}), receipt, options);
  expect(result).toMatchObject({ ok: false, error, outcomeUnknown: true });
  expect(requests).toEqual(["/print-tcp"]);
  vi.restoreAllMocks();
});

test("without a print service the set-up dialog gets the job", async () => {
  const opened = stubWindow();
  redirectPrintService(() => Promise.reject(new TypeError("refused")));
  // The spaces check that the address is trimmed for the message, while the dialog receives the
  // record unchanged.
  const printer = counter({ ip_address: " 192.168.1.50 " });
  const result = await printDocument(printer, receipt);
  // A refused connection means nothing was sent, so the second address of the service may be
  // tried. After an unknown outcome, in the test before, it may not.
  expect(requests).toEqual(["/print-tcp", "/__printer-bridge/print-tcp"]);
  expect(result).toMatchObject({
    ok: false,
    needsHostSetup: true,
    error:
      "Direct Print Service is not running on this device yet. Use the 1-Click Direct Print Setup window to print ESC/POS directly to 192.168.1.50:9100 with zero OS printer setup.",
  });
  const job = { ...receipt, dialect: "escpos", paperWidth: "80mm" };
  expect(opened).toEqual([{ device: printer, job, reason: "print_needs_bridge" }]);
});

// Two ways to end up without a transport that sends: a socket printer without an address, and a
// protocol that has no entry in the table.
test.each([
  [{ ip_address: null }, "Printer Counter did not respond on raw_tcp."],
  [{ connection_protocol: "pax_poslink" }, "Printer Counter did not respond on pax_poslink."],
])("%j sends nothing and says why", async (record, error) => {
  const result = await printDocument(counter(record), receipt);
  expect(result).toMatchObject({ ok: false, error: expect.stringContaining(error) });
  expect(requests).toEqual([]);
});

test("only a caller that allows it, for a demo, gets a simulated success", async () => {
  const printer = counter({ ip_address: null });
  const result = await printDocument(printer, receipt, { allowSimulatedFallback: true });
  expect(result).toMatchObject({ ok: true, protocolUsed: "demo_simulated" });
  // Without an address, the brackets show the protocol in its place.
  expect(result.transportSummary).toMatch(/^Prepared \d+ ESC\/POS bytes for Counter \(raw_tcp\)$/);
});
