/*
 * Shows the steps of one service as an ordered grid of cards that can be dragged, moved by arrows,
 * switched on or off, or opened for editing. Nothing is changed here: each gesture is reported
 * upwards with the step's id, and the new order comes back through the steps prop. The list keeps
 * only the state of a running drag, while each card derives its texts and chips from the step and
 * from the fixed facts known for its id.
 */
import { useState } from "react";
import { Icon } from "../../../core/ui/Icon";
import {
  isInformationalStep,
  SERVICE_LABELS,
  type ServiceType,
  stepActor,
  stepName,
  WORKFLOW_ACTOR_LABELS,
  WORKFLOW_SCREEN_LABELS,
  type WorkflowStep,
  workflowStepInfo,
} from "../../../core/workflows/steps";
import { SettingSwitch } from "../../kit/SettingSwitch";

/**
 * Passed unchanged from the list to each card. Steps are named by id, so a callback stays right
 * when the order changes; the arrows send a delta of -1 or 1.
 */
type Actions = {
  onToggle: (id: string, enabled: boolean) => void;
  onMove: (id: string, delta: number) => void;
  onEdit: (id: string) => void;
};
type Props = Actions & {
  service: ServiceType;
  steps: readonly WorkflowStep[];
  /**
   * The place is an index into the full list, counting steps that are off, so it can differ from
   * the number printed on a card.
   */
  onDrop: (id: string, place: number) => void;
};

/** Steps are dragged with a mouse; fingers use the arrows. */
export function StepCards({ service, steps, onDrop, ...actions }: Props) {
  // Id of the step being dragged, or null when no drag began in this list.
  const [dragged, setDragged] = useState<string | null>(null);
  // Index of the card under the pointer, used only to draw the outline.
  const [target, setTarget] = useState<number | null>(null);
  // Runs on drop and again on drag end, which also covers a drag that was cancelled or released
  // outside the list. Running twice does no harm.
  const endDrag = () => {
    setDragged(null);
    setTarget(null);
  };
  // Keeps the same step objects, so indexOf below can find them by identity. With steps on, off,
  // on, the cards get the numbers 1, 0 and 2: a step that is off isn't found, and -1 + 1 gives 0.
  const active = steps.filter(({ enabled }) => enabled);

  return (
    <ol aria-label={`${SERVICE_LABELS[service]} steps`} className="grid gap-3 xl:grid-cols-2">
      {steps.map((step, place) => (
        <li
          key={step.id}
          draggable
          className={`grid min-w-0 rounded-2xl ${target === place && dragged !== step.id ? "outline-3 outline-brand-600 outline-offset-2" : ""}`}
          onDragStart={(event) => {
            // A locked card disables its buttons, which doesn't keep its steps from being dragged.
            if (event.currentTarget.closest("fieldset:disabled")) return event.preventDefault();
            setDragged(step.id);
            // Some browsers start a drag only if it carries data. The drop handler reads the id
            // from state, not from this text.
            event.dataTransfer.setData("text/plain", step.id);
            event.dataTransfer.effectAllowed = "move";
          }}
          onDragOver={(event) => {
            // Files or text dragged in from elsewhere leave the state null and are ignored. For
            // our own cards, preventing the default is what lets the browser deliver a drop here.
            if (!dragged) return;
            event.preventDefault();
            setTarget(place);
          }}
          onDragLeave={(event) => {
            // The event also fires when the pointer passes onto a child of the same card; without
            // this check the outline would flicker.
            if (event.currentTarget.contains(event.relatedTarget as Node | null)) return;
            // The next card may already have claimed the outline by now, so it is cleared only
            // while it still belongs to this card.
            setTarget((now) => (now === place ? null : now));
          }}
          onDrop={(event) => {
            event.preventDefault();
            endDrag();
            // The value of this render is still readable after endDrag, which only schedules the
            // reset. Dropping a card on itself reports nothing, so it doesn't touch the draft.
            if (dragged && dragged !== step.id) onDrop(dragged, place);
          }}
          onDragEnd={endDrag}
        >
          <StepCard
            step={step}
            number={active.indexOf(step) + 1}
            isFirst={place === 0}
            isLast={place === steps.length - 1}
            {...actions}
          />
        </li>
      ))}
    </ol>
  );
}

type CardProps = Actions & {
  step: WorkflowStep;
  /** Among the steps that are on; 0 while it is off. */
  number: number;
  isFirst: boolean;
  isLast: boolean;
};

/**
 * The arrows are disabled by position in the full list, so an enabled step can be moved past one
 * that is off. A required step gets no switch here.
 */
function StepCard({ step, number, isFirst, isLast, onToggle, onMove, onEdit }: CardProps) {
  const info = workflowStepInfo(step.id);
  const name = stepName(step);
  // Only a null or undefined text falls back to the default wording. An empty or blank one stays
  // empty after trimming and shows the step as hidden from the guest.
  const guestText = (step.guest_text ?? info.guestText).trim();
  return (
    <article
      className={`flex min-w-0 flex-col gap-3 rounded-2xl border-2 p-3 sm:p-4 ${step.enabled ? "border-line bg-surface" : "border-line-strong border-dashed bg-sunk"}`}
    >
      <header className="flex items-start gap-3">
        <span
          className={`grid size-11 shrink-0 place-items-center rounded-xl tone-${step.enabled ? info.tone : "neutral"}`}
        >
          <Icon name={info.icon} size={22} />
        </span>
        <div className="min-w-0 flex-1">
          <h4 className={`font-bold text-base ${step.enabled ? "" : "text-muted"}`}>
            {number > 0 && `${number}. `}
            {name}
          </h4>
          <p className="text-muted text-sm">{info.when}</p>
        </div>
        {!info.required && (
          <SettingSwitch
            label={`Enable ${name}`}
            checked={step.enabled}
            onChange={(enabled) => onToggle(step.id, enabled)}
          />
        )}
      </header>
      <StepFacts step={step} isOn={number > 0} />
      <p className="text-sm">
        {guestText ? (
          <>
            <span className="text-muted">Guest sees:</span> “{guestText}”
          </>
        ) : (
          <span className="text-muted">Hidden on guest QR progress tracker</span>
        )}
      </p>
      <footer className="mt-auto flex items-center gap-2">
        <span title="Drag card to reorder" className="cursor-grab text-muted pointer-coarse:hidden">
          <Icon name="grip" />
        </span>
        <button
          type="button"
          className="btn px-3"
          aria-label={`Move ${name} earlier`}
          title="Move earlier"
          disabled={isFirst}
          onClick={() => onMove(step.id, -1)}
        >
          <Icon name="arrow-left" size={18} />
        </button>
        <button
          type="button"
          className="btn px-3"
          aria-label={`Move ${name} later`}
          title="Move later"
          disabled={isLast}
          onClick={() => onMove(step.id, 1)}
        >
          <Icon name="arrow-right" size={18} />
        </button>
        <button type="button" className="btn ml-auto" onClick={() => onEdit(step.id)}>
          <Icon name="edit" size={16} /> Edit step
        </button>
      </footer>
    </article>
  );
}

function StepFacts({ step, isOn }: { step: WorkflowStep; isOn: boolean }) {
  const { required, effects } = workflowStepInfo(step.id);
  // The kitchen step has two limits, and a missing one shows as 8 or 15 minutes. Any other step
  // shows its single timer, and gets no chip when that is null, undefined or 0.
  const reminder =
    step.id === "kitchen"
      ? `Warn ${step.warn_minutes ?? 8}m · Late ${step.late_minutes ?? 15}m`
      : step.alert_timeout_minutes
        ? `${step.alert_timeout_minutes}m reminder`
        : null;
  return (
    <div className="flex flex-wrap gap-1.5">
      {!isOn && <span className="chip tone-neutral">Skipped (Off)</span>}
      <span className="chip tone-neutral">
        {required && <Icon name="lock" size={14} />} {required ? "Required" : "Optional"}
      </span>
      <span className="chip tone-neutral">
        <Icon name="person" size={14} /> {WORKFLOW_ACTOR_LABELS[stepActor(step)]}
      </span>
      {reminder && (
        <span className="chip tone-warning">
          <Icon name="clock" size={14} /> {reminder}
        </span>
      )}
      {isInformationalStep(step.id) ? (
        <span className="chip tone-neutral flex-initial whitespace-normal">
          Informational — reminder only, no screen changes
        </span>
      ) : (
        effects.map(({ screen }) => (
          <span key={screen} className="chip tone-info">
            {WORKFLOW_SCREEN_LABELS[screen]}
          </span>
        ))
      )}
    </div>
  );
}
