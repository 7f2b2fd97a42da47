/*
 * Draws the editor's rail of tool buttons and the panel that belongs to the chosen tool. Neither
 * holds that choice: it comes in through props and clicks go back out through callbacks, so the
 * parent decides what is open. TOOLS feeds both, giving the rail its icons and labels and the
 * panel its title and subtitle. Changes to the room go through the studio, while snap step, paper
 * and fitting go through the view. The one piece of local state is the category picked among the
 * objects.
 */
import { useState } from "react";
import type { FloorPlan } from "../rows";
import { FloorsPanel } from "./FloorsPanel";
import { FLOOR_OBJECT_CATEGORIES, floorObjectPalette, type PaletteCategory } from "./palette";
import type { Paper, StudioView } from "./studio-view";
import { TablesPanel } from "./TablesPanel";
import type { Studio } from "./use-studio";

/**
 * A new tool needs three things kept in step: a member here, an entry in TOOLS for its button and
 * heading, and a branch in ToolPanel for its body.
 */
export type Tool = "objects" | "tables" | "floors" | "arrange";

/**
 * `as const` keeps each id a literal, so that it fits Tool when it is passed to onTool or used to
 * look up a count. The order here is the order on the rail, and the first entry is also the
 * heading ToolPanel falls back to.
 */
const TOOLS = [
  {
    id: "objects",
    icon: "🧱",
    label: "Objects",
    title: "🧱 Architectural Shapes",
    subtitle: "Walls, kitchen, toilets, bar & text",
  },
  {
    id: "tables",
    icon: "🪑",
    label: "Tables",
    title: "🪑 Stamp & Create Tables",
    subtitle: "Click to place · 8-handle scale",
  },
  {
    id: "floors",
    icon: "🏢",
    label: "Floors",
    title: "🏢 Floors & Zones",
    subtitle: "Switch, create, or rename rooms",
  },
  {
    id: "arrange",
    icon: "✨",
    label: "Templates",
    title: "✨ Blueprints & Grid",
    subtitle: "Templates, snap & shortcuts",
  },
] as const;

type RailProps = {
  studio: Studio;
  floorCount: number;
  /**
   * Holds a tool even while the panel is shut, so a button is shown as on only when isPanelOpen is
   * true as well.
   */
  tool: Tool;
  isPanelOpen: boolean;
  isInspectorOpen: boolean;
  onTool: (tool: Tool) => void;
  onInspect: () => void;
  onDone: () => void;
};

export function ToolRail(props: RailProps) {
  const { studio, floorCount, tool, isPanelOpen, isInspectorOpen, onTool, onInspect, onDone } =
    props;
  // Partial because the templates have nothing to count: their lookup gives undefined and the
  // button goes without a badge. Objects and tables are counted on the floor being edited, while
  // the number of floors has to be handed in.
  const counts: Partial<Record<Tool, number>> = {
    objects: studio.floor.elements.length,
    tables: studio.floor.tables.length,
    floors: floorCount,
  };
  return (
    <nav
      aria-label="Drawing tools"
      className="scroll-y flex w-16 shrink-0 flex-col items-stretch gap-1 border-line border-e bg-surface p-1 sm:w-18"
    >
      <span className="py-1 text-center font-extrabold text-[0.625rem] text-muted tracking-widest">
        STUDIO
      </span>
      {TOOLS.map(({ id, icon, label }) => (
        <RailButton
          key={id}
          icon={icon}
          label={label}
          count={counts[id]}
          title={`${label} palette`}
          isOn={isPanelOpen && tool === id}
          onClick={() => onTool(id)}
        />
      ))}
      <RailButton
        icon="📐"
        label="Inspect"
        title="Toggle Properties & Layers Inspector"
        isOn={isInspectorOpen}
        onClick={onInspect}
      />
      <button
        type="button"
        title="Finish layout editing and return to service view"
        className="btn btn-primary mt-auto flex-col gap-0! px-0 text-sm"
        onClick={onDone}
      >
        ✓ Done
      </button>
    </nav>
  );
}

type RailButtonProps = {
  icon: string;
  label: string;
  title: string;
  /**
   * Zero still gets a badge, since only undefined leaves it out. A plain truthiness test would
   * make React print a bare 0 in its place.
   */
  count?: number;
  isOn: boolean;
  onClick: () => void;
};

function RailButton({ icon, label, title, count, isOn, onClick }: RailButtonProps) {
  return (
    <button
      type="button"
      title={title}
      aria-pressed={isOn}
      className={`relative grid min-h-14 place-items-center content-center rounded-xl px-0.5 font-semibold text-[0.6875rem] ${isOn ? "bg-brand-soft text-brand-text" : "text-muted"}`}
      onClick={onClick}
    >
      <span className="text-xl leading-tight">{icon}</span>
      {label}
      {count !== undefined && <span className="badge absolute end-0 top-0 scale-80">{count}</span>}
    </button>
  );
}

/**
 * ToolPanel does not read plans, restaurantId, onSelectPlan or onError itself. They reach
 * FloorsPanel through the spread of the props, so they look unused in the body but are not.
 */
type PanelProps = {
  tool: Tool;
  studio: Studio;
  view: StudioView;
  plans: readonly FloorPlan[];
  restaurantId: string;
  onSelectPlan: (id: string) => void;
  onError: (text: string | null) => void;
  onClose: () => void;
};

/**
 * Just one branch of the body is mounted at a time. Switching tools therefore unmounts the panel
 * before it and drops its local state: a half-filled table form is emptied and the objects go back
 * to the "all" category.
 */
export function ToolPanel(props: PanelProps) {
  const { tool, studio, view, onClose } = props;
  // `find` may return undefined as far as the types can tell, hence the fallback. Each Tool has
  // its entry in TOOLS, so the right heading is found without it.
  const { title, subtitle } = TOOLS.find(({ id }) => id === tool) ?? TOOLS[0];
  return (
    <section
      aria-label={title}
      className="studio-panel flex w-60 xl:w-66 shrink-0 flex-col border-line border-e bg-surface"
    >
      <header className="flex items-start gap-2 p-3 pb-2">
        <div className="min-w-0 flex-1">
          <h2 className="font-bold leading-tight">{title}</h2>
          <p className="text-muted text-sm leading-tight">{subtitle}</p>
        </div>
        <button
          type="button"
          className="btn btn-sm btn-ghost -m-1"
          aria-label="Collapse CAD tool panel"
          title="Collapse panel to maximize canvas"
          onClick={onClose}
        >
          ◀
        </button>
      </header>
      <div className="scroll-y min-h-0 flex-1 p-3 pt-1">
        {tool === "objects" && <ObjectsPanel studio={studio} />}
        {tool === "tables" && <TablesPanel studio={studio} />}
        {tool === "floors" && <FloorsPanel {...props} />}
        {tool === "arrange" && <TemplatesPanel studio={studio} view={view} />}
      </div>
    </section>
  );
}

function ObjectsPanel({ studio }: { studio: Studio }) {
  const [category, setCategory] = useState<PaletteCategory>("all");
  // "all" is tested first and lets an entry through whatever its category. The entries that remain
  // are keyed by their label in the list, so no two in the palette may share one.
  const shown = floorObjectPalette.filter(
    (entry) => category === "all" || entry.category === category,
  );
  return (
    <>
      <div className="mb-2 flex flex-wrap gap-1">
        {FLOOR_OBJECT_CATEGORIES.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            className={`btn btn-xs ${id === category ? "btn-primary" : ""}`}
            aria-pressed={id === category}
            onClick={() => setCategory(id)}
          >
            {label}
          </button>
        ))}
      </div>
      <ul className="grid gap-1">
        {shown.map((entry) => (
          <li key={entry.label}>
            <button
              type="button"
              className="flex min-h-12 w-full items-center gap-2 rounded-xl border border-line px-2 py-1 text-start hover:bg-sunk"
              disabled={!studio.plan}
              onClick={() => studio.addFloorObject(entry)}
            >
              <span className="w-7 shrink-0 text-center text-xl">{entry.icon}</span>
              <span className="min-w-0 flex-1 leading-tight">
                <span className="block font-semibold text-sm">{entry.label}</span>
                <span className="text-muted text-xs">
                  {entry.w}×{entry.h}px
                </span>
              </span>
              <span className="shrink-0 font-bold text-brand-text text-sm">+ Add</span>
            </button>
          </li>
        ))}
      </ul>
    </>
  );
}

/**
 * Pairs of value and label for Choices. "Free" is a step of 1 rather than 0 or null, so each
 * choice hands setSnapStep a positive number.
 */
const STEPS = [
  [1, "Free"],
  [5, "5px"],
  [10, "10px"],
  [20, "20px"],
] as const;
/**
 * The annotation makes the compiler refuse a value outside Paper, and lets Choices infer a type
 * that fits view.paper and view.setPaper.
 */
const PAPERS: readonly [Paper, string][] = [
  ["blueprint", "Blueprint"],
  ["dots", "Dots"],
  ["none", "Clean"],
];
/**
 * A row may carry a second pair, shown on the same line; its first text then ends in " · " to part
 * the two. The first keys serve as the React key and must differ from row to row. This is text
 * only: changing a row binds no key.
 */
const HELP: readonly [keys: string, does: string, keys?: string, does?: string][] = [
  ["Ctrl+C / Ctrl+X / Ctrl+V", "Copy, Cut & Paste"],
  ["Ctrl+D", "Duplicate · ", "Ctrl+Z / Ctrl+Y", "Undo/Redo"],
  ["Ctrl+A", "Select all · ", "Drag canvas", "Marquee select"],
  ["Shift+Click", "Multi-select items"],
  ["8 Handles", "Scale any corner/side (Shift = lock aspect, Alt = from center)"],
  ["Top ↻ Handle", "Smooth rotate (Shift = 15° snap)"],
  ["Double-click shape", "Edit text inline"],
];

/**
 * Auto-arranging also asks for at least one table on the floor, whereas the two templates need
 * only a plan and can start from an empty room. Those two buttons that pass a studio function
 * straight to onClick call it with the click event as its argument.
 */
function TemplatesPanel({ studio, view }: { studio: Studio; view: StudioView }) {
  return (
    <div className="grid gap-4">
      <section className="grid gap-2">
        <h3 className="font-semibold">Architectural Templates</h3>
        <button
          type="button"
          className="btn btn-sm justify-start text-start"
          disabled={!studio.plan}
          onClick={() => {
            // The view is asked to fit after the blueprint is loaded, since what is drawn, and
            // with it the extent to be shown, has just been replaced.
            studio.loadBlueprint();
            view.fit();
          }}
        >
          🏛️ Load Architectural Blueprint
        </button>
        <button
          type="button"
          className="btn btn-sm justify-start text-start"
          disabled={!studio.plan || studio.floor.tables.length === 0}
          onClick={studio.autoArrange}
        >
          ✨ Auto-Arrange Tables & Aisles
        </button>
        <button
          type="button"
          className="btn btn-sm justify-start text-start"
          disabled={!studio.plan}
          onClick={studio.applyStarterTemplate}
        >
          ⚡ Simple Starter Strip
        </button>
        <p className="text-muted text-sm">
          A template takes the place of what is drawn on this floor. ↩ brings the old room back.
        </p>
      </section>
      <Choices
        title="Grid Snap Increment"
        options={STEPS}
        value={view.snapStep}
        onChange={view.setSnapStep}
      />
      <Choices
        title="Canvas Background"
        options={PAPERS}
        value={view.paper}
        onChange={view.setPaper}
      />
      <section className="text-sm leading-snug">
        <h3 className="font-bold">Shortcuts</h3>
        {HELP.map(([keys, does, moreKeys, alsoDoes]) => (
          <p key={keys}>
            • <b>{keys}</b>: {does}
            {moreKeys && (
              <>
                <b>{moreKeys}</b>: {alsoDoes}
              </>
            )}
          </p>
        ))}
      </section>
    </div>
  );
}

type ChoicesProps<T> = {
  title: string;
  /**
   * Readonly at both levels, so that a list declared `as const`, such as STEPS, can be passed
   * without a cast.
   */
  options: readonly (readonly [T, string])[];
  value: T;
  onChange: (value: T) => void;
};

/**
 * T is held to strings and numbers because each option is used as a React key as well as a value,
 * and is compared with ===. A value that matches no option leaves all the buttons unpressed.
 */
function Choices<T extends string | number>({ title, options, value, onChange }: ChoicesProps<T>) {
  return (
    <section>
      <h3 className="mb-1 font-semibold">{title}</h3>
      <div className="kv-view-toggle w-full" data-meaning="movement">
        {options.map(([option, label]) => (
          <button
            key={option}
            type="button"
            className="kv-view-option flex-1 px-1!"
            aria-pressed={option === value}
            onClick={() => onChange(option)}
          >
            {label}
          </button>
        ))}
      </div>
    </section>
  );
}
