/*
 * Lists the chain's dishes with base price, tier prices, ingredient cost and margin, and pushes
 * the menu to one outlet or all of them. A price edit and a push are separate steps: saving
 * changes the head office's own row, and the outlets are addressed when push runs. Both end by
 * calling onRefresh, so the screen is redrawn from newly read inputs. The list and the table share
 * the same helpers for figures and price buttons, so a dish shows equal numbers in either view.
 */
import { useState } from "react";
import { Link } from "react-router";
import { changeRow } from "../../core/backend/write";
import { NumberInput } from "../../core/forms/NumberInput";
import { formatMoney } from "../../core/money";
import { notify } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SideScroll } from "../../core/ui/SideScroll";
import { StatTile } from "../../core/ui/StatTile";
import type { HqInputs } from "../console/inputs";
import { pushMasterMenu } from "../outlets/queries";
import { priceTierOf } from "../outlets/terms";
import { findDishBom, marginAt, tierPrice } from "../recipes/bom";
import { DishBomDialog } from "../recipes/DishBomDialog";
import { sourcingOf } from "../supplies";

type Dish = HqInputs["items"][number];

/** Dishes by category, in the menu's order; those without one come last. */
function groupDishes(categories: HqInputs["categories"], items: Dish[]) {
  // Filtering keeps the dishes of a group in the order of items.
  const groups = categories.map(({ id, name }) => ({
    id,
    title: name,
    dishes: items.filter(({ category_id }) => category_id === id),
  }));
  const known = new Set(categories.map(({ id }) => id));
  // Takes dishes without a category and those whose category is not in the list. Without the
  // second test, a dish pointing at an unlisted category would vanish from the list view.
  const others = items.filter(({ category_id }) => !category_id || !known.has(category_id));
  // Empty groups are dropped, General included. With two dishes in the first category, none in the
  // second and one dish without a category, the result is the first category and General. The
  // made-up id gives that group a key for React and for its open state.
  return [...groups, { id: "__general__", title: "General", dishes: others }].filter(
    ({ dishes }) => dishes.length > 0,
  );
}

/** The chain's dishes with their price in every tier, and the way to the outlets. */
export function HqMasterMenuTab(inputs: HqInputs) {
  const { hq, currency, outlets, categories, items, boms, catalog, onRefresh, viewMode } = inputs;
  // "ALL" stands for every outlet, since a select needs a text value; push turns it into null. Any
  // other value is an outlet id.
  const [target, setTarget] = useState("ALL");
  const [isPushing, setIsPushing] = useState(false);
  // One price can be edited at a time across the whole menu. The price is kept as text, so the
  // field may be empty while someone types; null means no editor is open.
  const [edited, setEdited] = useState<{ id: string; price: string } | null>(null);
  // The dish whose ingredient dialog is open, or null. The dialog's existing BOM is looked up from
  // the current inputs on each render, not stored along with the dish.
  const [bomDish, setBomDish] = useState<Dish | null>(null);
  const rows = useRowExpansion();
  const groups = groupDishes(categories, items);
  const open = useCollapsibleGroups(groups.map(({ id }) => id));
  const money = (amount: number) => formatMoney(amount, currency);
  // Counts outlets by the tier that priceTierOf assigns. The ids passed in must match its ids
  // exactly, otherwise the tile shows 0.
  const inTier = (id: string) => outlets.filter((outlet) => priceTierOf(outlet).id === id).length;
  // Whatever is not exactly true counts as locked, including an outlet without policies. Of five
  // outlets with two allowed to change their menu, the tile shows 3/5.
  const locked = outlets.filter((one) => one.franchise_policies?.can_modify_menu !== true).length;

  // Sends the master menu to the chosen target and reports how much was synced. The button is
  // disabled while this runs and when there are no outlets.
  async function push() {
    setIsPushing(true);
    try {
      const done = await pushMasterMenu(hq.id, target === "ALL" ? null : target);
      // Where the answer leaves out a count, the message falls back to the dishes and outlets in
      // the inputs. A returned 0 is shown as 0, because ?? replaces just null and undefined.
      notify(
        `Synced ${done?.items_synced ?? items.length} item mappings across ${done?.outlets_synced ?? outlets.length} outlet(s) with regional price tiers!`,
      );
      // Awaited inside the try, so the button stays disabled until the new data is in, and a
      // failed refresh is shown as an error.
      await onRefresh();
    } catch (failure) {
      notify((failure as Error).message || "Failed to sync master menu", "err");
    } finally {
      // In finally, so the button comes back after a failure too.
      setIsPushing(false);
    }
  }
  // Saves the open price editor to the menu_items row. It does not call pushMasterMenu, which is
  // why the message asks for a push afterwards.
  async function saveMasterBasePrice() {
    if (!edited) return;
    // Text becomes a number here; an empty or unreadable entry is written as 0.
    const { error } = await changeRow("menu_items", edited.id, {
      price: Number(edited.price) || 0,
    });
    // Returning before the editor is closed keeps the typed price, so saving can be tried again.
    if (error) return notify(error.message || "Could not update base price", "err");
    setEdited(null);
    notify("Updated HQ Master Base Price — click Push Master Menu to roll out to outlets.");
    await onRefresh();
  }

  // The multipliers in these labels are plain text and do not follow the tier terms; change both
  // together. Outlets in a tier other than the two named are counted in neither tile, so the two
  // counts need not add up to the number of outlets. On narrow screens the tiles move below the
  // dishes.
  const tiles = (
    <div className="grid grid-cols-2 gap-3 max-md:order-last lg:grid-cols-4">
      <StatTile
        label="HQ Standard Dishes"
        value={String(items.length)}
        hint={`${categories.length} standard brand categories`}
      />
      <StatTile
        label="Standard Tier (1.00×)"
        value={`${inTier("standard")} stores`}
        hint="High-street & neighborhood outlets"
      />
      <StatTile
        label="Airport / Hub Tier (+15%)"
        value={`${inTier("premium_hub")} stores`}
        hint="Auto-applies 1.15× rounded price"
      />
      <StatTile
        label="Menu-Locked Outlets"
        value={`${locked}/${outlets.length}`}
        hint="Can toggle 86 Sold-Out, cannot alter menu"
      />
    </div>
  );

  // Gives the dish being edited a field with Save and Cancel, and any other dish a button that
  // opens the editor. Opening it on a second dish replaces the edited state, so an unsaved price
  // on the first is dropped. Cancel writes nothing.
  const priceActions = (dish: Dish) =>
    edited?.id === dish.id ? (
      <span className="flex items-center gap-2">
        <NumberInput
          className="input w-28"
          aria-label={`Base price for ${dish.name}`}
          min={0}
          currency={currency}
          value={edited.price}
          onChange={(price) => setEdited({ id: dish.id, price })}
        />
        <button type="button" className="btn btn-sm btn-primary" onClick={saveMasterBasePrice}>
          Save
        </button>
        <button
          type="button"
          className="btn btn-sm"
          aria-label="Cancel"
          onClick={() => setEdited(null)}
        >
          ✕
        </button>
      </span>
    ) : (
      <button
        type="button"
        className="btn btn-sm"
        onClick={() => setEdited({ id: dish.id, price: String(dish.price) })}
      >
        Edit Base
      </button>
    );
  // Works out the figures for one dish, for list rows and table rows alike. They are computed anew
  // on each render, so they follow the inputs after a refresh.
  const about = (dish: Dish) => {
    const bom = findDishBom(dish, boms);
    const price = Number(dish.price ?? 0);
    // A dish without a BOM gets cost 0 here, which is a placeholder and not a real cost; both
    // views show the cost only when bom is present.
    const cost = Number(bom?.unit_production_cost ?? 0);
    // The Set leaves one chip per kind of sourcing, and a component without a source type counts
    // as "hq". Components with "hq", nothing and "hq" give a single entry. Without a BOM the Set
    // is built from undefined and the array is empty.
    const sources = [...new Set(bom?.components.map(({ source_type }) => source_type || "hq"))];
    // null means that there is no BOM to compute from, which differs from a margin of 0. The views
    // therefore test for null; a plain truth test would hide a 0% margin.
    return { bom, price, cost, sources, margin: bom ? marginAt(price, cost) : null };
  };

  // Chooses between the empty state, collapsible category groups and one wide table. The table
  // walks items in their own order and looks up the category name for each row, with General for
  // the same dishes that groupDishes collects under that title. Column titles containing × or %
  // are aligned to the end, like the prices beneath them, so rewording a title can shift its
  // alignment. The BOM dialog is mounted only while a dish is chosen, so it starts with new state
  // after being closed.
  return (
    <div className="grid gap-4">
      {tiles}
      <section className="card grid gap-3 p-4">
        <h2 className="font-bold text-lg">🍔 Brand Master Menu &amp; Regional Price Tiers</h2>
        <p className="hidden text-muted text-sm md:block">
          Author standard dishes, photos, modifiers, and allergens once at HQ, then push
          tier-adjusted prices to every COCO &amp; FOFO outlet.
        </p>
        <div className="flex flex-wrap items-center gap-2">
          {viewMode === "list" && groups.length > 1 && (
            <ExpandCollapseAllButtons
              label="menu categories"
              allExpanded={open.allExpanded}
              allCollapsed={open.allCollapsed}
              onExpandAll={open.expandAll}
              onCollapseAll={open.collapseAll}
            />
          )}
          <Link className="btn" to="/menu">
            ✏️ Open Full Master Menu Editor
          </Link>
          <select
            className="input min-w-40 max-w-full flex-1 basis-40 sm:max-w-80"
            aria-label="Target outlet for menu sync"
            value={target}
            onChange={(event) => setTarget(event.target.value)}
          >
            <option value="ALL">{`All Outlets (${outlets.length})`}</option>
            {outlets.map(({ id, name, franchise_code }) => (
              <option key={id} value={id}>
                {`${franchise_code || "OUT"} · ${name}`}
              </option>
            ))}
          </select>
          <button
            type="button"
            className="btn btn-primary"
            disabled={isPushing || outlets.length === 0}
            onClick={push}
          >
            {isPushing ? "Pushing Menu…" : "🔄 Push Master Menu & Tier Prices"}
          </button>
        </div>
      </section>

      {items.length === 0 ? (
        <EmptyState
          icon="🍔"
          title="Master Menu is empty"
          hint="Click 'Open Full Master Menu Editor' to build your chain's standard categories, dishes, modifiers, and photos."
        />
      ) : viewMode === "list" ? (
        groups.map((group) => (
          <CollapsibleSection
            key={group.id}
            title={group.title}
            count={group.dishes.length}
            open={open.isOpen(group.id)}
            onToggle={() => open.toggle(group.id)}
            bodyClassName="px-2 pb-2 sm:px-4 sm:pb-4"
          >
            <div className="kv-list">
              {group.dishes.map((dish) => {
                // The list leaves out the sourcing chips, so sources is not taken here. The tier
                // prices in the opened row are derived from the base price with fixed factors,
                // 1.15 and 0.9, and are not read from any outlet.
                const { bom, price, cost, margin } = about(dish);
                return (
                  <ExpandableListRow
                    key={dish.id}
                    open={rows.isExpanded(dish.id)}
                    onToggle={() => rows.toggleRow(dish.id)}
                    toggleLabel={`Toggle details for ${dish.name}`}
                    accentColor={bom ? "#10b981" : "#6366f1"}
                    summary={
                      <span className="flex flex-wrap items-center gap-2">
                        {dish.item_number && <span className="badge">{dish.item_number}</span>}
                        <strong translate="no">{dish.name}</strong>
                        {margin !== null && (
                          <span className="chip tone-success">{`${margin}% margin`}</span>
                        )}
                      </span>
                    }
                    amount={money(price)}
                    actions={
                      <>
                        <button
                          type="button"
                          className="btn btn-sm"
                          onClick={() => setBomDish(dish)}
                        >
                          {bom ? "🧪 BOM" : <AddBom label="BOM" />}
                        </button>
                        {priceActions(dish)}
                      </>
                    }
                  >
                    {dish.description && <p translate="no">{dish.description}</p>}
                    <p className="flex flex-wrap gap-x-4 text-sm">
                      <span>{`HQ Base: ${money(price)}`}</span>
                      <span>{`Airport / Hub (+15%): ${money(tierPrice(price, 1.15))}`}</span>
                      <span>{`Tier-2 Value (-10%): ${money(tierPrice(price, 0.9))}`}</span>
                      {bom && <span>{`BOM Cost: ${money(cost)}`}</span>}
                    </p>
                  </ExpandableListRow>
                );
              })}
            </div>
          </CollapsibleSection>
        ))
      ) : (
        <SideScroll label="Master Menu" className="card p-0">
          <table className="w-full text-start text-sm">
            <thead>
              <tr className="border-line border-b text-start">
                {[
                  "Code / Dish",
                  "Category",
                  "BOM & Sourcing Rules",
                  "HQ Base (1.00×)",
                  "Airport / Hub (+15%)",
                  "Tier-2 Value (-10%)",
                  "Actions",
                ].map((title) => (
                  <th
                    key={title}
                    className={`p-3 ${/×|%/.test(title) ? "text-end" : "text-start"}`}
                  >
                    {title}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {items.map((dish) => {
                // Uses the same two factors as the list view; if one changes, the other view, the
                // column titles and the tile labels have to change with it.
                const { bom, price, cost, margin, sources } = about(dish);
                return (
                  <tr key={dish.id} className="border-line border-b align-top">
                    <td className="max-w-72 p-3" translate="no">
                      {dish.item_number && <span className="badge me-2">{dish.item_number}</span>}
                      <strong>{dish.name}</strong>
                      <span className="block truncate text-muted">{dish.description}</span>
                    </td>
                    <td className="p-3">
                      {categories.find(({ id }) => id === dish.category_id)?.name ?? "General"}
                    </td>
                    <td className="p-3">
                      {bom ? (
                        <span className="flex flex-wrap gap-1">
                          <strong>{money(cost)}</strong>
                          {margin !== null && (
                            <span className="chip tone-success">{`${margin}% margin`}</span>
                          )}
                          {sources.map((source) => (
                            <span key={source} className={`chip ${sourcingOf(source).tone}`}>
                              {sourcingOf(source).short}
                            </span>
                          ))}
                        </span>
                      ) : (
                        <span className="text-muted">No Dish BOM yet</span>
                      )}
                    </td>
                    <td className="p-3 text-end">{money(price)}</td>
                    <td className="p-3 text-end">{money(tierPrice(price, 1.15))}</td>
                    <td className="p-3 text-end">{money(tierPrice(price, 0.9))}</td>
                    <td className="p-3">
                      <span className="flex gap-2">
                        <button
                          type="button"
                          className="btn btn-sm"
                          onClick={() => setBomDish(dish)}
                        >
                          {bom ? "🧪 BOM & Sourcing" : <AddBom label="Add BOM" />}
                        </button>
                        {priceActions(dish)}
                      </span>
                    </td>
                  </tr>
                );
              })}
            </tbody>
          </table>
        </SideScroll>
      )}
      {bomDish && (
        <DishBomDialog
          open
          onClose={() => setBomDish(null)}
          mode="hq"
          franchisorId={hq.id}
          outlets={outlets}
          currency={currency}
          menuItem={bomDish}
          existingBom={findDishBom(bomDish, boms)}
          catalog={catalog}
          onSaved={onRefresh}
        />
      )}
    </div>
  );
}

/**
 * Button content for a dish that has no BOM yet; the label differs because the list has less room
 * than the table. Being a const, it is not hoisted, but it is set by the time the tab renders.
 */
const AddBom = ({ label }: { label: string }) => (
  <>
    <PlusSign /> {label}
  </>
);
