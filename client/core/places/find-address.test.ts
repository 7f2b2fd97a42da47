/*
 * Runs the address lookups against a local HTTP server that plays both services. `beforeAll`
 * points `deployment.map` to it, the tests set `answers` by path, and the server notes the
 * requested URLs in `asked`. Covered are the order in which the services are asked, the shape of
 * what is found, the notices and the lookup by point.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { deployment } from "../backend/deployment";
import { addressAt, findAddresses } from "./find-address";

const asked: string[] = [];
/**
 * By path without the query. A path left out here answers 500, which is how a test makes a service
 * fail.
 */
let answers: Record<string, { status?: number; body: unknown }>;

/** Plays both services. */
const services = createServer(({ url = "" }, response) => {
  asked.push(url);
  const answer = answers[url.split("?")[0] ?? ""];
  response.statusCode = answer?.status ?? (answer ? 200 : 500);
  response.end(JSON.stringify(answer?.body));
});
beforeAll(async () => {
  // Port 0 lets the system choose a free one, so the address can be put together only once the
  // server listens.
  await new Promise<void>((resolve) => services.listen(0, "127.0.0.1", resolve));
  const address = `http://127.0.0.1:${(services.address() as AddressInfo).port}`;
  deployment.map = { tiles: "", search: address, secondSearch: address };
});
afterAll(() => services.close());
beforeEach(() => {
  // Emptied in place, since the server's handler pushes to this same array.
  asked.length = 0;
});

const search = (text: string) => findAddresses(text, new AbortController().signal);

test("the first service answers, and the second isn't bothered", async () => {
  const row = { place_id: 7, display_name: "Hill Road, Mumbai", lat: "19.05", lon: "72.83" };
  answers = { "/search": { body: [{ ...row, class: "highway" }] } };
  const found = {
    id: "nom-7",
    displayName: "Hill Road, Mumbai",
    lat: 19.05,
    lng: 72.83,
    type: "highway",
  };
  expect(await search("hill & road")).toEqual({ found: [found] });
  expect(asked).toEqual(["/search?format=json&q=hill+%26+road&addressdetails=1&limit=6"]);
});

test("the second service is asked when the first finds nothing or fails", async () => {
  // Longitude comes first, as in GeoJSON: 72.8 has to come out as `lng`.
  const geometry = { coordinates: [72.8, 19] };
  const features = [
    { properties: { name: "Fort", city: "Mumbai", osm_value: "suburb" }, geometry },
    { properties: {}, geometry },
  ];
  answers = { "/api/": { body: { features } } };
  const { found } = await search("fort");
  expect(found).toEqual([
    { id: "pho-0", displayName: "Fort, Mumbai", lat: 19, lng: 72.8, type: "suburb" },
    { id: "pho-1", displayName: "Location result", lat: 19, lng: 72.8, type: "Place" },
  ]);
});

test("nothing found and nobody there are told apart", async () => {
  // A 503 is still an answer and leads to the notice for nothing found; the other notice needs a
  // request that throws.
  answers = { "/search": { body: [] }, "/api/": { status: 503, body: {} } };
  expect((await search("nowhere")).notice).toMatch(/^No addresses found/);

  const { secondSearch } = deployment.map;
  // Here `fetch` rejects instead of answering.
  deployment.map.secondSearch = "http://127.0.0.1:1";
  expect((await search("nowhere")).notice).toMatch(/^Address search service unavailable/);
  // Put back because the tests share `deployment.map`.
  deployment.map.secondSearch = secondSearch;
});

test("an address that isn't known changes nothing", async () => {
  answers = { "/reverse": { body: { display_name: "1 Hill Road" } } };
  expect(await addressAt({ lat: 19, lng: 72 })).toBe("1 Hill Road");
  // Status 200 without a `display_name`, so the body alone has to show that nothing is known.
  answers = { "/reverse": { body: { error: "Unable to geocode" } } };
  expect(await addressAt({ lat: 0, lng: 0 })).toBeUndefined();
});
