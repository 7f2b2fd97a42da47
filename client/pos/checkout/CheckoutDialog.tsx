import { useState } from "react";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import { formatMoney, roundMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import type { Restaurant } from "../../core/session/app-context";
import { NumberPad } from "../../core/ui/NumberPad";
import { IncomingMoneyStrip } from "../incoming-money/IncomingMoneyStrip";
import { LiveTransactions } from "./LiveTransactions";
import { LiveUpiPaymentDialog } from "./LiveUpiPaymentDialog";
import type { LiveUpiSession } from "./live-collection";
import { MethodPanel } from "./MethodPanel";
import { closeZeroBalanceOrder, type PaymentResult, payOrder, startUpiCollection } from "./queries";
import { SplitBill } from "./SplitBill";
import {
  quickTenders,
  readTender,
  referenceProblem,
  TENDER_METHODS,
  type TenderMethod,
  tipSuggestions,
} from "./tender";

export type CheckoutOrder = {
  id: string;
  order_no: number;
  total: number;
  loyalty_points_used: number;
  loyalty_discount: number;
};
type Props = {
  order: CheckoutOrder;
  /** The balance as the till knows it. */
  due: number;
  restaurant: Restaurant;
  onOrderUpdated: () => void;
  onDone: (result: PaymentResult) => void;
};
type Field = "pay" | "tip" | "tendered";

/** Takes one tender for an order. Stands inside the till's modal and starts afresh whenever that opens. */
export function CheckoutDialog({ order, due, restaurant, onOrderUpdated, onDone }: Props) {
  const [method, setMethod] = useState<TenderMethod>("cash");
  const [typedPay, setTypedPay] = useState({ due, text: String(due) });
  const [tipText, setTipText] = useState("");
  const [tenderedText, setTenderedText] = useState("");
  const [field, setField] = useState<Field>("tendered");
  const [reference, setReference] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState("");
  const [session, setSession] = useState<LiveUpiSession | null>(null);
  // Kept after a failure: its answer may have been lost on the way, with the money taken.
  const [key, setKey] = useState(newId);

  const isDemo = isDemoEnvironment() && restaurant.is_demo;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // A new balance makes what was typed for the old one void.
  const payText = typedPay.due === due ? typedPay.text : String(due);
  const setPayText = (text: string) => setTypedPay({ due, text });
  const texts: Record<Field, string> = { pay: payText, tip: tipText, tendered: tenderedText };
  const setText = { pay: setPayText, tip: setTipText, tendered: setTenderedText };
  const tender = readTender({ method, due, ...texts });
  const chargeText = money(tender.charge);

  function chooseMethod(chosen: TenderMethod) {
    setMethod(chosen);
    setField(chosen === "cash" ? "tendered" : "pay");
    setError("");
  }

  async function charge() {
    const problem = referenceProblem(method, reference, isDemo);
    setError(problem);
    if (problem) return;

    setIsBusy(true);
    if (method === "upi") {
      const started = await startUpiCollection(order.id, tender.pay, tender.tip);
      setIsBusy(false);
      if (started.error !== undefined) setError(started.error);
      else setSession(started.reply);
      return;
    }
    const paid = await payOrder({
      orderId: order.id,
      method,
      amount: tender.pay,
      tip: tender.tip,
      tendered: method === "cash" ? tender.tendered : null,
      reference,
      key,
    });
    setIsBusy(false);
    if (paid.error !== undefined) return setError(paid.error);
    setKey(newId());
    const { duplicate, closed, ...first } = paid.reply;
    if (duplicate && !closed && (first.method !== method || first.amount !== tender.pay)) {
      // The cashier changed the tender after an attempt that seemed to have failed.
      onOrderUpdated();
      return setError(
        `The attempt before this one went through: ${money(first.amount ?? 0)} by ${first.method}. Look at the balance, then charge what is left.`,
      );
    }
    finish(paid.reply);
  }

  async function settle() {
    setIsBusy(true);
    setError("");
    const settled = await closeZeroBalanceOrder(order.id);
    setIsBusy(false);
    if (settled.error !== undefined) setError(settled.error);
    else finish(settled.reply);
  }

  const finish = ({ closed, change, balance }: Partial<PaymentResult>) =>
    onDone({ closed: Boolean(closed), change: change ?? 0, balance: balance ?? 0 });

  const isPayable = due > 0.001;
  return (
    <div className="flex flex-col gap-4 md:grid md:grid-cols-[minmax(0,1fr)_16rem] md:gap-5">
      <div className="flex min-w-0 flex-col gap-4">
        <header>
          <p className="text-muted text-sm">Balance due · Order #{order.order_no}</p>
          <p className="font-bold text-4xl">{money(due)}</p>
          {order.loyalty_points_used > 0 && (
            <span className="chip tone-loyalty mt-1">
              ⭐ {order.loyalty_points_used} pts applied (−{money(order.loyalty_discount)})
            </span>
          )}
        </header>

        <IncomingMoneyStrip restaurant={restaurant} />
        <LiveTransactions
          orderId={order.id}
          reference={reference}
          money={money}
          onError={setError}
          onChange={onOrderUpdated}
          onConfirmed={finish}
        />

        {isPayable && (
          <>
            <SplitBill due={due} pay={payText} onPick={setPayText} money={money} />
            {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
            <div role="group" aria-label="Payment method" className="grid grid-cols-4 gap-2">
              {TENDER_METHODS.map(({ id, label, icon }) => (
                <button
                  key={id}
                  type="button"
                  className={`btn h-auto flex-col gap-0 px-1 py-2 ${id === method ? "btn-primary" : ""}`}
                  aria-pressed={id === method}
                  onClick={() => chooseMethod(id)}
                >
                  <span className="text-2xl" aria-hidden="true">
                    {icon}
                  </span>
                  {label}
                </button>
              ))}
            </div>

            <AmountTiles texts={texts} field={field} isCash={method === "cash"} onPick={setField} />
            <TipRow
              pay={tender.pay}
              percentages={tipSuggestions(restaurant.settings)}
              tip={tipText}
              onPick={setTipText}
              money={money}
            />
            {method === "cash" && (
              <div className="flex flex-wrap gap-2">
                {quickTenders(tender.charge).map((amount) => (
                  <button
                    key={amount}
                    type="button"
                    className="btn btn-sm"
                    onClick={() => {
                      setTenderedText(String(amount));
                      setField("tendered");
                    }}
                  >
                    {amount === tender.charge ? "Exact" : money(amount)}
                  </button>
                ))}
              </div>
            )}
            <MethodPanel
              method={method}
              restaurant={restaurant}
              isDemo={isDemo}
              orderNo={order.order_no}
              charge={tender.charge}
              money={money}
            />
            {(method === "card" || method === "magicpin") && (
              <input
                className="input"
                aria-label="Payment reference"
                placeholder={referenceHint(method, isDemo)}
                value={reference}
                onChange={(event) => setReference(event.target.value)}
              />
            )}
            {method === "cash" &&
              (tender.change >= 0 ? (
                <output className="tone-success rounded-xl p-3 font-bold text-lg">
                  Change due: {money(tender.change)}
                </output>
              ) : (
                <output className="tone-danger rounded-xl p-3 font-bold text-lg">
                  Short by {money(-tender.change)}
                </output>
              ))}
            {tender.leftOpen > 0 && (
              <p className="text-muted text-sm">
                Partial payment — {money(tender.leftOpen)} will remain open on the bill.
              </p>
            )}
            {tender.isTooMuch && (
              <p className="text-danger text-sm">Amount exceeds the balance due.</p>
            )}
          </>
        )}
        {error && (
          <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
            {error}
          </p>
        )}
      </div>

      {isPayable ? (
        // On a phone the button stays in reach while the rest scrolls.
        <div className="contents md:flex md:flex-col md:gap-3">
          <NumberPad value={texts[field]} onChange={setText[field]} />
          <div className="kv-action-bar border-line bg-surface max-md:sticky max-md:-bottom-4 max-md:z-10 max-md:-mx-5 max-md:-mb-4 max-md:border-t max-md:px-5 max-md:pt-3 max-md:pb-4">
            <button
              type="button"
              className="btn btn-success btn-op w-full"
              disabled={!tender.canCharge || isBusy}
              aria-busy={isBusy}
              onClick={charge}
            >
              {isBusy ? "Processing…" : `Charge ${chargeText}`}
            </button>
          </div>
        </div>
      ) : (
        <SettlePanel order={order} isBusy={isBusy} onSettle={settle} money={money} />
      )}

      {session && (
        <LiveUpiPaymentDialog
          key={session.transaction_id}
          session={session}
          order={order}
          restaurant={restaurant}
          onClose={() => setSession(null)}
          onOrderUpdated={onOrderUpdated}
          onConfirmedDone={(result) => {
            setSession(null);
            onDone(result);
          }}
        />
      )}
    </div>
  );
}

function referenceHint(method: TenderMethod, isDemo: boolean) {
  if (method === "magicpin") return "Magicpin Txn ID / Approval Ref *";
  if (isDemo) return "Card approval code (optional in Demo)";
  return "EDC Slip Approval Code / RRN (required) *";
}

type Money = (amount: number) => string;

type TilesProps = {
  texts: Record<Field, string>;
  field: Field;
  isCash: boolean;
  onPick: (field: Field) => void;
};

function AmountTiles({ texts, field, isCash, onPick }: TilesProps) {
  const tiles: { id: Field; label: string }[] = [
    { id: "pay", label: "Pay amount" },
    { id: "tip", label: "Tip" },
  ];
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
  percentages: number[];
  tip: string;
  onPick: (tip: string) => void;
  money: Money;
};

function TipRow({ pay, percentages, tip, onPick, money }: TipProps) {
  const choices = percentages.map((percentage) => {
    const amount = roundMoney((pay * percentage) / 100);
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

type SettleProps = { order: CheckoutOrder; isBusy: boolean; onSettle: () => void; money: Money };

function SettlePanel({ order, isBusy, onSettle, money }: SettleProps) {
  const { loyalty_points_used: points, loyalty_discount: discount } = order;
  return (
    <section className="card flex flex-col gap-3 p-4 text-center">
      <span className="text-4xl" aria-hidden="true">
        🎉
      </span>
      <h3 className="font-bold text-lg">
        {points > 0 ? "Bill Fully Paid by Loyalty Points!" : "Nothing left to pay"}
      </h3>
      <p className="text-muted text-sm">
        Balance due is {money(0)}. No additional cash or card tender required.
      </p>
      <dl className="grid grid-cols-[1fr_auto] gap-2 text-left text-sm [&_dd]:text-right">
        <dt>Original Order Total:</dt>
        <dd>{money(order.total + discount)}</dd>
        {points > 0 && (
          <>
            <dt>Loyalty Points Discount:</dt>
            <dd>
              −{money(discount)} ({points} pts)
            </dd>
          </>
        )}
        <dt className="font-bold">Amount to Pay:</dt>
        <dd className="font-bold">{money(0)}</dd>
      </dl>
      <button
        type="button"
        className="btn btn-success btn-op w-full"
        disabled={isBusy}
        aria-busy={isBusy}
        onClick={onSettle}
      >
        {isBusy ? "Settling order…" : "✓ Settle & Complete Order"}
      </button>
    </section>
  );
}
