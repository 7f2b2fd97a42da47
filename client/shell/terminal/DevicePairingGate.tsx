import { useQuery } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { Link, Navigate, useLocation } from "react-router";
import { supabase } from "../../core/backend/supabase";
import { getDeviceFingerprint, getDeviceName } from "../../core/device/this-device";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { rememberScreenRole, terminalHome } from "../../core/terminal/screen-role";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingPage } from "../../core/ui/LoadingPage";

/** Everything else stays open, so that a manager can always reach the settings. */
const GUARDED = /^\/(pos|floor|kds)(\/|$)/;

/** Where the restaurant wants it, tills and kitchen screens run only on browsers that a manager has approved. */
export function DevicePairingGate({ children }: { children: ReactNode }) {
  const { restaurant } = useApp();
  const { pathname } = useLocation();
  const isAsked = restaurant?.settings.require_device_pairing === true && GUARDED.test(pathname);
  return isAsked ? <ApprovedOnly restaurant={restaurant}>{children}</ApprovedOnly> : children;
}

function ApprovedOnly({ restaurant, children }: { restaurant: Restaurant; children: ReactNode }) {
  const { can } = useApp();
  const { pathname } = useLocation();
  const [fingerprint] = useState(() => getDeviceFingerprint());
  const { data, error, refetch } = useQuery({
    queryKey: ["this_device", restaurant.id, fingerprint],
    // Somebody waits before a closed screen; an open one notices within a minute that it was closed.
    refetchInterval: ({ state }) => (state.data?.status === "approved" ? 60_000 : 4000),
    queryFn: async () => {
      const device = {
        p_restaurant_id: restaurant.id,
        p_fingerprint: fingerprint,
        p_name: getDeviceName(),
      };
      const { data } = await supabase.rpc("register_device", device).throwOnError();
      rememberScreenRole(restaurant.id, data.status === "approved" ? data.role : "all");
      return data;
    },
  });
  // Whoever waited for the approval begins where the manager wants this screen.
  const [hasWaited, setHasWaited] = useState(false);
  if (data && data.status !== "approved" && !hasWaited) setHasWaited(true);
  const home = hasWaited ? terminalHome({ restaurantId: restaurant.id, can }) : undefined;

  // An approved till goes on when the network fails: the last answer stands.
  if (data?.status === "approved") {
    if (home && !pathname.startsWith(home)) return <Navigate to={home} replace />;
    if (hasWaited) setHasWaited(false);
    return children;
  }
  if (!data) {
    return error ? <ErrorState error={error} onRetry={refetch} /> : <LoadingPage />;
  }
  const isRevoked = data.status === "revoked";
  return (
    <div className="scroll-y grid h-full place-items-center p-4">
      <section className="card grid w-full max-w-md justify-items-center gap-4 p-6 text-center">
        <h1 className="font-bold text-xl">
          {isRevoked ? "This device is no longer approved" : "This device waits for approval"}
        </h1>
        <p>
          {restaurant.name} runs its tills and kitchen screens on approved devices only. Tell a
          manager this code:
        </p>
        <output
          aria-label="Pairing code"
          className="rounded-xl bg-sunk px-6 py-3 font-bold font-mono text-4xl tracking-[0.2em]"
        >
          {data.activation_code}
        </output>
        <p className="text-muted text-sm">
          It is entered under Settings → Receipts & Devices → Paired terminals. This screen opens by
          itself then.
        </p>
        {can("settings") && (
          <Link className="btn btn-primary" to="/settings/receipts-devices/terminals">
            Approve it myself
          </Link>
        )}
      </section>
    </div>
  );
}
