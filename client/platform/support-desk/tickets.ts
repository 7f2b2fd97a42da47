/*
 * Sorts support tickets into states and derives from them the filtered list, the totals and the
 * grouped sections. All three rest on the same two tests, whether a ticket is done and whether its
 * feedback is outstanding. The tests are independent, so a ticket can meet both. Filters and
 * totals let it count under each, while grouping puts it in one section only.
 */
import { matchesSearch } from "../../core/ui/search";
import type { SupportTicket } from "../../shell";

/**
 * Any status other than these two counts as active, including one added later.
 */
export const isDone = ({ status }: SupportTicket) => status === "resolved" || status === "closed";
export const awaitsFeedback = (ticket: SupportTicket) =>
  ticket.feedback_requested && ticket.feedback_rating === null;

export type StatusFilter = "all" | "active" | "feedback" | "closed";
export type Filters = {
  status: StatusFilter;
  scope: "all_visible" | "mine";
  category: string;
  search: string;
};
export const NO_FILTERS: Filters = {
  status: "all",
  scope: "all_visible",
  category: "all",
  search: "",
};

/**
 * A ticket must pass every condition. For "active" the comparison with "closed" is false, so
 * tickets that are not done stay; for "closed" it is true, so done ones stay. A resolved ticket
 * with outstanding feedback therefore appears under both "feedback" and "closed".
 */
export function filterTickets(tickets: SupportTicket[], filters: Filters, userId?: string) {
  const { status, scope, category, search } = filters;
  return tickets.filter(
    (ticket) =>
      (scope === "all_visible" || ticket.reporter_id === userId) &&
      (status === "all" ||
        (status === "feedback"
          ? awaitsFeedback(ticket)
          : isDone(ticket) === (status === "closed"))) &&
      (category === "all" || ticket.category === category) &&
      matchesSearch(search, [
        ticket.ticket_number,
        ticket.subject,
        ticket.description,
        ticket.reporter_name,
        ticket.restaurant_name,
        ticket.page_url,
      ]),
  );
}

export function countTickets(tickets: SupportTicket[]) {
  // Returning an empty array drops unrated tickets, while `??` would keep a rating of 0.
  const ratings = tickets.flatMap(({ feedback_rating }) => feedback_rating ?? []);
  const sum = ratings.reduce((total, rating) => total + rating, 0);
  // Active and closed add up to the total, but feedback overlaps both. Ratings 5, 4 and 4 sum to
  // 13 and give the string "4.3". With no ratings the average is null, which avoids dividing 0 by
  // 0.
  return {
    active: tickets.filter((ticket) => !isDone(ticket)).length,
    feedback: tickets.filter(awaitsFeedback).length,
    closed: tickets.filter(isDone).length,
    averageRating: ratings.length ? (sum / ratings.length).toFixed(1) : null,
  };
}

/**
 * The array order is the display order, and each id must equal a value `sectionOf` returns, or its
 * tickets would vanish from the groups.
 */
const SECTIONS = [
  { id: "feedback", title: "Feedback Requested", accent: "#9333ea" },
  { id: "active", title: "Open & In Progress", accent: "#2563eb" },
  { id: "closed", title: "Resolved & Closed", accent: "#10b981" },
] as const;

/** Whoever waits for an answer comes first, also when the ticket is closed. */
const sectionOf = (ticket: SupportTicket) =>
  awaitsFeedback(ticket) ? "feedback" : isDone(ticket) ? "closed" : "active";

/**
 * Tickets keep their incoming order within a section, and empty sections are left out. A closed
 * ticket still awaiting its rating lands in "feedback" and not in "closed".
 */
export const groupTickets = (tickets: SupportTicket[]) =>
  SECTIONS.map((section) => ({
    ...section,
    tickets: tickets.filter((ticket) => sectionOf(ticket) === section.id),
  })).filter((section) => section.tickets.length > 0);
