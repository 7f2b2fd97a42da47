/*
 * Edits one step in a modal form and hands the result back as a single edit. The form copies the
 * step's values into local fields when it opens, its sections change those fields through one
 * shared patch function, and submitting turns them into an edit for the caller to apply to the
 * draft. Until then the draft is untouched, so cancelling needs no undo. The kitchen, valet and
 * billing steps get sections of their own, chosen by step id; the other fields are common to the
 * steps.
 */
import { useState } from "react";
import { Field, SelectField } from "../../../core/forms/Field";
import { FieldError } from "../../../core/forms/FieldError";
import { CancelOrConfirm } from "../../../core/ui/CancelOrConfirm";
import { Icon } from "../../../core/ui/Icon";
import { Modal } from "../../../core/ui/Modal";
import {
  isInformationalStep,
  SERVICE_LABELS,
  type ServiceType,
  type ServiceWorkflows,
  stepName,
  type WorkflowStep,
  workflowStepInfo,
} from "../../../core/workflows/steps";
import { SettingSwitch } from "../../kit/SettingSwitch";
import { SwitchRow } from "../../kit/SwitchRow";
import type { StepEdit } from "./draft-changes";
import { PaymentTimings } from "./PaymentTimings";
import { ScreenChanges } from "./ScreenChanges";
import {
  type StepFields,
  stepEdit,
  stepFields,
  timingFault,
  WORKFLOW_STEP_ROLES,
} from "./step-form";

/**
 * The draft and the service are needed besides the step because the starting fields and the "What
 * happens next?" sentence are worked out from more than the step itself.
 */
type Props = {
  draft: ServiceWorkflows;
  service: ServiceType;
  step: WorkflowStep;
  onClose: () => void;
  onApply: (edit: StepEdit) => void;
};
/**
 * Handed to each section below. A section keeps no state: it reads the fields and sends back only
 * the ones it changes.
 */
type Form = { fields: StepFields; set: (patch: Partial<StepFields>) => void };

/** One step of a journey in the words of those who work it. It changes the draft only. */
export function WorkflowStageForm({ draft, service, step, onClose, onApply }: Props) {
  // Runs once, when the form mounts, so later changes to the draft or the step don't overwrite
  // what is being typed. The editor removes the form on close, and opening it again therefore
  // starts from the current draft.
  const [fields, setFields] = useState(() => stepFields(draft, service, step));
  // Merges one level deep and starts from the latest fields, so patches sent in a row don't lose
  // each other. A nested object is replaced whole: whoever changes one kitchen option must pass
  // the full kitchen object.
  const set = (patch: Partial<StepFields>) => setFields((now) => ({ ...now, ...patch }));
  const form = { fields, set };
  const info = workflowStepInfo(step.id);
  const isKitchen = step.id === "kitchen";
  // Decides only whether the hint under the reminder field says that no screen counts the minutes.
  // The two valet ids count as counted whatever their reminder kind; the field can be filled in
  // either way.
  const isCounted = info.reminder !== "none" || ["valet", "car_retrieval"].includes(step.id);
  // An empty string means there is no fault. Only the kitchen step has a pair of times to check,
  // so other steps can't be blocked by it.
  const fault = isKitchen ? timingFault(fields) : "";

  return (
    <Modal
      open
      onClose={onClose}
      title={`Edit step · ${fields.name.trim() || info.defaultName}`}
      wide
      sheet
      footer={
        <CancelOrConfirm onCancel={onClose} form="workflow-step" disabled={fault !== ""}>
          <Icon name="check" size={18} /> Apply to draft
        </CancelOrConfirm>
      }
    >
      <form
        id="workflow-step"
        className="grid gap-6 py-2"
        onSubmit={(event) => {
          // Keeps the browser from submitting the form itself and reloading the page, which would
          // lose the draft.
          event.preventDefault();
          // Repeats the condition that disables the confirm button, so a submit by another route
          // can't pass on faulty times either. Closing is left to the caller, whose apply handler
          // clears the edited id.
          if (!fault) onApply(stepEdit(step.id, fields));
        }}
      >
        <StepBand service={service} step={step} {...form} />
        <Field
          label="1. What should this step be called?"
          hint={`When does this happen? ${info.when}`}
          placeholder={info.defaultName}
          maxLength={80}
          value={fields.name}
          onChange={({ target }) => set({ name: target.value })}
        />
        <label className="label">
          2. Who needs to act?
          <select
            className="input"
            value={fields.role}
            onChange={({ target }) => set({ role: target.value })}
          >
            {WORKFLOW_STEP_ROLES.map(({ value, label }) => (
              <option key={value} value={value}>
                {label}
              </option>
            ))}
          </select>
          <span className="font-normal text-muted text-sm">
            The team member responsible for completing this step.
          </span>
        </label>
        <section className="grid gap-3">
          <h3 className="font-bold">3. What happens next?</h3>
          <p>{describeNext(draft[service], step, fields.enabled)}</p>
          {isInformationalStep(step.id) ? (
            <p className="text-muted text-sm">
              Informational step — keeps your team aligned and powers reminders, without adding
              extra buttons on POS or KDS.
            </p>
          ) : (
            <ScreenChanges changes={info.effects} />
          )}
          {step.id === "billing" && (
            <>
              <h4 className="font-semibold">Payment timing for {SERVICE_LABELS[service]}</h4>
              <PaymentTimings
                service={service}
                value={fields.timing}
                onChoose={(timing) => set({ timing })}
              />
            </>
          )}
          {isKitchen && <KitchenSteps {...form} />}
        </section>
        <div className="grid gap-2">
          <Field
            label="4. What does the guest see?"
            hint="Shown on the guest's live QR order tracker. Leave empty if guests should not see this step."
            placeholder={info.guestText || "Hidden from guest tracker"}
            maxLength={200}
            value={fields.guestText}
            onChange={({ target }) => set({ guestText: target.value })}
          />
          {fields.guestText !== info.guestText && (
            <button
              type="button"
              className="btn btn-sm justify-self-start"
              onClick={() => set({ guestText: info.guestText })}
            >
              <Icon name="undo" size={16} /> Use default wording
            </button>
          )}
        </div>
        <section className="grid gap-3">
          <h3 className="font-bold">5. When should staff be reminded or the order marked late?</h3>
          {isKitchen ? (
            <KitchenTimes fault={fault} {...form} />
          ) : (
            <Field
              type="number"
              min={1}
              max={180}
              label="Remind staff if this step takes longer than (minutes, optional)"
              placeholder="No timer"
              hint={
                isCounted
                  ? undefined
                  : "The minutes stand on the step's card. No screen counts them for this step."
              }
              value={fields.reminder}
              onChange={({ target }) => set({ reminder: target.value })}
            />
          )}
        </section>
        <details className="rounded-2xl border border-line">
          <summary className="focus-ring min-h-11 cursor-pointer rounded-2xl p-3 font-semibold">
            More options
          </summary>
          <div className="grid gap-4 p-3 pt-1">
            {isKitchen && <KitchenOptions {...form} />}
            {/* The valet desk asks only this step, so the car's return has none of them. */}
            {step.id === "valet" && <ValetOptions {...form} />}
            <label className="label">
              Team note / SOP instructions (optional)
              <textarea
                className="input"
                rows={2}
                maxLength={2000}
                placeholder="Optional internal note for staff training"
                value={fields.note}
                onChange={({ target }) => set({ note: target.value })}
              />
            </label>
          </div>
        </details>
      </form>
    </Modal>
  );
}

/**
 * Words the answer to "What happens next?" from the order in the draft. For the journey seated
 * (on), kitchen (on), served (off), billing (on), the kitchen step at index 1 skips index 2 and
 * names billing; for billing nothing follows, so it is called the final step.
 */
function describeNext(steps: readonly WorkflowStep[], step: WorkflowStep, isOn: boolean): string {
  // Uses the switch in the form, not the stored step, so the sentence changes as soon as the
  // switch is flipped.
  if (!isOn) return "This step is turned off, so orders skip straight past it.";
  const at = steps.findIndex(({ id }) => id === step.id);
  // The enabled check applies to the later steps as they stand in the draft. Steps before this one
  // are passed over even when they are on.
  const next = steps.find(({ enabled }, index) => enabled && index > at);
  return next
    ? `Once finished, the order moves to "${stepName(next)}".`
    : "This is the final step — completing it finishes the journey.";
}

/**
 * Heads the form with the step's fixed facts. The colour, icon and timing text come from the
 * step's id, while the switch reads and sets the form's fields. A required step has no switch, so
 * it can't be turned off here. The switch label follows the typed name and falls back to the
 * default one while the name is blank.
 */
function StepBand({
  service,
  step,
  fields,
  set,
}: Form & { service: ServiceType; step: WorkflowStep }) {
  const info = workflowStepInfo(step.id);
  return (
    <header className={`flex items-start gap-3 rounded-2xl p-3 tone-${info.tone}`}>
      <Icon name={info.icon} size={28} />
      <div className="grid min-w-0 flex-1 gap-2">
        <p className="flex flex-wrap items-center gap-2 font-bold">
          {SERVICE_LABELS[service]} step
          <span className="chip">
            {info.required && <Icon name="lock" size={14} />}
            {info.required ? "Required" : "Optional"}
          </span>
          {isInformationalStep(step.id) && (
            <span className="chip flex-initial whitespace-normal">
              <Icon name="info" size={14} /> Informational — reminder only, no screen changes
            </span>
          )}
        </p>
        <p className="text-sm">{info.when}</p>
      </div>
      {!info.required && (
        <div className="grid justify-items-center gap-1 font-semibold text-sm">
          <SettingSwitch
            label={`Enable ${fields.name.trim() || info.defaultName}`}
            checked={fields.enabled}
            onChange={(enabled) => set({ enabled })}
          />
          {fields.enabled ? "Active" : "Off"}
        </div>
      )}
    </header>
  );
}

/**
 * Two of the kitchen settings that shape the ticket flow. They stand in the main part of the form
 * since they affect what happens next. Each switch spreads the current kitchen object before its
 * own key, because the patch replaces that object whole; without the spread, the other kitchen
 * settings would vanish from the fields.
 */
function KitchenSteps({ fields, set }: Form) {
  const { kitchen } = fields;
  return (
    <>
      <SwitchRow
        title='Cooks tap "Start" before "Ready"'
        note="Shows when cooking started (New → Preparing → Ready). When off, one tap marks Ready."
        label="Cooks tap Start before Ready"
        checked={kitchen.require_start_step}
        onChange={(require_start_step) => set({ kitchen: { ...kitchen, require_start_step } })}
      />
      <SwitchRow
        title='Keep ready tickets until marked "Served"'
        note='Adds the "Food is served" step for Dine-in. When off, tapping Ready completes the ticket.'
        label="Keep ready tickets until marked Served"
        checked={kitchen.show_served_step}
        onChange={(show_served_step) => set({ kitchen: { ...kitchen, show_served_step } })}
      />
    </>
  );
}

/**
 * Replaces the single reminder field for the kitchen step, which has a warning time and a late
 * time. Both keep the raw input text in the fields, so a half-typed or empty value can stand while
 * the user edits. The fault covers the pair but is marked on the late field, which points to the
 * message by its id. The chime setting lives in the kitchen object and needs the spread.
 */
function KitchenTimes({ fields, set, fault }: Form & { fault: string }) {
  return (
    <>
      <p className="text-muted text-sm">
        Applies to all kitchen stations across Dine-in, Takeaway and Delivery.
      </p>
      <div className="grid gap-3 sm:grid-cols-2">
        <Field
          type="number"
          min={1}
          max={120}
          label='Warn "Due soon" after (minutes)'
          value={fields.warn}
          onChange={({ target }) => set({ warn: target.value })}
        />
        <Field
          type="number"
          min={2}
          max={180}
          label='Mark "Late" after (minutes)'
          aria-invalid={fault ? true : undefined}
          aria-describedby="workflow-timing"
          value={fields.late}
          onChange={({ target }) => set({ late: target.value })}
        />
      </div>
      <FieldError id="workflow-timing" message={fault} />
      <SwitchRow
        title="Sound chime on kitchen screen"
        note="Plays an alert chime when a new order arrives or a ticket becomes late."
        checked={fields.kitchen.sound_alerts}
        onChange={(sound_alerts) => set({ kitchen: { ...fields.kitchen, sound_alerts } })}
      />
    </>
  );
}

/**
 * The less common kitchen settings, kept under "More options". They share one kitchen object with
 * the switches and the chime setting further up, so a change made in either place is carried along
 * by the other, and all are applied together on submit.
 */
function KitchenOptions({ fields: { kitchen }, set }: Form) {
  return (
    <>
      <SwitchRow
        title="Allow jumping straight to Ready"
        note="Lets cooks finish quick items (like drinks or sides) without tapping Start first."
        checked={kitchen.direct_finish_allowed}
        onChange={(direct_finish_allowed) =>
          set({ kitchen: { ...kitchen, direct_finish_allowed } })
        }
      />
      <SwitchRow
        title="Show Recall / Undo buttons on kitchen tickets"
        note="Lets kitchen staff pull a ticket back if it was bumped too early."
        label="Show Recall buttons on kitchen tickets"
        checked={kitchen.auto_recall_enabled}
        onChange={(auto_recall_enabled) => set({ kitchen: { ...kitchen, auto_recall_enabled } })}
      />
      <SelectField
        label="How cooks bump items on the kitchen screen"
        value={kitchen.action_level}
        onChange={({ target }) => {
          // Taken from the select, so the stored value is one of the option values below: "both",
          // "order_only" or "item_only".
          const action_level = target.value;
          set({ kitchen: { ...kitchen, action_level } });
        }}
      >
        <option value="both">Whole ticket button + individual dish buttons (Recommended)</option>
        <option value="order_only">Whole ticket button only</option>
        <option value="item_only">Individual dish buttons only</option>
      </SelectField>
    </>
  );
}

/**
 * Unlike the kitchen settings, these three are plain fields at the top level, so each switch can
 * send just its own key and the merge keeps the rest. The form renders them for the valet step
 * alone.
 */
function ValetOptions({ fields, set }: Form) {
  return (
    <>
      <SwitchRow
        title="Valet can register new guests at the door"
        note="When off, valet can only attach cars to already-registered guests."
        label="Valet can register new guests"
        checked={fields.registersGuests}
        onChange={(registersGuests) => set({ registersGuests })}
      />
      <SwitchRow
        title="Send digital valet ticket by SMS on intake"
        note="Falls back to a printed paper tag automatically when SMS is off."
        label="Send digital valet ticket by SMS"
        checked={fields.sendsTicket}
        onChange={(sendsTicket) => set({ sendsTicket })}
      />
      <SwitchRow
        title='Send "Your car is ready" SMS'
        note="Texts the guest as soon as their vehicle arrives at the entrance."
        label="Send car ready SMS"
        checked={fields.sendsCarReady}
        onChange={(sendsCarReady) => set({ sendsCarReady })}
      />
    </>
  );
}
