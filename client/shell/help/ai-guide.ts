/*
 * Holds the help guide for the AI features as plain data, with no logic of its own. The guide list
 * puts it second, the list component shows its title and badge, and the reader lays out the rest.
 * It uses parts that the other guides leave out: links into the settings, the catalog of features
 * and the provider key cards. The perm on the guide, a link or a feature is tested when its button
 * is pressed, so the text itself can be read without it.
 */
import type { HelpGuide } from "./help-guide";

/**
 * Serves as the guide's own path, as its matching prefix and as the target of the first link. One
 * constant keeps the three equal: were path and prefix to drift apart, the open button would lead
 * to a page that this guide no longer claims.
 */
const AI_SETTINGS = "/settings/modules-integrations/ai";

/**
 * The id "ai" is more than a name: the list gives that row its chip, the reader picks another
 * heading for the steps, and details can ask for the guide by it. Three features share the path
 * /menu, so their titles have to differ, being the React keys. The academy entry has no perm and
 * therefore opens for everybody, while the others are refused to those who lack the right. Numbers
 * in the step titles are cut off on screen and counted afresh, so keep them in the order of the
 * array.
 */
export const AI_GUIDE: HelpGuide = {
  id: "ai",
  title: "AI Features",
  icon: "ai",
  badge: "Activation, API Keys & Co-Pilot",
  perm: "settings",
  path: AI_SETTINGS,
  openLabel: "Open AI Settings",
  matchPrefixes: [AI_SETTINGS],
  summary:
    "The AI reads paper menus, invoices and receipts, writes dish descriptions, makes dish photos and answers questions about your figures. It only ever suggests: nothing is saved before one of you has looked at it and confirmed it.",
  readMinutes: 4,
  internalLinksTitle: "Where to Activate & Add Your API Key in Settings",
  internalLinksDesc: "One key, entered once, switches the AI on for the whole restaurant.",
  internalLinks: [
    {
      label: "Settings → Modules & Integrations → AI assistant",
      sublabel: "Choose Managed AI or paste & test your API key",
      path: AI_SETTINGS,
      perm: "settings",
      icon: "ai",
      primary: true,
    },
    {
      label: "Settings → 9-Step Setup Wizard",
      sublabel: "Guided restaurant setup & paper menu AI import",
      path: "/settings/setup",
      perm: "settings",
      icon: "sparkles",
    },
  ],
  showAiProviderKeys: true,
  featureCatalogTitle: "All AI Features in Dizodad (Quick Overview)",
  featureCatalog: [
    {
      title: "Paper Menu Photo & PDF Scanner",
      whereLabel: "Menu → Scan Menu",
      path: "/menu",
      perm: "menu",
      icon: "menu",
      desc: "Photograph your printed menu, and its dishes and prices stand ready for your check.",
    },
    {
      title: "Descriptions, Dish Research, Allergens & Translations",
      whereLabel: "Menu → Edit Dish",
      path: "/menu",
      perm: "menu",
      icon: "sparkles",
      desc: "Fills in what guests ask about a dish: what is in it, what it may trigger, and its name in their language.",
    },
    {
      title: "AI Dish Photo & 2s Video Studio",
      whereLabel: "Menu → Dish Media",
      path: "/menu",
      perm: "menu",
      icon: "palette",
      desc: "Makes a photo or a short video of a dish that has none, or a better one from your own photo.",
    },
    {
      title: "Expense Receipt OCR",
      whereLabel: "Expenses → Scan Receipt",
      path: "/expenses",
      perm: "expenses",
      icon: "expenses",
      desc: "Reads the vendor, the date and the amounts from a photo of a receipt.",
    },
    {
      title: "Supplier Invoice & Stock Sheet OCR",
      whereLabel: "Stock → Invoices & Counts",
      path: "/stock",
      perm: "stock",
      icon: "stock",
      desc: "Takes deliveries and handwritten counts over from a photo, line by line.",
    },
    {
      title: "Grounded Report Q&A & Chef Prep Suggestions",
      whereLabel: "Reports → Ask AI",
      path: "/reports",
      perm: "reports",
      icon: "reports",
      desc: "Answers questions from your own sales figures and suggests how much to prepare.",
    },
    {
      title: "Guest Review Replies & Complaint Clustering",
      whereLabel: "Guests → Reviews",
      path: "/guests",
      perm: "guests",
      icon: "guests",
      desc: "Drafts a polite reply to a review and shows which complaints come up again and again.",
    },
    {
      title: "Settings Assistant & SOP / Academy Q&A",
      whereLabel: "Settings & Academy",
      path: "/academy",
      icon: "academy",
      desc: "Finds the right setting for a plain question and answers from your own manuals.",
    },
  ],
  steps: [
    {
      title: "1. Open the AI settings",
      desc: "Press “Open AI Settings” above. Only people who may change settings can do this.",
    },
    {
      title: "2. Choose who provides the AI",
      desc: "“Simple Managed AI” needs nothing from you, where your Dizodad server offers it. Otherwise choose “Advanced Provider mode” and use a key of your own.",
    },
    {
      title: "3. Create a key and paste it",
      desc: "Pick one provider from the list below, press “Create API Key”, copy the key and paste it into the AI settings. It takes about two minutes.",
    },
    {
      title: "4. Test, then save",
      desc: "Press “Test”. When the key works, press “Save AI settings”. The AI buttons now show in Menu, Stock and Reports.",
    },
  ],
  tips: [
    "Every AI result is a suggestion. Read it before you confirm it, above all allergens and prices.",
    "In your restaurant the key stays on the server and is never shown again. In a demo it stays in this browser.",
    "Texts and pictures can come from two different providers.",
  ],
  faqs: [
    {
      q: "Which provider should I start with?",
      a: "Google Gemini. An ordinary Google account is enough, it has a free tier, and one key reads menus, writes texts and makes photos.",
    },
    {
      q: "Does the AI cost extra?",
      a: "Dizodad adds nothing. With a key of your own you pay the provider for what you use, usually less than a rupee for a page of menu.",
    },
    {
      q: "Can the AI invent figures?",
      a: "Answers about your sales are made from your own records. A figure that isn't in them is pointed out to you.",
    },
    {
      q: "I already pay for a chat subscription. Why is there another bill?",
      a: "Providers sell the chat app and the API apart. A key is billed through the API account, even when you have a subscription.",
    },
  ],
};
