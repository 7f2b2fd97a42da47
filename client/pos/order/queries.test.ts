/*
 * Renders the real `useLineStore` hook once with a stubbed network and catches the store it
 * returns, then enters one line and waits for the refusal to reach the query cache.
 */
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { createElement } from "react";
import { renderToString } from "react-dom/server";
import { expect, test, vi } from "vitest";
import type { Dish, Extra } from "../../menu";
import type { LineStore } from "./line-store";
import { newLine } from "./lines";
import { useLineStore } from "./queries";

let store: LineStore | undefined;
function Till() {
  store = useLineStore({ id: "corner", currency: "INR" });
  return null;
}

test("a till whose dish is refused reads the menu again, or it would offer the same once more", async () => {
  const message = "The options of Satay have changed. Please choose them again.";
  // The permission question gets a yes, so the write is sent; everything else gets a 400 with the
  // message.
  vi.stubGlobal("fetch", async (address: URL) =>
    String(address).includes("has_restaurant_permission")
      ? Response.json(true)
      : Response.json({ message }, { status: 400 }),
  );
  vi.stubGlobal("localStorage", { getItem: () => null, setItem() {}, removeItem() {} });
  const cache = new QueryClient();
  // Only a query that is already in the cache can be marked as invalidated.
  cache.setQueryData(["menu", "corner"], {});
  // Rendering to a string runs no effects, so the hook's `window` listener needs no browser here.
  renderToString(createElement(QueryClientProvider, { client: cache }, createElement(Till)));

  store?.enter(
    newLine({
      dish: { id: "satay", name: "Satay", price: 90 } as Dish,
      extras: [{ id: "no-nuts", price_delta: 0 } as Extra],
      order: { id: "1", restaurant_id: "corner" },
      taxRate: 5,
      rules: { price_includes_tax: true },
    }),
  );
  await expect.poll(() => cache.getQueryState(["menu", "corner"])?.isInvalidated).toBe(true);
  expect(store?.state().edits).toEqual([]);
  vi.unstubAllGlobals();
});
