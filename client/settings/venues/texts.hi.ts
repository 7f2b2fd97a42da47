/**
 * Maps the English wording of the venue list and the new restaurant dialog to Hindi. The keys must
 * match the English text exactly, including the ＋ and ✓ signs and the trailing asterisks, so a
 * change of wording there needs the same change here. The {x} placeholder has to stay in the
 * translation: for a venue called Marigold the success message reads रेस्टोरेंट "Marigold" बन गया.
 * Venue and Venues deliberately remain separate keys although they share one Hindi word.
 */
export const TEXTS = {
  "＋ Create New Restaurant": "＋ नया रेस्टोरेंट बनाएँ",
  '✓ Restaurant "{x}" created successfully!': '✓ रेस्टोरेंट "{x}" बन गया!',
  "Business Day Start Time": "दिन शुरू होने का समय",
  "Choose which venue to configure or switch your active session.":
    "किसे सेट करना है चुनें, या चालू रेस्टोरेंट बदलें।",
  Configure: "सेट करें",
  "Corporate HQ": "कॉर्पोरेट HQ",
  "Create restaurant": "रेस्टोरेंट बनाएँ",
  "Franchise Outlet": "फ़्रैंचाइज़ी आउटलेट",
  "Legal Entity / Registered Business Name": "रजिस्टर्ड कंपनी का नाम",
  "Legal: {x}": "क़ानूनी नाम: {x}",
  "Menu prices include tax (VAT / GST gross pricing)": "कीमत में टैक्स शामिल (VAT / GST)",
  "Operating Currency": "मुद्रा",
  "Order times, shift reporting, and kitchen timers will be formatted in this zone.":
    "ऑर्डर, शिफ़्ट और किचन टाइमर इसी समय में दिखेंगे।",
  "Please enter a restaurant name": "रेस्टोरेंट का नाम लिखें",
  "Please enter the restaurant address": "रेस्टोरेंट का पता लिखें",
  "Restaurant / Branch Name *": "रेस्टोरेंट / शाखा का नाम *",
  "Restaurant Street Address *": "रेस्टोरेंट का पता *",
  "Restaurants & Locations": "रेस्टोरेंट और जगहें",
  "Set up a new restaurant location or branch. Floor plans, initial kitchen stations, and default workflow settings will be automatically initialized.":
    "नई शाखा बनाएँ। फ़्लोर, किचन स्टेशन और सर्विस का क्रम अपने आप तैयार होंगे।",
  "Switch session": "यहाँ जाएँ",
  Venue: "रेस्टोरेंट",
  Venues: "रेस्टोरेंट",
};
