/*
 * Shows what the platform earned: a total at the top and a card for each of four streams of
 * income. A single read through usePlatformAnalytics feeds the whole panel, and incomeText turns
 * its figures into text by the name of the stream. The panel holds no state of its own and is laid
 * out before the read is done; an error stands above the cards without replacing them.
 */
import { formatMoney } from "../../core/money";
import { describeRpcError } from "../../core/toast";
import { type IncomeStream, incomeText, usePlatformAnalytics } from "./queries";

/** What the platform has kept of all that went through it. */
export function PlatformRevenuePanel() {
  const { data, error } = usePlatformAnalytics();
  // Binds the figures once, so that the total, the amount to be confirmed and the cards differ
  // only in the stream they name.
  const income = (stream: IncomeStream) => incomeText(data, stream);
  // Built on each render because the first card's line holds grocery_sales, which counts as 0
  // until it is read. The title also serves as the React key, so two cards must not share one, and
  // sum names the stream whose amount the card shows.
  const streams: { title: string; chip: string; tone: string; sum: IncomeStream; line: string }[] =
    [
      {
        title: "Grocery Marketplace Commission",
        chip: "Take-rate",
        tone: "tone-success",
        sum: "grocery_platform_fees",
        line: `Platform share of ${formatMoney(data?.grocery_sales ?? 0)} wholesale grocery GMV.`,
      },
      {
        title: "Listing & Final Value Fees",
        chip: "Equipment",
        tone: "tone-info",
        sum: "listing_fees",
        line: "Listing insertion fees and auction final value commissions paid by restaurants.",
      },
      {
        title: "Ad & Placement Revenue",
        chip: "Sponsored",
        tone: "tone-loyalty",
        sum: "ad_revenue",
        line: "Fixed placements, placement auctions and sponsored campaigns actually collected.",
      },
      {
        title: "Seller Monthly Fees",
        chip: "Recurring",
        tone: "tone-warning",
        sum: "seller_subscription_fees",
        line: "Monthly marketplace seller fees collected from issued invoices.",
      },
    ];
  // The note on unconfirmed income appears as soon as one entry of incomes has more than 0 to
  // confirm: entries of 0 and 250 bring it up, 0 and 0 don't. Without data the test gives
  // undefined and nothing is drawn.
  return (
    <section className="card grid gap-4">
      <header className="flex flex-wrap items-center justify-between gap-3">
        <div>
          <h3 className="kv-section-title">Platform Revenue</h3>
          <p className="text-muted text-sm">
            Fees collected from ads, placements and the marketplaces.
          </p>
        </div>
        <p className="text-end">
          <strong className="block text-3xl">{income("total_platform_income")}</strong>
          {data?.incomes.some(({ income_to_confirm }) => income_to_confirm > 0) && (
            <span className="text-muted text-sm">
              {`${income("income_to_confirm")} more to be confirmed`}
            </span>
          )}
        </p>
      </header>
      {error && (
        <p role="alert" className="text-danger text-sm">
          {describeRpcError(error)}
        </p>
      )}
      <div className="grid gap-3 sm:grid-cols-2">
        {streams.map(({ title, chip, tone, sum, line }) => (
          <div key={title} className="grid content-start gap-1 rounded-xl bg-sunk p-4">
            <div className="flex flex-wrap items-center justify-between gap-2">
              <h4 className="font-semibold">{title}</h4>
              <span className={`chip ${tone}`}>{chip}</span>
            </div>
            <p className="font-extrabold text-2xl">{income(sum)}</p>
            <p className="text-muted text-sm">{line}</p>
          </div>
        ))}
      </div>
    </section>
  );
}
