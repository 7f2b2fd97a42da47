/*
 * Holds the staff's screens in one table and builds from it the routes for staff, those for market
 * visitors and the loading of a screen ahead of its visit. A staff route takes its row to
 * `GuardedScreen`, which wraps the screen in the guards that the row asks for. From the outside in
 * these are the restaurant, the platform's switch, the permission, the own account and stock
 * tracking. The screen's code is fetched lazily, so somebody who is turned away needn't load it. A
 * new screen needs only a new row.
 */
import type { ComponentType, ReactNode } from "react";
import { matchPath, Navigate, Route, Routes, useSearchParams } from "react-router";
import { isAccountPage } from "../core/navigation";
import { useApp } from "../core/session/app-context";
import type { Permission } from "../core/session/permissions";
import { lazyScreen } from "../core/ui/lazy-screen";
import { ScreenBoundary } from "../core/ui/ScreenBoundary";
import { AppShell } from "../shell/AppShell";
import {
  DefaultLandingRedirect,
  OutletOnly,
  RequireOpenPage,
  RequireOwnAccount,
  RequirePermission,
  RequireRestaurant,
  RequireStockTracking,
} from "./guards";

/**
 * A row without `at` asks for no restaurant, and one without `perm` and `anyOf` for no permission,
 * as with `support`.
 */
type ScreenRoute = {
  /**
   * Written without the leading slash, which the guards' checks put before it. It also serves as
   * React key, so each path may occur only once.
   */
  path: string;
  /**
   * `restaurant`: any selected restaurant. Otherwise outlets only, with the tab of the
   * franchise console that a head office sees instead.
   */
  at?: "restaurant" | { hqTab: string };
  perm?: Permission;
  /**
   * The franchise console opens with either of its two permissions; `perm` has no effect beside
   * this.
   */
  anyOf?: readonly Permission[];
  /**
   * Only useful together with an `at`, since stock tracking is read from the open restaurant.
   */
  needsStockTracking?: boolean;
  /**
   * `load` fetches the screen's code without rendering it; a plain component without it is simply
   * not loaded ahead.
   */
  screen: ComponentType & { load?: () => Promise<unknown> };
};

/** Every staff screen, by path. */
const SCREENS: readonly ScreenRoute[] = [
  {
    path: "academy",
    at: "restaurant",
    screen: lazyScreen(
      () => import("../franchise/academy/OutletAcademyScreen"),
      "OutletAcademyScreen",
    ),
  },
  {
    path: "ad-market",
    perm: "ad_market",
    screen: lazyScreen(() => import("../markets/placements/AdMarketScreen"), "AdMarketScreen"),
  },
  {
    path: "bookings",
    at: { hqTab: "health" },
    perm: "guests",
    screen: lazyScreen(() => import("../reception/bookings/BookingsScreen"), "BookingsScreen"),
  },
  {
    path: "cash",
    at: { hqTab: "finance" },
    perm: "cash",
    screen: lazyScreen(() => import("../pos/cash-drawer/CashDrawerScreen"), "CashDrawerScreen"),
  },
  {
    path: "daily-market",
    screen: lazyScreen(() => import("../markets/daily/DailyMarketScreen"), "DailyMarketScreen"),
  },
  {
    path: "entry-register",
    at: { hqTab: "health" },
    perm: "guests",
    screen: lazyScreen(() => import("../reception/door/DoorRegisterScreen"), "DoorRegisterScreen"),
  },
  {
    path: "expenses",
    at: { hqTab: "finance" },
    perm: "expenses",
    screen: lazyScreen(() => import("../backoffice/expenses/ExpensesScreen"), "ExpensesScreen"),
  },
  {
    path: "floor",
    at: { hqTab: "health" },
    screen: lazyScreen(() => import("../floor/FloorScreen"), "FloorScreen"),
  },
  {
    path: "franchise",
    at: "restaurant",
    anyOf: ["franchise_hq", "franchise_supply"],
    screen: lazyScreen(
      () => import("../franchise/console/FranchiseConsoleScreen"),
      "FranchiseConsoleScreen",
    ),
  },
  {
    path: "guests",
    at: { hqTab: "menu" },
    perm: "guests",
    screen: lazyScreen(() => import("../guests/GuestsScreen"), "GuestsScreen"),
  },
  {
    path: "kds",
    at: { hqTab: "health" },
    perm: "kds",
    screen: lazyScreen(() => import("./KitchenScreen"), "KitchenScreen"),
  },
  {
    path: "marketing",
    at: { hqTab: "menu" },
    perm: "marketing",
    screen: lazyScreen(() => import("../marketing/MarketingScreen"), "MarketingScreen"),
  },
  {
    path: "menu",
    at: "restaurant",
    perm: "menu",
    screen: lazyScreen(() => import("../menu/studio/MenuStudio"), "MenuStudio"),
  },
  {
    path: "myself",
    at: "restaurant",
    screen: lazyScreen(
      () => import("../team/myself/StaffSelfServiceScreen"),
      "StaffSelfServiceScreen",
    ),
  },
  {
    path: "payments",
    at: { hqTab: "finance" },
    perm: "pos",
    screen: lazyScreen(() => import("../pos/payments/PaymentsPage"), "PaymentsPage"),
  },
  {
    path: "payroll",
    at: { hqTab: "health" },
    perm: "payroll",
    screen: lazyScreen(() => import("../team/payroll/PayrollHub"), "PayrollHub"),
  },
  {
    path: "platform",
    perm: "platform",
    screen: lazyScreen(() => import("../platform/console/PlatformConsole"), "PlatformConsole"),
  },
  {
    path: "pos/:orderId?",
    at: { hqTab: "health" },
    perm: "pos",
    screen: lazyScreen(() => import("../pos/till/PosOrderScreen"), "PosOrderScreen"),
  },
  {
    path: "qr-codes",
    at: { hqTab: "health" },
    perm: "floor_edit",
    screen: lazyScreen(() => import("../guest/qr-codes/QrCodesScreen"), "QrCodesScreen"),
  },
  {
    path: "reports",
    at: { hqTab: "health" },
    perm: "reports",
    screen: lazyScreen(() => import("../backoffice/reports/ReportsScreen"), "ReportsScreen"),
  },
  {
    path: "settings/*",
    at: "restaurant",
    perm: "settings",
    screen: lazyScreen(() => import("../settings/SettingsScreen"), "SettingsScreen"),
  },
  {
    path: "stock",
    at: { hqTab: "supplies" },
    perm: "stock",
    needsStockTracking: true,
    screen: lazyScreen(() => import("../backoffice/stock/StockScreen"), "StockScreen"),
  },
  {
    path: "support",
    screen: lazyScreen(() => import("../platform/support-desk/SupportDesk"), "SupportDesk"),
  },
  {
    path: "team",
    at: "restaurant",
    screen: lazyScreen(() => import("../team/TeamScreen"), "TeamScreen"),
  },
  {
    path: "today",
    at: "restaurant",
    screen: lazyScreen(() => import("../today/TodayScreen"), "TodayScreen"),
  },
  {
    path: "valet",
    at: { hqTab: "health" },
    perm: "valet",
    screen: lazyScreen(() => import("../valet/board/ValetBoard"), "ValetBoard"),
  },
];

/**
 * Matches whole paths, as the router does: `/pos` and `/pos/12` both find the till, and
 * `/settings/printers` finds the settings. Redirects such as `/reservations` aren't in the table,
 * so nothing is found for them.
 */
const screenAt = (pathname: string) =>
  SCREENS.find(({ path }) => matchPath(path, pathname))?.screen;

/** Loads what a path will show, while its visitor still waits for something else. */
export function loadScreenAhead(pathname: string) {
  // The visit itself tries again, and tells of a failure.
  screenAt(pathname)
    ?.load?.()
    .catch(() => undefined);
}

/**
 * The shell is a layout route without a path: it stays mounted while the screens inside it change.
 * An unknown address goes to the index route, which picks the person's first page. The order of
 * the routes doesn't matter here, because the router ranks them by how specific they are.
 */
export function StaffRoutes() {
  return (
    <Routes>
      <Route element={<AppShell />}>
        <Route index element={<DefaultLandingRedirect />} />
        {SCREENS.map((route) => (
          <Route key={route.path} path={route.path} element={<GuardedScreen {...route} />} />
        ))}
        <Route path="reservations" element={<Navigate to="/bookings" replace />} />
        <Route path="marketplace" element={<MarketplaceRedirect />} />
        <Route path="*" element={<Navigate to="/" replace />} />
      </Route>
    </Routes>
  );
}

/** The markets are open to visitors without a sign-in. */
export function MarketRoutes() {
  // Takes only path and screen from the two rows. Their `perm` isn't asked, as visitors have no
  // role that could hold one; the platform's switch still counts.
  const markets = SCREENS.filter(({ path }) => path === "daily-market" || path === "ad-market");
  return (
    <Routes>
      <Route element={<AppShell />}>
        {markets.map(({ path, screen: Screen }) => (
          <Route
            key={path}
            path={path}
            element={
              <RequireOpenPage path={`/${path}`}>
                <ScreenBoundary>
                  <Screen />
                </ScreenBoundary>
              </RequireOpenPage>
            }
          />
        ))}
        <Route path="marketplace" element={<MarketplaceRedirect />} />
        <Route path="*" element={<Navigate to="/daily-market" replace />} />
      </Route>
    </Routes>
  );
}

/**
 * Builds the element from the inside out, so each later step wraps the ones before and is judged
 * earlier. Moving a step changes which notice somebody sees when several guards would refuse.
 */
export function GuardedScreen({
  path,
  at,
  perm,
  anyOf,
  needsStockTracking,
  screen: Screen,
}: ScreenRoute) {
  // All three go into the boundary's key, so a change of any one unmounts the screen and drops its
  // state.
  const { restaurant, role, profile } = useApp();
  // Another restaurant, person or role starts the screen afresh: nothing of the one before stays on it.
  let element: ReactNode = (
    <ScreenBoundary key={`${restaurant?.id} ${profile?.id} ${role}`}>
      <Screen />
    </ScreenBoundary>
  );
  // Lies inside the permission check: who may not see the stock at all is told that, rather than
  // that tracking is turned off.
  if (needsStockTracking) element = <RequireStockTracking>{element}</RequireStockTracking>;
  if (isAccountPage(`/${path}`)) element = <RequireOwnAccount>{element}</RequireOwnAccount>;
  // The key makes the permission guard mount anew on every page, as the router may otherwise reuse
  // it from one route to the next. It would then still remember who came to the earlier page, and
  // send a colleague who took over there to the start instead of telling him that he has no
  // access. Going from `/pos/1` to `/pos/2` keeps the key, and with it the guard.
  element = (
    <RequireOpenPage path={`/${path}`}>
      <RequirePermission key={path} perm={perm} anyOf={anyOf}>
        {element}
      </RequirePermission>
    </RequireOpenPage>
  );
  // The outermost guard, so a head office is led to its console before the outlet's permission is
  // asked. At `/cash` it goes to `/franchise?tab=finance`, whether or not the person holds `cash`.
  // With `restaurant`, as for `menu`, a head office sees the screen itself.
  if (at === "restaurant") return <RequireRestaurant>{element}</RequireRestaurant>;
  return at ? <OutletOnly redirectTab={at.hqTab}>{element}</OutletOnly> : element;
}

/**
 * Maps the `tab` of the old shared page to its place today: `/marketplace?tab=grocery` leads to
 * the catalog of the daily market.
 */
const MARKET_TABS: Record<string, string> = {
  equipment: "/ad-market?tab=listings",
  grocery: "/daily-market?tab=catalog",
  my_orders: "/daily-market?tab=orders",
  seller_portal: "/daily-market?tab=seller",
};

/** Both markets once shared one page. */
function MarketplaceRedirect() {
  // Only `tab` is read; other parameters of the old address are dropped. A missing or unknown tab
  // leads to the daily market. Replacing the entry in the history keeps the Back button from
  // returning to this redirect.
  const [query] = useSearchParams();
  return <Navigate to={MARKET_TABS[query.get("tab") ?? ""] ?? "/daily-market"} replace />;
}
