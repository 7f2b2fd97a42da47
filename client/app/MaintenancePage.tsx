/*
 * Shows a notice with whatever name and support address the platform has given, and a way to sign
 * out. The page holds no timer and asks nothing itself: it goes when its parent stops rendering
 * it. Its unmounting then marks all queries of the surrounding cache as out of date, so that
 * screens in use fetch again what they got during the maintenance.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { useApp } from "../core/session/app-context";
import type { PlatformStatus } from "../core/session/platform-status";
import { EmptyState } from "../core/ui/EmptyState";

/** Stands before all restaurants' screens while the platform is maintained, and goes by itself. */
export function MaintenancePage(props: PlatformStatus["maintenance"]) {
  // Either may be empty; its part of the page is then left out.
  const { platform_name, support_email } = props;
  const { signOut } = useApp();
  // This is the cache of the nearest provider, so the caches of other modes stay untouched.
  const cache = useQueryClient();
  // Meanwhile the back end showed nothing to anybody.
  useEffect(() => () => void cache.invalidateQueries(), [cache]);

  return (
    <main className="grid min-h-dvh content-center justify-items-center p-4">
      {platform_name && (
        <p translate="no" className="text-center font-bold text-2xl">
          {platform_name}
        </p>
      )}
      <EmptyState
        icon="🛠️"
        title="We are maintaining the system"
        hint="Your data is safe. This page opens again by itself as soon as we are done."
        action={
          <div className="flex flex-wrap justify-center gap-2">
            {support_email && (
              <a href={`mailto:${support_email}`} className="btn btn-ghost">
                {support_email}
              </a>
            )}
            <button type="button" className="btn btn-ghost" onClick={signOut}>
              Sign out
            </button>
          </div>
        }
      />
    </main>
  );
}
