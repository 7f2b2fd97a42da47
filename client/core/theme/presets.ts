/**
 * Offers the colours and backgrounds that people choose from, as plain constants. The default
 * accent is also the first accent preset, so a picker that falls back to it finds a matching
 * option.
 */
export const DEFAULT_ACCENT = "#4f46e5";

export const ACCENT_PRESETS = [
  { name: "Indigo", colour: "#4f46e5" },
  { name: "Deep Navy", colour: "#021a50" },
  { name: "Chilli", colour: "#d9232e" },
  { name: "Coral", colour: "#b9381f" },
  { name: "Emerald", colour: "#059669" },
  { name: "Ocean", colour: "#0284c7" },
  { name: "Amber", colour: "#d97706" },
  { name: "Plum", colour: "#9333ea" },
  { name: "Slate", colour: "#475569" },
  { name: "Rose", colour: "#e11d48" },
] as const;

/**
 * A choice is held by its `id`, while `label` and `hint` are wording: the "Butter" background has
 * the id `paper`.
 */
export const BACKGROUND_THEMES = [
  { id: "default", label: "Lavender", hint: "Soft colourful mist" },
  { id: "paper", label: "Butter", hint: "Warm yellow paper" },
  { id: "warm", label: "Peach", hint: "Warm coral wash" },
  { id: "cool", label: "Sky", hint: "Crisp blue wash" },
] as const;

/**
 * A name means a colour only within its own list: "Plum" is #6b21a8 here and #9333ea among the
 * accents.
 */
export const BAR_COLOUR_PRESETS = [
  { name: "Deep Navy", colour: "#021a50" },
  { name: "Coral", colour: "#b9381f" },
  { name: "Forest", colour: "#166534" },
  { name: "Ocean", colour: "#075985" },
  { name: "Plum", colour: "#6b21a8" },
  { name: "Yolk", colour: "#f9da73" },
  { name: "White", colour: "#ffffff" },
  { name: "Mist", colour: "#f1f5f9" },
  { name: "Sky", colour: "#e0f2fe" },
  { name: "Mint", colour: "#dcfce7" },
  { name: "Butter", colour: "#fef9c3" },
  { name: "Peach", colour: "#ffedd5" },
  { name: "Lavender", colour: "#ede9fe" },
  { name: "Rose", colour: "#ffe4e6" },
] as const;
