/*
 * Shows one photo or video of a dish large, with a rail of all of them below when there is more
 * than one. What is shown is worked out from media on each render, and selecting, choosing a cover
 * and removing are only reported to the parent. A removal is confirmed first, and a video starts
 * playing when it comes into view as the large one.
 */
import { useEffect, useRef } from "react";
import { useIsAiOff } from "../../ai";
import { useConfirm } from "../../core/ui/use-confirm";
import { DishMedia, menuImageUrl } from "../dish";
import { StillVideo } from "../dish/DishMedia";
import { playFromStart } from "../dish/play";
import type { MediaState } from "./media-state";

type Props = {
  name: string;
  media: MediaState;
  /**
   * Left out, it counts as true, so a caller has to pass false to hide the delete buttons.
   */
  canDelete?: boolean;
  onSelect: (path: string) => void;
  onSetCover: (path: string) => void;
  onRemove: (path: string) => void;
};

/**
 * Look of the labels and buttons that lie on the large picture. It sets no position, so each use
 * adds its own corner.
 */
const MARK = "absolute rounded-full bg-black/60 px-3 py-1.5 font-semibold text-sm text-white";

/** One photo or video large, the others to choose from. */
export function DishMediaPanel({
  name,
  media,
  canDelete = true,
  onSelect,
  onSetCover,
  onRemove,
}: Props) {
  const { photos, videos, cover, selected } = media;
  const isAiOff = useIsAiOff();
  // Photos come first, so without a selection or a cover the first photo is shown before any
  // video.
  const all = [...photos, ...videos];
  // A selection counts only while its path is still in the list; after a removal the cover takes
  // over, then the first item. With photos a and b, video v and cover v, a selection of b shows b,
  // and a selection that has gone shows v. Null means there is nothing to show.
  const shown = selected && all.includes(selected) ? selected : (cover ?? all[0] ?? null);
  const isVideo = shown !== null && videos.includes(shown);
  const videoRef = useRef<HTMLVideoElement>(null);
  const { confirm, dialog } = useConfirm();

  useEffect(() => {
    // Runs again when another path is shown. The video element is keyed by its path, so the ref by
    // then points to the new element. Browsers may refuse to start playback; that rejection is
    // dropped because the controls still let someone press play.
    if (isVideo && shown) playFromStart(videoRef.current).catch(() => undefined);
  }, [isVideo, shown]);

  async function remove(path: string) {
    // Names what is about to go, such as "cover video" or plain "photo", so that deleting the
    // cover is noticed.
    const kind = `${path === cover ? "cover " : ""}${videos.includes(path) ? "video" : "photo"}`;
    const question = `Delete this ${kind}? It is removed from the menu when you press “Save dish”.`;
    // Only tells the parent, which takes the path out of the form. Leaving the editor without
    // saving therefore leaves the saved dish as it was.
    if (await confirm(question, "Delete")) onRemove(path);
  }

  // Has to stay below the hooks: React needs the same hooks in each render, also when the last
  // photo goes or the first one arrives.
  if (!shown) {
    return (
      <p className="flex items-center gap-3 overflow-hidden rounded-xl bg-sunk pe-3 text-sm">
        <DishMedia name={name} className="size-12" />
        {isAiOff
          ? "No photo yet — take one, or upload one."
          : "No photo yet — take one, upload one, or let AI create it."}
      </p>
    );
  }
  return (
    <div className="grid gap-2">
      <div className="relative aspect-[4/3] max-h-[48dvh] w-full overflow-hidden rounded-2xl bg-sunk">
        {isVideo ? (
          <video
            key={shown}
            ref={videoRef}
            src={menuImageUrl(shown) ?? undefined}
            controls
            muted
            loop
            playsInline
            className="size-full object-cover"
          />
        ) : (
          <img
            src={menuImageUrl(shown) ?? undefined}
            alt={name || "Photo"}
            className="size-full object-cover"
          />
        )}
        {isVideo && <span className={`${MARK} end-3 top-3`}>🎬 Video</span>}
        {shown === cover ? (
          <span className={`${MARK} start-3 top-3`}>
            {!isVideo && photos.length === 1 ? "⭐ Cover · Selected" : "⭐ Cover"}
          </span>
        ) : (
          <button
            type="button"
            className={`${MARK} start-3 top-3 min-h-11`}
            onClick={() => onSetCover(shown)}
          >
            ⭐ Make cover
          </button>
        )}
        {canDelete && (
          <button
            type="button"
            aria-label={isVideo ? "Delete video" : "Delete photo"}
            className={`${MARK} end-3 min-h-11 ${isVideo ? "top-14" : "bottom-3"}`}
            onClick={() => remove(shown)}
          >
            🗑 Delete
          </button>
        )}
      </div>
      {all.length > 1 && (
        <div className="kv-pill-rail">
          {all.map((path) => {
            // Worked out for each tile, as isVideo speaks only of the large one. It picks the
            // still with a play sign or the photo, and the words for screen readers.
            const kind = videos.includes(path) ? "video" : "photo";
            return (
              <div key={path} className="relative">
                <button
                  type="button"
                  aria-label={`Show ${kind}`}
                  aria-pressed={path === shown}
                  onClick={() => onSelect(path)}
                  className="relative block size-20 overflow-hidden rounded-xl border-3 border-transparent aria-pressed:border-brand-600"
                >
                  {kind === "video" ? (
                    <>
                      <StillVideo
                        src={menuImageUrl(path) ?? undefined}
                        className="size-full object-cover"
                      />
                      <span className="absolute inset-0 grid place-items-center bg-black/30 text-white">
                        ▶
                      </span>
                    </>
                  ) : (
                    <DishMedia path={path} name={name} className="size-full" />
                  )}
                  {path === cover && <span className="absolute start-1 bottom-1 text-xs">⭐</span>}
                </button>
                {canDelete && (
                  <button
                    type="button"
                    aria-label={`Delete ${kind}`}
                    title="Delete"
                    className="absolute -end-1 -top-1 grid size-7 place-items-center rounded-full bg-black/70 text-white text-xs after:absolute after:-inset-2"
                    onClick={() => remove(path)}
                  >
                    ✕
                  </button>
                )}
              </div>
            );
          })}
        </div>
      )}
      {dialog}
    </div>
  );
}
