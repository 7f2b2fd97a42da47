/*
 * Lets the user pick the report's date range and order channel and export the result. The range
 * and the channel live with the caller: the controls read them from the props and report a change
 * at once through `onRange` or `onChannel`. The same controls are laid out twice, in a bar for
 * wide screens and in a sheet opened from a short summary on narrow ones, with CSS choosing
 * between bar and summary. Since both work on the same props, they can't disagree.
 */
import { useState } from "react";
import { counted } from "../../core/counted";
import { Field, SelectField } from "../../core/forms/Field";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { addDaysToDateKey } from "../../core/venue-time";
import { channelLabel, REPORT_CHANNEL_FILTERS, type ReportChannel } from "./channels";
import type { ReportRange } from "./queries";
import { formatReportDayLabel } from "./wording";

type Props = {
  range: ReportRange;
  channel: ReportChannel;
  today: string;
  paidOrders: number;
  onRange: (range: ReportRange) => void;
  onChannel: (channel: ReportChannel) => void;
  /** Missing while there is nothing to export. */
  onExport?: () => void;
};

/** How many days, and how many days ago they ended. */
const PRESETS = [
  { label: "Today", longLabel: "Today", days: 1, back: 0 },
  { label: "Yesterday", longLabel: "Yesterday", days: 1, back: 1 },
  { label: "7 days", longLabel: "Last 7 days", days: 7, back: 0 },
  { label: "30 days", longLabel: "Last 30 days", days: 30, back: 0 },
] as const;

/**
 * Both ends are included, hence the 1 in the sum. With `today` on the 14th, 7 days start at 1 - 7
 * - 0 = -6, the 8th, and end on the 14th; 1 day with `back` 1 starts and ends at -1, the 13th.
 */
export const lastDays = (today: string, days: number, back = 0): ReportRange => ({
  from: addDaysToDateKey(today, 1 - days - back),
  to: addDaysToDateKey(today, -back),
});

export function ReportFilters(props: Props) {
  const { range, channel, onExport } = props;
  // Only whether the sheet is open is kept here. Its choices take effect as they are made, so the
  // footer button, like `onClose`, does nothing but close it.
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  return (
    <>
      <div className="card lying:py-3 flex flex-wrap items-end gap-3 max-md:hidden">
        <Dates {...props} />
        <ChannelChoice {...props} label="Channel" />
        <Presets {...props} />
        <button type="button" className="btn ms-auto px-3" disabled={!onExport} onClick={onExport}>
          Export CSV
        </button>
      </div>
      <div className="card flex items-center gap-2 p-3 md:hidden">
        <div className="min-w-0 flex-1 text-sm">
          <p className="truncate font-bold">
            {formatReportDayLabel(range.from)} – {formatReportDayLabel(range.to)}
          </p>
          <p className="truncate text-muted">
            {channelLabel(channel)} · {counted(props.paidOrders, "paid order")}
          </p>
        </div>
        <button type="button" className="btn btn-sm" onClick={() => setIsSheetOpen(true)}>
          <Icon name="filter" size={16} /> Filters
        </button>
        <button
          type="button"
          className="btn btn-sm"
          aria-label="Export CSV"
          disabled={!onExport}
          onClick={onExport}
        >
          CSV
        </button>
      </div>
      <Modal
        open={isSheetOpen}
        onClose={() => setIsSheetOpen(false)}
        sheet
        title="Report filters & date range"
        footer={
          <button
            type="button"
            className="btn btn-primary w-full"
            onClick={() => setIsSheetOpen(false)}
          >
            Apply filters
          </button>
        }
      >
        <div className="flex flex-col gap-4">
          <div className="grid grid-cols-2 gap-3">
            <Dates {...props} />
          </div>
          <section className="flex flex-col gap-2">
            <h3 className="font-semibold text-sm">Quick date presets</h3>
            <Presets {...props} isLong />
          </section>
          <ChannelChoice {...props} label="Order channel" />
        </div>
      </Modal>
    </>
  );
}

function Dates({ range, onRange }: Props) {
  // A keyboard can enter what the calendar doesn't offer: the other end then follows.
  const choose = (end: "from" | "to", date: string) => {
    // A date field that is emptied or only half filled in gives an empty string; the range then
    // stays as it was.
    if (!date) return;
    const next = { ...range, [end]: date };
    // Date inputs give year-month-day text, which sorts in calendar order, so the ends can be
    // compared as strings. With a range from the 8th to the 14th, choosing the 20th as From would
    // put the ends the wrong way round, so both become the 20th.
    onRange(next.from > next.to ? { from: date, to: date } : next);
  };
  return (
    <>
      <Field
        label="From"
        type="date"
        value={range.from}
        max={range.to}
        onChange={(event) => choose("from", event.target.value)}
      />
      <Field
        label="To"
        type="date"
        value={range.to}
        min={range.from}
        onChange={(event) => choose("to", event.target.value)}
      />
    </>
  );
}

function ChannelChoice({ channel, onChannel, label }: Props & { label: string }) {
  return (
    <SelectField
      label={label}
      value={channel}
      onChange={(event) => onChannel(event.target.value)}
      options={REPORT_CHANNEL_FILTERS}
    />
  );
}

function Presets({ range, today, onRange, isLong }: Props & { isLong?: boolean }) {
  return (
    <div className="flex flex-wrap gap-1.5" data-meaning="date">
      {PRESETS.map(({ label, longLabel, days, back }) => {
        const preset = lastDays(today, days, back);
        // A preset counts as chosen when its dates equal the range's, not because it was pressed,
        // so typing the same two dates lights it up too.
        const isChosen = preset.from === range.from && preset.to === range.to;
        return (
          <button
            key={label}
            type="button"
            className={`btn px-3 ${isChosen ? "btn-primary" : ""}`}
            aria-pressed={isChosen}
            onClick={() => onRange(preset)}
          >
            {isLong ? longLabel : label}
          </button>
        );
      })}
    </div>
  );
}
