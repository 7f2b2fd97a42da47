import { supabase } from "../../core/backend/supabase";
import { useApp } from "../../core/session/app-context";
import { AD_PLACEMENTS } from "./places";
import { SponsoredPlace } from "./SponsoredPlace";

type Props = { placement: "pos_sidebar" | "pos_footer" | "staff_announcements" };

/** A sponsor among the staff's work, where it never stands in the way. */
export function StaffAd({ placement }: Props) {
  const { restaurant } = useApp();
  return (
    <SponsoredPlace
      placement={placement}
      variant={AD_PLACEMENTS[placement].variant}
      client={supabase}
      restaurantId={restaurant?.id}
    />
  );
}
