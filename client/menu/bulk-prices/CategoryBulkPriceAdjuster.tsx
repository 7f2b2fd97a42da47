/*
 * Lets the user raise or lower the prices of one category or of all dishes, with a preview before
 * anything is sent. The chosen target, kind and value go through newPrices into a list of changes,
 * and that same list feeds the preview, the count on the button and the request. Applying asks for
 * confirmation, sends the list in one call, waits for the dishes to be reloaded and then closes.
 * If no answer came, the list is frozen and the inputs are locked, so that a retry sends the same
 * prices.
 */
import { useCallback, useDeferredValue, useMemo, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { SelectField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { formatMoney } from "../../core/money";
import { showToast } from "../../core/toast";
import { LongList } from "../../core/ui/LongList";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { useConfirm } from "../../core/ui/use-confirm";
import type { Dish, MenuCategory } from "../menu-data";
import { newPrices, type PriceChange } from "./new-prices";

type Props = {
  restaurantId: string;
  items: readonly Dish[];
  categories: readonly MenuCategory[];
  currency: string;
  locale: string;
  onClose: () => void;
  /**
   * Awaited before the dialog stops being busy, so it should settle only once the fresh dishes are
   * there.
   */
  onAdjusted: () => Promise<unknown>;
};

const KINDS = [
  { value: "percent", label: "% Percentage" },
  { value: "fixed", label: "Fixed +/-" },
] as const;
/**
 * Keyed by kind, so switching the kind swaps the buttons. Negative values lower the price. A
 * preset just fills the text field, as if it had been typed.
 */
const PRESETS = {
  percent: [5, 10, 15, 20, -5, -10],
  fixed: [0.5, 1, 2, -0.5, -1],
};
/**
 * Shared by the heading row and PriceRow; with separate classes the columns could drift apart.
 */
const COLUMNS =
  "grid grid-cols-[minmax(0,1fr)_repeat(3,4.5rem)] gap-1 max-sm:text-xs sm:grid-cols-[minmax(0,1fr)_repeat(3,5.5rem)] sm:gap-2 sm:px-3";

export function CategoryBulkPriceAdjuster(props: Props) {
  const { restaurantId, items, categories, currency, locale, onClose, onAdjusted } = props;
  // Either a category's id or "all", which stands for no filter.
  const [target, setTarget] = useState("all");
  const [kind, setKind] = useState<"percent" | "fixed">("percent");
  // Kept as text so that half-typed input such as "-" or "1." isn't rewritten while typing.
  const [text, setText] = useState("10");
  const [isBusy, setIsBusy] = useState(false);
  /** Sent, but no answer came: it may have happened, so a second attempt repeats exactly this. */
  const [unanswered, setUnanswered] = useState<PriceChange[]>();
  const { confirm, dialog } = useConfirm();

  // Input without a number in it, such as "" or "-", parses to NaN and becomes 0, which disables
  // the button.
  const value = Number.parseFloat(text) || 0;
  const preview = useMemo(() => {
    const dishes = items.filter(({ category_id }) => target === "all" || category_id === target);
    // A frozen list wins over a newly calculated one. After a lost answer the reloaded dishes may
    // already have the new prices; calculating from those would add the percentage twice, turning
    // 100 into 110 and then 121 at 10%.
    return unanswered ?? newPrices(dishes, kind, value, currency);
  }, [items, target, kind, value, unanswered, currency]);
  // Only the drawn list may lag behind fast typing. The count on the button and the request use
  // preview itself.
  const shown = useDeferredValue(preview);
  // Stays the same function until the currency or the locale changes, so typing a value doesn't
  // hand the list a new one on each render.
  const renderChange = useCallback(
    (change: PriceChange) => (
      <PriceRow
        key={change.id}
        change={change}
        money={(sum) => formatMoney(sum, currency, locale)}
      />
    ),
    [currency, locale],
  );

  async function apply() {
    const question = `Apply price adjustment to ${preview.length} items? This will update their selling price.`;
    // Declining ends here, before the dialog turns busy or anything is sent.
    if (!(await confirm(question, "Apply"))) return;
    setIsBusy(true);
    // Each entry carries the old price beside the new one, so the request says which price the
    // change was worked out from. The name and the difference serve the preview alone and are left
    // out.
    const { error, status } = await supabase.rpc("change_dish_prices", {
      p_restaurant: restaurantId,
      p_prices: preview.map(({ id, old, new: price }) => ({ id, old, new: price })),
    });
    // Runs after a failure too, because a call whose answer was lost may still have changed the
    // prices. The button stays disabled until the reload is done.
    await onAdjusted();
    setIsBusy(false);
    if (error) {
      // Status 0 means that no response arrived, so the list is kept for an exact repeat. Any
      // other status is an answer from the server: the list is released, and the preview is worked
      // out again from the reloaded dishes.
      setUnanswered(status === 0 ? preview : undefined);
      // Returns without closing, which leaves the dialog open for another attempt.
      return showToast(error.message || "Error updating some items", "err");
    }
    showToast(`✓ Updated prices for ${preview.length} items`);
    onClose();
  }

  // Counts over all the dishes and not just the chosen target, so the numbers in the category menu
  // stay put while the selection changes.
  const countOf = (id: string) => items.filter(({ category_id }) => category_id === id).length;
  return (
    <Modal
      open
      wide
      onClose={onClose}
      title="Category Bulk Price Adjuster"
      footer={
        <button
          type="button"
          className="btn btn-primary w-full"
          disabled={isBusy || preview.length === 0 || value === 0}
          aria-busy={isBusy}
          onClick={apply}
        >
          {isBusy ? "Updating prices…" : `Apply Price Changes to ${preview.length} Dishes`}
        </button>
      }
    >
      <div className="grid grid-cols-1 gap-4 pb-2">
        <p className="text-muted">
          Increase or decrease selling prices across an entire category or all dishes at once.
        </p>
        <fieldset className="contents" disabled={isBusy || unanswered !== undefined}>
          <div className="grid items-end gap-4 sm:grid-cols-2">
            <SelectField
              label="Target Category"
              value={target}
              onChange={(event) => setTarget(event.target.value)}
            >
              <option value="all">All Categories ({items.length} dishes)</option>
              {categories.map(({ id, name }) => (
                <option key={id} value={id}>
                  {name} ({countOf(id)})
                </option>
              ))}
            </SelectField>
            <SegmentedButtons
              label="Adjustment Type"
              options={KINDS}
              value={kind}
              onChange={setKind}
              isOneRow
            />
            <label className="label">
              {kind === "percent" ? "Value (e.g. +10 or -5)" : `Value (${currency})`}
              <span className="relative">
                <NumberInput
                  className="input pe-14"
                  placeholder={kind === "percent" ? "10" : "1.50"}
                  value={text}
                  onChange={setText}
                />
                <span className="absolute inset-y-0 end-3.5 grid place-items-center font-normal text-muted">
                  {kind === "percent" ? "%" : currency}
                </span>
              </span>
            </label>
            {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
            <div role="group" aria-label="Presets" className="flex flex-wrap items-center gap-2">
              <span className="text-muted text-sm">Presets:</span>
              {PRESETS[kind].map((preset) => (
                <button
                  key={preset}
                  type="button"
                  className="btn btn-sm"
                  onClick={() => setText(String(preset))}
                >
                  {preset > 0 && "+"}
                  {kind === "percent" ? `${preset}%` : preset.toFixed(2)}
                </button>
              ))}
            </div>
          </div>
        </fieldset>
        <section className="grid grid-cols-1 gap-2">
          <h3 className="font-bold">Preview Impact ({preview.length} items):</h3>
          <div className={`${COLUMNS} font-semibold text-muted text-sm`} aria-hidden>
            <span>Item</span>
            <span className="text-end">Current</span>
            <span className="text-end">New Price</span>
            <span className="text-end">Change</span>
          </div>
          <LongList items={shown} className="grid grid-cols-1" itemHeight={37}>
            {renderChange}
          </LongList>
        </section>
      </div>
      {dialog}
    </Modal>
  );
}

/**
 * The money function already knows the currency and the locale, so a row needs neither.
 */
type RowProps = { change: PriceChange; money: (amount: number) => string };

function PriceRow({ change, money }: RowProps) {
  // The field called new is renamed, since new is a reserved word and can't name a variable.
  const { name, old, new: price, delta } = change;
  // A rise is green, a fall red and no change muted. Below, a plus sign is added by hand for a
  // rise, a fall is left to the money format, and a difference of 0 is drawn as a dash.
  const tone = delta > 0 ? "text-success" : delta < 0 ? "text-danger" : "text-muted";
  return (
    <div className={`${COLUMNS} border-line border-t py-2 text-sm`}>
      <span className="truncate">{name}</span>
      <span className="text-end">{money(old)}</span>
      <span className="text-end font-bold">{money(price)}</span>
      <span className={`text-end font-semibold ${tone}`}>
        {delta === 0 ? "—" : `${delta > 0 ? "+" : ""}${money(delta)}`}
      </span>
    </div>
  );
}
