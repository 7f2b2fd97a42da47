/*
 * Shows the seldom needed dish settings in a collapsible card. It keeps no state of its own:
 * values come from the form in the editing object, and each input sends back a partial change with
 * just its own field. Recipe lines travel apart from the form, through the stock object and
 * setRecipe.
 */
import { Field, SelectField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import type { Station } from "../../kitchen";
import type { MenuData } from "../menu-data";
import { RecipeFields } from "./RecipeFields";
import type { DishEditing } from "./use-dish-editor";

/**
 * The stations fill the station list, and the tax rates come from the menu data. An empty tax rate
 * id stands for the restaurant default.
 */
type Props = { editing: DishEditing; data: MenuData; stations: readonly Station[] };

/** What most dishes never need: station, tax, time, number and recipe. */
export function KitchenOptions({ editing, data, stations }: Props) {
  // A station code that is missing from the list gets an extra option showing the bare code, so
  // the select can still display the stored value instead of seeming to hold another station.
  // Without a stock object the recipe part is left out, while the other fields stay usable.
  const { form, change, stock, setRecipe } = editing;
  return (
    <details className="card">
      <summary className="min-h-8 font-bold">More options & recipe ingredients</summary>
      <div className="mt-4 grid gap-4 sm:grid-cols-2">
        <SelectField
          label="Kitchen station"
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
        </SelectField>
        <SelectField
          label="Tax rate"
          value={form.taxRateId}
          onChange={(event) => change({ taxRateId: event.target.value })}
          options={data.taxRates}
        >
          <option value="">Restaurant default</option>
        </SelectField>
        <label className="label">
          Prep time (min)
          <NumberInput
            decimals={0}
            min={0}
            value={form.prepMinutes}
            onChange={(prepMinutes) => change({ prepMinutes })}
          />
        </label>
        <Field
          label="Item number"
          value={form.itemNumber}
          onChange={(event) => change({ itemNumber: event.target.value })}
        />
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
