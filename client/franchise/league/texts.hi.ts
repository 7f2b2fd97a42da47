/**
 * Maps the English texts of the league board and its award bulletin to Hindi. Each key repeats the
 * English wording with placeholders where the component inserts values, so a change of wording
 * there needs the same change here. In the award title {x} is the outlet, {n} its points and {n2}
 * the prize; a translation may move placeholders to suit Hindi word order but must keep their
 * names.
 */
export const TEXTS = {
  "Gold League Leader": "गोल्ड लीग लीडर",
  "Silver Contender": "सिल्वर दावेदार",
  "🏆 Store League Champion Award: {x} ({n} pts) Wins {n2} Co-Op Rebate!":
    "🏆 स्टोर लीग चैंपियन अवॉर्ड: {x} ({n} अंक) ने {n2} की को-ऑप छूट जीती!",
  "Congratulations to {x} ({x2}) for #1 Chain Store League excellence across QSC&V Audit, KDS Prep Speed, Guest Reviews, and Crew Academy Certifications! A {n} Ad-Fund Rebate Credit has been approved.":
    "{x} ({x2}) को QSC&V ऑडिट, KDS तैयारी की रफ़्तार, ग्राहक रिव्यू और क्रू अकादमी सर्टिफ़िकेट में चेन स्टोर लीग में #1 आने पर बधाई! {n} की विज्ञापन फ़ंड छूट मंज़ूर हुई है।",
  "🏆 Published Champion Award Bulletin for {x}!": "🏆 {x} के लिए चैंपियन अवॉर्ड की सूचना जारी हुई!",
  "Could not publish award": "अवॉर्ड जारी नहीं हो सका",
  "🏆 Monthly Chain Store League Leaderboard": "🏆 मासिक चेन स्टोर लीग रैंकिंग",
  "Weighted operational score: 30% QSC&V Audit · 25% Guest Reviews · 20% KDS Prep Speed SLA · 25% Crew Academy Certifications.":
    "कामकाज का कुल स्कोर: 30% QSC&V ऑडिट · 25% ग्राहक रिव्यू · 20% KDS तैयारी की रफ़्तार SLA · 25% क्रू अकादमी सर्टिफ़िकेट।",
  "🎁 #1 FOFO Prize: {n} Ad-Fund Rebate": "🎁 #1 FOFO इनाम: {n} विज्ञापन फ़ंड छूट",
  "YOUR STORE": "आपका स्टोर",
  "⏱️ KDS Avg: {n}m": "⏱️ KDS औसत: {n} मिनट",
  "🎓 Certified Crew: {n}": "🎓 सर्टिफ़ाइड क्रू: {n}",
  "Bronze Tier": "ब्रॉन्ज़ स्तर",
  "🎁 Announce Award": "🎁 अवॉर्ड घोषित करें",
};
