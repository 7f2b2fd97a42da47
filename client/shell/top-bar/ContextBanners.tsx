/*
 * Shows up to two strips above the screen: one while a platform admin assists a restaurant, one
 * while a head office looks into an outlet. Session state and the shell's place decide which
 * appear, and each strip brings its own way out. Both exits hand their steps to leaveFor as a
 * callback, so nothing changes until leaveFor runs it.
 */
import { type ReactNode, startTransition } from "react";
import { useNavigate } from "react-router";
import { leaveFor } from "../../core/forms/discard-guard";
import { useApp } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import { useShellPlace } from "../shell-place";
import { BannerButton } from "./BannerButton";

/** Says when the screen isn't one's usual one: somebody else's restaurant, or an outlet. */
export function ContextBanners() {
  const app = useApp();
  const { restaurant } = app;
  const { parentHq } = useShellPlace();
  const navigate = useNavigate();

  // The two conditions are independent, so both strips can stand at once, and with neither an
  // empty div remains. In the outlet strip every ownership model other than "COCO", a missing
  // policy included, reads as "Franchisee FOFO".
  return (
    <div className="print:hidden">
      {app.isPlatformAdmin && app.supportModeRestaurantId && restaurant && (
        <Banner tone="tone-loyalty-solid" icon="shield">
          <p className="min-w-0 truncate">
            {/* On a phone the bar below has the name already. */}
            <strong>SUPPORT MODE:</strong> Assisting
            <span className="max-sm:hidden">
              {" "}
              <u>{restaurant.name}</u> ({restaurant.timezone})
            </span>
          </p>
          <BannerButton
            onClick={() =>
              leaveFor(() => {
                // Support mode ends before the address changes, so the platform page is opened by
                // an admin who is no longer inside a restaurant.
                app.exitSupportMode();
                navigate("/platform?tab=restaurants");
              })
            }
          >
            Exit Support →
          </BannerButton>
        </Banner>
      )}
      {parentHq && restaurant && (
        <Banner tone="tone-hq" icon="hq">
          <p className="min-w-0 truncate">
            Viewing Outlet
            <span className="max-sm:hidden">
              : <u>{restaurant.name}</u> (
              {restaurant.franchise_policies?.ownership_model === "COCO"
                ? "Company-Owned COCO"
                : "Franchisee FOFO"}
              )
            </span>
          </p>
          <BannerButton
            onClick={() =>
              leaveFor(() =>
                // In one step: a page that only outlets have would lead its head office elsewhere meanwhile.
                startTransition(() => {
                  // The head office's id comes from parentHq, which the shell's place supplies;
                  // the restaurant on screen is still the outlet at this point.
                  app.setRestaurantId(parentHq.id);
                  navigate("/franchise?tab=outlets");
                }),
              )
            }
          >
            ← Return to {parentHq.name}
          </BannerButton>
        </Banner>
      )}
    </div>
  );
}

type Props = { tone: string; icon: string; children: ReactNode };

/**
 * Lays icon, text and button out in one row. The text needs min-w-0 from its caller to truncate,
 * since a flex item otherwise won't shrink below its content.
 */
function Banner({ tone, icon, children }: Props) {
  return (
    <div className={`${tone} flex min-h-[var(--kv-tap)] items-center gap-2 px-3 text-sm sm:gap-3`}>
      <Icon name={icon} size={16} className="max-sm:hidden" />
      {children}
    </div>
  );
}
