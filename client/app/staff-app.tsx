/*
 * Decides which screen a staff browser shows, from the address, the session and the platform's
 * maintenance state. StaffApp puts AppProvider around AppRoutes, which reads the session through
 * useApp. AppRoutes is a chain of early returns, and their order carries the rules: entry pages,
 * old demo links, waiting, maintenance, staff screens, markets, and login for whatever is left.
 */
import { useEffect } from "react";
import { Navigate, useLocation } from "react-router";
import type { AppMode } from "../core/backend/app-mode";
import { loadAtStart } from "../core/part-files";
import { useApp } from "../core/session/app-context";
import { AppProvider } from "../core/session/app-provider";
import { usePlatformStatus } from "../core/session/platform-status";
import { LoadingPage } from "../core/ui/LoadingPage";
import { firstScreen } from "../core/ui/lazy-screen";
import { MaintenancePage } from "./MaintenancePage";
import { loadScreenAhead, MarketRoutes, StaffRoutes } from "./routes";

const LoginPage = firstScreen(() => import("../shell/entry/LoginPage"), "LoginPage");
const InstantDemoPage = firstScreen(
  () => import("../shell/entry/InstantDemoPage"),
  "InstantDemoPage",
);
const InternalDemoLoginPage = firstScreen(
  () => import("../shell/entry/InternalDemoLoginPage"),
  "InternalDemoLoginPage",
);

export function StaffApp({ appMode }: { appMode: AppMode }) {
  // The screen comes while the back end is asked who is signed in.
  useEffect(() => loadAtStart(() => loadScreenAhead(window.location.pathname)), []);
  return (
    <AppProvider appMode={appMode}>
      <AppRoutes />
    </AppProvider>
  );
}

/** Entry pages come first: they open before anybody knows who is signed in. */
function AppRoutes() {
  const { session, loading, isPlatformAdmin } = useApp();
  const maintenance = usePlatformStatus()?.maintenance;
  const { pathname, search } = useLocation();
  // Matches whole path segments: "/login" fits "/login" and "/login/x" but not "/loginx".
  const isAt = (path: string) => pathname === path || pathname.startsWith(`${path}/`);

  if (isAt("/internal-demo")) return <InternalDemoLoginPage />;
  if (isAt("/login")) return <LoginPage />;
  // Addresses that start with /demo are left out because demoEntryFor keeps autologin in its
  // result: /demo?autologin=x would redirect to itself without end.
  const demo = pathname.startsWith("/demo") ? null : demoEntryFor(search);
  if (demo) return <Navigate to={demo} replace />;
  if (isAt("/demo")) return <InstantDemoPage loadScreenAhead={loadScreenAhead} />;
  // Everything below depends on the session. Without this wait, somebody who is signed in would be
  // shown the login page until the answer arrives.
  if (loading) return <LoadingPage />;
  if (session && maintenance?.active && !isPlatformAdmin)
    return <MaintenancePage {...maintenance} />;
  if (session) return <StaffRoutes />;
  if (["/marketplace", "/daily-market", "/ad-market"].some(isAt)) return <MarketRoutes />;
  return <LoginPage />;
}

/** Older demo links carry their wish in the query of any path. */
export function demoEntryFor(search: string): string | null {
  // "?demo=true&table=4" gives "/demo?table=4", "?demo=true" alone gives "/demo", and "?demo=1"
  // gives null.
  const query = new URLSearchParams(search);
  if (query.get("demo") !== "true" && !query.get("autologin")) return null;
  query.delete("demo");
  return query.size ? `/demo?${query}` : "/demo";
}
