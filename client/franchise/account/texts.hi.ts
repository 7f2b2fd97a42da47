/**
 * Maps the English texts of head office conversion to Hindi, with the English sentence itself as
 * the key. Keys must agree with the source to the character, including "…", "—" and curly quotes,
 * so a reworded sentence needs its key changed too. {n} stands for a count and {x} for a name or
 * code: the toast for "Spice Hut" corresponds to 'Converted "{x}" to Corporate Franchise HQ'. Each
 * placeholder must reappear in the translation, though its place may shift. The outlet notice has
 * two keys because the card writes "Outlet" where no brand code exists, and that wording reads
 * better without brackets.
 */
export const TEXTS = {
  "An outlet can't become a head office of its own": "आउटलेट अपना हेड ऑफ़िस नहीं बन सकता",
  "Converted to a franchise head office": "फ़्रैंचाइज़ हेड ऑफ़िस बना",
  "Reverted to a single restaurant": "फिर से एक रेस्टोरेंट बना",
  "Unlink the {n} outlets of this head office first": "पहले इस हेड ऑफ़िस के {n} आउटलेट अलग करें",
  "{x} is a head office already": "{x} पहले से हेड ऑफ़िस है",
  "{x} is no head office": "{x} हेड ऑफ़िस नहीं है",
  "Business Health and Outlets: chain figures, policy rules, override approvals. Menu, Supplies, Standards and Finance: master menu sync, commissary bills of materials, SOPs, the academy, royalty billing.":
    "कारोबार और आउटलेट: चेन के आँकड़े, नियम, छूट की मंज़ूरी। मेन्यू, सप्लाई, मानक और हिसाब: मुख्य मेन्यू, केंद्रीय रसोई की रेसिपी, SOP, ट्रेनिंग, रॉयल्टी के बिल।",
  "Confirm conversion to Corporate Franchise HQ": "फ़्रैंचाइज़ मुख्यालय बनाना पक्का करें",
  "Confirm revert to standalone": "एक रेस्टोरेंट बनाना पक्का करें",
  "Convert to Corporate Franchise HQ": "फ़्रैंचाइज़ मुख्यालय बनाएँ",
  'Converted "{x}" to Corporate Franchise HQ': '"{x}" अब फ़्रैंचाइज़ मुख्यालय है',
  "Converting account…": "खाता बदल रहा है…",
  "Corporate Brand Code": "ब्रांड का कोड",
  "Could not convert restaurant to Franchise HQ": "फ़्रैंचाइज़ मुख्यालय नहीं बन सका",
  "Could not revert Franchise HQ": "मुख्यालय वापस नहीं बदला",
  "Heads up — {n} unpaid open order(s) exist on this venue right now.":
    "ध्यान दें — यहाँ अभी {n} ऑर्डर का पेमेंट बाकी है।",
  "How to undo: while 0 outlets are linked, open HQ Settings → Account & franchise conversion and click “Revert to standalone”.":
    "वापस कैसे लें: जब तक कोई आउटलेट न जुड़ा हो, मुख्यालय की सेटिंग्स → खाता में “Revert to standalone” दबाएँ।",
  "I understand that floor POS, Tables and Kitchen screens will move to child outlets and this account will operate as Corporate Franchise HQ.":
    "मैं समझता/समझती हूँ कि POS, टेबल और किचन आउटलेट में जाएँगे और यह खाता मुख्यालय बनेगा।",
  "Linked to your parent Franchise HQ (Outlet). Child outlets cannot be converted into a separate Franchise HQ.":
    "यह आउटलेट अपने मुख्यालय से जुड़ा है। आउटलेट अलग मुख्यालय नहीं बन सकता।",
  "Linked to your parent Franchise HQ ({x}). Child outlets cannot be converted into a separate Franchise HQ.":
    "अपने मुख्यालय ({x}) से जुड़ा है। आउटलेट अलग मुख्यालय नहीं बन सकता।",
  "Only the restaurant owner/admin can convert": "केवल मालिक/एडमिन बदल सकते हैं",
  "Please review before confirming:": "पक्का करने से पहले देखें:",
  "Recovery guarantee:": "वापस बदलने का भरोसा:",
  "Recovery rule:": "वापस बदलने का नियम:",
  "Revert Franchise HQ to Standalone Restaurant": "मुख्यालय को फिर एक रेस्टोरेंट बनाएँ",
  "Revert to standalone…": "एक रेस्टोरेंट बनाएँ…",
  'Reverted "{x}" back to a standalone restaurant': '"{x}" फिर एक रेस्टोरेंट है',
  "Reverting restores store-floor navigation (Tables, POS Orders, Kitchen, Cash) on {x} and records an audit entry in Settings → Change history.":
    "इससे {x} पर टेबल, POS, किचन और कैश लौट आते हैं, और सेटिंग्स के इतिहास में दर्ज होता है।",
  "Reverting…": "बदल रहा है…",
  "Review & convert to Franchise HQ…": "देखें और फ़्रैंचाइज़ मुख्यालय बनाएँ…",
  "Settle or close active floor orders before converting so your daily till stays clean.":
    "पहले खुले ऑर्डर निपटाएँ ताकि दिन का हिसाब साफ़ रहे।",
  "Shown on HQ badges, bulletins and outlet contracts.": "मुख्यालय की सूचनाओं और करारों पर दिखता है।",
  "Store-floor navigation (Tables, POS, Kitchen, Cash, Valet) is replaced by HQ sections (Business Health, Outlets, Menu & Products, Supplies, Training & Standards, Finance, Growth).":
    "टेबल, POS, किचन, कैश और वैले की जगह मुख्यालय के पेज आते हैं (कारोबार, आउटलेट, मेन्यू, सप्लाई, ट्रेनिंग, हिसाब, विस्तार)।",
  "The conversion is recorded in Settings → Change history and can be reverted to a standalone restaurant while 0 child outlets are linked.":
    "यह बदलाव सेटिंग्स के इतिहास में दर्ज होता है, और जब तक कोई आउटलेट न जुड़ा हो, वापस हो सकता है।",
  "The daily store-floor screens (tables, POS orders, kitchen display, cash drawer, valet) are hidden on the head office. Live dining and billing happen inside the child outlet accounts linked under it.":
    "हेड ऑफ़िस में टेबल, POS, किचन, कैश और वैले नहीं दिखते। खाना और बिल जुड़े आउटलेट में होते हैं।",
  "This account operates as a chain headquarters governing child outlets, master menus, commissary BOMs, SOPs and royalties.":
    "यह खाता चेन का मुख्यालय है: आउटलेट, मुख्य मेन्यू, रेसिपी, SOP और रॉयल्टी यहीं से।",
  "What is unlocked for your chain": "आपकी चेन को क्या मिलता है",
  "What moves off this account": "इस खाते से क्या हटता है",
  "Your owner membership upgrades to Franchise Company Admin.": "आप फ़्रैंचाइज़ कंपनी एडमिन बन जाते हैं।",
  "Zero child outlets are linked right now — you may safely revert this account back to a standalone restaurant if converted by mistake.":
    "अभी कोई आउटलेट नहीं जुड़ा — ग़लती से बदला हो तो वापस एक रेस्टोरेंट बना सकते हैं।",
  "{x} becomes a Corporate Franchise HQ Console.": "{x} फ़्रैंचाइज़ मुख्यालय बन जाता है।",
  "{n} franchise outlet(s) are currently linked under this HQ. Reverting to a standalone restaurant is locked while child outlets exist.":
    "इस मुख्यालय से {n} आउटलेट जुड़े हैं। उनके रहते वापस एक रेस्टोरेंट नहीं बन सकता।",
  "{x} is an independent single-venue restaurant. If you are expanding into a brand with several company-owned (COCO) and franchisee-owned (FOFO) stores, this account can become its head office.":
    "{x} एक अलग रेस्टोरेंट है। अगर आप कई आउटलेट (COCO और FOFO) वाला ब्रांड बना रहे हैं, तो यह खाता उसका हेड ऑफ़िस बन सकता है।",
  "Unlink {n} child outlet(s) before reverting to standalone":
    "अकेला रेस्टोरेंट बनाने से पहले {n} आउटलेट अलग करें",
  "Revert back to standalone restaurant": "वापस अकेला रेस्टोरेंट बनाएँ",
  "Franchise Outlet Account ({x})": "फ़्रैंचाइज़ी आउटलेट का खाता ({x})",
};
