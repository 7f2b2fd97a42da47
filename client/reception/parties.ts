/*
 * Holds the door register's row types and the small rules on them: how a party is named, what a
 * valid entry is and how long it has waited.
 */
import type { Database } from "../../backend/schema";

export type DoorEntry = Database["public"]["Tables"]["entry_register"]["Row"];
export type Party = Pick<DoorEntry, "id" | "guest_name" | "party_size">;
type NewParty = Omit<Party, "id">;

/** "Maya +3": the name stands for the first of four. */
export const partyLabel = ({ guest_name, party_size }: NewParty) =>
  party_size > 1 ? `${guest_name} +${party_size - 1}` : guest_name;

export function validateDoorEntry({ guest_name, party_size }: NewParty): string | undefined {
  if (!guest_name.trim()) return "Name is required";
  // Number.isInteger also turns away NaN, which a cleared number field can produce.
  if (!Number.isInteger(party_size) || party_size < 1 || party_size > 200) {
    return "Party size must be between 1 and 200";
  }
}

/**
 * Rounds down, so 119 seconds give 1; a created_at ahead of this clock gives 0.
 */
export const minutesWaiting = ({ created_at }: { created_at: string }, now = Date.now()) =>
  Math.max(0, Math.floor((now - Date.parse(created_at)) / 60_000));
