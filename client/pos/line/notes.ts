/**
 * Holds the preset wordings for item notes and void reasons, and joins a preset onto a note.
 */
export const QUICK_ITEM_NOTES = [
  "No onion",
  "Extra spicy",
  "Less salt",
  "Well done",
  "Medium rare",
  "No ice",
  "Allergy!",
] as const;

export const VOID_REASONS = [
  "Customer changed mind",
  "Wrong item entered",
  "Kitchen error",
  "Out of stock",
  "Other",
] as const;

export function addQuickNote(note: string, quickNote: string): string {
  // Compares by substring, so "No ice" is not added to "No ice please".
  if (note.includes(quickNote)) return note;
  return note ? `${note}, ${quickNote}` : quickNote;
}
