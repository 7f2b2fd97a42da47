/*
 * Turns the checkout's typed texts into amounts and decides whether they can be charged, keeping
 * no state of its own.
 */
import { roundMoney } from "../../core/money";
import { likelyCash } from "../../core/payments/cash-notes";
import type { PaymentWay } from "../../core/payments/ways";

/** What the cashier typed in the checkout, and what it comes to. */

export const parsePadAmount = (text: string) =>
  text === "" || text === "." ? 0 : Number.parseFloat(text);

export type Entry = {
  method: PaymentWay;
  due: number;
  pay: string;
  tip: string;
  tendered: string;
};

export function readTender({ method, due, ...texts }: Entry) {
  const pay = parsePadAmount(texts.pay);
  const tip = parsePadAmount(texts.tip);
  const charge = roundMoney(pay + tip);
  // An empty field means the exact amount, so the change is 0; "100" against a charge of 85 gives
  // 15.
  const tendered = texts.tendered === "" ? charge : parsePadAmount(texts.tendered);
  const change = roundMoney(tendered - pay - tip);
  // The margin of 0.001 absorbs floating point noise yet is smaller than a hundredth: 80.01
  // against a due of 80 is still too much.
  const isTooMuch = pay > due + 0.001;
  return {
    pay,
    tip,
    tendered,
    change,
    charge,
    isTooMuch,
    leftOpen: pay > 0 && pay < due - 0.001 ? roundMoney(due - pay) : 0,
    canCharge: pay > 0 && !isTooMuch && (method !== "cash" || change >= 0),
  };
}

/** The notes a guest is likely to hand over. */
export const quickTenders = (charge: number, currency: string) =>
  likelyCash(charge, currency === "INR" ? [10, 50, 100, 500] : undefined);
