/*
 * Lays out the editor's toolbar: floors and zoom in the upper row, editing commands in the lower.
 * It holds no state of its own; what is pressed, active or shown is read from the studio and the
 * view on each render, and a click calls back into them. Commands go through one button component
 * that ignores clicks while inactive, and Group gives related buttons a common spoken name. The
 * zoom buttons are exported so that they can also be placed elsewhere.
 */
import type { ReactNode } from "react";
import { Icon } from "../../core/ui/Icon";
import { useOneTabStop } from "../../core/ui/one-tab-stop";
import type { FloorPlan } from "../rows";
import type { StudioView } from "./studio-view";
import type { Studio } from "./use-studio";
import { isTyping } from "./use-studio-keys";

type Props = {
  studio: Studio;
  view: StudioView;
  plans: readonly FloorPlan[];
  onSelectPlan: (id: string) => void;
  /** Opens the tool panel; missing while it is open. */
  onOpenPanel?: () => void;
  /**
   * Put in as it is, after the zoom buttons at the end of the upper row.
   */
  done: ReactNode;
};

export function StudioToolbar({ studio, view, plans, onSelectPlan, onOpenPanel, done }: Props) {
  const stop = useOneTabStop();
  const { count, selection } = studio;
  // Two conditions, because front and back concern objects alone: with just tables selected,
  // copying and rotating are active while Front and Back are not.
  const hasSelection = count > 0;
  const hasObjects = selection.objects.length > 0;
  // Preventing the default of a mouse press keeps the focus where it is, yet the click still
  // fires. While the user is typing in a field the default goes ahead, so the field loses the
  // focus as usual.
  return (
    <div
      {...stop}
      role="toolbar"
      aria-label="Floor layout editor toolbar"
      className="flex shrink-0 flex-wrap items-center gap-x-2 gap-y-1 border-line border-b bg-surface px-2 py-1.5"
      // The arrow keys go on moving what is selected, except where a field is still to be left.
      onMouseDown={(event) => isTyping(document.activeElement) || event.preventDefault()}
    >
      <div className="kv-pill-rail m-0! min-h-9 min-w-0 flex-1 items-center p-0!">
        {onOpenPanel && (
          <button type="button" className="btn btn-sm" onClick={onOpenPanel}>
            ▸ Shapes
          </button>
        )}
        {plans.length > 1 && (
          <Group name="Floor switcher">
            {plans.map(({ id, name }) => (
              <button
                key={id}
                type="button"
                className="kv-view-option whitespace-nowrap"
                aria-pressed={id === studio.plan?.id}
                onClick={() => {
                  // The selection belongs to the floor being left, so it is dropped along with the
                  // switch; otherwise Delete or Cut could still refer to things no longer on view.
                  // Pressing the floor already shown clears the selection too.
                  onSelectPlan(id);
                  studio.clearSelection();
                }}
              >
                {name}
              </button>
            ))}
          </Group>
        )}
      </div>
      <ZoomButtons view={view} className="max-sm:hidden" />
      {done}
      <div className="kv-pill-rail m-0! basis-full items-center p-0!">
        <Group name="Undo and redo">
          <Command name="Undo (Ctrl+Z)" isActive={studio.canUndo} onClick={studio.undoLayout}>
            ↩ <span className="max-sm:hidden">Undo</span>
          </Command>
          <Command name="Redo (Ctrl+Y)" isActive={studio.canRedo} onClick={studio.redoLayout}>
            ↪
          </Command>
        </Group>
        <button
          type="button"
          className="btn btn-sm"
          aria-pressed={view.isAdding}
          title="Every tap adds to the selection, and a drag over the canvas selects what it covers"
          data-on={view.isAdding || undefined}
          onClick={() => view.setIsAdding(!view.isAdding)}
        >
          {view.isAdding ? "☑" : "☐"} Several
        </button>
        <Group name="Clipboard actions">
          <Command
            name="Copy selected (Ctrl+C)"
            title="Copy (Ctrl+C)"
            isActive={hasSelection}
            onClick={studio.copySelection}
          >
            📋 <Wide>Copy</Wide>
          </Command>
          <Command
            name="Cut selected (Ctrl+X)"
            title="Cut (Ctrl+X)"
            isActive={hasSelection}
            onClick={studio.cutSelection}
          >
            ✂️ <Wide>Cut</Wide>
          </Command>
          <Command
            name="Paste clipboard (Ctrl+V)"
            title="Paste (Ctrl+V)"
            isActive={studio.hasClipboard}
            onClick={studio.pasteClipboard}
          >
            📥 <Wide>Paste</Wide>
          </Command>
          <Command
            name="Duplicate selected (Ctrl+D)"
            title="Duplicate (Ctrl+D)"
            isActive={hasSelection}
            onClick={studio.duplicateSelection}
          >
            <Icon name="copy" size={18} />
          </Command>
          <Command
            name="Delete selected (Delete)"
            title="Delete (Del)"
            isActive={hasSelection}
            onClick={studio.deleteSelection}
          >
            🗑
          </Command>
        </Group>
        <Group name="Transform and arrange" className="max-md:hidden">
          <Command
            name="Rotate left 45 degrees"
            title="Rotate -45° (Shift+R)"
            isActive={hasSelection}
            onClick={() => studio.rotateSelection(-45)}
          >
            ↺45°
          </Command>
          <Command
            name="Rotate right 45 degrees"
            title="Rotate +45° (R)"
            isActive={hasSelection}
            onClick={() => studio.rotateSelection(45)}
          >
            ↻45°
          </Command>
          <Command
            name="Bring object to front"
            title="Bring to Front"
            isActive={hasObjects}
            onClick={() => studio.reorderObjects("front")}
          >
            ⬆Front
          </Command>
          <Command
            name="Send object to back"
            title="Send to Back"
            isActive={hasObjects}
            onClick={() => studio.reorderObjects("back")}
          >
            ⬇Back
          </Command>
        </Group>
      </div>
    </div>
  );
}

/**
 * Both the Fit button's pressed state and the percentage come from the view, so the buttons follow
 * a zoom changed by other means. The percentage is itself a button and calls showFull. The caller
 * decides through className at which screen widths the group appears; the toolbar hides it on the
 * narrowest.
 */
export function ZoomButtons({ view, className }: { view: StudioView; className: string }) {
  return (
    <Group name="CAD canvas zoom" className={className}>
      <button
        type="button"
        className="kv-view-option"
        aria-pressed={view.isFitting}
        onClick={view.fit}
      >
        Fit
      </button>
      <button
        type="button"
        className="kv-view-option"
        aria-label="Zoom out CAD canvas"
        onClick={view.zoomOut}
      >
        −
      </button>
      <button type="button" className="kv-view-option min-w-14" onClick={view.showFull}>
        {view.percent}%
      </button>
      <button
        type="button"
        className="kv-view-option"
        aria-label="Zoom in CAD canvas"
        onClick={view.zoomIn}
      >
        +
      </button>
    </Group>
  );
}

/**
 * The name is for assistive technology and is not drawn.
 */
type GroupProps = { name: string; className?: string; children: ReactNode };

/**
 * The empty default matters: without it the word "undefined" would end up in the class list.
 */
function Group({ name, className = "", children }: GroupProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label={name} className={`kv-view-toggle ${className}`}>
      {children}
    </div>
  );
}

/**
 * Text that gives way to the icon below the xl width. Hiding it does not take the button's name
 * away, as Command sets that through aria-label.
 */
const Wide = ({ children }: { children: string }) => (
  <span className="max-xl:hidden">{children}</span>
);

type CommandProps = {
  /**
   * Spoken as the button's label in place of its content, which is often just a symbol.
   */
  name: string;
  /**
   * The tooltip; where it is missing, the name serves for both, as with Undo and Redo.
   */
  title?: string;
  isActive: boolean;
  /**
   * Called without the click event, so studio functions can be handed over directly without
   * receiving an argument they do not expect. Whatever they return is dropped, which is why the
   * type is unknown.
   */
  onClick: () => unknown;
  children: ReactNode;
};

/** Stays in the row of the arrow keys while it can do nothing. */
function Command({ name, title = name, isActive, onClick, children }: CommandProps) {
  // A button with the real disabled attribute could not hold the focus, so one that turns inactive
  // through its own click, as Delete may once nothing is selected, would drop out of the
  // keyboard's reach. aria-disabled merely announces and styles the state and does not block
  // clicks, hence the check of isActive in onClick. Keep the two together: without the check, a
  // dimmed button would still run its command.
  return (
    <button
      type="button"
      className="kv-view-option whitespace-nowrap aria-disabled:opacity-40"
      aria-label={name}
      title={title}
      aria-disabled={!isActive}
      onClick={() => isActive && onClick()}
    >
      {children}
    </button>
  );
}
