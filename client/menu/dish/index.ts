// What shows a dish, to guests as well: nothing in this folder brings the staff's client along.
export { AskUs } from "./AskUs";
export { DietBadge } from "./DietBadge";
export { DishMedia } from "./DishMedia";
export { DishMediaGallery } from "./DishMediaGallery";
export {
  DIET_ORDER,
  DIET_TYPES,
  type DietClass,
  dietClassFromTags,
  matchesDietFilter,
} from "./diet";
export { dishEmoji } from "./emoji";
export { type DishMediaFields, dishMediaList, isVideoUrl, menuImageUrl } from "./media";
export { SPICE_LEVELS, spiceLevelInfo } from "./spice";
export { localizeDish, translateUiText, useDishTexts } from "./text";
