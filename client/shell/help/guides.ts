/*
 * Lists the help guides in their display order and finds the one that belongs to a page. The order
 * does two jobs, since the lookup stops at the first match: guides for single settings pages
 * ("ai", "store", "partners") must stand before "settings", whose prefix covers them too. The
 * first entry is also what the modal falls back on, and the tuple type makes an empty list a
 * compile error. Leaving out perm means that the page opens for everybody, and "platform" as perm
 * hides the guide from the list for those without that right.
 */
import { AI_GUIDE } from "./ai-guide";
import type { HelpGuide } from "./help-guide";

/** In this order the guides are listed, and the first that knows a page is the page's guide. */
export const HELP_GUIDES: readonly [HelpGuide, ...HelpGuide[]] = [
  {
    id: "today",
    title: "Today & Shift Action Centre",
    icon: "today",
    badge: "Home & Live Triage",
    path: "/today",
    matchPrefixes: ["/today"],
    summary:
      "Today is where a shift begins. It shows what needs somebody right now, and how the day is going, arranged for the work you do.",
    readMinutes: 2,
    screenshotUrl: "/help-screenshots/today.webp",
    screenshotCaption: "The day's figures first, then everything that waits for somebody.",
    steps: [
      {
        title: "1. Begin with what is urgent",
        desc: "Late dishes, calling guests and requests that wait for an answer each have a line. The button at its end, such as “Kitchen Screen” or “Open Tables”, takes you there.",
      },
      {
        title: "2. Switch the layout to your work",
        desc: "The list that says “View: All functions” arranges the screen for a waiter, a cashier or the kitchen. You can change it at any time.",
      },
      {
        title: "3. Keep an eye on the day",
        desc: "Sales, open orders and guests count for the current business day, which ends when your restaurant closes, not at midnight. “Refresh” reads them again.",
      },
    ],
    tips: [
      "Press Ctrl+K (Cmd+K on a Mac) anywhere and type a word, such as “printer”: you jump straight to it.",
      "On a phone, “Customize navigation” puts the four screens you use most into the bar at the bottom.",
    ],
    faqs: [
      {
        q: "I own the restaurant. Does a layout such as “Waiter” take rights away from me?",
        a: "Never. A layout only brings other things to the top. Everything you may do stays within reach.",
      },
    ],
  },
  AI_GUIDE,
  {
    id: "floor",
    title: "Tables & Floor Plan",
    icon: "tables",
    badge: "Front of House",
    perm: "pos",
    path: "/floor",
    matchPrefixes: ["/floor", "/qr-codes"],
    summary:
      "Your dining room as it is right now: which table is free, who is waiting for food, who wants to pay. Touch a table to work with it.",
    readMinutes: 3,
    screenshotUrl: "/help-screenshots/floor-cards.png",
    screenshotCaption: "The room as cards: each table with its guests, its time and its bill.",
    steps: [
      {
        title: "1. Choose how you see the room",
        desc: "“Map” draws the tables where they stand, “Cards” shows more about each one, and “List” is quickest on a small phone.",
      },
      {
        title: "2. Seat guests and take their order",
        desc: "Touch a free table, choose how many people there are, and press “Seat … & Open POS”. Their order opens at once. Touching a taken table opens its order again.",
      },
      {
        title: "3. Answer calls and free the table",
        desc: "A guest who calls shows above the room: press “On my way”, then “Done”. After payment the table needs cleaning. Touch it once it is clean, and it is free again.",
      },
    ],
    tips: [
      "“Edit layout” and the QR codes for the tables are there for people with the right “Floor Plan & QR Codes”.",
    ],
    faqs: [
      {
        q: "The guests want to sit somewhere else. What happens to their order?",
        a: "It moves with them. Touch their table, press “Move”, touch the new table and press “Confirm Move”. In the order itself, “Move Table” does the same.",
      },
    ],
  },
  {
    id: "pos",
    title: "Orders (POS) & Payments",
    icon: "orders",
    badge: "Service & POS",
    perm: "pos",
    path: "/pos",
    matchPrefixes: ["/pos", "/payments"],
    summary:
      "The till. Here you put dishes on an order, send them to the kitchen and take the money, for guests at a table as well as for takeaway and delivery.",
    readMinutes: 3,
    screenshotUrl: "/help-screenshots/pos-happy-hour-banner.png",
    screenshotCaption: "The till during a happy hour: dishes on the left, the order on the right.",
    steps: [
      {
        title: "1. Start an order",
        desc: "Press “New” and choose “Dine-in”, “Takeaway” or “Delivery”. For dine-in, pick the table.",
      },
      {
        title: "2. Touch the dishes",
        desc: "Each touch adds one. A dish with choices, such as a size, asks first: choose, then press “Add to ticket”. Touch a line of the order to change its number or add a note.",
      },
      {
        title: "3. Send it, then take the money",
        desc: "“Send to kitchen” starts the cooking. When the guests want to pay, press “Pay”, choose cash, card or UPI, and press “Charge”. Bills can be split there, too.",
      },
    ],
    tips: [
      "Leaving a shared till? “Lock screen” under “Tools” keeps it closed until somebody types their PIN.",
      "“Switch PIN” hands the till to a colleague without signing out.",
    ],
    faqs: [
      {
        q: "Who may take a dish off after it went to the kitchen?",
        a: "Whoever has the right to void. Everybody else presses “Manager PIN Approval”, and a manager types their PIN.",
      },
    ],
  },
  {
    id: "kds",
    title: "Kitchen & Bar Display (KDS)",
    icon: "kitchen",
    badge: "Kitchen & Bar",
    perm: "kds",
    path: "/kds",
    matchPrefixes: ["/kds"],
    summary:
      "This screen takes the place of paper tickets. Each order appears by itself, the oldest first, and turns from on time to late as it waits.",
    readMinutes: 3,
    screenshotUrl: "/help-screenshots/kitchen.webp",
    screenshotCaption: "Late tickets stand on top, so the next one to cook is always the first.",
    steps: [
      {
        title: "1. Choose your station",
        desc: "The row at the top has one button for each station, such as the hot kitchen or the bar. You then see only what is cooked there. “All stations” shows everything.",
      },
      {
        title: "2. Start, then hand out",
        desc: "Press “Start ticket” when you begin and “Ready” when the food stands at the pass. Pressed too early? Find it under “Completed” and press “Recall”.",
      },
      {
        title: "3. Say when something has run out",
        desc: "On the till, “Mark 86” beside a dish takes it off sale at once, for waiters and for guests who order by phone. On the Menu screen it is the switch beside the dish.",
      },
    ],
    tips: [
      "After how many minutes a ticket counts as due soon or late is set in Settings → Kitchen & Service → Kitchen screen timing & sounds.",
    ],
    faqs: [
      {
        q: "How does the waiter learn that a dish is ready?",
        a: "At once and by itself: it shows above the tables, in the order on the till, and on the waiter's Today screen.",
      },
    ],
  },
  {
    id: "bookings",
    title: "Bookings, Register & Guests",
    icon: "bookings",
    badge: "Reception & Guest Ops",
    perm: "guests",
    path: "/bookings",
    matchPrefixes: ["/bookings", "/entry-register"],
    summary:
      "Everything about guests before they sit and after they leave: reservations, people at the door, and what they thought of the evening.",
    readMinutes: 3,
    screenshotUrl: "/help-screenshots/bookings.webp",
    screenshotCaption: "The evening by the clock: who comes when, and at which table.",
    steps: [
      {
        title: "1. Note who is coming",
        desc: "“New Booking” notes the name, the time and the number of people. Who comes without one is entered on the Register screen.",
      },
      {
        title: "2. Remind them",
        desc: "A reminder before the visit saves you an empty table. Press “Manage” beside the booking, then “Reminders & Details”: it goes out by SMS or e-mail.",
      },
      {
        title: "3. Follow up a bad evening",
        desc: "Low ratings wait under “Reviews & Recovery” on the Guests screen until somebody has spoken to the guest.",
      },
    ],
    tips: [
      "Guests get marketing only when they have agreed to it. Nobody is ever added by default.",
    ],
    faqs: [
      {
        q: "Where do I set up the e-mail that reminders are sent with?",
        a: "In Settings → Modules & Integrations → Email sending.",
      },
    ],
  },
  {
    id: "guests",
    title: "Guests & Reviews",
    icon: "guests",
    badge: "Regulars & Feedback",
    perm: "guests",
    path: "/guests",
    matchPrefixes: ["/guests"],
    summary:
      "Who comes to you, how often, and what they thought of it. The waiting list for people without a booking is here, too.",
    readMinutes: 2,
    screenshotUrl: "/help-screenshots/guests.webp",
    screenshotCaption: "How many guests come back, and what their visits bring.",
    steps: [
      {
        title: "1. Find a guest",
        desc: "“All Guests” finds people by name, phone number or e-mail. “Quick Add” notes somebody new.",
      },
      {
        title: "2. Keep the queue in order",
        desc: "When every table is taken, “Walk-in Waitlist” keeps who came first and how long you told them it would take.",
      },
      {
        title: "3. Answer reviews",
        desc: "Under “Reviews & Recovery” low ratings stand out until somebody has taken care of them. Press “Respond & Notes”, write the answer, read it once more, then press “Approve reply”.",
      },
    ],
    tips: ["Points and visits count by themselves when a bill names its guest."],
    faqs: [
      {
        q: "Can other restaurants see my guests?",
        a: "What somebody ordered and spent with you stays with you.",
      },
    ],
  },
  {
    id: "valet",
    title: "Valet Parking",
    icon: "valet",
    badge: "Guest Arrival & Departure",
    perm: "valet",
    path: "/valet",
    matchPrefixes: ["/valet"],
    summary:
      "Keeps track of every car from the moment its key is handed over until it drives away.",
    readMinutes: 3,
    screenshotUrl: "/help-screenshots/valet-board.png",
    screenshotCaption: "Every car from the door to the bay and back, one column for each step.",
    steps: [
      {
        title: "1. Take the car in",
        desc: "Press “Park car”, type the number plate and choose the bay. The guest gets a tag, on paper or on his phone.",
      },
      {
        title: "2. Record its condition",
        desc: "Photos of scratches that were there before protect the guest and you.",
      },
      {
        title: "3. Bring it back",
        desc: "When the guest calls for the car, the board says so on every device. Press “Dispatch runner”, then “Mark ready at door”, and “Deliver keys” at the end.",
      },
    ],
    tips: ["Zones and bays are set in Settings → Guest Experience → Valet zones & bays."],
    faqs: [
      {
        q: "We send no SMS. How does a guest ask for the car?",
        a: "By scanning the QR code on the printed claim tag.",
      },
    ],
  },
  {
    id: "cash",
    title: "Cash Drawer & Z-Reports",
    icon: "cash",
    badge: "Cashier & Finance",
    perm: "cash",
    path: "/cash",
    matchPrefixes: ["/cash", "/expenses", "/reports"],
    summary:
      "Shows how much cash should be in the drawer at any moment, and closes the day with a report that nobody can change afterwards.",
    readMinutes: 2,
    screenshotUrl: "/help-screenshots/cash-page.png",
    screenshotCaption: "What should be in the drawer, and where it came from.",
    steps: [
      {
        title: "1. Start the day",
        desc: "Count the change that is in the drawer, type the amount and press “Open Drawer / Account”.",
      },
      {
        title: "2. Note what goes in and out",
        desc: "Money you add is a “Pay in”, money you take for an errand a “Pay out”, and notes that go to the safe are a “Safe drop”. Cash from guests counts by itself.",
      },
      {
        title: "3. Count and close",
        desc: "In the evening press “Close the day”, type what you counted and press “Close & lock the day”. You see at once whether it is balanced, short or over. This is the Z-report.",
      },
    ],
    tips: ["The Today screen warns you while guests are paying and no drawer is open."],
    faqs: [
      {
        q: "Can I still see last month's reports?",
        a: "Yes. Closed days are kept for good. They stand under “Previous days”: touch one to open its report.",
      },
    ],
  },
  {
    id: "menu",
    title: "Menu, Offers & Stock",
    icon: "menu",
    badge: "Catalog & Promotions",
    perm: "menu",
    path: "/menu",
    matchPrefixes: ["/menu", "/marketing", "/stock"],
    summary:
      "What you sell, at what price, and what goes into it. A change here shows at once on the till and on the phones of your guests.",
    readMinutes: 3,
    screenshotUrl: "/help-screenshots/menu.webp",
    screenshotCaption: "Each dish with its price and the switch that takes it off sale.",
    steps: [
      {
        title: "1. Add your dishes",
        desc: "Press “Add dish”, give it a name, a price and a category, and press “Add to menu”. Touch a dish to change it. New categories are made under “Categories”.",
      },
      {
        title: "2. Make an offer",
        desc: "On the Offers screen, “Coupons” are codes that guests name, and “Offers & Happy Hours” lower prices by themselves at the times you choose.",
      },
      {
        title: "3. Part of a brand? Look for the HQ badge",
        desc: "In a franchise outlet a badge shows what the head office decides. What has none is yours to change.",
      },
    ],
    tips: [
      "Dishes take their ingredients off the stock when you switch that on in Settings → Modules & Integrations → Stock & inventory.",
    ],
    faqs: [
      {
        q: "Two happy hours run at the same time. Which one counts?",
        a: "The one with the higher discount. When overlapping offers are allowed in the settings, a dish gets one discount after the other.",
      },
    ],
  },
  {
    id: "team",
    title: "Staff, Roles & Payroll",
    icon: "team",
    badge: "Team & Access",
    perm: "team",
    path: "/team",
    matchPrefixes: ["/team", "/payroll", "/myself"],
    summary:
      "Who works for you, when, what they may do in the system, and what they are paid for it.",
    readMinutes: 3,
    screenshotUrl: "/help-screenshots/team.webp",
    screenshotCaption: "The week at a glance: who works when.",
    steps: [
      {
        title: "1. Add your people",
        desc: "Under “Staff Directory” press “Add staff”. Give each person a name, a role and a 4-digit PIN of their own. With the PIN they take over a shared till.",
      },
      {
        title: "2. Decide what each role may do",
        desc: "Settings → Staff & Access → Role permissions has a list for waiters, cashiers, the kitchen and so on. Tick what they need and press “Save Template”.",
      },
      {
        title: "3. Hours become wages",
        desc: "People clock in on their own phones. “Hours & Pay” shows their time. On the Payroll screen, “New payroll run” makes the payslips from it.",
      },
    ],
    tips: [
      "Everybody has a screen of their own, “Myself”, with their shifts, leave and payslips. Nobody else's are shown there.",
    ],
    faqs: [
      {
        q: "Do I have to give myself rights as the owner?",
        a: "No. Owners may do everything in their restaurant from the start.",
      },
    ],
  },
  {
    id: "franchise",
    title: "Franchise HQ & Brand Portal",
    icon: "hq",
    badge: "Multi-Outlet Governance",
    perm: "franchise_supply",
    path: "/franchise",
    matchPrefixes: ["/franchise", "/academy"],
    summary:
      "For brands with several outlets: the head office sets the rules, and each outlet orders its supplies and settles its fees.",
    readMinutes: 4,
    screenshotUrl: "/help-screenshots/franchise.webp",
    screenshotCaption: "The whole network first: sales, outlets, and what needs the head office.",
    steps: [
      {
        title: "1. Find your way around the head office",
        desc: "“Business Health” shows how all outlets are doing. Menu, supplies, standards and finance each have an area of their own.",
      },
      {
        title: "2. Rules for all, exceptions for one",
        desc: "A rule of the chain holds everywhere. An outlet asks for an exception with “Request override”, and the head office decides.",
      },
      {
        title: "3. What an outlet sees",
        desc: "Its own portal, with its orders for supplies, its invoices and its audits.",
      },
    ],
    tips: [
      "A single restaurant becomes a brand in Settings → Advanced → Account & franchise conversion.",
    ],
    faqs: [
      {
        q: "Can one franchisee see the figures of another?",
        a: "No. Each one sees only their own outlets.",
      },
    ],
  },
  {
    id: "store",
    title: "Online Store & Order Terminal",
    icon: "device",
    badge: "Guests Order Themselves",
    perm: "settings",
    path: "/settings/guest-experience/direct-online",
    openLabel: "Open Online Store",
    matchPrefixes: [
      "/settings/guest-experience/direct-online",
      "/settings/guest-experience/order-terminal",
    ],
    summary:
      "Guests order and pay by themselves: at home in your online store, or at a tablet on your counter. Their orders reach the kitchen like all others.",
    readMinutes: 2,
    screenshotUrl: "/help-screenshots/store.webp",
    screenshotCaption: "What your guests see: your menu, your prices, and no app in between.",
    steps: [
      {
        title: "1. Say how guests pay",
        desc: "Orders from outside are paid before they are cooked. Add your UPI ID or a payment gateway in Settings → Sales & Payments first.",
      },
      {
        title: "2. Share the address of your store",
        desc: "Switch on “Commission-free direct online ordering link”. “Copy Link” takes its address to your website, and its QR code fits on flyers and bags.",
      },
      {
        title: "3. Turn a tablet into a terminal",
        desc: "On the tablet itself, open Settings → Guest Experience → Self-service order terminal and press “Convert Device to Order Terminal”. Guests then see nothing but your menu.",
      },
    ],
    tips: ["A dish that is sold out disappears from the store and the terminal at once."],
    faqs: [{ q: "How do I get the tablet back?", a: "Staff leave the terminal with their PIN." }],
  },
  {
    id: "partners",
    title: "Delivery Partners",
    icon: "plug",
    badge: "Orders From Delivery Apps",
    perm: "settings",
    path: "/settings/modules-integrations/aggregators",
    openLabel: "Open Partners",
    matchPrefixes: ["/settings/modules-integrations/aggregators"],
    summary:
      "Orders from delivery apps arrive on your own till and in your kitchen, so nobody has to type them again.",
    readMinutes: 2,
    screenshotUrl: "/help-screenshots/partners.webp",
    screenshotCaption: "Each partner has its own switch and its own keys.",
    steps: [
      {
        title: "1. Connect your account",
        desc: "Switch the partner on, type the keys that it gave you, and press “Save Integrations”. The button that begins with “Verify” says whether they work.",
      },
      {
        title: "2. Send your menu",
        desc: "“Push Live Menu & Taxes” sends it through the hub to all apps, which then sell what you sell, at your prices. Send it again after you change many dishes.",
      },
      {
        title: "3. Pause when the kitchen is full",
        desc: "“Pause Online Orders” stops new ones; those that you have accepted go on. “Resume Online Orders” opens again.",
      },
    ],
    tips: ["Send the menu again when a dish has run out, and the partner stops selling it."],
    faqs: [
      {
        q: "Where do these orders show?",
        a: "On the Orders screen and in the kitchen, marked with the partner's name.",
      },
    ],
  },
  {
    id: "daily-market",
    title: "Daily Goods Market",
    icon: "market",
    badge: "Buy & Sell Supplies",
    path: "/daily-market",
    openLabel: "Open Market",
    matchPrefixes: ["/daily-market", "/marketplace"],
    summary:
      "Vegetables, dairy, spices and packaging straight from suppliers. You order from several of them in one go, and you can sell here yourself.",
    readMinutes: 2,
    screenshotUrl: "/help-screenshots/daily-market.webp",
    screenshotCaption: "Fresh goods with their price, their seller and the smallest order.",
    steps: [
      {
        title: "1. Fill your cart",
        desc: "Under “Shop the Market” add what you need, then touch the cart. It shows what each supplier charges for the delivery before you order.",
      },
      {
        title: "2. Follow your orders",
        desc: "“My Orders” shows what is packed, what is on its way and its tracking number.",
      },
      {
        title: "3. Sell your own goods",
        desc: "Apply under “Seller Portal”. Once you are approved, “Add New Product” puts your goods on sale, and orders wait there to be packed.",
      },
    ],
    tips: ["Anybody may look around. To order, sign in."],
    faqs: [
      {
        q: "I don't see the seller portal. Why?",
        a: "Your role doesn't include selling. An owner can add it to your profile.",
      },
    ],
  },
  {
    id: "ad-market",
    title: "Equipment & Ad Market",
    icon: "ads",
    badge: "Used Equipment & Promotion",
    perm: "ad_market",
    path: "/ad-market",
    openLabel: "Open Placements",
    matchPrefixes: ["/ad-market"],
    summary:
      "Buy and sell ovens, fridges and furniture among restaurants, and book places where other restaurants' guests see your advertisement.",
    readMinutes: 2,
    screenshotUrl: "/help-screenshots/ad-market.webp",
    screenshotCaption: "Places for your advertisement and used equipment, in one market.",
    steps: [
      {
        title: "1. Buy or bid",
        desc: "“Equipment & Auctions” has goods at a fixed price and auctions. Name the most that you would pay and press “Place Bid”.",
      },
      {
        title: "2. Sell what you no longer need",
        desc: "The button beside the search posts your own item. Photos and an honest description sell it faster.",
      },
      {
        title: "3. Book an advertisement",
        desc: "Under “Ad Placements” choose a place, write your text and pay. “My Ads” shows whether it has been approved and how long it runs.",
      },
    ],
    tips: ["Buyer and seller of an item settle the payment between themselves."],
    faqs: [
      {
        q: "Somebody bid more than I did. Can I still win?",
        a: "Yes. Until the auction ends you can bid again.",
      },
    ],
  },
  {
    id: "support",
    title: "Support",
    icon: "support",
    badge: "Questions & Problems",
    path: "/support",
    matchPrefixes: ["/support"],
    summary:
      "Something doesn't work, or you have a wish? Write to the people who run the platform, and read their answers here.",
    readMinutes: 1,
    screenshotUrl: "/help-screenshots/support.webp",
    screenshotCaption: "Your tickets, those that wait for an answer first.",
    steps: [
      {
        title: "1. Show what you see",
        desc: "A picture of the screen says more than words. You can take it from the screen on which the problem is.",
      },
      {
        title: "2. Follow your ticket",
        desc: "“My Tickets” shows what has been answered. Open one to write back.",
      },
      {
        title: "3. Say whether it helped",
        desc: "Close the ticket when all is well. If the problem comes back, open it again.",
      },
    ],
    tips: ["Never write passwords or card numbers into a ticket."],
    faqs: [
      {
        q: "Who can read my ticket?",
        a: "The platform's support team, and the managers of your restaurant.",
      },
    ],
  },
  {
    id: "platform",
    title: "Platform Console",
    icon: "shield",
    badge: "For the Platform's Operators",
    perm: "platform",
    path: "/platform",
    openLabel: "Open Console",
    matchPrefixes: ["/platform"],
    summary:
      "Everything that concerns all restaurants at once: their accounts, the money they owe and receive, the markets, and the system itself.",
    readMinutes: 2,
    screenshotUrl: "/help-screenshots/platform.webp",
    screenshotCaption:
      "What the restaurants take, what the platform earns, and what waits for you.",
    steps: [
      {
        title: "1. Look after your customers",
        desc: "“Customers → Restaurants & Staff” creates restaurants, outlets and their people, and gives out new passwords. “Overview → Audit Trail” tells who changed what.",
      },
      {
        title: "2. Confirm the money",
        desc: "Payments by UPI wait under “Money → Payment Confirmations”. Compare the reference number with your bank's before you confirm.",
      },
      {
        title: "3. Keep the system healthy",
        desc: "“System → Global Modules” switches parts off for everybody. “System → Email, Branding & Database” has the mail server and the backups.",
      },
    ],
    tips: ["Make a backup before each update, and keep a copy on another computer."],
    faqs: [
      {
        q: "What happens to a restaurant's data when I switch a module off?",
        a: "It stays. Switch the module on again, and everything is there.",
      },
    ],
  },
  {
    id: "settings",
    title: "Settings Centre & Workflows",
    icon: "settings",
    badge: "Configuration & Audit Trail",
    perm: "settings",
    path: "/settings",
    matchPrefixes: ["/settings"],
    summary:
      "Everything about your restaurant that can be set, in eight groups. You don't have to know where something is: say what you want.",
    readMinutes: 3,
    screenshotUrl: "/help-screenshots/settings.webp",
    screenshotCaption: "All settings by area, with a search that understands plain words.",
    steps: [
      {
        title: "1. Type what you want to change",
        desc: "Write it in plain words under “Find or adjust a setting”, such as “late orders”. Ctrl+K (Cmd+K on a Mac) does the same from any screen.",
      },
      {
        title: "2. Change it without fear",
        desc: "Only what you changed is saved. Settings → Advanced → Change history keeps who changed what and when, and “Restore previous value” takes it back.",
      },
    ],
    tips: [
      "Settings that need an account elsewhere, such as card payments or SMS, show whether they are connected.",
    ],
    faqs: [
      {
        q: "A colleague is changing other settings at the same time. Do we overwrite each other?",
        a: "No. A save touches its own area and nothing else.",
      },
    ],
  },
];

/** The guide of the page that one is on. */
export function helpGuideForPath(path: string): HelpGuide | undefined {
  // A prefix matches the path itself or anything below it after a slash, so "/pos" covers /pos and
  // /pos/12 but not /postcards; a bare startsWith would take that as well. Traced through the
  // order: /settings/modules-integrations/ai stops at "ai", whereas /settings/setup passes all the
  // earlier guides and ends at "settings". A guide can cover several pages, as "cash" does for
  // /expenses and /reports. A page that no guide claims gives undefined, and the modal then begins
  // with the last guide read. Pass the pathname alone, because a query string would break the
  // exact match.
  return HELP_GUIDES.find(({ matchPrefixes }) =>
    matchPrefixes.some((prefix) => path === prefix || path.startsWith(`${prefix}/`)),
  );
}
