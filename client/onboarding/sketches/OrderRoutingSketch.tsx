/*
 * Draws an order slip on the left with a dashed line to each of three fixed station cards. Active
 * stations get their own colour and the others turn grey, so the layout stays still while the
 * answers change. The display mode only changes the sentence below the drawing.
 */
import { SketchCard } from "./SketchCard";

type Props = { stations: readonly string[]; displayMode: "kds_screen" | "printed_tickets" };

/**
 * Here y is the top of a card. Cards are 44 high and begin 57 apart, so the last ends at 174,
 * within the height of 190.
 */
const CARDS = [
  { code: "kitchen", label: "Hot Kitchen", y: 16, colour: "#f97316" },
  { code: "bar", label: "Bar & Drinks", y: 73, colour: "#06b6d4" },
  { code: "dessert", label: "Desserts", y: 130, colour: "#ec4899" },
];

export function OrderRoutingSketch({ stations, displayMode }: Props) {
  const { length } = stations;
  // Counts the list as given, including codes that have no card here. One entry reads "1 active
  // station".
  const chip = `${length} active ${length === 1 ? "station" : "stations"}`;
  return (
    <SketchCard
      title="🍳 Live Order Routing Sketch"
      chip={chip}
      below={
        displayMode === "kds_screen"
          ? "🖥️ Live Kitchen Display Screen with sound chime & timers"
          : "🧾 Automatic receipt/slip print + Kitchen Screen ready"
      }
    >
      <svg
        viewBox="0 0 360 190"
        className="w-full rounded-xl bg-white"
        role="img"
        aria-label={chip}
      >
        {CARDS.map(({ code, label, y, colour }) => {
          // The kitchen is lit even when the list lacks it, in line with addDishes, which sends
          // dishes there when their station doesn't exist.
          const isActive = code === "kitchen" || stations.includes(code);
          const shown = isActive ? colour : "#94a3b8";
          // Each line ends at y + 22, the middle of its card. For the bar that is 73 + 22 = 95,
          // the height at which the lines start, so its line runs straight while the other two
          // curve.
          return (
            <g key={code}>
              <path
                d={`M100 95C145 95 145 ${y + 22} 190 ${y + 22}`}
                fill="none"
                stroke={isActive ? colour : "#e2e8f0"}
                strokeWidth={2.5}
                strokeDasharray="6 5"
              />
              <rect
                {...{ x: 190, y, width: 152, height: 44, rx: 10 }}
                fill={isActive ? "white" : "#f8fafc"}
                stroke={shown}
                strokeWidth={2}
              />
              <circle cx={210} cy={y + 22} r={7} fill={shown} />
              <text
                x={226}
                y={y + 27}
                fontSize={14}
                fontWeight={700}
                fill={isActive ? "#1e293b" : shown}
              >
                {label}
              </text>
            </g>
          );
        })}
        <rect
          x={16}
          y={58}
          width={84}
          height={74}
          rx={8}
          fill="#eef2ff"
          stroke="#4f46e5"
          strokeWidth={2}
        />
        <rect x={24} y={66} width={68} height={12} rx={3} fill="#4f46e5" />
        <path
          d="M26 90h56M26 102h44M26 114h50"
          stroke="#a5b4fc"
          strokeWidth={4}
          strokeLinecap="round"
        />
      </svg>
    </SketchCard>
  );
}
