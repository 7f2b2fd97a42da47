import type { ReactNode } from "react";

type Props = { picture: ReactNode; children: ReactNode };

/** What a row says while it is folded, beside its picture. */
export const PicturedSummary = ({ picture, children }: Props) => (
  <span className="flex items-center gap-3">
    {picture}
    <span className="grid min-w-0 flex-1 gap-1">{children}</span>
  </span>
);
