/*
 * Draws the console's landing page from four independent reads: the analytics, this month's
 * revenue, the count of waiting sellers and the database diagnostics. Money in several currencies
 * passes through sumsBeside, which never adds one currency to another: the first sum becomes the
 * figure and the others are text put beside it. The two rows of figures stay hidden until the
 * analytics have come, while the header and the system health card show at once. Buttons change
 * nothing here themselves; they call onSwitchTab with a tab's id, or onNewClient.
 */
import type { ReactNode } from "react";
import { APP_ENV } from "../../core/backend/environments";
import { formatMoney } from "../../core/money";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { StatTile } from "../../core/ui/StatTile";
import { BUILD_INFO } from "../build-info";
import type { ConsoleInputs } from "../console/tabs";
import { type IncomeStream, incomeText, usePlatformAnalytics } from "../money/queries";
import { sumsBeside } from "../money/sums";
import { usePlatformDbDiagnostics } from "../queries";
import { SnapshotAlert } from "../SnapshotAlert";
import { usePendingSellerCount, useRevenueThisMonth } from "./queries";

type Props = Pick<ConsoleInputs, "onSwitchTab" | "onNewClient">;

/** The platform's money, the work that waits, and how its database does; every figure leads to where it is made. */
export function PlatformOverviewTab({ onSwitchTab, onNewClient }: Props) {
  // Read again every 30 seconds while the page is open. A later read that fails leaves the earlier
  // data in place, so the error shows only when there are no figures at all.
  const { data: analytics, error, refetch } = usePlatformAnalytics({ refetchInterval: 30_000 });
  // The list starts with rupees even when none came, so they are the main value here. Until it is
  // loaded, the empty list gives a formatted zero and no others.
  const revenue = sumsBeside(useRevenueThisMonth().data ?? []);
  // Stands at 0 until the count is read. Above 0 it turns the vendor card's chip from "Up to Date"
  // to the number pending, and its tone from success to danger.
  const { data: waitingSellers = 0 } = usePendingSellerCount();
  // For the single numbers of the analytics, which are looked up by plain string. A name that the
  // answer lacks gives 0, and the compiler can't catch a misspelt one, so names must match the
  // database function's keys exactly.
  const count = (name: string) => analytics?.[name] ?? 0;
  // These figures come without a currency of their own, so formatMoney gets none and uses its
  // default. Amounts that do have a currency go through income or sumsBeside instead.
  const rupees = (name: string) => formatMoney(count(name));
  // Picks one stream out of each currency's income and joins the amounts into a single text: with
  // 500 in rupees and 20 in dollars, the rupees come first, then " + " and the dollars. A currency
  // with 0 in that stream is left out, unless it is the first.
  const income = (stream: IncomeStream) => incomeText(analytics, stream);
  // One entry for each currency. Their order matters, because the first becomes the large figure
  // of the GMV and turnover tiles and the rest go into the hints.
  const volumes = analytics?.volumes ?? [];
  // The inner gmv is one currency's number and hides the outer one, which is the pair of texts
  // that the tile shows.
  const gmv = sumsBeside(volumes.map(({ currency, gmv }) => ({ currency, amount: gmv })));
  const sales = sumsBeside(volumes.map(({ currency, sales }) => ({ currency, amount: sales })));
  // Orders are a count, not money, so they can be added across currencies: 3 in rupees and 2 in
  // dollars make 5.
  const orders = volumes.reduce((sum, volume) => sum + volume.orders, 0);

  // Both rows of tiles and cards are hidden, not left out, while there are no analytics, so the
  // zeros from count are not seen as results. In their place stand loading rows or, after a
  // failure, an error with a retry. The line on income to be confirmed appears as soon as one
  // currency has some, even if the rupees have none.
  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="card grid gap-4">
        <div>
          <h2 className="flex flex-wrap items-center gap-x-3 gap-y-1 font-bold text-xl">
            <span>🛡️ Platform Command Center</span>
            <span className="chip tone-primary">Superadmin Console</span>
          </h2>
          <p className="text-muted text-sm">
            Cross-tenant oversight, wholesale supplier marketplace, payout disbursements, and global
            system health.
          </p>
        </div>
        <div className="flex flex-wrap gap-2">
          <button type="button" className="btn btn-primary" onClick={onNewClient}>
            ＋ Onboard New Restaurant Client
          </button>
          <button type="button" className="btn" onClick={() => onSwitchTab("incoming_payments")}>
            📲 Incoming Payments & Confirmations
          </button>
          <button type="button" className="btn" onClick={() => onSwitchTab("financials")}>
            💳 Disburse Seller Payouts
          </button>
        </div>
      </header>
      <SnapshotAlert />
      {!analytics && (error ? <ErrorState error={error} onRetry={refetch} /> : <LoadingRows />)}
      <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-4" hidden={!analytics}>
        <StatTile
          label="Total Platform GMV"
          value={gmv.value}
          hint={["Combined POS turnover + Wholesale market", gmv.others]}
        />
        <StatTile
          label="Net Platform Income"
          value={income("total_platform_income")}
          hint={
            <>
              {`Grocery fees (${income("grocery_platform_fees")}) + listing fees (${income("listing_fees")}) + ads (${income("ad_revenue")}) + seller fees (${income("seller_subscription_fees")})`}
              {analytics?.incomes.some(({ income_to_confirm }) => income_to_confirm > 0) && (
                <span className="block">
                  {`${income("income_to_confirm")} more to be confirmed`}
                </span>
              )}
            </>
          }
        />
        <StatTile
          label="Restaurant POS Turnover"
          value={sales.value}
          hint={[
            `${orders} orders across ${count("active_restaurants")} restaurants`,
            sales.others,
          ]}
        />
        <StatTile
          label="Wholesale Marketplace GMV"
          value={rupees("grocery_sales")}
          hint={`${count("approved_sellers")} verified suppliers • ${count("total_products")} active products`}
        />
      </div>
      <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-4" hidden={!analytics}>
        <WorkCard
          title="Platform Revenue This Month"
          chip="Collected"
          tone="tone-success"
          figure={revenue.value + revenue.others}
          line="Paid ad, listing & seller fee invoices"
          link="Revenue →"
          onOpen={() => onSwitchTab("financials")}
        />
        <WorkCard
          title="Pending Seller Disbursements"
          chip="Scheduled"
          tone="tone-warning"
          figure={rupees("payouts_pending")}
          line={`Disbursed to date: ${rupees("payouts_completed")}`}
          link="Manage Payouts →"
          onOpen={() => onSwitchTab("financials")}
        />
        <WorkCard
          title="Vendor Onboarding Queue"
          chip={waitingSellers > 0 ? `${waitingSellers} Pending` : "Up to Date"}
          tone={waitingSellers > 0 ? "tone-danger" : "tone-success"}
          figure={`${count("approved_sellers")} Active Vendors`}
          line={`${count("total_products")} catalog supplies`}
          link="Review Vendors →"
          onOpen={() => onSwitchTab("marketplaces")}
        />
        <WorkCard
          title="Network Footprint"
          chip={`${count("total_clients")} Clients`}
          tone="tone-info"
          figure={`${count("active_restaurants")} Restaurants`}
          line={`${count("total_staff")} staff members`}
          link="View Tenants & Users →"
          onOpen={() => onSwitchTab("restaurants")}
        />
      </div>
      <SystemHealth onSwitchTab={onSwitchTab} />
    </div>
  );
}

/**
 * Everything shown is finished text: the caller formats money and counts, and the card adds
 * nothing to them.
 */
type WorkProps = {
  title: string;
  chip: string;
  /**
   * A CSS class such as "tone-warning", put on the chip as it is.
   */
  tone: string;
  figure: string;
  line: string;
  link: string;
  onOpen: () => void;
};

/**
 * Spreads its content so that the button sits at the bottom, which keeps the buttons of a row
 * level when one card's text runs longer than its neighbour's.
 */
function WorkCard({ title, chip, tone, figure, line, link, onOpen }: WorkProps) {
  return (
    <section className="card grid content-between gap-3">
      <div className="grid gap-1">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <h3 className="font-semibold text-sm">{title}</h3>
          <span className={`chip ${tone}`}>{chip}</span>
        </div>
        <p className="font-extrabold text-2xl">{figure}</p>
        <p className="text-muted text-sm">{line}</p>
      </div>
      <button type="button" className="btn btn-sm justify-self-start" onClick={onOpen}>
        {link}
      </button>
    </section>
  );
}

/**
 * Fills four facts from the diagnostics and the build's own data. Without diagnostics each
 * database fact falls back to a general text, and the status button says that it is still probing,
 * but both links to other tabs work all the same.
 */
function SystemHealth({ onSwitchTab }: Pick<Props, "onSwitchTab">) {
  const { data: database } = usePlatformDbDiagnostics();
  // The commit may be empty; then the branch is left out along with it and only the version is
  // shown.
  const { version, commit, branch } = BUILD_INFO;
  // Only "demo" is shown as a sandbox; any other value of APP_ENV reads as live.
  const environment = APP_ENV === "demo" ? "DEMO SANDBOX" : "LIVE PRODUCTION";
  return (
    <section className="card grid gap-4">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="kv-section-title">Live Infrastructure, Version & Database Status</h3>
        <button
          type="button"
          className={`btn btn-sm ${database ? "tone-success" : "tone-neutral"}`}
          onClick={() => onSwitchTab("smtp")}
        >
          {database ? `● Online · ${database.engine.db_size_pretty} →` : "● Probing DB… →"}
        </button>
      </header>
      <dl className="grid gap-4 sm:grid-cols-2 xl:grid-cols-4">
        <Fact name="Database Engine">
          {database
            ? `PostgreSQL ${database.engine.pg_version} · ${database.engine.cache_hit_ratio}% cache hit`
            : "Querying PostgreSQL…"}
        </Fact>
        <Fact name="Environment & Schema">
          <span>{environment}</span>
          {database && (
            <span className="text-muted">
              {" "}
              · <span>{`Migration #${database.migrations.applied_count}`}</span>
            </span>
          )}
        </Fact>
        <Fact name="Multi-Tenant Isolation">
          {database
            ? `Shared Tables + RLS (${database.rls.rls_enabled_tables}/${database.rls.total_public_tables} locked · ${database.rls.total_rls_policies} policies)`
            : "Shared Schema + Row-Level Security"}
        </Fact>
        <Fact name="App Version & Git Commit">
          <button
            type="button"
            translate="no"
            className="text-brand-text underline"
            onClick={() => onSwitchTab("architecture")}
          >
            v{version}
            {commit && ` · ${commit} (${branch})`} →
          </button>
        </Fact>
      </dl>
    </section>
  );
}

/**
 * Belongs inside a dl, where a div may wrap a dt with its dd. The min-w-0 lets the grid column
 * become narrower than a long value.
 */
const Fact = ({ name, children }: { name: string; children: ReactNode }) => (
  <div className="min-w-0">
    <dt className="text-muted text-sm">{name}</dt>
    <dd className="font-semibold">{children}</dd>
  </div>
);
