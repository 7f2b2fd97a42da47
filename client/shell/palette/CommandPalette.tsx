/*
 * A searchable list of everything the person can jump to, worked by keyboard or pointer. One hook
 * gathers the pages, places, settings, workspaces and actions on offer; the typed text is matched
 * against them to give rows, and another hook carries out the chosen row. The focus stays in the
 * text field throughout, while the selection is just an index into the current rows. That index
 * must therefore start over whenever the text changes.
 */
import { type KeyboardEvent, useId, useMemo, useRef, useState } from "react";
import { useNavigate } from "react-router";
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { settingsEntriesFor } from "../../settings";
import { useShell } from "../shell-context";
import { useShellPlace } from "../shell-place";
import { useLockScreen } from "../terminal/use-lock-screen";
import { SHELL_TOOLS, type ToolProps } from "../tools";
import { PALETTE_ACTIONS, type PaletteAction } from "./actions";
import { PALETTE_PLACES } from "./places";
import { findPaletteRows, type PaletteRow, type PaletteSource } from "./rows";

/** Finds a page, a setting, a view or a tool by a few plain words. */
export function CommandPalette({ open, onClose }: ToolProps) {
  return (
    <Modal open={open} onClose={onClose} wide title="Jump to page, setting or action">
      <PaletteSearch onClose={onClose} />
    </Modal>
  );
}

/**
 * Holds the text and the selection. A category heading is drawn wherever a row's category differs
 * from the one before, so rows of one category must be neighbours to share a heading.
 */
function PaletteSearch({ onClose }: { onClose: () => void }) {
  const [typed, setTyped] = useState("");
  const [selected, setSelected] = useState(0);
  const source = usePaletteSource();
  // Arrow keys and pointer moves draw this component again; the search itself runs only when the
  // text or the source changes.
  const rows = useMemo(() => findPaletteRows(typed, source), [typed, source]);
  const run = useRowRunner(onClose);
  const listId = useId();
  const listRef = useRef<HTMLDivElement>(null);
  // Ties the field's `aria-activedescendant` to the selected row, and lets the arrow keys find
  // that row's element.
  const optionId = (place: number) => `${listId}-${place}`;

  function onKeyDown(event: KeyboardEvent) {
    // Enter that ends the writing of a Korean or Hindi word belongs to the word.
    if (event.nativeEvent.isComposing) return;
    // Undefined when nothing matches, and Enter then does nothing.
    const row = rows[selected];
    // Undefined for all keys but the two arrows, which sends them on to the other branches.
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step) {
      // The arrows would otherwise also move the cursor within the typed text.
      event.preventDefault();
      // Wraps at both ends: with five rows, up from 0 gives (0 - 1 + 5) % 5 = 4, and down from 4
      // gives 0. An empty list is caught first, as a remainder by zero is NaN.
      const next = rows.length ? (selected + step + rows.length) % rows.length : 0;
      setSelected(next);
      // The browser scrolls by itself only to what has focus, and the row never gets it. All rows
      // are already drawn, so the next one can be found before the new selection shows.
      document.getElementById(optionId(next))?.scrollIntoView({ block: "nearest" });
    } else if (event.key === "Enter" && row) {
      event.preventDefault();
      run(row);
    } else if (event.key === "Escape") {
      // The browser would only empty the field.
      event.preventDefault();
      onClose();
    }
  }

  return (
    // The dialog keeps its height while the list below the field grows and shrinks.
    <div className="flex h-[min(72dvh,40rem)] flex-col gap-3">
      <label className="relative block shrink-0">
        <Icon name="search" className="absolute top-1/2 left-3 -translate-y-1/2 text-muted" />
        <input
          type="search"
          // biome-ignore lint/a11y/noAutofocus: whoever opens the palette wants to type
          autoFocus
          role="combobox"
          aria-expanded="true"
          aria-controls={listId}
          aria-activedescendant={rows.length ? optionId(selected) : undefined}
          aria-label="Search pages, settings and actions"
          placeholder="Search pages, settings or actions (e.g. taxes, kitchen timing, UPI, bookings, payroll)…"
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          className="input ps-11 text-ellipsis"
          value={typed}
          onChange={(event) => {
            setTyped(event.target.value);
            // The old index could lie beyond the end of a shorter list, or point at an unrelated
            // row.
            setSelected(0);
            listRef.current?.scrollTo(0, 0);
          }}
          onKeyDown={onKeyDown}
        />
      </label>
      {rows.length === 0 ? (
        <p role="status" className="px-1 py-6 text-center text-muted">
          No matching pages, settings or actions for “{typed}”. Try plain words like{" "}
          <strong>printer</strong>, <strong>gst</strong>, <strong>late orders</strong>,{" "}
          <strong>qr</strong> or <strong>payroll</strong>.
        </p>
      ) : (
        <div
          ref={listRef}
          id={listId}
          role="listbox"
          aria-label="Pages, settings and actions"
          className="scroll-y -mx-2 min-h-0 flex-1 px-2"
        >
          {rows.map((row, place) => (
            <div key={row.id} role="presentation">
              {row.category !== rows[place - 1]?.category && (
                <h3
                  role="presentation"
                  className="px-3 pt-3 pb-1 font-bold text-muted text-xs uppercase tracking-wide"
                >
                  {row.category}
                </h3>
              )}
              <RowButton
                id={optionId(place)}
                row={row}
                isSelected={place === selected}
                onSelect={() => setSelected(place)}
                onRun={() => run(row)}
              />
            </div>
          ))}
        </div>
      )}
    </div>
  );
}

type RowProps = {
  id: string;
  row: PaletteRow;
  isSelected: boolean;
  onSelect: () => void;
  onRun: () => void;
};

/**
 * Shows one row and reports back; it holds no state. Moving the pointer over it selects, a click
 * runs it. It is kept out of the tab order because the keyboard reaches rows through the field.
 */
function RowButton({ id, row, isSelected, onSelect, onRun }: RowProps) {
  return (
    <button
      id={id}
      type="button"
      role="option"
      tabIndex={-1}
      aria-selected={isSelected}
      className={`flex min-h-14 w-full items-center gap-3 rounded-xl px-3 py-1.5 text-start ${isSelected ? "tone-primary" : ""}`}
      // A list that scrolls under a resting pointer selects nothing.
      onPointerMove={isSelected ? undefined : onSelect}
      // The field keeps the focus, also when the row is refused.
      onMouseDown={(press) => press.preventDefault()}
      onClick={onRun}
    >
      <span
        className={`grid size-10 shrink-0 place-items-center rounded-xl ${isSelected ? "tone-primary-solid" : "tone-neutral"}`}
      >
        <Icon name={row.icon} />
      </span>
      <span className="min-w-0 flex-1 leading-snug">
        <span className="flex items-center gap-1.5">
          <strong className="truncate">{row.title}</strong>
          {row.isLocked && <Icon name="lock" size={14} label="Locked" />}
        </span>
        <span className="block truncate text-muted text-sm">{row.subtitle}</span>
      </span>
      <Icon name="arrow-right" size={16} className="text-muted" />
    </button>
  );
}

/**
 * Collects what this person may find here. The result is memoised because the search is repeated
 * whenever its identity changes.
 */
function usePaletteSource(): PaletteSource {
  const app = useApp();
  const { catalogue, isSharedTerminal } = useShellPlace();
  // These are the entries the navigation already filtered, so the palette offers no page that the
  // navigation leaves out.
  const pages = useShell().navigation.navItems;
  const [language] = useInterfaceLanguage();
  const { restaurant, can, availableWorkspaces } = app;

  return useMemo(() => {
    // With a single workspace there is nothing to switch to, so none is listed, and actions that
    // need workspaces disappear as well.
    const workspaces = availableWorkspaces.length > 1 ? availableWorkspaces : [];
    // An action must pass each of its conditions. One without a tool needs no installed tool; one
    // that names a tool is dropped if no such tool exists or the tool declines for this session. A
    // tool without its own `isOffered` counts as offered.
    const isOffered = ({ tool, ...only }: PaletteAction) => {
      if (only.onSharedTerminal && !isSharedTerminal) return false;
      if (only.withWorkspaces && workspaces.length === 0) return false;
      const installed = SHELL_TOOLS.find(({ id }) => id === tool);
      return !tool || Boolean(installed && (installed.isOffered?.(app) ?? true));
    };
    // A place also needs the page it lies within to be among the entries, besides its own right
    // and role. Settings are listed even without the right to change them; `maySet` carries that
    // fact along to the search.
    return {
      pages,
      places: PALETTE_PLACES.filter(
        ({ within, perm, roles }) =>
          (!perm || can(perm)) &&
          (!roles || roles.includes(app.role ?? "")) &&
          pages.some(({ to }) => to === within),
      ),
      settings:
        restaurant && catalogue !== "platform" ? settingsEntriesFor(restaurant.account_type) : [],
      maySet: can("settings"),
      workspaces,
      actions: PALETTE_ACTIONS.filter(isOffered),
      language,
    };
  }, [app, pages, restaurant, can, availableWorkspaces, catalogue, isSharedTerminal, language]);
}

/**
 * Gathers the hooks a row may need and returns a plain function, since hooks cannot be called
 * inside an event handler.
 */
function useRowRunner(onClose: () => void) {
  const { setWorkspace } = useApp();
  const { openTool } = useShell();
  const lockScreen = useLockScreen();
  const navigate = useNavigate();

  return ({ opens, isLocked }: PaletteRow) => {
    // Comes before everything else, so a locked row changes nothing and the palette stays open for
    // another choice.
    if (isLocked) {
      showToast("Settings require Restaurant Admin permission.", "err");
      return;
    }
    // A row's target is told apart by which key it has: a workspace, a path or an action.
    if ("workspace" in opens) {
      const { id, label } = opens.workspace;
      setWorkspace(id);
      showToast(id === "all" ? "Switched to All functions" : `Viewing ${label} workspace`);
    }
    // Reached by every row that is not locked, before the page changes or a tool opens.
    onClose();
    if ("path" in opens) navigate(opens.path);
    if ("action" in opens) {
      const { tool, details } = opens.action;
      // An action that names no tool locks the screen.
      if (tool) openTool(tool, details);
      else lockScreen();
    }
  };
}
