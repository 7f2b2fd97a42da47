/*
 * Draws one product on sale as an expandable row or as a card, both from the same offer. Neither
 * keeps the quantity: it comes in from the parent, and the shared control at the end reports
 * additions and changes back through callbacks. That control alone decides between a refusal, an
 * add button and a stepper, so the two views can't differ in it.
 */
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { QuantityStepper } from "../../core/ui/QuantityStepper";
import { estimatedDelivery } from "./catalogue";
import { type ProductOnSale, rupees } from "./goods";
import { ProductPicture } from "./ProductPicture";

type Offer = {
  product: ProductOnSale;
  /** In the cart; nothing while it isn't there. */
  quantity: number | undefined;
  /** Its seller doesn't deliver to the buyer's restaurant. */
  isFar: boolean | undefined;
  /**
   * Takes no quantity, so how much a first addition puts in the cart is up to the parent. The
   * button's label promises the product's minimum order.
   */
  onAdd: () => void;
  /**
   * Receives the new total for the product, not the difference.
   */
  onQuantity: (quantity: number) => void;
};

/**
 * Takes out what only the row needs and keeps the rest together as the offer, which goes on to
 * AddOrCount unchanged. A new field in Offer therefore reaches the control without a change here.
 */
export function ProductRow({
  isOpen,
  onToggle,
  ...offer
}: Offer & { isOpen: boolean; onToggle: () => void }) {
  const { product } = offer;
  // The small picture has room for three letters only, so "vegetables" stands in as "VEG"; the
  // card below writes the whole category.
  return (
    <ExpandableListRow
      open={isOpen}
      onToggle={onToggle}
      toggleLabel={`Toggle ${product.name} details`}
      summary={
        <span className="flex items-center gap-3 py-1">
          <ProductPicture
            url={product.image_url}
            instead={product.category.slice(0, 3).toUpperCase()}
            className="size-12 rounded-lg text-xs"
          />
          <span className="grid min-w-0 flex-1 gap-0.5">
            <span className="flex flex-wrap items-center gap-x-2">
              <strong className="wrap-anywhere" translate="no">
                {product.name}
              </strong>
              {product.organic && <span className="chip tone-success">Organic</span>}
            </span>
            <span className="text-muted text-sm">
              <span translate="no">{product.seller.business_name}</span>{" "}
              {`· Min: ${product.min_order_qty} ${product.unit}`}
            </span>
          </span>
        </span>
      }
      amount={rupees(product.price_cents)}
      amountNote={<span translate="no">{`/ ${product.unit}`}</span>}
      actions={<AddOrCount {...offer} />}
    >
      <dl className="grid gap-x-4 gap-y-1 text-sm sm:grid-cols-[auto_1fr]">
        {product.description && (
          <dd className="wrap-anywhere sm:col-span-2" translate="no">
            {product.description}
          </dd>
        )}
        <dt className="text-muted">Category:</dt>
        <dd className="capitalize">{product.category}</dd>
        <dt className="text-muted">Seller:</dt>
        <dd translate="no">{product.seller.business_name}</dd>
        <dt className="text-muted">Est. delivery:</dt>
        <dd>{estimatedDelivery(product.seller)}</dd>
      </dl>
    </ExpandableListRow>
  );
}

/**
 * With no details to open, the card shows the description at once, cut to two lines, and the
 * delivery estimate below it.
 */
export function ProductCard(offer: Offer) {
  const { product } = offer;
  return (
    <article className="card flex flex-col gap-2 p-3">
      <div className="relative">
        <ProductPicture
          url={product.image_url}
          instead={product.category.toUpperCase()}
          className="h-32 w-full rounded-lg text-xs"
        />
        <span className="absolute inset-x-2 top-2 flex flex-wrap justify-between gap-1">
          {product.organic && <span className="chip tone-success">Organic</span>}
          <span className="chip ms-auto">{`Min: ${product.min_order_qty} ${product.unit}`}</span>
        </span>
      </div>
      <p className="truncate text-muted text-sm">
        <span className="capitalize">{product.category}</span>
        <span translate="no">{` · ${product.seller.business_name}`}</span>
      </p>
      <h2 className="font-semibold leading-tight wrap-anywhere" translate="no">
        {product.name}
      </h2>
      {product.description && (
        <p className="line-clamp-2 text-muted text-sm wrap-anywhere" translate="no">
          {product.description}
        </p>
      )}
      <p className="text-muted text-sm">{`Est. delivery: ${estimatedDelivery(product.seller)}`}</p>
      <div className="mt-auto flex flex-wrap items-center justify-between gap-2 pt-1">
        <span className="font-bold">
          {rupees(product.price_cents)}
          <span className="font-normal text-muted" translate="no">{` / ${product.unit}`}</span>
        </span>
        <AddOrCount {...offer} />
      </div>
    </article>
  );
}

function AddOrCount({ product, quantity, isFar, onAdd, onQuantity }: Offer) {
  // The refusal applies only to what isn't in the cart yet. A product already there keeps its
  // stepper even if its seller is too far away, or the buyer couldn't reduce or remove it. An
  // undefined isFar doesn't block anything.
  if (isFar && quantity === undefined) {
    return <span className="text-muted text-sm">Doesn't deliver to you</span>;
  }
  // The test is for undefined, not for a falsy value, so a quantity of 0 would still show the
  // stepper. The stepper goes down to 0, at which the cart store drops the product.
  return quantity === undefined ? (
    <button type="button" className="btn btn-sm tone-primary" onClick={onAdd}>
      {`＋ Add (${product.min_order_qty} ${product.unit})`}
    </button>
  ) : (
    <QuantityStepper
      label={`${product.name} quantity`}
      value={quantity}
      min={0}
      max={1_000_000}
      onChange={onQuantity}
    />
  );
}
