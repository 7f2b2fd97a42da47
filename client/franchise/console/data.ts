import type { Database } from "../../../backend/schema";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";

type Tables = Database["public"]["Tables"];
type Row<Name extends keyof Tables> = Tables[Name]["Row"];

export type BomRecipe = Row<"franchise_bom_recipes"> & {
  components: Row<"franchise_bom_components">[];
};
export type SupplyOrder = Row<"franchise_supply_orders"> & {
  items: Row<"franchise_supply_order_items">[];
};
export type Course = Row<"franchise_courses"> & { lessons: Row<"franchise_course_lessons">[] };

/*
 * Figures come added up by the database. A row then stands for several bills, lines, guests or reviews, and says for how
 * many; a plain row stands for one.
 */
export type OutletOrder = {
  restaurant_id: string;
  total: number | null;
  channel: string | null;
  status: string;
  orders?: number;
};
export type DishSale = {
  restaurant_id: string;
  menu_item_id: string | null;
  name: string | null;
  qty: number | null;
  sent_at?: string | null;
  ready_at?: string | null;
  /** Of this many lines the kitchen's time is known, in `prep_minutes` together. */
  prepared?: number;
  prep_minutes?: number;
};
export type OutletGuests = {
  restaurant_id: string;
  points: number | null;
  lifetime_spend?: number | null;
  members?: number;
};
export type Review = Pick<Row<"feedback">, "restaurant_id" | "rating"> & {
  reviews?: number;
  /** Of these so many gave two stars or fewer. */
  low_reviews?: number;
};

export type FormerHq = { id: string; name: string; currency: string };

export type FranchiseConsoleData = {
  mode: "hq" | "outlet";
  /** What is not there yet or can't be read. These lists are empty, and what is added up from them is not known. */
  unread: readonly string[];
  outlets: Restaurant[];
  hqInfo: { id: string; name: string; currency?: string } | null;
  /** Those that an outlet has bills or supplies of from before. */
  formerHqs: FormerHq[];
  /** Accounts of those who have sold their stores, for the head office. */
  formerPartners: { account_id: string; name: string | null }[];
  categories: Row<"menu_categories">[];
  items: Row<"menu_items">[];
  campaigns: Row<"franchise_campaigns">[];
  catalog: Row<"franchise_catalog_items">[];
  boms: BomRecipe[];
  supplyOrders: SupplyOrder[];
  invoices: Row<"franchise_invoices">[];
  audits: Row<"franchise_audits">[];
  capaActions: Row<"franchise_audit_actions">[];
  tickets: Row<"franchise_support_tickets">[];
  sops: Row<"franchise_sops">[];
  sopAcknowledgments: Row<"franchise_sop_acknowledgments">[];
  courses: Course[];
  courseProgress: Row<"franchise_course_progress">[];
  outletOrders: OutletOrder[];
  dishSales: DishSale[];
  outletCustomers: OutletGuests[];
  redemptionCount: number;
  /** The newest reviews, to read and answer; `ratings` has them all, added up by outlet. */
  feedback: Row<"feedback">[];
  ratings: Review[];
  recalls: Row<"franchise_lot_recalls">[];
  recallAcks: Row<"franchise_lot_recall_acks">[];
  vendorOrders: Row<"franchise_vendor_orders">[];
  clearingEntries: Row<"franchise_clearing_ledger">[];
  storeAssets: Row<"franchise_store_assets">[];
  leads: Row<"franchise_leads">[];
  territories: Row<"franchise_territories">[];
  nsoMilestones: Row<"franchise_nso_milestones">[];
  vaultDocs: Row<"franchise_agreements_vault">[];
  pilots: Row<"franchise_pilot_rollouts">[];
  bulletins: Row<"franchise_bulletins">[];
  bulletinReads: Row<"franchise_bulletin_reads">[];
};

const NEWEST_REVIEWS = 300;

export const isHeadOffice = ({ account_type }: Pick<Restaurant, "account_type">) =>
  account_type === "franchise_company";
export const isFranchiseOutlet = (
  restaurant: Pick<Restaurant, "account_type" | "parent_franchise_id">,
) =>
  !isHeadOffice(restaurant) &&
  (restaurant.account_type === "franchisee" || Boolean(restaurant.parent_franchise_id));

type Where = Record<string, string | null>;
type Order = [column: string, descending?: boolean][];

/** All rows of a table that match, whatever their number. */
async function rowsOf<Result>(
  table: keyof Tables,
  where: Where,
  order: Order,
  select = "*",
): Promise<Result[]> {
  if (Object.values(where).includes(null)) return [];
  let query = supabase.from(table as "franchise_sops").select(select);
  for (const [column, value] of Object.entries(where)) query = query.eq(column, value as string);
  for (const [column, descending = false] of order) {
    query = query.order(column, { ascending: !descending });
  }
  return (await allRows(query.order("id"))) as unknown as Result[];
}

const NEWEST: Order = [["created_at", true]];

/**
 * What head office and outlet share, read by the key that each side is known by. An outlet keeps bills, supplies, machines and
 * papers from a former head office; what that one found and asked of it is over.
 */
function sharedReads(hqId: string | null, own: (outletColumn: string) => Where) {
  const hq = { franchisor_id: hqId };
  const present = (outletColumn: string) => ({ ...own(outletColumn), ...hq });
  return {
    catalog: rowsOf<Row<"franchise_catalog_items">>("franchise_catalog_items", hq, [
      ["category"],
      ["name"],
    ]),
    boms: rowsOf<BomRecipe>(
      "franchise_bom_recipes",
      hq,
      [["name"]],
      "*, components:franchise_bom_components(*)",
    ),
    campaigns: rowsOf<Row<"franchise_campaigns">>("franchise_campaigns", hq, NEWEST),
    sops: rowsOf<Row<"franchise_sops">>("franchise_sops", hq, [["category"], ["code"]]),
    courses: rowsOf<Course>(
      "franchise_courses",
      hq,
      [["is_mandatory", true], ["code"]],
      "*, lessons:franchise_course_lessons(*)",
    ),
    recalls: rowsOf<Row<"franchise_lot_recalls">>("franchise_lot_recalls", hq, NEWEST),
    bulletins: rowsOf<Row<"franchise_bulletins">>("franchise_bulletins", hq, [
      ["is_pinned", true],
      ["created_at", true],
    ]),
    supplyOrders: rowsOf<SupplyOrder>(
      "franchise_supply_orders",
      own("franchisee_id"),
      NEWEST,
      "*, items:franchise_supply_order_items(*)",
    ),
    invoices: rowsOf<Row<"franchise_invoices">>("franchise_invoices", own("franchisee_id"), NEWEST),
    audits: rowsOf<Row<"franchise_audits">>("franchise_audits", present("franchisee_id"), [
      ["audit_date", true],
      ["created_at", true],
    ]),
    capaActions: rowsOf<Row<"franchise_audit_actions">>(
      "franchise_audit_actions",
      present("franchisee_id"),
      NEWEST,
    ),
    tickets: rowsOf<Row<"franchise_support_tickets">>(
      "franchise_support_tickets",
      present("franchisee_id"),
      NEWEST,
    ),
    sopAcknowledgments: rowsOf<Row<"franchise_sop_acknowledgments">>(
      "franchise_sop_acknowledgments",
      own("outlet_id"),
      [["acknowledged_at", true]],
    ),
    courseProgress: rowsOf<Row<"franchise_course_progress">>(
      "franchise_course_progress",
      own("outlet_id"),
      [["updated_at", true]],
    ),
    recallAcks: rowsOf<Row<"franchise_lot_recall_acks">>(
      "franchise_lot_recall_acks",
      own("outlet_id"),
      [],
    ),
    vendorOrders: rowsOf<Row<"franchise_vendor_orders">>(
      "franchise_vendor_orders",
      own("outlet_id"),
      NEWEST,
    ),
    storeAssets: rowsOf<Row<"franchise_store_assets">>("franchise_store_assets", own("outlet_id"), [
      ["asset_tag"],
    ]),
    nsoMilestones: rowsOf<Row<"franchise_nso_milestones">>(
      "franchise_nso_milestones",
      present("outlet_id"),
      [["sort_order"]],
    ),
    vaultDocs: rowsOf<Row<"franchise_agreements_vault">>(
      "franchise_agreements_vault",
      own("outlet_id"),
      [["expiry_date"]],
    ),
    bulletinReads: rowsOf<Row<"franchise_bulletin_reads">>(
      "franchise_bulletin_reads",
      own("outlet_id"),
      [],
    ),
  };
}

/** Each list for itself: one that can't be read is empty, and the others still show. Without any there is nothing to show. */
async function allOf<Reads extends Record<string, PromiseLike<unknown[]>>>(reads: Reads) {
  const keys = Object.keys(reads);
  const results = await Promise.allSettled(Object.values(reads));
  const failures = results.filter((result) => result.status === "rejected");
  if (failures.length === keys.length) throw failures[0]?.reason;
  const lists = results.map((result, index) => [
    keys[index],
    result.status === "fulfilled" ? result.value : [],
  ]);
  return {
    ...(Object.fromEntries(lists) as { [Key in keyof Reads]: Awaited<Reads[Key]> }),
    unread: keys.filter((_, index) => results[index]?.status === "rejected"),
  };
}

/** What follows by itself: in a large chain these sums take longer than the lists, and one may fail. */
export type ConsoleSums = Pick<
  FranchiseConsoleData,
  "outletOrders" | "dishSales" | "outletCustomers" | "redemptionCount" | "ratings"
>;
type ConsoleLists = Omit<FranchiseConsoleData, keyof ConsoleSums>;

/** All lists that the sections of the console show, in one batch. */
export async function loadFranchiseConsoleData(
  restaurant: Restaurant | null,
  isHq: boolean,
): Promise<ConsoleLists | null> {
  if (!restaurant) return null;
  return isHq ? loadHeadOffice(restaurant) : loadOutlet(restaurant);
}

async function loadHeadOffice(hq: Restaurant): Promise<ConsoleLists> {
  // What running pilots have sold is worked out as somebody looks.
  await supabase.rpc("measure_franchise_pilots", { p_hq_id: hq.id });
  const own = { franchisor_id: hq.id };
  const shared = await allOf({
    ...sharedReads(hq.id, () => own),
    outlets: rowsOf<Restaurant>("restaurants", { parent_franchise_id: hq.id }, [["name"]]),
    categories: rowsOf<Row<"menu_categories">>("menu_categories", { restaurant_id: hq.id }, [
      ["sort_order"],
    ]),
    items: rowsOf<Row<"menu_items">>("menu_items", { restaurant_id: hq.id }, [["sort_order"]]),
    clearingEntries: rowsOf<Row<"franchise_clearing_ledger">>(
      "franchise_clearing_ledger",
      own,
      NEWEST,
    ),
    leads: rowsOf<Row<"franchise_leads">>("franchise_leads", own, NEWEST),
    territories: rowsOf<Row<"franchise_territories">>("franchise_territories", own, [["city"]]),
    pilots: rowsOf<Row<"franchise_pilot_rollouts">>("franchise_pilot_rollouts", own, NEWEST),
    feedback: newestReviews("restaurants.parent_franchise_id", hq.id),
    formerPartners: allRows(
      supabase.rpc("former_partners", { p_franchisor_id: hq.id }).order("account_id"),
    ),
  });
  return { mode: "hq", hqInfo: { id: hq.id, name: hq.name }, formerHqs: [], ...shared };
}

/**
 * Cards and vouchers that other outlets took for this one concern it, too. Who has both outlets sees an entry by the one; it is
 * none of his at the other, where that was somebody else's then.
 */
async function entriesWith(outletId: string) {
  const entriesBy = (side: "issuing" | "redeeming") =>
    rowsOf<Row<"franchise_clearing_ledger">>(
      "franchise_clearing_ledger",
      { [`${side}_outlet_id`]: outletId },
      NEWEST,
    );
  const [issued, redeemed, sellers] = await Promise.all([
    entriesBy("issuing"),
    entriesBy("redeeming"),
    allRows(supabase.rpc("accounts_of_sellers")),
  ]);
  const isSellers = (account: string | null) => account !== null && sellers.includes(account);
  const own = [
    ...issued.filter(({ issuing_account_id }) => !isSellers(issuing_account_id)),
    ...redeemed.filter(({ redeeming_account_id }) => !isSellers(redeeming_account_id)),
  ];
  const entries = new Map(own.map((row) => [row.id, row]));
  return [...entries.values()].sort((a, b) => b.created_at.localeCompare(a.created_at));
}

async function loadOutlet(outlet: Restaurant): Promise<ConsoleLists> {
  const hqId = outlet.parent_franchise_id;
  const [{ items, ...shared }, summary, former] = await Promise.all([
    allOf({
      ...sharedReads(hqId, (column) => ({ [column]: outlet.id })),
      feedback: newestReviews("restaurant_id", outlet.id),
      items: rowsOf<Row<"menu_items">>("menu_items", { restaurant_id: outlet.id }, [
        ["sort_order"],
      ]),
      clearingEntries: entriesWith(outlet.id),
    }),
    supabase.rpc("get_parent_franchisor_summary", { p_outlet_id: outlet.id }),
    supabase.rpc("former_head_offices", { p_outlet_id: outlet.id }),
  ]);
  const found = summary.data as { id?: string; name?: string; currency?: string } | null;
  return {
    mode: "outlet",
    outlets: [],
    hqInfo: found?.id
      ? { id: found.id, name: found.name ?? "", currency: found.currency }
      : hqId
        ? { id: hqId, name: "Brand Corporate HQ" }
        : null,
    formerHqs: former.data ?? [],
    formerPartners: [],
    ...shared,
    categories: [],
    // By the ids that recipes know them by, so that both sides count the same dishes.
    items: items.flatMap((dish) => (dish.hq_item_id ? [{ ...dish, id: dish.hq_item_id }] : [])),
    leads: [],
    territories: [],
    pilots: [],
  };
}

/** What the outlets of a head office have sold, by channel: more than one page in a large chain. */
export async function loadChainSales({ id }: Pick<Restaurant, "id">): Promise<OutletOrder[]> {
  const sales = supabase.rpc("chain_sales", { p_hq_id: id });
  const rows = await allRows(sales.order("restaurant_id").order("channel"));
  return rows.map((row) => ({ ...row, status: "paid" }));
}

/** Guests, reviews and coupons, at every outlet of a head office or at one. */
export async function loadGuestFigures({ id }: Pick<Restaurant, "id">) {
  const rows = await allRows(supabase.rpc("chain_guests", { p_hq_id: id }).order("restaurant_id"));
  return {
    outletCustomers: rows.filter(({ members }) => members > 0),
    redemptionCount: rows.reduce((sum, { redemptions }) => sum + redemptions, 0),
    ratings: rows.filter(({ reviews }) => reviews > 0),
  };
}

async function newestReviews(column: string, id: string): Promise<Row<"feedback">[]> {
  const reviews = supabase
    .from("feedback")
    .select("*, restaurants!inner(parent_franchise_id)")
    .eq(column as "restaurant_id", id);
  return rowsOrThrow(await reviews.order("created_at", { ascending: false }).limit(NEWEST_REVIEWS));
}

/** What is compared with dishes sold covers these business days, too, at the head office and at an outlet. */
export const SALES_DAYS = 30;

/** What was sold of each dish, at every outlet of a head office or at one. */
export async function loadDishSales(
  { id }: Pick<Restaurant, "id">,
  p_days = SALES_DAYS,
): Promise<DishSale[]> {
  const args = { p_restaurant_id: id, p_days };
  return allRows(
    supabase
      .rpc("chain_dish_sales", args)
      .order("restaurant_id")
      .order("name")
      .order("menu_item_id"),
  );
}
