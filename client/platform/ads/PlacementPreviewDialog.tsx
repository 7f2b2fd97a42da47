/*
 * Opens a dialog that describes a campaign's placement and renders the live slot for it. The
 * campaign supplies the texts, but the slot gets just the placement, the variant and the backend
 * client, so what it displays is not tied to this campaign. The page lookup is shared with the
 * campaign list, and its result decides whether a link to the real page is offered.
 */
import { supabase } from "../../core/backend/supabase";
import { Modal } from "../../core/ui/Modal";
import { SponsoredAdSlot } from "../../markets";
import { pageOf } from "./CampaignEntry";
import type { Campaign } from "./queries";

type Props = { campaign: Campaign; onClose: () => void };

/** Shows the place as its visitors see it now, which may be with another campaign. */
export function PlacementPreviewDialog({ campaign, onClose }: Props) {
  const page = pageOf(campaign);
  // A placement without a known page still gets a preview, drawn as a card. The caption and the
  // slot both use this value, so the variant named is the one rendered.
  const variant = page?.variant ?? "card";
  return (
    <Modal
      open
      onClose={onClose}
      wide
      title={`Ad Placement Preview: ${campaign.title}`}
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Close Preview
          </button>
          {page && (
            <a className="btn btn-primary" href={page.route} target="_blank" rel="noreferrer">
              Visit Live Route ({page.route}) ↗
            </a>
          )}
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        <div className="tone-info rounded-xl p-4 text-sm">
          <p>
            <b>{page?.pageName ?? campaign.placement}</b>{" "}
            <code className="chip">{campaign.placement}</code>
          </p>
          <p>{page?.locationDesc}</p>
          <p>
            Audience: {campaign.target_audience || "All users"} • Dates: {campaign.start_date} →{" "}
            {campaign.end_date}
            {campaign.radius_km !== null && (
              <>
                {" "}
                • Radius: {campaign.radius_km} km (
                <span translate="no">{campaign.location_name}</span>)
              </>
            )}
          </p>
        </div>
        <p className="font-semibold">Live Rendered Creative ({variant} variant):</p>
        <div className="rounded-xl border-2 border-line border-dashed p-4">
          <SponsoredAdSlot
            placement={campaign.placement}
            variant={variant}
            dismissible={false}
            client={supabase}
          />
        </div>
      </div>
    </Modal>
  );
}
