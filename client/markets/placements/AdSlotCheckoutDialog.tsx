/*
 * Draws the dialog in which an advertiser fills in a campaign for one ad slot, then buys the slot
 * or bids on it. The typed text lives in one draft, and the costs are worked out from it, so the
 * amounts shown and the amount bid come from the same numbers. Submitting checks the draft, then
 * takes one of three roads: a bid, a UPI QR request or a direct purchase. The QR road finishes
 * later, when the payment dialog reports a confirmation. Success shows a toast, refreshes cached
 * lists and closes the dialog; a reported failure leaves it open with the draft kept.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useId, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { newId } from "../../core/new-id";
import { writeTypedNumber } from "../../core/read-number";
import type { Kept } from "../../core/records/kept";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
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
import { AD_PLACEMENT_LABELS } from "../sponsored/places";
import { type AdDraft, campaignOf, costsOf, feeLabel, newDraft } from "./draft";
import type { AdSlot } from "./queries";

type Props = { slot: AdSlot; currency?: string; open: boolean; onClose: () => void };
/**
 * The fields read from the answer to a purchase or a confirmed payment. They are optional because
 * the answer is cast to this type without a check, so the readers bring their own fallbacks.
 */
type Purchase = {
  payment_status?: string;
  charged_cents?: number;
  currency?: string;
  transaction_no?: string | null;
};

/** Writes a campaign, and buys a place for it or bids for one. */
export function AdSlotCheckoutDialog({ slot, currency: usual = "INR", open, onClose }: Props) {
  const formId = useId();
  const cache = useQueryClient();
  const { data: fees } = useMarketSettings();
  const { data: payee } = usePublicManualUpiConfig();
  // The function form runs newDraft once, on mount. A slot prop that changes later leaves the
  // typed text and the dates as they are.
  const [draft, setDraft] = useState(() => newDraft(slot));
  // The same for every try, so that a purchase whose answer was lost isn't made twice.
  const [purchaseId] = useState(newId);
  const [method, setMethod] = useState<MarketCheckoutMethod>("upi");
  // The payment dialog is open exactly while this isn't null, so setting it opens the QR step and
  // clearing it returns to the form.
  const [request, setRequest] = useState<ManualUpiPaymentRequest | null>(null);
  const [isBusy, setIsBusy] = useState(false);

  const isAuction = slot.pricing_model === "auction";
  // An empty currency string falls back too, which ?? would let through.
  const currency = slot.currency || usual;
  const money = (cents: number) => centsText(cents, currency);
  // Worked out again on each render, so the totals follow the typing. While fees is undefined the
  // fee counts as zero.
  const { base, fee, total } = costsOf(slot, draft.bid, fees);
  // Picking manual UPI isn't enough: the payee needs an address and must be enabled. Otherwise
  // that choice goes through buy, with the same provider name in the record.
  const isByQr = method === "manual_upi" && Boolean(payee?.vpa && payee.enabled);
  const surface = AD_PLACEMENT_LABELS[slot.placement] ?? slot.placement;
  // The invalidation isn't awaited, so the dialog can close while the lists are still reloading.
  const refresh = (...keys: Kept[]) => {
    for (const key of keys) cache.invalidateQueries({ queryKey: [key] });
  };
  const showPublished = () => refresh("my_ad_campaigns", "my_invoices", "active_ad");

  // The checks come before the busy flag, so a refused draft leaves the button usable. Trimming
  // matters because a title made of spaces satisfies the input's required attribute.
  async function submit() {
    if (!draft.title.trim() || !draft.image.trim()) {
      return showToast("Campaign title and image URL are required", "err");
    }
    // An empty bid counts as 0 and stops here, so a slot without a minimum refuses it as well.
    if (isAuction && base <= 0) return showToast("Please enter your bid amount", "err");
    // Both sides are in minor units. With a minimum of 30000, a typed 250.5 becomes 25050 and is
    // refused; a bid equal to the minimum passes.
    if (isAuction && slot.min_bid_cents !== null && base < slot.min_bid_cents) {
      return showToast(`Bid must be at least ${money(slot.min_bid_cents)}`, "err");
    }
    const campaign = campaignOf(draft, method, currency);
    setIsBusy(true);
    // The auction test comes first because a bid goes the same way whatever payment method is set.
    // A total of 0 skips the QR, as there is nothing to pay, and is published through buy. A price
    // of 500000 with a fee of 52500 totals 552500, and takes the QR road if isByQr holds.
    if (isAuction) await bid(campaign);
    else if (isByQr && total > 0) await openQr(campaign);
    else await buy(campaign);
    // The three handlers turn the errors they receive into toasts and return normally, so control
    // gets here and the button works again.
    setIsBusy(false);
  }

  async function bid(campaign: ReturnType<typeof campaignOf>) {
    // The amount sent is base, the bid without the platform fee; the total in the dialog is for
    // display.
    const { error } = await supabase.rpc("place_ad_bid", {
      p_slot_id: slot.id,
      p_campaign_draft: campaign,
      p_amount_cents: base,
    });
    if (error) return showToast(`Bid failed: ${error.message}`, "err");
    showToast(
      "Bid placed. If you win when the platform closes the auction, your campaign goes live and the fee is recorded.",
    );
    refresh("my_ad_bids");
    onClose();
  }

  async function openQr(campaign: ReturnType<typeof campaignOf>) {
    try {
      // The purchase id travels inside the campaign, as it does in buy, so starting the checkout
      // again carries the same id.
      const asked = { slot_id: slot.id, campaign: { ...campaign, purchase_id: purchaseId } };
      // Storing the request opens the payment dialog. The success toast, the refresh and the
      // closing wait for onConfirmed.
      setRequest(await createManualUpiPaymentRequest("ad_placement_fee", asked));
    } catch (error) {
      showToast(`Could not start Manual UPI checkout: ${(error as Error).message}`, "err");
    }
  }

  async function buy(campaign: ReturnType<typeof campaignOf>) {
    const { data, error } = await supabase.rpc("purchase_ad_slot", {
      p_slot_id: slot.id,
      p_campaign: { ...campaign, purchase_id: purchaseId },
    });
    // Returning before onClose keeps the form and its purchase id, so a second try sends the same
    // id.
    if (error) return showToast(`Purchase failed: ${error.message}`, "err");
    const purchase = (data ?? {}) as Purchase;
    // The server's amount wins over the one worked out here. Because of ??, a charge of 0 is shown
    // as 0 and doesn't fall back to total.
    const charged = centsText(purchase.charged_cents ?? total, purchase.currency ?? currency);
    showToast(
      purchase.payment_status === "waived"
        ? "Campaign published — fee waived by the platform."
        : `Campaign published. Payment of ${charged} recorded (no real charge yet). Ref ${purchase.transaction_no ?? ""}`,
    );
    showPublished();
    onClose();
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title={isAuction ? `Bid on: ${slot.name}` : `Buy: ${slot.name}`}
      footer={
        <CancelOrConfirm onCancel={onClose} form={formId} disabled={isBusy}>
          {isBusy ? "Working…" : submitLabel({ isAuction, isByQr, total })}
        </CancelOrConfirm>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-4" onSubmit={submits(submit)}>
        <p className="text-muted text-sm">
          {surface} · runs {slot.slot_duration_days} days
          {slot.description && ` · ${slot.description}`}
        </p>
        {isAuction && (
          <AmountField
            label={`Your Bid (${currency}) *`}
            hint="Highest bid wins when the platform closes this auction. The platform fee is charged on the winning bid."
            currency={currency}
            required
            min={(slot.min_bid_cents ?? 0) / 100}
            placeholder={
              slot.min_bid_cents === null
                ? writeTypedNumber("0.00")
                : `Min ${writeTypedNumber((slot.min_bid_cents / 100).toFixed(2))}`
            }
            value={draft.bid}
            onChange={(bid) => setDraft({ ...draft, bid })}
          />
        )}
        <CampaignFields draft={draft} onChange={setDraft} />
        <dl className="grid gap-1 rounded-xl bg-sunk p-4">
          <Cost label={isAuction ? "Your bid:" : "Placement price:"} amount={money(base)} />
          <Cost
            label={feeLabel(slot, fees)}
            amount={fee === 0 ? `${money(0)} (waived)` : money(fee)}
          />
          <Cost label={isAuction ? "Total if you win:" : "Total:"} amount={money(total)} isTotal />
        </dl>
        {isAuction ? (
          <p className="text-muted text-sm">
            Payment is only recorded when the auction settles in your favour — record-only, no real
            charge yet.
          </p>
        ) : (
          total > 0 && (
            <PaymentMethodPicker
              amountCents={total}
              currency={currency}
              method={method}
              onMethodChange={setMethod}
            />
          )
        )}
      </form>
      <ManualUpiPaymentDialog
        open={request !== null}
        session={request}
        title={`UPI Payment · ${slot.name}`}
        onClose={() => setRequest(null)}
        onConfirmed={(result) => {
          // Clearing the request closes the inner dialog before the outer one is closed. A missing
          // result or number leaves the reference in the toast blank.
          setRequest(null);
          const { transaction_no } = (result ?? {}) as Purchase;
          showToast(`Payment confirmed — campaign published! Ref ${transaction_no ?? ""}`);
          showPublished();
          // A confirmed manual payment also changes the list of incoming payments, which the
          // direct purchase doesn't refresh.
          refresh("platform_incoming_payments");
          onClose();
        }}
      />
    </Modal>
  );
}

/**
 * The order of the cases follows the branches in submit, so the button names the road that will be
 * taken. A total of 0 is tested before isByQr because a free placement never opens the QR.
 */
function submitLabel({
  isAuction,
  isByQr,
  total,
}: {
  isAuction: boolean;
  isByQr: boolean;
  total: number;
}) {
  if (isAuction) return "Place Bid";
  if (total === 0) return "Publish (fee waived)";
  return isByQr ? "Scan UPI QR & Publish" : "Record payment & publish";
}

type FieldsProps = { draft: AdDraft; onChange: (draft: AdDraft) => void };

function CampaignFields({ draft, onChange }: FieldsProps) {
  // Builds the value and change handler for one draft key, to be spread into a Field. The handler
  // copies the whole draft and replaces that key, so the parent's state keeps the other fields,
  // the bid among them.
  const field = (name: keyof AdDraft) => ({
    value: draft[name],
    onChange: ({ target }: { target: HTMLInputElement }) =>
      onChange({ ...draft, [name]: target.value }),
  });
  return (
    <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
      <Field
        label="Campaign Title *"
        required
        maxLength={120}
        placeholder="e.g. Monsoon Catering Supplies Sale"
        {...field("title")}
      />
      <Field
        label="Image URL *"
        type="url"
        required
        placeholder="https://example.com/banner.jpg"
        {...field("image")}
      />
      <label className="label sm:col-span-2">
        Description
        <textarea
          className="input"
          rows={2}
          maxLength={500}
          placeholder="One or two lines shown under the title…"
          value={draft.description}
          onChange={({ target }) => onChange({ ...draft, description: target.value })}
        />
      </label>
      <Field label="Button Text" maxLength={40} placeholder="Learn More" {...field("button")} />
      <Field
        label="Button Link (URL)"
        type="url"
        placeholder="https://example.com/offer"
        {...field("link")}
      />
      <Field label="Badge Label" maxLength={40} placeholder="Sponsored" {...field("badge")} />
      <div className="grid grid-cols-2 gap-2 [&_input]:min-w-0 [&_input]:px-2">
        <Field label="Start Date" type="date" required {...field("start")} />
        <Field label="End Date" type="date" required min={draft.start} {...field("end")} />
      </div>
    </div>
  );
}

/**
 * One line of the cost summary. The amount arrives as finished text, so the caller can add a note
 * such as "(waived)"; isTotal adds the rule above and the heavier type.
 */
const Cost = ({ label, amount, isTotal }: { label: string; amount: string; isTotal?: boolean }) => (
  <div
    className={`flex justify-between gap-3 ${isTotal ? "border-line border-t pt-2 font-bold text-lg" : ""}`}
  >
    <dt>{label}</dt>
    <dd>{amount}</dd>
  </div>
);
