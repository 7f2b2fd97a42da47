/*
 * Fixes the props that the till and its money dialogs agree on, and exports each dialog as a
 * component or null.
 */
import type { ComponentType } from "react";
import type { Restaurant } from "../../core/app-context";
import type { OrderLine } from "../order/lines";
import type { Payment, TillOrder } from "../order/queries";

/** What the till hands to the dialogs about money. A dialog that is missing takes its buttons along. */

export type CheckoutResult = { closed: boolean; change: number; balance: number };
export type CheckoutProps = {
  order: TillOrder;
  due: number;
  restaurant: Restaurant;
  onOrderUpdated: () => void;
  onDone: (result: CheckoutResult) => void;
};
export type BillProps = {
  open: boolean;
  onClose: () => void;
  order: TillOrder;
  restaurant: Restaurant;
  items?: readonly OrderLine[];
  payments?: readonly Payment[];
  change?: number;
  tableName?: string;
  autoPrintOnOpen?: boolean;
};

/**
 * The written type matters: inferred from the value it would be plain null, and callers couldn't
 * draw the dialog even after testing for it.
 */
export const CheckoutDialog: ComponentType<CheckoutProps> | null = null;
export const BillDialog: ComponentType<BillProps> | null = null;
export const IncomingMoneyDialog: ComponentType<{
  open: boolean;
  onClose: () => void;
  restaurant: Restaurant;
}> | null = null;
