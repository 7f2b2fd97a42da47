/*
 * Lays out samples of the shared classes and widgets on one page, so that they can be seen and
 * tried together. Each panel is a component of its own with fixed sample data and, where a widget
 * needs it, its own local state; the panels pass nothing to each other. Two things reach beyond a
 * panel: the display preferences chosen at the top, which are applied outside React's tree, and
 * the toasts, which go through the shared store. The sample lists at module level feed several
 * panels, so changing one can alter more than one sample.
 */
import { type ReactNode, useEffect, useState } from "react";
import { applyDisplayPreferences, type DisplayPreferences } from "../theme/display-preferences";
import { ACCENT_PRESETS, BACKGROUND_THEMES, DEFAULT_ACCENT } from "../theme/presets";
import { menuThemeVariables } from "../theme/restaurant-branding";
import { showToast } from "../toast";
import { CollapsibleSection } from "./CollapsibleSection";
import { useCollapsibleGroups } from "./collapsible-groups";
import { EmptyState } from "./EmptyState";
import { ErrorState } from "./ErrorState";
import { ExpandableListRow } from "./ExpandableListRow";
import { ExpandCollapseAllButtons } from "./ExpandCollapseAllButtons";
import { FilterDisclosure } from "./FilterDisclosure";
import { Icon } from "./Icon";
import { ICON_PATHS } from "./icon-paths";
import { LoadingRows } from "./LoadingRows";
import { Modal } from "./Modal";
import { NumberPad } from "./NumberPad";
import { QuantityStepper } from "./QuantityStepper";
import { useRowExpansion } from "./row-expansion";
import { SegmentedButtons } from "./SegmentedButtons";
import { StatTile } from "./StatTile";
import { Tabs } from "./Tabs";
import { ToastBanner } from "./ToastBanner";
import { ViewModeToggle } from "./ViewModeToggle";
import { useViewMode } from "./view-mode";

/**
 * The tone is a class name, to which the chips also append "-solid". The order matters as well:
 * the first six entries become tables 1 to 6 on the till's floor, so the third makes table 3 wait
 * 12 minutes.
 */
const TONES = [
  { tone: "tone-primary", says: "Selected" },
  { tone: "tone-success", says: "Paid" },
  { tone: "tone-warning", says: "Waiting 12 min" },
  { tone: "tone-danger", says: "Sold out" },
  { tone: "tone-info", says: "Takeaway" },
  { tone: "tone-loyalty", says: "320 points" },
  { tone: "tone-active", says: "Cooking" },
  { tone: "tone-neutral", says: "Draft" },
  { tone: "tone-orders", says: "New order" },
  { tone: "tone-hq", says: "Head office" },
];
/**
 * Each entry must begin with "btn-", because the caption is what follows the first four
 * characters: "btn-primary" reads "primary".
 */
const LOOKS = ["btn-primary", "btn-secondary", "btn-ghost", "btn-success", "btn-danger"];
/**
 * The name is also the React key, so no two dishes may share one. Prices are finished text and are
 * not calculated with.
 */
const DISHES = [
  { name: "Masala dosa", price: "₹180.00", emoji: "🥞" },
  { name: "Paneer tikka, charcoal grilled", price: "₹320.00", emoji: "🍢" },
  { name: "Filter coffee", price: "₹60.00", emoji: "☕" },
  { name: "Mango lassi", price: "₹110.00", emoji: "🥭" },
];

/** The whole kit at once, for whoever builds a screen. Served in development only. */
export function KitPage() {
  // Overlays and States only call `showToast`, so one `ToastBanner` at the end serves both, and
  // neither has to know of it.
  return (
    <main className="mx-auto grid max-w-7xl gap-5 p-4 md:p-8">
      <Appearance />
      <div className="grid items-start gap-5 lg:grid-cols-2">
        <Buttons />
        <Tones />
        <Fields />
        <Overlays />
        <Amounts />
        <States />
      </div>
      <Till />
      <Collection />
      <div className="grid items-start gap-5 lg:grid-cols-[24rem_1fr]">
        <GuestMenu />
        <Icons />
      </div>
      <ToastBanner />
    </main>
  );
}

/**
 * The heading is an `h2` because the page has its single `h1` in Appearance; a panel's own content
 * should start no higher than `h3`.
 */
function Panel({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="card grid gap-4">
      <h2 className="kv-section-title">{title}</h2>
      {children}
    </section>
  );
}

/**
 * Changes the look of the whole page and not only of a sample, so the other panels can be judged
 * under each accent, background, density and tile shape.
 */
function Appearance() {
  // An empty object means that nothing was chosen, and each control then shows its default. Every
  // change spreads the old object first, otherwise choosing a background would forget the accent.
  const [display, setDisplay] = useState<DisplayPreferences>({});
  // Runs after the first render and after each change, since every choice makes a new object. The
  // arrow returns the call's result to React, which accepts only nothing or a clean-up function
  // there.
  useEffect(() => applyDisplayPreferences(display), [display]);
  // The fragment makes the header and the row of controls separate items of the page's grid, so
  // its gap falls between them too. The dark class is flipped directly on the root element and is
  // not part of `display`. Density and tile shape are offered as false or true but held as a word
  // or undefined: choosing "Compact" stores "compact", and choosing "Comfortable" stores undefined
  // again.
  return (
    <>
      <header className="kv-page-header">
        <div>
          <h1>The kit</h1>
          <p>Every shared class and widget, as screens use them</p>
        </div>
        <button
          type="button"
          className="btn"
          onClick={() => document.documentElement.classList.toggle("dark")}
        >
          <Icon name="moon" /> Light or dark
        </button>
      </header>
      <div className="flex flex-wrap items-end gap-x-6 gap-y-3">
        <label className="label">
          Accent
          <select
            className="input"
            value={display.accent ?? DEFAULT_ACCENT}
            onChange={(event) => setDisplay({ ...display, accent: event.target.value })}
          >
            {ACCENT_PRESETS.map(({ name, colour }) => (
              <option key={name} value={colour}>
                {name}
              </option>
            ))}
          </select>
        </label>
        <SegmentedButtons
          label="Background"
          options={BACKGROUND_THEMES.map(({ id, label }) => ({ value: id, label }))}
          value={display.bg ?? "default"}
          onChange={(bg) => setDisplay({ ...display, bg })}
        />
        <SegmentedButtons
          label="Density"
          options={[
            { value: false, label: "Comfortable" },
            { value: true, label: "Compact" },
          ]}
          value={display.density === "compact"}
          onChange={(isCompact) =>
            setDisplay({ ...display, density: isCompact ? "compact" : undefined })
          }
        />
        <SegmentedButtons
          label="Tiles"
          options={[
            { value: false, label: "Classic" },
            { value: true, label: "Round" },
          ]}
          value={display.tile_shape === "round"}
          onChange={(isRound) =>
            setDisplay({ ...display, tile_shape: isRound ? "round" : undefined })
          }
        />
      </div>
    </>
  );
}

/**
 * The three entries differ on purpose of display: one has an icon and a badge, one a bare label,
 * one is marked `isOff`. `as const` keeps the ids literal, and the state in Buttons takes its type
 * from them.
 */
const TABS = [
  { id: "orders", label: "My Orders", icon: "orders", badge: 2 },
  { id: "seller", label: "Seller Portal" },
  { id: "closed", label: "Closed", isOff: true },
] as const;

/**
 * Crosses four sizes with five looks, which makes twenty buttons; the empty string is the size a
 * button has without a size class.
 */
function Buttons() {
  // Only "orders", "seller" and "closed" fit this type, so renaming a tab's id makes the compiler
  // point at the starting value. Nothing but the tabs reads the state, so a switch moves the
  // selection and changes no content.
  const [tab, setTab] = useState<(typeof TABS)[number]["id"]>("orders");
  return (
    <Panel title="Buttons">
      <Tabs label="Market sections" tabs={TABS} value={tab} onChange={setTab} />
      {["btn-op", "", "btn-sm", "btn-xs"].map((size) => (
        <div key={size} className="flex flex-wrap items-center gap-2">
          {LOOKS.map((look) => (
            <button key={look} type="button" className={`btn ${look} ${size}`}>
              {look.slice(4)}
            </button>
          ))}
        </div>
      ))}
      <div className="flex flex-wrap items-center gap-2">
        <button type="button" className="btn btn-primary" disabled>
          Disabled
        </button>
        <button type="button" className="btn btn-primary" aria-busy="true">
          Sending
        </button>
        <button type="button" className="btn tone-warning">
          Hold
        </button>
        <button type="button" className="btn">
          <Icon name="printer" /> Print bill
        </button>
      </div>
    </Panel>
  );
}

/**
 * Shows every tone twice, first as "chip tone-success" and then as "chip tone-success-solid", so a
 * new tone needs both classes in the style sheet to look right here.
 */
function Tones() {
  // A progress element counts up to 1 unless told otherwise, so 0.6 fills sixty per cent. The
  // second one has no value at all, which is how HTML marks work of unknown length.
  return (
    <Panel title="Tones, chips and badges">
      {["", "-solid"].map((strength) => (
        <div key={strength} className="flex flex-wrap gap-2">
          {TONES.map(({ tone, says }) => (
            <span key={tone} className={`chip ${tone}${strength}`}>
              {says}
            </span>
          ))}
        </div>
      ))}
      <div className="flex flex-wrap items-center gap-2">
        <span className="badge">4</span>
        <span className="badge badge-brand">12</span>
        <span className="chip tone-success">
          <span className="pulse-soft size-2 rounded-full bg-current" /> Live
        </span>
      </div>
      <progress className="kv-progress" value={0.6} aria-label="Sixty per cent" />
      <progress className="kv-progress" aria-label="Working" />
    </Panel>
  );
}

/**
 * The fields hold their own values: `defaultValue` and `defaultChecked` only set the start, so
 * typing works without state or handlers. With `value` and no `onChange` React would keep them
 * from changing.
 */
function Fields() {
  // A label that wraps its field needs no id to name it; the search field has no such label and so
  // carries an `aria-label`. The PIN is marked invalid by a fixed attribute, not by a check, so
  // the mark and its message stay even after four digits are typed.
  return (
    <Panel title="Fields">
      <div className="grid gap-4 sm:grid-cols-2">
        <label className="label">
          Guest's name
          <input className="input" placeholder="As they say it" />
        </label>
        <label className="label">
          Tax
          <select className="input">
            <option>GST 5%</option>
          </select>
        </label>
        <input
          type="search"
          className="input sm:col-span-2"
          placeholder="Search dishes"
          aria-label="Search dishes"
        />
        <label className="label">
          PIN
          <input className="input" aria-invalid="true" defaultValue="12" />
          <span className="font-normal text-danger text-sm">A PIN has four digits</span>
        </label>
        <label className="label">
          Locked by head office
          <input className="input" disabled defaultValue="10%" />
        </label>
        <label className="label sm:col-span-2">
          Note for the kitchen
          <textarea className="input" />
        </label>
        <label className="flex min-h-11 items-center gap-3">
          <input type="checkbox" className="checkbox checkbox-primary" defaultChecked /> Print a
          copy
        </label>
      </div>
    </Panel>
  );
}

/**
 * Opens the same dialog in three forms, and raises one toast of each kind: the first button relies
 * on the default "ok", the second passes "err".
 */
function Overlays() {
  // One value holds both whether the dialog is open and in which form, so two forms can't be open
  // at once. Null is closed; "normal" is open with neither `wide` nor `sheet` set.
  const [form, setForm] = useState<"normal" | "wide" | "sheet" | null>(null);
  // Closing sets the form to null, which turns `wide` and `sheet` off in the same render as
  // `open`. Cancel and the dialog's own `onClose` do this, while Move only shows a toast and
  // leaves the dialog standing, so the two can be seen together.
  return (
    <Panel title="Dialogs and toasts">
      <div className="flex flex-wrap gap-2">
        {(["normal", "wide", "sheet"] as const).map((name) => (
          <button key={name} type="button" className="btn" onClick={() => setForm(name)}>
            Open {name}
          </button>
        ))}
        <button type="button" className="btn" onClick={() => showToast("Order sent to kitchen")}>
          Confirm
        </button>
        <button
          type="button"
          className="btn"
          onClick={() => showToast("Table 12 already has an open bill", "err")}
        >
          Fail
        </button>
      </div>
      <Modal
        open={form !== null}
        onClose={() => setForm(null)}
        title="Move table 12"
        wide={form === "wide"}
        sheet={form === "sheet"}
        footer={
          <div className="flex justify-end gap-2">
            <button type="button" className="btn" onClick={() => setForm(null)}>
              Cancel
            </button>
            <button type="button" className="btn btn-primary" onClick={() => showToast("Moved")}>
              Move
            </button>
          </div>
        }
      >
        <label className="label">
          New table
          {/* biome-ignore lint/a11y/noAutofocus: the dialog was opened to fill in this field */}
          <input className="input" autoFocus />
        </label>
      </Modal>
    </Panel>
  );
}

/**
 * Pairs the number pad with tiles that show sums; of these only "Cash given" follows the pad.
 */
function Amounts() {
  // Kept as text, so that nothing typed yet differs from a typed zero. The tile shows "₹0" for the
  // empty text, and "₹1500" once 1500 is entered.
  const [amount, setAmount] = useState("");
  const [guests, setGuests] = useState(2);
  // Bill and change are fixed words that fit one case, 1500 given for 1284, which leaves 216. Any
  // other amount on the pad leaves them as they are.
  return (
    <Panel title="Amounts">
      <div className="grid gap-4 sm:grid-cols-2">
        <NumberPad value={amount} onChange={setAmount} />
        <div className="grid content-start gap-4">
          <StatTile label="Cash given" value={`₹${amount || "0"}`} hint="Bill ₹1,284.00" />
          <StatTile
            label="Change"
            value="₹216.00"
            accentClass="tone-success"
            hint="Two notes of ₹100"
          />
          <QuantityStepper label="guests" value={guests} onChange={setGuests} />
        </div>
      </div>
    </Panel>
  );
}

function States() {
  // The error is a plain string, which `describeRpcError` returns unchanged, so exactly this
  // sentence appears. Both `onRetry` and the empty state's `hint` and `action` are given, so that
  // their optional parts are drawn as well.
  return (
    <Panel title="Waiting, failure, nothing">
      <LoadingRows rows={2} />
      <ErrorState error="The kitchen printer does not answer" onRetry={() => showToast("Again")} />
      <EmptyState
        icon="🍽️"
        title="No orders yet"
        hint="New ones appear here at once."
        action={
          <button type="button" className="btn btn-primary">
            Take an order
          </button>
        }
      />
    </Panel>
  );
}

/**
 * Shows the bars, category rail, dish tiles and floor plan of a till with fixed content. Its
 * buttons have no handlers, so pressing them changes nothing.
 */
function Till() {
  // The third category, "Dosas", is drawn as the chosen one because its index is 2; moving the
  // names moves the choice. On the floor the index starts at 0 and the table at 1. The
  // `aria-label` replaces a table's inner text for screen readers, which then hear "Table 2: Paid"
  // and not a bare number.
  return (
    <section className="overflow-hidden rounded-2xl border border-line">
      <div className="kv-topbar flex items-center gap-3 px-4 py-3">
        <strong className="text-lg">Spice Garden</strong>
        <span className="kv-onbar-muted">Indiranagar</span>
        <span className="chip tone-success ms-auto">Day open</span>
      </div>
      <div className="kv-orderbar flex items-center gap-3 px-4 py-2">
        <strong className="text-2xl">T12</strong>
        <span className="kv-onbar-muted">4 guests · 38 min</span>
        <strong className="ms-auto text-2xl">₹1,284.00</strong>
      </div>
      <div className="grid gap-4 p-4">
        <div className="kv-pill-rail">
          {["Favourites", "Starters", "Dosas", "Mains", "Breads", "Drinks"].map((name, index) => (
            <button
              key={name}
              type="button"
              className={`btn ${index === 2 ? "btn-primary" : "btn-secondary"}`}
            >
              {name}
            </button>
          ))}
        </div>
        <div className="grid grid-cols-2 gap-3 sm:grid-cols-4">
          {DISHES.map(({ name, price, emoji }) => (
            <button key={name} type="button" className="kv-tile">
              <span className="kv-tile-photo grid place-items-center bg-sunk text-5xl">
                {emoji}
              </span>
              <span className="grid flex-1 content-between gap-1 p-3">
                <span className="font-semibold leading-tight">{name}</span>
                <span className="text-muted">{price}</span>
              </span>
            </button>
          ))}
        </div>
      </div>
      <div className="kv-floor grid grid-cols-3 gap-4 p-6 sm:grid-cols-6">
        {TONES.slice(0, 6).map(({ tone, says }, index) => (
          <button
            key={tone}
            type="button"
            className={`btn aspect-square flex-col ${tone}`}
            aria-label={`Table ${index + 1}: ${says}`}
          >
            <strong className="text-2xl">{index + 1}</strong>
            <span className="text-sm">{says}</span>
          </button>
        ))}
      </div>
    </section>
  );
}

/**
 * The id is the React key, the name by which a row is unfolded, and text on show. Collection also
 * writes "K-1042" out by hand, so that id has to be changed in both places.
 */
const ORDERS = [
  { id: "K-1042", place: "Table 4", items: "2 × Masala dosa, 1 × Filter coffee" },
  { id: "K-1043", place: "Takeaway", items: "1 × Paneer tikka" },
];

/**
 * Brings together the widgets for long lists. View mode, sections and rows each have a hook of
 * their own, so folding a section does not touch which rows are marked as expanded.
 */
function Collection() {
  // The hook and the toggle below are given the same key and should keep it in common. Only
  // "cards" chooses the grid; any other mode draws the list.
  const [mode, setMode] = useViewMode("kds-tickets");
  // These names must be the ones that the sections are drawn from further down, because `isOpen`
  // and `toggle` are asked with them.
  const groups = useCollapsibleGroups(["kitchen", "bar"]);
  // Rows are asked for by order id, so what stands here has to be spelt as in `ORDERS`.
  const rows = useRowExpansion(["K-1042"]);
  // The filter is only a sample: its count is fixed at 1 and its checkbox hides no ticket. The bar
  // passes a count of 0, which still draws a chip, while the kitchen counts its orders and shows
  // 2. The rows give no `amount`, so they take the simpler layout with the button and the arrow
  // together at the end, and they can unfold because `items` is passed as their children.
  return (
    <section className="grid gap-3">
      <header className="kv-page-header">
        <h2 className="kv-section-title">Tickets</h2>
        <div className="flex flex-wrap items-center gap-3">
          <FilterDisclosure label="Filters" activeCount={1} summary="Only late ones">
            <label className="flex min-h-11 items-center gap-2">
              <input type="checkbox" className="checkbox" defaultChecked /> Only late ones
            </label>
          </FilterDisclosure>
          <ExpandCollapseAllButtons
            allExpanded={groups.allExpanded}
            allCollapsed={groups.allCollapsed}
            onExpandAll={groups.expandAll}
            onCollapseAll={groups.collapseAll}
          />
          <ViewModeToggle value={mode} onChange={setMode} preferenceKey="kds-tickets" />
        </div>
      </header>
      {["kitchen", "bar"].map((station) => (
        <CollapsibleSection
          key={station}
          title={station === "bar" ? "Bar" : "Kitchen"}
          subtitle="Oldest first"
          count={station === "bar" ? 0 : ORDERS.length}
          accentColor={station === "bar" ? "#9333ea" : "#059669"}
          open={groups.isOpen(station)}
          onToggle={() => groups.toggle(station)}
        >
          {station === "bar" ? (
            <p className="text-muted">Nothing to pour</p>
          ) : (
            <div className={mode === "cards" ? "grid gap-2 sm:grid-cols-2" : "kv-list"}>
              {ORDERS.map(({ id, place, items }) => (
                <ExpandableListRow
                  key={id}
                  summary={
                    <>
                      <strong>{place}</strong> <span className="text-muted">{id}</span>
                    </>
                  }
                  actions={
                    <button type="button" className="btn btn-success btn-sm">
                      Ready
                    </button>
                  }
                  open={rows.isExpanded(id)}
                  onToggle={() => rows.toggleRow(id)}
                >
                  {items}
                </ExpandableListRow>
              ))}
            </div>
          )}
        </CollapsibleSection>
      ))}
    </section>
  );
}

/**
 * Previews a restaurant's branding inside the staff's page, with dark cards and light text to show
 * a look far from the defaults.
 */
function GuestMenu() {
  // These go straight to `menuThemeVariables` without passing through `readRestaurantBranding`, so
  // nothing checks or normalises them: they must be valid hex colours as written.
  const colours = {
    menu_bg: "#3b1d14",
    menu_card: "#4e2a1e",
    menu_text: "#ffeeda",
    accent: "#f9da73",
  };
  // The variables are set on this section's own style, and CSS hands them down only to what is
  // inside it. The panels around it keep the colours chosen at the top of the page.
  return (
    <section className="kv-menu grid gap-4 rounded-2xl p-4" style={menuThemeVariables(colours)}>
      <h2 className="kv-section-title">A guest's menu</h2>
      <div className="card flex items-center gap-3">
        <span className="text-4xl">🥞</span>
        <span className="grid flex-1">
          <strong>Masala dosa</strong>
          <span className="text-muted">Crisp, with potato and chutneys</span>
        </span>
        <button type="button" className="btn btn-primary">
          Add
        </button>
      </div>
      <div className="kv-menu-soft rounded-xl p-3">Table 12 · you can order from here</div>
      <div className="flex items-center justify-between">
        <button type="button" className="kv-menu-link min-h-11">
          Call a waiter
        </button>
        <button type="button" className="btn kv-menu-btn">
          View order ₹180.00
        </button>
      </div>
    </section>
  );
}

/**
 * Reads the names from `ICON_PATHS` itself, so an icon added there appears here without any
 * change.
 */
function Icons() {
  // The icons get no label and are therefore skipped by screen readers; the name printed below
  // each one is read in its place.
  return (
    <Panel title="Icons">
      <div className="grid grid-cols-[repeat(auto-fill,minmax(5.5rem,1fr))] gap-3">
        {Object.keys(ICON_PATHS).map((name) => (
          <div key={name} className="grid justify-items-center gap-1 text-muted text-sm">
            <Icon name={name} size={28} className="text-ink" /> {name}
          </div>
        ))}
      </div>
    </Panel>
  );
}
