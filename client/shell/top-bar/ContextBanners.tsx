import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import { useApp } from "../../core/session/app-context";
import { findWorkspace, isFocusedWorkspace } from "../../core/session/workspaces";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { useShell } from "../shell-context";
import { useShellPlace } from "../shell-place";

/** Says when the screen isn't one's usual one: somebody else's restaurant, an outlet, a focused layout. */
export function ContextBanners() {
  const app = useApp();
  const { restaurant } = app;
  const { parentHq } = useShellPlace();
  const { openTool } = useShell();
  const navigate = useNavigate();

  const workspace = findWorkspace(app.workspace);
  const hasFullView = app.availableWorkspaces.some(({ id }) => id === "all");
  const isFocused =
    isFocusedWorkspace(app.workspace, app.role, restaurant?.account_type) ||
    (app.workspace !== "all" && hasFullView);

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
            onClick={() => {
              app.exitSupportMode();
              navigate("/platform?tab=restaurants");
            }}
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
            onClick={() => {
              app.setRestaurantId(parentHq.id);
              navigate("/franchise?tab=outlets");
            }}
          >
            ← Return to {parentHq.name}
          </BannerButton>
        </Banner>
      )}
      {workspace && isFocused && (
        <Banner tone="tone-neutral" icon={workspace.icon} name="Active workspace view">
          <p className="min-w-0 truncate">
            Viewing <strong>{workspace.label}</strong> layout
            <span className="max-sm:hidden"> — permissions unchanged.</span>
          </p>
          <BannerButton
            onClick={() => {
              app.setWorkspace("all");
              showToast("Returned to All functions layout");
            }}
          >
            All functions
          </BannerButton>
          <BannerButton onClick={() => openTool("workspace")}>Switch view…</BannerButton>
        </Banner>
      )}
    </div>
  );
}

type Props = { tone: string; icon: string; name?: string; children: ReactNode };

function Banner({ tone, icon, name, children }: Props) {
  return (
    <section
      aria-label={name}
      className={`${tone} flex min-h-[var(--kv-tap)] items-center gap-2 px-3 text-sm sm:gap-3`}
    >
      <Icon name={icon} size={16} className="max-sm:hidden" />
      {children}
    </section>
  );
}

function BannerButton({ onClick, children }: { onClick: () => void; children: ReactNode }) {
  return (
    <button
      type="button"
      className="focus-ring min-h-[var(--kv-tap)] shrink-0 rounded-lg px-1 font-bold underline-offset-4 hover:underline"
      onClick={onClick}
    >
      {children}
    </button>
  );
}
