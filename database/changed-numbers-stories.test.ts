/*
 * Plays random stories against the redeeming of points and predicts every answer from a small
 * account kept alongside. Each step changes a phone number, lets the manager's PIN allow a text
 * seen earlier, or tries to redeem. A refusal supplies the text that goes to `screens`, a later
 * approval reads it from there, and a later attempt may use that approval up. The choices come
 * from a seed, so a story can be played again by its number.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

// Three friends pay with points, while a waiter and a manager write other numbers into their records, and the manager types
// his PIN for what he reads on a screen that may be old. The account kept here knows only whose number he has allowed.
let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/** More of them: `STORIES=300 FIRST_STORY=1000`. */
const STORIES = Number(process.env.STORIES ?? 4);
const FIRST = Number(process.env.FIRST_STORY ?? 1);

async function play(seed: number) {
  const { pick, chance, number } = seededRandom(seed * 7919);
  const place = await sampleRestaurant(back, `Table ${seed}`);
  const [waiter, manager] = [await place.as("waiter"), await place.as("manager")];
  await manager.rpc("set_staff_pin", { p_pin: "4711" }).throwOnError();
  const table_id = await place.table("1");
  const p_order_id = await place.insert("orders", { table_id });
  const menu_item_id = await place.dish("Feast", 900);
  await place.insert("order_items", { order_id: p_order_id, menu_item_id, qty: 1 });

  // The guest's index is part of the number, so two guests never share one, while the small range
  // lets a guest get an earlier number back.
  const phoneOf = (n: number) => `9845${n} 0000${number(1, 4)}`;
  const guests = ["Ana", "Ben", "Cleo"].map((name, n) => ({
    ...{ id: "", name, n, phone: phoneOf(n) },
    /** How often a waiter has changed the number, and whether a manager still has to look. */
    changes: 0,
    waits: false,
  }));
  for (const guest of guests) {
    const { name, phone } = guest;
    guest.id = await place.insert("customers", { name, phone, points: 9000 });
    const seat = { table_id, customer_id: guest.id, party_id: p_order_id };
    await place.insert("table_customer_sessions", seat);
  }
  type Guest = (typeof guests)[number];
  const inWords = ({ name, phone }: Guest) => `${name}, ${phone}`;
  // Each approval remembers how many changes a guest had when it was given. The count only grows,
  // so another change by a waiter outdates it even if the old digits return.
  const approvals: Map<Guest, number>[] = [];
  const screens: string[] = [];
  const log: string[] = [];

  for (let step = 0; step < 40; step++) {
    const guest = pick(guests);
    if (chance(0.3)) {
      const isManager = chance(0.3);
      const phone = phoneOf(guest.n);
      const change = { phone };
      await (isManager ? manager : waiter)
        .from("customers")
        .update(change)
        .eq("id", guest.id)
        .throwOnError();
      // A manager's own change asks for no approval, but doesn't settle a waiter's earlier one
      // either: `waits` stays as it was.
      if (!isManager && phone !== guest.phone) {
        guest.changes++;
        guest.waits = true;
      }
      guest.phone = phone;
      log.push(`${isManager ? "manager" : "waiter"} writes ${inWords(guest)}`);
    } else if (screens.length && chance(0.4)) {
      // One of the last three refusals, so its numbers may have been overwritten since.
      const p_action = pick(screens.slice(-3));
      const allowed = p_action.replace("Use points: ", "").split("; ");
      await waiter
        .rpc("authorize_action_with_pin", {
          ...{ p_restaurant_id: place.id, p_pin: "4711", p_action, p_order_id },
        })
        .throwOnError();
      // Only guests whose present name and number stand in the text count as read. If none does,
      // the approval is an empty map and opens nothing for a waiting guest.
      const read = guests.filter((one) => allowed.includes(inWords(one)));
      approvals.push(new Map(read.map((one) => [one, one.changes])));
      log.push(`manager allows ${p_action}`);
    } else {
      const p_use_pooling = chance(0.4);
      const waiting = (p_use_pooling ? guests : [guest]).filter(({ waits }) => waits);
      // One approval must cover all waiting guests at their present count; two partial ones don't
      // add up. Ana read at 1 change and now at 2 is refused.
      const approval = approvals.findIndex((read) =>
        waiting.every((one) => read.get(one) === one.changes),
      );
      const isAllowed = waiting.length === 0 || approval >= 0;
      const { error } = await waiter.rpc("pos_redeem_points", {
        ...{ p_order_id, p_points: 60, p_use_pooling },
        p_customer_id: p_use_pooling ? undefined : guest.id,
      });
      log.push(`${p_use_pooling ? "all" : guest.name}: ${error?.details ?? error?.message}`);
      expect(error?.details, `story ${seed}\n${log.join("\n")}`).toBe(
        isAllowed ? undefined : `Use points: ${waiting.map(inWords).join("; ")}`,
      );
      if (error) {
        screens.push(error.details);
        continue;
      }
      // An approval is good for one redemption, and is spent only if somebody was waiting.
      if (waiting.length) approvals.splice(approval, 1);
      for (const one of waiting) one.waits = false;
      // Takes the points off the bill again, so the next attempt starts from the same order.
      await waiter.rpc("clear_redeemed_points", { p_order: p_order_id }).throwOnError();
    }
  }
}

test("a manager's PIN opens the points of those whose numbers he has read, and of nobody else", async () => {
  // Stories run one after another, and the limit of an hour leaves room for many.
  for (let seed = FIRST; seed < FIRST + STORIES; seed++) await play(seed);
}, 3_600_000);
