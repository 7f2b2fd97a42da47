/*
 * Closes the setup with a priced sample order beside a checklist of what is ready. The panel
 * computes the sample itself from the stored restaurant and one dish, while the checklist, its
 * counts and the permission to finish come in ready-made. Submitting calls `onFinish`, and links
 * to the POS and the kitchen screen stand next to it.
 */
import { Link } from "react-router";
import { formatMoney } from "../../../core/money";
import type { Restaurant } from "../../../core/session/app-context";
import { normalizeKitchenFlow } from "../../../core/session/settings-sections";
import { withTax } from "../../../core/taxes";
import { Icon } from "../../../core/ui/Icon";
import type { SetupHealthItem } from "../setup-health";
import { StepForm } from "./StepForm";

/**
 * `canComplete` is separate from `readyCount` and `totalCount`: the counts are only shown, and the
 * button follows `canComplete`. So setup can be finished with items still pending, if the caller
 * allows it. `sampleDish` is null when there is no dish to show.
 */
type Props = {
  restaurant: Restaurant;
  sampleDish: { name: string; price: number } | null;
  items: readonly SetupHealthItem[];
  readyCount: number;
  totalCount: number;
  canComplete: boolean;
  isPublished: boolean;
  isBusy: boolean;
  onFinish: () => void;
};

/**
 * `isPublished` changes the button's words and not whether it can be pressed. While busy,
 * "Completing…" takes precedence over both other labels.
 */
export function SetupPublishPanel(props: Props) {
  const { restaurant, sampleDish, items, readyCount, totalCount, isPublished, isBusy } = props;
  return (
    <StepForm
      onSubmit={props.onFinish}
      buttons={
        <>
          <Link className="btn" to="/pos">
            <Icon name="orders" size={18} /> Open POS
          </Link>
          <Link className="btn sm:mr-auto" to="/kds">
            <Icon name="kitchen" size={18} /> Open Kitchen Screen
          </Link>
          <button type="submit" className="btn btn-primary" disabled={isBusy || !props.canComplete}>
            <Icon name="check-circle" size={18} />
            {isBusy
              ? "Completing…"
              : isPublished
                ? "Setup Verified & Live"
                : "Complete Setup & Go Live"}
          </button>
        </>
      }
    >
      <div className="grid items-start gap-4 lg:grid-cols-2">
        <SampleOrder restaurant={restaurant} dish={sampleDish} />
        <section className="rounded-xl border border-line p-4">
          <h3 className="font-bold">
            Readiness verification ({readyCount}/{totalCount})
          </h3>
          <ul className="mt-2 grid gap-2">
            {items.map(({ id, label, ready }) => (
              <li key={id} className="flex items-center gap-2">
                <Icon
                  name={ready ? "check-circle" : "warning"}
                  size={18}
                  className={`shrink-0 ${ready ? "text-success" : "text-warning"}`}
                />
                <span className="min-w-0 flex-1">{label}</span>
                <span className={`text-sm ${ready ? "text-success" : "text-warning"}`}>
                  {ready ? "Ready" : "Pending"}
                </span>
              </li>
            ))}
          </ul>
        </section>
      </div>
    </StepForm>
  );
}

/**
 * Works from the saved restaurant and not from the draft, so a tax rate typed but not yet saved
 * doesn't show here.
 */
function SampleOrder({ restaurant, dish }: { restaurant: Restaurant; dish: Props["sampleDish"] }) {
  const { currency, locale, default_tax_rate, price_includes_tax: includesTax } = restaurant;
  // The kitchen thresholds go through `normalizeKitchenFlow` because `settings` is stored loosely;
  // both minutes are shown in the chip.
  const { warn_minutes, late_minutes } = normalizeKitchenFlow(restaurant.settings);
  // Without a dish the preview uses 250, the same figure the draft offers as a starter price. `??`
  // replaces only null and undefined, so a dish that costs 0 is shown at 0.
  const price = Number(dish?.price ?? 250);
  // A stored rate of 0 stays 0; 5 stands in when there is no rate, as it does in `setupDraft`.
  const rate = Number(default_tax_rate ?? 5);
  // With tax added, a price of 250 at 5% should read as 12.50 tax and 262.50 in total; with tax
  // included the guest still pays 250.
  const { tax, total } = withTax(price, rate, restaurant);
  const money = (amount: number) => formatMoney(amount, currency, locale);
  return (
    <section className="rounded-xl border border-line p-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-bold">Live Sample Order Preview</h3>
        <span className="chip tone-info">
          Warn {warn_minutes}m · Late {late_minutes}m
        </span>
      </div>
      <p className="text-muted text-sm">
        Calculated using your real menu, tax rules and kitchen thresholds:
      </p>
      <dl className="mt-3 grid grid-cols-[1fr_auto] gap-x-4 gap-y-1 rounded-lg bg-sunk p-3 font-mono text-sm">
        <dt>1× {dish?.name ?? "Sample Dish (add menu item)"}</dt>
        <dd className="text-right">{money(price)}</dd>
        <dt>
          Tax ({rate}% {includesTax ? "included" : "added"})
        </dt>
        <dd className="text-right">{money(tax)}</dd>
        <div className="col-span-2 flex justify-between gap-4 border-line-strong border-t pt-1 font-bold">
          <dt>Guest Total</dt>
          <dd>{money(total)}</dd>
        </div>
      </dl>
    </section>
  );
}
