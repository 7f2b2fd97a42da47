/*
 * Turns a photo or PDF of a shelf count into a draft that is checked by hand before anything is
 * booked. The file and the known item names go to the AI task, and each count it returns becomes a
 * draft line, matched to a stock item by name where possible. The user corrects match, quantity
 * and inclusion, and only confirming saves the resulting payload. The draft is the one shared
 * state: rows edit it through callbacks, and closing or saving empties it.
 */
import { useState } from "react";
import { AiSetupNotice, fileToAiAttachment, runAiTask, useAiAvailability } from "../../ai";
import { NumberInput } from "../../core/forms/NumberInput";
import { useRestaurant } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import { ReadFileButton, useReading } from "../reading-files";
import { type CountResult, saveCounts } from "./queries";
import { type CountDraftLine, countPayload } from "./scanned-lines";
import { formatStockQty, matchByName, type StockItem } from "./stock";

type Props = {
  open: boolean;
  items: readonly StockItem[];
  onClose: () => void;
  /**
   * Receives the saved results, or an empty list if the save returned no data.
   */
  onReconciled: (rows: CountResult[]) => void;
};

export function StockCountScanDialog({ open, items, onClose, onReconciled }: Props) {
  const restaurant = useRestaurant();
  const ai = useAiAvailability(restaurant);
  const [draft, setDraft] = useState<CountDraftLine[]>([]);
  const [isSaving, setIsSaving] = useState(false);
  // Returns a message when reading fails or finds nothing, and nothing when it succeeds. In the
  // failing cases an earlier draft is left as it was; a successful reading replaces it completely.
  const reading = useReading("Could not read stock count sheet.", async (file) => {
    const input = {
      file: await fileToAiAttachment(file),
      itemNames: items.map(({ name }) => name),
    };
    const result = await runAiTask({ restaurantId: restaurant.id, task: "stock_count", input });
    if (!result.ok) return result.message;
    const { counts } = result.output;
    if (counts.length === 0) {
      return "No clearly written quantities were found on that sheet. Try a clearer photo.";
    }
    // The position serves as id, because the same name may be written twice on a sheet and both
    // lines need their own entry.
    setDraft(
      counts.map(({ name, qty }, place) => {
        // A name without a match starts excluded and with an empty item id, so it takes a
        // deliberate choice to bring it into the count.
        const item = matchByName(name, items);
        return {
          id: place,
          included: item !== undefined,
          writtenName: name,
          stockItemId: item?.id ?? "",
          countedQty: String(qty),
        };
      }),
    );
  });

  // Derived from the draft on every render, so the number on the confirm button is the number of
  // rows that would be saved. An empty payload disables that button.
  const payload = countPayload(draft);
  const change = (id: number, changes: Partial<CountDraftLine>) =>
    setDraft(draft.map((line) => (line.id === id ? { ...line, ...changes } : line)));
  // Resets the draft and the reading state together, so the next opening does not start with old
  // lines or an old message.
  function clear() {
    setDraft([]);
    reading.clear();
  }

  // A failed save keeps the draft, so corrections made by hand are not lost. After a success the
  // draft is emptied before the caller hears of it.
  async function record() {
    setIsSaving(true);
    const success = "Stock count confirmed & saved";
    const { ok, data } = await saveCounts(restaurant.id, payload, success);
    setIsSaving(false);
    if (!ok) return;
    clear();
    onReconciled(data ?? []);
  }

  return (
    <Modal
      open={open}
      wide
      title="Scan stock count sheet (AI)"
      onClose={() => {
        clear();
        onClose();
      }}
      footer={
        draft.length > 0 && (
          <div className="flex flex-wrap justify-end gap-2">
            <button type="button" className="btn" disabled={isSaving} onClick={() => setDraft([])}>
              Discard draft
            </button>
            <button
              type="button"
              className="btn btn-primary"
              disabled={isSaving || payload.length === 0}
              onClick={record}
            >
              {isSaving ? "Recording…" : `Confirm & record count (${payload.length} items)`}
            </button>
          </div>
        )
      }
    >
      <div className="flex flex-col gap-4">
        <p>
          Upload a handwritten or printed shelf-count sheet. Review matched stock items, expected
          shelf quantities, and counted quantities line-by-line before recording movements.
        </p>
        <AiSetupNotice availability={ai} label="AI count-sheet reading is unavailable" />
        {ai.available && (
          <ReadFileButton
            reading={reading}
            icon="ai"
            label="Select count sheet photo or PDF"
            busyLabel="Reading count sheet…"
            disabled={isSaving}
          />
        )}
        {draft.length > 0 && (
          <>
            <p className="tone-warning rounded-xl p-4 text-sm">
              <b>Line-by-line reconciliation required:</b> Verify every matched stock item and
              counted quantity below. Stock movements are only recorded when you click{" "}
              <b>Confirm & record count</b>.
            </p>
            <ul className="divide-y divide-line">
              {draft.map((line) => (
                <CountLine
                  key={line.id}
                  line={line}
                  items={items}
                  onChange={(changes) => change(line.id, changes)}
                />
              ))}
            </ul>
          </>
        )}
      </div>
    </Modal>
  );
}

type LineProps = {
  line: CountDraftLine;
  items: readonly StockItem[];
  onChange: (changes: Partial<CountDraftLine>) => void;
};

/**
 * One editable draft line without state of its own. Choosing a stock item also ticks the line and
 * choosing "Unmatched" unticks it; the checkbox can still exclude a matched line.
 */
function CountLine({ line, items, onChange }: LineProps) {
  const { included, writtenName, stockItemId, countedQty } = line;
  const item = items.find(({ id }) => id === stockItemId);
  // Counted minus expected, undefined without a matched item. Rounding to three decimals removes
  // floating-point remainders: 2.3 counted against 2 gives 0.2999999999999998, shown as 0.3. An
  // empty quantity counts as 0 here, so the whole expected stock appears as missing.
  const variance = item && Math.round((Number(countedQty) - item.qty) * 1000) / 1000;
  // No match and no difference both stay muted; less than expected is red, more is green.
  const ink = !variance ? "text-muted" : variance < 0 ? "text-danger" : "text-success";
  return (
    <li
      className={`grid grid-cols-[auto_1fr] items-center gap-x-3 gap-y-2 py-3 md:grid-cols-[auto_1fr_1.5fr_9rem_6rem] ${included ? "" : "kv-off"}`}
    >
      <input
        type="checkbox"
        className="checkbox"
        aria-label={`Include ${writtenName}`}
        checked={included}
        onChange={(event) => onChange({ included: event.target.checked })}
      />
      <span className="font-semibold">{writtenName}</span>
      <select
        className="input max-md:col-start-2"
        aria-label={`Match stock item for ${writtenName}`}
        value={stockItemId}
        onChange={({ target: { value } }) =>
          onChange({ stockItemId: value, included: value !== "" })
        }
      >
        <option value="">— Unmatched (skip) —</option>
        {items.map(({ id, name, unit }) => (
          <option key={id} value={id}>
            {name} ({unit})
          </option>
        ))}
      </select>
      <label className="flex items-center gap-2 text-sm max-md:col-start-2">
        <NumberInput
          min={0}
          aria-label={`Counted qty for ${writtenName}`}
          value={countedQty}
          onChange={(text) => onChange({ countedQty: text })}
        />
        {item?.unit}
      </label>
      <span className="text-sm max-md:col-start-2">
        <span className="text-muted">
          expected {item ? `${formatStockQty(item.qty)} ${item.unit}` : "—"}
        </span>
        <span className={`block font-bold ${ink}`}>
          {variance === undefined ? "—" : `${variance > 0 ? "+" : ""}${variance} ${item?.unit}`}
        </span>
      </span>
    </li>
  );
}
