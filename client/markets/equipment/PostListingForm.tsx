/*
 * Posts an item for sale and then collects the platform's listing fee. Submitting checks the
 * draft, inserts the listing, and pays by one of two ways: a recorded payment, or a UPI QR dialog
 * that finishes the job later through its callbacks. The insert comes first because the payment
 * refers to the listing's id. That id is kept in state, so a second submit goes straight to the
 * payment. Each way out after the insert runs the same finishing step, which tells the parent to
 * refresh and closes the form.
 */
import { useId, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { addRow } from "../../core/backend/write";
import { Field, SelectField } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { AmountField } from "../AmountField";
import { centsText } from "../cents";
import { useMarketSettings } from "../market-settings";
import { ManualUpiPaymentDialog } from "../payments/ManualUpiPaymentDialog";
import type { MarketCheckoutMethod } from "../payments/methods";
import { PaymentMethodPicker } from "../payments/PaymentMethodPicker";
import {
  createManualUpiPaymentRequest,
  type ManualUpiPaymentRequest,
  usePublicManualUpiConfig,
} from "../payments/upi-payment";
import {
  DURATIONS,
  EMPTY_LISTING,
  type ListingDraft,
  newListing,
  problemOf,
  withFormat,
} from "./new-listing";
import { recordPayment } from "./queries";

type Props = {
  open: boolean;
  onClose: () => void;
  /**
   * The id can be null and the name or currency empty; the form falls back to the seller's name
   * and to INR for those two.
   */
  restaurant: { id: string | null; name: string; currency: string };
  sellerName: string;
  onSuccess: () => void;
};

/**
 * The ids are literal types, so withFormat receives a known format and not just a string.
 */
const FORMATS = [
  {
    id: "fixed",
    label: "Fixed Price (“Buy It Now”)",
    hint: "Set a firm purchase price. Immediate checkout for buyers.",
  },
  {
    id: "auction",
    label: "Timed Auction",
    hint: "Define a starting bid & duration. Let buyers bid up the price.",
  },
] as const;
/**
 * The keys are what the draft stores and the values are what the seller reads. Their order here is
 * the order in the select.
 */
const CATEGORIES = {
  equipment: "Kitchen Equipment",
  furniture: "Furniture & Decor",
  tableware: "Tableware & Glass",
  supplies: "Supplies & Packaging",
  other: "Other",
};
const CONDITIONS = {
  brand_new: "Brand New (in packaging)",
  like_new: "Like New (barely used)",
  good: "Good (functional & clean)",
  fair: "Fair (noticeable wear)",
};

export function PostListingForm({ open, onClose, restaurant, sellerName, onSuccess }: Props) {
  // Ties the submit button to the form by id, because the modal's footer lies outside the form
  // element. Without it the button would submit nothing.
  const formId = useId();
  const { data: settings } = useMarketSettings();
  const { data: payee } = usePublicManualUpiConfig();
  const [draft, setDraft] = useState(EMPTY_LISTING);
  const [method, setMethod] = useState<MarketCheckoutMethod>("upi");
  const [reference, setReference] = useState("");
  // Doubles as the open flag of the QR dialog: a request opens it, null closes it.
  const [request, setRequest] = useState<ManualUpiPaymentRequest | null>(null);
  const [isPosting, setIsPosting] = useState(false);
  /** The item is on sale before its fee is paid: another try pays, and doesn't post it again. */
  const [postedId, setPostedId] = useState<string | null>(null);

  const isAuction = draft.format === "auction";
  const currency = restaurant.currency || "INR";
  // Follows the chosen format, as does the payment type below, so switching format changes both
  // together. A missing setting counts as 0, and a fee of 0 skips payment altogether.
  const fee =
    (isAuction ? settings?.listing_fee_auction_cents : settings?.listing_fee_fixed_cents) ?? 0;
  const type = isAuction ? "listing_fee_auction" : "listing_fee_fixed";
  const sellerPlace = restaurant.name || sellerName;
  // The QR way needs three things: manual UPI chosen, no reference typed, and a payee that is
  // enabled and has an address. Someone who types a reference has paid already, so his payment is
  // recorded directly; a reference made of spaces counts as none.
  const isByQr =
    method === "manual_upi" && !reference.trim() && Boolean(payee?.vpa && payee.enabled);
  // Builds on the draft of the current render, so two calls in one event would lose the first
  // change. Put fields that change together into a single call.
  const set = (change: Partial<ListingDraft>) => setDraft({ ...draft, ...change });
  // Once the item is posted, Cancel and the modal's own closing come here too instead of to plain
  // onClose. Otherwise the parent wouldn't learn of a listing that exists with its fee unpaid.
  const finish = () => {
    onSuccess();
    onClose();
  };

  // Validation comes before the busy flag, so a faulty draft leaves the button usable. The flag
  // then covers both the insert and the payment and blocks a second click in between.
  async function submit() {
    const problem = problemOf(draft);
    if (problem) return showToast(problem, "err");
    setIsPosting(true);
    // On a first try postedId is null and the item is inserted; on a retry the known id is reused
    // and the insert skipped. A failed insert gives undefined, so no fee is charged for a listing
    // that doesn't exist.
    const id = postedId ?? (await post());
    if (id) await payFee(id);
    setIsPosting(false);
  }

  async function post() {
    const { data } = await supabase.auth.getUser();
    // The user id is read from the session at the moment of posting, not taken from the props. The
    // fee goes into the row as it stands now.
    const seller = { userId: data.user?.id ?? "", name: sellerName, restaurant, feeCents: fee };
    const posted = await addRow("marketplace_listings", newListing(draft, seller));
    // Success is judged by the returned id and not by the absence of an error, since the payment
    // can't go on without it.
    const id = posted.data?.[0]?.id;
    if (!id) {
      const reason = posted.error?.message || "unknown error";
      showToast(`Failed to create listing: ${reason}`, "err");
      return;
    }
    // State changes show at the next render, so the id is also returned for the payment step that
    // follows at once. From that render on, both fieldsets are disabled: the draft stays as
    // posted, while the payment section outside them can still be changed.
    setPostedId(id);
    return id;
  }

  // With a fee of 0 it goes straight to the success message. With a fee it either opens the QR
  // dialog and stops, leaving the end to the dialog, or records the payment and finishes here.
  async function payFee(id: string) {
    // Sent along with either kind of payment. The place falls back to the seller's name when the
    // restaurant has none.
    const listing = {
      listing_id: id,
      listing_title: draft.title.trim(),
      restaurant_name: sellerPlace,
    };
    if (fee > 0 && isByQr) {
      try {
        // If this fails, no dialog opens and the form stays as it is, with the item on sale. The
        // seller can submit again or choose another method, and the item isn't inserted twice.
        setRequest(await createManualUpiPaymentRequest(type, listing));
      } catch (error) {
        showToast(`Could not start Manual UPI checkout: ${(error as Error).message}`, "err");
      }
      // Returns after success as well as after failure: saying "launched" here would come before
      // the payment.
      return;
    }
    if (fee > 0) {
      // Gross amount and fee are the same number because the whole payment belongs to the
      // platform; no share goes to a seller.
      const { error } = await recordPayment({
        type,
        listing: id,
        method,
        grossCents: fee,
        feeCents: fee,
        reference,
        details: { ...listing, listing_type: draft.format },
      });
      if (error) {
        showToast(
          `Listing posted, but the platform fee payment was not recorded: ${error.message}. Contact platform support to settle it.`,
          "err",
        );
        // Unlike a failed QR start, this closes the form, so there is no second try from here. The
        // listing stays posted, and the message sends the seller to support.
        return finish();
      }
    }
    showToast(isAuction ? "Auction listing launched." : "Fixed price listing posted.");
    finish();
  }

  // The format buttons go through withFormat, where the other fields use set. The item's price is
  // in the restaurant's currency, but the fee section is in INR, so the two amounts can't be
  // compared or added.
  return (
    <Modal
      open={open}
      onClose={postedId ? finish : onClose}
      wide
      title="Post Equipment or Supplies for Sale"
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={postedId ? finish : onClose}>
            Cancel
          </button>
          <button
            type="submit"
            form={formId}
            className="btn btn-primary"
            disabled={isPosting}
            aria-busy={isPosting}
          >
            {isPosting ? "Posting…" : submitLabel(isAuction, fee > 0)}
          </button>
        </div>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-4" onSubmit={submits(submit)}>
        {postedId && (
          <p role="status" className="tone-info rounded-xl p-4">
            Your item is on sale. Only its fee is still to be paid.
          </p>
        )}
        <fieldset className="grid gap-2 sm:grid-cols-2" disabled={postedId !== null}>
          <legend className="label mb-1">Listing Format</legend>
          {FORMATS.map(({ id, label, hint }) => (
            <button
              key={id}
              type="button"
              aria-pressed={draft.format === id}
              className={`btn h-auto flex-col items-start py-3 text-start ${draft.format === id ? "btn-primary" : ""}`}
              onClick={() => setDraft(withFormat(draft, id))}
            >
              {label}
              <span className="font-normal text-sm">{hint}</span>
            </button>
          ))}
        </fieldset>
        <fieldset className="grid grid-cols-1 gap-4 sm:grid-cols-2" disabled={postedId !== null}>
          <Field
            className="sm:col-span-2"
            label="Item Title *"
            required
            maxLength={200}
            placeholder="e.g. 10-tray combi steamer oven, or two-door reach-in refrigerator"
            value={draft.title}
            onChange={({ target }) => set({ title: target.value })}
          />
          <Choice
            label="Category"
            options={CATEGORIES}
            value={draft.category}
            onChange={(category) => set({ category })}
          />
          <Choice
            label="Condition"
            options={CONDITIONS}
            value={draft.condition}
            onChange={(condition) => set({ condition })}
          />
          {isAuction ? (
            <AuctionFields draft={draft} currency={currency} set={set} />
          ) : (
            <>
              <AmountField
                label={`Buy It Now Price (${currency}) *`}
                currency={currency}
                min={0}
                required
                placeholder="0.00"
                value={draft.price}
                onChange={(price) => set({ price })}
              />
              <Duration label="Listing Duration" draft={draft} set={set} />
            </>
          )}
          <Field
            label="WhatsApp / Phone Contact"
            type="tel"
            placeholder="e.g. +91 …"
            maxLength={40}
            value={draft.phone}
            onChange={({ target }) => set({ phone: target.value })}
          />
          <Field
            label="Contact Email"
            type="email"
            placeholder="name@example.com"
            value={draft.email}
            onChange={({ target }) => set({ email: target.value })}
          />
          <label className="label sm:col-span-2">
            Description & Specifications
            <textarea
              className="input"
              rows={3}
              maxLength={5000}
              placeholder="Brand, model, voltage/power, dimensions, reason for selling, maintenance history…"
              value={draft.description}
              onChange={({ target }) => set({ description: target.value })}
            />
          </label>
          <Field
            className="sm:col-span-2"
            label="Photo URL"
            type="url"
            placeholder="https://example.com/oven.jpg"
            value={draft.photo}
            onChange={({ target }) => set({ photo: target.value })}
          />
        </fieldset>

        <section className="grid gap-3 rounded-xl border border-line p-4">
          <p className="flex justify-between gap-3">
            Platform listing fee:{" "}
            <b>{fee === 0 ? "₹0.00 (free — waived by the platform)" : centsText(fee, "INR")}</b>
          </p>
          {isAuction ? (
            <p className="flex justify-between gap-3">
              Expected final value fee on sale:{" "}
              <b>{settings?.final_value_fee_pct ?? 5}% of the winning bid</b>
            </p>
          ) : (
            <p className="flex justify-between gap-3">
              Settlement: <b>Direct buyer-to-seller settlement</b>
            </p>
          )}
          {fee > 0 ? (
            <PaymentMethodPicker
              amountCents={fee}
              currency="INR"
              method={method}
              onMethodChange={setMethod}
              reference={reference}
              onReferenceChange={setReference}
            />
          ) : (
            <p className="text-muted text-sm">
              Listing fees are currently waived by the platform — posting is free, no payment
              needed.
            </p>
          )}
        </section>
      </form>
      <ManualUpiPaymentDialog
        open={request !== null}
        session={request}
        title="Equipment Listing Fee · UPI QR"
        onClose={() => {
          // A dialog reports its closing twice, and once more when the payment has closed it.
          if (request) finish();
          // Clearing the request lets the repeated reports of closing find null after the next
          // render, so that they don't finish a second time.
          setRequest(null);
        }}
        onConfirmed={() => {
          // Clears the request for the same reason: the closing that follows a confirmed payment
          // then finds nothing left to finish.
          setRequest(null);
          showToast(
            isAuction
              ? "Listing fee confirmed — auction launched!"
              : "Listing fee confirmed — listing posted!",
          );
          finish();
        }}
      />
    </Modal>
  );
}

/**
 * Depends on whether a fee is due, not on how it is paid: an auction with a fee reads "Record fee
 * & launch auction", one without "Launch Auction".
 */
function submitLabel(isAuction: boolean, hasFee: boolean) {
  if (hasFee) return isAuction ? "Record fee & launch auction" : "Record fee & publish listing";
  return isAuction ? "Launch Auction" : "Publish Listing";
}

/**
 * The parts below hold no state and write into the form's one draft through set, so values survive
 * when a part is swapped for another.
 */
type PartProps = { draft: ListingDraft; set: (change: Partial<ListingDraft>) => void };

/**
 * Stands outside the form component for a reason: declared within it, it would be a new component
 * type at each render, and its inputs would be remounted and lose focus while typing. The starting
 * price is required; the reserve may stay empty.
 */
function AuctionFields({ draft, currency, set }: PartProps & { currency: string }) {
  return (
    <fieldset className="grid grid-cols-1 gap-4 rounded-xl bg-sunk p-4 sm:col-span-2 sm:grid-cols-3">
      <legend className="float-left font-bold sm:col-span-3">Auction Configuration</legend>
      <AmountField
        label={`Starting Price (${currency}) *`}
        hint="First bid starts at or above this"
        currency={currency}
        min={1}
        required
        placeholder="e.g. 500.00"
        value={draft.startingPrice}
        onChange={(startingPrice) => set({ startingPrice })}
      />
      <AmountField
        label="Reserve Price (optional)"
        hint="Hidden minimum price to sell"
        currency={currency}
        min={0}
        placeholder="Optional reserve"
        value={draft.reserve}
        onChange={(reserve) => set({ reserve })}
      />
      <Duration
        label="Auction Duration"
        hint="Bidding closes automatically"
        draft={draft}
        set={set}
      />
    </fieldset>
  );
}

/**
 * The draft keeps days as a number while a select works with strings, so 7 goes out as "7" and
 * comes back through Number as 7.
 */
function Duration({ label, hint, draft, set }: PartProps & { label: string; hint?: string }) {
  // Whole-number keys of an object are listed in ascending order, so the select shows shorter
  // durations first whatever their order in DURATIONS. The inner label is the option's text and
  // hides the prop of that name.
  const offered = DURATIONS[draft.format].map(({ days, label }) => [String(days), label]);
  return (
    <Choice
      label={label}
      hint={hint}
      options={Object.fromEntries(offered)}
      value={String(draft.days)}
      onChange={(days) => set({ days: Number(days) })}
    />
  );
}

type ChoiceProps = {
  label: string;
  hint?: string;
  /**
   * Maps stored value to shown text. Object.entries turns it into the pairs that SelectField is
   * given.
   */
  options: Record<string, string>;
  value: string;
  onChange: (value: string) => void;
};

/**
 * Passes on the bare value instead of the event, so callers can put it into the draft directly.
 * The hint takes no space when it is absent.
 */
const Choice = ({ label, hint, options, value, onChange }: ChoiceProps) => (
  <div className="grid content-start gap-1">
    <SelectField
      label={label}
      value={value}
      onChange={({ target }) => onChange(target.value)}
      options={Object.entries(options)}
    />
    {hint && <p className="text-muted text-sm">{hint}</p>}
  </div>
);
