/*
 * Shows how far a venue's setup has come: a chip with the count, a progress bar and a list of
 * setup items with links. The items and counts come from `useSetupHealth`, and everything else is
 * worked out from them on each render; the only state kept here is whether the checklist is open.
 * While the counts load, the chip says so and the list stays hidden. Admins also get the
 * onboarding button, either while onboarding is under way or once they open the checklist.
 */
import { useState } from "react";
import { Link } from "react-router";
import type { Restaurant } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import { isOnboardingUnderWay } from "../../onboarding";
import { OnboardingButton } from "../setup/OnboardingButton";
import { useSetupHealth } from "../setup/use-setup-health";

/**
 * `linkTo` is applied to the wizard link and to item targets that start with "/settings"; other
 * targets are used as they stand.
 */
type Props = { restaurant: Restaurant; isAdmin: boolean; linkTo: (path: string) => string };

export function SetupHealthCard({ restaurant, isAdmin, linkTo }: Props) {
  const { items, readyCount, totalCount, loading } = useSetupHealth(restaurant);
  const [isOpen, setIsOpen] = useState(false);
  // Green needs a finished load and at least one item: without the check of `totalCount`, 0 of 0
  // would count as ready.
  const isReady = !loading && totalCount > 0 && readyCount === totalCount;
  // With 3 of 8 ready this gives 37.5, rounded to 38. A total of 0 gives 0 instead of dividing by
  // zero, which would hand NaN to the progress bar.
  const progress = totalCount ? Math.round((readyCount / totalCount) * 100) : 0;
  // Folded, the card lists at most six items that still need work; opened, it lists all of them,
  // ready ones included. If nothing is missing, the folded list is empty and isn't drawn.
  const shown = isOpen ? items : items.filter(({ ready }) => !ready).slice(0, 6);

  return (
    <section
      aria-label="Venue setup health"
      className={`card grid gap-3 border p-4 ${isReady ? "border-(--success-solid)" : "border-(--warning-solid)"}`}
    >
      <div className="flex flex-wrap items-center gap-3">
        <Icon
          name={isReady ? "check-circle" : "standards"}
          className={isReady ? "text-success" : "text-warning"}
        />
        <h2 className="kv-section-title">Venue setup health</h2>
        <span className={`chip ${isReady ? "tone-success" : "tone-warning"}`}>
          {loading ? "Checking…" : `${readyCount} of ${totalCount} ready`}
        </span>
        <span className="flex-1" />
        <button
          type="button"
          className="btn btn-sm"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
        >
          {isOpen ? "Hide checklist" : "Checklist"}
        </button>
        <Link className="btn btn-sm" to={linkTo("/settings/setup")}>
          Guided Setup Wizard
        </Link>
      </div>
      <progress className="kv-progress" aria-label="Setup progress" max={100} value={progress} />
      {!loading && shown.length > 0 && (
        <ul className="grid gap-2 md:grid-cols-2 xl:grid-cols-3">
          {shown.map((item) => (
            <li
              key={item.id}
              className={`flex items-center gap-3 rounded-xl border p-2.5 ${item.ready ? "border-line" : "border-(--warning-solid)"}`}
            >
              <Icon
                name={item.ready ? "check" : "warning"}
                label={item.ready ? "Ready" : "Missing"}
                className={`shrink-0 ${item.ready ? "text-success" : "text-warning"}`}
              />
              <div className="min-w-0 flex-1">
                <p className="font-semibold text-sm">{item.label}</p>
                <p className="text-muted text-xs">{item.detail}</p>
              </div>
              <Link
                className="btn btn-ghost btn-sm shrink-0"
                to={item.to.startsWith("/settings") ? linkTo(item.to) : item.to}
              >
                {item.actionLabel}
              </Link>
            </li>
          ))}
        </ul>
      )}
      {isAdmin && (isOpen || isOnboardingUnderWay(restaurant)) && (
        <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3">
          <p className="min-w-0 flex-1 basis-64 text-sm">
            Prefer a friendly question-and-answer setup? The Onboarding Assistant walks you through
            it step by step.
          </p>
          <OnboardingButton restaurant={restaurant} />
        </div>
      )}
    </section>
  );
}
