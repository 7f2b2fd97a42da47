/*
 * Draws a small floor plan from the answers on tables, patio, bar and guest ordering. It keeps no
 * state: the numbers worked out at the top decide the grid, the wording and which groups appear in
 * the drawing. The same summary text serves as the chip and as the label that screen readers get
 * for the image.
 */
import type { OnboardingAnswers } from "../answers";
import { SketchCard } from "./SketchCard";

/**
 * Picked from the answers, so the types here follow any change there.
 */
type Props = Pick<
  OnboardingAnswers,
  "tableCount" | "includePatio" | "includeBarSeats" | "guestOrdering"
>;

/**
 * The most tables that are drawn; the rest are given as a number below, so 15 tables show 12 and
 * "+3 more tables".
 */
const DRAWN = 12;
/**
 * Keyed by the ordering answer, as is the colour table in the component. A new way of ordering
 * needs an entry in both.
 */
const HOW_GUESTS_ORDER = {
  qr_waiter_confirm: "📱 Guests can scan QR · Waiter approves with 1 tap",
  qr_instant: "⚡ Guests scan QR · Goes straight to Kitchen",
  staff_only: "🧑‍🍳 Waiters take orders on phone/tablet POS",
};

export function FloorSketch({ tableCount, includePatio, includeBarSeats, guestOrdering }: Props) {
  // A negative count is treated as no tables.
  const count = Math.max(0, tableCount);
  const drawn = Math.min(DRAWN, count);
  // A patio is shown only along with tables, the same rule by which the setup payload includes
  // one.
  const hasPatio = includePatio && count > 0;
  // Three columns leave room for the patio, which begins at x 262. The third column starts at 178
  // and its widest table ends at 222; a fourth column would run into the patio.
  const columns = includePatio ? 3 : 4;
  // The colour of the small QR mark on each table. Staff-only ordering has none, and without a
  // colour no mark is drawn.
  const code = { qr_waiter_confirm: "#f59e0b", qr_instant: "#10b981", staff_only: "" }[
    guestOrdering
  ];
  // Eight tables with both extras read "8 dining tables + Patio + Bar"; a single one reads "1
  // dining table". Without tables the first part names counter or delivery instead.
  const chip = [
    count ? `${count} dining ${count === 1 ? "table" : "tables"}` : "Counter / Delivery Only",
    ...(hasPatio ? ["Patio"] : []),
    ...(includeBarSeats ? ["Bar"] : []),
  ].join(" + ");

  // With neither tables nor bar seats, a dashed counter scene stands in the middle so that the
  // plan isn't bare.
  return (
    <SketchCard
      title="✏️ Live Floor Plan Sketch"
      chip={chip}
      below={
        <span className="flex flex-wrap justify-between gap-2">
          <span>{HOW_GUESTS_ORDER[guestOrdering]}</span>
          {count > drawn && <strong>+{count - drawn} more tables</strong>}
        </span>
      }
    >
      <svg
        viewBox="0 0 360 220"
        className="w-full rounded-xl bg-white"
        role="img"
        aria-label={chip}
      >
        <defs>
          <pattern id="floor-grid" width={24} height={24} patternUnits="userSpaceOnUse">
            <path d="M24 0H0V24" fill="none" stroke="#eef2f7" />
          </pattern>
        </defs>
        <rect width={360} height={220} fill="url(#floor-grid)" />
        <rect x={12} y={10} width={142} height={24} rx={6} fill="#ffedd5" stroke="#f97316" />
        {includeBarSeats && (
          <g fill="#cffafe" stroke="#06b6d4">
            <rect x={168} y={10} width={102} height={20} rx={6} />
            {[186, 218, 250].map((x) => (
              <circle key={x} cx={x} cy={38} r={6} />
            ))}
          </g>
        )}
        {drawn === 0 && !includeBarSeats && (
          <g>
            <rect
              {...{ x: 74, y: 72, width: 212, height: 84, rx: 12 }}
              fill="#fffbeb"
              stroke="#f59e0b"
              strokeDasharray="6 5"
            />
            <circle cx={136} cy={114} r={18} fill="#fef3c7" stroke="#f59e0b" />
            <rect x={176} y={96} width={76} height={36} rx={6} fill="#dcfce7" stroke="#22c55e" />
          </g>
        )}
        {Array.from({ length: drawn }, (_, place) => {
          // Places fill row by row. With four columns, place 5 is in column 1 of row 1, which
          // gives x 22 + 82 = 104 and y 56 + 52 = 108.
          const x = 22 + (place % columns) * (includePatio ? 78 : 82);
          const y = 56 + Math.floor(place / columns) * 52;
          // The shape follows from the place alone and says nothing of real seating: in each run
          // of four the first is round, the last is wide and the two between are square. Twelve
          // tables give three round, three wide and six square.
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: a table is known by its place
            <g key={place} fill="#eef2ff" stroke="#4f46e5">
              <rect
                x={x + 14}
                y={y - 6}
                width={16}
                height={4}
                rx={2}
                fill="#c7d2fe"
                stroke="none"
              />
              <rect
                x={x + 14}
                y={y + 34}
                width={16}
                height={4}
                rx={2}
                fill="#c7d2fe"
                stroke="none"
              />
              {place % 4 === 0 ? (
                <circle cx={x + 22} cy={y + 16} r={16} />
              ) : place % 4 === 3 ? (
                <rect x={x + 2} y={y + 2} width={42} height={28} rx={6} />
              ) : (
                <rect x={x + 6} y={y + 2} width={32} height={28} rx={6} />
              )}
              {code && <rect x={x + 29} y={y + 4} width={8} height={8} fill={code} stroke="none" />}
            </g>
          );
        })}
        {hasPatio && (
          <g fill="#f0fdf4" stroke="#22c55e">
            <rect x={262} y={48} width={86} height={158} rx={12} strokeDasharray="6 5" />
            {[78, 124, 170].map((y) => (
              <g key={y}>
                <circle cx={305} cy={y} r={14} fill="#dcfce7" />
                {code && (
                  <rect x={312} y={y - 10} width={7} height={7} fill="#10b981" stroke="none" />
                )}
              </g>
            ))}
          </g>
        )}
      </svg>
    </SketchCard>
  );
}
