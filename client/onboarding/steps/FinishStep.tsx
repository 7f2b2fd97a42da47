/*
 * Shows a summary of the setup, one row per topic, each with a button that jumps back to its step.
 * Rows come mainly from the assistant's answers, but a locked tax is read from the restaurant
 * record, the dish count from the venue snapshot, and the state of online payment partly from the
 * stored ways to pay. The component writes nothing itself: the buttons at the bottom call the
 * assistant's `finish`, and `isApplying` disables them and the Edit buttons meanwhile.
 */
import { useWaysToPay } from "../../core/records/ways-to-pay";
import type { Restaurant } from "../../core/session/app-context";
import type { VenueSnapshot } from "../queries";
import type { StepId } from "../steps";
import type { Assistant } from "../use-assistant";
import { Picture, StepPanel } from "./parts";

type Props = {
  assistant: Assistant;
  restaurant: Restaurant;
  venue: VenueSnapshot;
  isTaxLocked: boolean;
};

export function FinishStep({ assistant, restaurant, venue, isTaxLocked }: Props) {
  const { answers, isHeadOffice, steps, jumpTo, finish, isApplying } = assistant;
  // A name of nothing but spaces counts as empty and falls back to the restaurant's present name.
  const name = answers.venueName.trim() || restaurant.name;
  const { length: dishes } = venue.items;
  // With a locked tax, the rate and the included flag both come from the restaurant; taking one
  // from the answers could show a pair that is in force nowhere.
  const rate = isTaxLocked ? restaurant.default_tax_rate : answers.taxRate;
  const isIncluded = isTaxLocked ? restaurant.price_includes_tax : answers.priceIncludesTax;
  // A cloud kitchen has no room even if a table count is still in the answers: with 12 tables left
  // there, the row still reads "0 tables".
  const hasRoom = answers.serviceStyle !== "cloud_kitchen" && answers.tableCount > 0;
  // While this is `undefined`, the row below says nothing about online ordering, so it does not
  // claim too early that a way to pay is lacking.
  const ways = useWaysToPay(restaurant.id, "store");
  // Whoever pays to a UPI ID pays rupees.
  const takesUpi = answers.currency === "INR" && answers.acceptUpi && answers.upiVpa.includes("@");
  // A stored `direct_vpa` entry does not count, because UPI is judged from the current answers:
  // with UPI unticked, that entry alone does not make online payment possible. Any other collector
  // is enough by itself.
  const canPayOnline = takesUpi || ways?.some(({ collector }) => collector !== "direct_vpa");
  // Gives an optional piece of text. The empty string vanishes inside a template, where `isTrue &&
  // text` would print "false".
  const when = (isTrue: boolean, text: string) => (isTrue ? text : "");

  // `step` is an id, turned into a position when Edit is pressed. Rows marked `isForOutlets` point
  // to steps that the head office list lacks; they are filtered out below, as `findIndex` would
  // give -1 for them.
  const rows: { title: string; text: string; step: StepId; isForOutlets?: boolean }[] = [
    {
      title: "🏠 Venue & Style",
      text: [name, answers.currency, answers.timezone]
        .concat(isHeadOffice ? [] : answers.serviceStyle.replaceAll("_", " "))
        .join(" · "),
      step: "style",
    },
    {
      title: "🪑 Dining Space & Ordering",
      text:
        (hasRoom
          ? `${answers.tableCount} main tables${when(answers.includePatio, " + Patio")}${when(answers.includeBarSeats, " + Bar")}`
          : "Counter / Delivery mode (0 tables)") +
        when(
          answers.enableDirectOnline && ways !== undefined,
          canPayOnline
            ? " · Online ordering link ON"
            : " · Online ordering starts once guests can pay online (Settings → Payment methods)",
        ),
      step: "tables",
      isForOutlets: true,
    },
    {
      title: "🍳 Kitchen Stations",
      text: `Hot Kitchen${when(answers.stations.includes("bar"), " + Bar & Drinks")}${when(answers.stations.includes("dessert"), " + Desserts")}`,
      step: "kitchen",
      isForOutlets: true,
    },
    {
      title: "🧾 Taxes & Payments",
      text:
        `${rate}% tax (${isIncluded ? "included in price" : "added on bill"})` +
        when(
          !isHeadOffice,
          ` · Cash${when(answers.acceptCardTerminal, " + Card")}${when(answers.acceptUpi, " + UPI")}`,
        ),
      step: "payments",
    },
    {
      title: "🍽️ Menu",
      text: dishes
        ? `${dishes} ${dishes === 1 ? "dish" : "dishes"} ready on your menu`
        : "Scheduled for later — add or scan dishes anytime in Menu",
      step: "menu",
    },
  ];

  // The Edit label drops the title's leading emoji, so a screen reader hears "Edit Venue & Style".
  // The first button wraps `finish` in an arrow function to keep the click event from arriving as
  // its argument; the second passes "/menu" and appears only for an outlet with no dishes.
  return (
    <StepPanel
      kicker="Final Step"
      title={`🎉 Everything is ready for ${name}!`}
      text="Review your setup summary below. You can change any of these settings later, or restart this assistant anytime in Settings."
      beside={
        <Picture name="ready" alt="Celebratory illustration of a restaurant ready for service">
          <strong>💡 Need to re-run this assistant later?</strong>
          <span className="text-muted">
            Once finished, this assistant won't pop up again automatically — and you can restart it
            anytime with one click in Settings → Restart Onboarding Assistant.
          </span>
        </Picture>
      }
    >
      <ul className="kv-list grid-cols-1">
        {rows
          .filter(({ isForOutlets }) => !(isForOutlets && isHeadOffice))
          .map(({ title, text, step }) => (
            <li key={title} className="kv-list-row flex items-center gap-3 p-3">
              <span className="min-w-0 flex-1">
                <strong className="block">{title}</strong>
                <span className="block text-muted text-sm [overflow-wrap:anywhere]">{text}</span>
              </span>
              <button
                type="button"
                className="btn btn-sm"
                aria-label={`Edit ${title.replace(/^\S+ /, "")}`}
                disabled={isApplying}
                onClick={() => jumpTo(steps.findIndex(({ id }) => id === step))}
              >
                Edit
              </button>
            </li>
          ))}
      </ul>
      <div className="grid gap-2 sm:flex">
        <button
          type="button"
          className="btn btn-primary btn-op"
          disabled={isApplying}
          onClick={() => finish()}
        >
          {isApplying ? "Applying your setup…" : `Finish & Open ${name}`}
        </button>
        {!isHeadOffice && dishes === 0 && (
          <button
            type="button"
            className="btn btn-op"
            disabled={isApplying}
            onClick={() => finish("/menu")}
          >
            Finish & Go to Menu
          </button>
        )}
      </div>
    </StepPanel>
  );
}
