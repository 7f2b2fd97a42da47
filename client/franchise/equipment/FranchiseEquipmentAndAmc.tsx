/*
 * Lists the kitchen machines it is given, filtered by status, and lets the crew log a service,
 * report a breakdown, print a sticker or register a machine. The filter yields one visible list
 * that feeds the tiles, the category groups and the plain grid, and the same card function draws a
 * machine in either layout. Each dialog opens from a piece of state and closes when that is
 * cleared. Logging and reporting go to the backend through one useWrite, which is given onRefresh;
 * the machines themselves are never changed locally, so new values arrive through the props.
 */
import { useState } from "react";
import { Link } from "react-router";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { saveForm } from "../../core/forms/row-form";
import { isPlainObject } from "../../core/plain-object";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { StatTile } from "../../core/ui/StatTile";
import { utcDay } from "../billing/fees";
import { ACCENTS, ConsoleRecord } from "../console/ConsoleRecord";
import type { ConsoleInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { type Machine, machineStatusOf, STORE_ASSET_CATEGORIES } from "./equipment";
import { MachineSticker } from "./MachineSticker";
import { RegisterEquipmentDialog, type RegisterInputs } from "./RegisterEquipmentDialog";

/**
 * One entry of the stored log. The dates are day strings, and next_due records what was planned at
 * the time of that service.
 */
type MaintenanceLog = { date: string; technician: string; summary: string; next_due: string };

/**
 * Apart from "all", which switches filtering off, each value must equal a status that
 * machineStatusOf can return, or its button would find nothing.
 */
const FILTERS = [
  { value: "all", label: "All Machines" },
  { value: "operational", label: "✓ Operational" },
  { value: "maintenance_due", label: "⏰ AMC / Boil-Out Due" },
  { value: "under_repair", label: "🔧 Under Repair" },
] as const;
/**
 * Deliberately partial: a status with no entry here is drawn with BROKEN, so a status added later
 * shows up as danger until it gets its own look.
 */
const STATUS: Partial<
  Record<Row<"franchise_store_assets">["status"], { tone: string; accent: string }>
> = {
  operational: { tone: "tone-success", accent: ACCENTS.good },
  maintenance_due: { tone: "tone-warning", accent: ACCENTS.waiting },
};
const BROKEN = { tone: "tone-danger", accent: ACCENTS.bad };
/**
 * The log column is free-form data, so anything but an array counts as no log, and entries that
 * aren't plain objects are dropped. The fields inside an entry are not checked; the cast takes
 * them on faith.
 */
const logsOf = ({ maintenance_logs: logs }: Machine) =>
  (Array.isArray(logs) ? (logs as unknown[]).filter(isPlainObject) : []) as MaintenanceLog[];

/**
 * What the screen needs: all that the registering dialog takes, as the inputs are passed on to it
 * whole, plus the machines, the name of the person at work and the chosen layout.
 */
export type EquipmentInputs = RegisterInputs &
  Pick<ConsoleInputs, "storeAssets" | "staffName" | "viewMode"> & {
    /** The crew logs and reports; what stands where is for those who deal with the head office. */
    canRegister?: boolean;
  };

/** Every machine of the chain's kitchens: its care, its papers, and whom to call when it breaks. */
export function FranchiseEquipmentAndAmc(inputs: EquipmentInputs) {
  const { mode, outlets, storeAssets, sops, courses, staffName, viewMode } = inputs;
  // Leaving the flag out means registering is offered; a caller has to pass false to hide the
  // button. Logging and reporting don't depend on it.
  const { canRegister = true } = inputs;
  const { isBusy, write } = useWrite(inputs.onRefresh);
  const rows = useRowExpansion();
  const [filter, setFilter] = useState<string>("all");
  const [isRegistering, setIsRegistering] = useState(false);
  // The machine whose service dialog is open, as it was when the button was pressed. The next
  // state does the same for the sticker, so the two open and close independently.
  const [serviced, setServiced] = useState<Machine | null>(null);
  const [labelled, setLabelled] = useState<Machine | null>(null);
  const [technician, setTechnician] = useState("");
  const [summary, setSummary] = useState("");
  // Compares the status worked out by machineStatusOf, not the stored column, so the filter agrees
  // with the chip on the card.
  const visible = storeAssets.filter(
    (machine) => filter === "all" || machineStatusOf(machine) === filter,
  );
  // Groups keep the order of the category list, and a category with no visible machine is left
  // out, so changing the filter can add or remove sections.
  const groups = STORE_ASSET_CATEGORIES.map((category) => ({
    ...category,
    machines: visible.filter((machine) => machine.category === category.id),
  })).filter(({ machines }) => machines.length > 0);
  // Folding is told the groups now on screen, so the buttons to expand or collapse everything
  // refer to those sections.
  const folding = useCollapsibleGroups(groups.map(({ id }) => id));
  // Counts within the filtered list and returns text, which is what the tiles show.
  const count = (status: string) =>
    String(visible.filter((machine) => machineStatusOf(machine) === status).length);

  // Puts a new entry at the head of the machine's log and starts its service interval again, in a
  // single save so that the log and the due date can't drift apart. A machine under repair can be
  // logged too and becomes operational by it.
  async function logPreventiveService(machine: Machine) {
    const notes = summary.trim();
    // Notes made of blanks alone are refused before anything is sent, and the dialog stays open
    // for them.
    if (!notes) return notify("Enter preventive service / boil-out notes", "err");
    // An interval of 90 days is used as it is, a missing one or 0 becomes 30, and 3 is raised to
    // 7, so the next service is never planned less than a week ahead.
    const nextDue = utcDay(Math.max(7, machine.service_interval_days || 30));
    // An emptied technician field falls back to the person at work, so an entry isn't left without
    // a name.
    const entry = {
      date: utcDay(),
      technician: technician.trim() || staffName,
      summary: notes,
      next_due: nextDue,
    };
    const isLogged = await write(async () => {
      const maintenance_logs = logsOf(machine);
      // The log is written back as a whole, which is why the earlier entries are spread in behind
      // the new one. Newest first matters: the card takes the first entry as the latest.
      const row = {
        status: "operational",
        last_serviced_at: utcDay(),
        next_service_due: nextDue,
        maintenance_logs: [entry, ...maintenance_logs],
        updated_at: new Date().toISOString(),
      };
      // Beside the new row go the log as it was before this entry and the machine as it was when
      // the dialog opened, so the save is given the state this change was built on.
      const form = { row, shown: { maintenance_logs }, opened: machine };
      await done(saveForm("franchise_store_assets", { id: machine.id }, form));
      return `Preventive maintenance logged for ${machine.asset_tag}! Next due ${nextDue}.`;
    }, "Could not log maintenance");
    // On failure the dialog and the notes stay, so nothing has to be typed again.
    if (!isLogged) return;
    setServiced(null);
    setSummary("");
  }

  // Leaves both the status change and the ticket to one server function, so the browser doesn't
  // send them as two writes of which one could fail.
  const reportEquipmentBreakdown = (machine: Machine) =>
    write(async () => {
      const args = { p_machine_id: machine.id, p_reporter: staffName };
      // The function's result is used as the ticket number in the message, so the person reporting
      // can quote it.
      const { data: number } = await done(supabase.rpc("report_machine_breakdown", args));
      return `Flagged ${machine.asset_tag} Under Repair & opened HQ Ticket ${number}!`;
    }, "Failed to report breakdown");

  // Draws one machine. It closes over the state above, so the same card works inside a folded
  // category and in the grid.
  const card = (machine: Machine) => {
    const status = machineStatusOf(machine);
    // The chip and the accent come from the worked-out status, whereas the breakdown button below
    // looks at the stored one and disappears once that is under_repair.
    const { tone, accent } = STATUS[status] ?? BROKEN;
    // An outlet that isn't among those passed in gets a plain word instead of breaking the card.
    const outlet = outlets.find(({ id }) => id === machine.outlet_id)?.name ?? "Outlet";
    // A machine without a linked procedure or course, or with one that isn't in the given lists,
    // finds undefined here, and its link is simply not drawn.
    const sop = sops.find(({ id }) => id === machine.linked_sop_id);
    const course = courses.find(({ id }) => id === machine.linked_course_id);
    // Relies on the log being newest first. An empty log gives undefined, which hides the line
    // about the latest entry.
    const [latest] = logsOf(machine);
    return (
      <ConsoleRecord
        key={machine.id}
        viewMode={viewMode}
        accent={accent}
        toggleLabel={`Toggle details for ${machine.asset_tag}`}
        open={rows.isExpanded(machine.id)}
        onToggle={() => rows.toggleRow(machine.id)}
        summary={
          <>
            <span className="flex flex-wrap items-center gap-2">
              <span className="badge" translate="no">
                {machine.asset_tag}
              </span>
              <strong translate="no">{machine.equipment_name}</strong>
              <span className={`chip ${tone}`}>{status.replaceAll("_", " ").toUpperCase()}</span>
            </span>
            <span className="flex flex-wrap gap-x-3 text-sm">
              <span translate="no">{`🏪 ${outlet}`}</span>
              <span className={status === "operational" ? "" : "font-semibold text-danger"}>
                {`Next AMC: ${formatShortDate(machine.next_service_due)}`}
              </span>
            </span>
          </>
        }
        actions={
          <>
            <button type="button" className="btn btn-sm" onClick={() => setLabelled(machine)}>
              📱 QR Sticker
            </button>
            {machine.status !== "under_repair" && (
              <button
                type="button"
                className="btn btn-sm"
                disabled={isBusy}
                onClick={() => reportEquipmentBreakdown(machine)}
              >
                ⚠️ Breakdown
              </button>
            )}
            <button
              type="button"
              className="btn btn-sm btn-success"
              onClick={() => {
                // The form is filled on opening because cancelling leaves its fields alone;
                // without this, notes begun for one machine would turn up in the dialog of the
                // next.
                setTechnician(staffName);
                setSummary("");
                setServiced(machine);
              }}
            >
              ✓ Log AMC / Boil-Out
            </button>
          </>
        }
      >
        <p className="flex flex-wrap gap-x-4 gap-y-1 text-sm">
          <span translate="no">
            {`SN / Model: ${machine.serial_number}${machine.model_number ? ` · ${machine.model_number}` : ""}`}
          </span>
          <span>{`AMC Partner: ${machine.amc_provider || "HQ Technical Desk"}`}</span>
          <span>{`Warranty Till: ${formatShortDate(machine.warranty_expires_at)}`}</span>
          <span>{`Last Service: ${formatShortDate(machine.last_serviced_at)}`}</span>
        </p>
        <p className="flex flex-wrap gap-3 text-sm">
          {sop && (
            <Link
              className="underline"
              to={mode === "hq" ? "/franchise?tab=sops" : "/academy?tab=sops"}
            >
              {`📋 SOP: ${sop.code}`}
            </Link>
          )}
          {course && (
            <Link className="underline" to={mode === "hq" ? "/franchise?tab=academy" : "/academy"}>
              {`🎓 Video Training: ${course.code}`}
            </Link>
          )}
        </p>
        {latest && (
          <p className="text-sm">
            {`Latest Log (${formatShortDate(latest.date)}): ${latest.summary} — ${latest.technician}`}
          </p>
        )}
      </ConsoleRecord>
    );
  };

  // On narrow screens the tiles move below the list by order alone. Sections and their folding
  // buttons belong to the list layout; any other layout shows the visible machines in one grid
  // without categories.
  return (
    <section className="grid grid-cols-1 gap-4">
      <div className="grid grid-cols-2 gap-3 max-md:order-last lg:grid-cols-4">
        <StatTile
          label="Registered Store Machines"
          value={String(visible.length)}
          hint="Serial, warranty & AMC tracked"
        />
        <StatTile
          label="Operational"
          value={count("operational")}
          hint="Within calibration & AMC window"
        />
        <StatTile
          label="Preventive / Boil-Out Due"
          value={count("maintenance_due")}
          hint="Scheduled service upcoming"
        />
        <StatTile
          label="Active Breakdowns"
          value={count("under_repair")}
          hint="Linked to HQ Support Tickets"
        />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <SegmentedButtons
          label="Machine status"
          options={FILTERS}
          value={filter as "all"}
          onChange={setFilter}
        />
        {viewMode === "list" && groups.length > 0 && (
          <ExpandCollapseAllButtons
            allExpanded={folding.allExpanded}
            allCollapsed={folding.allCollapsed}
            onExpandAll={folding.expandAll}
            onCollapseAll={folding.collapseAll}
            label="equipment categories"
          />
        )}
        {canRegister && (
          <button
            type="button"
            className="btn btn-primary ms-auto"
            onClick={() => setIsRegistering(true)}
          >
            <PlusSign /> Register Store Equipment
          </button>
        )}
      </div>
      {visible.length === 0 && (
        <EmptyState
          icon="🔧"
          title="No store equipment in this filter"
          hint="Register fryers, walk-in chillers, tandoors, and POS kits to track warranties, AMC cycles, and QR SOP stickers."
        />
      )}
      {viewMode === "list" ? (
        groups.map(({ id, icon, label, machines }) => (
          <CollapsibleSection
            key={id}
            title={`${icon} ${label}`}
            count={machines.length}
            accentColor="#4f46e5"
            open={folding.isOpen(id)}
            onToggle={() => folding.toggle(id)}
            bodyClassName="kv-list grid-cols-1 px-3 pb-3"
          >
            {machines.map(card)}
          </CollapsibleSection>
        ))
      ) : (
        <div className="grid gap-3 lg:grid-cols-2">{visible.map(card)}</div>
      )}
      {isRegistering && (
        <RegisterEquipmentDialog {...inputs} onClose={() => setIsRegistering(false)} />
      )}
      {labelled && <MachineSticker machine={labelled} onClose={() => setLabelled(null)} />}
      {serviced && (
        <Modal
          open
          onClose={() => setServiced(null)}
          title={`✓ Log Preventive Service / Boil-Out — ${serviced.asset_tag}`}
          footer={
            <CancelOrConfirm
              onCancel={() => setServiced(null)}
              onConfirm={() => logPreventiveService(serviced)}
              disabled={isBusy}
              tone="success"
            >
              {isBusy ? "Saving…" : "✓ Save Service & Reset AMC Timer"}
            </CancelOrConfirm>
          }
        >
          <div className="grid gap-3">
            <Field
              label="Technician / Certified Crew Member *"
              value={technician}
              onChange={(event) => setTechnician(event.target.value)}
            />
            <label className="label">
              Calibration / Boil-Out / Repair Summary *
              <textarea
                className="input"
                rows={3}
                placeholder="e.g. Completed alkaline boil-out, replaced 5-micron filter pad, verified 180°C probe accuracy."
                value={summary}
                onChange={(event) => setSummary(event.target.value)}
              />
            </label>
          </div>
        </Modal>
      )}
    </section>
  );
}
