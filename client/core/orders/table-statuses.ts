import type { Row } from "../../../backend/schema";

type TableStatus = Row<"dining_tables">["status"];

/** What a table can show, in words and colour, on the floor and wherever one picks a table. */
export const TABLE_STATUS_STYLES: Record<
  Row<"dining_tables">["status"],
  { label: string; colours: string }
> = {
  free: {
    label: "Free",
    colours:
      "bg-white text-slate-800 ring-1 ring-slate-400 dark:bg-slate-900 dark:text-slate-100 dark:ring-slate-500",
  },
  occupied: {
    label: "Occupied",
    colours: "bg-sky-100 text-sky-950 dark:bg-sky-950 dark:text-sky-100",
  },
  food_pending: {
    label: "Food pending",
    colours: "bg-amber-100 text-amber-950 dark:bg-amber-950 dark:text-amber-100",
  },
  served: {
    label: "Served",
    colours: "bg-violet-100 text-violet-950 dark:bg-violet-950 dark:text-violet-100",
  },
  bill_requested: {
    label: "Bill requested",
    colours: "bg-emerald-100 text-emerald-950 dark:bg-emerald-950 dark:text-emerald-100",
  },
  payment: {
    label: "Paying",
    colours: "bg-fuchsia-100 text-fuchsia-950 dark:bg-fuchsia-950 dark:text-fuchsia-100",
  },
  reserved: {
    label: "Reserved",
    colours: "bg-indigo-100 text-indigo-950 dark:bg-indigo-950 dark:text-indigo-100",
  },
  needs_cleaning: {
    label: "Needs cleaning",
    colours: "bg-slate-200 text-slate-800 dark:bg-slate-700 dark:text-slate-100",
  },
};

/** No state of the table's own: its guests have paid and still wait for food. */
export const PAID_TABLE = {
  label: "Paid",
  colours: "bg-teal-100 text-teal-950 dark:bg-teal-900 dark:text-teal-50",
};

export const tableStatusStyle = (status: TableStatus, isPaid = false) =>
  isPaid ? PAID_TABLE : TABLE_STATUS_STYLES[status];
