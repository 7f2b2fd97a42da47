import type { Database, Json } from "../../../backend/schema";
import { roundMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import { isPlainObject } from "../../core/plain-object";
import { type TaxRules, withTax } from "../../core/taxes";
import type { Dish, Extra } from "../../menu";

export type OrderLine = Database["public"]["Tables"]["order_items"]["Row"];

/** What staff may set on a line. Whole values, never steps: a write that arrives twice changes nothing. */
export type LineChange = Partial<Pick<OrderLine, "qty" | "note" | "seat" | "course">>;

/** What was done to one line here and isn't in what the server last told. */
export type LineEdit = {
  id: string;
  /** As the server has it, or as it was entered here. */
  line: OrderLine;
  change: LineChange;
  isRemoved: boolean;
  isEntered: boolean;
  isStored: boolean;
  /** A write is or was under way whose outcome may be unknown. */
  isTried: boolean;
  /** Grows with each change: tells whether more was typed while a write was under way. */
  revision: number;
  /** The moment at which the server had all of it. */
  savedAt?: number;
};

/** What the server doesn't have yet, as staff say it: of three soups on the bill and a fourth one, "1× Soup". */
export function newsOf({ line, change, isStored, isRemoved }: LineEdit): string {
  const had = isStored ? line.qty : 0;
  const more = isRemoved ? -had : (change.qty ?? line.qty) - had;
  return more === 0 ? line.name : `${more < 0 ? "−" : ""}${Math.abs(more)}× ${line.name}`;
}

/** Lines on their way to the kitchen. */
export type SentRound = { orderId: string; lineIds: readonly string[]; doneAt?: number };

/** The order's lines as staff left them: the server's, with what it doesn't know yet. */
export function linesWithEdits(
  stored: readonly OrderLine[],
  edits: readonly LineEdit[],
  rounds: readonly SentRound[],
  readAt: number,
  currency?: string,
): OrderLine[] {
  const isNews = (moment: number | undefined) => moment === undefined || moment > readAt;
  const pending = new Map(
    edits.filter(({ savedAt }) => isNews(savedAt)).map((edit) => [edit.id, edit]),
  );
  const sent = new Set(rounds.filter(({ doneAt }) => isNews(doneAt)).flatMap((r) => r.lineIds));

  const lines = stored.flatMap((line) => {
    const edit = pending.get(line.id);
    pending.delete(line.id);
    if (!edit) return [line];
    return edit.isRemoved ? [] : [withChange(line, edit.change, currency)];
  });
  for (const { line, change, isEntered, isRemoved } of pending.values()) {
    if (isEntered && !isRemoved) lines.push(withChange(line, change, currency));
  }
  if (sent.size === 0) return lines;
  return lines.map((line) =>
    line.status === "draft" && sent.has(line.id) ? { ...line, status: "new" } : line,
  );
}

type SoldLine = Pick<OrderLine, "unit_price" | "qty" | "line_net" | "line_total">;

/** By which rule a line was sold: the restaurant's may have changed since. */
export const hasTaxOnTop = ({ unit_price, qty, line_net, line_total }: SoldLine) =>
  Math.abs(line_net - unit_price * qty) < Math.abs(line_total - unit_price * qty);

export function withChange(line: OrderLine, change: LineChange, currency?: string): OrderLine {
  const { qty = line.qty } = change;
  return {
    ...line,
    ...change,
    ...(qty !== line.qty &&
      sumsOf(line, qty, { currency, price_includes_tax: !hasTaxOnTop(line) })),
  };
}

function sumsOf(
  { unit_price, tax_rate }: Pick<OrderLine, "unit_price" | "tax_rate">,
  qty: number,
  rules: TaxRules,
) {
  const { net, tax, total } = withTax(unit_price * qty, tax_rate, rules);
  return { line_net: net, line_tax: tax, line_total: total };
}

type NewLine = {
  dish: Dish;
  extras: readonly Extra[];
  order: { id: string; restaurant_id: string };
  taxRate: number;
  rules: TaxRules;
};

/** A line as the server will most likely make it. Its id is the final one, so it can be changed at once. */
export function newLine({ dish, extras, order, taxRate, rules }: NewLine): OrderLine {
  const unit_price = roundMoney(
    dish.price + extras.reduce((sum, { price_delta }) => sum + price_delta, 0),
  );
  return {
    id: newId(),
    order_id: order.id,
    restaurant_id: order.restaurant_id,
    menu_item_id: dish.id,
    name: dish.name,
    unit_price,
    tax_rate: taxRate,
    qty: 1,
    modifier_ids: extras.map(({ id }) => id).sort(),
    modifiers: extras.map(({ id, name, price_delta }) => ({ id, name, price_delta })),
    note: null,
    seat: null,
    course: 1,
    station: dish.station,
    status: "draft",
    source: "staff",
    ...sumsOf({ unit_price, tax_rate: taxRate }, 1, rules),
    happy_hour_discount: 0,
    sent_at: null,
    ready_at: null,
    served_at: null,
    void_reason: null,
    voided_by: null,
    voided_at: null,
    created_at: new Date().toISOString(),
  };
}

/** The unsent line that one more of a dish belongs to: the same dish with the same extras and no note. */
export function lineToRaise(
  lines: readonly OrderLine[],
  dishId: string,
  extraIds: readonly string[],
): OrderLine | undefined {
  const wanted = [...extraIds].sort().join();
  return lines.find(
    (line) =>
      line.status === "draft" &&
      line.menu_item_id === dishId &&
      !line.note &&
      chosenExtras(line.modifiers)
        .map(({ id }) => id)
        .sort()
        .join() === wanted,
  );
}

export function chosenExtras(modifiers: Json): { id: string; name: string }[] {
  const list: unknown[] = Array.isArray(modifiers) ? modifiers : [];
  return list.filter(isPlainObject).map(({ id, name }) => ({ id: String(id), name: String(name) }));
}
