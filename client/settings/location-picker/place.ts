/*
 * Translates between a restaurant record and the flat place that is edited: placeOf reads it, and
 * placePatch builds the values for both spots where it is stored.
 */
import { isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import { attendanceRules } from "../../core/session/settings-sections";

export type Place = {
  address: string;
  lat: number | null;
  lng: number | null;
  radiusMeters: number;
};

export function placeOf(restaurant: Restaurant): Place {
  const { location } = restaurant.settings;
  // The column wins over the settings, even when it is an empty string; only null or undefined
  // falls through.
  const address = restaurant.address ?? (isPlainObject(location) ? location.address : null);
  const { lat, lng, radiusMeters } = attendanceRules(restaurant);
  // An address that is no string becomes "", so the form always gets text.
  return { address: typeof address === "string" ? address : "", lat, lng, radiusMeters };
}

/** The place is kept twice, as columns and among the settings; a save writes both. */
export function placePatch({ lat, lng, radiusMeters, ...place }: Place) {
  // Blanks are trimmed, and an address of blanks alone is stored as null. placeOf turns that back
  // into "".
  const address = place.address.trim() || null;
  return {
    columns: { address, lat, lng, geofence_radius: radiusMeters },
    location: { address, lat, lng, geofence_radius_meters: radiusMeters },
  };
}
