/*
 * Shows one stored payslip in a modal, laid out as a paper that the browser can print. The slip is
 * first turned into plain data: four boxes of facts, a list of earnings, a list of deductions and
 * the employer's contributions. Two columns then print the lists above the net pay. The totals
 * come from the slip as stored and are never summed from the printed lines, so the two agree as
 * far as the stored data does. Name, bank and ID details are taken from the slip's own slip_meta,
 * not from a current staff profile.
 */
import { Fragment, type ReactNode } from "react";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import type { Adjustment } from "./adjustments";
import { PAYROLL_COUNTRIES, type PayrollCountry } from "./country-rules";
import { monthLabel, shareOut, workedDays } from "./payslip-lines";
import type { PayrollSlip } from "./records";

/**
 * The slip carries neither the currency nor the month as printed: currency and locale come from
 * the restaurant, and periodMonth is handed in by the caller.
 */
type Props = {
  open: boolean;
  onClose: () => void;
  slip: PayrollSlip;
  restaurant: Restaurant;
  country: PayrollCountry;
  /** "2026-06" */
  periodMonth: string;
};

/** One payslip as a paper; what is printed are the stored amounts. */
export function PayslipView({ open, onClose, slip, restaurant, country, periodMonth }: Props) {
  const person = slip.slip_meta;
  // window.print opens the browser's own dialog, which is also where saving as a PDF happens, and
  // the modal stays open behind it. Closing goes through onClose alone, as nothing here is saved.
  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title={`Payslip: ${person.employee_name || "Staff"}`}
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Close
          </button>
          <button type="button" className="btn btn-primary" onClick={() => window.print()}>
            🖨️ Print / Save as PDF
          </button>
        </div>
      }
    >
      <Payslip slip={slip} restaurant={restaurant} country={country} periodMonth={periodMonth} />
    </Modal>
  );
}

/**
 * The amount is finished text, with its currency and any sign, so a Line can be printed but no
 * longer added up. The label may be any React node, and comment is a small second row under it.
 */
type Line = { label: ReactNode; amount: string; comment?: string };

/**
 * Gets the props of the view without the two that steer the modal, so the paper knows nothing
 * about being open or closed. Its reference joins the month with the first eight characters of the
 * slip's id, which makes it short but not guaranteed to be unique.
 */
function Payslip({ slip, restaurant, country, periodMonth }: Omit<Props, "open" | "onClose">) {
  const { name: countryName, flag } = PAYROLL_COUNTRIES[country];
  const person = slip.slip_meta;
  // Every status other than "paid" is printed as "Draft / Unpaid".
  const isPaid = slip.payment_status === "paid";
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // The address is printed only if it is text; a missing setting or one of another shape leaves
  // the row out.
  const address = restaurant.settings.address;

  // Each entry is label, value and hint, and the label doubles as the React key, so labels must
  // stay distinct. The day count takes the larger number as its limit: 20 worked days in a period
  // of 30 give "20 / 30", while 33 give "33 / 33" and not "33 / 30". A payment method such as
  // "bank_transfer" loses its underscores and gets capitals, giving "Bank Transfer". The || chains
  // also skip empty strings, so a blank field falls through to the next one.
  const facts = [
    ["Employee Name", person.employee_name || "Staff Member", person.email || "Internal User"],
    [
      "Job Position / Role",
      slip.position_title,
      // A payslip may also pay days from before its period.
      `Worked: ${workedDays(slip)} / ${Math.max(slip.days_in_period, workedDays(slip))} Days`,
    ],
    [
      "Disbursement Method",
      (person.payment_method || "bank_transfer")
        .replaceAll("_", " ")
        .replace(/\b\w/g, (letter) => letter.toUpperCase()),
      `${person.bank_name || "Bank"}: ${person.bank_account || person.iban || "Not set"}`,
    ],
    [
      "Statutory / National ID",
      person.national_id || person.tax_id || person.social_security || "Not set",
      `${countryName} Compliant`,
    ],
  ];

  // Picks the custom adjustments of one type and puts the sign in front of the formatted amount.
  // The sign comes from the caller and not from the data, so an amount of 50 becomes "+" or "-"
  // followed by money(50). Adjustments with a breakage_id get the 💥 mark.
  const adjustments = (wanted: Adjustment["type"], sign: string): Line[] =>
    slip.custom_adjustments
      .filter(({ type }) => type === wanted)
      .map(({ title, amount, comment, breakage_id }) => ({
        label: `${breakage_id ? "💥 " : ""}${title}`,
        amount: sign + money(amount),
        comment,
      }));
  // Basic salary comes first and is present even at zero, so this list is never empty. With a
  // stored breakdown, shareOut gets it together with the slip's allowances and yields the named
  // lines; without one, a single line shows the stored sum. Overtime appears only above zero.
  // Hours are noted beside the basic salary for hourly pay alone.
  const earnings: Line[] = [
    {
      label: "Basic Salary",
      amount: money(slip.base_salary),
      comment: slip.pay_type === "hourly" ? `${slip.regular_hours} hours` : undefined,
    },
    ...(person.allowances_breakdown
      ? shareOut(person.allowances_breakdown, slip.allowances).map(({ name, amount }) => ({
          label: name,
          amount: money(amount),
        }))
      : [{ label: "Allowances & Benefits", amount: money(slip.allowances) }]),
    ...(slip.overtime_pay > 0
      ? [{ label: `Overtime Pay (${slip.overtime_hours} hrs)`, amount: money(slip.overtime_pay) }]
      : []),
    ...adjustments("earning", "+"),
  ];
  // Three sources in a fixed order: statutory deductions, the person's own deductions, then
  // adjustments of type "deduction". The stored amounts are expected without a minus, because the
  // minus is added here. Number() is needed for the middle group, whose amounts are not certain to
  // be numbers.
  const deductions: Line[] = [
    ...Object.entries(slip.statutory_deductions).map(([label, amount]) => ({
      label,
      amount: `-${money(amount)}`,
    })),
    ...(person.custom_deductions_breakdown ?? []).map(({ name, amount }) => ({
      label: name,
      amount: `-${money(Number(amount))}`,
    })),
    ...adjustments("deduction", "-"),
  ];
  // An empty record hides the whole employer section, including its total line.
  const contributions = Object.entries(slip.employer_contributions);

  return (
    <article className="receipt-print-root grid gap-5 py-2">
      <header className="flex flex-wrap justify-between gap-4">
        <div className="min-w-0">
          <p className="font-bold text-xl">🍽️ {restaurant.name}</p>
          <p className="text-muted">
            {restaurant.legal_name || restaurant.name} • {countryName} {flag}
          </p>
          {typeof address === "string" && <p className="text-muted">{address}</p>}
        </div>
        <div className="sm:text-end">
          <p className="font-bold text-lg">PAYSLIP — {monthLabel(periodMonth).toUpperCase()}</p>
          <p className="text-muted text-sm">
            REF: PS-{periodMonth}-{slip.id.slice(0, 8)}
          </p>
          <span className={`chip ${isPaid ? "tone-success" : "tone-warning"}`}>
            {isPaid ? "✓ Paid" : "Draft / Unpaid"}
          </span>
        </div>
      </header>

      <dl className="grid gap-3 rounded-xl border border-line p-4 sm:grid-cols-2 lg:grid-cols-4">
        {facts.map(([label, value, hint]) => (
          <div key={label} className="min-w-0">
            <dt className="text-muted text-sm">{label}</dt>
            <dd className="font-bold [overflow-wrap:anywhere]">{value}</dd>
            <dd className="text-muted text-sm [overflow-wrap:anywhere]">{hint}</dd>
          </div>
        ))}
      </dl>
      {person.remarks?.map((remark) => (
        <p key={remark}>{remark}</p>
      ))}

      <div className="grid gap-4 md:grid-cols-2">
        <Column
          title="Earnings & Allowances"
          currency={restaurant.currency}
          lines={earnings}
          total={["Total Gross Earnings", money(slip.gross_pay)]}
        />
        <Column
          title="Statutory & Other Deductions"
          currency={restaurant.currency}
          lines={deductions}
          total={["Total Deductions", `-${money(slip.total_deductions)}`]}
        />
      </div>

      <div className="flex flex-wrap items-center justify-between gap-3 rounded-xl border border-line p-4">
        <div>
          <p className="font-semibold">Net Take-Home Salary</p>
          <p className="font-extrabold text-3xl">{money(slip.net_pay)}</p>
        </div>
        <p className="text-muted text-sm sm:text-end">
          Calculated for {workedDays(slip)} worked days
          <br />
          Gross {money(slip.gross_pay)} minus Deductions {money(slip.total_deductions)}
        </p>
      </div>

      {contributions.length > 0 && (
        <section className="rounded-xl border border-line p-4 text-sm">
          <h3 className="mb-2 font-bold">
            Employer Statutory Contributions & Gratuity Accruals (Cost to Restaurant)
          </h3>
          <dl className="grid grid-cols-[1fr_auto] gap-x-4 gap-y-1">
            {contributions.map(([label, amount]) => (
              <Fragment key={label}>
                <dt>{label}:</dt>
                <dd className="text-end">{money(amount)}</dd>
              </Fragment>
            ))}
            <dt className="font-bold">Total Employer Burden (CTC):</dt>
            <dd className="text-end font-bold">{money(slip.total_employer_cost)}</dd>
          </dl>
        </section>
      )}

      <div className="mt-10 grid grid-cols-2 gap-8 text-center text-muted text-sm">
        {["Employer / Manager Signature", "Employee Signature / Acknowledgement"].map((caption) => (
          <p key={caption} className="border-line border-t pt-2">
            {caption}
          </p>
        ))}
      </div>
    </article>
  );
}

/**
 * The total is a pair of label and finished text, because the column receives only formatted
 * amounts and could not add them up itself.
 */
type ColumnProps = {
  title: string;
  currency: string;
  lines: readonly Line[];
  total: [string, string];
};

/**
 * The text for an empty list speaks of deductions, which fits because the earnings passed in
 * always hold at least the basic salary. A new column that can be empty would need its own
 * wording.
 */
function Column({ title, currency, lines, total: [totalLabel, total] }: ColumnProps) {
  return (
    <section className="flex flex-col rounded-xl border border-line p-4">
      <h3 className="mb-2 flex justify-between gap-3 border-line border-b pb-2 font-bold">
        {title} <span>Amount ({currency})</span>
      </h3>
      {lines.length === 0 && (
        <p className="text-muted">
          No statutory or custom deductions applicable (e.g. UAE 0% tax or under threshold).
        </p>
      )}
      <ul className="grid flex-1 content-start gap-1.5">
        {lines.map(({ label, amount, comment }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two lines may have the same name, and none moves
          <li key={place} className="flex justify-between gap-3">
            <span className="min-w-0">
              {label}
              {comment && <em className="block text-muted text-sm">{comment}</em>}
            </span>
            <span className="whitespace-nowrap">{amount}</span>
          </li>
        ))}
      </ul>
      <p className="mt-3 flex justify-between gap-3 border-line border-t pt-2 font-bold">
        {totalLabel} <span>{total}</span>
      </p>
    </section>
  );
}
