/**
 * Preset shifts as clock times without a day. Night Close ends at 02:00, which
 * shiftTimesToInstants places on the day after its start.
 */
export const SHIFT_PRESETS = [
  { label: "Morning", from: "08:00", to: "16:00", icon: "☀️" },
  { label: "Lunch Rush", from: "11:00", to: "17:00", icon: "🍽️" },
  { label: "Dinner Shift", from: "16:00", to: "23:00", icon: "🍷" },
  { label: "Full Day", from: "10:00", to: "22:00", icon: "⭐" },
  { label: "Night Close", from: "18:00", to: "02:00", icon: "🍸" },
] as const;

export type ShiftPreset = { label: string; from: string; to: string; icon: string };
