import { toBase64 } from "../../../relays/ai/base64";

/** A picture small enough to be kept as text; it is only ever reduced. */
export async function imageFileToDataUrl(
  file: File,
  longestSide = 512,
  quality = 0.85,
): Promise<string> {
  const type = file.type === "image/png" || file.type === "image/webp" ? "image/png" : "image/jpeg";
  return (await drawReduced(file, longestSide, type)).toDataURL(type, quality);
}

/** A photo as it is worth uploading. Fails for what this browser can't read. */
export async function compressImageToJpeg(
  file: Blob,
  longestSide = 640,
  quality = 0.82,
): Promise<Blob> {
  const canvas = await drawReduced(file, longestSide, "image/jpeg");
  const jpeg = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, "image/jpeg", quality),
  );
  if (!jpeg) throw new Error("Could not process the image");
  return jpeg;
}

async function drawReduced(file: Blob, longestSide: number, type: "image/png" | "image/jpeg") {
  const bitmap = await createImageBitmap(file);
  const canvas = document.createElement("canvas");
  try {
    const scale = Math.min(1, longestSide / Math.max(bitmap.width, bitmap.height));
    canvas.width = Math.max(1, Math.round(bitmap.width * scale));
    canvas.height = Math.max(1, Math.round(bitmap.height * scale));
    const context = canvas.getContext("2d");
    if (!context) throw new Error("Canvas unavailable");
    if (type === "image/jpeg") {
      // JPEG knows no transparency: what lies behind a cut-out dish would turn black.
      context.fillStyle = "#ffffff";
      context.fillRect(0, 0, canvas.width, canvas.height);
    }
    context.imageSmoothingQuality = "high";
    context.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
  } finally {
    bitmap.close();
  }
  return canvas;
}

export async function blobToBase64(blob: Blob): Promise<string> {
  return toBase64(new Uint8Array(await blob.arrayBuffer()));
}
