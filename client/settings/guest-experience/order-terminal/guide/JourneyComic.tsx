/*
 * Draws the guest's way through the kiosk as a comic: choosing dishes, paying, getting the number,
 * and staff unlocking the device. Each panel is an SVG with its own ground colour and a numbered
 * badge, and the kiosk and the hand are shared drawings placed inside. SVG paints in document
 * order, so within a panel the screen has to come before whatever is shown on it.
 */
import type { ReactNode } from "react";

/** Four panels, each drawn on 200 × 150; on a phone two stand in a row. */
export function JourneyComic() {
  // To screen readers the comic is one image with one label, so a change to what the panels show
  // needs the same change in that text. Dishes and keypad keys are laid out in rows of three from
  // their index. Dish 4 sits in column 1 of row 1, at x = 72 + 28 = 100 and y = 48 + 30 = 78. Key
  // 5 sits in column 2 of row 1, at x = 86 + 36 = 122 and y = 42 + 20 = 62.
  return (
    <div
      role="img"
      aria-label="4-step cartoon comic: 1. Tap dishes on kiosk, 2. Pay by QR or card, 3. Giant Order #42 shown on screen plus printed slip or SMS, 4. Staff unlock via top-left PIN lock"
      className="grid grid-cols-2 gap-2 md:grid-cols-4"
    >
      <Panel number={1} ground="#fff1e6">
        <Screen />
        {["#f97316", "#22c55e", "#eab308", "#f43f5e", "#0ea5e9", "#a855f7"].map((dish, place) => (
          <circle
            key={dish}
            cx={72 + (place % 3) * 28}
            cy={48 + Math.floor(place / 3) * 30}
            r="11"
            fill={dish}
          />
        ))}
        <rect x="62" y="98" width="76" height="13" rx="6" fill="#4f46e5" />
        <Hand x={132} y={82} />
      </Panel>
      <Panel number={2} ground="#e7f6ec">
        <Screen />
        <path
          fill="#0f172a"
          d="M62 38h20v20H62zM92 38h20v20H92zM62 68h20v20H62zM92 68h6v6h-6zM104 68h8v8h-8zM92 80h8v8h-8zM106 82h6v6h-6z"
        />
        <path fill="#fff" d="M67 43h10v10H67zM97 43h10v10H97zM67 73h10v10H67z" />
        <g transform="rotate(-14 150 92)">
          <rect x="122" y="74" width="60" height="38" rx="5" fill="#4f46e5" />
          <path fill="#1e1b4b" d="M122 82h60v8h-60z" />
          <path fill="#fbbf24" d="M128 96h12v9h-12z" />
        </g>
      </Panel>
      <Panel number={3} ground="#e8ecff">
        <Screen />
        <text x="100" y="86" textAnchor="middle" fontSize="38" fontWeight="800" fill="#4f46e5">
          #42
        </text>
        <path fill="#fff" stroke="#94a3b8" d="M12 78h34v52l-6-5-6 5-5-5-6 5-5-5-6 5z" />
        <path stroke="#94a3b8" strokeWidth="3" d="M18 104h22M18 112h15" />
        <text x="29" y="97" textAnchor="middle" fontSize="13" fontWeight="800" fill="#0f172a">
          42
        </text>
        <rect x="158" y="74" width="30" height="56" rx="6" fill="#0f172a" />
        <rect x="162" y="80" width="22" height="42" rx="2" fill="#dcfce7" />
        <text x="173" y="104" textAnchor="middle" fontSize="11" fontWeight="800" fill="#166534">
          #42
        </text>
      </Panel>
      <Panel number={4} ground="#fdf0d5">
        <Screen />
        <path fill="none" stroke="#b45309" strokeWidth="3" d="M62 42v-4a5 5 0 0 1 10 0v4" />
        <rect x="58" y="41" width="18" height="14" rx="3" fill="#d97706" />
        {Array.from({ length: 9 }, (_, key) => (
          <rect
            // biome-ignore lint/suspicious/noArrayIndexKey: the keys of a drawn keypad
            key={key}
            x={86 + (key % 3) * 18}
            y={42 + Math.floor(key / 3) * 20}
            width="14"
            height="15"
            rx="4"
            fill="#cbd5e1"
          />
        ))}
        <Hand x={64} y={52} />
      </Panel>
    </div>
  );
}

/**
 * ground is the colour that fills the whole panel. The children must be SVG elements, as they are
 * placed straight into the panel's drawing.
 */
type PanelProps = { number: number; ground: string; children: ReactNode };

/**
 * Paints the ground first, then the scene, then the badge, so the number stays readable whatever
 * the scene puts in the top left corner. The drawing is hidden from screen readers because the
 * label around all the panels already tells the story. The viewBox lets it scale to the width of
 * its column while the coordinates stay the same.
 */
function Panel({ number, ground, children }: PanelProps) {
  return (
    <svg viewBox="0 0 200 150" className="w-full rounded-xl" aria-hidden="true">
      <path fill={ground} d="M0 0h200v150H0z" />
      {children}
      <circle cx="20" cy="20" r="12" fill="#0f172a" />
      <text x="20" y="25" textAnchor="middle" fontSize="14" fontWeight="800" fill="#fff">
        {number}
      </text>
    </svg>
  );
}

/**
 * The stand is painted first, so the casing covers its upper end. The bright area spans x 54 to
 * 146 and y 28 to 116, and whatever should appear on the screen has to fit in there. It returns a
 * fragment, not an svg, so it shares the panel's coordinates.
 */
function Screen() {
  return (
    <>
      <path fill="#64748b" d="M92 120h16v18H92zM74 136h52v6H74z" />
      <rect x="48" y="22" width="104" height="100" rx="9" fill="#1e293b" />
      <rect x="54" y="28" width="92" height="88" rx="4" fill="#f8fafc" />
    </>
  );
}

/**
 * x and y set where the outline begins, at the tip of the finger. All later path commands are
 * relative, so the whole hand moves along with that point. At 64, 52 it begins on the padlock's
 * body, which spans x 58 to 76 and y 41 to 55.
 */
function Hand({ x, y }: { x: number; y: number }) {
  return (
    <path
      fill="#d9a074"
      stroke="#8a5a36"
      strokeWidth="2"
      strokeLinejoin="round"
      d={`M${x} ${y}q5-5 9 1l8 17 14 3q8 2 9 10l2 16h-26l-16-16q-3-6 5-5l2 1z`}
    />
  );
}
