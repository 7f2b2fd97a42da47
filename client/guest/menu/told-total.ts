import { useState } from "react";

/** What the server says that an order costs. */
type ToldSums = { total: number; subtotal: number; tax_total: number; delivery_fee: number };

/** An order isn't taken at another total than its guest has seen. */
export class OtherTotal extends Error {
  constructor(
    message: string,
    readonly sums: ToldSums,
  ) {
    super(message);
  }
}

/** What a checkout was refused for, as a sentence for the guest. */
export function refusal(error: { message: string; details?: unknown } | null, ifEmpty: string) {
  const message = error?.message || ifEmpty;
  const sums = /^\{.*"total"/.test(String(error?.details)) && JSON.parse(String(error?.details));
  return sums ? new OtherTotal(message, sums) : new Error(message);
}

/** The page's own sums, until the server has told others for them: then the guest sees those, and pays or doesn't. */
export function useToldTotal<Sums extends { total: number }>(
  own: Sums,
  read: (told: ToldSums) => Sums,
) {
  const [told, setTold] = useState<{ inPlaceOf: number; sums: ToldSums }>();
  return {
    totals: told?.inPlaceOf === own.total ? read(told.sums) : own,
    hear(error: unknown) {
      if (error instanceof OtherTotal) setTold({ inPlaceOf: own.total, sums: error.sums });
    },
  };
}
