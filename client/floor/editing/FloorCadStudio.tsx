/*
 * Arranges the designer's rail, panel, toolbar, canvas, status line and inspector around one
 * studio and one view. useStudio supplies the edits, the selection and the saving state,
 * useStudioView the snapping and zooming, and both are handed down so the parts work on the same
 * data. Local state covers which panels are open and whether the user is leaving. Done does not
 * close the designer directly: it marks the wish to leave, and onDone follows once saving reads
 * saved.
 */
import { useCallback, useEffect, useState } from "react";
import { showToast } from "../../core/toast";
import { useCloseOnBack } from "../../core/ui/back-button";
import { EmptyState } from "../../core/ui/EmptyState";
import type { FloorPlan } from "../rows";
import { Inspector } from "./Inspector";
import { ToolsPlace } from "./ItemTools";
import { StudioCanvas } from "./StudioCanvas";
import { StudioToolbar, ZoomButtons } from "./StudioToolbar";
import { boxOf, countOf } from "./selection";
import { useStudioView } from "./studio-view";
import { type Tool, ToolPanel, ToolRail } from "./ToolDock";
import { type Studio, type StudioSource, useStudio } from "./use-studio";
import { useStudioKeys } from "./use-studio-keys";

/**
 * What the component does not pick out by name passes through the rest props into useStudio.
 */
type Props = StudioSource & {
  currency: string;
  locale: string;
  now: number;
  plans: readonly FloorPlan[];
  onSelectPlan: (id: string) => void;
  onDone: () => void;
};

/**
 * Reads the width at the moment of the call and does not subscribe to it; a new width alone causes
 * no redraw.
 */
const isNarrowerThan = (width: number) => window.innerWidth < width;

/** The drawing board: the owner arranges his rooms while service goes on around them. */
export function FloorCadStudio({
  currency,
  locale,
  now,
  plans,
  onSelectPlan,
  onDone,
  ...source
}: Props) {
  const studio = useStudio(source);
  const view = useStudioView(studio.floor);
  const [tool, setTool] = useState<Tool>("objects");
  // Read once, on first render. At 1100 pixels the panel starts open and the inspector closed; at
  // 800 both start closed.
  const [isPanelOpen, setIsPanelOpen] = useState(() => !isNarrowerThan(900));
  const [isInspectorOpen, setIsInspectorOpen] = useState(() => !isNarrowerThan(1280));
  // The element handed to ToolsPlace for the item tools. State rather than a ref, because the div
  // exists only after the first commit and ToolsPlace must then be rendered again with it.
  const [toolsPlace, setToolsPlace] = useState<HTMLElement | null>(null);
  useStudioKeys(studio, view.snapStep);

  useEffect(() => {
    // Narrowing the window below 768 closes the inspector; widening it does not bring it back.
    const closeOnPhones = () => isNarrowerThan(768) && setIsInspectorOpen(false);
    window.addEventListener("resize", closeOnPhones);
    return () => window.removeEventListener("resize", closeOnPhones);
  }, []);

  const isSaved = studio.saving === "saved";
  const [isLeaving, setIsLeaving] = useState(false);
  // With everything saved, pressing Done closes the designer at once; otherwise the effect waits
  // for saving to turn to saved. isLeaving is not set back in between, so one press is enough
  // however long the save takes.
  useEffect(() => {
    if (isLeaving && isSaved) onDone();
  }, [isLeaving, isSaved, onDone]);
  // While something is unsaved, preventDefault makes the browser ask before the page is closed or
  // reloaded. Once saved the listener goes, and the question with it.
  useEffect(() => {
    if (isSaved) return;
    const warn = (event: BeforeUnloadEvent) => event.preventDefault();
    window.addEventListener("beforeunload", warn);
    return () => window.removeEventListener("beforeunload", warn);
  }, [isSaved]);
  function leave() {
    setIsLeaving(true);
    // Offline the designer stays open after the press, which would look like a dead button without
    // a word about it.
    if (studio.saving === "offline")
      showToast("The last changes wait for the connection. The room closes once they are saved.");
  }
  useCloseOnBack(true, onDone);

  // Below 1024 pixels only one side panel stays open: opening a tool closes the inspector, and
  // openInspector does the same in reverse.
  function openTool(wanted: Tool) {
    setTool(wanted);
    setIsPanelOpen(true);
    if (isNarrowerThan(1024)) setIsInspectorOpen(false);
  }
  // Keeps one identity across renders, as it uses nothing but state setters and the window width,
  // so the canvas does not get a new onEditProperties each time.
  const openInspector = useCallback(() => {
    setIsInspectorOpen(true);
    if (isNarrowerThan(1024)) setIsPanelOpen(false);
  }, []);

  const done = (
    <button
      type="button"
      className="btn btn-sm btn-primary whitespace-nowrap px-2"
      title="Finish layout editing and return to service view"
      aria-busy={isLeaving && !isSaved}
      onClick={leave}
    >
      ✓ Done
    </button>
  );
  return (
    <div className="relative flex min-h-0 flex-1">
      <ToolRail
        studio={studio}
        floorCount={plans.length}
        tool={tool}
        isPanelOpen={isPanelOpen}
        isInspectorOpen={isInspectorOpen}
        onTool={(wanted) =>
          isPanelOpen && wanted === tool ? setIsPanelOpen(false) : openTool(wanted)
        }
        onInspect={() => (isInspectorOpen ? setIsInspectorOpen(false) : openInspector())}
        onDone={leave}
      />
      {isPanelOpen && (
        <ToolPanel
          tool={tool}
          studio={studio}
          view={view}
          plans={plans}
          restaurantId={source.restaurantId}
          onSelectPlan={onSelectPlan}
          onError={source.onError}
          onClose={() => setIsPanelOpen(false)}
        />
      )}
      <div className="flex min-w-0 flex-1 flex-col">
        <StudioToolbar
          studio={studio}
          view={view}
          plans={plans}
          onSelectPlan={onSelectPlan}
          onOpenPanel={isPanelOpen ? undefined : () => setIsPanelOpen(true)}
          done={done}
        />
        <div className="relative flex min-h-0 flex-1 flex-col">
          <ToolsPlace value={toolsPlace}>
            <StudioCanvas
              studio={studio}
              view={view}
              now={now}
              money={{ currency, locale }}
              onEditProperties={openInspector}
              empty={
                <div className="card">
                  <EmptyState
                    icon="📐"
                    title={`Empty Floor Slide (${studio.plan?.name || "Floor"})`}
                    hint="Add shapes & tables from the left palette, or load the full architectural restaurant blueprint in one click."
                    action={
                      <button
                        type="button"
                        className="btn btn-primary"
                        disabled={!studio.plan}
                        onClick={() => {
                          studio.loadBlueprint();
                          view.fit();
                        }}
                      >
                        🏛️ Load Architectural Blueprint
                      </button>
                    }
                  />
                </div>
              }
            />
          </ToolsPlace>
          <div className="pointer-events-none absolute inset-x-2 bottom-2 flex flex-col items-center gap-2">
            <ZoomButtons view={view} className="pointer-events-auto shadow-lg sm:hidden" />
            <div ref={setToolsPlace} className="max-w-full" />
          </div>
        </div>
        {studio.deletedText && (
          <div className="flex items-center justify-between gap-2 border-line border-t bg-surface px-3 py-1">
            <span>{studio.deletedText} deleted</span>
            <button type="button" className="btn btn-sm" onClick={studio.putBack}>
              ↩ Put back
            </button>
          </div>
        )}
        <footer className="flex shrink-0 items-center justify-between gap-3 border-line border-t bg-surface px-3 py-1 text-muted text-sm">
          <span className="flex min-w-0 gap-3 whitespace-nowrap">
            <SavingState state={studio.saving} />
            <output ref={view.readout} className="h-5 w-28 shrink-0 contain-strict max-sm:hidden">
              XY: —, —
            </output>
            <span className="max-sm:hidden">
              Snap: {view.snapStep === 1 ? "Free" : `${view.snapStep}px`}
            </span>
            <span className="truncate max-xl:hidden">
              Ctrl+C Copy · Ctrl+V Paste · Ctrl+X Cut · Ctrl+Z Undo
            </span>
          </span>
          <span className="flex min-w-0 items-center gap-2">
            <span className="truncate">{describeSelection(studio)}</span>
            {!isInspectorOpen && studio.count === 1 && (
              <button
                type="button"
                className="btn btn-xs whitespace-nowrap"
                onClick={openInspector}
              >
                Inspector ▸
              </button>
            )}
          </span>
        </footer>
        <p ref={studio.status} role="status" className="sr-only" />
      </div>
      {isInspectorOpen && (
        <Inspector
          studio={studio}
          snapStep={view.snapStep}
          onClose={() => setIsInspectorOpen(false)}
          onOpenTool={openTool}
        />
      )}
    </div>
  );
}

/**
 * Whatever is neither saved nor saving is shown as no connection, so a further state added to
 * Studio would need its own line here.
 */
function SavingState({ state }: { state: Studio["saving"] }) {
  if (state === "saved") return <span>✓ Saved</span>;
  if (state === "saving") return <span>Saving…</span>;
  return <strong className="text-warning">No connection: not saved yet</strong>;
}

/**
 * Picks the footer text, a group first, then the single item, then the hint. A table's measures
 * come through boxOf while an object carries its own; a table labelled 5, 80 by 80.4 at 45°, reads
 * Table 5 (80×80 · 45°).
 */
function describeSelection({ count, selection, selectedTable, selectedObject }: Studio) {
  if (count > 1)
    return `${countOf(selection)} items selected (${selection.tables.length} tables, ${selection.objects.length} objects)`;
  const sized = (name: string, { w, h, rotation }: { w: number; h: number; rotation?: number }) =>
    `${name} (${Math.round(w)}×${Math.round(h)} · ${Math.round(rotation ?? 0)}°)`;
  if (selectedTable) return sized(`Table ${selectedTable.label}`, boxOf(selectedTable));
  if (selectedObject) return sized(selectedObject.label || selectedObject.type, selectedObject);
  return "Click or drag marquee to select";
}
