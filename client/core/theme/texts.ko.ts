/**
 * Gives the Korean wording under the English text, so rewording a preset means changing its key.
 */
export const TEXTS = {
  Butter: "버터",
  "Could not process the image": "이미지를 처리하지 못했습니다",
  "Crisp blue wash": "산뜻한 푸른빛",
  "Enter a valid hex colour, e.g. #4f46e5": "올바른 색상 코드를 입력하세요. 예: #4f46e5",
  Lavender: "라벤더",
  "Soft colourful mist": "은은한 색감",
  "Warm coral wash": "따뜻한 코럴빛",
  "Warm yellow paper": "따뜻한 노란 종이",
};
