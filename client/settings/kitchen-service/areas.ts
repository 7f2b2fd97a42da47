/*
 * Ties each area's id to its screen, whose code is fetched by a dynamic import when the loader
 * runs.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { AreaScreens } from "../areas/area";

/**
 * The keys equal the ids the screens give their cards. The string after each import must be the
 * exact name of the component that module exports.
 */
export const areas: AreaScreens = {
  kitchen: lazyScreen(() => import("./KitchenArea"), "KitchenArea"),
  stations: lazyScreen(() => import("./StationsArea"), "StationsArea"),
  workflow: lazyScreen(() => import("./WorkflowArea"), "WorkflowArea"),
};
