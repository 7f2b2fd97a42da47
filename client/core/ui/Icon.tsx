/*
 * Draws a named icon as an inline SVG in the colour of the surrounding text. Further SVG
 * attributes are spread last, so they win over the ones set here.
 */
import type { SVGProps } from "react";
import { ICON_PATHS, type IconName } from "./icon-paths";

type Props = Omit<SVGProps<SVGSVGElement>, "name"> & {
  /** Names also come from stored records, so any text is allowed; an unknown one draws `info`. */
  name: IconName | (string & {});
  size?: number;
  /**
   * With it the icon is announced as an image; without it screen readers skip the icon.
   */
  label?: string;
};

export function Icon({ name, size = 20, label, className = "", strokeWidth = 2, ...rest }: Props) {
  // Looks at own keys only, since a stored name such as "constructor" would otherwise find an
  // inherited member that is no list of paths.
  const paths: readonly string[] = Object.hasOwn(ICON_PATHS, name)
    ? ICON_PATHS[name as IconName]
    : ICON_PATHS.info;
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
      className={`shrink-0 ${className}`}
      role={label ? "img" : undefined}
      aria-label={label}
      aria-hidden={label ? undefined : true}
      focusable="false"
      data-icon={name}
      {...rest}
    >
      {paths.map((d) => (
        <path key={d} d={d} />
      ))}
    </svg>
  );
}
