import { blobToBase64, compressImageToJpeg } from "../core/files/pictures";
import type { AiAttachment } from "./tasks/reading";

type Size = { max?: number; quality?: number };

/** A photo that providers read quickly. What this browser can't draw goes as it is. */
export async function resizeImageForAi(
  image: Blob,
  { max = 1536, quality = 0.9 }: Size = {},
): Promise<Blob> {
  return compressImageToJpeg(image, max, quality).catch(() => image);
}

/** A photo or PDF as the AI tasks take it. */
export async function fileToAiAttachment(
  file: File,
  { max = 1600, quality = 0.92 }: Size = {},
): Promise<AiAttachment> {
  if (file.type === "application/pdf" || /\.pdf$/i.test(file.name)) {
    const name = file.name || "document.pdf";
    return { mime: "application/pdf", data: await blobToBase64(file), name };
  }
  const image = await resizeImageForAi(file, { max, quality });
  const mime = image.type || file.type || "image/jpeg";
  return { mime, data: await blobToBase64(image), name: file.name || "photo.jpg" };
}
