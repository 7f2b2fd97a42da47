/*
 * Shows open calls for help in two ways that read the same useOpenAlarms list. SosAlarm puts one
 * recent alarm in a dialog with sound, and closing it only marks it as seen in this component's
 * own state. SosNotice keeps a strip of unsettled alarms, and the settle button there ends a call
 * for everybody, because the refreshed query no longer returns it.
 */
import { useEffect, useState } from "react";
import { useApp } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import { formatVenueTime } from "../../core/venue-time";
import { useTerminalRestaurant } from "../../guest";
import { soundAlarm } from "./alarm-sound";
import { nameOf } from "./incidents";
import { isSentFromHere, useOpenAlarms, useSettleIncident } from "./queries";

const MINUTES_LOUD = 10;
/** More would push the screen below out of sight. */
const NOTICES = 5;

/** Over every screen of the restaurant, also a locked one, until somebody there has seen it. */
export function SosAlarm() {
  const { appMode, restaurant, session } = useApp();
  const isForGuests = useTerminalRestaurant(appMode) !== null;
  // Passing undefined switches the query off, so without a session, or where useTerminalRestaurant
  // gives a value, the list is empty and no dialog opens.
  const alarms = useOpenAlarms(session && !isForGuests ? restaurant?.id : undefined);
  const [seen, setSeen] = useState<ReadonlySet<string>>(new Set());
  // The list comes newest first, so the newest unseen alarm wins and closing it brings up the
  // next. An alarm created 9 minutes ago still qualifies, one of 10 minutes does not.
  const alarm = alarms.find(
    (one) =>
      !seen.has(one.id) &&
      !isSentFromHere(one) &&
      Date.now() - Date.parse(one.created_at) < MINUTES_LOUD * 60_000,
  );
  const id = alarm?.id;
  // Depends on the id and not on the alarm object, so a refetch that returns the same alarm does
  // not play the sound again.
  useEffect(() => {
    if (!id) return;
    // Opening the sound output can hold the page up for a second: the alarm is drawn first.
    const sound = setTimeout(soundAlarm, 100);
    return () => clearTimeout(sound);
  }, [id]);

  // Copies the set, since React would skip the render if the same set came back.
  const close = () => id && setSeen((ids) => new Set(ids).add(id));
  return (
    <Modal open={alarm !== undefined} onClose={close} title="🚨 EMERGENCY SOS ALERT">
      {alarm && (
        <div role="alert" className="grid gap-4">
          <div className="tone-danger-solid grid gap-1 rounded-xl p-4">
            <p className="font-extrabold text-2xl [overflow-wrap:anywhere]">
              {alarm.location_or_station}
            </p>
            <p className="text-lg [overflow-wrap:anywhere]">{alarm.description}</p>
          </div>
          <p>
            {nameOf(alarm.staff)} called for help at{" "}
            {formatVenueTime(alarm.created_at, restaurant?.timezone)}.
          </p>
          <button type="button" className="btn btn-danger btn-op" onClick={close}>
            I have seen it
          </button>
        </div>
      )}
    </Modal>
  );
}

/** Stays on every screen until somebody who leads the team says that it is over. */
export function SosNotice() {
  const { restaurant, session, can } = useApp();
  const alarms = useOpenAlarms(session ? restaurant?.id : undefined);
  const settle = useSettleIncident();
  const [settling, setSettling] = useState<string | null>(null);
  // Has to stay below the hooks, which must run in the same order on every render.
  if (alarms.length === 0) return null;
  return (
    <section aria-label="Calls for help" className="grid gap-px print:hidden">
      {alarms.slice(0, NOTICES).map((alarm) => (
        <div
          key={alarm.id}
          className="tone-danger-solid flex flex-wrap items-center gap-x-3 gap-y-2 px-3 py-2 text-sm"
        >
          <p className="line-clamp-3 min-w-0 flex-1 basis-60 [overflow-wrap:anywhere]">
            🚨 <strong>SOS: {alarm.location_or_station}</strong> · {nameOf(alarm.staff)},{" "}
            {formatVenueTime(alarm.created_at, restaurant?.timezone)} · {alarm.description}
          </p>
          {can("team") && (
            <button
              type="button"
              className="btn"
              disabled={settling === alarm.id}
              onClick={async () => {
                setSettling(alarm.id);
                await settle(alarm.id);
                setSettling(null);
              }}
            >
              It is over
            </button>
          )}
        </div>
      ))}
    </section>
  );
}
