/**
 * Korean for the same English keys as the Hindi table. {n} and {x} may move within a sentence but
 * must keep their spelling.
 */
export const TEXTS = {
  "Currencies with three decimals can't be used here":
    "소수점 아래 세 자리를 쓰는 통화는 사용할 수 없습니다",
  "Please enter {n} or less": "{n} 이하로 입력하세요",
  "Please enter {n} or more": "{n} 이상으로 입력하세요",
  "Please enter a number": "숫자를 입력하세요",
  "Please enter a whole number": "정수를 입력하세요",
  "Please enter at most {n} decimals": "소수점 아래 {n}자리까지만 입력하세요",
  "There are no decimals in {x}: enter a whole amount":
    "{x}에는 소수 단위가 없습니다. 정수 금액을 입력하세요",
  "This form can't be saved": "이 양식은 저장할 수 없습니다",
};
