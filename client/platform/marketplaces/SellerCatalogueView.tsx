/*
 * Shows the products of one seller in a table without any actions. The seller's id selects the
 * query, and the columns turn each product into cells. RecordTable gets the query itself beside
 * the rows.
 */
import { type Column, RecordTable } from "../../core/ui/RecordTable";
import { rupees, type SellerWithAccount } from "../../markets";
import { useSellerProducts } from "./queries";

/**
 * Derived from what the query returns, so the columns stop compiling when a field they use is
 * gone.
 */
type Product = NonNullable<ReturnType<typeof useSellerProducts>["data"]>[number];

const COLUMNS: Column<Product>[] = [
  {
    label: "Product",
    cell: ({ name, description }) => (
      <div className="max-w-60" translate="no">
        <strong>{name}</strong>
        {description && (
          <span className="block truncate text-muted" title={description}>
            {description}
          </span>
        )}
      </div>
    ),
  },
  {
    label: "Category",
    cell: ({ category }) => <span className="capitalize">{category}</span>,
  },
  {
    label: "Unit & MOQ",
    // A unit of kg with a minimum of 5 reads "kg (MOQ: 5 kg)".
    cell: ({ unit, min_order_qty }) => (
      <span translate="no">{`${unit} (MOQ: ${min_order_qty} ${unit})`}</span>
    ),
  },
  {
    label: "Wholesale Price",
    isNumber: true,
    cell: ({ price_cents, unit }) => (
      <span translate="no">{`${rupees(price_cents)} / ${unit}`}</span>
    ),
  },
  {
    label: "Stock",
    isNumber: true,
    // Null means that no stock figure is kept, which differs from 0: that still shows as "0 kg".
    cell: ({ stock_qty, unit }) =>
      stock_qty === null ? "Unmetered" : <span translate="no">{`${stock_qty} ${unit}`}</span>,
  },
  {
    label: "Status",
    cell: ({ active }) =>
      active ? (
        <span className="chip tone-success">Available</span>
      ) : (
        <span className="chip tone-neutral">Unavailable</span>
      ),
  },
];

export function SellerCatalogueView({ seller }: { seller: SellerWithAccount }) {
  const query = useSellerProducts(seller.id);
  // Empty until the products have arrived, so the counter above the table begins at 0.
  const products = query.data ?? [];
  return (
    <div className="grid gap-3 text-sm">
      <p className="flex flex-wrap justify-between gap-2">
        <span>
          Supplier ID: <code translate="no">{seller.id}</code>
        </span>
        <span>{`${products.length} catalog items`}</span>
      </p>
      <RecordTable
        label="Catalog Products"
        query={query}
        rows={products}
        columns={COLUMNS}
        empty="This vendor has not published any catalog products yet."
      />
    </div>
  );
}
