/*
 * Prepares a dish's photos or videos, stores them in the restaurant's folder and returns the
 * stored paths. Failures come back as text beside those paths instead of being thrown, so callers
 * need to look at both.
 */
import { readyVideo, smallPhoto, storeFile } from "../../core/files/store";

export const MAX_DISH_VIDEO_MB = 50;
export const DISH_PHOTO_ACCEPT = "image/*,.jpg,.jpeg,.png,.webp,.gif,.avif,.heic,.heif";
export const DISH_VIDEO_ACCEPT = "video/*,.mp4,.mov,.m4v,.webm,.3gp,.mkv";

const A_YEAR = 31_536_000;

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
      const { body, type, extension } =
        kind === "video" ? readyVideo(file, MAX_DISH_VIDEO_MB) : await smallPhoto(file);
      // The time gives each upload a fresh name, so a year of caching cannot show an older file.
      // The index separates files named within the same millisecond.
      const path = `${folder}/${dishId}-${Date.now()}-${place}.${extension}`;
      const withSmallCopy = kind === "photo";
      await storeFile("menu-images", path, body, { type, cacheSeconds: A_YEAR, withSmallCopy });
      paths.push(path);
    }
    return { paths };
  } catch (error) {
    return { paths, error: (error as Error).message || "Upload failed" };
  }
}
