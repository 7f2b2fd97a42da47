/*
 * Edits the tip percentages offered at payment as one comma-separated text and previews them as
 * buttons on a sample bill. The setting holds a list of numbers while the draft holds text, so
 * `parseTipSuggestions` stands between them in three places: validation, the patch and the
 * preview. Saving goes through the bar that `useSection` supplies.
 */
import { Field } from "../../core/forms/Field";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { formatMoney } from "../../core/money";
import { DEFAULT_TIPS } from "../../core/payments/tips";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";
import { useSection } from "../kit/section";
import { parseTipSuggestions } from "./tip-suggestions";

/**
 * Used by the preview alone: 15 percent of it appears as 150 in the venue's currency.
 */
const SAMPLE_BILL = 1000;

export function TipsArea({ restaurant, onSaved }: AreaProps) {
  const saved = restaurant.settings.tip_suggestions;
  // The defaults apply only when no list is stored. A stored empty list is still an array and
  // stays empty, so a venue that cleared its suggestions does not get the defaults back.
  const stored: readonly number[] = Array.isArray(saved) ? saved : DEFAULT_TIPS;
  const { draft, set, errors, bar } = useSection({
    id: "tips",
    restaurant,
    stored: { tips: stored.join(", ") },
    // Relies on an empty array being truthy: a parsed list without entries is valid, and only a
    // missing result brings up the message.
    validate: ({ tips }) => ({
      tips: parseTipSuggestions(tips)
        ? ""
        : "Enter comma-separated percentages between 0 and 100 (e.g. 5, 10, 15)",
    }),
    // Parses the text again, because the patch needs numbers: "5, 10" is saved as 5 and 10, with
    // the summary "Tip suggestions: 5%, 10%".
    toPatch({ tips }) {
      const tip_suggestions = parseTipSuggestions(tips) ?? [];
      // An empty list joins to "", which selects the other summary below.
      const list = tip_suggestions.map((percent) => `${percent}%`).join(", ");
      return {
        settings: { tip_suggestions },
        summary: list ? `Tip suggestions: ${list}` : "Cleared tip suggestions",
      };
    },
    saved: "Saved tip suggestions",
    onSaved,
  });
  // Follows the draft as it is typed. While the text cannot be parsed, the stored list stays in
  // view, so the preview does not vanish halfway through an entry.
  const shown = parseTipSuggestions(draft.tips) ?? stored;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  return (
    <>
      <SettingCard
        id="tips"
        icon="cash"
        tone="success"
        title="Tip suggestions at payment"
        on={shown.length > 0}
        impact={{
          what: "Percentages that guests and cashiers can tap when the bill is settled.",
          whenOn: "They stand beside the choices of another amount and no tip.",
          whenOff: "An empty field leaves the ready-made percentages out.",
          affects: ["POS Payment Dialog", "Guest Table QR Payment"],
          preview: { label: "Open POS", to: "/pos" },
        }}
      >
        <Field
          label="Suggested tip percentages (%)"
          placeholder="e.g. 5, 10, 15"
          inputMode="decimal"
          value={draft.tips}
          onChange={(event) => set("tips", event.target.value)}
          error={errors.tips}
          hint="Separate percentages with commas, or leave empty if your venue does not prompt for tips."
        />
        <div className="grid gap-2 rounded-xl bg-sunk p-3">
          <p className="text-muted text-sm">
            Live checkout button preview on a {money(SAMPLE_BILL)} bill:
          </p>
          <div className="flex flex-wrap gap-2">
            {shown.length === 0 && <span>No preset tip buttons shown</span>}
            {shown.map((percent, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same percentage may stand there twice
              <span key={place} className="chip tone-success">
                +{percent}% ({money((SAMPLE_BILL * percent) / 100)})
              </span>
            ))}
          </div>
        </div>
      </SettingCard>
      <UnsavedChangesBar {...bar} />
    </>
  );
}
