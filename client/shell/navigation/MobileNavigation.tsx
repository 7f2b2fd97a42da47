/*
 * Gives small screens a bottom bar with the leading entries and a More button that opens a sheet
 * with the full list. Bar and sheet read the same navItems, so a new order shows in both. Whether
 * the sheet is open is held by the bar, and the sheet exists only while it is open. The sheet is a
 * native modal dialog: its ways out close the element, and the element's close event then tells
 * the bar to remove it.
 */
import { useLayoutEffect, useRef, useState } from "react";
import { Link, useLocation } from "react-router";
import { useApp } from "../../core/session/app-context";
import { findWorkspace } from "../../core/session/workspaces";
import { useCloseOnBack } from "../../core/ui/back-button";
import { Icon } from "../../core/ui/Icon";
import { useShell } from "../shell-context";
import { SHELL_TOOLS } from "../tools";
import { startDrag } from "./drag";
import { isNavEntryActive } from "./entries";

/** On phones: the first four entries within the thumb's reach, and a sheet with all of them. */
export function MobileNavigation() {
  // The order of navItems decides what lands in the bar. Fewer than four entries simply make
  // fewer, wider columns, and with none the More button goes too.
  const { navItems: entries, catalogue } = useShell().navigation;
  const location = useLocation();
  const [isSheetOpen, setSheetOpen] = useState(false);
  const item =
    "focus-ring grid min-w-0 content-start justify-items-center gap-0.5 rounded-xl px-0.5 py-1 sideways:grid-cols-[auto_minmax(0,auto)] sideways:place-content-center sideways:items-center sideways:gap-x-1.5 sideways:py-0";

  // Because the sheet is mounted afresh on each opening, a height the person dragged it to lasts
  // only until it closes.
  return (
    <>
      <nav
        aria-label="Main mobile"
        className="kv-sidebar sideways:sticky sideways:bottom-0 sideways:z-20 grid shrink-0 auto-cols-fr grid-flow-col border-t px-1 pt-1 pb-[max(0.25rem,env(safe-area-inset-bottom))] md:hidden print:hidden"
      >
        {entries.slice(0, 4).map((entry) => {
          const isActive = isNavEntryActive(entry.to, location, catalogue);
          return (
            <Link
              key={entry.to}
              to={entry.to}
              className={item}
              aria-current={isActive ? "page" : undefined}
            >
              <span
                className={`grid h-8 w-12 place-items-center rounded-full ${isActive ? `${entry.color}-solid` : "text-muted"}`}
              >
                <Icon name={entry.icon} />
              </span>
              <span
                className={`line-clamp-2 w-full text-center text-xs leading-tight ${isActive ? "font-bold" : "font-semibold text-muted"}`}
              >
                {entry.label}
              </span>
            </Link>
          );
        })}
        {entries.length > 0 && (
          <button
            type="button"
            className={item}
            aria-label="More navigation items"
            aria-expanded={isSheetOpen}
            onClick={() => setSheetOpen(true)}
          >
            <span className="grid h-8 w-12 place-items-center text-muted">
              <Icon name="more" />
            </span>
            <span className="font-semibold text-muted text-xs">More</span>
          </button>
        )}
      </nav>
      {isSheetOpen && <MobileNavSheet onClose={() => setSheetOpen(false)} />}
    </>
  );
}

/**
 * Holds the entries, the shell tools and the workspace switch in a sheet whose height can be
 * dragged.
 */
function MobileNavSheet({ onClose }: { onClose: () => void }) {
  const { navigation, layout, openTool } = useShell();
  const app = useApp();
  const location = useLocation();
  // The height is a percentage of the viewport, used below as dvh.
  const [height, setHeight] = useState(78);
  const dialog = useRef<HTMLDialogElement>(null);
  // Only showModal makes the page behind unreachable and lets Escape close the dialog; an open
  // attribute would do neither. As a layout effect it runs before the browser paints.
  useLayoutEffect(() => dialog.current?.showModal(), []);

  // Closes the element instead of calling onClose directly. Its close event calls onClose, so the
  // buttons, Escape and the back button end the same way.
  const close = () => dialog.current?.close();
  useCloseOnBack(true, close);
  // The sheet closes first, since a modal dialog would otherwise stay above what the tool opens
  // and keep it from being used.
  const open = (tool: string) => {
    close();
    openTool(tool);
  };
  // A tool's sheet field is both the condition for appearing here and the button's text. A tool
  // without isOffered counts as offered. If none remain, tools[0] below is undefined, which React
  // draws as nothing.
  const tools = SHELL_TOOLS.filter(
    ({ sheet, isOffered }) => sheet && (isOffered?.(app) ?? true),
  ).map((tool) => (
    <button key={tool.id} type="button" className="btn btn-sm" onClick={() => open(tool.id)}>
      <Icon name={tool.icon} size={16} /> {tool.sheet}
    </button>
  ));

  // The dialog fills the whole viewport and is transparent, with the visible panel at its bottom.
  // The space above is a real button, so a tap outside the panel closes the sheet; it is left out
  // of the tab order because the header has its own close button.
  return (
    <dialog
      ref={dialog}
      aria-label="All modules and navigation"
      className="mx-0 mt-auto mb-0 w-full rounded-t-3xl rounded-b-none bg-transparent"
      style={{ height: "100dvh", maxHeight: "100dvh" }}
      onClose={onClose}
    >
      <div className="flex h-full flex-col justify-end">
        <button
          type="button"
          tabIndex={-1}
          aria-label="Close navigation menu"
          className="flex-1 cursor-default outline-none"
          onClick={close}
        />
        <div className="flex flex-col rounded-t-3xl bg-surface" style={{ height: `${height}dvh` }}>
          <div
            className="grid h-6 shrink-0 cursor-ns-resize touch-none place-items-center"
            title="Drag up or down to resize menu height"
            onPointerDown={(press) =>
              startDrag(press, {
                show: setHeight,
                keep: setHeight,
                measure: ({ y }) => {
                  // Moving up gives a negative y and so a taller sheet. From 78 in a window 800
                  // high, 80 upwards gives 78 + 10 = 88. The height is the one from the press, so
                  // y must be the total distance. Counting the window as at least 320 high keeps
                  // small movements from causing large jumps.
                  const percent = height - (y / Math.max(320, window.innerHeight)) * 100;
                  // Rounds to whole percent and holds the result between 46 and 94: 400 downwards
                  // in the same window would give 28 and ends at 46. The sheet can thus be neither
                  // dragged shut nor over the full screen.
                  return Math.max(46, Math.min(94, Math.round(percent)));
                },
              })
            }
          >
            <span className="h-1.5 w-12 rounded-full bg-line-strong/50" />
          </div>
          <header className="flex items-center ps-5 pe-2">
            <h2 className="kv-section-title min-w-0 flex-1">All modules &amp; navigation</h2>
            <button type="button" className="btn btn-ghost px-3" onClick={close}>
              <Icon name="close" size={18} label="Close dialog" />
            </button>
          </header>
          <div className="shrink-0 px-4 py-1">
            <div className="kv-pill-rail">
              {tools[0]}
              {app.availableWorkspaces.length > 1 && (
                <button type="button" className="btn btn-sm" onClick={() => open("workspace")}>
                  <Icon name="layout" size={16} /> Workspace:{" "}
                  {findWorkspace(app.workspace)?.shortLabel}
                </button>
              )}
              {tools.slice(1)}
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => {
                  // The sheet has to go before the menu floats, or the floating menu would lie
                  // behind the modal and not react.
                  close();
                  layout.onChangeDock("floating");
                }}
              >
                <Icon name="external" size={16} /> Float menu
              </button>
              {app.session && (
                <button type="button" className="btn btn-sm" onClick={() => open("customize-nav")}>
                  <Icon name="grip" size={16} /> Customize navigation
                </button>
              )}
            </div>
          </div>
          <ul className="scroll-y grid min-h-0 flex-1 grid-cols-3 content-start gap-1 px-3 pt-2 pb-[max(1rem,env(safe-area-inset-bottom))] sm:grid-cols-4">
            {navigation.navItems.map((entry) => {
              const isActive = isNavEntryActive(entry.to, location, navigation.catalogue);
              // Following a link changes the route but not the bar's open state, so the click must
              // close the sheet itself or it would cover the new page.
              return (
                <li key={entry.to}>
                  <Link
                    to={entry.to}
                    onClick={close}
                    aria-current={isActive ? "page" : undefined}
                    className={`focus-ring grid min-h-22 content-center justify-items-center gap-1.5 rounded-2xl px-1 py-2 ${isActive ? "bg-[var(--kv-ink)] text-white dark:bg-[#22345f]" : "active:bg-sunk"}`}
                  >
                    <span
                      className={`grid size-10 place-items-center rounded-xl ${isActive ? "" : entry.color}`}
                    >
                      <Icon name={entry.icon} size={22} />
                    </span>
                    <span
                      className={`line-clamp-2 text-center font-semibold text-[0.8125rem] leading-tight`}
                    >
                      {entry.label}
                    </span>
                  </Link>
                </li>
              );
            })}
          </ul>
        </div>
      </div>
    </dialog>
  );
}
