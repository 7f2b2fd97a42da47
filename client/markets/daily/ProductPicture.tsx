import { useState } from "react";

type Props = {
  url: string | null;
  /** Stands in for a picture that is missing or can't be loaded. */
  instead: string;
  className: string;
};

export function ProductPicture({ url, instead, className }: Props) {
  const [brokenUrl, setBrokenUrl] = useState<string>();
  return url && url !== brokenUrl ? (
    <img
      src={url}
      alt=""
      loading="lazy"
      referrerPolicy="no-referrer"
      className={`shrink-0 bg-sunk object-cover ${className}`}
      onError={() => setBrokenUrl(url)}
    />
  ) : (
    <span
      aria-hidden
      translate="no"
      className={`grid shrink-0 place-items-center bg-sunk font-bold text-muted ${className}`}
    >
      {instead}
    </span>
  );
}
