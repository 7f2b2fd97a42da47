/**
 * Maps the English texts of the menu scan to Hindi. A key repeats the English wording exactly,
 * including dashes and ellipses, with placeholders such as {n}, {n2} and {x} for the changing
 * parts, so a text reworded in the scan needs the same change here. Hindi may put the placeholders
 * in another order, as in "{n2} श्रेणियों में {n} डिश". English singular and plural are separate
 * keys, even where the Hindi is the same. The sentence around the settings link is split in two:
 * one value opens the bracket and the other closes it, so they must be changed together.
 */
export const TEXTS = {
  ") reads dishes, categories, prices, and colour-coded dietary symbols automatically:":
    ") डिश, श्रेणी, कीमत और आहार के रंगीन निशान अपने-आप पढ़ता है:",
  "{n} dishes across {n2} categories": "{n2} श्रेणियों में {n} डिश",
  "{n} dishes across {n2} categories.": "{n2} श्रेणियों में {n} डिश।",
  "{t} dishes {n}–{n2} of {n3} online (ingredients & Veg/Non-Veg/Egg)…":
    "{t}: डिश {n}–{n2} / {n3} (सामग्री और आहार)…",
  "✨ Optional AI food photos after import": "✨ इम्पोर्ट के बाद चाहें तो AI फ़ोटो",
  "AI Menu Builder — {n}%": "AI मेन्यू बिल्डर — {n}%",
  "AI paper menu scanner is not configured yet": "AI मेन्यू स्कैनर अभी सेट नहीं है",
  "Analyze {n} Page, Research & Build Menu": "{n} पन्ना पढ़ें और मेन्यू बनाएँ",
  "Analyze {n} Pages, Research & Build Menu": "{n} पन्ने पढ़ें और मेन्यू बनाएँ",
  "Analyzing & researching menu ({n}%)…": "मेन्यू पढ़ा जा रहा है ({n}%)…",
  "Checking green Veg, red Non-Veg & yellow Egg symbols on page {n} of {n2}…":
    "पन्ना {n} / {n2}: वेज, नॉन-वेज और अंडे के निशान देखे जा रहे हैं…",
  "Checking standard allergens, spice levels & stations for dishes {n}–{n2}…":
    "डिश {n}–{n2} के एलर्जन, तीखापन और स्टेशन देखे जा रहे हैं…",
  "Could not read the menu file.": "मेन्यू की फ़ाइल पढ़ी नहीं जा सकी।",
  "Done! Structured {n} dishes across {n2} categories.": "हो गया! {n} डिश {n2} श्रेणियों में।",
  "Done! Structured {n} dishes across {n2} category.": "हो गया! {n} डिश {n2} श्रेणी में।",
  "Est. ~{x} left": "क़रीब {x} बाकी",
  "Extracting remaining items & sections on page {n}…": "पन्ना {n}: बाकी आइटम पढ़े जा रहे हैं…",
  "Finalizing with AI…": "AI पूरा कर रहा है…",
  "Finished reading page {n} of {n2} — found {n3} dish so far…":
    "पन्ना {n} / {n2} पढ़ा — अब तक {n3} डिश…",
  "Finished reading page {n} of {n2} — found {n3} dishes so far…":
    "पन्ना {n} / {n2} पढ़ा — अब तक {n3} डिश…",
  "HD Prep": "तैयारी",
  Imported: "इम्पोर्ट किया",
  "Menu scan cancelled.": "मेन्यू स्कैन रद्द हुआ।",
  "No dishes could be clearly read from those menu photos. Try taking closer, well-lit photos (one page per photo) or switching to a fast vision model like gemini-3.5-flash-lite or gpt-6.1-terra in Settings → AI assistant.":
    "इन फ़ोटो से कोई डिश साफ़ नहीं पढ़ी गई। पास से, अच्छी रोशनी में फ़ोटो लें (एक फ़ोटो में एक पन्ना), या सेटिंग्स → AI सहायक में gemini-3.5-flash-lite या gpt-6.1-terra चुनें।",
  "Organizing {n} dishes into structured menu categories…": "{n} डिश को श्रेणियों में रखा जा रहा है…",
  "Page {n}": "पन्ना {n}",
  "Page {n} was heavy — automatically retrying in fast compact mode…":
    "पन्ना {n} भारी था — हल्के तरीके से फिर कोशिश…",
  "Pages: {n}/{n2} · Dishes: {n3}": "पन्ने: {n}/{n2} · डिश: {n3}",
  "Pages: {n}/{n2} · Dishes: {n3} · Researched: {x}": "पन्ने: {n}/{n2} · डिश: {n3} · खोजी गईं: {x}",
  "Preparing {n} high-resolution menu page for sharp AI vision reading…": "{n} पन्ना तैयार हो रहा है…",
  "Preparing {n} high-resolution menu pages for sharp AI vision reading…": "{n} पन्ने तैयार हो रहे हैं…",
  "Preparing high-resolution page {n} of {n2} ({x})…": "पन्ना {n} / {n2} तैयार हो रहा है ({x})…",
  "Read Menu": "पढ़ना",
  "Reading all columns, dish titles & prices on page {n} of {n2}…":
    "पन्ना {n} / {n2}: डिश के नाम और कीमतें पढ़ी जा रही हैं…",
  Research: "खोज",
  "Researched {n} of {n2} dishes (dietary tags, descriptions, allergens & categories)…":
    "{n2} में से {n} डिश की जानकारी मिली…",
  "Settings → AI assistant": "सेटिंग्स → AI सहायक",
  "Snap Another Page": "एक और पन्ना लें",
  "Snap photos of your printed paper menu (up to {x} pages)": "अपने छपे मेन्यू की फ़ोटो लें ({x} पन्नों तक)",
  "Take Photo of Menu": "मेन्यू की फ़ोटो लें",
  "Up to {n} menu pages can be scanned in one batch": "एक बार में {n} पन्ने तक स्कैन हो सकते हैं",
  "Uploading page {n} of {n2} to Vision AI…": "पन्ना {n} / {n2} AI को भेजा जा रहा है…",
  "We read {n} dishes from your menu, but paused extra online research: {x}":
    "आपके मेन्यू से {n} डिश पढ़ीं, पर ऑनलाइन खोज रुकी: {x}",
  "Writing customer descriptions & grouping categories for dishes {n}–{n2}…":
    "डिश {n}–{n2} का विवरण और श्रेणी लिखी जा रही है…",
  "Your configured online AI Vision model (from": "आपका चुना हुआ AI मॉडल (",
};
