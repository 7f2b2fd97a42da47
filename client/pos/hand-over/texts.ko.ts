/**
 * Korean wording, looked up by the English text it stands for.
 */
export const TEXTS = {
  "Paid orders": "결제된 주문",
};
