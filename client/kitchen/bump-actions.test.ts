/*
 * Checks which actions a ticket and its first line offer under different kitchen settings. The
 * settings go through normalizeKitchenFlow and workflowsFromSettings, so a case names only what
 * differs from the defaults. Actions are flattened to short strings, which lets one table row
 * cover label, source status and target status together.
 */
import { expect, test } from "vitest";
import { normalizeKitchenFlow } from "../core/session/settings-sections";
import { workflowsFromSettings } from "../core/workflows/journeys";
import { lineActions, type TicketAction, ticketActions, ticketShowsServed } from "./bump-actions";
import { line } from "./sample-lines";
import type { KitchenLine, KitchenOrder } from "./tickets";

/**
 * An action without a from status is written as "any", as in "Ready: any → ready".
 */
const describe = ({ label, from, to }: TicketAction) => `${label}: ${from ?? "any"} → ${to}`;

/**
 * Builds a ticket with one line for each status and returns what it offers, with the primary
 * action first and the overflow after it.
 */
function offered(
  statuses: KitchenLine["status"][],
  kitchen_flow: Record<string, unknown>,
  channel: KitchenOrder["channel"] = "dine_in",
) {
  const settings = { kitchen_flow };
  const flow = normalizeKitchenFlow(settings);
  // The position serves as the line's id, so two lines with the same status stay distinct.
  const lines = statuses.map((status, place) =>
    line(String(place), { status, order: { channel } }),
  );
  const order = line("order", { order: { channel } }).orders;
  const actions = ticketActions({ order, lines }, flow, workflowsFromSettings(settings));
  // Line actions are asked for the first status only. In the case of "new" and "preparing", the
  // expected line actions are therefore those of a new dish.
  return {
    ticket: [actions.primary, ...actions.overflow].map(describe),
    line: lineActions({ name: "Soup", status: statuses[0] ?? "new" }, actions, flow).map(
      ({ name, to }) => `${name} → ${to}`,
    ),
  };
}

// The statuses matter in combination: with "preparing" and "ready" together, the ticket offers the
// step for the preparing line, and its from status keeps the ready line where it is.
test.each<{
  flow: Record<string, unknown>;
  statuses: KitchenLine["status"][];
  ticket: string[];
  line: string[];
}>([
  {
    flow: {},
    statuses: ["new", "preparing"],
    ticket: ["Start ticket: new → preparing", "Mark Ready now: any → ready"],
    line: ["Start Soup → preparing", "Mark Soup ready → ready"],
  },
  {
    flow: { direct_finish_allowed: false },
    statuses: ["new"],
    ticket: ["Start ticket: new → preparing"],
    line: ["Start Soup → preparing"],
  },
  {
    flow: { require_start_step: false },
    statuses: ["new"],
    ticket: ["Ready: any → ready", "Start cooking: new → preparing"],
    line: ["Mark Soup ready → ready"],
  },
  {
    flow: { require_start_step: false, direct_finish_allowed: false, show_served_step: false },
    statuses: ["new", "preparing"],
    ticket: ["Ready: new → served"],
    line: ["Mark Soup ready → served"],
  },
  {
    flow: {},
    statuses: ["preparing", "ready"],
    ticket: ["Ready: preparing → ready", "Recall to New: preparing → new"],
    line: ["Recall Soup to new → new", "Mark Soup ready → ready"],
  },
  {
    flow: {},
    statuses: ["ready"],
    ticket: ["Served: ready → served", "Recall to Prep: ready → preparing"],
    line: ["Recall Soup to preparing → preparing", "Mark Soup served → served"],
  },
  {
    flow: { show_served_step: false, auto_recall_enabled: false },
    statuses: ["ready"],
    ticket: ["Complete: ready → served"],
    line: ["Complete Soup → served"],
  },
])("$statuses under $flow offers $ticket", ({ flow, statuses, ticket, line }) => {
  expect(offered(statuses, flow)).toEqual({ ticket, line });
});

test("a house without a serving step finishes its tables' food at once, but not what is picked up", () => {
  const flow = normalizeKitchenFlow({});
  const steps = workflowsFromSettings({});
  // Only the dine-in workflow loses its serving step. show_served_step keeps its default, so the
  // difference below comes from the workflow.
  const workflows = { ...steps, dine_in: steps.dine_in.filter(({ id }) => id !== "serving") };
  const showsServed = (order: Parameters<typeof line>[1]) =>
    ticketShowsServed({ order: line("soup", order).orders }, flow, workflows);
  // The table outweighs the takeaway channel: this order counts as dine-in and has no served step
  // left.
  expect(showsServed({ order: { dining_tables: { label: "T1" }, channel: "takeaway" } })).toBe(
    false,
  );
  // The same channel without a table keeps its served step, because the dine-in workflow has no
  // say in it.
  expect(showsServed({ order: { channel: "takeaway" } })).toBe(true);
});
