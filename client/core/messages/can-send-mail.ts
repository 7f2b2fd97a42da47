import { useQuery } from "@tanstack/react-query";
import { supabase } from "../backend/supabase";
import { sectionOf } from "../plain-object";

/** Whether there is a mail server for what this restaurant sends; undefined while it's asked. */
export function useCanSendMail({ id, settings }: { id: string; settings: unknown }) {
  const { data } = useQuery({
    queryKey: ["mail", "can-send", id, sectionOf(settings, "smtp")],
    queryFn: async () =>
      (await supabase.rpc("can_send_mail", { p_restaurant: id }).throwOnError()).data,
  });
  return data;
}
