/*
 * Holds the studio's rules and texts, free of any component state. A request pairs a mode with the
 * photo it starts from; the functions here choose that photo, place the finished picture in the
 * media and explain why a provider can't do the work. They change nothing they are given and
 * answer with new values.
 */
import { AI_PROVIDERS, type MediaCapability, type MediaProgress } from "../../../ai";
import type { MediaState } from "../media-state";

export type StudioMode = "edit" | "create" | "video";
/** What the studio was opened for. */
export type StudioRequest = { mode: StudioMode; source: string | null };

export const MEDIA_STUDIO_TITLES: Record<StudioMode, string> = {
  edit: "✨ Improve this photo",
  create: "🖼️ New photo from title & description",
  video: "🎬 Video from photo",
};

export const VIDEO_STAGE_TEXT: Record<MediaProgress["stage"], string> = {
  uploading: "Sending your photo…",
  queued: "Waiting in the provider queue…",
  rendering: "Creating…",
  downloading: "Downloading the result…",
};

/**
 * Expects whole seconds: 125 gives 2 minutes and a rest of 5, padded to "2:05". There are no
 * hours, so 3600 reads "60:00".
 */
export const formatWaitTime = (seconds: number) =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;

/** The photo to start from: the one in view, the cover or the first. */
export function sourcePhoto({ selected, cover, photos }: MediaState): string | null {
  // Both candidates have to be among the photos, since either of them can be a video.
  const found = [selected, cover].find((path) => path !== null && photos.includes(path));
  return found ?? photos[0] ?? null;
}

/** An improved cover becomes the cover; a video never takes a photo's place. */
export function addMade(
  media: MediaState,
  { mode, source }: StudioRequest,
  path: string,
): MediaState {
  const list = mode === "video" ? "videos" : "photos";
  // The mode has to be checked as well, because a request to create a photo also carries the photo
  // in view as its source.
  const isNewCover = mode === "edit" && media.cover === source;
  // The set keeps a path that is already listed from appearing twice. Without any cover the new
  // path becomes it, even when it is a video.
  return {
    ...media,
    [list]: [...new Set([...media[list], path])],
    cover: isNewCover ? path : (media.cover ?? path),
    selected: path,
  };
}

/**
 * For the photo modes only; the advice on videos names its own providers.
 */
const OTHERS = "OpenAI, Google Gemini, xAI Grok, or MiniMax";

/** Why the chosen provider can't do it; nothing when it can. */
export function studioNotice(mode: StudioMode, { provider, supported, hasKey }: MediaCapability) {
  const { name } = AI_PROVIDERS[provider];
  const isVideo = mode === "video";
  // Comes before the key, because a key is no help with a provider that can't do the work at all.
  if (!supported) {
    const isOpenAi = provider === "openai" && isVideo;
    return {
      title: `${name} does not offer ${isVideo ? "video" : "dish photo"} generation`,
      text: isOpenAi
        ? "OpenAI is currently selected in your AI settings, and Dizodad strictly uses only your selected provider. OpenAI handles text, menu scanning, and dish photos, but OpenAI discontinued its Sora video API on 24 Sep 2026, so OpenAI cannot generate videos. To create AI dish videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax."
        : `${name} is currently selected in your AI settings, and Dizodad strictly uses only your selected provider. Switch your selected provider in Settings → AI assistant to ${isVideo ? "Google Gemini, xAI Grok, or MiniMax" : OTHERS}.`,
    };
  }
  if (hasKey) return null;
  return {
    title: `No API key saved for ${name} yet`,
    text: `${name} is currently selected in your AI settings, and no API key is saved for ${name} yet. Add your ${name} key in Settings → AI assistant.`,
  };
}
