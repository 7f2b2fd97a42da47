/**
 * Maps the same English texts to Korean, with keys that must stay equal to the English,
 * punctuation included. Placeholders are matched by name, so {n2} can come before {n} where Korean
 * names the total first. One photo and several read alike but need both keys. "If you choose"
 * points to what follows, because the bold choice comes after it.
 */
export const TEXTS = {
  ", your dishes are already saved cleanly and you can upload or generate photos individually any time in Menu Admin.":
    ", 메뉴는 이미 저장되었으니 사진은 나중에 메뉴 관리에서 하나씩 추가할 수 있습니다.",
  "✓ Menu imported! ({n} added, {n2} updated)": "✓ 메뉴를 가져왔습니다! (추가 {n}, 수정 {n2})",
  "Could not generate image": "사진을 만들지 못했습니다",
  "Done — View Menu": "완료 — 메뉴 보기",
  "Finished: {n} of {n2} dish photos created": "완료: 메뉴 사진 {n2}장 중 {n}장 생성",
  "Generated {n} AI food photo": "AI 음식 사진 {n}장을 만들었습니다",
  "Generated {n} AI food photos": "AI 음식 사진 {n}장을 만들었습니다",
  "Generating photos ({x} / {n})…": "사진 만드는 중 ({x} / {n})…",
  "If you choose": "다음을 고르면",
  "Matched from dish title": "메뉴 이름으로 생성",
  "No, leave pictures blank": "아니요, 사진 없이 두기",
  "No, Leave Pictures Blank": "아니요, 사진 없이 두기",
  "Stop remaining": "나머지 중지",
  "We noticed pictures on your printed paper menu. Would you like AI to generate matching dish photos based on each dish’s title and description?":
    "종이 메뉴에 사진이 있네요. 메뉴 이름과 설명에 맞는 사진을 AI로 만들까요?",
  "Would you like AI to generate appetizing dish photos matching each newly imported dish’s title and description?":
    "새로 가져온 메뉴마다 이름과 설명에 맞는 사진을 AI로 만들까요?",
  "Yes, Generate AI Photos ({n} dishes)": "네, AI 사진 만들기 (메뉴 {n}개)",
};
