/*
 * Lets a restaurant switch its loyalty programme on or off, set the default rates for earning and
 * redeeming points, and manage programmes with their own dates. The rates pass from the normalized
 * settings into a draft of text, through validate, and back to numbers in toPatch. The sample
 * sentence under the inputs is worked out from the draft, so it follows unsaved edits. The switch
 * and the programmes hub bypass the draft and get onSaved directly.
 */
import { Link } from "react-router";
import { NumberField } from "../../core/forms/Field";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { formatMoney } from "../../core/money";
import { normalizeLoyaltySettings } from "../../core/session/settings-sections";
import { HqPolicyBanner } from "../../franchise";
import { LoyaltyProgramsHub } from "../../marketing";
import type { AreaProps } from "../areas/area";
import { AutoSaveToggle } from "../kit/AutoSaveToggle";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { SwitchRow } from "../kit/SwitchRow";
import { useSection } from "../kit/section";

/**
 * The numbers are held as text so that an input can be empty or half typed; validate, toPatch and
 * the sample sentence each convert them when needed.
 */
type Fields = {
  earnPer100: string;
  redeemValue: string;
  minRedeem: string;
  allowPooling: boolean;
};

/**
 * An empty message marks a field as valid. Number("") is 0, so an emptied earnPer100 or
 * redeemValue is refused, while an emptied minRedeem passes and is saved as 0. Text that isn't a
 * number gives NaN, which fails each of these comparisons. Both ends of 1 to 100 are allowed.
 */
const validate = ({ earnPer100, redeemValue, minRedeem }: Fields) => ({
  earnPer100:
    Number(earnPer100) >= 1 && Number(earnPer100) <= 100
      ? ""
      : "Points per 100 spent must be between 1 and 100",
  redeemValue: Number(redeemValue) > 0 ? "" : "Point redemption value must be greater than 0",
  minRedeem: Number(minRedeem) >= 0 ? "" : "Minimum redeem points must be 0 or higher",
});

export function LoyaltyArea({ restaurant, restaurants, isAdmin, onSaved }: AreaProps) {
  const { currency, locale } = restaurant;
  // Any value other than "live" disables the switch and gives the hub canManage false, even for an
  // admin. All three cards take this one status, so they can't disagree.
  const status = cardStatusFor(restaurant, restaurants, "loyalty.rules", true);
  const stored = normalizeLoyaltySettings(restaurant.settings);
  const { draft, set, errors, bar } = useSection<Fields>({
    id: "loyalty",
    hasDefaults: true,
    restaurant,
    stored: {
      earnPer100: String(stored.earnPer100),
      redeemValue: String(stored.redeemValue),
      minRedeem: String(stored.minRedeem),
      allowPooling: stored.allowPooling,
    },
    validate,
    // Leaves out enabled and reward_mode, which the switch writes; saving new rates therefore
    // sends no change to whether guests earn points.
    toPatch({ earnPer100, redeemValue, minRedeem, allowPooling }) {
      const loyalty = {
        earn_per_100: Number(earnPer100),
        redeem_value: Number(redeemValue),
        min_redeem: Number(minRedeem),
        allow_pooling: allowPooling,
      };
      // With earnPer100 "10", redeemValue "0.5" and currency INR the summary reads "Loyalty rules:
      // 10 pts/100, 1 pt = 0.5 INR". The minimum and the pooling choice are saved but not named in
      // it.
      return {
        settings: { loyalty },
        summary: `Loyalty rules: ${loyalty.earn_per_100} pts/100, 1 pt = ${loyalty.redeem_value} ${currency}`,
      };
    },
    saved: "Saved loyalty fallback defaults",
    onSaved,
  });
  // Whoever has chosen no program gives no points, whatever the switch was before.
  const isOn = stored.enabled && restaurant.settings.reward_mode !== "none";
  // Text that isn't a number counts as 0, so the sample sentence doesn't show NaN while someone is
  // typing. The limits of validate aren't applied here: 500 gets an error message, yet the
  // sentence still counts 500 points.
  const points = Number(draft.earnPer100) || 0;
  // The value of the points earned by spending 100, which makes the same number the return in
  // percent. With 10 points at 0.5 each, worth is 5 and the chip shows 5.0%.
  const worth = points * (Number(draft.redeemValue) || 0);
  const money = (amount: number) => formatMoney(amount, currency, locale);

  // Switching on while reward_mode is "none" sends "parallel" along with enabled, since isOn would
  // otherwise still be false after the save. In the other cases the spread expression is false and
  // adds no key, so switching off, or switching on with another mode chosen, sends no mode at all.
  return (
    <>
      <HqPolicyBanner policyKey="loyalty.rules" restaurant={restaurant} />
      <SettingCard
        id="loyalty-toggle"
        icon="loyalty"
        tone="loyalty"
        title="Customer loyalty programme"
        on={isOn}
        status={status}
        impact={{
          what: "Decides whether guests earn points on settled bills and redeem them at the till and at the table.",
          whenOn:
            "The till and the guest pages show the guest's balance, add points by themselves and take them as payment.",
          whenOff: "Loyalty prompts are hidden. The points that guests hold stay stored.",
          affects: ["POS Checkout", "Guest QR Account", "Marketing Hub", "Customer Profiles"],
          preview: {
            label: "Manage campaigns & day-to-day rewards in Marketing",
            to: "/marketing",
          },
        }}
        control={
          <AutoSaveToggle
            restaurantId={restaurant.id}
            section="loyalty"
            label="Enable customer loyalty programme"
            checked={isOn}
            disabled={status !== "live"}
            buildPatch={(enabled) => ({
              loyalty: { enabled },
              // A restaurant that had chosen no program would stay without points.
              ...(enabled &&
                restaurant.settings.reward_mode === "none" && { reward_mode: "parallel" }),
            })}
            onSaved={onSaved}
          />
        }
      >
        <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3 text-sm">
          <p className="min-w-0 flex-1 basis-60">
            <strong>Where to manage day-to-day rewards:</strong> Marketing holds seasonal campaigns,
            bonus multipliers and messages to guests. This page sets the store's default rates.
          </p>
          <Link className="btn btn-sm" to="/marketing">
            Open Marketing
          </Link>
        </div>
      </SettingCard>
      <SettingCard
        id="loyalty-rules"
        icon="tag"
        tone="success"
        title="Default store earning & redemption rates"
        status={status}
        impact={{
          what: "The rates that count whenever no scheduled campaign sets its own.",
          affects: ["Points Earned per Bill", "Point Discount Value", "Shared Table Point Pooling"],
        }}
      >
        <div className="grid gap-4 sm:grid-cols-3">
          <NumberField
            min={1}
            max={100}
            label={`Points per 100 ${currency} spent`}
            value={draft.earnPer100}
            onChange={(text) => set("earnPer100", text)}
            error={errors.earnPer100}
          />
          <NumberField
            decimals={2}
            min={0.01}
            label={`Worth of 1 point (${currency})`}
            value={draft.redeemValue}
            onChange={(text) => set("redeemValue", text)}
            error={errors.redeemValue}
          />
          <NumberField
            decimals={0}
            min={0}
            label="Minimum points to redeem"
            value={draft.minRedeem}
            onChange={(text) => set("minRedeem", text)}
            error={errors.minRedeem}
          />
        </div>
        <SwitchRow
          title="Allow table point pooling"
          note="Several signed-in diners at one table can combine their points towards a shared bill."
          checked={draft.allowPooling}
          onChange={(allows) => set("allowPooling", allows)}
        />
        <p className="flex flex-wrap items-center gap-2 rounded-xl bg-sunk p-3 text-sm">
          Spending {money(100)} earns {points} points worth {money(worth)}.
          <span className="chip tone-success">{worth.toFixed(1)}% effective return</span>
        </p>
      </SettingCard>
      <UnsavedChangesBar {...bar} />
      <SettingCard
        id="loyalty-tiers"
        icon="growth"
        tone="loyalty"
        title="Multi-tier & group loyalty programmes"
        status={status}
        impact={{
          what: "Programmes with dates of their own, shared ones too. While one is active, it takes the place of the rates above.",
          affects: ["Points Earned per Bill", "Guest Balances at Sister Restaurants"],
        }}
      >
        <LoyaltyProgramsHub
          restaurants={restaurants}
          currentRestaurant={restaurant}
          canManage={isAdmin && status === "live"}
          onProgramChanged={onSaved}
        />
      </SettingCard>
    </>
  );
}
