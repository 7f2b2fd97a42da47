/*
 * Registers guests through the backend's rpc calls and checks when two entries count as one
 * person. Both tests share one backend and one restaurant, and nothing is reset between them. The
 * first compares the whole customers table, so it has to run before the second, which adds Nils
 * and changes what waiters may do.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
});
afterAll(() => back.close());

/**
 * Gives the guest on success and the bare error code on a refusal, so that tests can compare
 * either as a value. The spread comes last, so a guest's own id replaces the random one.
 */
const register = async (guest: object, role = "waiter") => {
  const args = { p_restaurant_id: place.id, p_guest: { id: randomUUID(), visits: 1, ...guest } };
  const { data, error } = await (await place.as(role)).rpc("register_guest", args);
  return error ? error.code : (data as { id: string; name: string });
};
const guests = () => back.sql("select name, phone from customers order by created_at");

test("a guest who is written down again, with or without an answer, is the one on file", async () => {
  const id = randomUUID();
  const mira = await register({ id, name: "Mira", phone: "+91 98200 04567", email: "m@mail.test" });
  expect(mira).toMatchObject({ id, name: "Mira" });
  // The answer was lost, a colleague is quicker with another spelling, and a third one knows her address.
  expect(await register({ id, name: "Mira", phone: "9820004567" })).toMatchObject({ id });
  // Both carry new ids and run at once. They can lead to Mira's id only by the digits 9820004567,
  // which both spellings of her number end with, or by her address in another case.
  const both = [
    register({ name: "M. Das", phone: "098200 04567" }),
    register({ name: "Miss Das", email: "M@mail.test" }),
  ];
  expect(await Promise.all(both)).toMatchObject([{ id }, { id }]);
  // Without a number, two of the same name are two.
  await register({ name: "Tom" });
  await register({ name: "Tom" });
  expect(await guests()).toEqual([
    { name: "Mira", phone: "+91 98200 04567" },
    { name: "Tom", phone: null },
    { name: "Tom", phone: null },
  ]);
  // 42501 is Postgres' code for a missing privilege. The number is Mira's, and still the kitchen
  // gets no guest back.
  expect(await register({ name: "Spy", phone: "9820004567" }, "kitchen")).toBe("42501");
});

test("whoever only parks cars brings his new guests to the restaurant's list, too", async () => {
  const valet = await place.as("waiter");
  await back.sql("update memberships set extra_perms = '{-pos,-guests}' where role = 'waiter'");
  const guest = { p_restaurant_id: place.id, p_name: "Nils", p_phone: "+49 170 1234567" };
  const { data } = await valet
    .rpc("provision_global_customer_for_restaurant", guest)
    .throwOnError();
  expect(data).toMatchObject({ name: "Nils" });
});
