import { Modal } from "../../core/ui/Modal";
import type { Money } from "../menu/menu-context";
import { discountText, offerDays } from "./offers";
import type { Offer } from "./queries";

type Props = {
  open: boolean;
  onClose: () => void;
  restaurant: string;
  offers: readonly Offer[];
  active: readonly Offer[];
  money: Money;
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
          const isActive = active.some(({ id }) => id === offer.id);
          const discount = discountText(offer, money);
          return (
            <section key={offer.id} className="rounded-2xl border border-line p-4">
              <div className="flex flex-wrap items-center gap-2">
                <h3 className="font-bold">{offer.name}</h3>
                <span className={`chip ${isActive ? "tone-success" : ""}`}>
                  {isActive ? "🟢 Active Now" : "📅 Scheduled"}
                </span>
                <span className="chip tone-warning">
                  {offer.discount_type === "percent" ? `${discount} OFF` : `−${discount} OFF`}
                </span>
              </div>
              {offer.banner_message && <p className="mt-1">{offer.banner_message}</p>}
              <p className="mt-2 flex flex-wrap gap-x-4 gap-y-1 text-muted text-sm">
                <span>
                  🕒 {offer.start_time.slice(0, 5)} – {offer.end_time.slice(0, 5)}
                </span>
                <span>🗓️ {offerDays(offer)}</span>
                {offer.start_date && (
                  <span>
                    📅 {offer.start_date} to {offer.end_date ?? "Ongoing"}
                  </span>
                )}
              </p>
              {isActive && (
                <button
                  type="button"
                  className="kv-menu-link mt-1 min-h-11"
                  onClick={() => onChoose(offer.id)}
                >
                  View Dishes →
                </button>
              )}
            </section>
          );
        })}
      </div>
    </Modal>
  );
}
