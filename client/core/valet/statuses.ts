/*
 * Describes the stages of a valet ticket and answers what may be done in each. A status may come
 * in as any value: it is first normalized to one of the known ones, and only then looked up or
 * compared. The table of stages holds texts, looks and permitted moves together, so screens and
 * checks draw on the same entries.
 */
import type { Row } from "../../../backend/schema";

/**
 * Taken from the table's row type, so that the record below needs an entry for each status which
 * that type lists.
 */
export type ValetStatus = Row<"valet_tickets">["status"];

type StatusMeta = {
  status: ValetStatus;
  /**
   * Differs from the status for in_transit, ready_at_door and completed. Each stage key is also an
   * alias below, so it can be read back into its status.
   */
  stageKey: string;
  /** For the staff. */
  label: string;
  shortLabel: string;
  guestLabel: string;
  guestHint: string;
  tone: string;
  icon: string;
  /** The button that moves a car to `next`. */
  actionLabel?: string;
  /**
   * The usual step forward, and null once the ticket has ended. Where it is set, validNext
   * contains it too.
   */
  next: ValetStatus | null;
  /**
   * The moves allowed besides staying put. A ticket can be cancelled until its car is in transit;
   * after that the car can still go back to parked.
   */
  validNext: readonly ValetStatus[];
};

/** The life of a car at the valet's, for the staff's board and the guest's phone alike. */
export const VALET_STATUSES: Record<ValetStatus, StatusMeta> = {
  requested: {
    status: "requested",
    stageKey: "requested",
    label: "Intake requested",
    shortLabel: "Requested",
    guestLabel: "Awaiting valet check-in",
    guestHint: "An attendant is logging your vehicle at the entrance.",
    tone: "info",
    icon: "clock",
    actionLabel: "Assign bay & park",
    next: "parked",
    validNext: ["parked", "cancelled"],
  },
  parked: {
    status: "parked",
    stageKey: "parked",
    label: "Parked in bay",
    shortLabel: "Parked",
    guestLabel: "Parked safely",
    guestHint: 'Tap "Call my car" whenever you are ready to leave.',
    tone: "primary",
    icon: "pin",
    actionLabel: "Bring car",
    next: "in_transit",
    validNext: ["retrieval_requested", "in_transit", "cancelled"],
  },
  retrieval_requested: {
    status: "retrieval_requested",
    stageKey: "retrieval_requested",
    label: "Retrieval requested",
    shortLabel: "Called",
    guestLabel: "Retrieval requested",
    guestHint: "Our valet team has your request and is heading to your car.",
    tone: "danger",
    icon: "bell",
    actionLabel: "Dispatch runner",
    next: "in_transit",
    validNext: ["in_transit", "parked", "cancelled"],
  },
  in_transit: {
    status: "in_transit",
    stageKey: "bringing",
    label: "Bringing to door",
    shortLabel: "Bringing",
    guestLabel: "Bringing your car",
    guestHint: "A runner is driving your vehicle from the bay to the main entrance.",
    tone: "warning",
    icon: "valet",
    actionLabel: "Mark ready at door",
    next: "ready_at_door",
    validNext: ["ready_at_door", "parked"],
  },
  ready_at_door: {
    status: "ready_at_door",
    stageKey: "ready",
    label: "Ready at door",
    shortLabel: "Ready",
    guestLabel: "Ready at entrance",
    guestHint: "Your car is waiting at the main entrance. Show your ticket to collect your keys.",
    tone: "success",
    icon: "check-circle",
    actionLabel: "Deliver keys",
    next: "completed",
    validNext: ["completed", "parked"],
  },
  completed: {
    status: "completed",
    stageKey: "delivered",
    label: "Delivered",
    shortLabel: "Delivered",
    guestLabel: "Delivered",
    guestHint: "Keys and vehicle handed over. Safe travels!",
    tone: "neutral",
    icon: "check",
    next: null,
    validNext: [],
  },
  cancelled: {
    status: "cancelled",
    stageKey: "cancelled",
    label: "Cancelled",
    shortLabel: "Cancelled",
    guestLabel: "Cancelled",
    guestHint: "This valet ticket was cancelled.",
    tone: "neutral",
    icon: "close",
    next: null,
    validNext: [],
  },
};

/**
 * Each status has to stand here under its own name as well, because normalizeValetStatus looks
 * nowhere else. The compiler doesn't ask for it, as the keys are plain strings: a status left out
 * would read as parked.
 */
export const VALET_STATUS_ALIASES: Record<string, ValetStatus> = {
  requested: "requested",
  parked: "parked",
  retrieval_requested: "retrieval_requested",
  in_transit: "in_transit",
  ready_at_door: "ready_at_door",
  completed: "completed",
  cancelled: "cancelled",
  called: "retrieval_requested",
  bringing: "in_transit",
  ready: "ready_at_door",
  delivered: "completed",
};

/** What a guest follows on his phone. */
export const VALET_GUEST_STEPS = [
  { status: "parked", label: "Parked", icon: "pin" },
  { status: "retrieval_requested", label: "Requested", icon: "bell" },
  { status: "in_transit", label: "Bringing", icon: "valet" },
  { status: "ready_at_door", label: "Ready", icon: "check-circle" },
] as const;

/** A car whose status nobody understands is still here, so it counts as parked. */
export function normalizeValetStatus(status: unknown): ValetStatus {
  // Null and undefined become an empty text, which is no alias and so ends up as parked.
  const text = String(status ?? "")
    .trim()
    .toLowerCase();
  // Without hasOwn, a text such as "constructor" would find what objects inherit and return a
  // function instead of a status.
  return (Object.hasOwn(VALET_STATUS_ALIASES, text) && VALET_STATUS_ALIASES[text]) || "parked";
}

export const valetStatusMeta = (status: unknown) => VALET_STATUSES[normalizeValetStatus(status)];

/**
 * Staying in the same status is valid, even for an ended ticket, so repeating a move does no harm
 * here. Both sides are normalized: "called" to "bringing" is checked as retrieval_requested to
 * in_transit.
 */
export function isValidValetTransition(from: unknown, to: unknown): boolean {
  const target = normalizeValetStatus(to);
  return normalizeValetStatus(from) === target || valetStatusMeta(from).validNext.includes(target);
}

export const isValetTicketOpen = (status: unknown) =>
  !["completed", "cancelled"].includes(normalizeValetStatus(status));

/**
 * A bay still counts as taken in transit and at the door; only completed or cancelled gives it up.
 */
export const occupiesValetBay = (status: unknown) =>
  isValetTicketOpen(status) && normalizeValetStatus(status) !== "requested";
