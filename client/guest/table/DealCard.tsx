/*
 * Shows one offer as a card with its name, discount, daily hours, weekdays and date range. Whether
 * the offer is running is decided by the caller and only changes the border and the first chip.
 * Extra content such as a button can be passed as children and lands at the bottom.
 */
import type { ReactNode } from "react";
import type { Money } from "../menu/menu-context";
import { discountText, offerDays } from "./offers";
import type { Offer } from "./queries";

type Props = { offer: Offer; isActive: boolean; money: Money; children?: ReactNode };

/** An offer with its days and hours. */
export function DealCard({ offer, isActive, money, children }: Props) {
  // A percentage is shown without a sign, while other discount types get a minus in front. Further
  // down, times are cut to five characters, so "18:30:00" reads "18:30".
  const discount = discountText(offer, money);
  return (
    <section className={`rounded-2xl border p-4 ${isActive ? "border-brand-600" : "border-line"}`}>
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
      {children}
    </section>
  );
}
