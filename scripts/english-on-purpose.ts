// What stays English on every screen. A single text can also stand in `texts.hi.ts` and
// `texts.ko.ts` as its own translation.

/** Files from which no text reaches a translated screen, or whose texts have translations of their own. */
const FILES: Record<string, RegExp> = {
  "paper that leaves a printer, and its previews":
    /^client\/(receipts\/|pos\/cash-drawer\/open-drawer\.|kitchen\/chits\/chit-document|pos\/bill\/(BillPaper|FoodCoupons|bill|drawn-bill|thermal-papers|print-bill)\.|guest\/order-terminal\/receipt\.|valet\/papers\/print-tag|printing\/(test-page|label|browser-print|print-text|drawn-page)|settings\/receipts-devices\/receipt\/(receipt-fields|designer\/editing))/,
  "what printers and their services are told":
    /^client\/printing\/(printer-brands|printer-web-services|pcl|pwg|star|encode|device-links|companion-apps|print-service|dispatcher|usb-pairing|discovery\/(demo-printers|lan-probes)|setup\/platform-setup)/,
  "names of devices and of what they speak":
    /^client\/settings\/(receipts-devices\/hardware\/(vocabulary|scan)|sales-payments\/payments\/TerminalCard)/,
  "messages to guests, which the restaurant words itself":
    /^client\/(core\/messages\/|marketing\/customer-list\/greetings|settings\/guest-experience\/birthday-email)/,
  "the log of a database's copy, and what is sent to its new server":
    /^client\/platform\/system\/transfer\./,
  "questions to an AI": /^client\/ai\/(tasks\/|dish-media\/prompts)/,
  "the help, which has translations of its own":
    /^client\/shell\/help\/(guides|ai-guide|hi|ko)\.ts/,
  "invented records that make a start or a sample":
    /^client\/(onboarding\/starter-menu|core\/demo\/|floor\/editing\/(palette|starter-restaurant)|valet\/board\/demo-fleet|team\/staff\/first-login|platform\/(first-passwords|money\/gateways)|settings\/modules-integrations\/partners\/demo-guests)/,
  "ranges of letters that a browser is told": /^client\/core\/theme\/sign-fonts/,
  "what translates": /^client\/core\/language\/(translate-|spoken-names)/,
  "the kit, for developers": /^client\/core\/ui\/KitPage/,
};

/** Names and signs: a text of nothing else needs no translation. */
const NAMES = new Set(
  `Dizodad DizodadPay Swiggy Zomato Magicpin Uber Eats UrbanPiper Google Gemini Pay Gmail OpenAI ChatGPT xAI Grok
  MiniMax OpenRouter Cashfree SoftPOS Razorpay Stripe Paytm PhonePe Amazon BHIM CRED Visa Mastercard Amex RuPay
  Twilio Vonage MessageBird WhatsApp OpenStreetMap Windows Mac macOS Linux Ubuntu Android iOS iPadOS iPad iPhone
  Chromebook Surface AirPrint Mopria Epson Zebra Star Brother Canon HP Honeywell Munbyn TSC Xprinter QZ Tray RawBT
  COCO FOFO FOCO NEFT RTGS UPI QR SMS CSV PDF AI API ID IP MAC LAN USB Vision BLE HTTP HTTPS IPP KDS POS VPA UTR OTP Wi Fi R VIP SOP CAPA PG FK REF PS GST VAT IFSC SWIFT SOS HQ XY Hz mm px auto KB MB km ms Solvenne Supabase PostgreSQL SQL JSON Dineout Dining
  ESC PCL ZPL TSPL LPD EPF ESI SOCSO PERKESO KWSP SIP EIS WPS SIF STARTTLS SSL TLS Port Ctrl Shift Click Rs Hindi Korean English Portuguese Spanish French German Italian Arabic Noto Color Emoji Sans KR Devanagari OpenStreetMap
  BMW Audi Lexus Volvo Jaguar Land Rover Porsche Maruti Suzuki Hyundai Tata Toyota KA AB UTC`
    .toLowerCase()
    .split(/\s+/),
);

/** Texts for developers and their log, signals to devices, and files for other programs. */
const TECHNICAL = [
  /must be used inside|requires a browser environment|global factory|^Unknown date field|^This belongs on|^Tickets stand on|^noindex|^A newer version of this program|^Nothing is known here of the gateway|^There are not so many permissions/,
  /^¤ (could not be loaded|is gone)$/,
  /^Failed to (forget|store|remember|keep) |^Bearer |^POST \(|^Webhook \/|\(:\d+\)|\(Port \d+\)|^IPP\/|^(Epson Smart|AirPrint \/|Star WebPRNT)/,
  /^ESC\/POS|^(PAX|LINK|PROTOCOL)\b|-> |^-- |\|\|\||^TEST |^Ctrl\+/,
  /^[^,]+(,[^ ][^,]*){3,}$|^accelerometer; |^\*, |^STAFF [A-Z]+|^(Stock Qty|Prep Minutes)$/,
  /^(out|dist)\/|@example|\{\{|^\(?\w+(-\w+)? (>=|<=|<|>) |^\((min|max)-width|^[\d.]+(px|rem) |monospace$|^-\w+-\d|^\[type=|^\\\[|^chip /,
  /^en-IN, |^eyJ|^Sample · |rgb\(|^¤I is|^dish description$|^↩ Undo¤|^OpenAI GPT|:¤$|\(Local:¤\)|^Selected provider: Managed AI¤$|^\{restaurant_name\} and /,
  // Names that are stored as they are made.
  /^(Lot [AB] - \d+|Basement B\d)$/,
  / (Printer|Cash Drawer|Bluetooth)$|\(System USB|^Dizodad User$|^Staff User$/,
  // Each partner has a text of its own.
  /^⚡ Verify ¤$|\(USB:¤\)/,
  /^\{"|^Store@|^¤ What you tap|^Runtime script error$|^Unhandled promise|sans-serif$|^Dizodad Live Capture/,
  // An outlet without a code of its own.
  /^OUT · |-OUT-¤/,
];

/** Invented names, and what a restaurant words itself. */
const SAMPLES = [
  "Asha R.",
  "Ishaan V.",
  "Asha Rao",
  "Margherita Pizza",
  "butter chicken",
  "spring roll",
  "Restaurant VIP Club",
  "Branch Local Cashback Rewards",
  "Example Foods Pvt Ltd",
  "Sunrise Dining Group",
  // What bank statements say.
  "Bill ¤",
  "Table Bill Sample",
  // Mails and messages.
  "Hello ¤, your vehicle (¤, Tag ¤) status: ¤.",
  "Hello , your vehicle (¤, Tag ¤) status: ¤.",
  "Hello ¤, order from ¤:",
  "Hello, order from ¤:",
  "Happy Birthday from {restaurant_name}!",
  "Thank you for dining with us!",
  "Still to pay",
  "Thank you for your visit",
  "Welcome to ¤",
  "Your guest account",
  "¤ is your code for ¤. It holds for 15 minutes.",
  "¤: Your Order Number is #¤ (¤). Items: ¤. Paid: ¤.¤ Please watch for #¤ at the counter!",
  "Paid by ¤",
  "Hi ¤, your table at ¤ is ready! Please come to the host stand.",
  "Variables: {customer_name}, {restaurant_name}, {tag_number}, {car_make}, {license_plate}, {car_url}",
  "Your code: ¤",
  "Hi ¤, your table for ¤ at ¤ is ready! Please check in at the host stand.",
  "Your receipt from ¤ (order #¤)",
  "¤: Your Order Number is #¤ (¤). Paid: ¤. Please watch for #¤ at the counter!",
  "Hi",
  "¤ VIP Club",
  "¤ Local Cashback Rewards",
  "© OpenStreetMap contributors",
  "Suggested Gratuity: 15%: ₹190 | 18%: ₹225 | 20%: ₹250",
  "Flat 20% Off via Swiggy Dineout Pay",
  "Zomato Gold: 1+1 on Mains & Buffets",
  "Flat 25% Off + 15% Magic Points Cashback",
  "Dizodad Global Coalition Pass",
  "Hospitality Group Shared Rewards",
  "Dizodad Global Network Pass",
  "Sister Restaurants Group Club",
  "Signature Connoisseur Dining Miles",
];

/**
 * Tells whether a whole file is left out of translation; one matching pattern of `FILES` is
 * enough, and their keys only say why. The patterns are anchored at `client/`, so the path has to
 * be relative to the project's root, with forward slashes: `client/receipts/a.ts` matches the
 * first pattern, while `./client/receipts/a.ts` matches none. Most patterns end without an anchor
 * and so cover whatever begins that way, new files included: a file put into `client/receipts/` is
 * exempt from its first day. None has the `g` flag, with which `test` would remember its position
 * between calls.
 */
export const isEnglishThroughout = (file: string) =>
  Object.values(FILES).some((files) => files.test(file));

/**
 * Any one of four reasons is enough: a letter in Devanagari or Hangul, an exact entry of
 * `SAMPLES`, a form in `TECHNICAL`, or nothing but known names. For the last, the text is cut into
 * words that start with a letter, and case is ignored: "Google Pay" passes, "Pay now" fails at
 * "now". A hyphen parts words, so "Wi-Fi" is looked up as "wi" and "fi", which `NAMES` has to hold
 * singly. A text without letters, such as "₹ 250", has no words and passes, since `every` is true
 * of an empty list. Samples must agree to the letter, `¤` included: "Bill ¤" passes, "Bill 12"
 * doesn't.
 */
export const isEnglishOnPurpose = (text: string) =>
  /[\u0900-\u097f\uac00-\ud7af]/.test(text) ||
  SAMPLES.includes(text) ||
  TECHNICAL.some((form) => form.test(text)) ||
  (text.match(/\p{L}[\p{L}\d]*/gu) ?? []).every((word) => NAMES.has(word.toLowerCase()));
