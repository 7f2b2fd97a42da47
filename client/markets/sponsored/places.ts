/*
 * Describes each placement once: the route where it is found, the words for it, and the variant
 * its slot is drawn in. StaffAd looks its variant up here and passes it on to the slot. The "as
 * const" matters for that, since a variant widened to string would no longer fit AdVariant.
 */
import type { Row } from "../../../backend/schema";

/** The surfaces that can show a campaign, and how the slot looks there. */
export const AD_PLACEMENTS = {
  marketplace: {
    route: "/marketplace",
    pageName: "Marketplace Deals",
    locationDesc: "Featured supplier deal banner on top of Marketplace directory (/marketplace)",
    variant: "card",
  },
  pos_sidebar: {
    route: "/pos",
    pageName: "POS Order Pad",
    locationDesc: "Right-hand order ticket sidebar on POS order pad (/pos)",
    variant: "sidebar",
  },
  pos_footer: {
    route: "/floor",
    pageName: "Floor Plan Status Bar",
    locationDesc: "Discreet bottom status bar under dining room tables layout (/floor)",
    variant: "footer_bar",
  },
  guest_footer: {
    route: "/t/demo-table-1",
    pageName: "Guest QR Menu Footer",
    locationDesc: "Bottom banner on mobile guest ordering menu (/t/demo-table-1)",
    variant: "card",
  },
  guest_bill: {
    route: "/t/demo-table-1",
    pageName: "Guest Bill & Receipt",
    locationDesc:
      "Diner perk card on Bill review screen & digital payment receipt (/t/demo-table-1)",
    variant: "bill_receipt",
  },
  staff_announcements: {
    route: "/team",
    pageName: "Staff Noticeboard",
    locationDesc: "Hospitality bulletin header inside Shift Handovers tab (/team)",
    variant: "announcement",
  },
} as const;

/**
 * Follows the keys of the table above. The type of the same name in active-campaign.ts follows the
 * database column instead, so a placement that StaffAd uses has to exist in both.
 */
export type AdPlacement = keyof typeof AD_PLACEMENTS;

/** For a value that has no row here, screens show the value itself. */
export const AD_PLACEMENT_LABELS: Record<Row<"ad_campaigns">["placement"], string> = {
  guest_footer: "Guest menu footer",
  guest_bill: "Guest bill / receipt",
  marketplace: "Marketplace banner",
  pos_footer: "POS footer strip",
  pos_sidebar: "POS sidebar",
  staff_announcements: "Staff announcements",
};
