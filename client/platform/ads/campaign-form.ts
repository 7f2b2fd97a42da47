/*
 * Converts between a stored campaign and the values of its editor, and holds the choices the
 * editor offers. formOf fills every field, from the campaign or from defaults, so the editor has
 * no null to deal with except where the stored type allows it; rowOf goes back, trimming text and
 * turning blanks into null or a default. The two must stay in step: a field added to one but not
 * the other is lost or reset when an existing campaign is edited.
 */
import { addDaysToDateKey } from "../../core/venue-time";
import type { Geofence } from "../../markets";
import type { Campaign, NewCampaign } from "./queries";

export const AD_PLACEMENT_OPTIONS = {
  guest_footer: "📱 Guest Menu Footer (Digital QR Menu)",
  guest_bill: "🧾 Guest Bill Receipt (Post-Payment)",
  marketplace: "🏪 Global Marketplace (Supplier Deals)",
  staff_announcements: "📋 Staff Noticeboard & Lounge",
  pos_footer: "💻 POS Floor Status Bar (Discreet Non-blocking)",
  pos_sidebar: "💻 POS Order Ticket Sidebar (Supply Offers)",
};

export const AD_AUDIENCES = {
  all: "👥 All Users & Diners",
  guests: "🍽️ Diners & Takeaway/Delivery Guests",
  staff: "👨‍🍳 Restaurant Staff & Operators",
  loyalty_members: "⭐ Registered Loyalty Members",
};

/**
 * An end before its start, such as 22:00 to 04:00, means the hours run past midnight. The end
 * minute is included: "23:59" is stored as 23:59:59, which covers the whole day.
 */
export const AD_DAYPART_PRESETS = [
  { label: "All Day (24h)", start: "00:00", end: "23:59" },
  { label: "Lunch (11am–3pm)", start: "11:00", end: "15:00" },
  { label: "Dinner (6pm–11pm)", start: "18:00", end: "23:00" },
  { label: "Late Night (10pm–4am)", start: "22:00", end: "04:00" },
] as const;

/**
 * Listed from Monday for display, while the stored numbers count from Sunday as 0.
 */
export const AD_WEEKDAYS = [
  { day: 1, label: "Mon" },
  { day: 2, label: "Tue" },
  { day: 3, label: "Wed" },
  { day: 4, label: "Thu" },
  { day: 5, label: "Fri" },
  { day: 6, label: "Sat" },
  { day: 0, label: "Sun" },
] as const;

/**
 * Also stands in for an empty choice: rowOf saves all seven days when none is ticked.
 */
const ALL_DAYS = [0, 1, 2, 3, 4, 5, 6];
export const DAY_SHORTCUTS = [
  { label: "All Days", days: ALL_DAYS },
  { label: "Weekdays", days: [1, 2, 3, 4, 5] },
  { label: "Weekends", days: [0, 6] },
] as const;

export type CampaignForm = {
  title: string;
  description: string;
  image: string;
  link: string;
  button: string;
  badge: string;
  placement: Campaign["placement"];
  audience: Campaign["target_audience"];
  startDate: string;
  endDate: string;
  startTime: string;
  endTime: string;
  days: readonly number[];
  isGeofenced: boolean;
  geofence: Geofence;
};

/** What the editor opens with. */
export function formOf(campaign: Campaign | null, today = new Date()): CampaignForm {
  // The day is taken in UTC, so 22:00 UTC on 15 January gives "2026-01-15" wherever the browser
  // is.
  const start = today.toISOString().slice(0, 10);
  return {
    title: campaign?.title ?? "",
    description: campaign?.description ?? "",
    image: campaign?.image_url ?? "",
    link: campaign?.target_url ?? "",
    button: campaign?.cta_text ?? "Learn More",
    badge: campaign?.badge_text ?? "Sponsored",
    placement: campaign?.placement ?? "guest_footer",
    audience: campaign?.target_audience ?? "all",
    startDate: campaign?.start_date ?? start,
    endDate: campaign?.end_date ?? addDaysToDateKey(start, 30),
    startTime: campaign?.start_time?.slice(0, 5) ?? "00:00",
    endTime: campaign?.end_time?.slice(0, 5) ?? "23:59",
    days: campaign?.active_days ?? ALL_DAYS,
    isGeofenced: Boolean(campaign?.radius_km),
    geofence: {
      lat: campaign?.lat ?? 19.076,
      lng: campaign?.lng ?? 72.8777,
      radiusKm: campaign?.radius_km ?? 25,
      locationName: campaign?.location_name ?? "Mumbai Region",
    },
  };
}

/** Leaves out what a sale has settled, so an edit keeps it. */
export function rowOf(form: CampaignForm, status: Campaign["status"] = "active"): NewCampaign {
  // A blank name is stored as null, with "geofenced" as the region. "Mumbai Region" would be
  // stored in both fields.
  const area = form.geofence.locationName.trim();
  return {
    title: form.title.trim(),
    image_url: form.image.trim(),
    description: form.description.trim() || null,
    target_url: form.link.trim() || null,
    cta_text: form.button.trim() || "Learn More",
    badge_text: form.badge.trim() || "Sponsored",
    placement: form.placement,
    target_audience: form.audience,
    start_date: form.startDate,
    end_date: form.endDate,
    start_time: `${form.startTime}:00`,
    // The last minute runs to its end.
    end_time: `${form.endTime}:59`,
    active_days: form.days.length > 0 ? [...form.days] : ALL_DAYS,
    ...(form.isGeofenced
      ? {
          lat: form.geofence.lat,
          lng: form.geofence.lng,
          radius_km: form.geofence.radiusKm,
          location_name: area || null,
          geo_region: area || "geofenced",
        }
      : { lat: null, lng: null, radius_km: null, location_name: null, geo_region: "all" }),
    status,
  };
}
