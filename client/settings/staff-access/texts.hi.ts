/**
 * Hindi wording for the staff access screens, keyed by the English text those screens show. Values
 * that vary are written as placeholders: {n} and {n2} for numbers, {t} and {x} for words, so "1.
 * Outside 150m perimeter" belongs to "1. Outside {n}m perimeter". A translation has to keep the
 * placeholders of its key. Sentences with a link inside appear both whole, with {t} for the link,
 * and as the pieces around it. The geofence sentence has one entry with the shift clause and one
 * without. When an English text changes in a component, its key here must change with it.
 */
export const TEXTS = {
  ", or don't require shifts if you work with casual staff.":
    ", या कैज़ुअल स्टाफ़ हो तो शिफ़्ट ज़रूरी न रखें।",
  "✓ Market access saved for {x}": "✓ {x} की मार्केट अनुमति सेव हुई",
  "✓ Reset {t} template to system defaults": "✓ {t} का टेम्पलेट डिफ़ॉल्ट पर लौटा",
  "1. Outside {n}m perimeter": "1. {n} मीटर के दायरे से बाहर",
  "2. No scheduled shift today": "2. आज कोई शिफ़्ट नहीं",
  "3. Arrived > {n}m early": "3. {n} मिनट से ज़्यादा जल्दी आए",
  "A change applies at once to everybody who holds the role. Viewing the app as another role never gives more than these permissions.":
    "बदलाव उस भूमिका के सभी पर तुरंत लागू। दूसरी भूमिका से देखने पर भी इससे ज़्यादा हक़ नहीं मिलते।",
  "Allow more minutes, such as 60 for prep cooks, or move the start of the shift.":
    "ज़्यादा मिनट दें, जैसे तैयारी वालों को 60, या शिफ़्ट का समय बदलें।",
  "Blocked when an employee visits off-duty without a roster entry.":
    "छुट्टी पर आए, बिना रोस्टर के कर्मचारी रुकते हैं।",
  "Checks where staff are, and whether they have a shift, when they clock in or out on their phones.":
    "फ़ोन से ड्यूटी लगाते समय जगह और शिफ़्ट जाँचता है।",
  "Clock-in (/myself)": "ड्यूटी (/myself)",
  "Clock-in geofence & shift rules": "ड्यूटी की जगह और शिफ़्ट के नियम",
  "Clock-in opens {n} minutes before shift start.": "शिफ़्ट से {n} मिनट पहले ड्यूटी खुलती है।",
  "Currently allowed (Require Scheduled Shift is off).": "अभी छूट है (शिफ़्ट ज़रूरी नहीं)।",
  "Customized for this restaurant": "इस रेस्टोरेंट के लिए बदला हुआ",
  "Decides which screens and sensitive actions managers, supervisors, cashiers, waiters, kitchen and bar staff may use.":
    "मैनेजर, सुपरवाइज़र, कैशियर, वेटर, किचन और बार कौन सी स्क्रीन और काम कर सकते हैं।",
  "Define default capabilities for staff accounts assigned to this role in your restaurant.":
    "इस भूमिका वाले स्टाफ़ के डिफ़ॉल्ट हक़ तय करें।",
  "Early grace buffer must be between 0 and 240 minutes": "जल्दी की छूट 0 से 240 मिनट हो",
  "Failed to reset": "रीसेट नहीं हुआ",
  "Failed to save market access: {t}": "मार्केट की अनुमति सेव नहीं हुई: {t}",
  "Failed to save template": "टेम्पलेट सेव नहीं हुआ",
  "For example, the phone reports 240 m away, in the car park.": "जैसे फ़ोन 240 मीटर दूर पार्किंग में है।",
  "Lets whole staff roles open the seller portal or the placement and ad market.":
    "पूरी भूमिका को सेलर पोर्टल या विज्ञापन मार्केट खोलता है।",
  "Manage individual staff in Team": "एक-एक स्टाफ़ टीम में सँभालें",
  "Manage shifts on Team": "शिफ़्ट टीम में सँभालें",
  "Market access grants updated": "मार्केट की अनुमति बदली",
  "Marketplace & Ad Market role access": "मार्केट और विज्ञापन मार्केट की अनुमति",
  "Navigation & Page Access": "पेज की अनुमति",
  "Navigation Menu": "नेविगेशन मेन्यू",
  "No changes to save": "सेव करने को कुछ नहीं",
  "Open a market area to whole roles here, or to single employees in Team → staff profile → Market access.":
    "यहाँ पूरी भूमिका को, या टीम → प्रोफ़ाइल → मार्केट में किसी एक को अनुमति दें।",
  "Open Daily Market": "डेली मार्केट खोलें",
  "Payroll Hours": "वेतन के घंटे",
  "Pin map location": "नक्शे पर पिन लगाएँ",
  "POS Discounts & Voids": "POS छूट और रद्द",
  "Publish the shift in": "शिफ़्ट यहाँ लगाएँ:",
  "Publish the shift in {t}, or don't require shifts if you work with casual staff.":
    "{t} में शिफ़्ट लगाएँ, या कैज़ुअल स्टाफ़ हो तो शिफ़्ट ज़रूरी न रखें।",
  "Radius must be between 25m and 2000m": "दायरा 25 से 2000 मीटर हो",
  "Reports & Cash Access": "रिपोर्ट और कैश की अनुमति",
  "Restaurant admins, platform admins and seller accounts always have access.":
    "रेस्टोरेंट एडमिन, प्लेटफ़ॉर्म एडमिन और सेलर को हमेशा अनुमति है।",
  "Role permission templates": "भूमिकाओं के टेम्पलेट",
  "Save market access": "मार्केट अनुमति सेव करें",
  "Save Template": "टेम्पलेट सेव करें",
  "Saved clock-in location & shift rules": "ड्यूटी की जगह और नियम सेव हुए",
  "Select Role Template to Configure": "भूमिका चुनें",
  "Staff clock in from anywhere, for example while catering at a guest's place.":
    "स्टाफ़ कहीं से भी ड्यूटी लगा सकता है, जैसे बाहर केटरिंग में।",
  "Staff must be within {n}m of the pin, and no earlier than {n2} minutes before a scheduled shift.":
    "स्टाफ़ पिन से {n} मीटर के अंदर हो, और शिफ़्ट से {n2} मिनट से पहले नहीं।",
  "Staff must be within {n}m of the pin.": "स्टाफ़ पिन से {n} मीटर के अंदर हो।",
  "Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager record the attendance in":
    "अंदर आएँ, बड़ी जगह के लिए दायरा 150–250 मीटर करें, या मैनेजर हाज़िरी लगाए:",
  "Step inside, widen the radius to 150–250 m for a large mall or patio, or let a manager record the attendance in {t}.":
    "अंदर आएँ, बड़ी जगह के लिए दायरा 150–250 मीटर करें, या मैनेजर {t} में हाज़िरी लगाए।",
  "System Default": "सिस्टम डिफ़ॉल्ट",
  "Team → Roster": "टीम → रोस्टर",
  "Team Attendance & Timesheets (/team)": "टीम की हाज़िरी और टाइमशीट (/team)",
  "Unsaved changes": "बिना सेव बदलाव",
  "Venue GPS pin placed on map": "GPS पिन लगा है",
  "What staff see when blocked & how to fix it": "रुकने पर स्टाफ़ को क्या दिखता है और हल",
  "Which roles may sell and buy there is set on a page of its own.":
    "वहाँ कौन सी भूमिकाएँ बेच और ख़रीद सकती हैं, यह अलग पेज पर तय होता है.",
  "Open Market access": "मार्केट अनुमति खोलें",
};
