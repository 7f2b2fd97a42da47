export const TEXTS = {
  Removed: "삭제했습니다",
};
