import type { Database } from "../../../backend/schema";
import { formatMoney } from "../../core/money";

type Tables = Database["public"]["Tables"];
type PayoutAccount = Omit<Tables["seller_payout_accounts"]["Row"], "seller_id">;

export type Seller = Tables["grocery_sellers"]["Row"];
/** For his own eyes and the operators': with the account to which he is paid. */
export type SellerWithAccount = Omit<Seller, keyof PayoutAccount> & PayoutAccount;
export type Product = Tables["grocery_products"]["Row"];
export type ProductOnSale = Product & { seller: Seller };
export type MarketSettings = Tables["marketplace_settings"]["Row"];
export type CartLine = { product: ProductOnSale; quantity: number };

export type OrderedItem = {
  product_id: string;
  name: string;
  unit: string;
  quantity: number;
  line_total_cents: number;
};
export type MissingGoods = Pick<OrderedItem, "name" | "unit" | "quantity">;
export type GroceryOrder = Omit<Tables["grocery_orders"]["Row"], "items" | "flags"> & {
  items: OrderedItem[] | null;
  /** What had run out when a payment by UPI was confirmed, whether nobody has found the money yet, and whether none came. */
  flags: { missing?: MissingGoods[]; unchecked?: boolean; unpaid?: boolean; called_off?: boolean };
};

export const missingText = (missing: MissingGoods[]) =>
  missing.map((item) => `${item.quantity} ${item.unit} × ${item.name}`).join(", ");

/** The daily market trades in rupees, wherever its buyers are. */
export const rupees = (cents: number) => formatMoney(cents / 100, "INR");

export const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** Bank data lie beside the seller, where the catalogue's visitors don't read them. */
export function withAccount({
  seller_payout_accounts: account,
  ...seller
}: Seller & { seller_payout_accounts: PayoutAccount | null }): SellerWithAccount {
  return {
    ...seller,
    payout_upi_id: account?.payout_upi_id ?? null,
    payout_bank_name: account?.payout_bank_name ?? null,
    payout_account_no: account?.payout_account_no ?? null,
  };
}
