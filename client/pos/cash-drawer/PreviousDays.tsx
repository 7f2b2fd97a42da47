/*
 * Lists the closed days with their opening and closing time, sales and cash difference, and shows
 * the Z-report of the one that is tapped. The rows come from the caller, and the report is read
 * from the row itself, so opening one loads nothing more. The tapped session is kept in state:
 * setting it mounts the dialog, clearing it takes the dialog away.
 */
import { useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import { formatVenueDateTime, formatVenueTime } from "../../core/venue-time";
import { CashSessionReport } from "./CashSessionReport";
import { type CashSession, describeVariance, type SessionReport } from "./report";

type Props = {
  sessions: readonly CashSession[];
  restaurant: Restaurant;
  money: (amount: number) => string;
};

/**
 * Null where a row has no stored report: the list then shows sales of 0, and the dialog opens with
 * its title but without figures or print button.
 */
const zReport = (session: CashSession) => session.z_report as SessionReport | null;

export function PreviousDays({ sessions, restaurant, money }: Props) {
  const [shown, setShown] = useState<CashSession | null>(null);
  const tz = restaurant.timezone;
  return (
    <>
      <ul className="kv-list">
        {sessions.map((session) => {
          const variance = session.variance ?? 0;
          // A variance of -20.5 gives the danger tone and a text with its minus, 3 gives the
          // warning tone and a plus in front. For 0 the chip says "balanced" in place of the
          // formatted zero.
          const { tone, text } = describeVariance(variance, money);
          return (
            <li key={session.id}>
              <button
                type="button"
                className="kv-list-row focus-ring flex min-h-16 w-full items-center gap-3 px-4 py-2 text-start"
                onClick={() => setShown(session)}
              >
                <span className="min-w-0 flex-1">
                  <strong className="block">
                    {formatVenueDateTime(session.opened_at, tz, "EEE d MMM")}
                  </strong>
                  <span className="text-muted text-sm">
                    {formatVenueTime(session.opened_at, tz)} –{" "}
                    {formatVenueTime(session.closed_at, tz)} · sales{" "}
                    {money(zReport(session)?.sales.gross ?? 0)}
                  </span>
                </span>
                <span className={`chip ${tone}`}>{variance === 0 ? "balanced" : text}</span>
              </button>
            </li>
          );
        })}
      </ul>
      {shown && (
        <ZReport
          session={shown}
          restaurant={restaurant}
          money={money}
          onClose={() => setShown(null)}
        />
      )}
    </>
  );
}

type ZProps = Omit<Props, "sessions"> & { session: CashSession; onClose: () => void };

/**
 * The stored report supplies the figures of the day. What was counted, the variance and the notes
 * are laid over it from columns of the session row, so those win over fields of the same name in
 * the report.
 */
function ZReport({ session, restaurant, money, onClose }: ZProps) {
  const report = zReport(session);
  // Used twice: in the dialog's title and in a heading that is hidden on screen and appears on
  // paper.
  const day = formatVenueDateTime(session.opened_at, restaurant.timezone, "EEE d MMM yyyy");
  return (
    <Modal open wide onClose={onClose} title={`Z-report · ${day}`}>
      {report && (
        <div className="flex flex-col gap-4">
          <div className="receipt-print-root">
            <p className="hidden font-bold print:block">
              {restaurant.name} · Z-report · {day}
            </p>
            <CashSessionReport
              rep={{
                ...report,
                counted: session.counted_cash,
                variance: session.variance,
                notes: session.notes,
              }}
              money={money}
              tz={restaurant.timezone}
              title="Closed — cannot be changed"
            />
          </div>
          <button type="button" className="btn" onClick={() => window.print()}>
            🖨 Print
          </button>
        </div>
      )}
    </Modal>
  );
}
