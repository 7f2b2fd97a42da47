/*
 * Holds the controls above the roster: turning weeks, choosing the view, copying and adding a
 * shift. It keeps no state; the week and the view come in as props, and presses go back through
 * callbacks. The copy tools are hidden here on small screens, where the filter panel shows them.
 */
import type { ReactNode } from "react";
import { Icon } from "../../core/ui/Icon";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { addDaysToDateKey } from "../../core/venue-time";

export type RosterView = "timeline" | "week";

/**
 * Without "as const" the values would widen to string and no longer fit RosterView.
 */
const VIEWS = [
  { value: "timeline", label: "Day Focus" },
  { value: "week", label: "Full Week (Zoom Out)" },
] as const;
type Props = {
  rangeText: string;
  weekStart: string;
  thisWeek: () => void;
  showWeek: (monday: string) => void;
  view: RosterView;
  setView: (view: RosterView) => void;
  isLarge: boolean;
  copyTools: ReactNode;
  /**
   * Leave this out to hide the add button, for instance for people who may not change the roster.
   */
  addShift?: () => void;
};

export function RosterToolbar(props: Props) {
  const { rangeText, weekStart, thisWeek, showWeek, view, isLarge, copyTools, addShift } = props;
  // Steps by whole weeks from the shown week, not from today: −1 adds −7 days, so a Monday leads
  // to the Monday before.
  const turn = (weeks: number) => showWeek(addDaysToDateKey(weekStart, weeks * 7));
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      <button type="button" className="btn btn-sm px-2.5" onClick={() => turn(-1)}>
        <Icon name="arrow-left" size={18} label="Previous week" />
      </button>
      <button type="button" className="btn btn-sm px-2.5" onClick={thisWeek}>
        This week
      </button>
      <button type="button" className="btn btn-sm px-2.5" onClick={() => turn(1)}>
        <Icon name="arrow-right" size={18} label="Next week" />
      </button>
      <strong className="px-1 text-sm">{rangeText}</strong>
      {isLarge && (
        <SegmentedButtons
          label="Roster view"
          options={VIEWS}
          value={view}
          onChange={props.setView}
        />
      )}
      <span className="flex-1" />
      <span className="contents max-sm:hidden">{copyTools}</span>
      {addShift && (
        <button type="button" className="btn btn-primary btn-sm px-2.5" onClick={addShift}>
          ＋ Add Shift
        </button>
      )}
    </div>
  );
}
