/**
 * Pairs the English wording of the monthly store league, its leaderboard, tiers and champion
 * award, with the Korean shown in its place. Placeholders such as {x}, {n} and {n2} keep their
 * exact names in the Korean, though they may stand elsewhere in the sentence; a renamed one would
 * no longer match the name used in its English key.
 */
export const TEXTS = {
  "Gold League Leader": "골드 리그 선두",
  "Silver Contender": "실버 도전자",
  "🏆 Store League Champion Award: {x} ({n} pts) Wins {n2} Co-Op Rebate!":
    "🏆 매장 리그 챔피언상: {x} ({n}점), 공동 기금 환급 {n2} 획득!",
  "Congratulations to {x} ({x2}) for #1 Chain Store League excellence across QSC&V Audit, KDS Prep Speed, Guest Reviews, and Crew Academy Certifications! A {n} Ad-Fund Rebate Credit has been approved.":
    "{x} ({x2}) 매장이 QSC&V 점검, KDS 조리 속도, 고객 리뷰, 직원 아카데미 인증에서 체인 매장 리그 #1에 오른 것을 축하합니다! 광고 기금 환급 {n} 승인되었습니다.",
  "🏆 Published Champion Award Bulletin for {x}!": "🏆 {x} 챔피언상 공지를 올렸습니다!",
  "Could not publish award": "시상 공지를 올리지 못했습니다",
  "🏆 Monthly Chain Store League Leaderboard": "🏆 월간 체인 매장 리그 순위",
  "Weighted operational score: 30% QSC&V Audit · 25% Guest Reviews · 20% KDS Prep Speed SLA · 25% Crew Academy Certifications.":
    "운영 종합 점수: 30% QSC&V 점검 · 25% 고객 리뷰 · 20% KDS 조리 속도 SLA · 25% 직원 아카데미 인증.",
  "🎁 #1 FOFO Prize: {n} Ad-Fund Rebate": "🎁 #1 FOFO 상금: 광고 기금 환급 {n}",
  "YOUR STORE": "내 매장",
  "⏱️ KDS Avg: {n}m": "⏱️ KDS 평균: {n}분",
  "🎓 Certified Crew: {n}": "🎓 인증 직원: {n}",
  "Bronze Tier": "브론즈 등급",
  "🎁 Announce Award": "🎁 시상 발표",
};
