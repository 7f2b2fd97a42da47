export type AspectPreset = "1:1" | "2:1" | "3:1" | "free";

const SIZES = {
  "1:1": { width: 320, height: 320 },
  "2:1": { width: 360, height: 180 },
  "3:1": { width: 360, height: 120 },
};

/** How large the cropped picture is, in pixels. */
export function cropSize(preset: AspectPreset, pictureWidth: number, pictureHeight: number) {
  if (preset !== "free") return SIZES[preset];
  const ratio = pictureWidth / pictureHeight;
  return ratio > 1
    ? { width: 360, height: Math.max(1, Math.round(360 / ratio)) }
    : { width: Math.max(1, Math.round(320 * ratio)), height: 320 };
}

/** Covers the canvas with the picture as it is before it is turned. */
export const fitFactor = (
  width: number,
  height: number,
  pictureWidth: number,
  pictureHeight: number,
) => Math.max(width / pictureWidth, height / pictureHeight);
