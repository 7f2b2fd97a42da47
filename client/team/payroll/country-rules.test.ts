/*
 * Checks the payroll rules against given amounts, the table of rules against its own labels, and
 * the choice of a country from what a restaurant says about itself. The examples go through
 * `amounts`, which drops the labels but keeps the order of the lines, so reordering the table
 * breaks them. A sweep over pay and nationality then looks for totals that no example names.
 */
import { describe, expect, test } from "vitest";
import {
  PAYROLL_COUNTRIES,
  payrollCountryFor,
  STATUTORY_LINES,
  statutoryDeductions,
} from "./country-rules";

/**
 * Base pay equals gross unless it is given; without a nationality the rules take a citizen.
 */
const amounts = (country: string, gross: number, base = gross, nationality?: string) => {
  const result = statutoryDeductions(country, gross, base, { nationality });
  return {
    employee: Object.values(result.employeeDeductions),
    employer: Object.values(result.employerContributions),
    totals: [result.totalEmployeeDeductions, result.totalEmployerContributions],
  };
};

// Malaysia at 5000: 0.5% for SOCSO is 25 and is cut to 24.75, and 8% of the 1000 above 4000 is 80.
// India at 15,000, 21,000 and 25,000 tries the pay at its limits and beyond them.
test.each([
  { country: "IN", gross: 20_000, employee: [1800, 150, 200], employer: [1800, 150, 650, 962] },
  { country: "IN", gross: 25_000, employee: [1800, 200], employer: [1800, 150, 1202] },
  { country: "IN", gross: 12_000, employee: [1440, 90], employer: [1440, 120, 390, 577] },
  { country: "IN", gross: 15_000, employee: [1800, 113, 200], employer: [1800, 150, 488, 721] },
  { country: "IN", gross: 21_000, employee: [1800, 158, 200], employer: [1800, 150, 683, 1010] },
  { country: "AE", gross: 8000, employee: [400], employer: [1000, 467] },
  { country: "AE", gross: 8000, who: "expat", employee: [], employer: [467] },
  { country: "AE", gross: 8000, who: "pr", employee: [], employer: [467] },
  {
    country: "LK",
    gross: 150_000,
    base: 120_000,
    employee: [12_000, 3000],
    employer: [18_000, 4500, 5000],
  },
  { country: "LK", gross: 100_000, employee: [8000], employer: [12_000, 3000, 4167] },
  { country: "MY", gross: 5000, employee: [550, 24.75, 9.9, 80], employer: [650, 86.65, 9.9] },
  { country: "MY", gross: 6000, employee: [660, 24.75, 9.9, 160], employer: [720, 86.65, 9.9] },
  { country: "MY", gross: 3000, who: "expat", employee: [330, 15, 6], employer: [5, 53, 6] },
  { country: "OTHER", gross: 3000, employee: [150, 60, 100], employer: [150, 90] },
  { country: "FR", gross: 1000, employee: [50, 20], employer: [50, 30] },
])("$country, $gross earned, $who", ({ country, gross, base, who, employee, employer }) => {
  expect(amounts(country, gross, base, who)).toMatchObject({ employee, employer });
});

test("cents of capped lines add up exactly", () => {
  // 550 + 24.75 + 9.9 + 80 is 664.65; a plain sum of floats can miss it by a hair, which toEqual
  // would notice.
  expect(amounts("MY", 5000).totals).toEqual([664.65, 746.55]);
});

describe("the table of rules", () => {
  const lines = Object.values(STATUTORY_LINES).flatMap(({ employee, employer }) => [
    ...employee,
    ...employer,
  ]);

  test.each(lines.filter(({ label }) => label.includes("%")))(
    "$label charges what it says",
    (line) => {
      // A label may name two shares that are charged as one: 3.67% and 8.33% make 12%.
      const told = [...line.label.matchAll(/([\d.]+)%/g)].reduce(
        (sum, [, share]) => sum + Number(share),
        0,
      );
      expect((line.share ?? 0) * 100).toBeCloseTo(told, 10);
    },
  );

  test("nobody pays more than they earn, and nobody gets money back", () => {
    const wrong = [];
    for (const country of Object.keys(PAYROLL_COUNTRIES)) {
      for (const nationality of ["citizen", "expat", "pr"]) {
        // Steps of 250 land on the limits in the table, such as 4000, 15,000 and 21,000.
        for (let gross = 0; gross <= 160_000; gross += 250) {
          const taken = amounts(country, gross, gross, nationality).totals[0] ?? -1;
          if (taken < 0 || taken > gross) wrong.push({ country, nationality, gross, taken });
        }
      }
    }
    expect(wrong).toEqual([]);
  });
});

// A valid choice beats the country, the country beats currency and zone, and Dubai's zone beats
// rupees. "toString" is a name that objects inherit, not a country.
test.each([
  [{ settings: { payroll_country: "OTHER", country: "AE" }, currency: "INR" }, "OTHER"],
  [{ settings: { payroll_country: "XX", country: "LK" }, currency: "INR" }, "LK"],
  [{ settings: { payroll_country: "toString" }, currency: "aed" }, "AE"],
  [{ currency: "INR", timezone: "Asia/Dubai" }, "AE"],
  [{ currency: "USD", timezone: "Asia/Calcutta" }, "IN"],
  [{ currency: "EUR", timezone: "Asia/Kuala_Lumpur" }, "MY"],
  [{}, "OTHER"],
])("%j follows the rule of %s", (restaurant, country) => {
  expect(payrollCountryFor(restaurant)).toBe(country);
});
