/*
 * Asks where food and drinks are prepared and how the kitchen follows its orders. The controls
 * read the assistant's answers and write back through `change`, keeping no state of their own, so
 * the routing sketch beside them is drawn from the same values. The main kitchen is a fixed card
 * without a handler; only the bar and dessert counters can be switched.
 */
import { toggleOnboardingStation } from "../changes";
import { OrderRoutingSketch } from "../sketches/OrderRoutingSketch";
import type { Assistant } from "../use-assistant";
import { CheckCard, FixedCard, RadioCards, StepPanel } from "./parts";

export function KitchenStep({ assistant }: { assistant: Assistant }) {
  const { answers, change, steps } = assistant;
  const { stations, kitchenDisplay } = answers;
  // Returns a handler for one counter. The toggled list is worked out from the `stations` of this
  // render and replaces the old list as a whole.
  const toggle = (code: "bar" | "dessert") => () =>
    change({ stations: toggleOnboardingStation(stations, code) });
  // The 3 is written out because the kitchen step exists only in the outlet list, in third place.
  // Moving it there means changing it here too.
  return (
    <StepPanel
      kicker={`Step 3 of ${steps.length}`}
      title="Where are food & drinks prepared?"
      text="Select your preparation counters so drinks go to the bar and food goes to the kitchen automatically."
      beside={<OrderRoutingSketch stations={stations} displayMode={kitchenDisplay} />}
    >
      <div className="grid gap-2">
        <FixedCard
          title="🍳 Main / Hot Kitchen"
          text="Main dishes, starters & hot food (always active)"
          chip="Included"
        />
        <CheckCard
          title="🍹 Bar / Coffee & Drinks Counter"
          text="Separates coffees, cocktails, mocktails & cold drinks onto a Bar view."
          checked={stations.includes("bar")}
          onChange={toggle("bar")}
        />
        <CheckCard
          title="🍰 Bakery / Desserts Counter"
          text="Separates cakes, pastries, waffles & ice cream onto a Desserts view."
          checked={stations.includes("dessert")}
          onChange={toggle("dessert")}
        />
      </div>
      <RadioCards
        label="Kitchen display style"
        question="How does your team track orders in the kitchen?"
        className="sm:grid-cols-2"
        value={kitchenDisplay}
        onChange={(display) => change({ kitchenDisplay: display })}
        options={[
          {
            value: "kds_screen",
            title: "🖥️ Kitchen Screen (Tablet / Monitor)",
            text: "Live digital tickets with sound chime & colour timers.",
          },
          {
            value: "printed_tickets",
            title: "🧾 Printed Slips + Screen",
            text: "Auto-prints bills/tokens on payment & keeps Kitchen Screen ready.",
          },
        ]}
      />
    </StepPanel>
  );
}
