/*
 * Runs the state of the onboarding assistant: it loads earlier answers, moves between steps, saves
 * while the owner types and finally applies the setup. Each change goes to a ref, to the React
 * state and to a draft, and a timer or a step change then sends it to the server. Saves run in one
 * queue, and each reply is merged back into the answers, so that work done on another device shows
 * up here. Finishing first waits for that queue and then applies the merged answers. Two refs
 * steer the ending: one blocks saves started by edits while the setup is applied, the other notes
 * that the setup was completed elsewhere.
 */
import { useEffect, useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { AppMode } from "../core/backend/app-mode";
import { sectionOf } from "../core/plain-object";
import { useRecordsChanged } from "../core/records/changes";
import type { Restaurant } from "../core/session/app-context";
import { showToast } from "../core/toast";
import { loadOnboardingAnswers, type OnboardingAnswers } from "./answers";
import { problemOf } from "./changes";
import { clearOnboardingDraft, saveOnboardingDraft } from "./draft";
import { answersChanged, saveOnboardingProgress } from "./progress";
import type { VenueSnapshot } from "./queries";
import { applyOnboardingSetup } from "./setup";
import { HQ_SETUP_STEPS, OUTLET_SETUP_STEPS } from "./steps";

type Setup = {
  restaurant: Restaurant;
  appMode: AppMode;
  venue: VenueSnapshot;
  isTaxLocked: boolean;
  /**
   * Gets the path that was given to finish, after the navigation to it has already been made.
   */
  onCompleted: (path?: string) => void;
  /**
   * Called when the owner pauses, and also when a save's reply shows that the setup is already
   * completed and no finish is running here.
   */
  onPaused: () => void;
};

/**
 * Counted from the last change, as each change restarts the timer. Changes at 0, 200 and 400 ms
 * lead to one save at about 950 ms.
 */
const AUTOSAVE_MS = 550;

/** The answers and where their owner is in them, kept here and on the server while they are given. */
export function useAssistant(setup: Setup) {
  const { restaurant, appMode, venue, isTaxLocked, onCompleted, onPaused } = setup;
  const isHeadOffice = restaurant.account_type === "franchise_company";
  const steps = isHeadOffice ? HQ_SETUP_STEPS : OUTLET_SETUP_STEPS;
  // The initializer runs on the first render only, so a later refresh of the restaurant or venue
  // does not overwrite what is being typed.
  const [begun] = useState(() => {
    const stored = sectionOf(restaurant.settings, "onboarding");
    const isNew = stored.status === "pending";
    const loaded = loadOnboardingAnswers({
      restaurant,
      appMode,
      // An empty room of a new restaurant is no answer yet.
      existingMainTables: isNew && venue.mainTables === 0 ? undefined : venue.mainTables,
      activeStationCodes: venue.activeStations,
      maxStepIndex: steps.length - 1,
    });
    // A start time that is already stored is kept, so reopening the assistant does not reset it.
    // Stored answers count as known to the server only while the status is "in_progress";
    // otherwise the first save goes out without any.
    return {
      ...loaded,
      isNew,
      startedAt: String(stored.started_at ?? new Date().toISOString()),
      known: stored.status === "in_progress" ? sectionOf(stored.answers) : undefined,
    };
  });
  const [step, setStep] = useState(begun.step);
  const [answers, setAnswers] = useState(begun.answers);
  const [saveState, setSaveState] = useState<"saved" | "saving" | "idle">("saved");
  const [isApplying, setIsApplying] = useState(false);
  // Timers and queued saves run after the render that created them, when their own copy of the
  // state may be old. They read this ref instead, so it has to be updated together with the state.
  const latest = useRef({ step: begun.step, answers: begun.answers });
  // The answers as the server last returned them. They go along with the next save and are
  // replaced by each reply that carries stored answers.
  const known = useRef<Partial<OnboardingAnswers> | undefined>(begun.known);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** One save after the other: an older one that arrives late would win. */
  const saves = useRef<Promise<unknown>>(Promise.resolve());
  const isFinishedElsewhere = useRef(false);
  // A ref takes effect at once, so a second tap on finish is refused before React has rendered
  // again. isApplying tells the page the same thing.
  const isFinishing = useRef(false);
  const recordsChanged = useRecordsChanged();
  const navigate = useNavigate();

  // Drops a waiting autosave, since this save covers it, and adds itself to the end of the queue.
  // The returned promise settles when this save and those before it are through, which finish and
  // pause wait for.
  function saveNow() {
    clearTimeout(timer.current);
    setSaveState("saving");
    const { startedAt } = begun;
    saves.current = saves.current.then(async () => {
      // Read when the save's turn comes, not when it was asked for, so it includes what was typed
      // while earlier saves were running.
      const sent = latest.current;
      const progress = { restaurantId: restaurant.id, appMode, startedAt, ...sent };
      const { ok, stored } = await saveOnboardingProgress({ ...progress, known: known.current });
      setSaveState(ok ? "saved" : "idle");
      if (!stored) return;
      const { step, answers: typed } = latest.current;
      // Later spreads win: stored answers replace the local ones, except where the owner typed on
      // during the request. If venueName "Ca" was sent and "Cafe" is typed before the reply brings
      // "Ca", the difference between sent and typed puts "Cafe" back. The step stays the local
      // one.
      const answers = { ...typed, ...stored.answers, ...answersChanged(sent.answers, typed) };
      latest.current = { step, answers };
      setAnswers(answers);
      known.current = stored.answers;
      if (!stored.isCompleted) return;
      isFinishedElsewhere.current = true;
      clearOnboardingDraft(restaurant.id, appMode);
      // A running finish closes the assistant itself through onCompleted, so it must not be closed
      // here as well.
      if (!isFinishing.current) onPaused();
    });
    return saves.current;
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as the assistant opens
  useEffect(() => {
    if (begun.isNew) saveNow();
    // Stops a waiting autosave once the assistant is gone. Its change is already in the draft,
    // which is written without delay.
    return () => clearTimeout(timer.current);
  }, []);

  function change(next: Partial<OnboardingAnswers>) {
    // Builds on the ref rather than on the rendered answers, so two changes made before the next
    // render both survive.
    latest.current = { ...latest.current, answers: { ...latest.current.answers, ...next } };
    setAnswers(latest.current.answers);
    // What comes while the setup is applied would turn it back into a beginning.
    if (isFinishing.current) return;
    const updated_at = new Date().toISOString();
    saveOnboardingDraft(restaurant.id, appMode, { ...latest.current, updated_at });
    setSaveState("saving");
    clearTimeout(timer.current);
    timer.current = setTimeout(saveNow, AUTOSAVE_MS);
  }

  // Keeps the target within the list: with five steps, -1 becomes 0 and 9 becomes 4. The move is
  // saved at once instead of after the autosave delay, unless the setup is being applied.
  function jumpTo(target: number) {
    const next = Math.min(Math.max(target, 0), steps.length - 1);
    latest.current = { ...latest.current, step: next };
    setStep(next);
    if (!isFinishing.current) saveNow();
  }

  const current = steps[step] ?? steps[steps.length - 1];
  return {
    isHeadOffice,
    steps,
    step,
    stepId: current?.id ?? "finish",
    answers,
    change,
    saveState,
    isApplying,
    /** Without a look at what was typed on the step that is left. */
    jumpTo,
    // Checks the step being left, in both directions, so a problem there also holds back a move to
    // an earlier step.
    goTo(target: number) {
      const problem = problemOf(current?.id ?? "finish", answers, isTaxLocked);
      if (problem) showToast(problem, "err");
      else jumpTo(target);
    },
    async pause() {
      await saveNow();
      showToast("Progress saved — we will pick up right where you left off!");
      onPaused();
    },
    async finish(path?: string) {
      if (isFinishing.current) return;
      if (!answers.venueName.trim()) {
        showToast("Please enter your venue name on Step 1", "err");
        return jumpTo(0);
      }
      clearTimeout(timer.current);
      // Set before the first await, so edits and step changes made from here on start no saves of
      // their own.
      isFinishing.current = true;
      setIsApplying(true);
      // Brings what was answered on other devices.
      await saveNow();
      // A setup completed on another device is not applied a second time, but the steps after a
      // success still follow. Otherwise the answers come from the ref, because the save just
      // awaited may have merged in newer ones than this render holds.
      const applied = isFinishedElsewhere.current
        ? { ok: true as const }
        : await applyOnboardingSetup(restaurant, appMode, latest.current.answers);
      if (applied.ok) {
        // While the assistant still covers the page: the one below it now would lead elsewhere as soon as it shows.
        if (path) navigate(path);
        await recordsChanged("restaurants", "floor_plans", "kitchen_stations", "menu_items");
        showToast(`🎉 ${answers.venueName.trim()} is set up and ready!`);
        onCompleted(path);
      } else {
        // The assistant stays open with its answers, and the flags reset below let the owner try
        // again.
        showToast(`Could not finish setup: ${applied.error}`, "err");
      }
      isFinishing.current = false;
      setIsApplying(false);
    },
  };
}
export type Assistant = ReturnType<typeof useAssistant>;
