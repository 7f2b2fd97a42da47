/*
 * Shows a modal with a sample receipt made from the fields being edited and can send it to the
 * browser's print dialog. The draft's header, footer and tax id are laid over the restaurant, and
 * sample values are built from the result. The chosen template then draws them, or a plain fixed
 * layout if there is none. The token block comes after either layout unless the draft's coupon
 * mode is "bill_only", and only the plain layout gets its footer from here.
 */
import { useMemo } from "react";
import type { Restaurant } from "../../../core/session/app-context";
import { readRestaurantBranding } from "../../../core/theme/restaurant-branding";
import { Modal } from "../../../core/ui/Modal";
import {
  buildSampleReceiptValues,
  PrintedReceipt,
  type ReceiptTemplate,
  SAMPLE_RECEIPT_ITEMS,
  sampleTip,
} from "../../../receipts";
import type { ReceiptFields } from "./receipt-fields";

type Props = {
  open: boolean;
  onClose: () => void;
  restaurant: Restaurant;
  draft: ReceiptFields;
  /** The layout that bills get, if one is chosen. */
  template: ReceiptTemplate | undefined;
};

/** What a guest will get, with what is being edited. */
export function SampleReceiptDialog({ open, onClose, restaurant, draft, template }: Props) {
  // Taken apart so that the memo below can depend on the single values instead of on the identity
  // of the draft object.
  const { header, footer, tax_id, food_counter_instructions } = draft;
  const receipt = useMemo(() => {
    // Spread after the restaurant on the next line, so this object replaces any settings the
    // restaurant carries instead of merging with them.
    const settings = { receipt: { header, footer, tax_id } };
    const values = buildSampleReceiptValues({ ...restaurant, settings });
    return { values, items: SAMPLE_RECEIPT_ITEMS, suggestTip: sampleTip(values) };
  }, [restaurant, header, footer, tax_id]);
  const { values } = receipt;
  // Comes from the restaurant, not from the draft. Both layouts use it, and the plain one leaves
  // the picture out when there is none.
  const logo = readRestaurantBranding(restaurant).logo_data_url;

  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Sample Receipt Print Preview"
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Close
          </button>
          <button type="button" className="btn btn-primary" onClick={() => window.print()}>
            Print via Browser
          </button>
        </div>
      }
    >
      <div className="receipt-print-root mx-auto w-fit max-w-full overflow-hidden rounded-lg border border-line bg-white p-3 font-mono text-[12px] text-black leading-snug">
        {template ? (
          <PrintedReceipt receipt={{ ...receipt, template, logo }} />
        ) : (
          <div className="w-[72mm] max-w-full">
            <div className="text-center">
              {logo && <img src={logo} alt="" className="mx-auto mb-1 max-h-[18mm] max-w-[50mm]" />}
              <p className="font-bold text-base">{values.restaurant_name}</p>
              {restaurant.legal_name && <p>{restaurant.legal_name}</p>}
              {tax_id && <p>Tax ID: {tax_id}</p>}
              <p>{header}</p>
            </div>
            <div className="my-2 border-black border-y border-dashed py-1">
              <Line label={`Order #${values.order_no}`}>{values.table_name}</Line>
              <Line label="Subtotal">{values.subtotal}</Line>
              <Line label={`Tax (${values.tax_rate}%)`}>{values.tax_amount}</Line>
              <strong>
                <Line label="TOTAL">{values.grand_total}</Line>
              </strong>
            </div>
          </div>
        )}
        {draft.coupon_print_mode !== "bill_only" && (
          <p className="my-2 w-[72mm] max-w-full border-2 border-black p-1 text-center font-bold">
            TOKEN #{values.order_no} · {food_counter_instructions}
          </p>
        )}
        {!template && <p className="w-[72mm] max-w-full text-center">{footer}</p>}
      </div>
    </Modal>
  );
}

/**
 * Built from spans because the TOTAL row sits inside a strong element, which may hold only inline
 * content. The children are typed as a string, so amounts must arrive already formatted.
 */
const Line = ({ label, children }: { label: string; children: string }) => (
  <span className="flex justify-between gap-2">
    <span>{label}</span>
    <span>{children}</span>
  </span>
);
