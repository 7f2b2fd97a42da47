import { useApp } from "../../core/session/app-context";
import { findWorkspace, isFocusedWorkspace } from "../../core/session/workspaces";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { useShell } from "../shell-context";
import { BannerButton } from "./BannerButton";

/** The one kind of work that the screens are laid out for, where that isn't all. */
export function useFocusedWorkspace() {
  const { workspace: id, layoutRole, restaurant, availableWorkspaces } = useApp();
  const hasFullView = availableWorkspaces.some((offered) => offered.id === "all");
  const isFocused =
    isFocusedWorkspace(id, layoutRole, restaurant?.account_type) || (id !== "all" && hasFullView);
  return isFocused ? findWorkspace(id) : undefined;
}

/**
 * Says that the screen is laid out for one kind of work. It stands at the end of the top bar where it fits there,
 * else in a line above it: the bar takes all room that it doesn't need.
 */
export function WorkspaceBanner() {
  const { setWorkspace } = useApp();
  const { openTool } = useShell();
  const workspace = useFocusedWorkspace();
  if (!workspace) return null;

  return (
    <section aria-label="Active workspace view" className="@container flex-[1_0_15rem]">
      <div className="flex h-full min-h-[var(--kv-tap)] items-center gap-2 @2xs:bg-(--neutral-soft) px-2 @2xs:px-3 @2xs:text-(--neutral-text) @2xs:text-sm text-xs sm:@2xs:gap-3 [--kv-focus:currentcolor]">
        <Icon name={workspace.icon} size={16} className="@max-md:hidden" />
        <p className="min-w-0 @2xs:flex-none flex-1 @2xs:truncate leading-tight">
          Viewing <strong>{workspace.label}</strong> layout
          <span className="@max-md:hidden"> — permissions unchanged.</span>
        </p>
        <BannerButton
          onClick={() => {
            setWorkspace("all");
            showToast("Returned to All functions layout");
          }}
        >
          All functions
        </BannerButton>
        <BannerButton onClick={() => openTool("workspace")}>Switch view…</BannerButton>
      </div>
    </section>
  );
}
