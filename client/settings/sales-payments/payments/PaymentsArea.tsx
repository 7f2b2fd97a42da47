/*
 * Places the payment panel in a settings card, below the banner for head office policy. The banner
 * and the card's status look up the same policy key, "settings.payments", so change both together
 * or they will speak of different policies.
 */
import { HqPolicyBanner } from "../../../franchise";
import type { AreaProps } from "../../areas/area";
import { cardStatusFor } from "../../kit/hq-policy";
import { SettingCard } from "../../kit/SettingCard";
import { PaymentGatewaysPanel } from "./PaymentGatewaysPanel";

/**
 * onSaved goes on as the panel's onUpdated; nothing here calls it directly.
 */
export function PaymentsArea({ restaurant, restaurants, onSaved }: AreaProps) {
  return (
    <>
      <HqPolicyBanner policyKey="settings.payments" restaurant={restaurant} />
      <SettingCard
        id="payments"
        icon="payments"
        tone="success"
        title="Payment methods, UPI & settlement gateways"
        status={cardStatusFor(restaurant, restaurants, "settings.payments")}
        impact={{
          what: "Configures Cash, UPI QR (Direct VPA, Cashfree or Razorpay), Stripe/card machines and settlement bank verification.",
          affects: ["POS Checkout", "Guest Table QR Checkout", "Payments & Settlement Ledger"],
          preview: { label: "Open Payments Ledger", to: "/payments" },
        }}
      >
        <PaymentGatewaysPanel restaurant={restaurant} onUpdated={onSaved} />
      </SettingCard>
    </>
  );
}
