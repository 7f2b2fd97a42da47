/*
 * Holds the provider guide as plain data: what each provider can do, roughly what it costs, where
 * to sign up and which steps lead to a key. The entries are ready-made English text, and nothing
 * is calculated from them here. Many of these sentences also serve as keys in the TEXTS tables for
 * Hindi and Korean, so rewording one here means changing the key there too, down to dashes and
 * full stops. The order of the array carries meaning, as its own comment says.
 */
import type { AiProviderId } from "../../../relays/ai/providers";

/**
 * Every field is required, so a new provider cannot be added with a gap: where it lacks an
 * ability, the matching cost text has to say so. The flags and prices are written by hand and are
 * not derived from the provider settings used in choices.ts, so a change in one place does not
 * reach the other.
 */
export type AiKeyGuideEntry = {
  /**
   * Typed as a provider id, so a misspelt or unknown provider fails type checking. Nothing in the
   * type prevents two entries with the same id.
   */
  id: AiProviderId;
  /**
   * The name as readers see it, which can say more than the id: "openai" is shown as "OpenAI
   * (ChatGPT)" and "grok" as "xAI Grok".
   */
  name: string;
  /**
   * A short selling point rather than a status. It is free text, so what it promises has to be
   * kept in line with the flags and costs by hand: a badge that mentions videos belongs with
   * supportsVideos true.
   */
  badge: string;
  /**
   * Limited to three names, so a typing mistake is caught by the type check. "tone-success" marks
   * the recommended first entry, "tone-active" the second, and the remaining entries use
   * "tone-neutral".
   */
  badgeTone: "tone-success" | "tone-active" | "tone-neutral";
  /**
   * Also the place for limits that matter when choosing. The "minimax" entry, for example, says to
   * pair it with another provider for reading menu photos, which matches its supportsMenuScan
   * being false.
   */
  bestFor: string;
  /**
   * About reading a photographed or PDF menu, not about text in general. "minimax" has false here
   * although its steps mention the text AI, and its menuScanCost explains the difference with
   * "text only".
   */
  supportsMenuScan: boolean;
  /**
   * About making dish photos, not reading them. It is false for "openrouter", whose steps
   * therefore send the key to the text AI only.
   */
  supportsPhotos: boolean;
  /**
   * Separate from photos because a provider can offer one without the other: "openai" has photos
   * but no videos. There is no cost field for videos, so this flag says nothing about their price.
   */
  supportsVideos: boolean;
  /**
   * What it takes to begin, either a free tier or a first payment. Amounts follow the pattern "~$5
   * (~₹420) prepaid credit", dollars first, while the per-use costs below put rupees first.
   */
  starterCost: string;
  /**
   * Priced for a five-page menu, so that entries can be compared. A text such as "~₹1 (~$0.01) for
   * a 5-page menu" fits the translation key "{n} ({n2}) for a {n3}-page menu", with 5 as n3;
   * entries that are worded differently, such as the free tier one, have a key of their own.
   */
  menuScanCost: string;
  /**
   * Priced per single photo. "~₹3–₹4 (~$0.04) per AI dish photo" fits the key "{n} ({n2}) per AI
   * dish photo", with the whole range as n. Where no photos are made, the field holds an
   * explanation instead of a price, so it cannot be read as a number.
   */
  dishPhotoCost: string;
  /**
   * A complete https address on the provider's own site. It leads to a starting page or sign-up
   * form, not straight to the page for creating keys; the steps describe the rest of the way.
   */
  signupUrl: string;
  /**
   * Kept in the order in which they are carried out: account first, then credit where needed, then
   * creating the key and pasting it into the app. Where a step names the beginning of a key, such
   * as "AIza" or "sk-or-", the reader can check that the right thing was copied, so these must
   * stay exact in translations as well.
   */
  steps: readonly string[];
};

/** The easiest start first. */
export const AI_KEY_GUIDE: readonly AiKeyGuideEntry[] = [
  {
    id: "gemini",
    name: "Google Gemini",
    badge: "⭐ Recommended for Beginners · Free Tier",
    badgeTone: "tone-success",
    bestFor:
      "The easiest start: an ordinary Google account is enough, and it is good at menu scanning, photos and videos.",
    supportsMenuScan: true,
    supportsPhotos: true,
    supportsVideos: true,
    starterCost: "Free tier available (no card needed to start)",
    menuScanCost: "Free tier, or < ₹1 (~$0.01) for a 5-page menu",
    dishPhotoCost: "~₹3–₹4 (~$0.04) per AI dish photo",
    signupUrl: "https://aistudio.google.com/",
    steps: [
      "Open Google AI Studio and sign in with your Google account.",
      "Create an API key there. It begins with AIza.",
      "Copy it, come back to Dizodad, switch to Advanced Provider mode and paste it.",
      "Optional: add billing in AI Studio when you need more than the free daily limits, or videos.",
    ],
  },
  {
    id: "openai",
    name: "OpenAI (ChatGPT)",
    badge: "High-Accuracy Vision & Photos",
    badgeTone: "tone-active",
    bestFor: "Very accurate menu reading and studio-grade dish photos.",
    supportsMenuScan: true,
    supportsPhotos: true,
    supportsVideos: false,
    starterCost: "~$5 (~₹420) prepaid starter credit",
    menuScanCost: "~₹1–₹2 (~$0.01–$0.02) for a 5-page menu",
    dishPhotoCost: "~₹3–₹7 (~$0.04–$0.08) per AI dish photo",
    signupUrl: "https://platform.openai.com/signup",
    steps: [
      "Create an OpenAI Platform account. Its billing is separate from a chat subscription.",
      "Add payment details and load $5 of prepaid credit.",
      "Create a new secret key. It begins with sk-.",
      "Copy it at once, because OpenAI shows it only once, and paste it into Dizodad.",
    ],
  },
  {
    id: "grok",
    name: "xAI Grok",
    badge: "Fast Vision, Photos & Videos",
    badgeTone: "tone-neutral",
    bestFor: "Fast menu scanning, plus dish photos and short promotional videos.",
    supportsMenuScan: true,
    supportsPhotos: true,
    supportsVideos: true,
    starterCost: "~$5 (~₹420) prepaid credit",
    menuScanCost: "~₹1 (~$0.01) for a 5-page menu",
    dishPhotoCost: "~₹5–₹6 (~$0.07) per AI dish photo",
    signupUrl: "https://console.x.ai/",
    steps: [
      "Open the xAI console and sign in.",
      "Add a small prepaid balance under billing.",
      "Create an API key. It begins with xai-.",
      "Copy it and paste it into Dizodad.",
    ],
  },
  {
    id: "minimax",
    name: "MiniMax",
    badge: "Budget Photos & Videos",
    badgeTone: "tone-neutral",
    bestFor: "Low-cost dish photos and videos. To read menu photos, pair it with Gemini or OpenAI.",
    supportsMenuScan: false,
    supportsPhotos: true,
    supportsVideos: true,
    starterCost: "Small pay-as-you-go top-up",
    menuScanCost: "Not supported for photo/PDF scanning (text only)",
    dishPhotoCost: "~₹1 (~$0.01) per AI dish photo",
    signupUrl: "https://platform.minimax.io/",
    steps: [
      "Sign up on the MiniMax platform and verify the account.",
      "Add a small credit balance.",
      "Create an interface key and copy it.",
      "Paste it under the image and video AI (or the text AI) in Dizodad.",
    ],
  },
  {
    id: "openrouter",
    name: "OpenRouter",
    badge: "1 Key → 100+ AI Models",
    badgeTone: "tone-neutral",
    bestFor: "One account for models of many makers. Text and menu scanning only.",
    supportsMenuScan: true,
    supportsPhotos: false,
    supportsVideos: false,
    starterCost: "Free models available, or ~$5 (~₹420) top-up",
    menuScanCost: "Free to ~₹2 (~$0.02) depending on chosen model",
    dishPhotoCost: "Text & menu scanning only (no photo generation)",
    signupUrl: "https://openrouter.ai/",
    steps: [
      "Open OpenRouter and sign in.",
      "Optional: add $5 of credit for paid models.",
      "Create a key. It begins with sk-or-.",
      "Copy it and paste it into Dizodad under the text AI.",
    ],
  },
];
