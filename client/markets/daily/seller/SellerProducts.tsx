/*
 * Shows a seller their own products, either as picture cards or as rows grouped under collapsible
 * categories, with ways to add, edit and delete. The products come from one query, and categories,
 * counts and sections are worked out from its answer on each render. Local state holds just which
 * dialog is open. A delete or a saved form ends in `reread`, which brings the change back through
 * the query, so the list is never edited by hand. Both views share the same action buttons, stock
 * text and active chip.
 */
import { useState } from "react";
import { deleteRow } from "../../../core/backend/write";
import { showToast } from "../../../core/toast";
import { CollapsibleSection } from "../../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../../core/ui/collapsible-groups";
import { ExpandableListRow } from "../../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../../core/ui/ExpandCollapseAllButtons";
import { LoadingRows } from "../../../core/ui/LoadingRows";
import { useRowExpansion } from "../../../core/ui/row-expansion";
import { useConfirm } from "../../../core/ui/use-confirm";
import type { ViewMode } from "../../../core/ui/view-mode";
import { capitalised, type Product, rupees, type SellerWithAccount } from "../goods";
import { ProductPicture } from "../ProductPicture";
import { useMyProducts, useReread } from "../queries";
import { DeliveryAreaDialog } from "./DeliveryArea";
import { SellerProductForm } from "./SellerProductForm";

/**
 * `view` belongs to the caller. "cards" gives the grid, and any other value falls through to the
 * grouped list.
 */
type Props = { seller: SellerWithAccount; view: ViewMode };

export function SellerProducts({ seller, view }: Props) {
  const query = useMyProducts(seller.id);
  // An empty array stands in until the query has data, so the code below can map and filter
  // without checks. That is why the "No products" text also tests `isPending`: an empty array
  // alone doesn't tell loading from an empty catalog.
  const products = query.data ?? [];
  const reread = useReread();
  // Open rows are tracked by product id and open sections by category name, so the two kinds of
  // folding don't affect each other.
  const rows = useRowExpansion();
  const { confirm, dialog } = useConfirm();
  // One value covers three situations: undefined means no form, `{}` a form for a new product, and
  // `{ product }` a form that edits that product. Test the object itself for openness, not
  // `form.product`, which is missing for a new product too.
  const [form, setForm] = useState<{ product?: Product }>();
  const [isMovingArea, setIsMovingArea] = useState(false);

  // The Set drops repeats and keeps the order of first appearance. An empty category counts as
  // "other": products with "fruit", "", "fruit" give ["fruit", "other"]. These strings then serve
  // as section keys, titles and ids for folding.
  const categories = [...new Set(products.map(({ category }) => category || "other"))];
  const groups = useCollapsibleGroups(categories);

  // Runs in a fixed order: ask, delete, report, reread. A declined question or a failed delete
  // ends it early, and then nothing is reread because nothing has changed.
  async function remove(product: Product) {
    // Waits for the seller's answer in `dialog`, which therefore has to stay in the JSX at the end
    // of the section.
    if (!(await confirm(`Delete product ${product.name}?`, "Delete"))) return;
    const { error } = await deleteRow("grocery_products", product.id);
    // A failure arrives as a value in the result, so it has to be tested here; otherwise the
    // success toast would follow a refused delete.
    if (error) return showToast(`Failed: ${error.message}`, "err");
    showToast("Product removed");
    // The same two names are passed after the form is saved. Keep both calls in step, so that a
    // deletion and an edit refresh the same data.
    reread("my_grocery_products", "grocery_products_catalog");
  }
  // Built as a function of the product because both the cards and the list rows place these
  // buttons. The bin button shows just a symbol, so its `aria-label` names the product for screen
  // readers.
  const actions = (product: Product) => (
    <>
      <button type="button" className="btn btn-sm" onClick={() => setForm({ product })}>
        Edit
      </button>
      <button
        type="button"
        className="btn btn-sm"
        aria-label={`Delete product ${product.name}`}
        title={`Delete ${product.name}`}
        onClick={() => remove(product)}
      >
        🗑
      </button>
    </>
  );

  // The expand and collapse buttons need the list view and at least two categories, since cards
  // have no sections and a single section has its own toggle. The form and the dialogs sit after
  // the products and are mounted only while needed.
  return (
    <section className="grid gap-4">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-52">
          <h2 className="kv-section-title">Your Product Catalog</h2>
          <p className="hidden text-muted text-sm md:block">
            {`Products listed here are available to restaurants within your ${seller.service_radius_km} km delivery zone.`}
          </p>
        </div>
        {view === "list" && categories.length > 1 && (
          <ExpandCollapseAllButtons
            label="categories"
            allExpanded={groups.allExpanded}
            allCollapsed={groups.allCollapsed}
            onExpandAll={groups.expandAll}
            onCollapseAll={groups.collapseAll}
          />
        )}
        <button type="button" className="btn" onClick={() => setIsMovingArea(true)}>
          Delivery Area
        </button>
        <button type="button" className="btn btn-primary" onClick={() => setForm({})}>
          ＋ Add New Product
        </button>
      </header>
      {query.isPending && <LoadingRows />}
      {!query.isPending && products.length === 0 && (
        <p className="py-8 text-center text-muted">
          No products listed yet. Click "Add New Product" to populate your catalog.
        </p>
      )}
      {view === "cards" ? (
        <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3 xl:grid-cols-4">
          {products.map((product) => (
            <article key={product.id} className="card flex flex-col gap-2 p-3">
              <ProductPicture
                url={product.image_url}
                instead="🥬"
                className="h-32 w-full rounded-lg text-4xl"
              />
              <div className="flex flex-wrap gap-1">
                {product.organic && <span className="chip tone-success">🌱 Organic</span>}
                <ActiveChip product={product} />
              </div>
              <p className="text-muted text-sm capitalize">{product.category}</p>
              <h3 className="font-semibold wrap-anywhere" translate="no">
                {product.name}
              </h3>
              <Price product={product} />
              <p className="text-muted text-sm">{stockLine(product)}</p>
              <div className="mt-auto flex gap-2">{actions(product)}</div>
            </article>
          ))}
        </div>
      ) : (
        categories.map((category) => {
          // Has to use the same "other" fallback as `categories`. With a plain comparison, a
          // product whose category is empty would match no section and vanish from the list,
          // though the cards would still show it.
          const those = products.filter((product) => (product.category || "other") === category);
          return (
            <CollapsibleSection
              key={category}
              title={capitalised(category)}
              count={those.length}
              open={groups.isOpen(category)}
              onToggle={() => groups.toggle(category)}
              bodyClassName="px-2 pb-2"
            >
              <div className="kv-list">
                {those.map((product) => (
                  <ExpandableListRow
                    key={product.id}
                    open={rows.isExpanded(product.id)}
                    onToggle={() => rows.toggleRow(product.id)}
                    toggleLabel={`Toggle ${product.name} details`}
                    summary={
                      <span className="flex items-center gap-3 py-1">
                        <ProductPicture
                          url={product.image_url}
                          instead="🥬"
                          className="size-12 rounded-lg text-2xl"
                        />
                        <span className="grid min-w-0 flex-1 gap-0.5">
                          <span className="flex flex-wrap items-center gap-2">
                            <strong className="wrap-anywhere" translate="no">
                              {product.name}
                            </strong>
                            {product.organic && <span className="chip tone-success">Organic</span>}
                            <ActiveChip product={product} />
                          </span>
                          <span className="text-muted text-sm">{stockLine(product)}</span>
                        </span>
                      </span>
                    }
                    amount={rupees(product.price_cents)}
                    amountNote={<span translate="no">{`/ ${product.unit}`}</span>}
                    actions={actions(product)}
                  >
                    {product.description && (
                      <p className="mb-1 wrap-anywhere" translate="no">
                        {product.description}
                      </p>
                    )}
                    <p className="text-muted text-sm">
                      {`Category: ${product.category} · Min Order: ${product.min_order_qty} ${product.unit} · Stock: ${product.stock_qty ?? "Unmetered"}`}
                    </p>
                  </ExpandableListRow>
                ))}
              </div>
            </CollapsibleSection>
          );
        })
      )}
      {form && (
        <SellerProductForm
          open
          sellerId={seller.id}
          product={form.product}
          onClose={() => setForm(undefined)}
          onDone={() => {
            // Clearing the state unmounts the form, so what was typed is dropped and the next
            // opening starts from its own `product`. Cancelling does the same without the reread.
            setForm(undefined);
            reread("my_grocery_products", "grocery_products_catalog");
          }}
        />
      )}
      {isMovingArea && (
        <DeliveryAreaDialog seller={seller} onClose={() => setIsMovingArea(false)} />
      )}
      {dialog}
    </section>
  );
}

/**
 * Only a missing stock reads "Unmetered"; because of `??`, a stock of 0 still shows as 0. A
 * minimum of 5, unit "kg" and stock null give "Min order: 5 kg • Stock: Unmetered". As a const it
 * isn't hoisted like a function, which works because it is first called at render, after the
 * module has loaded.
 */
const stockLine = (product: Product) =>
  `Min order: ${product.min_order_qty} ${product.unit} • Stock: ${product.stock_qty ?? "Unmetered"}`;

/**
 * Serves the cards. The list rows hand the amount and the unit to `ExpandableListRow` separately,
 * so a change of price format has to be made in both places.
 */
const Price = ({ product }: { product: Product }) => (
  <span className="font-semibold" translate="no">
    {`${rupees(product.price_cents)} / ${product.unit}`}
  </span>
);

/**
 * Shown in both views, so that a seller can tell inactive products apart: they stay in this list
 * and are not filtered out.
 */
const ActiveChip = ({ product }: { product: Product }) =>
  product.active ? (
    <span className="chip tone-success">Active</span>
  ) : (
    <span className="chip tone-neutral">Inactive</span>
  );
