/*
 * Lists the restaurants it is given, as expandable rows or as cards, and lets the user configure
 * one, switch the session to it or start a new one. The restaurants and the active id come from
 * the parent, and each action goes back to it through a callback; nothing is changed here. The
 * table, menu, staff and station counts come from a separate query and are matched to restaurants
 * by id, so the page can be drawn before they arrive. Both layouts share the icon, active mark,
 * switch button and figures prepared for each restaurant.
 */
import { useQuery } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { Icon } from "../../core/ui/Icon";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { shortZoneName } from "../../core/venue-time";

type Props = {
  restaurants: readonly Restaurant[];
  /**
   * Decides which venue gets the ring and the Active chip, and which one has no switch button.
   */
  activeId: string;
  onOpenSettings: (id: string) => void;
  onSwitch: (restaurant: Restaurant) => void;
  onCreate: () => void;
  onClose: () => void;
};
/**
 * The names follow the columns of the stats result, since a found row is handed back as it is.
 */
type Counts = { tables: number; menu_items: number; team: number; stations: number };

/**
 * Stands in for a venue that has no stats row, so the figures can be drawn without null checks. It
 * is one shared object and must not be mutated.
 */
const NONE: Counts = { tables: 0, menu_items: 0, team: 0, stations: 0 };
/**
 * Both the view mode hook and its toggle receive this key; they have to agree on it to refer to
 * the same preference.
 */
const VIEW_KEY = "settings-venues";

/**
 * Fetches the stats for the whole page in one request and returns a lookup by restaurant id, which
 * spares a query per row or card.
 */
function useVenueCounts() {
  const { data = [] } = useQuery({
    queryKey: ["restaurant_card_stats"],
    // Without throwOnError a database error would come back as an ordinary result, and the query
    // would count as successful.
    queryFn: async () => (await supabase.rpc("restaurant_card_stats").throwOnError()).data,
  });
  // Before the data arrives the list is empty, so each venue shows zeros until then.
  return (id: string): Counts => data.find(({ restaurant_id }) => restaurant_id === id) ?? NONE;
}

/**
 * The order of the tests matters: a franchise_company is Corporate HQ even if it has a parent.
 * Otherwise either the franchisee type or a parent id is enough for Franchise Outlet, so a venue
 * of another type with a parent still counts as one.
 */
function kindOf({ account_type, parent_franchise_id }: Restaurant): string {
  if (account_type === "franchise_company") return "Corporate HQ";
  return account_type === "franchisee" || parent_franchise_id ? "Franchise Outlet" : "Restaurant";
}

/**
 * A rate of 5 with tax included in prices gives "Tax 5% (incl.)"; with tax added on top it ends in
 * "(excl.)".
 */
const taxOf = ({ default_tax_rate, price_includes_tax }: Restaurant) =>
  `Tax ${default_tax_rate}% ${price_includes_tax ? "(incl.)" : "(excl.)"}`;
/**
 * Keeps the full zone identifier beside the short name, as short names can be ambiguous between
 * regions.
 */
const zoneOf = ({ timezone }: Restaurant) => `${timezone} (${shortZoneName(timezone)})`;

export function VenuesOverview(props: Props) {
  const { restaurants, activeId, onOpenSettings, onSwitch, onCreate, onClose } = props;
  const countsOf = useVenueCounts();
  const [mode, setMode] = useViewMode(VIEW_KEY);
  // Only the list layout uses this, but hooks must run in the same order on each render, so it
  // cannot move into that branch.
  const { isExpanded, toggleRow } = useRowExpansion();

  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <header className="mb-4 flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h1 className="flex flex-wrap items-center gap-2 font-extrabold text-2xl">
            Restaurants & Locations
            <span className="chip tone-primary">
              {restaurants.length} {restaurants.length === 1 ? "venue" : "venues"}
            </span>
          </h1>
          <p className="text-muted text-sm">
            Choose which venue to configure or switch your active session.
          </p>
        </div>
        <ViewModeToggle value={mode} onChange={setMode} preferenceKey={VIEW_KEY} label="Venues" />
        <button type="button" className="btn" onClick={onClose}>
          Back to Settings Centre
        </button>
        <button type="button" className="btn btn-primary" onClick={onCreate}>
          <Icon name="plus" size={18} /> New Restaurant
        </button>
      </header>

      <div className={mode === "list" ? "kv-list" : "grid gap-4 md:grid-cols-2 xl:grid-cols-3"}>
        {restaurants.map((restaurant) => {
          const { id, name, legal_name, currency, address } = restaurant;
          const isActive = id === activeId;
          const isHeadOffice = restaurant.account_type === "franchise_company";
          const icon = <Icon name={isHeadOffice ? "hq" : "home"} className="shrink-0" />;
          // For any other venue this is false, which React renders as nothing.
          const active = isActive && <span className="chip tone-success">Active</span>;
          // The active venue gets no switch button, as there would be nothing to switch to. The
          // callback receives the whole restaurant, while opening settings passes just the id.
          const switchButton = !isActive && (
            <button type="button" className="btn btn-sm" onClick={() => onSwitch(restaurant)}>
              Switch session
            </button>
          );
          const figures = <Figures {...countsOf(id)} />;
          // Rows keep the legal name, tax, address and figures folded away until opened. Expansion
          // is tracked by id, so it follows a restaurant if the order changes.
          if (mode === "list") {
            return (
              <ExpandableListRow
                key={id}
                open={isExpanded(id)}
                onToggle={() => toggleRow(id)}
                toggleLabel={`Toggle metrics for ${name}`}
                className={isActive ? "ring-2 ring-brand-600 ring-inset" : ""}
                summary={
                  <Summary icon={icon} name={name}>
                    <span className="chip tone-neutral">{kindOf(restaurant)}</span>
                    {active}
                    <span className="text-muted text-sm">
                      {currency} · {zoneOf(restaurant)}
                    </span>
                  </Summary>
                }
                actions={
                  <>
                    {switchButton}
                    <button type="button" className="btn btn-sm" onClick={() => onOpenSettings(id)}>
                      Open Settings
                    </button>
                  </>
                }
              >
                <div className="grid gap-3">
                  <p className="flex flex-wrap gap-2">
                    {legal_name && <span className="chip tone-neutral">Legal: {legal_name}</span>}
                    <span className="chip tone-neutral">{taxOf(restaurant)}</span>
                    {address && <span className="text-muted text-sm">{address}</span>}
                  </p>
                  {figures}
                </div>
              </ExpandableListRow>
            );
          }
          // Cards have no folded part and show the figures at once. The subtitle prefers the legal
          // name and falls back to Corporate HQ or Venue, without the outlet distinction that
          // kindOf makes for rows.
          return (
            <article
              key={id}
              className={`card grid content-start gap-3 p-4 ${isActive ? "ring-2 ring-brand-600" : ""}`}
            >
              <Summary icon={icon} name={name}>
                {active}
                <span className="text-muted text-sm">
                  {legal_name || (isHeadOffice ? "Corporate HQ" : "Venue")} · {currency}
                </span>
              </Summary>
              <p className="flex flex-wrap gap-2">
                <span className="chip tone-neutral">{zoneOf(restaurant)}</span>
                <span className="chip tone-neutral">{taxOf(restaurant)}</span>
              </p>
              {figures}
              <div className="flex flex-wrap gap-2">
                {switchButton}
                <button type="button" className="btn btn-sm" onClick={() => onOpenSettings(id)}>
                  Configure
                </button>
              </div>
            </article>
          );
        })}
      </div>
    </div>
  );
}

/**
 * Built from spans rather than block elements, so it remains valid markup inside inline containers
 * such as a button.
 */
function Summary({ icon, name, children }: { icon: ReactNode; name: string; children: ReactNode }) {
  return (
    <span className="flex items-center gap-3">
      {icon}
      <span className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1">
        <strong>{name}</strong>
        {children}
      </span>
    </span>
  );
}

function Figures({ tables, menu_items, team, stations }: Counts) {
  // The keys serve as both visible labels and React keys, and their order here is the order on
  // screen. A fifth entry would wrap, since the grid has four columns.
  const figures = { Tables: tables, Menu: menu_items, Staff: team, Stations: stations };
  return (
    <dl className="grid grid-cols-4 gap-2 text-center">
      {Object.entries(figures).map(([label, count]) => (
        <div key={label} className="rounded-lg bg-sunk p-2">
          <dd className="font-extrabold text-lg">{count}</dd>
          <dt className="text-muted text-xs">{label}</dt>
        </div>
      ))}
    </dl>
  );
}
