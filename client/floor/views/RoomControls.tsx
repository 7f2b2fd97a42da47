/*
 * Holds the controls and captions around the room: search and status filters, the dock for floor,
 * zoom and view, the colour legend and the happy hour notice. None of these components has state
 * of its own. They read the current choice from the filter or floor object, mark it with
 * aria-pressed, and report clicks through the setters found there, so the new look arrives with
 * the next render. LayoutDock takes further controls as children and places them first in its
 * panel. What a person may not or cannot use, such as zoom outside the map or layout editing
 * without the permission, is left out.
 */
import type { ReactNode } from "react";
import { withCount } from "../../core/counted";
import { PAID_TABLE, tableStatusStyle } from "../../core/orders/table-statuses";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import type { HappyHour } from "../queries";
import type { StatusFilter } from "../room-view";
import { Notice } from "../service-queues/NoticeBoard";
import type { Floor } from "../use-floor";
import type { TableFilter } from "./use-table-filter";

/**
 * VIEWS below offers a button for each of these ids, and LayoutDock compares with "map" to decide
 * about zoom, so a renamed id must change in all these places.
 */
export type FloorView = "map" | "cards" | "list";

type FiltersProps = { filter: TableFilter; isLoaded: boolean };

export function TableFilters({ filter, isLoaded }: FiltersProps) {
  const { search, setSearch, status, setStatus, counts } = filter;
  // Before the tables have loaded, the labels get undefined in place of a number, because a count
  // of 0 would claim that the room has no tables.
  const known = isLoaded ? counts : undefined;
  // Each pair holds the status to set and the label to show. "cleaning" is kept out of the list
  // because its button appears only while at least one table is dirty, and it pulses until chosen.
  const filters: [StatusFilter, string][] = [
    ["all", withCount("All", known?.total)],
    ["available", withCount("Available", known?.free)],
    ["occupied", withCount("Seated", known?.occupied)],
    ["bill_requested", withCount("Bill Req", known?.billRequested)],
  ];
  return (
    <div className="flex min-w-0 basis-full flex-wrap items-center gap-2 sm:contents">
      <div className="relative w-full sm:w-auto sm:min-w-44 sm:flex-1">
        <input
          className="input pe-11 lying:min-h-10 lying:py-1"
          placeholder="🔍 Search table, guest…"
          aria-label="Search tables, guests, or bookings"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
        {search && (
          <button
            type="button"
            className="btn btn-ghost absolute inset-y-0 end-0 px-3.5"
            aria-label="Clear table search"
            onClick={() => setSearch("")}
          >
            ×
          </button>
        )}
      </div>
      <div className="kv-pill-rail min-w-0 max-sm:flex-1 sm:gap-1.5!">
        {filters.map(([wanted, label]) => (
          <button
            key={wanted}
            type="button"
            className={`btn btn-sm ${status === wanted ? "btn-primary" : ""}`}
            aria-pressed={status === wanted}
            onClick={() => setStatus(wanted)}
          >
            {label}
          </button>
        ))}
        {counts.cleaning > 0 && (
          <button
            type="button"
            className={`btn btn-sm ${status === "cleaning" ? "btn-primary" : "tone-loyalty pulse-soft"}`}
            aria-pressed={status === "cleaning"}
            onClick={() => setStatus("cleaning")}
          >
            🧹 Dirty ({counts.cleaning})
          </button>
        )}
      </div>
    </div>
  );
}

/**
 * "as const" keeps each id a literal type, so it can be compared with the current view and passed
 * to setView without a cast.
 */
const VIEWS = [
  { id: "map", icon: "🗺️", name: "Map", hint: "Interactive 2D Floor Plan Canvas" },
  { id: "cards", icon: "📋", name: "Cards", hint: "Table Cards Grid View" },
  { id: "list", icon: "📑", name: "List", hint: "Compact Table List View" },
] as const;

type DockProps = { floor: Floor /** The filters. */; children: ReactNode };

export function LayoutDock({ floor, children }: DockProps) {
  const { plan: shown, view, filter, isLegendShown } = floor;
  const { plans, plan } = shown;
  // Rounded for display and for marking the 100% button: a scale of 0.756 reads 76%, and 0.998
  // already counts as 100%. While the map is fitting, only "Fit" is marked, even if the fitted
  // scale happens to be 100%.
  const percent = Math.round(shown.scale * 100);
  // Guards the zoom buttons and the percentage in the summary together, so neither shows for the
  // cards, the list or an empty plan.
  const canZoom = view === "map" && !shown.isEmpty;
  // The active count adds one for each departure from the plain map: another view, a shown legend,
  // a narrowed set of tables. The list view with the legend shown and no filter gives 1 + 1 + 0 =
  // 2. The percentage does not add to it.
  return (
    <FilterDisclosure
      label="Floor, zoom & view"
      icon="layout"
      isIconOnly
      // On phones the button stands beside the toolbar, and the room gets this place.
      className="contents max-sm:*:first:absolute max-sm:*:first:end-3 max-sm:*:first:top-3"
      activeCount={
        Number(view !== "map") + Number(isLegendShown) + Number(filter.onlyThese !== null)
      }
      summary={`${plan?.name ?? "Floor"} · ${view.toUpperCase()}${canZoom ? ` · ${percent}%` : ""}`}
      panelClassName="flex basis-full flex-wrap items-center gap-2"
    >
      {children}
      {plans.length > 1 && (
        <div className="kv-view-toggle max-w-full overflow-x-auto">
          {plans.map(({ id, name }) => (
            <button
              key={id}
              type="button"
              className="kv-view-option whitespace-nowrap"
              aria-pressed={id === plan?.id}
              onClick={() => shown.choose(id)}
            >
              {name}
            </button>
          ))}
        </div>
      )}
      {canZoom && (
        <div className="kv-view-toggle">
          <button
            type="button"
            className="kv-view-option"
            aria-pressed={shown.isFitting}
            onClick={() => shown.zoomTo("fit")}
          >
            Fit
          </button>
          <button
            type="button"
            className="kv-view-option"
            aria-label="Zoom out floor map"
            onClick={shown.zoomOut}
          >
            −
          </button>
          <button
            type="button"
            className="kv-view-option min-w-16"
            aria-pressed={!shown.isFitting && percent === 100}
            onClick={() => shown.zoomTo(1)}
          >
            {percent}%
          </button>
          <button
            type="button"
            className="kv-view-option"
            aria-label="Zoom in floor map"
            onClick={shown.zoomIn}
          >
            +
          </button>
        </div>
      )}
      <div className="kv-view-toggle sm:ms-auto">
        {VIEWS.map(({ id, icon, name, hint }) => (
          <button
            key={id}
            type="button"
            className="kv-view-option"
            title={hint}
            aria-pressed={id === view}
            onClick={() => floor.setView(id)}
          >
            <span className="max-2xl:hidden">{icon}</span> {name}
          </button>
        ))}
      </div>
      <button
        type="button"
        className={`btn btn-sm sm:hidden ${isLegendShown ? "btn-primary" : ""}`}
        aria-pressed={isLegendShown}
        onClick={floor.toggleLegend}
      >
        🎨 Legend
      </button>
      {floor.can("floor_edit") && (
        <button
          type="button"
          className="btn btn-sm"
          title="Open CAD Floor Studio to edit floors, tables, seats & architecture"
          onClick={floor.startEditing}
        >
          <span>
            📐 <span className="max-sm:hidden">Edit layout</span>
            <span className="sm:hidden">Layout</span>
          </span>
        </button>
      )}
    </FilterDisclosure>
  );
}

/**
 * Pairs of name and colour classes. The name is also the React key in Legend, so it must stay
 * unique.
 */
const SWATCHES = [
  ["Available", "border border-dashed border-slate-400 bg-white dark:bg-slate-800"],
  ["Order open", "bg-sky-200 dark:bg-sky-800"],
  ["Bill requested", "bg-emerald-200 dark:bg-emerald-800"],
  ["With kitchen", "bg-amber-200 dark:bg-amber-800"],
];

export function Legend({ floor }: { floor: Floor }) {
  // "served" is explained only where the serving step is on. The other three stay whatever the
  // steps, and PAID_TABLE is added last. Their labels and colours come from the shared status
  // styles, so a change there reaches the legend by itself.
  const others = (["served", "payment", "reserved", "needs_cleaning"] as const)
    .filter((status) => status !== "served" || floor.steps.isServingOn)
    .map((status) => tableStatusStyle(status));
  // The legend switch matters on phones only: from the "sm" width up the legend is shown whatever
  // isLegendShown says, and the dock's button for it is hidden there.
  return (
    <div
      className={`kv-pill-rail min-w-0 items-center gap-x-3! text-muted text-sm ${floor.isLegendShown ? "" : "max-sm:hidden"}`}
    >
      {SWATCHES.map(([name, colours]) => (
        <span key={name} className="inline-flex items-center gap-1.5">
          <span className={`size-3.5 rounded ${colours}`} /> {name}
        </span>
      ))}
      {[...others, PAID_TABLE].map(({ label, colours }) => (
        <span key={label} className={`rounded-full px-2.5 py-0.5 font-semibold ${colours}`}>
          {label}
        </span>
      ))}
    </div>
  );
}

export function HappyHourBanner({ happyHour }: { happyHour: HappyHour }) {
  const { name, end_time, discount_type, discount_value, banner_message } = happyHour;
  // Any type other than "percent" is shown as a plain amount without a currency: a value of 20
  // gives "20% off" or "−20 off".
  const off = discount_type === "percent" ? `${discount_value}% off` : `−${discount_value} off`;
  // The end time is cut to its first five characters, so "18:30:00" reads "18:30"; without one the
  // "until" part is dropped. An empty banner message falls back to the standard sentence too,
  // which is why the test is || and not ??.
  return (
    <Notice
      tone="tone-orders"
      icon="🍹"
      className="col-span-full order-[2147483647]"
      actions={
        <span className="chip tone-orders-solid me-2 max-md:hidden">AUTO-DISCOUNT ACTIVE</span>
      }
    >
      <p className="truncate leading-tight">
        <strong>
          Happy Hour{end_time && ` until ${end_time.slice(0, 5)}`}: {name} ({off})
        </strong>
      </p>
      <p className="truncate text-sm leading-tight max-sm:hidden">
        {banner_message ||
          "Inform seated guests — all orders placed now receive this automatic discount!"}
      </p>
    </Notice>
  );
}
