/*
 * Runs the grocery cart and its two ways of buying, `sendCart` and `openCode`, against a test
 * database while the network fails on purpose. The mocked client asks `fate` what becomes of a
 * request and puts delayed ones into `underWay`, from where a test delivers them later. `openTab`
 * plays a browser tab with a storage of its own, and `ordered` counts what reached the database
 * and empties it. Tabs share one buyer and one global `sessionStorage`, so their steps have to be
 * awaited one after the other.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { openGroceryCart } from "./cart";
import { openCode, sendCart } from "./queries";

let back: TestBackend;
let buyer: Awaited<ReturnType<TestBackend["as"]>>;
/** What the network makes of the next requests. */
type Fate = "answered" | "never arrives" | "answer lost" | "arrives later";
/**
 * Asked once per request, so a test can give the sending and the lookup after it different fates.
 */
let fate: () => Fate = () => "answered";
let underWay: (() => PromiseLike<unknown>)[] = [];

// Vitest lifts this call above the imports. The factory may still name `buyer` and `fate`, since
// they are read only when a request is made, after `beforeAll` has run.
vi.mock("../../core/backend/supabase", () => ({
  supabase: {
    rpc(name: string, args: object) {
      // A function, so that the request starts only when its fate calls for it, perhaps long after
      // the page was told of a failure.
      const ask = () => buyer.rpc(name, args);
      const answer = (async () => {
        const now = fate();
        if (now === "arrives later") underWay.push(ask);
        if (now === "answer lost") await ask();
        // Status 0 is what makes `sendCart` look for the order instead of reporting a refusal.
        return now === "answered" ? ask() : { data: null, error: { message: "" }, status: 0 };
      })();
      // Waits for the same `answer`, so asking for a throw doesn't send the request a second time.
      const throwOnError = async () => {
        const { data, error } = await answer;
        if (error) throw error;
        return { data };
      };
      return Object.assign(answer, { throwOnError });
    },
  },
}));

const goods: Record<string, string> = {};
beforeAll(async () => {
  back = await openTestBackend();
  buyer = await back.as("buyer");
  await back.sql("insert into platform_manual_upi (enabled, vpa) values (true, 'platform@bank')");
  // Each product gets a seller of its own, so a cart with both becomes two orders. Either costs
  // 100 paise.
  for (const name of ["Rice", "Milk"]) {
    const [product] = await back.sql<{ id: string }>(
      `with shop as (insert into grocery_sellers (user_id, business_name, status) values ($1, $2, 'approved') returning id)
      insert into grocery_products (seller_id, name, price_cents) select id, $2, 100 from shop returning id`,
      [await back.userId(name.toLowerCase()), name],
    );
    goods[name] = product?.id ?? "";
  }
});
afterAll(() => {
  vi.unstubAllGlobals();
  return back.close();
});
// Without this, a fate or a delayed request of one test would reach into the next.
afterEach(() => {
  fate = () => "answered";
  underWay = [];
});

/** A browser's tab: what it keeps outlives its page, and a copy of it begins with the same. */
function openTab(kept: Record<string, string> = {}) {
  const own = { ...kept };
  // Puts this tab's storage in the global place. Whatever may read or write storage calls it
  // first, or it would work on the tab that acted last.
  const show = () =>
    vi.stubGlobal("sessionStorage", {
      getItem: (key: string) => own[key] ?? null,
      setItem: (key: string, value: string) => void Object.assign(own, { [key]: value }),
    });
  show();
  let cart = openGroceryCart("buyer");
  const checkout = () => {
    const { cart: wanted } = cart.getKept();
    const items = Object.entries(wanted).map(([product_id, qty]) => ({ product_id, qty }));
    const contact = { buyer_phone: null, buyer_email: null, delivery_address: "1 Mill Lane" };
    return { ...contact, groups: [{ items }] };
  };
  return {
    add(name: string, more = 1) {
      show();
      const id = goods[name] as string;
      cart.setQuantity(id, (cart.getKept().cart[id] ?? 0) + more);
    },
    left: () => Object.values(cart.getKept().cart),
    reload() {
      show();
      cart = openGroceryCart("buyer");
    },
    copy: () => openTab(own),
    send() {
      show();
      return sendCart(cart, checkout());
    },
    openCode() {
      show();
      return openCode(cart, checkout());
    },
  };
}

/** What sellers deliver, and the buyer pays. */
async function ordered() {
  // Unfolds the items of all orders and adds them up by name. Emptying the tables afterwards lets
  // the next count start from nothing.
  const rows = await back.sql<{ name: string; quantity: number }>(
    `select item ->> 'name' as name, sum((item ->> 'quantity')::int)::int as quantity
    from grocery_orders, jsonb_array_elements(items) item group by 1 order by 1`,
  );
  await back.sql("truncate grocery_orders, marketplace_transactions, manual_upi_payment_requests");
  return Object.fromEntries(rows.map(({ name, quantity }) => [name, quantity]));
}

test("what is added after a lost answer is ordered alone, also by the page loaded anew", async () => {
  const tab = openTab();
  tab.add("Rice", 2);
  // Nor can the page ask what became of it.
  const fates: Fate[] = ["answer lost", "never arrives"];
  fate = () => fates.shift() ?? "answered";
  // Uses up both fates: the order is placed but its answer lost, then the lookup fails, too.
  expect((await tab.send()).error).toMatch("Your cart is still here");
  tab.reload();
  tab.add("Rice");
  tab.add("Milk");
  // Places nothing new: the lookup finds the first order, 2 Rice at 100, and takes only those out
  // of the cart.
  expect((await tab.send()).placed?.grand_total_cents).toBe(200);
  expect(tab.left()).toEqual([1, 1]);
  expect((await tab.send()).placed?.order_count).toBe(2);
  expect(tab.left()).toEqual([]);
  expect(await ordered()).toEqual({ Milk: 1, Rice: 3 });
});

test("who comes back from paying reads of his open payment, and pays for his cart once", async () => {
  const tab = openTab();
  tab.add("Rice");
  const first = await tab.openCode();
  expect(first.request?.open_payment).toBeNull();
  tab.reload();
  tab.add("Milk");
  const second = await tab.openCode();
  expect(second.request?.open_payment).toMatchObject({ request_ref: first.request?.request_ref });
  const verify = (p_request_id = "", p_utr_number?: string) =>
    buyer.rpc("verify_manual_upi_payment_request", { p_request_id, p_utr_number });
  const paid = await verify(first.request?.request_id, "432618904512");
  // The page with the new code hears of it, too.
  const { status, result } = paid.data;
  expect((await verify(second.request?.request_id)).data).toEqual({ status, result });
  expect(status).toBe("confirmed");
  // `openCode` can answer `placed` only from the lookup, so this shows that no further code was
  // made for the paid Rice.
  expect((await tab.openCode()).placed).toMatchObject({ grand_total_cents: 100 });
  expect(tab.left()).toEqual([1]);
  expect(await ordered()).toEqual({ Rice: 1 });
});

test("whatever the network does, each thing is ordered as often as it was chosen", async () => {
  let seed = 86;
  // A fixed seed makes every run tell the same stories, so a failure can be repeated. The first
  // draw turns 86 into 4151306, which is even and picks the first of two tabs. The products stay
  // far below 2^53 and are therefore exact.
  const pick = <One>(...all: One[]): One => {
    seed = (seed * 48271) % 2147483647;
    return all[seed % all.length] as One;
  };
  for (let story = 0; story < 12; story++) {
    const tabs = [openTab(), openTab()];
    const chosen: Record<string, number> = {};
    for (let step = 0; step < 14; step++) {
      const tab = pick(...tabs);
      fate = () => pick("answered", "never arrives", "answer lost", "arrives later");
      const what = pick("add", "add", "send", "send", "code", "reload", "arrive");
      if (what === "add") {
        const [name, more] = [pick("Rice", "Milk"), pick(1, 2)];
        tab.add(name, more);
        chosen[name] = (chosen[name] ?? 0) + more;
      } else if (what === "send") await tab.send();
      else if (what === "code") await tab.openCode();
      else if (what === "reload") tab.reload();
      else await underWay.shift()?.();
    }
    // From here on requests succeed, or emptying the carts might not end. The late ones are
    // delivered last, when they must not order anything a second time.
    fate = () => "answered";
    for (const tab of tabs) while (tab.left().length > 0) await tab.send();
    for (const late of underWay.splice(0)) await late();
    expect(await ordered(), `story ${story}`).toEqual(chosen);
  }
});
