/*
 * Renders the tax and payment step with a sample bill beside it. The component keeps no state of
 * its own: it reads the assistant's answers, and each control sends a small patch back through
 * change, so the next render updates both the controls and the preview. The tax shown comes from
 * one of two places, the restaurant record when the tax is locked or the answers when it is not. A
 * head office sees the tax part without the payment methods.
 */
import { Field } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import type { Restaurant } from "../../core/session/app-context";
import { localeForCurrency, taxPresets } from "../region";
import { GuestBillPreview } from "../sketches/GuestBillPreview";
import type { Assistant } from "../use-assistant";
import { CheckCard, FixedCard, RadioCards, StepPanel } from "./parts";

/**
 * The caller decides whether the tax is locked. The restaurant record then supplies the rate and
 * pricing mode, and in both cases it is the fallback for the venue name and locale in the preview.
 */
type Props = { assistant: Assistant; restaurant: Restaurant; isTaxLocked: boolean };

export function PaymentsStep({ assistant, restaurant, isTaxLocked }: Props) {
  // The step index counts from zero, so the kicker adds one: index 2 of 5 steps reads "Step 3 of
  // 5".
  const { answers, change, isHeadOffice, step, steps } = assistant;
  // These flags drive the preview. Card and UPI can be switched below, while cash has a fixed card
  // without a switch, so acceptCash is passed on here but not changed.
  const { currency, acceptCash, acceptUpi, acceptCardTerminal } = answers;
  // Both branches give the same shape, so the preview need not know which source won. The answers
  // hold the rate as typed text, hence String() on the stored number: 5 becomes "5". While locked,
  // the answers' own tax values are left as they were and simply not shown.
  const tax = isTaxLocked
    ? {
        taxRate: String(restaurant.default_tax_rate),
        priceIncludesTax: restaurant.price_includes_tax,
      }
    : { taxRate: answers.taxRate, priceIncludesTax: answers.priceIncludesTax };
  // The name and locale fall back with ||, so an empty string counts as absent too: clearing the
  // name brings the restaurant's current one back onto the sample bill. Turning UPI off hides the
  // ID field but leaves upiVpa in the answers, so the text is there again when UPI is turned back
  // on.
  return (
    <StepPanel
      kicker={`Step ${step + 1} of ${steps.length}`}
      title="Taxes & how customers pay"
      text="Watch the sample bill update live as you pick your tax rule and payment options."
      beside={
        <GuestBillPreview
          {...tax}
          venueName={answers.venueName || restaurant.name}
          currency={currency}
          locale={localeForCurrency(currency, restaurant.locale || "en-GB")}
          acceptCash={acceptCash}
          acceptUpi={acceptUpi}
          acceptCard={acceptCardTerminal}
        />
      }
    >
      {isTaxLocked ? (
        <p className="rounded-xl p-4 tone-info">
          Set by Brand HQ: Default tax rate is {tax.taxRate}% (
          {tax.priceIncludesTax ? "included in menu prices" : "added on bill"}).
        </p>
      ) : (
        <>
          <div className="grid gap-2">
            <p className="font-bold">Default Tax / GST / VAT Rate (%)</p>
            <div className="flex flex-wrap items-center gap-2">
              {taxPresets(currency, answers.timezone).map(({ label, value }) => {
                // The rates are compared as numbers, so a typed "5.0" still marks a preset of "5".
                // The trim check has to come first because Number("") is 0, and an empty field
                // would otherwise light up a 0% preset. Text that is not a number becomes NaN,
                // which equals nothing, so no preset is marked.
                const isChosen =
                  answers.taxRate.trim() !== "" && Number(value) === Number(answers.taxRate);
                // A preset and the custom field write the same taxRate, so the last one used wins
                // and the field shows the preset just clicked. Both set isTaxChosen in the same
                // patch, which keeps the rate and the record of a deliberate choice together. The
                // value is also the React key, so presets must differ in value.
                return (
                  <button
                    key={value}
                    type="button"
                    aria-pressed={isChosen}
                    className={`btn ${isChosen ? "btn-primary" : ""}`}
                    onClick={() => change({ taxRate: value, isTaxChosen: true })}
                  >
                    {label}
                  </button>
                );
              })}
              <label className="flex items-center gap-2 text-sm">
                <NumberInput
                  className="input w-24"
                  min={0}
                  max={100}
                  value={answers.taxRate}
                  onChange={(text) => change({ taxRate: text, isTaxChosen: true })}
                />
                % custom rate
              </label>
            </div>
          </div>
          <RadioCards
            label="Tax pricing mode"
            question=""
            className="sm:grid-cols-2"
            value={answers.priceIncludesTax}
            onChange={(includes) => change({ priceIncludesTax: includes })}
            options={[
              {
                value: true,
                title: "Menu prices ALREADY include tax",
                text: "Guest pays the exact price printed on your menu.",
              },
              {
                value: false,
                title: "Add tax on top of menu prices",
                text: "Tax is added separately on the final bill.",
              },
            ]}
          />
        </>
      )}
      {!isHeadOffice && (
        <div className="grid gap-2">
          <p className="font-bold">Which payment methods do you accept at the counter/table?</p>
          <FixedCard title="💵 Cash payments & change calculator" chip="Ready" />
          <CheckCard
            title="💳 Card Machine (Swipe / Tap EDC at counter)"
            checked={acceptCardTerminal}
            onChange={(checked) => change({ acceptCardTerminal: checked })}
          />
          <CheckCard
            title="📲 UPI QR Code on POS & Bills"
            checked={acceptUpi}
            onChange={(checked) => change({ acceptUpi: checked })}
          />
          {acceptUpi && (
            <Field
              label="Your Business UPI ID (optional — you can also add this later)"
              inputMode="email"
              autoCapitalize="none"
              placeholder="e.g. yourcafe@bank"
              value={answers.upiVpa}
              onChange={(event) => change({ upiVpa: event.target.value })}
            />
          )}
        </div>
      )}
    </StepPanel>
  );
}
