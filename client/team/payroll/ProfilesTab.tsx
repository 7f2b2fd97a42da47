/*
 * Lists staff with their position, pay and payout account, as rows or cards, and opens the staff
 * editor for a new or existing person. For each member the facts are put together from three parts
 * of basics: the payroll profile, the position it points to and the pay record. When the editor is
 * done it closes, any login details it hands back open in a second modal, and the data is
 * refreshed. The lists themselves are read from the props, so a change shows once the caller
 * passes new data.
 */
import { useState } from "react";
import { type Restaurant, useApp, useIsOneself } from "../../core/session/app-context";
import { staffRoleLabel } from "../../core/session/roles";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import { StaffEditorDialog } from "../staff/editor/StaffEditorDialog";
import type { StaffLoginDetails } from "../staff/first-login";
import { StaffLoginDetailsCard } from "../staff/StaffLoginDetailsCard";
import type { PayrollCountry } from "./country-rules";
import { payTypeOf } from "./payslip";
import type { PayBasics } from "./queries";
import type { Member } from "./records";
import { payoutChannel, payoutName } from "./run";

/**
 * The country matters here only for choosing the payout channel; the restaurant is passed on to
 * the editor.
 */
type Props = {
  restaurant: Restaurant;
  basics: PayBasics;
  country: PayrollCountry;
  money: (amount: number) => string;
  viewMode: ViewMode;
  refresh: () => unknown;
  /** Shows this person alone. */
  userId: string | null;
};

export function ProfilesTab(props: Props) {
  const { restaurant, basics, country, money, viewMode, refresh, userId } = props;
  const { can } = useApp();
  const isOneself = useIsOneself();
  // Undefined means closed, "new" means an empty editor, and a member means editing that person.
  // "new" needs its own value because the editor gets an undefined staffMember both when closed
  // and when adding someone.
  const [edited, setEdited] = useState<Member | "new">();
  // Kept apart from the edited person, because the details are shown after the editor has closed.
  // Closing their modal drops them from this state.
  const [login, setLogin] = useState<StaffLoginDetails>();
  const rows = useRowExpansion();
  // Without a userId everyone is listed. An id that matches nobody gives an empty list, with no
  // message in its place.
  const members = basics.members.filter(({ user_id }) => !userId || user_id === userId);

  // Gathers what rows and cards print about one person. Profile and position may both be missing:
  // with no profile the position isn't found either, and each fact falls back to a default text or
  // to undefined, which the layouts check for.
  const factsOf = (member: Member) => {
    const profile = basics.profiles.get(member.user_id);
    const position = basics.positions.find(({ id }) => id === profile?.position_id);
    // A person's own pay wins over that of the position. Since ?? skips only null and undefined,
    // an own pay of 0 stays 0: with 0 on the profile and 2500 on the position the result is 0,
    // while null gives 2500.
    const pay = profile?.custom_base_pay ?? position?.base_pay;
    // With a position the pay is always printed, even as zero; without one it is printed only when
    // it isn't zero. So an own pay of 3000 without a position gives an amount and the row says
    // "Custom", while 0 or nothing gives no amount and "Position unassigned". The pay type depends
    // on a position and is undefined without one. For the account, the IBAN comes before the
    // account number and that before the UPI id; empty strings are skipped.
    return {
      name: member.full_name || "Staff Member",
      position: position?.title,
      pay: position ? money(pay ?? 0) : pay ? money(pay) : undefined,
      payType:
        position &&
        `/ ${payTypeOf({ profile, position, payType: basics.pay.get(member.user_id)?.pay_type })}`,
      channel: payoutName(payoutChannel(profile, country)),
      account: profile?.bank_iban || profile?.bank_account_no || profile?.upi_id || "Not set",
      joined: profile?.joining_date,
      contact: profile?.email || member.phone,
    };
  };
  // Gets the channel as finished text, so it needn't build the facts a second time.
  const chips = (member: Member, channel: string) => (
    <>
      <span className="chip tone-neutral">{staffRoleLabel(member.role ?? "")}</span>
      <span className="chip tone-info">{channel}</span>
    </>
  );

  // Shown with the "team" right only. The member itself goes into the state, so the editor works
  // with the person as listed at the time of the click.
  const editButton = (member: Member) =>
    can("team") && (
      <button type="button" className="btn btn-sm" onClick={() => setEdited(member)}>
        Configure profile
      </button>
    );

  return (
    <section className="grid gap-3">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="kv-section-title">Staff Remuneration, Contact & Bank Profiles</h2>
          <p className="text-muted">
            Configure salary bands, bank accounts, UPI/WPS payout channels, and statutory IDs.
          </p>
        </div>
        {can("team") && (
          <button type="button" className="btn btn-primary" onClick={() => setEdited("new")}>
            Add new staff
          </button>
        )}
      </div>
      {viewMode === "list" ? (
        <div className="kv-list">
          {members.map((member) => {
            // Facts are worked out per member at each render; nothing is cached, so they follow
            // basics directly.
            const facts = factsOf(member);
            return (
              <ExpandableListRow
                key={member.user_id}
                open={rows.isExpanded(member.user_id)}
                onToggle={() => rows.toggleRow(member.user_id)}
                toggleLabel={`Toggle payroll profile for ${member.full_name || "staff"}`}
                actions={editButton(member)}
                summary={
                  <span className="grid gap-1">
                    <span className="flex flex-wrap items-center gap-2">
                      <b>{facts.name}</b>
                      {chips(member, facts.channel)}
                    </span>
                    <span className="text-muted">
                      {facts.position ?? (facts.pay ? "Custom" : "Position unassigned")}
                    </span>
                  </span>
                }
                amount={facts.pay}
                amountNote={facts.payType}
              >
                <p className="flex flex-wrap gap-x-6 gap-y-1 [overflow-wrap:anywhere]">
                  <span>Account: {facts.account}</span>
                  {facts.joined && <span>Joined: {facts.joined}</span>}
                  {facts.contact && <span>{facts.contact}</span>}
                </p>
              </ExpandableListRow>
            );
          })}
        </div>
      ) : (
        <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
          {members.map((member) => {
            // A card prints the amount only together with a pay type, and so only for someone with
            // a position. The rows pass amount and type on separately.
            const facts = factsOf(member);
            return (
              <article key={member.user_id} className="card flex flex-col gap-2">
                <h3 className="font-bold text-lg">{facts.name}</h3>
                <div className="flex flex-wrap gap-2">{chips(member, facts.channel)}</div>
                <p>
                  <span className="text-muted">Position:</span> {facts.position ?? "Custom rate"}
                  {facts.payType && ` · ${facts.pay} ${facts.payType}`}
                </p>
                <p className="flex-1 [overflow-wrap:anywhere]">
                  <span className="text-muted">Account:</span> {facts.account}
                </p>
                <div>{editButton(member)}</div>
              </article>
            );
          })}
        </div>
      )}
      <StaffEditorDialog
        open={edited !== undefined}
        staffMember={edited === "new" ? undefined : edited}
        restaurant={restaurant}
        isAdmin={can("settings")}
        isSelf={edited !== "new" && isOneself(edited?.user_id)}
        onClose={() => setEdited(undefined)}
        onDone={(details) => {
          // The editor closes whether or not there are details. The login modal opens only if
          // details is defined, so a finished edit that hands back none ends here with the
          // refresh.
          setEdited(undefined);
          setLogin(details);
          refresh();
        }}
      />
      <Modal
        open={login !== undefined}
        onClose={() => setLogin(undefined)}
        title="Share the login details"
      >
        {login && <StaffLoginDetailsCard login={login} onClose={() => setLogin(undefined)} />}
      </Modal>
    </section>
  );
}
