/*
 * Lists the advertising campaigns with their totals, filters and actions. Campaigns come from one
 * query; the filter narrows them for the list or the cards, while the tiles count them all.
 * Pausing, resuming and deleting write to the backend and end in a shared report, which shows the
 * outcome and refreshes the query after a success. The editor saves by itself and uses the same
 * refresh, so the screen changes through newly fetched data and not through local edits.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { changeRow, deleteRow } from "../../core/backend/write";
import { showToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { StatTile } from "../../core/ui/StatTile";
import { useConfirm } from "../../core/ui/use-confirm";
import type { ViewMode } from "../../core/ui/view-mode";
import { AdCampaignEditor } from "./AdCampaignEditor";
import { AdSlotInventoryPanel } from "./AdSlotInventoryPanel";
import { CampaignCard, CampaignRow } from "./CampaignEntry";
import { ALL_CAMPAIGNS, figuresOf, isFiltered, shownCampaigns } from "./campaign";
import { PlacementPreviewDialog } from "./PlacementPreviewDialog";
import { type Campaign, useCampaigns } from "./queries";

/**
 * The value "all" stands for no restriction. The others are compared as plain strings, so the
 * compiler will not notice a misspelt one here.
 */
const PLACEMENTS = [
  { value: "all", label: "All Placements" },
  { value: "guest_footer", label: "Guest Menu" },
  { value: "guest_bill", label: "Guest Bill" },
  { value: "marketplace", label: "Marketplace" },
  { value: "staff_announcements", label: "Staff Notice" },
  { value: "pos_footer", label: "POS Floor" },
  { value: "pos_sidebar", label: "POS Sidebar" },
];
const STATUSES = [
  { value: "all", label: "All" },
  { value: "active", label: "Active" },
  { value: "paused", label: "Paused" },
];

/** Every campaign on the platform, and the places that they are sold for. */
export function AdCampaignsTab({ viewMode }: { viewMode: ViewMode }) {
  const cache = useQueryClient();
  // The empty default lets the tiles show zeros while the query is loading. isPending then decides
  // between loading rows and the empty state, so a slow answer does not look like an empty list.
  const { data: campaigns = [], isPending } = useCampaigns();
  // Search, placement and status share one object. Each control spreads the present filter before
  // setting its own part, otherwise it would clear the other two.
  const [filter, setFilter] = useState(ALL_CAMPAIGNS);
  // Three cases in one value: null keeps the editor closed, "new" opens it blank, and a campaign
  // opens it for editing. As the editor knows only null for a blank form, "new" is turned into
  // null on the way there.
  const [edited, edit] = useState<Campaign | "new" | null>(null);
  const [previewed, preview] = useState<Campaign | null>(null);
  const rows = useRowExpansion();
  // confirm opens the returned dialog and waits for the answer, so dialog has to stay in the
  // output below for remove to work.
  const { confirm, dialog } = useConfirm();
  const shown = shownCampaigns(campaigns, filter);
  // Taken from all campaigns, not from the shown ones, so the tiles keep their numbers while the
  // user searches or filters.
  const figures = figuresOf(campaigns);
  // Query keys match by their beginning, so this marks as stale each cached query whose key starts
  // with "ad_campaigns", and those in use are fetched again.
  const refresh = () => cache.invalidateQueries({ queryKey: ["ad_campaigns"] });

  // The common end of toggle and remove. After an error nothing is fetched, as the list on screen
  // still shows the state before the attempt.
  function report(error: { message: string } | null, success: string) {
    if (error) return showToast(`Failed: ${error.message}`, "err");
    showToast(success);
    refresh();
  }
  async function toggle({ id, status }: Campaign) {
    // Only "active" turns into "paused"; a campaign with another status becomes active. The status
    // comes from the campaign as last fetched, and the new one is also used in the message, as in
    // "Campaign paused".
    const next = status === "active" ? "paused" : "active";
    const { error } = await changeRow("ad_campaigns", id, { status: next });
    report(error, `Campaign ${next}`);
  }
  async function remove({ id }: Campaign) {
    // The dialog is awaited before anything is written, so cancelling ends here without a request
    // or a message.
    if (!(await confirm("Delete this campaign?", "Delete"))) return;
    const { error } = await deleteRow("ad_campaigns", id);
    report(error, "Campaign deleted");
  }
  // Gives rows and cards the same campaign and handlers, so both views act alike. Opening and
  // closing is added separately, for rows only.
  const entry = (campaign: Campaign) => ({
    campaign,
    onPreview: () => preview(campaign),
    onToggleStatus: () => toggle(campaign),
    onEdit: () => edit(campaign),
    onDelete: () => remove(campaign),
  });

  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-80">
          <h2 className="kv-section-title">Advertising & Campaigns</h2>
          <p className="text-muted text-sm">
            Create sponsored promotions with custom creatives, dayparting timings, customer
            targeting, and interactive regional map geo-fencing.
          </p>
        </div>
        <button type="button" className="btn btn-primary" onClick={() => edit("new")}>
          ＋ New Campaign
        </button>
      </header>
      <AdSlotInventoryPanel />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <StatTile label="Active Campaigns" value={`${figures.active} / ${campaigns.length}`} />
        <StatTile label="Total Impressions" value={figures.impressions.toLocaleString()} />
        <StatTile label="Total Clicks" value={figures.clicks.toLocaleString()} />
        <StatTile label="Average CTR" value={`${figures.rate}%`} />
      </div>
      <div className="flex flex-wrap items-center gap-3">
        <input
          type="search"
          className="input min-w-0 flex-1 basis-60"
          aria-label="Search campaigns"
          placeholder="Search campaigns or location…"
          value={filter.search}
          onChange={({ target }) => setFilter({ ...filter, search: target.value })}
        />
        <SegmentedButtons
          label="Placement"
          options={PLACEMENTS}
          value={filter.placement}
          onChange={(placement) => setFilter({ ...filter, placement })}
        />
        <SegmentedButtons
          label="Status"
          options={STATUSES}
          value={filter.status}
          onChange={(status) => setFilter({ ...filter, status })}
        />
      </div>
      {isPending ? (
        <LoadingRows />
      ) : shown.length === 0 ? (
        <EmptyState
          icon="📢"
          title="No advertising campaigns found"
          hint={
            isFiltered(filter)
              ? "Try clearing your filters or search query."
              : "Create your first sponsored campaign with regional geo-targeting."
          }
          action={
            <button type="button" className="btn btn-primary" onClick={() => edit("new")}>
              ＋ Create Campaign
            </button>
          }
        />
      ) : viewMode === "list" ? (
        <div className="kv-list">
          {shown.map((campaign) => (
            <CampaignRow
              key={campaign.id}
              {...entry(campaign)}
              isOpen={rows.isExpanded(campaign.id)}
              onToggle={() => rows.toggleRow(campaign.id)}
            />
          ))}
        </div>
      ) : (
        <div className="grid gap-4 md:grid-cols-2">
          {shown.map((campaign) => (
            <CampaignCard key={campaign.id} {...entry(campaign)} />
          ))}
        </div>
      )}
      <AdCampaignEditor
        open={edited !== null}
        initial={edited === "new" ? null : edited}
        onClose={() => edit(null)}
        onSaved={refresh}
      />
      {previewed && <PlacementPreviewDialog campaign={previewed} onClose={() => preview(null)} />}
      {dialog}
    </div>
  );
}
