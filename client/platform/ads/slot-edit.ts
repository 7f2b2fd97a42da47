/*
 * Converts an ad slot between its saved row and the text fields of a form. `slotEdit` fills the
 * form, `rowOfSlot` turns it back into columns. A missing amount is `null` in the row and an empty
 * text in the form.
 */
import type { AdSlot } from "./queries";

/** What an operator types; the amounts in currency units. */
export type SlotEdit = {
  pricing: AdSlot["pricing_model"];
  price: string;
  minBid: string;
  days: string;
  active: boolean;
};

const major = (cents: number | null) => (cents === null ? "" : String(cents / 100));
/**
 * Rounding is needed because of binary fractions: "19.99" times 100 gives 1998.9999999999998,
 * which becomes 1999. Blank text means no price, not a price of 0.
 */
const minor = (amount: string) => (amount.trim() === "" ? null : Math.round(Number(amount) * 100));

export const slotEdit = (slot: AdSlot): SlotEdit => ({
  pricing: slot.pricing_model,
  price: major(slot.fixed_price_cents),
  minBid: major(slot.min_bid_cents),
  days: String(slot.slot_duration_days),
  active: slot.active,
});

/** Both prices are kept, whichever counts. */
export const rowOfSlot = (edit: SlotEdit) => ({
  pricing_model: edit.pricing,
  fixed_price_cents: minor(edit.price),
  min_bid_cents: minor(edit.minBid),
  slot_duration_days: Math.max(1, Number.parseInt(edit.days, 10) || 30),
  active: edit.active,
});
