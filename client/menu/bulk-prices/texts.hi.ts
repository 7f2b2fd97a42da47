/**
 * Hindi wording keyed by the English interface text. "Save price" and the outlet sentence are the
 * very strings in DishPriceDialog, so a reworded label there no longer has its entry here. The
 * placeholders {n} and {x} stand unchanged inside the Hindi, since they are filled by name.
 */
export const TEXTS = {
  "Adjustment Type": "बदलने का तरीका",
  "All Categories ({n} dishes)": "सभी श्रेणियाँ ({n} डिश)",
  "Apply price adjustment to {n} items? This will update their selling price.":
    "{n} आइटम की कीमत बदलें? उनकी बिक्री कीमत अपडेट होगी।",
  "Apply Price Changes to {n} Dishes": "{n} डिश की कीमत बदलें",
  "Category Bulk Price Adjuster": "श्रेणी की कीमतें एक साथ बदलें",
  "Error updating some items": "कुछ आइटम अपडेट नहीं हुए",
  "Fixed +/-": "तय रकम +/-",
  "Increase or decrease selling prices across an entire category or all dishes at once.":
    "पूरी श्रेणी या सभी डिश की कीमत एक साथ घटाएँ या बढ़ाएँ।",
  "New Price": "नई कीमत",
  "Target Category": "कौन-सी श्रेणी",
  "Updating prices…": "कीमतें अपडेट हो रही हैं…",
  "Value ({x})": "मान ({x})",
  "Value (e.g. +10 or -5)": "मान (जैसे +10 या -5)",
  "Save price": "कीमत सहेजें",
  "Your outlet sets this price. Everything else about the dish comes from Brand HQ.":
    "इस डिश की कीमत आपका आउटलेट तय करता है। बाकी सब ब्रांड HQ से आता है।",
};
