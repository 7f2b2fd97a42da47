/*
 * Checks the rules for direct online ordering from both sides: drafts that must pass and how they
 * are saved, and drafts that must be refused.
 */
import { expect, test } from "vitest";
import { directOnlineErrors, directOnlinePatch, readDirectOnline } from "./direct-online";

const { fields } = readDirectOnline({});

test.each([
  { fields: {}, saved: { free_delivery_above: null, delivery_fee: 0, estimated_prep_minutes: 30 } },
  { fields: { freeDeliveryAbove: "-5" }, saved: { free_delivery_above: 0 } },
  { fields: { freeDeliveryAbove: "0" }, saved: { free_delivery_above: 0 } },
  {
    fields: { deliveryFee: "", prepMinutes: "5.4" },
    saved: { delivery_fee: 0, estimated_prep_minutes: 5 },
  },
  { fields: { welcomeNote: "  " }, saved: { welcome_note: null } },
])("the rules are saved as typed: $fields", ({ fields: typed, saved }) => {
  // Starts from the defaults for empty settings, so a case lists just the fields it changes.
  const draft = { ...fields, ...typed };
  expect(Object.values(directOnlineErrors(draft)).join("")).toBe("");
  expect(directOnlinePatch(draft)).toMatchObject({ ...saved, require_staff_confirmation: true });
});

test.each([
  { allowDelivery: false, allowPickup: false },
  { deliveryFee: "-1" },
  { minOrder: "-1" },
  { prepMinutes: "4" },
  { prepMinutes: "181" },
  { prepMinutes: "" },
])("$allowDelivery $deliveryFee $minOrder $prepMinutes is refused", (typed) => {
  const errors = directOnlineErrors({ ...fields, ...typed });
  // Exactly one message is expected, so turning off both delivery and pickup must not be reported
  // twice.
  expect(Object.values(errors).filter(Boolean)).toHaveLength(1);
});
