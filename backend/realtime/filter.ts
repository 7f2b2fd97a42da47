import type { Row } from "../database";

const COMPARE: Record<string, (order: number) => boolean> = {
  eq: (order) => order === 0,
  neq: (order) => order !== 0,
  lt: (order) => order < 0,
  lte: (order) => order <= 0,
  gt: (order) => order > 0,
  gte: (order) => order >= 0,
};

export type Filter = (row: Row) => boolean;

/** Screens follow one restaurant, or one record. */
const MOST_VALUES = 100;

/** A filter's value, read once as each type that a column may have. */
type Value = { text: string; number: number; moment: number };

/** Reads `column=operator.value`; nothing when the text is no filter. What it answers runs at every change. */
export function parseFilter(text: string | undefined): Filter | undefined {
  if (!text) return () => true;
  const [, column = "", operator = "", value = ""] = /^([^=]+)=([a-z]+)\.(.*)$/s.exec(text) ?? [];
  if (operator === "in") {
    const values = /^\((.*)\)$/s.exec(value)?.[1]?.split(",", MOST_VALUES + 1);
    if (!values || values.length > MOST_VALUES) return undefined;
    const read = values.map((one) => readValue(one.trim()));
    const texts = new Set(read.map((one) => one.text));
    const numbers = new Set(read.map((one) => one.number));
    const moments = new Set(read.map((one) => one.moment));
    return (row) => {
      const field = row[column];
      if (field === null || field === undefined) return false;
      if (typeof field === "number") return numbers.has(field);
      return isMoment(field) ? moments.has(Date.parse(field)) : texts.has(String(field));
    };
  }
  const isMatch = COMPARE[operator];
  if (!isMatch) return undefined;
  const wanted = readValue(value);
  return (row) => {
    const order = compare(row[column], wanted);
    return order !== undefined && isMatch(order);
  };
}

const readValue = (text: string): Value => ({
  text,
  number: Number(text),
  moment: Date.parse(text),
});

const isMoment = (field: unknown): field is string =>
  typeof field === "string" && /^\d{4}-\d\d-\d\dT/.test(field);

/** Orders a column's value and a filter's as the column's type would. Null compares with nothing. */
function compare(field: unknown, { text, number, moment }: Value) {
  if (field === null || field === undefined) return undefined;
  const [a, b] =
    typeof field === "number"
      ? [field, number]
      : isMoment(field)
        ? [Date.parse(field), moment]
        : [String(field), text];
  return a === b ? 0 : a < b ? -1 : a > b ? 1 : undefined;
}
