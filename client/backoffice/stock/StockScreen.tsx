import { useState } from "react";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { ReorderTab } from "./ReorderTab";
import { StockItemsTab } from "./StockItemsTab";
import { SuppliersTab } from "./SuppliersTab";

const TABS = [
  { id: "stock", label: "📦 Stock", Content: StockItemsTab },
  { id: "reorder", label: "🛒 Reorder", Content: ReorderTab },
  { id: "suppliers", label: "🚚 Suppliers", Content: SuppliersTab },
] as const;

export function StockScreen() {
  const [tab, setTab] = useState<(typeof TABS)[number]>(TABS[0]);
  const [viewMode, setViewMode] = useViewMode("stock-items");
  return (
    <div className="flex h-full flex-col">
      <header className="flex items-center justify-between gap-3 px-4 pt-4 pb-2 lg:px-6">
        <div role="tablist" aria-label="Stock sections" className="kv-pill-rail min-w-0">
          {TABS.map((choice) => (
            <button
              key={choice.id}
              type="button"
              role="tab"
              aria-selected={choice === tab}
              className={`btn ${choice === tab ? "btn-primary" : "btn-ghost"} max-sm:px-3`}
              onClick={() => setTab(choice)}
            >
              {choice.label}
            </button>
          ))}
        </div>
        <ViewModeToggle
          value={viewMode}
          onChange={setViewMode}
          preferenceKey="stock-items"
          label="Stock"
        />
      </header>
      <div className="scroll-y min-h-0 flex-1 px-4 pt-2 pb-6 lg:px-6">
        <tab.Content viewMode={viewMode} />
      </div>
    </div>
  );
}
