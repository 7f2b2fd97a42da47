/*
 * Holds the state of the roster screen, loads the staff and one week of shifts, and passes a
 * single set of props to whichever layout fits the screen width and the chosen view. Layouts
 * report back through `actions`; those, the drops and the dialogs write through `edits`. The
 * new-shift and edit dialogs are open while `pending` or `edited` holds a value, and they are
 * cleared after a save only when the edit answers that it succeeded. Week and selected day are
 * separate states that `showWeek` moves together.
 */
import { type MouseEvent, type PointerEvent, useMemo, useRef, useState } from "react";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { useStableActions } from "../../core/stable-actions";
import { showToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { Icon } from "../../core/ui/Icon";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { useConfirm } from "../../core/ui/use-confirm";
import { useMediaQuery } from "../../core/ui/use-media-query";
import { formatVenueTime, venueBusinessDate } from "../../core/venue-time";
import { CopyDayShiftsDialog } from "./CopyDayShiftsDialog";
import { DayFocus } from "./DayFocus";
import { DayList } from "./DayList";
import type { DragPayload } from "./drag-payload";
import { useRosterEdits, useStaff, useWeekShifts } from "./queries";
import { RosterFilters } from "./RosterFilters";
import { RosterToolbar, type RosterView } from "./RosterToolbar";
import {
  type Person,
  peopleOfShifts,
  type Shift,
  staffOnRoster,
  type WeekPlan,
  weekPlan,
} from "./roster";
import { ShiftEditDialog } from "./ShiftEditDialog";
import { ShiftPresetDialog } from "./ShiftPresetDialog";
import { formatDay, shiftToMinutes, weekFrom, weekStartOf } from "./shift-time";
import { type DragMode, proposeShift, type TimelineRange } from "./timeline";
import { type DropPlace, useDragAndDrop } from "./use-drag-and-drop";
import { type ActiveDrag, type Press, useShiftDrag } from "./use-shift-drag";
import { type Scale, WeekGrid } from "./WeekGrid";

/**
 * A shift that is about to be created. Without hours or label the dialog falls back to its own
 * defaults; `asksWho` makes it offer the list of people, for when no particular row was clicked.
 */
type PendingShift = {
  person: Person;
  day: string;
  from?: string;
  to?: string;
  label?: string;
  asksWho?: boolean;
};

/** What the layouts report. They keep their identity, so that a drag redraws only the cell it is in. */
export type RosterActions = {
  edit: (shift: Shift) => void;
  remove: (shift: Shift) => void;
  propose: (pending: PendingShift) => void;
  tapTrack: (tap: MouseEvent, person: Person, day: string, range: TimelineRange) => void;
  /**
   * Mode and track are left out because the handler reads both from the event's elements.
   */
  press: (event: PointerEvent, press: Omit<Press, "mode" | "track">) => void;
};

export type LayoutProps = {
  days: readonly string[];
  today: string;
  selectedDay: string;
  minuteNow: number;
  people: readonly Person[];
  ownId: string | undefined;
  plan: WeekPlan;
  timezone: string;
  manage: boolean;
  target: DropPlace | null;
  activeDrag: ActiveDrag | null;
  actions: RosterActions;
};

/**
 * One shared array, so `shifts` keeps its identity while the week is loading. A new `[]` on each
 * render would make the memos below compute again every time.
 */
const NO_SHIFTS: Shift[] = [];

export function ShiftRoster({ manage }: { manage: boolean }) {
  const restaurant = useRestaurant();
  const { timezone } = restaurant;
  const ownId = useApp().profile?.id;
  const today = venueBusinessDate(timezone, restaurant.business_day_start);
  const [weekStart, setWeekStart] = useState(() => weekStartOf(today));
  // Has to lie in the shown week, since the day's shifts are looked up in that week's plan.
  const [selectedDay, selectDay] = useState(today);
  const [view, setView] = useState<RosterView>("week");
  const [scale, setScale] = useState<Scale>("standard");
  const [role, setRole] = useState("all");
  const [pending, setPending] = useState<PendingShift | null>(null);
  const [edited, setEdited] = useState<Shift | null>(null);
  const [isCopying, setIsCopying] = useState(false);
  const isLarge = useMediaQuery("(width >= 64rem)");
  const { confirm, dialog } = useConfirm();

  const staff = useStaff(restaurant.id, manage);
  const week = useWeekShifts(restaurant, weekStart);
  const edits = useRosterEdits(restaurant, weekStart);
  const shifts = week.data ?? NO_SHIFTS;
  const plan = useMemo(() => weekPlan(shifts, timezone), [shifts, timezone]);
  // A manager sees the staff list, including people without shifts. Others get the people found in
  // the week's shifts, worked out with their own id, because the staff query is not enabled for
  // them.
  const everybody = useMemo(
    () => (manage ? staffOnRoster(staff.data ?? []) : peopleOfShifts(shifts, ownId ?? "")),
    [manage, staff.data, shifts, ownId],
  );
  // The role filter narrows the rows only. The staff count, the empty state and the person picker
  // keep using `everybody`.
  const people = role === "all" ? everybody : everybody.filter((person) => person.role === role);
  const days = useMemo(() => weekFrom(weekStart), [weekStart]);

  const { activeDrag, press } = useShiftDrag(edits.setHours);
  const actions: RosterActions = useStableActions({
    // The checks on `manage` sit in the actions, so a layout may call them for any viewer and
    // nothing opens for those who can't edit.
    edit: (shift: Shift) => manage && setEdited(shift),
    propose: (shift: PendingShift) => manage && setPending(shift),
    async remove(shift: Shift) {
      const clock = (moment: string) => formatVenueTime(moment, timezone);
      const hours = `${clock(shift.starts_at)}–${clock(shift.ends_at)}`;
      if (await confirm(`Remove shift ${hours}?`, "Remove")) await edits.remove(shift);
    },
    tapTrack(tap: MouseEvent, person: Person, day: string, range: TimelineRange) {
      // A click on a bar bubbles up to the track, where it must not propose a second shift on top
      // of the one that was clicked.
      const isOnShift = tap.target instanceof Element && tap.target.closest("[data-shift]");
      if (!manage || isOnShift) return;
      const { left, width } = tap.currentTarget.getBoundingClientRect();
      // Turns the click's share of the track width into a minute of the day. With a track starting
      // at 100px and 500px wide, and a range of 1000 minutes from minute 360, a click at 350px is
      // halfway: 0.5 × 1000 + 360 = 860, which is 14:20.
      const minute = ((tap.clientX - left) / width) * range.totalMinutes + range.startMin;
      const { timelineHour, ...times } = proposeShift(day, minute);
      // Hour 11 gives Morning, 12 to 16 Lunch, 17 and later Evening. The label is passed on in the
      // timeline view alone; otherwise the key is absent and the dialog's default label applies.
      const label = timelineHour < 12 ? "Morning" : timelineHour < 17 ? "Lunch" : "Evening";
      setPending({ person, ...times, ...(view === "timeline" && { label }) });
    },
    press(event: PointerEvent, pressed: Omit<Press, "mode" | "track">) {
      const track = event.currentTarget.closest("[data-track]");
      // A press that began on a handle resizes that side, so `data-edge="left"` becomes
      // `resize-left`; anywhere else on the bar it moves the shift.
      const edge = (event.target as Element).closest<HTMLElement>("[data-edge]")?.dataset.edge;
      const mode: DragMode = edge ? `resize-${edge as "left" | "right"}` : "move";
      // `press` here is the function from `useShiftDrag`, not this method. The track is needed as
      // well, so a bar outside a `data-track` element can't be dragged this way.
      if (manage && track) press(event, { ...pressed, mode, track });
    },
  });

  const root = useRef<HTMLDivElement>(null);
  const target = useDragAndDrop(root, manage && isLarge, drop);

  // `person` is an id and may be empty. A preset needs somebody to work it, so without a person it
  // is ignored; a shift dropped that way keeps its own person and changes only its day.
  function drop({ day, person }: DropPlace, payload: DragPayload) {
    if (payload.type === "preset") {
      const { from, to, label } = payload.preset;
      if (person) edits.add(person, day, from, to, label, `Assigned ${label} shift`);
      return;
    }
    // Only shifts of the loaded week can be moved; an unknown id does nothing.
    const shift = shifts.find(({ id }) => id === payload.shiftId);
    if (shift) edits.moveTo(shift, day, person || undefined);
  }

  // Changes the week and the selected day together. Without a day given, the week's first day is
  // selected.
  function showWeek(monday: string, day = monday) {
    setWeekStart(monday);
    selectDay(day);
  }

  const copyTools = manage && (
    <>
      <button
        type="button"
        className="btn btn-sm px-2.5"
        title="Duplicate all shifts from this day to another day"
        onClick={() => setIsCopying(true)}
      >
        <Icon name="copy" size={16} /> Copy Day
      </button>
      <button
        type="button"
        className="btn btn-sm px-2.5"
        title="Duplicate entire last week roster"
        onClick={edits.copyLastWeek}
      >
        <Icon name="copy" size={16} /> Copy Week
      </button>
    </>
  );
  // The current moment is passed as a shift of zero length, so it goes through the same conversion
  // as the shifts. It is taken anew on each render.
  const now = new Date().toISOString();
  const rangeText = `${formatDay(weekStart, "d MMM")} – ${formatDay(days[6] ?? weekStart, "d MMM yyyy")}`;
  const layout: LayoutProps = {
    days,
    today,
    selectedDay,
    // Until the business day ends, the small hours belong to the day before.
    minuteNow: shiftToMinutes({ starts_at: now, ends_at: now }, today, timezone).startMin,
    people,
    ownId,
    plan,
    timezone,
    manage,
    target,
    activeDrag,
    actions,
  };
  const [first] = everybody;
  // Taken from the whole plan, not the filtered rows: copying a day includes people whom the role
  // filter hides.
  const daysShifts = plan.ofDay(selectedDay);

  // The order of the cases matters: loading comes first, then an error, but only when there is no
  // data, so a failed reread leaves the shifts already loaded on screen. "No staff" is decided
  // after both, when an empty list really means nobody.
  return (
    <div ref={root} className="grid gap-3">
      <RosterToolbar
        rangeText={rangeText}
        weekStart={weekStart}
        thisWeek={() => showWeek(weekStartOf(today), today)}
        showWeek={showWeek}
        view={view}
        setView={setView}
        isLarge={isLarge}
        copyTools={copyTools}
        addShift={
          manage && first
            ? () => setPending({ person: first, day: selectedDay, asksWho: true })
            : undefined
        }
      />
      {manage && (
        <RosterFilters
          staffCount={everybody.length}
          role={role}
          setRole={setRole}
          hasPresets={isLarge}
          copyTools={copyTools}
        />
      )}
      {week.isPending || (manage && staff.isPending) ? (
        <LoadingRows />
      ) : week.error && !week.data ? (
        <ErrorState error={week.error} onRetry={() => week.refetch()} />
      ) : everybody.length === 0 ? (
        <EmptyState
          icon="🗓"
          title={manage ? "No staff yet" : "No shifts this week"}
          hint={
            manage
              ? "Add your team on the Staff tab, then schedule them here."
              : "Your manager hasn't scheduled shifts for this week."
          }
        />
      ) : !isLarge ? (
        <DayList {...layout} selectDay={selectDay} />
      ) : view === "timeline" ? (
        <DayFocus {...layout} selectDay={selectDay} zoomOut={() => setView("week")} />
      ) : (
        <WeekGrid
          {...layout}
          scale={scale}
          setScale={setScale}
          rangeText={rangeText}
          zoomTo={(day) => {
            selectDay(day);
            setView("timeline");
          }}
        />
      )}

      <Modal
        open={pending !== null}
        onClose={() => setPending(null)}
        title={`New Shift · ${pending?.person.name}`}
      >
        {pending && (
          <ShiftPresetDialog
            day={pending.day}
            initialFrom={pending.from}
            initialTo={pending.to}
            initialLabel={pending.label}
            people={pending.asksWho ? everybody : undefined}
            personId={pending.person.id}
            onPerson={(person) => setPending({ ...pending, person })}
            onSave={async (from, to, label) => {
              // A failed save leaves the dialog open with everything that was typed.
              if (await edits.add(pending.person.id, pending.day, from, to, label))
                setPending(null);
            }}
          />
        )}
      </Modal>
      <Modal open={edited !== null} onClose={() => setEdited(null)} title="Edit Shift">
        {edited && (
          <ShiftEditDialog
            shift={edited}
            timezone={timezone}
            onSave={async (write) => {
              if (await edits.change(write)) setEdited(null);
            }}
            onDelete={async () => {
              const isSure = await confirm("Delete this scheduled shift?", "Delete");
              // The removal runs only after the confirmation, and the dialog closes only if both
              // succeed.
              if (isSure && (await edits.remove(edited))) setEdited(null);
            }}
            onDuplicate={async () => {
              if (await edits.duplicate(edited)) setEdited(null);
            }}
          />
        )}
      </Modal>
      <Modal
        open={isCopying}
        onClose={() => setIsCopying(false)}
        title={`Copy Shifts from ${selectedDay}`}
      >
        <CopyDayShiftsDialog
          sourceDay={selectedDay}
          days={days}
          shiftsCount={daysShifts.length}
          onCopy={async (chosen) => {
            // With nothing to copy, the toast explains why and the dialog still closes. A failed
            // copy returns early and leaves it open, so the chosen days aren't lost.
            if (daysShifts.length === 0) showToast("No shifts on this day to copy");
            else if (!(await edits.copyDay(daysShifts, chosen))) return;
            setIsCopying(false);
          }}
        />
      </Modal>
      {dialog}
    </div>
  );
}
