/**
 * Maps the English wording of the entry screens to Hindi. The keys are the displayed sentences
 * themselves, with plain characters such as & where the JSX has an entity, so rewording a screen
 * means changing its key here too. The marks {x} and {t} stand where a screen inserts a value and
 * must survive translation, though they may move: "If an account exists for {x}" becomes "अगर {x}
 * का खाता है". Some keys stop in mid-sentence because a link or name follows on the screen, and
 * their translations end in a colon to lead into it.
 */
export const TEXTS = {
  "For the account": "इस खाते के लिए:",
  "{t}. Ask for a new one here.": "{t}। यहाँ नया माँगें।",
  "📱 Download Android App (APK)": "📱 Android ऐप डाउनलोड करें (APK)",
  "6 Interactive Views": "6 अलग-अलग भूमिकाएँ",
  "All Business Types": "सभी तरह के कारोबार",
  "At least 8 characters.": "कम से कम 8 अक्षर।",
  "Authenticated internal QA & staging verification against the shared demo Supabase database. Public visitors should use the":
    "साझा डेमो डेटाबेस पर आंतरिक जाँच के लिए। बाकी लोग यहाँ जाएँ:",
  "Authenticating…": "जाँच हो रही है…",
  "Back to sign in": "साइन इन पर वापस",
  "Choose a new password": "नया पासवर्ड चुनें",
  "Connect the {x} database": "{x} डेटाबेस जोड़ें",
  "Corporate Chain HQ & Connected Franchisee Store": "चेन का मुख्यालय और जुड़ा आउटलेट",
  "Could not request password reset.": "पासवर्ड रीसेट नहीं माँगा जा सका।",
  "Demo data is deleted when your session ends (sign-out, 20 min without an open demo tab, or after 3 hours). Runs 100% locally in this browser.":
    "सत्र ख़त्म होने पर डेमो डेटा मिट जाता है (साइन आउट, 20 मिनट तक कोई टैब खुला न हो, या 3 घंटे बाद)। सब कुछ इसी ब्राउज़र में चलता है।",
  Dismiss: "हटाएँ",
  "Dizodad Instant Demo": "Dizodad का तुरंत डेमो",
  "Download Android App (APK)": "Android ऐप डाउनलोड करें (APK)",
  "Enter a valid email address.": "सही ईमेल पता डालें।",
  "Enter your account email to receive a password reset link. Staff accounts using a PIN/username without an email should ask their Restaurant Admin or Manager to reset their password in":
    "पासवर्ड बदलने का लिंक पाने के लिए अपना ईमेल डालें। जिनका खाता PIN/यूज़रनेम से है और ईमेल नहीं, वे एडमिन या मैनेजर से पासवर्ड बदलवाएँ, यहाँ:",
  "Explore a private sandbox directly in your browser — no account, no password, and changes affect only your browser.":
    "सीधे ब्राउज़र में आज़माएँ — न खाता, न पासवर्ड; बदलाव केवल आपके ब्राउज़र में रहते हैं।",
  "Explore Franchise Roles": "फ़्रैंचाइज़ की भूमिकाएँ देखें",
  "Explore Network KPIs, Master Menu & BOM Recipes, HQ Policy Controls, Commissary Supply, Academy LMS, Audits & Royalties.":
    "नेटवर्क के आँकड़े, मुख्य मेन्यू और रेसिपी, नियम, सप्लाई, ट्रेनिंग, ऑडिट और रॉयल्टी देखें।",
  "Explore Restaurant Roles": "रेस्टोरेंट की भूमिकाएँ देखें",
  "Food Franchise": "फ़ूड फ़्रैंचाइज़",
  "Food Franchise Company": "फ़ूड फ़्रैंचाइज़ कंपनी",
  "HQ + Outlet Views": "मुख्यालय + आउटलेट",
  "If an account exists for {x}, a password reset link has been sent.":
    "अगर {x} का खाता है, तो पासवर्ड बदलने का लिंक भेज दिया गया है।",
  "Instant Browser Demo": "ब्राउज़र का तुरंत डेमो",
  "Instant Demo could not be initialized in this browser. Shared demo accounts are never used as a fallback.":
    "इस ब्राउज़र में डेमो शुरू नहीं हो सका। इसकी जगह साझा डेमो खाते इस्तेमाल नहीं होते।",
  "Instant Local Sandbox": "तुरंत लोकल डेमो",
  "Internal Demo Sign-In": "आंतरिक डेमो में साइन इन",
  "Internal demo Supabase endpoint is not configured in this build.":
    "इस संस्करण में आंतरिक डेमो सेट नहीं है।",
  "Internal Demo Username or Email": "यूज़रनेम या ईमेल",
  "Invalid internal demo username or password.": "ग़लत यूज़रनेम या पासवर्ड।",
  "Live Login →": "असली लॉग इन →",
  "Open Demo": "डेमो खोलें",
  "Operating System for Modern Restaurants": "आधुनिक रेस्टोरेंट का ऑपरेटिंग सिस्टम",
  "Pick any role below to open its workspace immediately in your private browser sandbox.":
    "नीचे कोई भूमिका चुनें, वह तुरंत आपके ब्राउज़र में खुलेगी।",
  "Reset Local Demo": "डेमो रीसेट करें",
  "Resetting…": "रीसेट हो रहा है…",
  "Resume Demo": "डेमो जारी रखें",
  "Save and continue": "सेव करें और आगे बढ़ें",
  "Send link": "लिंक भेजें",
  "Sign In to Internal Demo DB": "आंतरिक डेमो में साइन इन करें",
  "Signing in": "साइन इन हो रहा है",
  "Single or Multi-Venue · Bistro, Fine Dining, Café or QSR":
    "एक या कई रेस्टोरेंट · बिस्ट्रो, फ़ाइन डाइनिंग, कैफ़े या QSR",
  "The back-end URL of the {x} environment is empty in its deployment configuration. Set it to the back end's API URL, which is the address of its API gateway and not that of the hosting panel's dashboard, then restart the server.":
    "{x} का बैक-एंड URL सेटअप में खाली है। वहाँ बैक-एंड के API का पता डालें (होस्टिंग पैनल का नहीं), फिर सर्वर दोबारा शुरू करें।",
  "Try Owner, Manager, Cashier, Waiter, Kitchen KDS, and Diner Table QR ordering — complete with Valet, Stock, Payroll & Settings.":
    "मालिक, मैनेजर, कैशियर, वेटर, किचन और मेहमान का QR ऑर्डर आज़माएँ — वैले, स्टॉक, वेतन और सेटिंग्स के साथ।",
  "Unable to reset local sandbox.": "डेमो रीसेट नहीं हुआ।",
  "Username or Email": "यूज़रनेम या ईमेल",
  "This terminal is locked, or a colleague has taken it over. Sign in with your password to change your account.":
    "यह टर्मिनल लॉक है, या किसी सहकर्मी के पास है। खाता बदलने के लिए अपने पासवर्ड से साइन इन करें।",
  "Wrong username or password.": "यूज़रनेम या पासवर्ड ग़लत है।",
  "you@restaurant.com or staff id": "you@restaurant.com या स्टाफ़ ID",
  "Your browser sandbox has been reset to the clean demonstration baseline.":
    "आपका डेमो शुरुआती हालत में लौट आया।",
  "Your Instant Demo session has ended and all temporary sandbox data was cleared. Select any role below to start a fresh demo.":
    "आपका डेमो ख़त्म हुआ और उसका डेटा मिट गया। नया शुरू करने के लिए कोई भूमिका चुनें।",
  "Your test orders and edits stay private to your device.":
    "आपके टेस्ट ऑर्डर और बदलाव इसी डिवाइस पर रहते हैं।",
};
