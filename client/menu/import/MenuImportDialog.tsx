/*
 * Takes a menu from photos or a CSV file to saved dishes: read, review, import, then offer photos
 * for dishes without one. Both sources fill the same draft, in which findExistingDishes matches
 * each row with a dish on the menu. What is shown and saved is derived from that draft and the
 * meanings given to unknown words. After the import the menu is read again, and an offer of photos
 * takes the place of the draft. Lists of rows, matches and selections belong together by index.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from "react";
import { useIsAiOff } from "../../ai";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { Station } from "../../kitchen";
import { dietClassFromTags } from "../dish";
import { parseDishTranslations } from "../dish/text";
import type { Dish, MenuCategory } from "../menu-data";
import { AiActionableError } from "./AiActionableError";
import type { AiErrorRecord } from "./ai-error";
import { bringIntoView } from "./bring-into-view";
import { CsvFile } from "./CsvFile";
import { DraftReview } from "./DraftReview";
import {
  changedRow,
  findExistingDishes,
  importLines,
  isSelected,
  type MenuImportRow,
  type WordMeanings,
  withMeanings,
  withoutNeedlessResearch,
} from "./draft";
import { PhotoStep, PhotoStepButtons } from "./photos/PhotoStep";
import type { ImportPhotoJob } from "./photos/photo-run";
import { usePhotoRun } from "./photos/use-photo-run";
import { PaperMenuScan } from "./scan/PaperMenuScan";
import { useMenuScan } from "./scan/use-menu-scan";
import { UnknownWords } from "./UnknownWords";

export type ImportMode = "ai" | "csv";
const MODES = [
  { value: "ai", label: "📷 Paper Menu Scan (AI)" },
  { value: "csv", label: "CSV Spreadsheet" },
] as const;

type Props = {
  open: boolean;
  initialMode?: ImportMode;
  restaurant: Restaurant;
  existingItems: readonly Dish[];
  categories: readonly MenuCategory[];
  stations: readonly Station[];
  onClose: () => void;
  /** Reads the menu again. */
  onImported: () => Promise<unknown>;
};

/** Keep it in place while it is closed: the draft waits in it, and a scan goes on. */
export function MenuImportDialog({
  open,
  initialMode = "ai",
  restaurant,
  existingItems,
  categories,
  stations,
  onClose,
  onImported,
}: Props) {
  const isAiOff = useIsAiOff();
  const [chosenMode, setMode] = useState<ImportMode>(initialMode);
  // With the AI off, CSV is forced without touching the choice, which counts again once the AI is
  // back.
  const mode = isAiOff ? "csv" : chosenMode;
  // The rows as read and edited. What is derived for display stays out of them, so that it can be
  // worked out afresh.
  const [drafted, setRows] = useState<readonly MenuImportRow[]>([]);
  // A word that isn't in the map hasn't been answered; null means that somebody said it is no
  // allergen.
  const [meanings, setMeanings] = useState<WordMeanings>(new Map());
  /** Words alone when it has nothing to do with the AI. */
  const [error, setError] = useState<AiErrorRecord | string | null>(null);
  const problem = useRef<HTMLDivElement>(null);
  // Whoever confirms a long draft has scrolled past the place where it is said.
  useEffect(() => {
    // Effects run after the alert is in the page, so the ref is filled by now.
    if (error) bringIntoView(problem.current);
  }, [error]);
  const [isImporting, setIsImporting] = useState(false);
  const [hasPhotosOnMenu, setHasPhotosOnMenu] = useState(false);
  const photos = usePhotoRun(restaurant, onImported);
  const [wasOpen, setWasOpen] = useState(open);
  // Setting state while rendering makes React start over before it shows the old state. Because
  // wasOpen is updated first, the condition is false the next time and this can't loop. Opening
  // resets the source and the error and leaves the draft alone; an offer of photos goes too,
  // unless its run is still under way.
  if (open !== wasOpen) {
    setWasOpen(open);
    if (open) {
      setMode(initialMode);
      setError(null);
      if (photos.state !== "running") photos.propose(null);
    }
  }

  const existing = useMemo(
    () => findExistingDishes(drafted, existingItems, categories),
    [drafted, existingItems, categories],
  );
  // Keeps the order and length of drafted, so existing[place] fits these rows as well. Words are
  // translated after needless research is taken out.
  const rows = useMemo(
    () =>
      drafted.map((row, place) => {
        const dish = existing[place];
        return withMeanings(withoutNeedlessResearch(row, dish), meanings, dish);
      }),
    [drafted, existing, meanings],
  );
  // Edits go into drafted, not into the derived rows, or the meanings of words would become part
  // of the draft. The update from the old state needs no dependencies, so the function stays the
  // same and the memo of DraftRow holds.
  const changeRow = useCallback(
    (id: string, change: Partial<MenuImportRow>) =>
      setRows((old) => old.map((row) => (row.id === id ? changedRow(row, change) : row))),
    [],
  );
  const selected = rows.map((row, place) => isSelected(row, existing[place]));
  const count = selected.filter(Boolean).length;

  const scan = useMenuScan({
    restaurant,
    categories,
    onStart: () => setError(null),
    onEnd: ({ rows: read, error: problem, hasPhotosOnMenu: hasPhotos }) => {
      // A scan that read nothing leaves an earlier draft in place. Rows and an error can come
      // together, and then both are shown.
      if (read.length > 0) {
        setRows(read);
        setHasPhotosOnMenu(hasPhotos);
      }
      if (problem) setError(problem);
    },
  });

  /** A spreadsheet's new dish without a price costs nothing, and shows that; one on the menu keeps its price. */
  function takeCsv(read: MenuImportRow[]) {
    // The matches in existing belong to the previous draft, so the new rows need their own before
    // anything is put in for a missing price.
    const known = findExistingDishes(read, existingItems, categories);
    setRows(read.map((row, place) => (row.price || known[place] ? row : { ...row, price: "0" })));
  }

  // rows, existing and count are those of the render in which the button was pressed. Reading the
  // menu again doesn't change them here, so a dish just added still counts as added. With 12
  // selected and 5 of them matched, the toast says 7 added, 5 updated.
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
    // The draft stays after a refusal, so that it can be corrected and confirmed again.
    if (refusal) return setError(refusal.message || "Failed to save imported items");
    showToast(`Imported ${count} items (${count - updated} added, ${updated} updated)`);
    setRows([]);
    scan.clear();
    const jobs = photoJobs(rows, existing);
    // Photos are offered after a scan, and not when no dish lacks one; in both other cases the
    // dialog is done.
    if (mode === "csv" || jobs.length === 0) return onClose();
    photos.propose({ jobs, added: count - updated, updated, hasPhotosOnMenu });
  }

  // For leaving by the dialog's own close. The links to the settings are given onClose instead,
  // and so don't ask the scan to stop.
  function close() {
    scan.stop();
    photos.stop();
    onClose();
  }

  // While there is an offer, it fills the dialog. The buttons in the footer go away during a run.
  if (photos.offer) {
    const step = { photos, offer: photos.offer, onClose };
    return (
      <Modal
        open={open}
        wide
        onClose={close}
        title="Generate AI Dish Photos?"
        footer={photos.state !== "running" && <PhotoStepButtons {...step} />}
      >
        <PhotoStep {...step} />
      </Modal>
    );
  }
  return (
    <Modal
      open={open}
      wide
      onClose={close}
      title={isAiOff ? "Import Dishes" : "Scan Paper Menu / Import Dishes"}
      footer={
        rows.length > 0 && (
          <button
            type="button"
            className="btn btn-primary w-full"
            disabled={count === 0 || isImporting || scan.progress !== null}
            aria-busy={isImporting}
            onClick={confirmImport}
          >
            {isImporting ? "Importing…" : `Confirm Import (${count} Dishes)`}
          </button>
        )
      }
    >
      <div className="grid grid-cols-1 gap-4 pb-2">
        <SegmentedButtons
          label="Import source"
          options={isAiOff ? MODES.filter(({ value }) => value === "csv") : MODES}
          value={mode}
          onChange={(next) => {
            setMode(next);
            setError(null);
          }}
        />
        {mode === "csv" ? (
          <CsvFile stations={stations} isBusy={isImporting} onRead={takeCsv} onError={setError} />
        ) : (
          <PaperMenuScan
            {...{ restaurant, scan }}
            onPages={() => setError(null)}
            onOpenSettings={onClose}
          />
        )}
        {error && (
          <div ref={problem} className="scroll-mt-2">
            {typeof error === "string" ? (
              <p role="alert" className="tone-danger rounded-xl px-3 py-2 font-semibold">
                {error}
              </p>
            ) : (
              <AiActionableError error={error} onOpenSettings={onClose} />
            )}
          </div>
        )}
        {rows.length > 0 && (
          <DraftReview
            {...{ rows, existing, categories }}
            currency={restaurant.currency}
            onChange={changeRow}
            onDiscard={() => setRows([])}
          >
            <UnknownWords
              rows={drafted}
              meanings={meanings}
              onMeaning={(word, meaning) =>
                setMeanings((old) => {
                  // The old answer is taken out first, then the new one is added, unless it is
                  // undefined, which takes the answer back. It has to be a new Map: a changed old
                  // one would look the same to useMemo, and the rows would keep their allergens.
                  const others = [...old].filter(([other]) => other !== word);
                  return new Map(meaning === undefined ? others : [...others, [word, meaning]]);
                })
              }
            />
          </DraftReview>
        )}
      </div>
    </Modal>
  );
}

/** Dishes that were just saved and have no photo yet. */
function photoJobs(
  rows: readonly MenuImportRow[],
  existing: readonly (Dish | undefined)[],
): ImportPhotoJob[] {
  return rows.flatMap((row, place) => {
    const dish = existing[place];
    // Either kind of stored picture is enough to leave a dish out, as is a row that wasn't
    // imported.
    if (!isSelected(row, dish) || dish?.image_path || dish?.images?.length) return [];
    // A new dish has no id from the menu yet and goes by its row's id, so the import has to store
    // it under that one. Name and diet are as reviewed; an empty description falls back to the
    // dish's.
    return {
      id: dish?.id ?? row.id,
      name: row.name.trim(),
      description: row.description || parseDishTranslations(dish).base,
      diet: row.diet ?? dietClassFromTags(dish?.diet_labels),
      status: "pending" as const,
    };
  });
}
