/*
 * Holds the limits of the sidebar and the floating menu, and reads a saved layout through them.
 * Saved preferences are untyped, so each value is checked by itself and one bad value does not
 * spoil the others.
 */
import { isPlainObject } from "../../core/plain-object";

export type NavDock = "left" | "right" | "floating";
export type NavRect = { x: number; y: number; w: number; h: number };
export type NavLayout = {
  dock: NavDock;
  isSidebarVisible: boolean;
  sidebarWidth: number;
  floatRect: NavRect;
};
type Viewport = { width: number; height: number };

export const SIDEBAR_WIDTHS = { min: 72, rail: 76, wideFrom: 144, standard: 204, max: 340 };
export const DEFAULT_FLOATING_NAV_RECT: NavRect = { x: 16, y: 64, w: 264, h: 480 };

/**
 * The minimum is applied last and so wins if the limits cross.
 */
const between = (min: number, value: number, max: number) => Math.max(min, Math.min(max, value));

export function clampSidebarWidth(width: number) {
  return between(SIDEBAR_WIDTHS.min, Math.round(width), SIDEBAR_WIDTHS.max);
}

/**
 * The size is settled first because the position depends on it. In a window 1280 wide, a width of
 * 900 becomes 520, and the largest x is then 1280 - 520 - 8 = 752.
 */
export function clampFloatingNavRect(rect: NavRect, viewport: Viewport = windowSize()): NavRect {
  const { width, height } = viewport;
  const w = between(188, Math.round(rect.w), Math.max(188, Math.min(520, width - 16)));
  const h = between(240, Math.round(rect.h), Math.max(240, Math.min(780, height - 24)));
  return {
    x: between(8, Math.round(rect.x), Math.max(8, width - w - 8)),
    y: between(8, Math.round(rect.y), Math.max(8, height - h - 8)),
    w,
    h,
  };
}

/** The pill is small: it may sit where the whole window would not fit. */
export function clampPill(rect: NavRect, viewport: Viewport = windowSize()): NavRect {
  // Only the position changes; the width and height pass through untouched.
  return {
    ...rect,
    x: between(8, Math.round(rect.x), Math.max(8, viewport.width - 132)),
    y: between(8, Math.round(rect.y), Math.max(8, viewport.height - 56)),
  };
}

/** A person's saved layout. What is missing or makes no sense keeps its usual value. */
export function readNavLayout(preferences: Record<string, unknown> | null | undefined): NavLayout {
  const { nav_dock, sidebar_visible, sidebar_width_v2, nav_float_rect } = preferences ?? {};
  const width = typeof sidebar_width_v2 === "number" ? Math.round(sidebar_width_v2) : 0;
  // A width out of range is dropped, not clamped: 500 gives the standard 204, not 340. A missing
  // one counts as 0 and fails the same way.
  const isWidthValid = width === clampSidebarWidth(width);
  return {
    dock: nav_dock === "right" || nav_dock === "floating" ? nav_dock : "left",
    isSidebarVisible: sidebar_visible !== false,
    sidebarWidth: isWidthValid ? width : SIDEBAR_WIDTHS.standard,
    floatRect: clampFloatingNavRect(
      isRect(nav_float_rect) ? nav_float_rect : DEFAULT_FLOATING_NAV_RECT,
    ),
  };
}

function isRect(value: unknown): value is NavRect {
  // Refuses NaN and infinity, which clamping could not repair.
  return isPlainObject(value) && ["x", "y", "w", "h"].every((side) => Number.isFinite(value[side]));
}

function windowSize(): Viewport {
  return { width: window.innerWidth, height: window.innerHeight };
}
