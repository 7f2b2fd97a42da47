import type { ShiftPreset } from "./shift-presets";

/** What travels with a dragged preset or shift, as plain text. */
export type DragPayload =
  | { type: "preset"; preset: ShiftPreset }
  | { type: "shift"; shiftId: string; userId: string; day: string };

export const writePayload = (payload: DragPayload) => JSON.stringify(payload);

/** Anything can be dropped on a page: text from another window answers null. */
export function readPayload(text: string): DragPayload | null {
  let payload: Partial<{ type: string; preset: ShiftPreset; shiftId: string; userId: string }>;
  try {
    payload = JSON.parse(text) ?? {};
  } catch {
    return null;
  }
  const isTime = (time: unknown) => typeof time === "string" && /^\d\d:\d\d$/.test(time);
  const { type, preset, shiftId, userId } = payload;
  const isWhole =
    type === "preset"
      ? isTime(preset?.from) && isTime(preset?.to) && typeof preset?.label === "string"
      : type === "shift" && typeof shiftId === "string" && typeof userId === "string";
  return isWhole ? (payload as DragPayload) : null;
}
