import { useState } from "react";
import { addRow, deleteRow } from "../../core/backend/write";
import { NumberInput } from "../../core/forms/NumberInput";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import { useMenuData } from "../../menu";
import { SettingCard, type SettingCardStatus } from "../kit/SettingCard";
import { isTaxRate } from "./tax-rate";

type Props = { restaurant: Restaurant; status: SettingCardStatus };

/** Rates for dishes that are taxed differently from the rest. They are saved one by one. */
export function TaxCategories({ restaurant, status }: Props) {
  const { data: menu, isPending } = useMenuData(restaurant.id);
  const changed = useRecordsChanged();
  const { confirm, dialog } = useConfirm();
  const [name, setName] = useState("");
  const [rate, setRate] = useState("");
  const [isAdding, setIsAdding] = useState(false);

  async function add() {
    if (!name.trim() || !rate.trim()) return;
    if (!isTaxRate(rate)) return showToast("Enter a valid tax percentage (0–100)", "err");
    setIsAdding(true);
    const row = { restaurant_id: restaurant.id, name: name.trim(), rate: Number(rate) };
    const { error } = await addRow("tax_rates", row);
    setIsAdding(false);
    if (error) return showToast(`Could not add tax rate: ${error.message}`, "err");
    setName("");
    setRate("");
    showToast(`Added tax category “${row.name}”`);
    changed("menu");
  }

  async function remove(category: { id: string; name: string }) {
    const dishes = menu?.items.filter(({ tax_rate_id }) => tax_rate_id === category.id).length;
    const question = `Dishes taxed as “${category.name}”: ${dishes}. Without it, ${restaurant.default_tax_rate}% counts for them.`;
    if (dishes && !(await confirm(question, "Remove"))) return;
    const { error } = await deleteRow("tax_rates", category.id);
    if (error) return showToast(`Could not delete “${category.name}”: ${error.message}`, "err");
    showToast(`Removed “${category.name}”`);
    changed("menu");
  }

  return (
    <SettingCard
      id="tax-categories"
      icon="tag"
      title="Category-specific tax rates"
      status={status}
      impact={{
        what: "Optional overrides for dishes taxed differently from your default rate (e.g. Alcohol 18%, Packaged Goods 12%).",
        affects: ["Menu Dishes", "Itemised Tax Breakdown on Receipts"],
        preview: { label: "Assign on Menu", to: "/menu" },
      }}
    >
      {isPending && <LoadingRows rows={2} className="h-12" />}
      {menu?.taxRates.length === 0 && (
        <p className="text-muted text-sm">
          No custom tax categories yet — all dishes use the {restaurant.default_tax_rate}% default
          rate.
        </p>
      )}
      {menu && menu.taxRates.length > 0 && (
        <ul className="kv-list">
          {menu.taxRates.map((category) => (
            <li key={category.id} className="kv-list-row flex items-center gap-3 px-3 py-2">
              <span className="min-w-0 flex-1 font-semibold">{category.name}</span>
              <span className="chip tone-info">{category.rate}%</span>
              <button
                type="button"
                className="btn btn-ghost btn-sm"
                aria-label={`Remove tax rate ${category.name}`}
                onClick={() => remove(category)}
              >
                <Icon name="close" size={16} /> Remove
              </button>
            </li>
          ))}
        </ul>
      )}
      <form onSubmit={submits(add)} className="flex flex-wrap gap-2">
        <input
          className="input min-w-0 flex-[2_1_12rem]"
          placeholder="Category name (e.g. Alcohol 18%)"
          aria-label="Tax category name"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <NumberInput
          decimals={2}
          min={0}
          max={100}
          className="input min-w-0 flex-[1_1_6rem]"
          placeholder="Rate %"
          aria-label="Tax category percentage"
          value={rate}
          onChange={setRate}
        />
        <button type="submit" className="btn" disabled={isAdding || !name.trim() || !rate.trim()}>
          <Icon name="plus" size={18} /> Add rate
        </button>
      </form>
      {dialog}
    </SettingCard>
  );
}
