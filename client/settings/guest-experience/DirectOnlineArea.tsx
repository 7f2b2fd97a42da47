/*
 * Shows two settings cards for the online ordering link: a switch saved on its own, and the
 * delivery, pickup, fee and time rules, which wait in a draft. readDirectOnline turns the stored
 * section into form fields, useSection holds the draft, directOnlineErrors checks it and
 * directOnlinePatch turns it back into numbers for saving. Both routes write to
 * settings.direct_online with different keys: the switch sends just enabled, and the rules leave
 * enabled out.
 */
import { Field, NumberField } from "../../core/forms/Field";
import { FieldError } from "../../core/forms/FieldError";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { useWaysToPay } from "../../core/records/ways-to-pay";
import type { AreaProps } from "../areas/area";
import { AutoSaveToggle } from "../kit/AutoSaveToggle";
import { SettingCard } from "../kit/SettingCard";
import { SwitchRow } from "../kit/SwitchRow";
import { useSection } from "../kit/section";
import {
  type DirectOnlineFields,
  directOnlineErrors,
  directOnlinePatch,
  readDirectOnline,
} from "./direct-online";
import { StoreLink } from "./StoreLink";

const onOff = (isOn: boolean) => (isOn ? "on" : "off");

/**
 * The switch shows the stored enabled value while the rule inputs show the draft, so an unfinished
 * edit of the rules has no part in what the switch saves. If a direct_online patch replaced the
 * section instead of merging into it, saving the rules would drop enabled, and readDirectOnline
 * would then read the link as on.
 */
export function DirectOnlineArea({ restaurant, onSaved }: AreaProps) {
  const { enabled, fields } = readDirectOnline(restaurant.settings);
  const { currency } = restaurant;
  // The check ways?.length === 0 holds just for a list known to be empty, not while ways is
  // undefined. With enabled true and an empty list the card's on becomes undefined; with enabled
  // false it stays false, and with no list yet it follows enabled.
  const ways = useWaysToPay(restaurant.id, "store");
  // The errors have no entry for freeDeliveryAbove, because directOnlineErrors doesn't check it
  // and the patch makes it a number or null. The error for allowing neither delivery nor pickup is
  // kept under allowDelivery but concerns both switches, hence its place below the pair.
  const { draft, set, errors, bar } = useSection<DirectOnlineFields>({
    id: "direct-online",
    restaurant,
    stored: fields,
    validate: directOnlineErrors,
    // Works on the draft passed in, which shadows the outer one. With delivery on and pickup off
    // the summary ends in "(Delivery: on, Pickup: off)"; changed fees or times aren't named in it.
    toPatch: (draft) => ({
      settings: { direct_online: directOnlinePatch(draft) },
      summary: `Direct online rules updated (Delivery: ${onOff(draft.allowDelivery)}, Pickup: ${onOff(draft.allowPickup)})`,
    }),
    saved: "Saved Direct Online Ordering rules",
    onSaved,
  });

  // The limits on the prep time input repeat the 5 to 180 minutes of directOnlineErrors, so a
  // change to one needs the same change in the other.
  return (
    <>
      <SettingCard
        id="direct-online-enabled"
        icon="market"
        tone="success"
        title="Commission-free direct online ordering link"
        // Without a way to pay, guests see a store that is paused: it's neither off nor active.
        on={enabled && ways?.length === 0 ? undefined : enabled}
        impact={{
          what: "Your own public menu (/order/:slug) for delivery and pickup. Guests pay online through your payment providers, and no aggregator takes a commission.",
          whenOn:
            "Guests browse without an account, or sign in to fill in their saved phone and address. They pay first, and the paid order waits for your staff's confirmation before the kitchen sees it.",
          whenOff: "New orders on this link pause. Ordering from the tables goes on as it is.",
          affects: [
            "Public Storefront (/order/:slug)",
            "Waiter & POS Confirmation Queue",
            "Kitchen KDS (after confirmation)",
            "Configured Payment Providers",
          ],
          preview: {
            label: "Configure Payment Providers",
            to: "/settings/sales-payments/payments",
          },
        }}
        control={
          <AutoSaveToggle
            restaurantId={restaurant.id}
            section="direct_online"
            label="Enable direct online ordering link"
            checked={enabled}
            buildPatch={(isOn) => ({ direct_online: { enabled: isOn } })}
            onSaved={onSaved}
          />
        }
      >
        <StoreLink restaurant={restaurant} onSaved={onSaved} />
      </SettingCard>
      <SettingCard
        id="direct-online-rules"
        icon="basket"
        tone="info"
        title="Delivery, pickup & confirmation rules"
        impact={{
          what: "How guests get their order, what delivery costs, the smallest order, and how missing dishes are refunded.",
          affects: [
            "Checkout Address & Phone Validation",
            "Waiter Confirmation & Missing-Item Partial Refunds",
          ],
        }}
      >
        <SwitchRow
          title="Allow Home Delivery"
          note="Guests give a phone number and a delivery address at checkout."
          checked={draft.allowDelivery}
          onChange={(allows) => set("allowDelivery", allows)}
        />
        <SwitchRow
          title="Allow Self Pickup"
          note="Guests give a phone number and collect the order at the counter."
          checked={draft.allowPickup}
          onChange={(allows) => set("allowPickup", allows)}
        />
        <FieldError id="order-ways-error" message={errors.allowDelivery} />
        <div className="grid gap-4 sm:grid-cols-2">
          <NumberField
            currency={currency}
            min={0}
            label={`Delivery fee (${currency})`}
            value={draft.deliveryFee}
            onChange={(text) => set("deliveryFee", text)}
            error={errors.deliveryFee}
          />
          <NumberField
            currency={currency}
            min={0}
            placeholder="Optional"
            label={`Free delivery above (${currency})`}
            value={draft.freeDeliveryAbove}
            onChange={(text) => set("freeDeliveryAbove", text)}
          />
          <NumberField
            currency={currency}
            min={0}
            label={`Minimum order (${currency})`}
            value={draft.minOrder}
            onChange={(text) => set("minOrder", text)}
            error={errors.minOrder}
          />
          <NumberField
            min={5}
            max={180}
            label="Est. prep time (mins)"
            value={draft.prepMinutes}
            onChange={(text) => set("prepMinutes", text)}
            error={errors.prepMinutes}
          />
        </div>
        <Field
          label="Storefront banner note (optional)"
          placeholder="e.g. 10% off your first order"
          value={draft.welcomeNote}
          onChange={(event) => set("welcomeNote", event.target.value)}
        />
        <p className="rounded-xl bg-sunk p-3 text-sm">
          <strong>How Waiter Confirmation & Refunds work:</strong> An order paid on this link shows
          as “Paid Online · Needs Confirmation” to waiters and at the till. They press “Confirm &
          Send to Kitchen”. If a dish is out of stock, they delete its line and that part is
          refunded, or they cancel the order and refund all of it.
        </p>
      </SettingCard>
      <UnsavedChangesBar {...bar} />
    </>
  );
}
