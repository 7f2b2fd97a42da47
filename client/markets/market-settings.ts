import { useQuery } from "@tanstack/react-query";
import { supabase } from "../core/backend/supabase";

/** The platform's fees, or nothing where it has set none. Only signed-in people read them. */
export const useMarketSettings = () =>
  useQuery({
    queryKey: ["marketplace_settings"],
    queryFn: async () => {
      const rows = supabase.from("marketplace_settings").select("*").eq("id", "default");
      const { data } = await rows.maybeSingle().throwOnError();
      return data;
    },
  });
