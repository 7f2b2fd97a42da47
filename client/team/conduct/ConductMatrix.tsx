/*
 * Draws one table row per staff member, with breakage counts, charged and pending amounts,
 * disciplinary counts and a status chip. The figures arrive ready-made in the rows, and this code
 * only picks the wording and colour for them. Pressing a row's button hands the whole member
 * object back to the parent, which decides what to open.
 */
import { staffRoleLabel } from "../../core/session/roles";
import { SideScroll } from "../../core/ui/SideScroll";
import type { StaffMember } from "../staff/queries";
import type { conductMatrix } from "./report";

/**
 * Taken from the return type of conductMatrix, so a change to what that function returns shows up
 * here as a type error. The import is type-only and adds nothing at run time.
 */
type Row = ReturnType<typeof conductMatrix>[number];
type Props = {
  rows: readonly Row[];
  money: (amount: number) => string;
  onInspect: (member: StaffMember) => void;
};

/**
 * The order of the tests sets the priority: one critical record outranks any number of warnings.
 * With criticalCount 1 and activeWarnings 3 the chip reads "Critical Notice"; with 0 and 2 it
 * reads "Active Warning (2)"; with both at 0 the member is in good standing.
 */
function standing({ criticalCount, activeWarnings }: Row) {
  if (criticalCount > 0) return { text: "Critical Notice", tone: "tone-danger" };
  if (activeWarnings > 0)
    return { text: `Active Warning (${activeWarnings})`, tone: "tone-warning" };
  return { text: "✓ In Good Standing", tone: "tone-success" };
}

/**
 * Zero amounts skip the money formatter and print a plain "0.00" without a currency, while a
 * pending amount above zero gets a leading plus sign. With no rows the heading shows (0) above a
 * table that has only its header.
 */
export function ConductMatrix({ rows, money, onInspect }: Props) {
  return (
    <section className="card grid grid-cols-1 gap-3">
      <header>
        <h2 className="kv-section-title">
          👥 Employee-Wise Conduct & Losses Matrix ({rows.length})
        </h2>
        <p className="text-muted text-sm">
          Click "Inspect Details" to review the full 5-tab profile.
        </p>
      </header>
      <SideScroll label="Conduct & Breakages">
        <table className="w-full text-sm [&_td]:border-line [&_td]:border-t [&_td]:px-3 [&_td]:py-2 [&_th]:px-3 [&_th]:py-2 [&_th]:text-start">
          <thead className="text-muted">
            <tr>
              <th>Staff Member</th>
              <th>Role</th>
              <th>Breakage Incidents</th>
              <th>Total Charged</th>
              <th>Pending Deduction</th>
              <th>Disciplinary Actions</th>
              <th>Status / Warning Level</th>
              <th>Actions</th>
            </tr>
          </thead>
          <tbody>
            {rows.map((row) => {
              const { text, tone } = standing(row);
              // Also used in the button's aria-label, so that screen reader users can tell the
              // otherwise identical buttons apart.
              const name = row.member.full_name || row.member.username || "Staff";
              return (
                <tr key={row.member.user_id}>
                  <td className="whitespace-nowrap font-semibold">{name}</td>
                  <td className="capitalize">{staffRoleLabel(row.member.role ?? "")}</td>
                  <td>{row.breakageCount ? `${row.breakageCount} incidents` : "0"}</td>
                  <td>{row.chargedAmount ? money(row.chargedAmount) : "0.00"}</td>
                  <td>{row.pendingDeduction ? `+${money(row.pendingDeduction)}` : "0.00"}</td>
                  <td>{row.disciplinaryCount ? `${row.disciplinaryCount} records` : "0"}</td>
                  <td>
                    <span className={`chip ${tone}`}>{text}</span>
                  </td>
                  <td>
                    <button
                      type="button"
                      className="btn btn-sm whitespace-nowrap"
                      aria-label={`Inspect profile of ${name}`}
                      onClick={() => onInspect(row.member)}
                    >
                      Inspect Profile →
                    </button>
                  </td>
                </tr>
              );
            })}
          </tbody>
        </table>
      </SideScroll>
    </section>
  );
}
