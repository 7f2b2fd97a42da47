/*
 * Shows bookings either as a grid of cards or as collapsible groups by status with expandable
 * rows. Both forms take their per-booking props from itemProps and share one set of main buttons,
 * so an action behaves alike in either. Data flows down from the parent; an action goes back up
 * through a callback with its booking, and nothing here writes to the backend itself. Local state
 * covers only which groups and rows are open.
 */
import type { Row } from "../../../backend/schema";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { LongList } from "../../core/ui/LongList";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import { formatVenueDateTime } from "../../core/venue-time";
import { BookingStateChip } from "./BookingStateText";
import { type Booking, hasArrived, reservationEmail, reservationPhone } from "./booking";
import { BOOKING_CHANNEL_OPTIONS, partnerBadge } from "./channels";
import { ReminderStatusChip } from "./ReminderStatusChip";
import type { BookingStatus } from "./use-booking-actions";

/**
 * Passed unchanged through the list to the buttons, so the parent decides what each action does.
 */
type Callbacks = {
  onInspect: (booking: Booking) => void;
  onMarkArrived: (booking: Booking) => void;
  onSeat: (booking: Booking) => void;
  onStatusChange: (booking: Booking, status: BookingStatus) => void;
};
type Props = Callbacks & {
  reservations: readonly Booking[];
  tables: readonly { id: string; label: string }[];
  timezone: string;
  viewMode: ViewMode;
};

/**
 * The order here is the order on screen. List mode shows a booking under each group whose test
 * accepts it, so the tests should not overlap, and a status that no group accepts would appear in
 * card mode only.
 */
const BOOKING_LIST_GROUPS = [
  {
    id: "arrived",
    title: "Arrived at Stand",
    subtitle: "Checked in · awaiting seating",
    accent: "#0284c7",
    has: hasArrived,
  },
  {
    id: "confirmed",
    title: "Upcoming / Confirmed",
    subtitle: "Expected reservations",
    accent: "#4f46e5",
    // Arrival is a field beside the status, not a status of its own, so a confirmed booking leaves
    // this group once arrived_at is set.
    has: ({ status, arrived_at }: Booking) => status === "confirmed" && !arrived_at,
  },
  {
    id: "seated",
    title: "Seated",
    subtitle: "Currently dining",
    accent: "#10b981",
    has: ({ status }: Booking) => status === "seated",
  },
  {
    id: "other",
    title: "No-Show & Cancelled",
    subtitle: "Requires recovery follow-up or closed",
    accent: "#e11d48",
    has: ({ status }: Booking) => status === "no_show" || status === "cancelled",
  },
] as const;

/** The host's sheet: who comes, who stands there, who sits. */
export function ReservationsList({
  reservations,
  tables,
  timezone,
  viewMode,
  ...callbacks
}: Props) {
  // Held here and keyed by booking id, so a row's open state does not depend on the row component
  // staying mounted.
  const rows = useRowExpansion();
  // Pairs each group with its bookings and drops the empty groups: with two confirmed guests still
  // expected and one cancelled booking, only "confirmed" and "other" remain. Within a group the
  // bookings keep the order they came in.
  const shown = BOOKING_LIST_GROUPS.map((group) => ({
    ...group,
    bookings: reservations.filter(group.has),
  })).filter(({ bookings }) => bookings.length > 0);
  // Has to come after shown, whose ids it takes, and before the early returns below, because React
  // needs the same hooks on each render.
  const groups = useCollapsibleGroups(shown.map(({ id }) => id));
  const labels = new Map(tables.map(({ id, label }) => [id, label]));
  // Builds the props that both views share. A table id that is null or not among tables gives no
  // label, and the item then reads "Unassigned".
  const itemProps = (booking: Booking) => ({
    booking,
    tableLabel: labels.get(booking.table_id ?? ""),
    start: formatVenueDateTime(booking.starts_at, timezone, "h:mm a"),
    ...callbacks,
  });

  // Tested on the full list and ahead of the view mode, so cards and groups share the same empty
  // state.
  if (reservations.length === 0) {
    return (
      <EmptyState
        icon="📅"
        title="No bookings match this view"
        hint="Try clearing filters or create a new reservation for this date."
      />
    );
  }
  // Cards ignore the groups and follow the order of reservations.
  if (viewMode === "cards") {
    return (
      <div data-testid="bookings-host-sheet">
        <div data-testid="bookings-cards-grid" className="grid grid-cols-1 gap-3">
          <LongList
            items={reservations}
            className="grid gap-3 md:grid-cols-2 xl:grid-cols-3"
            itemHeight={90}
          >
            {(booking) => <BookingCard key={booking.id} {...itemProps(booking)} />}
          </LongList>
        </div>
      </div>
    );
  }
  // The line with the expand and collapse buttons appears only with two or more groups. Its number
  // is the length of the whole list passed in, not a sum over the groups.
  return (
    <div data-testid="bookings-host-sheet" className="grid gap-3">
      {shown.length > 1 && (
        <div className="flex flex-wrap items-center justify-between gap-2">
          <span className="text-muted text-sm">
            {reservations.length} {reservations.length === 1 ? "reservation" : "reservations"}{" "}
            across status groups
          </span>
          <ExpandCollapseAllButtons
            label="booking groups"
            allExpanded={groups.allExpanded}
            allCollapsed={groups.allCollapsed}
            onExpandAll={groups.expandAll}
            onCollapseAll={groups.collapseAll}
          />
        </div>
      )}
      {shown.map(({ id, title, subtitle, accent, bookings }) => (
        <CollapsibleSection
          key={id}
          testId={`bookings-group-${id}`}
          title={title}
          subtitle={subtitle}
          count={bookings.length}
          accentColor={accent}
          open={groups.isOpen(id)}
          onToggle={() => groups.toggle(id)}
        >
          <div className="grid grid-cols-1 gap-2">
            <LongList items={bookings} className="kv-list" itemHeight={86}>
              {(booking) => (
                <BookingListRow
                  key={booking.id}
                  {...itemProps(booking)}
                  accent={accent}
                  isOpen={rows.isExpanded(booking.id)}
                  onToggle={() => rows.toggleRow(booking.id)}
                />
              )}
            </LongList>
          </div>
        </CollapsibleSection>
      ))}
    </div>
  );
}

type ItemProps = Callbacks & { booking: Booking; tableLabel: string | undefined; start: string };
/**
 * Adds the colour of the row's group and the open state, which the list holds for the row.
 */
type RowProps = ItemProps & { accent: string; isOpen: boolean; onToggle: () => void };

/**
 * Draws one booking inside a group. The rest object item carries what BookingButtons needs, while
 * accent, isOpen and onToggle go to ExpandableListRow. Marking a no-show and cancelling are
 * offered for confirmed bookings alone, so a seated booking has neither. A duration that is null
 * or 0 is shown as 90 minutes.
 */
function BookingListRow({ accent, isOpen, onToggle, ...item }: RowProps) {
  const { booking, tableLabel, start } = item;
  const { tags, notes, follow_up_note } = booking;
  // Phone and email come through helpers, not straight from the columns. A missing phone is stated
  // in words, while a missing email is just left out.
  const phone = reservationPhone(booking);
  const email = reservationEmail(booking);
  return (
    <div data-testid={`booking-card-${booking.id}`}>
      <ExpandableListRow
        accentColor={accent}
        toggleLabel={`Toggle booking details for ${booking.guest_name}`}
        open={isOpen}
        onToggle={onToggle}
        summary={
          <span className="flex flex-wrap items-center gap-x-2.5 gap-y-1.5">
            <span className="rounded-lg bg-ink px-2 py-1 font-bold text-surface text-sm">
              {start}
            </span>
            <strong translate="no" className="text-lg leading-tight">
              {booking.guest_name}
            </strong>
            <span className="chip tone-primary">{booking.party_size} guests</span>
            {tableLabel ? (
              <span className="chip tone-neutral">Table {tableLabel}</span>
            ) : (
              <span className="chip tone-warning">Unassigned</span>
            )}
            <BookingStateChip booking={booking} />
          </span>
        }
        actions={<BookingButtons {...item} arrivedLabel="Arrived" />}
      >
        <div className="grid gap-3">
          <p className="flex flex-wrap items-center gap-x-4 gap-y-1">
            {phone ? (
              <a translate="no" href={`tel:${phone}`}>
                📞 {phone}
              </a>
            ) : (
              <span className="text-muted">No phone</span>
            )}
            {email && (
              <a translate="no" href={`mailto:${email}`}>
                ✉️ {email}
              </a>
            )}
          </p>
          <p className="flex flex-wrap gap-2">
            <span className="chip">
              {channelLabel(booking.source)} · {booking.duration_min || 90}m
            </span>
            <ReminderStatusChip res={booking} />
            <FollowUpChip booking={booking} />
            {tags.map((tag) => (
              <span key={tag} className="chip tone-loyalty">
                {tag}
              </span>
            ))}
          </p>
          {notes && (
            <p>
              Request: <span translate="no">{notes}</span>
            </p>
          )}
          {follow_up_note && (
            <p className="text-warning">
              Follow-up note: <span translate="no">{follow_up_note}</span>
            </p>
          )}
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn btn-sm" onClick={() => item.onInspect(booking)}>
              Reminders & Details
            </button>
            {booking.status === "confirmed" && (
              <>
                <button
                  type="button"
                  className="btn btn-sm"
                  onClick={() => item.onStatusChange(booking, "no_show")}
                >
                  Mark No-Show
                </button>
                <button
                  type="button"
                  className="btn btn-ghost btn-sm text-danger"
                  onClick={() => item.onStatusChange(booking, "cancelled")}
                >
                  Cancel Booking
                </button>
              </>
            )}
          </div>
        </div>
      </ExpandableListRow>
    </div>
  );
}

/**
 * The shorter form for card mode: it does not expand and leaves out contact data, tags and notes.
 * Its actions are the shared BookingButtons, with a longer label for arrival.
 */
function BookingCard(item: ItemProps) {
  const { booking, tableLabel, start } = item;
  return (
    <article
      className="card grid content-between gap-3 p-4"
      data-testid={`booking-card-${booking.id}`}
    >
      <div className="grid gap-2">
        <div className="flex items-start justify-between gap-2">
          <strong translate="no" className="text-lg leading-tight">
            {booking.guest_name}
          </strong>
          <BookingStateChip booking={booking} />
        </div>
        <p className="text-muted">
          {start} · {booking.party_size} guests ·{" "}
          {tableLabel ? `Table ${tableLabel}` : "Unassigned"}
        </p>
        <p className="flex flex-wrap gap-2">
          <ReminderStatusChip res={booking} />
          <FollowUpChip booking={booking} />
        </p>
      </div>
      <div className="flex flex-wrap gap-2">
        <BookingButtons {...item} arrivedLabel="Mark Arrived" />
      </div>
    </article>
  );
}

/**
 * Shared by rows and cards; only the arrival label differs. A confirmed guest who has not arrived
 * gets three buttons, one who has arrived gets Seat and Manage, and a seated, cancelled or no-show
 * booking gets Manage alone.
 */
function BookingButtons(props: ItemProps & { arrivedLabel: string }) {
  const { booking, arrivedLabel, onMarkArrived, onSeat, onInspect } = props;
  const isExpected = booking.status === "confirmed";
  return (
    <>
      {isExpected && !booking.arrived_at && (
        <button
          type="button"
          className="btn max-sm:px-3"
          data-testid="mark-arrived-btn"
          onClick={() => onMarkArrived(booking)}
        >
          {arrivedLabel}
        </button>
      )}
      {isExpected && (
        <button
          type="button"
          className="btn btn-success max-sm:px-3"
          onClick={() => onSeat(booking)}
        >
          Seat
        </button>
      )}
      <button
        type="button"
        className="btn btn-ghost max-sm:px-2"
        onClick={() => onInspect(booking)}
      >
        Manage
      </button>
    </>
  );
}

/**
 * Partial, because "none" has no text and therefore no entry.
 */
const FOLLOW_UPS: Partial<Record<NonNullable<Row<"reservations">["follow_up_status"]>, string>> = {
  pending: "Follow-up: pending",
  contacted: "Follow-up: contacted",
  resolved: "Follow-up: resolved",
};

function FollowUpChip({ booking: { follow_up_status } }: { booking: Booking }) {
  // Null is treated like "none": the lookup gives undefined, and React renders nothing for it.
  const text = FOLLOW_UPS[follow_up_status ?? "none"];
  return text && <span className="chip tone-warning">{text}</span>;
}

/**
 * A null source counts as "staff". A source that is not among the booking channel options falls
 * back to the label from partnerBadge, which gets the source as it is.
 */
const channelLabel = (source: string | null) =>
  BOOKING_CHANNEL_OPTIONS.find(({ value }) => value === (source ?? "staff"))?.label ??
  partnerBadge(source).label;
