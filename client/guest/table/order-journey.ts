import type { Row } from "../../../backend/schema";
import { currentWorkflowStep, guestVisibleSteps } from "../../core/workflows/journeys";
import type { ServiceWorkflows } from "../../core/workflows/steps";
import type { BillLine, TableOrder, TableState } from "./queries";

/** What a line of the bill says about its food; also for other pages that show guests their order. */
export const GUEST_ITEM_STATUS_LABELS: Readonly<
  Record<Row<"order_items">["status"], { text: string; tone: string }>
> = {
  draft: { text: "Sent to your waiter for confirmation", tone: "tone-warning" },
  new: { text: "Sent to kitchen", tone: "tone-info" },
  preparing: { text: "Being prepared", tone: "tone-warning" },
  ready: { text: "Ready — on its way", tone: "tone-success" },
  served: { text: "Served", tone: "tone-loyalty" },
  void: { text: "Cancelled", tone: "tone-danger" },
};

export const WAITER_CALL_REASONS = [
  { id: "assistance", label: "Need assistance", icon: "🙋" },
  { id: "complaint", label: "Something is wrong", icon: "⚠️" },
  { id: "other", label: "Something else", icon: "💬" },
] as const;

const hasLine = ({ items }: Pick<TableOrder, "items">, ...statuses: string[]) =>
  items.some(({ status }) => statuses.includes(status));

const LONGEST_WAIT_MS = 40 * 60_000;

/** Some kitchens never tap that a dish is done: after a while it has come all the same. */
export const isFoodOnItsWay = ({ items }: Pick<TableOrder, "items">, now: number) =>
  items.some(
    ({ status, sent_at }) =>
      ["new", "preparing", "ready"].includes(status) && now - Date.parse(sent_at) < LONGEST_WAIT_MS,
  );

export const isWithKitchen = (order: Pick<TableOrder, "items">) =>
  hasLine(order, "new", "preparing");

/** Staff have yet to confirm the dishes, or to say whose phone this is: until then it sees no bill. */
export const isWaitingForStaff = ({ order, party }: Pick<TableState, "order" | "party">) =>
  party === "asked" || (order !== null && hasLine(order, "draft"));

export const isPaid = ({ balance, paid, status }: TableOrder) =>
  status === "paid" || (balance <= 0 && paid > 0);

/**
 * Where the table's order stands on its way, in the words of the service workflows. Food comes first: whoever
 * pays or asks for the bill early still waits for his dessert.
 */
export function journeyStatus(order: TableOrder): string {
  if (hasLine(order, "draft")) return "awaiting_confirmation";
  const awaited = { items: awaitedLines(order.items) };
  if (hasLine(awaited, "ready")) return "ready";
  if (hasLine(awaited, "preparing", "new")) return "preparing";
  if (isPaid(order)) return "paid";
  if (order.status === "bill_requested") return "bill_requested";
  return hasLine(order, "served") ? "served" : "open";
}

/** After a second round, guests wait for that one: a waiter may never have tapped that the first is served. */
function awaitedLines(lines: readonly BillLine[]) {
  const open = lines.filter(({ status }) => status !== "served" && status !== "void");
  const [last] = open
    .map(({ sent_at }) => sent_at)
    .sort()
    .reverse();
  return open.filter(({ sent_at }) => sent_at === last);
}

const isCarStep = (key: string) => key === "valet" || key === "car_retrieval";

/**
 * The steps that a guest follows, each ticked only when it is true. Those of the valet are for the guest whose car he
 * has: `carStatus` says where it is.
 */
export function trackOrder(
  order: TableOrder,
  workflows: ServiceWorkflows,
  carStatus?: string | null,
) {
  const dine_in = workflows.dine_in.filter(({ id }) => !isCarStep(id));
  const journey = { ...workflows, dine_in };
  const status = journeyStatus(order);
  // Who has eaten and paid is at no step any more.
  const current = status === "paid" ? undefined : currentWorkflowStep(journey, "dine_in", status);
  const at = current?.number ?? Number.POSITIVE_INFINITY;

  const known: Record<string, boolean> = {
    kitchen: !hasLine(order, "draft", "new", "preparing"),
    serving: !hasLine(order, "draft", "new", "preparing", "ready"),
    billing: isPaid(order),
  };
  const steps = guestVisibleSteps(journey, "dine_in").map((step) => ({
    ...step,
    isCurrent: step.key === current?.key,
    isDone: step.key !== current?.key && (known[step.key] ?? step.number < at),
  }));
  if (!carStatus) return { steps, current };

  const all = guestVisibleSteps(workflows, "dine_in").flatMap((step) => {
    if (!isCarStep(step.key)) return steps.filter(({ key }) => key === step.key);
    const isReturn = step.key === "car_retrieval";
    const isCalled = !["requested", "parked"].includes(carStatus);
    // Who has eaten and paid still waits for his car.
    return {
      ...step,
      // It invites him to call it, which he has done.
      guestText: isReturn && isCalled ? "" : step.guestText,
      isCurrent: isReturn && !current,
      isDone: !isReturn && carStatus !== "requested",
    };
  });
  return { steps: all, current: current ?? all.find(({ isCurrent }) => isCurrent) };
}
