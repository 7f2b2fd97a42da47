/*
 * Ties each `View` to its introduction, its foldable sections and the component that draws it. The
 * `Record` type makes a view without an entry a compile error. Views that look alike share a
 * definition: the two stations come from one function, and manager and supervisor point to one
 * object.
 */
import type { ComponentType } from "react";
import type { KitchenFlow } from "../core/session/settings-sections";
import type { View } from "./figures";
import { ManagerView, OwnerView } from "./LeaderViews";
import { CashierView, KitchenView, ReceptionView, ValetView, WaiterView } from "./ServiceViews";

type ViewDefinition = {
  /**
   * A function where the text depends on the kitchen's settings, a plain string elsewhere. Whoever
   * shows it must handle both forms.
   */
  intro: string | ((flow: KitchenFlow) => string);
  /** The foldable parts, in their order. */
  sections: readonly string[];
  /**
   * Takes no props, so a body has to get its data by itself, for instance from context.
   */
  Body: ComponentType;
};

/**
 * The station goes into the introduction alone; sections and body are the same for each. With
 * `warn_minutes` 10 and `late_minutes` 15, `queueOf("bar")` reads "Live bar prep queue — due soon
 * at 10m, late at 15m."
 */
const queueOf = (station: string): ViewDefinition => ({
  intro: ({ warn_minutes, late_minutes }) =>
    `Live ${station} prep queue — due soon at ${warn_minutes}m, late at ${late_minutes}m.`,
  sections: ["kds-summary", "kds-tickets"],
  Body: KitchenView,
});
/**
 * Kept apart from the table because two views use it. A change here reaches the supervisor as
 * well.
 */
const manager: ViewDefinition = {
  intro: "Manager Action Centre & live shift digest.",
  sections: ["shift-digest", "action-centre", "hand-over"],
  Body: ManagerView,
};

export const VIEWS: Record<View, ViewDefinition> = {
  waiter: {
    intro: "Live tables, guest service calls and ready dishes at the pass.",
    sections: ["waiter-summary", "waiter-calls", "waiter-pass", "hand-over"],
    Body: WaiterView,
  },
  kitchen: queueOf("kitchen"),
  bar: queueOf("bar"),
  cashier: {
    intro: "Unpaid bills, payment settlement and cash drawer status.",
    sections: ["cashier-summary", "cashier-orders", "hand-over"],
    Body: CashierView,
  },
  reception: {
    intro: "Today’s reservations, arriving guests, waitlist and free tables.",
    sections: ["reception-summary"],
    Body: ReceptionView,
  },
  valet: {
    intro: "Parked vehicles and active guest retrieval requests.",
    sections: ["valet-summary"],
    Body: ValetView,
  },
  manager,
  supervisor: manager,
  owner: {
    intro: "Real-time trading summary, urgent shift exceptions and store operations.",
    sections: ["trading-summary", "action-centre", "hand-over", "quick-ops"],
    Body: OwnerView,
  },
};
