/**
 * Hindi wording for the webhook secret settings, keyed by the English phrase. Values keep the {x}
 * and {x2} of their keys, though word order may differ. The translated label of "Copy & Use" is
 * quoted inside three other entries, so rewording the button means changing those too.
 */
export const TEXTS = {
  "✓ Active in Dizodad": "✓ Dizodad में चालू",
  "✓ Copied & activated {x} Webhook Secret — paste it into {x2}!":
    "✓ {x} का वेबहुक सीक्रेट कॉपी और चालू — {x2} में डालें!",
  "✓ Generated, saved & copied new {x} Webhook Secret — paste it into {x2}!":
    "✓ {x} का नया वेबहुक सीक्रेट बना, सेव और कॉपी हुआ — {x2} में डालें!",
  "✨ Ready — Click Copy & Use": "✨ तैयार — कॉपी करें और लगाएँ दबाएँ",
  "Active Secret (Paste in Portal):": "चालू सीक्रेट (पोर्टल में डालें):",
  "Auto-generated for you — click \"Copy & Use\" and paste this exact secret into {x}'s portal (or paste {x2}'s own secret here).":
    'अपने आप बनता है — "कॉपी करें और लगाएँ" दबाकर {x} के पोर्टल में डालें (या {x2} का सीक्रेट यहाँ डालें)।',
  "Copy & Use": "कॉपी करें और लगाएँ",
  "Generated Secret (Click Copy & Use):": "नया सीक्रेट (कॉपी करें और लगाएँ दबाएँ):",
  Inbound: "आया",
  Outbound: "भेजा",
  "Webhook Signing Secret": "वेबहुक साइनिंग सीक्रेट",
};
