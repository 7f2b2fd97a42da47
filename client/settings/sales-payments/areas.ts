import type { AreaScreens } from "../areas/area";

export const areas: AreaScreens = {};
