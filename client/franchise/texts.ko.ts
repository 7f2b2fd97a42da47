/**
 * Maps an English message, used as the key, to its Korean wording.
 */
export const TEXTS = {
  "Could not send the request": "요청을 보내지 못했습니다",
};
