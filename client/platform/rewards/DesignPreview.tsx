/*
 * Draws a loyalty design as a card and works out what a sample bill would earn under it. The
 * design comes from the parent and is only read here; the sample bill and the guest's tier are the
 * component's own state. Each change of design, bill or tier renders anew and runs
 * simulateRewardBill again, so card and results follow the typing without being stored.
 */
import { useState } from "react";
import { SelectField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { type Design, simulateRewardBill } from "./designer";

/** The program as a card, and what a bill would bring its guest. */
export function DesignPreview({ design }: { design: Design }) {
  // Kept as text, so that the field can be empty while an amount is being typed.
  const [bill, setBill] = useState("1000");
  // The tier's index in design.tiers, not its name, because names may change or repeat while they
  // are edited.
  const [place, setPlace] = useState(0);
  // An empty or unreadable amount counts as 0, and so does a negative one: "" and "-50" both give
  // a bill of 0.
  const result = simulateRewardBill(design, Math.max(0, Number(bill) || 0), place);
  // Picks the chip's text by scope. A group whose name is still empty is shown as "Restaurant
  // Group".
  const scope = {
    global: "🌐 Tier 3 · Platform Global",
    restaurant_group: `🏢 Tier 2 · ${design.groupName || "Restaurant Group"}`,
    single_restaurant: "🏪 Tier 1 · Single Restaurant",
  }[design.scope];
  // Pairs of label and value. The label is the React key as well, so it must be unique in the
  // list.
  const figures = [
    ["Base Earn Rate", `${design.earnPoints} pts / ${design.spendUnit}`],
    ["Point Value", `1 pt = ${design.pointValue} unit`],
    ["Welcome / Bday", `+${design.welcomeBonus} / +${design.birthdayBonus} pts`],
    [
      "Max Bill Off",
      `Up to ${design.maxDiscountPct}% (${design.allowsPooling ? "Poolable" : "Solo"})`,
    ],
  ];
  // Money is shown with two decimals and no currency sign, as a program can span restaurants with
  // different currencies.
  const results = [
    ["Points Earned on Bill:", `+${result.points} pts`],
    ["Cash Value of Earned Points:", `${result.worth.toFixed(2)} currency units`],
    [
      "Max Points Discount on This Bill:",
      `${result.maxDiscount.toFixed(2)} (${design.maxDiscountPct}%)`,
    ],
  ];

  return (
    <aside className="card grid grid-cols-1 gap-4 xl:sticky xl:top-0">
      <div className="tone-hq-solid grid gap-3 rounded-2xl p-4">
        <p className="flex flex-wrap justify-between gap-2">
          <span className="chip">{scope}</span>
          <span className="chip tone-success">Live Preview</span>
        </p>
        <h3 className="font-bold text-xl">{design.name.trim() || "Untitled Loyalty Program"}</h3>
        <p className="text-sm">
          {design.description.trim() ||
            "Guests earn and redeem points across participating locations."}
        </p>
        <dl className="grid grid-cols-2 gap-3 text-sm">
          {figures.map(([name, value]) => (
            <div key={name}>
              <dt className="opacity-80">{name}</dt>
              <dd className="font-semibold">{value}</dd>
            </div>
          ))}
        </dl>
      </div>
      <h3 className="flex flex-wrap items-center gap-2 font-bold">
        🧮 Live Bill & Points Simulator
        <span className="chip tone-success">{result.returnPct.toFixed(1)}% Return</span>
      </h3>
      <div className="grid grid-cols-2 gap-3">
        <label className="label">
          Sample Bill Amount
          <NumberInput min={0} value={bill} onChange={setBill} />
        </label>
        <SelectField
          label="Simulated Guest Tier"
          value={design.tiers[place] ? place : 0}
          onChange={(event) => setPlace(Number(event.target.value))}
        >
          {design.tiers.map(({ name, multiplier }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a tier is its place
            <option key={at} value={at}>
              {name} ({multiplier}x)
            </option>
          ))}
        </SelectField>
      </div>
      <dl className="grid gap-2 text-sm">
        {results.map(([name, value]) => (
          <div key={name} className="flex justify-between gap-3">
            <dt className="text-muted">{name}</dt>
            <dd className="font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
    </aside>
  );
}
