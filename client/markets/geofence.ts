/**
 * Offers preset cities, the shape of a geofence and two helpers for drawing one on a map. Presets
 * say `name` and `radius` where `Geofence` says `locationName` and `radiusKm`, so they need
 * mapping.
 */
export const GEOFENCE_CITY_PRESETS = [
  { name: "Mumbai, India", lat: 19.076, lng: 72.8777, radius: 25 },
  { name: "London, UK", lat: 51.5074, lng: -0.1278, radius: 20 },
  { name: "New York, USA", lat: 40.7128, lng: -74.006, radius: 25 },
  { name: "Delhi NCR, India", lat: 28.6139, lng: 77.209, radius: 35 },
  { name: "Bengaluru, India", lat: 12.9716, lng: 77.5946, radius: 20 },
  { name: "Dubai, UAE", lat: 25.2048, lng: 55.2708, radius: 30 },
  { name: "Singapore", lat: 1.3521, lng: 103.8198, radius: 15 },
] as const;

export type Geofence = { lat: number; lng: number; radiusKm: number; locationName: string };

/**
 * Keeps five decimals, about a metre: 19.076049 becomes 19.07605.
 */
export const roundDegrees = (degrees: number) => Math.round(degrees * 100_000) / 100_000;

/**
 * Wider circles need a lower zoom. The bounds are exclusive: 20 gives 12, 25 gives 11, and 50
 * still gives 11.
 */
export const zoomFor = (radiusKm: number) => (radiusKm > 50 ? 9 : radiusKm > 20 ? 11 : 12);
