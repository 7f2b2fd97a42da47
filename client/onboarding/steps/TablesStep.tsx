/*
 * Renders the second step: the starter table count, extra zones, guest ordering and the online
 * ordering link, with a floor sketch beside them. The count buttons and the stepper write the same
 * tableCount, so they stay in step with each other. A count of zero hides the zone and guest
 * ordering questions, but the online link stays on offer because it does not depend on tables.
 */
import { QuantityStepper } from "../../core/ui/QuantityStepper";
import { FloorSketch } from "../sketches/FloorSketch";
import type { Assistant } from "../use-assistant";
import { CheckCard, RadioCards, StepPanel } from "./parts";

/**
 * Shortcuts for common counts, not the permitted range: the stepper allows 0 to 40. With 10 tables
 * no shortcut is marked as pressed, while 8 marks "8 tables". Zero gets a label of its own instead
 * of "0 tables". The numbers double as React keys, so they must not repeat.
 */
const COUNTS = [0, 4, 8, 12, 16];

export function TablesStep({ assistant }: { assistant: Assistant }) {
  // The kicker has a fixed 2, so the text is right as long as this panel comes second in the
  // assistant's steps.
  const { answers, change, steps } = assistant;
  // These four are spread into FloorSketch under the same names, so renaming one here means
  // renaming the prop there. Setting the count to zero does not clear the other three: the sketch
  // still receives them, and going back from 0 to 8 tables shows the earlier choices again.
  const { tableCount, includePatio, includeBarSeats, guestOrdering } = answers;
  // The patio and bar cards set a flag and leave tableCount alone: 8 tables with the patio ticked
  // is still stored as 8, and the "+4 tables" of the title is not added here. Code that needs the
  // full number has to take the flags into account.
  return (
    <StepPanel
      kicker={`Step 2 of ${steps.length}`}
      title="Your dining space & how guests order"
      text="Pick a starter table count — you can drag, rename, or redesign your exact floor layout anytime."
      beside={<FloorSketch {...{ tableCount, includePatio, includeBarSeats, guestOrdering }} />}
    >
      <div className="grid gap-2">
        <p className="font-bold">How many dining tables should we place to start?</p>
        <div className="flex flex-wrap gap-2">
          {COUNTS.map((count) => (
            <button
              key={count}
              type="button"
              aria-pressed={count === tableCount}
              className={`btn ${count === tableCount ? "btn-primary" : ""}`}
              onClick={() => change({ tableCount: count })}
            >
              {count === 0 ? "No tables (Counter/Delivery)" : `${count} tables`}
            </button>
          ))}
        </div>
        <div className="flex flex-wrap items-center gap-3">
          Exact table count:
          <QuantityStepper
            value={tableCount}
            onChange={(count) => change({ tableCount: count })}
            min={0}
            max={40}
            label="table count"
          />
        </div>
      </div>
      {tableCount > 0 && (
        <>
          <div className="grid gap-2 sm:grid-cols-2">
            <CheckCard
              title="🌿 Add Patio / Terrace zone (+4 tables)"
              checked={includePatio}
              onChange={(checked) => change({ includePatio: checked })}
            />
            <CheckCard
              title="🍸 Add Bar Counter seats (+3 seats)"
              checked={includeBarSeats}
              onChange={(checked) => change({ includeBarSeats: checked })}
            />
          </div>
          <RadioCards
            label="Guest table ordering mode"
            question="Can seated guests scan a Table QR code to order from their phone?"
            value={guestOrdering}
            onChange={(ordering) => change({ guestOrdering: ordering })}
            options={[
              {
                value: "qr_waiter_confirm",
                title: "📱 Yes — Waiter confirms QR orders first (Recommended)",
                text: "Guests scan QR to browse & order; your staff approve with 1 tap before kitchen starts.",
              },
              {
                value: "qr_instant",
                title: "⚡ Yes — Send QR orders straight to Kitchen",
                text: "Fastest table turnaround — guest phone orders appear immediately on the kitchen screen.",
              },
              {
                value: "staff_only",
                title: "🧑‍🍳 Waiter / Staff POS ordering only",
                text: "Staff take all orders on phone/tablet POS (table QR acts as a view-only digital menu).",
              },
            ]}
          />
        </>
      )}
      <CheckCard
        title="🌐 Enable my own 0%-commission Online Ordering link (Pickup & Delivery)"
        text="You get a menu link of your own to share on social media, in messages and on maps."
        checked={answers.enableDirectOnline}
        onChange={(checked) => change({ enableDirectOnline: checked })}
      />
    </StepPanel>
  );
}
