/*
 * Draws the flag that stands for an interface language as an inline SVG. The language code picks a
 * component from a lookup table, and that component returns bare shapes which the shared frame
 * wraps, sizes and clips. The flags therefore depend on the frame's 30 by 20 coordinate system: a
 * change to the viewBox means redrawing all three. Nothing here holds state, so the result follows
 * from the props alone.
 */
import type { ComponentType } from "react";
import type { InterfaceLanguage } from "./interface-language";

/**
 * A className given by the caller takes the place of the default "h-4 w-6" and is not added to it.
 * A caller that passes only a margin, for example, also has to pass a height and a width, or the
 * icon loses its set size. Keep to a 3:2 shape, as 30 by 20 is; in another shape the SVG keeps its
 * proportions and leaves empty strips.
 */
type Props = { code: InterfaceLanguage; className?: string };

/**
 * The Record type makes the compiler demand one flag for each interface language, so a language
 * added to the union without a drawing here fails type checking instead of rendering nothing. The
 * table can name components that are written further down because function declarations are
 * hoisted; turned into const arrow functions below this point, they would throw when the module
 * loads.
 */
const FLAGS: Record<InterfaceLanguage, ComponentType> = {
  en: UnitedKingdom,
  hi: India,
  ko: SouthKorea,
};

/** A small drawing, because not every device has flags among its characters. */
export function FlagIcon({ code, className = "h-4 w-6" }: Props) {
  // The capital letter matters: JSX treats a lowercase tag as a built-in element name, so a
  // variable called flag would produce an unknown element instead of running the chosen component.
  // For "ko" this holds SouthKorea.
  const Flag = FLAGS[code];
  // The drawing is hidden from assistive technology, so whatever surrounds it must carry the
  // accessible name, as the button in the language selector does. The clipping gives the flag its
  // rounded corners, and shrink-0 keeps a crowded flex row from squeezing it.
  return (
    <svg
      viewBox="0 0 30 20"
      aria-hidden="true"
      className={`${className} shrink-0 overflow-hidden rounded-[3px] shadow-sm ring-1 ring-black/20`}
    >
      <Flag />
    </svg>
  );
}

/**
 * Three bands of 6.67 units fill the height of 20. The last one starts at 13.33 while the middle
 * one ends at 13.34, so they overlap by a hair and no gap can show between them. The wheel is
 * centred at 15,10 with radius 2.4: its level line runs from 12.6 to 17.4, and the diagonals reach
 * 1.7 units each way, which is about 2.4 from the centre. Four crossing lines thus give eight
 * spokes.
 */
function India() {
  // A fragment is returned because the shapes need the caller's svg as their parent. The hub comes
  // last so that it covers the point where the spokes cross.
  return (
    <>
      <path fill="#FF9933" d="M0 0h30v6.67H0z" />
      <path fill="#fff" d="M0 6.67h30v6.67H0z" />
      <path fill="#138808" d="M0 13.33h30V20H0z" />
      <g stroke="#000080" strokeWidth="0.5" fill="none">
        <circle cx="15" cy="10" r="2.4" />
        <path d="M12.6 10h4.8M15 7.6v4.8M13.3 8.3l3.4 3.4M16.7 8.3l-3.4 3.4" />
      </g>
      <circle cx="15" cy="10" r="0.6" fill="#000080" />
    </>
  );
}

/**
 * The red disc is painted whole, then the blue shape covers its lower part. That shape starts at
 * the disc's left edge, 10.8 (15 minus 4.2), dips through a small arc to the centre, rises through
 * a second one to the right edge at 19.2, and returns along the bottom with the disc's own radius
 * of 4.2. If the disc is moved or resized, these arcs must change with it, or the blue will no
 * longer meet its edge.
 */
function SouthKorea() {
  // Order matters here, since SVG paints later shapes over earlier ones: the white field would
  // hide everything if it came last. The dark bars are separate straight strokes, two in each
  // corner, drawn as one path so that they share a colour and a width.
  return (
    <>
      <path fill="#fff" d="M0 0h30v20H0z" />
      <circle cx="15" cy="10" r="4.2" fill="#CD2E3A" />
      <path
        fill="#0047A0"
        d="M10.8 10a2.1 2.1 0 0 0 4.2 0 2.1 2.1 0 0 1 4.2 0 4.2 4.2 0 0 1-8.4 0z"
      />
      <path
        stroke="#111827"
        strokeWidth="0.9"
        d="M5 5.5 7.4 2.6M6.3 6.5l2.4-2.9M21.3 3.6l2.4 2.9M22.6 2.6 25 5.5M5 14.5l2.4 2.9M6.3 13.5l2.4 2.9M21.3 16.4l2.4-2.9M22.6 17.4l2.4-2.9"
      />
    </>
  );
}

/**
 * Each cross is made by stroking the same lines twice, first wide in white and then narrower in
 * red, so the white left over forms the border. On the diagonals that is (4 - 2.2) / 2 = 0.9 units
 * on each side, and on the upright cross (6.4 - 3.8) / 2 = 1.3. Changing one width of a pair
 * changes the border too.
 */
function UnitedKingdom() {
  // The upright cross has to follow the diagonals so that its white border cuts across them at the
  // centre. The diagonals run exactly from corner to corner, and the parts of their thick ends
  // that fall outside the field are cut off by the svg frame.
  return (
    <>
      <path fill="#012169" d="M0 0h30v20H0z" />
      <path stroke="#fff" strokeWidth="4" d="m0 0 30 20M30 0 0 20" />
      <path stroke="#C8102E" strokeWidth="2.2" d="m0 0 30 20M30 0 0 20" />
      <path stroke="#fff" strokeWidth="6.4" d="M15 0v20M0 10h30" />
      <path stroke="#C8102E" strokeWidth="3.8" d="M15 0v20M0 10h30" />
    </>
  );
}
