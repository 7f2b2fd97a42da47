/*
 * Draws an advertiser's campaigns and bids, in a compact form that unfolds and in a roomier one.
 * Campaigns become rows or cards, which share their chips, dates and surface names; bids become
 * rows or one table, which share the status chip. The components hold no state: the parent passes
 * the records, a currency to fall back on or use, and, for rows, whether they are open. Amounts
 * arrive in minor units and are turned into text here.
 */
import type { ComponentProps } from "react";
import type { Row } from "../../../backend/schema";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { RecordTable } from "../../core/ui/RecordTable";
import { formatVenueDateTime } from "../../core/venue-time";
import { centsText } from "../cents";
import { PicturedSummary } from "../PicturedSummary";
import { LinkedPicture } from "../sponsored/LinkedPicture";
import { AD_PLACEMENT_LABELS } from "../sponsored/places";
import type { AdBid, Campaign } from "./queries";

/**
 * Keyed by plain strings, so a status that isn't listed still compiles; CampaignChips then shows
 * the raw value in a neutral tone. Keep the keys in step with FEE_STATUS_TONES.
 */
const FEE_STATUS_LABELS: Record<string, string> = {
  unpaid: "Unpaid",
  invoiced: "Invoiced",
  paid: "Paid (recorded)",
  waived: "Fee waived",
};

const FEE_STATUS_TONES: Record<string, string> = {
  unpaid: "tone-warning",
  invoiced: "tone-info",
  paid: "tone-success",
  waived: "tone-neutral",
};

/**
 * Keyed by the column's own type, so a status added to the schema fails to compile until it has a
 * label. That is why BidChip needs no fallback text.
 */
const AD_BID_STATUS_LABELS: Record<Row<"ad_bids">["status"], string> = {
  active: "Leading bid",
  won: "Won",
  lost: "Outbid / lost",
  paid: "Won & settled",
};

type CampaignProps = { campaign: Campaign; currency: string };
/**
 * Whether a row is open is kept by the parent, which lets it remember rows by id.
 */
type Unfolds = { isOpen: boolean; onToggle: () => void };

/**
 * Partial on purpose: a status left out, here "lost", gets the neutral tone in BidChip.
 */
const BID_TONES: Partial<Record<Row<"ad_bids">["status"], string>> = {
  active: "tone-loyalty",
  won: "tone-success",
  paid: "tone-success",
};
/**
 * A placement without a label is shown by its raw key.
 */
const surfaceOf = ({ placement }: Campaign) => AD_PLACEMENT_LABELS[placement] ?? placement;
/**
 * Turns a stored key into a title: the first underscore becomes a space, then the first letter of
 * each word is raised, so "auction" reads "Auction". A missing model gives undefined, so callers
 * test for it first.
 */
const modelOf = ({ pricing_model: model }: Campaign) =>
  model?.replace("_", " ").replace(/\b./g, (letter) => letter.toUpperCase());
/**
 * Takes a date without a time and sets it at noon, so that a shift of a few hours between time
 * zones doesn't move it to the neighbouring day.
 */
const day = (date: string, pattern: string) => formatVenueDateTime(`${date}T12:00:00`, pattern);

/**
 * The summary stays visible while the placement, model and platform fee unfold beneath it. The
 * model is left out of the chips here because the unfolded part names it.
 */
export const CampaignRow = ({ campaign, currency, isOpen, onToggle }: CampaignProps & Unfolds) => (
  <ExpandableListRow
    className="[--row-summary:13rem]"
    open={isOpen}
    onToggle={onToggle}
    toggleLabel={`Toggle ${campaign.title} details`}
    summary={
      <PicturedSummary
        picture={
          <LinkedPicture
            src={campaign.image_url}
            alt=""
            className="size-14 shrink-0 rounded-lg object-cover"
          />
        }
      >
        <b translate="no" className="[overflow-wrap:anywhere]">
          {campaign.title}
        </b>
        <CampaignChips campaign={campaign} />
        <WhereAndWhen campaign={campaign} />
      </PicturedSummary>
    }
    amount={centsText(campaign.agreed_price_cents, currency)}
  >
    <p>Placement: {surfaceOf(campaign)}</p>
    {campaign.pricing_model && <p>Model: {modelOf(campaign)}</p>}
    <p>Platform fee: {centsText(campaign.fee_cents, currency)}</p>
  </ExpandableListRow>
);

/**
 * Nothing unfolds on a card, so the fee is always in view and hasModel puts the pricing model
 * among the chips. The title is cut to one line, with the full text in its tooltip.
 */
export const CampaignCard = ({ campaign, currency }: CampaignProps) => (
  <article className="card flex flex-col gap-3 overflow-hidden p-0">
    <LinkedPicture
      src={campaign.image_url}
      alt=""
      className="aspect-3/1 w-full bg-sunk object-cover"
    />
    <div className="grid flex-1 content-start gap-2 px-4 pt-1">
      <h4 translate="no" className="truncate font-bold text-lg" title={campaign.title}>
        {campaign.title}
      </h4>
      <WhereAndWhen campaign={campaign} />
      <CampaignChips campaign={campaign} hasModel />
    </div>
    <dl className="flex justify-between gap-3 border-line border-t px-4 py-3">
      <div>
        <dt className="text-muted text-sm">Price</dt>
        <dd className="font-bold">{centsText(campaign.agreed_price_cents, currency)}</dd>
      </div>
      <div className="text-end">
        <dt className="text-muted text-sm">Platform fee</dt>
        <dd className="font-bold">{centsText(campaign.fee_cents, currency)}</dd>
      </div>
    </dl>
  </article>
);

/**
 * The year is printed once, after the end date, as in "25 Feb – 04 Mar 2026".
 */
const WhereAndWhen = ({ campaign }: { campaign: Campaign }) => (
  <span className="text-muted text-sm">
    {surfaceOf(campaign)} · {day(campaign.start_date, "dd MMM")} –{" "}
    {day(campaign.end_date, "dd MMM yyyy")}
  </span>
);

/**
 * The first chip tells whether the campaign runs, the second how its fee stands. The second is
 * dropped when there is no payment status.
 */
const CampaignChips = ({ campaign, hasModel }: { campaign: Campaign; hasModel?: boolean }) => (
  <span className="flex flex-wrap gap-1">
    <span className={`chip ${campaign.status === "active" ? "tone-success" : "tone-neutral"}`}>
      {campaign.status.toUpperCase()}
    </span>
    {campaign.payment_status && (
      <span className={`chip ${FEE_STATUS_TONES[campaign.payment_status] ?? "tone-neutral"}`}>
        {FEE_STATUS_LABELS[campaign.payment_status] ?? campaign.payment_status}
      </span>
    )}
    {hasModel && campaign.pricing_model && <span className="chip">{modelOf(campaign)}</span>}
  </span>
);

type BidProps = { bid: AdBid; currency: string };

export const BidRow = ({ bid, currency, isOpen, onToggle }: BidProps & Unfolds) => {
  // The slot comes from a joined record that may be absent; || also covers an empty name. BidTable
  // uses the same fallback.
  const slot = bid.ad_placement_slots?.name || "Ad slot";
  return (
    <ExpandableListRow
      open={isOpen}
      onToggle={onToggle}
      toggleLabel={`Toggle bid on ${slot} details`}
      summary={
        <span className="flex flex-wrap items-center gap-2">
          <b>{slot}</b>
          <BidChip status={bid.status} />
        </span>
      }
      amount={centsText(bid.amount_cents, currency)}
    >
      <p>Placed on {formatVenueDateTime(bid.created_at, "dd MMM yyyy, HH:mm")}</p>
    </ExpandableListRow>
  );
};

type TableProps = {
  bids: readonly AdBid[];
  /**
   * Borrows the type from RecordTable's own prop, so the two can't drift apart.
   */
  query: ComponentProps<typeof RecordTable>["query"];
  currency: string;
};

export const BidTable = ({ bids, query, currency }: TableProps) => (
  <RecordTable
    label="My Placement Bids"
    rows={bids}
    query={query}
    empty="No bids yet."
    columns={[
      { label: "Slot", cell: (bid) => bid.ad_placement_slots?.name || "Ad slot" },
      {
        label: "Bid",
        isNumber: true,
        // The table receives one fallback currency for all rows, so a bid's own currency is
        // preferred here. BidRow gets a currency its parent has already chosen.
        cell: (bid) => centsText(bid.amount_cents, bid.currency || currency),
      },
      { label: "Status", cell: (bid) => <BidChip status={bid.status} /> },
      { label: "Placed", cell: (bid) => formatVenueDateTime(bid.created_at, "dd MMM, HH:mm") },
    ]}
  />
);

/**
 * Shared by the row and the table, so a status has the same words and colour in both.
 */
const BidChip = ({ status }: { status: Row<"ad_bids">["status"] }) => (
  <span className={`chip ${BID_TONES[status] ?? "tone-neutral"}`}>
    {AD_BID_STATUS_LABELS[status]}
  </span>
);
