/*
 * Derives the status to show for a machine and lists the asset categories. An operational machine
 * whose due date lies before today reads as maintenance_due; one due today, one without a due
 * date, or one in another status keeps its stored status.
 */
import { utcDay } from "../billing/fees";
import type { FranchiseConsoleData } from "../console/data";

export type Machine = FranchiseConsoleData["storeAssets"][number];

/** A machine that nobody serviced in time is due, whoever looks. */
export const machineStatusOf = ({
  status,
  next_service_due: due,
}: Pick<Machine, "status" | "next_service_due">) =>
  status === "operational" && due && due < utcDay() ? "maintenance_due" : status;

export const STORE_ASSET_CATEGORIES = [
  { id: "cooking", label: "Fryers, Tandoors & Hot Line", icon: "🔥" },
  { id: "refrigeration", label: "Walk-In Chillers & Freezers", icon: "❄️" },
  { id: "pos_it", label: "POS, SoftPOS & Menu Boards", icon: "🖥️" },
  { id: "hvac_exhaust", label: "HVAC, Hoods & Fire Suppression", icon: "💨" },
  { id: "beverage", label: "Beverage & Ice Machines", icon: "🥤" },
  { id: "packaging_seal", label: "Sealers & Packaging Gear", icon: "📦" },
] as const;
