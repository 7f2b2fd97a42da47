/*
 * Loads `deployment.ts` anew for each pair of page address and settings, and checks whether the
 * resulting guest address leads other devices here.
 */
import { afterEach, expect, test, vi } from "vitest";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
});

test.each([
  { opened: "http://127.0.0.1:8080", finds: false },
  { opened: "http://localhost:8080", finds: false },
  { opened: "http://127.0.0.1:8080", address: "http://192.0.2.7:8080", finds: true },
  { opened: "http://127.0.0.1:8080", address: "http://127.0.0.1:8080", finds: false },
  { opened: "http://192.0.2.7:8080", publicAppUrl: "http://[::1]:8080/", finds: false },
  { opened: "http://localhost:8080", publicAppUrl: "https://localhost.example", finds: true },
])("phones find %j", async ({ opened, finds, ...given }) => {
  vi.stubGlobal("location", new URL(opened));
  vi.stubGlobal("DIZODAD", given);
  // The module reads both globals while it loads, so a copy loaded before would keep the former
  // ones.
  vi.resetModules();
  expect((await import("./deployment")).phonesFindUs).toBe(finds);
});
