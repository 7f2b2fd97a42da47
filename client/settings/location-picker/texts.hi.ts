/**
 * Pairs the English texts of the location picker and its address search with Hindi ones. The keys
 * repeat the English wording exactly, emoji and punctuation included, so a text changed in the
 * picker needs its key changed here as well. Marks in braces stand for inserted values: {n} and
 * {n2} for numbers, {t} for the browser's error message, {x} for the app's address. Each
 * translation must carry the same marks as its key, though their place in the sentence may differ.
 * "Boutique" and "Resort" also stand alone because the radius buttons show only the first word of
 * a description.
 */
export const TEXTS = {
  "(Click anywhere or drag the 📍 pin to adjust)": "(कहीं भी दबाएँ या 📍 पिन खींचें)",
  "{n} meters": "{n} मीटर",
  "{n} meters ({n2} hectares)": "{n} मीटर ({n2} हेक्टेयर)",
  "{n}m radius": "{n} मीटर दायरा",
  "✓ Clock in and out though gps is enables": "✓ GPS से ड्यूटी चालू है",
  "📍 Full Address (Saved with Restaurant profile)": "📍 पूरा पता (प्रोफ़ाइल में सेव)",
  "📍 My Location": "📍 मेरी जगह",
  "📝 Use Pin Address": "📝 पिन का पता लें",
  "📡 Locating…": "📡 खोज रहे हैं…",
  "🔄 Reverse Geocoding…": "🔄 पता खोज रहे हैं…",
  "🔍 Global Address Lookup (Type to search worldwide)": "🔍 पता खोजें (दुनिया भर में)",
  "🔒 Clock in and out is locked. In order to use the clock in and out functions the exact location of the restaurant has to be placed on the map.":
    "🔒 ड्यूटी बंद है। नक्शे पर रेस्टोरेंट की सही जगह लगाएँ।",
  "🗺️ Pin Location on Map & Geofence Perimeter": "🗺️ नक्शे पर पिन और ड्यूटी का दायरा",
  "Address search service unavailable. Please pin your location on the map manually.":
    "पता खोज अभी बंद है। नक्शे पर ख़ुद पिन लगाएँ।",
  "Allows employees to clock in up to {n} minutes prior to their shift start time (e.g. for apron prep & briefing).":
    "शिफ़्ट से {n} मिनट पहले ड्यूटी शुरू कर सकते हैं (तैयारी के लिए)।",
  "Boundary Radius:": "दायरा:",
  Boutique: "छोटी जगह",
  "Boutique / Cafe": "छोटी दुकान / कैफ़े",
  "Could not acquire location: {t}": "जगह नहीं मिली: {t}",
  "e.g. 12 Hill Road, Bandra West, Mumbai 400050": "जैसे 12 हिल रोड, बांद्रा वेस्ट, मुंबई 400050",
  "Early Clock-In Grace Period (Minutes)": "जल्दी आने की छूट (मिनट)",
  "Enforce Geofence Boundary on Clock In & Out": "ड्यूटी शुरू और ख़त्म पर दायरा जाँचें",
  "Geolocation is not supported by your browser": "यह ब्राउज़र लोकेशन नहीं बता सकता",
  "ℹ️ In order to use the clock in and out functions the exact location of the restaurant has to be placed on the map.":
    "ड्यूटी के लिए नक्शे पर रेस्टोरेंट की सही जगह लगाएँ।",
  "If your address is not found in the search lookup, you can place the pin on the map and write or refine your exact address here.":
    "पता न मिले तो नक्शे पर पिन लगाएँ और पता यहाँ लिखें।",
  "Large Dining Room": "बड़ा हॉल",
  "Large Venue / Mall": "बड़ी जगह / मॉल",
  "Latitude (°N)": "अक्षांश (°N)",
  "Location result": "मिली जगह",
  "Longitude (°E)": "देशांतर (°E)",
  "Mobile & GPS Clock-In Policy Enforcement": "मोबाइल और GPS ड्यूटी के नियम",
  "No addresses found. You can click on the map to pin the location and type the address manually.":
    "पता नहीं मिला। नक्शे पर जगह दबाएँ और पता लिखें।",
  "Not pinned yet": "अभी नहीं लगा",
  "Pinned at {n}, {n2}": "पिन लगा: {n}, {n2}",
  "Clock-in works only inside the {n}m perimeter circle. Who leaves it is clocked out automatically while their page is open.":
    "हाज़िरी सिर्फ़ {n}मी के घेरे के अंदर लगती है। जो घेरे से बाहर जाता है, उसका पेज खुला हो तो उसकी छुट्टी अपने आप लग जाती है।",
  "Require Scheduled Shift for Clock-In (Reject Private Visits)":
    "शिफ़्ट होने पर ही ड्यूटी (निजी आना नहीं)",
  Resort: "रिज़ॉर्ट",
  "Resort / Campus": "रिज़ॉर्ट / कैंपस",
  "Restaurant Pin:": "रेस्टोरेंट का पिन:",
  "Select Matching Location": "सही जगह चुनें",
  "Staff can only clock in automatically within {n}m or record GPS-verified shifts once the restaurant coordinates are pinned.":
    "पिन लगने पर ही स्टाफ़ {n} मीटर के अंदर से ड्यूटी शुरू कर सकता है।",
  "Standard Restaurant (Default)": "आम रेस्टोरेंट (डिफ़ॉल्ट)",
  "Street, landmark, city or postal code, e.g. MG Road Bengaluru, 10117 Berlin":
    "सड़क, पहचान, शहर या पिन कोड, जैसे MG Road Bengaluru",
  "When enabled, employees who visit the restaurant outside their scheduled shifts will not be allowed to clock in. Prevents accidental clock-ins during private leisure visits.":
    "शिफ़्ट के बाहर आए कर्मचारी ड्यूटी शुरू नहीं कर सकते। ग़लती से हाज़िरी नहीं लगती।",
  "Browsers tell where a device is only over https, and this address has none. Type the restaurant's address above, or tap its place on the map.":
    "ब्राउज़र डिवाइस की जगह सिर्फ़ https पर बताते हैं, और इस पते पर https नहीं है। ऊपर रेस्टोरेंट का पता लिखें, या नक़्शे पर उसकी जगह छुएँ।",
  "⚠️ Nobody can clock in on a phone yet": "⚠️ अभी कोई फ़ोन से क्लॉक-इन नहीं कर सकता",
  "Phones tell where they are only over https, and {x} has none. So:":
    "फ़ोन अपनी जगह सिर्फ़ https पर बताते हैं, और {x} पर https नहीं है। इसलिए:",
  "Clock people in yourself, with “Manager clock-in override” in the Staff Directory":
    "स्टाफ़ सूची में “मैनेजर क्लॉक-इन ओवरराइड” से लोगों को ख़ुद क्लॉक-इन करें",
  "Or switch “Enforce Geofence Boundary on Clock In & Out” off, below":
    "या नीचे जियोफ़ेंस की पाबंदी बंद करें",
  "Or switch the geofence off in the clock-in location rules":
    "या क्लॉक-इन के जगह वाले नियमों में जियोफ़ेंस बंद करें",
  "Or give this server an address with https; its README says how":
    "या इस सर्वर को https वाला पता दें; तरीक़ा उसकी README में है",
};
