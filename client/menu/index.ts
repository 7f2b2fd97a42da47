// Guest pages import from "./dish", which leaves the staff's client out.
export * from "./dish";
export {
  type Dish,
  type Extra,
  type ExtrasGroup,
  type MenuCategory,
  type MenuData,
  useMenuData,
} from "./menu-data";
export { menuRights } from "./menu-rights";
export {
  compareNamesNatural,
  type SortMode,
  sortByNameOrOrder,
  sortMenuItems,
} from "./sorting";
