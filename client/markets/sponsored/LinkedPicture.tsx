import { type ReactNode, useState } from "react";
import { placeholderPicture } from "./placeholder";

type Props = {
  src: string | null;
  alt: string;
  /** Drawn if the picture doesn't load: its size, and what stands in it. */
  instead?: [width: number, height: number, caption: string];
  /** Shown if there is no picture, or if it doesn't load and nothing is drawn. */
  otherwise?: ReactNode;
  className?: string;
};

/** A picture at an address that an advertiser or a seller has typed. */
export function LinkedPicture({ src, alt, instead, otherwise = null, className }: Props) {
  const [broken, setBroken] = useState<string>();
  const hasFailed = broken === src;
  if (!src || (hasFailed && !instead)) return otherwise;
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
