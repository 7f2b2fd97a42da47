/*
 * Lets a buyer search and filter goods, fill a cart and open the checkout. The filters feed two
 * reads: the market's figures, which give sellers and counts per category, and the products, which
 * LoadedList fetches page by page. The counts set how many places a list has, so both reads must
 * use the same choice. The cart store holds quantities by product id; joined with product data
 * they become the lines that the cart button and the checkout share.
 */
import { useState } from "react";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { ListTools } from "../../core/ui/ListTools";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { useSettled } from "../../core/ui/use-settled";
import { useViewMode } from "../../core/ui/view-mode";
import { LoadedList } from "../LoadedList";
import { useGroceryCart } from "./cart";
import {
  cartCount,
  cartLines,
  cartTotal,
  type Filters,
  GROCERY_CATEGORY_FILTERS,
  NO_FILTERS,
  titledCategories,
} from "./catalogue";
import { GroceryCheckout } from "./GroceryCheckout";
import { type ProductOnSale, rupees } from "./goods";
import { ProductCard, ProductRow } from "./ProductOnSale";
import {
  productsOnSale,
  useArrival,
  useMarketFigures,
  useProducts,
  useSellersOutOfReach,
} from "./queries";

export function GroceryCatalogue({ onViewOrders }: { onViewOrders: () => void }) {
  const { session } = useApp();
  // Undefined until it is read; until then isFar is undefined as well and no product is marked as
  // far.
  const { data: farSellers } = useSellersOutOfReach();
  const { store, cart, sentId } = useGroceryCart(session?.user.id);
  const { setQuantity } = store;
  const [filters, setFilters] = useState(NO_FILTERS);
  const [isPaying, setIsPaying] = useState(false);
  const openPayment = useArrival(store, sentId, isPaying);
  const [view, setView] = useViewMode("grocery-catalog");
  const rows = useRowExpansion();

  // What the queries are asked with. Only the search text is trimmed and passed through
  // useSettled; category and seller apply at once. The search field itself shows filters.search,
  // so spaces stay while typing.
  const choice = { ...filters, search: useSettled(filters.search.trim()) };
  const market = useMarketFigures(choice);
  // Empty lists stand in while the figures load, so the sections and the count below can be worked
  // out at every render.
  const { categories = [], sellers = [] } = market.data ?? {};
  const sections = titledCategories(categories);
  const groups = useCollapsibleGroups(sections.map(({ id }) => id));
  // Headings by category make sense only in list view with all categories shown. Cards, or a
  // single chosen category, come as one list.
  const hasSections = view === "list" && filters.category === "all";
  // With all categories, counts of 40 and 12 give 52; with the second one chosen, the count is 12.
  // It sets the length of the single list and tells whether anything matches.
  const count = categories
    .filter(({ id }) => filters.category === "all" || id === filters.category)
    .reduce((sum, category) => sum + category.count, 0);
  // The cart knows its products, whatever the list has loaded: what was just put in needs no wait.
  const inCart = useProducts(Object.keys(cart));
  // Products put in during this visit, kept whole so that a cart line can be built before the read
  // by id has come back.
  const [added, setAdded] = useState<ProductOnSale[]>([]);
  // Adding a product changes the ids asked for, and placeholder data doesn't yet answer the new
  // question, so it doesn't count as read.
  const isRead = inCart.isSuccess && !inCart.isPlaceholderData;
  // Once the read for the present cart is in, the copies in added are left out and the lines rest
  // on the data just read. Until then both are used, so neither older lines nor the newest one
  // drop out of the cart.
  const lines = cartLines(cart, [...(isRead ? [] : added), ...(inCart.data ?? [])]);
  // Starts from the filters of this render, so call it once per event with all changes: a second
  // call would undo the first.
  const set = (change: Partial<Filters>) => setFilters({ ...filters, ...change });

  // Gives cards and rows the same props, so both views add and change quantities in the same way.
  // The quantity is undefined for a product that isn't in the cart.
  const offerOf = (product: ProductOnSale) => ({
    product,
    quantity: cart[product.id],
    isFar: farSellers?.has(product.seller_id),
    onQuantity: (quantity: number) => setQuantity(product.id, quantity),
    onAdd: () => {
      // The updater form keeps both products when two are added before the next render.
      setAdded((others) => [...others, product]);
      // The first click puts in the smallest amount that may be ordered: with a min_order_qty of
      // 5, the cart starts at 5, not 1.
      setQuantity(product.id, product.min_order_qty);
      showToast(`Added ${product.name} to cart`);
    },
  });
  // Builds one list for a category or for "all". The count given here is that of the section, or
  // the sum for a single list, and hides the outer count of the same name.
  const list = (category: string, count: number) => {
    // The category overrides the one in choice: a section reads its own goods while the filter
    // still says "all".
    const products = { ...productsOnSale({ ...choice, category }), count };
    return view === "cards" ? (
      <LoadedList
        key="cards"
        {...products}
        className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3 xl:grid-cols-4"
        itemHeight={110}
      >
        {(product) => <ProductCard key={product.id} {...offerOf(product)} />}
      </LoadedList>
    ) : (
      <LoadedList key="rows" {...products} className="kv-list" itemHeight={104}>
        {(product) => (
          <ProductRow
            key={product.id}
            {...offerOf(product)}
            isOpen={rows.isExpanded(product.id)}
            onToggle={() => rows.toggleRow(product.id)}
          />
        )}
      </LoadedList>
    );
  };

  // The order of the cases below matters. The count is 0 while the figures load or after they
  // fail, so both are tested before the message that nothing matches. An error counts only without
  // data: if a later read fails, the list already shown stays. The checkout is mounted only while
  // paying, so each opening starts with a fresh form.
  return (
    <div className="grid gap-4">
      <ListTools
        label="Search products"
        placeholder="Search fresh produce, spices, dairy, packaging…"
        search={filters.search}
        onSearch={(search) => set({ search })}
        view={{ mode: view, onChange: setView, key: "grocery-catalog", label: "Products" }}
      />
      <FilterDisclosure
        label="Category & seller"
        icon="filter"
        activeCount={Number(filters.category !== "all") + Number(filters.sellerId !== "all")}
        summary={`${filters.category === "all" ? "All categories" : filters.category} · ${filters.sellerId === "all" ? "All sellers" : "Filtered seller"}`}
      >
        <div className="flex flex-wrap items-center gap-3">
          {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
          <div role="group" aria-label="Category" className="flex flex-wrap gap-2">
            {GROCERY_CATEGORY_FILTERS.map(({ id, label }) => (
              <button
                key={id}
                type="button"
                className={`btn btn-sm ${filters.category === id ? "btn-primary" : ""}`}
                aria-pressed={filters.category === id}
                onClick={() => set({ category: id })}
              >
                {label}
              </button>
            ))}
          </div>
          <select
            className="input w-auto max-w-full"
            aria-label="Filter by seller"
            value={filters.sellerId}
            onChange={(event) => set({ sellerId: event.target.value })}
          >
            <option value="all">All Sellers</option>
            {sellers.map((seller) => (
              <option key={seller.id} value={seller.id} translate="no">
                {seller.business_name}
              </option>
            ))}
          </select>
          {hasSections && sections.length > 0 && (
            <ExpandCollapseAllButtons
              label="categories"
              allExpanded={groups.allExpanded}
              allCollapsed={groups.allCollapsed}
              onExpandAll={groups.expandAll}
              onCollapseAll={groups.collapseAll}
            />
          )}
        </div>
      </FilterDisclosure>

      {market.isPending ? (
        <p className="py-8 text-center text-muted">Loading the market…</p>
      ) : market.error && !market.data ? (
        <p role="alert" className="py-8 text-center text-danger">
          {`Could not load the catalog: ${market.error.message}`}
        </p>
      ) : count === 0 ? (
        <p className="py-8 text-center text-muted">
          No items match your search. Try changing filters or categories.
        </p>
      ) : hasSections ? (
        <div className="grid gap-3">
          {sections.map((section) => (
            <CollapsibleSection
              key={section.id}
              title={section.title}
              count={section.count}
              open={groups.isOpen(section.id)}
              onToggle={() => groups.toggle(section.id)}
              bodyClassName="grid gap-2 px-2 pb-2"
            >
              {list(section.id, section.count)}
            </CollapsibleSection>
          ))}
        </div>
      ) : (
        <div className="grid gap-3">{list(filters.category, count)}</div>
      )}

      {/* In reach wherever one is in the list, and no product moves when it appears. */}
      {lines.length > 0 && (
        <button
          type="button"
          className="btn btn-primary sticky bottom-2 z-10 shadow-lg sm:justify-self-end"
          onClick={() => setIsPaying(true)}
        >
          {`Cart (${cartCount(lines)}) • ${rupees(cartTotal(lines))}`}
        </button>
      )}

      {isPaying && (
        <GroceryCheckout
          open
          cart={store}
          openPayment={openPayment}
          cartItems={lines}
          onUpdateQty={setQuantity}
          onClose={() => setIsPaying(false)}
          onOrderCompleted={() => {
            // Closes the checkout before handing over to the orders view, which takes the place of
            // this catalogue.
            setIsPaying(false);
            onViewOrders();
          }}
        />
      )}
    </div>
  );
}
