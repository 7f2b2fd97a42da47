/**
 * Pairs the English wording of the recall screens with Hindi, the English text itself being the
 * key. A key has to follow the source wording closely: change a label in the panel and its key
 * here must change too. Values that vary stand as placeholders, {n} and {n2} for numbers, {x} and
 * {x2} for text, and a translation may move them but must keep their names. For example
 * "Quarantined (4 kg) by Manager" has n = 4, x = kg and x2 = Manager, and the Hindi puts x2 first.
 * Most keys leave out the leading emoji, while "🚨 ACTIVE RECALL" keeps it.
 */
export const TEXTS = {
  "Critical Food Safety Hazard": "खाने की सुरक्षा को बड़ा ख़तरा",
  "Quality / Cold-Chain Excursion": "क्वालिटी / ठंडक में गड़बड़",
  "Packaging / Seal Defect": "पैकिंग / सील में ख़राबी",
  "Immediately pull affected lot from kitchen line & walk-in chiller, seal in red quarantine bag, and confirm count.":
    "यह लॉट किचन और चिलर से तुरंत हटाएँ, लाल थैले में सील करें और गिनती पक्की करें।",
  "Enter Lot Number and Recall Reason": "लॉट नंबर और रिकॉल की वजह लिखें",
  "HQ Commissary Batch": "मुख्यालय का बैच",
  "Recall broadcast to outlets! Auto-86'd {n} outlet menu item(s) on POS/KDS.":
    "रिकॉल सब आउटलेट को भेजा! {n} डिश POS/KDS पर बंद।",
  "Recall broadcast to outlets!": "रिकॉल सब आउटलेट को भेजा!",
  "Failed to trigger recall": "रिकॉल नहीं भेजा जा सका",
  "Recall resolved & lifted! Restored {n} menu item(s) on outlet POS.":
    "रिकॉल ख़त्म! {n} डिश POS पर फिर चालू।",
  "Could not resolve recall": "रिकॉल ख़त्म नहीं हुआ",
  "Batch / Lot Traceability & 1-Click Food-Safety Recall (HQ → Outlet POS & KDS)":
    "लॉट पर नज़र और एक क्लिक में रिकॉल (मुख्यालय → आउटलेट)",
  "Triggering a lot recall flashes an immediate red quarantine alert on affected outlets' POS, Kitchen KDS, and Floor screens and auto-86s impacted Menu Dish BOM items.":
    "रिकॉल करते ही आउटलेट के POS, किचन और टेबल स्क्रीन पर लाल चेतावनी आती है और उससे बनी डिश अपने-आप बंद होती हैं।",
  "Trigger 1-Click Lot Recall": "लॉट रिकॉल करें",
  "All commissary lots are clear.": "सभी लॉट ठीक हैं।",
  "Zero batch recalls": "कोई रिकॉल नहीं",
  "RESOLVED & LIFTED": "ख़त्म",
  "Lot: {x}": "लॉट: {x}",
  "Impacted Menu Dishes (Auto-86): {x}": "बंद हुई डिश: {x}",
  "Action Required in Top Alert Bar": "ऊपर की चेतावनी में जवाब दें",
  "Quarantined ({n} {x}) by {x2}": "{x2} ने अलग रखा ({n} {x})",
  "Quarantine Confirmed: {n} / {n2} Outlets": "अलग रखना पक्का: {n} / {n2} आउटलेट",
  "Lift Recall & Restore Menu": "रिकॉल ख़त्म करें, डिश चालू करें",
  "Outlet Quarantine Log:": "आउटलेट ने क्या अलग रखा:",
  "Broadcast 1-Click Batch / Lot Recall to Outlets": "लॉट का रिकॉल आउटलेट को भेजें",
  "Broadcast Recall & Auto-86 Now": "रिकॉल भेजें और डिश बंद करें",
  "HQ Commissary / Packaging SKU *": "मुख्यालय का सामान *",
  "Affected Batch / Lot Number *": "बैच / लॉट नंबर *",
  "Recall Reason (Shown on Outlet POS & KDS) *": "रिकॉल की वजह (POS और KDS पर दिखेगी) *",
  "Quarantine & Disposal Instructions": "अलग रखने और फेंकने के निर्देश",
  'Automatically mark impacted Menu Dish BOM items "86 / Sold-Out" on Outlet POS & QR Menu':
    'उससे बनी डिश POS और QR मेन्यू पर अपने-आप "ख़त्म" दिखाएँ',
  "Target Outlets (All Chain Outlets)": "किन आउटलेट को (सब)",
  "Target Outlets ({n} Selected)": "किन आउटलेट को ({n} चुने)",
  "These outlets do not exist": "ये आउटलेट नहीं मिले",
  "This recall does not exist": "यह रिकॉल नहीं मिला",
  "🚨 ACTIVE RECALL": "🚨 माल वापस मँगाया गया है",
};
