/*
 * Combines an instant local search over the settings areas with an optional AI question about the
 * same text. Typing changes the text, which reruns the local search on render and drops any
 * earlier AI answer. Submitting sends the question along with the areas and the settings open to
 * proposals, and the answer can then replace the result list, add an explanation and bring up a
 * change to confirm. Without AI the local search goes on working by itself.
 */
import { useState } from "react";
import { Link } from "react-router";
import { type AiTaskOutput, runAiTask, useAiAvailability } from "../../ai";
import type { Restaurant } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import { submits } from "../../core/ui/submits";
import { findSettingsEntry, settingsEntryPath } from "../areas/entries";
import { searchSettingsIndex } from "../areas/search";
import type { SettingsSearchEntry } from "../areas/search-index";
import { OnboardingButton } from "../setup/OnboardingButton";
import { ProposedChange } from "./ProposedChange";
import { proposableSettings } from "./proposable-settings";

type Props = {
  /**
   * The venue whose settings are asked about and changed: it decides AI availability, the
   * proposable settings and the target of a confirmed change.
   */
  restaurant: Restaurant;
  /**
   * Serves both as the pool for the local search and as the list of areas described to the AI.
   */
  entries: readonly SettingsSearchEntry[];
  /**
   * Applied to the paths of the result rows, so the caller decides what each link carries along.
   */
  linkTo: (path: string) => string;
};

/** Words of somebody who would rather be asked. */
const WANTS_TO_BE_LED =
  /onboard|setup assistant|first.?time|beginner|restart setup|easy setup|wizard/i;

/** Finds an area by plain words while they are typed, and lets the AI explain and propose a change. */
export function FindSetting({ restaurant, entries, linkTo }: Props) {
  const [text, setText] = useState("");
  const [isAsking, setIsAsking] = useState(false);
  // Null means there is no answer to show: before the first question, after an edit, while a
  // request starts and after a failure.
  const [answer, setAnswer] = useState<AiTaskOutput<"settings_help"> | null>(null);
  const [error, setError] = useState("");
  // Three outcomes follow in the form: available shows the ask button, unavailable shows a link to
  // the AI setup page, and mode "off" shows neither.
  const ai = useAiAvailability(restaurant);
  // Input of spaces alone becomes an empty string, which disables the ask button and suppresses
  // the message about no matches.
  const wanted = text.trim();
  const proposable = proposableSettings(restaurant);
  // An id that resolves to no entry turns into an empty array, which flatMap removes, so an
  // unknown id in the answer never produces a broken row.
  const named = (answer?.areaIds ?? []).flatMap((id) => findSettingsEntry(id) ?? []);
  // Areas named by the AI win over the local search, and they are not cut to five. If the answer
  // names none, or none of its ids resolve, the first five local matches stay on screen.
  const found = named.length ? named : searchSettingsIndex(wanted, entries).slice(0, 5);
  const proposal = answer?.proposal;
  // The proposal carries just a key and a value, while the label, current value and patch builder
  // come from this lookup. A key outside the proposable list finds nothing, and then no change
  // card is rendered.
  const setting = proposable.find(({ key }) => key === proposal?.key);

  async function ask() {
    // The disabled button does not cover every route here: when AI is unavailable the form has no
    // submit button, yet Enter in its single field still submits it.
    if (!wanted || !ai.available) return;
    setIsAsking(true);
    setError("");
    // Clearing the old answer first returns the list to local matches while waiting and keeps a
    // failed request from sitting beside an outdated explanation.
    setAnswer(null);
    // Only id, title and summary of each area are sent. The ids matter most, since the answer
    // refers back to areas through them.
    const result = await runAiTask({
      restaurantId: restaurant.id,
      task: "settings_help",
      input: {
        question: wanted,
        areas: entries.map(({ id, title, summary }) => ({ id, title, summary })),
        proposable,
      },
    });
    // Reset before the outcome is examined, so the button comes back after a reported failure as
    // well as after a success.
    setIsAsking(false);
    if (result.ok) setAnswer(result.output);
    else setError(result.message);
  }

  // The onboarding offer depends on the typed words alone, not on the AI: "first time",
  // "first-time" and "firsttime" all match, in upper or lower case. It can appear together with
  // search results.
  return (
    <section aria-label="Settings help assistant" className="card grid gap-3 p-4">
      <div>
        <h2 className="kv-section-title">Find or adjust a setting</h2>
        <p className="text-muted text-sm">
          Search in plain language (for example: “kitchen late warning”, “waiter confirm QR orders”,
          or “auto print receipt”).
        </p>
      </div>
      <form className="flex flex-wrap gap-2" onSubmit={submits(ask)}>
        <input
          type="search"
          className="input min-w-0 flex-1 basis-60"
          aria-label="Ask or search settings"
          placeholder="What would you like to configure?"
          value={text}
          onChange={(event) => {
            // Each edit also discards the answer and the error. Areas named by an old answer take
            // precedence over the local search, so keeping them would hide the matches for the new
            // text.
            setText(event.target.value);
            setAnswer(null);
            setError("");
          }}
        />
        {ai.available ? (
          <button type="submit" className="btn btn-primary" disabled={isAsking || !wanted}>
            {isAsking ? "Checking…" : "Ask AI helper"}
          </button>
        ) : (
          ai.mode !== "off" && (
            <Link
              to="/settings/modules-integrations/ai"
              className="btn"
              title={ai.reason ?? "Configure AI assistant"}
            >
              <Icon name="ai" size={18} /> Set up AI helper
            </Link>
          )
        )}
      </form>
      {error && (
        <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
          {error}
        </p>
      )}
      {answer?.explanation && <p>{answer.explanation}</p>}
      {answer && proposal && setting && (
        <ProposedChange
          restaurantId={restaurant.id}
          setting={setting}
          proposal={proposal}
          onDone={() => setAnswer({ ...answer, proposal: null })}
        />
      )}
      {WANTS_TO_BE_LED.test(wanted) && (
        <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3">
          <p className="min-w-0 flex-1 basis-64 text-sm">
            <strong className="block">✨ Interactive Onboarding Assistant</strong>
            Re-run the illustrated Q&A setup assistant with your saved answers.
          </p>
          <OnboardingButton restaurant={restaurant} />
        </div>
      )}
      {found.length > 0 && (
        <ul className="kv-list">
          {found.map((entry) => (
            <li key={entry.id} className="kv-list-row">
              <Link
                to={linkTo(settingsEntryPath(entry))}
                className="focus-ring flex min-h-12 items-center gap-3 px-3 py-2"
              >
                <Icon name={entry.icon} className="shrink-0" />
                <span className="min-w-0">
                  <span className="block font-semibold">{entry.title}</span>
                  <span className="block truncate text-muted text-sm">{entry.summary}</span>
                </span>
              </Link>
            </li>
          ))}
        </ul>
      )}
      {wanted && found.length === 0 && !isAsking && (
        <p className="text-muted text-sm">No matching settings area found for “{wanted}”.</p>
      )}
    </section>
  );
}
