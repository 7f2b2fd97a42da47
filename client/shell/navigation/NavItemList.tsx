/*
 * Draws the navigation's entries as links in one of three looks and lets the person rearrange them
 * by native drag and drop. The list keeps which path is dragged and which index it hovers over; a
 * drop turns these into a move on the shared navigation state, which comes back as a new order of
 * entries. Each link reports the start and end of its drag to the list, and a long press on it
 * turns the rearranging mode on. Group headers read and toggle the same shared state, so they need
 * no callbacks from the list.
 */
import { type DragEvent, Fragment, useRef, useState } from "react";
import { Link, useLocation } from "react-router";
import type { NavEntry } from "../../core/navigation";
import { Icon } from "../../core/ui/Icon";
import { useShell } from "../shell-context";
import { isNavEntryActive } from "./entries";
import { navGroupOf } from "./use-navigation";

type Props = { wide: boolean; gridCols?: 1 | 2 | 3 };
type Look = "row" | "rail" | "tile";

const LONG_PRESS_MS = 450;
const COLUMNS = { 1: "", 2: "grid grid-cols-2 gap-1", 3: "grid grid-cols-3 gap-1" };

/** The navigation's entries as a list, a narrow rail or a grid of tiles. Hold or drag one to rearrange them. */
export function NavItemList({ wide, gridCols = 1 }: Props) {
  const { navigation } = useShell();
  const {
    navItems: entries,
    catalogue,
    hasCustomOrder,
    isRearranging,
    collapsedGroups,
  } = navigation;
  const location = useLocation();
  const [dragged, setDragged] = useState<string | null>(null);
  const [target, setTarget] = useState(-1);
  // Is -1 while nothing is dragged, and also if the dragged entry leaves the list meanwhile. The
  // marker and the move below both cope with that.
  const from = entries.findIndex(({ to }) => to === dragged);
  // More than one column means tiles, whatever `wide` says; `wide` only decides between row and
  // rail.
  const look: Look = gridCols > 1 ? "tile" : wide ? "row" : "rail";
  // Headers would break up a grid, and while rearranging every entry has to be reachable as a drop
  // target, so neither case has groups.
  const hasGroups = look !== "tile" && catalogue !== "platform" && !isRearranging;

  // Runs after a drop and again at the drag's end. The second call matters when the entry is let
  // go outside the list, where no drop arrives to clear the marker.
  const endDrag = () => {
    setDragged(null);
    setTarget(-1);
  };

  return (
    <ul className={COLUMNS[gridCols]}>
      {entries.map((entry, index) => {
        const group = navGroupOf(entry, index, hasCustomOrder);
        const previous = entries[index - 1];
        // A header stands wherever the group differs from that of the entry before. Entries of one
        // group must therefore be neighbours to share a header.
        const startsGroup =
          hasGroups &&
          (!previous || navGroupOf(previous, index - 1, hasCustomOrder).id !== group.id);
        // Only the wide list with catalogue groups can hide entries, because only there is the
        // header a button that opens them again. The header itself stays, as it does not depend on
        // this.
        const isCollapsed =
          hasGroups && wide && !hasCustomOrder && collapsedGroups.includes(group.id);
        // Shows the dragged entry's face where it would land. Dragged from 1 to 3 it stands after
        // entry 3, from 3 to 1 before entry 1, because a move first takes the entry out and then
        // inserts it at the target index.
        const placeholder = dragged && index === target && from !== index && look !== "tile" && (
          <li
            aria-hidden="true"
            className="my-1 rounded-xl border-2 border-line-strong border-dashed"
          >
            {entries[from] && <EntryFace entry={entries[from]} look={look} />}
          </li>
        );
        return (
          <Fragment key={entry.to}>
            {startsGroup && (
              <li>
                <GroupHeader group={group} wide={wide} isFirst={index === 0} />
              </li>
            )}
            {target < from && placeholder}
            {!isCollapsed && (
              <li
                className={isRearranging ? "ios-jiggle" : undefined}
                onDragOver={(event) => {
                  // A drag that did not start in this list is left to the browser, unless
                  // rearranging is on.
                  if (!dragged && !isRearranging) return;
                  // Browsers refuse a drop on an element whose dragover was not cancelled.
                  event.preventDefault();
                  setTarget(index);
                }}
                onDrop={(event) => {
                  // Keeps the browser from handling the drop itself, such as by opening the
                  // dropped link.
                  event.preventDefault();
                  if (dragged) navigation.move(from, index);
                  endDrag();
                }}
              >
                <EntryLink
                  entry={entry}
                  look={look}
                  isActive={!isRearranging && isNavEntryActive(entry.to, location, catalogue)}
                  isDragged={dragged === entry.to}
                  onDragStart={() => setDragged(entry.to)}
                  onDragEnd={endDrag}
                />
              </li>
            )}
            {target > from && placeholder}
          </Fragment>
        );
      })}
    </ul>
  );
}

type GroupProps = { group: { id: string; title: string }; wide: boolean; isFirst: boolean };

/**
 * Has three forms: a rule between groups on the rail, a plain heading above a custom order, and
 * otherwise a button that folds the group.
 */
function GroupHeader({ group, wide, isFirst }: GroupProps) {
  const { hasCustomOrder, collapsedGroups, toggleGroup } = useShell().navigation;
  const title = "flex w-full items-center gap-1 px-2 font-semibold text-[0.8125rem] text-muted";
  // The rail has no room for titles, and a rule above the very first entry would divide nothing.
  if (!wide) return isFirst ? null : <hr className="mx-3 my-2 border-line" />;
  // The two groups of a custom order cannot be folded, so their title is no button.
  if (hasCustomOrder) return <h2 className={`${title} pt-3 pb-1`}>{group.title}</h2>;

  const isOpen = !collapsedGroups.includes(group.id);
  return (
    <button
      type="button"
      className={`${title} focus-ring min-h-[var(--kv-tap)] rounded-lg text-start hover:text-ink`}
      aria-expanded={isOpen}
      onClick={() => toggleGroup(group.id)}
    >
      <span className="min-w-0 flex-1 leading-tight">{group.title}</span>
      <Icon name={isOpen ? "chevron-down" : "chevron-right"} size={14} />
    </button>
  );
}

type EntryProps = {
  entry: NavEntry;
  look: Look;
  isActive: boolean;
  isDragged: boolean;
  onDragStart: () => void;
  onDragEnd: () => void;
};

/**
 * One link serves three gestures. A tap opens the page, a hold of 450 ms starts rearranging, and a
 * drag moves the entry even without that mode.
 */
function EntryLink({ entry, look, isActive, isDragged, onDragStart, onDragEnd }: EntryProps) {
  const { isRearranging, setRearranging } = useShell().navigation;
  // A ref, so that starting or clearing the timer draws nothing anew.
  const longPress = useRef<number>(undefined);
  const cancelLongPress = () => clearTimeout(longPress.current);
  const about = entry.description ? `${entry.label} — ${entry.description}` : entry.label;

  return (
    <Link
      to={entry.to}
      draggable
      title={isRearranging ? `Drag to move ${entry.label}` : `${about} (drag to reorder)`}
      aria-current={isActive ? "page" : undefined}
      className={`focus-ring block rounded-xl [-webkit-touch-callout:none] ${
        isActive
          ? "bg-[var(--kv-ink)] text-white dark:bg-[#22345f]"
          : "hover:bg-[rgb(var(--kv-shade)/0.06)] dark:hover:bg-white/5"
      } ${isRearranging ? "cursor-grab" : ""} ${isDragged ? "scale-95 opacity-50" : ""}`}
      onClick={(event) => {
        cancelLongPress();
        // The click that follows a long press arrives here too, and by then rearranging is on, so
        // letting go does not leave the page.
        if (isRearranging) event.preventDefault();
      }}
      onPointerDown={() => {
        // Once the mode is on, a hold has nothing left to start.
        if (isRearranging) return;
        longPress.current = window.setTimeout(() => setRearranging(true), LONG_PRESS_MS);
      }}
      onPointerUp={cancelLongPress}
      onPointerLeave={cancelLongPress}
      onPointerCancel={cancelLongPress}
      // A finger that moves wants to scroll.
      onTouchMove={cancelLongPress}
      onContextMenu={(event) => isRearranging && event.preventDefault()}
      onDragStart={(event: DragEvent) => {
        // Otherwise the timer could switch the mode on in the middle of the drag.
        cancelLongPress();
        event.dataTransfer.effectAllowed = "move";
        // The list's drop handler does not read this text; it goes by its own `dragged` state.
        event.dataTransfer.setData("text/plain", entry.to);
        onDragStart();
      }}
      onDragEnd={onDragEnd}
    >
      <EntryFace entry={entry} look={look} isActive={isActive} />
    </Link>
  );
}

const FACES: Record<Look, string> = {
  row: "flex min-h-[max(2.5rem,var(--kv-tap))] items-center gap-2.5 px-2 py-1",
  rail: "grid justify-items-center gap-0.5 px-0.5 py-1.5",
  tile: "grid min-h-20 content-center justify-items-center gap-1 px-1 py-2",
};
const LABELS: Record<Look, string> = {
  row: "line-clamp-2 min-w-0 flex-1 font-medium text-[0.9375rem] leading-tight",
  rail: "line-clamp-2 w-full text-center font-semibold text-[0.6875rem] leading-tight",
  tile: "line-clamp-2 text-center font-semibold text-[0.8125rem] leading-tight",
};

/**
 * Also draws the drop marker, which passes no `isActive` and so keeps the entry's own colour.
 */
export function EntryFace({
  entry,
  look,
  isActive,
}: {
  entry: NavEntry;
  look: Look;
  isActive?: boolean;
}) {
  // Zero shows no badge. The rail pins the number to the icon's corner, a row puts it at the end,
  // and a tile leaves it out.
  const count = useShell().navigation.countFor(entry);
  return (
    <span className={FACES[look]}>
      <span
        className={`relative grid size-7 shrink-0 place-items-center rounded-lg ${isActive ? "text-white" : entry.color}`}
      >
        <Icon name={entry.icon} size={17} />
        {look === "rail" && count > 0 && (
          <span className="badge badge-brand -top-1.5 -right-2 absolute">{count}</span>
        )}
      </span>
      <span className={LABELS[look]}>{entry.label}</span>
      {look === "row" && count > 0 && <span className="badge badge-brand">{count}</span>}
    </span>
  );
}
