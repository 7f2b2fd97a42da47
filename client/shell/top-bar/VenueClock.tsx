/*
 * Shows the current time in the zone it is given, with the full date and the UTC offset in the
 * tooltip.
 */
import { Icon } from "../../core/ui/Icon";
import { formatVenueDateTime, shortZoneName, useNow, utcOffsetLabel } from "../../core/venue-time";

/** The time at the restaurant, wherever the screen is. */
export function VenueClock({ tz }: { tz: string }) {
  // One reading serves the tooltip, the date and the time, so they can't fall on different sides
  // of midnight.
  const now = useNow(15_000);
  return (
    <time
      className="flex shrink-0 items-center gap-1.5 whitespace-nowrap font-semibold text-[0.9375rem]"
      title={`${tz} (${utcOffsetLabel(tz, now)}) — ${formatVenueDateTime(now, tz, "EEE d MMM yyyy HH:mm")}`}
    >
      <Icon name="clock" size={16} />
      <span>
        <span className="hidden 2xl:inline">{formatVenueDateTime(now, tz, "EEE d MMM · ")}</span>
        {formatVenueDateTime(now, tz, "HH:mm")}
      </span>
      <span className="text-xs opacity-75">{shortZoneName(tz, now)}</span>
    </time>
  );
}
