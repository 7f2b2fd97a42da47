import { isPlainObject } from "../../../core/plain-object";
import type { KitchenFlow } from "../../../core/session/settings-sections";
import { moveStepTo, setPaymentTiming } from "../../../core/workflows/editing";
import { paymentTiming } from "../../../core/workflows/journeys";
import type { WorkflowChange } from "../../../core/workflows/preview";
import {
  SERVICE_LABELS,
  SERVICE_TYPES,
  type ServiceType,
  type ServiceWorkflows,
  type WorkflowStep,
} from "../../../core/workflows/steps";

/** A field that is there without a value is taken off the step. */
export type StepPatch = { [Key in keyof WorkflowStep]?: WorkflowStep[Key] | undefined };

/** Steps that are off count as places, too. */
export function moveStepBy(
  workflows: ServiceWorkflows,
  service: ServiceType,
  id: string,
  delta: number,
): ServiceWorkflows {
  const steps = workflows[service];
  const from = steps.findIndex((step) => step.id === id);
  const step = steps[from];
  const other = steps[from + delta];
  if (!step || !other) return workflows;
  return {
    ...workflows,
    active_preset: "custom",
    [service]: steps.with(from, other).with(from + delta, step),
  };
}

/** The place counts in the list without the step. */
export const moveStepToIndex = (
  workflows: ServiceWorkflows,
  service: ServiceType,
  id: string,
  index: number,
) => moveStepTo(workflows, service, id, () => index);

export function patchStep(
  workflows: ServiceWorkflows,
  service: ServiceType,
  id: string,
  patch: StepPatch,
): ServiceWorkflows {
  const patched = (step: WorkflowStep) =>
    Object.fromEntries(
      Object.entries({ ...step, ...patch }).filter(([, value]) => value !== undefined),
    ) as WorkflowStep;
  const steps = workflows[service].map((step) => (step.id === id ? patched(step) : step));
  return { ...workflows, active_preset: "custom", [service]: steps };
}

/** One kitchen cooks for all services, and its "Served" button is the dine-in step of that name. */
export function patchKitchenStep(
  workflows: ServiceWorkflows,
  patch: Partial<KitchenFlow>,
): ServiceWorkflows {
  let next = workflows;
  for (const service of SERVICE_TYPES) next = patchStep(next, service, "kitchen", patch);
  const { show_served_step: enabled } = patch;
  return enabled === undefined ? next : patchStep(next, "dine_in", "serving", { enabled });
}

export function toggleStep(
  workflows: ServiceWorkflows,
  service: ServiceType,
  id: string,
  enabled: boolean,
): ServiceWorkflows {
  const next = patchStep(workflows, service, id, { enabled });
  return service === "dine_in" && id === "serving"
    ? patchKitchenStep(next, { show_served_step: enabled })
    : next;
}

/** What the form of one step changes: also what it shares with other steps. */
export type StepEdit = { step: StepPatch; kitchen?: KitchenFlow; timing?: string };

export function applyStepEdit(
  workflows: ServiceWorkflows,
  service: ServiceType,
  id: string,
  { step, kitchen, timing }: StepEdit,
): ServiceWorkflows {
  let next = patchStep(workflows, service, id, step);
  if (step.enabled !== undefined) next = toggleStep(next, service, id, step.enabled);
  if (kitchen) next = patchKitchenStep(next, kitchen);
  return timing && timing !== paymentTiming(next, service)
    ? setPaymentTiming(next, service, timing)
    : next;
}

/** The database keeps the fields of a step in an order of its own, so their order says nothing. */
export function workflowsEqual(one: ServiceWorkflows, other: ServiceWorkflows): boolean {
  return one === other || asText(one) === asText(other);
}

const asText = (workflows: ServiceWorkflows) =>
  JSON.stringify(workflows, (_, value) =>
    isPlainObject(value)
      ? Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1)))
      : value,
  );

/** What the version history says of a publish. */
export function publishSummary(
  note: string,
  changes: readonly WorkflowChange[],
  shown: ServiceType,
): string {
  const [first, second] = changes;
  if (note.trim()) return note.trim();
  if (!first) return `Updated ${SERVICE_LABELS[shown]} workflow`;
  return (second ? `${first.text} · ${second.text}` : first.text).slice(0, 140);
}
