/**
 * Korean names for common menu categories and ready translations for a set of well-known dishes.
 * Both tables are keyed by the lower-case English or Portuguese name, so a name has to be
 * lower-cased before it is looked up; "Soups" as typed on a menu would find nothing. Categories
 * give a single string, while dishes give a name and a description together. Synonyms have entries
 * of their own, as with "drinks" and "beverages", which both lead to 음료.
 */
export const CATEGORIES = {
  "biryani & rice": "비리야니와 밥",
  "breads & sides": "빵과 곁들임",
  "soups & salads": "수프와 샐러드",
  "street food": "길거리 음식",
  all: "전체",
  "all items": "전체 메뉴",
  "all categories": "전체 카테고리",
  starters: "전채 (Starters)",
  appetizers: "애피타이저",
  "tapas & petiscos": "타파스 & 페티스쿠스",
  petiscos: "페티스쿠스",
  soups: "수프",
  salads: "샐러드",
  mains: "메인 요리 (Mains)",
  "main courses": "메인 요리",
  "seafood & fish": "해산물 & 생선",
  seafood: "해산물",
  fish: "생선",
  "meat & grill": "고기 & 그릴",
  grill: "그릴",
  "wood-fired pizza": "화덕 피자",
  pizza: "피자",
  "pasta & risotto": "파스타 & 리소토",
  sides: "사이드 메뉴",
  desserts: "디저트 (Desserts)",
  drinks: "음료",
  beverages: "음료",
  "wines & cocktails": "와인 & 칵테일",
  wines: "와인",
  cocktails: "칵테일",
  "drinks & coffee": "음료 & 커피",
  coffee: "커피",
  specials: "오늘의 스페셜",
  "chef specials": "셰프 스페셜",
  breakfast: "아침 식사",
  lunch: "점심 식사",
  dinner: "저녁 식사",
};

/**
 * Accents are part of the key, so "ameijoas à bulhão pato" and "amêijoas à bulhão pato" are both
 * listed with the same content; singular and plural, as in "pastel de nata" and "pastéis de nata",
 * need two entries as well. Change such twins together, or the wording will depend on how a menu
 * spells the dish. The descriptions name ingredients, so an entry suits a dish that is made that
 * way. Keep both fields in a new entry, like the others.
 */
export const DISHES = {
  "bacalhau à brás": {
    name: "바칼라우 아 브라스",
    description: "잘게 찢은 염장 대구를 가는 감자튀김, 양파, 부드러운 달걀과 볶은 요리.",
  },
  "polvo à lagareiro": {
    name: "폴보 아 라가레이루",
    description: "마늘 올리브유와 으깬 통감자를 곁들인 문어 구이.",
  },
  "francesinha do porto": {
    name: "포르투 프란세지냐",
    description: "고기와 녹인 치즈를 듬뿍 넣고 매콤한 맥주 소스를 끼얹은 샌드위치.",
  },
  francesinha: {
    name: "프란세지냐",
    description: "고기와 녹인 치즈를 듬뿍 넣고 매콤한 맥주 소스를 끼얹은 샌드위치.",
  },
  "caldo verde": {
    name: "칼두 베르드",
    description: "감자와 채 썬 케일에 소시지를 곁들인 진한 수프.",
  },
  "pastel de nata": {
    name: "파스텔 드 나타",
    description: "바삭한 페이스트리에 달걀 커스터드를 채워 구운 타르트.",
  },
  "pastéis de nata": {
    name: "파스테이스 드 나타",
    description: "바삭한 페이스트리에 달걀 커스터드를 채워 구운 타르트.",
  },
  "arroz de marisco": {
    name: "아호스 드 마리스쿠",
    description: "토마토와 고수 육수에 촉촉하게 끓인 해산물 밥.",
  },
  "ameijoas à bulhão pato": {
    name: "아메이조아스 아 불량 파투",
    description: "마늘, 고수, 화이트 와인으로 익힌 신선한 조개.",
  },
  "amêijoas à bulhão pato": {
    name: "아메이조아스 아 불량 파투",
    description: "마늘, 고수, 화이트 와인으로 익힌 신선한 조개.",
  },
  "piri-piri chicken": {
    name: "피리피리 치킨",
    description: "매콤한 피리피리 고추 소스를 발라 구운 닭고기.",
  },
  "margherita pizza": {
    name: "마르게리타 피자",
    description: "토마토소스, 모차렐라, 신선한 바질을 올린 피자.",
  },
  "truffle mushroom risotto": {
    name: "트러플 버섯 리소토",
    description: "버섯, 파르메산, 트러플 오일로 맛을 낸 크리미한 리소토.",
  },
  "grilled salmon": {
    name: "그릴드 애틀랜틱 연어 스테이크",
    description: "레몬과 허브를 곁들여 구운 연어.",
  },
  "caesar salad": {
    name: "시저 샐러드",
    description: "아삭한 로메인에 파르메산, 크루통, 시저 드레싱을 곁들인 샐러드.",
  },
  "garlic bread": { name: "마늘빵", description: "마늘 허브 버터를 발라 바삭하게 구운 빵." },
  espresso: { name: "에스프레소 커피", description: "갓 간 원두로 진하게 내린 커피." },
};
