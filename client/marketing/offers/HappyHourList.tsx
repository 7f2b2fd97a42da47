/*
 * Shows the happy hours as cards, or an invitation to create the first one when there are none. It
 * holds no state and saves nothing: the buttons hand the offer back to the parent, which has to do
 * the work and pass in the changed list.
 */
import { EmptyState } from "../../core/ui/EmptyState";
import { daysText, type Offer, windowText } from "./schedule";

type Props = {
  /**
   * Shown in the order given. Inactive offers stay in the list, or there would be no button to
   * activate them again.
   */
  happyHours: readonly Offer[];
  /**
   * Formats fixed discounts, so the list need not know the restaurant's currency.
   */
  money: (amount: number) => string;
  onEdit: (offer: Offer) => void;
  /**
   * Gets the offer as it is before the change, so its active field still holds the old value.
   */
  onToggleActive: (offer: Offer) => void;
  /**
   * Offered here only while the list is empty. Later offers need a button elsewhere.
   */
  onAdd: () => void;
};

export function HappyHourList({ happyHours, money, onEdit, onToggleActive, onAdd }: Props) {
  if (happyHours.length === 0) {
    return (
      <EmptyState
        icon="🍹"
        title="No Happy Hours created"
        hint="Create your first Happy Hour schedule with customizable discounts and coupon restrictions."
        action={
          <button type="button" className="btn btn-primary" onClick={onAdd}>
            ＋ Create Happy Hour
          </button>
        }
      />
    );
  }
  return (
    <ul className="grid gap-3 sm:grid-cols-2">
      {happyHours.map((offer) => {
        // A period with one open side names it in words: no start and an end of 2026-06-30 gives
        // "Valid: Start → 2026-06-30". With neither date the offer counts as ongoing.
        const { id, active, start_date, end_date, discount_type, discount_value } = offer;
        // Whatever is not a percentage is shown as money: 20 becomes "20% OFF" in the one case and
        // an amount with a minus in the other.
        const isPercent = discount_type === "percent";
        return (
          <li
            key={id}
            className={`card flex flex-col gap-2 ${active ? "border-(--warning-solid)" : "kv-off"}`}
          >
            <div className="flex items-start gap-2">
              <h3 className="min-w-0 flex-1 font-bold">🍹 {offer.name}</h3>
              <span className={`chip ${isPercent ? "tone-warning" : "tone-success"}`}>
                {isPercent ? `${discount_value}% OFF` : `−${money(discount_value)} OFF`}
              </span>
            </div>
            <p className="text-sm">
              {daysText(offer.days)} · {windowText(offer)}
            </p>
            <p className="text-muted text-sm">
              📅{" "}
              {start_date || end_date
                ? `Valid: ${start_date ?? "Start"} → ${end_date ?? "Indefinite"}`
                : "Ongoing Weekly Schedule"}
            </p>
            {offer.banner_message && (
              <p className="rounded-xl bg-sunk px-3 py-2 text-sm">
                <strong>📣 Banner:</strong> {offer.banner_message}
              </p>
            )}
            <p className="flex flex-wrap gap-2">
              <span className="chip">
                {offer.allow_coupons ? "🎟 Coupons Allowed" : "🚫 Coupons Blocked"}
              </span>
              <span className="chip">
                {offer.allow_loyalty_points ? "⭐ Loyalty Allowed" : "🚫 Loyalty Paused"}
              </span>
              <span className="chip">
                Scope: {offer.applies_to === "all" ? "All items" : offer.applies_to}
              </span>
            </p>
            <div className="mt-auto flex justify-end gap-2 pt-1">
              <button type="button" className="btn btn-sm" onClick={() => onToggleActive(offer)}>
                {active ? "⏸ Pause" : "▶ Activate"}
              </button>
              <button type="button" className="btn btn-sm" onClick={() => onEdit(offer)}>
                ✏️ Edit Settings
              </button>
            </div>
          </li>
        );
      })}
    </ul>
  );
}
