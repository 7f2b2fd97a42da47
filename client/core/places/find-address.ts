/*
 * Turns a text into places and a point into an address by asking the geocoding services set in
 * `deployment.map`. `findAddresses` tries two of them in turn, and each search maps its service's
 * own rows to `FoundAddress`, leaving out those without finite coordinates. Bodies count as
 * unknown until they are checked. Failed requests don't reach the caller as errors: a search ends
 * in a notice, and `addressAt` in undefined.
 */
import { deployment } from "../backend/deployment";
import { isPlainObject } from "../plain-object";

export type Point = { lat: number; lng: number };
export type FoundAddress = Point & { id: string; displayName: string; type: string };

const ENGLISH = { headers: { "Accept-Language": "en" } };
const NOTHING_FOUND =
  "No addresses found. You can click on the map to pin the location and type the address manually.";
const UNAVAILABLE =
  "Address search service unavailable. Please pin your location on the map manually.";

/** Asks the first service, and the second one only if that gave nothing. */
export async function findAddresses(
  text: string,
  signal: AbortSignal,
): Promise<{ found: FoundAddress[]; notice?: string }> {
  // A rejected request counts as nothing found, so the second service gets its turn. After an
  // abort the second request rejects too, because it has the same signal.
  const first = await searchFirst(text, signal).catch(() => []);
  if (first.length) return { found: first };
  try {
    const found = await searchSecond(text, signal);
    // A refused request gives an empty list as well, so a 503 leads to this notice, while a lost
    // connection or unreadable JSON leads to the one below.
    return found.length ? { found } : { found, notice: NOTHING_FOUND };
  } catch {
    return { found: [], notice: UNAVAILABLE };
  }
}

/** The address at a point; nothing when it isn't known or can't be asked for. */
export async function addressAt({ lat, lng }: Point): Promise<string | undefined> {
  const query = new URLSearchParams({
    format: "json",
    lat: String(lat),
    lon: String(lng),
    zoom: "18",
    addressdetails: "1",
  });
  try {
    const answer = await fetch(`${deployment.map.search}/reverse?${query}`, ENGLISH);
    const body: unknown = answer.ok ? await answer.json() : undefined;
    const name = isPlainObject(body) ? body.display_name : undefined;
    // An empty name counts as none, so callers have two cases to tell apart and not three.
    return typeof name === "string" && name ? name : undefined;
  } catch {
    return undefined;
  }
}

async function searchFirst(text: string, signal: AbortSignal): Promise<FoundAddress[]> {
  const query = new URLSearchParams({ format: "json", q: text, addressdetails: "1", limit: "6" });
  const answer = await fetch(`${deployment.map.search}/search?${query}`, { ...ENGLISH, signal });
  const rows: unknown = answer.ok ? await answer.json() : [];
  if (!Array.isArray(rows)) return [];
  return rows
    .filter(isPlainObject)
    .map((row, place) => ({
      id: `nom-${row.place_id ?? place}`,
      displayName: String(row.display_name ?? ""),
      lat: Number(row.lat),
      lng: Number(row.lon),
      type: String(row.type || row.class || "Address"),
    }))
    .filter(isPlaced);
}

/**
 * The order in which the parts are joined to a name.
 */
const NAME_PARTS = ["name", "street", "housenumber", "city", "state", "country"];

async function searchSecond(text: string, signal: AbortSignal): Promise<FoundAddress[]> {
  const query = new URLSearchParams({ q: text, limit: "6" });
  const answer = await fetch(`${deployment.map.secondSearch}/api/?${query}`, { signal });
  const body: unknown = answer.ok ? await answer.json() : undefined;
  const features = isPlainObject(body) && Array.isArray(body.features) ? body.features : [];
  return features
    .filter(isPlainObject)
    .map(({ properties, geometry }, place) => {
      const about = isPlainObject(properties) ? properties : {};
      // Without coordinates `at[1]` is undefined and its number NaN, which `isPlaced` drops at the
      // end.
      const at =
        isPlainObject(geometry) && Array.isArray(geometry.coordinates) ? geometry.coordinates : [];
      // Missing parts fall out: "Fort" and "Mumbai" alone give "Fort, Mumbai", and no parts at all
      // give an empty text, which the fallback below replaces.
      const name = NAME_PARTS.map((part) => about[part])
        .filter(Boolean)
        .join(", ");
      return {
        id: `pho-${place}`,
        displayName: name || "Location result",
        lat: Number(at[1]),
        lng: Number(at[0]),
        type: String(about.osm_value || "Place"),
      };
    })
    .filter(isPlaced);
}

/**
 * Can stand below the searches because they read it only when called, after the module has loaded.
 */
const isPlaced = ({ lat, lng }: Point) => Number.isFinite(lat) && Number.isFinite(lng);
