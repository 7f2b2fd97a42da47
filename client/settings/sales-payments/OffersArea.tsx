/*
 * Shows whether overlapping offers add up or only the best one counts, and lets the venue switch
 * between the two. The switch saves on its own, so there is no draft and no bar for unsaved
 * changes. Below it, one sample bill is run through `applyOffers` once for either rule, and the
 * two results stand side by side with the active rule marked. The sample amount lives in local
 * state and is not part of any patch.
 */
import { useState } from "react";
import { Link } from "react-router";
import { NumberField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import {
  applyOffers,
  type OfferStackingMode,
  offerStackingMode,
} from "../../core/session/settings-sections";
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { AutoSaveToggle } from "../kit/AutoSaveToggle";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";

/**
 * By the card's own wording, a bill of 1000 comes to 800 under the best single offer, and to 720
 * when stacked: 200 off, then 10% of the remaining 800. The paragraph above the sample bill
 * repeats these names and percentages, so both must change together. The labels also serve as
 * React keys in `Example` and have to differ.
 */
const OFFER_STACKING_EXAMPLE = [
  { label: "Happy Hour 20% off", percent: 20 },
  { label: "Member Perk 10% off", percent: 10 },
];
/**
 * Off and On in the titles refer to the position of the switch: "stack" is the mode for which it
 * is checked.
 */
const RULES: { mode: OfferStackingMode; title: string }[] = [
  { mode: "best_single", title: "Best single offer (Off)" },
  { mode: "stack", title: "Stack overlapping offers (On)" },
];

export function OffersArea({ restaurant, restaurants, onSaved }: AreaProps) {
  // Any status other than "live" disables the switch. The banner is given the same policy key, so
  // the two refer to one policy.
  const status = cardStatusFor(restaurant, restaurants, "pricing.discounts", true);
  // Derived from the prop on each render and not copied into state, so the switch, the card and
  // the mark on the active rule change together once the parent passes an updated restaurant.
  const mode = offerStackingMode(restaurant.settings);
  // Held as text so that the field can be empty while somebody types. It becomes a number only for
  // the examples, where an empty, unreadable or negative entry counts as 0.
  const [bill, setBill] = useState("1000");
  // Shared by both examples, so their amounts appear in the venue's own currency and number
  // format.
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  return (
    <>
      <HqPolicyBanner policyKey="pricing.discounts" restaurant={restaurant} />
      <SettingCard
        id="offers"
        icon="tag"
        tone="loyalty"
        title="Overlapping offers & discount stacking"
        status={status}
        on={mode === "stack"}
        impact={{
          what: "Decides what a guest pays when two scheduled promotions apply to the same bill at the same time.",
          whenOn: "All percentages that apply are taken off, one after another.",
          whenOff: "Only the highest discount applies. Recommended.",
          affects: ["POS Bill Totals", "Guest QR Checkout", "Scheduled Marketing Deals"],
          preview: { label: "Manage scheduled offers in Marketing", to: "/marketing" },
        }}
        control={
          <AutoSaveToggle
            restaurantId={restaurant.id}
            section="offers"
            label="Allow overlapping offers to stack"
            checked={mode === "stack"}
            disabled={status !== "live"}
            buildPatch={(allow_overlap) => ({ offers: { allow_overlap } })}
            onSaved={onSaved}
          />
        }
      >
        <div className="grid gap-3">
          <h4 className="font-bold">Worked bill comparison</h4>
          <p className="text-sm">
            Suppose both <strong>Happy Hour (20%)</strong> and <strong>Member Perk (10%)</strong>{" "}
            match the same order:
          </p>
          <NumberField
            decimals={0}
            min={100}
            label="Sample bill:"
            className="max-w-48"
            value={bill}
            onChange={(text) => setBill(text)}
          />
          <div className="grid gap-3 lg:grid-cols-2">
            {RULES.map((rule) => (
              <Example
                key={rule.mode}
                {...rule}
                isActive={rule.mode === mode}
                bill={Math.max(0, Number(bill) || 0)}
                money={money}
              />
            ))}
          </div>
        </div>
        <div className="flex flex-wrap items-center gap-3 text-sm">
          <p className="min-w-0 flex-1 basis-60 text-muted">
            Create and schedule happy hours, coupons and date-bound promotions in Marketing.
          </p>
          <Link className="btn btn-sm" to="/marketing">
            Open Marketing Offers
          </Link>
        </div>
      </SettingCard>
    </>
  );
}

type ExampleProps = {
  mode: OfferStackingMode;
  title: string;
  /**
   * Affects only the border and the chip; the calculation depends on `mode`.
   */
  isActive: boolean;
  /**
   * Expected to be a number of 0 or more; `OffersArea` turns the typed text into one before
   * passing it on.
   */
  bill: number;
  money: (amount: number) => string;
};

function Example({ mode, title, isActive, bill, money }: ExampleProps) {
  // Uses the shared offer calculation instead of arithmetic of its own. The markup puts the minus
  // sign in front of each line's amount, so a discount is expected as a positive number.
  const { lines, total } = applyOffers(bill, OFFER_STACKING_EXAMPLE, mode);
  return (
    <section
      className={`grid content-start gap-2 rounded-xl border p-3 ${isActive ? "border-(--success-solid)" : "border-line"}`}
    >
      <h5 className="flex flex-wrap items-center gap-2 font-semibold">
        {title} {isActive && <span className="chip tone-success">Active rule</span>}
      </h5>
      <dl className="grid grid-cols-[1fr_auto] gap-x-3 gap-y-1 text-sm">
        <dt>Subtotal</dt>
        <dd className="text-end">{money(bill)}</dd>
        {lines.map(({ label, amount }) => (
          <div key={label} className="contents">
            <dt>− {label}</dt>
            <dd className="text-end">−{money(amount)}</dd>
          </div>
        ))}
        <dt className="border-line border-t pt-1 font-bold">Guest pays</dt>
        <dd className="border-line border-t pt-1 text-end font-bold">{money(total)}</dd>
      </dl>
    </section>
  );
}
