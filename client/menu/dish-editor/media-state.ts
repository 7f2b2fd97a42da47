/*
 * Keeps a dish's photos, videos, cover and the one in view consistent while its form is open.
 * `openMedia` builds the state from the record, and the other functions answer with a new state
 * instead of changing the old one. Removing and selecting end in `reselected`, which replaces a
 * selection that no longer exists.
 */
import { isVideoUrl } from "../dish";
import type { DishMediaFields } from "../dish/media";

/** A dish's photos and videos while its form is open. */
export type MediaState = {
  photos: string[];
  videos: string[];
  /**
   * A path from either list, so it can be a video.
   */
  cover: string | null;
  /** Shown large. */
  selected: string | null;
  /** Taken off the dish; their files go with the next save. */
  removed: string[];
};

/**
 * Drops empty entries and repeats, and keeps the order of first appearance.
 */
const distinct = (paths: readonly (string | null | undefined)[]) => [
  ...new Set(paths.filter((path): path is string => Boolean(path))),
];

export function openMedia({ image_path, images, videos }: DishMediaFields): MediaState {
  const ownVideos = distinct(videos ?? []);
  // The cover goes in first, so it is among the photos even when the stored list lacks it. A cover
  // that is a video is filtered out again.
  const photos = distinct([image_path, ...(images ?? [])]).filter(
    (path) => !isVideoUrl(path, ownVideos),
  );
  const cover = image_path || photos[0] || ownVideos[0] || null;
  // With a video as cover the first photo is shown, and the video only when there are no photos.
  const selected = cover && photos.includes(cover) ? cover : (photos[0] ?? cover);
  return { photos, videos: ownVideos, cover, selected, removed: [] };
}

/** Keeps something sensible in view after every change. */
function reselected(media: MediaState): MediaState {
  const { photos, videos, cover, selected } = media;
  const isVideo = selected !== null && videos.includes(selected);
  const isKnown = isVideo || (selected !== null && photos.includes(selected));
  const [first = null] = photos;
  // Without photos the selection stays as it is, even null.
  if (photos.length === 0 || isKnown) return media;
  const next = photos.length > 1 && cover && photos.includes(cover) ? cover : first;
  return { ...media, selected: next };
}

export const selectMedia = (media: MediaState, selected: string | null) =>
  reselected({ ...media, selected });

export function removeMedia(media: MediaState, path: string): MediaState {
  const photos = media.photos.filter((photo) => photo !== path);
  const videos = media.videos.filter((video) => video !== path);
  // Clearing the selection makes `reselected` choose: the cover if it is among several photos,
  // otherwise the first photo.
  return reselected({
    photos,
    videos,
    cover: media.cover === path ? (photos[0] ?? videos[0] ?? null) : media.cover,
    selected: media.selected === path ? null : media.selected,
    removed: [...media.removed, path],
  });
}

/** New files show at once, and the first ever becomes the cover. */
export function addMedia(
  media: MediaState,
  kind: "photo" | "video",
  paths: readonly string[],
): MediaState {
  // An empty list has no last entry, and the media stay as they were.
  const newest = paths.at(-1);
  if (!newest) return media;
  const list = kind === "photo" ? "photos" : "videos";
  // Of several files the first can become the cover, and the last is shown.
  return {
    ...media,
    [list]: [...media[list], ...paths],
    cover: media.cover ?? paths[0] ?? null,
    selected: newest,
  };
}
