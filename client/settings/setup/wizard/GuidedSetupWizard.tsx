/*
 * Leads through the setup of a restaurant one step at a time, with a rail of buttons to jump to
 * any step. The restaurant record and the counts from `useSetupHealth` decide which steps are
 * done; `stepId` decides which panel is shown. The panels that edit settings share one draft from
 * `useSetupActions`, whose actions do the saving and can move the wizard on through `goTo`. Steps
 * under head office control are shown but cannot be edited.
 */
import { useEffect, useRef, useState } from "react";
import { Link } from "react-router";
import { type Restaurant, useApp } from "../../../core/session/app-context";
import { Icon } from "../../../core/ui/Icon";
import { HqPolicyBanner } from "../../../franchise";
import { menuRights } from "../../../menu";
import { withRestaurantParam } from "../../areas/entries";
import { cardStatusFor } from "../../kit/hq-policy";
import { OnboardingButton } from "../OnboardingButton";
import { useSetupHealth } from "../use-setup-health";
import { useSampleDish } from "./queries";
import { SetupMenuTaxTablesPanel } from "./SetupMenuTaxTablesPanel";
import { SetupPaymentsPanel } from "./SetupPaymentsPanel";
import { SetupPublishPanel } from "./SetupPublishPanel";
import { SetupQrPanel } from "./SetupQrPanel";
import { SetupRestaurantPanel } from "./SetupRestaurantPanel";
import { SetupServicePanel } from "./SetupServicePanel";
import { SetupStaffPanel } from "./SetupStaffPanel";
import { NextButton } from "./StepForm";
import { SETUP_WIZARD_STEPS, type SetupStepId, setupStepCompletion } from "./steps";
import { useSetupActions } from "./use-setup-actions";

/** The steps that a head office can keep to itself. */
const STEP_POLICIES: { [step in SetupStepId]?: string } = {
  service: "settings.service_workflow",
  taxes: "settings.tax",
  payments: "settings.payments",
};

type Props = { restaurant: Restaurant; restParam: string | null; onSaved: () => void };

/** A new restaurant, ready for its first guest in nine steps. Each saves at once, in any order. */
export function GuidedSetupWizard({ restaurant, restParam, onSaved }: Props) {
  const { restaurants } = useApp();
  const [stepId, setStepId] = useState<SetupStepId>("restaurant");
  const health = useSetupHealth(restaurant);
  const sampleDish = useSampleDish(restaurant.id);
  const { counts } = health;
  // Worked out from the record and the counts, not from the steps visited, so a step set up
  // elsewhere in the app shows as done here too.
  const done = setupStepCompletion(restaurant, counts);
  // Finishing asks only for the restaurant and menu steps; the others may still be open.
  const canComplete = done.restaurant && done.menu;
  // Every status but "live" locks, so a status added later would lock as well until it is handled
  // here.
  const isPolicyLocked = (key: string) => cardStatusFor(restaurant, restaurants, key) !== "live";
  const isPrintoutLocked = isPolicyLocked("receipt.branding");
  // `draft`, `set` and `isBusy` go to the panels as they are; what remains in `actions` are the
  // handlers passed to them one by one.
  const { draft, set, isBusy, ...actions } = useSetupActions({
    restaurant,
    counts,
    canComplete,
    isPrintoutLocked,
    goTo: setStepId,
    onSaved,
  });

  const index = SETUP_WIZARD_STEPS.findIndex(({ id }) => id === stepId);
  const step = SETUP_WIZARD_STEPS[index];
  // Undefined on the last step, which is why the button for going on is drawn only if there is a
  // next one.
  const next = SETUP_WIZARD_STEPS[index + 1];
  const headerRef = useRef<HTMLElement>(null);
  const railRef = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another step begins at its top.
  useEffect(() => {
    // `aria-current` marks the current button, so it also serves to find it here. The rail is
    // moved first and the header after it, so that the page comes to rest at its top.
    railRef.current
      ?.querySelector("[aria-current]")
      ?.scrollIntoView({ block: "nearest", inline: "center" });
    headerRef.current?.scrollIntoView();
  }, [stepId]);
  // Has to stay below the hooks: React needs the same hooks in the same order on each render. An
  // id that is not in the list gives index -1 and so no step.
  if (!step) return null;

  const policyKey = STEP_POLICIES[stepId];
  // The menu step follows the right to add specials, the others a policy key; a step with neither
  // is never locked. A lock disables the fieldset around the panel and hides its primary buttons,
  // so a separate button for the next step is then shown below it.
  const isLocked =
    stepId === "menu"
      ? !menuRights(restaurant, restaurants).canAddSpecials
      : policyKey !== undefined && isPolicyLocked(policyKey);
  const fields = { draft, set, isBusy };
  // Called as a plain function, not rendered as a component. It is created anew on each render, so
  // React would take it for a different component each time and remount the panel, losing its
  // focus and local state.
  const panel = () => {
    switch (stepId) {
      case "restaurant":
        return (
          <SetupRestaurantPanel
            {...fields}
            restParam={restParam}
            onSave={actions.saveProfileStep}
          />
        );
      case "service":
        return (
          <SetupServicePanel
            {...fields}
            isPrintoutLocked={isPrintoutLocked}
            onBack={() => setStepId("restaurant")}
            onSave={actions.publishServiceStep}
          />
        );
      // These three steps share one panel and differ in `step`. React keeps the panel mounted
      // while moving between them, so local state inside it outlasts the change of step.
      case "menu":
      case "taxes":
      case "tables":
        return (
          <SetupMenuTaxTablesPanel
            {...fields}
            step={stepId}
            counts={counts}
            currency={restaurant.currency}
            onAddDish={actions.quickAddDish}
            onSaveTax={actions.saveTaxStep}
            onAddTables={actions.addSetupTables}
            goTo={setStepId}
          />
        );
      // Takes no part in the draft: there is nothing to save here, and going on merely opens the
      // payments step.
      case "staff":
        return (
          <SetupStaffPanel
            restaurantName={restaurant.name}
            staffCount={counts.staff}
            restParam={restParam}
            onNext={() => setStepId("payments")}
          />
        );
      case "payments":
        return (
          <SetupPaymentsPanel {...fields} restParam={restParam} onSave={actions.savePaymentsStep} />
        );
      case "qr":
        return <SetupQrPanel {...fields} onSave={actions.saveQrStep} />;
      // The one panel that receives the whole checklist. Its totals come from the health items,
      // not from the wizard's steps, so the two can differ: a head office has fewer items but the
      // same steps.
      case "publish":
        return (
          <SetupPublishPanel
            restaurant={restaurant}
            sampleDish={sampleDish}
            items={health.items}
            readyCount={health.readyCount}
            totalCount={health.totalCount}
            canComplete={canComplete}
            isPublished={done.publish}
            isBusy={isBusy}
            onFinish={actions.completeSetup}
          />
        );
    }
  };

  return (
    <div data-testid="settings-setup-wizard" className="scroll-y h-full p-4 lg:p-6">
      <div className="mx-auto grid max-w-5xl gap-4">
        <header ref={headerRef} className="grid scroll-mt-6 gap-2">
          <div className="flex flex-wrap items-center justify-between gap-2">
            <Link
              className="btn btn-ghost btn-sm -ml-2"
              to={withRestaurantParam("/settings", restParam)}
            >
              <Icon name="arrow-left" size={18} /> Back to Settings Centre
            </Link>
            <span className="chip tone-primary">
              Step {step.num} of {SETUP_WIZARD_STEPS.length}
            </span>
          </div>
          <h1 className="font-extrabold text-2xl">Guided Venue Setup — {restaurant.name}</h1>
          <p className="text-muted max-md:hidden">
            Every step reads and writes real venue configuration — skip and return any time.
          </p>
        </header>
        <aside className="card flex flex-wrap items-center gap-3 p-3">
          <img
            src="/onboarding/welcome.webp"
            alt=""
            className="h-14 rounded-lg max-md:hidden"
            width={90}
            height={56}
          />
          <p className="min-w-0 flex-1 basis-64 text-sm">
            <strong className="block">
              ✨ Prefer the simple illustrated Onboarding Assistant?
            </strong>
            <span className="text-muted">
              Answer quick visual questions with live drawings and let Dizodad configure the basics
              automatically.
            </span>
          </p>
          <OnboardingButton restaurant={restaurant} />
        </aside>
        <nav ref={railRef} aria-label="Setup steps" className="kv-pill-rail kv-pill-rail-md-wrap">
          {SETUP_WIZARD_STEPS.map(({ id, num, title, icon }) => {
            // The current step keeps its own icon and the primary colour even when it is done; the
            // check mark and the success colour appear once another step is open.
            const isCurrent = id === stepId;
            return (
              <button
                key={id}
                type="button"
                aria-current={isCurrent ? "step" : undefined}
                className={`btn btn-sm ${isCurrent ? "btn-primary" : done[id] ? "tone-success" : ""}`}
                onClick={() => setStepId(id)}
              >
                <Icon name={done[id] && !isCurrent ? "check-circle" : icon} size={16} />
                {num}. {title}
              </button>
            );
          })}
        </nav>
        <section aria-labelledby="setup-step" className="card grid gap-4 p-4 sm:p-5">
          <header className="flex items-start gap-3">
            <span className="grid size-11 shrink-0 place-items-center rounded-xl tone-primary">
              <Icon name={step.icon} size={22} />
            </span>
            <div className="min-w-0 flex-1">
              <h2 id="setup-step" className="font-bold text-lg">
                Step {step.num}: {step.title}
              </h2>
              <p className="text-muted text-sm">
                {done[stepId] ? "Verified with live data" : "Needs configuration"}
              </p>
            </div>
            <span className={`chip ${done[stepId] ? "tone-success" : "tone-warning"}`}>
              {done[stepId] ? "Ready" : "Action needed"}
            </span>
          </header>
          {isLocked &&
            (policyKey ? (
              <HqPolicyBanner policyKey={policyKey} restaurant={restaurant} />
            ) : (
              <p className="rounded-2xl p-3 text-sm tone-info">
                Your head office decides what is on this menu.
              </p>
            ))}
          <fieldset
            disabled={isLocked}
            className={`min-w-0 ${isLocked ? "opacity-60 [&_.btn-primary]:hidden" : ""}`}
          >
            {panel()}
          </fieldset>
          {isLocked && next && (
            <div className="flex justify-end">
              <NextButton title={next.title} onClick={() => setStepId(next.id)} />
            </div>
          )}
        </section>
      </div>
    </div>
  );
}
