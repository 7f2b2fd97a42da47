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

/** Reads `column=operator.value`; nothing when the text is no filter. */
export function parseFilter(text: string | undefined): Filter | undefined {
  if (!text) return () => true;
  const [, column = "", operator = "", value = ""] = /^([^=]+)=([a-z]+)\.(.*)$/s.exec(text) ?? [];
  if (operator === "in") {
    const values = /^\((.*)\)$/s.exec(value)?.[1]?.split(",");
    return values && ((row) => values.some((one) => compare(row[column], one.trim()) === 0));
  }
  const isMatch = COMPARE[operator];
  return (
    isMatch &&
    ((row) => {
      const order = compare(row[column], value);
      return order !== undefined && isMatch(order);
    })
  );
}

/** Orders a column's value and a filter's text as the column's type would. Null compares with nothing. */
function compare(field: unknown, text: string) {
  if (field === null || field === undefined) return undefined;
  const [a, b] =
    typeof field === "number"
      ? [field, Number(text)]
      : /^\d{4}-\d\d-\d\dT/.test(String(field))
        ? [Date.parse(String(field)), Date.parse(text)]
        : [String(field), text];
  return a === b ? 0 : a < b ? -1 : a > b ? 1 : undefined;
}
