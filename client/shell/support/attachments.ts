/*
 * Turns an image into a support attachment: it shrinks the picture, makes a smaller preview as a
 * data address, and tries to store the larger one. A failed upload isn't an error for the caller,
 * because the preview then serves as the address too.
 */
import { compressImageToJpeg } from "../../core/files/pictures";
import { publicAddress, readBlobAsDataUrl, storeFile } from "../../core/files/store";
import { newId } from "../../core/new-id";
import type { SupportAttachment } from "./records";

const BUCKET = "support-attachments";
const LONGEST_SIDE = 1360;
const PREVIEW_SIDE = 960;

/** What this browser can't draw goes as it is. */
const reduced = (image: Blob, longestSide: number) =>
  compressImageToJpeg(image, longestSide, 0.9).catch(() => image);

type Options = {
  name?: string;
  source?: SupportAttachment["source"];
  userId?: string;
  width?: number;
  height?: number;
};

/** Stores a picture for the support. Where it can't be stored, its preview travels with the ticket all the same. */
export async function uploadSupportAttachment(
  image: Blob,
  { name, source = "upload", userId, width, height }: Options = {},
): Promise<SupportAttachment> {
  const picture = await reduced(image, LONGEST_SIDE);
  // Made from the already reduced picture, not from the original.
  const preview = await readBlobAsDataUrl(await reduced(picture, PREVIEW_SIDE));
  const id = newId();
  // Keeps letters, digits, "_", "." and "-": "a b(1).png" becomes "a_b_1_.png".
  const fileName = (name || `screenshot-${Date.now()}.jpg`).replace(/[^\w.-]/g, "_");
  const type = picture.type || image.type || "image/jpeg";
  // Time and part of the id keep equal file names apart.
  const path = `${userId || "user"}/${Date.now()}_${id.slice(0, 8)}_${fileName}`;
  let url = preview;
  try {
    url = publicAddress(BUCKET, await storeFile(BUCKET, path, picture, { type }));
  } catch (failure) {
    console.warn("A support picture travels as its preview only", failure);
  }
  return {
    id,
    name: fileName,
    url,
    ...(preview ? { data_url: preview } : {}),
    mime_type: type,
    ...(width && height ? { width, height } : {}),
    captured_at: new Date().toISOString(),
    source,
  };
}
