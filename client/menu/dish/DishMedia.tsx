import { type ReactNode, useEffect, useRef, useState } from "react";
import { dishEmoji } from "./emoji";
import { dishPhotoUrls, isVideoUrl, menuImageUrl } from "./media";
import { playFromStart } from "./play";

type Props = {
  /** The dish's cover, or a single photo or video. */
  path?: string | null;
  images?: readonly string[] | null;
  videos?: readonly string[] | null;
  /** For the dish's own view. Lists show a small copy of the photo. */
  isLarge?: boolean;
  /** For dishes that can be ordered: a cover video plays once the card has been in view for a while. */
  playCoverVideo?: boolean;
  coverDelayMs?: number;
  /** Name and category choose the emoji of a dish without pictures. */
  name?: string | null;
  category?: string | null;
  /** Six hex digits after a #. */
  color?: string | null;
  /** The frame's size and shape. */
  className?: string;
  emojiClassName?: string;
};

export function DishMedia(props: Props) {
  const { path, images, videos, isLarge } = props;
  const isVideo = isVideoUrl(path, videos);
  const photo = dishPhotoUrls({ image_path: path, images, videos })[0] ?? (isVideo ? null : path);
  const smallUrl = menuImageUrl(photo, true);
  const photoUrl = isLarge ? menuImageUrl(photo) : smallUrl;
  const videoUrl = isVideo ? menuImageUrl(path) : null;
  // The key forgets which file could not be loaded as soon as there are others.
  return (
    <Picture
      key={`${path} ${photoUrl} ${videoUrl}`}
      {...props}
      {...{ photoUrl, smallUrl, videoUrl }}
    />
  );
}

function Picture({
  photoUrl,
  smallUrl,
  videoUrl,
  playCoverVideo = false,
  coverDelayMs = 2000,
  name,
  category,
  color,
  className = "",
  emojiClassName = "text-3xl",
}: Props & Record<"photoUrl" | "smallUrl" | "videoUrl", string | null>) {
  const [photoFailed, setPhotoFailed] = useState(false);
  const [videoFailed, setVideoFailed] = useState(false);

  const photo = photoUrl && !photoFailed && (
    <img
      src={photoUrl}
      alt=""
      loading="lazy"
      decoding="async"
      draggable={false}
      className={`object-cover ${className}`}
      // The list has loaded the small one: it stands there until the large one has arrived.
      style={
        photoUrl === smallUrl ? undefined : { background: `url("${smallUrl}") center / cover` }
      }
      onLoad={({ currentTarget }) => currentTarget.style.removeProperty("background")}
      onError={() => setPhotoFailed(true)}
    />
  );
  if (videoUrl && !videoFailed && playCoverVideo) {
    const onError = () => setVideoFailed(true);
    return <CardVideo {...{ videoUrl, coverDelayMs, className, photo, onError }} />;
  }
  if (photo) return photo;
  if (videoUrl && !videoFailed) {
    return (
      <StillVideo
        src={videoUrl}
        className={`object-cover ${className}`}
        onError={() => setVideoFailed(true)}
      />
    );
  }
  const tint = color || "#94a3b8";
  return (
    <span
      aria-hidden
      className={`grid place-items-center leading-none ${className} ${emojiClassName}`}
      style={{ background: `linear-gradient(135deg, ${tint}33, ${tint}66)` }}
    >
      {dishEmoji(name, category)}
    </span>
  );
}

type CardVideoProps = {
  videoUrl: string;
  coverDelayMs: number;
  className: string;
  photo: ReactNode;
  onError: () => void;
};

function CardVideo({ videoUrl, coverDelayMs, className, photo, onError }: CardVideoProps) {
  const frameRef = useRef<HTMLSpanElement>(null);
  const videoRef = useRef<HTMLVideoElement>(null);
  const [isPlaying, setIsPlaying] = useState(false);

  useEffect(() => {
    const frame = frameRef.current;
    if (!frame || typeof IntersectionObserver !== "function") return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = () => {
      clearTimeout(timer);
      timer = undefined;
      setIsPlaying(false);
      const video = videoRef.current;
      if (!video) return;
      video.pause();
      video.currentTime = 0;
    };
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.at(-1)?.isIntersecting) return stop();
        timer ??= setTimeout(() => {
          setIsPlaying(true);
          playFromStart(videoRef.current).catch(() => setIsPlaying(false));
        }, coverDelayMs);
      },
      { threshold: 0.35 },
    );
    observer.observe(frame);
    return () => {
      observer.disconnect();
      stop();
    };
  }, [coverDelayMs]);

  const isCovered = Boolean(photo) && !isPlaying;
  return (
    <span
      ref={frameRef}
      data-playing={isPlaying}
      className={`relative block overflow-hidden ${className}`}
    >
      {!isPlaying && photo && <span className="absolute inset-0 *:size-full">{photo}</span>}
      <StillVideo
        ref={videoRef}
        loop
        src={videoUrl}
        onError={onError}
        className={`absolute inset-0 size-full object-cover transition-opacity duration-300 ${isCovered ? "opacity-0" : "opacity-100"}`}
      />
    </span>
  );
}

/** Shows a video's first frame, and nothing that one could press. */
export function StillVideo({ className, ...video }: React.ComponentProps<"video">) {
  return (
    <video
      muted
      playsInline
      preload="metadata"
      tabIndex={-1}
      aria-hidden
      className={`pointer-events-none ${className}`}
      {...video}
    />
  );
}
