/*
 * Draws the bar above the kitchen's tickets: station tabs, time thresholds, view tabs and the
 * buttons for layout, item availability, online orders, sound and full screen. The header keeps no
 * state of its own. View, layout and dock arrive as props and a tap is reported through the
 * matching callback, so nothing changes here until the parent passes new props. Station tabs and
 * thresholds read the selected station, the own codes and the flow settings from the board hook
 * instead. Full screen bypasses both and talks to the browser directly.
 */
import type { ReactNode } from "react";
import { filledWith } from "../core/theme/colour";
import { centreInRail } from "../core/ui/centre-in-rail";
import { Icon } from "../core/ui/Icon";
import { ViewModeToggle } from "../core/ui/ViewModeToggle";
import type { ViewMode } from "../core/ui/view-mode";
import { useKitchenBoard } from "./board";
import { isServedShownForDineIn } from "./bump-actions";
import { ALL_STATIONS, DEFAULT_STATION_COLOUR, DEFAULT_STATION_ICON } from "./stations";
import { isAtStation, type KitchenLine } from "./tickets";
import type { useKitchenSound } from "./use-kitchen-sound";

export type KitchenView = "active" | "ready" | "completed" | "cancelled" | "overview";
/**
 * An alarming tab is red in both states: filled when selected, tinted when not. Other tabs get a
 * tone only while selected.
 */
type ViewTab = { id: KitchenView; label: string; isAlarming?: boolean };

type Props = {
  /**
   * Has to span every station, because each tab counts its own dishes out of this list. A list
   * already narrowed to one station would empty the other tabs' badges.
   */
  lines: readonly KitchenLine[];
  onSelectStation: (code: string) => void;
  /**
   * Drawn in the order given, with the id as React key, so no id may occur twice.
   */
  views: ViewTab[];
  view: KitchenView;
  onSelectView: (view: KitchenView) => void;
  layout: ViewMode;
  onSelectLayout: (layout: ViewMode) => void;
  /**
   * At zero the badge goes and the online button loses its tone, but the button itself stays.
   */
  onlineCount: number;
  isDockOpen: boolean;
  onToggleDock: () => void;
  /** Missing for whom may not mark dishes sold out. */
  onOpenAvailability?: () => void;
  /**
   * The parent calls the sound hook and hands the result down, so the buttons here act on the
   * parent's sound state instead of starting a second one.
   */
  sound: ReturnType<typeof useKitchenSound>;
};

/**
 * Widths marked with @ in the class names are measured against the header element, not the screen;
 * from 57rem on, everything stays in one row. While the sound needs unlocking there are two sound
 * buttons in the markup, and the on/off one is hidden below 125rem: at 100rem only "Enable sound"
 * shows, at 130rem both do. Once unlocked, only the on/off button is left and it mutes or enables
 * depending on isOn.
 */
export function KitchenHeader(props: Props) {
  const { sound } = props;
  return (
    <header className="@container">
      {/* One row, so that the tickets begin high on a tablet. Upright there are two, on a phone three. */}
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1.5 @min-[57rem]:flex-nowrap">
        <StationTabs lines={props.lines} onSelect={props.onSelectStation} />
        <Thresholds />
        <div
          role="tablist"
          aria-label="Ticket status view"
          className="kv-pill-rail gap-1! min-w-0 flex-[1_1_20rem] @max-xl:basis-full @min-[57rem]:flex-none"
        >
          {props.views.map(({ id, label, isAlarming }) => (
            <Tab
              key={id}
              isSelected={id === props.view}
              tone={
                id === props.view
                  ? isAlarming
                    ? "btn-danger"
                    : "btn-primary"
                  : isAlarming
                    ? "tone-danger"
                    : ""
              }
              onSelect={() => props.onSelectView(id)}
            >
              {label}
            </Tab>
          ))}
        </div>
        <div className="flex flex-none items-center gap-1 @min-[57rem]:@max-[110rem]:[&_.kv-view-option>span]:hidden">
          <ViewModeToggle
            value={props.layout}
            onChange={props.onSelectLayout}
            preferenceKey="kds-tickets"
            label="Tickets"
          />
          {props.onOpenAvailability && (
            <button
              type="button"
              className="btn px-2 @min-[90rem]:px-3"
              title="Manage item availability (86 dishes)"
              aria-label="Manage item availability (86 dishes)"
              onClick={props.onOpenAvailability}
            >
              <span aria-hidden="true">🚫</span>
              <span className="hidden @7xl:inline">Availability</span>
            </button>
          )}
          <button
            type="button"
            className={`btn px-2 @min-[90rem]:px-3 ${props.onlineCount > 0 ? "tone-orders" : ""}`}
            aria-pressed={props.isDockOpen}
            title="Toggle Online Delivery Orders dock (Swiggy / Zomato)"
            onClick={props.onToggleDock}
          >
            <Icon name="map" label="Toggle Online Delivery Orders dock" />
            <span className="hidden @7xl:inline">Online</span>
            {props.onlineCount > 0 && <span className="badge">{props.onlineCount}</span>}
          </button>
          {sound.needsUnlocking && (
            <button
              type="button"
              className="btn tone-warning px-2 @min-[90rem]:px-3"
              title="Browsers require one tap before kitchen alert chimes can play"
              onClick={sound.enableKitchenSound}
            >
              <Icon name="bell" />
              <span className="@7xl:hidden">Sound</span>
              <span className="hidden @7xl:inline">Enable sound</span>
            </button>
          )}
          <button
            type="button"
            // Until the sound is enabled, the button for that is enough where there is little room.
            className={`btn px-2 @min-[90rem]:px-3 ${sound.isOn ? "tone-success" : ""} ${sound.needsUnlocking ? "@max-[125rem]:hidden" : ""}`}
            aria-pressed={sound.isOn}
            title={sound.isOn ? "Sound alerts on (tap to mute)" : "Sound muted (tap to enable)"}
            onClick={sound.isOn ? sound.mute : sound.enableKitchenSound}
          >
            <Icon name="bell" label="Sound alerts" />
            {!sound.needsUnlocking && (
              <span className="@7xl:hidden">{sound.isOn ? "On" : "Mute"}</span>
            )}
            <span className="hidden @7xl:inline">{sound.isOn ? "Sound on" : "Muted"}</span>
          </button>
          <button
            type="button"
            className="btn hidden px-2 @2xl:inline-flex @min-[90rem]:px-3"
            aria-label="Toggle fullscreen monitor mode"
            onClick={toggleFullScreen}
          >
            <Icon name="layout" />
          </button>
        </div>
      </div>
    </header>
  );
}

/**
 * A tab may shrink to its icon only if no other offered station has the same icon. With two
 * stations sharing one icon and a third having its own, the first two keep a truncated name
 * between 57rem and 110rem, while the third's name is left to screen readers. The icons are
 * compared before the default is filled in, so two stations whose icon is null count as alike and
 * keep their names.
 */
function StationTabs({
  lines,
  onSelect,
}: {
  lines: readonly KitchenLine[];
  onSelect: (code: string) => void;
}) {
  const { stations, station, ownCodes } = useKitchenBoard();
  // An empty list means no restriction, not "no stations". One code or more takes away the "All
  // stations" tab as well.
  const isLocked = ownCodes.length > 0;
  // Filtering stations, not mapping ownCodes, keeps the board's order and drops any code that no
  // station has.
  const offered = isLocked ? stations.filter(({ code }) => ownCodes.includes(code)) : stations;
  return (
    <div
      role="tablist"
      aria-label="Kitchen stations"
      className="kv-pill-rail gap-1! min-w-0 flex-1 @max-[57rem]:basis-full"
    >
      {!isLocked && (
        <Tab
          isSelected={station === ALL_STATIONS}
          tone={station === ALL_STATIONS ? "btn-primary" : ""}
          onSelect={() => onSelect(ALL_STATIONS)}
        >
          <Icon name="kitchen" /> <StationName isTold>All stations</StationName>
          {lines.length > 0 && <Count>{lines.length}</Count>}
        </Tab>
      )}
      {offered.map(({ id, code, name, icon, color }) => {
        // Case is ignored, so a selected station of "GRILL" still marks the tab whose code is
        // "grill".
        const isSelected = code.toLowerCase() === station.toLowerCase();
        // An empty colour falls back to the default just as null does, which ?? would not do.
        const face = color || DEFAULT_STATION_COLOUR;
        // Counted for every offered tab, not just the selected one, so a cook sees work waiting at
        // the others. A count of zero draws no badge.
        const count = lines.filter((line) => isAtStation(line, code)).length;
        return (
          <Tab
            key={id}
            isSelected={isSelected}
            style={isSelected ? filledWith(face) : undefined}
            onSelect={() => onSelect(code)}
          >
            {icon || DEFAULT_STATION_ICON}{" "}
            <StationName isTold={offered.filter((other) => other.icon === icon).length === 1}>
              {name}
            </StationName>
            {count > 0 && <Count>{count}</Count>}
          </Tab>
        );
      })}
    </div>
  );
}

/** At the icon's corner. */
const Count = ({ children }: { children: number }) => (
  <span className="badge @min-[57rem]:@max-[80rem]:absolute @min-[57rem]:@max-[80rem]:-end-1 @min-[57rem]:@max-[80rem]:-top-1 @min-[57rem]:@max-[80rem]:origin-top-right @min-[57rem]:@max-[80rem]:scale-85">
    {children}
  </span>
);

/** Beside everything else there is room for the icons alone, where they tell the stations apart. */
const StationName = ({ isTold, children }: { isTold: boolean; children: ReactNode }) => (
  <span
    className={
      isTold ? "@min-[57rem]:@max-[110rem]:sr-only" : "@min-[57rem]:@max-[110rem]:max-w-20 truncate"
    }
  >
    {children}
  </span>
);

type TabProps = {
  isSelected: boolean;
  /**
   * Class names for a fixed look; empty when left out.
   */
  tone?: string;
  /**
   * For station colours, which are data and so have no class of their own.
   */
  style?: React.CSSProperties;
  onSelect: () => void;
  children: ReactNode;
};

/**
 * The ref is set on the selected tab alone, so centreInRail receives the button when a tab becomes
 * selected. It is one constant function: React doesn't call it again on renders that leave the
 * selection as it is, whereas an inline arrow would run on each of them and could move the rail
 * under the user's finger.
 */
function Tab({ isSelected, tone = "", style, onSelect, children }: TabProps) {
  return (
    <button
      type="button"
      role="tab"
      aria-selected={isSelected}
      ref={isSelected ? centreInRail : undefined}
      className={`btn min-h-11 min-w-12 gap-1.5 px-2 text-sm @min-[90rem]:px-3 @min-[90rem]:text-base ${tone}`}
      style={style}
      onClick={onSelect}
    >
      {children}
    </button>
  );
}

/**
 * With a warning at 10 minutes, late at 15, a required start step and the served step shown, the
 * chip reads "Warn: 10m · Late: 15m · Start → Ready → Served". It appears only from a header width
 * of 140rem.
 */
function Thresholds() {
  const { flow, workflows } = useKitchenBoard();
  const way = flow.require_start_step ? "Start → Ready" : "Direct Ready";
  return (
    <span
      className="chip hidden min-h-9 @min-[140rem]:inline-flex"
      title="Kitchen thresholds and workflow configured in Restaurant Settings"
    >
      <Icon name="clock" size={16} /> Warn: {flow.warn_minutes}m · Late: {flow.late_minutes}m
      <span>
        · {way}
        {isServedShownForDineIn(flow, workflows) && " → Served"}
      </span>
    </span>
  );
}

/**
 * Asks the document each time instead of keeping a flag, so leaving full screen with Escape can't
 * put the button out of step. Browsers may refuse the request, and the empty catch keeps that from
 * becoming an unhandled rejection. Where requestFullscreen doesn't exist, ?. skips the whole rest
 * of the chain, the catch included.
 */
function toggleFullScreen() {
  if (document.fullscreenElement) document.exitFullscreen().catch(() => undefined);
  else document.documentElement.requestFullscreen?.().catch(() => undefined);
}
