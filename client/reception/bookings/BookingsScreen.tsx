/*
 * Runs the bookings page for one business day and owns its state: the date, the filters, the view,
 * the selected booking and the new booking being started. The day's bookings are loaded once and
 * used twice, filtered for the timeline, floor and list, and unfiltered for counts, partners and
 * the selection. Views report taps through callbacks, which either open a dialog or go to the
 * shared booking actions. Roles without planning duties get fewer views and no partner panel.
 */
import { useState } from "react";
import { useSearchParams } from "react-router";
import { withCount } from "../../core/counted";
import { type DiningTable, useDiningTables, useFloorPlans } from "../../core/records/tables";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { ErrorState } from "../../core/ui/ErrorState";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { Icon } from "../../core/ui/Icon";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { Tabs } from "../../core/ui/Tabs";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import {
  addDaysToDateKey,
  businessDayWindow,
  formatVenueDateTime,
  formatVenueTime,
  useNow,
  venueBusinessDate,
} from "../../core/venue-time";
import { compareTableLabels, useFloorWaitlist, useOpenOrders } from "../../floor";
import { ReceptionFlowBar } from "../ReceptionFlowBar";
import { useRefreshReception } from "../use-refresh";
import { BookingsWaitlistPanel } from "../waitlist/BookingsWaitlistPanel";
import { ArrivalAlerts } from "./ArrivalAlerts";
import { BookingDetailDialog } from "./BookingDetailDialog";
import { BookingsTableGrid } from "./BookingsTableGrid";
import type { Booking } from "./booking";
import { BOOKING_SOURCE_OPTIONS, PARTNER_BOOKING_SOURCES } from "./channels";
import {
  countDay,
  type DayFilters,
  filterBookings,
  NO_FILTERS,
  type Shift,
  type StatusFilter,
} from "./day";
import { NewBookingForm } from "./NewBookingForm";
import { PartnerChannelsPanel } from "./PartnerChannelsPanel";
import { useDayBookings, usePartnerDeliveries } from "./queries";
import { ReservationsFloorOverlay } from "./ReservationsFloorOverlay";
import { ReservationsList } from "./ReservationsList";
import { useArrivals } from "./use-arrivals";
import { useBookingActions } from "./use-booking-actions";

/**
 * One shared empty array stands in for data still loading, so its identity stays the same from
 * render to render. As never[] it fits a list of any type.
 */
const NOTHING: never[] = [];
/**
 * Serves both as the source of the View type and as the list against which the view in the address
 * is checked, so a new view has to be added here first.
 */
const VIEWS = ["timeline", "floormap", "list", "waitlist"] as const;
type View = (typeof VIEWS)[number];

const SHIFTS: readonly { id: Shift; label: string }[] = [
  { id: "all", label: "All Day" },
  { id: "lunch", label: "Lunch" },
  { id: "dinner", label: "Dinner" },
];
/**
 * The ids also index the result of countDay, so a status filter added here needs a count of the
 * same name there.
 */
const STATUS_FILTERS: readonly { id: StatusFilter; label: string; testId?: string }[] = [
  { id: "all", label: "All" },
  { id: "arrived", label: "Arrived", testId: "filter-arrived-btn" },
  { id: "due_reminders", label: "Reminders pending", testId: "filter-reminders-btn" },
  { id: "no_show_followup", label: "No-show follow-up", testId: "filter-noshow-btn" },
];

/** The day's bookings, as a sheet, along the clock or on the tables, with the parties that wait. */
export function BookingsScreen() {
  const restaurant = useRestaurant();
  const { id, timezone, business_day_start } = restaurant;
  const { layoutRole } = useApp();
  // Waiters and cashiers seat who comes; planning the evening is for others.
  const isPlanning = layoutRole !== "waiter" && layoutRole !== "cashier";
  const now = useNow();
  // The business date, which depends on business_day_start as well as on the zone, and so can
  // differ from the calendar date on the device.
  const today = venueBusinessDate(timezone, business_day_start);
  // Compared with business_day_start as text, which works because hours are padded to two digits.
  // With a start of "05:00", a clock of "01:30" sorts before it and becomes "24:00", later than
  // any time up to "23:59", so the timeline treats the small hours as the end of the evening.
  const clock = formatVenueTime(now, timezone);
  // After midnight the evening still goes on.
  const timeOfDay = clock < (business_day_start ?? "") ? "24:00" : clock;
  const [search] = useSearchParams();
  // Without a choice the screen follows the day: a tablet at the door is never closed.
  const [chosenDate, setDate] = useState<string>();
  // The Today button clears the choice instead of storing today's date, which lets the screen move
  // on with the next business day. A date picked by hand stays put, even if it is today's.
  const date = chosenDate ?? today;
  const [filters, setFilters] = useState<DayFilters>(NO_FILTERS);
  // The address is read once, on mount; after that only the tabs and the status filters move the
  // view. A missing or unknown value falls back to the list.
  const [chosenView, setView] = useState<View>(
    () => VIEWS.find((view) => view === search.get("view")) ?? "list",
  );
  // A waiter who arrives with view=timeline in the address sees the list, because the timeline and
  // floor are for planners. The waitlist is open to every role.
  const view = isPlanning || chosenView === "waitlist" ? chosenView : "list";
  const [viewMode, setViewMode] = useViewMode("bookings-list");
  // Measured once on mount, so resizing does not open or close the panel. From 1280 pixels, the xl
  // breakpoint, the panel has a column of its own; below that it stacks under the bookings and
  // starts hidden.
  const [showsPartners, setShowsPartners] = useState(() => window.innerWidth >= 1280);
  const [showsFilters, setShowsFilters] = useState(false);
  // Undefined means the form is closed. An empty object opens it blank, the floor adds the table,
  // and the timeline adds table and slot.
  const [newBooking, setNewBooking] = useState<{ table?: DiningTable; slot?: string }>();
  const [selectedId, setSelectedId] = useState<string>();

  // The raw result is kept apart from the sorted list, because the covers and capacity figures
  // wait for the real tables, and an empty list alone would not tell loading from having none.
  const { data: knownTables } = useDiningTables(id);
  // Sorted on a copy, since sort reorders in place and the array belongs to the hook that returned
  // it.
  const tables = [...(knownTables ?? NOTHING)].sort(compareTableLabels);
  const { data: plans = NOTHING } = useFloorPlans(id);
  const { data: openOrders = NOTHING } = useOpenOrders(id);
  const waitlist = useFloorWaitlist(id);
  const day = useDayBookings(restaurant, date);
  // Empty while the day loads. Places that show a count therefore test day.data first, so that
  // loading does not look like a day with 0 bookings.
  const bookings = day.data ?? NOTHING;
  const { data: deliveries = NOTHING } = usePartnerDeliveries(id);
  // Built from the orders open now, whatever date is on screen. An order without a table puts null
  // into the set.
  const occupiedTableIds = new Set(openOrders.map(({ table_id }) => table_id));

  const refreshBookingData = useRefreshReception();
  // Has to come before the booking actions, which take its keep callback.
  const arrivals = useArrivals(id, bookings);
  const actions = useBookingActions(arrivals.keep);
  // Only the three day views get the filtered list. The counts below use the whole day, so
  // choosing one filter does not change the numbers on the others.
  const shown = filterBookings(bookings, filters, timezone);
  const counts = countDay(bookings, tables, now);
  const partnerBookings = bookings.filter(({ source }) => PARTNER_BOOKING_SOURCES.includes(source));
  // The deliveries are asked for by restaurant alone, so when the date changes only the booking
  // part of this sum follows it.
  const partnerCount = deliveries.length + partnerBookings.length;
  // Looked up afresh on each render, so an open dialog shows the refreshed booking rather than the
  // one first tapped. The search covers the whole day, so a filter that hides the booking does not
  // close its dialog, but moving to a day without it does.
  const selected = bookings.find((booking) => booking.id === selectedId);
  // A filter set to "all" counts as off. With status "arrived", shift "lunch" and source "all" the
  // badge reads 2.
  const filterCount = Object.values(filters).filter((value) => value !== "all").length;

  // Merges one change into the current filters, so choosing a shift leaves status and source
  // alone.
  const filter = (changed: Partial<DayFilters>) => setFilters({ ...filters, ...changed });
  const select = (booking: Booking) => setSelectedId(booking.id);
  // Seats at once when the booking's table is known. Otherwise it opens the details, where the
  // table picker is already showing, so the host can choose one first.
  function seatAtItsTable(booking: Booking) {
    const table = tables.find((known) => known.id === booking.table_id);
    if (table) actions.seatBooking(booking, table);
    else select(booking);
  }

  // Built once and placed both in the toolbar and in the filter dialog, as are the shift buttons.
  // Both places work on the same state, so a choice in the dialog takes effect immediately and its
  // Apply button only closes it.
  const sourceSelect = (
    <select
      className="input"
      aria-label="Filter booking source"
      value={filters.source}
      onChange={(event) => filter({ source: event.target.value })}
    >
      {BOOKING_SOURCE_OPTIONS.map(({ value, label }) => (
        <option key={value} value={value}>
          {label}
        </option>
      ))}
    </select>
  );
  const shiftButtons = SHIFTS.map((shift) => (
    <button
      key={shift.id}
      type="button"
      className={`btn btn-sm ${shift.id === filters.shift ? "btn-primary" : ""}`}
      aria-pressed={shift.id === filters.shift}
      onClick={() => filter({ shift: shift.id })}
    >
      {shift.label}
    </button>
  ));
  // The const ids keep the tabs typed as View, which setView needs. The waitlist badge stays
  // undefined until the waitlist has loaded.
  const viewTabs = [
    ...(isPlanning
      ? [
          { id: "timeline" as const, label: "Timeline" },
          { id: "floormap" as const, label: "Floor" },
        ]
      : []),
    { id: "list" as const, label: "Host Sheet", testId: "bookings-host-sheet-tab" },
    {
      id: "waitlist" as const,
      label: "Waitlist",
      testId: "bookings-waitlist-tab",
      badge: waitlist.data?.length,
    },
  ];
  // The props shared by the timeline, floor and list, which keeps the three on the same filtered
  // bookings.
  const common = { tables, reservations: shown, timezone };

  // The order of the view branches matters. The waitlist comes first because it does not depend on
  // the day's bookings and must not wait for them or fail with them. The error page appears only
  // when there is nothing to show, so a failed refresh leaves known bookings on screen. Clearing
  // the date field is ignored, as an empty date could not be loaded.
  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <div className="mx-auto grid max-w-[100rem] grid-cols-1 gap-4">
        <ReceptionFlowBar />
        <header className="kv-page-header">
          <div>
            <h1>
              Bookings<span className="max-sm:hidden"> & Host Stand</span>
            </h1>
            <p className="max-sm:hidden">
              Table reservations, reminders, walk-in waitlist and arrival check-in
            </p>
            {day.data && (
              <p className="sm:hidden">
                {counts.all} {date === today && "today"} · {counts.covers} covers
              </p>
            )}
          </div>
          <button
            type="button"
            className="btn btn-primary"
            data-testid="new-booking-btn"
            onClick={() => setNewBooking({})}
          >
            <Icon name="plus" size={18} /> New Booking
          </button>
        </header>

        <div className="flex flex-wrap items-center gap-2">
          <span className="flex items-center gap-1 max-sm:w-full">
            <button
              type="button"
              className="btn btn-sm px-2.5"
              onClick={() => setDate(addDaysToDateKey(date, -1))}
            >
              <Icon name="arrow-left" size={18} label="Previous day" />
            </button>
            <input
              type="date"
              className="input min-w-0 max-sm:flex-1"
              aria-label="Booking date"
              value={date}
              onChange={(event) => event.target.value && setDate(event.target.value)}
            />
            <button
              type="button"
              className="btn btn-sm px-2.5"
              onClick={() => setDate(addDaysToDateKey(date, 1))}
            >
              <Icon name="arrow-right" size={18} label="Next day" />
            </button>
            <button
              type="button"
              data-meaning="date"
              className={`btn btn-sm ${date === today ? "btn-primary" : ""}`}
              aria-pressed={date === today}
              onClick={() => setDate(undefined)}
            >
              Today
            </button>
          </span>
          <span className="flex gap-1 max-lg:hidden">{shiftButtons}</span>
          <span className="max-xl:hidden">{sourceSelect}</span>
          <button
            type="button"
            className={`btn btn-sm xl:hidden ${filterCount > 0 ? "btn-primary" : ""}`}
            onClick={() => setShowsFilters(true)}
          >
            <Icon name="filter" size={16} /> Filters{filterCount > 0 && ` (${filterCount})`}
          </button>
          <span className="ms-auto flex items-center gap-2">
            {isPlanning && (
              <button
                type="button"
                className={`btn btn-sm ${showsPartners ? "btn-primary" : ""}`}
                aria-pressed={showsPartners}
                onClick={() => setShowsPartners(!showsPartners)}
              >
                Partners {partnerCount > 0 && <span className="chip">{partnerCount}</span>}
              </button>
            )}
            <ViewModeToggle
              value={viewMode}
              onChange={setViewMode}
              preferenceKey="bookings-list"
              label="Bookings"
            />
          </span>
        </div>

        <Tabs label="Bookings view mode" tabs={viewTabs} value={view} onChange={setView} />

        <div className="flex flex-wrap items-center gap-2">
          <FilterDisclosure
            label="Status filter"
            activeCount={filters.status === "all" ? 0 : 1}
            summary={
              filters.status === "all"
                ? day.data && `${counts.all} bookings`
                : STATUS_FILTERS.find((status) => status.id === filters.status)?.label
            }
            panelClassName="flex flex-wrap gap-2"
          >
            {STATUS_FILTERS.map((status) => (
              <button
                key={status.id}
                type="button"
                data-testid={status.testId}
                className={`btn btn-sm ${status.id === filters.status ? "btn-primary" : ""}`}
                aria-pressed={status.id === filters.status}
                onClick={() => {
                  // A second tap on the active filter switches it off: tapping "arrived" while it
                  // is set goes back to "all".
                  filter({ status: status.id === filters.status ? "all" : status.id });
                  // The waitlist is not narrowed by these filters, so the screen moves to the
                  // list, where their effect can be seen.
                  if (status.id !== "all" && view === "waitlist") setView("list");
                }}
              >
                {withCount(status.label, day.data && counts[status.id])}
              </button>
            ))}
          </FilterDisclosure>
          {isPlanning && (
            <p className="ms-auto flex gap-x-4 text-muted text-sm max-sm:hidden">
              <span>
                {formatVenueDateTime(
                  businessDayWindow(date, timezone, business_day_start).from,
                  timezone,
                  "EEE, d MMM",
                )}
              </span>
              {day.data && knownTables && (
                <>
                  <span>Covers: {counts.covers}</span>
                  <span>
                    Capacity: {counts.capacityPercent}% ({counts.tables}/{tables.length} tables)
                  </span>
                </>
              )}
            </p>
          )}
        </div>

        <ArrivalAlerts
          alerts={arrivals.alerts}
          tables={tables}
          timezone={timezone}
          onSeat={seatAtItsTable}
          onDismiss={arrivals.dismiss}
        />

        <div
          className={
            isPlanning && showsPartners
              ? "grid grid-cols-1 items-start gap-4 xl:grid-cols-[minmax(0,1fr)_21rem]"
              : "grid grid-cols-1"
          }
        >
          <div className="min-w-0">
            {view === "waitlist" ? (
              <BookingsWaitlistPanel
                restaurant={restaurant}
                entries={waitlist.data ?? NOTHING}
                loading={waitlist.isPending}
                tables={tables}
                occupiedTableIds={occupiedTableIds}
                now={now}
                viewMode={viewMode}
                onRefresh={refreshBookingData}
              />
            ) : day.isPending ? (
              <LoadingRows />
            ) : day.error && bookings.length === 0 ? (
              <ErrorState error={day.error} onRetry={day.refetch} />
            ) : view === "timeline" ? (
              <BookingsTableGrid
                {...common}
                date={date}
                time={date === today ? timeOfDay : undefined}
                occupiedTableIds={occupiedTableIds}
                onSlotClick={(table, slot) => setNewBooking({ table, slot })}
                onReservationClick={select}
              />
            ) : view === "floormap" ? (
              <ReservationsFloorOverlay
                {...common}
                plan={plans[0]}
                occupiedTableIds={occupiedTableIds}
                onTableClick={(table) => setNewBooking({ table })}
                onReservationClick={select}
              />
            ) : (
              <ReservationsList
                {...common}
                viewMode={viewMode}
                onInspect={select}
                onMarkArrived={actions.markBookingArrived}
                onSeat={seatAtItsTable}
                onStatusChange={actions.changeBookingStatus}
              />
            )}
          </div>
          {isPlanning && showsPartners && (
            <PartnerChannelsPanel
              bookings={day.data && partnerBookings}
              deliveries={deliveries}
              tables={tables}
              restaurant={restaurant}
              onSeat={actions.seatBooking}
              onSelectBooking={select}
              onRefresh={refreshBookingData}
              onClose={() => setShowsPartners(false)}
            />
          )}
        </div>
      </div>

      <Modal
        open={showsFilters}
        onClose={() => setShowsFilters(false)}
        title="Filter bookings"
        footer={
          <div className="flex justify-end gap-2">
            <button type="button" className="btn" onClick={() => setFilters(NO_FILTERS)}>
              Reset filters
            </button>
            <button
              type="button"
              className="btn btn-primary"
              onClick={() => setShowsFilters(false)}
            >
              Apply
            </button>
          </div>
        }
      >
        <div className="grid gap-4">
          <fieldset>
            <legend className="label mb-1.5">Service shift</legend>
            <div className="flex gap-2">{shiftButtons}</div>
          </fieldset>
          <div className="label">
            <span>Booking channel</span>
            {sourceSelect}
          </div>
        </div>
      </Modal>
      {newBooking && (
        <NewBookingForm
          open
          date={date}
          preselectedTable={newBooking.table}
          preselectedSlot={newBooking.slot}
          tables={tables}
          restaurant={restaurant}
          onClose={() => setNewBooking(undefined)}
          onSuccess={() => {
            // The form is removed before the refresh starts, so it does not stay open while the
            // day reloads.
            setNewBooking(undefined);
            refreshBookingData();
          }}
        />
      )}
      {selected && (
        <BookingDetailDialog
          reservation={selected}
          tables={tables}
          occupiedTableIds={occupiedTableIds}
          restaurant={restaurant}
          isSeating={actions.isSeating}
          onClose={() => setSelectedId(undefined)}
          onSeat={(table) => actions.seatBooking(selected, table)}
          onMarkArrived={() => actions.markBookingArrived(selected)}
          onStatusChange={async (status) => {
            // Waits for the result, because a change that did not go through must leave the dialog
            // open.
            const ok = await actions.changeBookingStatus(selected, status);
            // Only a cancellation closes the dialog. After a no-show it stays, so the host can go
            // straight on to the follow-up section, and a reinstated booking can be seated from
            // the same place.
            if (ok && status === "cancelled") setSelectedId(undefined);
          }}
          onRefresh={refreshBookingData}
        />
      )}
      {actions.dialog}
    </div>
  );
}
