import { roundMoney } from "../money";

/**
 * What guests are likely to hand over for a sum. Money comes in steps of 1, 2 and 5 everywhere, so the sum itself tells
 * which notes fit it; `steps` are those of a currency that people know better.
 */
export function likelyCash(amount: number, steps = stepsFor(amount)): number[] {
  // As a binary fraction 0.3 is a little more than six times 0.05. A cent more than a note needs the next one.
  const notesOf = (step: number) => Math.ceil(amount / step - 1e-9);
  const roundedUp = steps.map((step) => roundMoney(notesOf(step) * step));
  return [...new Set([amount, ...roundedUp])].sort((a, b) => a - b).slice(0, 4);
}

function stepsFor(amount: number): number[] {
  if (amount <= 0) return [];
  const unit = 10 ** Math.floor(Math.log10(amount));
  const singleNotes = [unit * 2, unit * 5, unit * 10].filter((note) => note >= amount);
  return [unit / 2, unit, ...singleNotes];
}
