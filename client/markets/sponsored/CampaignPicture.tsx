import { useState } from "react";
import { placeholderPicture } from "./placeholder";

type Props = {
  src: string;
  alt: string;
  /** What stands there instead if the picture doesn't load; without it, nothing does. */
  instead?: [width: number, height: number, caption: string];
  className?: string;
};

/** An advertiser's picture, from an address of his own. */
export function CampaignPicture({ src, alt, instead, className }: Props) {
  const [broken, setBroken] = useState<string>();
  const hasFailed = broken === src;
  if (hasFailed && !instead) return null;
  return (
    <img
      src={hasFailed && instead ? placeholderPicture(...instead) : src}
      alt={alt}
      loading="lazy"
      decoding="async"
      referrerPolicy="no-referrer"
      className={className}
      onError={() => setBroken(src)}
    />
  );
}
