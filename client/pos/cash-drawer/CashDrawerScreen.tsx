/*
 * Shows the cash drawer of a restaurant: the running day if a session is open, otherwise the form
 * to start one, with the closed days below. The open session decides which half appears, and the
 * running day then loads its own report, which feeds the expected cash, the live report and the
 * closing form. Dialogs are mounted only while a piece of state is set, so clearing that state
 * closes them and drops whatever was entered. Closing a day insists on a report read after the
 * closing form was opened.
 */
import { useState } from "react";
import { formatMoney } from "../../core/money";
import { type Restaurant, useApp, useRestaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { useKeptFocus } from "../../core/ui/keep-focus";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { formatVenueDateTime, formatVenueDayTime, shortZoneName } from "../../core/venue-time";
import { IncomingMoneyDialog } from "../incoming-money/IncomingMoneyDialog";
import { CashMovementForm } from "./CashMovementForm";
import { CashSessionReport } from "./CashSessionReport";
import { CloseDayForm } from "./CloseDayForm";
import { PreviousDays } from "./PreviousDays";
import { useClosedSessions, useOpenSession, useSessionReport } from "./queries";
import { CASH_MOVEMENT_KINDS, type CashSession, MOVEMENT_KINDS, type MovementKind } from "./report";
import { StartDay } from "./StartDay";

type Money = (amount: number) => string;

export function CashDrawerScreen() {
  const restaurant = useRestaurant();
  const { id, currency, locale, timezone } = restaurant;
  const { data: session, isPending } = useOpenSession(id);
  // The first entry also supplies the lastFloat handed to StartDay, so the order of this list
  // matters. With no closed day the float is 0.
  const closedSessions = useClosedSessions(id);
  // Currency and locale are bound once here and the function is passed down, so the drawer's
  // children format amounts alike without knowing the restaurant's settings.
  const money = (amount: number) => formatMoney(amount, currency, locale);

  const ref = useKeptFocus();

  // Until the query has answered, session is undefined just as it may be when no day is open.
  // Without this return, StartDay would flash up during loading even though a day is running.
  if (isPending) return <p className="p-6 text-muted">Loading…</p>;
  return (
    <div ref={ref} className="scroll-y flex h-full flex-col gap-5 p-4 lg:p-6">
      <IncomingMoneyStrip restaurant={restaurant} />
      {session ? (
        <OpenDay session={session} tz={timezone} money={money} />
      ) : (
        <StartDay
          restaurantId={id}
          tz={timezone}
          lastFloat={closedSessions[0]?.opening_float ?? 0}
          money={money}
        />
      )}
      <section className="flex flex-col gap-3">
        <h2 className="kv-section-title">Previous days</h2>
        {closedSessions.length === 0 ? (
          <EmptyState
            icon="🗓"
            title="No closed days yet"
            hint="After you close a day, its report is saved here and can't be changed."
          />
        ) : (
          <PreviousDays sessions={closedSessions} restaurant={restaurant} money={money} />
        )}
      </section>
    </div>
  );
}

function IncomingMoneyStrip({ restaurant }: { restaurant: Restaurant }) {
  // One state holds both whether the dialog is open and on which tab it starts. As null unmounts
  // the dialog, each opening mounts it anew with the tab of the button pressed.
  const [tab, setTab] = useState<"live" | "history" | null>(null);
  return (
    <section className="card flex flex-wrap items-center gap-3 p-4">
      <div className="min-w-0 flex-1 basis-64">
        <h2 className="font-bold">💸 Incoming Money (UPI · Cashfree · SoftPOS · Cash)</h2>
        <p className="hidden text-muted text-sm lg:block">
          Inspect real-time & historical money received across <b>Direct UPI QR</b>,{" "}
          <b>Cashfree UPI</b>, <b>Cashfree SoftPOS</b>, <b>Counter EDC</b>, <b>Card</b> and{" "}
          <b>POS Cash</b> and reprint Food Counter Coupons / Bills.
        </p>
      </div>
      <div className="flex flex-wrap gap-2">
        <button type="button" className="btn btn-sm" onClick={() => setTab("live")}>
          🟢 Live Feed
        </button>
        <button type="button" className="btn btn-sm" onClick={() => setTab("history")}>
          📜 Historical Ledger
        </button>
      </div>
      {tab && (
        <IncomingMoneyDialog
          open
          onClose={() => setTab(null)}
          restaurant={restaurant}
          initialTab={tab}
        />
      )}
    </section>
  );
}

type OpenDayProps = { session: CashSession; tz: string; money: Money };

function OpenDay({ session, tz, money }: OpenDayProps) {
  // The "discount" permission also decides who may close the day: a user without it gets canClose
  // as false, and CloseDayForm then asks for a manager's PIN.
  const { can } = useApp();
  // One query serves the header, the live report and the closing form, so a refresh from any of
  // them updates all three. Until it has data, the header shows "…" and the live report is left
  // out.
  const { data: report, refetch, isFetching, dataUpdatedAt, error } = useSessionReport(session);
  // The chosen kind opens the dialog and picks its title and form; null means closed.
  const [movement, setMovement] = useState<MovementKind | null>(null);
  /** Since when the form is open: phones have taken cash since the report was read. */
  const [closingSince, setClosingSince] = useState<number | null>(null);

  // Takes the time first and reads the report second, so that a fresh answer is stamped at or
  // after closingSince. Say the report on screen was read at 1000 and the form is opened at 5000:
  // 1000 is too old, so the dialog shows "Loading…", and an answer at 5300 brings up the form.
  // Reversing the comparison or the order could let a manager count against an outdated expected
  // sum.
  function beginClosing() {
    setClosingSince(Date.now());
    refetch();
  }
  // If the read for closing fails, dataUpdatedAt stays behind closingSince, so the dialog shows
  // the error once fetching has stopped and withholds the form, although the older report remains
  // visible behind it.
  return (
    <>
      <header className="card flex flex-wrap items-end justify-between gap-4 p-5">
        <div>
          <h1 className="text-muted text-sm">Expected cash in drawer</h1>
          <p className="font-bold text-4xl">{report ? money(report.cash.expected) : "…"}</p>
        </div>
        <div className="text-muted text-sm sm:text-right">
          <p title={formatVenueDateTime(session.opened_at, tz)}>
            Open since {formatVenueDayTime(session.opened_at, tz)}
          </p>
          <p>{shortZoneName(tz)}</p>
          <button
            type="button"
            className="btn btn-sm btn-ghost mt-1 max-sm:px-0"
            disabled={isFetching}
            onClick={() => refetch()}
          >
            ⟳ Refresh
          </button>
        </div>
      </header>

      <div className="grid grid-cols-3 gap-3">
        {MOVEMENT_KINDS.map((kind) => (
          <button
            key={kind}
            type="button"
            className="btn h-auto flex-col gap-1 py-4"
            onClick={() => setMovement(kind)}
          >
            <span className="text-3xl leading-none" aria-hidden="true">
              {kind === "pay_in" ? <PlusSign /> : CASH_MOVEMENT_KINDS[kind].icon}
            </span>
            {CASH_MOVEMENT_KINDS[kind].label}
          </button>
        ))}
      </div>

      {report && <CashSessionReport rep={report} money={money} tz={tz} title="Live report (X)" />}
      <button type="button" className="btn btn-primary btn-op w-full" onClick={beginClosing}>
        🔒 Close the day
      </button>

      {movement && (
        <Modal open onClose={() => setMovement(null)} title={CASH_MOVEMENT_KINDS[movement].label}>
          <CashMovementForm kind={movement} onDone={() => setMovement(null)} />
        </Modal>
      )}
      {closingSince && (
        <Modal open wide onClose={() => setClosingSince(null)} title="Close the day">
          {report && dataUpdatedAt >= closingSince ? (
            <CloseDayForm
              session={session}
              rep={report}
              canClose={can("discount")}
              money={money}
              onDone={() => setClosingSince(null)}
            />
          ) : (
            <p className="text-muted">{error && !isFetching ? error.message : "Loading…"}</p>
          )}
        </Modal>
      )}
    </>
  );
}
