import { NumberInput } from "../../core/forms/NumberInput";
import type { Station } from "../../kitchen";
import type { MenuData } from "../menu-data";
import { RecipeFields } from "./RecipeFields";
import type { DishEditing } from "./use-dish-editor";

type Props = { editing: DishEditing; data: MenuData; stations: readonly Station[] };

/** What most dishes never need: station, tax, time, number and recipe. */
export function KitchenOptions({ editing, data, stations }: Props) {
  const { form, change, stock, setRecipe } = editing;
  return (
    <details className="card">
      <summary className="min-h-8 font-bold">More options & recipe ingredients</summary>
      <div className="mt-4 grid gap-4 sm:grid-cols-2">
        <label className="label">
          Kitchen station
          <select
            className="input"
            value={form.station}
            onChange={(event) => change({ station: event.target.value })}
          >
            {!stations.some(({ code }) => code === form.station) && (
              <option value={form.station}>{form.station}</option>
            )}
            {stations.map(({ code, name, icon }) => (
              <option key={code} value={code}>
                {icon} {name}
              </option>
            ))}
          </select>
        </label>
        <label className="label">
          Tax rate
          <select
            className="input"
            value={form.taxRateId}
            onChange={(event) => change({ taxRateId: event.target.value })}
          >
            <option value="">Restaurant default</option>
            {data.taxRates.map(({ id, name }) => (
              <option key={id} value={id}>
                {name}
              </option>
            ))}
          </select>
        </label>
        <label className="label">
          Prep time (min)
          <NumberInput
            decimals={0}
            min={0}
            value={form.prepMinutes}
            onChange={(prepMinutes) => change({ prepMinutes })}
          />
        </label>
        <label className="label">
          Item number
          <input
            className="input"
            value={form.itemNumber}
            onChange={(event) => change({ itemNumber: event.target.value })}
          />
        </label>
        {stock && (
          <RecipeFields
            stockItems={stock.items}
            stockQty={form.stockQty}
            onStockQty={(stockQty) => change({ stockQty })}
            recipe={stock.recipe}
            onRecipe={setRecipe}
          />
        )}
      </div>
    </details>
  );
}
