/*
 * Frames the monitor of incoming money with a header and links to the till, the cash drawer and
 * the provider settings. The last two links appear only for staff whose permissions cover them.
 * The address decides which tab the monitor is given at the start, and the restaurant from the
 * session is handed on to it.
 */
import { Link, useSearchParams } from "react-router";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { IncomingMoneyMonitor } from "../incoming-money/IncomingMoneyMonitor";

export function PaymentsPage() {
  const restaurant = useRestaurant();
  const { can } = useApp();
  // Only `?tab=history` leads to the history; a missing or unknown value falls back to the live
  // tab.
  const [query] = useSearchParams();

  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <header className="kv-page-header lying:mb-3 mb-5">
        <div className="min-w-0 flex-1 basis-96">
          <h1>💳 Live & Historical Incoming Payments</h1>
          <p className="hidden truncate 2xl:block">
            Real-time incoming money feed & historical ledger across UPI, Cashfree, SoftPOS, Card &
            Cash — with instant Food Counter Coupon & Bill printing.
          </p>
        </div>
        <nav aria-label="Payments" className="flex flex-wrap gap-2">
          <Link className="btn btn-sm" to="/pos">
            🧾 Back to POS
          </Link>
          {can("cash") && (
            <Link className="btn btn-sm" to="/cash">
              💰 Cash Drawer
            </Link>
          )}
          {can("settings") && (
            <Link
              className="btn btn-sm"
              to={`/settings?restaurant=${restaurant.id}&section=payments`}
            >
              ⚙️ Payment Providers
            </Link>
          )}
        </nav>
      </header>
      <IncomingMoneyMonitor
        restaurant={restaurant}
        initialTab={query.get("tab") === "history" ? "history" : "live"}
      />
    </div>
  );
}
