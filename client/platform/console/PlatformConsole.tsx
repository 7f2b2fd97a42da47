/*
 * Draws the operators' console around one tab, whose id comes from the address, so a reload opens
 * the same tab again. From that id follow the active section, its row of tabs, the hint and the
 * screen out of `TAB_SCREENS`. Section buttons, tabs and the screens themselves move on by writing
 * the address, and the render that follows picks everything anew. The count of pending payments
 * marks both a section and a tab. A strip on top tells which server is in use and offers the
 * other.
 */
import { useSearchParams } from "react-router";
import { deployment } from "../../core/backend/deployment";
import { APP_ENV } from "../../core/backend/environments";
import {
  PLATFORM_CONSOLE_SECTIONS,
  PLATFORM_CONSOLE_TABS,
  PLATFORM_CONSOLE_VIEW_KEY,
  type PlatformTabId,
  resolvePlatformTab,
} from "../../core/platform-tabs";
import { Icon } from "../../core/ui/Icon";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import { Tabs } from "../../core/ui/Tabs";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { usePendingPayments } from "../../shell";
import { switchEnvironment } from "../ProbeChip";
import { TAB_SCREENS } from "./tabs";

/** Where the platform's own operators work. */
export function PlatformConsole() {
  const [query, setQuery] = useSearchParams();
  // Held here and not in a screen, so the choice is the same for each tab and outlasts a change of
  // tab. The toggle below gets the same key.
  const [viewMode, setViewMode] = useViewMode(PLATFORM_CONSOLE_VIEW_KEY, "list");
  const pending = usePendingPayments();
  // The address can hold any text or no `tab` at all, so the id is resolved before it is used to
  // look up a section or a screen.
  const tabId = resolvePlatformTab(query.get("tab"));
  // The address names no section. It is found as the one whose `tabs` contain the current tab, so
  // a tab has to be listed in a section to be shown.
  const section = PLATFORM_CONSOLE_SECTIONS.find(({ tabs }) => tabs.some(({ id }) => id === tabId));
  const tab = PLATFORM_CONSOLE_TABS.find(({ id }) => id === tabId);
  // This return has to stay below the hooks, which React needs to run in the same order on each
  // render. It also lets TypeScript take `section` and `tab` as found from here on.
  if (!section || !tab) return null;

  // An object given to `setQuery` replaces the whole query. Going from `?tab=smtp&sub=database` to
  // `ads` leaves `?tab=ads`, so a `sub` isn't carried over to a screen it wasn't meant for.
  const open = (id: PlatformTabId) => setQuery({ tab: id });
  // Only the tab of incoming payments can have a badge. With 3 pending it gets 3; a count of 0 and
  // the `false` of other tabs both end as `undefined`.
  const waitingAt = (id: PlatformTabId) => (id === "incoming_payments" && pending) || undefined;
  // `TAB_SCREENS` is typed as a record over all tab ids, so a new id doesn't compile until it has
  // a screen.
  const Screen = TAB_SCREENS[tabId];

  return (
    <div className="scroll-y grid h-full auto-rows-max grid-cols-1 content-start">
      <EnvironmentStrip />
      <div className="mx-auto grid w-full max-w-[100rem] grid-cols-1 lying:gap-3 gap-4 p-4 lying:pt-3 lg:p-6">
        <nav
          aria-label="Platform admin areas"
          className="kv-pill-rail lg:grid! min-w-0 lg:grid-cols-5"
        >
          {PLATFORM_CONSOLE_SECTIONS.map(({ id, label, icon, description, tone, tabs }) => {
            // The section's button opens its first tab, even when another tab of the same section
            // is already open.
            const isActive = id === section.id;
            return (
              <button
                key={id}
                type="button"
                data-testid={`platform-section-${id}`}
                aria-current={isActive ? "true" : undefined}
                className={`card flex min-h-12 items-center gap-3 px-3 py-2 text-left ${isActive ? `${tone}-solid` : ""}`}
                onClick={() => open(tabs[0].id)}
              >
                <span
                  className={`grid size-9 shrink-0 place-items-center rounded-lg lg:max-xl:hidden ${isActive ? "bg-white/20" : tone}`}
                >
                  <Icon name={icon} size={20} />
                </span>
                <span className="min-w-0">
                  <span className="flex items-center gap-2 font-semibold">
                    {label}
                    {id === "money" && pending > 0 && (
                      <span className="chip tone-warning">{pending}</span>
                    )}
                  </span>
                  <span className={`hidden text-sm xl:block ${isActive ? "" : "text-muted"}`}>
                    {description}
                  </span>
                </span>
              </button>
            );
          })}
        </nav>
        <div className="flex min-w-0 flex-wrap items-center gap-x-4 gap-y-3">
          <Tabs
            label={`${section.label} pages`}
            className="max-xl:basis-full"
            value={tabId}
            onChange={open}
            tabs={section.tabs.map(({ id, label, icon }) => ({
              id,
              label,
              icon,
              badge: waitingAt(id),
              badgeTone: "tone-warning",
              testId: `platform-tab-${id}`,
            }))}
          />
          <p
            data-testid="platform-tab-hint"
            className="flex flex-1 basis-64 items-start gap-2 text-muted text-sm"
          >
            <Icon name="info" size={18} />
            {tab.hint}
          </p>
          {tab.supportsViewMode && (
            <ViewModeToggle
              value={viewMode}
              onChange={setViewMode}
              preferenceKey={PLATFORM_CONSOLE_VIEW_KEY}
              label="Platform"
            />
          )}
        </div>
        <ScreenBoundary key={tabId}>
          <Screen
            viewMode={viewMode}
            onSwitchTab={open}
            onNewClient={() => open("restaurants")}
            onOpenArchitecture={() => open("architecture")}
            onOpenDbSettings={() => setQuery({ tab: "smtp", sub: "database" })}
            embedded
          />
        </ScreenBoundary>
      </div>
    </div>
  );
}

/** Both servers look alike, and what is done on the wrong one is hard to undo. */
function EnvironmentStrip() {
  // Whatever isn't `live` is treated as demo, in the chip, the tooltip and the target of the
  // button alike.
  const isLive = APP_ENV === "live";
  const other = isLive ? "demo" : "live";
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 bg-slate-900 px-4 lying:py-0.5 py-2 text-slate-100 text-sm lg:px-6">
      <span className={`chip ${isLive ? "tone-success-solid" : "tone-loyalty-solid"}`}>
        {isLive ? "🟢 LIVE PRODUCTION SERVER" : "🧪 DEMO SANDBOX SERVER"}
      </span>
      {deployment.salesContact && (
        <span className="hidden sm:inline">
          👑 Platform Owner: <span translate="no">{deployment.salesContact}</span>
        </span>
      )}
      <button
        type="button"
        className="btn btn-sm ml-auto border-white/30 bg-white/10 text-white"
        title={
          isLive
            ? "Switch to Demo Database with sample records"
            : "Switch to Live Production Database"
        }
        onClick={() => switchEnvironment(other)}
      >
        {isLive ? "🧪 Switch to Demo Server" : "🟢 Switch to Live Server"}
      </button>
    </div>
  );
}
