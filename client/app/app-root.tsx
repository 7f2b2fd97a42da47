import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { type ComponentType, useEffect, useSyncExternalStore } from "react";
import { matchPath, Navigate, useLocation } from "react-router";
import { type AppMode, getAppMode, subscribeAppMode } from "../core/backend/app-mode";
import { subscribeEnvironmentChange } from "../core/backend/environments";
import { readingsAreKnown } from "../core/backend/lost-answers";
import { DEMO_TABLE } from "../core/demo/session";
import { DevicePermissionBootstrap } from "../core/device/device-permissions";
import { DomAutoTranslator } from "../core/language/DomAutoTranslator";
import { LoadingPage } from "../core/ui/LoadingPage";
import { firstScreen } from "../core/ui/lazy-screen";
import { ScreenBoundary } from "../core/ui/ScreenBoundary";

/** One cache a mode, so that demo rows never show up in the real restaurant. */
export const QUERY_CLIENTS: Record<AppMode, QueryClient> = {
  live: createQueryClient(),
  "internal-demo": createQueryClient(),
  "public-demo": createQueryClient(),
};

/**
 * Guests' phones load their one page and nothing of the staff's, whether or not somebody is
 * signed in. A page gets the part of the path that its route names.
 */
const GUEST_PAGES: { path: string; page: ComponentType<{ token: string; slug: string }> }[] = [
  {
    path: "/t/:token",
    page: firstScreen(() => import("../guest/table/QrTableOrderingPage"), "QrTableOrderingPage"),
  },
  {
    path: "/order/:slug",
    page: firstScreen(() => import("../guest/store/OnlineStorePage"), "OnlineStorePage"),
  },
  ...["/valet/:token", "/v/:token"].map((path) => ({
    path,
    page: firstScreen(() => import("../guest/valet/ValetGuestPage"), "ValetGuestPage"),
  })),
  // The style kit at a glance, while developing.
  ...(import.meta.env.DEV
    ? [{ path: "/kit", page: firstScreen(() => import("../core/ui/KitPage"), "KitPage") }]
    : []),
];
const StaffApp = firstScreen(() => import("./staff-app"), "StaffApp");

export function AppRoot() {
  const location = useLocation();
  const mode = useSyncExternalStore(subscribeAppMode, () => getAppMode(location));

  useEffect(() => {
    if (mode !== "public-demo") return;
    const stopWatching = watchDemoEnd();
    return () => {
      stopWatching();
      QUERY_CLIENTS["public-demo"].clear();
    };
  }, [mode]);
  useEffect(
    () =>
      subscribeEnvironmentChange((env) => {
        QUERY_CLIENTS[env === "live" ? "live" : "internal-demo"].invalidateQueries();
      }),
    [],
  );

  // The key rebuilds everything below when the mode changes: no screen carries its state over.
  return (
    <QueryClientProvider key={mode} client={QUERY_CLIENTS[mode]}>
      <ScreenBoundary loading={<LoadingPage />}>
        <Surface mode={mode} />
      </ScreenBoundary>
      <DomAutoTranslator />
      <DevicePermissionBootstrap />
    </QueryClientProvider>
  );
}

function Surface({ mode }: { mode: AppMode }) {
  const { pathname, search } = useLocation();
  if (pathname === `/t/${DEMO_TABLE.code}`) {
    return <Navigate to={`/t/${DEMO_TABLE.token}`} replace />;
  }
  for (const { path, page: Page } of GUEST_PAGES) {
    const match = matchPath(path, pathname);
    if (match) return <Page {...(match.params as { token: string; slug: string })} />;
  }
  // Tills of an earlier version let the gateway's page send guests' phones here.
  if (/[?&]stripe_(tx|cancel)=/.test(search)) {
    return <Navigate to={`/order/paid${search}`} replace />;
  }
  return <StaffApp appMode={mode} />;
}

function createQueryClient() {
  return new QueryClient({
    defaultOptions: {
      queries: {
        staleTime: 10_000,
        retry: 1,
        refetchOnWindowFocus: true,
        behavior: readingsAreKnown,
      },
      // Else it would wait for a connection, and go out in the name of whoever stands there by then.
      mutations: { networkMode: "always" },
    },
  });
}

/** When the demo's time is up, its data is gone: whatever page is open goes back to the entrance. */
function watchDemoEnd() {
  const listening = new AbortController();
  import("../core/demo/sandbox").then(({ PUBLIC_DEMO_SESSION_ENDED_EVENT }) => {
    if (listening.signal.aborted) return;
    window.addEventListener(PUBLIC_DEMO_SESSION_ENDED_EVENT, leaveDemo, listening);
  });
  return () => listening.abort();
}

async function leaveDemo() {
  try {
    const { publicDemoProvider } = await import("../core/demo/provider");
    await publicDemoProvider.auth.signOut({ scope: "local" });
  } finally {
    window.location.assign("/demo?session=ended");
  }
}
