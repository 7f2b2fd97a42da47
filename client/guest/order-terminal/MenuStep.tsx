/*
 * Draws the dish-choosing screen of a self-order terminal: diet and search controls, category
 * buttons, a grid of dish cards and the order so far. The filter belongs to the parent; taps and
 * typing send a complete new filter up through onFilter, and a deferred copy of it decides which
 * dishes are listed. Cards and order lines read and change the cart through the guest menu
 * context, while the lines and totals shown in the order views come down as props. The side panel,
 * tray and bottom bar are rendered together, and CSS alone decides which of them a given screen
 * shows.
 */
import { memo, useDeferredValue, useMemo } from "react";
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { AskUs, DietBadge, DishMedia, translateUiText, useDishTexts } from "../../menu/dish";
import { type CartLine, lineTotal } from "../menu/cart";
import type { GuestCategory, GuestDish } from "../menu/dishes";
import { useDishQuantity, useGuestMenu } from "../menu/menu-context";
import type { KioskMenu } from "./queries";
import { Stepper } from "./Stepper";
import type { kioskTotals } from "./totals";

/**
 * The word "all" switches a test off in findDishes, for category and diet alike, so it must not be
 * used as the id of a real category.
 */
export const NO_FILTER = { category: "all", diet: "all", search: "" };
/**
 * Each field is a plain string, because the object is not declared const: any category id fits,
 * but a misspelt diet is not caught by the type checker.
 */
type Filter = typeof NO_FILTER;

/**
 * Pairs of filter value and button text. A value other than "all" needs an entry of the same name
 * in DIET_LABELS, or choosing it finds no dish.
 */
const DIETS = [
  ["all", "All"],
  ["veg", "🟢 Veg"],
  ["non_veg", "🔴 Non-Veg"],
] as const;
/**
 * Spellings of a dish's labels that count for each diet. They must be in lower case, since
 * findDishes lowers a label before looking it up here: "Vegan" becomes "vegan" and is found under
 * veg.
 */
const DIET_LABELS: Record<string, readonly string[]> = {
  veg: ["veg", "vegan"],
  non_veg: ["non_veg", "non-veg"],
};

/**
 * A dish must pass all three tests, and the menu's order is kept. With diet "veg" and search "
 * Paneer ", a dish named "Paneer Tikka" labelled "Vegan" stays; the same dish without labels drops
 * out, because a missing list matches no diet but "all".
 */
export function findDishes(dishes: readonly GuestDish[], { category, diet, search }: Filter) {
  // Blanks around the search are cut, so a search of blanks alone lets every dish through. Those
  // between words stay: "paneer tikka" has to occur as one run in the name and description, not as
  // two separate words.
  const words = search.trim().toLowerCase();
  return dishes.filter(
    ({ category_id, diet_labels, name, description }) =>
      (category === "all" || category_id === category) &&
      (diet === "all" ||
        diet_labels?.some((label) => DIET_LABELS[diet]?.includes(label.toLowerCase()))) &&
      `${name} ${description ?? ""}`.toLowerCase().includes(words),
  );
}

type Props = {
  /**
   * Missing while there is no menu; items and categories then count as empty lists.
   */
  menu?: KioskMenu;
  isLoading: boolean;
  filter: Filter;
  /**
   * Takes the whole filter, not a change to it. The controls spread the current filter rather than
   * the deferred one, so a tap straight after typing keeps the latest letters.
   */
  onFilter: (filter: Filter) => void;
  lines: readonly CartLine[];
  totals: ReturnType<typeof kioskTotals>;
  /**
   * Changes only the wording of the checkout button here; the same onCheckout runs either way.
   */
  isPaying: boolean;
  onCheckout: () => void;
  onStartOver: () => void;
};

/**
 * What is not named here is gathered in `order` and spread to the panel, tray and bar. A new prop
 * for them has to be added to Props and to OrderProps as well.
 */
export function MenuStep({ menu, isLoading, filter, onFilter, ...order }: Props) {
  // Buttons and search box follow `filter` at once, while the list may lag behind with this copy,
  // so typing stays quick on a long menu. Reach is keyed by this copy too, so the list scrolls
  // back when its dishes change and not before.
  const wanted = useDeferredValue(filter);
  // Filtering runs again only when the items or the deferred filter are other objects, not when
  // the cart changes. The empty fallback list is made inside the callback, so it does not upset
  // the dependencies.
  const dishes = useMemo(() => findDishes(menu?.items ?? [], wanted), [menu?.items, wanted]);
  // Each card looks up its category here by id. A dish whose category is not in the list gets
  // undefined and is still shown.
  const categories = menu?.categories ?? [];
  return (
    // On an upright screen the dishes have the top and the whole width. What is tapped all the time stands below them,
    // where a wheelchair's arm reaches.
    <main className="flex min-h-0 flex-1 flex-col">
      <div className="flex flex-wrap items-center gap-2 border-line border-b p-3 upright:order-1 upright:border-t upright:border-b-0 upright:pb-0">
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
        <div role="group" aria-label="Diet" className="flex gap-1">
          {DIETS.map(([diet, label]) => (
            <Choice
              key={diet}
              isChosen={filter.diet === diet}
              onClick={() => onFilter({ ...filter, diet })}
            >
              {label}
            </Choice>
          ))}
        </div>
        <input
          type="search"
          className="input min-w-40 flex-1"
          aria-label="Search menu items"
          placeholder="Search dishes…"
          value={filter.search}
          onChange={({ target }) => onFilter({ ...filter, search: target.value })}
        />
      </div>
      <div className="flex min-h-0 flex-1 flex-col lg:flex-row upright:contents">
        <Categories
          categories={categories}
          chosen={filter.category}
          onChoose={(category) => onFilter({ ...filter, category })}
        />
        <div className="scroll-y min-h-0 flex-1 p-3">
          <Reach key={`${wanted.category} ${wanted.diet} ${wanted.search} ${isLoading}`} />
          {isLoading ? (
            <p role="status" className="pulse-soft p-8 text-center text-lg">
              Loading freshly prepared menu…
            </p>
          ) : dishes.length === 0 ? (
            <p className="p-8 text-center text-lg">
              No dishes match this filter. Tap “All Menu” to see everything.
            </p>
          ) : (
            <ul className="grid grid-cols-2 gap-3 md:grid-cols-3 2xl:grid-cols-4">
              {dishes.map((dish) => (
                <DishCard
                  key={dish.id}
                  dish={dish}
                  category={categories.find(({ id }) => id === dish.category_id)}
                />
              ))}
            </ul>
          )}
        </div>
        <OrderPanel {...order} />
      </div>
      <Tray {...order} />
      <OrderBar {...order} />
    </main>
  );
}

/** The first dishes of an upright screen hang high: the list can be pulled down by this much to bring them near. */
const Reach = () => (
  <p
    ref={scrollPast}
    className="hidden h-[30dvh] place-content-center text-center font-extrabold text-5xl upright:grid"
  >
    What would you like?
  </p>
);

/**
 * React calls this with the element when Reach mounts and with null when it goes. The key on Reach
 * makes it mount anew for each new filter or loading state, which puts the list back at its start.
 * It must stay a function outside the components: one made during rendering would be attached
 * again each time and throw the guest back while scrolling.
 */
function scrollPast(part: HTMLElement | null) {
  // On an upright screen 1920 pixels high, 30dvh is 576, so the list starts 576 pixels down with
  // the heading out of sight above. Elsewhere the heading is hidden, its height is 0 and the list
  // starts at the top. A list too short to scroll that far stops at its end, leaving the heading
  // partly or wholly in view.
  if (part?.parentElement) part.parentElement.scrollTop = part.offsetHeight;
}

/** What a guest has so far, where there is no room for it beside the dishes. */
const Tray = ({ lines, totals }: Pick<Props, "lines" | "totals">) =>
  lines.length > 0 && (
    <section className="hidden max-h-[24dvh] flex-col border-line border-t bg-surface px-4 pt-3 upright:order-3 upright:flex">
      <h2 className="font-extrabold text-2xl">{`My Order (${totals.count})`}</h2>
      <div className="scroll-y grid min-h-0 grid-cols-2 gap-x-8">
        {lines.map((line) => (
          <OrderLine key={line.key} line={line} />
        ))}
      </div>
    </section>
  );

type ChoiceProps = { isChosen: boolean; onClick: () => void; children: React.ReactNode };

/**
 * Keeps no state of its own: a tap reports the choice, and the look changes once the parent passes
 * the new filter down. Tapping a chosen button sends the same value again and does not clear it.
 * aria-pressed tells screen readers what the colour tells the eye.
 */
const Choice = ({ isChosen, onClick, children }: ChoiceProps) => (
  <button
    type="button"
    aria-pressed={isChosen}
    className={`shrink-0 rounded-xl px-4 text-start font-bold ${isChosen ? "kv-menu-btn" : "border border-line bg-surface"}`}
    onClick={onClick}
  >
    {children}
  </button>
);

type CategoriesProps = {
  categories: readonly GuestCategory[];
  /**
   * A category id, or "all" for the first button.
   */
  chosen: string;
  onChoose: (category: string) => void;
};

/**
 * Only the shown name is translated. Choices are compared and reported by id, so a change of
 * language keeps the chosen category.
 */
function Categories({ categories, chosen, onChoose }: CategoriesProps) {
  const [language] = useInterfaceLanguage();
  return (
    <nav
      aria-label="Menu categories"
      className="flex shrink-0 gap-2 overflow-auto p-3 max-lg:pb-1 lg:w-43 lg:flex-col lg:pe-0 xl:w-52 upright:order-2 upright:max-h-44 upright:w-auto upright:flex-row upright:flex-wrap upright:p-3"
    >
      <Choice isChosen={chosen === "all"} onClick={() => onChoose("all")}>
        🍴 All Menu
      </Choice>
      {categories.map(({ id, name }) => (
        <Choice key={id} isChosen={chosen === id} onClick={() => onChoose(id)}>
          {translateUiText(name, language)}
        </Choice>
      ))}
    </nav>
  );
}

type CardProps = { dish: GuestDish; category?: GuestCategory };

/**
 * Typing in the search box renders MenuStep anew, but memo skips cards whose dish and category are
 * still the same objects. The quantity comes through a hook and not as a prop, so memo cannot hold
 * back a change in the cart.
 */
const DishCard = memo(function DishCard({ dish, category }: CardProps) {
  // The picture adds the dish and the round "i" opens its details; they are siblings laid over
  // each other, because HTML allows no button inside a button. A price of 200 with a happy hour
  // price of 150 shows 200 struck through and then 150. A happy hour price of 0 counts as a price
  // too.
  const { money, addDish, openDish } = useGuestMenu();
  const { name, description } = useDishTexts(dish);
  // At 0 the badge is left out and the picture's label names the dish alone.
  const quantity = useDishQuantity(dish.id);
  return (
    <li className="kv-menu-card relative flex flex-col overflow-hidden rounded-2xl border border-line">
      <button
        type="button"
        className="relative block w-full"
        aria-label={quantity > 0 ? `Add ${name}, ${quantity}` : `Add ${name}`}
        onClick={() => addDish(dish)}
      >
        <DishMedia
          path={dish.image_path}
          images={dish.images}
          videos={dish.videos}
          playCoverVideo
          name={dish.name}
          category={category?.name}
          color={category?.color}
          className="aspect-[8/5] w-full"
          emojiClassName="text-5xl"
        />
        {quantity > 0 && (
          <span className="kv-menu-btn absolute start-2 top-2 grid size-9 place-items-center rounded-full font-extrabold text-lg">
            {quantity}
          </span>
        )}
      </button>
      <button
        type="button"
        className="absolute end-1 top-1 grid place-items-center"
        aria-label={`Details, photos and videos for ${name}`}
        title={`View full description, photos, videos & attributes for ${name}`}
        onClick={() => openDish(dish)}
      >
        <span className="grid size-9 place-items-center rounded-full bg-black/65 font-bold font-serif text-white text-xl italic">
          i
        </span>
      </button>
      <div className="flex flex-1 flex-col gap-1 p-2.5">
        <p className="font-bold text-lg leading-tight [overflow-wrap:anywhere]">
          <span translate="no">{name}</span> <DietBadge dietLabels={dish.diet_labels} />
        </p>
        <AskUs allergens={dish.allergens} className="font-semibold text-sm text-warning" />
        <p className="line-clamp-2 text-muted text-sm">
          {description || "Freshly prepared to order — tap info for details."}
        </p>
        <div className="mt-auto flex flex-wrap items-center justify-between gap-x-1 pt-1">
          <span className="font-extrabold xl:text-lg upright:text-xl">
            {typeof dish.happy_hour_price === "number" && (
              <s className="me-1 font-normal text-muted text-sm">{money(dish.price)}</s>
            )}
            {money(dish.happy_hour_price ?? dish.price)}
          </span>
          <AddOrChange dish={dish} name={name} />
        </div>
      </div>
    </li>
  );
});

/**
 * Offers a stepper only where one number can stand for the dish: it has no options to choose from
 * and its plain line is in the cart. Otherwise the Add button stays, even when the dish has been
 * ordered already.
 */
function AddOrChange({ dish, name }: { dish: GuestDish; name: string }) {
  const { cart, addDish } = useGuestMenu();
  // A line with extras or a note is passed over. With one plain portion and two carrying a note,
  // the stepper shows 1 and changes only that line.
  const line = cart
    .getLines()
    .find(({ item, mods, note }) => item.id === dish.id && mods.length === 0 && !note);
  // True as well for a dish without groups, and for one whose groups are all empty.
  if (line && dish.groups.every(({ options }) => options.length === 0)) {
    return (
      <Stepper name={name} value={line.qty} onChange={(qty) => cart.setQuantity(line.key, qty)} />
    );
  }
  return (
    <button
      type="button"
      className="btn kv-menu-btn px-2.5 xl:px-4 upright:px-6"
      onClick={() => addDish(dish)}
    >
      + Add
    </button>
  );
}

type OrderProps = Pick<Props, "lines" | "totals" | "isPaying" | "onCheckout" | "onStartOver">;

/**
 * Serves both the side panel and the bottom bar, so an empty order blocks checkout in both.
 */
const CheckoutButton = ({ lines, isPaying, onCheckout }: OrderProps) => (
  <button
    type="button"
    className="btn kv-menu-btn btn-op max-sm:w-full upright:px-10 upright:py-5 upright:text-2xl"
    disabled={lines.length === 0}
    onClick={onCheckout}
  >
    {isPaying ? "Back to payment →" : "Checkout & Pay →"}
  </button>
);

/** Beside the dishes, where there is room for it. */
function OrderPanel(props: OrderProps) {
  // The props are also kept whole, because CheckoutButton takes all of them.
  const { lines, totals, onStartOver } = props;
  const { money } = useGuestMenu();
  return (
    <aside className="flex w-76 shrink-0 flex-col border-line border-s bg-surface max-lg:hidden xl:w-88 upright:hidden">
      <header className="flex items-center justify-between p-3">
        <h2 className="font-extrabold text-xl">{`My Order (${totals.count})`}</h2>
        <button type="button" className="btn btn-ghost" onClick={onStartOver}>
          Start Over
        </button>
      </header>
      <div className="scroll-y min-h-0 flex-1 px-3">
        {lines.length === 0 && (
          <p className="text-muted">Tap any dish on the left to add it to your tray.</p>
        )}
        {lines.map((line) => (
          <OrderLine key={line.key} line={line} />
        ))}
      </div>
      <footer className="grid gap-2 border-line border-t p-3">
        <p className="flex justify-between font-extrabold text-2xl">
          <span>Total</span> {money(totals.total)}
        </p>
        <CheckoutButton {...props} />
      </footer>
    </aside>
  );
}

/**
 * Stands in for the side panel on screens narrower than lg and on upright ones. A narrow screen
 * that is not upright gets just the count and total from it, as the tray is hidden there.
 */
const OrderBar = (props: OrderProps) => {
  const { money } = useGuestMenu();
  const { count, total } = props.totals;
  return (
    <footer className="kv-action-bar flex flex-wrap items-center justify-between gap-2 border-line border-t bg-surface p-3 lg:hidden upright:order-4 upright:flex upright:p-4">
      <button type="button" className="btn btn-ghost" onClick={props.onStartOver}>
        Start Over
      </button>
      <p className="flex-1 text-end">
        <span className="block text-muted">{count === 1 ? "1 item" : `${count} items`}</span>
        <b className="text-xl upright:text-3xl">{money(total)}</b>
      </p>
      <CheckoutButton {...props} />
    </footer>
  );
};

/** What a guest has chosen, and how many of it. */
export function OrderLine({ line }: { line: CartLine }) {
  // Quantities are changed by the line's key and not by the dish's id, so the same dish with other
  // extras keeps its own count. lineTotal works out the amount in this currency, and money only
  // formats it.
  const { cart, currency, money, canOrder } = useGuestMenu();
  // Inside the list of extras, `name` means the extra and hides this one.
  const { name } = useDishTexts(line.item);
  return (
    <div className="flex flex-wrap items-center justify-end gap-2 border-line border-b py-2 last:border-0">
      <div className="min-w-36 flex-1">
        <p translate="no" className="font-bold text-lg leading-tight [overflow-wrap:anywhere]">
          {name}
        </p>
        {line.mods.length > 0 && (
          <p translate="no" className="text-muted">
            + {line.mods.map(({ name }) => name).join(", ")}
          </p>
        )}
        {line.note && (
          <p translate="no" className="text-sm [overflow-wrap:anywhere]">
            📝 {line.note}
          </p>
        )}
      </div>
      <Stepper
        name={name}
        value={line.qty}
        disabled={!canOrder}
        onChange={(qty) => cart.setQuantity(line.key, qty)}
      />
      <b className="min-w-20 text-end">{money(lineTotal(line, currency))}</b>
    </div>
  );
}
