import { useCallback, useMemo, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import type { Station } from "../../kitchen";
import type { Dish, MenuCategory } from "../menu-data";
import { CsvFile } from "./CsvFile";
import { DraftReview } from "./DraftReview";
import { findExistingDishes, importLines, isSelected, type MenuImportRow } from "./draft";

type Props = {
  open: boolean;
  restaurant: Restaurant;
  existingItems: readonly Dish[];
  categories: readonly MenuCategory[];
  stations: readonly Station[];
  onClose: () => void;
  /** Reads the menu again. */
  onImported: () => Promise<unknown>;
};

/** Keep it in place while it is closed: the draft waits in it. */
export function MenuImportDialog({
  open,
  restaurant,
  existingItems,
  categories,
  stations,
  onClose,
  onImported,
}: Props) {
  const [rows, setRows] = useState<MenuImportRow[]>([]);
  const [error, setError] = useState<string | null>(null);
  const [isImporting, setIsImporting] = useState(false);
  const existing = useMemo(
    () => findExistingDishes(rows, existingItems, categories),
    [rows, existingItems, categories],
  );
  const changeRow = useCallback(
    (id: string, change: Partial<MenuImportRow>) =>
      setRows((old) => old.map((row) => (row.id === id ? { ...row, ...change } : row))),
    [],
  );
  const selected = rows.map((row, place) => isSelected(row, existing[place]));
  const count = selected.filter(Boolean).length;

  /** A spreadsheet's new dish without a price costs nothing, and shows that; one on the menu keeps its price. */
  function takeCsv(read: MenuImportRow[]) {
    const known = findExistingDishes(read, existingItems, categories);
    setRows(read.map((row, place) => (row.price || known[place] ? row : { ...row, price: "0" })));
  }

  async function confirmImport() {
    setIsImporting(true);
    setError(null);
    const updated = existing.filter((dish, place) => dish && selected[place]).length;
    const { error: refusal } = await supabase.rpc("import_menu", {
      p_restaurant: restaurant.id,
      p_dishes: importLines(rows, existing, categories),
    });
    // After a failure, too: the rows are then compared with the menu as it is.
    await onImported();
    setIsImporting(false);
    if (refusal) return setError(refusal.message || "Failed to save imported items");
    showToast(`Imported ${count} items (${count - updated} added, ${updated} updated)`);
    setRows([]);
    onClose();
  }

  return (
    <Modal
      open={open}
      wide
      onClose={onClose}
      title="Scan Paper Menu / Import Dishes"
      footer={
        rows.length > 0 && (
          <button
            type="button"
            className="btn btn-primary w-full"
            disabled={count === 0 || isImporting}
            aria-busy={isImporting}
            onClick={confirmImport}
          >
            {isImporting ? "Importing…" : `Confirm Import (${count} Dishes)`}
          </button>
        )
      }
    >
      <div className="grid grid-cols-1 gap-4 pb-2">
        <CsvFile stations={stations} isBusy={isImporting} onRead={takeCsv} onError={setError} />
        {error && (
          <p role="alert" className="tone-danger rounded-xl px-3 py-2 font-semibold">
            {error}
          </p>
        )}
        {rows.length > 0 && (
          <DraftReview
            {...{ rows, existing, categories }}
            currency={restaurant.currency}
            onChange={changeRow}
            onDiscard={() => setRows([])}
          />
        )}
      </div>
    </Modal>
  );
}
