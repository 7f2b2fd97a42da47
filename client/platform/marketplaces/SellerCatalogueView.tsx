import { rupees, type SellerWithAccount } from "../../markets";
import { useSellerProducts } from "./queries";

export function SellerCatalogueView({ seller }: { seller: SellerWithAccount }) {
  const query = useSellerProducts(seller.id);
  const products = query.data ?? [];
  return (
    <div className="grid gap-3 text-sm">
      <p className="flex flex-wrap justify-between gap-2">
        <span>
          Supplier ID: <code translate="no">{seller.id}</code>
        </span>
        <span>{`${products.length} catalog items`}</span>
      </p>
      {!query.isPending && products.length === 0 ? (
        <p className="py-8 text-center text-muted">
          This vendor has not published any catalog products yet.
        </p>
      ) : (
        <div className="max-h-[60dvh] overflow-auto rounded-xl border border-line">
          <table className="w-full min-w-2xl [&_td]:p-2 [&_th]:p-2 [&_th]:text-start">
            <thead className="sticky top-0 bg-sunk">
              <tr>
                <th>Product</th>
                <th>Category</th>
                <th>Unit & MOQ</th>
                <th>Wholesale Price</th>
                <th>Stock</th>
                <th>Status</th>
              </tr>
            </thead>
            <tbody className="divide-y divide-line">
              {products.map((product) => (
                <tr key={product.id}>
                  <td className="max-w-60" translate="no">
                    <strong>{product.name}</strong>
                    {product.description && (
                      <span className="block truncate text-muted" title={product.description}>
                        {product.description}
                      </span>
                    )}
                  </td>
                  <td className="capitalize">{product.category}</td>
                  <td translate="no">
                    {`${product.unit} (MOQ: ${product.min_order_qty} ${product.unit})`}
                  </td>
                  <td translate="no">{`${rupees(product.price_cents)} / ${product.unit}`}</td>
                  <td translate="no">{`${product.stock_qty ?? 0} ${product.unit}`}</td>
                  <td>
                    {product.active ? (
                      <span className="chip tone-success">Available</span>
                    ) : (
                      <span className="chip tone-neutral">Unavailable</span>
                    )}
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      )}
    </div>
  );
}
