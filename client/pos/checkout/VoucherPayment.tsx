/*
 * Takes a voucher code, has the server redeem it for this order and reports the discount to the
 * parent. Whether a voucher is used already is read from the order's meta, so the form gives way
 * to the confirmation only when a renewed order arrives. The asking flag belongs to the parent,
 * which can thereby hold back payment while the partner is being asked.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { metaOf, metaText } from "../../core/orders/order-meta";
import { sectionOf } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { submits } from "../../core/ui/submits";

type Props = {
  order: { id: string; meta: unknown };
  restaurant: Restaurant;
  money: (amount: number) => string;
  /** The partner is being asked. Who pays meanwhile pays too much, and his voucher is gone. */
  isAsking: boolean;
  onAsking: (isAsking: boolean) => void;
  /** The bill has become this much smaller. */
  onDiscount: (discount: number) => Promise<void>;
};

/** A demo plays the partner; elsewhere the owner has switched vouchers on. */
export function takesVouchers({ is_demo, settings }: Restaurant): boolean {
  const { enabled, voucher_redemption_enabled } = sectionOf(
    sectionOf(settings, "aggregators"),
    "magicpin",
  );
  // Outside a demo both switches must be exactly true; a missing setting or the text "true" does
  // not count.
  return is_demo || (enabled === true && voucher_redemption_enabled === true);
}

/** Takes a partner's voucher off the bill. */
export function VoucherPayment({ order, restaurant, money, isAsking, ...on }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const [code, setCode] = useState("");
  const used = metaText(order, "magicpin_voucher_code");
  // An order without a stored discount is shown with 0.
  const discount = money(Number(metaOf(order).magicpin_voucher_discount ?? 0));

  async function redeem() {
    // Pressing Enter can submit the form too, so the conditions of the button are checked again
    // here.
    if (!code.trim() || isAsking) return;
    on.onAsking(true);
    const { data, error } = await supabase.rpc("redeem_magicpin_voucher", {
      p_restaurant_id: restaurant.id,
      p_order_id: order.id,
      p_voucher_code: code.trim(),
    });
    // The cast describes the expected reply without checking it, and null stays possible; below, a
    // missing reply is treated like an invalid code.
    const reply = data as { valid: boolean; message?: string; discount_value?: number } | null;
    // An error means that the call itself failed, whereas a reply that is not valid means the code
    // was refused. Both keep the typed code for another try.
    if (error) showToast(`Voucher failed: ${error.message}`, "err");
    else if (!reply?.valid) showToast(reply?.message || "Invalid voucher code", "err");
    else {
      showToast(`✓ ${reply.message}`);
      setCode("");
      // Awaited so that the parent's asking flag falls only after the bill has taken in the
      // discount.
      await on.onDiscount(reply.discount_value ?? 0);
    }
    on.onAsking(false);
  }

  return (
    <CollapsibleSection
      title="Magicpin voucher"
      icon="🎟️"
      subtitle={used ? `${used} (−${discount})` : "In-store voucher & promo code"}
      open={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
    >
      {used ? (
        <p className="tone-success rounded-xl px-3 py-2 text-sm">
          ✓ Voucher {used} verified (−{discount} applied to bill)
        </p>
      ) : (
        <form className="flex flex-wrap gap-2" onSubmit={submits(redeem)}>
          <input
            className="input min-w-0 flex-1 basis-56"
            aria-label="Magicpin voucher"
            autoComplete="off"
            placeholder="Enter customer Magicpin voucher (e.g. MAGICPIN50)..."
            value={code}
            onChange={({ target }) => setCode(target.value.toUpperCase())}
          />
          <button type="submit" className="btn" disabled={isAsking || !code.trim()}>
            {isAsking ? "Verifying…" : "✓ Redeem Voucher"}
          </button>
        </form>
      )}
    </CollapsibleSection>
  );
}
