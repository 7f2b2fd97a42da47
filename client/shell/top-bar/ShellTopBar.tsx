/*
 * Builds the bar at the top of the shell: whose restaurant this is, how fresh the data is, and the
 * buttons for the tools. The tool buttons come from SHELL_TOOLS, filtered by what the session may
 * be offered, and a press passes the tool's id to openTool; no dialog is held here. Much of the
 * bar is hidden by width through CSS alone, and the "Tools" button at the end leads to the menu
 * that has those things on narrow screens. Changing the restaurant from here goes through
 * leaveFor.
 */
import type { ComponentProps } from "react";
import { useSearchParams } from "react-router";
import { APP_ENV, storeAppEnv } from "../../core/backend/environments";
import { leaveFor } from "../../core/forms/discard-guard";
import { LanguageSelector } from "../../core/language/LanguageSelector";
import { useApp } from "../../core/session/app-context";
import { findWorkspace } from "../../core/session/workspaces";
import { Icon } from "../../core/ui/Icon";
import { OutletName } from "../../core/ui/OutletName";
import { useShell } from "../shell-context";
import { SHELL_TOOLS } from "../tools";
import { ConnectionStatusPill } from "./ConnectionStatusPill";
import { DemoModeChip } from "./DemoModeChip";
import { VenueClock } from "./VenueClock";
import { useFocusedWorkspace } from "./WorkspaceBanner";

export function ShellTopBar() {
  const app = useApp();
  const { layout, openTool } = useShell();
  const { restaurant, switchedUser, theme } = app;
  // May be undefined; the workspace button then falls back to general words and the layout icon.
  const workspace = findWorkspace(app.workspace);
  // Before the restaurant's name or the line about the layout has no room in the bar, the tools do without words.
  const toolWords = useFocusedWorkspace() ? "@min-[112rem]:inline" : "@min-[93rem]:inline";
  // Any theme other than "dark" leads to "dark", so the button alternates between two values
  // whatever it starts from.
  const nextTheme = theme === "dark" ? "light" : "dark";
  // A tool without isOffered gives undefined, which ?? turns into true, while a plain false stays
  // false. So with no restaurant "chat" drops out and "palette", which has no condition, remains.
  const tools = SHELL_TOOLS.filter(({ isOffered }) => isOffered?.(app) ?? true);

  // The tools are walked twice because their buttons stand in two places: leading ones before the
  // language selector and visible at every width, the others after the workspace button and from
  // xl upwards. A tool without a bar entry, such as "customize-nav", gets no button in either
  // pass. The button of a switched-in colleague opens the PIN dialog and doesn't revert by itself.
  return (
    <header className="flex min-w-0 flex-[9999_1_auto] items-center gap-1 px-2 py-1 sm:gap-1.5 sm:px-3">
      {layout.dock !== "floating" && !layout.isSidebarVisible && (
        <BarButton
          className="hidden md:inline-flex"
          aria-label="Show sidebar menu"
          title="Show sidebar menu"
          onClick={layout.toggleSidebar}
        >
          <Icon name="more" />
          <span className="hidden lg:inline">Menu</span>
        </BarButton>
      )}
      <Identity />
      <div className="hidden items-center gap-3 ps-1 xl:flex">
        {app.isPlatformAdmin ? <EnvironmentSwitch /> : <DemoModeChip />}
        <ConnectionStatusPill />
        {restaurant && <VenueClock tz={restaurant.timezone} />}
      </div>

      <div className="flex-1" />
      {switchedUser && (
        <button
          type="button"
          className="btn btn-primary btn-sm min-h-11 px-3"
          title={`Switched into ${switchedUser.full_name} (${switchedUser.role}). Click to revert.`}
          onClick={() => openTool("pin-switch")}
        >
          <Icon name="undo" size={18} label="Back to the signed-in account" />
          <span className="hidden sm:inline">{switchedUser.full_name?.split(" ")[0]}</span>
        </button>
      )}
      {tools.map(
        ({ id, icon, bar, shortcut }) =>
          bar?.leading && (
            <BarButton
              key={id}
              aria-label={bar.name}
              aria-keyshortcuts={shortcut && `Control+${shortcut.toUpperCase()}`}
              title={bar.hint}
              onClick={() => openTool(id)}
            >
              <Icon name={icon} />
              <span className="hidden sm:inline">{bar.label}</span>
              {shortcut && (
                <kbd
                  aria-hidden
                  data-keys={`Ctrl ${shortcut.toUpperCase()}`}
                  className="kv-onbar-muted hidden text-xs before:content-[attr(data-keys)] xl:inline"
                />
              )}
            </BarButton>
          ),
      )}
      <LanguageSelector className="hidden sm:flex" />
      {app.availableWorkspaces.length > 1 && (
        <BarButton
          className={`hidden md:inline-flex ${app.workspace === "all" ? "" : "bg-current/15"}`}
          aria-label={`Workspace view: ${workspace?.label ?? "All functions"}`}
          title="Switch workspace layout (permissions never change)"
          onClick={() => openTool("workspace")}
        >
          <Icon name={workspace?.icon ?? "layout"} />
          {/* At this width the clock stands in the bar, too, and the restaurant's name needs the room. */}
          <span className="xl:hidden 2xl:inline">{workspace?.shortLabel ?? "Workspace"}</span>
        </BarButton>
      )}
      {tools.map(
        ({ id, icon, bar }) =>
          bar &&
          !bar.leading && (
            <BarButton
              key={id}
              className="hidden xl:inline-flex"
              aria-label={bar.name}
              title={bar.hint}
              onClick={() => openTool(id)}
            >
              <Icon name={icon} />
              <span className={`hidden ${toolWords}`}>{bar.label}</span>
            </BarButton>
          ),
      )}
      <BarButton
        className="hidden xl:inline-flex"
        aria-label={`Switch to ${nextTheme} mode`}
        title={`Switch to ${nextTheme} mode`}
        onClick={() => app.setTheme(nextTheme)}
      >
        <Icon name={theme === "dark" ? "sun" : "moon"} />
      </BarButton>
      <BarButton
        aria-label="Open terminal tools and account menu"
        title="Tools & account"
        onClick={() => openTool("menu")}
      >
        <Icon name="person" />
        <span>Tools</span>
      </BarButton>
    </header>
  );
}

/**
 * Picks one of three forms: the console title for a platform admin outside support mode, a
 * selector for several restaurants, or a plain heading for one or none.
 */
function Identity() {
  const { restaurant, restaurants, setRestaurantId, isPlatformAdmin, supportModeRestaurantId } =
    useApp();
  const [query, setQuery] = useSearchParams();
  // Touches the address only if it names a restaurant already. The object passed to setQuery
  // becomes the whole query, so other parameters go, and replace keeps the change out of the
  // history: the Back button doesn't lead to the former restaurant's address.
  const choose = (id: string) => {
    // The settings follow a restaurant that their address names, and would go on changing the one before.
    if (query.has("restaurant")) setQuery({ restaurant: id }, { replace: true });
    setRestaurantId(id);
  };
  const heading = "flex min-w-0 items-center overflow-hidden gap-2 px-1 font-bold";
  // Has to come before the count of restaurants, or an admin who also belongs to several would see
  // the selector instead. In support mode the admin falls through to the forms that show a
  // restaurant.
  if (isPlatformAdmin && !supportModeRestaurantId) {
    return (
      <h1 className={`${heading} kv-onbar`}>
        <Icon name="shield" /> <span className="truncate">Platform Console</span>
      </h1>
    );
  }
  // The select is controlled by the session's restaurant, so it goes on showing the present one
  // until setRestaurantId has taken effect. That matters because leaveFor decides when the choice
  // is carried out. The empty option exists just as long as no restaurant is chosen, to match the
  // value "".
  if (restaurants.length > 1) {
    return (
      <select
        className="focus-ring min-h-11 min-w-0 max-w-64 shrink truncate rounded-lg bg-transparent px-1 font-bold [field-sizing:content] hover:bg-current/10 [&>option]:bg-surface [&>option]:text-ink"
        aria-label="Restaurant selector"
        value={restaurant?.id ?? ""}
        onChange={({ target: { value } }) => leaveFor(() => choose(value))}
      >
        {!restaurant && <option value="">Choose a restaurant</option>}
        {restaurants.map(({ id, name }) => (
          <option key={id} value={id}>
            {name}
          </option>
        ))}
      </select>
    );
  }
  // With no restaurant the heading falls back to the product's name and the market icon.
  return (
    <h1 className={`${heading} kv-onbar`}>
      <Icon name={restaurant ? "home" : "market"} />
      <OutletName name={restaurant?.name ?? "Dizodad"} />
    </h1>
  );
}

/**
 * The const assertion keeps each env a literal type, so it can be compared with APP_ENV and passed
 * to storeAppEnv without a cast. The tone colours just the pressed button.
 */
const ENVIRONMENTS = [
  { env: "live", label: "Live", tone: "tone-success-solid" },
  { env: "demo", label: "Demo", tone: "tone-loyalty-solid" },
] as const;

/** For platform admins: which back end this browser talks to. */
function EnvironmentSwitch() {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label="Back end" className="flex rounded-lg bg-current/10 p-0.5">
      {ENVIRONMENTS.map(({ env, label, tone }) => {
        const isCurrent = env === APP_ENV;
        return (
          <button
            key={env}
            type="button"
            aria-pressed={isCurrent}
            className={`focus-ring min-h-[calc(var(--kv-tap)-0.25rem)] rounded-md px-2.5 font-bold text-sm ${isCurrent ? tone : ""}`}
            onClick={() => {
              // Pressing the current back end does nothing; a reload would throw away unsaved
              // input for no change.
              if (isCurrent) return;
              // The choice must be stored before the reload, which starts the app afresh. The
              // reload also drops whatever the page holds in memory from the back end it was
              // using.
              storeAppEnv(env);
              window.location.reload();
            }}
          >
            {label}
          </button>
        );
      })}
    </div>
  );
}

/**
 * A className from the caller replaces the default "inline-flex" instead of adding to it. Callers
 * that pass one therefore have to bring a display class themselves, as "hidden xl:inline-flex"
 * does; with a colour alone the icon and the word would lose their flex layout. It is taken out of
 * the props so that the spread can't overwrite the joined class list.
 */
function BarButton({ className = "inline-flex", ...props }: ComponentProps<"button">) {
  return (
    <button
      type="button"
      className={`focus-ring min-h-11 min-w-11 shrink-0 items-center justify-center gap-2 whitespace-nowrap rounded-lg px-2.5 font-semibold text-[0.9375rem] hover:bg-current/10 ${className}`}
      {...props}
    />
  );
}
