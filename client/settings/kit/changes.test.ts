import { expect, test } from "vitest";
import { onlyChanges } from "./changes";

const loyalty = (earn: number, least: number) => ({
  settings: { loyalty: { earn_per_100: earn, min_redeem: least, tiers: ["gold"] } },
});
const template = (name: string) => ({ settings: { receipt_template: { name, width: 80 } } });

test("a save leaves alone what nobody touched in this form, whatever stands there by now", () => {
  // Another manager has just set 8 points; this form still shows 5.
  const stored = loyalty(8, 50);
  expect(onlyChanges(loyalty(5, 100), loyalty(5, 50), stored).settings).toEqual({
    loyalty: { min_redeem: 100 },
  });
  // Taken back before the first save has come back from the server.
  expect(onlyChanges(loyalty(5, 50), loyalty(5, 100), loyalty(5, 50)).settings).toEqual({
    loyalty: { min_redeem: 50 },
  });
  const tax = { default_tax_rate: 7, price_includes_tax: false };
  const before = { columns: { ...tax, price_includes_tax: true } };
  const restaurant = { ...tax, default_tax_rate: 19, settings: {} };
  expect(onlyChanges({ columns: tax }, before, restaurant).columns).toEqual({
    price_includes_tax: false,
  });
});

test("defaults are stored with the first save, and a template stays whole", () => {
  const nothing = { settings: {} };
  expect(onlyChanges(loyalty(5, 100), loyalty(5, 50), nothing).settings).toEqual(
    loyalty(5, 100).settings,
  );
  // Two managers may save their first changes at the same moment.
  expect(onlyChanges(loyalty(5, 100), loyalty(5, 50)).settings).toEqual({
    loyalty: { min_redeem: 100 },
  });
  expect(onlyChanges(template("New"), template("Old"), template("Old")).settings).toEqual(
    template("New").settings,
  );
});
