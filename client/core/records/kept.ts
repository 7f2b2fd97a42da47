/*
 * Ties the first word of each query key to the database tables behind its answer, and turns that
 * into both a lookup and compile-time checks. A write names the tables it touched, keptFrom turns
 * them into the kinds of answer that depend on them, and the caller invalidates those kinds in the
 * query cache. The types are derived from the same map, so a new kind or table is entered in one
 * place and its callers are checked against it. Kinds in the second list have no tables here, so
 * naming a changed table never reaches them.
 */
import type { Database } from "../../../backend/schema";
import { keysOf } from "../plain-object";

/**
 * The check on KEPT uses this, so a misspelt or removed table there fails to compile instead of
 * quietly never matching.
 */
type Table = keyof Database["public"]["Tables"];

/**
 * What pages keep of the back end: by the first word of its key each kind of answer, and the tables after whose changes it is
 * read again, whether a colleague made them or this page. No key begins with another word.
 */
const KEPT = {
  orders: ["orders", "order_items"],
  order: ["orders", "order_items"],
  kds: ["order_items"],
  aggregator_orders: ["orders"],
  today: [
    "orders",
    "order_items",
    "dining_tables",
    "menu_items",
    "service_calls",
    "reservations",
    "waitlist",
  ],
  tables: ["dining_tables", "floor_plans"],
  menu: [
    "menu_items",
    "menu_categories",
    "modifier_groups",
    "modifiers",
    "item_modifier_groups",
    "tax_rates",
  ],
  menu_items_stations: ["menu_items", "kitchen_stations"],
  recipes: ["menu_items", "recipes"],
  kitchen_stations: ["kitchen_stations", "printers"],
  printers: ["printers"],
  calls: ["service_calls"],
  sos: ["staff_incident_reports"],
  incidents: ["staff_incident_reports"],
  my_incidents: ["staff_incident_reports"],
  restaurants: ["restaurants"],
  settings_history: ["restaurants"],
  workflow_versions: ["restaurants"],
  memberships: ["memberships"],
  // Of new tables, not of their states, which change all evening.
  setup_health: [
    "floor_plans",
    "menu_items",
    "menu_categories",
    "tax_rates",
    "printers",
    "memberships",
  ],
  cash: ["cash_sessions", "payments"],
  incoming_money: ["payments"],
  stock: ["stock_items"],
  expenses: ["expenses"],
  customers: ["customers"],
  customer: ["customers"],
  global_customers: ["customers"],
  table_guests: ["customers"],
  happy_hours: ["happy_hours"],
  active_happy_hour: ["happy_hours"],
  coupons: ["coupons"],
  available_coupons: ["coupons"],
  loyalty_programs: ["loyalty_programs", "platform_reward_programs"],
  platform_reward_programs: ["loyalty_programs", "platform_reward_programs"],
  active_restaurant_loyalty: ["loyalty_programs", "platform_reward_programs"],
  reviews: ["feedback", "feedback_notes"],
} satisfies Record<string, readonly Table[]>;

/** These are read again every few seconds, when they are opened, or when their own screen has changed something. */
type ReadByTheirScreens =
  | "active_ad"
  | "ad_bids"
  | "ad_campaigns"
  | "ad_placement_slots"
  | "aggregator_orders_live"
  | "aggregator_webhook_logs"
  | "ai_prompts"
  | "auction_handovers"
  | "chat_channels"
  | "chat_messages"
  | "convert_hq_open_orders"
  | "customer_marketing_consent"
  | "customer_portal"
  | "devices"
  | "dining_tables_valet"
  | "entry_register"
  | "floor_waitlist"
  | "franchise"
  | "franchise_console_v2"
  | "franchise_outlet_bom_sources"
  | "grocery_checkout"
  | "grocery_orders_buyer"
  | "grocery_products_catalog"
  | "guest-coupons"
  | "guest-table"
  | "guests"
  | "hardware_reachability"
  | "hq_child_outlets_count"
  | "hq_override_requests"
  | "hq_today_kpis"
  | "hq_today_recalls"
  | "invitations"
  | "kds_cancelled"
  | "kds_completed"
  | "kitchen_chits"
  | "lock_screen_staff"
  | "mail"
  | "marketplace_bids"
  | "marketplace_listings"
  | "marketplace_settings"
  | "menu_admin_franchise_boms"
  | "my_ad_bids"
  | "my_ad_campaigns"
  | "my_attendance"
  | "my_clock_shifts"
  | "my_clock_status"
  | "my_grocery_orders"
  | "my_grocery_products"
  | "my_grocery_seller"
  | "my_invoices"
  | "my_leaves"
  | "my_membership"
  | "my_payroll_payments"
  | "my_payroll_profile"
  | "my_payslips"
  | "my_pips"
  | "my_seller_payouts"
  | "my_shifts"
  | "network_hardware"
  | "network_hardware_printers"
  | "onboarding_venue_data"
  | "online-order"
  | "online-store"
  | "outlet_academy_and_sops"
  | "outlet_live_recalls_and_bulletins"
  | "outlet_local_suppliers"
  | "own_password"
  | "password_reset"
  | "payment_transactions"
  | "payment_webhook_logs"
  | "payroll_audit_log"
  | "payroll_payments"
  | "payroll_runs_list"
  | "payroll_slips"
  | "pending_payout_orders"
  | "phone-payment"
  | "platform"
  | "platform_account"
  | "platform_analytics"
  | "platform_billing_sellers"
  | "platform_db_diagnostics"
  | "platform_domain_deploy_probes"
  | "platform_dual_supabase_probes"
  | "platform_grocery_sellers"
  | "platform_incoming_payments"
  | "platform_invoices"
  | "platform_marketplace"
  | "platform_marketplace_transactions"
  | "platform_pending_sellers_count"
  | "platform_revenue_this_month"
  | "platform_settings"
  | "platform_status"
  | "platform_team"
  | "platform_top_restaurants"
  | "platform_top_sellers"
  | "profile"
  | "public_manual_upi_config"
  | "report"
  | "reservations"
  | "restaurant_card_stats"
  | "restaurant_members"
  | "restaurant_role_templates"
  | "roster_leaves"
  | "salary_positions"
  | "salary_positions_modal"
  | "seller_payouts_ledger"
  | "seller_products"
  | "shift_handovers"
  | "sop_assistant_passages"
  | "staff_breakages"
  | "staff_disciplinary_actions"
  | "staff_payroll_profiles"
  | "staff_record"
  | "support_ticket_messages"
  | "support_tickets"
  | "table_sessions"
  | "team"
  | "team_leaves"
  | "this_device"
  | "valet_bays"
  | "valet_customer_active_car"
  | "valet_guest_directory"
  | "valet_guest_ticket"
  | "valet_tickets"
  | "valet_zones"
  | "ways-to-pay";

/**
 * This works because KEPT is checked with `satisfies`, which keeps its own keys. Annotated as a
 * Record<string, …>, its keys would widen to string and every word would pass.
 */
export type Kept = keyof typeof KEPT | ReadByTheirScreens;
/**
 * Narrower than Table: a table counts only if some entry of KEPT lists it. "coupons" is accepted,
 * while "network_hardware" is refused at compile time, because no kind would be read again for it.
 */
export type KeptTable = (typeof KEPT)[keyof typeof KEPT][number];

/**
 * Goes through the kinds and not through the tables, so a kind that depends on several of the
 * changed tables still comes out once. For "payments" it gives cash and incoming_money; for
 * "orders" with "order_items" it gives orders, order, kds, aggregator_orders and today. Without
 * tables the result is empty. The cast widens each list, since `includes` on the narrower one
 * would not take any table name.
 */
export const keptFrom = (...tables: readonly KeptTable[]): Kept[] =>
  keysOf(KEPT).filter((kind) =>
    tables.some((table) => (KEPT[kind] as readonly Table[]).includes(table)),
  );

/**
 * Adds to the library's own types, so the rule holds wherever this program writes a query key,
 * without an import of this module.
 */
declare module "@tanstack/react-query" {
  interface Register {
    /**
     * The first word must be a known kind, and what follows is free. Invalidation matches keys by
     * their beginning, so ["tables"] reaches both the floor plans and the dining tables of every
     * restaurant.
     */
    queryKey: readonly [Kept, ...unknown[]];
  }
}
