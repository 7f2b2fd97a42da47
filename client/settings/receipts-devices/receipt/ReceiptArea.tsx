/*
 * Lays out the receipt settings: automatic printing, the tax number, and the text, coupons and
 * layout of a bill. Two ways of saving stand side by side. The automatic print toggle saves by
 * itself, while the other fields collect in one draft that is saved through the bar at the bottom.
 * The designer saves a template on its own path, outside the draft. The preview combines the draft
 * with the stored or newly picked layout, so changes can be seen before they are saved.
 */
import { useState } from "react";
import { Field, SelectField } from "../../../core/forms/Field";
import { UnsavedChangesBar } from "../../../core/forms/UnsavedChangesBar";
import { normalizeReceiptSettings } from "../../../core/session/settings-sections";
import { lazyScreen } from "../../../core/ui/lazy-screen";
import { HqPolicyBanner } from "../../../franchise";
import { BUILTIN_RECEIPT_TEMPLATES, DEFAULT_RECEIPT_TEMPLATE } from "../../../receipts";
import type { AreaProps } from "../../areas/area";
import { AutoSaveToggle } from "../../kit/AutoSaveToggle";
import { cardStatusFor } from "../../kit/hq-policy";
import { SettingCard } from "../../kit/SettingCard";
import { useSection } from "../../kit/section";
import { PrinterStrip } from "./PrinterStrip";
import { useReceiptPrinters } from "./queries";
import {
  COUPON_PRINT_MODES,
  findBuiltin,
  type ReceiptFields,
  readReceiptFields,
  receiptPatch,
  SPLIT_MODES,
  storedTemplate,
} from "./receipt-fields";
import { SampleReceiptDialog } from "./SampleReceiptDialog";
import { useSaveTemplate } from "./save-template";

/**
 * Loaded through a dynamic import, so the designer's code stays out of this screen until it is
 * opened.
 */
const ReceiptDesigner = lazyScreen(() => import("./designer/ReceiptDesigner"), "ReceiptDesigner");
const HARDWARE = "/settings/receipts-devices/hardware";

/**
 * Saved settings come in through `restaurant`, and the toggle, the draft and the designer each
 * receive onSaved to report a save to the caller. The two cards of text fields share one draft, so
 * an edited tax number and an edited footer are saved together.
 */
export function ReceiptArea({ restaurant, restaurants, onSaved }: AreaProps) {
  // Shown on the text and template card, and also used below to tell the section whether these
  // texts are open to the restaurant.
  const status = cardStatusFor(restaurant, restaurants, "receipt.branding");
  const printers = useReceiptPrinters(restaurant.id);
  // Network and station printers count alike: one of the first and two of the second give "3
  // printer(s) configured". At zero the requirement is unmet and the card points to the browser's
  // print dialog, but the toggle can still be used.
  const printerCount = printers.network.length + printers.ofStations.length;
  // Read from the saved settings and not from the draft, because the toggle writes its own patch.
  // It therefore never shows up among the unsaved changes.
  const isAutomatic = normalizeReceiptSettings(restaurant.settings).autoPrintOnPayment;
  // The template now in force, or nothing when bills are plain text. It decides whether the "Plain
  // text" option and its hint appear, what the preview falls back on and where the designer
  // begins.
  const stored = storedTemplate(restaurant.settings);
  // `set` changes one field of the draft, `dirtyKeys` names the fields that differ from what is
  // stored, and `bar` feeds the unsaved changes bar. readReceiptFields and receiptPatch are the
  // two directions of one mapping, so a new field has to be handled in both.
  const { draft, set, bar, dirtyKeys } = useSection<ReceiptFields>({
    id: "receipt",
    restaurant,
    stored: readReceiptFields(restaurant.settings),
    toPatch: receiptPatch,
    saved: "Saved receipt text & print format",
    // Beside texts that the head office decides, only the tax number is saved.
    hasDefaults: status !== "live",
    onSaved,
  });
  // Opened from the card's preview link and from the printer strip. The dialog is given the draft,
  // so it can show words that are not saved yet.
  const [isPreviewing, setIsPreviewing] = useState(false);
  // The designer is mounted just while this is true, so each opening starts afresh from the stored
  // template, or from the default one if none is stored. A layout picked in the list but not yet
  // saved is not what it opens with.
  const [isDesigning, setIsDesigning] = useState(false);
  // Hands the designer's template straight to saving, without passing through the draft or waiting
  // for the bar.
  const saveTemplate = useSaveTemplate(restaurant.id, onSaved);

  // Missing when the draft holds a custom template or no layout at all. With a stored custom
  // template the list then adds an option for it under its own name, since a select needs an
  // option that matches its value.
  const builtin = findBuiltin(draft.active_template_id);
  // Decides which layout the preview shows. Untouched, it is the stored template, with whatever
  // was designed into it. After picking a built-in layout it is that one, and if the id is not
  // built in, the stored template again. The plain text hint also goes away once a layout has been
  // picked.
  const isLayoutChanged = dirtyKeys.includes("active_template_id");

  return (
    <>
      <HqPolicyBanner policyKey="receipt.branding" restaurant={restaurant} />
      <SettingCard
        id="receipt-autoprint"
        icon="printer"
        tone="success"
        title="Automatic receipt & coupon print on payment"
        on={isAutomatic}
        impact={{
          what: "Prints the customer's bill, and the food counter coupon where it is enabled, as soon as the money is in.",
          whenOn: "Confirmed cash, card, SoftPOS and UPI payments print without a click.",
          whenOff: "Staff print a bill when a guest asks for it.",
          affects: ["POS Checkout", "Counter Receipt Printer"],
          requires: [
            {
              met: printerCount > 0,
              text:
                printerCount > 0
                  ? `${printerCount} printer(s) configured`
                  : "No dedicated thermal printer paired yet (uses browser print dialog)",
              to: HARDWARE,
              linkLabel: "Pair printer",
            },
          ],
          preview: { label: "Preview sample receipt", onClick: () => setIsPreviewing(true) },
        }}
        control={
          <AutoSaveToggle
            restaurantId={restaurant.id}
            section="receipt"
            label="Automatically print receipt when bill is paid"
            checked={isAutomatic}
            buildPatch={(isOn) => ({ receipt: { auto_print_on_payment: isOn } })}
            onSaved={onSaved}
          />
        }
      >
        <PrinterStrip
          restaurant={restaurant}
          printers={printers}
          onPreview={() => setIsPreviewing(true)}
        />
      </SettingCard>
      <SettingCard
        id="receipt-tax-id"
        icon="receipt"
        tone="info"
        title="Tax registration"
        impact={{
          what: "The number under which this restaurant sells. It stands on every bill and is its own, also in a chain.",
        }}
      >
        <Field
          label="Tax ID / GSTIN / VAT number"
          placeholder="e.g. 27AAAAA0000A1Z5"
          value={draft.tax_id}
          onChange={(event) => set("tax_id", event.target.value)}
        />
      </SettingCard>
      <SettingCard
        id="receipt"
        icon="receipt"
        tone="info"
        title="Receipt text, counter food coupons & template"
        status={status}
        impact={{
          what: "The words at the head and foot of a bill, the tokens for a food counter and the layout on paper.",
          affects: ["Printed Customer Bills", "Food Counter Tokens", "Emailed Digital Receipts"],
        }}
      >
        <fieldset className="grid gap-2">
          <legend className="label">Counter printout format</legend>
          <div className="grid gap-2 sm:grid-cols-3">
            {COUPON_PRINT_MODES.map(({ value, title, description }) => {
              // Compared with the draft, so the mark moves at the click and before saving. The
              // choice also decides whether the split mode and banner line are shown: they appear
              // for "bill_and_food_coupon". Hiding them does not clear them, so switching away and
              // back keeps what was typed.
              const isChosen = draft.coupon_print_mode === value;
              return (
                <button
                  key={value}
                  type="button"
                  aria-pressed={isChosen}
                  className={`grid content-start gap-1 rounded-xl border-2 p-3 text-left ${isChosen ? "border-brand bg-brand-soft" : "border-line"}`}
                  onClick={() => set("coupon_print_mode", value)}
                >
                  <span className="flex flex-wrap items-center justify-between gap-1 font-semibold">
                    {title}
                    {isChosen && <span className="chip tone-success">Selected</span>}
                  </span>
                  <span className="text-muted text-sm">{description}</span>
                </button>
              );
            })}
          </div>
        </fieldset>
        {draft.coupon_print_mode === "bill_and_food_coupon" && (
          <div className="grid gap-4 sm:grid-cols-2">
            <SelectField
              label="Food coupon split mode"
              className="content-start"
              value={draft.food_coupon_split_mode}
              onChange={(event) => set("food_coupon_split_mode", event.target.value)}
              options={SPLIT_MODES.map(({ value, title }) => [value, title])}
            />
            <Field
              label="Food counter banner line"
              value={draft.food_counter_instructions}
              onChange={(event) => set("food_counter_instructions", event.target.value)}
            />
          </div>
        )}
        <div className="grid gap-4 sm:grid-cols-2">
          <Field
            label="Receipt header greeting"
            value={draft.header}
            onChange={(event) => set("header", event.target.value)}
          />
          <Field
            label="Receipt footer message"
            value={draft.footer}
            onChange={(event) => set("footer", event.target.value)}
          />
        </div>
        <div className="grid gap-1">
          <SelectField
            label="Active paper layout preset"
            value={draft.active_template_id}
            onChange={(event) => set("active_template_id", event.target.value)}
          >
            {!stored && <option value="">Plain text, no layout chosen</option>}
            {BUILTIN_RECEIPT_TEMPLATES.map(({ id, name, paperWidthMm }) => (
              <option key={id} value={id}>
                {name} ({paperWidthMm}mm)
              </option>
            ))}
            {!builtin && stored && (
              <option value={draft.active_template_id}>{stored?.name || "Custom Template"}</option>
            )}
          </SelectField>
          {!stored && !isLayoutChanged && (
            <p className="text-muted text-sm">
              Bills are printed as plain text until you choose a layout here or save one in the
              designer.
            </p>
          )}
        </div>
        <div>
          <button type="button" className="btn" onClick={() => setIsDesigning(true)}>
            Open WYSIWYG Receipt Designer
          </button>
        </div>
      </SettingCard>
      <UnsavedChangesBar {...bar} />
      <SampleReceiptDialog
        open={isPreviewing}
        onClose={() => setIsPreviewing(false)}
        restaurant={restaurant}
        draft={draft}
        template={isLayoutChanged ? (builtin ?? stored) : stored}
      />
      {isDesigning && (
        <ReceiptDesigner
          restaurant={restaurant}
          initialTemplate={stored ?? DEFAULT_RECEIPT_TEMPLATE}
          onSave={saveTemplate}
          onClose={() => setIsDesigning(false)}
        />
      )}
    </>
  );
}
