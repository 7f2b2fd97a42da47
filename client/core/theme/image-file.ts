/** A picture small enough to be kept as text; it is only ever reduced. */
export async function imageFileToDataUrl(
  file: File,
  longestSide = 512,
  quality = 0.85,
): Promise<string> {
  const bitmap = await createImageBitmap(file);
  const canvas = document.createElement("canvas");
  try {
    // 2048 by 1024 gets 0.25 and becomes 512 by 256; 300 by 200 would get more than 1 and stays as
    // it is.
    const scale = Math.min(1, longestSide / Math.max(bitmap.width, bitmap.height));
    canvas.width = Math.max(1, Math.round(bitmap.width * scale));
    // A 3000 by 2 strip would round to a height of 0.
    canvas.height = Math.max(1, Math.round(bitmap.height * scale));
    const context = canvas.getContext("2d");
    if (!context) throw new Error("Canvas unavailable");
    context.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
  } finally {
    bitmap.close();
  }
  // JPEG has no transparency; PNG ignores `quality`.
  const canBeTransparent = file.type === "image/png" || file.type === "image/webp";
  return canvas.toDataURL(canBeTransparent ? "image/png" : "image/jpeg", quality);
}
