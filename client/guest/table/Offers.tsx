/*
 * Turns the table's state into the offers running now and all the deals of the week, and draws the
 * running ones as one wide banner or as a rail of cards. Which offer filters the menu is not kept
 * here: the chosen id comes in from the parent, and each choice goes back through onChoose, where
 * null means no filter. Below them stand a line that names the filter and clears it, and the
 * dialog with all deals, whose open state is the one thing this component remembers.
 */
import { useState } from "react";
import type { Money } from "../menu/menu-context";
import { DealsDialog } from "./DealsDialog";
import { discountText, offersOf } from "./offers";
import type { Offer, TableState } from "./queries";

type Props = {
  state: TableState;
  money: Money;
  /**
   * Id of the offer that filters the dishes, or null when none does.
   */
  chosen: string | null;
  /**
   * Counted by the parent and shown in the filter line alone, so it has to be the number of dishes
   * left under the chosen offer.
   */
  dishCount: number;
  onChoose: (offer: string | null) => void;
};

/** What is cheaper at this hour, on top of the menu. */
export function Offers({ state, money, chosen, dishCount, onChoose }: Props) {
  const [isDealsOpen, setIsDealsOpen] = useState(false);
  const { active, all } = offersOf(state);
  const [first] = active;
  // Must stay below useState, since hooks have to run in the same order on each render. Without a
  // running offer nothing at all is drawn, the button to the weekly deals and their dialog
  // included.
  if (!first) return null;

  // The filter line needs the offer's name, so the id is looked up among the running offers. With
  // null, or an id that is not among them, this is undefined and the line is left out.
  const filter = active.find(({ id }) => id === chosen);
  // One offer at most is chosen at a time. With "a" chosen, pressing "a" reports null and pressing
  // "b" reports "b", which takes the place of "a".
  const toggle = (offer: Offer) => onChoose(offer.id === chosen ? null : offer.id);
  const showDeals = () => setIsDealsOpen(true);
  return (
    <section aria-label="Offers" className="grid grid-cols-1 gap-3">
      {active.length === 1 ? (
        <OfferBanner
          offer={first}
          money={money}
          isChosen={first.id === chosen}
          onToggle={() => toggle(first)}
          dealCount={all.length}
          onShowDeals={showDeals}
        />
      ) : (
        <>
          <div className="flex items-center justify-between gap-2">
            <h2 className="font-bold">Active Special Deals ({active.length})</h2>
            <button type="button" className="kv-menu-link min-h-10 text-sm" onClick={showDeals}>
              All Weekly Deals ({all.length})
            </button>
          </div>
          <div className="kv-pill-rail">
            {active.map((offer) => (
              <OfferCard
                key={offer.id}
                offer={offer}
                money={money}
                isChosen={offer.id === chosen}
                onToggle={() => toggle(offer)}
              />
            ))}
          </div>
        </>
      )}
      {filter && (
        <p className="kv-menu-soft flex items-center gap-3 rounded-xl px-3 py-1.5 text-sm">
          <span className="flex-1">
            🏷️ Filtered by “{filter.name}” ({dishCount} dishes)
          </span>
          <button type="button" className="min-h-10 font-bold" onClick={() => onChoose(null)}>
            Clear Filter ✕
          </button>
        </p>
      )}
      <DealsDialog
        open={isDealsOpen}
        onClose={() => setIsDealsOpen(false)}
        restaurant={state.restaurant.name}
        offers={all}
        active={active}
        money={money}
        onChoose={(offer) => {
          // Passed on as it comes, without the toggle used by banner and cards: picking the offer
          // that is already chosen keeps it chosen here.
          onChoose(offer);
          setIsDealsOpen(false);
        }}
      />
    </section>
  );
}

type OfferProps = { offer: Offer; money: Money; isChosen: boolean; onToggle: () => void };
/**
 * The banner stands alone, without the heading row that carries the link to all deals, so it gets
 * that link and its count itself.
 */
type BannerProps = OfferProps & { dealCount: number; onShowDeals: () => void };

/**
 * The end time is cut to its first five characters, so "22:30:00" reads "22:30". The lower row
 * with the link appears from two deals on: a dealCount of 1 would lead to a list with nothing more
 * in it.
 */
function OfferBanner({ offer, money, isChosen, onToggle, dealCount, onShowDeals }: BannerProps) {
  const discount = discountText(offer, money);
  // Needed when the offer has no banner message of its own: then the text is put together from
  // discount and scope, as in "10% off selected items!".
  const scope = offer.applies_to === "all" ? "everything on the menu" : "selected items";
  // Both have to be off. Where coupons or points are still accepted, the row below says "Special
  // active offer", as the sentence about paused redemption names the two together.
  const isExclusive = !offer.allow_coupons && !offer.allow_loyalty_points;
  return (
    <div className="kv-menu-soft rounded-2xl px-4 py-3">
      <div className="flex items-center gap-3">
        <span className="text-2xl">🏷️</span>
        <div className="min-w-0 flex-1">
          <p className="font-bold leading-snug">{offer.name} is LIVE!</p>
          <p className="text-sm leading-snug">
            {offer.banner_message || `${discount} off ${scope}!`}
          </p>
          <p className="font-semibold text-sm">Until {offer.end_time.slice(0, 5)}</p>
        </div>
        <div className="grid justify-items-end gap-1">
          <b className="text-lg">−{discount}</b>
          <button
            type="button"
            className="btn btn-sm kv-menu-btn"
            aria-pressed={isChosen}
            onClick={onToggle}
          >
            {isChosen ? "Clear" : "Deals"}
          </button>
        </div>
      </div>
      {dealCount > 1 && (
        <div className="-mb-2 flex items-center justify-between gap-3 text-sm">
          <span className="max-sm:hidden">
            {isExclusive
              ? "Coupons & loyalty points redemption are paused during this offer."
              : "Special active offer"}
          </span>
          <button type="button" className="min-h-10 font-bold underline" onClick={onShowDeals}>
            View all deals ({dealCount})
          </button>
        </div>
      )}
    </div>
  );
}

/**
 * One of several running offers. It keeps no state: isChosen sets the border, the pressed state
 * and the word on the button together, so they cannot disagree.
 */
function OfferCard({ offer, money, isChosen, onToggle }: OfferProps) {
  return (
    <div
      className={`kv-menu-card flex w-64 flex-col rounded-2xl border-2 p-3 ${isChosen ? "border-brand-600" : "border-line"}`}
    >
      <p className="flex justify-between gap-2 font-bold">
        <span className="min-w-0">{offer.name}</span>
        <span className="text-success">−{discountText(offer, money)}</span>
      </p>
      <p className="flex-1 text-muted text-sm">
        {offer.banner_message || "Special offer active now!"}
      </p>
      <div className="mt-1 flex items-center justify-between text-sm">
        <span>Until {offer.end_time.slice(0, 5)}</span>
        <button
          type="button"
          className="kv-menu-link min-h-10"
          aria-pressed={isChosen}
          onClick={onToggle}
        >
          {isChosen ? "Clear" : "View dishes"}
        </button>
      </div>
    </div>
  );
}
