/*
 * Defines the setup steps in their order and decides which of them are done. The ids in the list
 * give `SetupStepId`, which in turn forces the completion record to have an entry for each step.
 * Completion is worked out from the stored restaurant and the counts, so nothing typed in the
 * draft affects it.
 */
import type { Restaurant } from "../../../core/session/app-context";
import type { IconName } from "../../../core/ui/icon-paths";
import { hasText, partOf, type SetupCounts } from "../setup-health";

/**
 * `as const` keeps the ids as literal types for `SetupStepId`, and `satisfies` checks the icon
 * names without widening them.
 */
const STEPS = [
  { id: "restaurant", title: "Restaurant", icon: "home" },
  { id: "service", title: "Service model", icon: "workflow" },
  { id: "menu", title: "Menu", icon: "menu" },
  { id: "taxes", title: "Taxes", icon: "receipt" },
  { id: "tables", title: "Tables", icon: "tables" },
  { id: "staff", title: "Staff", icon: "team" },
  { id: "payments", title: "Payments", icon: "payments" },
  { id: "qr", title: "QR ordering", icon: "qr" },
  { id: "publish", title: "Sample order & Publish", icon: "check-circle" },
] as const satisfies { id: string; title: string; icon: IconName }[];

/**
 * `num` starts at 1 and follows the order of the list, so moving a step renumbers it.
 */
export const SETUP_WIZARD_STEPS = STEPS.map((step, index) => ({ ...step, num: index + 1 }));
export type SetupStepId = (typeof STEPS)[number]["id"];

/** What is done, by what is stored and not by what is being typed. */
export function setupStepCompletion(
  restaurant: Restaurant,
  counts: SetupCounts,
): Record<SetupStepId, boolean> {
  const { settings, name, currency, timezone, default_tax_rate } = restaurant;
  const payments = partOf(settings, "payments");
  const setup = partOf(settings, "setup");
  // A franchise company counts as having tables even with none, which completes both the tables
  // and the QR step.
  const hasTables = counts.tables > 0 || restaurant.account_type === "franchise_company";
  return {
    restaurant: hasText(name) && Boolean(currency && timezone),
    service: true,
    menu: counts.menuItems > 0,
    taxes: Number.isFinite(Number(default_tax_rate)),
    tables: hasTables,
    staff: counts.staff > 0,
    payments:
      hasText(partOf(payments, "upi").vpa) ||
      partOf(payments, "cashfree").enabled === true ||
      partOf(payments, "razorpay").enabled === true ||
      setup.payments_reviewed === true,
    qr: hasTables,
    publish: Boolean(setup.completed_at),
  };
}
