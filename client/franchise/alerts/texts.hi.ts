/**
 * Maps English interface texts about head office bulletins and lot recalls to their Hindi wording.
 * The English text itself is the key, so a changed source text needs the same change here to keep
 * its translation. Each {x} marks a place for a value, such as a lot in "Lot {x} quarantined", and
 * has to appear in the translation too, though its position in the sentence may differ.
 */
export const TEXTS = {
  "Acknowledged HQ Bulletin {x}": "मुख्यालय की सूचना {x} पढ़ी",
  "Action Taken at Store": "आउटलेट में क्या किया",
  "Auto-86'd on POS: {x}": "POS पर अपने-आप बंद: {x}",
  "Could not confirm recall quarantine": "रिकॉल की पुष्टि नहीं हुई",
  "Destroyed & Disposed per Food Safety Protocol": "खाद्य सुरक्षा के नियम से नष्ट किया",
  "Failed to acknowledge bulletin": "सूचना की पुष्टि नहीं हुई",
  "Inspected Walk-In & Dry Store — Zero Stock of This Lot on Hand":
    "स्टोर देखा — इस लॉट का कुछ नहीं बचा",
  "Lot {x} quarantined & confirmed to Brand HQ!": "लॉट {x} अलग रखा, ब्रांड HQ को बताया!",
  "Manager verification note (e.g., Replaced line pan with fresh Lot #2612B)":
    "मैनेजर का नोट (जैसे नया लॉट #2612B लगाया)",
  "Outlet Staff": "आउटलेट का स्टाफ़",
  "Quarantined Qty Found on Hand": "कितना अलग रखा",
  "Read Full Notice →": "पूरी सूचना पढ़ें →",
  "STOP USING": "इस्तेमाल बंद करें",
  "Sealed in Quarantine Bin for HQ Cold-Truck Return": "वापसी के लिए सील करके अलग रखा",
  "HQ URGENT BULLETIN": "मुख्यालय की ज़रूरी सूचना",
  "Confirm Lot Quarantined": "लॉट अलग रखा, पक्का करें",
  "Quarantine Lot & Confirm": "लॉट अलग रखें और पक्का करें",
  "HQ 1-CLICK RECALL · {x}": "मुख्यालय का रिकॉल · {x}",
  "Quarantine & Confirm Recall — {x}": "अलग रखें और रिकॉल पक्का करें — {x}",
  "Manager verification note": "मैनेजर की जाँच का नोट",
};
