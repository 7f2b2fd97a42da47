import { LinkedPicture } from "../sponsored/LinkedPicture";

type Props = {
  url: string | null;
  /** Stands in for a picture that is missing or can't be loaded. */
  instead: string;
  className: string;
};

export const ProductPicture = ({ url, instead, className }: Props) => (
  <LinkedPicture
    src={url}
    alt=""
    className={`shrink-0 bg-sunk object-cover ${className}`}
    otherwise={
      <span
        aria-hidden
        translate="no"
        className={`grid shrink-0 place-items-center bg-sunk font-bold text-muted ${className}`}
      >
        {instead}
      </span>
    }
  />
);
