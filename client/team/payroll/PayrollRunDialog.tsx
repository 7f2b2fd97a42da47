/*
 * Lets the user pick a period and people, previews what their payslips will say, and creates the
 * run. For each period it asks what was already paid and which clock-ins there are, and from the
 * answers derives who may be paid, who is proposed, and the warnings about guessed pay, people
 * left out and forgotten clock-outs. Little of this is stored: the ticks are kept together with
 * the question they belong to and lapse when it changes. `generate` reads the pay afresh, creates
 * the run, deducts breakage charges and then hands the id to the caller.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { entryIds } from "../../core/forms/entry-ids";
import { Field } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { staffRoleLabel } from "../../core/session/roles";
import { describeRpcError, showToast } from "../../core/toast";
import { flip } from "../../core/ui/flip";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { venueBusinessDate } from "../../core/venue-time";
import type { PayrollCountry } from "./country-rules";
import { endlessShifts, passedOver } from "./doubts";
import { daysToPay, guessedPay, type Overlap, positionToPayBy } from "./payslip";
import { openingPeriod, PERIOD_PRESETS, periodOf } from "./periods";
import { applyBreakageDeductions, type PayBasics, readPay, useOverlaps } from "./queries";
import type { PaidPerson, PayrollProfile } from "./records";
import { type ClockInOf, createRun, fetchClockIns, payslipsFor } from "./run";

const RUN_TYPES = [
  { value: false, label: "📅 Regular Payroll" },
  { value: true, label: "⚡ Ad-Hoc / Out-of-Cycle" },
] as const;

type Props = {
  open: boolean;
  onClose: () => void;
  onSuccess: (runId: string) => void;
  restaurant: Restaurant;
  country: PayrollCountry;
  basics: PayBasics;
  /**
   * These three come from the address and may be null. The dates feed the opening period; a user
   * id narrows the proposal to that person and silences the warning about people left out.
   */
  initialPeriodStart: string | null;
  initialPeriodEnd: string | null;
  initialUserId: string | null;
};

/**
 * Constants outside the component, so that a missing answer gives the same empty object on each
 * render instead of a fresh one.
 */
const NOBODY_PAID: ReadonlyMap<string, Overlap> = new Map();
const NO_CLOCK_INS: readonly ClockInOf[] = [];

/** A pay period, the people in it, and one payslip for each of them. */
export function PayrollRunDialog(props: Props) {
  const { onClose, restaurant, country, basics, initialUserId } = props;
  // Fixed when the dialog mounts, so the presets and the opening period count from the same day
  // even if it stays open past midnight.
  const [today] = useState(() => new Date());
  const [isAdHoc, setIsAdHoc] = useState(false);
  const [period, setPeriod] = useState(() =>
    openingPeriod(today, props.initialPeriodStart, props.initialPeriodEnd),
  );
  const [isGenerating, setIsGenerating] = useState(false);
  // The function itself is kept in state, so the ids it hands out come from one and the same
  // source for as long as the dialog is mounted.
  const [idOf] = useState(entryIds);
  const { start, end, title } = period;
  const check = useOverlaps(restaurant.id, start, end);
  const isChecking = check.isFetching;
  const overlaps = check.data ?? NOBODY_PAID;

  // A regular run shuts out whoever is paid in full for the period; an ad-hoc run lets everybody
  // in. Before the check has answered, the map is empty and nobody is shut out, which is why the
  // generate button waits for it and stays disabled if it failed.
  const mayPay = (member: PaidPerson) =>
    isAdHoc || !overlaps.get(member.user_id)?.already_fully_paid;
  const eligible = basics.people.filter(mayPay);
  // Each check of a period proposes people anew; taps change the proposal until the next one.
  const question = `${start} ${end} ${isAdHoc} ${check.dataUpdatedAt}`;
  // With an initial user this is that person, even if deactivated, or nobody if already paid in
  // full. Otherwise it is the active people among the eligible.
  const proposal = eligible.filter(({ user_id, active }) =>
    initialUserId ? user_id === initialUserId : active,
  );
  // Undefined until the first tap. It carries the question it answered, so ticks made for March
  // can't slip into a run for April.
  const [choice, setChoice] = useState<{ question: string; people: ReadonlySet<string> }>();
  // Unless the stored ticks answer the present question, the proposal counts. Changing a date, the
  // run type or getting a new answer from the check alters the question and so brings the proposal
  // back; a new title doesn't.
  const chosen =
    choice?.question === question ? choice.people : new Set(proposal.map(({ user_id }) => user_id));
  const choose = (people: ReadonlySet<string>) => setChoice({ question, people });
  // Filtered through `eligible`, so the order is that of the people list and a chosen id that may
  // not be paid is dropped.
  const payees = eligible.filter(({ user_id }) => chosen.has(user_id));

  const work = useClockIns(restaurant.id, start, end, isAdHoc);
  const clockIns = work.data ?? NO_CLOCK_INS;
  const facts = {
    start,
    end,
    clockIns,
    // The day on the team record wins over the resignation date in the profile. Either may be
    // missing, and then there is no last day.
    lastDayOf: (id: string) =>
      basics.people.find(({ user_id }) => user_id === id)?.left_on ??
      basics.profiles.get(id)?.resignation_date,
  };
  // Who opens it for one person means nobody else.
  const passed = initialUserId ? [] : passedOver(eligible, chosen, facts);
  // Those whom the dialog itself has left out. A tap on somebody moves no list under the finger: his own row says it.
  const missed = passed.filter(({ user_id }) => !proposal.some((one) => one.user_id === user_id));
  // Looks at the payees, whose hours this run would pay, whereas the people left out are handled
  // by `passed`.
  const endless = endlessShifts(payees, chosen, facts);

  // A period that ends today still counts as under way, hence `>=`: with business date 2026-03-31,
  // an end of 2026-03-31 gives true and 2026-03-30 gives false. Dates in this form sort correctly
  // as text. The venue's business date is used because its day need not begin at midnight or in
  // the browser's time zone.
  const isUnderWay =
    !isAdHoc && end >= venueBusinessDate(restaurant.timezone, restaurant.business_day_start);
  // Payees for whom no pay was entered and a position had to be guessed. The others yield an empty
  // list and vanish in the flattening. It warns but doesn't stop the run.
  const guesses = payees.flatMap((member) => {
    const pay = guessedPay({
      positions: basics.positions,
      profile: basics.profiles.get(member.user_id),
    });
    return pay ? [{ member, ...pay }] : [];
  });

  // Feeds both the preview below and the run itself, so the two start from the same rules, country
  // and earlier payments.
  const wages = { ...basics, venue: restaurant, country, overlaps };
  // A preview, never saved. It covers everyone eligible, not just the payees, so that a row shows
  // its hints before it is ticked. A reversed range gives no payslips.
  const slips = start <= end ? payslipsFor({ isAdHoc, start, end }, eligible, wages, clockIns) : [];
  // One hint per line of the payslip's text. A person without a hint gets undefined, which the row
  // treats as an empty list.
  const hints = new Map(slips.map((slip) => [slip.user_id, slip.overlap_hint?.split("\n")]));

  // Both checks come before `isGenerating` is set, so a refusal leaves the buttons enabled.
  async function generate() {
    if (!start || !end || start > end) {
      return showToast("Please select a valid start and end date range", "err");
    }
    if (payees.length === 0) {
      return showToast("Please select at least one employee for this payroll run", "err");
    }
    setIsGenerating(true);
    // A blank title falls back to the dates, as in "Payroll 2026-03-01 to 2026-03-31". It is
    // settled first because the id below depends on it.
    const runName = title.trim() || `Payroll ${start} to ${end}`;
    try {
      // The id is asked for by what the run consists of. A set keeps the order of the ticks, so
      // the people are sorted: ticking A then B must ask for the same entry as B then A.
      const id = idOf([start, end, runName, isAdHoc, [...chosen].sort()]);
      const plan = { id, restaurantId: restaurant.id, title: runName, isAdHoc, start, end };
      // Positions or profiles may have changed since the dialog opened. What is read here is
      // spread after `wages` and so replaces the values on screen.
      const pay = await readPay(restaurant.id);
      const { leftOpen } = await createRun(plan, payees, { ...wages, ...pay });
      // Must follow `createRun`, since it works on the run by its id. Its error is returned, not
      // thrown, and doesn't undo the run: the user is told, and the run is still handed over
      // below.
      const { answer, error } = await applyBreakageDeductions(id);
      const kind = isAdHoc ? "Ad-Hoc" : "Regular";
      // Empty when nothing was deducted, including a count of 0, so it can be appended to either
      // message.
      const charges = answer?.applied_count
        ? ` • 💥 ${answer.applied_count} breakage charge(s) deducted`
        : "";
      if (error) {
        showToast(
          `⚠️ Payroll generated, but breakage deductions were not applied: ${error.message}`,
          "err",
        );
      } else if (leftOpen && !isUnderWay) {
        // Somebody is still clocked in. For a period that isn't over, the form has said it.
        showToast(
          `Payroll generated. ${leftOpen} payslip(s) end early: the rest comes with the next run${charges}`,
        );
      } else showToast(`🎉 Generated ${kind} Payroll Run: ${runName}${charges}`);
      // Reached even when the deductions failed, because the run exists by then. The caller is the
      // one who closes the dialog.
      props.onSuccess(id);
    } catch (error) {
      showToast(`Failed to create payroll run: ${describeRpcError(error)}`, "err");
      // The failure may mean that somebody was paid in the meantime, so the check is asked again.
      // Its answer carries a new time, which changes `question` and puts a fresh proposal in place
      // of the ticks.
      check.refetch();
    }
    // Stands after the `try` so that it runs after a failure too, and the user can try again.
    setIsGenerating(false);
  }

  return (
    <Modal
      open={props.open}
      onClose={onClose}
      wide
      title="Create New Payroll Run"
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" disabled={isGenerating} onClick={onClose}>
            Cancel
          </button>
          <button
            type="button"
            className="btn btn-primary"
            disabled={isGenerating || isChecking || Boolean(check.error)}
            onClick={generate}
          >
            {isGenerating ? "Generating Slips..." : `⚡ Generate ${payees.length} Payslips`}
          </button>
        </div>
      }
    >
      <div className="grid gap-5 py-2">
        {guesses.length > 0 && (
          <section role="status" className="tone-warning grid gap-1 rounded-xl p-4">
            <strong>Nobody has entered what these people earn:</strong>
            <ul>
              {guesses.map(({ member, title, amount, per }) => (
                <li key={member.user_id}>
                  <b translate="no">{member.full_name || "Staff Member"}</b>{" "}
                  {`would be paid as ${title}: ${formatMoney(amount, restaurant.currency, restaurant.locale)} ${per}`}
                </li>
              ))}
            </ul>
            <p className="text-sm">
              Give them a position or a pay under Profiles, or take them off the list.
            </p>
          </section>
        )}
        <section className="grid gap-2">
          <h3 className="font-bold">Run Type</h3>
          <SegmentedButtons
            label="Run Type"
            options={RUN_TYPES}
            value={isAdHoc}
            onChange={setIsAdHoc}
          />
          <p className="text-muted text-sm">
            {isAdHoc
              ? "Bypasses period locks for emergency payments, bonuses, advances, or severance payouts."
              : "Enforces the Once-Per-Period rule and auto-computes remaining days for partial payments."}
          </p>
        </section>
        <Field
          label="Run Title / Reference"
          placeholder="e.g. October 2026 Regular"
          value={title}
          onChange={({ target }) => setPeriod({ ...period, title: target.value })}
        />
        <section className="grid gap-3">
          <h3 className="font-bold">📆 Payroll Period Range</h3>
          <div className="flex flex-wrap gap-2">
            {PERIOD_PRESETS.map(({ kind, label }) => (
              <button
                key={kind}
                type="button"
                className="btn btn-sm"
                onClick={() => setPeriod(periodOf(kind, today))}
              >
                {label}
              </button>
            ))}
          </div>
          <div className="grid gap-3 sm:grid-cols-2">
            <Field
              label="Period Start Date"
              type="date"
              value={start}
              onChange={({ target }) => setPeriod({ ...period, start: target.value })}
            />
            <Field
              label="Period End Date"
              type="date"
              value={end}
              onChange={({ target }) => setPeriod({ ...period, end: target.value })}
            />
          </div>
          {isUnderWay && (
            <p role="status" className="text-sm text-warning">
              This period isn't over. Staff paid by the hour or day get the days up to yesterday.
              The rest comes with their next run, and so does everybody's overtime from today on.
            </p>
          )}
        </section>

        <section className="grid gap-3">
          <div className="flex flex-wrap items-center justify-between gap-3">
            <h3 className="font-bold">
              👥 Select Active Employees ({payees.length} / {basics.people.length} selected)
            </h3>
            <button
              type="button"
              className="btn btn-sm"
              onClick={() => choose(new Set(eligible.map(({ user_id }) => user_id)))}
            >
              Select All Eligible
            </button>
          </div>
          {isChecking && <output className="text-muted">Checking prior runs...</output>}
          {check.error && (
            <p role="alert" className="text-danger">
              {describeRpcError(check.error)}{" "}
              <button type="button" className="btn btn-sm" onClick={() => check.refetch()}>
                Try again
              </button>
            </p>
          )}
          {missed.length > 0 && (
            <section role="status" className="tone-warning grid gap-1 rounded-xl p-4">
              <strong>Not in this run, with something still to be paid:</strong>
              <ul>
                {missed.map(({ user_id, full_name, hours, lastDay }) => (
                  <li key={user_id}>
                    <b translate="no">{full_name || "Staff Member"}</b> ·{" "}
                    {whatIsOpen({ hours, lastDay })}
                  </li>
                ))}
              </ul>
              <button
                type="button"
                className="btn btn-sm justify-self-start"
                onClick={() => choose(new Set([...chosen, ...missed.map((one) => one.user_id)]))}
              >
                Add them to this run
              </button>
            </section>
          )}
          {endless.length > 0 && (
            <section role="status" className="tone-warning grid gap-1 rounded-xl p-4">
              <strong>Somebody may have forgotten to clock out:</strong>
              <ul>
                {endless.map(({ key, full_name, day, hours }) => (
                  <li key={key}>
                    <b translate="no">{full_name || "Staff Member"}</b>
                    {hours === null
                      ? ` · ${day}: never clocked out, so no hours count from then on`
                      : ` · ${day}: ${hours} hours in one shift`}
                  </li>
                ))}
              </ul>
              <p className="text-sm">
                {endless.some(({ hours }) => hours === null)
                  ? "Clock out who never was, under Staff, and adjust the hours on the payslip."
                  : "These hours count as worked. Adjust them on the payslip."}
              </p>
            </section>
          )}
          <ul className="kv-list">
            {basics.people.map((member) => (
              <MemberRow
                key={member.user_id}
                member={member}
                basics={basics}
                overlap={overlaps.get(member.user_id)}
                hints={hints.get(member.user_id)}
                passed={passed.find(({ user_id }) => user_id === member.user_id)}
                period={{ start, end }}
                isKnown={Boolean(check.data && work.data)}
                isChosen={chosen.has(member.user_id) && mayPay(member)}
                onFlip={mayPay(member) ? () => choose(flip(chosen, member.user_id)) : undefined}
              />
            ))}
          </ul>
        </section>
      </div>
    </Modal>
  );
}

/**
 * The run type is part of the key because it goes into the request as well. Since the key begins
 * with `payroll_slips`, invalidating that prefix reaches these clock-ins too. A missing or
 * reversed date sends no request, and a zero `staleTime` keeps a cached answer from passing as
 * fresh when the dialog is opened again.
 */
const useClockIns = (restaurantId: string, start: string, end: string, isAdHoc: boolean) =>
  useQuery({
    queryKey: ["payroll_slips", "clock_ins", restaurantId, start, end, isAdHoc],
    enabled: Boolean(start && end && start <= end),
    staleTime: 0,
    queryFn: () => fetchClockIns({ restaurantId, start, end, isAdHoc }),
  });

type Passed = ReturnType<typeof passedOver>[number];

/**
 * Names just what there is: 12 hours and 2026-03-14 give "12 hours clocked, last day 2026-03-14";
 * with 0 hours only the last day remains, as `false` is filtered out.
 */
const whatIsOpen = ({ hours, lastDay }: Pick<Passed, "hours" | "lastDay">) =>
  [hours > 0 && `${hours} hours clocked`, lastDay && `last day ${lastDay}`]
    .filter(Boolean)
    .join(", ");

type RowProps = {
  member: PaidPerson;
  basics: PayBasics;
  overlap?: Overlap;
  /** What their payslip will say about its days. */
  hints?: readonly string[];
  /** What is left open if this person isn't in the run. */
  passed?: Passed;
  period: { start: string; end: string };
  /** Whether the answer is there that tells what was paid before. */
  isKnown: boolean;
  isChosen: boolean;
  /** Missing for who is paid in full. */
  onFlip?: () => void;
};

/**
 * Without `onFlip` the row is greyed and its checkbox disabled. A note about what is left open
 * takes the place of the payment status, and that status waits for `isKnown`, so that nobody looks
 * unpaid merely because the answers are still loading.
 */
function MemberRow(props: RowProps) {
  const { member, basics, overlap, hints, passed, period, isKnown, isChosen, onFlip } = props;
  const profile = basics.profiles.get(member.user_id);
  const position = basics.positions.find(({ id }) => id === profile?.position_id);
  // Looked for only if the profile names no position that exists. The row then warns which
  // position the pay would be taken from.
  const fallback = position ? undefined : positionToPayBy(basics.positions, profile);
  return (
    <li className={`kv-list-row ${onFlip ? "" : "kv-off"}`}>
      <label className="grid grid-cols-[auto_1fr] items-center gap-x-4 gap-y-1 px-4 py-3 md:grid-cols-[auto_1.2fr_1fr_0.8fr_1.6fr]">
        <input
          type="checkbox"
          className="checkbox checkbox-primary"
          checked={isChosen}
          disabled={!onFlip}
          onChange={onFlip}
        />
        <span className="min-w-0">
          <b translate="no">{member.full_name || "Staff Member"}</b>
          <span className="block text-muted text-sm">
            {staffRoleLabel(member.role ?? "")}
            {profile?.payment_method && ` • ${profile.payment_method}`}
            {!member.active && (member.left_on ? " • no longer on the team" : " • deactivated")}
          </span>
        </span>
        <span className="max-md:col-start-2">
          {position?.title ?? "General Staff"}
          {fallback && (
            <span className="block text-sm text-warning">
              {`No pay entered: paid as ${fallback.title}`}
            </span>
          )}
        </span>
        <span className="text-sm max-md:col-start-2">
          <span className="text-muted md:hidden">Joined: </span>
          {profile?.joining_date ?? "N/A"}
          {profile?.resignation_date && (
            <span className="block text-danger">Resigned: {profile.resignation_date}</span>
          )}
        </span>
        <span className="text-sm max-md:col-start-2">
          {passed ? (
            <span className="text-warning">Left out: {whatIsOpen(passed)}</span>
          ) : (
            isKnown && (
              <CompensationStatus overlap={overlap} hints={hints} profile={profile} {...period} />
            )
          )}
        </span>
      </label>
    </li>
  );
}

type StatusProps = Pick<RowProps, "overlap" | "hints"> & {
  profile?: PayrollProfile;
  start: string;
  end: string;
};

/**
 * The cases go from strongest to weakest: paid in full, paid in part, then not paid before. The
 * first one also shows in an ad-hoc run, where the person can be ticked all the same.
 */
function CompensationStatus({ overlap, hints = [], profile, start, end }: StatusProps) {
  if (overlap?.already_fully_paid) {
    return `⛔ Fully Paid (${overlap.prior_run_title || "Earlier run"})`;
  }
  // With 10 days paid and 21 remaining, this reads "Paid 10d" and "Compensating remaining 21
  // days". An overlap with 0 paid days falls through to the ordinary case.
  if (overlap && overlap.already_paid_days > 0) {
    return (
      <>
        🟡 Partial: Paid {overlap.already_paid_days}d in {overlap.prior_run_title}.
        <span className="block text-muted">
          Compensating remaining {overlap.remaining_days} days ({overlap.remaining_start} to {end})
        </span>
        {/* The first hint says the same. */}
        <Hints hints={hints.slice(1)} />
      </>
    );
  }
  // Keeps `daysToPay` from being given an empty or reversed range while the dates are being
  // edited.
  if (!start || !end || start > end) return null;
  // Who came or left within the period is paid for fewer days.
  const days = { profile, periodStart: start, periodEnd: end, overlapInfo: overlap };
  const { compensated } = daysToPay(days);
  // The tick and the word "Clean" are kept for payslips without a hint; otherwise the same count
  // of days stands above the hints.
  if (hints.length === 0) return `✓ Clean (Full ${compensated} days)`;
  return (
    <>
      Full {compensated} days
      <Hints hints={hints} />
    </>
  );
}

/**
 * The text serves as the key, so the hints of one person have to differ from each other.
 */
const Hints = ({ hints }: { hints: readonly string[] }) =>
  hints.map((hint) => (
    <span key={hint} className="block text-warning">
      {hint}
    </span>
  ));
