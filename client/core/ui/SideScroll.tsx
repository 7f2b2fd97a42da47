import type { ReactNode } from "react";

type Props = {
  /** What it holds, for those who don't see it. */
  label: string;
  className?: string;
  children: ReactNode;
};

/** What can be wider than its place, such as a table: it scrolls sideways, by finger and by arrow keys. */
export const SideScroll = ({ label, className = "", children }: Props) => (
  <section
    aria-label={label}
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
    tabIndex={0}
    className={`overflow-x-auto ${className}`}
  >
    {children}
  </section>
);
