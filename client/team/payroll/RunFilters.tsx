/*
 * Holds the controls that choose a payroll run and narrow its slips by payment status, plus a
 * modal that presents them together. None of them keeps state: the current choice comes in as
 * props and each change goes straight to the caller's callback.
 */
import type { ReactNode } from "react";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { type PayrollRun, runTitle } from "./records";

/**
 * The single source for the buttons and the SlipFilter type, which as const makes possible. A
 * value added here also needs handling in RunTab, whose filter treats whatever is neither "all"
 * nor "paid" as unpaid.
 */
const SLIP_FILTERS = [
  { value: "all", label: "All slips" },
  { value: "unpaid", label: "Unpaid" },
  { value: "paid", label: "Paid" },
] as const;
export type SlipFilter = (typeof SLIP_FILTERS)[number]["value"];

type SelectProps = {
  runs: readonly PayrollRun[];
  run: PayrollRun;
  onChoose: (id: string) => void;
};

/**
 * Reports the id of the chosen run, and the selection moves once the caller passes that run back.
 * An approved ad-hoc run ends in "[APPROVED · ADHOC]".
 */
export function RunSelect({ runs, run, onChoose }: SelectProps) {
  return (
    <label className="flex items-center gap-2 font-semibold">
      Run:
      <select
        className="input min-w-0 truncate"
        value={run.id}
        onChange={({ target }) => onChoose(target.value)}
      >
        {runs.map((option) => (
          <option key={option.id} value={option.id}>
            {runTitle(option)} ({option.period_start} – {option.period_end}) [
            {option.status.toUpperCase()}
            {option.run_type === "adhoc" && " · ADHOC"}]
          </option>
        ))}
      </select>
    </label>
  );
}

type FilterProps = { filter: SlipFilter; onFilter: (filter: SlipFilter) => void };

export const SlipFilterButtons = ({ filter, onFilter }: FilterProps) => (
  <SegmentedButtons
    label="Slip Payment Status"
    options={SLIP_FILTERS}
    value={filter}
    onChange={onFilter}
  />
);

type Props = FilterProps & { open: boolean; onClose: () => void; children: ReactNode };

/**
 * The rest object holds exactly filter and onFilter, which are spread onto the buttons. Choices
 * take effect at once, so "Apply filters" merely closes the modal. Without children the run
 * section is left out.
 */
export function RunFilters({ open, onClose, children, ...filter }: Props) {
  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Payroll Run & Slip Filters"
      footer={
        <button type="button" className="btn btn-primary w-full" onClick={onClose}>
          Apply filters
        </button>
      }
    >
      <div className="grid gap-5 py-2">
        {children && (
          <section className="grid gap-2">
            <h3 className="font-bold">Active Payroll Run</h3>
            {children}
          </section>
        )}
        <section className="grid gap-2">
          <h3 className="font-bold">Slip Payment Status</h3>
          <SlipFilterButtons {...filter} />
        </section>
      </div>
    </Modal>
  );
}
