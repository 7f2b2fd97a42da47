/** Whom a demo restaurant hears of when it plays its own delivery partners. */

export const DEMO_ORDERS = [
  {
    partner: "swiggy",
    icon: "🛵",
    name: "Swiggy",
    guest: "Ananya Rao",
    phone: "+91 98200 41523",
    address: "Flat 402, Lotus Heights, Powai, Mumbai",
    notes: "Extra spicy, please. Contactless delivery: leave it at the door.",
  },
  {
    partner: "zomato",
    icon: "🔴",
    name: "Zomato",
    guest: "Vikram Shah",
    phone: "+91 98330 77120",
    address: "Villa 9, Palm Grove Road, Koramangala, Bengaluru",
    notes: "Keep the packaging sealed. The food must be strictly vegetarian.",
  },
  {
    partner: "magicpin",
    icon: "🪄",
    name: "Magicpin delivery",
    guest: "Meera Iyer",
    phone: "+91 99100 36458",
    address: "Flat 7B, Sunrise Residency, Sector 56, Gurugram",
    notes: "Magicpin voucher code applied. Please add cutlery.",
  },
] as const;

/** The offer stands in while the partner's field is empty. */
export const DEMO_BOOKINGS = [
  {
    partner: "swiggy",
    source: "swiggy_dineout",
    icon: "📅",
    name: "Swiggy Dineout table",
    offerField: "dineout_offer",
    offer: "20% Off on Food Bill (Swiggy Dineout Pay)",
    guest: "Rohan Kapoor",
    phone: "+91 98111 20934",
    guests: 4,
  },
  {
    partner: "zomato",
    source: "zomato_dining",
    icon: "🍽️",
    name: "Zomato Dining",
    offerField: "dining_offer",
    offer: "Zomato Gold 1+1 on Mains",
    guest: "Sara Thomas",
    phone: "+91 98450 61277",
    guests: 2,
  },
  {
    partner: "magicpin",
    source: "magicpin_dining",
    icon: "🎟️",
    name: "Magicpin Dining",
    offerField: "dining_offer",
    offer: "Flat 25% Off + 15% Magic Points Cashback",
    guest: "Imran Qureshi",
    phone: "+91 97690 85316",
    guests: 4,
  },
] as const;
