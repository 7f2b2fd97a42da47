/*
 * Draws the template as a scaled sheet of paper and turns presses and drops on it into calls on
 * the designer, which supplies the template, the zoom and the selection. A press on an element or
 * a handle stops there and starts a drag or a resize, while a press beside them ends in clearing
 * the selection. Drops are converted from screen to paper pixels before they are handed on. In
 * live view the selection frame, the handles and the centre line are left out.
 */
import { type CSSProperties, useRef } from "react";
import {
  paperZoom,
  type ReceiptElement,
  ReceiptElementBox,
  ReceiptElementRenderer,
} from "../../../../receipts";
import type { Handle } from "./editing";
import type { Designer } from "./use-designer";

/**
 * Position and cursor of each resize handle. The keys are also what PlacedElement loops over, so
 * an entry added here is drawn on the selected element without further work.
 */
const HANDLES: Record<Handle, string> = {
  se: "-right-2 -bottom-2 cursor-nwse-resize",
  sw: "-left-2 -bottom-2 cursor-nesw-resize",
  e: "-right-2 top-1/2 -translate-y-1/2 cursor-ew-resize",
  s: "-bottom-2 left-1/2 -translate-x-1/2 cursor-ns-resize",
};

/** The paper. Pressing beside an element lets go of the selected one. */
export function DesignerCanvas({ designer }: { designer: Designer }) {
  const { template, zoom, isLive, isMoving, isCentred, selected } = designer;
  // Paper pixels before zoom. A CSS transform does not change the space an element takes, so the
  // wrapper is sized by hand: a width of 300 at zoom 1.5 reserves 450 pixels to scroll in.
  const { canvasWidthPx: width, canvasHeightPx: height } = template;
  const paper = useRef<HTMLDivElement>(null);
  // A ref, since press and release must share it without a redraw. A release does not reset it, so
  // each press on an element or handle has to set it to false itself.
  const isPressedBeside = useRef(false);
  // Measured anew at each call, because scrolling and zooming move the paper. The rectangle
  // includes the scale, so it is in screen pixels; without a mounted paper it is an empty one at
  // 0, 0.
  const place = () => paper.current?.getBoundingClientRect() ?? new DOMRect();

  return (
    <section
      aria-label="Paper"
      className="scroll-y order-1 col-span-2 select-none overflow-x-auto bg-sunk p-4 pt-8 md:order-2 md:col-span-1"
      onPointerDown={() => {
        isPressedBeside.current = true;
      }}
      onPointerUp={() => {
        // The release of a drag bubbles up to here too. The flag tells it apart from a press on
        // the empty area, so that letting go of an element keeps it selected.
        if (isPressedBeside.current) designer.clearSelection();
      }}
      onDragOver={(event) => {
        // Browsers refuse a drop unless the drag-over event is cancelled, and onDrop would then
        // not run.
        event.preventDefault();
        event.dataTransfer.dropEffect = "copy";
      }}
      onDrop={(event) => {
        // Stops the browser from handling the dropped data in its own way, such as opening it.
        event.preventDefault();
        const { left, top } = place();
        // With the paper's left edge at 50 and a zoom of 2, a drop at clientX 350 lands at x =
        // (350 - 50) / 2 = 150.
        designer.handleCanvasDrop(event.dataTransfer.getData("application/json"), {
          x: (event.clientX - left) / zoom,
          y: (event.clientY - top) / zoom,
        });
      }}
    >
      <div className="mx-auto" style={{ width: width * zoom, height: height * zoom }}>
        <div
          ref={paper}
          className={`receipt-print-root relative origin-top-left overflow-hidden bg-white text-black shadow-xl print:transform-none! print:shadow-none print:[zoom:var(--paper-zoom)] ${
            isMoving ? "" : "transition-transform duration-150"
          }`}
          style={
            {
              width,
              minHeight: height,
              transform: `scale(${zoom})`,
              "--paper-zoom": paperZoom(template),
            } as CSSProperties
          }
        >
          <div className="no-print pointer-events-none absolute inset-x-0 top-0 h-2 bg-linear-to-b from-slate-300/60 to-transparent" />
          {template.elements.map((element) => (
            <PlacedElement
              key={element.id}
              element={element}
              designer={designer}
              isSelected={element === selected}
              onPress={(pointer) => {
                isPressedBeside.current = false;
                // Passes the function and not a rectangle, so that the paper can be measured at
                // the moment its place is needed.
                designer.startDrag(element, pointer, place);
              }}
              onResize={(handle, pointer) => {
                // Needed here as well, because a press on a handle does not reach the element's
                // own handler.
                isPressedBeside.current = false;
                designer.startResize(element, handle, pointer);
              }}
            />
          ))}
          {isCentred && !isLive && (
            <div className="no-print pointer-events-none absolute inset-y-0 left-1/2 z-[9999] border-rose-500 border-l border-dashed" />
          )}
          <div className="no-print pointer-events-none absolute inset-x-0 bottom-0 h-3 bg-linear-to-t from-slate-300/60 to-transparent" />
        </div>
      </div>
    </section>
  );
}

/**
 * A point in the browser window, as clientX and clientY give it, not yet divided by the zoom.
 */
type Pointer = { x: number; y: number };
type PlacedProps = {
  element: ReceiptElement;
  designer: Designer;
  isSelected: boolean;
  onPress: (pointer: Pointer) => void;
  onResize: (handle: Handle, pointer: Pointer) => void;
};

function PlacedElement({ element, designer, isSelected, onPress, onResize }: PlacedProps) {
  const { isLive, values, qrImages } = designer;
  const isMarked = isSelected && !isLive;
  // Compared by identity, so the list has to hold the same objects as the template's elements. A
  // match is faded on screen and hidden in print.
  const isUnprinted = designer.unprinted.includes(element);
  const ring = isMarked
    ? "outline-2 outline-indigo-500"
    : isLive
      ? ""
      : "hover:outline-1 hover:outline-indigo-300";
  return (
    <ReceiptElementBox
      element={element}
      isLive={isLive}
      data-element={element.id}
      className={`print:outline-none ${isLive ? "" : "touch-none"} ${ring} ${isUnprinted ? "no-print opacity-30" : ""}`}
      // Marks of the selected element stand above its neighbours.
      style={isMarked ? { zIndex: 9000 } : undefined}
      onPointerDown={(event) => {
        // Otherwise the section would take this for a press beside the elements and clear the
        // selection on release.
        event.stopPropagation();
        // Arrow keys go on moving the element, not the field that was typed into last.
        if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
        onPress({ x: event.clientX, y: event.clientY });
      }}
      onDragStart={(event) => event.preventDefault()}
    >
      <ReceiptElementRenderer
        element={element}
        isLive={isLive}
        values={values}
        qrImage={qrImages[element.id]}
      />
      {isMarked && (
        <div className="no-print font-sans text-[11px] normal-case not-italic leading-none tracking-normal">
          <span className="pointer-events-none absolute -top-5 left-0 whitespace-nowrap rounded bg-indigo-600 px-1.5 py-0.5 font-semibold text-white">
            {element.width} × {element.height || "auto"} px
          </span>
          {(Object.keys(HANDLES) as Handle[]).map((handle) => (
            <span
              key={handle}
              data-handle={handle}
              className={`absolute size-4 touch-none rounded-full border-2 border-white bg-indigo-600 shadow ${HANDLES[handle]}`}
              onPointerDown={(event) => {
                // Otherwise the press would also reach the element and start a drag along with the
                // resize.
                event.stopPropagation();
                onResize(handle, { x: event.clientX, y: event.clientY });
              }}
            />
          ))}
        </div>
      )}
    </ReceiptElementBox>
  );
}
