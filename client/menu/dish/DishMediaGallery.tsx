/*
 * Shows one photo or video of a dish at a time, with arrows, swipes and a rail of thumbnails to
 * change it. All three set the same chosen position, from which the current item is worked out on
 * each render. A video gets a player with controls and is started by an effect, while a photo or
 * an empty list goes to DishMedia.
 */
import { useEffect, useRef, useState } from "react";
import { DishMedia, StillVideo } from "./DishMedia";
import { type DishMediaFields, dishMediaList, menuImageUrl } from "./media";
import { playFromStart } from "./play";

type Props = {
  item: DishMediaFields & {
    id: string;
    name: string;
    category?: string | null;
    color?: string | null;
  };
};

const SWIPE_PIXELS = 40;

/** All photos and videos of a dish, to swipe through. */
export function DishMediaGallery({ item }: Props) {
  // The key starts the gallery afresh for another dish, so a position chosen for the last one is
  // not carried over.
  return <Gallery key={item.id} item={item} />;
}

function Gallery({ item }: Props) {
  const [chosen, setChosen] = useState(0);
  const touchX = useRef<number>(null);
  const videoRef = useRef<HTMLVideoElement>(null);

  const media = dishMediaList(item);
  // The list can shrink below the chosen position, which then falls back to the first item. With
  // an empty list current is undefined.
  const index = chosen < media.length ? chosen : 0;
  const current = media[index];
  // Wraps around at both ends. Adding the length keeps the sum from going negative: with 3 items,
  // one step back from 0 gives (0 - 1 + 3) % 3 = 2.
  const move = (step: number) => setChosen((index + step + media.length) % media.length);

  const video = current?.type === "video" ? current.src : null;
  // Runs after the player is in the page, and again only when another video is shown. A browser
  // may refuse to play; that is ignored, as the controls still let the guest start it.
  useEffect(() => {
    if (video) playFromStart(videoRef.current).catch(() => undefined);
  }, [video]);

  // A finger going left brings the next item: from 200 to 150 is 50 pixels and moves on, while 200
  // to 170 stays below the threshold and counts as a tap.
  function endSwipe(x: number) {
    const start = touchX.current;
    // Cleared before any return, so that a later touch end cannot reuse this start.
    touchX.current = null;
    if (start === null || media.length < 2) return;
    if (start - x >= SWIPE_PIXELS) move(1);
    if (x - start >= SWIPE_PIXELS) move(-1);
  }

  return (
    <div className="grid gap-2">
      <div
        className="relative aspect-[16/10] overflow-hidden rounded-2xl bg-sunk"
        onTouchStart={(event) => {
          touchX.current = event.touches[0]?.clientX ?? null;
        }}
        onTouchEnd={(event) => endSwipe(event.changedTouches[0]?.clientX ?? 0)}
      >
        {video ? (
          <video
            key={video}
            ref={videoRef}
            src={menuImageUrl(video) ?? undefined}
            controls
            muted
            loop
            playsInline
            className="size-full object-cover"
          />
        ) : (
          <DishMedia
            isLarge
            path={current?.src}
            name={item.name}
            category={item.category}
            color={item.color}
            className="size-full"
            emojiClassName="text-8xl"
          />
        )}
        {media.length > 1 && (
          <>
            <Arrow side="start-2" label="Previous media" sign="‹" onPress={() => move(-1)} />
            <Arrow side="end-2" label="Next media" sign="›" onPress={() => move(1)} />
          </>
        )}
      </div>
      {media.length > 1 && (
        <div className="kv-pill-rail">
          {media.map(({ type, src, isCover }, place) => (
            <button
              key={src}
              type="button"
              aria-label={`${type === "video" ? "Play video" : "Show photo"} ${place + 1}`}
              aria-pressed={place === index}
              onClick={() => setChosen(place)}
              className="relative size-16 overflow-hidden rounded-xl border-2 border-transparent aria-pressed:border-brand-600"
            >
              {type === "video" ? (
                <>
                  <StillVideo
                    src={menuImageUrl(src) ?? undefined}
                    className="size-full object-cover"
                  />
                  <span className="absolute inset-0 grid place-items-center bg-black/30 text-white">
                    ▶
                  </span>
                </>
              ) : (
                <DishMedia path={src} name={item.name} className="size-full" />
              )}
              {isCover && <span className="absolute top-0.5 right-0.5 text-xs">⭐</span>}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}

type ArrowProps = { side: string; label: string; sign: string; onPress: () => void };

/**
 * The side is a class name that picks the edge. Screen readers get the label in place of the sign.
 */
function Arrow({ side, label, sign, onPress }: ArrowProps) {
  return (
    <button
      type="button"
      aria-label={label}
      onClick={onPress}
      className={`absolute top-1/2 ${side} grid size-11 -translate-y-1/2 place-items-center rounded-full bg-black/45 text-2xl text-white leading-none`}
    >
      {sign}
    </button>
  );
}
