import type { Database, Row } from "../../../backend/schema";

type Tables = Database["public"]["Tables"];
export type ValetZone = Tables["valet_zones"]["Row"];
export type ValetBay = Tables["valet_bays"]["Row"];

export const VALET_ZONE_TONES: Record<Row<"valet_zones">["tone"], string> = {
  primary: "Indigo",
  warning: "Amber",
  success: "Green",
  info: "Sky",
  loyalty: "Violet",
  danger: "Rose",
  neutral: "Slate",
};

/** "6.7" is 6 places; what is no number is none. */
export const capacityOf = (text: string) =>
  Math.min(2000, Math.max(0, Number.parseInt(text, 10) || 0));

export function describeCapacity({ capacity }: { capacity: number }, activeBays: number) {
  const places = Math.max(activeBays, capacity);
  const kind = activeBays ? `${activeBays} named` : "open lot";
  return `Capacity: ${places} ${places === 1 ? "bay" : "bays"} (${kind})`;
}

/** The new order of all zones when one changes places with its neighbour among those on screen. */
export function moveZone(
  zones: readonly ValetZone[],
  shown: readonly ValetZone[],
  { id }: ValetZone,
  step: -1 | 1,
): string[] {
  const neighbour = shown[shown.findIndex((zone) => zone.id === id) + step]?.id;
  return zones.map((zone) => {
    if (!neighbour) return zone.id;
    return zone.id === id ? neighbour : zone.id === neighbour ? id : zone.id;
  });
}
