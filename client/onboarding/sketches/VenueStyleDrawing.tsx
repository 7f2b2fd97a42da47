/*
 * Draws one small picture per service style as inline SVG. The component picks a palette from
 * `selected`, paints a white framed background, and calls the style's entry in `DRAWINGS` for the
 * shapes on top. The svg element sets fill, stroke and line joins once; shapes inherit these
 * unless they override them, so a shape can change colour with the selection without naming one.
 */
import type { ReactNode } from "react";
import type { ServiceStyle } from "../answers";

/**
 * `line` and `fill` reach the shapes through the svg element's attributes; the drawings themselves
 * read only `detail`, for accents.
 */
type Colours = { line: string; fill: string; detail: string };
const CHOSEN: Colours = { line: "#c2410c", fill: "#ffedd5", detail: "#ea580c" };
const OTHER: Colours = { line: "#334155", fill: "#f8fafc", detail: "#64748b" };

export function VenueStyleDrawing({ style, selected }: { style: ServiceStyle; selected: boolean }) {
  const colours = selected ? CHOSEN : OTHER;
  // Hidden from screen readers, so whatever shows this drawing has to name the style in text.
  return (
    <svg
      viewBox="0 0 140 84"
      className="w-full max-w-36"
      fill={colours.fill}
      stroke={colours.line}
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden
    >
      <rect x={1} y={1} width={138} height={82} rx={12} fill="white" strokeWidth={1.5} />
      {DRAWINGS[style](colours)}
    </svg>
  );
}

/**
 * Keyed by `ServiceStyle`, so a newly added style fails to type-check until it has a drawing here.
 * Coordinates refer to the 140 by 84 viewBox.
 */
const DRAWINGS: Record<ServiceStyle, (colours: Colours) => ReactNode> = {
  table_service: ({ detail }) => (
    <>
      <path d="M70 2v12" />
      <path d="M58 24a12 11 0 0 1 24 0z" fill={detail} />
      <rect x={38} y={46} width={64} height={7} rx={3} />
      <path d="M48 53v20M92 53v20" />
      <ellipse cx={54} cy={43} rx={9} ry={3} />
      <ellipse cx={86} cy={43} rx={9} ry={3} />
      <path d="M67 34h6l-1 6h-4zM70 40v5" stroke={detail} />
      <path d="M22 38v35M22 56h12v17M118 38v35M118 56h-12v17" />
    </>
  ),
  cafe_counter: ({ detail }) => (
    <>
      <rect x={12} y={52} width={116} height={22} rx={4} />
      <rect x={20} y={26} width={42} height={26} rx={4} />
      <path d="M20 39h42" />
      <path d="M26 36q5-7 10 0zM44 36q5-7 10 0zM28 49q5-7 10 0zM46 49q4-7 8 0z" fill={detail} />
      <path d="M74 40h14v6a6 6 0 0 1-6 6h-2a6 6 0 0 1-6-6zM88 42h4v5h-4" />
      <path d="M78 35q-3-3 0-6M84 35q-3-3 0-6" stroke={detail} />
      <path d="M100 50a10 10 0 0 1 20 0zM98 52h24" />
      <circle cx={110} cy={38} r={1.5} fill={detail} />
    </>
  ),
  // The green dot has a fixed colour and keeps it whether or not the style is selected;
  // `stroke="none"` drops the outline it would inherit.
  quick_takeaway: ({ detail }) => (
    <>
      <rect x={16} y={14} width={52} height={32} rx={5} />
      <path d="M24 24h24M24 32h16" stroke={detail} />
      <circle cx={58} cy={36} r={4} fill="#22c55e" stroke="none" />
      <path d="M42 46v20" />
      <path d="M84 34h34l3 32H81z" />
      <path d="M92 34v-5a9 9 0 0 1 18 0v5" stroke={detail} />
      <path d="M95 50h12" stroke={detail} />
      <path d="M10 67h120" />
    </>
  ),
  cloud_kitchen: ({ detail }) => (
    <>
      <rect x={18} y={12} width={34} height={58} rx={6} />
      <path d="M25 24h20M25 32h14M25 40h18" stroke={detail} />
      <rect x={25} y={50} width={20} height={10} rx={4} fill="#22c55e" stroke="none" />
      <path d="M56 42h22" strokeDasharray="4 5" stroke={detail} />
      <rect x={82} y={28} width={40} height={32} rx={4} />
      <path d="M98 28v11h8V28" stroke={detail} />
      <circle cx={91} cy={67} r={5} />
      <circle cx={113} cy={67} r={5} />
    </>
  ),
};
