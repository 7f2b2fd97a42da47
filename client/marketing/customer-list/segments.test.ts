/*
 * Covers the parts of the customer list where dates and free text easily go wrong: birthdays by
 * calendar day, the CSV format and the encoding of names in mail links.
 */
import { expect, test } from "vitest";
import type { Customer } from "../../core/guests/directory";
import { greetingMailLink } from "./greetings";
import { birthdayIs, customersAsCsv } from "./segments";

test("birthdays go by the venue's day", () => {
  expect(birthdayIs("1990-05-31", "2026-05-31")).toBe("today");
  expect(birthdayIs("1990-05-01", "2026-05-31")).toBe("this_month");
  expect(birthdayIs("1990-02-28", "2026-05-31")).toBeNull();
  // Someone born on 29 February isn't matched to the 28th in a common year; the month still
  // counts.
  expect(birthdayIs("1992-02-29", "2026-02-28")).toBe("this_month");
});

test("guests are exported with quoted cells and the venue's dates", () => {
  // The visit at 20:00 UTC on 30 May is 01:30 on the 31st in Kolkata, so the expected row has the
  // later date. The name holds quotes to show them doubled.
  const guest = {
    name: 'Asha "A" R.',
    phone: "+91 98450",
    email: null,
    points: 5,
    visits: 2,
    lifetime_spend: 1200.5,
    last_visit_at: "2026-05-30T20:00:00Z",
    birthday: "1990-05-31",
    marketing_opt_in: true,
  } as Customer;
  const [, row, ...rest] = customersAsCsv([guest], "Asia/Kolkata").split("\n");
  expect(row).toBe(
    '"Asha ""A"" R.","+91 98450","","5","2","1200.5","2026-05-31","1990-05-31","yes"',
  );
  // One guest makes one line after the headers, with no line break at the end of the file.
  expect(rest).toEqual([]);
});

test("what a guest is called can't change the mail", () => {
  const guest = { name: "A&cc=x@y", email: "a@x.test", phone: null };
  // Unencoded, the "&cc=" in the name would be read as a mail field of its own and add a
  // recipient.
  expect(new URL(greetingMailLink(guest, "Corner", true)).searchParams.get("cc")).toBeNull();
});
