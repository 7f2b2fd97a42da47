type Payee = { vpa: string; merchant_name?: string };

/** What a UPI app reads out of the code: whom to pay, and exactly how much. */
export function upiLink({ vpa, merchant_name }: Payee, amountCents: number, currency: string) {
  if (!vpa || amountCents <= 0) return "";
  const parts = {
    pa: vpa,
    pn: merchant_name || "Dizodad",
    am: (amountCents / 100).toFixed(2),
    cu: currency,
  };
  const query = Object.entries(parts).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
  return `upi://pay?${query.join("&")}`;
}
