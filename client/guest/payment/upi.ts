/**
 * The UPI choices as fixed data, with a lookup by id that gives undefined for null, undefined or
 * an id not listed.
 */
export const UPI_APPS = [
  { id: "gpay", label: "Google Pay", short: "GPay" },
  { id: "phonepe", label: "PhonePe", short: "PhonePe" },
  { id: "paytm", label: "Paytm UPI", short: "Paytm" },
  { id: "bhim", label: "BHIM UPI", short: "BHIM" },
  { id: "amazonpay", label: "Amazon Pay", short: "Amazon" },
  { id: "upi_qr", label: "Scan QR / Any App", short: "QR Scan" },
] as const;

export const upiApp = (id: string | null | undefined) => UPI_APPS.find((app) => app.id === id);
