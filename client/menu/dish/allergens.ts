/** The ids are what dishes store. */
export const ALLERGENS = [
  { id: "gluten", label: "Gluten / Wheat", icon: "🌾" },
  { id: "dairy", label: "Dairy / Milk", icon: "🥛" },
  { id: "eggs", label: "Eggs", icon: "🥚" },
  { id: "nuts", label: "Tree Nuts", icon: "🥜" },
  { id: "peanuts", label: "Peanuts", icon: "🥜" },
  { id: "soy", label: "Soy / Soya", icon: "🫘" },
  { id: "fish", label: "Fish", icon: "🐟" },
  { id: "shellfish", label: "Shellfish / Crustaceans", icon: "🦐" },
  { id: "sesame", label: "Sesame", icon: "🌱" },
  { id: "mustard", label: "Mustard", icon: "🟡" },
  { id: "celery", label: "Celery", icon: "🥬" },
  { id: "lupin", label: "Lupin", icon: "🌸" },
  { id: "molluscs", label: "Molluscs", icon: "🦪" },
  { id: "sulphites", label: "Sulphites", icon: "🍷" },
] as const;
