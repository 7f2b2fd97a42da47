/*
 * Works out the buttons for a ticket and for each of its dishes from their statuses and the
 * restaurant's settings. ticketShowsServed decides first whether ready food still waits to be
 * served, and that fixes the finish status a Ready button leads to. ticketActions then picks a
 * primary action and at most one overflow action. lineActions takes showsServed and finish from
 * that result, so a dish and its ticket end at the same status. Nothing here changes a line; the
 * functions only describe moves.
 */
import type { KitchenFlow } from "../core/session/settings-sections";
import { isStepEnabled, serviceOfOrder } from "../core/workflows/journeys";
import type { ServiceWorkflows } from "../core/workflows/steps";
import type { KitchenLine, Ticket } from "./tickets";

/** Which ways forward and back a ticket and its lines offer under the restaurant's kitchen settings. */

export type LineStatus = "new" | "preparing" | "ready" | "served";
export type TicketAction = {
  label: string;
  hint: string;
  icon: "play" | "check" | "undo";
  tone: string;
  to: LineStatus;
  /** Without it, every line that the kitchen still holds moves. */
  from?: LineStatus;
};
export type TicketActions = {
  primary: TicketAction;
  overflow: TicketAction[];
  showsServed: boolean;
  /**
   * Where a Ready button leads: "ready" if a served step follows, otherwise straight to "served".
   */
  finish: LineStatus;
};

export const START_TONE = "tone-info-solid";
export const READY_TONE = "tone-success-solid";
export const SERVED_TONE = "tone-loyalty-solid";
export const COMPLETE_TONE = "tone-active-solid";

/**
 * Both the kitchen setting and the dine-in workflow must keep the step; either one can switch it
 * off.
 */
export const isServedShownForDineIn = (flow: KitchenFlow, workflows: ServiceWorkflows) =>
  flow.show_served_step && isStepEnabled(workflows, "dine_in", "serving");

/** Whether finished food waits for a served step, or is done once it is ready. */
export function ticketShowsServed(
  { order }: Pick<Ticket, "order">,
  flow: KitchenFlow,
  workflows: ServiceWorkflows,
): boolean {
  if (!flow.show_served_step) return false;
  // The table's label is passed as the table id, and null stands for an order without a table.
  const service = serviceOfOrder({
    channel: order.channel,
    table_id: order.dining_tables?.label ?? null,
  });
  // Services other than dine-in depend on the kitchen setting alone.
  return service !== "dine_in" || isServedShownForDineIn(flow, workflows);
}

/**
 * The least advanced status decides, in the order new, preparing, then the rest. With one new and
 * one preparing line and a required start step, the primary action starts the new line alone, and
 * "Mark Ready now" may finish both.
 */
export function ticketActions(
  ticket: Pick<Ticket, "order" | "lines">,
  flow: KitchenFlow,
  workflows: ServiceWorkflows,
): TicketActions {
  const showsServed = ticketShowsServed(ticket, flow, workflows);
  const finish = showsServed ? "ready" : "served";
  const has = (status: LineStatus) => ticket.lines.some((line) => line.status === status);
  // The overflow action is built in any case and dropped here if the settings forbid it, so the
  // list holds one action or none.
  const offer = (primary: TicketAction, overflow: TicketAction, isOffered: boolean) => ({
    primary,
    overflow: isOffered ? [overflow] : [],
    showsServed,
    finish: finish as LineStatus,
  });
  const start = { hint: "Mark all new items as preparing", from: "new", to: "preparing" } as const;
  // It has no from status, so as it stands it moves every line the kitchen still holds. The
  // branches below add one to narrow it.
  const ready = {
    label: "Ready",
    hint: "Mark all items ready",
    icon: "check",
    tone: READY_TONE,
    to: finish,
  } as const;
  const undo = { icon: "undo", tone: "" } as const;

  if (has("new") && flow.require_start_step) {
    return offer(
      { ...start, label: "Start ticket", icon: "play", tone: START_TONE },
      { ...undo, label: "Mark Ready now", hint: "Mark all items directly ready", to: finish },
      flow.direct_finish_allowed,
    );
  }
  // Starting is optional here, so Ready comes first. With direct finish allowed it takes new and
  // preparing lines together; otherwise it names "new" and leaves the preparing ones alone.
  if (has("new")) {
    return offer(
      flow.direct_finish_allowed ? ready : { ...ready, from: "new" },
      { ...undo, ...start, label: "Start cooking" },
      flow.direct_finish_allowed,
    );
  }
  // No line is new any more. Ready names "preparing", so lines that are already ready don't move
  // again.
  if (has("preparing")) {
    return offer(
      { ...ready, from: "preparing" },
      {
        ...undo,
        label: "Recall to New",
        hint: "Send preparing items back to new",
        from: "preparing",
        to: "new",
      },
      flow.auto_recall_enabled,
    );
  }
  // Reached when no line is new or preparing, which also holds for a ticket without lines. Both
  // labels lead from "ready" to "served"; only the wording and the tone differ.
  const done = { icon: "check", from: "ready", to: "served" } as const;
  return offer(
    showsServed
      ? { ...done, label: "Served", hint: "Mark ticket served to table", tone: SERVED_TONE }
      : { ...done, label: "Complete", hint: "Complete this ticket", tone: COMPLETE_TONE },
    {
      ...undo,
      label: "Recall to Prep",
      hint: "Recall ticket back to preparing",
      from: "ready",
      to: "preparing",
    },
    flow.auto_recall_enabled,
  );
}

/**
 * label is the short text of the button, while name also carries the dish, which tells apart the
 * equal buttons of several dishes.
 */
export type LineAction = Pick<TicketAction, "label" | "icon" | "tone" | "to"> & { name: string };

export function lineActions(
  line: Pick<KitchenLine, "name" | "status">,
  { showsServed, finish }: Pick<TicketActions, "showsServed" | "finish">,
  flow: KitchenFlow,
): LineAction[] {
  // Returns a list so that a forbidden recall spreads into nothing in the results below.
  const recall = (to: "new" | "preparing"): LineAction[] =>
    flow.auto_recall_enabled
      ? [{ label: "Recall", icon: "undo", tone: "", to, name: `Recall ${line.name} to ${to}` }]
      : [];
  const ready: LineAction = {
    label: "Ready",
    icon: "check",
    tone: READY_TONE,
    to: finish,
    name: `Mark ${line.name} ready`,
  };
  if (line.status === "new") {
    const start: LineAction = {
      label: "Start",
      icon: "play",
      tone: START_TONE,
      to: "preparing",
      name: `Start ${line.name}`,
    };
    // Without a required start step a new dish offers only Ready. With one, Ready joins Start only
    // if direct finish is allowed.
    if (!flow.require_start_step) return [ready];
    return flow.direct_finish_allowed ? [start, ready] : [start];
  }
  if (line.status === "preparing") return [...recall("new"), ready];
  // What is left is a ready dish, or one already served, since only new and preparing have
  // returned by now.
  const served: LineAction = showsServed
    ? {
        label: "Served",
        icon: "check",
        tone: SERVED_TONE,
        to: "served",
        name: `Mark ${line.name} served`,
      }
    : {
        label: "Complete",
        icon: "check",
        tone: COMPLETE_TONE,
        to: "served",
        name: `Complete ${line.name}`,
      };
  return [...recall("preparing"), served];
}
