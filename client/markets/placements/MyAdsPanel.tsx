/*
 * Shows signed-in advertisers their campaigns, bids and invoices, and asks others to sign in. Two
 * queries keyed by the user id supply the records, and a view mode chooses between folding lists
 * and cards with a table. Open sections and open rows are tracked separately. In both views a
 * loading or error notice, when there is one, stands in place of the records. The invoices table
 * is drawn below in either view.
 */
import { Link } from "react-router";
import { useApp } from "../../core/session/app-context";
import { describeRpcError } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { PlatformInvoicesTable } from "../payments/PlatformInvoicesTable";
import { BidRow, BidTable, CampaignCard, CampaignRow } from "./MyAdsEntries";
import { useMyAdBids, useMyCampaigns } from "./queries";

/**
 * These keys name the foldable sections. The same strings are passed to isOpen and toggle below,
 * so a new section needs its key here as well.
 */
const MY_ADS_SECTIONS = ["campaigns", "bids"] as const;

const NO_CAMPAIGNS =
  "No campaigns yet. Buy a placement from the Ad Placements tab to publish your first ad.";

/** What an advertiser has running, what he bids for, and what he owes. */
export function MyAdsPanel() {
  const { session, restaurant } = useApp();
  // Undefined while nobody is signed in. The query hooks are still called with it, because React
  // needs the same hooks in the same order on each render; the signed-out return therefore comes
  // after them.
  const userId = session?.user.id;
  const campaigns = useMyCampaigns(userId);
  const bids = useMyAdBids(userId);
  // The key "my-ads" is repeated as preferenceKey on the toggle; change the two together.
  const [viewMode, setViewMode] = useViewMode("my-ads");
  const sections = useCollapsibleGroups(MY_ADS_SECTIONS);
  // One set of open rows serves both campaigns and bids, keyed by record id. Folding a section is
  // tracked apart from this, in sections.
  const rows = useRowExpansion();
  // The fallback for records that carry no currency of their own: the restaurant's, or INR if that
  // is missing or empty.
  const currency = restaurant?.currency || "INR";
  // Both lists are empty arrays until their data arrives, so the counts and maps below need no
  // null checks. A length of 0 therefore doesn't prove that there are no records, which is why the
  // notices are looked at first.
  const own = campaigns.data ?? [];
  const placed = bids.data ?? [];

  // No hook may be added below this return, or signing in would change the number of hooks called.
  if (!session) {
    return (
      <section className="card grid justify-items-center gap-3 py-8 text-center">
        <h2 className="kv-section-title">My Ads</h2>
        <p className="text-muted">
          Sign in to see your ad campaigns, placement bids, and platform invoices.
        </p>
        <Link to="/login" className="btn btn-primary">
          Sign In →
        </Link>
      </section>
    );
  }

  // Pending is tested before error, and null means there is nothing to announce. The null matters:
  // the views use ??, so they draw the campaigns or the empty text just when no notice exists.
  // Returning false or an empty string here would hide the list.
  const campaignNotice = campaigns.isPending ? (
    <p role="status" className="p-4 text-muted">
      Loading campaigns…
    </p>
  ) : campaigns.error ? (
    <p role="alert" className="p-4 text-danger">
      Could not load campaigns: {describeRpcError(campaigns.error)}
    </p>
  ) : null;
  // Works with ?? as campaignNotice does: null hands over to the list or the table of bids.
  const bidNotice = bids.isPending ? (
    <p role="status" className="p-4 text-muted">
      Loading bids…
    </p>
  ) : null;

  // The buttons that open or close all sections appear in the list view alone, since the other
  // view has nothing to fold. There the campaigns are cards, and BidTable brings its own text for
  // an empty list and receives the whole query, not just the rows.
  return (
    <section aria-label="My Ads" className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-80">
          <h2 className="kv-section-title">My Campaigns & Bids</h2>
          <p className="text-muted text-sm">
            Track your published campaigns, live placement bids, and platform invoices.
          </p>
        </div>
        <ViewModeToggle
          value={viewMode}
          onChange={setViewMode}
          preferenceKey="my-ads"
          label="My Ads"
        />
        {viewMode === "list" && (
          <ExpandCollapseAllButtons
            label="My Ads sections"
            allExpanded={sections.allExpanded}
            allCollapsed={sections.allCollapsed}
            onExpandAll={sections.expandAll}
            onCollapseAll={sections.collapseAll}
          />
        )}
      </header>
      {viewMode === "list" ? (
        <>
          <CollapsibleSection
            title="My Campaigns"
            count={own.length}
            open={sections.isOpen("campaigns")}
            onToggle={() => sections.toggle("campaigns")}
          >
            {campaignNotice ??
              (own.length === 0 ? (
                <p className="p-4 text-muted">{NO_CAMPAIGNS}</p>
              ) : (
                <div className="kv-list">
                  {own.map((campaign) => (
                    <CampaignRow
                      key={campaign.id}
                      campaign={campaign}
                      currency={campaign.currency || currency}
                      isOpen={rows.isExpanded(campaign.id)}
                      onToggle={() => rows.toggleRow(campaign.id)}
                    />
                  ))}
                </div>
              ))}
          </CollapsibleSection>
          <CollapsibleSection
            title="My Placement Bids"
            count={placed.length}
            open={sections.isOpen("bids")}
            onToggle={() => sections.toggle("bids")}
          >
            {bidNotice ??
              (placed.length === 0 ? (
                <p className="p-4 text-muted">No bids yet.</p>
              ) : (
                <div className="kv-list">
                  {placed.map((bid) => (
                    <BidRow
                      key={bid.id}
                      bid={bid}
                      currency={bid.currency || currency}
                      isOpen={rows.isExpanded(bid.id)}
                      onToggle={() => rows.toggleRow(bid.id)}
                    />
                  ))}
                </div>
              ))}
          </CollapsibleSection>
        </>
      ) : (
        <>
          <h3 className="kv-section-title">
            My Campaigns{" "}
            <span className="font-normal text-muted text-sm">
              {own.length} {own.length === 1 ? "campaign" : "campaigns"}
            </span>
          </h3>
          {campaignNotice ?? (
            <div className="grid gap-4 sm:grid-cols-2 xl:grid-cols-3">
              {own.map((campaign) => (
                <CampaignCard
                  key={campaign.id}
                  campaign={campaign}
                  currency={campaign.currency || currency}
                />
              ))}
              {own.length === 0 && <p className="card text-muted">{NO_CAMPAIGNS}</p>}
            </div>
          )}
          <h3 className="kv-section-title">My Placement Bids</h3>
          {bidNotice ?? <BidTable bids={placed} query={bids} currency={currency} />}
        </>
      )}
      <PlatformInvoicesTable title="My Invoices" />
    </section>
  );
}
