/*
 * Checks the staff helpers that need no backend: usernames and first passwords, filtering and
 * grouping of the directory, and permission overrides. The directory tests share one small list,
 * whose order matters because the filter is expected to keep it.
 */
import { expect, test } from "vitest";
import { filterStaff, groupByRole } from "./directory";
import { generateStaffPassword, PASSWORD_WORDS, usernameSlug } from "./first-login";
import { permissionState, toggleOverride } from "./permission-overrides";
import type { StaffMember } from "./queries";

// "é " is one run of other characters and becomes a single dot. The last name is cut at 24
// characters, exactly after "bartholomewe", so no dot is left at the end.
test.each([
  [" Front Desk 2 ", "front.desk.2"],
  ["Café Lead", "caf.lead"],
  ["__Night--Porter__", "night.porter"],
  ["☆☆", ""],
  ["Maximiliana Bartholomewe Smith", "maximiliana.bartholomewe"],
])("%s signs in as %s", (name, slug) => expect(usernameSlug(name)).toBe(slug));

test("a first password is one of the words and four digits", () => {
  // The password is random, so many draws are checked for the range 1000 to 9999.
  for (let i = 0; i < 200; i++) {
    const [word, number] = generateStaffPassword().split("-");
    expect(PASSWORD_WORDS).toContain(word);
    expect(Number(number)).toBeGreaterThanOrEqual(1000);
    expect(Number(number)).toBeLessThanOrEqual(9999);
  }
});

const person = (username: string, role: string | null, more: Partial<StaffMember> = {}) =>
  ({ user_id: username, username, role, active: true, ...more }) as StaffMember;
const STAFF = [
  person("zoe", "waiter"),
  person("adam", "restaurant_admin"),
  person("gone", "waiter", { active: false }),
  person("partner", "franchisee_owner"),
  person("nobody", null),
];

// The search ignores case and outer blanks and looks at the role too: "admin" finds adam through
// `restaurant_admin`. Under "all" the inactive waiter appears as well.
test.each([
  { status: "active", search: "", found: ["zoe", "adam", "partner", "nobody"] },
  { status: "all", search: "WAITER ", found: ["zoe", "gone"] },
  { status: "active", search: "admin", found: ["adam"] },
  { status: "on_clock", search: "", found: ["zoe"] },
] as const)("$status staff found by “$search”", ({ status, search, found }) => {
  const shown = filterStaff(STAFF, new Set(["zoe"]), status, search);
  expect(shown.map(({ username }) => username)).toEqual(found);
});

// A person without a role lands under "staff".
test("roles stand in the order of the house, others after them by name", () => {
  expect(groupByRole(STAFF).map(({ title }) => title)).toEqual([
    "Admin",
    "Waiter",
    "Franchisee Owner",
    "staff",
  ]);
});

// In the last case a grant beats a revocation of the same key. Toggling then removes both entries
// and leaves a single "-pos". A bare "pos" outside the role is a grant, so one toggle just drops
// it.
test.each([
  { inRole: true, overrides: [], once: ["-pos"], isInEffect: true },
  { inRole: false, overrides: [], once: ["+pos"], isInEffect: false },
  { inRole: false, overrides: ["pos"], once: [], isInEffect: true },
  { inRole: true, overrides: ["-pos", "+pos"], once: ["-pos"], isInEffect: true },
])("$overrides, in the role: $inRole, toggled gives $once", (given) => {
  const { inRole, overrides, once, isInEffect } = given;
  expect(permissionState("pos", inRole, overrides).isInEffect).toBe(isInEffect);
  expect(toggleOverride("pos", inRole, overrides)).toEqual(once);
});
