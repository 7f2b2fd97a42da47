/*
 * Lets a restaurant edit when kitchen tickets count as due soon or late, which bump steps cooks
 * get, and whether a chime sounds. The stored settings are normalised, the two times become text
 * for the inputs, and useSection holds the draft and supplies the bar that saves or cancels it.
 * While someone types, timingErrors judges the raw text and previewTimes turns it into a pair that
 * can be shown in the hints and sample tickets. On a save, toFlow turns the text back into whole
 * minutes.
 */
import { Link } from "react-router";
import { Field, SelectField } from "../../core/forms/Field";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import {
  type KitchenFlow,
  normalizeKitchenFlow,
  ticketUrgency,
} from "../../core/session/settings-sections";
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { SwitchRow } from "../kit/SwitchRow";
import { useSection } from "../kit/section";
import { type KitchenFields, previewTimes, timingErrors } from "./kitchen-timing";

/**
 * Each key names an on/off field of the draft, which the list below reads with draft[key] and
 * writes with set. "as const" keeps the keys as literal types; as plain strings they could not
 * index the draft. The label repeats the title without its quotes, slashes and ampersands. These
 * rows go to the SwitchRow of the kit folder, which takes a note, and not to the one in this
 * folder, which takes a text.
 */
const SWITCHES = [
  {
    key: "sound_alerts",
    title: "Sound alerts on new & late tickets",
    note: "Plays a kitchen bell chime when orders arrive or cross Late.",
    label: "Sound alerts on new and late tickets",
  },
  {
    key: "require_start_step",
    title: "Require “Start / Preparing” step",
    note: "Items advance New → Preparing → Ready.",
    label: "Require Start Preparing step",
  },
  {
    key: "direct_finish_allowed",
    title: "Allow 1-tap direct “Finish”",
    note: "Shows Finish alongside Start for fast drinks or sides.",
    label: "Allow 1-tap direct Finish",
  },
  {
    key: "show_served_step",
    title: "Include “Mark Served” in kitchen",
    note: "Keep Ready tickets visible until marked Served.",
    label: "Include Mark Served step in kitchen",
  },
  {
    key: "auto_recall_enabled",
    title: "Allow 1-tap Recall / Undo",
    note: "Lets cooks recall accidentally bumped tickets back to active prep.",
    label: "Allow 1-tap Recall Undo",
  },
] as const;

/**
 * Both the policy banner and the card's status use the key "settings.service_workflow", the same
 * one the workflow area uses, so the two areas come under one policy.
 */
export function KitchenArea({ restaurant, restaurants, onSaved }: AreaProps) {
  // Kept with its times as numbers, because previewTimes falls back on them; the draft below gets
  // a copy with the times as text.
  const stored = normalizeKitchenFlow(restaurant.settings);
  // hasDefaults is left out, so a save first waits for restaurantNow and compares the patch with
  // what that returns as well as with the draft's base.
  const { draft, set, errors, bar } = useSection<KitchenFields>({
    id: "kitchen",
    restaurant,
    stored: {
      ...stored,
      warn_minutes: String(Math.round(stored.warn_minutes)),
      late_minutes: String(Math.round(stored.late_minutes)),
    },
    validate: timingErrors,
    // Builds the whole kitchen_flow whatever was touched. useSection calls this once for the draft
    // and once for the base and gives both results to onlyChanges, so the result must depend on
    // the argument alone.
    toPatch(draft) {
      const kitchen_flow = toFlow(draft);
      const { warn_minutes, late_minutes, sound_alerts } = kitchen_flow;
      const sound = sound_alerts ? "on" : "off";
      return {
        settings: { kitchen_flow },
        summary: `Kitchen screen: warn ${warn_minutes}m, late ${late_minutes}m, sound ${sound}`,
      };
    },
    // Goes through toFlow so that the toast names the minutes that were written: a typed "7.6" is
    // announced as 8m.
    saved: (draft) =>
      `Saved kitchen timing (Warn: ${toFlow(draft).warn_minutes}m · Late: ${toFlow(draft).late_minutes}m)`,
    onSaved,
  });
  // Used for the hints and sample tickets only. With 8 stored and the warning field emptied, the
  // field shows its error while the hint still says 8 min.
  const times = previewTimes(draft, stored);

  // The inputs show the draft's raw text and not the previewed times; otherwise a field could not
  // be cleared or half typed without its content jumping back.
  return (
    <>
      <HqPolicyBanner policyKey="settings.service_workflow" restaurant={restaurant} />
      <SettingCard
        id="kitchen"
        icon="kitchen"
        tone="warning"
        title="Kitchen screen timing, chimes & bump controls"
        status={cardStatusFor(restaurant, restaurants, "settings.service_workflow")}
        impact={{
          what: "Decides when kitchen tickets turn amber and red, whether the kitchen hears a chime, and which bump steps cooks take.",
          whenOn:
            "Every station view on the kitchen screen highlights ageing orders and chimes by these times.",
          affects: ["Kitchen Display", "Bar View (/kds?station=bar)", "Today's Late-Ticket Alerts"],
          preview: { label: "Open Kitchen Screen", to: "/kds" },
        }}
      >
        <div className="grid gap-3 sm:grid-cols-2">
          <Field
            type="number"
            min={1}
            max={120}
            label="Warning threshold (minutes)"
            hint={`Tickets turn amber (“Due soon”) once waiting ${times.warn_minutes} min.`}
            value={draft.warn_minutes}
            onChange={({ target }) => set("warn_minutes", target.value)}
            error={errors.warn_minutes}
          />
          <Field
            type="number"
            min={2}
            max={240}
            label="Late alert threshold (minutes)"
            hint={`Tickets turn red (“Late”) and pulse once waiting ${times.late_minutes} min.`}
            value={draft.late_minutes}
            onChange={({ target }) => set("late_minutes", target.value)}
            error={errors.late_minutes}
          />
        </div>
        <SampleTickets {...times} />
        {SWITCHES.map(({ key, ...row }) => (
          <SwitchRow
            key={key}
            {...row}
            checked={draft[key]}
            onChange={(checked) => set(key, checked)}
          />
        ))}
        <SelectField
          label="Ticket button granularity"
          value={draft.action_level}
          onChange={({ target }) => set("action_level", target.value)}
        >
          <option value="both">Both — item buttons & whole-order bump</option>
          <option value="order_only">Full order ticket buttons only</option>
          <option value="item_only">Individual dish buttons only</option>
        </SelectField>
      </SettingCard>
      <UnsavedChangesBar {...bar} />
    </>
  );
}

/**
 * Turns the typed times back into whole minutes: "7.6" becomes 8. An empty text would become 0 and
 * letters NaN, so the result is fit to store only once timingErrors has accepted the draft; onSave
 * in useSection stops before toPatch while there are errors.
 */
const toFlow = (draft: KitchenFields): KitchenFlow => ({
  ...draft,
  warn_minutes: Math.round(Number(draft.warn_minutes)),
  late_minutes: Math.round(Number(draft.late_minutes)),
});

/**
 * The keys are the values ticketUrgency returns, so a new urgency level needs an entry here before
 * the sample tickets can show it.
 */
const CHIPS = {
  ok: { text: "On time", chip: "tone-info-solid", border: "border-t-sky-400" },
  warn: { text: "Due soon", chip: "tone-warning-solid", border: "border-t-amber-400" },
  late: { text: "Late", chip: "tone-danger-solid", border: "border-t-rose-500" },
} as const;

/**
 * Shows one made-up ticket at each stage. It expects times from previewTimes, where the warning is
 * at least 1 and late comes after it; with equal times the amber stage would have no minutes of
 * its own.
 */
function SampleTickets(times: { warn_minutes: number; late_minutes: number }) {
  const { warn_minutes: warn, late_minutes: late } = times;
  // For a warning at 8 and late at 15 the notes read "0–7m", "At 8m" and "At 15m+". They differ
  // from one another for every pair of times, which lets them serve as list keys below.
  const tickets = [
    { age: 0, note: `0–${Math.max(0, warn - 1)}m` },
    { age: warn, note: `At ${warn}m` },
    { age: late, note: `At ${late}m+` },
  ];
  return (
    <section className="grid gap-3 rounded-2xl bg-slate-900 p-3 text-slate-100 sm:p-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h4 className="font-bold text-sm">
          Live sample-ticket progression (Warn: {warn}m · Late: {late}m)
        </h4>
        <Link className="btn btn-sm" to="/kds">
          Open Kitchen Screen
        </Link>
      </div>
      <ul className="grid gap-2 sm:grid-cols-3">
        {tickets.map(({ age, note }) => {
          // The colour comes from ticketUrgency and not from the ticket's place in the list, so
          // the samples follow that function's own thresholds.
          const { text, chip, border } = CHIPS[ticketUrgency(age, times)];
          return (
            <li
              key={note}
              className={`grid gap-2 rounded-xl border-t-4 bg-slate-800 p-3 ${border}`}
            >
              <p className="flex flex-wrap items-center justify-between gap-2 font-semibold">
                Table 4 · #108 <span className={`chip ${chip}`}>{text}</span>
              </p>
              <p className="text-slate-300 text-sm">
                Elapsed: {age}m ({note})
              </p>
            </li>
          );
        })}
      </ul>
    </section>
  );
}
