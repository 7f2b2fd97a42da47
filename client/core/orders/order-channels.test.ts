/*
 * Covers the short names of orders and the badges of delivery partners, mainly where channel and
 * meta disagree or a value is blank or missing.
 */
import { expect, test } from "vitest";
import { orderDisplayLabel, partnerBadge } from "./order-channels";

test.each([
  { order: { channel: "direct_online", order_no: 7 }, label: "Direct #7" },
  {
    order: { channel: "SWIGGY", order_no: 7, meta: { aggregator_order_id: " SW-9 " } },
    label: "Swiggy SW-9",
  },
  {
    order: { channel: "zomato", order_no: 7, meta: { aggregator_order_id: " " } },
    label: "Zomato #7",
  },
  // The badge follows the channel, even when a partner sent the order.
  {
    order: { channel: "delivery", order_no: 7, meta: { aggregator: "swiggy" } },
    label: "Online #7",
  },
  { order: { channel: "delivery", order_no: 7, meta: { aggregator: " " } }, label: "Delivery #7" },
  { order: { channel: "takeaway" }, label: "Takeaway #" },
])("$label", ({ order, label }) => {
  // A partner's own order id, once trimmed, replaces the number; a blank one falls back to "#7",
  // and without order_no only "#" is left.
  expect(orderDisplayLabel(order)).toBe(label);
});

test.each([
  ["zomato", { aggregator: "zomato" }, "Zomato"],
  ["delivery", { aggregator: "dunzo" }, "Dunzo"],
])("on channel %s, %j is %s", (channel, meta, name) => {
  // No badge is listed for dunzo, so its name is taken from meta and given a capital letter.
  expect(partnerBadge({ channel, meta }).name).toBe(name);
});
