/*
 * Checks the text of the salary file and of the bank sheet, and the links into the payroll hub, by
 * calling their builders directly. The cases vary one shared slip, so a change to its amounts or
 * dates moves the expected lines of several tests.
 */
import { expect, test } from "vitest";
import { payrollHubLink } from "./hub-link";
import { buildBankPayoutCsv, buildWpsSif, missingInWpsFile } from "./payout-files";

const slip = {
  user_id: "1a2b3c4d-5e6f-7081-9203-a4b5c6d7e8f9",
  period_start: "2026-06-01",
  period_end: "2026-06-30",
  days_in_period: 30,
  base_salary: 5000,
  // 700 of allowances and overtime, and a bonus of 300 that was added by hand.
  gross_pay: 6000,
  total_deductions: 250.5,
  net_pay: 5749.5,
  payment_status: "unpaid",
  staff_payroll_profiles: null,
};

test("the lines of the salary file add up to its total", () => {
  const account = {
    national_id_number: "784-1990",
    bank_ifsc_or_routing: null,
    bank_iban: "AE07 0331 2345 6789 0123 456",
    bank_account_no: "1",
  };
  // The moment is passed in, 1 July at 09:05 local time as months count from 0, so the time column
  // can be compared.
  const file = buildWpsSif(
    { settings: {} },
    "2026-06",
    [slip, { ...slip, staff_payroll_profiles: account }],
    new Date(2026, 6, 1, 9, 5),
  );
  const [employer, first, second] = file.split("\r\n").map((line) => line.split(","));
  expect(employer?.slice(1, 3).map((code) => code.length)).toEqual([13, 9]);
  // Two slips of 5749.50 make 11499.00.
  expect(employer?.slice(4)).toEqual(["0905", "202606", "2", "11499.00", "AED"]);
  expect(first).toEqual([
    ...["SDR", "1a2b3c4d5e6f70", "033000000", `AE${"0".repeat(21)}`],
    ...["2026-06-01", "2026-06-30", "30", "5000.00", "1000.00", "250.50"],
  ]);
  // The short id is filled with zeros to 14 characters. The IBAN loses its spaces and wins over
  // the account number.
  expect(second?.slice(1, 4)).toEqual(["784-1990000000", "033000000", "AE070331234567890123456"]);
  expect(file.endsWith("\n")).toBe(false);
});

test("the salary file pays nobody again who got the wage early", () => {
  const early = { ...slip, user_id: "early", payment_status: "paid" };
  const place = { settings: { wps_establishment_code: "1", wps_bank_routing_code: "2" } };
  const linesOf = (slips: (typeof slip)[]) =>
    buildWpsSif(place, "2026-06", slips)
      .split("\r\n")
      .map((line) => line.split(","));
  const [employer, ...people] = linesOf([early, slip]);
  // Only the unpaid slip counts, in the number of payees and in the total.
  expect(employer?.slice(6, 8)).toEqual(["1", "5749.50"]);
  expect(people.map((fields) => fields[1])).toEqual(["1a2b3c4d5e6f70"]);
  // Neither slip has an account, but the one already paid is not asked for.
  expect(missingInWpsFile(place, [early, slip])).toEqual(["1 account"]);
  // Where the run is paid already, the file lists all of it.
  expect(linesOf([early, { ...slip, payment_status: "paid" }])).toHaveLength(3);
});

test("a name with a comma stays one column of the bank sheet", () => {
  const paid = { ...slip, payment_status: "paid", slip_meta: { employee_name: "Rao, Anu" } };
  const [, row] = buildBankPayoutCsv({ currency: "INR" }, "a_to_b", [paid]).split("\r\n");
  // The six details the slip lacks stay as empty columns, so the amount keeps its place.
  expect(row).toBe('"Rao, Anu",,,,,,,5749.50,INR,Salary a to b,Paid');
});

test("links into the hub name only what is set", () => {
  expect(payrollHubLink()).toBe("/payroll");
  expect(payrollHubLink({ tab: "runs", userId: "7", newRun: true })).toBe(
    "/payroll?tab=runs&user=7&newRun=1",
  );
});
