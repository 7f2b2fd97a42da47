/**
 * Hindi wording, looked up by the English text it stands for.
 */
export const TEXTS = {
  "Paid orders": "भुगतान हो चुके ऑर्डर",
};
