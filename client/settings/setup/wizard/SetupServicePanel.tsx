/*
 * Lets the owner pick a service model from preset cards and a format for the counter printout.
 * Both choices go into the shared draft, and publishing is left to `onSave`. The cards come from
 * `WORKFLOW_PRESETS` and the formats from `PRINTOUTS`, so new choices are added there and not
 * here.
 */
import { SelectField } from "../../../core/forms/Field";
import { Icon } from "../../../core/ui/Icon";
import { WORKFLOW_PRESETS } from "../../../core/workflows/editing";
import { PRINTOUTS, type StepProps } from "./draft";
import { SaveButton, StepForm } from "./StepForm";

/**
 * `isPrintoutLocked` disables the printout select but not the cards; `publishServiceStep` leaves
 * the printout out of its save under the same condition.
 */
type Props = StepProps & { isPrintoutLocked: boolean; onBack: () => void; onSave: () => void };

export function SetupServicePanel(props: Props) {
  const { draft, set, isBusy, isPrintoutLocked, onBack, onSave } = props;
  return (
    <StepForm
      onSubmit={onSave}
      buttons={
        <>
          <button type="button" className="btn sm:mr-auto" onClick={onBack}>
            Back
          </button>
          <SaveButton isBusy={isBusy} busyText="Publishing…">
            Publish Service Model & Continue
          </SaveButton>
        </>
      }
    >
      <div className="grid gap-3 md:grid-cols-3">
        {WORKFLOW_PRESETS.map(({ id, label, icon, detail }) => {
          // A card is chosen when its id equals the draft's preset, so at most one lights up as
          // long as the ids differ. `aria-pressed` tells screen readers what the border and icon
          // show.
          const isChosen = id === draft.preset;
          return (
            <button
              key={id}
              type="button"
              aria-pressed={isChosen}
              className={`focus-ring flex items-start gap-3 rounded-2xl border-2 p-4 text-left ${isChosen ? "border-brand bg-brand-soft" : "border-line bg-surface hover:bg-sunk"}`}
              onClick={() => set({ preset: id })}
            >
              <Icon name={isChosen ? "check-circle" : icon} className="mt-0.5 shrink-0" />
              <span>
                <strong className="block">{label}</strong>
                <span className="text-muted text-sm">{detail}</span>
              </span>
            </button>
          );
        })}
      </div>
      <SelectField
        label="Counter printout format"
        className="max-w-xl"
        disabled={isPrintoutLocked}
        value={draft.printout}
        onChange={(event) => set({ printout: event.target.value })}
        options={PRINTOUTS}
      />
    </StepForm>
  );
}
