/*
 * Lists the offers in a modal, one DealCard for each. The full list and the active ones come in
 * separately, and a card counts as active when its id is found among the active ones. Only those
 * cards carry the button that leads to the dishes.
 */
import { Modal } from "../../core/ui/Modal";
import type { Money } from "../menu/menu-context";
import { DealCard } from "./DealCard";
import type { Offer } from "./queries";

type Props = {
  open: boolean;
  onClose: () => void;
  restaurant: string;
  offers: readonly Offer[];
  active: readonly Offer[];
  money: Money;
  /**
   * Receives the offer's id, not the offer itself.
   */
  onChoose: (offer: string) => void;
};

export function DealsDialog({ open, onClose, restaurant, offers, active, money, onChoose }: Props) {
  return (
    <Modal open={open} onClose={onClose} title="📅 Weekly Deals & Special Offers">
      <p className="mb-3 text-muted">
        Discover all active and upcoming discount offers available at {restaurant}.
      </p>
      <div className="grid gap-3">
        {offers.map((offer) => {
          // Compared by id, so the two lists need not hold the same objects.
          const isActive = active.some(({ id }) => id === offer.id);
          return (
            <DealCard key={offer.id} offer={offer} isActive={isActive} money={money}>
              {isActive && (
                <button
                  type="button"
                  className="kv-menu-link mt-1 min-h-11"
                  onClick={() => onChoose(offer.id)}
                >
                  View Dishes →
                </button>
              )}
            </DealCard>
          );
        })}
      </div>
    </Modal>
  );
}
