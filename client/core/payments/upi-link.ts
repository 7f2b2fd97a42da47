/** By the names that UPI has for them: to whom, his name, how much, in what, and what both sides read with it. */
type Payment = {
  pa: string;
  pn: string;
  /** The payee's trade, as card networks number it. */
  mc?: string;
  am: number | string;
  cu: string;
  tr?: string;
  tn?: string;
};

/** The address that opens a UPI app with everything filled in. */
export function upiLink(payment: Payment) {
  const query = Object.entries(payment).map(
    ([name, value]) => `${name}=${encodeURIComponent(value)}`,
  );
  return `upi://pay?${query.join("&")}`;
}
