import { openAllergens } from "../../core/allergens";

type Props = { allergens: readonly string[] | null | undefined; className?: string };

/** Words for an allergen that nobody has explained yet: only the kitchen knows whom such a dish harms. */
export function AskUs({ allergens, className = "font-semibold text-warning" }: Props) {
  const words = openAllergens(allergens ?? []);
  return words.length > 0 && <span className={className}>{`Ask us: ${words.join(", ")}`}</span>;
}
