/*
 * Draws one campaign in two layouts: a compact row that unfolds, and a full card with banner,
 * chips and figures. Both take the same callbacks and share the buttons, the status chip and the
 * page lookup, so a change to one of these shows in both. Nothing is stored or fetched here: a
 * press on a button only calls the parent, which has to carry out the change and pass the campaign
 * down again.
 */
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { AD_PLACEMENTS, type AdPlacement, centsText, LinkedPicture } from "../../markets";
import { clickRate, hoursText, inTitleCase, PLACEMENT_NAMES } from "./campaign";
import type { Campaign } from "./queries";

/**
 * What both layouts need from their parent. The callbacks take no arguments, so the parent must
 * bind each set to the campaign it passes.
 */
type Props = {
  campaign: Campaign;
  onPreview: () => void;
  onToggleStatus: () => void;
  onEdit: () => void;
  onDelete: () => void;
};

/**
 * Finds the page on which a placement appears. The check with "in" comes first because the stored
 * placement need not be a key of AD_PLACEMENTS; for such a one the result is undefined, and
 * callers must leave out the page name and link.
 */
export const pageOf = ({ placement }: Campaign) =>
  placement in AD_PLACEMENTS ? AD_PLACEMENTS[placement as AdPlacement] : undefined;

/**
 * Whether the row is open is decided by the parent through isOpen and onToggle, so the parent can,
 * for instance, keep a single row open. The description and the page link are passed as the
 * unfolding part, the rest as the summary that stays in view.
 */
export function CampaignRow(props: Props & { isOpen: boolean; onToggle: () => void }) {
  const { campaign, isOpen, onToggle } = props;
  const { title, description, impressions_count, clicks_count } = campaign;
  const page = pageOf(campaign);
  return (
    <ExpandableListRow
      open={isOpen}
      onToggle={onToggle}
      toggleLabel={`Toggle ${title} campaign details`}
      actions={<Actions {...props} />}
      summary={
        <span className="flex items-center gap-3">
          <LinkedPicture
            src={campaign.image_url}
            alt=""
            instead={[120, 80, "Ad"]}
            className="size-12 shrink-0 rounded-lg object-cover"
          />
          <span className="grid min-w-0 gap-1">
            <span className="flex flex-wrap items-center gap-1">
              <b translate="no" className="[overflow-wrap:anywhere]">
                {title}
              </b>
              <StatusChip campaign={campaign} />
              <span className="chip">{PLACEMENT_NAMES[campaign.placement]}</span>
            </span>
            <span className="text-muted text-sm">
              {impressions_count} impr · {clicks_count} clicks ·{" "}
              {clickRate(clicks_count, impressions_count)}% CTR • {campaign.start_date} →{" "}
              {campaign.end_date}
            </span>
          </span>
        </span>
      }
    >
      <p translate="no">{description}</p>
      {page && (
        <p>
          Displayed on: {page.pageName} — {page.locationDesc}{" "}
          <a className="underline" href={page.route} target="_blank" rel="noreferrer">
            Open View ↗
          </a>
        </p>
      )}
    </ExpandableListRow>
  );
}

/**
 * Shows everything at once, so unlike the row it needs no open state. Fallbacks fill the gaps: an
 * empty badge reads "Sponsored", a missing audience "All users", and a campaign without an
 * advertiser's id counts as "Platform created".
 */
export function CampaignCard(props: Props) {
  const { campaign } = props;
  const { impressions_count, clicks_count, target_audience } = campaign;
  const page = pageOf(campaign);
  // Label and value pairs, already formatted as text. With 3 clicks on 7 impressions the last one
  // reads "42.9%"; without impressions clickRate gives "0.0", so there is no division by zero. The
  // constant assertion keeps each pair a tuple, which the destructuring in the list below relies
  // on.
  const figures = [
    ["Impressions", impressions_count.toLocaleString()],
    ["Clicks", clicks_count.toLocaleString()],
    ["CTR", `${clickRate(clicks_count, impressions_count)}%`],
  ] as const;
  return (
    <article className="card flex flex-col gap-3 overflow-hidden p-0">
      <div className="relative">
        <LinkedPicture
          src={campaign.image_url}
          alt=""
          instead={[600, 200, "Ad Banner"]}
          className="aspect-3/1 w-full bg-sunk object-cover"
        />
        <span translate="no" className="chip tone-warning absolute start-2 top-2">
          {campaign.badge_text || "Sponsored"}
        </span>
        <span className="absolute end-2 top-2">
          <StatusChip campaign={campaign} />
        </span>
      </div>
      <div className="grid flex-1 content-start gap-3 px-4">
        <div>
          <h3 translate="no" className="truncate font-bold text-lg" title={campaign.title}>
            {campaign.title}
          </h3>
          <p translate="no" className="line-clamp-2 text-muted text-sm">
            {campaign.description}
          </p>
        </div>
        {page && (
          <div className="rounded-lg bg-sunk p-3 text-sm">
            <p className="flex justify-between gap-3">
              <span>
                Displayed on: <b>{page.pageName}</b>
              </span>
              <a className="underline" href={page.route} target="_blank" rel="noreferrer">
                Open View ↗
              </a>
            </p>
            <p className="text-muted">{page.locationDesc}</p>
          </div>
        )}
        <p className="flex flex-wrap gap-1">
          <span className="chip">{PLACEMENT_NAMES[campaign.placement]}</span>
          <span className="chip">
            {target_audience ? inTitleCase(target_audience) : "All users"}
          </span>
          <span className="chip">
            {campaign.advertiser_user_id ? "Self-serve advertiser" : "Platform created"}
          </span>
          <MoneyChips campaign={campaign} />
          <span className="chip">
            {campaign.start_date} → {campaign.end_date}
          </span>
          <span className="chip">{hoursText(campaign)}</span>
          <span translate="no" className="chip">
            {campaign.radius_km && campaign.lat && campaign.lng
              ? `${campaign.location_name || "Geofenced"} (${campaign.radius_km} km)`
              : "Global"}
          </span>
        </p>
        <dl className="grid grid-cols-3 gap-2 text-center">
          {figures.map(([label, value]) => (
            <div key={label} className="rounded-lg bg-sunk p-2">
              <dt className="text-muted text-sm">{label}</dt>
              <dd className="font-bold text-lg">{value}</dd>
            </div>
          ))}
        </dl>
      </div>
      <div className="flex flex-wrap gap-2 px-4 pb-4">
        <Actions {...props} />
      </div>
    </article>
  );
}

/**
 * Two independent chips. The first appears only while payment is not settled: "paid" or no status
 * shows nothing, "waived" is neutral, and every other status is marked as danger. The second needs
 * a price that is not null, so an agreed price of 0 is still shown. A fee is added only above 0: a
 * price of 50000 cents with a fee of 2500 shows both amounts, with a null fee just the price.
 */
function MoneyChips({ campaign }: { campaign: Campaign }) {
  const { payment_status: paid, agreed_price_cents: price, fee_cents: fee, currency } = campaign;
  return (
    <>
      {paid && paid !== "paid" && (
        <span className={`chip ${paid === "waived" ? "tone-neutral" : "tone-danger"}`}>
          {paid.toUpperCase()}
        </span>
      )}
      {price !== null && (
        <span className="chip">
          {centsText(price, currency)}
          {(fee ?? 0) > 0 && ` + ${centsText(fee, currency)} fee`}
        </span>
      )}
    </>
  );
}

/**
 * Only "active" is highlighted; all other statuses share the neutral tone and are told apart by
 * their text.
 */
const StatusChip = ({ campaign: { status } }: { campaign: Campaign }) => (
  <span className={`chip ${status === "active" ? "tone-success" : "tone-neutral"}`}>
    {status.toUpperCase()}
  </span>
);

/**
 * Returns a fragment, so the surrounding row or card decides how the buttons are laid out. The
 * second button offers "Pause" for an active campaign and "Activate" for one in any other status;
 * the parent must work out the new status by the same rule, since onToggleStatus passes none.
 */
const Actions = ({ campaign, onPreview, onToggleStatus, onEdit, onDelete }: Props) => (
  <>
    <button
      type="button"
      className="btn btn-sm"
      title="Interactive visual preview"
      onClick={onPreview}
    >
      Preview
    </button>
    <button type="button" className="btn btn-sm" onClick={onToggleStatus}>
      {campaign.status === "active" ? "Pause" : "Activate"}
    </button>
    <button type="button" className="btn btn-sm" onClick={onEdit}>
      Edit
    </button>
    <button type="button" className="btn btn-sm" aria-label="Delete" onClick={onDelete}>
      🗑
    </button>
  </>
);
