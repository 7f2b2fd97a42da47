/*
 * Checks the till's calculations on plain objects, without a server or a screen: sums due, closing
 * a bill, the next course, merging and repricing lines, tabs and labels. The two helpers fill in
 * only what the tested functions need and cast the rest away, so a field that a test leaves out is
 * undefined at run time. In the viewOrder tests, stored stands for the lines the server has
 * counted in its total, and lines for what the screen shows; the difference is what was just
 * typed.
 */
import { expect, test } from "vitest";
import { roundMoney } from "../../core/money";
import { applyLinkedSettings, withDefaultWorkflows } from "../../core/workflows/journeys";
import { groupCounts, visibleOrders } from "./channel-groups";
import { lineToRaise, type OrderLine, withChange } from "./lines";
import { type Order, orderLabel } from "./names";
import { viewOrder } from "./order-view";
import type { Payment, TillOrder } from "./queries";

const workflows = withDefaultWorkflows(undefined);
/**
 * The random id keeps lines apart, since typed lines have to be told from stored ones. The given
 * fields come last and so win over the defaults.
 */
const line = (fields: Partial<OrderLine>) =>
  ({
    id: Math.random().toString(),
    status: "new",
    source: "staff",
    qty: 1,
    unit_price: 0,
    line_total: 0,
    line_tax: 0,
    tax_rate: 0,
    course: 1,
    modifiers: [],
    ...fields,
  }) as OrderLine;
/** What is due follows from the rest, as on the server. */
const order = ({ total = 0, received = 0, ...fields }: Partial<TillOrder>) => {
  // Never below zero, so an overpaid order has 0 here and the surplus shows only in total and
  // received. A test may still override it, because the fields are spread last.
  const still_due = Math.max(0, roundMoney(total - received));
  const usual = { id: "1", channel: "takeaway", status: "placed", meta: {}, tax_total: 0 };
  return { ...usual, total, received, still_due, ...fields } as TillOrder;
};

test("what was typed a moment ago is due on top of what the server knows", () => {
  const stored = [line({ line_total: 1000 })];
  const typed = line({ status: "draft", line_total: 60, line_tax: 2.86 });
  const bill = order({ total: 1000, received: 400, tax_total: 47.62 });
  const current = { order: bill, stored, payments: [] };

  // Nothing typed yet: the sums are the server's own, 1000 − 400 = 600.
  const before = viewOrder({ ...current, lines: stored }, workflows, "dine_in");
  expect([before.total, before.paid, before.due]).toEqual([1000, 400, 600]);
  const after = viewOrder({ ...current, lines: [...stored, typed] }, workflows, "dine_in");
  // The draft adds its 60 to both total and due, and its tax to the server's: 47.62 + 2.86 =
  // 50.48.
  expect([after.total, after.due, after.tax]).toEqual([1060, 660, 50.48]);
  // Whoever has paid too much has paid for some of it.
  const rich = { ...current, order: order({ total: 1000, received: 1040 }) };
  // The server's still_due is 0 here and hides the 40 paid in excess. Adding the typed 60 to it
  // would ask for 60, but 1060 − 1040 leaves 20.
  const dear = viewOrder({ ...rich, lines: [...stored, typed] }, workflows, "dine_in");
  expect([dear.isPaid, dear.due]).toEqual([false, 20]);
});

// Both lines are drafts and differ only in their source, so it is the source that puts the guest's
// line among qrDrafts even with confirmation switched off.
test("what a guest has sent waits for staff, also since orders go to the kitchen by themselves", () => {
  const settings = { qr: { require_confirmation: false } };
  const lines = [line({ status: "draft", source: "qr" }), line({ status: "draft" })];
  const current = { order: order({ channel: "qr" }), stored: lines, lines, payments: [] };
  const view = viewOrder(current, applyLinkedSettings(workflows, settings), "dine_in");
  expect(view.qrDrafts).toEqual([lines[0]]);
});

test("of a partner's order the till asks for what staff have added", () => {
  // Here still_due is set by hand and doesn't follow from total − received: nothing was received
  // at the till, yet 400 of the 520 count as paid.
  const bill = { channel: "swiggy" as const, total: 520, still_due: 120 };
  const see = (fields: Partial<TillOrder>, lines: OrderLine[] = []) =>
    viewOrder(
      { order: order({ ...bill, ...fields }), stored: [], lines, payments: [] },
      workflows,
      "dine_in",
    );
  expect(see({})).toMatchObject({ due: 120, paid: 400, isPaid: false });
  expect(see({ received: 120, still_due: 0 })).toMatchObject({ due: 0, isPaid: true });
  const typed = line({ status: "draft", line_total: 60 });
  // The partner's 400 is settled although received is 0, so only the typed 60 is due.
  expect(see({ total: 400, still_due: 0 }, [typed])).toMatchObject({ due: 60, isPaid: false });
});

// The first and the sixth row have the same zero sums and differ only in their lines: a free dish
// can be closed, an order without lines or payments cannot. In the last row the sums are even, and
// the channel alone forbids closing.
test.each([
  { total: 0, received: 0, canClose: true, because: "everything was on the house" },
  { total: 60, received: 100, canClose: true, because: "a dish was voided after it was paid" },
  { total: 100, received: 60, canClose: false, because: "something is due" },
  { total: 20.14, received: 20.13, canClose: false, because: "a cent is due" },
  { total: 0, received: 50, lines: [], canClose: true, because: "every dish was voided" },
  { total: 0, received: 0, lines: [], canClose: false, because: "nothing was ordered" },
  { total: 60, received: 60, channel: "swiggy", canClose: false, because: "a rider takes it" },
])("a bill can be closed without a payment: $canClose, $because", ({ canClose, ...bill }) => {
  // Unless a row brings its own lines, one line carries the whole total, so stored and shown lines
  // agree and nothing counts as typed.
  const { total, received, channel = "dine_in", lines = [line({ line_total: total })] } = bill;
  // The payment is an empty object: the outcome can depend on there being one, not on its amount,
  // which stands in received.
  const payments = received > 0 ? [{} as Payment] : [];
  const current = {
    order: order({ total, received, channel } as Partial<TillOrder>),
    stored: lines,
    lines,
    payments,
  };
  expect(viewOrder(current, workflows, "dine_in").canClose).toBe(canClose);
});

// With nothing fired, course 1 counts as under way already and 2 comes next. Once a later course
// was fired first, course 1 is still to come. The order within fired doesn't matter.
test.each([
  { courses: [1, 2], fired: [2], next: 1 },
  { courses: [1, 2, 3], fired: [], next: 2 },
  { courses: [1, 2], fired: [2, 1], next: undefined },
])("of courses $courses with $fired fired comes $next", ({ courses, fired, next }) => {
  const lines = courses.map((course) => line({ course }));
  const current = { order: order({ meta: { fired_courses: fired } }), stored: lines, lines };
  expect(viewOrder({ ...current, payments: [] }, workflows, "dine_in").nextCourse).toBe(next);
});

test("one more of a dish joins the unsent line with the same extras, whatever their order", () => {
  const dish = { menu_item_id: "dal", status: "draft" as const };
  const extras = [
    { id: "a", name: "A", price_delta: 0 },
    { id: "b", name: "B", price_delta: 5 },
  ];
  const seated = line({ ...dish, seat: 2 });
  const withExtras = line({ ...dish, modifiers: extras });
  // Two lines that must be passed over come first: one is no longer a draft, the other has a note
  // that one more dish must not inherit.
  const lines = [line({ ...dish, status: "new" }), line({ ...dish, note: "Allergy!" }), withExtras];
  // The ids are given as b, a while the line has a, b; both sides are sorted before they are
  // compared. toBe asks for the very same object, not for one that looks alike.
  expect(lineToRaise(lines, "dal", ["b", "a"])).toBe(withExtras);
  // No extras wanted is a wish of its own: the draft with extras a and b doesn't match it.
  expect(lineToRaise(lines, "dal", [])).toBeUndefined();
  // A seat is no obstacle, unlike a note.
  expect(lineToRaise([...lines, seated], "dal", [])).toBe(seated);
});

// No row says by which rule it was sold; withChange infers that from whether net or total lies
// nearer to price × quantity. In the yen row neither equals 100.5, but the total is 0.5 away and
// the net 4.5, so tax is included and two cost 201.
test.each([
  { tax: "on top", line_net: 100.5, line_total: 105.53, doubled: 211.05 },
  { tax: "included", line_net: 95.71, line_total: 100.5, doubled: 201 },
  { tax: "included, in yen with old decimals", line_net: 96, line_total: 101, doubled: 201 },
])("a changed quantity is priced as the server will, tax $tax", ({ doubled, ...sums }) => {
  const one = line({ status: "draft", unit_price: 100.5, tax_rate: 5, ...sums });
  expect(withChange(one, { qty: 2 }).line_total).toBe(doubled);
});

// Tax is worked out anew on the whole sum: 993 × 8 % = 79.44, rounded to 79, makes 1072. Three
// times the single line's total would be 1071.
test("the tax of more dishes is whole yen, too", () => {
  const one = line({ unit_price: 331, tax_rate: 8, line_net: 331, line_total: 357 });
  expect(withChange(one, { qty: 3 }, "JPY")).toMatchObject({ line_tax: 79, line_total: 1072 });
});

test("tabs show open orders first, and few of the cancelled ones", () => {
  // Both have the helper's channel "takeaway"; the table alone makes the first one dine-in, in the
  // tabs as in the counts.
  const open = [order({ id: "a", table_id: "t1" }), order({ id: "b" })] as Order[];
  const gone = ["c", "d", "e", "f"].map((id) => order({ id, status: "cancelled" })) as Order[];
  const ids = (group: Parameters<typeof visibleOrders>[0]) =>
    visibleOrders(group, open, gone).map(({ id }) => id);
  // Three of the four cancelled orders follow the open ones here, while their own tab lists all
  // four. The count for "all" takes in open orders only.
  expect(ids("all")).toEqual(["a", "b", "c", "d", "e"]);
  expect(ids("takeaway")).toEqual(["b"]);
  expect(ids("online")).toEqual([]);
  expect(ids("cancelled")).toHaveLength(4);
  expect(groupCounts(open, gone)).toMatchObject({ all: 2, dine_in: 1, takeaway: 1, cancelled: 4 });
});

// The first two rows have the helper's channel "takeaway" too, but a table goes before the
// channel. The last row has no partner id in its meta and falls back to the order number.
test.each<[Partial<TillOrder>, string]>([
  [{ table_id: "t1" }, "T4"],
  [{ table_id: "t2", order_no: 12 }, "T5 #12"],
  [{ channel: "delivery", order_no: 12 }, "Del #12"],
  [{ channel: "ubereats", order_no: 12, meta: { aggregator_order_id: "U-7" } }, "Uber U-7"],
  [{ channel: "swiggy", order_no: 12 }, "Swiggy #12"],
])("an order is called %j → %s", (fields, label) => {
  const labels = new Map(["t1", "t2"].map((id, place) => [id, `T${4 + place}`]));
  // Only t2 has a second order, so only there the number is added. The other one has no table and
  // must not make any table look shared.
  const others = [order({ id: "other", table_id: "t2" }), order({ id: "takeaway" })] as Order[];
  expect(orderLabel(order(fields) as Order, labels, others)).toBe(label);
});
