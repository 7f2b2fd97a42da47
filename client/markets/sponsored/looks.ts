/**
 * Holds the texts and classes for the card looks, derives the variant types from that table, and
 * tests whether an address can be linked. Because the table is checked with satisfies and kept "as
 * const", a new entry must be a full CardLook and at once becomes a valid CardVariant and
 * AdVariant.
 */
type CardLook = {
  tone: string;
  /** What screen readers call it. */
  name?: string;
  icon: string;
  badge: string;
  aside: string;
  picture: string;
  /**
   * Width, height and caption for placeholderPicture. [400, 300, "Offer"] gives a font size of
   * 100, the smaller of 300 / 3 and 400 / 5 * 1.4 = 112.
   */
  instead: [number, number, string];
  button: string;
  action: string;
  arrow: string;
};

/** The looks with a picture beside the text. */
export const CARD_LOOKS = {
  card: {
    tone: "text-warning",
    icon: "🏷️",
    badge: "Sponsored Offer",
    aside: "Partner Spotlight",
    picture: "aspect-video w-2/5 sm:aspect-4/3 sm:w-40 lying:w-28",
    instead: [400, 300, "Offer"],
    button: "btn",
    action: "Explore Offer",
    arrow: " →",
  },
  bill_receipt: {
    tone: "text-success",
    name: "Diner perk",
    icon: "🎁",
    badge: "Diner Perk",
    aside: "Sponsored Benefit",
    picture: "aspect-4/3 w-28",
    instead: [200, 150, "Perk"],
    button: "btn btn-success",
    action: "Claim Voucher",
    arrow: " →",
  },
  announcement: {
    tone: "text-info",
    icon: "📢",
    badge: "Staff Partner Notice",
    aside: "Team Resource",
    picture: "aspect-5/3 w-28",
    instead: [200, 120, "Staff"],
    button: "btn btn-secondary",
    action: "Learn More",
    arrow: " ↗",
  },
} as const satisfies Record<string, CardLook>;

export type CardVariant = keyof typeof CARD_LOOKS;
/**
 * The three added names have no row in CARD_LOOKS; SponsoredAdSlot draws each with a component of
 * its own.
 */
export type AdVariant = CardVariant | "footer_bar" | "sidebar" | "header_pill";

export const isWebAddress = (address: string | null) => /^https?:\/\//i.test(address ?? "");
