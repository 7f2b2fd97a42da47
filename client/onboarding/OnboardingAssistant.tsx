/*
 * Asks the setup questions one at a time, between a header that pauses, a rail that jumps and a
 * footer that moves on or finishes. The venue snapshot has to be there before any question is
 * drawn, because the answers start from it. After that a single `useAssistant` result holds the
 * answers, the current step and the saving state, and it is handed to the step components as well
 * as to header, rail and footer. Moving goes through its `goTo`, whichever control was used, so
 * the parts can't disagree about the step.
 */
import { useEffect, useRef, useState } from "react";
import type { AppMode } from "../core/backend/app-mode";
import { type Restaurant, useApp } from "../core/session/app-context";
import { isOutlet, resolveHqPolicy } from "../core/session/hq-policy";
import { useCloseOnBack } from "../core/ui/back-button";
import { Icon } from "../core/ui/Icon";
import { LoadingPage } from "../core/ui/LoadingPage";
import { useVenueSnapshot, type VenueSnapshot } from "./queries";
import { FinishStep } from "./steps/FinishStep";
import { KitchenStep } from "./steps/KitchenStep";
import { MenuStep } from "./steps/MenuStep";
import { PaymentsStep } from "./steps/PaymentsStep";
import { StyleStep } from "./steps/StyleStep";
import { TablesStep } from "./steps/TablesStep";
import { type Assistant, useAssistant } from "./use-assistant";

type Props = {
  restaurant: Restaurant;
  appMode: AppMode;
  /** With the page to open next, if the owner chose one. */
  onCompleted: (path?: string) => void;
  onPaused: () => void;
};

/** A handful of plain questions that set a new restaurant up. */
export function OnboardingAssistant(props: Props) {
  // `Questions` is a component of its own because hooks can't be called conditionally:
  // `useAssistant` first runs when the venue is known, and never has to deal with an undefined
  // one.
  const { data: venue } = useVenueSnapshot(props.restaurant.id);
  return venue ? <Questions {...props} venue={venue} /> : <LoadingPage />;
}

function Questions({ venue, ...props }: Props & { venue: VenueSnapshot }) {
  const { restaurant } = props;
  const { restaurants } = useApp();
  const isBound = isOutlet(restaurant);
  // Only an outlet can be locked, and both states count: a tax that may be read but not changed,
  // and one that isn't available. The flag also reaches `problemOf`, which then skips the check
  // for 0 to 100, so nobody is held up by a rate they can't edit.
  const isTaxLocked =
    isBound &&
    ["readonly", "unavailable"].includes(
      resolveHqPolicy(restaurant, restaurants, "settings.tax").state,
    );
  // Only an explicit `false` locks the menu. An outlet without policies, or without this one, may
  // edit it.
  const isMenuLocked = isBound && restaurant.franchise_policies?.can_modify_menu === false;
  const assistant = useAssistant({ ...props, venue, isTaxLocked });
  const { stepId, step, goTo } = assistant;
  // Counts the presses of the device's Back and is part of the key of `DeviceBack`. With the step
  // alone, a press that leaves the step unchanged would also leave the key unchanged. From "2 0" a
  // press leads to "1 1", or to "2 1" if the step stays, and either one mounts a fresh
  // `DeviceBack`.
  const [timesBack, setTimesBack] = useState(0);
  // The box that scrolls is this inner one, not the window, so going to the top has to address it
  // directly.
  const top = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next question begins at its top
  useEffect(() => void top.current?.scrollTo(0, 0), [step]);

  return (
    <section
      aria-label="Interactive Onboarding Assistant"
      className="kv-viewport-locked flex h-full min-h-0 flex-col"
    >
      <div ref={top} className="scroll-y min-h-0 flex-1 p-3 lg:p-6">
        <div className="mx-auto grid max-w-6xl grid-cols-1 gap-4">
          <Header assistant={assistant} restaurant={restaurant} />
          <StepRail assistant={assistant} />
          {stepId === "style" && <StyleStep {...{ assistant, restaurant }} />}
          {stepId === "tables" && <TablesStep assistant={assistant} />}
          {stepId === "kitchen" && <KitchenStep assistant={assistant} />}
          {stepId === "payments" && <PaymentsStep {...{ assistant, restaurant, isTaxLocked }} />}
          {stepId === "menu" && <MenuStep {...{ assistant, restaurant, venue, isMenuLocked }} />}
          {stepId === "finish" && <FinishStep {...{ assistant, restaurant, venue, isTaxLocked }} />}
        </div>
      </div>
      <Footer assistant={assistant} />
      {step > 0 && (
        <DeviceBack
          key={`${step} ${timesBack}`}
          onBack={() => {
            // React applies both updates in one render, so the new key and the new step arrive
            // together.
            setTimesBack(timesBack + 1);
            goTo(step - 1);
          }}
        />
      )}
    </section>
  );
}

/** The device's Back leads to the question before, as the button does. */
function DeviceBack({ onBack }: { onBack: () => void }) {
  // The hook gets a constant `true` because mounting is the switch: the first step doesn't render
  // this component, and there Back keeps its ordinary meaning.
  useCloseOnBack(true, onBack);
  return null;
}

function Header({ assistant, restaurant }: { assistant: Assistant; restaurant: Restaurant }) {
  // The title follows the name while it is being typed and falls back to the saved one when the
  // field is blank. Pausing is disabled while the answers are being applied.
  const { answers, steps, saveState, pause, isApplying } = assistant;
  return (
    <header className="flex items-start gap-3 sm:items-center">
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap gap-2">
          <span className="chip tone-primary max-sm:hidden">
            <Icon name="sparkles" size={14} /> Easy Setup Assistant
          </span>
          <output
            className="chip"
            title="If you log out or your session expires, your answers are stored and will resume right here."
          >
            {saveState === "saving" ? "Saving progress…" : "✓ Progress auto-saved"}
          </output>
        </p>
        <h1 className="mt-1 font-extrabold text-lg [overflow-wrap:anywhere] sm:text-2xl">
          Let's set up {answers.venueName.trim() || restaurant.name}
        </h1>
        <p className="text-muted max-sm:hidden">
          Answer {steps.length} quick visual questions — we'll configure all the complicated
          settings automatically.
        </p>
      </div>
      <button
        type="button"
        className="btn btn-sm"
        aria-label="Save & pause for now"
        disabled={isApplying}
        onClick={pause}
      >
        <Icon name="clock" size={16} />
        <span className="sm:hidden">Pause</span>
        <span className="max-sm:hidden">Save & pause for now</span>
      </button>
    </header>
  );
}

function StepRail({ assistant }: { assistant: Assistant }) {
  // Later steps can be clicked too, and nothing is checked here; the buttons only report the
  // wanted index to `goTo`.
  const { steps, step, goTo, isApplying } = assistant;
  const rail = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a phone shows three of the steps
  useEffect(() => {
    // Finds the current button by its attribute. The others must get `undefined`, which makes
    // React leave the attribute out; with "false" they would match this selector as well, and the
    // first step would be found each time.
    const current = rail.current?.querySelector("[aria-current]");
    // "nearest" keeps the page from moving vertically when the rail is already in view, while
    // "center" shows a neighbour on both sides.
    current?.scrollIntoView({ block: "nearest", inline: "center" });
  }, [step]);
  return (
    <nav ref={rail} aria-label="Onboarding steps" className="kv-pill-rail">
      {steps.map(({ id, title, short, icon }, index) => {
        // The colour goes by position, not by whether a question was answered: at index 2 the
        // steps 0 and 1 are green, and whoever jumps to the end sees all the earlier ones green.
        const colour =
          index === step ? "btn-primary" : index < step ? "tone-success" : "btn-secondary";
        return (
          <button
            key={id}
            type="button"
            aria-current={index === step ? "step" : undefined}
            className={`btn btn-sm ${colour}`}
            disabled={isApplying}
            onClick={() => goTo(index)}
          >
            <Icon name={index < step ? "check-circle" : icon} size={16} />
            <span className="lg:hidden">{short}</span>
            <span className="max-lg:hidden">{title}</span>
          </button>
        );
      })}
    </nav>
  );
}

function Footer({ assistant }: { assistant: Assistant }) {
  const { steps, step, goTo, finish, isApplying } = assistant;
  // Taken from the list rather than a fixed number, so it holds for a shorter set of questions
  // too: with six steps the last index is 5, with four it is 3.
  const isLast = step === steps.length - 1;
  // Continue and Finish have keys of their own, so React replaces the button instead of turning
  // the focused Continue into Finish.
  return (
    <footer className="kv-action-bar border-line border-t bg-surface px-3 py-2 lg:px-6">
      <div className="mx-auto flex max-w-6xl items-center justify-between gap-3">
        <button
          type="button"
          className="btn"
          disabled={step === 0 || isApplying}
          onClick={() => goTo(step - 1)}
        >
          <Icon name="arrow-left" size={18} /> Back
        </button>
        <span className="text-muted text-sm">
          Step {step + 1} of {steps.length}
        </span>
        {isLast ? (
          <button
            key="finish"
            type="button"
            className="btn btn-success"
            disabled={isApplying}
            onClick={() => finish()}
          >
            {isApplying ? "Finishing…" : "Finish Setup"}
          </button>
        ) : (
          <button
            key="next"
            type="button"
            className="btn btn-primary"
            onClick={() => goTo(step + 1)}
          >
            Continue <Icon name="chevron-right" size={18} />
          </button>
        )}
      </div>
    </footer>
  );
}
