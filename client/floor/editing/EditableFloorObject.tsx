/*
 * Draws one room object at its stored box and lets it be sized, turned, relabelled, duplicated or
 * deleted. Previews from SelectionFrame sit in local state and override the stored values on
 * screen; only the commit callbacks send a patch through actions. The frame and the tools need
 * handles, and both make way for the label field while isRenaming is set. The tools also hide
 * during a preview.
 */
import { memo, useRef, useState } from "react";
import { Icon } from "../../core/ui/Icon";
import { type Box, clampRotatedPosition, normaliseAngle } from "../layout/box";
import { type FloorElement, lookOf, stackingOf } from "../layout/floor-objects";
import { ObjectDrawing } from "../layout/ObjectDrawing";
import { ItemTools, Tool } from "./ItemTools";
import { SelectionFrame } from "./SelectionFrame";
import { isZone } from "./selection";

/**
 * The component below is memoised and compares its props shallowly, so a caller that built a new
 * actions object on each render would redraw every object each time.
 */
export type ObjectActions = {
  patchFloorObject: (id: string, patch: Partial<FloorElement>) => void;
  duplicateFloorObject: (object: FloorElement) => void;
  /**
   * Takes no id, because the button that calls it shows only while this object alone is selected.
   */
  deleteSelection: () => void;
  editProperties: () => void;
  endRenaming: () => void;
};

type Props = {
  el: FloorElement;
  isSelected: boolean;
  /** Only for what alone is selected; everything else needs no redraw when the canvas is zoomed. */
  handles?: { scale: number; snapStep: number };
  isRenaming: boolean;
  actions: ObjectActions;
};

const stop = (event: { stopPropagation: () => void }) => event.stopPropagation();

/** A thing in the room on the drawing board. */
export const EditableFloorObject = memo(function EditableFloorObject({
  el,
  isSelected,
  handles,
  isRenaming,
  actions,
}: Props) {
  const ref = useRef<HTMLDivElement>(null);
  const [preview, setPreview] = useState<Box | null>(null);
  const [previewAngle, setPreviewAngle] = useState<number | null>(null);
  // The nullish fallback matters: a preview angle of 0 is a real angle and must win over a stored
  // 90, which || would not allow.
  const rotation = previewAngle ?? el.rotation ?? 0;
  const box = preview ?? el;

  // Runs on blur, whichever way the field is left. Renaming ends even when nothing changed, but a
  // patch goes out only for a different label; a missing label left blank is no change.
  function rename(label: string) {
    actions.endRenaming();
    if (label !== (el.label ?? "")) actions.patchFloorObject(el.id, { label });
  }

  return (
    <div
      ref={ref}
      className="floor-object studio-item"
      data-item="object"
      data-id={el.id}
      data-ground={isZone(el) || undefined}
      data-selected={isSelected ? (handles ? "alone" : "grouped") : undefined}
      data-look={lookOf(el)}
      style={{
        left: box.x,
        top: box.y,
        width: box.w,
        height: box.h,
        rotate: rotation ? `${rotation}deg` : undefined,
        // An area stays below the tables on it, or they could not be reached.
        zIndex: isSelected && !isZone(el) ? 35 : stackingOf(el),
      }}
    >
      <ObjectDrawing element={preview ? { ...el, w: box.w, h: box.h } : el} />
      {isRenaming && (
        <div
          className="absolute inset-0 z-10 grid min-w-32 place-items-center"
          style={{ rotate: `${-rotation}deg` }}
          onPointerDown={stop}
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
              // Enter does not save by itself; it leaves the field and lets onBlur do it, so
              // rename has one way in.
              if (event.key === "Enter") event.currentTarget.blur();
              if (event.key === "Escape") {
                // The old label goes back before the blur, so rename finds no difference and sends
                // no patch.
                event.currentTarget.value = el.label ?? "";
                event.currentTarget.blur();
              }
            }}
          />
        </div>
      )}
      {handles && !isRenaming && (
        <SelectionFrame
          boxRef={ref}
          {...box}
          rotation={rotation}
          scale={handles.scale}
          snapStep={handles.snapStep}
          minW={8}
          minH={8}
          rotateStemOffset={24}
          onPreviewTransform={setPreview}
          onCommitTransform={({ x, y, w, h }) =>
            actions.patchFloorObject(el.id, { ...clampRotatedPosition(x, y, w, h, rotation), w, h })
          }
          onPreviewRotation={setPreviewAngle}
          onCommitRotation={(angle) => actions.patchFloorObject(el.id, { rotation: angle })}
        />
      )}
      {handles && !isRenaming && !preview && previewAngle === null && (
        <ItemTools>
          <Tool title="Edit properties" onClick={actions.editProperties}>
            ✏️
          </Tool>
          <Tool
            title="Rotate +90°"
            onClick={() =>
              actions.patchFloorObject(el.id, { rotation: normaliseAngle(rotation + 90) })
            }
          >
            ↻90°
          </Tool>
          <Tool title="Duplicate (Ctrl+D)" onClick={() => actions.duplicateFloorObject(el)}>
            <Icon name="copy" size={16} />
          </Tool>
          <Tool title="Delete (Del)" onClick={actions.deleteSelection}>
            🗑
          </Tool>
        </ItemTools>
      )}
    </div>
  );
});
