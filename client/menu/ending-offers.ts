import { supabase } from "../core/backend/supabase";
import { showToast } from "../core/toast";

type Covered = { restaurantId: string; category?: string; dish?: string };

/** The question before a deletion, with the offers that were for nothing else. Null, once it has said why, when they can't be read. */
export async function withEndingOffers(
  question: string,
  { restaurantId, category, dish }: Covered,
) {
  const offers = supabase.from("happy_hours").select("name").eq("restaurant_id", restaurantId);
  const { data, error } = await (category
    ? offers.eq("category_id", category)
    : offers.eq("applies_to", "items").filter("item_ids", "eq", `{${dish}}`)
  ).order("name");
  if (error) {
    showToast(error.message, "err");
    return null;
  }
  if (data.length === 0) return question;
  return `${question} These offers end with it: ${data.map(({ name }) => name).join(", ")}.`;
}
