/*
 * Translates between stored staff data and the draft that the dialog edits, in which amounts and
 * hours are text. `newStaffDraft` and `draftOfMember` build a full draft from the same defaults,
 * `withPosition` yields a partial change to merge into one, and `payrollRows` turns a draft back
 * into values for storage. The list of plain text keys is shared by reading and writing, so both
 * directions cover the same columns.
 */
import type { Database } from "../../../../backend/schema";
import type { Restaurant } from "../../../core/session/app-context";
import { venueBusinessDate } from "../../../core/venue-time";
import { generateStaffPassword } from "../first-login";
import type { StaffMember } from "../queries";

type Tables = Database["public"]["Tables"];
export type PayrollProfile = Tables["staff_payroll_profiles"]["Row"];
export type StaffPay = Tables["staff_pay"]["Row"];
export type SalaryPosition = Tables["salary_positions"]["Row"];

/** What is stored about somebody beside their row in the staff list. */
export type StaffRecord = {
  extraPerms: string[];
  profile: PayrollProfile | null;
  pay: StaffPay | null;
};

/**
 * Each key must also be a column of the payroll profile: `draftOfMember` reads it from there and
 * `payrollRows` writes it back. A key added here travels both ways without further code.
 */
const EMPTY_TEXTS = {
  email: "",
  emergency_contact_name: "",
  emergency_contact_phone: "",
  residential_address: "",
  bank_name: "",
  bank_account_no: "",
  bank_ifsc_or_routing: "",
  bank_iban: "",
  upi_id: "",
  national_id_number: "",
  tax_id_number: "",
  social_security_number: "",
  joining_date: "",
  resignation_date: "",
};
/**
 * `Object.keys` is typed as plain strings; the cast restores the key names for indexing.
 */
const TEXTS = Object.keys(EMPTY_TEXTS) as (keyof typeof EMPTY_TEXTS)[];

/** Everything the dialog asks, as typed. */
export type StaffDraft = typeof EMPTY_TEXTS & {
  fullName: string;
  username: string;
  role: string;
  category: string | null;
  phone: string;
  supervisorId: string | null;
  active: boolean;
  extraPerms: string[];
  /** Null while the password stays as it is. */
  password: string | null;
  /** For a new one of one's own. */
  presentPassword: string;
  pin: string;
  positionId: string | null;
  payType: "monthly" | "hourly";
  /**
   * Text, so that a blank field can be told from a pay of 0.
   */
  basePay: string;
  payment_method: PayrollProfile["payment_method"];
  daily_working_hours: string;
  working_days_per_week: string;
  overtime_eligible: boolean;
  overtime_multiplier: string;
  nationality: PayrollProfile["nationality"];
};

const DEFAULTS = {
  ...EMPTY_TEXTS,
  phone: "",
  category: null,
  supervisorId: null,
  active: true,
  extraPerms: [],
  presentPassword: "",
  pin: "",
  positionId: null,
  payType: "monthly",
  basePay: "",
  payment_method: "bank_transfer",
  daily_working_hours: "8",
  working_days_per_week: "6",
  overtime_eligible: true,
  overtime_multiplier: "1.5",
  nationality: "citizen",
} as const;

/** Who is entered today has joined today, as the restaurant counts days: wages begin with that one. */
export function newStaffDraft(
  { timezone, business_day_start }: Pick<Restaurant, "timezone" | "business_day_start">,
  now = Date.now(),
): StaffDraft {
  // `extraPerms` gets an array of its own, because the one in `DEFAULTS` is read-only and shared
  // by all drafts.
  return {
    ...DEFAULTS,
    extraPerms: [],
    fullName: "",
    username: "",
    role: "waiter",
    password: generateStaffPassword(),
    joining_date: venueBusinessDate(timezone, business_day_start, now),
  };
}

export function draftOfMember(member: StaffMember, { extraPerms, profile, pay }: StaffRecord) {
  // Defaults come first, so somebody without profile and pay still gets a complete draft, with 8
  // hours, 6 days and a multiplier of 1.5. A supervisor in the profile takes precedence over the
  // one in the staff list.
  const draft: StaffDraft = {
    ...DEFAULTS,
    extraPerms,
    fullName: member.full_name ?? "",
    username: member.username ?? "",
    role: member.role ?? "",
    category: member.category,
    phone: member.phone ?? "",
    supervisorId: profile?.supervisor_id || member.supervisor_id,
    active: member.active,
    password: null,
  };
  if (profile) {
    // Empty columns become "" because the inputs need text; `payrollRows` turns blanks into null
    // again.
    for (const key of TEXTS) draft[key] = profile[key] ?? "";
    draft.positionId = profile.position_id;
    draft.basePay = String(profile.custom_base_pay ?? "");
    draft.payment_method = profile.payment_method;
    draft.daily_working_hours = String(profile.daily_working_hours);
    draft.working_days_per_week = String(profile.working_days_per_week);
    draft.overtime_eligible = profile.overtime_eligible;
    draft.overtime_multiplier = String(profile.overtime_multiplier);
    draft.nationality = profile.nationality;
  }
  // Has to follow the profile, since a stored wage replaces its custom base pay. With
  // `custom_base_pay` 100 and an `hourly_rate` of 120 paid hourly, `basePay` ends as "120".
  if (pay) {
    draft.payType = pay.pay_type;
    const amount = draft.payType === "hourly" ? pay.hourly_rate : pay.monthly_salary;
    // A missing or zero amount leaves the base pay from the profile in place.
    if (amount) draft.basePay = String(amount);
  }
  return draft;
}

/** A position brings its pay and hours along; without one they stay as they are. */
export function withPosition(position: SalaryPosition | undefined): Partial<StaffDraft> {
  if (!position) return { positionId: null };
  // The draft has no daily pay type, so "daily" becomes "monthly" here; the amount is copied
  // unchanged.
  return {
    positionId: position.id,
    basePay: String(position.base_pay),
    payType: position.pay_type === "hourly" ? "hourly" : "monthly",
    daily_working_hours: String(position.daily_working_hours),
    working_days_per_week: String(position.working_days_per_week),
    overtime_eligible: position.overtime_eligible,
    overtime_multiplier: String(position.overtime_rate_multiplier),
  };
}

/** The rows of pay and payroll profile that the draft stands for. */
export function payrollRows(draft: StaffDraft) {
  // The blank test comes first because `Number("")` is 0: a blank field gives null and no pay row,
  // while "0" gives a pay of 0.
  const basePay = draft.basePay.trim() === "" ? null : Number(draft.basePay);
  const isHourly = draft.payType === "hourly";
  const texts = Object.fromEntries(TEXTS.map((key) => [key, draft[key].trim() || null])) as Record<
    keyof typeof EMPTY_TEXTS,
    string | null
  >;
  // Just one of the two rates is filled: "120" paid hourly gives `hourly_rate` 120 and
  // `monthly_salary` null. Hours, days and multiplier fall back to 8, 6 and 1.5 when the text is
  // blank, zero or not a number.
  return {
    pay:
      basePay === null
        ? null
        : {
            pay_type: draft.payType,
            hourly_rate: isHourly ? basePay : null,
            monthly_salary: isHourly ? null : basePay,
          },
    profile: {
      ...texts,
      position_id: draft.positionId,
      supervisor_id: draft.supervisorId,
      custom_base_pay: basePay,
      payment_method: draft.payment_method,
      daily_working_hours: Number(draft.daily_working_hours) || 8,
      working_days_per_week: Number(draft.working_days_per_week) || 6,
      overtime_eligible: draft.overtime_eligible,
      overtime_multiplier: Number(draft.overtime_multiplier) || 1.5,
      nationality: draft.nationality,
    },
  };
}
