type Slip = { payment_status: string; days_paid_for: string };

/**
 * A run that was made anew leaves its draft behind. Once somebody was paid for these days the draft's payslip never
 * will be, and must not look like money that is still to come.
 */
export function withoutReplacedDrafts<S extends Slip>(slips: readonly S[]): S[] {
  const paid = slips.filter(isPaid).flatMap(spansOf);
  return slips.filter(
    (slip) =>
      isPaid(slip) ||
      !spansOf(slip).some(([from, to]) => paid.some(([start, end]) => from < end && start < to)),
  );
}

const isPaid = ({ payment_status }: Slip) => payment_status === "paid";

/** `{[2026-06-01,2026-06-16),[2026-06-20,2026-07-01)}`: the last day of each span is not in it. */
const spansOf = ({ days_paid_for }: Slip) =>
  [...days_paid_for.matchAll(/\[([\d-]+),([\d-]+)\)/g)].map(
    ([, from = "", to = ""]) => [from, to] as const,
  );
