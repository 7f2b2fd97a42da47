/**
 * Hindi wording for the kitchen's ticket notices, looked up by the English sentence. Most of these
 * sentences are written in missing-tickets.ts, where counts and places are already filled in: "2
 * kitchen tickets not printed (Table 7 #12, takeaway #13)" belongs to the key with {n} and {x}. A
 * sentence reworded there no longer equals its key here, so both change together. One ticket and
 * several have keys of their own because the Hindi verb changes with the number, हुआ for one and
 * हुए for more.
 */
export const TEXTS = {
  "{n} kitchen ticket not printed ({x})": "{n} किचन टिकट प्रिंट नहीं हुआ ({x})",
  "{n} kitchen tickets": "{n} किचन टिकट",
  "{n} kitchen tickets not printed ({x})": "{n} किचन टिकट प्रिंट नहीं हुए ({x})",
  "1 kitchen ticket": "1 किचन टिकट",
  "1 kitchen ticket not printed ({x} and {n} more)": "1 किचन टिकट प्रिंट नहीं हुआ ({x} और {n} बाकी)",
  "Check the printer's power, paper and cable.": "प्रिंटर की बिजली, काग़ज़ और केबल जाँचें।",
  "It is there": "आ गया है",
  "It may have come out. Look at the printer before you print it again.":
    "शायद निकल चुका है। फिर प्रिंट करने से पहले प्रिंटर देखें।",
  "Not needed": "ज़रूरत नहीं",
  "Don't print": "प्रिंट न करें",
  "Fold this notice": "यह सूचना समेटें",
  "{x} won't be printed any more. Who only wants this notice out of the way can fold it.":
    "{x} अब प्रिंट नहीं होगा। सिर्फ़ यह सूचना हटानी हो, तो इसे समेट दें।",
  "Print again": "फिर प्रिंट करें",
  "The kitchen wasn't told what is cancelled ({x})": "किचन को नहीं बताया गया कि क्या रद्द है ({x})",
  "This printer needs you to press Print.": "इस प्रिंटर के लिए 'प्रिंट' दबाएँ।",
  "No open till reaches this printer. Check its power and cable: then it prints by itself.":
    "कोई खुला टिल इस प्रिंटर तक नहीं पहुँचता। बिजली और केबल जाँचें: फिर यह अपने आप प्रिंट करेगा।",
  "Another device has its address here. Is it the new printer?":
    "यहाँ इसके पते पर कोई दूसरा डिवाइस है। क्या यह नया प्रिंटर है?",
  "This station has no printer any more: tell the kitchen.":
    "इस स्टेशन पर अब कोई प्रिंटर नहीं है: किचन को बताएँ।",
  "It is the new one": "यह नया प्रिंटर है",
  "Only who may change the settings can tell which printer is yours":
    "कौन-सा प्रिंटर आपका है, यह सिर्फ़ सेटिंग बदलने वाले ही बता सकते हैं",
};
