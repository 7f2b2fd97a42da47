/*
 * Draws one marketplace listing in two layouts, an expandable list row and a picture card. Both
 * pass their whole props on to the same action buttons and next-step chip, so the rules on who may
 * sell, delete or pay are written once and hold in either layout. Price, shown status, format and
 * closing time are worked out from the listing at each render by the helpers in ./listing, and no
 * state is kept here. The buttons change nothing themselves: a click runs a callback of the
 * parent, which must then supply a fresh listing.
 */
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { formatVenueDateTime } from "../../core/venue-time";
import { centsText } from "../cents";
import { PicturedSummary } from "../PicturedSummary";
import { LinkedPicture } from "../sponsored/LinkedPicture";
import {
  bidCount,
  conditionOf,
  hasEnded,
  isAuction,
  isPromised,
  type Listing,
  shownPrice,
  shownStatus,
} from "./listing";

type Props = {
  listing: Listing;
  /**
   * Decided by the caller, not checked against the listing here. It opens the seller's buttons and
   * the seller's payment chip.
   */
  isOwn: boolean;
  /**
   * Affects nothing but the request to pay, which goes away once the listing has a payment time.
   */
  isWon: boolean;
  /** Bidding, or how to reach the seller. */
  onOpen: () => void;
  /**
   * Runs straight from the click, as deletion does, so a question such as "are you sure?" has to
   * come from the parent.
   */
  onSold: () => void;
  onDelete: () => void;
};

/**
 * The parent owns the open state, which lets it fold or unfold many rows at once. A listing
 * without a usable picture gets a tile of the same size with the first three letters of its
 * category, so "furniture" reads "FUR" and the titles stay aligned.
 */
export function ListingRow(props: Props & { isOpen: boolean; onToggle: () => void }) {
  const { listing, isOpen, onToggle } = props;
  const condition = conditionOf(listing.condition);
  // Worked out before the markup because null has to drop the whole "Auction:" line, label
  // included, for a fixed-price listing or an auction without an end time.
  const end = endText(listing);
  return (
    <ExpandableListRow
      className="[--row-summary:13rem]"
      open={isOpen}
      onToggle={onToggle}
      toggleLabel={`Toggle ${listing.title} details`}
      actions={<Actions {...props} />}
      summary={
        <PicturedSummary
          picture={
            <LinkedPicture
              src={listing.image_url}
              alt=""
              className="size-14 shrink-0 rounded-lg object-cover"
              otherwise={
                <span className="grid size-14 shrink-0 place-items-center rounded-lg bg-sunk font-bold text-muted text-sm">
                  {listing.category.slice(0, 3).toUpperCase()}
                </span>
              }
            />
          }
        >
          <span translate="no" className="font-bold leading-snug [overflow-wrap:anywhere]">
            {listing.title}
          </span>
          <span className="flex flex-wrap items-center gap-1">
            <FormatChip listing={listing} />
            <span className={`chip ${condition.tone}`}>{condition.label}</span>
            <StatusChip listing={listing} />
            <NextStep {...props} />
          </span>
          <span className="text-muted text-sm">
            <span translate="no">{listing.restaurant_name}</span>
            {isAuction(listing) && ` · ${bidCount(listing.bid_count)}`}
          </span>
        </PicturedSummary>
      }
      amount={centsText(shownPrice(listing), listing.currency)}
      amountNote={isAuction(listing) ? "Current Bid" : "Buy Now"}
    >
      <div className="grid gap-1">
        {listing.description && (
          <p translate="no" className="whitespace-pre-line [overflow-wrap:anywhere]">
            {listing.description}
          </p>
        )}
        <p>
          Seller:{" "}
          <span translate="no">
            {listing.restaurant_name} ({listing.seller_name})
          </span>
        </p>
        <p>Category: {listing.category}</p>
        <p>Condition: {condition.label}</p>
        {end && <p>Auction: {end}</p>}
      </div>
    </ExpandableListRow>
  );
}

/**
 * Whatever the shown status is, unless it is "active", it covers the picture as a dark overlay, so
 * the card has no need of the status chip used by the row. The end of an auction stands under its
 * bid count, and a missing end time leaves the count alone.
 */
export function ListingCard(props: Props) {
  const { listing } = props;
  const status = shownStatus(listing);
  const condition = conditionOf(listing.condition);
  return (
    <article className="card flex flex-col gap-3 overflow-hidden p-0">
      <div className="relative aspect-video bg-sunk">
        <LinkedPicture
          src={listing.image_url}
          alt=""
          className="absolute size-full object-cover"
          otherwise={
            <span className="grid size-full place-items-center font-bold text-muted">
              {listing.category.toUpperCase()}
            </span>
          }
        />
        <span className="absolute start-2 top-2 flex gap-1">
          <FormatChip listing={listing} />
          <span className={`chip ${condition.tone}`}>{condition.label}</span>
        </span>
        {status !== "active" && (
          <span className="absolute inset-0 grid place-items-center bg-black/60 font-extrabold text-2xl text-white">
            {status.toUpperCase()}
          </span>
        )}
      </div>
      <div className="grid min-w-0 flex-1 content-start gap-1 px-4">
        <p className="truncate text-muted text-sm">
          {listing.category} · <span translate="no">{listing.restaurant_name}</span>
        </p>
        <h3 translate="no" className="truncate font-bold text-lg" title={listing.title}>
          {listing.title}
        </h3>
        <p translate="no" className="line-clamp-2 text-sm">
          {listing.description}
        </p>
        <NextStep {...props} />
      </div>
      <div className="flex items-end justify-between gap-3 px-4">
        <p>
          <span className="block text-muted text-sm">
            {isAuction(listing) ? "Current Bid" : "Buy It Now"}
          </span>
          <b className="text-xl">{centsText(shownPrice(listing), listing.currency)}</b>
        </p>
        {isAuction(listing) && (
          <p className="text-end text-muted text-sm">
            <span className="block">{bidCount(listing.bid_count)}</span>
            {endText(listing)}
          </p>
        )}
      </div>
      <div className="flex gap-2 px-4 pb-4">
        <Actions {...props} isWide />
      </div>
    </article>
  );
}

/**
 * Used by both layouts; isWide lets the main button take the spare width of the card's footer,
 * while the icon buttons keep their size.
 */
function Actions({
  listing,
  isOwn,
  onOpen,
  onSold,
  onDelete,
  isWide,
}: Props & { isWide?: boolean }) {
  // Fixed price is tested first, so the end time matters to auctions alone. A running auction
  // gives "View & Place Bid", the same one after its end "View Results"; both call onOpen.
  const open = !isAuction(listing)
    ? "Contact Seller"
    : hasEnded(listing)
      ? "View Results"
      : "View & Place Bid";
  // An item promised to a buyer can't be withdrawn or marked as sold, even by its owner. Marking
  // as sold also needs the stored status "active", while deletion is offered in other statuses
  // too.
  const mayRemove = isOwn && !isPromised(listing);
  return (
    <>
      <button type="button" className={`btn btn-sm ${isWide ? "flex-1" : ""}`} onClick={onOpen}>
        {open}
      </button>
      {mayRemove && listing.status === "active" && (
        <button
          type="button"
          className="btn btn-sm"
          title="Mark as Sold"
          aria-label="Mark as Sold"
          onClick={onSold}
        >
          ✓
        </button>
      )}
      {mayRemove && (
        <button
          type="button"
          className="btn btn-sm"
          title="Delete"
          aria-label="Delete"
          onClick={onDelete}
        >
          🗑
        </button>
      )}
    </>
  );
}

/** What a sold item asks of its seller, and of who won it. */
function NextStep({ listing, isOwn, isWon }: Props) {
  // The seller's case comes first and depends on a payment time being set: until then he sees no
  // chip. A payment that is reported but unchecked gets a warning, so that he doesn't hand the
  // item over on the strength of the report.
  if (isOwn && listing.paid_at) {
    return listing.is_payment_checked ? (
      <span className="chip tone-success whitespace-normal">💰 Paid: arrange the handover</span>
    ) : (
      <span className="chip tone-warning whitespace-normal">Payment not checked yet</span>
    );
  }
  // Once the winner's payment is recorded this no longer applies, and he falls through to null,
  // whether or not the payment has been checked.
  if (isWon && !listing.paid_at) {
    return <span className="chip tone-warning whitespace-normal">🏆 You won: please pay</span>;
  }
  return null;
}

const FormatChip = ({ listing }: { listing: Listing }) => (
  <span className={`chip ${isAuction(listing) ? "tone-loyalty" : "tone-info"}`}>
    {isAuction(listing) ? "Auction" : "Fixed Price"}
  </span>
);

/**
 * Stays silent for "active", the ordinary case, so that a chip here stands out as an exception.
 */
const StatusChip = ({ listing }: { listing: Listing }) => {
  const status = shownStatus(listing);
  return status === "active" ? null : (
    <span className="chip tone-neutral">{status.toUpperCase()}</span>
  );
};

function endText(listing: Listing) {
  // Callers rely on null for "nothing to say": React renders nothing for it, and the row tests it
  // before writing its label.
  if (!isAuction(listing) || !listing.auction_ends_at) return null;
  return hasEnded(listing)
    ? "Ended"
    : `Ends ${formatVenueDateTime(listing.auction_ends_at, "MMM d, HH:mm")}`;
}
