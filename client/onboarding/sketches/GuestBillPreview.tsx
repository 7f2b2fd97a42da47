/*
 * Shows what a guest's bill would look like under the current answers, with one sample dish.
 * sampleBill works out the amounts, and this component only formats and words them, so it holds no
 * tax arithmetic of its own.
 */
import { formatMoney } from "../../core/money";
import { SketchCard } from "./SketchCard";
import { sampleBill } from "./sample-bill";

type Props = {
  venueName: string;
  currency: string;
  locale: string;
  taxRate: string;
  priceIncludesTax: boolean;
  acceptCash: boolean;
  acceptUpi: boolean;
  acceptCard: boolean;
};

export function GuestBillPreview(props: Props) {
  const { venueName, currency, locale, taxRate, priceIncludesTax } = props;
  // The rate printed on the tax line is the one sampleBill returns, not the typed text, so it
  // comes from the same result as the amounts.
  const { price, rate, net, tax, total } = sampleBill(currency, taxRate, priceIncludesTax);
  const money = (amount: number) => formatMoney(amount, currency, locale);
  // One row with its amount to the right; the total has its own markup because it is set larger.
  const line = (text: string, amount: number) => (
    <p className="flex justify-between gap-3">
      <span>{text}</span>
      <span>{money(amount)}</span>
    </p>
  );
  // A declined method leaves false, which the filter removes. With none accepted the row below is
  // empty.
  const methods = [
    props.acceptCash && "💵 Cash",
    props.acceptUpi && "📲 UPI QR",
    props.acceptCard && "💳 Card",
  ].filter(Boolean);
  // Whether prices include tax changes the wording too: "Net before tax" and "included", or
  // "Subtotal" and "added".
  return (
    <SketchCard title="🧾 Live Guest Bill Preview" chip={currency.toUpperCase()}>
      <div className="mx-auto grid w-full max-w-72 gap-1.5 rounded-lg border border-slate-200 bg-white p-4 font-mono text-slate-900 text-sm shadow">
        <p className="text-center font-bold text-base">{venueName.trim() || "Your Restaurant"}</p>
        <p className="text-center text-slate-600">Sample Table #T1</p>
        <hr className="border-slate-400 border-dashed" />
        {line("1× Signature Dish", price)}
        <hr className="border-slate-400 border-dashed" />
        {line(priceIncludesTax ? "Net before tax" : "Subtotal", net)}
        {line(`Tax (${rate}% ${priceIncludesTax ? "included" : "added"})`, tax)}
        <hr className="border-slate-900" />
        <p className="flex justify-between gap-3 font-bold text-base">
          <span>GUEST PAYS</span>
          <span className="text-green-700">{money(total)}</span>
        </p>
      </div>
      <p className="flex flex-wrap justify-center gap-2">
        {methods.map((method) => (
          <span key={String(method)} className="chip">
            {method}
          </span>
        ))}
      </p>
    </SketchCard>
  );
}
