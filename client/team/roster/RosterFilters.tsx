/*
 * Offers the role filter, the copy tools on small screens and, where wanted, shift presets to drag
 * into the roster. The chosen role is held by the caller; a press only reports it through setRole.
 * A preset carries its data as a drag payload, and whatever accepts the drop has to read it.
 */
import type { ReactNode } from "react";
import { type Role, staffRoleLabel } from "../../core/session/roles";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { writePayload } from "./drag-payload";
import { SHIFT_PRESETS } from "./shift-presets";
import { dragSource } from "./use-drag-and-drop";

/**
 * The order here is the order of the buttons. "all" is no role but stands for no filter.
 */
const ROLES: readonly (Role | "all")[] = ["all", "waiter", "kitchen", "bar", "cashier", "manager"];

type Props = {
  staffCount: number;
  role: string;
  setRole: (role: string) => void;
  hasPresets: boolean;
  copyTools: ReactNode;
};

export function RosterFilters({ staffCount, role, setRole, hasPresets, copyTools }: Props) {
  // "all" must be caught first, since it has no role label; it shows the staff count instead.
  const label = (one: string) =>
    one === "all" ? `All Staff (${staffCount})` : staffRoleLabel(one);
  // The count tells that a filter is set even while the panel is closed. The copy tools here are
  // hidden from the sm width up, where the toolbar shows them.
  return (
    <FilterDisclosure
      label="Roles & copy tools"
      activeCount={role === "all" ? 0 : 1}
      summary={label(role)}
    >
      <div className="kv-pill-rail items-center text-sm max-sm:flex-wrap">
        <span className="text-muted">Role:</span>
        {ROLES.map((one) => (
          <button
            key={one}
            type="button"
            aria-pressed={one === role}
            className={`btn btn-xs ${one === role ? "btn-primary" : "btn-secondary"}`}
            onClick={() => setRole(one)}
          >
            {label(one)}
          </button>
        ))}
        <span className="flex w-full gap-2 sm:hidden">{copyTools}</span>
        {hasPresets && (
          <>
            <span className="text-muted">Presets:</span>
            {SHIFT_PRESETS.map((preset) => (
              <span
                key={preset.label}
                className="chip cursor-grab select-none"
                title="Drag onto a person's day"
                {...dragSource(writePayload({ type: "preset", preset }))}
              >
                {preset.icon} {preset.label} {preset.from}–{preset.to}
              </span>
            ))}
          </>
        )}
      </div>
    </FilterDisclosure>
  );
}
