/*
 * Shows the head office its loyalty figures, loyalty rules and brand campaigns, and sends rules
 * and campaigns to the outlets through Supabase procedures. HqMarketingTab owns the state that
 * several parts need: the loyalty rules, which ChainLoyaltyCard edits and the liability tile
 * multiplies by, and the attempt helper, which the card and CampaignDialog borrow. Every write
 * runs inside attempt, which turns the outcome into a toast and refreshes the inputs after a
 * success. A campaign row has to be stored before it is pushed, because the push names it by id
 * alone.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { addRowOnce, changeRow } from "../../core/backend/write";
import { entryIds } from "../../core/forms/entry-ids";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { isPlainObject } from "../../core/plain-object";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { StatTile } from "../../core/ui/StatTile";
import type { HqInputs } from "../console/inputs";
import { knownFigure } from "../console/unread";
import { ForChainLeaders } from "../ForChainLeaders";
import { CAMPAIGN_COST_SPLITS, campaignDiscount, costSplitOf } from "./campaigns";

/**
 * The first entry of a pair is what campaign_type stores, the second is what the select offers.
 * Changing an id here leaves stored rows with the old one.
 */
const TYPES = [
  ["coupon_promo", "🎁 National Coupon Promo"],
  ["combo_meal", "🍔 Value Meal / Bucket Combo"],
  ["lto_launch", "🔥 Limited-Time Offer (LTO)"],
  ["loyalty_boost", "⭐ Member Exclusive Offer"],
] as const;
/**
 * Three entries per scope: the stored id, the wording for the dialog's select, and a shorter label
 * that scopeLabel reads by position. Keep that order when adding a scope.
 */
const SCOPES = [
  ["all_outlets", "All Outlets (COCO + FOFO)", "All Outlets"],
  ["coco_only", "Company-Owned (COCO) Only", "COCO Company Only"],
  ["fofo_only", "Franchisee (FOFO) Only", "FOFO Franchisees Only"],
] as const;
/**
 * An id that SCOPES does not list gets the franchisee label too, so a new scope has to be added to
 * the list before its campaigns read correctly.
 */
const scopeLabel = (scope: string) =>
  SCOPES.find(([id]) => id === scope)?.[2] ?? "FOFO Franchisees Only";

type Campaign = HqInputs["campaigns"][number];

/**
 * Shared by re-push, pause or activate, and creation. It sends the id and nothing else of the
 * campaign, so changes must already be stored when it runs.
 */
async function pushCampaign(id: string) {
  const { data, error } = await supabase.rpc("push_franchise_campaign_to_outlets", {
    p_campaign_id: id,
  });
  // Supabase hands a refusal back as a value instead of rejecting. Throwing it here lets attempt
  // show the message and keeps callers from announcing a success.
  if (error) throw new Error(error.message);
  // The count is optional, and callers choose their own fallback: a re-push reports 0, a new
  // campaign reports the number of outlets.
  return data as { outlets_pushed?: number };
}

export function HqMarketingTab(inputs: HqInputs) {
  const { currency, outlets, campaigns, outletCustomers, redemptionCount, onRefresh } = inputs;
  const [isOpen, setIsOpen] = useState(false);
  // Holds the id of the campaign being re-pushed, or an empty string when none is. That way one
  // campaign's button is disabled and reads "Pushing…" while the others stay usable.
  const [pushedId, setPushedId] = useState("");
  const rows = useRowExpansion();
  // Read from the inputs once, on the first render. A later refresh therefore does not overwrite
  // what someone is typing. The state lives here and not in the card because the liability tile
  // needs the point value as well.
  const [rules, setRules] = useState(() => rulesOf(inputs));
  const money = (amount: number) => formatMoney(amount, currency);
  // Outlets with another currency have points of their own.
  const inClub = new Set(outlets.filter((one) => one.currency === currency).map(({ id }) => id));
  // Keeps customers whose outlet uses the head office's currency. Adding up spend or points across
  // currencies would give totals that mean nothing in the one currency shown.
  const guests = outletCustomers.filter(({ restaurant_id }) => inClub.has(restaurant_id));
  // Number() keeps the addition numeric even if a figure arrives as text, and a null counts as 0.
  // The points total also feeds the liability tile: 1200 points at a value of 0.5 show a liability
  // of 600, and the tile follows the value field while it is edited, before any sync.
  const sum = (key: "points" | "lifetime_spend") =>
    guests.reduce((total, row) => total + Number(row[key] ?? 0), 0);
  // A row can stand for several members; one without the field counts as a single member. Rows
  // with 3, 5 and no count give 9.
  const members = guests.reduce((total, { members: many = 1 }) => total + many, 0);

  // Runs one action and reports it: act resolves to the success message, or throws to have its own
  // message shown, with failure as the wording when that message is empty. The boolean tells the
  // caller whether to go on, so callers need no try block of their own.
  async function attempt(act: () => Promise<string>, failure: string) {
    try {
      notify(await act());
      // The refresh waits for the action, so the inputs are read again after the write. It sits
      // inside the try, so a rejected refresh is reported as an error and gives false as well.
      await onRefresh();
      return true;
    } catch (problem) {
      notify((problem as Error).message || failure, "err");
      return false;
    }
  }
  async function rePushCampaign({ id, code }: Campaign) {
    setPushedId(id);
    await attempt(async () => {
      const { outlets_pushed = 0 } = await pushCampaign(id);
      return `Pushed "${code}" to ${outlets_pushed} participating outlets!`;
    }, "Push failed");
    // Reached after success and failure alike, since attempt turns a rejection into false. Without
    // it the button would stay disabled.
    setPushedId("");
  }
  const toggleCampaignActive = ({ id, code, active }: Campaign) =>
    attempt(async () => {
      // The new flag is written first and the push follows, since the push carries just the id. If
      // the write is refused, the throw below skips the push and the outlets are not contacted.
      const { error } = await changeRow("franchise_campaigns", id, { active: !active });
      if (error) throw new Error(error.message);
      await pushCampaign(id);
      // active is still the value from before the change, so a true here means the campaign has
      // just been paused.
      return active
        ? `Campaign "${code}" paused across outlets.`
        : `Campaign "${code}" activated across outlets.`;
    }, "Update failed");

  // The text doubles as the React key, which works because the three facts start with different
  // words. A campaign without an end date gets two facts instead of three.
  const facts = (campaign: Campaign) =>
    [
      `Scope: ${scopeLabel(campaign.target_scope)}`,
      `Pushed to ${campaign.pushed_count} stores`,
      ...(campaign.valid_to ? [`Ends ${formatShortDate(campaign.valid_to)}`] : []),
    ].map((fact) => <span key={fact}>{fact}</span>);
  // One set of buttons for both layouts; the list passes a shorter push label than the cards.
  // Pause and Activate are the same button, worded by the campaign's present state.
  const actions = (campaign: Campaign, pushLabel: string) => (
    <ForChainLeaders>
      <button type="button" className="btn btn-sm" onClick={() => toggleCampaignActive(campaign)}>
        {campaign.active ? "Pause" : "Activate"}
      </button>
      <button
        type="button"
        className="btn btn-sm"
        disabled={pushedId === campaign.id}
        onClick={() => rePushCampaign(campaign)}
      >
        {pushedId === campaign.id ? "Pushing…" : pushLabel}
      </button>
    </ForChainLeaders>
  );

  // On narrow screens the order classes move the campaigns to the top and the figures below the
  // loyalty card; from the md width up the source order holds. The campaign section shows an empty
  // state, expandable rows or cards, depending on the number of campaigns and the view mode. The
  // dialog stays mounted while closed, so a cancelled draft is still there when it is opened
  // again.
  return (
    <div className="grid gap-4">
      <div className="grid grid-cols-2 gap-3 max-md:order-3 lg:grid-cols-4">
        <StatTile
          {...knownFigure(inputs, ["ratings"], {
            label: "Chain Loyalty Members",
            value: String(members),
            hint: `Lifetime spend: ${money(sum("lifetime_spend"))}`,
          })}
        />
        <StatTile
          {...knownFigure(inputs, ["ratings"], {
            label: "Points in Circulation",
            value: sum("points").toLocaleString(),
            hint: `Liability ≈ ${money(sum("points") * (Number(rules.value) || 0))}`,
          })}
        />
        <StatTile
          {...knownFigure(inputs, ["campaigns"], {
            label: "Active Brand Campaigns",
            value: String(campaigns.filter(({ active }) => active).length),
            hint: `${campaigns.length} total HQ campaigns`,
          })}
        />
        <StatTile
          {...knownFigure(inputs, ["ratings"], {
            label: "Coupon Redemptions",
            value: String(redemptionCount),
            hint: "Redeemed at outlet POS & Table QR",
          })}
        />
      </div>
      <ChainLoyaltyCard {...inputs} rules={rules} setRules={setRules} attempt={attempt} />
      <section className="card grid gap-3 p-4 max-md:order-first">
        <div className="flex flex-wrap items-center gap-3">
          <div className="min-w-0 flex-1 basis-72">
            <h2 className="font-bold">
              🎁 National Coupons, App Combos &amp; LTO Campaigns (Pushed to Outlet POS &amp; QR)
            </h2>
            <p className="hidden text-muted text-sm md:block">
              Define who funds the discount (HQ Ad-Fund vs. 50/50 Co-Op vs. Outlet) and push live
              promo codes into outlet registers.
            </p>
          </div>
          <ForChainLeaders note="Those who lead the chain run its campaigns.">
            <button type="button" className="btn btn-primary" onClick={() => setIsOpen(true)}>
              <PlusSign /> Create &amp; Push Brand Coupon
            </button>
          </ForChainLeaders>
        </div>
        {campaigns.length === 0 ? (
          <EmptyState
            icon="🎁"
            title="No national campaigns yet"
            hint="Create a brand coupon or seasonal LTO deal and push it across all outlets in one click."
          />
        ) : inputs.viewMode === "list" ? (
          <div className="kv-list">
            {campaigns.map((campaign) => (
              <ExpandableListRow
                key={campaign.id}
                className={campaign.active ? "" : "kv-off"}
                open={rows.isExpanded(campaign.id)}
                onToggle={() => rows.toggleRow(campaign.id)}
                toggleLabel={`Toggle details for ${campaign.code}`}
                accentColor={campaign.active ? "#e11d48" : "#94a3b8"}
                summary={
                  <span className="flex flex-wrap items-center gap-2">
                    <span className="badge" translate="no">
                      {campaign.code}
                    </span>
                    <strong translate="no">{campaign.title}</strong>
                    <span className={`chip ${costSplitOf(campaign.cost_split).tone}`}>
                      {costSplitOf(campaign.cost_split).label}
                    </span>
                  </span>
                }
                amount={campaignDiscount(campaign, currency)}
                actions={actions(campaign, "🚀 Re-Push")}
              >
                {campaign.description && <p translate="no">{campaign.description}</p>}
                <p className="flex flex-wrap gap-x-4 text-muted text-sm">
                  <span>{`Min Bill: ${money(campaign.min_order ?? 0)}`}</span>
                  {facts(campaign)}
                </p>
              </ExpandableListRow>
            ))}
          </div>
        ) : (
          <div className="grid gap-3 lg:grid-cols-2">
            {campaigns.map((campaign) => (
              <article
                key={campaign.id}
                className={`card grid content-start gap-2 p-3 ${campaign.active ? "" : "kv-off"}`}
              >
                <p className="flex flex-wrap items-center gap-2">
                  <span className="badge" translate="no">
                    {campaign.code}
                  </span>
                  <span className={`chip ${costSplitOf(campaign.cost_split).tone}`}>
                    {costSplitOf(campaign.cost_split).label}
                  </span>
                  <span className="ms-auto text-end">
                    <strong className="block">{campaignDiscount(campaign, currency)}</strong>
                    <span className="text-muted text-sm">
                      {`Min bill ${money(campaign.min_order ?? 0)}`}
                    </span>
                  </span>
                </p>
                <h3 className="font-bold" translate="no">
                  {campaign.title}
                </h3>
                {campaign.description && <p translate="no">{campaign.description}</p>}
                <p className="flex flex-wrap gap-x-4 text-muted text-sm">{facts(campaign)}</p>
                <p className="flex flex-wrap gap-2">{actions(campaign, "🚀 Re-Push to Outlets")}</p>
              </article>
            ))}
          </div>
        )}
      </section>
      <CampaignDialog
        {...inputs}
        open={isOpen}
        onClose={() => setIsOpen(false)}
        attempt={attempt}
        outletCount={outlets.length}
      />
    </div>
  );
}

/**
 * The contract of the attempt helper as the card and the dialog see it: true means the action and
 * the refresh after it both went through.
 */
type Attempt = (act: () => Promise<string>, failure: string) => Promise<boolean>;

/**
 * Turns the stored loyalty settings into text for the form fields, with a default for whatever is
 * missing. Numbers become strings so that a field can be empty or half typed; they are converted
 * back when the rules are synced.
 */
function rulesOf({ hq }: HqInputs) {
  // Settings may be absent or hold something other than an object; an empty object then lets every
  // default below apply.
  const loyalty = isPlainObject(hq.settings?.loyalty) ? hq.settings.loyalty : {};
  // Drops the head office marker in any letter case, together with the spaces around it: "Sun
  // Grill (HQ)" becomes "Sun Grill", and the default programme name "Sun Grill Rewards Club".
  const brand = hq.name.replace(/\s*\(HQ\)\s*/i, "");
  // The name uses || so that an empty string also falls back to the default. The numbers use ??,
  // so a stored 0, such as no welcome bonus, is kept and not replaced by 100.
  return {
    name: String(loyalty.program_name || `${brand} Rewards Club`),
    earn: String(loyalty.earn_per_100 ?? 10),
    value: String(loyalty.redeem_value ?? 1),
    min: String(loyalty.min_redeem ?? 50),
    welcome: String(loyalty.welcome_bonus ?? 100),
  };
}
type Rules = ReturnType<typeof rulesOf>;

/**
 * Edits the rules held by the tab and sends them to the outlets. Typing changes shared state and
 * nothing else; the rules leave the browser when the sync button is pressed.
 */
function ChainLoyaltyCard(
  props: HqInputs & { rules: Rules; setRules: (rules: Rules) => void; attempt: Attempt },
) {
  const { hq, currency, outlets, rules, setRules, attempt } = props;
  const [isSyncing, setIsSyncing] = useState(false);
  const [isShown, setIsShown] = useState(false);
  // Merges one changed field into the current rules and passes the whole object up, because
  // setRules replaces it entirely.
  const set = (part: Partial<Rules>) => setRules({ ...rules, ...part });

  async function syncChainLoyalty() {
    setIsSyncing(true);
    await attempt(async () => {
      // Sends what the fields hold at that moment. An empty or unreadable number goes out as 0,
      // since Number("") is 0 and NaN falls through to the 0 after it.
      const { data, error } = await supabase.rpc("sync_franchise_loyalty_to_outlets", {
        p_franchisor_id: hq.id,
        p_program_name: rules.name.trim(),
        p_earn_per_100: Number(rules.earn) || 0,
        p_redeem_value: Number(rules.value) || 0,
        p_min_redeem: Number(rules.min) || 0,
        p_welcome_bonus: Number(rules.welcome) || 0,
      });
      if (error) throw new Error(error.message);
      // If the answer carries no count, the message names the number of outlets in the inputs. A
      // returned 0 is kept, as the default applies to a missing field alone.
      const { outlets_updated = outlets.length } = data as { outlets_updated?: number };
      return `Chain-wide Loyalty Program synced to ${outlets_updated} outlets!`;
    }, "Failed to sync loyalty rules");
    // Runs after a failure too, because attempt does not pass the rejection on, so the sync can be
    // tried again.
    setIsSyncing(false);
  }

  // Below the md width the fields stay hidden until the toggle opens them; from md up the toggle
  // is gone and the fields are always visible, whatever isShown says. Syncing is disabled while
  // one is running and when there are no outlets.
  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="font-bold">
            ⭐ Chain-Wide Brand Loyalty Program (Cross-Outlet Earn &amp; Burn)
          </h2>
          <p className="hidden text-muted text-sm md:block">
            Customers earn points at any franchisee or company-owned store and redeem seamlessly
            across the entire brand network.
          </p>
        </div>
        <button
          type="button"
          className="btn md:hidden"
          aria-expanded={isShown}
          onClick={() => setIsShown(!isShown)}
        >
          {isShown ? "Hide Rules" : "⚙️ Configure Rules"}
        </button>
        <ForChainLeaders>
          <button
            type="button"
            className="btn btn-primary"
            disabled={isSyncing || outlets.length === 0}
            onClick={syncChainLoyalty}
          >
            {isSyncing ? "Syncing…" : `🔄 Sync Loyalty Rules to All ${outlets.length} Outlets`}
          </button>
        </ForChainLeaders>
      </div>
      <div className={`grid gap-3 sm:grid-cols-2 lg:grid-cols-5 ${isShown ? "" : "max-md:hidden"}`}>
        <Field
          label="Rewards Program Name"
          value={rules.name}
          onChange={(event) => set({ name: event.target.value })}
        />
        <NumberField
          label={`Pts per 100 ${currency}`}
          min={0}
          value={rules.earn}
          onChange={(earn) => set({ earn })}
        />
        <NumberField
          label={`1 Pt Value (${currency})`}
          min={0}
          value={rules.value}
          onChange={(value) => set({ value })}
        />
        <NumberField
          label="Minimum points to redeem"
          min={0}
          decimals={0}
          value={rules.min}
          onChange={(min) => set({ min })}
        />
        <NumberField
          label="Welcome bonus points"
          min={0}
          decimals={0}
          value={rules.welcome}
          onChange={(welcome) => set({ welcome })}
        />
      </div>
    </section>
  );
}

type CampaignProps = HqInputs & {
  open: boolean;
  onClose: () => void;
  attempt: Attempt;
  outletCount: number;
};

/**
 * Collects a new campaign, stores it and pushes it in one go. Its form state outlives closing,
 * because the tab keeps the component mounted and just switches open.
 */
function CampaignDialog(props: CampaignProps) {
  const { hq, currency, open, onClose, attempt, outletCount } = props;
  // Amounts are kept as text while they are edited and turned into numbers on saving. The casts
  // widen the starting literals to the campaign's own types, so that the other choices can be
  // assigned later.
  const [form, setForm] = useState({
    code: "",
    title: "",
    description: "",
    type: "coupon_promo",
    kind: "percent" as Campaign["discount_kind"],
    value: "20",
    minOrder: "299",
    validTo: "",
    split: "coop_50_50" as Campaign["cost_split"],
    scope: "all_outlets" as Campaign["target_scope"],
  });
  const [isSaving, setIsSaving] = useState(false);
  // React calls entryIds as the initialiser and stores what it returns, which is itself a function
  // from the form to an id. Writing entryIds() here would run it again on each render.
  const [idOf, setIdOf] = useState(entryIds);
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });

  async function createAndPushCampaign() {
    // Trimming and capitals make " bucket20 " into "BUCKET20". The trimmed values are also what
    // the check below tests, so a code or title of spaces alone is refused.
    const code = form.code.trim().toUpperCase();
    const title = form.title.trim();
    // Stops before isSaving is set; a later return would leave the confirm button disabled.
    if (!code || !title) return notify("Enter Campaign Code and Title", "err");
    setIsSaving(true);
    // The id is fixed before the insert because the same one is needed for the push that follows.
    const id = idOf(form);
    const isDone = await attempt(async () => {
      // Blank optional fields are stored as null and not as empty text, and unreadable amounts as
      // 0. The campaign starts active.
      const { error } = await addRowOnce("franchise_campaigns", {
        id,
        franchisor_id: hq.id,
        code,
        title,
        description: form.description.trim() || null,
        campaign_type: form.type,
        discount_kind: form.kind,
        discount_value: Number(form.value) || 0,
        min_order: Number(form.minOrder) || 0,
        cost_split: form.split,
        target_scope: form.scope,
        valid_to: form.validTo ? `${form.validTo}T00:00:00Z` : null,
        active: true,
      });
      if (error) throw new Error(error.message);
      // Runs after the row exists, because the push finds the campaign by its id. If it fails, the
      // dialog stays open and attempt shows the reason.
      const { outlets_pushed = outletCount } = await pushCampaign(id);
      return `Created & pushed coupon "${code}" live to ${outlets_pushed} outlet POS & QR menus!`;
    }, "Failed to create campaign");
    setIsSaving(false);
    // After a failure the dialog, the typed form and the id source stay as they are, so a retry
    // starts from the same state.
    if (!isDone) return;
    // React treats a function passed to a setter as an updater, so this calls entryIds and stores
    // a new id source. The next campaign then does not draw on the one just used.
    setIdOf(entryIds);
    onClose();
    // Clears just the wording. Discount, minimum order, end date, cost split and scope stay as
    // they were for the next campaign.
    set({ code: "", title: "", description: "" });
  }

  // Builds a select for one of the four fixed-choice fields. The option type allows extra entries
  // after id and label, which is why SCOPES with its third label fits. The computed key hides the
  // chosen value's type from the compiler, so the option ids must match what the field may hold.
  const choice = (
    key: "type" | "kind" | "split" | "scope",
    label: string,
    options: readonly (readonly [string, string, ...unknown[]])[],
  ) => (
    <SelectField
      label={label}
      value={form[key]}
      onChange={(event) => set({ [key]: event.target.value })}
      options={options}
    />
  );

  return (
    <Modal
      open={open}
      onClose={onClose}
      title="🎁 Create & Push National Coupon / LTO Campaign"
      wide
      sheet
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={createAndPushCampaign} disabled={isSaving}>
          {isSaving ? "Pushing…" : "🚀 Save & Push Live to Outlets"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3 sm:grid-cols-2">
        <Field
          label="Promo / Coupon Code *"
          placeholder="e.g. BUCKET20 or FESTIVE100"
          value={form.code}
          onChange={(event) => set({ code: event.target.value.toUpperCase() })}
        />
        {choice("type", "Campaign Type", TYPES)}
        <Field
          label="Campaign Headline *"
          placeholder="e.g. Weekend Family Feast 20% Off"
          value={form.title}
          onChange={(event) => set({ title: event.target.value })}
        />
        <Field
          label="Description (Shown at Outlet POS & QR)"
          placeholder="Terms or featured dishes…"
          value={form.description}
          onChange={(event) => set({ description: event.target.value })}
        />
        {choice("kind", "Discount Type", [
          ["percent", "Percentage (%)"],
          ["fixed", `Flat Amount (${currency})`],
        ])}
        <NumberField
          label="Discount Value"
          min={0}
          value={form.value}
          onChange={(value) => set({ value })}
        />
        <NumberField
          label={`Minimum Order (${currency})`}
          min={0}
          value={form.minOrder}
          onChange={(minOrder) => set({ minOrder })}
        />
        <Field
          label="Valid Until (Optional)"
          type="date"
          value={form.validTo}
          onChange={(event) => set({ validTo: event.target.value })}
        />
        {choice(
          "split",
          "Discount Subsidy / Cost-Split",
          Object.entries(CAMPAIGN_COST_SPLITS).map(([id, { long }]) => [id, long] as const),
        )}
        {choice("scope", "Target Outlets", SCOPES)}
      </div>
    </Modal>
  );
}
