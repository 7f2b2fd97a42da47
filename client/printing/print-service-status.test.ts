/*
 * Checks how a ping reply decides whether a printer can be reached, with the network call replaced
 * by a fixed answer. Each case runs the real path from the decision down to the request.
 */
import { afterEach, expect, test, vi } from "vitest";
import { hasWayTo, type PrintServiceStatus } from "./print-service-status";

afterEach(() => vi.unstubAllGlobals());

const printer = { name: "Pass", connection_protocol: "raw_tcp", ip_address: "192.168.1.9" };
const service = { standaloneHelperOnline: true } as PrintServiceStatus;

test.each([
  { answer: { ok: true, open: true }, way: true },
  // The laptop at home runs a print service, too.
  { answer: { ok: false, open: false }, way: false },
  { answer: { ok: true, open: true, mac_address: "00:26:ab:00:00:01" }, way: true },
  {
    answer: { ok: true, open: true, mac_address: "00:26:ab:00:00:02" },
    way: { mac_address: "00:26:ab:00:00:02" },
  },
  // A service of an earlier version can't be asked.
  { answer: { ok: false, error: "Unknown bridge endpoint" }, way: true },
])("a print service that answers $answer is a way: $way", async ({ answer, way }) => {
  const fetch = vi.fn(async () => Response.json(answer));
  vi.stubGlobal("fetch", fetch);
  // Dashes and capitals differ from the replies on purpose: only the digits may count.
  const known = { ...printer, mac_address: "00-26-AB-00-00-01" };
  expect(await hasWayTo(known, service)).toEqual(way);
  expect(JSON.stringify(fetch.mock.calls)).toContain("9100");
  // With no stored hardware address there is nothing to contradict the reply, so an open port is
  // enough.
  if (typeof way === "object") expect(await hasWayTo(printer, service)).toBe(true);
});
