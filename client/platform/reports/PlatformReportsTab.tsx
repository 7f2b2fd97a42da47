/*
 * Shows the platform's money figures, a bar that splits turnover between restaurants and
 * wholesale, and two short tables of restaurants and suppliers. Three independent queries feed it,
 * and nothing here writes. The analytics answer supplies rupee totals and one volume per currency;
 * sumsBeside, averageTickets and volumeShares turn these into the tiles, the bar and its legend.
 * Until an answer arrives, the sums made here start from zero and the tables have a header without
 * rows, so the page can be drawn at once.
 */
import { useQuery } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { formatMoney } from "../../core/money";
import { SideScroll } from "../../core/ui/SideScroll";
import { StatTile } from "../../core/ui/StatTile";
import { incomeText, usePlatformAnalytics } from "../money/queries";
import { sumsBeside } from "../money/sums";
import { averageTickets, volumeShares } from "./shares";

/**
 * Asks for at most ten restaurants. The part "client:clients(name)" embeds the related client
 * under the key client, which is why the table reads client.name; a restaurant without one gets
 * the text "Standard Client" instead.
 */
const useTopRestaurants = () =>
  useQuery({
    queryKey: ["platform_top_restaurants"],
    // The answer is awaited first and then handed to rowsOrThrow, so that the query function
    // returns rows and not the wrapper with data and error that Supabase gives.
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("restaurants")
          .select("id, name, currency, timezone, is_demo, client:clients(name)")
          .limit(10),
      ),
  });

/**
 * Asks for approved sellers, best rating first. The database sorts before it cuts to ten, so a
 * well rated seller can't be lost by standing late in the table. Sellers without a rating fill the
 * places that are left, and the table then shows "No ratings yet" for them.
 */
const useTopSellers = () =>
  useQuery({
    queryKey: ["platform_top_sellers"],
    // The filter on status keeps sellers out who aren't approved, which the heading "Verified
    // Wholesale Suppliers" relies on.
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("grocery_sellers")
          .select("id, business_name, address, category, rating, review_count, service_radius_km")
          .eq("status", "approved")
          // Who has no rating yet would come first otherwise.
          .order("rating", { ascending: false, nullsFirst: false })
          .limit(10),
      ),
  });

/** What goes through the platform, for those who lead it. */
export function PlatformReportsTab() {
  // Undefined until the first answer, so whatever is derived from it below needs a fallback.
  const { data: analytics } = usePlatformAnalytics();
  const { data: restaurants = [] } = useTopRestaurants();
  const { data: sellers = [] } = useTopSellers();
  // Takes the name of a total in the analytics and formats it without naming a currency, so it
  // fits rupee totals such as grocery_sales and not the amounts of a single volume.
  const rupees = (name: string) => formatMoney(analytics?.[name] ?? 0);
  // The inner fallback allows the destructuring while analytics is undefined; the outer one gives
  // an empty list, on which map, filter and reduce below work unchanged.
  const { volumes = [] } = analytics ?? {};
  // Amounts of different currencies can't be added, so each goes in with its currency. The tile
  // shows value large and puts others in its hint.
  const gmv = sumsBeside(volumes.map(({ currency, gmv }) => ({ currency, amount: gmv })));
  // Averages aren't parts of a sum, so the tile replaces the " + " between the other currencies
  // with " · ". With 1000 in sales from 3 orders a currency has an average of 333.
  const ticket = sumsBeside(averageTickets(volumes));
  // The rupee amount comes from restaurant_sales, the same total that the share is computed from.
  // The rupee volume is therefore filtered out, or it would count twice: with restaurant_sales
  // 1000 and volumes of INR 1000 and EUR 40, the entries are INR 1000 and EUR 40.
  const sales = sumsBeside([
    { currency: "INR", amount: analytics?.restaurant_sales ?? 0 },
    ...volumes
      .filter(({ currency }) => currency !== "INR")
      .map(({ currency, sales }) => ({ currency, amount: sales })),
  ]);
  // Orders are plain counts, so unlike money they may be added across currencies: 3 in rupees and
  // 2 in euros give 5.
  const orders = volumes.reduce((sum, volume) => sum + volume.orders, 0);
  // Whole percentages of total_gmv, used for the bar, its titles and the legend alike, so that
  // these can't disagree.
  const shares = volumeShares(analytics ?? {});

  // In the bar the first part may not shrink and the second may. Shares of 63 and 38 come to 101,
  // so the second gives up the extra percent instead of running over the edge. Each width is also
  // capped at 100%.
  return (
    <div className="grid grid-cols-1 gap-4">
      <header>
        <h2 className="kv-section-title">📊 Platform Executive Statistics & Reports</h2>
        <p className="text-muted text-sm">
          Gross merchandise value, average order values and tenant volume in one place.
        </p>
      </header>
      <div className="grid gap-3 sm:grid-cols-3">
        <StatTile
          label="Total Platform GMV"
          value={gmv.value}
          hint={["Combined POS & Wholesale gross transaction value", gmv.others]}
        />
        <StatTile
          label="Restaurant POS Avg Ticket"
          value={ticket.value}
          hint={[`${orders} POS orders processed`, ticket.others.replaceAll(" + ", " · ")]}
        />
        <StatTile
          label="Platform Retained Fees"
          value={incomeText(analytics, "total_platform_income")}
          hint="Listing admissions + Wholesale commissions"
        />
      </div>
      <section className="card grid gap-3">
        <Heading title="GMV Volume Breakdown" note="POS Turnover vs Wholesale Volume" />
        <div className="flex h-5 overflow-hidden rounded-full bg-sunk">
          <span
            className="tone-primary-solid shrink-0"
            style={{ width: `${Math.min(100, shares.restaurants)}%` }}
            title={`POS Turnover: ${shares.restaurants}%`}
          />
          <span
            className="tone-success-solid"
            style={{ width: `${Math.min(100, shares.wholesale)}%` }}
            title={`Wholesale Grocery: ${shares.wholesale}%`}
          />
        </div>
        <div className="flex flex-wrap gap-x-8 gap-y-2 text-sm">
          <Share tone="tone-primary-solid" name="Restaurant POS Turnover:">
            {sales.value} ({shares.restaurants}%){sales.others}
          </Share>
          <Share tone="tone-success-solid" name="Wholesale Grocery GMV:">
            {rupees("grocery_sales")} ({shares.wholesale}%)
          </Share>
        </div>
      </section>
      <div className="grid grid-cols-1 gap-4 xl:grid-cols-2">
        <section className="card grid grid-cols-1 content-start gap-3">
          <Heading title="🏢 Active Client Restaurants" note="Top Tenants" />
          <Table
            label="Active Client Restaurants"
            columns={["Restaurant", "Client Org", "Timezone"]}
          >
            {restaurants.map(({ id, name, is_demo, client, timezone }) => (
              <tr key={id} className="border-line border-t">
                <td className="py-2 pe-3">
                  <strong translate="no">{name}</strong>{" "}
                  {is_demo && <span className="chip tone-warning">DEMO</span>}
                </td>
                <td className="py-2 pe-3">
                  {client?.name ? (
                    <span translate="no">{client.name}</span>
                  ) : (
                    <span>Standard Client</span>
                  )}
                </td>
                <td translate="no" className="py-2 text-end font-mono">
                  {timezone}
                </td>
              </tr>
            ))}
          </Table>
        </section>
        <section className="card grid grid-cols-1 content-start gap-3">
          <Heading title="🥦 Verified Wholesale Suppliers" note="Top Rated" />
          <Table
            label="Verified Wholesale Suppliers"
            columns={["Supplier Name", "Category", "Rating", "Coverage"]}
          >
            {sellers.map((seller) => (
              <tr key={seller.id} className="border-line border-t">
                <td translate="no" className="max-w-56 py-2 pe-3">
                  <strong>{seller.business_name}</strong>
                  <span className="block truncate text-muted">{seller.address}</span>
                </td>
                <td className="py-2 pe-3 capitalize">{seller.category}</td>
                <td className="whitespace-nowrap py-2 pe-3">
                  {seller.rating === null ? (
                    <span className="text-muted">No ratings yet</span>
                  ) : (
                    `⭐ ${seller.rating} (${seller.review_count})`
                  )}
                </td>
                <td className="whitespace-nowrap py-2 text-end">{seller.service_radius_km} km</td>
              </tr>
            ))}
          </Table>
        </section>
      </div>
      <section className="card grid gap-1">
        <h3 className="font-bold">🛡️ Financial Settlement Ledger Integrity</h3>
        <p className="text-muted text-sm">
          The platform operates a closed-loop escrow reconciliation ledger: Customer & restaurant
          payments are captured in full at checkout, stored in escrow, and platform take-rates are
          separated at the database trigger layer. When disbursement batches are dispatched,
          supplier net balances are cleared with immutable audit references.
        </p>
      </section>
    </div>
  );
}

/**
 * A section's title with a small chip at the other end; on narrow screens the chip wraps below.
 */
const Heading = ({ title, note }: { title: string; note: string }) => (
  <div className="flex flex-wrap items-center justify-between gap-2">
    <h3 className="font-bold">{title}</h3>
    <span className="chip tone-neutral">{note}</span>
  </div>
);

/**
 * One entry of the bar's legend. Its tone must be the class of the matching part of the bar, since
 * the colour is what links the two.
 */
const Share = ({ tone, name, children }: { tone: string; name: string; children: ReactNode }) => (
  <span className="flex items-center gap-2">
    <i className={`size-3 rounded-full ${tone}`} />
    <span>{name}</span>
    <strong>{children}</strong>
  </span>
);

/**
 * The children are finished table rows, with their cells in the order of columns. Titles serve as
 * React keys too, so a table can't have the same title twice.
 */
type TableProps = { label: string; columns: readonly string[]; children: ReactNode };

/**
 * Shared frame of both tables: it draws the header and leaves the rows to the caller.
 */
function Table({ label, columns, children }: TableProps) {
  // The last title is aligned to the end, for instance index 2 of three. Callers give the last
  // cell of each row text-end to match.
  return (
    <SideScroll label={label}>
      <table className="w-full text-sm">
        <thead>
          <tr>
            {columns.map((column, index) => (
              <th
                key={column}
                className={`pb-2 text-muted ${index === columns.length - 1 ? "text-end" : "text-start"}`}
              >
                {column}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>{children}</tbody>
      </table>
    </SideScroll>
  );
}
