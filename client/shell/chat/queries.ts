/*
 * Reads channels and messages from Supabase and sends new messages through a database function.
 * The message list is polled, and a successful send refreshes that channel's list at once by
 * invalidating the same query key.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { showToast } from "../../core/toast";

export function useChatChannels(restaurantId: string) {
  return useQuery({
    queryKey: ["chat_channels", restaurantId],
    queryFn: async () => {
      const channels = supabase.from("chat_channels").select("*").eq("restaurant_id", restaurantId);
      // Without throwOnError a failed request would resolve with null data, and the query would
      // not count as failed.
      return (await channels.order("created_at").throwOnError()).data;
    },
  });
}
export type ChatChannel = NonNullable<ReturnType<typeof useChatChannels>["data"]>[number];

/** The latest hundred, the newest last. */
export function useChatMessages(channelId: string | undefined) {
  return useQuery({
    queryKey: ["chat_messages", channelId],
    enabled: Boolean(channelId),
    // "Kitchen rush" is of use now, and while somebody reads.
    refetchInterval: 4000,
    queryFn: async () => {
      const messages = supabase
        .from("chat_messages")
        .select("*")
        .eq("channel_id", channelId as string);
      // Sorting downwards before the limit picks the newest hundred; sorting upwards would pick
      // the oldest. The reverse then restores reading order.
      const newest = messages.order("created_at", { ascending: false }).limit(100);
      return (await newest.throwOnError()).data.reverse();
    },
  });
}

export function useSendMessage() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: async (message: { p_channel_id: string; p_content: string }) => {
      await supabase.rpc("send_chat_message", message).throwOnError();
    },
    onError: ({ message }) => showToast(message, "err"),
    // Returning the promise keeps the mutation pending until the refetch settles, so the chat's
    // send buttons stay disabled until then.
    onSuccess: (_, { p_channel_id }) =>
      cache.invalidateQueries({ queryKey: ["chat_messages", p_channel_id] }),
  });
}
