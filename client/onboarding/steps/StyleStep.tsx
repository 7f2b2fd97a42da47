/*
 * Renders the first step: name, currency, time zone and, for a single venue, address and service
 * style. Values live in the assistant's answers. Plain fields patch one answer directly, while
 * currency, time zone and service style go through a helper that takes the current answers and
 * returns the patch for change. A head office gets brand wording and neither the address nor the
 * style cards.
 */
import { useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import type { Restaurant } from "../../core/session/app-context";
import { listTimeZones } from "../../core/time-zones";
import type { ServiceStyle } from "../answers";
import { chooseCurrency, chooseServiceStyle, chooseTimezone } from "../changes";
import { SETUP_CURRENCIES } from "../region";
import { VenueStyleDrawing } from "../sketches/VenueStyleDrawing";
import type { Assistant } from "../use-assistant";
import { Picture, RadioCards, StepPanel } from "./parts";

/**
 * The cards appear in this order. The ServiceStyle type rejects an unknown id, but the compiler
 * does not notice a style left out of the list, so a new one has to be added here by hand to be
 * offered.
 */
const VENUE_SERVICE_STYLES: { id: ServiceStyle; title: string; badge?: string; text: string }[] = [
  {
    id: "table_service",
    title: "Table Service Restaurant / Bistro",
    badge: "Most popular",
    text: "Guests sit at tables, waiters or QR take orders, kitchen prepares, and guests pay at the end.",
  },
  {
    id: "cafe_counter",
    title: "Café, Bakery or Counter Service",
    text: "Fast counter or table orders for coffee, pastries & meals with quick prep timers.",
  },
  {
    id: "quick_takeaway",
    title: "Quick Takeaway / Food Counter",
    text: "Order & pay at the counter, print a pickup token, and hand over when ready.",
  },
  {
    id: "cloud_kitchen",
    title: "Cloud Kitchen / Delivery & Pickup",
    text: "No dining room needed — run pickup & delivery orders from your online link and apps.",
  },
];

/**
 * The restaurant is needed just for its stored name, which the name field compares with its own
 * value on focus.
 */
type Props = { assistant: Assistant; restaurant: Restaurant };

export function StyleStep({ assistant, restaurant }: Props) {
  // The current step index is not read here: the kicker has a fixed 1, so this panel has to remain
  // first in the order for the number to be right.
  const { answers, change, isHeadOffice, steps } = assistant;
  // The function is handed over uncalled, so React runs it for the initial state and not again on
  // each keystroke that re-renders the form.
  const [zones] = useState(listTimeZones);
  // An answer may hold a currency outside the setup list. It then gets an extra option of its own
  // below; without one, the select would have no option matching its value and could not show the
  // currency in force.
  const isListed = SETUP_CURRENCIES.some(({ code }) => code === answers.currency);
  // On focus the name is selected if it still equals the stored one, so typing replaces it; a name
  // already edited keeps its text and cursor. The time zone is a text field with suggestions, not
  // a closed list, so chooseTimezone also receives half-typed values such as "Asia/K" and has to
  // cope with them.
  return (
    <StepPanel
      kicker={`Step 1 of ${steps.length}`}
      title={
        isHeadOffice ? "Tell us about your Franchise Brand" : "First, tell us about your place"
      }
      text="Confirm your name, currency & local clock so every bill and report matches your region."
      beside={
        <Picture name="welcome" alt="Warm illustration of a welcoming restaurant and café">
          <strong>✨ No complicated jargon</strong>
          <span className="text-muted">
            Based on your choice, Dizodad automatically sets up your order screen, kitchen timers,
            receipt style, and service flow. You can tweak anything later in Settings.
          </span>
        </Picture>
      }
    >
      <label className="label">
        {isHeadOffice ? "Franchise Brand Name *" : "Restaurant / Café Name *"}
        <input
          className="input"
          required
          maxLength={120}
          autoComplete="organization"
          placeholder="e.g. Marigold Bistro"
          value={answers.venueName}
          // The name that stands there from before gives way to the first letter.
          onFocus={({ target }) => target.value === restaurant.name && target.select()}
          onChange={(event) => change({ venueName: event.target.value })}
        />
      </label>
      <div className="grid gap-4 sm:grid-cols-2">
        <SelectField
          label="Currency"
          value={answers.currency}
          onChange={(event) => change(chooseCurrency(answers, event.target.value))}
          options={SETUP_CURRENCIES.map(({ code, label }) => [code, label])}
        >
          {!isListed && <option>{answers.currency}</option>}
        </SelectField>
        <Field
          label="Local Time Zone"
          list="onboarding-zones"
          value={answers.timezone}
          onChange={(event) => change(chooseTimezone(answers, event.target.value))}
        />
        <datalist id="onboarding-zones">
          {zones.map((zone) => (
            <option key={zone} value={zone} />
          ))}
        </datalist>
      </div>
      {!isHeadOffice && (
        <>
          <Field
            label="Street Address / City (printed on guest receipts — optional)"
            maxLength={300}
            autoComplete="street-address"
            placeholder="e.g. 14 Harbour Walk, Old Town"
            value={answers.address}
            onChange={(event) => change({ address: event.target.value })}
          />
          <RadioCards
            label="Venue service style"
            question="How do guests enjoy your food & drinks?"
            value={answers.serviceStyle}
            onChange={(style) => change(chooseServiceStyle(answers, style))}
            options={VENUE_SERVICE_STYLES.map(({ id, ...style }) => ({
              ...style,
              value: id,
              // RadioCards calls this with its own comparison result, so the drawing and the card
              // agree on which style is chosen. The id is taken out of the entry and passed as
              // value, while title, text and badge go through the spread unchanged.
              picture: (isChosen) => <VenueStyleDrawing style={id} selected={isChosen} />,
            }))}
          />
        </>
      )}
    </StepPanel>
  );
}
