/**
 * Korean wording for the webhook secret settings, under the same English keys as the Hindi table.
 * Placeholders {x} and {x2} stay in the values unchanged. Three longer entries quote the
 * translated "Copy & Use" label and must follow it when it changes.
 */
export const TEXTS = {
  "✓ Active in Dizodad": "✓ Dizodad에서 사용 중",
  "✓ Copied & activated {x} Webhook Secret — paste it into {x2}!":
    "✓ {x} 웹훅 키를 복사하고 켰습니다. {x2}에 붙여넣으세요!",
  "✓ Generated, saved & copied new {x} Webhook Secret — paste it into {x2}!":
    "✓ 새 {x} 웹훅 키를 만들어 저장하고 복사했습니다. {x2}에 붙여넣으세요!",
  "✨ Ready — Click Copy & Use": "✨ 준비됨 — 복사 후 사용을 누르세요",
  "Active Secret (Paste in Portal):": "사용 중인 비밀 키 (포털에 붙여넣기):",
  "Auto-generated for you — click \"Copy & Use\" and paste this exact secret into {x}'s portal (or paste {x2}'s own secret here).":
    '자동으로 만들어집니다. "복사 후 사용"을 누르고 {x} 포털에 그대로 붙여넣으세요 (또는 {x2}의 키를 여기에 붙여넣으세요).',
  "Copy & Use": "복사 후 사용",
  "Generated Secret (Click Copy & Use):": "생성된 비밀 키 (복사 후 사용 클릭):",
  Inbound: "수신",
  Outbound: "발신",
  "Webhook Signing Secret": "웹훅 서명 키",
};
