/*
 * Gives a cashier shortcuts to the incoming payments: two buttons open the dialog on the live or
 * the historical tab, and a link leads to the full page.
 */
import { useState } from "react";
import { Link } from "react-router";
import type { Restaurant } from "../../core/session/app-context";
import { IncomingMoneyDialog } from "./IncomingMoneyDialog";

/** A cashier who takes a payment can look whether it is there already. */
export function IncomingMoneyStrip({ restaurant }: { restaurant: Restaurant }) {
  // Null means closed. The dialog is mounted only while a tab is set, so each opening starts on
  // the tab just asked for.
  const [tab, setTab] = useState<"live" | "history" | null>(null);
  return (
    <div className="kv-pill-rail kv-pill-rail-md-wrap gap-1">
      <button type="button" className="btn btn-sm px-2" onClick={() => setTab("live")}>
        💸 Check Live & Historical Payments
      </button>
      <button type="button" className="btn btn-sm px-2" onClick={() => setTab("history")}>
        📜 History
      </button>
      <Link className="btn btn-ghost btn-sm px-1" to="/payments">
        Open Page ↗
      </Link>
      {tab && (
        <IncomingMoneyDialog
          open
          onClose={() => setTab(null)}
          restaurant={restaurant}
          initialTab={tab}
        />
      )}
    </div>
  );
}
