/*
 * Checks which callers, pages and names the print bridge accepts, with lookalikes beside the real
 * ones: addresses just outside a private range, and foreign names that begin with an allowed one.
 */
import { expect, test } from "vitest";
import {
  isAllowedLanOrLoopbackIp,
  isAllowedOrigin,
  isOwnName,
  isThisComputer,
  normalizeIp,
  readOrigins,
} from "./addresses";

test.each([
  ["::ffff:192.168.1.20", true],
  ["127.5.5.5", true],
  ["::1", true],
  ["172.31.255.255", true],
  ["172.32.0.1", false],
  ["::ffff:8.8.8.8", false],
  ["169.254.10.10", false],
  ["100.64.0.1", false],
  ["fe80::1", false],
  ["10.0.0.256", false],
  ["10.0.0.1.evil.example", false],
  [undefined, false],
])("the address %s is served: %s", (address, isAllowed) => {
  expect(isAllowedLanOrLoopbackIp(address)).toBe(isAllowed);
});

test("the address that is checked is the one that gets the job", () => {
  // Up to two leading zeros go from each group: "010" becomes "10", "00" becomes "0" and "001"
  // becomes "1".
  expect(normalizeIp("010.0.00.001")).toBe("10.0.0.1");
  expect(isThisComputer("::ffff:::ffff:127.0.0.1")).toBe(true);
});

test.each([
  ["http://192.168.1.10:3000", true],
  ["https://localhost", true],
  ["https://pos.example", true],
  ["https://pos.example.evil.example", false],
  ["https://192.168.1.10.evil.example", false],
  ["null", false],
])("a page of %s is served: %s", (origin, isAllowed) => {
  expect(isAllowedOrigin(origin, ["https://pos.example"])).toBe(isAllowed);
});

test("a name that somebody else points at this computer is not its own", () => {
  expect(isOwnName("127.0.0.1:9191")).toBe(true);
  expect(isOwnName("[::1]:9191")).toBe(true);
  expect(isOwnName("rebound.evil.example:9191")).toBe(false);
  // The slash at the end goes, and "nonsense" is dropped because it doesn't parse as a URL.
  const origins = readOrigins("https://pos.example.lan/, nonsense,http://till.lan:8080");
  expect(origins).toEqual(["https://pos.example.lan", "http://till.lan:8080"]);
  expect(isOwnName("pos.example.lan", origins)).toBe(true);
  expect(isOwnName("other.example.lan", origins)).toBe(false);
});
