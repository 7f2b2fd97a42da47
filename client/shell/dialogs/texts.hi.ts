/**
 * Hindi wording for the workspace dialog, keyed by the full English sentence. In "Currently
 * switched via PIN" {x} stands for the person's name and {t} for the role, while in "Viewing {t}
 * workspace layout" {t} is the workspace label.
 */
export const TEXTS = {
  "Currently switched via PIN to {x} ({t}).": "अभी PIN से {x} ({t}) हैं।",
  "Handing this device to another employee?": "यह डिवाइस किसी और को दे रहे हैं?",
  "Layout only — your permissions never shrink or expand here.":
    "सिर्फ़ लेआउट — आपकी अनुमतियाँ नहीं बदलतीं।",
  "Open screen": "स्क्रीन खोलें",
  "Picking a focused workspace brings that role's tools to the top of your sidebar, bottom bar and Today screen while keeping every area you have access to available.":
    "कोई काम चुनने पर उसके औज़ार साइडबार, नीचे की पट्टी और “आज” में ऊपर आते हैं। बाकी सब भी उपलब्ध रहता है।",
  "Switched to All functions layout": "“सभी काम” वाला लेआउट चुना",
  "Use a 4-digit staff PIN to change the active staff member and their permissions.":
    "कर्मचारी और उनके अधिकार बदलने के लिए 4 अंकों का PIN डालें।",
  "Viewing {t} workspace layout": "{t} का लेआउट दिख रहा है",
  "Workspace view": "वर्कस्पेस व्यू",
};
