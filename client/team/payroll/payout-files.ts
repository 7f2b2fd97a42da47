import { csvRow } from "../../core/csv";
import type { Restaurant } from "../../core/session/app-context";

type Account = {
  national_id_number: string | null;
  bank_ifsc_or_routing: string | null;
  bank_iban: string | null;
  bank_account_no: string | null;
};
type WpsSlip = {
  user_id: string;
  period_start: string | null;
  period_end: string | null;
  days_in_period: number;
  base_salary: number;
  gross_pay: number;
  total_deductions: number;
  net_pay: number;
  payment_status: string;
  staff_payroll_profiles: Account | null;
};
type Place = Pick<Restaurant, "settings">;

/** Stand in until the restaurant's own codes are stored; a bank refuses them. */
const ESTABLISHMENT = "0000000000001";
const ROUTING = "033";
const ACCOUNT = `AE${"0".repeat(21)}`;

const wpsCodes = ({ settings }: Place) => ({
  establishment: field(settings.wps_establishment_code),
  routing: field(settings.wps_bank_routing_code),
});

/** The bank pays whoever the file names: not those who got their wage before. Once all are paid it records the run. */
function payeesOf(slips: readonly WpsSlip[]) {
  const unpaid = slips.filter(({ payment_status }) => payment_status !== "paid");
  return unpaid.length > 0 ? unpaid : slips;
}

/** What a bank will miss in the salary file. */
export function missingInWpsFile(restaurant: Place, slips: readonly WpsSlip[]): string[] {
  const { establishment, routing } = wpsCodes(restaurant);
  const withoutAccount = payeesOf(slips).filter(
    ({ staff_payroll_profiles: account }) => !account?.bank_iban && !account?.bank_account_no,
  ).length;
  return [
    !establishment && "the establishment code",
    !routing && "the bank's routing code",
    withoutAccount > 0 && `${withoutAccount} account${withoutAccount > 1 ? "s" : ""}`,
  ].filter((part) => typeof part === "string");
}

/** The salary file of the United Arab Emirates: one line for the employer, one for each payee. */
export function buildWpsSif(
  restaurant: Place,
  periodMonth: string,
  slips: readonly WpsSlip[],
  now = new Date(),
): string {
  const codes = wpsCodes(restaurant);
  const payees = payeesOf(slips);
  const routing = codes.routing || ROUTING;
  const total = payees.reduce((sum, { net_pay }) => sum + Number(net_pay), 0);
  const time = [now.getHours(), now.getMinutes()].map((part) => String(part).padStart(2, "0"));
  const employer = [
    "EDR",
    (codes.establishment || ESTABLISHMENT).padEnd(13, "0"),
    routing.padEnd(9, "0"),
    now.toISOString().slice(0, 10).replaceAll("-", ""),
    time.join(""),
    periodMonth.replace("-", ""),
    payees.length,
    total.toFixed(2),
    "AED",
  ];
  const people = payees.map(({ staff_payroll_profiles: account, ...slip }) => [
    "SDR",
    (field(account?.national_id_number) || slip.user_id.replaceAll("-", "").slice(0, 14)).padEnd(
      14,
      "0",
    ),
    (field(account?.bank_ifsc_or_routing) || routing).padEnd(9, "0"),
    (field(account?.bank_iban) || field(account?.bank_account_no) || ACCOUNT)
      .slice(0, 23)
      .padEnd(23, "X"),
    slip.period_start ?? `${periodMonth}-01`,
    slip.period_end ?? `${periodMonth}-28`,
    slip.days_in_period,
    Number(slip.base_salary).toFixed(2),
    // Everything on top of the basic pay, or the lines would not add up to the total.
    (Number(slip.gross_pay) - Number(slip.base_salary)).toFixed(2),
    Number(slip.total_deductions).toFixed(2),
  ]);
  return [employer, ...people].map((fields) => fields.join(",")).join("\r\n");
}

/** The file knows no quotes, and an IBAN written in groups would lose its last digits. */
const field = (value: unknown) => String(value ?? "").replace(/[\s,]/g, "");

type PayoutSlip = {
  net_pay: number;
  payment_status: string;
  slip_meta: PayoutDetails;
};
type PayoutDetails = Partial<
  Record<
    | "employee_name"
    | "payment_method"
    | "bank_name"
    | "bank_account"
    | "routing_or_ifsc"
    | "iban"
    | "upi_id",
    string | null
  >
>;

const BANK_SHEET = [
  ["Employee", ({ slip_meta }) => slip_meta.employee_name],
  ["Payment Method", ({ slip_meta }) => slip_meta.payment_method],
  ["Bank", ({ slip_meta }) => slip_meta.bank_name],
  ["Account Number", ({ slip_meta }) => slip_meta.bank_account],
  ["Routing / IFSC", ({ slip_meta }) => slip_meta.routing_or_ifsc],
  ["IBAN", ({ slip_meta }) => slip_meta.iban],
  ["UPI ID", ({ slip_meta }) => slip_meta.upi_id],
  ["Amount", ({ net_pay }) => Number(net_pay).toFixed(2)],
] as const satisfies [string, (slip: PayoutSlip) => string | null | undefined][];

/** A sheet that bank portals take: who gets how much, and where. */
export function buildBankPayoutCsv(
  { currency }: Pick<Restaurant, "currency">,
  periodLabel: string,
  slips: readonly PayoutSlip[],
): string {
  const header = [...BANK_SHEET.map(([title]) => title), "Currency", "Reference", "Status"];
  const rows = slips.map((slip) => [
    ...BANK_SHEET.map(([, value]) => value(slip)),
    currency,
    `Salary ${periodLabel.replaceAll("_", " ")}`,
    slip.payment_status === "paid" ? "Paid" : "Unpaid",
  ]);
  return [header, ...rows].map(csvRow).join("\r\n");
}
