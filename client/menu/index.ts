import { lazyScreen } from "../core/ui/lazy-screen";

// Guest pages import from "./dish", which leaves the staff's client out.
export * from "./dish";
export {
  type Dish,
  type Extra,
  type ExtrasGroup,
  type MenuCategory,
  type MenuData,
  menuQuery,
  useMenuData,
} from "./menu-data";
export { menuRights } from "./menu-rights";
export { useRecalledDishes } from "./recalled/use-recalled-dishes";
export { type Shortage, shortagesOf } from "./sold-out/sold-out";
export { useSoldOutQuestion } from "./sold-out/use-sold-out-question";
export {
  compareNamesNatural,
  type SortMode,
  sortByNameOrOrder,
  sortMenuItems,
} from "./sorting";

/** Loaded when it is first drawn. */
export const MenuImportDialog = lazyScreen(
  () => import("./import/MenuImportDialog"),
  "MenuImportDialog",
);
