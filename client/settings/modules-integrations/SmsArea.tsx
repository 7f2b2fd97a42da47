/*
 * Wraps the SMS gateway form in a card that tells whether text messages can leave. The state comes
 * from the stored gateway section, not from the form's draft, so it changes after a save and not
 * while typing.
 */
import { isSmsReady } from "../../core/messages/sms";
import { sectionOf } from "../../core/plain-object";
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { SmsGatewayForm } from "./SmsGatewayForm";

export function SmsArea({ restaurant, restaurants, onSaved }: AreaProps) {
  const gateway = sectionOf(restaurant.settings, "sms_gateway");
  // Separates "switched on with a provider" from "able to send". With enabled true and provider
  // "twilio" but isSmsReady false, the card asks for the keys. With no provider stored, the value
  // falls back to "none" and no note appears, because paper tags are then the chosen way.
  const isChosen = gateway.enabled === true && (gateway.provider || "none") !== "none";
  const isReady = isSmsReady(gateway);
  return (
    <>
      <HqPolicyBanner policyKey="integrations" restaurant={restaurant} />
      <SettingCard
        id="sms"
        icon="phone"
        tone="info"
        title="SMS gateway for valet & arrival alerts"
        status={cardStatusFor(restaurant, restaurants, "integrations")}
        on={isReady}
        statusNote={
          isChosen &&
          !isReady &&
          "No text message can leave yet: enter the keys of your SMS service."
        }
        impact={{
          what: "Sends digital car-claim links and vehicle-ready texts; falls back cleanly to printable QR paper tags when off.",
          whenOn:
            "Guests receive SMS claim links and ready notifications via Twilio, Vonage, MessageBird or your webhook.",
          whenOff: "Valet attendants hand guests a printable QR paper claim ticket instead.",
          affects: ["Valet Car Intake (/valet)", "Vehicle Ready Alerts"],
          preview: { label: "Open Valet Console", to: "/valet" },
        }}
      >
        <SmsGatewayForm restaurant={restaurant} onSaved={onSaved} />
      </SettingCard>
    </>
  );
}
