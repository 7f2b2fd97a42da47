/*
 * Lets the cashier choose which amount the number pad edits and fill in a tip or the cash received
 * with one tap. The components hold no state: the caller passes in the current texts and gets each
 * choice back through onPick. Tiles hand back a field, tips a text as it would be typed, and notes
 * a number.
 */
import { roundMoney } from "../../core/money";
import { quickTenders } from "./tender";

export type Field = "pay" | "tip" | "tendered";

type TilesProps = {
  texts: Record<Field, string>;
  field: Field;
  isCash: boolean;
  onPick: (field: Field) => void;
};

/** What the number pad edits. */
export function AmountTiles({ texts, field, isCash, onPick }: TilesProps) {
  const tiles: { id: Field; label: string }[] = [
    { id: "pay", label: "Pay amount" },
    { id: "tip", label: "Tip" },
  ];
  // Without cash there is no such tile, so the caller has to see to it that "tendered" isn't left
  // as the field being edited.
  if (isCash) tiles.push({ id: "tendered", label: "Tendered" });
  return (
    <div className="flex gap-2">
      {tiles.map(({ id, label }) => (
        <button
          key={id}
          type="button"
          className={`min-w-0 flex-1 rounded-xl border-2 p-2 text-left ${
            id === field ? "border-brand bg-brand-soft" : "border-line"
          }`}
          aria-pressed={id === field}
          onClick={() => onPick(id)}
        >
          <span className="block text-muted text-xs">{label}</span>
          <span className="block truncate font-bold text-xl">{texts[id] || "—"}</span>
        </button>
      ))}
    </div>
  );
}

type TipProps = {
  pay: number;
  percentages: readonly number[];
  /**
   * The text of the tip field, not a number: a button is marked by comparing texts, and the empty
   * text marks "None".
   */
  tip: string;
  currency: string;
  onPick: (tip: string) => void;
  money: (amount: number) => string;
};

export function TipRow({ pay, percentages, tip, currency, onPick, money }: TipProps) {
  // With 80 to pay, 10% gives the text "8" and a label with the formatted 8. When the pay amount
  // changes, the choices are worked out anew but the tip text isn't touched here, so a tip picked
  // earlier may match no button any more.
  const choices = percentages.map((percentage) => {
    // Rounded in the venue's currency before it becomes text, so what lands in the tip field is an
    // amount that can be paid.
    const amount = roundMoney((pay * percentage) / 100, currency);
    return { text: String(amount), label: `${percentage}% (${money(amount)})` };
  });
  return (
    <div className="kv-pill-rail kv-pill-rail-md-wrap items-center">
      <span className="text-muted text-sm">Tip:</span>
      {[{ text: "", label: "None" }, ...choices].map(({ text, label }) => (
        <button
          key={label}
          type="button"
          className={`btn btn-sm px-2 ${text === tip ? "btn-primary" : ""}`}
          aria-pressed={text === tip}
          onClick={() => onPick(text)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}

type NotesProps = {
  charge: number;
  currency: string;
  onPick: (amount: number) => void;
  money: (amount: number) => string;
};

/** What guests are likely to hand over. */
export const CashNotes = ({ charge, currency, onPick, money }: NotesProps) => (
  <div className="kv-pill-rail kv-pill-rail-md-wrap">
    {quickTenders(charge, currency).map((amount) => (
      <button key={amount} type="button" className="btn btn-sm" onClick={() => onPick(amount)}>
        {amount === charge ? "Exact" : money(amount)}
      </button>
    ))}
  </div>
);
