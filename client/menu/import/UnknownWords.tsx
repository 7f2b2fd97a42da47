/*
 * Asks what the unknown allergen words in a draft mean, with one choice per word for all the
 * dishes that have it. unknownWords collects the words with their counts, and each answer goes up
 * through onMeaning. The rows themselves aren't changed here.
 */
import { ALLERGENS, type AllergenId, isAllergen, openAllergens } from "../../core/allergens";
import { counted } from "../../core/counted";
import { type MenuImportRow, unknownWords, type WordMeanings } from "./draft";

type Props = {
  /** As the file has them: a word that was explained can still be changed. */
  rows: readonly MenuImportRow[];
  /**
   * An id is an answer, null means "Not an allergen", and a missing word is still open. The list
   * has to ask has() first, because get() followed by ?? would show an open word as "none".
   */
  meanings: WordMeanings;
  /**
   * The choice "Guests ask us" sends undefined, which withdraws an earlier answer.
   */
  onMeaning: (word: string, meaning: AllergenId | null | undefined) => void;
};

/** What the file says in the place for allergens and nobody understands, each word once. */
export function UnknownWords({ rows, meanings, onMeaning }: Props) {
  const words = unknownWords(rows);
  if (words.length === 0) return null;
  return (
    <section aria-label="Unknown allergens" className="tone-warning grid gap-3 rounded-xl p-3">
      <p className="text-sm">
        <strong>Which allergens are these?</strong> Until you choose, guests read “Ask us” on their
        dishes.
      </p>
      <ul className="grid gap-2 sm:grid-cols-2">
        {words.map(([word, count]) => {
          // The readable name is for display, with the word itself where there is none. The answer
          // is stored under the word as it came, which is what the rows contain.
          const [name = word] = openAllergens([word]);
          return (
            <li key={word} className="grid grid-cols-2 items-center gap-2">
              <span className="min-w-0">
                <b translate="no" className="block [overflow-wrap:anywhere]">
                  {name}
                </b>
                <span className="text-sm">{counted(count, "dish")}</span>
              </span>
              <select
                className="input ps-2.5"
                aria-label={`Allergen for ${name}`}
                value={meanings.has(word) ? (meanings.get(word) ?? "none") : ""}
                onChange={({ target: { value } }) =>
                  onMeaning(word, isAllergen(value) ? value : value ? null : undefined)
                }
              >
                <option value="">Guests ask us</option>
                {ALLERGENS.map(({ id, label, icon }) => (
                  <option key={id} value={id}>
                    {icon} {label}
                  </option>
                ))}
                <option value="none">Not an allergen</option>
              </select>
            </li>
          );
        })}
      </ul>
    </section>
  );
}
