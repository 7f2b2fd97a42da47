/*
 * Holds the working state of the floor editor and offers every command on it. The room comes from
 * useRoomEdits, with unsaved steps already applied, and is narrowed here to the shown plan;
 * selection, history, clipboard and deleted tables are local state. Most commands compute a
 * RoomEdit from the floor and pass it to change(), which records a snapshot for undo before the
 * edit joins the queue. Undo, redo, putting back and silent patches go to room.edit directly,
 * because they must not add an ordinary undo step.
 */
import { useMemo, useRef, useState } from "react";
import { newId } from "../../core/new-id";
import { useStableActions } from "../../core/stable-actions";
import { showToast } from "../../core/toast";
import type { FloorElement } from "../layout/floor-objects";
import { compareTableLabels } from "../layout/placement";
import type { DiningTable, FloorPlan, OpenOrder } from "../rows";
import {
  arrange,
  changeElement,
  changeTable,
  copyOf,
  fieldsOf,
  type LayoutClipboard,
  type LayoutSnapshot,
  moveSelected,
  newElementId,
  newObject,
  newTable,
  paste,
  reorderObjects,
  restore,
  rotateSelected,
  snapshotOf,
} from "./commands";
import type { PaletteEntry } from "./palette";
import type { NewTable, RoomEdit, TableChange } from "./room-edit";
import {
  countOf,
  type Floor,
  type ItemKind,
  join,
  NOTHING,
  only,
  pick,
  press,
  type Rect,
  type Selection,
  within,
} from "./selection";
import { blueprintStarterElements, matchStarterTables } from "./starter-restaurant";
import { starterStrip } from "./starter-strip";
import { nextTableLabel } from "./table-presets";
import { useRoomEdits } from "./use-room-edits";

/**
 * The oldest snapshot falls out when a 36th is pushed.
 */
const MOST_UNDO_STEPS = 35;
export const items = (count: number) => `${count} ${count === 1 ? "item" : "items"}`;
const tablesText = (labels: readonly string[]) =>
  labels.length === 1 ? `Table ${labels[0]}` : `${labels.length} tables`;

export type StudioSource = {
  restaurantId: string;
  plan: FloorPlan | undefined;
  /** Every table of the restaurant. */
  tables: readonly DiningTable[];
  /**
   * Only the presence of a key is asked for here, so a table in this map counts as having an open
   * order even if its list were empty.
   */
  ordersAt: ReadonlyMap<string, readonly OpenOrder[]>;
  onError: (text: string | null) => void;
};

/**
 * In both lists the newest snapshot stands last.
 */
type History = { undo: readonly LayoutSnapshot[]; redo: readonly LayoutSnapshot[] };
const NO_HISTORY: History = { undo: [], redo: [] };

export type Studio = ReturnType<typeof useStudio>;

/** Everything that can be done on the drawing board, and what is selected there. */
export function useStudio({ restaurantId, plan, tables, ordersAt, onError }: StudioSource) {
  const room = useRoomEdits({ restaurantId, plan, tables, onError });
  const { allTables, elements } = room;
  // filter makes a new array, so sorting it in place leaves allTables in its own order.
  const floor: Floor = useMemo(
    () => ({
      tables: allTables
        .filter(({ floor_plan_id }) => floor_plan_id === plan?.id)
        .sort(compareTableLabels),
      elements,
    }),
    [allTables, elements, plan?.id],
  );

  const [chosen, setSelection] = useState<Selection>(NOTHING);
  const [history, setHistory] = useState<History>(NO_HISTORY);
  const [clipboard, setClipboard] = useState<LayoutClipboard | null>(null);
  const [deleted, setDeleted] = useState<readonly NewTable[]>([]);
  const [shownPlan, setShownPlan] = useState(plan?.id);
  // Selection, history and deleted tables belong to one plan, so they are dropped while rendering,
  // before the new plan is shown with the old ones. The clipboard stays, which lets a copy be
  // pasted into another plan.
  if (shownPlan !== plan?.id) {
    setShownPlan(plan?.id);
    setSelection(NOTHING);
    setHistory(NO_HISTORY);
    setDeleted([]);
  }

  // A colleague may have taken away what is selected here.
  const selection = useMemo(() => {
    // If everything chosen is still there, the same object is returned and nothing that depends on
    // it is computed again. Otherwise the ids that are gone are left out. The chosen state itself
    // is not changed, so an id that comes back is selected again.
    const there = pick(floor, chosen);
    if (there.tables.length + there.elements.length === countOf(chosen)) return chosen;
    return {
      tables: there.tables.map(({ id }) => id),
      objects: there.elements.map(({ id }) => id),
    };
  }, [floor, chosen]);
  const count = countOf(selection);

  const status = useRef<HTMLParagraphElement>(null);
  /** The same words once more are read again, because the line was empty in between. */
  function announce(text: string) {
    const line = status.current;
    if (!line) return;
    line.textContent = "";
    requestAnimationFrame(() => {
      line.textContent = text;
    });
  }

  // Takes the floor as rendered, that is, before the edit that follows. A new change also empties
  // redo, since those snapshots belong to a course that has been left.
  function pushUndoSnapshot() {
    setHistory(({ undo }) => ({
      undo: [...undo, snapshotOf(floor)].slice(-MOST_UNDO_STEPS),
      redo: [],
    }));
  }
  // The way for a change that one undo should take back. What goes to room.edit directly leaves
  // the history alone.
  function change(edit: RoomEdit) {
    pushUndoSnapshot();
    room.edit(edit);
  }

  // Moves one snapshot across and stores the present floor in its place. With undo [A, B] and the
  // floor at C, undoing leaves undo [A] and redo [C] and restores B. It returns the snapshot for
  // the message, or false when there is nothing to go back to.
  function step(from: "undo" | "redo", to: "undo" | "redo") {
    const snapshot = history[from].at(-1);
    if (!snapshot) return false;
    setHistory({
      ...history,
      [from]: history[from].slice(0, -1),
      [to]: [...history[to], snapshotOf(floor)],
    });
    room.edit(restore(floor, snapshot));
    return snapshot;
  }

  /** Undo keeps tables as many as they are; whoever expected otherwise learns how. */
  function whatStays(snapshot: LayoutSnapshot) {
    // The floor is still the one from before the step, so a table missing in the snapshot was
    // added since. This case comes first; the hint about deleted tables shows only when no table
    // is new.
    const isNew = floor.tables.some(({ id }) => !snapshot.tables.has(id));
    if (isNew) return " · new tables stay, delete them with 🗑";
    return deleted.some(({ id }) => snapshot.tables.has(id))
      ? " · tables return with “Put back”"
      : "";
  }

  /** Kitchen, waiters and guests know a table by its name alone. */
  function warnOfNamesake(label: string, id?: string) {
    // Looks through the whole restaurant, not just this plan, and ignores case: "a1" clashes with
    // "A1". The id keeps a renamed table from clashing with itself. It only warns; the name is
    // kept.
    const same = label.toUpperCase();
    const isTaken = allTables.some(
      (other) => other.id !== id && other.label.toUpperCase() === same,
    );
    if (isTaken)
      showToast(`Two tables are called ${label} now. Their orders could be mixed up.`, "err");
    return isTaken;
  }

  // Turns rows into the form in which an edit adds tables. The id and any qr_token are kept, so a
  // table put back is the same one and not a copy.
  function removeTables(gone: readonly DiningTable[]): readonly NewTable[] {
    return gone.map((table) => ({
      ...fieldsOf(table),
      id: table.id,
      ...(table.qr_token && { qr_token: table.qr_token }),
    }));
  }

  // Objects go without a question, but tables with open orders stay. Of three chosen tables, one
  // of them with an order, two are removed and the message counts one as skipped.
  function deleteSelection() {
    if (count === 0) return 0;
    const { tables: chosenTables, elements: objects } = pick(floor, selection);
    const free = chosenTables.filter(({ id }) => !ordersAt.has(id));
    const skipped = chosenTables.length - free.length;
    // The element list is sent only if an object was chosen; otherwise the edit says nothing about
    // elements.
    change({
      ...(objects.length > 0 && {
        elements: elements.filter(({ id }) => !selection.objects.includes(id)),
      }),
      removed: free.map(({ id }) => id),
    });
    // If every chosen table was skipped, an earlier offer to put tables back stays as it was.
    if (free.length > 0) setDeleted(removeTables(free));
    setSelection(NOTHING);
    if (skipped > 0) showToast(`Skipped ${skipped} table(s) with open orders`, "err");
    else announce("Deleted selected items");
  }

  // Serves both pasting and duplicating. The clipboard is replaced by the one that paste returns,
  // so the next paste starts from there, also after duplicating.
  function pasteFrom(source: LayoutClipboard | null) {
    if (!plan || !source || source.tables.length + source.elements.length === 0) return;
    const pasted = paste(floor, allTables, source);
    change(pasted.edit);
    setClipboard(pasted.clipboard);
    setSelection(pasted.selection);
    const number = countOf(pasted.selection);
    announce(`Pasted ${items(number)}`);
    showToast(`📥 Pasted ${items(number)}`);
  }

  const actions = useStableActions({
    select(kind: ItemKind, id: string, isAdding?: boolean) {
      setSelection(press(selection, kind, id, isAdding));
    },
    selectOnly: (kind: ItemKind, id: string) => setSelection(only(kind, id)),
    clearSelection: () => setSelection(NOTHING),
    selectAll() {
      const all = {
        tables: floor.tables.map(({ id }) => id),
        objects: elements.map(({ id }) => id),
      };
      setSelection(all);
      announce(`Selected all ${countOf(all)} items`);
    },
    selectWithin(rect: Rect, isAdding: boolean) {
      const hit = within(floor, rect);
      setSelection(isAdding ? join(selection, hit) : hit);
    },

    moveSelection(dx: number, dy: number) {
      // A move by nothing would otherwise use up an undo step and empty redo.
      if (count > 0 && (dx !== 0 || dy !== 0)) change(moveSelected(floor, selection, dx, dy));
    },
    rotateSelection(degrees: number) {
      if (count > 0) change(rotateSelected(floor, selection, degrees));
    },
    reorderObjects(to: "front" | "back") {
      if (selection.objects.length === 0) return;
      change(reorderObjects(floor, selection, to));
      announce(to === "front" ? "Brought to front" : "Sent to back");
    },
    deleteSelection,

    copySelection() {
      if (count === 0) return;
      setClipboard(copyOf(floor, selection));
      announce(`Copied ${items(count)}`);
      showToast(`📋 Copied ${items(count)} (Ctrl+V to paste)`);
    },
    // The copy is taken before the deletion. The count is that of the current render, so it still
    // holds after the selection has been cleared.
    cutSelection() {
      if (count === 0) return;
      setClipboard(copyOf(floor, selection, true));
      deleteSelection();
      announce(`Cut ${items(count)}`);
      showToast(`✂️ Cut ${items(count)} (Ctrl+V to paste)`);
    },
    pasteClipboard: () => pasteFrom(clipboard),
    duplicateSelection: () => count > 0 && pasteFrom(copyOf(floor, selection)),

    undoLayout() {
      const snapshot = step("undo", "redo");
      if (!snapshot) return;
      announce("Undid last layout change");
      showToast(`↩ Undo${whatStays(snapshot)}`);
    },
    redoLayout() {
      if (!step("redo", "undo")) return;
      announce("Redid layout change");
      showToast("↪ Redo");
    },
    /** With their old codes, so that what is printed on them still opens their menu. */
    putBack() {
      // The labels and ids are read before the list is emptied. The edit does not pass through
      // change(), so putting back adds no undo step and leaves redo as it is.
      const labels = deleted.map(({ label }) => label);
      room.edit({ added: deleted });
      setSelection({ tables: deleted.map(({ id }) => id), objects: [] });
      setDeleted([]);
      showToast(`${tablesText(labels)} put back`);
    },

    addFloorObject(entry: PaletteEntry) {
      if (!plan) return;
      const object = newObject(entry, elements.length);
      change({ elements: [...elements, object] });
      setSelection(only("object", object.id));
      showToast(`Added ${entry.label}`);
    },
    /** `isSilent` leaves no step to undo, as for a slider on its way. */
    patchFloorObject(id: string, patch: Partial<FloorElement>, isSilent = false) {
      const edit = changeElement(floor, id, patch);
      if (isSilent) room.edit(edit);
      else change(edit);
    },
    duplicateFloorObject(object: FloorElement) {
      // The copy lies 20 to the right and 20 below, so that it does not cover the original: 100,
      // 40 becomes 120, 60.
      const copy = { ...object, id: newElementId(), x: object.x + 20, y: object.y + 20 };
      change({ elements: [...elements, copy] });
      setSelection(only("object", copy.id));
      showToast(`Duplicated ${object.label || object.type}`);
    },

    removeFloorObject(id: string) {
      change({ elements: elements.filter((object) => object.id !== id) });
    },

    // A name of blanks alone counts as none, and the next label is then worked out from all tables
    // of the restaurant, not just those of this plan.
    placeTable(shape: string, seats: number, typed = "") {
      if (!plan) return showToast("Create or select a floor plan first.", "err");
      const label = typed.trim() || nextTableLabel(allTables);
      const table = newTable(floor, label, shape, seats);
      change({ added: [table] });
      setSelection(only("table", table.id));
      // One message appears, not two: the warning takes the place of the confirmation.
      if (!warnOfNamesake(label)) showToast(`Placed Table ${label} (${seats} seats)`);
    },
    // The name is stored in either case. The result is true when no other table bears it.
    renameTable(id: string, label: string) {
      change(changeTable(id, { label }));
      return !warnOfNamesake(label, id);
    },
    patchTable(id: string, patch: TableChange, isSilent = false) {
      if (isSilent) room.edit(changeTable(id, patch));
      else change(changeTable(id, patch));
    },
    // A table with an open order is refused before anything changes. Otherwise an earlier error
    // message is cleared, and the rest of the selection stays.
    deleteTable(table: DiningTable) {
      if (ordersAt.has(table.id)) return onError("This table has an open order.");
      onError(null);
      change({ removed: [table.id] });
      setDeleted(removeTables([table]));
      setSelection({ ...selection, tables: selection.tables.filter((id) => id !== table.id) });
    },

    loadBlueprint() {
      if (!plan) return;
      // Matching tables are changed and missing ones added under new ids, while the elements are
      // replaced as a whole. No table is passed as removed, so the others stay in the room.
      const { changed, missing } = matchStarterTables(floor.tables, allTables);
      change({
        elements: blueprintStarterElements,
        tables: new Map(changed),
        added: missing.map((fields) => ({ ...fields, id: newId() })),
      });
      setSelection(NOTHING);
      showToast(
        "🏛️ Loaded Architectural Restaurant Blueprint (Kitchen, Restrooms, Bar, Dining & Outdoor Patio)",
      );
    },
    autoArrange() {
      change(arrange(floor));
      showToast("✓ Floor tables & seats arranged cleanly");
    },
    applyStarterTemplate() {
      change(arrange(floor, starterStrip()));
      showToast("✓ Floor tables & seats arranged cleanly");
    },
  });

  // Tables and objects are counted apart: one table and one object give both a selectedTable and a
  // selectedObject, while two tables give no selectedTable.
  const selectedTable =
    selection.tables.length === 1
      ? floor.tables.find(({ id }) => id === selection.tables[0])
      : undefined;
  const selectedObject =
    selection.objects.length === 1
      ? elements.find(({ id }) => id === selection.objects[0])
      : undefined;
  return {
    plan,
    floor,
    allTables,
    ordersAt,
    saving: room.saving,
    selection,
    count,
    selectedTable,
    selectedObject,
    canUndo: history.undo.length > 0,
    canRedo: history.redo.length > 0,
    hasClipboard: clipboard !== null && clipboard.tables.length + clipboard.elements.length > 0,
    /** What a bar offers to put back. */
    deletedText: deleted.length > 0 ? tablesText(deleted.map(({ label }) => label)) : null,
    status,
    ...actions,
  };
}
