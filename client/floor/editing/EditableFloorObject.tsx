import { type PointerEvent, useRef, useState } from "react";
import { Icon } from "../../core/ui/Icon";
import { type Box, clampRotatedPosition, normaliseAngle, uprightAt } from "../layout/box";
import { type FloorElement, lookOf, stackingOf } from "../layout/floor-objects";
import { ObjectDrawing } from "../layout/ObjectDrawing";
import { Tool } from "./EditableTable";
import { SelectionFrame } from "./SelectionFrame";
import { type Delta, type DragHooks, useCanvasDrag } from "./use-canvas-drag";

type Props = DragHooks & {
  el: FloorElement;
  isSelected?: boolean;
  /** False while several things are selected. */
  showHandles?: boolean;
  scale?: number;
  snapStep?: number;
  externalDragDelta?: Delta;
  onSelect?: (event: PointerEvent) => void;
  onMove?: (id: string, x: number, y: number) => void;
  onTransform?: (id: string, box: Box) => void;
  onRotate?: (id: string, angle: number) => void;
  onUpdateLabel?: (id: string, label: string) => void;
  onDelete?: (id: string) => void;
  onDuplicate?: (el: FloorElement) => void;
  onEditProps?: (el: FloorElement) => void;
};

const stop = (event: { stopPropagation: () => void }) => event.stopPropagation();

/** A thing in the room on the drawing board. A double click changes its label. */
export function EditableFloorObject({
  el,
  isSelected = false,
  showHandles = true,
  scale = 1,
  snapStep = 10,
  externalDragDelta,
  onSelect,
  onMove,
  onTransform,
  onRotate,
  onUpdateLabel,
  onDelete,
  onDuplicate,
  onEditProps,
  ...hooks
}: Props) {
  const ref = useRef<HTMLDivElement>(null);
  const [preview, setPreview] = useState<Box | null>(null);
  const [previewAngle, setPreviewAngle] = useState<number | null>(null);
  const [isRenaming, setIsRenaming] = useState(false);
  const rotation = previewAngle ?? el.rotation ?? 0;
  const drag = useCanvasDrag({
    box: el,
    rotation,
    scale,
    snapStep,
    onSelect,
    onMove: (x, y) => onMove?.(el.id, x, y),
    ...hooks,
  });
  const { dx, dy } = externalDragDelta ?? { dx: 0, dy: 0 };
  const box = preview ?? { ...el, x: el.x + dx, y: el.y + dy, ...drag.position };

  function rename(label: string) {
    setIsRenaming(false);
    if (label !== (el.label ?? "")) onUpdateLabel?.(el.id, label);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the drawing board's keyboard commands act on what is selected
    <div
      ref={ref}
      className="floor-object cursor-move touch-none"
      data-look={lookOf(el)}
      style={{
        left: box.x,
        top: box.y,
        width: box.w,
        height: box.h,
        rotate: `${rotation}deg`,
        zIndex: isSelected ? 35 : stackingOf(el),
      }}
      {...(isRenaming ? { onClick: stop, onPointerDown: stop } : drag.handlers)}
      onDoubleClick={(event) => {
        event.stopPropagation();
        setIsRenaming(true);
      }}
    >
      <ObjectDrawing element={{ ...el, w: box.w, h: box.h }} />
      {isRenaming && (
        <div
          className="absolute inset-0 z-10 grid min-w-32 place-items-center"
          style={{ rotate: `${-rotation}deg` }}
        >
          <input
            // biome-ignore lint/a11y/noAutofocus: the double click asked for it
            autoFocus
            aria-label="Label"
            placeholder="Label…"
            className="input h-9 text-center text-sm"
            defaultValue={el.label ?? ""}
            onBlur={(event) => rename(event.target.value)}
            onKeyDown={(event) => {
              event.stopPropagation();
              if (event.key === "Enter") event.currentTarget.blur();
              if (event.key === "Escape") {
                event.currentTarget.value = el.label ?? "";
                event.currentTarget.blur();
              }
            }}
          />
        </div>
      )}
      {isSelected && !isRenaming && (
        <SelectionFrame
          boxRef={ref}
          {...box}
          rotation={rotation}
          scale={scale}
          snapStep={snapStep}
          minW={8}
          minH={8}
          rotateStemOffset={24}
          showHandles={showHandles}
          onPreviewTransform={setPreview}
          onCommitTransform={({ x, y, w, h }) =>
            onTransform?.(el.id, { ...clampRotatedPosition(x, y, w, h, rotation), w, h })
          }
          onPreviewRotation={setPreviewAngle}
          onCommitRotation={(angle) => onRotate?.(el.id, angle)}
        />
      )}
      {isSelected && showHandles && !isRenaming && !preview && previewAngle === null && (
        // biome-ignore lint/a11y/noStaticElementInteractions: keeps presses off the object below
        // biome-ignore lint/a11y/useKeyWithClickEvents: as above
        <div
          className="absolute flex gap-1 rounded-xl bg-slate-900 p-1 text-sm text-white shadow-xl"
          style={uprightAt({ ...box, rotation }, "below", 40)}
          onPointerDown={stop}
          onClick={stop}
        >
          <Tool title="Edit properties" onClick={() => onEditProps?.(el)}>
            ✏️
          </Tool>
          <Tool
            title="Rotate +90°"
            onClick={() => onRotate?.(el.id, normaliseAngle(rotation + 90))}
          >
            ↻90°
          </Tool>
          <Tool title="Duplicate (Ctrl+D)" onClick={() => onDuplicate?.(el)}>
            <Icon name="copy" size={16} />
          </Tool>
          <Tool title="Delete (Del)" onClick={() => onDelete?.(el.id)}>
            🗑
          </Tool>
        </div>
      )}
    </div>
  );
}
