/*
 * Chooses what a restaurant gets here: the account card outside a chain, otherwise the head
 * office's console or an outlet's portal. ConsoleOf loads the inputs and keeps the open tab in the
 * address's query instead of in component state. For a head office, the query is parsed into a
 * place, and HeadOffice draws the parts that HQ_VIEWS lists for it. A tab click calls `go`, which
 * rewrites the query, and the next render follows from that.
 */
import { useSearchParams } from "react-router";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { hasBeenInChain } from "../../core/session/hq-policy";
import { ErrorState } from "../../core/ui/ErrorState";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { Tabs } from "../../core/ui/Tabs";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { FranchiseAccountCard } from "../account/FranchiseAccountCard";
import { type FranchiseSection, parseFranchiseTab } from "../console-location";
import { isFranchiseOutlet, isHeadOffice } from "./data";
import type { HqInputs, OutletInputs } from "./inputs";
import { HQ_VIEWS, OUTLET_TAB_PARTS, readable } from "./sections";
import { UnreadNote } from "./unread";
import { useConsoleInputs } from "./use-console";

/**
 * `satisfies` checks each id against FranchiseSection, and `as const` keeps the ids literal. A
 * section left out here would still compile, but it would have no tab.
 */
export const HQ_CONSOLE_TABS = [
  { id: "health", label: "Business Health", icon: "health" },
  { id: "outlets", label: "Outlets", icon: "hq" },
  { id: "menu", label: "Menu & Products", icon: "menu" },
  { id: "supplies", label: "Supplies", icon: "supplies" },
  { id: "standards", label: "Training & Standards", icon: "standards" },
  { id: "finance", label: "Finance", icon: "finance" },
  { id: "growth", label: "Growth", icon: "growth" },
] as const satisfies readonly { id: FranchiseSection; label: string; icon: string }[];

const OutletBrandPortal = lazyScreen(
  () => import("../portal/OutletBrandPortal"),
  "OutletBrandPortal",
);

const FormerStatements = lazyScreen(() => import("../portal/FormerStatements"), "FormerStatements");

/** The head office's console, an outlet's portal, or the way to become a head office. */
export function FranchiseConsoleScreen() {
  const { restaurant } = useApp();
  if (!restaurant) return null;
  const isHq = isHeadOffice(restaurant);
  if (!isHq && !isFranchiseOutlet(restaurant)) {
    return (
      <div className="scroll-y h-full p-4 lg:p-6">
        <div className="mx-auto max-w-3xl">
          <FranchiseAccountCard restaurant={restaurant} />
          {hasBeenInChain(restaurant) && (
            <FormerStatements key={restaurant.id} restaurant={restaurant} />
          )}
        </div>
      </div>
    );
  }
  // The key remounts the console when the restaurant changes, so no component state carries over
  // from one restaurant to the next.
  return <ConsoleOf key={restaurant.id} restaurant={restaurant} isHq={isHq} />;
}

function ConsoleOf({ restaurant, isHq }: { restaurant: Restaurant; isHq: boolean }) {
  const { restaurants, setRestaurantId } = useApp();
  const [query, setQuery] = useSearchParams();
  const { inputs, error, onRefresh } = useConsoleInputs(restaurant);
  const tab = query.get("tab") ?? "";
  // The object replaces the whole query: other parameters are dropped, and so is an old `sub` when
  // none is given. With `replace`, tab changes add no entries to the browser history.
  const go = (id: string, sub?: string) =>
    setQuery(sub ? { tab: id, sub } : { tab: id }, { replace: true });

  // This test has to come before the next one, or a failed first load would look like endless
  // loading. Once there are inputs, an error no longer takes over the screen.
  if (!inputs && error) {
    return (
      <div className="p-6">
        <ErrorState error={error} onRetry={onRefresh} />
      </div>
    );
  }
  if (!inputs) {
    const title = isHq ? "Corporate Franchise HQ Console" : "Brand HQ Portal";
    return <p className="p-6 text-muted">{`Loading ${title}…`}</p>;
  }
  if (isHq) {
    return (
      <HeadOffice
        {...inputs}
        mode="hq"
        hq={restaurant}
        accessibleRestaurantIds={new Set(restaurants.map(({ id }) => id))}
        onSwitchRestaurant={setRestaurantId}
        onJumpTab={go}
        place={parseFranchiseTab(tab, query.get("sub"))}
        go={go}
      />
    );
  }
  // An outlet's tab does not go through parseFranchiseTab: it must match a key exactly, case
  // included, and anything else opens "supply".
  const activeTab = Object.hasOwn(OUTLET_TAB_PARTS, tab) ? tab : "supply";
  // The spread has to come first: `loadOutlet` leaves `outlets` empty, and the entry below puts
  // the outlet itself there.
  const portal: OutletInputs = {
    ...inputs,
    mode: "outlet",
    outlet: restaurant,
    outlets: [restaurant],
    activeTab,
    onTabChange: go,
  };
  return (
    <div className="scroll-y grid h-full auto-rows-max grid-cols-1 content-start gap-4 p-4 lg:p-6">
      {inputs.hasFailed && <UnreadNote onRetry={onRefresh} />}
      <OutletBrandPortal {...portal} />
    </div>
  );
}

type HeadOfficeProps = HqInputs & {
  place: ReturnType<typeof parseFranchiseTab>;
  go: (tab: string, sub?: string) => void;
};

function HeadOffice({ place, go, ...inputs }: HeadOfficeProps) {
  const { hq, outlets, sops, courses, viewMode, onViewModeChange } = inputs;
  const { section, sub } = place;
  const count = outlets.length;
  // Health, finance and growth have one view each and no entry here, so `views` can be undefined
  // although the cast on `section` hides that from the compiler; the `views &&` test below must
  // stay. The first tab of each list must also be the section's default in PLACES. Choosing
  // "audits" calls go("standards") without a sub, and parseFranchiseTab turns that back into
  // standards/audits. With another tab first, a click on it would open the wrong view.
  const views = {
    outlets: {
      label: "Outlets views",
      tabs: [
        { id: "outlets", icon: "hq", label: `Outlets & Contracts (${count})` },
        { id: "policies", icon: "shield", label: "Chain Rules & Overrides" },
      ],
    },
    menu: {
      label: "Menu and products views",
      tabs: [
        { id: "menu", icon: "menu", label: "Master Menu & Pilots" },
        { id: "marketing", icon: "marketing", label: "Promotions & Loyalty" },
      ],
    },
    supplies: {
      label: "Supplies views",
      tabs: [
        { id: "supply", icon: "supplies", label: "Commissary, BOMs & Recalls" },
        { id: "equipment", icon: "settings", label: "Equipment & AMC" },
      ],
    },
    standards: {
      label: "Training and standards views",
      tabs: [
        { id: "audits", icon: "standards", label: "Audits, CAPA & Reviews" },
        { id: "sops", icon: "receipt", label: `SOP Manuals (${sops.length})` },
        { id: "academy", icon: "academy", label: `Academy Courses (${courses.length})` },
      ],
    },
  }[section as "outlets"];

  // The parts are looked up by section and sub together, as in "standards/sops". Both are in each
  // part's key as well, so a change of view mounts new parts instead of passing one view's state
  // to the part at the same position in the next.
  return (
    <div className="scroll-y grid h-full auto-rows-max grid-cols-1 content-start gap-4 p-4 lg:p-6">
      <header className="kv-page-header">
        <div className="min-w-0">
          <p className="hidden items-center gap-2 text-muted text-sm md:flex">
            <span className="badge" translate="no">
              {hq.franchise_code || "BRAND-HQ"}
            </span>
            {count === 1 ? "Franchise HQ · 1 Outlet" : `Franchise HQ · ${count} Outlets`}
          </p>
          <h1 className="truncate" translate="no">
            {hq.name}
          </h1>
        </div>
        <ViewModeToggle
          value={viewMode}
          onChange={onViewModeChange}
          preferenceKey="franchise-portal"
          label="Portal"
        />
      </header>
      {inputs.hasFailed && <UnreadNote onRetry={inputs.onRefresh} />}
      <Tabs
        label="Franchise HQ sections"
        tabs={HQ_CONSOLE_TABS}
        value={section}
        onChange={(id) => go(id)}
      />
      {views && (
        <Tabs
          label={views.label}
          tabs={views.tabs}
          value={sub}
          isSmall
          // A section's first view needs no name in the address.
          onChange={(id) => go(section, id === views.tabs[0]?.id ? undefined : id)}
        />
      )}
      {readable(HQ_VIEWS[`${section}/${sub}`], inputs).map((Part, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a view never change their order.
        <Part key={`${section} ${sub} ${index}`} {...inputs} />
      ))}
    </div>
  );
}
