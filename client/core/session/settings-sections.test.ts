/*
 * Checks how stored settings become usable values, with plain inputs and no mocks or shared state.
 * The kitchen flow goes through reading, re-reading and patching, and its limits then drive the
 * urgency of a ticket. The other cases cover discount arithmetic in both offer modes and the
 * fallbacks for a venue's position.
 */
import { expect, test } from "vitest";
import {
  applyOffers,
  attendanceRules,
  kitchenFlowWithPatch,
  normalizeKitchenFlow,
  ticketUrgency,
} from "./settings-sections";

test("the kitchen flow is complete and stays as it is when read again", () => {
  // Both kinds of repair are in here: a number kept as a string, and two limits in the wrong
  // order.
  const stored = {
    kitchen_flow: {
      warn_minutes: "20",
      late_minutes: 12,
      action_level: "none",
      sound_alerts: false,
    },
  };
  const flow = normalizeKitchenFlow(stored);
  // The late limit of 12 is below the warning limit of 20, so it is raised to 20 + 1 = 21. "none"
  // is not a known action level and reads as "both", while the stored false survives its default
  // of true.
  expect(flow).toMatchObject({
    warn_minutes: 20,
    late_minutes: 21,
    action_level: "both",
    sound_alerts: false,
  });
  // Normalizing has to be idempotent, because kitchenFlowWithPatch normalizes a flow that was
  // normalized before.
  expect(normalizeKitchenFlow({ kitchen_flow: flow })).toEqual(flow);
  // The late limit stays at its default of 15, since 15 is already above 5 + 1.
  expect(kitchenFlowWithPatch({}, { warn_minutes: 5 })).toMatchObject({
    warn_minutes: 5,
    late_minutes: 15,
  });
});

test("a ticket turns amber and red exactly at its limits", () => {
  // Without settings the limits are the defaults, 8 and 15, which the ages below straddle by one
  // minute.
  const flow = normalizeKitchenFlow(undefined);
  expect([7, 8, 14, 15].map((age) => ticketUrgency(age, flow))).toEqual([
    "ok",
    "warn",
    "warn",
    "late",
  ]);
});

test("two offers on one bill", () => {
  const offers = [
    { label: "Happy Hour", percent: 20 },
    { label: "Member Perk", percent: 10 },
  ];
  // Only the higher percentage counts: 20% of 1000 is 200, which leaves 800.
  expect(applyOffers(1000, offers, "best_single")).toEqual({
    lines: [{ label: "Happy Hour", amount: 200 }],
    total: 800,
  });
  // The second offer takes 10% of the 800 that are left, not of the full 1000, hence 80.
  expect(applyOffers(1000, offers, "stack").lines.map(({ amount }) => amount)).toEqual([200, 80]);
  // No offers must leave the bill untouched, even though there is no best one to pick.
  expect(applyOffers(1000, [], "stack")).toEqual({ lines: [], total: 1000 });
});

test("a venue without a pin has none", () => {
  // A null in the settings falls through to the restaurant's own columns, and as those are absent
  // too, the result is null, not 0.
  expect(attendanceRules({ settings: { location: { lat: null } } })).toMatchObject({
    lat: null,
    lng: null,
  });
  // With no settings at all, the restaurant's own coordinates are used, and the radius takes its
  // default.
  expect(attendanceRules({ lat: 12.9, lng: 77.6 })).toMatchObject({ lat: 12.9, radiusMeters: 100 });
});
