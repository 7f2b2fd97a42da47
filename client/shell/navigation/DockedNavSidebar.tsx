/*
 * Draws the menu as a column at the left or right edge of the window, from the md breakpoint up.
 * Dock side, width and visibility come from the shared layout, and the width alone decides between
 * the full form and the narrow rail. The buttons, the resize grip and its keys all write back to
 * that layout, so a change returns as new props for the whole column. Rearranging is a mode of the
 * shared navigation, which the footer toggles and the list sits beneath.
 */
import type { PointerEvent } from "react";
import { useApp } from "../../core/session/app-context";
import { readRestaurantBranding } from "../../core/theme/restaurant-branding";
import { Icon } from "../../core/ui/Icon";
import { OutletName } from "../../core/ui/OutletName";
import { useShell } from "../shell-context";
import { startDrag } from "./drag";
import { SIDEBAR_WIDTHS } from "./layout";
import { NavItemList } from "./NavItemList";

export function DockedNavSidebar() {
  const { navigation, layout, openTool } = useShell();
  const { session } = useApp();
  const { dock, sidebarWidth, isSidebarVisible, isDragging } = layout;
  // This is worked out from the current width on each render, so dragging across wideFrom swaps
  // the two forms without a separate setting to keep in step.
  const isWide = sidebarWidth >= SIDEBAR_WIDTHS.wideFrom;
  const isRight = dock === "right";

  // The float and hide buttons are built once and placed according to width: in the header when
  // wide, in the footer on the rail. On touch devices the wide header leaves the float button out.
  const floatButton = (
    <SidebarButton
      icon="external"
      label={isWide ? "Undock menu as freely moveable floating window" : "Float menu window"}
      hint="Float menu — move & resize freely anywhere on screen"
      onClick={() => layout.onChangeDock("floating")}
    />
  );
  const hideButton = (
    <SidebarButton
      icon={isRight ? "arrow-right" : "arrow-left"}
      label="Hide sidebar"
      onClick={layout.toggleSidebar}
    />
  );

  // Hiding shrinks the outer box to 0 while the inner one keeps its width, so the content is
  // clipped instead of rewrapping during the transition. The inert attribute keeps the clipped
  // buttons out of the tab order. The transition is off during a drag, or the edge would trail the
  // pointer. The inner box is a pixel narrower to leave room for the border.
  return (
    <aside
      inert={!isSidebarVisible}
      className={`relative hidden shrink-0 overflow-hidden md:block print:hidden ${isDragging ? "" : "transition-[width] duration-150"} ${isSidebarVisible ? (isRight ? "border-s" : "border-e") : ""}`}
      style={{ width: isSidebarVisible ? sidebarWidth : 0 }}
    >
      <div className="flex h-full flex-col" style={{ width: sidebarWidth - 1 }}>
        <header className={`flex items-center p-2 ${isWide ? "" : "justify-center"}`}>
          <Logo />
          {isWide && (
            <>
              <Identity />
              <span className="pointer-coarse:hidden">{floatButton}</span>
              {hideButton}
            </>
          )}
        </header>
        {navigation.isRearranging && (
          <div className="flex flex-wrap gap-1 px-2 pb-2">
            <button
              type="button"
              className="btn btn-primary btn-sm flex-1 px-2"
              onClick={() => navigation.setRearranging(false)}
            >
              ✓ Done
            </button>
            {navigation.hasCustomOrder && (
              <button
                type="button"
                className="btn btn-sm flex-1 px-2"
                aria-label="Reset menu order"
                onClick={navigation.resetOrder}
              >
                Reset
              </button>
            )}
          </div>
        )}
        <nav aria-label="Main" className="scroll-y min-h-0 flex-1 px-2 pb-3 [scrollbar-width:thin]">
          <NavItemList wide={isWide} />
        </nav>
        <footer
          className={`flex border-line border-t p-1.5 ${isWide ? "" : "flex-col items-center"}`}
        >
          {session && (
            <button
              type="button"
              className={`btn btn-ghost btn-sm font-semibold text-muted ${isWide ? "min-w-0 flex-1 justify-start px-2 text-[0.8125rem]" : "w-full px-0 text-xs"}`}
              title="Customize navigation order, dock side, floating mode & width"
              onClick={() => openTool("customize-nav")}
            >
              {isWide ? <span className="truncate">Customize navigation</span> : "Menu"}
            </button>
          )}
          {isWide && session && (
            <SidebarButton
              icon="grip"
              label="Toggle drag rearrange mode"
              isPressed={navigation.isRearranging}
              onClick={() => navigation.setRearranging(!navigation.isRearranging)}
            />
          )}
          {!isWide && floatButton}
          {!isWide && hideButton}
        </footer>
      </div>
      <ResizeGrip />
    </aside>
  );
}

/**
 * Shows the restaurant's own logo if it has one, except in the platform catalogue, where the
 * branding isn't even read. Otherwise an icon stands in.
 */
function Logo() {
  const { restaurant } = useApp();
  const { catalogue } = useShell().navigation;
  const logo = catalogue !== "platform" && readRestaurantBranding(restaurant).logo_data_url;
  if (logo)
    return <img src={logo} alt="" className="size-9 shrink-0 rounded-lg bg-white object-contain" />;
  // Each catalogue value needs a pair of icon and colour here. The cast silences the type check,
  // so a value without an entry would only fail at run time, when the pair is unpacked.
  const [icon, tone] = {
    platform: ["shield", "tone-loyalty"],
    hq: ["hq", "tone-primary"],
    restaurant: ["tables", "bg-[var(--kv-ink)] text-white dark:bg-[#22345f]"],
  }[catalogue] as [string, string];
  return (
    <span className={`grid size-9 shrink-0 place-items-center rounded-lg ${tone}`}>
      <Icon name={icon} />
    </span>
  );
}

function Identity() {
  const { restaurant } = useApp();
  const { catalogue } = useShell().navigation;
  const model = restaurant?.franchise_policies?.ownership_model;
  // The catalogue is tested first, so the account type matters only for a restaurant's own menu. A
  // franchisee whose ownership model isn't a string reads "Outlet · FOFO".
  const subtitle =
    catalogue === "platform"
      ? "Platform"
      : catalogue === "hq"
        ? "Franchise HQ"
        : restaurant?.account_type === "franchisee"
          ? `Outlet · ${typeof model === "string" ? model : "FOFO"}`
          : "Restaurant";
  return (
    <div className="min-w-0 flex-1 ps-1 leading-tight">
      <strong className="text-sm">
        <OutletName name={restaurant?.name ?? "Dizodad"} className="flex-wrap" />
      </strong>
      <small className="block truncate text-muted text-xs">{subtitle}</small>
    </div>
  );
}

/**
 * Leave isPressed out for a plain action. React then omits aria-pressed, whereas false would
 * announce the button as a toggle that is off.
 */
type ButtonProps = {
  icon: string;
  label: string;
  hint?: string;
  isPressed?: boolean;
  onClick: () => void;
};

function SidebarButton({ icon, label, hint = label, isPressed, onClick }: ButtonProps) {
  return (
    <button
      type="button"
      className="focus-ring grid size-8 shrink-0 place-items-center rounded-lg text-muted pointer-coarse:size-11 hover:bg-[rgb(var(--kv-shade)/0.08)] hover:text-ink aria-pressed:bg-brand-soft aria-pressed:text-brand-text"
      aria-label={label}
      aria-pressed={isPressed}
      title={hint}
      onClick={onClick}
    >
      <Icon name={icon} size={16} />
    </button>
  );
}

/**
 * Changes the width in three ways: by dragging, by arrow keys, and by a double click, which goes
 * to the standard width from below 140 and to the rail from 140 up.
 */
function ResizeGrip() {
  const { dock, sidebarWidth, onChangeWidth, widthDrag } = useShell().layout;
  const isRight = dock === "right";
  const { min, max, rail, standard } = SIDEBAR_WIDTHS;
  const resize = (press: PointerEvent<HTMLElement>) =>
    startDrag(press, {
      ...widthDrag,
      cursor: "col-resize",
      // The width is read from where the pointer is, not from how far it moved, which works
      // because the sidebar touches the window's edge. In a window 1280 wide, a pointer at x 1000
      // gives 280 when docked right, and x 280 gives 280 when docked left.
      measure: (_moved, { x }) => (isRight ? window.innerWidth - x : x),
    });

  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule can't be dragged
    <div
      role="separator"
      tabIndex={0}
      aria-label="Resize navigation menu width"
      aria-orientation="vertical"
      aria-valuemin={min}
      aria-valuemax={max}
      aria-valuenow={sidebarWidth}
      title="Drag to resize menu width (double-click to toggle compact rail)"
      className={`absolute inset-y-0 w-2 cursor-col-resize touch-none hover:bg-[var(--color-brand-500)]/40 focus-visible:bg-[var(--color-brand-500)]/40 ${isRight ? "left-0" : "right-0"}`}
      onPointerDown={resize}
      onDoubleClick={() => onChangeWidth(sidebarWidth < 140 ? standard : rail)}
      onKeyDown={({ key }) => {
        // Other keys find no step and are ignored. Docked right, the grip is on the left edge, so
        // the sign flips: from 240, ArrowLeft gives 256 there but 224 when docked left.
        const step = { ArrowLeft: -16, ArrowRight: 16 }[key];
        if (step) onChangeWidth(sidebarWidth + (isRight ? -step : step));
      }}
    />
  );
}
