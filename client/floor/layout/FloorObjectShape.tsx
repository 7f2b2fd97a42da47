import { memo } from "react";
import "../room.css";
import { type FloorElement, lookOf, stackingOf } from "./floor-objects";
import { ObjectDrawing } from "./ObjectDrawing";

/** A thing in the room as guests and staff find it: nothing to press. */
export const FloorObjectShape = memo(function FloorObjectShape({ el }: { el: FloorElement }) {
  const { x, y, w, h, rotation } = el;
  return (
    <div
      className="floor-object pointer-events-none"
      data-look={lookOf(el)}
      style={{
        left: x,
        top: y,
        width: w,
        height: h,
        rotate: rotation ? `${rotation}deg` : undefined,
        zIndex: stackingOf(el),
      }}
    >
      <ObjectDrawing element={el} />
    </div>
  );
});
