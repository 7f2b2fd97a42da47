/**
 * Draws a restaurant as one inline SVG: guests at touchscreens on the left, numbered trays under a
 * pickup sign on the right. Small data lists hold what differs between repeated figures, and every
 * repeated shape is placed by adding fixed offsets to its x. A helper draws the people, while
 * their arms are drawn by the scene, because each arm reaches for something different. SVG has no
 * depth setting here, so the order of the elements decides what covers what.
 */
const GUESTS = [
  { x: 62, shirt: "#e11d48", hair: "#3b2417", skin: "#c98f66" },
  { x: 152, shirt: "#0284c7", hair: "#1f2937", skin: "#8d5a3b" },
];
/**
 * Each x is the middle of a tray, which spans 20 units to either side, with its number tag from x
 * + 10 to x + 34. The tag of tray 41 therefore ends at 296, just before tray 42 begins at 298. The
 * sign above spells out "41 · 42" as fixed text and does not read this list, so new numbers have
 * to be entered there as well. The number is the React key.
 */
const TRAYS = [
  { x: 262, number: 41, food: "#f59e0b" },
  { x: 318, number: 42, food: "#16a34a" },
];

/**
 * Returns the whole scene without props or state. Coordinates refer to a 400 by 260 viewBox, and
 * the width class scales them together.
 */
export function RestaurantScene() {
  // Role img with the label makes assistive technology announce one picture instead of the
  // separate sign and tag texts. Later shapes paint over earlier ones: an arm comes after both
  // screen and body because it crosses from one to the other, and the guest on the right comes
  // after the counter so as to stand in front of it. That arm ends at 342, and its round cap of
  // radius 4 reaches 338, the right edge of tray 42. Lamp shades peak at y 22, where their cords
  // end, since a quadratic curve rises half as far as its control point: 28 up gives 14.
  return (
    <svg
      viewBox="0 0 400 260"
      className="w-full rounded-2xl"
      role="img"
      aria-label="Illustrated restaurant scene showing guests ordering on touchscreen terminals and picking up their numbered trays without a cashier queue"
    >
      <path fill="#fef3e2" d="M0 0h400v260H0z" />
      <path fill="#e7c9a5" d="M0 205h400v55H0z" />
      {[60, 150, 290].map((x) => (
        <g key={x}>
          <path stroke="#7c5a3c" strokeWidth="2" d={`M${x} 0v22`} />
          <path fill="#f59e0b" d={`M${x - 16} 36q16-28 32 0z`} />
        </g>
      ))}
      <rect
        x="232"
        y="50"
        width="152"
        height="62"
        rx="8"
        fill="#fff"
        stroke="#c9a47c"
        strokeWidth="3"
      />
      <text x="308" y="75" textAnchor="middle" fontSize="13" fontWeight="700" fill="#7c2d12">
        PICK UP HERE
      </text>
      <text x="308" y="102" textAnchor="middle" fontSize="22" fontWeight="800" fill="#4f46e5">
        41 · 42
      </text>
      {GUESTS.map(({ x, shirt, hair, skin }) => (
        <g key={x}>
          <rect x={x + 22} y="92" width="44" height="66" rx="6" fill="#1e293b" />
          <rect x={x + 26} y="97" width="36" height="54" rx="3" fill="#eef2ff" />
          <path fill="#f97316" d={`M${x + 29} 101h13v13h-13z`} />
          <path fill="#22c55e" d={`M${x + 46} 101h13v13h-13z`} />
          <path fill="#eab308" d={`M${x + 29} 118h13v13h-13z`} />
          <path fill="#f43f5e" d={`M${x + 46} 118h13v13h-13z`} />
          <rect x={x + 29} y="137" width="30" height="9" rx="4" fill="#4f46e5" />
          <path fill="#475569" d={`M${x + 40} 158h8v62h-8zM${x + 26} 218h36v7H${x + 26}z`} />
          <Guest x={x} shirt={shirt} hair={hair} skin={skin} />
          <path
            stroke={skin}
            strokeWidth="8"
            strokeLinecap="round"
            fill="none"
            d={`M${x + 6} 146l24-16`}
          />
        </g>
      ))}
      <path fill="#b45309" d="M236 172h150v44H236z" />
      <path fill="#d97706" d="M230 164h162v10H230z" />
      {TRAYS.map(({ x, number, food }) => (
        <g key={number}>
          <path fill={food} d={`M${x - 12} 157a12 12 0 0 1 24 0z`} />
          <rect x={x - 20} y="157" width="40" height="6" rx="3" fill="#475569" />
          <rect x={x + 10} y="134" width="24" height="18" rx="4" fill="#4f46e5" />
          <text x={x + 22} y="147" textAnchor="middle" fontSize="12" fontWeight="800" fill="#fff">
            {number}
          </text>
        </g>
      ))}
      <Guest x={366} shirt="#7c3aed" hair="#92400e" skin="#e0ac80" />
      <path
        stroke="#e0ac80"
        strokeWidth="8"
        strokeLinecap="round"
        fill="none"
        d="M358 146l-16 12"
      />
    </svg>
  );
}

/**
 * The x is the horizontal centre in viewBox units, and the three others are SVG colours. There is
 * no y, because heights are fixed in the drawing and all figures stand on the same line.
 */
type GuestProps = { x: number; shirt: string; hair: string; skin: string };

/**
 * Draws one standing figure around x, without arms. Callers add the arm afterwards and have to
 * pass it the same skin colour themselves.
 */
function Guest({ x, shirt, hair, skin }: GuestProps) {
  // The legs start at 186 and the body ends at 194, so the body must be drawn after them to hide
  // their tops behind its rounded edge. Hair comes last to cover the head: its arc has a radius of
  // 16 against the head's 15, and its lower edge curves upwards to leave the face free. In the leg
  // path the capital H takes an absolute position and has to repeat the x, whereas the lowercase
  // commands are relative.
  return (
    <g>
      <path fill="#334155" d={`M${x - 12} 186h10v46h-10zM${x + 2} 186h10v46H${x + 2}z`} />
      <rect x={x - 16} y="132" width="32" height="62" rx="13" fill={shirt} />
      <circle cx={x} cy="115" r="15" fill={skin} />
      <path fill={hair} d={`M${x - 16} 115a16 16 0 0 1 32 0q-14-9-32 0z`} />
    </g>
  );
}
