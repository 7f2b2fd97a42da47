/*
 * Looks up the current user's seller record and picks the screen that fits its state. Without a
 * record comes the application form, then the review card while approval is pending, a notice for
 * a closed account, and otherwise the tabbed portal. The form and the review card both get a
 * callback that rereads the record, and the new result alone moves the user on to the next screen.
 * The order of the checks matters, since each one relies on those before it.
 */
import { useState } from "react";
import { deployment } from "../../../core/backend/deployment";
import { usePlatformStatus } from "../../../core/session/platform-status";
import { Icon } from "../../../core/ui/Icon";
import { Tabs } from "../../../core/ui/Tabs";
import { ViewModeToggle } from "../../../core/ui/ViewModeToggle";
import { useViewMode } from "../../../core/ui/view-mode";
import { PlatformInvoicesTable } from "../../payments/PlatformInvoicesTable";
import { useMyInvoices } from "../../payments/queries";
import type { SellerWithAccount } from "../goods";
import { useMyProducts, useMySeller, useReread, useSellerFigures } from "../queries";
import { SellerBilling } from "./SellerBilling";
import { SellerOnboardingForm } from "./SellerOnboardingForm";
import { SellerOrders } from "./SellerOrders";
import { SellerPayouts } from "./SellerPayouts";
import { SellerProducts } from "./SellerProducts";
import { SellerUnderReviewCard } from "./SellerUnderReviewCard";

/** What a seller sees follows from what the platform has decided about him. */
export function SellerPortal() {
  const lookup = useMySeller();
  const reread = useReread();
  // Names the data behind the seller lookup, so calling it renews the record that all the branches
  // below depend on.
  const rereadSeller = () => reread("my_grocery_seller");

  // Has to come before the test for a missing seller: during loading there is no record yet, and
  // an approved seller would briefly see the application form.
  if (lookup.isLoading) {
    return <p className="py-8 text-center text-muted">Loading seller portal…</p>;
  }
  // A seller whose record can't be read must not be asked to apply again.
  if (lookup.error && !lookup.data) {
    // Reached only when there is no earlier record to show. If a later reread fails while data is
    // still held, the portal carries on with that data.
    return (
      <div role="alert" className="card grid justify-items-center gap-3 py-8 text-center">
        <p>{lookup.error.message}</p>
        <button type="button" className="btn" onClick={() => lookup.refetch()}>
          Try again
        </button>
      </div>
    );
  }
  // Loading and failed lookups are dealt with by now, so an empty value means that the user has no
  // seller record.
  const seller = lookup.data;
  if (!seller) return <SellerOnboardingForm onRegistered={rereadSeller} />;
  if (seller.status === "pending_approval") {
    return <SellerUnderReviewCard seller={seller} onRefresh={rereadSeller} />;
  }
  if (seller.status === "rejected" || seller.status === "suspended") {
    return <ClosedAccount seller={seller} />;
  }
  // Takes any status not named above. A new status that should keep a seller out needs its own
  // branch before this line.
  return <OpenPortal seller={seller} />;
}

/**
 * Used for rejected and suspended sellers alike. The invoice table appears only when there are
 * invoices, so a seller who was never billed sees just the notice.
 */
function ClosedAccount({ seller }: { seller: SellerWithAccount }) {
  // An empty support address falls through to the sales contact because of ||.
  const support = usePlatformStatus()?.maintenance.support_email || deployment.salesContact;
  const contact = support ? `platform operations at ${support}` : "platform operations";
  // What was billed before stays due, and a payout may have to go back.
  const hasInvoices = (useMyInvoices().data ?? []).length > 0;
  // The status is put into the sentence as it is, "has been suspended" for example, which reads
  // well only because rejected and suspended are the two values that get here.
  const notice = (
    <div
      role="alert"
      className="tone-danger grid justify-items-center gap-2 rounded-xl p-8 text-center"
    >
      <Icon name="warning" size={40} />
      <h2 className="font-bold text-xl">
        {seller.status === "rejected" ? "Seller Account Not Approved" : "Seller Account Suspended"}
      </h2>
      <p className="max-w-prose">
        {`Your vendor profile for ${seller.business_name} has been ${seller.status}. Please reach out to ${contact} to appeal or resolve compliance queries.`}
      </p>
    </div>
  );
  return (
    <div className="grid grid-cols-1 gap-4">
      {notice}
      {hasInvoices && <PlatformInvoicesTable title="Invoices From the Platform" />}
    </div>
  );
}

/**
 * Ties the tab list to the selected tab, so an id that isn't listed here fails to compile.
 */
type TabId = "products" | "orders" | "payouts" | "billing";

function OpenPortal({ seller }: { seller: SellerWithAccount }) {
  // Only the chosen tab's content is mounted. Switching away drops its local state, such as an
  // open dispatch dialog.
  const [tab, setTab] = useState<TabId>("products");
  // One view mode serves both products and orders. The key must match the preferenceKey given to
  // the toggle.
  const [view, setView] = useViewMode("seller-portal");
  // Loaded here and not just inside the tab, because the label shows the count whichever tab is
  // open.
  const products = useMyProducts(seller.id);
  const figures = useSellerFigures(seller.id);
  // Counts are left out until their data is there. The test is on the data and not on the number,
  // so an empty catalogue shows "(0)".
  const tabs: { id: TabId; label: string }[] = [
    {
      id: "products",
      label: products.data ? `🥕 Products (${products.data.length})` : "🥕 Products",
    },
    { id: "orders", label: figures.data ? `📋 Orders (${figures.data.count})` : "📋 Orders" },
    { id: "payouts", label: "💸 Payouts & Earnings" },
    { id: "billing", label: "🧾 Platform Fees" },
  ];

  return (
    <div className="grid gap-4">
      <header className="card flex flex-wrap items-center gap-3 p-3">
        <span aria-hidden className="text-3xl">
          🥬
        </span>
        <div className="min-w-0 flex-1 basis-52">
          <h2 className="flex flex-wrap items-center gap-2 font-bold text-lg">
            <span className="wrap-anywhere" translate="no">
              {seller.business_name}
            </span>
            <span className="chip tone-success">Approved Seller ✓</span>
          </h2>
          <p className="hidden text-muted text-sm md:block">
            <span translate="no">{`📍 ${seller.address ?? ""} • `}</span>
            {`Coverage: ${seller.service_radius_km} km radius • ${seller.lead_time_hours ?? 24}h lead time`}
          </p>
        </div>
        <ViewModeToggle
          value={view}
          onChange={setView}
          preferenceKey="seller-portal"
          label="Seller"
        />
      </header>
      <Tabs label="Seller Portal" tabs={tabs} value={tab} onChange={setTab} isSmall />
      {tab === "products" && <SellerProducts seller={seller} view={view} />}
      {tab === "orders" && <SellerOrders sellerId={seller.id} view={view} />}
      {tab === "payouts" && <SellerPayouts seller={seller} />}
      {tab === "billing" && <SellerBilling seller={seller} />}
    </div>
  );
}
