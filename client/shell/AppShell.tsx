/*
 * Lays out the staff app around the routed screen and covers it with a lock screen when the
 * terminal is locked. AppShell decides on the lock and keeps Frame inside an Activity, which when
 * hidden preserves state but tears down effects. Workers and toasts stand outside it and carry on
 * during a lock. Frame gathers navigation, layout and tool dialogs, shares them through two
 * contexts, and places the sidebar, bars and notices according to the dock setting.
 */
import { Activity, createElement, type ReactNode } from "react";
import { Outlet } from "react-router";
import { useRealtimeSync } from "../core/backend/realtime-sync";
import { useApp } from "../core/session/app-context";
import { type Tools, ToolsContext } from "../core/tools";
import { ToastBanner } from "../core/ui/ToastBanner";
import { useTerminalRestaurant } from "../guest";
import { DockedNavSidebar } from "./navigation/DockedNavSidebar";
import { FloatingNavigation } from "./navigation/FloatingNavigation";
import { MobileNavigation } from "./navigation/MobileNavigation";
import { useNavLayout } from "./navigation/use-nav-layout";
import { useNavigation } from "./navigation/use-navigation";
import { ShellContext } from "./shell-context";
import { FRAME_GATES, NOTICES, SCREEN_GATES, WORKERS } from "./slots";
import { useSupportTrail } from "./support/use-support-trail";
import { ToolDialogs, useToolDialogs } from "./ToolDialogs";
import { TerminalLockScreen } from "./terminal/TerminalLockScreen";
import { ContextBanners } from "./top-bar/ContextBanners";
import { ShellTopBar } from "./top-bar/ShellTopBar";
import { WorkspaceBanner } from "./top-bar/WorkspaceBanner";
import { useNewVersion } from "./use-new-version";

/** What stands around every staff screen. */
export function AppShell() {
  const { appMode, session, restaurant, isTerminalLocked } = useApp();
  const isForGuests = useTerminalRestaurant(appMode) !== null;
  // These hooks are called above the Activity, so hiding the frame does not stop them. The id is
  // undefined until a restaurant is known.
  useRealtimeSync(restaurant?.id);
  useSupportTrail();
  useNewVersion();
  // For the server an order terminal is a locked one: guests stand there.
  const isLocked = isTerminalLocked && Boolean(session) && !isForGuests;

  // Behind the lock the screens keep what was typed, but nothing there runs, listens or opens.
  return (
    <>
      <Activity mode={isLocked ? "hidden" : "visible"}>{within(FRAME_GATES, <Frame />)}</Activity>
      {isLocked && <TerminalLockScreen />}
      {allOf(WORKERS)}
      <ToastBanner />
    </>
  );
}

function Frame() {
  const { switchedUser } = useApp();
  const navigation = useNavigation();
  const layout = useNavLayout();
  // Called inside Frame on purpose of its effects: the keyboard shortcuts it registers go silent
  // while the frame is hidden.
  const dialogs = useToolDialogs();
  const isFloating = layout.dock === "floating";
  const tools: Tools = {
    openTool: dialogs.openTool,
    // Tells whether an address belongs to an entry of the current navigation, ignoring query
    // strings on both sides.
    isReachable(to) {
      const withoutQuery = (address: string) => address.split("?")[0] ?? "";
      const path = withoutQuery(to);
      const leadsThere = (address: string) => {
        const entry = withoutQuery(address);
        // The added slash keeps neighbours apart: for the entry "/orders", "/orders/5" matches but
        // "/orders-old" does not.
        return path === entry || path.startsWith(`${entry}/`);
      };
      return navigation.navItems.some((entry) => leadsThere(entry.to));
    },
  };

  // Both contexts carry openTool and isReachable; the shell's adds navigation and layout, so a
  // component that needs just the tools can do with ToolsContext.
  return (
    <ToolsContext value={tools}>
      <ShellContext value={{ navigation, layout, ...tools }}>
        <div
          className={`kv-frame flex h-[calc(100dvh-env(safe-area-inset-top))] print:block print:h-auto ${layout.dock === "right" ? "flex-row-reverse" : ""}`}
        >
          {!isFloating && <DockedNavSidebar />}
          <div className="kv-frame-column flex min-w-0 flex-1 flex-col print:block">
            <ContextBanners />
            <div className="kv-topbar @container flex shrink-0 flex-row-reverse flex-wrap print:hidden">
              <WorkspaceBanner />
              <ShellTopBar />
            </div>
            {allOf(NOTICES)}
            <main className="kv-shell-main min-h-0 flex-1">{within(SCREEN_GATES, <Outlet />)}</main>
            {!isFloating && <MobileNavigation />}
          </div>
        </div>
        {isFloating && <FloatingNavigation />}
        {/* The next person doesn't find what was typed into them. */}
        <ToolDialogs key={switchedUser?.user_id} {...dialogs} />
      </ShellContext>
    </ToolsContext>
  );
}

/**
 * Wraps the content from the last gate inwards to the first outwards: gates A and B give A around
 * B around the content. The order in the list therefore decides which gate is asked first, and a
 * gate that doesn't render its children hides everything within.
 */
function within(gates: typeof SCREEN_GATES, content: ReactNode) {
  return gates.reduceRight((inner, Gate) => createElement(Gate, null, inner), content);
}

/** Some load after the screen, which doesn't wait for them. */
const allOf = (components: typeof NOTICES) =>
  Object.entries(components).map(([name, Component]) => <Component key={name} />);
