/*
 * Draws the inside of a floor object, chosen by its type and often by its variant, colour or
 * proportions. A table maps each type to a function; a type it lacks becomes a zone or a plain
 * card. Line drawings are SVG in a coordinate box of their own that is stretched to the element,
 * while writing and icons are HTML, so that they keep their shape. Nothing here holds state or
 * places the object in the room.
 */
import type { ReactNode } from "react";
import type { FloorElement } from "./floor-objects";

/** An object as a plan shows it. It fills its box, and line drawings stretch with it. */
export function ObjectDrawing({ element }: { element: FloorElement }) {
  // The lookup happens when the component renders, so DRAWINGS may stand further down in the
  // module.
  const draw = DRAWINGS[element.type];
  return draw ? draw(element) : otherArea(element);
}

type Drawing = (element: FloorElement) => ReactNode;

/**
 * Strictly greater: a square is not tall, and with a factor of 1.4 a width of 100 needs a height
 * above 140.
 */
const isTall = ({ w, h }: FloorElement, factor = 1) => h > factor * w;

/**
 * Width and height set only the coordinates of the paths. With preserveAspectRatio "none" both
 * axes scale on their own, so a 140 by 90 drawing in a box of 70 by 90 is squeezed to half its
 * width.
 */
const lines = (width: number, height: number, children: ReactNode) => (
  <svg viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none" aria-hidden="true">
    {children}
  </svg>
);

/** Lines with writing over them, which must not stretch. */
const captioned = (drawing: ReactNode, caption: ReactNode, className = "floor-small-caps") => (
  <>
    {drawing}
    <div className={`floor-over ${className}`}>{caption}</div>
  </>
);

/**
 * Missing and empty text both give null, so no empty span is left in the layout.
 */
const caption = (text: string | undefined) =>
  text ? <span className="floor-caption">{text}</span> : null;

const card = (icon: string | undefined, label: string | undefined, className = "") => (
  <div className={`floor-card ${className}`}>
    {icon && <span className="text-lg leading-none">{icon}</span>}
    {caption(label)}
  </div>
);

/**
 * All four are drawn for a box of 70 by 70, which door passes to lines. The thin arc has a radius
 * of 62, the distance from 4 to 66, and the thick stroke is the leaf, just as long.
 */
const SWINGS: Record<string, ReactNode> = {
  swing_nw: (
    <>
      <path d="M4 66A62 62 0 0 1 66 4" fill="none" strokeWidth="1" />
      <path d="M66 66V4" strokeWidth="4" />
    </>
  ),
  swing_ne: (
    <>
      <path d="M66 66A62 62 0 0 0 4 4" fill="none" strokeWidth="1" />
      <path d="M4 66V4" strokeWidth="4" />
    </>
  ),
  swing_sw: (
    <>
      <path d="M4 4A62 62 0 0 0 66 66" fill="none" strokeWidth="1" />
      <path d="M66 4H4" strokeWidth="4" />
    </>
  ),
  swing_se: (
    <>
      <path d="M66 4A62 62 0 0 1 4 66" fill="none" strokeWidth="1" />
      <path d="M4 4H66" strokeWidth="4" />
    </>
  ),
};

/**
 * The double, bifold and swing drawings show no label; only the card at the end does.
 */
function door({ variant, color, icon, label }: FloorElement) {
  if (variant === "double")
    return lines(
      140,
      90,
      <>
        <path d="M0 78H140V90H0z" />
        <path d="M4 14A66 70 0 0 1 70 84M136 14A66 70 0 0 0 70 84" fill="none" strokeWidth="1" />
        <path d="M4 84V14M136 84V14" strokeWidth="4" />
        <path d="M0 78H8V90H0zM132 78H140V90H132z" fill="var(--line)" />
      </>,
    );
  if (variant === "bifold")
    return lines(80, 24, <path d="M2 18 22 4 40 18 58 4 78 18" fill="none" strokeWidth="3" />);
  // A known variant wins. Without any variant, the colour "blueprint" gives swing_nw. An unknown
  // variant gets the card even in that colour, because the second test asks for no variant at all.
  const swing = SWINGS[variant ?? ""] ?? (!variant && color === "blueprint" && SWINGS.swing_nw);
  return swing ? lines(70, 70, swing) : card(icon || "🚪", label, "border-dashed");
}

/**
 * A bar counts as upright above 1.4 times its width: 60 wide, it is still a card at 84 high and a
 * line drawing at 85. The upright form shows neither icon nor label.
 */
function bar(element: FloorElement) {
  const { icon, label } = element;
  if (isTall(element, 1.4))
    return lines(
      64,
      240,
      <>
        <path d="M12 2H62V238H2V200H12z" />
        <path d="M24 12V228" fill="none" strokeWidth="1" />
      </>,
    );
  // The row of seats needs room under the caption, so it appears only from a height of 78.
  return (
    <div className="floor-card">
      <span className="floor-small-caps flex items-center gap-1 opacity-80">
        <span className="text-sm">{icon || "🍸"}</span> Bar Counter
      </span>
      {caption(label || "Bar")}
      {element.h >= 78 && (
        <span aria-hidden="true" className="flex gap-3 text-xs opacity-40">
          <span>🪑</span>
          <span>🪑</span>
          <span>🪑</span>
        </span>
      )}
    </div>
  );
}

function counter({ variant, icon, label }: FloorElement) {
  if (variant !== "backbar") return card(icon, label || "Counter");
  // Joins short strokes into one path, "M11 36H25M11 56H25" and so on. Each runs from 11 to 25 and
  // so crosses the long line at 18 evenly, and the heights form three groups of three.
  const ticks = [36, 56, 76, 108, 128, 148, 178, 196, 212].map((y) => `M11 ${y}H25`).join("");
  return lines(
    36,
    240,
    <>
      <path d="M2 2H34V238H2z" />
      <path d={`M18 10V230${ticks}`} fill="none" strokeWidth="1" />
    </>,
  );
}

/**
 * The arrows follow the longer side: up and down with upright writing above 1.5 times the width,
 * otherwise one pointing right.
 */
function gangway(element: FloorElement) {
  const { icon, label } = element;
  const strip = "floor-card border-dashed opacity-80";
  if (isTall(element, 1.5))
    return (
      <div className={`${strip} justify-between`}>
        <span>↑</span>
        <span className="floor-upwards floor-caption">
          {icon || "🚶"} {label}
        </span>
        <span>↓</span>
      </div>
    );
  return (
    <div className={`${strip} flex-row gap-3`}>
      <span>{icon || "🚶‍♂️"}</span>
      <span className="floor-small-caps floor-caption">{label}</span>
      <span>➔</span>
    </div>
  );
}

/**
 * There are three forms, tested in this order: upright, wide and short. The variant "vertical"
 * forces the first whatever the proportions, and a width of exactly 200 still gets the short one.
 */
function dimension(element: FloorElement) {
  const { variant, label, w } = element;
  // The label has the colour of the floor behind it, which interrupts the line where the writing
  // stands.
  if (variant === "vertical" || isTall(element, 1.6))
    return captioned(
      lines(20, 100, <path d="M10 1V99M4 1H16M4 99H16" fill="none" strokeWidth="1" />),
      <span className="floor-upwards bg-(--floor-ground) py-1">{label}</span>,
    );
  if (w > 200)
    return (
      <div className="floor-small-caps relative grid h-full content-start">
        <div className="h-2 border-(--line) border-x" />
        <div className="-mt-1 border-(--line) border-t" />
        <span className="mt-1">{label}</span>
      </div>
    );
  return (
    <div className="floor-small-caps grid h-full content-center">
      <span className="floor-caption">{label}</span>
      <span className="flex items-center text-(--line)">
        ◂<span className="flex-1 border-(--line) border-t" />▸
      </span>
    </div>
  );
}

/**
 * Amber and wood share one tint. The low opacity lets what lies beneath a zone show through.
 */
const ZONE_TINTS: Record<string, string> = {
  emerald: "rgb(16 185 129 / 0.12)",
  amber: "rgb(245 158 11 / 0.13)",
  wood: "rgb(245 158 11 / 0.13)",
  sky: "rgb(14 165 233 / 0.11)",
};

/**
 * Reached for types without a drawing. A zone is tinted by its colour, or grey if that is unknown
 * or missing; everything else is a card, so an unfamiliar type still shows its icon and label.
 */
function otherArea({ variant, color, icon, label }: FloorElement) {
  if (variant !== "zone") return card(icon, label);
  return (
    <div
      className="floor-small-caps h-full rounded-2xl p-3 text-start opacity-80"
      style={{ background: ZONE_TINTS[color ?? ""] ?? "rgb(148 163 184 / 0.14)" }}
    >
      {label}
    </div>
  );
}

/**
 * The keys are the values of element.type. Functions that take no label from the element, such as
 * toilet, show none even if one is stored.
 */
const DRAWINGS: Record<string, Drawing> = {
  // The label needs a height of 22 and a width of 60. A wall of 200 by 12 stays blank, as the
  // writing would not fit.
  wall: ({ w, h, label }) => (
    <div className="floor-small-caps grid h-full place-items-center overflow-hidden rounded-[3px] border-2 border-stone-600 bg-stone-400 text-stone-950 dark:border-stone-400 dark:bg-stone-600 dark:text-stone-50">
      {h >= 22 && w >= 60 && caption(label)}
    </div>
  ),
  // The middle line runs along the longer side; a square gets the horizontal one.
  railing: (element) =>
    lines(
      10,
      10,
      <>
        <path d="M0 0H10V10H0z" />
        <path d={isTall(element) ? "M5 0V10" : "M0 5H10"} strokeWidth="1" />
      </>,
    ),
  // Two lines at 36 and 64 percent divide the pane along its longer side, once the height exceeds
  // 1.4 times the width they stand upright.
  window: (element) => {
    const pane = (
      <g style={{ fill: "color-mix(in oklab, #7cc4f5 45%, var(--floor-ground))" }}>
        <path d="M0 0H100V100H0z" />
        <path
          d={isTall(element, 1.4) ? "M36 0V100M64 0V100" : "M0 36H100M0 64H100"}
          strokeWidth="1"
        />
      </g>
    );
    // An upright window gets no label, nor does one lower than 14.
    const isLabelled = !isTall(element, 1.4) && element.h >= 14;
    return captioned(lines(100, 100, pane), isLabelled && caption(element.label));
  },
  door,
  // The pairs are the centres of the four double rings. They also serve as React keys, so no pair
  // may occur twice.
  kitchen_range: () =>
    lines(
      80,
      56,
      <>
        <path d="M1 1H79V55H1z" />
        <path d="M1 10H79" />
        <path d="M30 23H50" strokeDasharray="3 3" strokeWidth="1" />
        {[
          [22, 23],
          [58, 23],
          [22, 43],
          [58, 43],
        ].map(([x, y]) => (
          <g key={`${x} ${y}`} strokeWidth="1.5">
            <circle cx={x} cy={y} r="7.5" />
            <circle cx={x} cy={y} r="3" />
          </g>
        ))}
      </>,
    ),
  kitchen_sink: () =>
    lines(
      90,
      54,
      <>
        <rect x="1" y="1" width="88" height="52" rx="4" />
        <rect x="7" y="11" width="34" height="36" rx="5" />
        <rect x="49" y="11" width="34" height="36" rx="5" />
        <circle cx="24" cy="29" r="3" />
        <circle cx="66" cy="29" r="3" />
        <path d="M45 6 34 13M45 6 56 13" />
        <circle cx="45" cy="6" r="2.5" fill="var(--line)" />
      </>,
    ),
  // The crossed form stands for itself and shows no label; every other variant is a plain surface
  // with its caption.
  kitchen_counter: ({ variant, label }) =>
    variant === "prep_x"
      ? lines(
          100,
          100,
          <>
            <path d="M0 0H100V100H0z" />
            <path d="M0 0 100 100M100 0 0 100" strokeWidth="1" />
          </>,
        )
      : captioned(lines(10, 10, <path d="M0 0H10V10H0z" />), caption(label)),
  kitchen_fridge: ({ label }) =>
    captioned(
      lines(
        60,
        76,
        <>
          <path d="M1 1H59V67H1z" />
          <path d="M1 67H59V74L8 70z" />
        </>,
      ),
      caption(label),
    ),
  // Below a height of 20 a middle line takes the place of icon and label. From 20 on it is left
  // out, so it does not run through the writing.
  kitchen_pass: ({ h, icon, label }) =>
    captioned(
      lines(
        10,
        10,
        <g className="fill-amber-100 dark:fill-amber-950">
          <path d="M0 0H10V10H0z" />
          {h < 20 && <path d="M0 5H10" strokeWidth="1" />}
        </g>,
      ),
      h >= 20 && (
        <>
          <span className="text-base">{icon}</span>
          {caption(label)}
        </>
      ),
    ),
  toilet: () =>
    lines(
      48,
      62,
      <>
        <rect x="4" y="1" width="40" height="15" rx="3" />
        <circle cx="24" cy="8.5" r="2.5" />
        <ellipse cx="24" cy="38" rx="18" ry="22" />
        <ellipse cx="24" cy="40" rx="11" ry="15" strokeWidth="1" />
      </>,
    ),
  sink_basin: () =>
    lines(
      58,
      40,
      <>
        <path d="M2 2H56V16A27 22 0 0 1 2 16z" />
        <ellipse cx="29" cy="20" rx="18" ry="11" />
        <path d="M29 2V12" />
        <circle cx="29" cy="21" r="2" />
      </>,
    ),
  bar_stool: () =>
    lines(
      36,
      36,
      <>
        <circle cx="17" cy="18" r="13" />
        <path d="M25 4A17 17 0 0 1 25 32" fill="none" strokeWidth="4" />
      </>,
    ),
  // The third argument replaces the default class instead of adding to it, so floor-small-caps has
  // to be named again. The padding lifts the caption from the bottom edge onto the lower part of
  // the outline.
  host_stand: ({ label }) =>
    captioned(
      lines(170, 110, <path d="M2 2H44V64H132V46H168V108H2z" />),
      caption(label || "HOST"),
      "floor-small-caps items-end pb-[14%]",
    ),
  bar,
  counter,
  gangway,
  restroom: ({ icon, label }) => card(icon || "🚻", label || "Restrooms"),
  // The square form is stretched to its box and ignores the icon.
  pillar: ({ variant, icon }) =>
    variant === "square" ? (
      lines(10, 10, <path d="M0 0H10V10H0z" />)
    ) : (
      <div className="floor-card rounded-full!">{icon || "●"}</div>
    ),
  // The label appears only above a width of 70, where it fits beside the icon.
  plant: ({ w, icon, label }) => (
    <div className="floor-card flex-row border-emerald-600/50 bg-emerald-100 text-emerald-900 dark:bg-emerald-950 dark:text-emerald-100">
      <span className="text-2xl leading-none">{icon || "🌿"}</span>
      {w > 70 && caption(label)}
    </div>
  ),
  stage: ({ icon, label }) => card(icon || "🎶", label || "Live Stage"),
  dimension,
  // The plain form keeps line breaks in the label and shows no icon. The size falls back to 14
  // there and to 13 on the card, but only when none is stored, so a stored 0 is kept.
  label: ({ variant, icon, label, fontSize }) =>
    variant === "plain" ? (
      <div
        className="grid h-full place-items-center whitespace-pre-line font-extrabold uppercase"
        style={{ fontSize: fontSize ?? 14 }}
      >
        {label || "LABEL"}
      </div>
    ) : (
      <div className="floor-card flex-row gap-2" style={{ fontSize: fontSize ?? 13 }}>
        {icon && <span>{icon}</span>}
        {caption(label || "Area Label")}
      </div>
    ),
  shape_round: ({ variant, label }) => (
    <div
      className={`floor-card rounded-full! ${variant === "dashed" ? "border-dashed bg-transparent!" : ""}`}
    >
      {caption(label)}
    </div>
  ),
};
