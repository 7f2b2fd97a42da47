import type { Customer, GlobalGuest } from "../../core/guests/directory";

/** The guests of other restaurants whom this one doesn't list already. */
export function notListedYet(
  strangers: readonly GlobalGuest[],
  known: readonly Pick<Customer, "email" | "phone_key">[],
): GlobalGuest[] {
  const emails = new Set(known.map(({ email }) => email?.toLowerCase()).filter(Boolean));
  const phones = new Set(known.map(({ phone_key }) => phone_key));
  return strangers.filter(
    ({ email, phone_key }) =>
      !(email && emails.has(email.toLowerCase())) &&
      (phone_key.startsWith("email:") || !phones.has(phone_key)),
  );
}

/** What was searched for in vain begins the record of a new guest. */
export function newCustomerFrom(text: string): Partial<Customer> {
  if (/^[\d+\s-]+$/.test(text)) return { phone: text };
  return text.includes("@") ? { email: text } : { name: text };
}
