/*
 * Edits a restaurant's expense categories: their monthly budgets, their removal and the adding of
 * new ones. The list itself belongs to the parent and arrives as cats; only the draft of a new
 * category lives here. Each write runs through runWithToast, and onChanged tells the parent about
 * it only when it succeeded.
 */
import { useState } from "react";
import { addRow, changeRow } from "../../core/backend/write";
import { NumberInput } from "../../core/forms/NumberInput";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import { ColourDot } from "./ColourDot";
import type { ExpenseCategory } from "./figures";

type Props = { cats: readonly ExpenseCategory[]; onChanged: () => void };

export function ExpenseCategoriesEditor({ cats, onChanged }: Props) {
  const { id: restaurantId } = useRestaurant();
  const { confirm, dialog } = useConfirm();
  const [name, setName] = useState("");
  const [color, setColor] = useState("#6366f1");
  const [isAdding, setIsAdding] = useState(false);

  // Serves both the budget fields and the removal; the type of changes admits no other columns.
  // After a failed write the parent isn't told, so its list stays as it was.
  async function change(
    { id }: ExpenseCategory,
    changes: Partial<Pick<ExpenseCategory, "active" | "monthly_budget">>,
    success: string,
  ) {
    const { ok } = await runWithToast(() => changeRow("expense_categories", id, changes), success);
    if (ok) onChanged();
  }
  async function remove(category: ExpenseCategory) {
    const question = `Remove "${category.name}"? Past expenses keep their data.`;
    // Removing only sets active to false. The row remains, so past expenses can still refer to
    // their category.
    if (await confirm(question, "Remove")) await change(category, { active: false }, "Removed");
  }
  async function add() {
    // A name made of spaces counts as empty, the same rule that disables the button.
    if (!name.trim()) return;
    setIsAdding(true);
    // The new row's sort_order is one more than the number of categories passed in: with four of
    // them it gets 5.
    const row = { restaurant_id: restaurantId, name: name.trim(), color };
    const { ok } = await runWithToast(
      () => addRow("expense_categories", { ...row, sort_order: cats.length + 1 }),
      "Category added",
    );
    // Runs after success and failure alike, so the button can be used again for another try.
    setIsAdding(false);
    // After a failure the typed name stays in the field. After a success only the name is cleared,
    // and the chosen colour remains for the next category.
    if (!ok) return;
    setName("");
    onChanged();
  }

  return (
    <div className="flex flex-col gap-4">
      <p className="text-muted">
        Set a monthly budget per category — you'll see a warning bar when you get close.
      </p>
      <ul className="divide-y divide-line">
        {cats.map((category) => (
          <li key={category.id} className="flex items-center gap-3 py-2">
            <ColourDot colour={category.color} />
            <span className="min-w-0 flex-1 font-semibold">{category.name}</span>
            <BudgetField
              category={category}
              onSave={(monthly_budget) => change(category, { monthly_budget }, "Budget saved")}
            />
            <button
              type="button"
              className="btn btn-ghost btn-sm"
              aria-label={`Remove ${category.name}`}
              onClick={() => remove(category)}
            >
              ✕
            </button>
          </li>
        ))}
      </ul>
      <form className="flex flex-wrap items-center gap-2" onSubmit={submits(add)}>
        <input
          className="input min-w-0 flex-1 basis-52"
          placeholder="New category (e.g. Cleaning)"
          aria-label="New category name"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <input
          type="color"
          className="h-11 w-14 rounded-lg"
          aria-label="Colour"
          value={color}
          onChange={(event) => setColor(event.target.value)}
        />
        <button type="submit" className="btn btn-primary" disabled={!name.trim() || isAdding}>
          Add
        </button>
      </form>
      {dialog}
    </div>
  );
}

/**
 * A budget of null means that the category has none, which is different from a budget of 0.
 */
type BudgetProps = { category: ExpenseCategory; onSave: (budget: number | null) => void };

/**
 * Keeps what is typed as a draft and saves it when the field loses focus, so there isn't a write
 * for each keystroke. The draft takes the stored budget on the first render only: a later change
 * of monthly_budget from outside doesn't replace the text.
 */
function BudgetField({ category, onSave }: BudgetProps) {
  const { currency } = useRestaurant();
  const { name, monthly_budget } = category;
  const [text, setText] = useState(String(monthly_budget ?? ""));

  function leave() {
    // An empty field has to be caught before Number, which would turn "" into 0. With 500 stored,
    // leaving "500" saves nothing, "650" saves 650 and an emptied field saves null.
    const budget = text === "" ? null : Number(text);
    if (budget !== monthly_budget) onSave(budget);
  }
  return (
    <>
      <NumberInput
        min={0}
        className="input w-32 text-right"
        currency={currency}
        placeholder="no budget"
        aria-label={`Monthly budget for ${name}`}
        value={text}
        onChange={setText}
        onBlur={leave}
      />
      <span className="text-muted text-sm">{currency}</span>
    </>
  );
}
