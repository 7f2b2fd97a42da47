import { addRow } from "../core/backend/write";

type Lists = "waitlist" | "entry_register" | "reservations";

/**
 * Writes a party down once, however often its form is sent: when an answer was lost on its way, the second try finds
 * the row with this id.
 */
export async function addParty<List extends Lists>(
  list: List,
  row: Parameters<typeof addRow<List>>[1] & { id: string },
): ReturnType<typeof addRow<List>> {
  const answer = await addRow(list, row);
  const isThere = answer.error && "code" in answer.error && answer.error.code === "23505";
  return isThere ? { data: [{ id: row.id }], error: null, status: 200 } : answer;
}
