import type { ReactNode } from "react";
import { SideScroll } from "./SideScroll";

type Props = {
  /** What the figures are about. */
  label: string;
  /** The columns where there is room: `sm:grid-cols-2 lg:grid-cols-4`. */
  className: string;
  children: ReactNode;
};

/** `StatTile`s above a list. On a phone they share one line, which scrolls, so that the list begins in sight. */
export const StatRow = ({ label, className, children }: Props) => (
  <SideScroll
    label={label}
    className={`kv-pill-rail *:w-40 sm:grid sm:gap-3 sm:*:w-auto ${className}`}
  >
    {children}
  </SideScroll>
);
