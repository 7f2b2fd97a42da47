/*
 * Shows a dialog for the menu's dock side, its width and the order of its entries. It keeps no
 * draft: each control calls straight into the navigation or layout object from useShell, and the
 * new values come back through the next render. The only state held here is the pair of row
 * indexes that an ongoing drag needs. Closing therefore has nothing to save or undo.
 */
import { useState } from "react";
import type { NavEntry } from "../../core/navigation";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { useShell } from "../shell-context";
import type { ToolProps } from "../tools";
import { SIDEBAR_WIDTHS } from "./layout";

/**
 * The const assertion keeps each value a literal such as "left" instead of a plain string, so the
 * choice handed to onChangeDock keeps its narrow type.
 */
const DOCKS = [
  { value: "left", label: "Dock Left" },
  { value: "right", label: "Dock Right" },
  { value: "floating", label: "Float Window" },
] as const;
const WIDTHS = [
  { value: SIDEBAR_WIDTHS.rail, label: "Icon Rail" },
  { value: SIDEBAR_WIDTHS.standard, label: "Standard" },
  { value: 264, label: "Wide" },
];

/** Where a person arranges their navigation. Every change holds at once, on all their devices. */
export function CustomizeNavDialog({ open, onClose }: ToolProps) {
  const { navigation, layout } = useShell();
  // The sidebar can be dragged to widths between the presets, yet one button has to appear chosen.
  // This picks the preset with the smallest distance: at 300, Wide is 36 away and the narrower
  // presets are further. The strict comparison leaves a tie with the earlier preset.
  const nearest = WIDTHS.reduce((best, one) =>
    Math.abs(one.value - layout.sidebarWidth) < Math.abs(best.value - layout.sidebarWidth)
      ? one
      : best,
  );

  // The dock section appears from the md breakpoint up, like the docked sidebar it controls. While
  // the menu floats, the width presets give way to a size reset, because a floating window takes
  // its size from its own rectangle.
  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Customize navigation"
      footer={
        <div className="flex justify-between gap-2">
          <button
            type="button"
            className="btn"
            disabled={!navigation.hasCustomOrder}
            onClick={navigation.resetOrder}
          >
            Reset to default
          </button>
          <button type="button" className="btn btn-primary px-8" onClick={onClose}>
            Done
          </button>
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-5">
        <section className="hidden gap-2 md:grid">
          <h3 className="font-bold">Where the menu lives</h3>
          <SegmentedButtons
            label="Where the menu lives"
            options={DOCKS}
            value={layout.dock}
            onChange={layout.onChangeDock}
          />
          {layout.dock === "floating" ? (
            <button type="button" className="btn btn-sm w-fit" onClick={layout.onResetFloatRect}>
              Reset window size
            </button>
          ) : (
            <SegmentedButtons
              label="Menu width"
              options={WIDTHS}
              value={nearest.value}
              onChange={layout.onChangeWidth}
            />
          )}
        </section>
        <section className="grid grid-cols-1 gap-2">
          <h3 className="font-bold" data-meaning="sequence">
            Order
          </h3>
          <p className="text-muted text-sm">
            The first four are the bottom bar on phones. Drag them, or use the arrows.
          </p>
          <EntryOrder />
        </section>
      </div>
    </Modal>
  );
}

/**
 * Lets rows be reordered by dragging or by buttons. Both ways end in move(from, to) with
 * zero-based indexes into navItems, and the list is drawn from navItems again rather than from a
 * local copy.
 */
function EntryOrder() {
  const { navItems: entries, move } = useShell().navigation;
  const [source, setSource] = useState<number | null>(null);
  const [target, setTarget] = useState<number | null>(null);
  // Runs on drop and again on dragend, where clearing twice does no harm. The dragend call is the
  // one that removes the highlight when a drag is cancelled or released outside the list.
  const endDrag = () => {
    setSource(null);
    setTarget(null);
  };

  return (
    <ol className="grid grid-cols-1 gap-1.5">
      {entries.map((entry, index) => (
        <li
          key={entry.to}
          draggable
          className={`kv-list-row flex cursor-grab items-center gap-2 py-1 ps-2 pe-1 ${source !== null && target === index && source !== index ? "border-[var(--kv-brand-text)] bg-brand-soft" : ""} ${source === index ? "opacity-50" : ""}`}
          onDragStart={(event) => {
            event.dataTransfer.effectAllowed = "move";
            // Some browsers begin a drag only once it carries data. The drop handler doesn't read
            // this text back; it takes the index from source.
            event.dataTransfer.setData("text/plain", String(index));
            setSource(index);
          }}
          onDragOver={(event) => {
            // With no source the drag didn't start in this list, so it is ignored. For our own
            // rows preventDefault is required, since browsers refuse a drop by default.
            if (source === null) return;
            event.preventDefault();
            setTarget(index);
          }}
          onDrop={(event) => {
            event.preventDefault();
            if (source !== null) move(source, index);
            endDrag();
          }}
          onDragEnd={endDrag}
        >
          <EntryName entry={entry} place={index + 1} />
          <MoveButton
            label={`Move ${entry.label} to the top`}
            text="Top"
            disabled={index === 0}
            onClick={() => move(index, 0)}
          />
          <MoveButton
            label={`Move ${entry.label} up`}
            icon="chevron-up"
            disabled={index === 0}
            onClick={() => move(index, index - 1)}
          />
          <MoveButton
            label={`Move ${entry.label} down`}
            icon="chevron-down"
            disabled={index === entries.length - 1}
            onClick={() => move(index, index + 1)}
          />
        </li>
      ))}
    </ol>
  );
}

/**
 * Here place counts from one, unlike the indexes above. Places 1 to 4 get the bottom bar mark, so
 * 4 reads "#4" and 5 reads "5". The limit must agree with the number of entries that the mobile
 * bar slices off.
 */
function EntryName({ entry, place }: { entry: NavEntry; place: number }) {
  return (
    <>
      <span
        className={`w-7 shrink-0 text-center font-bold text-sm ${place <= 4 ? "text-brand-text" : "text-muted"}`}
        title={place <= 4 ? `Bottom bar #${place}` : undefined}
      >
        {place <= 4 ? `#${place}` : place}
      </span>
      <span className={`grid size-9 shrink-0 place-items-center rounded-lg ${entry.color}`}>
        <Icon name={entry.icon} size={18} />
      </span>
      <span className="min-w-0 flex-1 leading-tight">
        <strong className="block truncate">{entry.label}</strong>
        <span className="hidden truncate text-muted text-sm sm:block">{entry.description}</span>
      </span>
    </>
  );
}

/**
 * A button shows either text or icon; text wins if both are given. The label is needed in any
 * case, as it is the accessible name and the tooltip.
 */
type MoveProps = {
  label: string;
  text?: string;
  icon?: string;
  disabled: boolean;
  onClick: () => void;
};

function MoveButton({ label, text, icon, disabled, onClick }: MoveProps) {
  return (
    <button
      type="button"
      className="btn btn-ghost size-11 shrink-0 px-0 text-sm"
      data-meaning="position"
      aria-label={label}
      title={label}
      disabled={disabled}
      onClick={onClick}
    >
      {text ?? <Icon name={icon ?? ""} size={18} />}
    </button>
  );
}
