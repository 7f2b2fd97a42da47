/*
 * Draws the menu over the page, either as a resizable window or as a pill, both placed by one
 * shared rectangle. That rectangle is clamped on each render before it reaches either form.
 * Dragging goes through startDrag with a measure function that turns the pointer's movement into a
 * new clamped rectangle, and the layout's rectDrag receives the result. Docking and switching
 * between the forms are calls on the same layout.
 */
import { type PointerEvent, useSyncExternalStore } from "react";
import { useApp } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import { useShell } from "../shell-context";
import { startDrag } from "./drag";
import { clampFloatingNavRect, clampPill, type NavRect } from "./layout";
import { NavItemList } from "./NavItemList";

/** The navigation as a window of its own, or as the small pill that it shrinks to. */
export function FloatingNavigation() {
  // A turned tablet or a smaller window must not leave the menu outside.
  useSyncExternalStore(onResize, () => `${window.innerWidth} ${window.innerHeight}`);
  // The value read above is thrown away on purpose. Its string changes with the window's size,
  // which forces a render, and the clamps below then run against the new size.
  const { isPill, floatRect } = useShell().layout;
  // The clamped rectangle is only passed down for drawing and as the start of a drag; rendering
  // doesn't write it back to the layout.
  return isPill ? (
    <FloatingNavPill rect={clampPill(floatRect)} />
  ) : (
    <FloatingNavWindow rect={clampFloatingNavRect(floatRect)} />
  );
}

/**
 * Subscribes for useSyncExternalStore and returns the matching cleanup. Being defined outside the
 * component, it stays the same function between renders, so React doesn't subscribe anew each
 * time.
 */
function onResize(listener: () => void) {
  window.addEventListener("resize", listener);
  return () => window.removeEventListener("resize", listener);
}

/**
 * Both forms are fixed, so the rectangle's x and y count from the viewport and scrolling the page
 * doesn't move the menu.
 */
const WINDOW = "kv-floating-menu fixed z-40 print:hidden";

function FloatingNavWindow({ rect }: { rect: NavRect }) {
  const { navigation, layout, openTool } = useShell();
  const { restaurant, session } = useApp();
  const { x, y, w, h } = rect;

  // The first call picks the sides that follow the pointer, the second handles the press. From 300
  // by 400, a movement of 40 and 25 gives 340 by 400 at the right edge and 340 by 425 at the
  // corner, before clamping. The top left point is passed on as it was.
  const resize = (sides: { w?: boolean; h?: boolean }) => (press: PointerEvent<HTMLElement>) =>
    startDrag(press, {
      ...layout.rectDrag,
      measure: (moved) =>
        clampFloatingNavRect({
          ...rect,
          w: w + (sides.w ? moved.x : 0),
          h: h + (sides.h ? moved.y : 0),
        }),
    });

  // The list gets three columns from a width of 410, two from 285 and one below that. The corner
  // handle comes last in the markup so that it lies above the two edge strips where they overlap,
  // and the footer's end padding keeps its text clear of it.
  return (
    <nav
      aria-label="Main"
      className={`${WINDOW} flex flex-col overflow-hidden rounded-2xl`}
      style={{ left: x, top: y, width: w, height: h }}
    >
      <div
        className="flex shrink-0 cursor-move touch-none items-center gap-1 border-line border-b py-1 ps-3 pe-1"
        title="Drag to move menu anywhere on screen"
        onPointerDown={(press) => dragFrom(press, rect, clampFloatingNavRect, layout.rectDrag)}
      >
        <Icon name="grip" size={16} className="text-muted" />
        <strong className="min-w-0 flex-1 truncate text-[0.9375rem]">
          {restaurant?.name ?? "Menu"}
        </strong>
        <WindowButton
          icon="arrow-left"
          label="Dock menu to left sidebar"
          hint="Dock to left sidebar"
          onClick={() => layout.onChangeDock("left")}
        />
        <WindowButton
          icon="arrow-right"
          label="Dock menu to right sidebar"
          hint="Dock to right sidebar"
          onClick={() => layout.onChangeDock("right")}
        />
        <WindowButton
          icon="minus"
          label="Minimize floating menu to pill"
          hint="Minimize to moveable pill"
          onClick={() => layout.setPill(true)}
        />
      </div>
      <div className="scroll-y min-h-0 flex-1 p-2 [scrollbar-width:thin]">
        <NavItemList wide gridCols={w >= 410 ? 3 : w >= 285 ? 2 : 1} />
      </div>
      <footer className="flex shrink-0 items-center gap-2 border-line border-t py-1 ps-1 pe-7 text-muted text-xs">
        {navigation.isRearranging ? (
          <button
            type="button"
            className="btn btn-primary btn-sm flex-1"
            onClick={() => navigation.setRearranging(false)}
          >
            ✓ Done
          </button>
        ) : (
          session && (
            <button
              type="button"
              className="btn btn-ghost btn-sm min-w-0 flex-1 justify-start px-2 font-semibold text-[0.8125rem] text-muted"
              onClick={() => openTool("customize-nav")}
            >
              <span className="truncate">Customize navigation</span>
            </button>
          )
        )}
        <span>
          {w}×{h}
        </span>
      </footer>
      <div
        className="absolute inset-y-12 right-0 w-2 cursor-ew-resize touch-none"
        onPointerDown={resize({ w: true })}
      />
      <div
        className="absolute inset-x-0 bottom-0 h-2 cursor-ns-resize touch-none"
        onPointerDown={resize({ h: true })}
      />
      {/* biome-ignore lint/a11y: a corner to pull at; the customiser resets the size by keyboard */}
      <div
        role="separator"
        aria-label="Resize floating menu width and height"
        title="Drag to resize menu width & height"
        className="absolute right-0 bottom-0 grid size-8 cursor-nwse-resize touch-none place-items-end p-1 text-muted text-xs"
        onPointerDown={resize({ w: true, h: true })}
      >
        ◢
      </div>
    </nav>
  );
}

/**
 * Uses only the position and lets its content decide the size. Dragging the pill moves the same
 * rectangle that the window uses, so the menu expands from where the pill was left.
 */
function FloatingNavPill({ rect }: { rect: NavRect }) {
  const { layout } = useShell();
  return (
    <div
      className={`${WINDOW} flex touch-none items-center gap-0.5 rounded-full px-1`}
      style={{ left: rect.x, top: rect.y }}
      onPointerDown={(press) => dragFrom(press, rect, clampPill, layout.rectDrag)}
    >
      <span className="cursor-move px-1 text-muted" title="Drag to move floating menu pill">
        <Icon name="grip" size={16} />
      </span>
      <button
        type="button"
        className="btn btn-ghost btn-sm px-1.5"
        aria-label="Expand floating navigation menu"
        onClick={() => layout.setPill(false)}
      >
        Menu
      </button>
      <WindowButton
        icon="arrow-left"
        label="Dock menu to left sidebar"
        onClick={() => layout.onChangeDock("left")}
      />
    </div>
  );
}

/**
 * Both callbacks take a complete rectangle, so a measure function must return all four fields even
 * when it changes just one.
 */
type RectDrag = { show: (rect: NavRect) => void; keep: (rect: NavRect) => void };

/**
 * Moves either form; the caller supplies the clamp, since a pill and a window have different
 * limits.
 */
function dragFrom(
  press: PointerEvent<HTMLElement>,
  rect: NavRect,
  clamp: (rect: NavRect) => NavRect,
  drag: RectDrag,
) {
  // A press on a button, or on the icon inside it, must stay a click, so no drag starts there.
  // Looking up with closest covers such nested elements.
  if ((press.target as Element).closest("button, a")) return;
  startDrag(press, {
    ...drag,
    // The offset is added to the rectangle as it was at the press, so it has to be the whole
    // distance since then: x 100 with 30 moved gives 130.
    measure: (moved) => clamp({ ...rect, x: rect.x + moved.x, y: rect.y + moved.y }),
  });
}

type ButtonProps = { icon: string; label: string; hint?: string; onClick: () => void };

/**
 * The name "minus" is drawn as a dash character; other names go to Icon. Without a hint, the label
 * also serves as the tooltip.
 */
function WindowButton({ icon, label, hint = label, onClick }: ButtonProps) {
  return (
    <button
      type="button"
      className="btn btn-ghost btn-sm size-[var(--kv-tap)] px-0 text-muted"
      aria-label={label}
      title={hint}
      onClick={onClick}
    >
      {icon === "minus" ? "—" : <Icon name={icon} size={16} />}
    </button>
  );
}
