export const UPI_APPS = [
  { id: "gpay", label: "Google Pay", short: "GPay" },
  { id: "phonepe", label: "PhonePe", short: "PhonePe" },
  { id: "paytm", label: "Paytm UPI", short: "Paytm" },
  { id: "bhim", label: "BHIM UPI", short: "BHIM" },
  { id: "amazonpay", label: "Amazon Pay", short: "Amazon" },
  { id: "upi_qr", label: "Scan QR / Any App", short: "QR Scan" },
] as const;

export const upiApp = (id: string | null | undefined) => UPI_APPS.find((app) => app.id === id);

type Link = {
  address: string;
  name: string;
  mcc: string;
  amount: number;
  reference: string;
  orderNo: number;
};

/** The address that opens a UPI app with everything filled in. UPI knows rupees only. */
export function upiPayLink({ address, name, mcc, amount, reference, orderNo }: Link): string {
  const [pa, pn, mc, tr, tn] = [
    address,
    name,
    mcc || "5812",
    reference || `ORD${orderNo}`,
    `Order #${orderNo}`,
  ].map(encodeURIComponent);
  return `upi://pay?pa=${pa}&pn=${pn}&mc=${mc}&am=${amount}&cu=INR&tr=${tr}&tn=${tn}`;
}
