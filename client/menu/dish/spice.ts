/**
 * Lists the spice levels with their labels and icons, and finds the row for the level of a dish.
 */
export const SPICE_LEVELS = [
  { level: 0, label: "Not spicy", short: "None", icon: "🫑" },
  { level: 1, label: "Mild", short: "Mild", icon: "🌶️" },
  { level: 2, label: "Medium", short: "Medium", icon: "🌶️🌶️" },
  { level: 3, label: "Hot", short: "Hot", icon: "🌶️🌶️🌶️" },
  { level: 4, label: "Extra hot", short: "Extra hot", icon: "🔥" },
] as const;

/** Null for dishes that aren't spicy: they carry no badge. */
export function spiceLevelInfo(level: number | null | undefined) {
  if (!level || level <= 0) return null;
  // A level without a row of its own, such as 5 or 2.5, gives null too.
  return SPICE_LEVELS.find((row) => row.level === level) ?? null;
}
