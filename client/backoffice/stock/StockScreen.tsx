/*
 * Lays out the stock section, with the tabs in a header and the chosen tab's component in the
 * scrolling area below. The view mode is held here and passed down to that component.
 */
import { useState } from "react";
import { Tabs } from "../../core/ui/Tabs";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { ReorderTab } from "./ReorderTab";
import { StockItemsTab } from "./StockItemsTab";
import { SuppliersTab } from "./SuppliersTab";

const TABS = [
  { id: "stock", label: "📦 Stock" },
  { id: "reorder", label: "🛒 Reorder" },
  { id: "suppliers", label: "🚚 Suppliers" },
] as const;
/**
 * Keys must match the ids in TABS, since the selected id is looked up here. Switching swaps the
 * component type, so React unmounts the old tab and its local state, such as an unsaved count, is
 * gone.
 */
const CONTENTS = { stock: StockItemsTab, reorder: ReorderTab, suppliers: SuppliersTab };

export function StockScreen() {
  const [tab, setTab] = useState<keyof typeof CONTENTS>("stock");
  const [viewMode, setViewMode] = useViewMode("stock-items");
  const Content = CONTENTS[tab];
  return (
    <div className="flex h-full flex-col">
      <header className="flex items-center justify-between gap-3 px-4 pt-4 pb-2 lg:px-6">
        <h1 className="sr-only">Stock</h1>
        <Tabs label="Stock sections" tabs={TABS} value={tab} onChange={setTab} />
        <ViewModeToggle
          value={viewMode}
          onChange={setViewMode}
          preferenceKey="stock-items"
          label="Stock"
        />
      </header>
      <div className="scroll-y min-h-0 flex-1 px-4 pt-2 pb-6 lg:px-6">
        <Content viewMode={viewMode} />
      </div>
    </div>
  );
}
