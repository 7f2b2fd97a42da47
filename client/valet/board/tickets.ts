/*
 * Works out what the board shows from a list of tickets: counts per filter, matches for a search,
 * sections with their cars, and waits that are too long. Nothing is stored here, and the current
 * time comes in as an argument. The tickets that filterTickets lets through go on to stagesToShow,
 * together with the numbers from countTickets. Two tables hold this together: one maps filter
 * names to ticket statuses, the other gives the sections and their order.
 */
import { normalizeValetStatus, type ValetStatus, valetStatusMeta } from "../../core/valet/statuses";
import { minutesSince } from "../../core/venue-time";
import type { ValetTicket } from "../queries";

export type StatusFilter =
  "all" | "requested" | "called" | "parked" | "in_transit" | "ready" | "completed";

/** How many cars stand at each stage. */
export type ValetCounts = Record<StatusFilter, number>;

export const VALET_STATUS_FILTERS: readonly {
  id: StatusFilter;
  label: string;
  icon: string;
  /**
   * Missing for "all" alone, which switches the status check off. The ids are not statuses
   * themselves: "called" stands for "retrieval_requested" and "ready" for "ready_at_door".
   */
  status?: ValetStatus;
}[] = [
  { id: "all", label: "All", icon: "valet" },
  { id: "requested", label: "Requested", icon: "clock", status: "requested" },
  { id: "called", label: "Called", icon: "bell", status: "retrieval_requested" },
  { id: "parked", label: "Parked", icon: "pin", status: "parked" },
  { id: "in_transit", label: "Bringing", icon: "valet", status: "in_transit" },
  { id: "ready", label: "Ready", icon: "check-circle", status: "ready_at_door" },
  { id: "completed", label: "Delivered", icon: "check", status: "completed" },
];

export type ValetStage = {
  id: ValetStatus;
  title: string;
  subtitle: string;
  accent: string;
  icon: string;
};

/**
 * Sections appear in this order, which is not quite the car's journey: called cars come before
 * parked ones. Cancelled tickets have no section.
 */
export const VALET_BOARD_STAGES: readonly ValetStage[] = [
  {
    id: "requested",
    title: "Requested / Incoming",
    subtitle: "Awaiting intake & bay assignment",
    accent: "#0284c7",
    icon: "clock",
  },
  {
    id: "retrieval_requested",
    title: "Retrieval Requested",
    subtitle: "Guest waiting for car",
    accent: "#e11d48",
    icon: "bell",
  },
  {
    id: "parked",
    title: "Parked in Bay",
    subtitle: "Safely parked in assigned zone or bay",
    accent: "#4f46e5",
    icon: "pin",
  },
  {
    id: "in_transit",
    title: "Bringing to Door",
    subtitle: "Runner driving to entrance",
    accent: "#f59e0b",
    icon: "valet",
  },
  {
    id: "ready_at_door",
    title: "Ready for Handover",
    subtitle: "At entrance · awaiting key delivery",
    accent: "#10b981",
    icon: "check-circle",
  },
  {
    id: "completed",
    title: "Delivered",
    subtitle: "Vehicles handed over to guests",
    accent: "#64748b",
    icon: "check",
  },
];

export function countTickets(tickets: readonly ValetTicket[], now: number): ValetCounts {
  const today = new Date(now).toDateString();
  // Same calendar day on this device, not the last 24 hours: a car delivered at 23:50 is no longer
  // counted at 00:10.
  const isToday = (moment: string) => new Date(moment).toDateString() === today;
  const at = (status: ValetStatus) => tickets.filter((ticket) => ticket.status === status);
  const counts = {
    requested: at("requested").length,
    parked: at("parked").length,
    called: at("retrieval_requested").length,
    in_transit: at("in_transit").length,
    ready: at("ready_at_door").length,
  };
  // `all` adds up the five open stages before `completed` joins them, so delivered and cancelled
  // cars are not part of it: one parked, one called and one delivered give 2. A delivered car
  // without completed_at is dated by its last update.
  return {
    ...counts,
    all: Object.values(counts).reduce((total, count) => total + count, 0),
    completed: at("completed").filter((ticket) => isToday(ticket.completed_at ?? ticket.updated_at))
      .length,
  };
}

const statusOf = (filter: StatusFilter) =>
  VALET_STATUS_FILTERS.find(({ id }) => id === filter)?.status;

export function filterTickets(
  tickets: readonly ValetTicket[],
  filter: StatusFilter,
  search: string,
): ValetTicket[] {
  // Undefined for "all", and then delivered and cancelled tickets pass as well; stagesToShow
  // leaves them out later.
  const status = statusOf(filter);
  // Trimming only tells whether the search is blank. The text itself keeps its blanks, so " b"
  // finds "Lot B" but not "Abc".
  const text = search.trim() ? search.toLowerCase() : "";
  // Status and search must both fit, but one matching field is enough for the search. A field that
  // is null simply does not match.
  return tickets.filter(
    (ticket) =>
      (!status || ticket.status === status) &&
      (!text ||
        [
          ticket.license_plate,
          ticket.tag_number,
          ticket.customer_name,
          ticket.customer_phone,
          ticket.car_make,
          ticket.car_model,
          ticket.parking_spot,
        ].some((field) => field?.toLowerCase().includes(text))),
  );
}

/** The stages worth a section, each with its cars. */
export function stagesToShow(
  shown: readonly ValetTicket[],
  { filter, search, counts }: { filter: StatusFilter; search: string; counts: ValetCounts },
) {
  const status = statusOf(filter);
  // A chosen filter shows its own section, even an empty one. Under "all", delivered cars have no
  // section, incoming ones have theirs only when `counts.requested` is above 0, and the other four
  // stay even when empty.
  const stages = VALET_BOARD_STAGES.filter(({ id }) =>
    status ? id === status : id === "requested" ? counts.requested > 0 : id !== "completed",
  ).map((stage) => ({ ...stage, tickets: shown.filter((ticket) => ticket.status === stage.id) }));
  const found = stages.filter(({ tickets }) => tickets.length > 0);
  // A search under "all" drops the empty sections, unless it found nothing: then they stay, so
  // that the board does not go blank.
  return filter === "all" && search.trim() && found.length > 0 ? found : stages;
}

/** Since the guest called, or else since the car came. */
export const waitingMinutes = (ticket: ValetTicket, now: number) =>
  minutesSince((isCalled(ticket) && ticket.retrieval_requested_at) || ticket.created_at, now);

/** After how many minutes the journey wants staff reminded of each valet step. */
export type ValetReminders = { intake: number | undefined; retrieval: number | undefined };

/** Whether the step that this car is at takes longer than the owner wants it to. */
export function isLate(ticket: ValetTicket, now: number, { intake, retrieval }: ValetReminders) {
  // Without a limit or a starting time no car is late. Reaching the limit is enough: with 8, a
  // wait of 8 minutes is late and one of 7 is not.
  const lasts = (since: string | null, most: number | undefined) =>
    since !== null && most !== undefined && minutesSince(since, now) >= most;
  switch (ticket.status) {
    case "requested":
      return lasts(ticket.created_at, intake);
    case "retrieval_requested":
      // Measured from the call, not from the arrival: a car that came 90 minutes ago and was
      // called 5 minutes ago is in time with a limit of 8.
      return lasts(ticket.retrieval_requested_at, retrieval);
    case "in_transit":
      // Staff may have set out before anybody called.
      return lasts(ticket.retrieval_requested_at ?? ticket.updated_at, retrieval);
    // Parked cars and those at the door have no limit, so they are not late however long they
    // stand.
    default:
      return false;
  }
}

/**
 * Normalises the status before comparing, while countTickets and isLate compare it as stored.
 */
export const isCalled = ({ status }: Pick<ValetTicket, "status">) =>
  normalizeValetStatus(status) === "retrieval_requested";

/** A bay, an area, or any words for where it stands. */
export const hasPlace = ({ bay_id, zone_id, parking_spot }: ValetTicket) =>
  Boolean(bay_id || zone_id || parking_spot?.trim());

/**
 * `||` also replaces an empty make: a model "X5" alone gives "Vehicle X5", and with neither it is
 * "Vehicle".
 */
export const carName = ({ car_make, car_model }: ValetTicket) =>
  [car_make || "Vehicle", car_model].filter(Boolean).join(" ");

/**
 * Plain text with the same status label that the toasts use; it is not encoded for use in a URL.
 */
export const whatsappText = (ticket: ValetTicket) =>
  `Hello ${ticket.customer_name ?? ""}, your vehicle (${ticket.license_plate}, Tag ${ticket.tag_number}) status: ${valetStatusMeta(ticket.status).label}.`;
