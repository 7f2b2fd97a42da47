export type PrintFilter = "none" | "grayscale" | "thermal_1bit";

/** What any drawing surface has of a 2D context. */
type Surface = {
  getImageData(x: number, y: number, width: number, height: number): ImageData;
  putImageData(image: ImageData, x: number, y: number): void;
};

export const luminance = (red: number, green: number, blue: number) =>
  0.2126 * red + 0.7152 * green + 0.0722 * blue;

/** Shows a picture as a printer without colours would print it. */
export function applyPrintFilter(
  surface: Surface,
  width: number,
  height: number,
  mode: PrintFilter,
  threshold = 135,
): void {
  if (mode !== "grayscale" && mode !== "thermal_1bit") return;
  const image = surface.getImageData(0, 0, width, height);
  const { data } = image;
  for (let at = 0; at < data.length; at += 4) {
    const light = luminance(data[at] ?? 0, data[at + 1] ?? 0, data[at + 2] ?? 0);
    // The pixels round to the nearest whole number themselves.
    data.fill(mode === "grayscale" ? light : light < threshold ? 0 : 255, at, at + 3);
  }
  surface.putImageData(image, 0, 0);
}
