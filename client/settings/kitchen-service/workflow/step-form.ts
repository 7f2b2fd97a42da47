/*
 * Translates between a workflow step and the fields of its form. stepFields reads the draft,
 * including the kitchen's values and the payment timing, which belong to more than the one step.
 * timingFault checks the two kitchen times as typed, and stepEdit turns the fields back into an
 * edit for applyStepEdit. Nothing here changes the draft itself.
 */
import type { KitchenFlow } from "../../../core/session/settings-sections";
import { normalizeKitchenFlow } from "../../../core/session/settings-sections";
import { kitchenFlowKeysOf, paymentTiming } from "../../../core/workflows/journeys";
import {
  type ServiceType,
  type ServiceWorkflows,
  stepActor,
  stepName,
  type WorkflowStep,
  workflowStepInfo,
} from "../../../core/workflows/steps";
import type { StepEdit } from "./draft-changes";

export const WORKFLOW_STEP_ROLES = [
  { value: "host", label: "Host / Front door" },
  { value: "waiter", label: "Waiter / Server" },
  { value: "kitchen", label: "Kitchen cooks" },
  { value: "bar", label: "Bar / Drinks line" },
  { value: "cashier", label: "Cashier / Counter" },
  { value: "valet", label: "Valet attendant" },
  { value: "manager", label: "Manager" },
] as const;

/** The form's fields as they are typed. */
export type StepFields = ReturnType<typeof stepFields>;

/**
 * Absent values are shown as what applies without them: the usual guest text, a blank reminder,
 * and the three valet switches on. An empty guest text is kept as it is, because ?? replaces only
 * null and undefined.
 */
export function stepFields(draft: ServiceWorkflows, service: ServiceType, step: WorkflowStep) {
  const info = workflowStepInfo(step.id);
  // One kitchen cooks for all services: its values stand on the dine-in step.
  const kitchen = draft.dine_in.find(({ id }) => id === "kitchen") ?? step;
  const flow = normalizeKitchenFlow({ kitchen_flow: kitchenFlowKeysOf(kitchen) });
  // The kitchen's "Served" switch shows whether the dine-in serving step is on. The kitchen's own
  // flag counts only if there is no such step.
  const serving = draft.dine_in.find(({ id }) => id === "serving");
  const actor = stepActor(step);
  // A role that the list doesn't offer is replaced by the step's actor. "rider" isn't offered
  // either, so it becomes "waiter".
  const isKnownRole = WORKFLOW_STEP_ROLES.some(({ value }) => value === step.responsible_role);
  return {
    enabled: info.required || step.enabled,
    name: stepName(step),
    role: isKnownRole ? String(step.responsible_role) : actor === "rider" ? "waiter" : actor,
    guestText: step.guest_text ?? info.guestText,
    reminder: step.alert_timeout_minutes ? String(step.alert_timeout_minutes) : "",
    note: step.description ?? "",
    timing: paymentTiming(draft, service) as string,
    kitchen: { ...flow, show_served_step: serving?.enabled ?? flow.show_served_step },
    warn: String(flow.warn_minutes),
    late: String(flow.late_minutes),
    registersGuests: step.allow_valet_customer_registration ?? true,
    sendsTicket: step.auto_sms_on_intake ?? true,
    sendsCarReady: step.auto_sms_on_ready ?? true,
  };
}

/**
 * Text that is no number counts as 1, and so does anything that rounds to less: "" and "-3" give
 * 1, "7.6" gives 8.
 */
const wholeMinutes = (text: string) => Math.max(1, Math.round(Number(text)) || 0);

/**
 * Gives an empty string if all is well. The rounded values are compared, as stepEdit will store
 * them: "8.2" and "8.4" are both 8, which is a fault.
 */
export function timingFault({ warn, late }: Pick<StepFields, "warn" | "late">): string {
  return wholeMinutes(late) > wholeMinutes(warn)
    ? ""
    : `"Late" minutes (${wholeMinutes(late)}) must be greater than "Due soon" warning minutes (${wholeMinutes(warn)}).`;
}

/** What the fields of a step change in the draft. */
export function stepEdit(id: string, fields: StepFields): StepEdit {
  const { defaultName } = workflowStepInfo(id);
  // Blank text gives 0 and other text NaN. Neither is above 0, so the reminder becomes undefined
  // and patchStep takes it off the step.
  const reminder = Math.round(Number(fields.reminder));
  const isKitchen = id === "kitchen";
  // The typed minutes come after the spread, so they replace those the form was opened with.
  const kitchen: KitchenFlow = {
    ...fields.kitchen,
    warn_minutes: wholeMinutes(fields.warn),
    late_minutes: wholeMinutes(fields.late),
  };
  // The kitchen's values go along only from the kitchen step and the timing only from billing, so
  // saving another step can't overwrite them.
  return {
    step: {
      enabled: fields.enabled,
      name: fields.name.trim() || defaultName,
      responsible_role: fields.role,
      // Empty text hides the step from guests; an absent one would mean the usual wording.
      guest_text: fields.guestText,
      alert_timeout_minutes: !isKitchen && reminder > 0 ? reminder : undefined,
      description: fields.note.trim() || undefined,
      ...(id === "valet" && {
        allow_valet_customer_registration: fields.registersGuests,
        require_registration_before_valet: !fields.registersGuests,
        auto_sms_on_intake: fields.sendsTicket,
        auto_sms_on_ready: fields.sendsCarReady,
      }),
    },
    ...(isKitchen && { kitchen }),
    ...(id === "billing" && { timing: fields.timing }),
  };
}
