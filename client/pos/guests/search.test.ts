/*
 * Checks which guests notListedYet drops as already known, and which field newCustomerFrom fills
 * from a text.
 */
import { expect, test } from "vitest";
import type { GlobalGuest } from "../../core/guests/directory";
import { newCustomerFrom, notListedYet } from "./search";

/**
 * The cast leaves out the other fields, as notListedYet reads only these two.
 */
const guest = (phone_key: string, email: string | null = null) =>
  ({ phone_key, email }) as GlobalGuest;

test("a guest of the house is not listed again as a stranger", () => {
  const strangers = [
    guest("9845012345"),
    guest("email:a@x.test", "a@x.test"),
    guest("email:b@x.test", "b@x.test"),
    guest("9000000000"),
  ];
  // The first matches by phone key, the second by e-mail in spite of its capital A, so only the
  // last two strangers remain.
  const known = [
    { phone_key: "9845012345", email: null },
    { phone_key: null, email: "A@x.test" },
  ];
  expect(notListedYet(strangers, known)).toEqual([strangers[2], strangers[3]]);
});

// "Asha 2" shows that a digit alone doesn't make a phone number.
test.each([
  ["+91 98450-12345", "phone"],
  ["asha@x.test", "email"],
  ["Asha 2", "name"],
])("%s begins the new guest's %s", (text, field) => {
  expect(newCustomerFrom(text)).toEqual({ [field]: text });
});
