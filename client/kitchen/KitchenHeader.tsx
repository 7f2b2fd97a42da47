import type { ReactNode } from "react";
import { filledWith } from "../core/theme/colour";
import { Icon } from "../core/ui/Icon";
import { ViewModeToggle } from "../core/ui/ViewModeToggle";
import type { ViewMode } from "../core/ui/view-mode";
import { useKitchenBoard } from "./board";
import { isServedShownForDineIn } from "./bump-actions";
import { ALL_STATIONS, DEFAULT_STATION_COLOUR, DEFAULT_STATION_ICON } from "./stations";
import { isAtStation, type KitchenLine } from "./tickets";
import type { useKitchenSound } from "./use-kitchen-sound";

export type KitchenView = "active" | "ready" | "completed" | "cancelled" | "overview";
type ViewTab = { id: KitchenView; label: string; isAlarming?: boolean };

type Props = {
  lines: readonly KitchenLine[];
  onSelectStation: (code: string) => void;
  views: ViewTab[];
  view: KitchenView;
  onSelectView: (view: KitchenView) => void;
  layout: ViewMode;
  onSelectLayout: (layout: ViewMode) => void;
  onlineCount: number;
  isDockOpen: boolean;
  onToggleDock: () => void;
  sound: ReturnType<typeof useKitchenSound>;
};

export function KitchenHeader(props: Props) {
  const { sound } = props;
  return (
    <header className="@container flex flex-col gap-2">
      <div className="flex items-center gap-3">
        <StationTabs lines={props.lines} onSelect={props.onSelectStation} />
        <Thresholds />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <div
          role="tablist"
          aria-label="Ticket status view"
          className="kv-pill-rail min-w-0 flex-[1_1_28rem]"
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
        {/* Where they don't fit beside the tabs, all of them go below: none is left alone there. */}
        <div className="flex flex-wrap items-center gap-2">
          <ViewModeToggle
            value={props.layout}
            onChange={props.onSelectLayout}
            preferenceKey="kds-tickets"
            label="Tickets"
          />
          <button
            type="button"
            className={`btn px-2 @md:px-3 ${props.onlineCount > 0 ? "tone-orders" : ""}`}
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
              className="btn tone-warning px-2 @md:px-3"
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
            className={`btn px-2 @md:px-3 ${sound.isOn ? "tone-success" : ""}`}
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
            className="btn hidden px-3 @2xl:inline-flex"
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

function StationTabs({
  lines,
  onSelect,
}: {
  lines: readonly KitchenLine[];
  onSelect: (code: string) => void;
}) {
  const { stations, station, ownCodes } = useKitchenBoard();
  const isLocked = ownCodes.length > 0;
  const offered = isLocked ? stations.filter(({ code }) => ownCodes.includes(code)) : stations;
  return (
    <div role="tablist" aria-label="Kitchen stations" className="kv-pill-rail min-w-0 flex-1">
      {!isLocked && (
        <Tab
          isSelected={station === ALL_STATIONS}
          tone={station === ALL_STATIONS ? "btn-primary" : ""}
          onSelect={() => onSelect(ALL_STATIONS)}
        >
          <Icon name="kitchen" /> All stations
          {lines.length > 0 && <span className="badge">{lines.length}</span>}
        </Tab>
      )}
      {offered.map(({ id, code, name, icon, color }) => {
        const isSelected = code.toLowerCase() === station.toLowerCase();
        const face = color || DEFAULT_STATION_COLOUR;
        const count = lines.filter((line) => isAtStation(line, code)).length;
        return (
          <Tab
            key={id}
            isSelected={isSelected}
            style={isSelected ? filledWith(face) : undefined}
            onSelect={() => onSelect(code)}
          >
            {icon || DEFAULT_STATION_ICON} {name}
            {count > 0 && <span className="badge">{count}</span>}
          </Tab>
        );
      })}
    </div>
  );
}

type TabProps = {
  isSelected: boolean;
  tone?: string;
  style?: React.CSSProperties;
  onSelect: () => void;
  children: ReactNode;
};

function Tab({ isSelected, tone = "", style, onSelect, children }: TabProps) {
  return (
    <button
      type="button"
      role="tab"
      aria-selected={isSelected}
      className={`btn min-h-12 px-3 text-[1.0625rem] ${tone}`}
      style={style}
      onClick={onSelect}
    >
      {children}
    </button>
  );
}

function Thresholds() {
  const { flow, workflows } = useKitchenBoard();
  const way = flow.require_start_step ? "Start → Ready" : "Direct Ready";
  return (
    <span
      className="chip hidden min-h-9 @6xl:inline-flex"
      title="Kitchen thresholds and workflow configured in Restaurant Settings"
    >
      <Icon name="clock" size={16} /> Warn: {flow.warn_minutes}m · Late: {flow.late_minutes}m
      <span className="hidden @7xl:inline">
        · {way}
        {isServedShownForDineIn(flow, workflows) && " → Served"}
      </span>
    </span>
  );
}

function toggleFullScreen() {
  if (document.fullscreenElement) document.exitFullscreen().catch(() => undefined);
  else document.documentElement.requestFullscreen?.().catch(() => undefined);
}
