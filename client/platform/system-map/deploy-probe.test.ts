/*
 * Feeds probeDeployMeta one made-up answer per case through a stubbed fetch, then checks the
 * result and the address that was asked.
 */
import { afterEach, expect, test, vi } from "vitest";
import { probeDeployMeta } from "./deploy-probe";

// The stub sits on the global object and would otherwise outlive its case.
afterEach(() => void vi.unstubAllGlobals());

const meta = { commit: "abc", deployed_at: "2026-11-21T19:05:00Z", domain: "app.test" };
// Each says is a function, so the Response is built only when fetch is called.
test.each([
  { says: () => Response.json(meta), expected: { reachable: true, ...meta } },
  {
    says: () => new Response("<html>", { headers: { "content-type": "text/html" } }),
    expected: { reachable: true, note: expect.stringMatching(/^Domain live/) },
  },
  {
    // A 404 still counts as reachable: a server did answer.
    says: () => new Response("", { status: 404 }),
    expected: { reachable: true, note: expect.stringMatching(/publish \.deploy-meta\.json$/) },
  },
  {
    says: () => new Response("", { status: 503 }),
    expected: { reachable: false, note: "HTTP 503" },
  },
  {
    // The header promises JSON but the body breaks off, so parsing throws and the catch branch
    // answers.
    says: () => new Response("{", { headers: { "content-type": "application/json" } }),
    expected: { reachable: false, note: expect.stringMatching(/^Cross-origin/) },
  },
])("tells what an address has deployed: $expected.note", async ({ says, expected }) => {
  const ask = vi.fn(async (_url: string) => says());
  vi.stubGlobal("fetch", ask);
  expect(await probeDeployMeta("https://app.test/")).toEqual(expected);
  // The given address ends in a slash; the pattern proves it isn't doubled.
  expect(ask.mock.calls[0]?.[0]).toMatch(/^https:\/\/app\.test\/\.deploy-meta\.json\?t=\d+$/);
});
