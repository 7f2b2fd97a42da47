/*
 * Shows each person's hours, rate, estimated pay and payroll status, with a link onward where one
 * was given, and adds up the estimates. It fetches nothing: people arrive already joined with
 * their status, and the caller supplies the money formatter, so currency and locale are settled
 * outside. The small helpers for rate, status, role and action serve both the wide table and the
 * narrow cards, which keeps their wording the same.
 */
import { Link } from "react-router";
import { staffRoleLabel } from "../../core/session/roles";
import { SideScroll } from "../../core/ui/SideScroll";
import type { PersonStatus } from "../payroll/payroll-status";
import type { HoursRow } from "./queries";

/**
 * One hours row with the payroll findings added by the caller. The helpers below take such a row
 * whole, spread into their props.
 */
export type PersonHours = HoursRow & {
  status: PersonStatus;
  /** Into the payroll hub, for those who may go there. */
  link?: string;
};
type Money = (amount: number) => string;
type Props = { people: readonly PersonHours[]; isLoading: boolean; money: Money };

/**
 * The pay type decides which column holds the amount: monthly and daily pay both read
 * monthly_salary, and everything else counts as hourly. Undefined comes only from an hourly rate
 * of null, and the callers replace it with their own "not set" text. An hourly rate of 0 is a rate
 * and is shown as one.
 */
function rateOf({ pay_type, monthly_salary, hourly_rate }: HoursRow, money: Money) {
  if (pay_type === "monthly") return `${money(monthly_salary ?? 0)}/mo`;
  if (pay_type === "daily") return `${money(monthly_salary ?? 0)}/day`;
  return hourly_rate === null ? undefined : `${money(hourly_rate)}/h`;
}

/**
 * The status word picks a text and colour from a table. Each status needs an entry, because taking
 * apart a missing one would throw.
 */
function StatusChip({ status, money }: { status: PersonStatus; money: Money }) {
  const { netPay, runTitle, paidAmount } = status;
  // All four texts are built on every call, whichever is picked. With netPay null, an approved
  // entry names its run instead and a draft leaves the amount blank.
  const [text, tone] = {
    paid: [`Paid · ${money(paidAmount)}`, "tone-success"],
    approved: [`Approved · ${netPay === null ? runTitle : money(netPay)}`, "tone-active"],
    draft: [`Draft in Payroll · ${netPay === null ? "" : money(netPay)}`, "tone-warning"],
    unprocessed: ["Not in a run yet", "tone-neutral"],
  }[status.status];
  return <span className={`chip ${tone}`}>{text}</span>;
}

/**
 * Renders nothing without a link. The order of the checks matters: a person without a run is
 * offered to start one, and only for an existing run does paid or not yet paid change the label.
 */
function ActionLink({ status, link }: PersonHours) {
  if (!link) return null;
  const label = !status.runId
    ? "Run in Payroll →"
    : status.status === "paid"
      ? "View run →"
      : "Open in Payroll →";
  return (
    <Link className="btn btn-sm btn-ghost" to={link}>
      {label}
    </Link>
  );
}

const RoleChip = ({ role }: HoursRow) => (
  <span className="chip tone-neutral">{staffRoleLabel(role)}</span>
);

export function HoursList({ people, isLoading, money }: Props) {
  // An unknown estimate adds nothing, though its own cell shows a dash: 1200, null and 800 give
  // 2000. The total therefore covers only people whose pay could be estimated.
  const total = people.reduce((sum, { estimated_pay }) => sum + (estimated_pay ?? 0), 0);
  // Table and cards are both in the page and CSS shows one of them. An empty list means either
  // loading or no hours, and isLoading tells which; the table's footer stays in both cases and
  // then shows a total of zero.
  return (
    <>
      <SideScroll label="Hours & Payroll Status" className="card p-0 max-md:hidden">
        <table className="w-full [&_td]:px-4 [&_td]:py-2.5 [&_th]:px-4 [&_th]:py-3 [&_th]:text-start [&_tr]:border-line [&_tr]:border-b">
          <thead>
            <tr>
              <th>Staff Member</th>
              <th className="text-end!">Recorded Hours</th>
              <th className="text-end!">Configured Rate</th>
              <th className="text-end!">Estimated Pay</th>
              <th>Payroll Run Status</th>
              <th>Action</th>
            </tr>
          </thead>
          <tbody>
            {people.map((person) => (
              <tr key={person.user_id}>
                <td>
                  <b translate="no">{person.full_name}</b> <RoleChip {...person} />
                </td>
                <td className="text-end">{person.hours} h</td>
                <td className="text-end">
                  {rateOf(person, money) ?? <span className="text-warning">Not configured</span>}
                </td>
                <td className="text-end">
                  {person.estimated_pay === null ? "—" : money(person.estimated_pay)}
                </td>
                <td>
                  <StatusChip status={person.status} money={money} />
                </td>
                <td>
                  <ActionLink {...person} />
                </td>
              </tr>
            ))}
            {people.length === 0 && (
              <tr>
                <td colSpan={6} className="text-muted">
                  {isLoading ? "Loading…" : "No hours recorded in this period."}
                </td>
              </tr>
            )}
          </tbody>
          <tfoot>
            <tr className="font-bold">
              <td colSpan={3}>Estimated Total</td>
              <td className="text-end">{money(total)}</td>
              <td colSpan={2} />
            </tr>
          </tfoot>
        </table>
      </SideScroll>

      <div className="grid gap-3 md:hidden">
        {people.length === 0 && (
          <p className="text-muted">
            {isLoading ? "Loading hours…" : "No active staff hours in this period."}
          </p>
        )}
        {people.map((person) => (
          <article key={person.user_id} className="card grid gap-3">
            <p className="flex flex-wrap items-center gap-2">
              <b translate="no">{person.full_name}</b>
              <RoleChip {...person} />
              <StatusChip status={person.status} money={money} />
            </p>
            <dl className="flex flex-wrap justify-between gap-x-4 gap-y-2 [&_dd]:font-semibold [&_dt]:text-muted [&_dt]:text-sm">
              <div>
                <dt>Hours</dt>
                <dd>{person.hours} h</dd>
              </div>
              <div>
                <dt>Rate</dt>
                <dd>{rateOf(person, money) ?? <span className="text-warning">Unset</span>}</dd>
              </div>
              <div>
                <dt>Est. Pay</dt>
                <dd>{person.estimated_pay === null ? "—" : money(person.estimated_pay)}</dd>
              </div>
            </dl>
            <ActionLink {...person} />
          </article>
        ))}
      </div>
    </>
  );
}
