/*
 * Builds the settings screen for delivery and table-booking integrations: a policy banner, a strip
 * that leads to the direct ordering page, and a card around the integration form. The component
 * holds no state of its own. It hands the restaurant down to AggregatorIntegrations and passes its
 * own onSaved as that form's onUpdated, so an update there goes straight to the parent.
 */
import { useNavigate } from "react-router";
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { AggregatorIntegrations } from "./partners/AggregatorIntegrations";

/**
 * The banner and the card status both use the "integrations" policy key, which the email and SMS
 * screens also use, so a renamed key has to change in all of these places.
 */
export function AggregatorsArea({ restaurant, restaurants, onSaved }: AreaProps) {
  const navigate = useNavigate();
  return (
    <>
      <HqPolicyBanner policyKey="integrations" restaurant={restaurant} />
      <aside className="tone-info flex flex-wrap items-center gap-3 rounded-2xl p-4 text-sm">
        <p className="min-w-0 flex-1 basis-72">
          <strong>Want to sell directly online without Zomato or Swiggy commissions?</strong>{" "}
          <span>
            Share your own unique Direct Online Ordering link where customers pay directly through
            your configured payment providers.
          </span>
        </p>
        <button
          type="button"
          className="btn btn-sm"
          onClick={() => navigate("/settings/guest-experience/direct-online")}
        >
          Direct Online Link →
        </button>
      </aside>
      <SettingCard
        id="aggregators"
        icon="plug"
        tone="neutral"
        title="Delivery & table-booking integrations"
        status={cardStatusFor(restaurant, restaurants, "integrations")}
        impact={{
          what: "Connects UrbanPiper, Swiggy, Zomato, Magicpin and Uber Eats webhooks directly into POS and Kitchen KDS.",
          affects: [
            "Kitchen KDS Delivery Dock (/kds)",
            "POS Online Orders",
            "Bookings (/bookings)",
          ],
          preview: { label: "Open Kitchen Screen", to: "/kds" },
        }}
      >
        <AggregatorIntegrations restaurant={restaurant} onUpdated={onSaved} />
      </SettingCard>
    </>
  );
}
