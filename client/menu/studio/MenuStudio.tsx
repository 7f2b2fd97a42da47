/*
 * Runs the menu page: it loads the menu, works out what the user may do, and shows one tab at a
 * time with the editors and dialogs over it. Filters, sort and view are kept here, so they outlast
 * a change of tab. The tabs only report what was pressed; the handlers here check the rights, then
 * open an editor or write. After a save the menu is read again, which brings the new data back
 * down to the tabs.
 */
import { useEffect, useMemo, useState } from "react";
import { useSearchParams } from "react-router";
import { useIsAiOff } from "../../ai";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { Tabs } from "../../core/ui/Tabs";
import { useConfirm } from "../../core/ui/use-confirm";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { DishBomDialog, findDishBom, useDishBoms } from "../../franchise";
import { StationsAndPrintersManager, useDisplayedStations } from "../../kitchen";
import { CategoryBulkPriceAdjuster } from "../bulk-prices/CategoryBulkPriceAdjuster";
import { DishPriceDialog } from "../bulk-prices/DishPriceDialog";
import { DishEditor } from "../dish-editor/DishEditor";
import type { DishStart } from "../dish-editor/dish-form";
import { withEndingOffers } from "../ending-offers";
import { ExtrasEditor } from "../extras/ExtrasEditor";
import { type ImportMode, MenuImportDialog } from "../import/MenuImportDialog";
import {
  type Dish,
  type ExtrasGroup,
  type MenuCategory,
  type MenuData,
  useMenuData,
} from "../menu-data";
import { menuRights } from "../menu-rights";
import { useRecalledDishes } from "../recalled/use-recalled-dishes";
import { type SortMode, sortByNameOrOrder } from "../sorting";
import { TranslationProgress } from "../translation/TranslationProgress";
import { useMenuTranslation } from "../translation/use-menu-translation";
import { CategoriesTab } from "./CategoriesTab";
import { CategoryEditor } from "./CategoryEditor";
import { exportMenuCsv } from "./csv";
import { DishesTab } from "./DishesTab";
import { ExtrasTab } from "./ExtrasTab";
import { useMenuWrites } from "./queries";
import { type MenuTool, StudioHeader } from "./StudioHeader";
import { moved, NO_FILTERS } from "./sections";
import { useSmallCopies } from "./small-copies";

/**
 * The text in adds becomes the label of the header's add button; a tab without one gets no button.
 * A new tab also needs its content in the page below and, if it adds something, a case in add().
 */
const MENU_STUDIO_TABS = [
  { id: "items", label: "🍽️ Dishes", adds: "Add dish" },
  { id: "categories", label: "🗂️ Categories", adds: "Add category" },
  { id: "modifiers", label: "➕ Extras", adds: "Add extras" },
  { id: "stations", label: "🍳 Stations", adds: undefined },
] as const;
/**
 * Taken from the list above, so the ids are written down only once.
 */
type StudioTab = (typeof MENU_STUDIO_TABS)[number]["id"];

/** Where a restaurant's menu is built and kept. */
export function MenuStudio() {
  const restaurant = useRestaurant();
  const { id, currency, locale } = restaurant;
  const { restaurants } = useApp();
  const rights = menuRights(restaurant, restaurants);
  // Stays undefined until the first load is done, so whatever needs the menu checks for it.
  const { data: menu, error, refetch } = useMenuData(id);
  const stations = useDisplayedStations(id);
  const writes = useMenuWrites(id);
  const isAiOff = useIsAiOff();
  const { run: translation, translateMenuBatch, stop: stopTranslation } = useMenuTranslation(id);
  // The second argument stays false until the menu is loaded and the user is known to have the
  // right to edit it.
  useSmallCopies(id, menu !== undefined && rights.canEditMenu);
  const { confirm, dialog } = useConfirm();
  const recalls = useRecalledDishes(restaurant);
  const boms = useDishBoms(restaurant);
  // Both keep the dish object as it was when pressed, so reading the menu again does not change
  // what an open dialog shows. The recipe dialog also needs boms.franchisorId; without it, a
  // chosen dish opens nothing.
  const [bomDish, setBomDish] = useState<Dish | null>(null);
  const [pricedDish, setPricedDish] = useState<Dish | null>(null);

  const [tab, setTab] = useState<StudioTab>("items");
  // One view mode serves the dishes, the categories and the extras alike.
  const [view, setView] = useViewMode("menu-admin");
  // The raw choice, which may name a category that no longer exists. Read filters further down
  // instead, and use this one only for setting.
  const [chosenFilters, setFilters] = useState(NO_FILTERS);
  // Shared by dishes and categories. The category select knows two orders only, so with price_asc
  // chosen for the dishes it shows A–Z.
  const [sort, setSort] = useState<SortMode>("az");
  // Null makes a new one, undefined means that the editor is closed.
  const [editedDish, editDish] = useState<DishStart>();
  // Null is a real value here, so the editor below has to compare with undefined; a plain truth
  // check would never open it for a new category. The dish editor can do with a plain check,
  // because a new dish starts from a filled object.
  const [editedCategory, editCategory] = useState<MenuCategory | null>();
  // For a new group the editor gets no options, since no option has an undefined group_id.
  const [editedGroup, editGroup] = useState<ExtrasGroup | null>();
  // Holds the mode that the import dialog starts in, and undefined while it is closed.
  const [importing, setImporting] = useState<ImportMode>();
  const [isChangingPrices, setIsChangingPrices] = useState(false);

  // The guided setup leads here with the import already open.
  const [query, setQuery] = useSearchParams();
  const asked = query.get("import");
  // False while the menu is loading, even for those who may edit it.
  const mayImport = menu !== undefined && rights.canEditMenu;
  useEffect(() => {
    // Leaves the address alone until the menu is there, so the request is not lost if it arrives
    // first. The effect runs again once mayImport turns true.
    if (!asked || !mayImport) return;
    // Any other value opens nothing, but is still removed from the address.
    if (asked === "ai" || asked === "csv") setImporting(asked);
    // Drops all query parameters, so a reload does not open the import again. Replacing the
    // history entry keeps the Back button from returning to the address with the request in it.
    setQuery({}, { replace: true });
  }, [asked, mayImport, setQuery]);

  // An empty list until the menu has loaded, so the code below needs no check for missing
  // categories.
  const categories = useMemo(
    () => sortByNameOrOrder(menu?.categories ?? [], sort),
    [menu?.categories, sort],
  );
  // A category that is gone, also by another device, filters nothing and takes no new dish.
  const filters = useMemo(() => {
    // If the chosen category was deleted, only the category goes back to its default; search, diet
    // and availability stay. The raw choice is not touched, so the filter returns if the category
    // does.
    const isKnown = categories.some(({ id }) => id === chosenFilters.category);
    return isKnown ? chosenFilters : { ...chosenFilters, category: NO_FILTERS.category };
  }, [chosenFilters, categories]);

  // Built at the moment of adding, so it follows the current filter: while one category is
  // filtered, the new dish starts in it, and under "all" it starts in the first category as sorted
  // on screen. With no categories or no default tax rate, those fields stay undefined.
  const newDishDefaults = (): DishStart => ({
    station: stations[0]?.code ?? "kitchen",
    available: true,
    category_id: filters.category === "all" ? categories[0]?.id : filters.category,
    tax_rate_id: menu?.taxRates.find(({ is_default }) => is_default)?.id,
  });
  // Opens the editor that belongs to the current tab. It does not check rights itself; the buttons
  // that lead here are shown only to those who may add.
  function add() {
    if (tab === "categories") return editCategory(null);
    if (tab === "modifiers") return editGroup(null);
    // The defaults have no id, so the editor gets the key "new". Keying by id gives each dish a
    // fresh editor instead of the half-typed fields of the one before.
    editDish(newDishDefaults());
  }

  // Tries the widest right first: the full editor, then the price alone, and at last only a
  // message.
  function openDish(dish: Dish) {
    // Being allowed to edit the dish does not settle its price. The editor gets canEditPrice
    // separately: true with the price right, or for a dish without hq_item_id if the user may add
    // specials.
    if (rights.mayEditDish(dish)) editDish(dish);
    else if (rights.canEditPrices) setPricedDish(dish);
    else {
      showToast(
        "🔒 Standard menu items & prices are governed by Brand HQ. Tap 🧪 BOM to inspect recipe & local suppliers.",
      );
    }
  }

  // Turns the two ids into positions within the given section, not within the whole menu. In a
  // section A, B, C, dragging A onto C gives 0 and 2.
  async function moveDish(dishes: readonly Dish[], draggedId: string, targetId: string) {
    const from = dishes.findIndex((dish) => dish.id === draggedId);
    const list = moved(
      dishes,
      from,
      dishes.findIndex((dish) => dish.id === targetId),
    );
    // Without the right to edit, or when moved gives no list, nothing is written.
    if (!rights.canEditMenu || !list) return;
    // The name falls back to empty text because from is -1 when the dragged dish is not in this
    // section.
    if (await writes.arrangeDishes(list, dishes[from]?.name ?? "")) setSort("custom");
  }

  // from and to are positions in categories as sorted here, the same array that the tab shows.
  async function moveCategory(from: number, to: number) {
    const list = moved(categories, from, to);
    if (!rights.canEditMenu || !list) return;
    // The switch to the custom order waits for the write to succeed; after a failure the user
    // keeps the sort they had. Since the sort is shared, the dishes change to the custom order
    // too.
    if (await writes.arrangeCategories(list, categories[from]?.name ?? "")) setSort("custom");
  }

  // Both entries use AI, so they are left out as a pair when it is turned off. A running
  // translation is known by its run being defined, which changes the label and marks the entry as
  // busy.
  const aiTools = (items: MenuData["items"]): MenuTool[] => [
    { label: "📷 Scan paper menu (AI)", open: () => setImporting("ai") },
    {
      label: translation ? "🌐 Translating menu…" : "🌐 AI Translate Menu (Hindi & Korean)",
      isBusy: translation !== undefined,
      testId: "menu-batch-translate-ai-btn",
      // Gets the dishes of the whole menu, whatever the filters show.
      open: () => translateMenuBatch(items),
    },
  ];

  // The categories here are the menu's own and hide the sorted ones from outside, so the exported
  // file does not depend on the sort on screen.
  function toolsFor({ items, categories }: MenuData): MenuTool[] {
    // Importing a CSV file needs no AI and stays available without it.
    const editing: MenuTool[] = [
      ...(isAiOff ? [] : aiTools(items)),
      { label: "📤 Import CSV", open: () => setImporting("csv") },
    ];
    const pricing = { label: "🏷️ Change many prices", open: () => setIsChangingPrices(true) };
    // Export is there for everyone, the rest depends on rights: with the right to prices but not
    // to the menu, the tools are Export CSV and Change many prices.
    return [
      { label: "📥 Export CSV", open: () => exportMenuCsv(restaurant.name, items, categories) },
      ...(rights.canEditMenu ? editing : []),
      ...(rights.canEditPrices ? [pricing] : []),
    ];
  }

  // A head office gets no stations tab.
  const tabs = MENU_STUDIO_TABS.filter((entry) => !rights.isHeadOffice || entry.id !== "stations");
  // Undefined on the stations tab, which leaves the header without an add button there.
  const adds = tabs.find((entry) => entry.id === tab)?.adds;
  // An empty menu offers its first dish in the middle of the page.
  const hasOwnStart = !menu || (tab === "items" && menu.items.length === 0);
  // Undefined for dishes, whose filter bar brings its own view switch, and for stations, which
  // have no views. The cast allows looking up ids that are not in the object.
  const viewLabel = { categories: "Categories", modifiers: "Extras" }[tab as string];

  // The error page and the loading rows appear only while there is no menu, so if a later read
  // fails, the menu already loaded stays on screen. The stations tab does not wait for the menu at
  // all.
  return (
    <div className="grid grid-cols-1 content-start gap-4 p-4 max-sm:pb-28 lg:px-6">
      <StudioHeader
        restaurant={restaurant}
        rights={rights}
        dishCount={menu?.items.length}
        unavailableCount={menu?.items.filter(({ available }) => !available).length ?? 0}
        addLabel={hasOwnStart || !rights.canAddSpecials ? undefined : adds}
        onAdd={add}
        onScan={mayImport && !isAiOff && tab === "items" ? () => setImporting("ai") : undefined}
        tools={menu && tab === "items" ? toolsFor(menu) : []}
      />
      <TranslationProgress run={translation} stop={stopTranslation} />
      <div className="flex flex-wrap items-center justify-between gap-3">
        <Tabs label="Menu sections" tabs={tabs} value={tab} onChange={setTab} />
        {viewLabel && (
          <div className="ms-auto flex items-center gap-3">
            {tab === "categories" && (
              <select
                className="input w-auto"
                aria-label="Sort categories"
                data-testid="menu-cat-sort-select"
                value={sort === "custom" ? "custom" : "az"}
                onChange={(event) => setSort(event.target.value as SortMode)}
              >
                <option value="az">Sort: A–Z</option>
                <option value="custom">Sort: Custom</option>
              </select>
            )}
            <ViewModeToggle
              value={view}
              onChange={setView}
              preferenceKey="menu-admin"
              label={viewLabel}
            />
          </div>
        )}
      </div>

      {tab === "stations" && <StationsAndPrintersManager restaurantId={id} />}
      {tab !== "stations" && !menu && error && <ErrorState error={error} onRetry={refetch} />}
      {tab !== "stations" && !menu && !error && <LoadingRows rows={8} className="h-20" />}
      {menu && tab === "items" && (
        <DishesTab
          {...{ menu, categories, stations, currency, locale, filters, sort, view }}
          onFilter={(change) => setFilters((old) => ({ ...old, ...change }))}
          onSort={setSort}
          onView={setView}
          canAdd={rights.canAddSpecials}
          canArrange={rights.canEditMenu}
          onOpen={openDish}
          onToggleAvailability={async (dish) => {
            // The recall check comes first and is awaited, so the switch writes nothing until it
            // has agreed.
            if (await recalls.mayPutBack(dish)) writes.toggleDishAvailability(dish);
          }}
          recallOf={recalls.recallOf}
          onMove={moveDish}
          onAdd={add}
          boms={boms}
          onOpenBom={setBomDish}
        />
      )}
      {menu && tab === "categories" && (
        <CategoriesTab
          categories={categories}
          dishes={menu.items}
          canArrange={rights.canEditMenu}
          mayEdit={rights.mayEditCategory}
          isCustomOrder={sort === "custom"}
          view={view}
          onOpen={(category) =>
            rights.mayEditCategory(category)
              ? editCategory(category)
              : showToast("🔒 Categories are governed by Brand HQ.")
          }
          onMove={moveCategory}
          onDelete={async (category) => {
            // The text to ask with is prepared first, with the category's id passed along for the
            // offers. An empty result ends the deletion before anything is asked.
            const question = await withEndingOffers(
              `Delete “${category.name}”? This can't be undone.`,
              { restaurantId: id, category: category.id },
            );
            // The category is deleted only after a yes. The question appears through the dialog
            // element at the end of the page, so that has to stay rendered.
            if (question && (await confirm(question, "Delete"))) writes.deleteCategory(category);
          }}
        />
      )}
      {menu && tab === "modifiers" && (
        <ExtrasTab {...{ menu, currency, locale, view }} onOpen={editGroup} />
      )}

      {menu && (
        <MenuImportDialog
          open={importing !== undefined}
          initialMode={importing}
          restaurant={restaurant}
          existingItems={menu.items}
          categories={menu.categories}
          stations={stations}
          onClose={() => setImporting(undefined)}
          onImported={writes.reread}
        />
      )}
      {menu && isChangingPrices && (
        <CategoryBulkPriceAdjuster
          restaurantId={id}
          items={menu.items}
          {...{ categories, currency, locale }}
          onClose={() => setIsChangingPrices(false)}
          onAdjusted={writes.reread}
        />
      )}
      {pricedDish && (
        <DishPriceDialog
          restaurant={restaurant}
          dish={pricedDish}
          onClose={() => setPricedDish(null)}
          onSaved={writes.reread}
        />
      )}
      {bomDish && boms.franchisorId && (
        <DishBomDialog
          open
          onClose={() => setBomDish(null)}
          mode={boms.isHq ? "hq" : "outlet"}
          franchisorId={boms.franchisorId}
          outlet={boms.isHq ? undefined : restaurant}
          currency={boms.currency}
          // A price in dirhams has no margin over a cost in rupees.
          menuItem={boms.currency === currency ? bomDish : { ...bomDish, price: 0 }}
          existingBom={findDishBom(bomDish, boms.boms) ?? null}
          catalog={boms.catalog}
          onSaved={boms.reread}
        />
      )}
      {menu && editedDish && (
        <DishEditor
          key={editedDish.id ?? "new"}
          initial={editedDish}
          data={{ ...menu, categories }}
          restaurant={restaurant}
          stations={stations}
          canEditPrice={rights.canEditPrices || (!editedDish.hq_item_id && rights.canAddSpecials)}
          onClose={() => editDish(undefined)}
          onSaved={async () => {
            // Awaited before closing, so the list already holds the saved dish when the editor
            // goes away; closing first would show the old one for a moment.
            await writes.reread();
            editDish(undefined);
          }}
        />
      )}
      {menu && editedCategory !== undefined && (
        <CategoryEditor
          restaurantId={id}
          category={editedCategory}
          categoryCount={menu.categories.length}
          onClose={() => editCategory(undefined)}
          onSaved={async () => {
            // The same order as for a dish: read again, then close.
            await writes.reread();
            editCategory(undefined);
          }}
        />
      )}
      {menu && editedGroup !== undefined && (
        <Modal
          open
          sheet
          onClose={() => editGroup(undefined)}
          title={editedGroup ? `Edit “${editedGroup.name}”` : "New extras"}
        >
          <ExtrasEditor
            restaurantId={id}
            group={editedGroup}
            options={menu.modifiers.filter(({ group_id }) => group_id === editedGroup?.id)}
            currency={currency}
            locale={locale}
            onCancel={() => editGroup(undefined)}
            onSaved={async () => {
              // The message comes last, when the new extras are already in the list.
              await writes.reread();
              editGroup(undefined);
              showToast("✓ Extras saved");
            }}
            onDeleted={() => {
              // Here the editor closes before the menu is read again, as the group it was editing
              // is gone and there is nothing left to show in it.
              editGroup(undefined);
              writes.reread();
            }}
          />
        </Modal>
      )}
      {dialog}
      {recalls.dialog}
    </div>
  );
}
