/*
 * Shows the dialog in which one happy hour is created, changed or deleted. The offer is turned
 * into form state by formOf, each input changes that state through one setter, and on saving
 * problemIn checks it before rowOf turns it back into a database row. While somebody edits, the
 * unsaved schedule is compared with the existing offers, and an overlap is shown as a note that
 * does not hold up saving. Saving and deleting share one path for the busy state, the error
 * message and the success toast.
 */
import { useId, useState } from "react";
import { deleteRow } from "../../core/backend/write";
import { Field, SelectField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { useRowForm } from "../../core/forms/row-form";
import { formatMoney, formatMoneySmart } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { offerStackingMode } from "../../core/session/settings-sections";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import type { Dish, MenuCategory } from "../../menu";
import { Group } from "../Group";
import {
  findOverlap,
  HAPPY_HOUR_PRESETS,
  type Offer,
  trimToHhmm,
  usualBanner,
  WEEKDAYS_MON_FIRST,
} from "./schedule";

type Props = {
  /** Without an id it becomes a new offer. */
  initial: Partial<Offer>;
  /**
   * The unsaved schedule is compared with these on each render.
   */
  existingOffers: readonly Offer[];
  categories: readonly MenuCategory[];
  items: readonly Dish[];
  onClose: () => void;
  /**
   * Called after a successful delete too, so the parent has to expect that the offer is gone.
   */
  onSaved: () => void;
};

/**
 * Days are numbered from Sunday as 0, so the weekend is 6 and 0. A group replaces the chosen days
 * and does not add to them: Weekdays after Weekends leaves 1 to 5.
 */
const DAY_GROUPS = [
  { label: "Weekdays", days: [1, 2, 3, 4, 5] },
  { label: "Weekends", days: [6, 0] },
  { label: "Everyday", days: [1, 2, 3, 4, 5, 6, 0] },
];

/**
 * Fills the gaps of a new offer with defaults. With ?? a stored 0 or false survives: an offer with
 * active false opens as inactive. The times use || so that an empty text also falls back, to 17:00
 * and 19:00. The value is kept as text, so that a half-typed or emptied number can stand in the
 * input until it is saved. One stored date is enough to open the form with the date period ticked.
 */
const formOf = (offer: Partial<Offer>) => ({
  name: offer.name ?? "Special Discount Offer",
  hasPeriod: Boolean(offer.start_date || offer.end_date),
  startDate: offer.start_date ?? "",
  endDate: offer.end_date ?? "",
  priority: offer.priority ?? 0,
  days: offer.days ?? [1, 2, 3, 4, 5],
  start: trimToHhmm(offer.start_time) || "17:00",
  end: trimToHhmm(offer.end_time) || "19:00",
  discountType: offer.discount_type ?? "percent",
  value: String(offer.discount_value ?? 20),
  appliesTo: offer.applies_to ?? "all",
  categoryId: offer.category_id ?? "",
  itemIds: offer.item_ids ?? [],
  allowsCoupons: offer.allow_coupons ?? false,
  allowsPoints: offer.allow_loyalty_points ?? false,
  banner: offer.banner_message ?? "🎉 Special Offer is LIVE! Special prices active now.",
  description: offer.description ?? "",
  active: offer.active ?? true,
});
/**
 * Follows formOf, so a new field is added there and then also needs its column in rowOf, or it is
 * not saved.
 */
type Form = ReturnType<typeof formOf>;

/**
 * Gives the first problem found, in the words shown to the user, or undefined when the form may be
 * saved.
 */
function problemIn(form: Form): string | undefined {
  if (!form.name.trim()) return "Name is required";
  if (form.days.length === 0) return "Select at least one day of the week";
  // The form opens with both times filled, but a time input can be emptied and then gives an empty
  // text. Their order is not asked about: 22:00 to 02:00 passes.
  if (!form.start || !form.end) return "Start and End times are required";
  // Written as "not greater than 0" to catch text that is no number as well: that becomes NaN, for
  // which value <= 0 would be false and let it through. An emptied input becomes 0 and is refused
  // too.
  if (!(Number(form.value) > 0)) return "Discount value must be greater than 0";
  // Date inputs give year-month-day, which sorts as text in the order of time: "2026-06-01" >
  // "2026-05-31". Equal dates pass, for an offer of one day. With one date left empty there is
  // nothing to compare.
  if (form.hasPeriod && form.startDate && form.endDate && form.startDate > form.endDate)
    return "Start date must be before or equal to End date";
  // Asks for a category or items just where that scope is chosen. What is left over from another
  // scope does no harm here, as rowOf drops it.
  if (form.appliesTo === "category" && !form.categoryId) return "Please select a menu category";
  if (form.appliesTo === "items" && form.itemIds.length === 0)
    return "Please select at least one item";
  return undefined;
}

/**
 * Empty dates become null. The form keeps its dates when the period is unticked, so ticking it
 * again brings them back, but they count neither for the row nor for the overlap. A period ticked
 * with both dates empty is saved as two nulls, and so opens unticked next time.
 */
const periodOf = ({ hasPeriod, startDate, endDate }: Form) => ({
  start_date: (hasPeriod && startDate) || null,
  end_date: (hasPeriod && endDate) || null,
});

/**
 * Keeps the target columns in step with the scope. Somebody who picks three items and then
 * switches to a category saves that category and an empty item list, though the form still holds
 * the three. A banner or description of nothing but spaces becomes null.
 */
const rowOf = (form: Form) => ({
  name: form.name.trim(),
  days: form.days,
  start_time: form.start,
  end_time: form.end,
  ...periodOf(form),
  priority: form.priority,
  discount_type: form.discountType,
  discount_value: Number(form.value),
  applies_to: form.appliesTo,
  category_id: form.appliesTo === "category" ? form.categoryId : null,
  item_ids: form.appliesTo === "items" ? form.itemIds : [],
  allow_coupons: form.allowsCoupons,
  allow_loyalty_points: form.allowsPoints,
  banner_message: form.banner.trim() || null,
  description: form.description.trim() || null,
  active: form.active,
});

/** Adds the entry, or takes it out when it is there. */
const toggled = <T,>(list: readonly T[], entry: T) =>
  list.includes(entry) ? list.filter((known) => known !== entry) : [...list, entry];

/**
 * Takes the offer into its state on the first render and does not follow later changes of initial.
 * To edit another offer, the parent has to mount the editor afresh.
 */
export function HappyHourEditor(props: Props) {
  const { initial, existingOffers, categories, items, onClose, onSaved } = props;
  const restaurant = useRestaurant();
  // Changes the wording here, in the priority hint and the overlap note. The row that is saved
  // does not depend on it.
  const isStacking = offerStackingMode(restaurant.settings) === "stack";
  const formId = useId();
  const { confirm, dialog } = useConfirm();
  const [form, setForm] = useState(() => formOf(initial));
  const [error, setError] = useState("");
  // Disables the footer's buttons while a write runs, so that a second click does not send it
  // again.
  const [isBusy, setIsBusy] = useState(false);
  // Builds the banner that belongs to the given form state, and not to the current one, because
  // the setter below needs it for the state before and after a change. A percentage of "20" goes
  // in as "20%", a fixed amount as money in the restaurant's currency.
  const bannerOf = ({ discountType, value, end }: Form) =>
    usualBanner(
      discountType === "percent"
        ? `${value}%`
        : formatMoneySmart(Number(value), restaurant.currency, restaurant.locale),
      end,
    );
  // Each input goes through here, so that the banner can follow. The known banner is compared with
  // the one its own old values give: if they match, nobody has rewritten it. When the value goes
  // from "20" to "25", a banner built for 20% is rebuilt for 25%. The comparison has to use the
  // old state, as the new values would already give another text. A change that brings its own
  // banner is left alone, even when the text typed before was the generated one.
  const set = (change: Partial<Form>) =>
    setForm((known) => {
      const next = { ...known, ...change };
      // Guests read it: until somebody writes his own, it says what the offer is.
      return known.banner === bannerOf(known) && change.banner === undefined
        ? { ...next, banner: bannerOf(next) }
        : next;
    });
  const isPercent = form.discountType === "percent";
  // Worked out anew on each render, so the note follows the days, times and dates as they are
  // edited. The dates go through periodOf as they do for saving, so an unticked period is compared
  // as one without dates.
  const overlap = findOverlap(
    {
      id: initial.id,
      days: form.days,
      start_time: form.start,
      end_time: form.end,
      ...periodOf(form),
    },
    existingOffers,
  );

  // The columns of one group have meaning only together: a discount_value of 20 is a percentage or
  // an amount depending on discount_type, and category_id and item_ids depend on applies_to.
  const saveRow = useRowForm("happy_hours", initial, rowOf(form), [
    ["discount_type", "discount_value"],
    ["start_time", "end_time"],
    ["applies_to", "category_id", "item_ids"],
  ]);

  // Takes a function and not a running request, so that the old error is cleared and the buttons
  // are disabled before anything is sent.
  async function write(call: () => ReturnType<typeof saveRow>, success: string) {
    setError("");
    setIsBusy(true);
    // This error is the answer of the call and hides the state of the same name inside this
    // function.
    const { error } = await call();
    setIsBusy(false);
    // Returns before onSaved, so that after a failure the message appears above the form and the
    // entries are kept for another try.
    if (error) return setError(error.message);
    showToast(success);
    onSaved();
  }

  // Runs when the form is submitted. A problem ends it before any request is made. The
  // restaurant's id is handed over here, since rowOf holds just what the form can change.
  function save() {
    const problem = problemIn(form);
    if (problem) return setError(problem);
    const success = initial.id ? "Happy Hour updated" : "Happy Hour created";
    return write(() => saveRow({ restaurant_id: restaurant.id }), success);
  }

  // Gets the id as an argument because initial.id may be missing. The Delete button is rendered
  // only for an offer that has one. Declining the question leaves the form and its error as they
  // were.
  async function remove(id: string) {
    if (!(await confirm(`Delete happy hour "${form.name}"?`, "Delete"))) return;
    await write(() => deleteRow("happy_hours", id), "Happy hour deleted");
  }

  // The submit button stands in the footer, outside the form element, and reaches it through
  // form={formId}; without that a click would submit nothing. The priority is parsed as it is
  // typed, with 0 for an emptied input, while the discount value stays text until it is saved.
  return (
    <Modal
      open
      sheet
      onClose={onClose}
      title={initial.id ? "Edit Happy Hour" : "Create Happy Hour"}
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          {initial.id && (
            <button
              type="button"
              className="btn btn-ghost me-auto text-danger"
              disabled={isBusy}
              onClick={() => remove(initial.id as string)}
            >
              Delete
            </button>
          )}
          <button type="button" className="btn" disabled={isBusy} onClick={onClose}>
            Cancel
          </button>
          <button type="submit" form={formId} className="btn btn-primary" disabled={isBusy}>
            {isBusy ? "Saving…" : initial.id ? "Save Changes" : "Create Happy Hour"}
          </button>
        </div>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-5" onSubmit={submits(save)}>
        {error && (
          <p role="alert" className="tone-danger rounded-xl px-4 py-2.5">
            {error}
          </p>
        )}
        <div className="flex flex-wrap items-end gap-x-4 gap-y-2">
          <Field
            label="Happy Hour Name"
            className="flex-1 basis-64"
            required
            placeholder="e.g. Evening Cocktail Rush, Sunset Deals"
            value={form.name}
            onChange={(event) => set({ name: event.target.value })}
          />
          <Check label="Active" checked={form.active} onChange={(active) => set({ active })} />
        </div>
        {overlap && <OverlapNote name={overlap.name} isAllowed={isStacking} />}

        <Group title="Dates and priority">
          <Check
            label="📅 Specific Date Period (e.g. Festival / Seasonal)"
            checked={form.hasPeriod}
            onChange={(hasPeriod) => set({ hasPeriod })}
          />
          {form.hasPeriod ? (
            <div className="grid grid-cols-2 gap-3">
              <Field
                label="From Date"
                type="date"
                value={form.startDate}
                onChange={(event) => set({ startDate: event.target.value })}
              />
              <Field
                label="To Date"
                type="date"
                value={form.endDate}
                onChange={(event) => set({ endDate: event.target.value })}
              />
            </div>
          ) : (
            <p className="text-muted text-sm">
              Ongoing offer — repeats weekly on the selected days and hours indefinitely.
            </p>
          )}
          <label className="label">
            <span>
              Priority Ranking{" "}
              <span className="font-normal text-muted">
                {isStacking
                  ? "(higher = takes precedence)"
                  : "(the highest discount wins; this decides between equal ones)"}
              </span>
            </span>
            <NumberInput
              min={0}
              max={999}
              className="input max-w-32"
              value={form.priority}
              onChange={(text) => set({ priority: Number.parseInt(text, 10) || 0 })}
            />
          </label>
        </Group>

        <Group title="Recurring Schedule Days">
          <div className="flex flex-wrap gap-2">
            {DAY_GROUPS.map(({ label, days }) => (
              <button
                key={label}
                type="button"
                className="btn btn-sm"
                onClick={() => set({ days })}
              >
                {label}
              </button>
            ))}
          </div>
          <div className="grid grid-cols-7 gap-1">
            {WEEKDAYS_MON_FIRST.map(({ dow, short, full }) => (
              <button
                key={dow}
                type="button"
                aria-label={full}
                aria-pressed={form.days.includes(dow)}
                className={`btn btn-sm px-0 ${form.days.includes(dow) ? "btn-primary" : ""}`}
                onClick={() => set({ days: toggled(form.days, dow) })}
              >
                {short}
              </button>
            ))}
          </div>
        </Group>

        <Group title="Time Window (Local Time)">
          <div className="flex flex-wrap items-center gap-2">
            <span className="text-muted text-sm">Quick presets:</span>
            {HAPPY_HOUR_PRESETS.map(({ label, start, end }) => (
              <button
                key={label}
                type="button"
                className="btn btn-xs"
                onClick={() => set({ start, end })}
              >
                {label}
              </button>
            ))}
          </div>
          <div className="grid grid-cols-2 gap-3">
            <Field
              label="From"
              type="time"
              required
              value={form.start}
              onChange={(event) => set({ start: event.target.value })}
            />
            <Field
              label="To"
              type="time"
              required
              value={form.end}
              onChange={(event) => set({ end: event.target.value })}
            />
          </div>
        </Group>

        <Group title="Discount Type">
          <div className="flex flex-wrap items-end gap-3">
            <SegmentedButtons
              label="Discount Type"
              value={form.discountType}
              onChange={(discountType) => set({ discountType })}
              options={[
                { value: "percent", label: "% Percent" },
                { value: "fixed", label: "Fixed Amount" },
              ]}
            />
            <label className="label flex-1 basis-40">
              {isPercent ? "Discount Percentage (%)" : `Amount (${restaurant.currency})`}
              <NumberInput
                required
                min={1}
                max={isPercent ? 100 : 9999}
                className="input max-w-40"
                value={form.value}
                onChange={(text) => set({ value: text })}
              />
            </label>
          </div>
        </Group>

        <Group title="Applies To">
          <SegmentedButtons
            label="Applies To"
            value={form.appliesTo}
            onChange={(appliesTo) => set({ appliesTo })}
            options={[
              { value: "all", label: "🍽️ All Menu" },
              { value: "category", label: "🍸 Category" },
              { value: "items", label: "🎯 Specific Items" },
            ]}
          />
          {form.appliesTo === "category" && (
            <SelectField
              label="Select Category"
              value={form.categoryId}
              onChange={(event) => set({ categoryId: event.target.value })}
              options={categories}
            >
              <option value="">-- Choose Category --</option>
            </SelectField>
          )}
          {form.appliesTo === "items" && (
            <fieldset className="grid gap-1.5">
              <legend className="label mb-1.5">Select Items ({form.itemIds.length} chosen)</legend>
              <div className="scroll-y max-h-64 rounded-xl border border-line">
                {items.map(({ id, name, price }) => (
                  <label
                    key={id}
                    className="flex min-h-11 items-center gap-3 border-line border-b px-3 last:border-0"
                  >
                    <input
                      type="checkbox"
                      className="checkbox checkbox-primary"
                      checked={form.itemIds.includes(id)}
                      onChange={() => set({ itemIds: toggled(form.itemIds, id) })}
                    />
                    <span className="min-w-0 flex-1">{name}</span>
                    <span className="text-muted">
                      {formatMoney(price, restaurant.currency, restaurant.locale)}
                    </span>
                  </label>
                ))}
              </div>
            </fieldset>
          )}
        </Group>

        <Group title="Promotions & Redemptions Stacking Policy">
          <Check
            label="🎟️ Allow Coupons during Happy Hour"
            note={
              form.allowsCoupons
                ? "Guests and staff CAN apply coupon codes alongside happy hour prices."
                : "Coupon codes are blocked while this Happy Hour is running to prevent double discounting."
            }
            checked={form.allowsCoupons}
            onChange={(allowsCoupons) => set({ allowsCoupons })}
          />
          <Check
            label="⭐ Allow Loyalty Points Redemption during Happy Hour"
            note={
              form.allowsPoints
                ? "Customers CAN redeem their earned loyalty points on the bill during happy hour."
                : "Loyalty points redemption is paused during this Happy Hour (guests still earn points on their final spend)."
            }
            checked={form.allowsPoints}
            onChange={(allowsPoints) => set({ allowsPoints })}
          />
        </Group>

        <Field
          label="Announcement Banner Message (Shown on Customer Portal)"
          placeholder="e.g. 🎉 Happy Hour is LIVE! 20% off all Cocktails & Drinks until 7:00 PM!"
          value={form.banner}
          onChange={(event) => set({ banner: event.target.value })}
        />
        <Field
          label="Internal Description / Notes"
          placeholder="e.g. Weekdays after-work specials"
          value={form.description}
          onChange={(event) => set({ description: event.target.value })}
        />
      </form>
      {dialog}
    </Modal>
  );
}

type CheckProps = {
  label: string;
  /**
   * May change with the box: the coupon and points boxes pass another text when ticked.
   */
  note?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
};

/**
 * Holds no state of its own: the tick follows checked, so the parent has to take over what
 * onChange reports.
 */
function Check({ label, note, checked, onChange }: CheckProps) {
  // Made even when there is no note, as hooks have to run in the same order on each render.
  // Without a note the input gets no description, so it does not point at an element that is
  // absent.
  const noteId = useId();
  return (
    <div>
      <label className="flex min-h-11 items-center gap-3">
        <input
          type="checkbox"
          className="checkbox checkbox-primary"
          aria-describedby={note && noteId}
          checked={checked}
          onChange={(event) => onChange(event.target.checked)}
        />
        {label}
      </label>
      {note && (
        <p id={noteId} className="ps-9 text-muted text-sm">
          {note}
        </p>
      )}
    </div>
  );
}

/**
 * The same overlap is told in two ways. Where offers may stack, it is a notice that both discounts
 * apply, one after the other; otherwise it is a warning that one offer wins. The editor renders
 * this only when an overlap was found.
 */
function OverlapNote({ name, isAllowed }: { name: string; isAllowed: boolean }) {
  return (
    <p className={`rounded-xl px-4 py-3 text-sm ${isAllowed ? "tone-loyalty" : "tone-warning"}`}>
      <strong className="block">
        {isAllowed
          ? `⚡ Concurrent Overlap: Runs alongside "${name}"`
          : `🛡️ Schedule Overlaps with "${name}"`}
      </strong>
      {isAllowed
        ? "Multi-Offer mode is enabled in Settings. Diners will see both offers, and qualifying dishes get one discount after the other."
        : "Because Offer Overlap is disabled in Restaurant Settings, only one offer will be active at any given time. Dizodad will automatically select the offer with the highest discount for your diners."}
    </p>
  );
}
