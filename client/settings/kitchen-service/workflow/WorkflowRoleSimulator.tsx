/*
 * Simulates a sample order for one service and lets the user step through the result. Each render
 * computes the entries anew from the given workflows, so draft edits show at once. An index picks
 * the current entry, which supplies the heading, the transition text and one preview for each
 * role, while a separate filter narrows the roles shown. Both choices are local and change nothing
 * in the workflows.
 */
import { useState } from "react";
import { Icon } from "../../../core/ui/Icon";
import { Tabs } from "../../../core/ui/Tabs";
import { simulateSampleOrder } from "../../../core/workflows/preview";
import {
  SERVICE_LABELS,
  type ServiceType,
  type ServiceWorkflows,
  WORKFLOW_ACTOR_LABELS,
} from "../../../core/workflows/steps";

/**
 * Each role is also the key under which an entry holds its preview text, so a role added here
 * needs a matching preview. The order sets the order of the panels.
 */
const VIEWS = [
  { role: "guest", label: "Guest", icon: "guests" },
  { role: "waiter", label: "Waiter", icon: "tables" },
  { role: "kitchen", label: "Kitchen", icon: "kitchen" },
  { role: "cashier", label: "Cashier", icon: "payments" },
  { role: "valet", label: "Valet Parking", icon: "valet" },
] as const;
/**
 * "all" exists only as a filter. It is no key of the previews, which is why the panels are built
 * from VIEWS and not from this list.
 */
const FILTERS = [{ role: "all", label: "All roles", icon: "person" }, ...VIEWS] as const;

type Props = { workflows: ServiceWorkflows; service: ServiceType };

/** Walks a sample order through the draft, and shows what each person sees at each step. */
export function WorkflowRoleSimulator({ workflows, service }: Props) {
  // A position, not a step id: after a reorder or a change of service it points at whichever entry
  // now stands there.
  const [selected, select] = useState(0);
  const [filter, setFilter] = useState<(typeof FILTERS)[number]["role"]>("all");
  const entries = simulateSampleOrder(workflows, service);
  // Stays at 0 for an empty list, so the index never becomes negative.
  const last = Math.max(0, entries.length - 1);
  // Keeps the index inside a list that may have become shorter. With 6 selected and only 4 entries
  // left, last is 3 and the view moves to 3.
  const at = Math.min(selected, last);
  // Setting state while rendering makes React render again at once. It can't loop, because the
  // stored index then equals the clamped one. Without it, the old index would come back into force
  // when the list grows again.
  if (selected !== at) select(at);
  const entry = entries[at];
  // Reached when the simulation gives no entries, in which case the whole section disappears. The
  // hooks stand above this return, as React needs them to run in the same order each time.
  if (!entry) return null;
  const { step, transition, previews } = entry;
  // Keeps all five roles for "all", otherwise the single one chosen.
  const views = VIEWS.filter(({ role }) => filter === "all" || filter === role);

  return (
    <section
      aria-labelledby="simulator-title"
      className="grid min-w-0 gap-4 rounded-2xl border border-line p-3 sm:p-4"
    >
      <header className="flex items-start gap-3">
        <Icon name="play" className="mt-0.5 text-brand-text" />
        <div className="min-w-0">
          <h4 id="simulator-title" className="font-bold">
            Sample-order simulator · {SERVICE_LABELS[service]}
          </h4>
          <p className="text-muted text-sm">
            Walk a sample order from start to finish and see what each person sees on their screen.
          </p>
        </div>
      </header>
      <Tabs
        label="Preview by role"
        isSmall
        tabs={FILTERS.map(({ role, ...tab }) => ({ ...tab, id: role }))}
        value={filter}
        onChange={setFilter}
      />
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
      <div role="group" aria-label="Simulation steps" className="flex flex-wrap gap-2">
        {entries.map(({ step: { key, name, number, tone } }, index) => (
          <button
            key={key}
            type="button"
            aria-current={index === at ? "step" : undefined}
            className={`btn btn-sm ${index === at ? `tone-${tone} ring-2 ring-current` : ""}`}
            onClick={() => select(index)}
          >
            {number}. {name}
          </button>
        ))}
      </div>
      <div className={`grid gap-3 rounded-2xl p-3 tone-${step.tone}`}>
        <div className="flex flex-wrap items-center gap-2">
          <Icon name={step.icon} size={22} />
          <p className="font-bold">
            {step.number}. {step.name}
          </p>
          <span className="chip">
            <Icon name="person" size={14} /> {WORKFLOW_ACTOR_LABELS[step.actor]}
          </span>
          <span className="ml-auto flex gap-2">
            <button
              type="button"
              className="btn btn-sm"
              aria-label="Previous simulation step"
              disabled={at === 0}
              onClick={() => select(at - 1)}
            >
              <Icon name="arrow-left" size={16} /> Previous
            </button>
            <button
              type="button"
              className="btn btn-sm"
              aria-label="Next simulation step"
              disabled={at === last}
              onClick={() => select(at + 1)}
            >
              Next <Icon name="arrow-right" size={16} />
            </button>
          </span>
        </div>
        <p aria-live="polite" className="text-sm">
          {transition}
        </p>
      </div>
      <ul className={`grid gap-2 ${filter === "all" ? "sm:grid-cols-2 2xl:grid-cols-5" : ""}`}>
        {views.map(({ role, label, icon }) => {
          // A blank preview counts as no change: the panel is muted, loses its "Sees update" chip
          // and shows the fallback sentence.
          const preview = previews[role].trim();
          return (
            <li
              key={role}
              className={`grid content-start gap-2 rounded-xl border p-3 text-sm ${preview ? "border-brand-600" : "border-line text-muted"}`}
            >
              <p className="flex flex-wrap items-center gap-2 font-semibold">
                <Icon name={icon} size={18} /> {label}
                {preview && <span className="chip tone-primary">Sees update</span>}
              </p>
              <p>{preview || "No screen change during this step."}</p>
            </li>
          );
        })}
      </ul>
    </section>
  );
}
