/*
 * Draws the floor being edited, with its objects, tables and rulers, at the current zoom. The
 * width of the viewport is measured and reported to the view, whose zoom and size come back to
 * scale the canvas. Pointer work on the canvas belongs to useCanvasPointer, which gets refs to the
 * canvas and to the empty layers for lifted things, guides and the marquee. The selection in the
 * studio decides which items are marked, and a single selected one also gets handles.
 */
import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from "react";
import type { OpenOrder } from "../rows";
import { EditableFloorObject } from "./EditableFloorObject";
import { EditableTable } from "./EditableTable";
import type { StudioView } from "./studio-view";
import { useCanvasPointer } from "./use-canvas-pointer";
import type { Studio } from "./use-studio";
import "../room.css";
import "./studio.css";

/**
 * In screen pixels, outside the scaled canvas. The size and offset classes in Ruler (h-6, w-6,
 * top-6, left-6) match it at the usual root font size, so change them together.
 */
const RULER = 24;
/** Below this size only a table's label can be read. */
const FAR = 0.8;
/**
 * One shared array, because a new [] on each render would reach the table as a changed prop.
 */
const NO_ORDERS: readonly OpenOrder[] = [];

type Props = {
  studio: Studio;
  view: StudioView;
  now: number;
  money: { currency: string; locale: string };
  onEditProperties: () => void;
  /** Shown in the middle of a floor where nothing stands yet. */
  empty: ReactNode;
};

export function StudioCanvas({ studio, view, now, money, onEditProperties, empty }: Props) {
  const { floor, selection, count, ordersAt } = studio;
  const { zoom, size, snapStep, onViewport } = view;
  // The id of the object whose name is being edited, or null.
  const [renaming, setRenaming] = useState<string | null>(null);

  const viewport = useRef<HTMLDivElement>(null);
  // A layout effect, so that the first width is reported before the browser paints; the observer
  // then follows later changes.
  useLayoutEffect(() => {
    const node = viewport.current;
    if (!node) return;
    // A width of 0, as when the viewport is not displayed, is not reported.
    const measure = () => node.clientWidth > 0 && onViewport(node.clientWidth);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(node);
    return () => observer.disconnect();
  }, [onViewport]);

  const canvas = useRef<HTMLDivElement>(null);
  const ground = useRef<HTMLDivElement>(null);
  const lifted = useRef<HTMLDivElement>(null);
  const guideX = useRef<HTMLDivElement>(null);
  const guideY = useRef<HTMLDivElement>(null);
  const marquee = useRef<HTMLDivElement>(null);
  const pointer = useCanvasPointer({
    studio,
    zoom,
    snapStep,
    isAdding: view.isAdding,
    refs: { canvas, ground, lifted, guideX, guideY, marquee },
    onPointer: view.showPointer,
  });

  const { patchFloorObject, duplicateFloorObject, deleteSelection, patchTable, deleteTable } =
    studio;
  // Keeps its identity while the single functions keep theirs, even if the studio object itself is
  // a new one. setRenaming is left out of the list because React never changes it.
  const actions = useMemo(
    () => ({
      patchFloorObject,
      duplicateFloorObject,
      deleteSelection,
      patchTable,
      deleteTable,
      editProperties: onEditProperties,
      endRenaming: () => setRenaming(null),
    }),
    [
      patchFloorObject,
      duplicateFloorObject,
      deleteSelection,
      patchTable,
      deleteTable,
      onEditProperties,
    ],
  );

  // Copied first, since sort would reorder the floor's own array. An object without a zIndex
  // counts as 10, so 5, none and 12 are drawn in that order; equal ones keep their order in the
  // floor.
  const drawn = useMemo(
    () => [...floor.elements].sort((a, b) => (a.zIndex ?? 10) - (b.zIndex ?? 10)),
    [floor.elements],
  );
  // Tables and objects share this one set, which relies on no table having the id of an object.
  const chosen = useMemo(() => new Set([...selection.tables, ...selection.objects]), [selection]);
  // With several things selected, or while adding to the selection, nothing gets handles.
  const handles = useMemo(
    () => (count === 1 && !view.isAdding ? { scale: zoom, snapStep } : undefined),
    [count, zoom, snapStep, view.isAdding],
  );
  // A CSS transform leaves the layout size as it was, so the wrapper is given the zoomed size to
  // scroll by: 1200 wide at zoom 0.5 makes 600, plus 24 for the ruler.
  const width = Math.round(size.width * zoom);
  const height = Math.round(size.height * zoom);
  // A press in the viewport but outside the canvas, on a ruler for instance, clears the selection.
  return (
    <div
      ref={viewport}
      className="studio-viewport min-h-0 flex-1"
      onPointerDown={({ target }) =>
        canvas.current?.contains(target as Node) || studio.clearSelection()
      }
    >
      <div className="relative" style={{ width: width + RULER, height: height + RULER }}>
        <Ruler length={size.width} zoom={zoom} isAcross />
        <Ruler length={size.height} zoom={zoom} />
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the keyboard commands act on what is selected */}
        <div
          ref={canvas}
          className="floor-canvas studio-canvas"
          data-paper={view.paper}
          data-adding={view.isAdding || undefined}
          data-far={zoom < FAR || undefined}
          style={{ ...size, left: RULER, top: RULER, transform: `scale(${zoom})` }}
          {...pointer}
          onDoubleClick={() => {
            // If the one selected thing is a table, `object` is undefined and the double click
            // does nothing here.
            const [object] = selection.objects;
            if (count === 1 && object) setRenaming(object);
          }}
        >
          {drawn.map((el) => (
            <EditableFloorObject
              key={el.id}
              el={el}
              isSelected={chosen.has(el.id)}
              handles={chosen.has(el.id) ? handles : undefined}
              isRenaming={renaming === el.id}
              actions={actions}
            />
          ))}
          {floor.tables.map((t) => (
            <EditableTable
              key={t.id}
              t={t}
              orders={ordersAt.get(t.id) ?? NO_ORDERS}
              isSelected={chosen.has(t.id)}
              handles={chosen.has(t.id) ? handles : undefined}
              now={now}
              {...money}
              actions={actions}
            />
          ))}
          <div ref={ground} className="studio-lifted z-2" aria-hidden="true" />
          <div ref={lifted} className="studio-lifted z-35" aria-hidden="true" />
          <div ref={guideX} className="studio-guide h-full border-l-2!" />
          <div ref={guideY} className="studio-guide w-full border-t-2!" />
          <div ref={marquee} className="studio-marquee" />
        </div>
        {floor.tables.length + floor.elements.length === 0 && (
          <div className="sticky left-0 grid h-full max-w-full place-items-center p-4">{empty}</div>
        )}
      </div>
    </div>
  );
}

/**
 * The length is in canvas units; zoom changes the spacing of the ticks but not their numbers.
 */
type RulerProps = { length: number; zoom: number; isAcross?: boolean };

function Ruler({ length, zoom, isAcross = false }: RulerProps) {
  // One tick per 100 units with 0 included: a length of 950 gives floor(9.5) + 1 = 10 ticks, from
  // 0 to 900.
  const ticks = Array.from({ length: Math.floor(length / 100) + 1 }, (_, tick) => tick * 100);
  return (
    <div
      aria-hidden="true"
      className={`studio-ruler ${isAcross ? "top-0 left-6 h-6" : "top-6 left-0 w-6"}`}
      style={isAcross ? { width: length * zoom } : { height: length * zoom }}
    >
      {ticks.map((tick) => (
        <span
          key={tick}
          className={isAcross ? undefined : "rotate-180 [writing-mode:vertical-rl]"}
          style={isAcross ? { left: tick * zoom } : { top: tick * zoom }}
        >
          {tick}
        </span>
      ))}
    </div>
  );
}
