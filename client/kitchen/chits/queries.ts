import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import type { Row } from "../../../backend/schema";
import { followTables } from "../../core/backend/follow-tables";
import { refreshSoon } from "../../core/backend/refresh-soon";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import type { PrinterRecord } from "../../printing";
import type { Chit } from "./chit-document";

export type ChitState = Row<"kitchen_chits">["state"];
export type OpenChit = {
  id: string;
  kind: Chit["kind"];
  state: ChitState;
  station: string;
  order_no: number;
  place: string;
  waits_seconds: number;
  printer_id: string;
  printer: PrinterRecord & { hardware_id?: string | null };
  /** Something at the station could print it. */
  has_printer: boolean;
};

/** Tickets on their way to the stations' printers, or stuck there. */
export function useOpenChits(restaurantId: string | undefined) {
  const { data = [] } = useQuery({
    queryKey: ["kitchen_chits", restaurantId],
    enabled: Boolean(restaurantId),
    // One that waits for a till shows itself after a few seconds, without any change that would tell of it.
    refetchInterval: ({ state }) => (state.data?.length ? 4_000 : 15_000),
    refetchIntervalInBackground: true,
    queryFn: async () => {
      const args = { p_restaurant: restaurantId as string, p_with_corrections: true };
      const { data } = await supabase.rpc("open_kitchen_chits", args).throwOnError();
      return data as unknown as OpenChit[];
    },
  });
  return data;
}

export function useChitChanges(restaurantId: string | undefined) {
  const cache = useQueryClient();
  useEffect(() => {
    if (!restaurantId) return;
    return followTables(
      `kitchen-chits-${restaurantId}`,
      ["kitchen_chits"],
      `restaurant_id=eq.${restaurantId}`,
      () => refreshSoon(cache, ["kitchen_chits", restaurantId]),
    );
  }, [restaurantId, cache]);
}

export async function claimChit(printerId: string): Promise<Chit | null> {
  const args = { p_printer: printerId, p_with_corrections: true };
  const { data } = await supabase.rpc("claim_kitchen_chit", args);
  return data as Chit | null;
}

/** Said until it is heard: a printed ticket that nobody knows of would be taken for a lost one. */
export async function reportChit({ id, attempt }: Chit, state: ChitState) {
  const word = { p_chit: id, p_attempt: attempt, p_state: state };
  for (const pause of [500, 2000, 5000, 0]) {
    const { error } = await supabase.rpc("report_kitchen_chit", word);
    if (!error) return;
    if (pause) await new Promise((resolve) => setTimeout(resolve, pause));
  }
}

/** The printer was replaced by another one with the same address. */
export const rememberDevice = (hardwareId: string, mac_address: string) =>
  changeRow(
    "network_hardware",
    hardwareId,
    { mac_address },
    { refusal: "Only who may change the settings can tell which printer is yours" },
  );

export const settleChits = (restaurantId: string, chits: OpenChit[], printAgain: boolean) =>
  supabase.rpc("settle_kitchen_chits", {
    p_restaurant: restaurantId,
    p_chits: chits.map(({ id }) => id),
    p_print_again: printAgain,
  });
