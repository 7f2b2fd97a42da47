/*
 * Edits the journeys of all services in one local draft and publishes them together. The published
 * workflows feed the draft hook; cards, presets, repairs and the step form all send their edits
 * through its change function, and everything on the page is derived again from the resulting
 * draft. Publishing sends the draft with the published state it was based on, then settles it and
 * refreshes the settings. The selected service decides which journey is shown and edited, while
 * checks, changes and publishing cover the whole draft.
 */
import { useState } from "react";
import { useBeforeUnloadGuard } from "../../../core/forms/draft";
import type { Restaurant } from "../../../core/session/app-context";
import { showToast } from "../../../core/toast";
import { Icon } from "../../../core/ui/Icon";
import { Tabs } from "../../../core/ui/Tabs";
import {
  setPaymentTiming,
  validateWorkflows,
  WORKFLOW_PRESETS,
} from "../../../core/workflows/editing";
import { enabledSteps, paymentTiming, useServiceWorkflows } from "../../../core/workflows/journeys";
import { describeWorkflowChanges } from "../../../core/workflows/preview";
import {
  SERVICE_LABELS,
  SERVICE_TYPES,
  type ServiceType,
  type ServiceWorkflows,
  stepName,
  workflowStepInfo,
} from "../../../core/workflows/steps";
import { useInvalidateSettings } from "../../kit/section-save";
import {
  applyStepEdit,
  moveStepBy,
  moveStepToIndex,
  publishSummary,
  toggleStep,
} from "./draft-changes";
import { PaymentTimings } from "./PaymentTimings";
import { PresetDialog } from "./PresetDialog";
import { PublishBar } from "./PublishBar";
import { publishServiceWorkflow, useWorkflowVersions } from "./queries";
import { SafetyChecks } from "./SafetyChecks";
import { ScreenChanges } from "./ScreenChanges";
import { StepCards } from "./StepCards";
import { useWorkflowDraft } from "./use-workflow-draft";
import { WorkflowRoleSimulator } from "./WorkflowRoleSimulator";
import { WorkflowStageForm } from "./WorkflowStageForm";
import { WorkflowVersionHistory } from "./WorkflowVersionHistory";

/**
 * One icon for each service; the tabs look it up by service type, so a new type needs an entry
 * here.
 */
const SERVICE_ICONS = { dine_in: "tables", takeaway: "market", delivery: "map" } as const;

type Props = { restaurant: Pick<Restaurant, "id" | "settings" | "timezone"> };

/** The three journeys of a restaurant. Nothing reaches the other screens before it is published. */
export function WorkflowEditor({ restaurant }: Props) {
  // The baseline for the draft: changes are described against it, and it is sent along when
  // publishing.
  const published = useServiceWorkflows(restaurant);
  const { draft, isDirty, change, settle, discard } = useWorkflowDraft(published);
  // The first row is taken as the newest version. It stays undefined while the history is loading
  // or empty, and the labels then leave the number out.
  const newest = useWorkflowVersions(restaurant.id).data?.[0]?.version_number;
  const invalidate = useInvalidateSettings();
  const [service, setService] = useState<ServiceType>("dine_in");
  // Only the id is kept, so the open form receives the step as it stands in the current draft
  // instead of an old copy.
  const [editedId, edit] = useState<string | null>(null);
  // The preset being previewed. Clicking a preset button only opens the dialog; the draft changes
  // when the dialog applies it.
  const [preset, previewPreset] = useState<(typeof WORKFLOW_PRESETS)[number] | null>(null);
  const [showsHistory, showHistory] = useState(false);
  const [showsSimulator, showSimulator] = useState(true);
  const [note, setNote] = useState("");
  const [isPublishing, setIsPublishing] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // The version number returned by the last publish from this page, null before that or when the
  // answer had none. It is separate from the newest number read from the history.
  const [lastVersion, setLastVersion] = useState<number | null>(null);
  // Takes effect only while there are unpublished edits, so leaving an unchanged page isn't held
  // up.
  useBeforeUnloadGuard(isDirty);

  // Checked on each render against the whole draft, so a problem in Delivery is also listed while
  // Dine-in is selected.
  const issues = validateWorkflows(draft);
  // Issues of any other severity are shown but don't block publishing.
  const isBlocking = issues.some(({ severity }) => severity === "error");
  // Can be empty although the draft is dirty, for instance after a step was only renamed. The
  // section below then shows a sentence in place of the list.
  const changes = isDirty ? describeWorkflowChanges(published, draft) : [];
  // Searched only in the selected service. With no id, or an id that this journey lacks, the
  // result is undefined and the form isn't rendered.
  const edited = draft[service].find(({ id }) => id === editedId);

  // Sends the draft as it was when the button was pressed. On an error it stops before settling,
  // so the draft and the note survive and can be sent again.
  async function publish() {
    setIsPublishing(true);
    setError(null);
    // Built before the request and before the note is cleared, since it draws on the note, the
    // described changes and the selected service.
    const summary = publishSummary(note, changes, service);
    const answer = await publishServiceWorkflow({ restaurant, draft, shown: published, summary });
    setIsPublishing(false);
    if (answer.error) return setError(answer.error.message);
    // Must come after the error check: it tells the draft hook that this content is now the
    // published one.
    settle(draft);
    setNote("");
    setLastVersion(answer.versionNumber ?? null);
    showToast(
      answer.versionNumber ? `Workflow published (v${answer.versionNumber})` : "Workflow published",
    );
    // Asks for fresh settings only once publishing has succeeded, so that the published workflows
    // catch up with the settled draft.
    invalidate();
  }

  return (
    <>
      <section className="grid gap-3">
        <div className="flex flex-wrap items-center gap-2">
          <h4 className="font-bold text-lg">Service journey & workflow</h4>
          {isDirty ? (
            <span className="chip tone-warning">
              <Icon name="edit" size={14} /> Unsaved draft
            </span>
          ) : (
            <span className="chip tone-success">
              <Icon name="check" size={14} /> Published{newest && ` · v${newest}`}
            </span>
          )}
          <span className="chip tone-neutral">Preset: {draft.active_preset.replace("_", " ")}</span>
        </div>
        <p className="text-muted text-sm">
          Decide the steps from arrival to payment for Dine-in, Takeaway and Delivery. Changes stay
          in a safe draft until you publish.
        </p>
        <div className="flex flex-wrap gap-2">
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => showSimulator(!showsSimulator)}
          >
            <Icon name="play" size={16} /> {showsSimulator ? "Hide simulator" : "Simulate order"}
          </button>
          <button type="button" className="btn btn-sm" onClick={() => showHistory(true)}>
            <Icon name="history" size={16} /> History & rollback{newest && ` (v${newest})`}
          </button>
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <span className="font-semibold text-sm">Start from a preset:</span>
          {WORKFLOW_PRESETS.map((row) => (
            <button
              key={row.id}
              type="button"
              className={`btn btn-sm ${row.id === draft.active_preset ? "btn-primary" : ""}`}
              onClick={() => previewPreset(row)}
            >
              <Icon name={row.icon} size={16} /> {row.label}
            </button>
          ))}
        </div>
      </section>
      <SafetyChecks issues={issues} isBlocking={isBlocking} onRepair={change} />
      <ServiceTabs draft={draft} selected={service} onSelect={setService} />
      <section aria-label={`${SERVICE_LABELS[service]} payment timing`} className="grid gap-2">
        <h4 className="font-bold">When do {SERVICE_LABELS[service].toLowerCase()} guests pay?</h4>
        <p className="text-muted text-sm">
          Moves the "Bill is paid" step automatically for {SERVICE_LABELS[service]} without changing
          your other service types.
        </p>
        <PaymentTimings
          service={service}
          value={paymentTiming(draft, service)}
          onChoose={(timing) => change((now) => setPaymentTiming(now, service, timing))}
        />
      </section>
      <JourneyStrip draft={draft} service={service} />
      <StepCards
        service={service}
        steps={draft[service]}
        onToggle={(id, on) => change((now) => toggleStep(now, service, id, on))}
        onMove={(id, delta) => change((now) => moveStepBy(now, service, id, delta))}
        onDrop={(id, place) => change((now) => moveStepToIndex(now, service, id, place))}
        onEdit={edit}
      />
      {showsSimulator && <WorkflowRoleSimulator workflows={draft} service={service} />}
      {isDirty && (
        <section className="grid gap-3 rounded-2xl bg-sunk p-3 sm:p-4">
          <h4 className="font-bold">What will change when you publish</h4>
          {changes.length > 0 ? (
            <ScreenChanges changes={changes} />
          ) : (
            <p className="text-sm">
              Step names, reminders, guest wording or informational step order changed — operational
              buttons on POS and KDS stay the same.
            </p>
          )}
        </section>
      )}
      <PublishBar
        isDirty={isDirty}
        isBlocking={isBlocking}
        isPublishing={isPublishing}
        error={error}
        changeCount={changes.length}
        version={lastVersion}
        note={note}
        onNote={setNote}
        onDiscard={() => {
          // An error or a note belongs to the edits being dropped, so both go with them. The last
          // published version stays.
          discard();
          setError(null);
          setNote("");
        }}
        onPublish={publish}
      />
      {preset && (
        <PresetDialog
          preset={preset}
          draft={draft}
          onApply={change}
          onClose={() => previewPreset(null)}
        />
      )}
      {edited && (
        <WorkflowStageForm
          draft={draft}
          service={service}
          step={edited}
          onClose={() => edit(null)}
          onApply={(stepEdit) => {
            // Applied to the latest draft through an updater, under the service and id the form
            // was opened for. Clearing the id afterwards closes the form.
            change((now) => applyStepEdit(now, service, edited.id, stepEdit));
            edit(null);
          }}
        />
      )}
      <WorkflowVersionHistory
        open={showsHistory}
        restaurant={restaurant}
        onClose={() => showHistory(false)}
        onRestored={() => {
          // A restored version replaces what the draft was based on, so local edits are dropped.
          // The last version is cleared because it names the earlier publish, not the restored
          // state.
          discard();
          setLastVersion(null);
        }}
      />
    </>
  );
}

type TabsProps = {
  draft: ServiceWorkflows;
  selected: ServiceType;
  onSelect: (service: ServiceType) => void;
};

/**
 * The badges count only enabled steps and read the draft, so they follow each switch before
 * anything is published. A journey of six steps with one off shows "5 steps".
 */
function ServiceTabs({ draft, selected, onSelect }: TabsProps) {
  return (
    <Tabs
      label="Service type"
      tabs={SERVICE_TYPES.map((service) => ({
        id: service,
        icon: SERVICE_ICONS[service],
        label: SERVICE_LABELS[service],
        badge: `${enabledSteps(draft, service).length} steps`,
      }))}
      value={selected}
      onChange={onSelect}
    />
  );
}

/**
 * Numbers only the enabled steps, in draft order, which gives the same numbers as the cards: with
 * the second of three steps off, the strip shows 1 and 2, and the third card also carries 2.
 */
function JourneyStrip({ draft, service }: { draft: ServiceWorkflows; service: ServiceType }) {
  return (
    <ol aria-label="Active guest journey summary" className="flex flex-wrap items-center gap-1.5">
      {enabledSteps(draft, service).map((step, index) => (
        <li key={step.id} className="flex items-center gap-1.5">
          {index > 0 && <Icon name="chevron-right" size={14} className="text-muted" />}
          <span className={`chip tone-${workflowStepInfo(step.id).tone}`}>
            {index + 1}. {stepName(step)}
          </span>
        </li>
      ))}
    </ol>
  );
}
