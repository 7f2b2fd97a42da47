/*
 * Turns the media fields of a dish into one list without duplicates, and a stored path into an
 * address the page can load. Whether a path is a photo or a video is decided by isVideoUrl alone,
 * so a video that was stored as the cover or among the images still ends up with the videos.
 */
import { getAppMode } from "../../core/backend/app-mode";
import { getActiveSupabaseUrl, SUPABASE_URL } from "../../core/backend/environments";
import { publicDemoMediaUrl } from "../../core/demo/connection";

export type DishMediaFields = {
  image_path?: string | null;
  images?: readonly string[] | null;
  videos?: readonly string[] | null;
};

export type MediaEntry = { type: "photo" | "video"; src: string; isCover: boolean };

/**
 * A Set keeps the place of the first mention, which the functions below rely on to put the cover
 * first.
 */
const distinct = (paths: readonly (string | null | undefined)[]) => [
  ...new Set(paths.filter((path): path is string => Boolean(path))),
];

/** Where the page finds a dish's photo or video. Of a photo there is a small copy for lists. */
export function menuImageUrl(path: string | null | undefined, isSmall = false): string | null {
  if (!path) return null;
  // Full addresses and paths from the root pass unchanged, even when a small copy is asked for.
  if (/^(\/|https?:\/\/|data:|blob:)/.test(path)) return path;
  if (getAppMode() === "public-demo") {
    const uploaded = publicDemoMediaUrl("menu-images", path);
    if (uploaded) return uploaded;
    // Only the part after the last slash is used: "r/a.jpg" becomes "/demo-images/a.jpg".
    const file = path.split("/").at(-1);
    return file ? `/demo-images/${file}` : null;
  }
  const base = getActiveSupabaseUrl() || SUPABASE_URL;
  return base
    ? `${base}/storage/v1/object/public/menu-images/${path}${isSmall ? "?small" : ""}`
    : null;
}

export function isVideoUrl(
  path: string | null | undefined,
  videos?: readonly string[] | null,
): boolean {
  if (!path) return false;
  // The list of videos settles it for paths such as "r/c", which have no ending to go by.
  return (
    Boolean(videos?.includes(path)) ||
    path.includes("/videos/") ||
    path.startsWith("data:video/") ||
    /\.(mp4|mov|m4v|webm|3gp|mkv|ogg)$/i.test(path.split(/[?#]/, 1)[0] ?? "")
  );
}

export function dishPhotoUrls({ image_path, images, videos }: DishMediaFields): string[] {
  const photos = distinct(images ?? []).filter((path) => !isVideoUrl(path, videos));
  // A cover that is among the photos keeps its place there: b with a, b gives a, b, while c with
  // a, b gives c, a, b.
  if (!image_path || isVideoUrl(image_path, videos) || photos.includes(image_path)) return photos;
  return [image_path, ...photos];
}

export function dishVideoUrls({ image_path, videos }: DishMediaFields): string[] {
  return distinct([isVideoUrl(image_path, videos) ? image_path : null, ...(videos ?? [])]);
}

/** Everything there is to see of a dish, the cover first. */
export function dishMediaList(dish: DishMediaFields): MediaEntry[] {
  const photos = dishPhotoUrls(dish);
  const videos = dishVideoUrls(dish);
  const cover = dish.image_path || photos[0] || videos[0];
  // The cover goes in twice and stays at its first place, so exactly one entry is the cover.
  // Without media the cover is undefined, is dropped, and the list is empty.
  return distinct([cover, ...photos, ...videos]).map((src) => ({
    type: isVideoUrl(src, dish.videos) ? "video" : "photo",
    src,
    isCover: src === cover,
  }));
}
