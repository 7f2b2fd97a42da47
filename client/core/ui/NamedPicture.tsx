import type { ReactNode } from "react";

type Props = { name: string; children: ReactNode };

/**
 * The inside of a button that shows more than anybody wants to hear, such as a dish with its description. The name
 * stands for it all; on the button itself it would have to hold every word that one sees.
 */
export const NamedPicture = ({ name, children }: Props) => (
  <span role="img" aria-label={name} className="contents">
    {children}
  </span>
);
