/**
 * Korean wording under the same English keys as the Hindi table; a key added to or reworded in one
 * belongs in the other too. The placeholders {n} and {x} must stay in each translation that has
 * them in its key, but may stand elsewhere in the sentence: {n} opens the English count and
 * follows the noun in Korean. Singular and plural read alike here, yet both keys are needed, since
 * the English sentences differ.
 */
export const TEXTS = {
  "{n} kitchen ticket not printed ({x})": "주방 주문서 {n}장 인쇄 안 됨 ({x})",
  "{n} kitchen tickets": "주방 주문표 {n}장",
  "{n} kitchen tickets not printed ({x})": "주방 주문서 {n}장 인쇄 안 됨 ({x})",
  "1 kitchen ticket": "주방 주문표 1장",
  "1 kitchen ticket not printed ({x} and {n} more)": "주방 주문표 1장 미인쇄 ({x} 외 {n}장)",
  "Check the printer's power, paper and cable.": "프린터의 전원, 용지, 케이블을 확인하세요.",
  "It is there": "나왔습니다",
  "It may have come out. Look at the printer before you print it again.":
    "이미 출력되었을 수 있습니다. 다시 인쇄하기 전에 프린터를 확인하세요.",
  "Not needed": "필요 없음",
  "Don't print": "인쇄하지 않기",
  "Fold this notice": "이 알림 접기",
  "{x} won't be printed any more. Who only wants this notice out of the way can fold it.":
    "{x} 주문서는 더 이상 인쇄되지 않습니다. 알림만 치우려면 접어 두세요.",
  "Print again": "다시 인쇄",
  "The kitchen wasn't told what is cancelled ({x})": "주방이 취소 내용을 아직 모릅니다 ({x})",
  "This printer needs you to press Print.": "이 프린터는 인쇄 버튼을 눌러야 합니다.",
  "No open till reaches this printer. Check its power and cable: then it prints by itself.":
    "이 프린터에 연결된 POS가 열려 있지 않습니다. 전원과 케이블을 확인하세요. 연결되면 저절로 인쇄됩니다.",
  "Another device has its address here. Is it the new printer?":
    "여기서는 다른 기기가 이 주소를 씁니다. 새 프린터인가요?",
  "This station has no printer any more: tell the kitchen.":
    "이 스테이션에는 이제 프린터가 없습니다. 주방에 직접 알려 주세요.",
  "It is the new one": "새 프린터입니다",
  "Only who may change the settings can tell which printer is yours":
    "설정을 바꿀 수 있는 사람만 어느 프린터인지 정할 수 있습니다",
};
