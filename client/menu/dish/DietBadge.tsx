/*
 * Shows a dish's diet as a small coloured mark, taking symbol, texts and colours from DIET_TYPES.
 * The label is read out even when showLabel hides the visible words, because it also sits on the
 * outer element.
 */
import { DIET_TYPES, type DietClass, dietClassFromTags } from "./diet";

type Props = {
  dietLabels?: readonly string[] | null;
  /** Used instead of the labels when given. */
  category?: DietClass | null;
  size?: "xs" | "sm" | "lg";
  showLabel?: boolean;
  showDescription?: boolean;
};

const SIZES = {
  xs: "gap-1 px-1.5 py-0.5 text-[0.6875rem]",
  sm: "gap-1.5 px-2.5 py-1 text-sm",
  lg: "gap-2 px-3 py-1.5 text-base",
};

export function DietBadge({
  dietLabels,
  category,
  size = "xs",
  showLabel = true,
  showDescription = false,
}: Props) {
  // A null category counts as not given and falls back to the labels. If those yield no class
  // either, nothing is drawn.
  const diet = category ?? dietClassFromTags(dietLabels);
  const type = diet && DIET_TYPES[diet];
  if (!type) return null;
  return (
    <span
      role="img"
      aria-label={type.label}
      title={type.description}
      className={`inline-flex w-fit items-center rounded-full border font-bold uppercase leading-tight ${SIZES[size] ?? SIZES.lg} ${type.badge}`}
    >
      <span>{type.symbol}</span>
      {showLabel && <span className="whitespace-nowrap">{type.shortLabel}</span>}
      {showDescription && (
        <span className="font-medium normal-case">{`· ${type.description}`}</span>
      )}
    </span>
  );
}
