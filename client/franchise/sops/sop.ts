/*
 * Describes SOPs and their steps for the console, and turns loosely typed stored values into
 * shapes the screens can rely on.
 */
import { isPlainObject } from "../../core/plain-object";
import type { FranchiseConsoleData } from "../console/data";

export type Sop = FranchiseConsoleData["sops"][number];
export type SopStep = {
  step_no: number;
  title: string;
  instruction: string;
  target_temp_or_metric: string;
  is_ccp: boolean;
};

export const SOP_CATEGORIES = [
  { id: "food_prep", label: "Culinary & Dish Prep", icon: "🍳", tone: "tone-warning" },
  { id: "equipment_ops", label: "Equipment & Boil-Out", icon: "🏗️", tone: "tone-danger" },
  { id: "hygiene_haccp", label: "HACCP & Cold-Chain", icon: "🧼", tone: "tone-success" },
  { id: "opening_closing", label: "Opening & Closing", icon: "🔑", tone: "tone-info" },
  { id: "customer_service", label: "Counter & Guest Service", icon: "🤝", tone: "tone-primary" },
  { id: "brand_standards", label: "Brand & Packaging", icon: "✨", tone: "tone-loyalty" },
] as const;
/**
 * An unknown id falls back to the first category, food_prep, so callers get a label, icon and tone
 * in any case.
 */
export const sopCategoryOf = (id: string) =>
  SOP_CATEGORIES.find((category) => category.id === id) ?? SOP_CATEGORIES[0];

/**
 * Anything but an array gives an empty list, and entries that are not plain objects are skipped
 * before numbering. A missing, zero or non-numeric step_no becomes the position: [null, { title:
 * "Rinse" }] gives one step with number 1.
 */
export const stepsOf = (value: unknown): SopStep[] =>
  Array.isArray(value)
    ? (value as unknown[]).filter(isPlainObject).map((step, index) => ({
        step_no: Number(step.step_no) || index + 1,
        title: String(step.title ?? ""),
        instruction: String(step.instruction ?? ""),
        target_temp_or_metric: String(step.target_temp_or_metric ?? ""),
        is_ccp: step.is_ccp === true,
      }))
    : [];
