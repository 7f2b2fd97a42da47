/*
 * Holds the English wording of the partner settings cards as plain data: display names, card
 * headings, and the labels, placeholders and hints of each form. Names and headings cover every
 * partner, while the form bodies cover only the direct partners, so UrbanPiper has a heading here
 * but no body. The Record types make the compiler demand an entry for each partner, so adding one
 * to the imported unions fails to compile until its texts exist. Most of these sentences also
 * serve as keys in the Hindi and Korean tables, so a changed wording has to be changed there as
 * well.
 */
import type { DirectPartner, Partner } from "./partner-form";

/** How the partners are called where their keys are entered. */
export const NAMES: Record<Partner, string> = {
  urbanpiper: "UrbanPiper",
  swiggy: "Swiggy",
  zomato: "Zomato",
  magicpin: "Magicpin",
  ubereats: "Uber Eats",
};

/**
 * chip is optional and a heading may come without one, as Uber Eats does, so whatever renders it
 * has to cope with undefined.
 */
type Head = { icon: string; title: string; chip?: string; about: string };
/**
 * Titles, chips and about texts appear word for word as keys in the translation tables. Even a
 * changed dash or ampersand makes the English differ from its key.
 */
export const HEADS: Record<Partner, Head> = {
  urbanpiper: {
    icon: "🔗",
    title: "UrbanPiper Hub (Certified Swiggy / Zomato / Magicpin Bridge)",
    chip: "Recommended for India Live POS",
    about:
      "Swiggy & Zomato require certified middleware (UrbanPiper Atlas/Hub) for independent restaurants to sync live menus, 86 stock toggles, rider tracking, and kitchen status updates.",
  },
  swiggy: {
    icon: "🛵",
    title: "Swiggy Delivery & Dineout Partner",
    chip: "Official Partner / Webhook",
    about:
      "Receive live Swiggy delivery orders, rider tracking updates, and Swiggy Dineout table reservations.",
  },
  zomato: {
    icon: "🔴",
    title: "Zomato Delivery & Zomato Dining",
    chip: "Zomato For Merchants",
    about:
      "Receive live online orders from Zomato, rider telemetry, and table bookings from Zomato Dining / Gold.",
  },
  magicpin: {
    icon: "🪄",
    title: "Magicpin Delivery, Dining & Vouchers",
    chip: "Magicpin Merchant Partner",
    about:
      "Receive online delivery orders from Magicpin, accept Magicpin Dining table bookings, and verify live customer vouchers.",
  },
  ubereats: {
    icon: "🟢",
    title: "Uber Eats / Custom OpenAPI Aggregator",
    about:
      "Connect Uber Eats (https://api.uber.com/v1/eats) or a custom delivery platform through signed JSON webhooks.",
  },
};

/**
 * The wording of one input: the label names it, the placeholder is only an example or prompt. A
 * placeholder is never a value, even where it looks like a usable address.
 */
type Entry = { label: string; placeholder: string };
/**
 * Wording for the table booking part of a partner's form. Swiggy uses the field word "dineout",
 * Zomato and Magicpin use "dining". It is typed as a plain string, so the compiler won't catch a
 * word that matches no form field.
 */
type Dining = {
  /** The fields begin with this word. */
  field: string;
  title: string;
  about: string;
  /**
   * The id of the outlet for table bookings, worded separately from the store id in Body because a
   * partner's form asks for both.
   */
  outlet: Entry;
  /**
   * Free text for the deal shown with bookings, such as a flat percentage off; the placeholders
   * give examples, not a format that is enforced here.
   */
  offer: Entry;
};
/**
 * Everything a direct partner's form says, in one shape, so that one form layout can serve all of
 * them and only the words differ. The two optional parts, accept.about and dining, mark where
 * partners differ: Uber Eats has neither.
 */
type Body = {
  store: Entry;
  /**
   * Tells the user where the signing secret comes from. For Swiggy, Zomato and Magicpin it is
   * generated here and handed to the partner; for Uber Eats the hint also allows the other
   * direction, pasting in the client secret that Uber issued.
   */
  secretHint: string;
  /**
   * The time is asked for in minutes, as both wordings in use say; keep the unit in the label if
   * the text changes.
   */
  prep: string;
  /**
   * Where order status is reported back to the partner. The labels for Swiggy, Zomato and Magicpin
   * tell the user that it isn't needed with UrbanPiper, while the Uber Eats label names a default
   * address. These are statements to the user only; nothing in this data applies a default.
   */
  address: Entry;
  key: Entry;
  /**
   * Label for the address that the partner calls, so the traffic runs opposite to the address
   * entry above: this one is copied out of the form into the partner's portal.
   */
  webhook: string;
  /**
   * Wording of the automatic acceptance switch. The title carries the partner's name for three
   * partners, and the translation tables cover those with a single entry that has {x} in place of
   * the name; the Uber Eats title has no name and needs its own entry.
   */
  accept: { title: string; about?: string };
  /**
   * Left out for a partner without table bookings, so its absence can decide that the section
   * isn't shown. Check for it before reading field or outlet.
   */
  dining?: Dining;
};
/**
 * Shared by Swiggy, Zomato and Magicpin, so one edit changes all three labels and needs one
 * changed key in each translation table. Uber Eats has its own shorter label with a separate key.
 */
const PREP = "Default Kitchen Prep Time (Mins)";
/**
 * Used by Swiggy and Zomato only. Magicpin words the same field differently, and Uber Eats
 * mentions its default address, so an edit here doesn't reach those two.
 */
const DIRECT_ADDRESS =
  "Direct Partner API / Status Callback URL (Leave blank if using UrbanPiper Hub)";

/**
 * Keyed by the direct partners, which leaves out UrbanPiper: its credentials don't fit this shape
 * of store id, secret, address and key. Placeholders that begin with "Enter live" have no
 * translation entry of their own. For example, "Enter live Swiggy Restaurant ID" corresponds to
 * the key "Enter live {x}" with {x} standing for "Swiggy Restaurant ID", so a new one should keep
 * that opening.
 */
export const BODIES: Record<DirectPartner, Body> = {
  swiggy: {
    store: { label: "Swiggy Outlet / Store ID", placeholder: "Enter live Swiggy Restaurant ID" },
    secretHint:
      'Auto-generated — click "Copy & Use" and provide this HMAC secret to Swiggy Partner Portal.',
    prep: PREP,
    address: { label: DIRECT_ADDRESS, placeholder: "https://partner-api.swiggy.com/v1/orders" },
    key: {
      label: "Direct Partner API Key / Bearer Token (Optional with UrbanPiper)",
      placeholder: "Direct Swiggy API Token",
    },
    webhook: "Swiggy Webhook Ingestion URL (Paste into Swiggy Partner Portal)",
    accept: {
      title: "Auto-Accept Incoming Swiggy Orders",
      about:
        "Immediately dispatch to kitchen line and acknowledge upstream without requiring manual cashier tap.",
    },
    dining: {
      field: "dineout",
      title: "Swiggy Dineout Table Reservations Integration",
      about: "Sync dine-in table bookings directly into your Bookings & Floor management view.",
      outlet: { label: "Dineout Outlet ID", placeholder: "Enter live Dineout Outlet ID" },
      offer: {
        label: "Active Dineout Deal / Discount Tag",
        placeholder: "e.g. Flat 20% Off on Food Bill",
      },
    },
  },
  zomato: {
    store: { label: "Zomato Restaurant ID (ResID)", placeholder: "Enter live Zomato ResID" },
    secretHint:
      'Auto-generated — click "Copy & Use" and provide this HMAC secret in Zomato Merchant Dashboard.',
    prep: PREP,
    address: { label: DIRECT_ADDRESS, placeholder: "https://partner-api.zomato.com/v1/orders" },
    key: {
      label: "Direct Partner API Key / Token (Optional with UrbanPiper)",
      placeholder: "Direct Zomato API Key",
    },
    webhook: "Zomato Webhook Ingestion URL (Paste into Zomato Merchant Dashboard)",
    accept: {
      title: "Auto-Accept Incoming Zomato Orders",
      about: "Directly route to kitchen stations and acknowledge upstream immediately.",
    },
    dining: {
      field: "dining",
      title: "Zomato Dining & Gold Table Bookings",
      about: "Accept and track Zomato Dining bookings with Gold offers.",
      outlet: { label: "Dining Outlet ID", placeholder: "Enter live Zomato Dining ID" },
      offer: {
        label: "Zomato Dining / Gold Offer Text",
        placeholder: "e.g. Zomato Gold 1+1 on Food",
      },
    },
  },
  magicpin: {
    store: { label: "Magicpin Merchant Store ID", placeholder: "Enter live Magicpin Merchant ID" },
    secretHint: 'Auto-generated — click "Copy & Use" and paste into Magicpin Merchant Portal.',
    prep: PREP,
    address: {
      label: "Partner API / Status Callback URL (Optional with UrbanPiper)",
      placeholder: "https://partner-api.magicpin.in/v1/orders",
    },
    key: { label: "Magicpin Partner API Key", placeholder: "Magicpin Live API Key" },
    webhook: "Magicpin Webhook Ingestion URL (Paste into Magicpin Merchant Portal)",
    accept: {
      title: "Auto-Accept Incoming Magicpin Orders",
      about:
        "Directly route order to kitchen stations and signal Magicpin delivery fleet for rider dispatch.",
    },
    dining: {
      field: "dining",
      title: "Magicpin Dining & Table Reservations",
      about: "Accept Magicpin dining table bookings and sync customer offers.",
      outlet: { label: "Magicpin Dining Outlet ID", placeholder: "Enter live Magicpin Outlet ID" },
      offer: {
        label: "Magicpin Dining Offer Text",
        placeholder: "e.g. Flat 25% Off + 15% Magic Points Cashback",
      },
    },
  },
  ubereats: {
    store: { label: "Store / Branch UUID", placeholder: "Uber Eats Store UUID" },
    secretHint:
      'Click "Copy & Use" for custom OpenAPI, or paste your Uber Eats Client Secret (X-Uber-Signature).',
    prep: "Default Prep Time (Mins)",
    address: {
      label:
        "Custom Partner API / Status Callback URL (Defaults to https://api.uber.com/v1/eats/stores)",
      placeholder: "https://api.uber.com/v1/eats/stores",
    },
    key: { label: "OAuth Bearer Token / API Key", placeholder: "Uber Eats OAuth Token" },
    webhook: "Uber Eats / Custom Webhook Ingestion URL",
    accept: { title: "Auto-Accept Incoming Orders" },
  },
};
