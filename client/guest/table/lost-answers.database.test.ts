/*
 * Plays orders over an unreliable network against a test database, and checks that the kitchen
 * gets each chosen dish exactly as often as it was chosen. The mocked client asks `fate` what
 * becomes of each request, and `underWay` keeps those that arrive later. `openTab` imitates a
 * browser tab with its own session storage, and `openTable` sets up a new restaurant for each
 * story. Tabs share one global `sessionStorage`, so each action first puts its own in place and
 * has to be awaited before another tab acts.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { modeStorageKey } from "../../core/backend/app-mode";
import { openCart } from "../menu/cart";
import type { GuestDish } from "../menu/dishes";
import { findOrder, placeOrder } from "./queries";

let back: TestBackend;
/** What the network makes of the next requests. */
type Fate = "answered" | "never arrives" | "answer lost" | "arrives later";
let fate: () => Fate = () => "answered";
/**
 * Requests that the phone has given up on but that can still reach the database; a test delivers
 * them by calling them.
 */
let underWay: (() => PromiseLike<unknown>)[] = [];

// Vitest moves this mock above the imports. That works because `back` and `fate` are read only
// when a request is made, not when the mock is set up.
vi.mock("../../core/backend/guest-client", () => ({
  guestClient: {
    rpc(name: string, args: object) {
      const ask = () => back.anon.rpc(name, args);
      const answer = (async () => {
        // Asked once for each request, so a repeated request can meet another fate than the first.
        const now = fate();
        if (now === "arrives later") underWay.push(ask);
        // The database does its work before the error comes back: the order exists, though the
        // phone hears of a failure.
        if (now === "answer lost") await ask();
        return now === "answered" ? ask() : { data: null, error: { message: "" }, status: 0 };
      })();
      // `abortSignal` gives back the same promise, so code that chains it sends no second request.
      return Object.assign(answer, { abortSignal: () => answer });
    },
  },
}));

beforeAll(async () => {
  back = await openTestBackend();
  // Taken before the stub replaces it; otherwise the stub would call itself.
  const wait = globalThis.setTimeout;
  // Waits of exactly 1,000 or 3,000 ms run at once to keep the tests fast, while other timers keep
  // their length.
  const isPause = (ms?: number) => ms === 1_000 || ms === 3_000;
  vi.stubGlobal("setTimeout", (run: () => void, ms?: number) => wait(run, isPause(ms) ? 0 : ms));
});
afterAll(() => {
  vi.unstubAllGlobals();
  // Returning the promise lets Vitest wait until the backend has closed.
  return back.close();
});
afterEach(() => {
  fate = () => "answered";
  underWay = [];
});

/** A browser's tab: what it keeps outlives its page, and a copy of it begins with the same. */
function openTab(token: string, kept: Record<string, string> = {}) {
  // A copy of its own, so what one tab stores later doesn't show up in the tab it was copied from.
  const own = { ...kept };
  const storage = {
    // Like the browser's storage, this answers null for a key that was never set.
    getItem: (key: string) => own[key] ?? null,
    setItem: (key: string, value: string) => void Object.assign(own, { [key]: value }),
    removeItem: (key: string) => void delete own[key],
  };
  const show = () => vi.stubGlobal("sessionStorage", storage);
  show();
  let cart = openCart({ name: token });
  return {
    cart: () => {
      show();
      return cart;
    },
    reload: () => {
      show();
      // A new cart object over the same storage: what was only in the old page's memory is lost,
      // as when a real page reloads.
      cart = openCart({ name: token });
    },
    copy: () => openTab(token, own),
    send: () => {
      show();
      return placeOrder(token, cart, { price_includes_tax: true });
    },
    /** What the page does by itself while it hears from the server. */
    async look() {
      show();
      const key = cart.unansweredKey();
      // Without an unanswered order there is no key, and nothing is asked.
      const found = key && (await findOrder(key));
      if (found) cart.hasArrived(key, found.lines);
    },
  };
}

let tables = 0;
async function openTable() {
  // All tests share one database, so the number keeps tokens and restaurant names apart.
  tables += 1;
  const token = `lost-${tables}`;
  const place = await sampleRestaurant(back, `Lost ${tables}`);
  await place.table("T1", { qr_token: token });
  const group = await place.insert("modifier_groups", { name: "Extras", min_select: 0 });
  const cheese = await place.insert("modifiers", { group_id: group, name: "Cheese" });
  const dishes: GuestDish[] = [];
  for (const name of ["Soup", "Rice", "Pizza"]) {
    const id = await place.dish(name, 100);
    if (name === "Pizza") await place.offerExtras(id, group);
    dishes.push({ id, name, price: 100, groups: [] } as unknown as GuestDish);
  }
  const [soup, rice, pizza] = dishes as [GuestDish, GuestDish, GuestDish];
  const extras = [{ id: cheese, name: "Cheese", price_delta: 0 }];
  /** What the kitchen has, and the guests pay. */
  async function cooked() {
    // Only lines with status new count, summed by name and note. Joining a null note gives null,
    // which `coalesce` turns into nothing: "Soup" without a note, "Soup 🌶️ no nuts" with one.
    const rows = await back.sql<{ name: string; qty: number }>(
      `select name || coalesce(' ' || note, '') as name, sum(qty)::int as qty from order_items
      where restaurant_id = $1 and status = 'new' group by 1 order by 1`,
      [place.id],
    );
    return Object.fromEntries(rows.map(({ name, qty }) => [name, qty]));
  }
  return { token, soup, rice, pizza, extras, cooked };
}

test("what is added after a lost answer is sent alone, also by the page loaded anew", async () => {
  const { token, soup, rice, cooked } = await openTable();
  const tab = openTab(token);
  tab.cart().add(soup);
  fate = () => "answer lost";
  // The first Soup is in the database by now, but the guest is told that the order is still here.
  expect((await tab.send()).error).toMatch("Your order is still here");
  fate = () => "answered";
  tab.reload();
  tab.cart().add(soup);
  tab.cart().add(rice);
  // Two items, not three: the Soup from before the lost answer isn't sent along again.
  expect((await tab.send()).placed).toMatchObject({ items: 2 });
  expect(tab.cart().getLines()).toEqual([]);
  expect(await cooked()).toEqual({ Soup: 2, Rice: 1 });
});

test("a dish can be ordered whose price has decimals left from another currency", async () => {
  const { token, soup, cooked } = await openTable();
  await back.sql("update menu_items set price = 100.5 where id = $1", [soup.id]);
  await back.sql(
    "update restaurants set currency = 'JPY' where id = (select restaurant_id from menu_items where id = $1)",
    [soup.id],
  );
  const tab = openTab(token);
  // The phone shows the same 100.5 as the database, though yen have no decimals.
  tab.cart().add({ ...soup, price: 100.5 });
  const rules = { currency: "JPY", price_includes_tax: true };
  expect(await placeOrder(token, tab.cart(), rules)).toMatchObject({ placed: { items: 1 } });
  expect(await cooked()).toEqual({ Soup: 1 });
});

test("a page finds its order that arrived after it was loaded anew", async () => {
  const { token, soup, rice, cooked } = await openTable();
  const tab = openTab(token);
  tab.cart().add(soup);
  fate = () => "arrives later";
  await tab.send();
  fate = () => "answered";
  tab.reload();
  tab.cart().add(rice);
  await tab.look();
  // The request is still under way, so looking finds no order and both dishes stay in the cart.
  expect(tab.cart().getLines()).toHaveLength(2);
  await underWay[0]?.();
  await tab.look();
  expect(tab.cart().getLines()).toMatchObject([{ item: { name: "Rice" } }]);
  await tab.send();
  // Delivers everything once more, including the request that arrived above; the kitchen must not
  // get a second Soup.
  for (const late of underWay) await late();
  expect(await cooked()).toEqual({ Soup: 1, Rice: 1 });
});

test("a copied tab and another phone send no more than their guests have chosen there", async () => {
  const { token, soup, rice, cooked } = await openTable();
  const tab = openTab(token);
  tab.cart().add(soup);
  // The copy starts with the unsent Soup in its storage, so both tabs hold the same choice, and it
  // may be cooked only once.
  const copy = tab.copy();
  await tab.send();
  copy.cart().add(rice);
  await copy.send();
  expect(await cooked()).toEqual({ Soup: 1, Rice: 1 });
  // Another phone at the same table starts with empty storage, so its Soup is a choice of its own
  // and counts.
  const friend = openTab(token);
  friend.cart().add(soup);
  await friend.send();
  expect(await cooked()).toEqual({ Soup: 2, Rice: 1 });
});

test("a cart from before the last update is still there", async () => {
  const { token, soup, cooked } = await openTable();
  // A bare list of lines, with the key of a dish without options or note.
  const line = { key: `${soup.id}||`, item: soup, qty: 2, mods: [], note: "" };
  const tab = openTab(token, { [modeStorageKey(`cart:${token}`)]: JSON.stringify([line]) });
  await tab.send();
  expect(await cooked()).toEqual({ Soup: 2 });
});

test("whatever the network does, each dish is cooked as often as it was chosen", async () => {
  // A fixed seed makes the choices repeatable. It must not be 0, as multiplying would then give 0
  // for good. From 80, the first step gives 80 × 48271 = 3861680, which is even and so picks the
  // first of two phones.
  let seed = 80;
  const pick = <One>(...all: One[]): One => {
    seed = (seed * 48271) % 2147483647;
    return all[seed % all.length] as One;
  };
  for (let story = 0; story < 12; story++) {
    const { token, soup, rice, pizza, extras, cooked } = await openTable();
    const phones = [openTab(token), openTab(token)];
    const chosen: Record<string, number> = {};
    for (let step = 0; step < 14; step++) {
      const tab = pick(...phones);
      fate = () => pick("answered", "never arrives", "answer lost", "arrives later");
      // Adding and sending are listed twice, so each comes up about two times in seven.
      const what = pick("add", "add", "send", "send", "reload", "look", "arrive");
      if (what === "add") {
        const dish = pick(soup, rice, pizza);
        const [qty, note] = [pick(1, 2), pick("", "🌶️ no nuts")];
        tab.cart().add(dish, dish === pizza ? pick([], extras) : [], qty, note);
        // Has to be built like the names in `cooked`. Extras don't show in it, so pizzas with and
        // without cheese are counted together.
        const name = note ? `${dish.name} ${note}` : dish.name;
        chosen[name] = (chosen[name] ?? 0) + qty;
      } else if (what === "send") await tab.send();
      else if (what === "reload") tab.reload();
      else if (what === "look") await tab.look();
      else await underWay.shift()?.();
    }
    fate = () => "answered";
    // With the network back, both phones send what they have left, and even a phone with nothing
    // left must report no error.
    for (const tab of phones) expect((await tab.send()).error).toBeUndefined();
    // Late requests arrive last, when their dishes may already have been ordered again; they must
    // add nothing. `splice` also empties the list for the next story.
    for (const late of underWay.splice(0)) await late();
    expect(await cooked(), `story ${story}`).toEqual(chosen);
  }
});
