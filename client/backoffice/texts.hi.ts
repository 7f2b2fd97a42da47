export const TEXTS = {
  Removed: "हटाया",
};
