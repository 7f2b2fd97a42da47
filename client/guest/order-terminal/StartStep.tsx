/*
 * Shows the terminal's first screen: a few dish pictures, the welcome texts and the choice that
 * begins an order. It keeps no state of its own; the configuration decides which buttons appear,
 * and a tap hands the dining option to `onStart`. While there is no way to pay, a notice takes the
 * place of the buttons, so no order can be started from here.
 */
import { DishMedia, useDishTexts } from "../../menu/dish";
import type { GuestDish } from "../menu/dishes";
import { NothingToPayBy } from "./CheckoutStep";
import type { OrderTerminalConfig } from "./config";
import type { DiningOption } from "./queries";

type Props = {
  config: OrderTerminalConfig;
  dishes: readonly GuestDish[];
  /** There is no way to pay yet. */
  isClosed: boolean;
  /**
   * Called with the option of the tapped button, "eat_in" or "takeaway".
   */
  onStart: (dining: DiningOption) => void;
};

/**
 * `readOrderTerminalConfig` turns eat-in on when takeaway is off, so a configuration read through
 * it leaves at least one button here.
 */
export function StartStep({ config, dishes, isClosed, onStart }: Props) {
  // Filters before cutting to four, so dishes without a picture don't use up places: of six dishes
  // where only the second has none, the first, third, fourth and fifth are shown. With no pictures
  // at all, the list is left out.
  const pictured = dishes
    .filter(({ image_path, images }) => image_path || images.length > 0)
    .slice(0, 4);
  return (
    <main className="scroll-y flex min-h-0 flex-1 flex-col items-center justify-evenly gap-6 p-5 text-center">
      {pictured.length > 0 && (
        <ul className="grid w-full max-w-4xl grid-cols-4 gap-3 max-sm:hidden upright:grid-cols-2 upright:gap-5">
          {pictured.map((dish) => (
            <PicturedDish key={dish.id} dish={dish} />
          ))}
        </ul>
      )}
      <div className="grid max-w-2xl justify-items-center gap-4">
        <span className="chip tone-success">⚡ Fast Self-Service Ordering · No Queue</span>
        <h2 className="font-extrabold text-4xl [overflow-wrap:anywhere] sm:text-6xl">
          {config.welcomeTitle}
        </h2>
        <p className="text-lg text-muted sm:text-2xl">{config.welcomeSubtitle}</p>
      </div>
      {isClosed ? (
        <NothingToPayBy />
      ) : (
        <div className="grid w-full max-w-4xl auto-cols-fr gap-4 sm:grid-flow-col">
          {config.allowEatIn && (
            <StartButton
              icon="🍽️"
              title="Eat In"
              text="Dine inside — pick up tray when called"
              onClick={() => onStart("eat_in")}
            />
          )}
          {config.allowTakeaway && (
            <StartButton
              icon="🛍️"
              title="Take Away"
              text="Freshly packed to take with you"
              onClick={() => onStart("takeaway")}
            />
          )}
        </div>
      )}
    </main>
  );
}

/**
 * A component of its own because `useDishTexts` is a hook, which must not be called inside the
 * `map` callback above, where the number of calls would change with the dishes.
 */
function PicturedDish({ dish }: { dish: GuestDish }) {
  const { name } = useDishTexts(dish);
  return (
    <li className="kv-menu-card overflow-hidden rounded-2xl border border-line">
      <DishMedia
        path={dish.image_path}
        images={dish.images}
        name={name}
        className="aspect-video w-full"
      />
      <p translate="no" className="truncate p-2 font-bold upright:text-xl">
        {name}
      </p>
    </li>
  );
}

type ButtonProps = { icon: string; title: string; text: string; onClick: () => void };

const StartButton = ({ icon, title, text, onClick }: ButtonProps) => (
  <button
    type="button"
    className="kv-menu-btn grid justify-items-center gap-2 rounded-3xl px-4 py-8 sm:py-14 upright:py-20"
    onClick={onClick}
  >
    <span aria-hidden className="text-6xl">
      {icon}
    </span>
    <span className="font-extrabold text-3xl">{title}</span>
    <span className="text-lg">{text}</span>
  </button>
);
