/*
 * Renders a plain frame with a restaurant picker, navigation links, a sign-out button and the
 * routed screen. Everything it shows derives from the app context: picking a restaurant there
 * changes the realtime subscription's id and, through the account type, the navigation catalogue.
 */
import { NavLink, Outlet } from "react-router";
import { useApp } from "../core/app-context";
import { HQ_NAV, PLATFORM_NAV, RESTAURANT_NAV } from "../core/navigation";
import { useRealtimeSync } from "../core/realtime-sync";
import { ToastBanner } from "../core/ui/ToastBanner";

export function ShellFrame() {
  const { session, restaurant, restaurants, setRestaurantId, isPlatformAdmin, can, signOut } =
    useApp();
  useRealtimeSync(restaurant?.id);
  const atHeadOffice = restaurant?.account_type === "franchise_company";
  // The platform catalogue appears only while an admin has no restaurant chosen. Once one is
  // chosen, its account type decides even for him; a non-admin without a restaurant gets the
  // restaurant catalogue.
  const catalogue =
    isPlatformAdmin && !restaurant ? PLATFORM_NAV : atHeadOffice ? HQ_NAV : RESTAURANT_NAV;
  // Entries without a perm are shown to everybody; the others need can() to agree. This filters
  // links and does not guard the routes.
  const entries = catalogue.filter(({ perm }) => !perm || can(perm));

  return (
    <div className="flex h-dvh flex-col">
      <header className="kv-topbar flex items-center gap-3 p-2">
        {restaurants.length > 0 && (
          <select
            className="input w-auto"
            aria-label="Restaurant"
            value={restaurant?.id ?? ""}
            onChange={(event) => setRestaurantId(event.target.value)}
          >
            {!restaurant && <option value="">Choose a restaurant</option>}
            {restaurants.map(({ id, name }) => (
              <option key={id} value={id}>
                {name}
              </option>
            ))}
          </select>
        )}
        <nav className="kv-pill-rail min-w-0 flex-1">
          {entries.map(({ to, label }) => (
            <NavLink key={to} to={to} className="btn btn-sm">
              {label}
            </NavLink>
          ))}
        </nav>
        {session && (
          <button type="button" className="btn btn-sm" onClick={signOut}>
            Sign out
          </button>
        )}
      </header>
      <main className="scroll-y min-h-0 flex-1 p-4">
        <Outlet />
      </main>
      <ToastBanner />
    </div>
  );
}
