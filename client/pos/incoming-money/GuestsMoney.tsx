/*
 * Lists the payments that guests are waiting to have taken and the money owed back to them, with
 * buttons to settle each one. Two hooks supply the lists. A click runs its step through one shared
 * helper, which marks the row busy, waits for the step, announces the changed records and then
 * frees the row. Giving money back, or deciding that none is due, asks for confirmation first. The
 * one-line bar reads the same two hooks but settles nothing itself: a click on it just calls the
 * handler it was given.
 */
import { type ReactNode, useState } from "react";
import { formatMoney } from "../../core/money";
import { isDirectOnlineOrder } from "../../core/orders/order-channels";
import { refundByGateway } from "../../core/payments/refund-by-gateway";
import { isPlainObject } from "../../core/plain-object";
import { useRecordsChanged } from "../../core/records/changes";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { runWithToast, showToast } from "../../core/toast";
import { useConfirm } from "../../core/ui/use-confirm";
import { openDrawerForRefund } from "../cash-drawer/open-drawer";
import { ProofPicture } from "../checkout/ProofPicture";
import { confirmTransaction } from "../checkout/queries";
import { gatewayName } from "../refund/queries";
import {
  dismissPayment,
  type GuestPayment,
  isUnconfirmed,
  returnOwedMoney,
  useAwaitedPayments,
  useMoneyOwed,
} from "./guests-money";

/** What guests wait for: somebody who takes their money, or gives some back. */
export function GuestsMoney({ restaurant }: { restaurant: Restaurant }) {
  // The rights choose the buttons of an owed payment: "refund" for sending it back by the gateway,
  // "cash" for the ones that record a return by hand.
  const { can } = useApp();
  const changed = useRecordsChanged();
  const awaited = useAwaitedPayments(restaurant.id);
  const owed = useMoneyOwed(restaurant.id);
  const { confirm, dialog } = useConfirm();
  // The id of the payment being worked on, empty when there is none. Buttons compare it with the
  // id of their own row, so the other rows stay usable meanwhile.
  const [busyId, setBusyId] = useState("");
  // Owed payments pass their own currency, which can differ from the restaurant's; the other
  // callers leave it out.
  const money = (amount: number, currency = restaurant.currency) =>
    formatMoney(amount, currency, restaurant.locale);

  // The records are announced while the row is still busy, so its buttons stay disabled until that
  // has finished too. A step has to report its own failure and resolve, since the lines after it
  // run only then.
  async function work(id: string, step: () => Promise<unknown>) {
    setBusyId(id);
    await step();
    await changed("service_calls", "orders", "order_items", "payments");
    setBusyId("");
  }

  const take = (payment: GuestPayment) =>
    work(payment.id, async () => {
      // A failure comes back as a text in the result, so the error toast and the success toast
      // exclude each other.
      const { error } = await confirmTransaction(payment.id, "");
      if (error) showToast(error, "err");
      else showToast(`✓ ${money(payment.total_charged)} received`);
    });
  // The amount is the formatted text, ready for the question and the toast. The flag picks the
  // wording, is stored with the return, and decides whether the drawer opens.
  async function giveBack(id: string, amount: string, fromDrawer: boolean) {
    const question = fromDrawer
      ? `Take ${amount} out of the drawer and give it to the guest?`
      : `Has ${amount} gone back to the guest by the bank or the gateway?`;
    // Nothing is recorded or marked busy before the answer, so saying no leaves the row as it was.
    if (!(await confirm(question, fromDrawer ? "Given back" : "Yes, refunded"))) return;
    work(id, async () => {
      const { ok } = await runWithToast(
        () => returnOwedMoney(id, fromDrawer),
        `${amount} given back`,
      );
      // The drawer opens only once the return is recorded; after a failed call it stays shut, so
      // no cash leaves without a record.
      if (ok && fromDrawer) openDrawerForRefund(restaurant, amount);
    });
  }

  // Settles the debt without paying anything out. It makes the same call as a return outside the
  // drawer, but with no success text about money given back. Its button shows only where another
  // payment is named as having paid the bill.
  async function takeAsSame(id: string) {
    const question =
      "Is it one payment, and its reference was mistyped? Then nothing goes back to the guest.";
    if (!(await confirm(question, "One payment"))) return;
    work(id, () => runWithToast(() => returnOwedMoney(id, false)));
  }

  // Here the gateway moves the money, whereas the "Refunded" button records a return that somebody
  // has already made elsewhere.
  async function refund(id: string, amount: string, gateway: string) {
    const question = `Let ${gateway} send ${amount} back to where it came from?`;
    if (!(await confirm(question, "Yes, refund"))) return;
    work(id, () => runWithToast(() => refundByGateway(id), `${amount} given back`));
  }

  return (
    <>
      {awaited.length > 0 && (
        <Waiting title="🔔 Guests are waiting to pay" tone="tone-warning">
          {awaited.map((payment) => (
            <Row
              key={payment.id}
              title={`${placeOf(payment)} · ${money(payment.total_charged)}`}
              text={whatToDo(payment, money)}
            >
              <ProofPicture meta={payment.meta} />
              {payment.status === "processing" && (
                <button
                  type="button"
                  className="btn"
                  disabled={busyId === payment.id}
                  onClick={() =>
                    work(payment.id, () => runWithToast(() => dismissPayment(payment.id)))
                  }
                >
                  Not received
                </button>
              )}
              <button
                type="button"
                className="btn btn-success"
                disabled={busyId === payment.id}
                onClick={() => take(payment)}
              >
                {busyId === payment.id ? "Confirming…" : "✓ Received"}
              </button>
            </Row>
          ))}
        </Waiting>
      )}
      {owed.length > 0 && (
        <Waiting title="↩️ Owed back to guests" tone="tone-danger">
          {owed.map((payment) => {
            // Formatted in the currency of the payment itself. Cash from the drawer is offered
            // further down only if that is the restaurant's currency.
            const amount = money(payment.amount, payment.currency);
            // Parts that are missing become null, false or empty and are filtered out when the
            // title is joined. Table 5 with order 12 gives "Table 5 · #12 · amount"; without a
            // table it starts at "#12".
            const place = [payment.table_label && `Table ${payment.table_label}`];
            const order = payment.order_no !== null && `#${payment.order_no}`;
            const paidBy = payment.paid_by && `The bill was paid by ${payment.paid_by}`;
            const holder =
              payment.is_sellers && "The former owner of this store has the money in their account";
            // Reason first, then who holds the money, who paid and under which reference. Missing
            // facts drop out, so no stray separators remain.
            const facts = [payment.because, holder, payment.payer, payment.reference, paidBy];
            return (
              <Row
                key={payment.id}
                title={[...place, order, amount].filter(Boolean).join(" · ")}
                text={facts.filter(Boolean).join(" · ")}
              >
                {payment.gateway && can("refund") && (
                  <button
                    type="button"
                    className="btn"
                    disabled={busyId === payment.id}
                    onClick={() => refund(payment.id, amount, gatewayName(payment.gateway))}
                  >
                    Refund by {gatewayName(payment.gateway)}
                  </button>
                )}
                {can("cash") && (
                  <>
                    <button
                      type="button"
                      className="btn"
                      disabled={busyId === payment.id}
                      onClick={() => giveBack(payment.id, amount, false)}
                    >
                      Refunded
                    </button>
                    {payment.paid_by && (
                      <button
                        type="button"
                        className="btn"
                        disabled={busyId === payment.id}
                        onClick={() => takeAsSame(payment.id)}
                      >
                        Same payment
                      </button>
                    )}
                    {payment.currency === restaurant.currency && (
                      <button
                        type="button"
                        className="btn"
                        disabled={busyId === payment.id}
                        onClick={() => giveBack(payment.id, amount, true)}
                      >
                        Give back in cash
                      </button>
                    )}
                  </>
                )}
              </Row>
            );
          })}
        </Waiting>
      )}
      {dialog}
    </>
  );
}

/** The same on the till, in one line that is there only while somebody waits. */
export function GuestsMoneyBar({
  restaurant,
  onOpen,
}: {
  restaurant: Restaurant;
  onOpen: () => void;
}) {
  const awaited = useAwaitedPayments(restaurant.id);
  const owed = useMoneyOwed(restaurant.id);
  // The first waiting payment stands for the whole queue: it supplies the place and amount in the
  // text, and its presence makes the bar a warning instead of the danger tone used for debts
  // alone.
  const [first] = awaited;
  if (!first && owed.length === 0) return null;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // Counts the others behind the first one: three waiting payments give " and 2 more", a single
  // one adds nothing.
  const more = awaited.length > 1 ? ` and ${awaited.length - 1} more` : "";
  // An unconfirmed payment is announced without its amount, so the bar doesn't claim that the
  // guest pays it. Debts are given as a number of payments, not as a sum.
  const news = [
    first &&
      (isUnconfirmed(first)
        ? `🔔 ${placeOf(first)}: payment unconfirmed${more}`
        : `🔔 ${placeOf(first)} pays ${money(first.total_charged)}${more}`),
    owed.length > 0 && `↩️ Owed back to guests: ${owed.length}`,
  ];
  return (
    <button
      type="button"
      className={`mx-3 mt-2 min-h-10 rounded-xl px-3 text-start font-semibold text-sm ${first ? "tone-warning" : "tone-danger"}`}
      onClick={onOpen}
    >
      {news.filter(Boolean).join(" · ")}
    </button>
  );
}

type WaitingProps = { title: string; tone: string; children: ReactNode };

const Waiting = ({ title, tone, children }: WaitingProps) => (
  <section data-restless className={`${tone} rounded-2xl px-4 py-3`}>
    <h3 className="font-bold">{title}</h3>
    <ul className="grid gap-2">{children}</ul>
  </section>
);

type RowProps = { title: string; text: string; children: ReactNode };

/**
 * The text may break anywhere, because a long payment reference has no spaces and would otherwise
 * push the buttons out of the row.
 */
const Row = ({ title, text, children }: RowProps) => (
  <li className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
    <div className="min-w-0 flex-1 basis-56">
      <strong>{title}</strong>
      <p className="text-sm [overflow-wrap:anywhere]">{text}</p>
    </div>
    <div className="flex flex-wrap gap-2">{children}</div>
  </li>
);

/**
 * A table wins over the order number, since staff have to walk there. Orders without one are told
 * apart as direct online orders and others.
 */
const placeOf = ({ orders: order }: GuestPayment) =>
  order?.dining_tables
    ? `Table ${order.dining_tables.label}`
    : isDirectOnlineOrder(order)
      ? `🌐 Direct #${order?.order_no}`
      : `Order #${order?.order_no}`;

/**
 * Builds the line under a waiting payment: what staff should do, who pays, and a note. Empty parts
 * are left out.
 */
function whatToDo(payment: GuestPayment, money: (amount: number) => string) {
  const { method, cash_tendered, cash_change_due, payer_name } = payment;
  // The metadata may be something other than an object, so it is checked once here and the lookups
  // below can't fail.
  const said = isPlainObject(payment.meta) ? payment.meta : {};
  // The order of the cases matters: an unconfirmed payment is sent to the gateway whatever its
  // method. After cash and card, every remaining method gets the UPI wording. For cash, 500
  // tendered on a bill of 430 with 70 due reads "Collect 500 in cash, bring 70 change"; with
  // nothing tendered on record the charged total is asked for, and a change of zero or null isn't
  // mentioned.
  const task = isUnconfirmed(payment)
    ? "Unconfirmed: the payment gateway has not answered. Look there whether it was paid"
    : method === "cash"
      ? `Collect ${money(cash_tendered ?? payment.total_charged)} in cash${
          cash_change_due ? `, bring ${money(cash_change_due)} change` : ""
        }`
      : method === "card"
        ? payment.status === "processing"
          ? "Says it is paid by card: look whether it has arrived"
          : "Bring the card reader"
        : `Says it is paid by UPI: look whether it has arrived${
            said.guest_submitted_utr ? ` (reference ${said.guest_submitted_utr})` : ""
          }`;
  // A bill that is already paid matters more than a guest's note, so its warning takes the place
  // of the note.
  const isClosed = payment.orders?.status === "paid";
  const note = isClosed
    ? "The bill is paid already: what came on top is owed back"
    : method === "cash" && said.guest_note
      ? `“${said.guest_note}”`
      : "";
  // "Table Guest" names nobody in particular, so it is dropped like an empty name.
  const name = payer_name === "Table Guest" ? "" : payer_name;
  return [task, name, note].filter(Boolean).join(" · ");
}
