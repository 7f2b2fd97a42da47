/*
 * Works out statutory deductions and employer contributions from one table, and picks the country
 * whose rules a restaurant follows. `statutoryDeductions` first scales the pay to a full month,
 * then drops the lines that aren't due and charges the rest, for employee and employer in the same
 * way. Rates and limits live in the table, so changing one needs no new code, but the labels are
 * the keys of the result and state percentages of their own. Amounts are rounded line by line
 * before they are added up, and capped lines may keep cents.
 */
import type { Row } from "../../../backend/schema";
import type { Restaurant } from "../../core/session/app-context";
import { wholeUnits } from "./whole-units";

export type PayrollCountry = "IN" | "AE" | "LK" | "MY" | "OTHER";
export type Nationality = Row<"staff_payroll_profiles">["nationality"];

/**
 * `satisfies` demands an entry for each PayrollCountry, while `as const` keeps the literal texts
 * as types. The keys also decide at run time which codes count as a country.
 */
export const PAYROLL_COUNTRIES = {
  IN: {
    id: "IN",
    name: "India",
    flag: "🇮🇳",
    currency: "INR",
    symbol: "₹",
    statutoryLabels: [
      "EPF (12%)",
      "ESI (0.75% / 3.25%)",
      "Professional Tax (PT)",
      "Gratuity Act 1972",
      "TDS",
    ],
    description:
      "Complies with Indian EPFO, ESIC, State Professional Tax slabs, and Gratuity provisions.",
    hasWps: false,
    hasProvidentFund: true,
    incomeTaxLabel: "TDS (Income Tax)",
  },
  AE: {
    id: "AE",
    name: "United Arab Emirates",
    flag: "🇦🇪",
    currency: "AED",
    symbol: "AED",
    statutoryLabels: [
      "WPS SIF Export",
      "0% Income Tax",
      "GPSSA (UAE Nationals)",
      "EOSB Gratuity (Decree-Law 33)",
    ],
    description:
      "Complies with UAE MOHRE Wages Protection System (WPS), GPSSA pensions, and End-of-Service Gratuity.",
    hasWps: true,
    hasProvidentFund: false,
    incomeTaxLabel: "Personal Income Tax (0%)",
  },
  LK: {
    id: "LK",
    name: "Sri Lanka",
    flag: "🇱🇰",
    currency: "LKR",
    symbol: "Rs",
    statutoryLabels: [
      "EPF (8% / 12%)",
      "ETF (3% Employer)",
      "APIT Withholding",
      "Payment of Gratuity Act No. 12",
    ],
    description:
      "Complies with Sri Lankan Central Bank EPF, ETF Board contributions, and Inland Revenue APIT.",
    hasWps: false,
    hasProvidentFund: true,
    incomeTaxLabel: "APIT Withholding",
  },
  MY: {
    id: "MY",
    name: "Malaysia",
    flag: "🇲🇾",
    currency: "MYR",
    symbol: "RM",
    statutoryLabels: [
      "KWSP / EPF (11% / 12-13%)",
      "PERKESO / SOCSO",
      "SIP / EIS (0.2%)",
      "PCB / MTD Tax",
    ],
    description:
      "Complies with Malaysian EPF/KWSP Act 1991, SOCSO/PERKESO, EIS, and LHDN PCB tax deductions.",
    hasWps: false,
    hasProvidentFund: true,
    incomeTaxLabel: "PCB / MTD Tax",
  },
  OTHER: {
    id: "OTHER",
    name: "Global / Generic",
    flag: "🌐",
    currency: "USD",
    symbol: "$",
    statutoryLabels: ["Social Security", "Health Insurance", "Standard Withholding Tax"],
    description:
      "Standard international payroll structure with customizable allowances, statutory rates, and tax withholding.",
    hasWps: false,
    hasProvidentFund: false,
    incomeTaxLabel: "Income Tax Withholding",
  },
} as const satisfies Record<PayrollCountry, { id: PayrollCountry; [fact: string]: unknown }>;

/** How one line of a payslip follows from the pay. */
export type StatutoryLine = {
  /**
   * Becomes the key under which the amount is returned, so two lines that can be due together on
   * one side need different labels; else the later one replaces the earlier.
   */
  label: string;
  /** A share of basic or gross pay, or the same amount for everybody. */
  of?: "base" | "gross";
  /**
   * A fraction: 0.0075 is 0.75%. It is applied to a month's pay, so the gratuity provisions are
   * divided by 12 in the table.
   */
  share?: number;
  fixed?: number;
  /** Only the pay up to here, or above here, is charged. */
  payUpTo?: number;
  /**
   * Exclusive: at exactly this pay the line isn't due and is left out of the result.
   */
  payAbove?: number;
  /** The most that is charged, cents included. */
  most?: number;
  /** The line is due only for these people, and for a gross pay in these bounds. */
  for?: readonly Nationality[];
  /**
   * The first two bounds include their own value, the third doesn't: a Malaysian gross of 5000
   * gets the employer's 13% line, anything above it the 12% one, and no pay gets both.
   */
  grossFrom?: number;
  grossUpTo?: number;
  grossAbove?: number;
};

/**
 * "pr" counts as settled in Malaysia but not as a citizen in the Emirates, so the pension lines
 * there don't apply.
 */
const CITIZENS = ["citizen"] as const;
const SETTLED = ["citizen", "pr"] as const;
const EXPATS = ["expat"] as const;

/** Who pays what, in the order in which payslips list it. */
export const STATUTORY_LINES: Record<
  PayrollCountry,
  { employee: readonly StatutoryLine[]; employer: readonly StatutoryLine[] }
> = {
  IN: {
    employee: [
      { label: "EPF (Employee 12%)", of: "base", share: 0.12, payUpTo: 15_000 },
      { label: "ESI (Employee 0.75%)", of: "gross", share: 0.0075, grossUpTo: 21_000 },
      { label: "Professional Tax (PT)", fixed: 200, grossFrom: 15_000 },
    ],
    employer: [
      { label: "EPF (Employer 3.67% + EPS 8.33%)", of: "base", share: 0.12, payUpTo: 15_000 },
      { label: "EPF Admin & EDLI (1%)", of: "base", share: 0.01, payUpTo: 15_000 },
      { label: "ESI (Employer 3.25%)", of: "gross", share: 0.0325, grossUpTo: 21_000 },
      { label: "Gratuity Provision (Act 1972)", of: "base", share: 15 / 26 / 12 },
    ],
  },
  AE: {
    employee: [
      { label: "GPSSA Pension (UAE National 5%)", of: "base", share: 0.05, for: CITIZENS },
    ],
    employer: [
      { label: "GPSSA Pension (Employer 12.5%)", of: "base", share: 0.125, for: CITIZENS },
      { label: "EOSB Gratuity Provision (UAE Labour Law)", of: "base", share: 21 / 30 / 12 },
    ],
  },
  LK: {
    employee: [
      { label: "EPF (Employee 8%)", of: "gross", share: 0.08 },
      { label: "APIT (Income Tax Withholding)", of: "gross", share: 0.06, payAbove: 100_000 },
    ],
    employer: [
      { label: "EPF (Employer 12%)", of: "gross", share: 0.12 },
      { label: "ETF (Employer 3%)", of: "gross", share: 0.03 },
      { label: "Gratuity Provision (Act No. 12)", of: "base", share: 0.5 / 12 },
    ],
  },
  MY: {
    employee: [
      { label: "KWSP / EPF (Employee 11%)", of: "gross", share: 0.11, for: SETTLED },
      { label: "KWSP / EPF (Expat 11%)", of: "gross", share: 0.11, for: EXPATS },
      {
        label: "PERKESO / SOCSO (Employee)",
        of: "gross",
        share: 0.005,
        payUpTo: 5000,
        most: 24.75,
      },
      { label: "SIP / EIS (Employee 0.2%)", of: "gross", share: 0.002, payUpTo: 5000, most: 9.9 },
      { label: "PCB / MTD (Income Tax)", of: "gross", share: 0.08, payAbove: 4000 },
    ],
    employer: [
      {
        label: "KWSP / EPF (Employer 13%)",
        of: "gross",
        share: 0.13,
        grossUpTo: 5000,
        for: SETTLED,
      },
      {
        label: "KWSP / EPF (Employer 12%)",
        of: "gross",
        share: 0.12,
        grossAbove: 5000,
        for: SETTLED,
      },
      { label: "KWSP / EPF (Employer Flat)", fixed: 5, for: EXPATS },
      {
        label: "PERKESO / SOCSO (Employer)",
        of: "gross",
        share: 0.0175,
        payUpTo: 5000,
        most: 86.65,
      },
      { label: "SIP / EIS (Employer 0.2%)", of: "gross", share: 0.002, payUpTo: 5000, most: 9.9 },
    ],
  },
  OTHER: {
    employee: [
      { label: "Social Security / Pension (5%)", of: "gross", share: 0.05 },
      { label: "Health Insurance (2%)", of: "gross", share: 0.02 },
      { label: "Income Tax Withholding (5%)", of: "gross", share: 0.05, payAbove: 1000 },
    ],
    employer: [
      { label: "Social Security Contribution (5%)", of: "gross", share: 0.05 },
      { label: "Employer Health Contribution (3%)", of: "gross", share: 0.03 },
    ],
  },
};

/**
 * `hasOwn` looks at the table's own keys; the `in` operator would also accept inherited names such
 * as "toString".
 */
export const isPayrollCountry = (code: unknown): code is PayrollCountry =>
  typeof code === "string" && Object.hasOwn(PAYROLL_COUNTRIES, code);

type Place = Pick<Restaurant, "currency" | "timezone" | "settings">;

/** The rule that the restaurant chose, else the one that fits where it is. */
export function payrollCountryFor(restaurant: Partial<Place>): PayrollCountry {
  const { payroll_country: chosen, country } = restaurant.settings ?? {};
  // An unknown code isn't an error: it counts as no choice, and the next clue decides.
  if (isPayrollCountry(chosen)) return chosen;
  if (isPayrollCountry(country)) return country;
  const currency = restaurant.currency?.toUpperCase() ?? "";
  const zone = restaurant.timezone?.toLowerCase() ?? "";
  // The first match wins, so the order settles contradictions: rupees with Dubai's time zone give
  // AE, because IN is tried last.
  if (currency === "AED" || zone.includes("dubai")) return "AE";
  if (currency === "MYR" || zone.includes("kuala_lumpur")) return "MY";
  if (currency === "LKR" || zone.includes("colombo")) return "LK";
  if (currency === "INR" || /kolkata|calcutta/.test(zone)) return "IN";
  return "OTHER";
}

/**
 * What the law takes from a person's pay, and what it costs the employer on top. Its limits and fixed amounts are a
 * month's: whoever is paid for a part of one owes that part.
 */
export function statutoryDeductions(
  country: string,
  grossPay: number,
  baseSalary: number,
  profile?: { nationality?: string | null } | null,
  partOfMonth = 1,
) {
  // Limits are compared with what a full month would bring. 10,000 for half a month counts as
  // 20,000: ESI is due, as that is within 21,000, and comes to 20,000 × 0.0075 × 0.5 = 75.
  // `partOfMonth` has to be above zero, since the pay is divided by it.
  const pay = { gross: grossPay / partOfMonth, base: baseSalary / partOfMonth, part: partOfMonth };
  // Null and empty count as a citizen. The cast checks nothing: an unknown text gets the lines
  // without `for` and none of those with it.
  const nationality = (profile?.nationality || "citizen") as Nationality;
  // Codes outside the table are charged by the generic rules, as "FR" is in the tests.
  const { employee, employer } = STATUTORY_LINES[isPayrollCountry(country) ? country : "OTHER"];
  const employeeDeductions = amountsOf(employee, pay, nationality);
  const employerContributions = amountsOf(employer, pay, nationality);
  return {
    employeeDeductions,
    totalEmployeeDeductions: sumOf(employeeDeductions),
    employerContributions,
    totalEmployerContributions: sumOf(employerContributions),
  };
}

/**
 * Gross and base are those of a full month; `part` turns the amounts back into those of the
 * period.
 */
type Pay = { gross: number; base: number; part: number };

/**
 * Keeps the order of the table. A line that isn't due is absent rather than zero.
 */
function amountsOf(lines: readonly StatutoryLine[], pay: Pay, nationality: Nationality) {
  return Object.fromEntries(
    lines
      .filter((line) => isDue(line, pay, nationality))
      .map((line) => [line.label, amountOf(line, pay)]),
  );
}

function isDue(line: StatutoryLine, pay: Pay, nationality: Nationality) {
  // The defaults let a line without bounds pass at zero pay, where it comes to 0; -1 serves the
  // strict comparisons, which 0 would fail. A line without `of`, such as a fixed one, is tested
  // against gross pay.
  return (
    (line.for?.includes(nationality) ?? true) &&
    pay.gross >= (line.grossFrom ?? 0) &&
    pay.gross <= (line.grossUpTo ?? Number.POSITIVE_INFINITY) &&
    pay.gross > (line.grossAbove ?? -1) &&
    pay[line.of ?? "gross"] > (line.payAbove ?? -1)
  );
}

function amountOf({ of, share = 0, fixed, payUpTo, payAbove = 0, most }: StatutoryLine, pay: Pay) {
  if (fixed !== undefined) return wholeUnits(fixed * pay.part);
  // The slice between the limits is charged: 6000 in Malaysia with `payAbove` 4000 leaves 2000,
  // and 8% of it is 160. `isDue` has ruled out pay at or below `payAbove` before, so the slice
  // doesn't turn negative.
  const charged = Math.min(pay[of ?? "gross"], payUpTo ?? Number.POSITIVE_INFINITY) - payAbove;
  // The cap comes after the rounding, else 24.75 would lose its cents. It shrinks with the part of
  // the month too: to 12.375 for half of one, and the total is then rounded to cents.
  return Math.min(
    wholeUnits(charged * share * pay.part),
    (most ?? Number.POSITIVE_INFINITY) * pay.part,
  );
}

/** Capped lines carry cents, and cents don't add up exactly in binary. */
const sumOf = (amounts: Record<string, number>) =>
  Math.round(Object.values(amounts).reduce((sum, amount) => sum + amount, 0) * 100) / 100;
