/*
 * Reads a restaurant's devices every five seconds and offers the writes made on one of them.
 * Approving and revoking call database functions, while deleting and changing the role write to
 * the devices table and share one refusal text.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../../core/backend/supabase";
import { changeRow, deleteRow } from "../../../core/backend/write";
import { type Device, listDevices } from "../../../core/terminal/devices";

/** Read again and again: somebody stands at a tablet and waits for its approval. */
export function useTerminals(restaurantId: string) {
  const { data: terminals = [], ...query } = useQuery({
    queryKey: ["devices", restaurantId],
    refetchInterval: 5000,
    queryFn: () => listDevices(restaurantId),
  });
  return { ...query, terminals };
}

/**
 * A code with text goes out trimmed and in capitals, so " ab12cd " becomes "AB12CD"; a missing or
 * empty one leaves p_code out of the call.
 */
export const approveDevice = (id: string, code?: string) =>
  supabase.rpc("approve_device", {
    p_device_id: id,
    ...(code ? { p_code: code.trim().toUpperCase() } : {}),
  });

export const revokeDevice = (id: string) => supabase.rpc("revoke_device", { p_device_id: id });

const REFUSAL = "you may not change this terminal, or it is gone";

export const deleteDevice = (id: string) => deleteRow("devices", id, REFUSAL);

export const assignScreenRole = (id: string, role: Device["role"]) =>
  changeRow("devices", id, { role }, { refusal: REFUSAL });
