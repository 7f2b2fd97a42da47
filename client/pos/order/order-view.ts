import { roundMoney } from "../../core/money";
import { isOnlineOrder } from "../../core/orders/order-channels";
import { firedCourses } from "../../core/orders/order-meta";
import { isOrderOver } from "../../core/orders/order-statuses";
import {
  currentWorkflowStep,
  isPayFirst,
  PAYMENT_TIMING_OPTIONS,
  paymentTiming,
  serviceOfOrder,
} from "../../core/workflows/journeys";
import type { ServiceType, ServiceWorkflows } from "../../core/workflows/steps";
import type { OrderLine } from "./lines";
import type { Payment, TillOrder } from "./queries";

type Current = {
  order: TillOrder | undefined;
  /** As the server told last. */
  stored: readonly OrderLine[];
  /** As staff see them. */
  lines: readonly OrderLine[];
  payments: readonly Payment[];
};

const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);
export const quantityOf = (lines: readonly OrderLine[]) => sum(lines.map(({ qty }) => qty));
const sumOf = (lines: readonly OrderLine[], column: "line_total" | "line_tax") =>
  roundMoney(sum(lines.filter(({ status }) => status !== "void").map((line) => line[column])));

/** Whoever has paid more than the bill needs has paid for the next dish, too. */
function dueWith({ still_due, received, total }: TillOrder, unsaved: number): number {
  const surplus = still_due > 0 ? 0 : Math.max(0, received - total);
  return Math.max(0, roundMoney(still_due + unsaved - surplus));
}

/** Everything that the till says about the order on screen. */
export function viewOrder(
  { order, stored, lines, payments }: Current,
  workflows: ServiceWorkflows,
  idleService: ServiceType,
) {
  const live = lines.filter(({ status }) => status !== "void");
  const drafts = live.filter(({ status }) => status === "draft");
  const qrDrafts = drafts.filter(({ source }) => source === "qr");
  const service = order ? serviceOfOrder(order) : idleService;
  const isClosed = isOrderOver(order?.status);

  // What was typed a moment ago counts before the server has worked it out.
  const news = (column: "line_total" | "line_tax") =>
    roundMoney(sumOf(lines, column) - sumOf(stored, column));
  const unsaved = news("line_total");
  const total = order ? Math.max(0, roundMoney(order.total + unsaved)) : 0;
  const received = order?.received ?? 0;
  const due = order && !isClosed ? dueWith(order, unsaved) : 0;
  const isPaid = due === 0 && total > 0 && order?.status !== "cancelled";

  const timing = paymentTiming(workflows, service);
  const courses = [...new Set(live.map(({ course }) => course))].sort((a, b) => a - b);
  const fired = firedCourses(order);
  const waiting = courses.filter((course) => !fired.includes(course));

  return {
    lines,
    live,
    drafts,
    qrDrafts,
    service,
    isClosed,
    isPaid,
    isPayFirst: !isPaid && isPayFirst(workflows, service),
    timing: PAYMENT_TIMING_OPTIONS[service].find(({ id }) => id === timing),
    step: currentWorkflowStep(workflows, service, journeyStatus(order, live, qrDrafts)),
    total,
    /** Of the same dishes as the total. */
    tax: order ? Math.max(0, roundMoney(order.tax_total + news("line_tax"))) : 0,
    /** A delivery partner's part is among it. */
    paid: isClosed ? received : Math.max(received, roundMoney(total - due)),
    due,
    /**
     * Nothing is left to pay, and still the bill is open: it was free, or a dish was voided after others had paid.
     * Orders from outside end when they are handed over.
     */
    canClose:
      !isClosed && !isOnlineOrder(order) && due <= 0 && (live.length > 0 || payments.length > 0),
    gross: sumOf(lines, "line_total"),
    courses,
    /** Later courses wait to be called; the first one usually left with the order. */
    nextCourse: waiting.find((course) => course > 1) ?? waiting[0],
  };
}
export type OrderView = ReturnType<typeof viewOrder>;

function journeyStatus(
  order: TillOrder | undefined,
  live: readonly OrderLine[],
  qrDrafts: readonly OrderLine[],
): string {
  if (!order) return "open";
  if (qrDrafts.length > 0) return "awaiting_confirmation";
  const isEating = !isOrderOver(order.status) && order.status !== "bill_requested";
  return isEating && live.some(({ status }) => status === "ready") ? "ready" : order.status;
}
