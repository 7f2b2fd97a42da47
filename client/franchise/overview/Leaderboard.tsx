/*
 * Shows the ranked outlets in one of two layouts: a wide table for the "cards" view, and otherwise
 * rows that unfold. The order comes from rankOutlets and is kept as it is; the place number is
 * simply the position in that list. wordsFor turns an outlet's numbers into text once, before the
 * layout is chosen, so both say the same and both put a dash where a list couldn't be read. The
 * button in each row depends on whether the user may enter that outlet.
 */
import { useNavigate } from "react-router";
import { formatMoney } from "../../core/money";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { HqInputs } from "../console/inputs";
import { isUnread } from "../console/unread";
import { WideTable } from "../console/WideTable";
import { ownershipOf, priceTierOf } from "../outlets/terms";
import { auditGradeOf } from "../standards/audits";
import type { RankedOutlet } from "./network";

/**
 * The ranking must come already sorted, since nothing here sorts it again and the place numbers
 * follow its order.
 */
type Props = HqInputs & { ranked: RankedOutlet[] };
/**
 * The order must match the td cells of the table row below, eight of each; moving a heading
 * without its cell puts figures under the wrong name.
 */
const COLUMNS = [
  "Outlet & Territory",
  "Model & Price Tier",
  "Paid Bills",
  "Gross Sales",
  "Avg Ticket",
  "Guest Rating",
  "QSC&V Audit & CAPA",
  "Action",
];
/**
 * Names the columns by their exact heading, so renaming one in COLUMNS means renaming it here.
 * They are the same three whose cells are aligned to the end.
 */
const SUMS = ["Paid Bills", "Gross Sales", "Avg Ticket"];
/**
 * Short forms for the table, keyed by the id of a price tier. A tier without an entry is shown as
 * "1.0× Std", so a new tier with a different factor needs a line here.
 */
const TIER_CHIPS: Record<string, string> = { premium_hub: "+15% Hub", tier2_value: "-10% Value" };

/** The outlets, best seller first: rows that unfold, or side by side in a table. */
export function Leaderboard(props: Props) {
  const { ranked, viewMode } = props;
  // Called before the layout is chosen, although just the unfolding rows use it, because hooks may
  // not depend on a condition.
  const rows = useRowExpansion();
  // Joins the raw row, its place and its written figures into one object, which both layouts take
  // apart. Places start at 1, and outlets with equal sales still get different ones.
  const lines = ranked.map((row, index) => ({ row, place: index + 1, ...wordsFor(props, row) }));

  // In this component "cards" means the table, and every other mode gets the unfolding rows.
  if (viewMode === "cards") {
    return (
      <WideTable label="Outlets by sales" columns={COLUMNS} sums={SUMS}>
        {lines.map(({ row, place, sales, bills, ticket, rating, audit, capas }) => {
          // The raw audit is needed beside its text: the status picks the colour of the chip, and
          // without an audit the words stand plain, with no chip around them.
          const { outlet, latestAudit } = row;
          const model = ownershipOf(outlet);
          const tier = priceTierOf(outlet);
          return (
            <tr key={outlet.id} className="border-line border-t align-top">
              {/* Whoever scrolls sideways still sees whose figures these are. */}
              <td className="sticky start-0 min-w-36 bg-surface p-2">
                <span className="text-muted">#{place}</span>{" "}
                <strong translate="no">{outlet.name}</strong>
                <span className="block text-muted" translate="no">
                  {outlet.franchise_code || "OUTLET"} · {territoryOf(outlet)}
                </span>
              </td>
              <td className="p-2">
                <span className={`chip ${model.tone}`}>{model.short}</span>{" "}
                <span className={`chip ${tier.tone}`}>{TIER_CHIPS[tier.id] ?? "1.0× Std"}</span>
              </td>
              <td className="p-2 text-end">{bills}</td>
              <td className="p-2 text-end font-bold">{sales}</td>
              <td className="p-2 text-end">{ticket}</td>
              <td className="whitespace-nowrap p-2">{rating}</td>
              <td className="p-2">
                <span
                  className={latestAudit ? `chip ${auditGradeOf(latestAudit.status).tone}` : ""}
                >
                  {audit}
                </span>{" "}
                {capas && <span className="chip tone-warning">{capas}</span>}
              </td>
              <td className="p-2">
                <OpenStore {...props} outlet={outlet} />
              </td>
            </tr>
          );
        })}
      </WideTable>
    );
  }
  // The summary carries place, name, code and model, with sales as the amount; the other figures
  // appear when a row is unfolded. Open rows are remembered by outlet id, so a row stays open even
  // if a change in sales moves it to another place.
  return (
    <div className="kv-list">
      {lines.map(({ row, place, sales, bills, ticket, rating, audit, capas }) => {
        const { outlet } = row;
        const model = ownershipOf(outlet);
        return (
          <ExpandableListRow
            key={outlet.id}
            open={rows.isExpanded(outlet.id)}
            onToggle={() => rows.toggleRow(outlet.id)}
            toggleLabel={`Toggle metrics for ${outlet.name}`}
            accentColor={model.accent}
            summary={
              <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
                <span className="text-muted">#{place}</span>
                <strong translate="no">{outlet.name}</strong>
                <span className="badge" translate="no">
                  {outlet.franchise_code || "OUTLET"}
                </span>
                <span className={`chip ${model.tone}`}>{model.short}</span>
              </span>
            }
            amount={sales}
            actions={<OpenStore {...props} outlet={outlet} />}
          >
            <dl className="grid gap-2 text-sm sm:grid-cols-2">
              <Detail label="Territory & Tier:">
                <span translate="no">{territoryOf(outlet)}</span> ·{" "}
                <span>{priceTierOf(outlet).label}</span>
              </Detail>
              <Detail label="Paid Bills & Avg Ticket:">{`${bills} bills · ${ticket}`}</Detail>
              <Detail label="Guest Rating:">{rating}</Detail>
              <Detail label="QSC&V Audit:">{capas ? `${audit} · ${capas}` : audit}</Detail>
            </dl>
          </ExpandableListRow>
        );
      })}
    </div>
  );
}

/**
 * Uses || so that an empty string also falls through to the next choice: the territory, then the
 * address, then the bare word.
 */
const territoryOf = ({ territory_name, address }: RankedOutlet["outlet"]) =>
  territory_name || address || "Territory";

/** An outlet's figures as both layouts write them; what can't be read is no 0. */
function wordsFor(inputs: HqInputs, row: RankedOutlet) {
  // avgRating is null when an outlet has no reviews, which is a different case from a low average
  // and is worded differently below.
  const { outlet, sales, orders, avgTicket, avgRating, reviewCount, latestAudit, openCapas } = row;
  // Checks one list at a time, so a failure stays with the figures that need that list. If the
  // bills are unread, sales, bills and ticket turn into dashes while rating and audit still show.
  const known = (list: "outletOrders" | "ratings" | "audits" | "capaActions", words: string) =>
    isUnread(inputs, [list]) ? "—" : words;
  // Uses the outlet's own currency and not the head office's, so amounts in neighbouring rows may
  // be in different currencies.
  const money = (amount: number) => known("outletOrders", formatMoney(amount, outlet.currency));
  // An average of 4 from 4 reviews reads "★ 4.0 (4)", and an audit with a score of 91 and no round
  // reads "91% (R1)". capas is an empty string when there is nothing to show, which both layouts
  // test to leave it out; it also stays empty for an outlet without an audit, since it is written
  // next to the audit's result.
  return {
    sales: money(sales),
    bills: known("outletOrders", String(orders)),
    ticket: money(avgTicket),
    rating: known(
      "ratings",
      avgRating === null ? "No reviews" : `★ ${avgRating.toFixed(1)} (${reviewCount})`,
    ),
    audit: known(
      "audits",
      latestAudit
        ? `${latestAudit.overall_score}% (R${latestAudit.audit_round ?? 1})`
        : "Not audited",
    ),
    capas: openCapas > 0 && latestAudit ? `${openCapas} CAPA` : "",
  };
}

/**
 * Offers the way into an outlet's POS, or to the outlets tab for a user who has no access to that
 * outlet.
 */
function OpenStore(props: HqInputs & { outlet: RankedOutlet["outlet"] }) {
  const { outlet, accessibleRestaurantIds, onSwitchRestaurant, onJumpTab } = props;
  const navigate = useNavigate();
  // An outlet can be on the board without being open to this user, because the board lists the
  // chain and accessibleRestaurantIds what the user may enter. Switching is then not offered.
  if (!accessibleRestaurantIds.has(outlet.id)) {
    return (
      <button
        type="button"
        className="btn btn-sm whitespace-nowrap"
        onClick={() => onJumpTab("outlets")}
      >
        Policies →
      </button>
    );
  }
  return (
    <button
      type="button"
      className="btn btn-sm whitespace-nowrap"
      title="Switch into this outlet's normal restaurant POS & operations"
      onClick={() => {
        // The switch comes before the navigation, so that the POS is opened for this outlet and
        // not for the restaurant that was active until now.
        onSwitchRestaurant(outlet.id);
        navigate("/pos");
      }}
    >
      ↗ Open Store
    </button>
  );
}

/**
 * The div keeps a term and its value together as one cell of the grid; HTML allows such a wrapper
 * inside a dl.
 */
function Detail({ label, children }: { label: string; children: React.ReactNode }) {
  return (
    <div>
      <dt className="text-muted">{label}</dt>
      <dd>{children}</dd>
    </div>
  );
}
