/*
 * Picks how the QR code of a payment is drawn: by the Cashfree component from a payment session,
 * or by the general display from an image or a UPI link.
 */
import { CashfreeUpiQr } from "../../core/payments/CashfreeUpiQr";
import { PaymentQrDisplay } from "../../core/payments/PaymentQrDisplay";
import type { ShownPayment } from "./desk";

type Props = {
  payment: ShownPayment;
  merchantName: string;
  amount: string;
  isDemo: boolean;
  onDemoScan?: () => void;
  onPaid: () => void;
};

/** The code of a payment, made by the gateway or drawn here. */
export function GuestCode({ payment, merchantName, amount, isDemo, onDemoScan, onPaid }: Props) {
  // The session is used only when there is neither an image nor a link, so a caller that fills in
  // `upi_uri` switches to the general display. Only the Cashfree branch reports payment through
  // `onPaid`; only the other one handles the demo tap.
  const { qr_image, payment_session_id, upi_uri } = payment;
  if (payment_session_id && !qr_image && !upi_uri) {
    return (
      <CashfreeUpiQr
        paymentSessionId={payment_session_id}
        mode={payment.cashfree_mode}
        size={252}
        upiEligible={payment.cf_upi_enabled}
        s2sErrorCode={payment.s2s_error_code}
        audience="guest"
        onPaid={onPaid}
      />
    );
  }
  return (
    <PaymentQrDisplay
      gatewayImage={qr_image}
      encodableUri={upi_uri}
      audience="guest"
      merchantName={merchantName}
      formattedAmount={amount}
      maxSize={264}
      isDemoMode={isDemo}
      onDemoSimulateClick={onDemoScan}
    />
  );
}
