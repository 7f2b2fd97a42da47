import type { ReactNode } from "react";

/** Says of settings that are kept already which part of the system will follow them. */
export const ComesLater = ({ children }: { children: ReactNode }) => (
  <p className="tone-info rounded-xl p-3 text-sm">{children}</p>
);
