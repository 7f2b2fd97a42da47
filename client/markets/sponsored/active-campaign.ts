import { useQuery } from "@tanstack/react-query";
import type { Row } from "../../../backend/schema";
import { type GuestProvider, guestClient } from "../../core/backend/guest-client";

export type ShownCampaign = {
  id: string;
  title: string;
  description: string | null;
  image_url: string | null;
  target_url: string | null;
  cta_text: string | null;
  badge_text: string | null;
};

/** Where on a screen. */
export type AdPlacement = Row<"ad_campaigns">["placement"];

export type AdViewer = Pick<GuestProvider, "rpc">;

/** What runs at a place now; every time that it is fetched counts as seen once. */
export function useActiveCampaign(placement: AdPlacement, client: AdViewer, restaurantId?: string) {
  return useQuery({
    queryKey: ["active_ad", placement, client === guestClient ? "guest" : "staff"],
    staleTime: 60_000,
    queryFn: async () => {
      const campaign = (await running(client, placement, restaurantId)) ?? (await anyOf(placement));
      if (campaign) trackCampaign(client, campaign.id, "impression");
      return campaign;
    },
  });
}

/** Nobody waits for the counting, or hears of its failure. */
export function trackCampaign(client: AdViewer, id: string, event: "impression" | "click") {
  client.rpc("track_ad_event", { p_campaign_id: id, p_event: event }).then(
    () => undefined,
    () => undefined,
  );
}

async function running(client: AdViewer, placement: AdPlacement, restaurantId?: string) {
  try {
    const place = restaurantId ? { p_restaurant: restaurantId } : {};
    const { data } = await client.rpc("get_active_ads", { p_placement: placement, ...place });
    return data?.[0] as ShownCampaign | undefined;
  } catch {
    return undefined;
  }
}

/** A paid place is better filled out of hours than empty. Visitors read any campaign's texts, staff only their own. */
async function anyOf(placement: AdPlacement): Promise<ShownCampaign | null> {
  try {
    const { data } = await guestClient
      .from("ad_campaigns")
      .select("id, title, description, image_url, target_url, cta_text, badge_text")
      .eq("placement", placement)
      .eq("status", "active")
      .limit(1)
      .maybeSingle();
    return data;
  } catch {
    return null;
  }
}
