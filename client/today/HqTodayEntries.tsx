/*
 * Renders two kinds of entry: an outlet's request to depart from a policy, and an outlet's
 * snapshot of figures. Both components build their shared pieces first, then let `isList` choose
 * between a fully visible block and an expandable row. Neither holds state: expansion is read and
 * changed through `rows`, and decisions or outlet switches go back to the caller through
 * callbacks.
 */
import type { ReactNode } from "react";
import { findPolicyEntry, isPolicyState, POLICY_STATE_LABELS } from "../core/session/hq-policy";
import { ExpandableListRow } from "../core/ui/ExpandableListRow";
import { Icon } from "../core/ui/Icon";
import { formatVenueTime } from "../core/venue-time";
import { GoTo } from "./tiles";

/**
 * Holds the counts and sums that `OutletFigures` also carries, so a single outlet's figures fit
 * wherever this type is accepted.
 */
export type NetworkFigures = {
  paid_sales: number;
  paid_orders: number;
  open_orders: number;
  open_receivables: number;
  overdue_invoices: number;
  open_capas: number;
};
export type OutletFigures = NetworkFigures & {
  outlet_id: string;
  name: string;
  currency: string;
  ownership_model: string;
  /**
   * Null is passed on to `money`, so the "Avg Ticket:" line stays in the row even without a value.
   */
  avg_ticket: number | null;
  /**
   * Null drops the rating from both layouts. The test is `!== null`, so a rating of 0 would still
   * be printed.
   */
  avg_rating: number | null;
  territory_name: string | null;
  pending_override_requests: number;
};

/**
 * One expansion store serves both kinds of entry, which is why each prefixes its ids.
 */
type Rows = { isExpanded: (id: string) => boolean; toggleRow: (id: string) => void };
type OverrideProps = {
  request: {
    id: string;
    policy_key: string;
    /**
     * A plain string, not a policy state type, so it has to pass `isPolicyState` before it can
     * index the labels.
     */
    requested_state: string;
    reason: string | null;
    created_at: string;
  };
  outletName: string;
  timeZone: string;
  /**
   * Disables both buttons at once, so a decided request can't be sent again from here.
   */
  isDecided: boolean;
  onDecide: (id: string, isApproved: boolean) => void;
  isList: boolean;
  rows: Rows;
};

/** What an outlet would like to do differently from the chain's rules. */
export function OverrideEntry(props: OverrideProps) {
  const { request, outletName, timeZone, isDecided, onDecide, isList, rows } = props;
  const { id, policy_key, requested_state: state, reason, created_at } = request;
  // Unknown values still show: a key with no policy entry prints as the raw key, and a state that
  // fails `isPolicyState` prints as received. `translate="no"` keeps browser translation from
  // altering the outlet's name.
  const summary = (
    <span className="flex flex-wrap items-center gap-2">
      <strong translate="no">{outletName}</strong>
      <span className="chip tone-warning">
        {findPolicyEntry(policy_key)?.label ?? policy_key} →{" "}
        {isPolicyState(state) ? POLICY_STATE_LABELS[state] : state}
      </span>
    </span>
  );
  // Both buttons report through the same callback, with false for decline and true for approve.
  const actions = (
    <>
      <button
        type="button"
        className="btn btn-sm"
        disabled={isDecided}
        onClick={() => onDecide(id, false)}
      >
        Decline
      </button>
      <button
        type="button"
        className="btn btn-sm btn-success"
        disabled={isDecided}
        onClick={() => onDecide(id, true)}
      >
        <Icon name="check" size={16} /> Approve
      </button>
    </>
  );
  // A null or empty reason leaves out the quote, while the request time is shown either way, in
  // the time zone passed in.
  const details = (
    <p className="text-sm">
      {reason && (
        <span translate="no" className="block">
          “{reason}”
        </span>
      )}
      <span className="text-muted">{`Requested ${formatVenueTime(created_at, timeZone)}`}</span>
    </p>
  );
  if (!isList) {
    return (
      <div className="flex flex-wrap items-center gap-3 rounded-xl border border-line px-3 py-2">
        <div className="min-w-0 flex-1 basis-52">
          {summary}
          {details}
        </div>
        {actions}
      </div>
    );
  }
  // The read and the toggle must build the same key. Request "7" uses "ovr-7" in both places,
  // which can't clash with "outlet-7".
  return (
    <ExpandableListRow
      open={rows.isExpanded(`ovr-${id}`)}
      onToggle={() => rows.toggleRow(`ovr-${id}`)}
      toggleLabel={`Toggle override request for ${outletName}`}
      summary={summary}
      actions={actions}
    >
      {details}
    </ExpandableListRow>
  );
}

type OutletProps = {
  outlet: OutletFigures;
  money: (amount: number | null, currency?: string) => string;
  /** Missing for an outlet that this person can't open. */
  onSwitch?: (id: string) => void;
  isList: boolean;
  rows: Rows;
};

export function OutletEntry({ outlet, money, onSwitch, isList, rows }: OutletProps) {
  const { outlet_id: id, name, pending_override_requests: asked, open_capas: capas } = outlet;
  // Override requests take precedence over CAPAs, and zero counts as none. With 2 requests and 3
  // CAPAs the text is "2 override req"; with 0 and 3 it is "3 open CAPA"; with 0 and 0 it is
  // "Compliant". The chip tone in the list row tests the same two counts, so change both together.
  const status = asked ? `${asked} override req` : capas ? `${capas} open CAPA` : "Compliant";
  const sales = (amount: number | null) => money(amount, outlet.currency);
  // Without `onSwitch` the entry still offers a way on, as a link to the rules instead of a
  // button.
  const way = onSwitch ? (
    <button type="button" className="btn btn-sm" onClick={() => onSwitch(id)}>
      Switch to outlet
    </button>
  ) : (
    <GoTo to="/franchise?tab=outlets">View rules</GoTo>
  );
  const heading = (
    <>
      <strong translate="no">{name}</strong>
      <span className="chip tone-neutral">{outlet.ownership_model}</span>
    </>
  );
  // The card has no expandable part, so it leaves out average ticket, territory and receivables,
  // which only the row's details show.
  if (!isList) {
    return (
      <article className="card grid content-start gap-2 border border-line p-4">
        <p className="flex flex-wrap items-center gap-2">{heading}</p>
        <p className="font-extrabold text-2xl">{sales(outlet.paid_sales)}</p>
        <p className="text-muted text-sm">
          {`${outlet.paid_orders} paid · ${outlet.open_orders} open`}
          {outlet.avg_rating !== null && ` · ★ ${outlet.avg_rating}`}
        </p>
        <p className="flex items-center justify-between gap-2 text-sm">
          {status} {way}
        </p>
      </article>
    );
  }
  return (
    <ExpandableListRow
      open={rows.isExpanded(`outlet-${id}`)}
      onToggle={() => rows.toggleRow(`outlet-${id}`)}
      toggleLabel={`Toggle ${name} snapshot details`}
      summary={
        <span className="flex flex-wrap items-center gap-2">
          {heading}
          <span className={`chip ${asked || capas ? "tone-warning" : "tone-success"}`}>
            {status}
          </span>
        </span>
      }
      amount={sales(outlet.paid_sales)}
      actions={way}
    >
      <dl className="flex flex-wrap gap-x-6 gap-y-1 text-sm">
        <Fact label="Orders:">{`${outlet.paid_orders} paid · ${outlet.open_orders} open`}</Fact>
        <Fact label="Avg Ticket:">{sales(outlet.avg_ticket)}</Fact>
        {outlet.avg_rating !== null && <Fact label="Rating:">★ {outlet.avg_rating}</Fact>}
        {outlet.territory_name && <Fact label="Territory:">{outlet.territory_name}</Fact>}
        <Fact label="Receivables:">
          {`${money(outlet.open_receivables)} (${outlet.overdue_invoices} overdue)`}
        </Fact>
      </dl>
    </ExpandableListRow>
  );
}

/**
 * Yields a `dt` and `dd` pair, so it belongs inside a `dl`. Being a `const`, it isn't hoisted with
 * a value, but `OutletEntry` only reaches it at render time, after the module has loaded.
 */
const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex gap-1.5">
    <dt className="text-muted">{label}</dt>
    <dd className="font-semibold">{children}</dd>
  </div>
);
