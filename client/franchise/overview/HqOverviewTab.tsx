/*
 * Draws the head office's picture of the chain: six key figures, the mix by ownership and by order
 * channel, and the ranked board of outlets. The inputs pass through computeNetworkKpis and
 * rankOutlets, and the results are written out as label, value and hint before either layout is
 * chosen. List view and card view therefore show the same numbers and differ just in how they are
 * framed. Figures go through knownFigure together with the names of the lists they rest on, so a
 * new figure has to name its lists too. The state kept here is which sections of the list view are
 * open.
 */
import { formatMoney } from "../../core/money";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { StatTile } from "../../core/ui/StatTile";
import type { HqInputs } from "../console/inputs";
import { isUnread, knownFigure } from "../console/unread";
import { Leaderboard } from "./Leaderboard";
import { computeNetworkKpis, rankOutlets, shareOf } from "./network";

/**
 * Both layouts use this heading, the list view as a section title and the card view as an h2.
 */
const LEADERBOARD = "🏆 Outlet Performance, Compliance & Guest Rating Leaderboard";
/**
 * These keys must match the strings given to groups.isOpen and groups.toggle below; a section
 * whose key is missing here would be unknown to the expand-all and collapse-all buttons.
 */
const SECTIONS = ["kpis", "mix", "leaderboard"];

/**
 * Works out every figure first and then returns one of two layouts. The hook for the sections is
 * called before the early return of the list view, because React needs the same hooks in the same
 * order on each render, whichever view is on.
 */
export function HqOverviewTab(inputs: HqInputs) {
  const { currency, viewMode, redemptionCount, outlets, onJumpTab } = inputs;
  const money = (amount: number) => formatMoney(amount, currency);
  // Groups digits in the Indian way whatever the currency: 1234567 becomes 12,34,567.
  const plain = (count: number) => count.toLocaleString("en-IN");
  // The functions in network.ts read reviews under the name feedback, while the console hands them
  // over as ratings.
  const records = { ...inputs, feedback: inputs.ratings };
  // The chain's sums are in the head office's currency; what others sell stands in their own rows.
  const summed = new Set(outlets.filter((one) => one.currency === currency).map(({ id }) => id));
  // Just the bills are narrowed to outlets in the head office's currency, since adding amounts in
  // different currencies gives no meaningful sum. Outlet counts, invoices, supply orders,
  // customers, reviews and CAPAs still cover the whole chain. An outlet with another currency thus
  // counts in cocoCount or fofoCount but adds nothing to sales or paid bills. Bills of a
  // restaurant that isn't in the outlets list drop out here as well.
  const kpis = computeNetworkKpis({
    ...records,
    outletOrders: inputs.outletOrders.filter(({ restaurant_id }) => summed.has(restaurant_id)),
  });
  // The ranking gets the bills unfiltered, so an outlet with another currency keeps its own sales
  // in its row.
  const ranked = rankOutlets(records);
  const groups = useCollapsibleGroups(SECTIONS);
  // A row may stand for several reviews and then says how many; one without a number counts as 1.
  // Rows with 3 and with no number make 4.
  const reviews = inputs.ratings.reduce((sum, { reviews: many = 1 }) => sum + many, 0);

  // Each entry names the lists its value is drawn from. The ownership split needs just the outlets
  // for its counts, but its hint quotes sales, so the hint is emptied separately when the bills
  // are unread; the counts can still be shown then.
  const figures = [
    knownFigure(inputs, ["outlets", "outletOrders"], {
      label: "System-Wide Sales",
      value: money(kpis.totalSales),
      hint: `${plain(kpis.totalOrders)} paid bills across ${summed.size} outlets`,
    }),
    knownFigure(inputs, ["outlets"], {
      label: "COCO vs. FOFO Split",
      value: `${kpis.cocoCount} Co · ${kpis.fofoCount} Fr`,
      hint: isUnread(inputs, ["outletOrders"])
        ? ""
        : `COCO ${money(kpis.cocoSales)} · FOFO ${money(kpis.fofoSales)}`,
    }),
    knownFigure(inputs, ["invoices"], {
      label: "Royalty & Fee Receivables",
      value: money(kpis.openReceivables),
      hint: `Collected: ${money(kpis.collectedFees)}`,
    }),
    knownFigure(inputs, ["supplyOrders"], {
      label: "Outlet Supply Orders",
      value: plain(kpis.pendingPos),
      hint: "Ingredients, packaging & store assets",
    }),
    knownFigure(inputs, ["ratings"], {
      label: "Loyalty & Promos",
      value: `${plain(kpis.totalLoyaltyMembers)} mbrs`,
      hint: `${plain(redemptionCount)} coupon uses · ${plain(kpis.totalPointsCirculating)} pts`,
    }),
    knownFigure(inputs, ["ratings", "capaActions"], {
      label: "Guest Rating & CAPA",
      value: `${kpis.avgGuestRating} ★`,
      hint: `${plain(reviews)} reviews · ${kpis.openCapas} open CAPAs`,
    }),
  ];
  // Fixes the first two arguments, so that the rows of mix and channels, which all rest on outlets
  // and bills, need to pass just the figure itself. This also lets it serve directly as the
  // callback of map below.
  const ofSales = knownFigure.bind(null, inputs, ["outlets", "outletOrders"]);
  // The two amounts add up to System-Wide Sales, because fofoSales is what remains of the total
  // after cocoSales. Company-operated franchise stores (FOCO) fall under the second row, as it
  // takes whatever isn't COCO.
  const mix = [
    {
      label: `🏢 Company-Owned (COCO · ${kpis.cocoCount})`,
      value: money(kpis.cocoSales),
      hint: "100% store P&L retained by HQ · 0% external royalty",
    },
    {
      label: `🤝 Franchisee-Operated (FOFO · ${kpis.fofoCount})`,
      value: money(kpis.fofoSales),
      hint: "Generates Royalty %, Ad-Fund %, Tech Fee & Supply margin",
    },
  ].map(ofSales);
  // The pairs mix text and numbers, so TypeScript sees each member as either, and the casts below
  // tell them apart by position. Shares are rounded one by one and need not add up to 100: three
  // equal channels show 33% each. With no sales at all, shareOf gives 0% rather than dividing by
  // zero.
  const channels = [
    ["🍽️ Dine-In", kpis.channels.dine_in],
    ["🛍️ Counter / Takeaway", kpis.channels.takeaway],
    ["📱 QR Self-Order", kpis.channels.qr],
    ["🛵 Delivery / Aggregator", kpis.channels.delivery],
  ].map(([label, sales]) =>
    ofSales({
      label: label as string,
      value: money(sales as number),
      hint: `${shareOf(sales as number, kpis.totalSales)}% of chain sales`,
    }),
  );

  // Kept in a constant because the list view places these buttons twice, in the section header
  // from the md width up and in the body below it. CSS hides one of the two, so a new button
  // belongs here and not in either place.
  const mixLinks = (
    <>
      <button type="button" className="btn btn-sm" onClick={() => onJumpTab("outlets")}>
        Manage Outlets →
      </button>
      <button type="button" className="btn btn-sm" onClick={() => onJumpTab("marketing")}>
        Promos &amp; Loyalty →
      </button>
    </>
  );
  // Placed twice in the list view like mixLinks, but switching at the xl width. The count of open
  // CAPAs is the chain's, the same as in the figures above.
  const boardLinks = (
    <>
      <button type="button" className="btn btn-sm" onClick={() => onJumpTab("audits")}>
        {`🛡️ Audits & CAPA (${kpis.openCapas} open)`}
      </button>
      <button type="button" className="btn btn-sm" onClick={() => onJumpTab("billing")}>
        🧾 Bill Franchise Fees
      </button>
    </>
  );
  // The invitation to launch a first store appears when the outlets were read and there are none.
  // If they couldn't be read, an empty ranking proves nothing, so the board is drawn without rows
  // instead of claiming that the chain has no stores.
  const board =
    ranked.length === 0 && !isUnread(inputs, ["outlets"]) ? (
      <EmptyState
        icon="🏪"
        title="No outlets onboarded yet"
        hint="Go to Outlets & Rules to launch your first Company-Owned (COCO) or Franchisee (FOFO) store."
      />
    ) : (
      <Leaderboard {...inputs} ranked={ranked} />
    );

  // Any view mode other than "list" falls through to the cards below.
  if (viewMode === "list") {
    // The counts of 6 in the first two headings are written by hand: six entries in figures, and
    // two rows of mix plus four channels. They have to be changed together with those arrays,
    // while the leaderboard counts its own rows.
    return (
      <div className="grid gap-4">
        <ExpandCollapseAllButtons
          label="overview sections"
          allExpanded={groups.allExpanded}
          allCollapsed={groups.allCollapsed}
          onExpandAll={groups.expandAll}
          onCollapseAll={groups.collapseAll}
        />
        <CollapsibleSection
          title="Executive Network KPIs"
          count={6}
          subtitle={`${outlets.length} outlets · ${plain(kpis.totalOrders)} paid bills`}
          open={groups.isOpen("kpis")}
          onToggle={() => groups.toggle("kpis")}
        >
          <Figures rows={figures} />
        </CollapsibleSection>
        <CollapsibleSection
          title="Ownership & Chain Order Channel Mix"
          count={6}
          subtitle={`COCO ${kpis.cocoCount} · FOFO ${kpis.fofoCount} · Dine-In / Takeaway / QR / Delivery`}
          headerRight={<span className="hidden gap-2 pe-3 md:flex">{mixLinks}</span>}
          open={groups.isOpen("mix")}
          onToggle={() => groups.toggle("mix")}
        >
          <Figures rows={[...mix, ...channels]} />
          <p className="flex flex-wrap gap-2 pt-3 md:hidden">{mixLinks}</p>
        </CollapsibleSection>
        <CollapsibleSection
          title={LEADERBOARD}
          count={ranked.length}
          subtitle="Live figures pulled directly from outlet POS bills, guest reviews, and QSC&V audits"
          headerRight={<span className="hidden gap-2 pe-3 xl:flex">{boardLinks}</span>}
          open={groups.isOpen("leaderboard")}
          onToggle={() => groups.toggle("leaderboard")}
          bodyClassName="px-2 pb-2 sm:px-4 sm:pb-4"
        >
          <p className="flex flex-wrap gap-2 py-3 xl:hidden">{boardLinks}</p>
          {board}
        </CollapsibleSection>
      </div>
    );
  }
  // Shows everything at once, without collapsible sections, so the state in groups plays no part
  // here. The key figures become tiles, while mix and channels use the same Figures list as the
  // other view.
  return (
    <div className="grid gap-4">
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-3">
        {figures.map((figure) => (
          <StatTile key={figure.label} {...figure} />
        ))}
      </div>
      <div className="grid gap-4 lg:grid-cols-2">
        <section className="card grid content-start gap-3 p-4">
          <h2 className="font-bold">🏢 Ownership Revenue Mix (Company COCO vs. Franchisee FOFO)</h2>
          <p className="text-muted text-sm">
            Company-owned flagship stores run beside independent franchisees.
          </p>
          <Figures rows={mix} />
          <div className="flex flex-wrap gap-2">{mixLinks}</div>
        </section>
        <section className="card grid content-start gap-3 p-4">
          <h2 className="font-bold">📱 Chain Order Channel Breakdown</h2>
          <p className="text-muted text-sm">
            Aggregated revenue across Dine-In, Counter Takeaway, Table QR &amp; Delivery.
          </p>
          <Figures rows={channels} />
        </section>
      </div>
      <section className="card grid gap-3 p-4">
        <div className="flex flex-wrap items-center gap-2">
          <h2 className="me-auto font-bold">{LEADERBOARD}</h2>
          {boardLinks}
        </div>
        <p className="text-muted text-sm">
          Live figures pulled directly from outlet POS bills, guest reviews, and QSC&amp;V audits.
        </p>
        {board}
      </section>
    </div>
  );
}

/**
 * Values arrive as finished text, with currency and digit grouping already applied.
 */
type Figure = { label: string; value: string; hint: string };

/**
 * Labels serve as React keys, so they must differ within one list. That includes the joined list
 * of mix and channels, where two equal labels would make React confuse the rows.
 */
function Figures({ rows }: { rows: Figure[] }) {
  return (
    <dl className="grid divide-y divide-line">
      {rows.map(({ label, value, hint }) => (
        <div key={label} className="flex flex-wrap items-baseline gap-x-4 py-2">
          <dt className="min-w-0 flex-1 basis-52">
            <span className="block font-semibold">{label}</span>
            <span className="block text-muted text-sm">{hint}</span>
          </dt>
          <dd className="font-extrabold text-lg" data-meaning="state">
            {value}
          </dd>
        </div>
      ))}
    </dl>
  );
}
