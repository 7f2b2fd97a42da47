import { supabase } from "../../core/backend/supabase";
import { compressImageToJpeg } from "../../core/theme/image-file";

export const MAX_DISH_VIDEO_MB = 50;
export const DISH_PHOTO_ACCEPT = "image/*,.jpg,.jpeg,.png,.webp,.gif,.avif,.heic,.heif";
export const DISH_VIDEO_ACCEPT = "video/*,.mp4,.mov,.m4v,.webm,.3gp,.mkv";

const VIDEO_MIME_BY_EXTENSION: Record<string, string> = {
  mp4: "video/mp4",
  m4v: "video/mp4",
  mov: "video/quicktime",
  webm: "video/webm",
  "3gp": "video/3gpp",
  mkv: "video/x-matroska",
};
const MEBIBYTE = 1024 * 1024;

type Upload = { body: Blob; type: string; extension: string };
type Place = { restaurantId: string; dishId: string };

/** Sends one file after the other. What arrived before a failure counts. */
export async function uploadDishFiles(
  kind: "photo" | "video",
  files: readonly File[],
  { restaurantId, dishId }: Place,
): Promise<{ paths: string[]; error?: string }> {
  const paths: string[] = [];
  const folder = kind === "video" ? `${restaurantId}/videos` : restaurantId;
  try {
    for (const [place, file] of files.entries()) {
      const { body, type, extension } = await (kind === "video" ? asVideo(file) : asPhoto(file));
      const path = `${folder}/${dishId}-${Date.now()}-${place}.${extension}`;
      const { error } = await supabase.storage.from("menu-images").upload(path, body, {
        contentType: type || undefined,
        upsert: true,
        cacheControl: "31536000",
      });
      if (error) {
        const isTooLarge = error.message.includes("exceeded");
        throw new Error(
          isTooLarge ? `File too large for storage (${error.message}).` : error.message,
        );
      }
      paths.push(path);
    }
    return { paths };
  } catch (error) {
    return { paths, error: (error as Error).message || "Upload failed" };
  }
}

const extensionOf = ({ name }: File, fallback: string) =>
  /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase() ?? fallback;

async function asPhoto(file: File): Promise<Upload> {
  const extension = extensionOf(file, "jpg");
  const unchanged = { body: file, type: file.type, extension };
  // Drawn anew, an animation would stand still.
  if (file.type === "image/gif") return unchanged;
  try {
    const body = await compressImageToJpeg(file, 1600, 0.86);
    return { body, type: "image/jpeg", extension: "jpg" };
  } catch {
    if (/hei[cf]/i.test(`${extension} ${file.type}`)) {
      throw new Error(
        "This browser can’t read HEIC photos. On iPhone choose “Most Compatible” (Settings → Camera → Formats), or upload from Safari.",
      );
    }
    return unchanged;
  }
}

async function asVideo(file: File): Promise<Upload> {
  if (file.size > MAX_DISH_VIDEO_MB * MEBIBYTE) {
    const size = (file.size / MEBIBYTE).toFixed(0);
    throw new Error(
      `“${file.name}” is ${size} MB — videos can be at most ${MAX_DISH_VIDEO_MB} MB. Trim it on your phone first.`,
    );
  }
  const extension = extensionOf(file, "mp4");
  const type = file.type || VIDEO_MIME_BY_EXTENSION[extension] || "video/mp4";
  return { body: file, type, extension };
}
