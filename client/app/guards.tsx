/*
 * Decides whether a screen is shown, and what stands in its place if not. Each guard reads the
 * session, renders its children when its one condition holds, and otherwise gives a notice or a
 * redirect, so guards can be nested and the outermost that refuses has the word. The landing page
 * uses the same session to choose where a person begins. It shares with the restaurant guard the
 * question whether somebody's employee account is switched off; as both ask under the same query
 * key, they share one cached answer.
 */
import { useQuery } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { Link, Navigate } from "react-router";
import { supabase } from "../core/backend/supabase";
import { useApp } from "../core/session/app-context";
import type { Permission } from "../core/session/permissions";
import { isPageOpen } from "../core/session/platform-modules";
import { useClosedModules } from "../core/session/platform-status";
import { isInventoryEnabled } from "../core/session/settings-sections";
import { defaultHomePath } from "../core/session/workspaces";
import { terminalHome } from "../core/terminal/screen-role";
import { EmptyState } from "../core/ui/EmptyState";
import { LoadingPage } from "../core/ui/LoadingPage";

type PermissionProps = {
  /**
   * Without `perm` and `anyOf`, everybody may pass.
   */
  perm?: Permission;
  /** Any one of them is enough; `perm` then doesn't count. */
  anyOf?: readonly Permission[];
  children: ReactNode;
};

/**
 * The refusal depends on who was there when this guard mounted. It therefore has to mount anew for
 * each page, which the caller ensures with a key.
 */
export function RequirePermission({ perm, anyOf, children }: PermissionProps) {
  const { can, profile } = useApp();
  // State keeps its first value, so this stays the person who came to the page, even when
  // `profile` changes later.
  const [comer] = useState(profile?.id);
  // An empty `anyOf` lets nobody in, as `some` finds nothing in it.
  const isAllowed = anyOf ? anyOf.some(can) : !perm || can(perm);
  if (isAllowed) return children;
  // Who takes over a terminal at a screen that isn't his begins at his own first page.
  return comer === profile?.id ? <AccessDenied /> : <Navigate to="/" replace />;
}

/** A PIN opens the terminal, not what the account that is signed in there has for itself. */
export function RequireOwnAccount({ children }: { children: ReactNode }) {
  // Set while somebody else works under the account that signed in on this device.
  const { switchedUser } = useApp();
  if (!switchedUser) return children;
  return (
    <EmptyState
      icon="🔒"
      title="This page opens with your password"
      hint="This device is signed in as somebody else. Sign in on your own to see your orders, offers and tickets."
    />
  );
}

export function AccessDenied() {
  return (
    <EmptyState
      icon="🔒"
      title="You don't have access to this area"
      hint="Ask a manager to adjust your role."
    />
  );
}

/** For who may come here as a rule, while the platform has switched the page off for everybody. */
export function RequireOpenPage({ path, children }: { path: string; children: ReactNode }) {
  // Platform admins still get in, so a page can be looked at while it is closed to others.
  const { isPlatformAdmin } = useApp();
  const closed = useClosedModules();
  if (isPlatformAdmin || isPageOpen(path, closed)) return children;
  return (
    <EmptyState
      icon="⏸️"
      title="This area is switched off"
      hint="The platform has switched it off for everybody. What you have stored here stays as it is."
    />
  );
}

/**
 * The order of the checks matters. An open restaurant settles it at once; after that the answer
 * about the switched-off account must be there, or a former employee would briefly see the page
 * for market customers.
 */
export function RequireRestaurant({ children }: { children: ReactNode }) {
  const { restaurant, isPlatformAdmin } = useApp();
  const isSwitchedOff = useIsSwitchedOff();
  if (restaurant) return children;
  // Undefined means that the answer is still on its way. Platform admins never wait here, since
  // for them it is false from the start.
  if (isSwitchedOff === undefined) return <LoadingPage />;
  if (isSwitchedOff) return <SwitchedOffPage />;
  if (isPlatformAdmin) {
    return (
      <EmptyState
        icon="🏪"
        title="Restaurant Operations Area"
        hint="This page belongs to a restaurant. Open one with “Support View” to see it."
        action={
          <Link className="btn btn-primary" to="/platform?tab=restaurants">
            Choose a Restaurant
          </Link>
        }
      />
    );
  }
  // What remains are people without a restaurant for whom no switched-off membership was found, or
  // for whom the question failed.
  return (
    <EmptyState
      icon="🏪"
      title="Restaurant Operations Area"
      hint="This operational section is reserved for restaurant staff. As a market seller or customer, you can manage your products, incoming orders, and catalog in the markets."
      action={
        <nav className="flex flex-wrap justify-center gap-3">
          <Link className="btn btn-primary" to="/daily-market?tab=seller">
            🏪 Seller Portal
          </Link>
          <Link className="btn" to="/daily-market">
            Daily Goods Market
          </Link>
        </nav>
      }
    />
  );
}

/** A head office has no outlet screens; the console tab that replaces this one opens instead. */
export function OutletOnly({
  redirectTab = "health",
  children,
}: {
  /**
   * The value of `tab` in the console's address: `finance` leads to `/franchise?tab=finance`.
   */
  redirectTab?: string;
  children: ReactNode;
}) {
  // The head office is sent on before the children render, so an outlet's screen doesn't even
  // begin to load its data there. Everybody else still needs a restaurant.
  const { restaurant } = useApp();
  if (restaurant?.account_type === "franchise_company") {
    return <Navigate to={`/franchise?tab=${redirectTab}`} replace />;
  }
  return <RequireRestaurant>{children}</RequireRestaurant>;
}

/**
 * Expects a restaurant to be open already, so it belongs inside one of the guards above that
 * require one.
 */
export function RequireStockTracking({ children }: { children: ReactNode }) {
  const { restaurant, can } = useApp();
  if (isInventoryEnabled(restaurant)) return children;
  const title = "Stock tracking is turned off";
  // Only who may change the settings gets the link to them; others are told whom to ask.
  if (!can("settings")) {
    const hint = "Your restaurant admin can turn on stock & inventory tracking in Settings.";
    return <EmptyState icon="📦" title={title} hint={hint} />;
  }
  return (
    <EmptyState
      icon="📦"
      title={title}
      hint="Turn on “Stock & inventory tracking” in Settings to count portions and deduct ingredients when dishes are sold."
      action={
        <Link className="btn btn-primary" to="/settings">
          Open Settings
        </Link>
      }
    />
  );
}

/**
 * Redirects only once it is known who the person is here. Whoever has a restaurant open passes all
 * three checks at once, without a request.
 */
export function DefaultLandingRedirect() {
  const app = useApp();
  const isSwitchedOff = useIsSwitchedOff();
  if (isSwitchedOff === undefined) return <LoadingPage />;
  // Comes before the next check: a colleague of the platform who also has a switched-off
  // membership somewhere should see the page of his team, not that of a former employee.
  if (isColleagueWithoutConsole(app)) return <PlatformColleaguePage signOut={app.signOut} />;
  if (isSwitchedOff) return <SwitchedOffPage />;
  // What the terminal is set up for goes before the person's own first page, which is only worked
  // out when there is no such home. `layoutRole` takes the place of `role` for that.
  const home = terminalHome({ restaurantId: app.restaurant?.id, can: app.can });
  return <Navigate to={home ?? defaultHomePath({ ...app, role: app.layoutRole })} replace />;
}

function SwitchedOffPage() {
  const { signOut } = useApp();
  return (
    <EmptyState
      icon="🔒"
      title="Your employee account is switched off"
      hint="Ask your manager to switch it on again. Until then you can't work here."
      action={
        <button type="button" className="btn btn-primary" onClick={() => signOut()}>
          Sign out
        </button>
      }
    />
  );
}

/**
 * A colleague who has a restaurant open doesn't count, and lands like its staff. A missing profile
 * counts as no platform role.
 */
const isColleagueWithoutConsole = ({ profile, restaurant }: ReturnType<typeof useApp>) =>
  !restaurant && ["platform_support", "platform_finance"].includes(profile?.platform_role ?? "");

/** The console is for administrators. Colleagues with another role hear so, and where they can go. */
function PlatformColleaguePage({ signOut }: { signOut: () => void }) {
  return (
    <EmptyState
      icon="👋"
      title="You belong to the platform's team"
      hint="Your role opens the markets and your own support tickets today. Customers' tickets and the Platform Console are for Platform Admins: ask one of them if your work needs more."
      action={
        <nav className="flex flex-wrap justify-center gap-3">
          <Link className="btn btn-primary" to="/support">
            Support tickets
          </Link>
          <Link className="btn" to="/daily-market">
            Daily Goods Market
          </Link>
          <button type="button" className="btn" onClick={signOut}>
            Sign out
          </button>
        </nav>
      }
    />
  );
}

/** Whoever works nowhere any more is told so. Others without a restaurant sell or buy in the markets. */
function useIsSwitchedOff() {
  const { restaurant, session, isPlatformAdmin } = useApp();
  const userId = session?.user.id;
  // Nobody needs to be asked about who has a restaurant, is a platform admin or isn't signed in.
  const isAtHome = Boolean(restaurant || isPlatformAdmin || !userId);
  // The user's id is part of the key, so the next person on the same device doesn't get the answer
  // for the one before.
  const { data, isError } = useQuery({
    queryKey: ["memberships", "switched-off", userId],
    enabled: !isAtHome,
    queryFn: async () => {
      // One inactive row is enough, hence the limit of 1. `throwOnError` turns a failed request
      // into an error of the query; otherwise it would come back as a result without rows.
      const own = supabase
        .from("memberships")
        .select("restaurant_id")
        .eq("user_id", userId ?? "");
      return (await own.eq("active", false).limit(1).throwOnError()).data.length > 0;
    },
  });
  // True or false once known, undefined while it loads. A failed question counts as not switched
  // off, so that callers waiting for an answer don't show the loading page for ever.
  return isAtHome || isError ? false : data;
}
