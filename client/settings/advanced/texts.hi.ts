/**
 * Gives the Hindi wording for the texts of the account and history screens, with the English text
 * itself as the key. A key has to match the screen's wording to the letter, so rewording a screen
 * means changing the key here too. Placeholders such as {x} and {t} must keep their names in the
 * translation but may move: the restaurant name comes first in the Hindi sentence about an empty
 * history. The path /franchise stays untranslated.
 */
export const TEXTS = {
  "Account type & Franchise HQ conversion": "अकाउंट का प्रकार और फ़्रैंचाइज़ी HQ",
  "After ({x})": "बाद में ({x})",
  "Audit Trail": "बदलावों का रिकॉर्ड",
  "Before ({x})": "पहले ({x})",
  "Corporate Franchise HQ": "फ़्रैंचाइज़ी HQ",
  "Could not restore: {t}": "वापस नहीं हो सका: {t}",
  "Current account type:": "मौजूदा अकाउंट:",
  "Franchise Console (/franchise)": "फ़्रैंचाइज़ी कंसोल (/franchise)",
  "Franchise Partner Outlet": "फ़्रैंचाइज़ी आउटलेट",
  "Hide diff": "अंतर छिपाएँ",
  "Navigation Mode": "नेविगेशन मोड",
  "No settings changes recorded yet for {x}. Any setting you change from now on will appear here with before/after values and a Restore button.":
    "{x} में अभी कोई बदलाव दर्ज नहीं। आगे जो भी बदलेंगे, पुराने और नए मान और वापसी के बटन के साथ यहाँ दिखेगा।",
  "Nothing to restore on this entry": "वापस लाने को कुछ नहीं",
  "Outlet Governance": "आउटलेट का नियंत्रण",
  "Records for every change of a setting when it happened, what changed and how it was before, so that you can take it back.":
    "हर बदलाव का समय, क्या बदला और पहले क्या था, ताकि वापस ले सकें।",
  "Restore previous value": "पिछला मान लौटाएँ",
  "Restored previous value for {t}": "{t} का पिछला मान लौटाया",
  "Safe Configuration Rollback": "सुरक्षित वापसी",
  "Settings change history & one-click restore": "सेटिंग्स का इतिहास और वापसी",
  "Shows what kind of account this is. The conversion of a brand into a Franchise HQ comes with the franchise console.":
    "यह अकाउंट का प्रकार दिखाता है। फ़्रैंचाइज़ी HQ में बदलना फ़्रैंचाइज़ी कंसोल के साथ आएगा।",
  "Standalone Restaurant": "स्वतंत्र रेस्टोरेंट",
  "View diff": "अंतर देखें",
};
